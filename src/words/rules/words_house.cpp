#include "src/words/rules/words_house.h"

#include "engine/base/hash.h"
#include "src/words/rules/words_dict.h"
#include "src/words/rules/words_game.h"

#include <algorithm>

using House = WordsHouse;

bool House::knows(std::string_view word) { return fnv1a(word) / 4294967296.0 < KEEP.at(static_cast<int>(word.size())); }

// Two of the five rare letters are in each tin. Summed in the order in which the letters first appear.
std::array<double, 26> House::letter_freqs() {
	std::array<double, 26> freqs{};
	for (char letter : WordsGame::BASE) freqs[letter - 'a'] += 1;
	for (char letter : WordsGame::SPICY) freqs[letter - 'a'] += 2.0 / 5;
	std::string seen;
	double total = 0;
	for (char letter : std::string(WordsGame::BASE) + std::string(WordsGame::SPICY)) {
		if (seen.find(letter) != std::string::npos) continue;
		seen += letter;
		total += freqs[letter - 'a'];
	}
	for (double& freq : freqs) freq /= total;
	return freqs;
}

// ---- Hopes

namespace {

struct Hope {
	double worth, chance;
	auto operator<=>(const Hope&) const = default;
};

// What it is worth to wait for the best of these letters, taking in as many as raise it.
double wait_for(std::vector<Hope>& hopes) {
	std::ranges::sort(hopes, std::greater());
	double best = 0, sum = 0, chance = 0;
	for (const Hope& hope : hopes) {
		sum += hope.chance * hope.worth;
		chance += hope.chance;
		const double worth = House::GAMMA * sum / (1 - House::GAMMA * (1 - chance));
		if (worth <= best) break;
		best = worth;
	}
	return best;
}

}  // namespace

// From the last node to the first, so that children come before their parents. Beginnings of words that the house
// doesn't know are worth nothing to it.
void House::fill(WordsTrie& trie, const std::vector<std::string>& words) {
	const std::array<double, 26> freqs = letter_freqs();
	std::vector<double> worths(trie.letters.size());
	trie.vocab_size = 0;
	for (const std::string& word : words) {
		if (!knows(word)) continue;
		const int node = trie.find(word);
		worths[node] = trie.pays[node];
		++trie.vocab_size;
	}
	for (int node = trie.node_count() - 1; node >= 0; --node) {
		std::vector<Hope> hopes;
		for (int child = node + 1; child < node + trie.sizes[node]; child += trie.sizes[child])
			if (worths[child] > 0) hopes.push_back({worths[child], freqs[trie.letters[child] - 'a']});
		trie.conts[node] = wait_for(hopes);
		worths[node] = std::max(worths[node], trie.conts[node]);
	}
}

// ---- Play

namespace {

constexpr int EMPTY = 0;

// One tin as the house plays it. It sees a shelf as a node of the dictionary; below 0 it leads nowhere, and tells how
// many letters lie there.
class Play {
public:
	House::Played result;

	explicit Play(std::string_view tin) : tin_(tin) {}

	void run() {
		for (size_t at = 0; at < tin_.size(); ++at)
			if (!take(tin_[at], static_cast<int>(tin_.size() - (at + 1)))) {
				result.choked = true;
				return;
			}
		for (int row = 0; row < WordsGame::ROWS; ++row)
			if (is_word(shelves_[row])) eat(row);
	}

private:
	struct Move {
		int kind, row, shelf;  // what the shelf is then
		double coins;
		int scrapes;
	};
	const std::string_view tin_;
	const WordsTrie& trie_ = WordsDict::trie();
	const double free_ = trie_.conts[0];  // worth of a free shelf
	std::array<int, WordsGame::ROWS> shelves_{};
	std::array<std::string, WordsGame::ROWS> letters_;
	int scrapes_ = WordsGame::START_SCRAPES;

	int length(int shelf) const { return shelf < 0 ? -shelf : trie_.depths[shelf]; }
	bool is_word(int shelf) const { return shelf > 0 && trie_.pays[shelf] > 0; }
	int extended(int shelf, char letter) const {
		const int longer = shelf < 0 ? -1 : trie_.child(shelf, letter);
		return longer > 0 ? longer : -(length(shelf) + 1);
	}
	int scrapes_after(int shelf) const {
		return length(shelf) >= WordsGame::SCRAPE_LEN ? std::min(scrapes_ + 1, WordsGame::MAX_SCRAPES) : scrapes_;
	}

	std::vector<Move> moves(char letter) const {
		std::vector<Move> moves;
		const double coins = static_cast<double>(result.score);
		const int alone = extended(EMPTY, letter);
		for (int row = 0; row < WordsGame::ROWS; ++row) {
			const int shelf = shelves_[row];
			if (length(shelf) < WordsGame::CAP) moves.push_back({House::_PUT, row, extended(shelf, letter), coins, scrapes_});
			if (is_word(shelf)) moves.push_back({House::_FEED, row, alone, coins + trie_.pays[shelf], scrapes_after(shelf)});
			else if (shelf != EMPTY && scrapes_ > 0) moves.push_back({House::_SCRAPE, row, alone, coins, scrapes_ - 1});
		}
		return moves;
	}

	double worth(int shelf, double hope) const {
		if (shelf == EMPTY) return free_ * hope;
		if (shelf < 0) return -House::DELTA * -shelf * hope;
		const double wait = trie_.conts[shelf] * hope;
		if (is_word(shelf)) return std::max(trie_.pays[shelf] + free_ * hope * House::LAM, wait);
		return trie_.conts[shelf] > 0 ? wait : -House::DELTA * trie_.depths[shelf] * hope;
	}

	// False when there is no move left. Of equal ones the first is made.
	bool take(char letter, int left) {
		const double hope = std::min(1.0, static_cast<double>(left) / House::HORIZON);
		std::array<double, WordsGame::ROWS> worths;
		std::ranges::transform(shelves_, worths.begin(), [&](int shelf) { return worth(shelf, hope); });
		const auto worth_of = [&](const Move& move) {
			const double moved = worth(move.shelf, hope);
			double total = 0;
			for (int row = 0; row < WordsGame::ROWS; ++row) total += row == move.row ? moved : worths[row];
			return move.coins + total + House::SIGMA * move.scrapes * hope;
		};
		const std::vector<Move> all = moves(letter);
		const auto best = std::ranges::max_element(all, {}, worth_of);
		if (best == all.end()) return false;
		if (best->kind == House::_FEED) eat(best->row);
		else if (best->kind == House::_SCRAPE) letters_[best->row].clear();
		scrapes_ = best->scrapes;
		shelves_[best->row] = best->shelf;
		letters_[best->row] += letter;
		return true;
	}

	void eat(int row) {
		result.score += trie_.pays[shelves_[row]];
		result.words.push_back(std::exchange(letters_[row], ""));
	}
};

}  // namespace

House::Played House::play(std::string_view tin) {
	Play play(tin);
	play.run();
	return std::move(play.result);
}
