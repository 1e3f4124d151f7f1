/*
 * Sets a waving cloth beside a pole with a gold knob; the squares are painted on, not modelled.
 */
#include "surprises.h"

// Chequered, on a small pole: whoever gets here has won.
Picture Pieces::flag() {
	Diorama scene;
	scene.put(Form::tube({{-0.95, -1.45, 0}, {-0.95, 1.4, 0}}, 0.07f), Stuff::paint({0.92, 0.1, 0.12}, 0.2));
	scene.put(Form::ball(0.14f), Stuff::metal_of({1, 0.78, 0.3}, 0.12), Transform::at({-0.95, 1.45, 0}));
	scene.put(Form::make({-1, -0.75, -0.4}, {1.2, 0.75, 0.4}, [](const Vec3& p) {
		// The factor p.x + 1 is zero at the pole, so the cloth is held there and swings wider
		// towards its free end.
		const float wave = 0.16f * std::sin(p.x * 3.6f) * (p.x + 1) * 0.6f, sag = 0.09f * std::sin(p.x * 3.6f + 1);
		return Distance::box(Vec3(p.x, p.y - sag, p.z - wave), {0.95f, 0.58f, 0.03f}, 0.02f) * 0.7f;
	}, 0.7f), Stuff::paint(WHITE, 0.7), Transform::at({0.05, 0.72, 0}), [](Stuff& stuff, const Vec3& p) {
		// Must match the sag of the shape, or the rows would not follow the cloth.
		const double sag = 0.09 * std::sin(p.x * 3.6 + 1);
		if (floor_mod(std::floor((p.x + 0.95) / 0.38) + std::floor((p.y - sag + 0.58) / 0.387), 2.0) < 0.5) stuff.color = {0.03, 0.03, 0.04};
	});
	return photo(scene, {.width = 300, .height = 370, .tall = 3.2, .above = 6});
}
