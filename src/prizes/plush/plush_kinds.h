#pragma once

#include "engine/base/id.h"
#include "src/prizes/plush/plush_build.h"

#include <vector>

// What tells one plush animal from another: its size, and what is sewn onto its pillow.
struct PlushKind {
	Id animal;
	Vec3 radii;
	void (*sew)(PlushBuild& plush);
};

extern const std::vector<PlushKind> PLUSH_KINDS;
