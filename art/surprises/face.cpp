/*
 * Sculpts a head, slices its front off along a plane, and layers the features on the flat area
 * that this leaves. Depth decides what is seen: each feature that covers another reaches further
 * along z. The hair is a row of short tubes over the top, and photo() looks at it all straight
 * from the front.
 */
#include "surprises.h"

// A child that wants to know exactly what is in there, and presses its face flat to find out.
Picture Pieces::face() {
	Diorama scene;
	const Color SKIN(1, 0.72, 0.54), PRESSED(1, 0.81, 0.67);
	const auto flat = [](const Vec3& radii) { return Form::make(-radii, radii, [radii](const Vec3& p) { return Distance::egg(p, radii); }, 0.8f); };
	scene.put(Form::make({-1.3, -1.2, -1}, {1.3, 1.2, 0.75}, [](const Vec3& p) {
		float d = Distance::egg(p, {1.0f, 1.06f, 0.95f});
		// The absolute value of x mirrors the cheek, and likewise the ear below, so each is
		// written once.
		d = Distance::join(d, Distance::egg(Vec3(std::abs(p.x) - 0.5f, p.y + 0.38f, p.z - 0.35f), {0.5f, 0.4f, 0.4f}), 0.1f);
		d = Distance::join(d, Distance::egg(Vec3(std::abs(p.x) - 1.05f, p.y, p.z), {0.2f, 0.27f, 0.12f}), 0.04f);
		// Keeps only what lies behind z = 0.66. The egg alone would reach 0.95, so a broad flat
		// area remains.
		return std::max(d, p.z - 0.66f);  // the glass
	}, 0.85f), Stuff{.color = SKIN, .rough = 0.5f, .fuzz = 0.2f}, {}, [=](Stuff& stuff, const Vec3& p) {
		// Starts just behind the cut at 0.66, so that the whole flat area gets the paler colour.
		if (p.z > 0.64f) stuff.color = PRESSED;
		// With its edges reversed, smoothstep gives full strength within 0.1 of the cheek's middle
		// and none beyond 0.32.
		stuff.color = lerp(stuff.color, Color(1, 0.36, 0.3), 0.5 * smoothstep(0.32, 0.1, glm::length(Vec2(std::abs(p.x) - 0.66f, p.y + 0.3f))));
	});
	for (float side : {-1.0f, 1.0f}) {
		scene.put(flat({0.25f, 0.29f, 0.1f}), Stuff::paint(WHITE, 0.1), Transform::at({side * 0.38, 0.32, 0.7}));
		scene.put(flat({0.11f, 0.13f, 0.06f}), Stuff::paint({0.05, 0.03, 0.03}, 0.05), Transform::at({side * 0.3, 0.27, 0.79}));
		scene.put(flat({0.07f, 0.06f, 0.03f}), Stuff::paint({0.42, 0.12, 0.1}, 0.6), Transform::at({side * 0.1, -0.05, 0.83}));
	}
	// The nose of a small pig, a mouth like a plunger, and the tongue of course.
	scene.put(flat({0.26f, 0.2f, 0.1f}), Stuff::paint({1, 0.62, 0.5}, 0.45), Transform::at({0, -0.02, 0.74}));
	scene.put(flat({0.42f, 0.3f, 0.06f}), Stuff::paint({0.96, 0.32, 0.34}, 0.25), Transform::at({0, -0.52, 0.68}));
	// The fronts must be staggered: lips end at z = 0.74, this opening at 0.77, the tongue at
	// 0.81.
	scene.put(flat({0.31f, 0.2f, 0.06f}), Stuff::paint({0.3, 0.04, 0.07}, 0.5), Transform::at({0, -0.5, 0.71}));
	scene.put(flat({0.22f, 0.23f, 0.07f}), Stuff::paint({1, 0.42, 0.52}, 0.12), Transform::at({0.03, -0.64, 0.74}));
	for (int i = 0; i < 21; ++i) {
		// 21 strands have 20 gaps, hence the division: turn runs from 0.06 to 0.94 of a half
		// circle.
		const double turn = PI * (0.06 + i * 0.88 / 20), lift = 1.1 + 0.1 * std::sin(i * 4.0);
		scene.put(Form::tube({{0.9 * std::cos(turn), 0.98 * std::sin(turn) * 0.95, 0.1}, {lift * std::cos(turn - 0.16), lift * std::sin(turn), 0.3}}, 0.09f), Stuff::paint({0.62, 0.27, 0.07}, 0.7));
	}
	return photo(scene, {.width = 330, .height = 330, .tall = 2.6, .above = 0});
}
