#pragma once

#include "engine/geometry/picture.h"

#include <functional>
#include <vector>

// The pictures on a cabinet and around it. Those that cover large areas repeat without a seam.
namespace Cabinet {
Picture felt();        // brightness of its fibres
Picture wood();        // varnished boards, the grain from left to right
Picture grime();       // red: smears, green: scratches, blue: specks
Picture carpet();      // of an arcade
Picture hall();        // its far side, out of focus: the roots of its light, white is a quarter
Picture back_wall();   // printed: a city at dusk where it rains coins
Picture apron();       // printed: rays around the house's sign
}  // namespace Cabinet

// Chance that repeats after so many units.
struct Tiled {
	int across, down;
	uint32_t seed;

	float noise(float x, float y) const;                  // 0 to 1, one hill or dale a unit
	float clouds(float x, float y, int octaves) const;    // finer ones over it
	float dice(int x, int y) const;                       // 0 to below 1 for a whole place
};

// Paints a pixel at a time, given its middle in units of `per_unit` pixels; several rows at once.
Picture painted(int width, int height, float per_unit, const std::function<Vec3(float x, float y)>& at);
