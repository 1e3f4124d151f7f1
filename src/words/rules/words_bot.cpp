/*
 * Picks one move from the state of a game and carries it out. `choose` only reads the game and
 * rates each shelf by what the next letter would make of it; `play` passes the move on to the
 * game, whose own rules can still refuse it. Nothing is kept between moves.
 */
#include "src/words/rules/words_bot.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int ROWS = WordsGame::ROWS;

struct Shelf {
	int letters;
	ShelfStatus now, then;  // with the letter in hand
	bool takes;

	// How good it is to put the letter here.
	double score() const {
		switch (then.kind) {
		case ShelfStatus::WORD: return 200 + then.pay;
		// Longer beginnings come first: two letters with 100 longer words give 26 + 4.6, an empty
		// shelf with as many 8 + 4.6.
		case ShelfStatus::OPEN: return (letters > 0 ? 20 + 3 * letters : 8) + std::log(then.more);
		default: return now.kind == ShelfStatus::DUD ? 1 : now.kind == ShelfStatus::WORD ? -100 : -30 - 5 * letters;
		}
	}
	// How much it is in the way.
	int junk() const {
		if (now.kind == ShelfStatus::EMPTY || now.kind == ShelfStatus::WORD) return 0;
		return letters + (now.kind == ShelfStatus::DUD ? 100 : 0);
	}
};

}  // namespace

WordsBot::Move WordsBot::choose(const WordsGame& game, int feed_at) {
	std::array<Shelf, ROWS> shelves;
	int word = -1, best = -1, junk = -1;
	for (int row = 0; row < ROWS; ++row) {
		const std::string& letters = game.rows[row];
		Shelf& shelf = shelves[row];
		shelf = {static_cast<int>(letters.size()), game.row_status(row), {}, game.can_place(row)};
		// A shelf takes a letter only while the tin has some, so the hand isn't empty here.
		if (shelf.takes) shelf.then = WordsGame::status(letters + game.hand().front());
		if (shelf.now.kind == ShelfStatus::WORD) {
			if (shelf.letters >= feed_at || shelf.now.more == 0) return {FEED, row};
			if (word < 0) word = row;
		}
		if (shelf.takes && (best < 0 || shelf.score() > shelves[best].score())) best = row;
		if (shelf.junk() > (junk < 0 ? 0 : shelves[junk].junk())) junk = row;
	}
	// Below 0 the letter would spoil the shelf, so feeding and then scraping are tried first.
	if (best >= 0 && shelves[best].score() >= 0) return {PLACE, best};
	if (word >= 0) return {FEED, word};
	if (junk >= 0 && game.scrapes > 0 && (best < 0 || shelves[junk].now.kind == ShelfStatus::DUD)) return {SCRAPE, junk};
	return best >= 0 ? Move{PLACE, best} : Move{};
}

bool WordsBot::play(WordsGame& game, const Move& move) {
	switch (move.act) {
	case PLACE: return game.place(move.row);
	case FEED: return game.feed(move.row) > 0;
	case SCRAPE: return game.scrape(move.row);
	default: return false;
	}
}
