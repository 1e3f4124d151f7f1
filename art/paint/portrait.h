#pragma once

#include "art/paint/diorama.h"

// A thing by itself on clear ground, for sprites and signs. All of them stand in the same light, so that
// things of different games look as if they came out of one drawer. Put it around the origin, about 2.5 high.
struct Portrait {
	int width, height;
	Viewpoint view{.at = {0, 1.6, 9}, .toward = {0, -0.08, 0}, .field = 19.5};
	double exposure = 1.1;
	int samples = 128;
};
Picture portrait(Diorama& scene, const Portrait& how);
