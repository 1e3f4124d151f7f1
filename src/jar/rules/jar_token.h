#pragma once

#include "engine/physics2d/world2d.h"

#include <optional>

// One beast in the jar, a ball as big as its tier. The table makes, ages and judges it.
class JarToken : public Body2D {
public:
	static constexpr double GRAVITY_SCALE = 2.2;

	JarToken(World2D& world, int tier, const Vec2& at);

	const int tier;
	const double radius;
	double age = 0;   // seconds; one made by a merge is born grown up
	double over = 0;  // seconds above the fill line without a break
	bool gone = false;  // used up by a merge; it leaves the jar within the same tick
	// Its velocity a tick ago, while its landing is awaited.
	std::optional<Vec2> falling;

	double top() const { return position().y - radius; }
};
