#pragma once

#include "src/words/rules/words_game.h"

// Plays a tin one move at a time, as a patient person would: for trials, benches and a phone that plays by itself.
namespace WordsBot {
inline constexpr int PATIENT = 6;  // letters of a word that it feeds at once

enum Act { PLACE, FEED, SCRAPE, NONE };
struct Move {
	Act act = NONE;
	int row = -1;
	bool operator==(const Move&) const = default;
};
Move choose(const WordsGame& game, int feed_at = PATIENT);
// False when there was nothing to do.
bool play(WordsGame& game, const Move& move);
}  // namespace WordsBot
