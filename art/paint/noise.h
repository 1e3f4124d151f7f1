#pragma once

#include "engine/base/maths.h"

// Patterns of chance that are the same in every run. All are smooth and endless; features are about
// 1 long, so scale the point.
namespace Noise {
// 0 to below 1 for a whole place.
float dot(int x, int y, int z = 0);
// Perlin's noise, -1 to 1.
float soft(const Vec3& at);
// Several sizes of it on top of each other, each half as large and half as strong as the last.
float clouds(const Vec3& at, int octaves = 4);

// Space cut into cells of uneven shape (Worley's noise).
struct Cell {
	float middle;  // how far the nearest cell's middle is
	float edge;    // how far the border to the next cell is, about
	float dice;    // 0 to below 1, the same all over the cell
};
Cell cells(const Vec3& at);
}  // namespace Noise
