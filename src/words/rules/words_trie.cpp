#include "src/words/rules/words_trie.h"

#include "engine/base/binary.h"
#include "engine/base/fields.h"
#include "engine/base/hash.h"
#include "engine/base/text.h"
#include "src/words/rules/words_game.h"

#include <algorithm>

int WordsTrie::child(int node, char letter) const {
	const int end = node + sizes[node];
	int child = node + 1;
	while (child < end && letters[child] < static_cast<uint8_t>(letter)) child += sizes[child];
	return child < end && letters[child] == static_cast<uint8_t>(letter) ? child : -1;
}

int WordsTrie::find(std::string_view text) const {
	int node = 0;
	for (size_t i = 0; i < text.size() && node >= 0; ++i) node = child(node, text[i]);
	return node;
}

// ---- Made of a list

std::string WordsTrie::list_problem(const std::vector<std::string>& words) {
	std::string last;
	for (const std::string& word : words) {
		if (WordsGame::multiplier(word.size()) == 0) return Text::filled("'%s' is not three to seven letters", word);
		if (word <= last) return Text::filled("'%s' does not come after '%s'", word, last);
		if (WordsGame::pay(word) == 0) return Text::filled("'%s' is not lower-case a to z", word);
		last = word;
	}
	return "";
}

std::optional<WordsTrie> WordsTrie::from_list(const std::vector<std::string>& words) {
	if (!list_problem(words).empty()) return {};
	WordsTrie trie;
	std::vector<int> open = {0};  // the nodes of the last word, the root first
	const auto close = [&](size_t kept) {
		for (; open.size() > kept; open.pop_back()) trie.sizes[open.back()] = trie.node_count() - open.back();
	};
	std::string last;
	for (const std::string& word : words) {
		const size_t common = std::ranges::mismatch(last, word).in2 - word.begin();
		close(common + 1);
		for (size_t at = common; at < word.size(); ++at) {
			open.push_back(trie.node_count());
			trie.letters.push_back(static_cast<uint8_t>(word[at]));
			trie.depths.push_back(static_cast<uint8_t>(at + 1));
			trie.sizes.push_back(0);
			trie.pays.push_back(0);
		}
		trie.pays.back() = WordsGame::pay(word);
		last = word;
	}
	close(0);

	trie.word_count = static_cast<int>(words.size());
	trie.longers.assign(trie.letters.size(), 0);
	trie.conts.assign(trie.letters.size(), 0);
	for (int node = 0; node < trie.node_count(); ++node)
		trie.longers[node] = static_cast<int32_t>(
			std::count_if(&trie.pays[node] + 1, &trie.pays[node] + trie.sizes[node], [](int32_t pay) { return pay > 0; }));
	return trie;
}

// ---- As a file: a sum of the rest, and the rest

static constexpr size_t SUM = 64;

std::string WordsTrie::write() const {
	const std::string bytes = Binary::write(Fields::save(*this));
	return sha256_hex(bytes) + bytes;
}

std::optional<WordsTrie> WordsTrie::read(std::string_view file) {
	if (file.size() < SUM || sha256_hex(file.substr(SUM)) != file.substr(0, SUM)) return {};
	WordsTrie trie;
	const std::optional<Value> record = Binary::read(file.substr(SUM));
	return record && Fields::restore(trie, record->map()) ? std::optional(std::move(trie)) : std::nullopt;
}
