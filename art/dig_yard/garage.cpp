/*
 * Paints the garage behind the rig as one wide picture. Yard::garage has each helper put its part
 * into the same Diorama in world coordinates, with the floor's top at y = 0 and the wall behind at
 * z = -2.2, then shoots and finishes the film. The hanging lamp is the main light, at 130 against
 * 6 for the cool panel.
 */
#include "art/paint/diorama.h"
#include "art/paint/noise.h"
#include "yard.h"

// Where the rig stands between trips: ribbed iron, a rack of tools, a striped floor, and one good lamp.
namespace {

const Stuff STEEL = Stuff::metal_of({0.82, 0.83, 0.86}, 0.2), RED = Stuff::paint({0.72, 0.08, 0.06}, 0.2);

void wall_and_floor(Diorama& scene) {
	scene.put(Form::make({-8, -1, -0.3}, {8, 5, 0.3}, [](const Vec3& p) {
		// The box's depth swings with x between 0.155 and 0.245, which makes real ribs about 0.7
		// apart. The 0.7 outside makes up for their slope, which would otherwise overstate the
		// distance.
		return Distance::box(p, {8, 5, 0.2f + 0.045f * std::sin(p.x * 9)}, 0.01f) * 0.7f;
	}, 0.7f), Stuff::paint({0.17, 0.27, 0.3}, 0.45), Transform::at({0, 0, -2.2}), [](Stuff& stuff, const Vec3& at) {
		// Rust gathers low down: the last term adds about 0.1 at the floor and takes off 0.38 at y
		// = 3.
		const double rust = smoothstep(0.12, 0.4, Noise::clouds(at * Vec3(1.1f, 0.5f, 1), 4) + 0.16 * (0.6 - at.y));
		stuff.color = lerp(stuff.color, Color(0.4, 0.18, 0.08), 0.8 * rust);
		stuff.rough = float(lerp(0.4, 0.9, rust));
	});
	scene.put(Form::box({8, 0.2f, 3}), Stuff::paint({0.3, 0.29, 0.3}, 0.4), Transform::at({0, -0.2, 0}), [](Stuff& stuff, const Vec3& at) {
		stuff.color = stuff.color * (0.8 + 0.5 * Noise::clouds(at * 1.6f, 4));
		if (std::abs(at.z - 1.15f) < 0.13f) stuff.color = std::sin((at.x + at.z) * 8) > 0 ? Color(0.92, 0.62, 0.08) : Color(0.07, 0.06, 0.07);
		if (Noise::clouds(Vec3(at.x * 0.9f, 7, at.z * 1.4f), 3) > 0.25f) stuff.rough = 0.08f, stuff.color = stuff.color * 0.6;  // oil
	});
}

void tools(Diorama& scene) {
	scene.put(Form::box({1.25f, 0.72f, 0.05f}, 0.03f), Stuff::paint({0.5, 0.3, 0.14}, 0.5), Transform::at({-4.1, 1.95, -1.85}));
	for (int i = 0; i < 5; ++i) {
		// The remainder runs 0, 2, 1, 0, 2, so the lengths vary without a random number. The
		// longest hangs down to 2.4 - 0.96 = 1.44, still on the board.
		const float x = -5.0f + 0.45f * float(i), tall = 0.34f + 0.07f * float((i * 2) % 3);
		scene.put(Form::tube({{x, 2.4f, -1.72f}, {x, 2.4f - 2 * tall, -1.72f}}, 0.04f), i % 2 ? RED : STEEL);
		// Odd tools get a block for a head, built around zero and then moved into place. Even ones
		// get an open fork whose points are already world positions, so their transform must stay
		// empty.
		scene.put(i % 2 ? Form::box({0.13f, 0.07f, 0.06f}, 0.02f)
						: Form::tube({{x - 0.09f, 2.46f, -1.72f}, {x, 2.36f, -1.72f}, {x + 0.09f, 2.46f, -1.72f}}, 0.035f),
			STEEL, i % 2 ? Transform::at({x, 2.4f, -1.7f}) : Transform());
	}
}

void chest_and_drums(Diorama& scene) {
	scene.put(Form::box({0.75f, 0.55f, 0.4f}, 0.05f), RED, Transform::at({-4.3, 0.55, -1.4}));
	for (double y : {0.28, 0.55, 0.82}) scene.put(Form::box({0.6f, 0.025f, 0.03f}, 0.01f), STEEL, Transform::at({-4.3, y, -0.98}));
	for (const auto& [x, z, color] : {std::tuple(4.6, -1.4, Color(0.95, 0.6, 0.06)), {5.4, -1.2, Color(0.1, 0.45, 0.5)}}) {
		scene.put(Form::can(0.38f, 0.55f, 0.04f), Stuff::paint(color, 0.25), Transform::at({x, 0.55, z}));
		for (double y : {0.25, 0.85}) scene.put(Form::can(0.4f, 0.03f, 0.02f), Stuff::paint(color, 0.25), Transform::at({x, y, z}));
	}
}

void tyres(Diorama& scene) {
	for (double x : {3.5, 4.5})
		scene.put(Form::make({-0.5, -0.2, -0.5}, {0.5, 0.2, 0.5}, [](const Vec3& p) { return Distance::ring(p, 0.32f, 0.13f); }),
			Stuff::paint({0.07, 0.07, 0.08}, 0.6), {turned(Vec3(PI / 2, 0, 0)), {x, 2.1, -1.75}});
}

void lamp(Diorama& scene) {
	scene.put(Form::tube({{0, 5, 0.2}, {0, 3.25, 0.2}}, 0.03f), Stuff::paint({0.05, 0.05, 0.05}, 0.5));
	scene.put(Form::make({-0.75, -0.4, -0.75}, {0.75, 0.4, 0.75}, [](const Vec3& p) {
		// The shade widens from a radius of about 0.19 at its top to 0.66 at its bottom; only a
		// shell 0.05 thick is kept.
		const float radius = 0.16f + 0.5f * std::clamp(0.22f - p.y, 0.0f, 0.4f) / 0.4f, away = std::sqrt(p.x * p.x + p.z * p.z);
		return std::max(std::abs(away - radius) - 0.025f, std::abs(p.y) - 0.2f) * 0.6f;
	}, 0.6f), Stuff::paint({0.06, 0.3, 0.28}, 0.2), Transform::at({0, 3.12, 0.2}));
	// The ball reaches down to 2.82, a tenth below the shade's edge at 2.92, so the camera sees
	// it.
	scene.lamp_ball({0, 2.98, 0.2}, 0.16, {1, 0.78, 0.45}, 130, Diorama::SEEN);
}

}  // namespace

Picture Yard::garage() {
	constexpr int WIDTH = 1248, HEIGHT = 412;
	Diorama scene;
	wall_and_floor(scene);
	tools(scene);
	chest_and_drums(scene);
	tyres(scene);
	lamp(scene);
	scene.lamp_panel({-7, 6, 8}, {0, 1, 0}, 4, 4, {0.55, 0.7, 1}, 6);
	scene.sky = [](const Vec3&) { return Vec3(0.1f, 0.11f, 0.15f); };
	scene.haze = {.color = {0.2, 0.16, 0.14}, .half_way = 60, .most = 0.4};
	Film film = scene.shoot({.at = {0, 2.3, 13}, .toward = {0, 1.55, 0}, .field = 16.2}, WIDTH, HEIGHT, 96);
	// Bloom and vignette work on the film, so they have to come before developed turns it into the
	// picture.
	film.bloom(0.35, 0.08);
	film.vignette(0.35);
	return film.developed({.exposure = 1.7}, WIDTH, HEIGHT);
}
