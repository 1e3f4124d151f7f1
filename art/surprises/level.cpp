/*
 * Cuts a window into a bar and lays a glowing tube with a paler bubble in it. The dark ends,
 * stripes and marks are paint, chosen by position.
 */
#include "surprises.h"

// The bubble is at the high end.
Picture Pieces::level() {
	Diorama scene;
	const Stuff yellow = Stuff::paint({0.9, 0.08, 0.12}, 0.25);
	scene.put(Form::make({-2.3, -0.5, -0.4}, {2.3, 0.5, 0.4}, [](const Vec3& p) {
		// The window opens to the front and stops short of the back, so the bar stays closed
		// behind the tube.
		const float bar = Distance::box(p, {2.15f, 0.42f, 0.24f}, 0.07f), window = Distance::box(p - Vec3(0, 0.04f, 0.2f), {0.74f, 0.27f, 0.2f}, 0.08f);
		return Distance::cut(bar, window);
	}), yellow, {}, [](Stuff& stuff, const Vec3& p) {
		if (std::abs(p.x) > 1.98f) stuff.color = {0.12, 0.12, 0.13};
		if (std::abs(std::abs(p.x) - 1.35f) < 0.3f && std::abs(p.y) < 0.09f && p.z > 0.2f) stuff.color = {0.12, 0.12, 0.13};
	});
	Stuff green = Stuff::paint({0.4, 1, 0.15}, 0.05);
	green.glow = 0.6f;
	green.shine = 1;
	scene.put(Form::tube({{-0.55, 0.04, 0.14}, {0.55, 0.04, 0.14}}, 0.2f), green, {}, [](Stuff& stuff, const Vec3& p) {
		if (std::abs(std::abs(p.x) - 0.2f) < 0.025f) stuff.color = {0.03, 0.12, 0.03}, stuff.glow = 0;
	});
	Stuff air = Stuff::paint({0.95, 1, 0.85}, 0.05);
	air.glow = 0.9f;
	// At x = -0.47 the bubble is left of the mark at -0.2, and it reaches z = 0.38, in front of
	// the tube's 0.34, so it can be seen.
	scene.put(Form::make({-0.3, -0.2, -0.2}, {0.3, 0.2, 0.2}, [](const Vec3& p) { return Distance::egg(p, {0.19f, 0.12f, 0.1f}); }), air, Transform::at({-0.47, 0.1, 0.28}));
	return photo(scene, {.width = 480, .height = 128, .tall = 1.2, .above = 12});
}
