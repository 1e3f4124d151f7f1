/*
 * Stacks a dark oval, a tongue, a ring of lips and five teeth, and renders them straight from the
 * front.
 */
#include "surprises.h"

// Wide open, with something on its way up.
Picture Pieces::mouth() {
	Diorama scene;
	const auto flat = [](const Vec3& radii) { return Form::make(-radii, radii, [radii](const Vec3& p) { return Distance::egg(p, radii); }, 0.8f); };
	scene.put(flat({1.08f, 0.78f, 0.1f}), Stuff::paint({0.16, 0.01, 0.04}, 0.6));
	scene.put(flat({0.62f, 0.42f, 0.2f}), Stuff::paint({1, 0.36, 0.46}, 0.12), Transform::at({0, -0.42, 0.12}));
	scene.put(Form::make({-1.45, -1.15, -0.35}, {1.45, 1.15, 0.35}, [](const Vec3& p) {
		// Lips: an oval ring with the upper one's notch.
		const float dip = 0.12f * std::exp(-p.x * p.x * 14) * (p.y > 0 ? 1.0f : 0.0f), shape = glm::length(Vec2(p.x / 1.38f, (p.y + dip) / 1.02f));
		// A round tube of radius 0.2 follows the oval where shape is 0.86. At x = 0 the dip lowers
		// the upper lip's middle from about 0.88 to 0.76.
		return (glm::length(Vec2((shape - 0.86f) * 1.05f, p.z)) - 0.2f) * 0.7f;
	}, 0.7f), Stuff::paint({0.92, 0.04, 0.12}, 0.1), Transform::at({0, 0, 0.1}));
	// The square of i lowers the outer teeth, from 0.56 to 0.42, along the arch of the lip.
	for (int i = -2; i <= 2; ++i)
		scene.put(Form::box(Vec3(0.16, 0.17, 0.07), 0.06), Stuff::paint(WHITE, 0.08), Transform::at({i * 0.31, 0.56 - 0.035 * i * i, 0.14}));
	return photo(scene, {.width = 380, .height = 300, .tall = 2.4, .above = 0});
}
