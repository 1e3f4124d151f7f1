/*
 * Puts a toothy grin in front of what stare() builds and photographs both. The grin is the lower
 * half of an egg, cut flat, with dark lines for the gaps between the teeth.
 */
#include "drowsy.h"

// It will never sleep again.
Picture Pieces::awake() {
	Diorama scene;
	stare(scene, true, 0.1);
	scene.put(Form::make({-1.0, -0.5, -0.25}, {1.0, 0.5, 0.25}, [](const Vec3& p) {
		return std::max(Distance::egg(p - Vec3(0, 0.14f, 0), {0.86f, 0.42f, 0.18f}), p.y - 0.14f) * 0.9f;
	}, 0.8f), Stuff::paint(WHITE, 0.1), Transform::at({0, -0.66, 0.5}), [](Stuff& stuff, const Vec3& p) {
		const double tooth = std::abs(floor_mod(p.x * 4.2 + 0.5, 1.0) - 0.5);
		if (tooth > 0.43 || std::abs(p.y + 0.04f) < 0.022f) stuff.color = {0.1, 0.02, 0.05};
	});
	return photo(scene, {.width = 400, .height = 320, .tall = 2.4, .above = 6});
}
