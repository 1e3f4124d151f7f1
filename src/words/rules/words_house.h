#pragma once

#include "src/words/rules/words_trie.h"

#include <map>

// The house plays every tin too, and its score is the one to beat. It knows only part of the dictionary, and weighs each
// move by what the shelves are then worth. Moves that are worth the same are common, so the last bit of a sum may
// decide: the order of all arithmetic here is part of the rules, and every phone comes to the same score.
class WordsHouse {
public:
	static inline const std::map<int, double> KEEP = {{3, 0.85}, {4, 0.6}, {5, 0.4}, {6, 0.25}, {7, 0.15}};  // share of words known, by length
	static constexpr double GAMMA = 0.88;  // what a hope is still worth a letter later
	static constexpr double DELTA = 3.0;   // lost by each letter on a shelf that leads nowhere
	static constexpr double SIGMA = 12.0;  // worth of a scrape
	static constexpr double LAM = 1.0;     // weight of the shelf that is free once its word is eaten
	static constexpr int HORIZON = 10;     // letters before the tin's end from which hopes fade
	static constexpr int LOOK = 0;         // letters that it thinks ahead, beyond the one in hand; unused, but without it a new season would begin
	enum { _PUT, _FEED, _SCRAPE };         // its moves, in this order; each puts the letter on the shelf

	static bool knows(std::string_view word);
	// The chance of each letter, a to z, to be the next.
	static std::array<double, 26> letter_freqs();
	// Works out what the house hopes for from each node of a new dictionary.
	static void fill(WordsTrie& trie, const std::vector<std::string>& words);

	struct Played {
		int64_t score = 0;
		std::vector<std::string> words;
		bool choked = false;
		bool operator==(const Played&) const = default;
	};
	static Played play(std::string_view tin);
};
