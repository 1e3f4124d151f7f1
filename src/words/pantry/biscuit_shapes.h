#pragma once

#include "engine/geometry/mesh.h"

// What biscuits are baked and iced as.
namespace BiscuitShapes {

// A rounded plate with a waved rim, as a cutter leaves it, standing on its origin. uv runs from -1 to 1 across its face,
// uv2.x is how far a place is from the rim.
MeshRef plate(const Vec3& size);
// A letter or figure of this height (of the typeface) with round shoulders, as it is piped; it lies on z = 0, centred.
// `wider`: by so much on every side.
MeshRef letter(const std::string& text, double height, double depth, double wider = 0);

}  // namespace BiscuitShapes
