#pragma once

#include "engine/geometry/picture.h"

#include <algorithm>

// Puts a picture into a larger one, its upper left corner there. Both have four channels.
inline void lay(Picture& sheet, const Picture& picture, int x, int y) {
	for (int row = 0; row < picture.height; ++row) std::copy_n(picture.at(0, row), picture.width * 4, sheet.at(x, y + row));
}
