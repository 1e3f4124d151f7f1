#pragma once

#include "engine/base/maths.h"
#include "engine/base/random.h"

#include <functional>
#include <vector>

// Lets flat round things (coins, biscuits) come to lie on a ground and on each other, one by one.
// Nothing is simulated: each finds a low place near by and leans on what is under it.
class Pile {
public:
	// The ground between two corners, seen from above (x and z).
	Pile(const Vec2& low, const Vec2& high, const std::function<double(const Vec2&)>& ground, uint64_t seed);

	// The disc's axis is its y; its middle is the origin.
	Transform drop(const Vec2& at, double radius, double thickness, double wander);

private:
	static constexpr int CELLS = 200;
	Vec2 low_, size_;
	std::vector<float> heights_;
	Random random_;

	float& cell(int x, int y) { return heights_[size_t(y) * CELLS + x]; }
	float height(const Vec2& at) const;

	struct Rest {
		float height, lean_x, lean_z;  // of the underside's middle; how it rises along x and z
	};
	Rest rest(const Vec2& at, float radius) const;
};
