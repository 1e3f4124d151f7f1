#pragma once

#include "engine/geometry/mesh.h"

// Closed outlines, y up.
using Contours = std::vector<std::vector<Vec2>>;

namespace Letters {
// What the contours cover together, as typefaces mean it: overlaps are one area, a hole runs the
// other way round than what it is cut from. No lines cross afterwards.
Contours merged(const Contours& contours);
// Fills outlines and leaves what lies in them as holes, whichever way they run; indices into the
// points in the order given, clockwise. Outlines that cross want `merged` first.
std::vector<uint32_t> fill(const Contours& contours);
// Without the points that lie no further than that beside the line between those that stay.
Contours thinned(const Contours& contours, double stray);
// Solid letters out of merged outlines, scaled by `size`: front at +depth/2, back at -depth/2, side
// walls with hard edges.
MeshRef extrude(const Contours& contours, double size, double depth);
}  // namespace Letters
