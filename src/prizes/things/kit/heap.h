#pragma once

#include "src/prizes/things/kit/kit.h"

// Coins heaped up in a bucket or a chest: plain discs on an ellipsoid that holds them up.
struct Heap {
	Vec3 middle, radii;

	// Lays one on the heap, above a place beside its middle.
	void lay(B& b, const Vec2& aside, const Basis& turn, double radius) const;
};
