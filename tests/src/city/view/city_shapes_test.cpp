#include "src/city/view/city_shapes.h"

#include <gtest/gtest.h>

using D = CityData;

TEST(CityShapes, WhatHasNoPictureGetsAShape) {
	auto town = std::make_unique<CityTown>();
	for (int kind = D::GRASS; kind <= D::CIVIC; ++kind)
		for (int level = 0; level <= (kind == D::LANDMARK ? 8 : D::is_zone(kind) ? 3 : 1); ++level) {
			town->kind[0] = uint8_t(kind), town->level[0] = uint8_t(level);
			DrawList list;
			Canvas canvas(list);
			CityShapes(canvas).building(*town, 0, {100, 100});
			EXPECT_EQ(list.empty(), kind == D::GRASS || kind == D::WATER || kind == D::ROAD) << kind << " at level " << level;
		}
}
