#pragma once

#include "src/city/rules/city_world.h"

// A rich town of open land without a river, all of it owned, for building just what a test is about.
struct BareTown : CityWorld {
	BareTown() {
		kind.fill(CityData::GRASS);
		money = 1'000'000;
		own_all();
	}
	// By the hand of the test: free, and not asked whether it may stand there.
	void put(int what, int x, int y, int height = 0) {
		kind[at(x, y)] = static_cast<uint8_t>(what);
		level[at(x, y)] = static_cast<uint8_t>(height);
	}
	void fill(int what, int from_x, int from_y, int to_x, int to_y, int height = 0) {
		for (const Vec2i& t : box({from_x, from_y}, {to_x, to_y})) put(what, t.x, t.y, height);
	}
};
