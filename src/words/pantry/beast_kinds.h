#pragma once

#include "engine/geometry/mesh.h"

// The five who live in the pantry, sewn when they are first seen. Lengths are in the pillow's units; the feet stand at
// y = 0, it looks along +z.
struct BeastKind {
	MeshRef belly;
	MeshRef head, lid;  // around the hinge, and around an eye's middle, 1 in radius
	Vec3 hinge;
	Vec3 mouth;         // just inside
	double opens;       // degrees
	struct Eye {
		Vec3 at;        // from the hinge
		Basis looking;
		double radius;
	};
	std::vector<Eye> eyes;
	Vec3 low, high;     // a box around all of it

	static const BeastKind& of(int row);  // on any thread
};
