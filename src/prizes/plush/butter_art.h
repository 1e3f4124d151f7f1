#pragma once

#include "engine/base/id.h"
#include "engine/geometry/drawn.h"

// The plush animals in space, as the claw machine heaps them up and other cabinets show them: 22 kinds with a size, a
// mesh and one material for all. A mesh is sewn in a few milliseconds when it is first asked for and kept from then on.
class ButterArt {
public:
	// Half its body's width, height and length; ears and tails stand out. Physics go by these, so changing one
	// changes a game. What is no animal has an ordinary size.
	static Vec3 radii(Id animal);
	// Around its middle, at the size that `radii` tells, looking along +z.
	static MeshRef plush_mesh(Id animal);
	static MaterialRef plush_material();
};
