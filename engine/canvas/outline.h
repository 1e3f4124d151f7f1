#pragma once

#include "engine/geometry/letters.h"
#include "engine/geometry/picture.h"

// What is done with the edges of a glyph.
namespace Outline {
// One edge around each solid area: variable typefaces build letters from parts that overlap.
Contours merged(const Contours& contours);

// How far every texel lies inside (above the middle grey) or outside of the edges, see DrawList.
// The contours are in texels of the field. Smoothing takes out the creases midway between edges.
Picture distances(const Contours& contours, int width, int height, double reach, int smoothings = 0);
}  // namespace Outline
