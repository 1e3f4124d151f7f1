#pragma once

#include "src/online/saves/game_record.h"

// All of a player's saves in one: {"v": 1, "pusher": {...}, "jar": {...} ...}. Pure but for the reading of files.
namespace SaveBody {

std::string file_in(const std::string& folder, const std::string& name);  // "" is the user data folder
Map collect(const std::string& folder);
Map readable(Map body);  // without what is too large for a file, see Files::LARGEST
// With what the file in `folder` has for this phone alone.
Map with_notes(const std::string& folder, const GameRecord& game, Map save);
// Beside that.
bool write(const std::string& folder, const GameRecord& game, Map save);

// Progress of either side is kept. Games that this build doesn't have pass as they came.
Map merge(const Map& mine, const Map& theirs, const std::string& today);
// The player brought an older copy back: it takes the place of the games here, but for what belongs to this phone.
Map brought_back(const Map& mine, const Map& older);
// What the house board and the shared album know of this player.
Map from_house(const Map& house, const std::string& player);

std::string print_of(const Value& body);  // equal for equal saves, however their numbers are kept
bool same(const Value& a, const Value& b);
// The kinds of save that differ.
std::vector<std::string> changed(const Map& before, const Map& after);

Gains gains(const Map& before, const Map& after);
std::string line_for(const Gains& gains);  // "Back from Fenk: 2 bests and your town."; empty for none

}  // namespace SaveBody
