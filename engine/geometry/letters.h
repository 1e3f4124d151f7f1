#pragma once

#include "engine/geometry/mesh.h"

// Closed outlines of glyphs, y up; inner ones (holes) may run either way round.
using Contours = std::vector<std::vector<Vec2>>;

namespace Letters {
// What the contours cover together, as typefaces mean it: overlaps are one area, a hole runs the
// other way round than what it is cut from. No lines cross afterwards.
Contours merged(const Contours& contours);
// Fills outlines with holes; indices into the points in the order given, clockwise. Outlines that
// cross themselves or each other want `merged` first.
std::vector<uint32_t> fill(const Contours& contours);
// Solid letters out of merged outlines: front at +depth/2, back at -depth/2, side walls with hard edges; scaled by `size`.
MeshRef extrude(const Contours& contours, double size, double depth);
}  // namespace Letters
