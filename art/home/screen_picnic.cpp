/*
 * Builds a single Diorama piece by piece, from the cake and its insects out to lawn, flowers and
 * far trees, then hands it with a viewpoint to screen(). Solid things are put into the local scene
 * as a shape, a material and a place, some with a function that recolours the surface point by
 * point. The cloth lies around y 0, and the heights of what stands on it count from there.
 */
#include "home.h"

#include "art/paint/noise.h"
#include "art/paint/picnic.h"
#include "engine/base/random.h"

namespace {

Felt ladybird() {
	Felt bug;
	const Color RED(0.92, 0.12, 0.08), BLACK_FUR(0.08, 0.06, 0.07);
	bug.egg({0, 0, -0.3}, {0.95, 0.8, 1.05}, RED);
	bug.patch({0, 0.8, -0.4}, {0.05, 0.8, 2}, BLACK_FUR);
	// The three spots are given for one side only; multiplying x by side mirrors them, which makes
	// six.
	for (double side : {-1.0, 1.0})
		for (const Vec3& spot : {Vec3(0.5, 0.6, 0.1), Vec3(0.72, 0.4, -0.6), Vec3(0.36, 0.75, -0.75)})
			bug.patch(spot * Vec3(side, 1, 1), {0.2, 0.3, 0.2}, BLACK_FUR);
	bug.egg({0, -0.05, 0.7}, {0.56, 0.5, 0.42}, BLACK_FUR);
	for (double side : {-1.0, 1.0}) {
		bug.limb({0.2 * side, 0.35, 0.85}, {0.42 * side, 0.8, 1.05}, 0.05, 0.04, BLACK_FUR)
			.egg({0.44 * side, 0.85, 1.08}, Vec3(0.08), BLACK_FUR);
		// Legs start at z 0.4, -0.1 and -0.6 and end at 0.5, -0.05 and -0.6, so the front pair
		// reaches forward most.
		for (int i = 0; i < 3; ++i)
			bug.limb({0.6 * side, -0.4, 0.4 - 0.5 * i}, {1.1 * side, -0.8, 0.5 - 0.55 * i}, 0.08, 0.06, BLACK_FUR);
	}
	return bug.eyes({0.26, 0.06, 1.0}, 0.19, {0.97, 0.95, 0.9});
}

}  // namespace

// The cake, and those who want it.
Picture Home::screen_picnic() {
	Diorama scene;
	Picnic::cake(scene, {0.15, 0.05, -0.4});

	// Size scales the felt but not its place, so a bug can be resized without moving its centre.
	auto bug = [&](const Felt& felt, const Vec3& at, double turn, double size) {
		felt.put(scene, {turned(Vec3(0, turn, 0)) * float(size), at});
	};
	bug(Picnic::ant({0.72, 0.24, 0.12}), {0.1, 1.87, 0.0}, 0.25, 0.4);
	bug(ladybird(), {1.55, 0.5, 0.9}, -0.35, 0.46);
	bug(Picnic::ant({0.6, 0.2, 0.12}), {-1.35, 0.46, 1.2}, 0.5, 0.46);
	bug(Picnic::ant({0.42, 0.16, 0.14}), {0.4, 0.42, 2.6}, -0.2, 0.46);

	// A pepper mill and a mustard bottle stand guard.
	Picnic::mill(scene, Transform::at({-2.15, 0, -0.9}));
	Picnic::mustard(scene, Transform::at({2.35, 0, -0.7}));

	auto cloth = Form::make({-4, -0.2, -2.6}, {4, 0.15, 3.6}, [](const Vec3& p) {
		// The folds stay within 0.065 either way, so the middle of the cloth runs between y -0.115
		// and 0.015. Larger folds need a taller box in Form::make.
		float fold = 0.035f * std::sin(p.x * 1.7f + p.z * 0.6f) + 0.03f * std::sin(p.z * 2.3f - p.x);
		return Distance::box(p - Vec3(0, fold - 0.05f, 0.5f), Vec3(3.9f, 0.04f, 3), 0.03f);
	}, 0.9f);
	scene.put(cloth, Stuff::paint(WHITE, 0.85), {}, Picnic::gingham);
	auto lawn = Form::cast({-14, -0.7, -16}, {14, 0.3, 6}, [](const Vec3& p) {
		float ground = p.y + 0.28f;
		// Higher up than y 0.22 the two noise calls are skipped for a plain height: at y 0.3 the
		// answer is 0.28.
		if (ground > 0.5f) return ground - 0.3f;
		return ground - 0.16f * (Noise::soft(p * Vec3(7, 0, 7)) + 0.4f * Noise::soft(p * Vec3(17, 0, 17)));
	}, 0.05f, 0.6f);
	scene.put(lawn, Stuff::felt({0.3, 0.62, 0.16}), {}, [](Stuff& stuff, const Vec3& at) {
		stuff.color = lerp(Color(0.16, 0.42, 0.1), Color(0.55, 0.8, 0.22),
			clamped(0.5 + at.y * 2 + 0.6 + Noise::soft(at * 1.1f) * 0.4, 0, 1));
	});
	Random random(9);
	for (int i = 0; i < 26; ++i) {
		double x = random.real(-7, 7), z = random.real(-9, -3.4);
		// Every third flower, starting with the first, is yellow: 9 of the 26.
		Color petal = i % 3 ? Color(1, 0.97, 0.92) : Color(1, 0.78, 0.2);
		scene.put(Form::can(0.17, 0.03, 0.03), Stuff::felt(petal), {turned(Vec3(0.9, random.real(-0.5, 0.5), 0)), {x, 0.12, z}});
		// The heart sits a little higher and nearer the viewer than the petals, or the tilted disc
		// would cover it.
		scene.put(Form::ball(0.07), Stuff::felt({1, 0.66, 0.1}), Transform::at({x, 0.16, z + 0.05}));
	}

	scene.lamp_panel({-7, 9, 4}, {0, 0.5, 0}, 3, 3, {1, 0.9, 0.66}, 42);
	scene.lamp_panel({8, 5, -5}, {0, 0.5, 0}, 4, 4, {1, 0.8, 0.5}, 8);
	scene.sky = [](const Vec3& way) {
		return glm::mix(Vec3(0.5f, 0.6f, 0.4f), Vec3(0.45f, 0.66f, 0.95f), glm::clamp(way.y + 0.4f, 0.0f, 1.0f)) * 0.75f;
	};
	// Trees far behind, out of focus.
	scene.put(Form::box({20, 8, 0.2}), Stuff::felt({0.3, 0.6, 0.25}), Transform::at({0, 6, -15}), [](Stuff& stuff, const Vec3& at) {
		float leaf = Noise::clouds(at * 0.7f, 3);
		stuff.color = lerp(Color(0.2, 0.5, 0.22), Color(0.95, 0.95, 0.55), clamped(leaf * 1.3 + 0.25 + at.y * 0.06, 0, 1));
		stuff.glow = 0.35f;
	});

	Viewpoint view{{0, 3.4, 9.6}, {0, 0.35, 0}};
	view.field = 29;
	view.lens = 0.09;
	// Measured along the view, the ladybird is about 9.17 away, so the sharp plane passes through
	// it and the trees blur.
	view.focus = 9.2;
	return screen(scene, view, {.exposure = 0.95, .vignette = 0.25});
}
