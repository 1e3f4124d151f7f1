#pragma once

#include "src/game/on_the_floor.h"

#include <string_view>
#include <vector>

// The games as their folders offer them: one for each that Games lists. ARCHITECTURE.md tells how to add one.
namespace Cabinets {
const std::vector<OnTheFloor>& all();
const OnTheFloor& of(std::string_view game);
// The games' scenes, by the names that saves and openers use.
void name_scenes();
}  // namespace Cabinets
