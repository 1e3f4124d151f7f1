#pragma once

#include "art/paint/diorama.h"
#include "art/paint/easel.h"

// Who lives in the dig, and what people left there. Creatures look to the right.
namespace Life {

Picture drifter();
Picture burrower();
Picture dimmer();

Picture crate();
Picture box();
Picture rail();
Picture lamp();
Picture beam(int half);  // 0: the left one

Picture falls();  // water, in grey; goes on without a seam every way
Picture rays();   // light from above, in grey

struct Shot {
	int width, height;
	double wide;  // of the scene
	Vec3 middle{0, 0, 0};
	double above = 0;
	double exposure = 1.1;
};
Picture shot(Diorama& scene, const Shot& how);

}  // namespace Life
