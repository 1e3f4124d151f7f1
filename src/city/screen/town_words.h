#pragma once

#include "src/city/rules/city_world.h"

// What the town tells the player, as it stands at this moment.
namespace TownWords {

// What a tap on a tile answers. The oddity is the one that is seen there, or null; `found` counts those in the album.
std::string describe(const CityWorld& town, int x, int y, const CityData::Oddity* oddity = nullptr, size_t found = 0);

// The one thing to do next: what burns first, then what a young town lacks, then what a grown one could have.
std::string goal(const CityWorld& town);
int goal_tile(const CityWorld& town);              // where it is; -1: nowhere in particular
std::string visitors_goal(const CityWorld& town);  // in somebody else's
bool has_live_road(const CityWorld& town);         // some road leads power on
// The best landmark that the town could pay for and put somewhere; -1: none.
int affordable_mark(const CityWorld& town);

// Over a building that just grew, how many came; over one that shrank, what drove them out, if that can be said.
std::string came(const CityWorld& town, int x, int y);
std::string left(const CityWorld& town, int x, int y);

std::string coming(Id trouble, int days);
std::string struck(Id trouble, int hit);

// Why something can't be built: a sentence for a refusal of CityWorld's.
std::string_view refusal(std::string_view why);
std::string building_name(const CityTown& town, int x, int y);  // "BIG POWER PLANT"

std::string money(int64_t amount);   // "-$1,200"
std::string change(int64_t amount);  // "+$1,200"
std::string days(int64_t count);     // "1 day"

}  // namespace TownWords
