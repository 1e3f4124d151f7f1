#pragma once

#include "engine/base/value.h"
#include "src/words/rules/shelf_status.h"

#include <array>
#include <map>
#include <optional>

// One tin of letters: they come out one at a time, each goes to the end of a shelf, and a shelf that spells a word is
// fed to its beast for coins. There is no clock and, once the seed is known, no chance: equal seeds are equal tins on
// every phone. What the player may not do changes nothing and answers so.
//
// Whoever plays asks `ended` after every move and calls `finish` when it says so.
class WordsGame {
public:
	static constexpr int CAP = 7;  // letters on a shelf
	static constexpr int ROWS = 5;
	static constexpr int TIN = 50;
	static constexpr int START_SCRAPES = 2, MAX_SCRAPES = 3;
	static constexpr int SCRAPE_LEN = 6;  // a word this long earns a scrape
	// In every tin, in the order in which it is shaken, beside two of the rare ones.
	static constexpr std::string_view BASE = "eeeeeeaaaaiiiioooouunnnrrrtttssslllddggbcfhmpwyk";
	static constexpr std::string_view SPICY = "jqxzv";
	static constexpr std::array<int, 26> VAL = {1, 2, 2, 1, 1, 2, 2, 2, 1, 5, 2, 1, 2, 1, 1, 2, 5, 1, 1, 1, 1, 2, 2, 5, 2, 5};
	static inline const std::map<int, int> MULT = {{3, 1}, {4, 2}, {5, 4}, {6, 7}, {7, 12}};  // by the word's length

	explicit WordsGame(int64_t seed = 1, bool daily = false);

	struct Eaten {
		std::string word;
		int pay = 0;
		int at = 0;  // letters that were out by then
		bool operator==(const Eaten&) const = default;
	};
	uint32_t tin_seed;
	bool daily;
	std::string tin;  // all its letters, as they come out
	int out = 0;      // so many of them did
	std::array<std::string, ROWS> rows;  // the top shelf first
	int64_t coins = 0;
	int scrapes = START_SCRAPES;
	std::vector<Eaten> eaten;
	bool over = false;
	bool choked = false;  // it ended with all shelves jammed
	bool operator==(const WordsGame&) const = default;

	static std::string make_tin(uint32_t seed);
	static int value(char letter) { return VAL.at(letter - 'a'); }
	static int multiplier(size_t letters);      // 0 where no word is that long
	static int pay(std::string_view letters);   // as if they were a word
	static ShelfStatus status(std::string_view letters);
	ShelfStatus row_status(int row) const { return status(rows.at(row)); }

	// The next letter and the two behind it; fewer at the tin's end.
	std::string_view hand() const { return std::string_view(tin).substr(out, 3); }
	int left() const { return TIN - out; }
	bool tin_empty() const { return left() <= 0; }

	bool can_place(int row) const;
	bool can_feed(int row) const;
	bool can_scrape(int row) const;
	bool place(int row);
	int feed(int row);  // the pay; 0: it was no word
	bool scrape(int row);

	bool stuck() const;
	bool ended() const { return tin_empty() || stuck(); }
	// The beasts eat the words that still stand there, unless the shelves are jammed. Answers those words.
	std::vector<Eaten> finish();

	// The two dearest words that were fed while the letters of a better one were still to come.
	struct Missed {
		std::string had, could;
		int gain = 0;
		bool operator==(const Missed&) const = default;
	};
	std::vector<Missed> got_away() const;

	Map to_dict() const;
	// Nothing unless somebody could have played to just this.
	static std::optional<WordsGame> from_dict(const Value& record);

private:
	bool is_row(int row) const { return !over && row >= 0 && row < ROWS; }
	int eat(int row);
	bool take_eaten(const Value& list);
	bool adds_up() const;
};
