#pragma once

#include "src/game/on_the_floor.h"

#include <string_view>
#include <vector>

// The eight games as their folders offer them, in the order of their cabinets. A new game is a line in `all`.
namespace Cabinets {
const std::vector<OnTheFloor>& all();
const OnTheFloor& of(std::string_view game);
// The games' scenes, by the names that saves and openers use.
void name_scenes();
}  // namespace Cabinets
