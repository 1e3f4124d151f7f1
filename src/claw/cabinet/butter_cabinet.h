#pragma once

#include "src/claw/cabinet/butter_plan.h"
#include "src/looks/parts.h"

// The claw's cabinet as it stands there: body, glass, the lit back of the case, and the sign. What shines is handed out,
// for whoever drives it.
class ButterCabinet : public Spatial {
public:
	static constexpr int BULBS = 34;

	ButterCabinet();

	MaterialRef strips, sign, back;  // shaders/claw
	Parts::Bulbs bulbs;              // clockwise around the sign, from its top left

private:
	void build_body();
	void build_case();
	Parts::Bulbs build_sign();
};
