#pragma once

#include "engine/base/value.h"
#include "src/common/games.h"

#include <functional>

// What one phone won back from another, for telling the player.
struct Gains {
	int64_t bests = 0, prizes = 0;
	std::vector<std::string> things;  // "your town"
	bool operator==(const Gains&) const = default;
};

// What the service's copy of the saves must know of a game. Each game hands one in when the app starts; nothing else
// is known of games here. Its functions but `unlinked` must not touch anything but what they are given, since they run
// on any thread.
struct GameRecord {
	std::string id;      // see Games
	std::string save;    // its file: one JSON object
	std::string resume;  // what was on its table; gone once an older save is brought back

	// Two phones' saves made one, in which neither lost anything: see SaveMerge. `today` is the house's day, or empty.
	std::function<Map(const Map& mine, const Map& theirs, const std::string& today)> merge;
	// Nothing here: a higher "best" counts.
	std::function<void(const Map& before, const Map& after, Gains& gains)> gains = {};
	// What the house itself knows of the player's save: bests from its board, finds from its album.
	std::function<Map(const Map& house, const std::string& player)> from_house = {};

	// Of a game that is one world, like a town: the keys of the save that are this world, and how far it has got, the most
	// telling figure first. The last one says nothing between a world and what came of it, as with money: see Worlds.
	std::vector<std::string> world = {};
	std::function<std::vector<int64_t>(const Map& save)> rank = {};
	// It also goes on by itself, as a town grows. Then the first figure is the same as long as the player did nothing there.
	bool moves = false;

	// An older save that is brought back leaves these keys as they are on this phone; the second ones even when there
	// is none here. Those of the last list are of no use any more.
	std::vector<std::string> phone_keys = {}, phone_only_keys = {}, retired_keys = {};

	// What the save notes of this phone's last run: never sent, and never touched by what comes back.
	std::vector<std::string> here_only = {"over"};

	// The player cut the link. What the save remembers of having told the house is void: the next one knows nothing.
	std::function<void()> unlinked = {};

	// The house's boards for its machines, apart from those that Games lists.
	std::vector<Games::HouseBoard> boards = {};
};

namespace GameRecords {
inline const std::string SETTINGS = "settings";  // no game, but kept as one; each phone has its own
void add(GameRecord record);
const std::vector<GameRecord>& all();
void tell_unlinked();  // all of them
// All there are, in the order in which the house shows them.
std::vector<Games::HouseBoard> house_boards();
}  // namespace GameRecords
