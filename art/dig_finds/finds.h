#pragma once

#include "art/paint/easel.h"
#include "thing.h"

// The icons of the dig, by the cells of their sheets; src/dig/art/dig_art.h tells what lies where.
namespace Finds {
struct Icon {
	int cell;
	std::string name;
	std::function<void(Thing&)> make;
};
std::vector<Icon> minerals();  // for cards: one fine piece
std::vector<Icon> ores();      // as they lie in the wall
std::vector<Icon> upper_relics();  // the first four sets
std::vector<Icon> lower_relics();
std::vector<Icon> stock();   // items and gadgets
std::vector<Icon> parts();   // of the rig
void geode(Thing& thing);
}  // namespace Finds
