#pragma once

#include "src/online/saves/game_record.h"

class ArcadeClient;

// What the companion service keeps of the dig.
GameRecord dig_record();

// The house's board of depths.
namespace DigBoard {
inline constexpr const char* MACHINE = "the_dig";
Map make_run(const ArcadeClient& net, int64_t metres);
std::string house_line(const ArcadeClient* net);
}  // namespace DigBoard
