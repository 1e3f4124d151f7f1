/*
 * Builds a glowing yellow bulb with a metal screw cap, a black foot and a wire going up, and
 * photographs it.
 */
#include "surprises.h"

// The last one of its pack, on its own wire.
Picture Pieces::bulb() {
	Diorama scene;
	scene.put(Form::make({-0.9, -1.1, -0.9}, {0.9, 1.1, 0.9}, [](const Vec3& p) {
		return Distance::join(Distance::ball(p - Vec3(0, -0.25f, 0), 0.78f), Distance::rod(p, {0, 0, 0}, {0, 0.72f, 0}, 0.5f, 0.28f), 0.2f);
	}, 0.85f), Stuff{.color = {1, 0.84, 0.34}, .rough = 0.05f, .shine = 1, .glow = 0.7f});
	// The glass is a filled form, so the filament is laid just outside its front, where it can be
	// seen.
	scene.put(Form::tube({{-0.16, 0.45, 0.42}, {-0.3, -0.15, 0.74}, {-0.13, -0.4, 0.78}, {0, -0.12, 0.82}, {0.13, -0.4, 0.78}, {0.3, -0.15, 0.74}, {0.16, 0.45, 0.42}}, 0.045f), Stuff::paint({0.75, 0.2, 0.02}, 0.5));
	// The slight tilt makes the four stacked rings look like a thread.
	for (int i = 0; i < 4; ++i) scene.put(Form::can(0.31f, 0.07f, 0.05f), Stuff::metal_of({0.8, 0.82, 0.86}, 0.25), {turned(Vec3(0, 0, 0.08)), {0, 0.82 + 0.12 * i, 0}});
	scene.put(Form::can(0.25f, 0.14f, 0.05f), Stuff::paint({0.1, 0.1, 0.12}, 0.3), Transform::at({0, 1.36, 0}));
	scene.put(Form::tube({{0, 1.4, 0}, {0.03, 1.9, 0}, {0, 2.4, 0}}, 0.05f), Stuff::paint({0.1, 0.1, 0.12}, 0.3));
	return photo(scene, {.width = 240, .height = 400, .tall = 3.1, .above = 0});
}
