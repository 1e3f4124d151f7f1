#pragma once

#include "engine/geometry/texture.h"

#include <functional>

// Light as a picture: white, and as see-through as it is weak.
namespace Glow {
// Brightest in the middle.
const TextureRef& soft();
// `strength`: 0 to 1, from how far out a point lies (1 is the picture's edge) and at which angle.
TextureRef picture(int size, const std::function<double(double, double)>& strength);
}  // namespace Glow
