/*
 * Assembles a saucer from separate parts: a metal hull, a ring of glowing lamps, a green pilot
 * with eyes and antennae, and a glass dome over him. Their heights are fixed numbers that fit one
 * another, so moving the hull or the head means moving what sits on it.
 */
#include "surprises.h"

// Tin toy, with a pilot who has read the manual.
Picture Pieces::ufo() {
	Diorama scene;
	auto hull = Form::make({-1.7, -0.6, -1.7}, {1.7, 0.6, 1.7}, [](const Vec3& p) {
		const float disc = Distance::join(Distance::egg(p, {1.55f, 0.3f, 1.55f}), Distance::egg(p - Vec3(0, 0.12f, 0), {0.95f, 0.36f, 0.95f}), 0.12f);
		return Distance::join(disc, Distance::can(p - Vec3(0, -0.28f, 0), 0.45f, 0.1f, 0.05f), 0.06f);
	}, 0.7f);
	scene.put(hull, Stuff::metal_of({0.82, 0.86, 0.95}, 0.2), {}, [](Stuff& stuff, const Vec3& p) {
		const float away = std::sqrt(p.x * p.x + p.z * p.z);
		// The ring is paint on the metal, so here the surface stops being metal too.
		if (away > 0.92f && away < 1.04f && p.y > 0) stuff.color = {0.92, 0.1, 0.16}, stuff.metal = 0;
	});
	const Color lamps[] = {{1, 0.85, 0.2}, {0.3, 1, 0.5}, {1, 0.3, 0.5}};
	for (int i = 0; i < 12; ++i) {
		// 0.26 is about half a step, which leaves a gap, not a lamp, on each axis.
		const double turn = i * TAU / 12 + 0.26;
		// At 1.3 from the middle the disc is about 0.16 high, so the lamps sit half sunk in it.
		scene.put(Form::ball(0.105f), Stuff::neon(lamps[i % 3], 1.6), Transform::at({1.3 * std::cos(turn), 0.17, 1.3 * std::sin(turn)}));
	}
	const Color GREEN(0.35, 0.9, 0.25);
	scene.put(Form::make({-0.5, -0.3, -0.5}, {0.5, 0.9, 0.5}, [](const Vec3& p) {
		const float head = Distance::egg(p - Vec3(0, 0.42f, 0), {0.33f, 0.3f, 0.28f});
		return Distance::join(head, Distance::rod(p, {0, -0.1f, 0}, {0, 0.2f, 0}, 0.2f, 0.1f), 0.06f);
	}, 0.85f), Stuff::paint(GREEN, 0.35), Transform::at({0, 0.38, 0}));
	for (float side : {-1.0f, 1.0f}) {
		scene.put(Form::make({-0.15, -0.15, -0.15}, {0.15, 0.15, 0.15}, [](const Vec3& p) { return Distance::egg(p, {0.095f, 0.13f, 0.06f}); }),
			Stuff::paint({0.02, 0.02, 0.03}, 0.04), {turned(Vec3(0, 0, side * 0.4f)), {side * 0.14f, 0.83f, 0.26f}});
		scene.put(Form::tube({{side * 0.08f, 1.05f, 0}, {side * 0.16f, 1.26f, 0}}, 0.025f), Stuff::paint(GREEN, 0.35));
	}
	scene.put(Form::make({-0.85, 0, -0.85}, {0.85, 1.1, 0.85}, [](const Vec3& p) {
		// abs turns the egg into a shell 0.03 thick; the second term cuts it open below y = 0.05.
		return std::max(std::abs(Distance::egg(p, {0.76f, 1.0f, 0.76f})) - 0.015f, 0.05f - p.y);
	}, 0.8f), Stuff::pane({0.8, 0.95, 1}, 0.86), Transform::at({0, 0.36, 0}));
	return photo(scene, {.width = 400, .height = 300, .tall = 2.65, .above = 20});
}
