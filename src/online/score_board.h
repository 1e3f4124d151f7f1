#pragma once

#include "engine/base/value.h"

#include <string>
#include <vector>

class ArcadeClient;

// The house board for games whose result is one score. Each passes the name that the service knows it by.
namespace ScoreBoard {

Map make_run(const ArcadeClient& net, const std::string& machine, int64_t score);

struct Standing {
	Value id;
	std::string who;  // "you" for this phone's player
	int64_t score;
};
std::vector<Standing> standings(const Map& house, const ArcadeClient& net, const std::string& machine);  // best first
bool queued(const ArcadeClient& net, const std::string& machine);
// How the player stands, for the end of a game; `alone` is said where nobody else has a score. Empty for phones that
// aren't linked.
std::string house_line(const ArcadeClient* net, const std::string& machine, const std::string& alone);

// The save's "best", as the house knows it of a player; empty when it doesn't.
Map save_from_house(const Map& house, const std::string& player, const std::string& machine);

}  // namespace ScoreBoard
