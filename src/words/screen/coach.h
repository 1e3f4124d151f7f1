#pragma once

#include "src/words/rules/words_game.h"

// What the pantry says below the shelves: what a letter has come to, why something can't be done, which tin it is.
namespace Coach {
inline constexpr const char *START = "Tap a shelf to drop the biscuit on it. Shelves spell left to right.",
                            *ARMED = "Tap a shelf to scrape it clean, or SCRAPE again to stop.", *SCRAPED = "Shelf scraped clean.",
                            *NO_SCRAPES = "No scrapes left. A word of six letters or more earns one.",
                            *TAP_A_SHELF = "Tap a shelf to drop the biscuit on it, or a beast to feed it.",
                            *TAP_TO_SCRAPE = "Tap the shelf you want scraped clean.",
                            *JAMMED = "Every shelf is jammed and there is nothing left to scrape with.", *EMPTY = "The tin is empty.",
                            *LEFTOVERS = "The tin is empty. The beasts eat what's left.",
                            // Once ever.
                            *FEED_TIP = " Tap the beast to feed it, or keep building.", *DUD_TIP = " Dump on it, or scrape it clean.";

std::string placed(const std::string& letters, const ShelfStatus& status);
std::string fed(const WordsGame::Eaten& word, bool earned_scrape);
std::string left(const WordsGame& game);
// Why not.
std::string no_room(const WordsGame& game);
std::string no_word(const std::string& letters, const ShelfStatus& status);
std::string no_scrape(const std::string& letters);

// "TIN OF 5 MAR", and "The tin of 5 Mar" in a sentence. `today` is today's seed.
std::string tin_sign(const WordsGame& game, int64_t today);
std::string tin_name(const WordsGame& game, int64_t today);
}  // namespace Coach
