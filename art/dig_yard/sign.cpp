/*
 * Builds the sign board as one scene and shoots it from the front: planks first, then the striped
 * plates with their bolts, then the wire and its bulbs. The bulbs are real lamps, so they light
 * the wood as well, and the bloom spreads their glow on the film before it is developed into a
 * picture.
 */
#include "art/paint/diorama.h"
#include "art/paint/noise.h"
#include "yard.h"

// The board over the yard's counter: planks between two striped plates, and a string of bulbs. Its name is written by
// the app.
Picture Yard::sign() {
	constexpr int WIDTH = 1260, HEIGHT = 160;
	// 1260 / 160 * 1.6 = 12.6, the width that the view shows. The planks stay a little short of
	// it.
	constexpr float LONG = 12.6f;
	Diorama scene;
	const auto wood = [](Stuff& stuff, const Vec3& at) {
		const float lines = Noise::clouds(Vec3(at.x * 0.45f, at.y * 8, 2), 4), worn = Noise::clouds(at * Vec3(2, 5, 1), 4);
		stuff.color = stuff.color * (0.75 + 0.75 * lines);
		stuff.color = lerp(stuff.color, Color(0.62, 0.46, 0.3), 0.35 * smoothstep(0.1, 0.4, worn));
		stuff.normal += Vec3(0, Noise::soft(Vec3(at.x * 1.5f, at.y * 34, 0)) * 0.12f, 0);
	};
	// Planks are 0.37 high and 0.385 apart, which leaves a dark gap of 0.015. Each is shifted 0.05
	// from the last, so the ends don't line up.
	for (int i = 0; i < 3; ++i)
		scene.put(Form::box({LONG / 2 - 0.2f, 0.185f, 0.12f}, 0.03f), Stuff::paint(i == 1 ? Color(0.47, 0.25, 0.11) : Color(0.42, 0.21, 0.09), 0.5),
			Transform::at({0.05 * (i - 1), 0.32 - 0.385 * i, 0}), wood);
	const Stuff steel = Stuff::metal_of({0.8, 0.8, 0.82}, 0.25);
	for (double side : {-1.0, 1.0}) {
		scene.put(Form::box({0.46f, 0.6f, 0.05f}, 0.05f), Stuff::paint({0.98, 0.68, 0.06}, 0.3),
			Transform::at({side * 5.72, -0.065, 0.14}), [side](Stuff& stuff, const Vec3& at) {
			// Multiplying by the side mirrors the stripes, so the two plates slant against each
			// other.
			if (std::sin((at.x * side + at.y) * 11) > 0) stuff.color = {0.06, 0.05, 0.06};
			// Chips come after the stripes and cover both colours. The comma puts both assignments
			// under the condition.
			if (Noise::clouds(at * 7.0f, 3) > 0.28f) stuff.color = {0.36, 0.2, 0.12}, stuff.rough = 0.8f;
		});
		for (double x : {-0.34, 0.34})
			for (double y : {-0.54, 0.41}) scene.put(Form::ball(0.06f), steel, Transform::at({side * 5.72 + x, y, 0.18}));
	}
	std::vector<Vec3> wire;
	// The wire is highest at every fifth point, and 5 * 0.255 = 1.275 is the distance between the
	// bulbs below, so it sags between them.
	for (int i = 0; i <= 40; ++i) wire.push_back({-5.1 + 0.255 * i, 0.58 - 0.05 * std::abs(std::sin(i * PI / 5)), 0.3});
	scene.put(Form::tube(wire, 0.018f), Stuff::paint({0.05, 0.04, 0.04}, 0.5));
	for (int i = 0; i <= 8; ++i) {
		const Vec3 at(-5.1 + 1.275 * i, 0.5, 0.32);
		scene.put(Form::can(0.045f, 0.04f, 0.01f), Stuff::metal_of({0.9, 0.65, 0.3}, 0.3), Transform::at(at + Vec3(0, 0.07, 0)));
		scene.lamp_ball(at, 0.065, {1, 0.74, 0.36}, 34, Diorama::SEEN);
	}
	scene.lamp_panel({-4, 5, 7}, {0, 0, 0}, 6, 3, {1, 0.9, 0.78}, 8);
	scene.sky = [](const Vec3& way) { return Vec3(0.3f, 0.28f, 0.34f) * (way.y + 1.2f); };
	Film film = scene.shoot({.at = {0, 0.6, 14}, .field = 0, .tall = 1.6}, WIDTH, HEIGHT, 160);
	film.bloom(0.3, 0.12);
	return film.developed({.exposure = 1.25}, WIDTH, HEIGHT);
}
