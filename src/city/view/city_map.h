#pragma once

#include "engine/base/maths.h"
#include "src/city/rules/city_town.h"

// How the town lies on the page: x runs down to the right, y down to the left, tile (0, 0) is the far corner. Whole
// numbers are the middles of tiles.
namespace CityMap {
inline constexpr double HW = 48.0, HH = 24.0;  // half a tile's diamond

inline Vec2 spot(double x, double y) { return {(x - y) * HW, (x + y) * HH}; }
inline Vec2 spot(const Vec2& tile) { return spot(tile.x, tile.y); }

// The tile whose diamond holds a point; on a shared edge the one further from the far corner.
inline Vec2i tile_at(const Vec2& point) {
	const double u = point.x / HW, v = point.y / HH;
	return {static_cast<int>(rounded((u + v) / 2)), static_cast<int>(rounded((v - u) / 2))};
}

// All tiles from the back to the front.
template <class F>
void back_to_front(F&& each) {
	for (int row = 0; row < CityData::W + CityData::H - 1; ++row)
		for (int x = std::max(0, row - CityData::H + 1); x <= std::min(row, CityData::W - 1); ++x) each(x, row - x);
}
}  // namespace CityMap
