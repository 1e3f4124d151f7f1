#pragma once

#include "art/paint/easel.h"

// Many small pictures in one, so that a page full of them is drawn at once. The app finds them by name:
// `Sprites`, see engine/geometry/sprites.h.
struct Sprite {
	std::string name;  // "apple_ripe", without blanks
	Picture picture;
};
// In rows, the tallest first, as nearly square as they fit, with some clear room around each.
Painted atlas_of(std::vector<Sprite> sprites);
