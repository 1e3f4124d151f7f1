/*
 * Keeps one trie for the whole program, loaded on the first call of `trie` unless `warm` came
 * earlier.
 */
#include "src/words/rules/words_dict.h"

#include "engine/base/files.h"
#include "engine/base/log.h"

static WordsTrie& held() {
	static WordsTrie trie;
	return trie;
}

const WordsTrie& WordsDict::trie() {
	// Runs once, so a failed load isn't tried and logged again at each lookup.
	static const bool asked = (warm(), true);
	(void)asked;
	return held();
}

// Where it failed before, the next visit tries again.
void WordsDict::warm() {
	if (held().word_count > 0) return;
	if (std::optional<WordsTrie> read = WordsTrie::read(Files::read_asset(PATH).value_or(""))) held() = std::move(*read);
	else Log::error(std::string("WordsDict: ") + PATH + " did not load");
}

bool WordsDict::is_there() { return trie().word_count > 0; }

bool WordsDict::is_word(std::string_view text) {
	const int node = trie().find(text);
	return node >= 0 && trie().pays[node] > 0;
}

const std::string& WordsDict::notice() { return trie().notice; }

WordsTrie WordsDict::exchange(WordsTrie other) {
	// Uses up that first load, which could otherwise replace an empty `other` later.
	trie();
	return std::exchange(held(), std::move(other));
}
