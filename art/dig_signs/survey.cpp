/*
 * Paints an empty wooden signboard in the grass. Signs::survey puts plank, posts and grass into
 * one Diorama, adds a warm light and a sky, and shoots it. The parts share FOOT, the level where
 * posts and grass begin, and both kinds of wood get their grain from weathered.
 */
#include "art/paint/diorama.h"
#include "art/paint/noise.h"
#include "signs.h"

// One broad plank on two dark posts, in the grass. What is written on it is the app's.
static constexpr int WIDTH = 1080, HEIGHT = 320;  // for a widget of 900 x 266
static constexpr float FOOT = -1.58f;

static void weathered(Stuff& stuff, const Vec3& at) {
	// Noise squeezed along y gives long level grain. The rings around a knot fade with distance:
	// their strength is 0.75 at its middle, 0.5 at 0.1 and nothing from 0.3 on.
	const float lines = Noise::clouds(Vec3(at.x * 0.4f, at.y * 7, at.z), 4), knot = Noise::cells(Vec3(at.x * 0.5f, at.y * 1.1f, 3)).middle;
	const float rings = std::sin(38 * knot) * std::max(0.0f, 0.3f - knot) * 2.5f;
	stuff.color = stuff.color * (0.92 + 0.5 * lines + rings);
	stuff.color = lerp(stuff.color, Color(0.6, 0.55, 0.47), 0.35 * smoothstep(0.1, 0.45, Noise::clouds(at * Vec3(1.3f, 4, 1), 3)));
	stuff.normal += Vec3(0, Noise::soft(Vec3(at.x * 1.5f, at.y * 30, 0)) * 0.12f, 0);
}

static void plank(Diorama& scene) {
	constexpr Color WOOD{0.5, 0.31, 0.15}, BORDER{0.27, 0.15, 0.07};
	constexpr float HALF = 1.15f, MIDDLE = 0.375f, RIM = 0.1f;
	scene.put(Form::box({5.26f, HALF, 0.13f}, 0.09f), Stuff::paint(WOOD, 0.6), Transform::at({0, MIDDLE, 0}), [=](Stuff& stuff, const Vec3& at) {
		weathered(stuff, at * Vec3(1, 0.6f, 1));
		const double edge = std::max(std::abs(at.x) - (5.26f - RIM), std::abs(at.y) - (HALF - RIM));
		stuff.color = lerp(stuff.color, BORDER, 0.9 * smoothstep(-0.015, 0.015, edge));
	});
	const Stuff nail = Stuff::metal_of({0.34, 0.28, 0.22}, 0.35);
	for (double x : {-4.9, 4.9})
		for (double up : {-0.78, 0.78}) scene.put(Form::ball(0.09f), nail, Transform::at({x, MIDDLE + up, 0.12}));
}

static void posts(Diorama& scene) {
	// The posts end at FOOT + 3 = 1.42, hidden behind the plank, which reaches 1.525.
	for (double x : {-3.47, 3.47})
		scene.put(Form::box({0.2f, 1.5f, 0.16f}, 0.04f), Stuff::paint({0.27, 0.15, 0.07}, 0.6), Transform::at({x, FOOT + 1.5, -0.32}), weathered);
}

// Tufts of nine blades, the same three all along.
static void grass(Diorama& scene) {
	FormRef tufts[3];
	for (int kind = 0; kind < 3; ++kind)
		tufts[kind] = Form::make({-0.4, -0.05, -0.25}, {0.4, 0.62, 0.25}, [kind](const Vec3& p) {
			float far = 1;
			for (int i = 0; i < 9; ++i) {
				const float x = -0.24f + 0.06f * i, tall = 0.26f + 0.3f * Noise::dot(i, kind), lean = 0.3f * (Noise::dot(i, kind, 1) - 0.5f);
				far = std::min(far, Distance::rod(p, {x, 0, 0.16f * (i % 3 - 1)}, {x + lean, tall, 0.16f * (i % 3 - 1)}, 0.032f, 0.004f));
			}
			return far;
		}, 0.9f);
	for (int i = 0; i < 31; ++i) {
		const double x = -4.5 + 0.3 * i + 0.12 * Noise::dot(i, 5);
		const Color green = lerp(Color(0.2, 0.42, 0.1), Color(0.42, 0.55, 0.16), Noise::dot(i, 6));
		// Three shapes, with every second tuft turned half round, give six looks before the row
		// repeats.
		scene.put(tufts[i % 3], Stuff::paint(green, 0.6), {turned(Vec3(0, i % 2 ? PI : 0, 0)), Vec3(x, FOOT - 0.04, 0.2 * Noise::dot(i, 7))});
	}
}

Picture Signs::survey() {
	Diorama scene;
	plank(scene);
	posts(scene);
	grass(scene);
	scene.lamp_panel({-4, 5, 7}, {0, 0, 0}, 6, 3, {1, 0.92, 0.8}, 11);
	scene.sky = [](const Vec3& way) { return Vec3(0.34f, 0.36f, 0.42f) * (way.y + 1.2f); };
	// 3.2 units over 320 pixels is 100 pixels to a unit, so the view is 10.8 wide and the 10.52 of
	// the plank just fits.
	Film film = scene.shoot({.at = {0, 0.4, 14}, .field = 0, .tall = 3.2}, WIDTH, HEIGHT, 128);
	return film.developed({.exposure = 1.25}, WIDTH, HEIGHT);
}
