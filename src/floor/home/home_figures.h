#pragma once

#include "engine/base/value.h"

class ArcadeClient;

// What the home screen's cabinets show, read afresh from the games' save files at every question. A phone that
// has played nothing gets zeros and the day's offers.
namespace HomeFigures {

// By game. The dig's is in metres.
Map bests();
// As cabinets show it: "1,234 ROUNDS", "86 M"; nothing for 0.
std::string best_text(std::string_view game, int64_t best);
// Of the coin pusher's machines together: "runs", "coins_won", "coins_dropped".
Map totals();
// At the foot of each, by game.
Map lines(const ArcadeClient* client);

// Shown in their place while they are not empty, to see the home screen with other figures.
inline Map preview_bests, preview_totals, preview_lines;

}  // namespace HomeFigures
