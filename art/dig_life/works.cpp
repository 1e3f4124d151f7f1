/*
 * Builds the things people left in the dig from boxes, cans, balls and distance functions, and
 * holds the shot that the creatures use too. Each prop fills its own Diorama around the origin,
 * with finishes that recolour a surface point by point, and ends in shot. That adds lamps, sky and
 * camera to the scene it is given, so it belongs at the end and once per scene.
 */
#include "art/paint/noise.h"
#include "life.h"

// What the last shift left behind.
namespace {

const Color WOOD(0.62, 0.4, 0.2), RUST(0.5, 0.24, 0.12);
const Stuff IRON{.color = {0.34, 0.32, 0.33}, .rough = 0.45f, .metal = 0.6f};

// Boards with their grain along `along`.
Finish grain(const Vec3& along, const Color& color = WOOD) {
	// Captured by copy, since the finish is used after this call has returned.
	return [=](Stuff& stuff, const Vec3& p) {
		// Takes most of the stretch out along the grain: 15 across, but 15 - 13.4 = 1.6 along it,
		// so streaks are about nine times longer than wide. `along` must have length 1.
		const double rings = Noise::clouds(p * 15.0f - along * (glm::dot(p, along) * 13.4f), 3);
		stuff.color = color * (0.95 + 0.55 * rings);
		if (rings < -0.34) stuff.color = color.darkened(0.6);
	};
}

Stuff rusty() { return {.color = RUST, .rough = 0.7f, .metal = 0.2f}; }
// Replaces the colour outright: grey metal where the noise is below -0.15, full rust above 0.25.
void rust(Stuff& stuff, const Vec3& p) {
	stuff.color = lerp(Color(0.36, 0.36, 0.4), Color(0.58, 0.27, 0.1), smoothstep(-0.15, 0.25, Noise::clouds(p * 5.0, 4)));
}

void bolts(Diorama& scene, std::initializer_list<Vec3> places, double radius) {
	for (const Vec3& at : places) scene.put(Form::ball(float(radius)), IRON, Transform::at(at));
}

// Whatever is in there wants out: light leaks from the seams.
void leak(Diorama& scene, const Vec3& at, const Vec3& half) {
	scene.put(Form::box(half, 0.01f), Stuff::neon({1, 0.72, 0.25}, 1.8), Transform::at(at));
}

}  // namespace

Picture Life::shot(Diorama& scene, const Shot& how) {
	scene.lamp_panel({-2.5, 5, 5}, {0, 0, 0}, 2.4, 1.8, {1, 0.93, 0.8}, 13);
	scene.lamp_panel({5, 2, -2}, {0, 0, 0}, 2, 3, {0.45, 0.8, 1}, 12);
	scene.lamp_panel({-5, 1, -2}, {0, 0, 0}, 2, 3, {0.6, 0.6, 1}, 7);
	scene.sky = [](const Vec3& way) { return Vec3(0.42f, 0.4f, 0.42f) + Vec3(0.5f, 0.47f, 0.42f) * float(smoothstep(-0.2, 0.6, way.y)); };
	const double pitch = radians(how.above);
	// The height in scene units follows from the picture's shape, which keeps pixels square: 2.1
	// wide at 224 by 168 gives 1.575. The eye stays 14 away from `middle` whatever the pitch.
	const Viewpoint view{.at = how.middle + Vec3(0, std::sin(pitch), std::cos(pitch)) * 14, .toward = how.middle, .field = 0,
		.tall = how.wide * how.height / how.width};
	return scene.shoot(view, how.width, how.height, 48).developed({.exposure = how.exposure}, how.width, how.height);
}

Picture Life::crate() {
	Diorama scene;
	// Boards are 0.41 high and 0.44 apart, which leaves seams of 0.03. The tilt moves a board's
	// end by only 0.011, so two opposite tilts never close a seam.
	for (int i = 0; i < 4; ++i)
		scene.put(Form::box({0.92, 0.205, 0.7}, 0.03), Stuff::paint(WOOD, 0.6),
			Transform{turned(Vec3(0, 0, 0.012 * (i % 2 ? 1 : -1))), {0, -0.66 + 0.44 * i, 0}},
			grain({1, 0, 0}, WOOD * (0.92 + 0.06 * (i % 3))));
	// The glowing slabs sit in the lowest and highest seam. They are 0.04 thick, a bit more than
	// the seam, and end level with the boards' face at 0.7.
	leak(scene, {0, -0.44, 0.2}, {0.86, 0.02, 0.5}), leak(scene, {0, 0.44, 0.2}, {0.86, 0.02, 0.5});
	for (double x : {-0.8, 0.8}) scene.put(Form::box({0.14, 0.93, 0.08}, 0.03), Stuff::paint(WOOD, 0.6), Transform::at({x, 0, 0.72}),
		grain({0, 1, 0}, WOOD.darkened(0.18)));
	// The layers must keep their order toward the eye: boards at 0.70, posts at 0.80, this brace
	// at 0.81, corner plates at 0.84.
	scene.put(Form::box({0.95, 0.12, 0.07}, 0.03), Stuff::paint(WOOD, 0.6), {turned(Vec3(0, 0, 0.72)), {0, 0, 0.74}},
		grain({1, 0, 0}, WOOD.darkened(0.1)));
	for (double x : {-0.8, 0.8})
		for (double y : {-0.8, 0.8}) {
			scene.put(Form::box({0.17, 0.16, 0.1}, 0.02), rusty(), Transform::at({x, y, 0.74}), rust);
			// Centres lie 0.01 in front of the plate, so a bit more than half of each ball shows.
			bolts(scene, {{x - 0.08, y, 0.85}, {x + 0.08, y, 0.85}}, 0.035);
		}
	return shot(scene, {.width = 224, .height = 224, .wide = 2.12, .above = 7});
}

// A strongbox. Strong is a big word.
Picture Life::box() {
	Diorama scene;
	const Stuff green{.color = {0.25, 0.42, 0.3}, .rough = 0.42f, .shine = 0.6f};
	const Finish scuffed = [](Stuff& stuff, const Vec3& p) {
		// The term with p.y makes rust start sooner further down. At most 85 percent of the paint
		// is lost.
		stuff.color = lerp(stuff.color, Color(0.52, 0.26, 0.12), 0.85 * smoothstep(0.16, 0.3, Noise::clouds(p * 4.0, 4) - 0.12 * p.y));
	};
	scene.put(Form::box({0.98, 0.44, 0.66}, 0.07), green, Transform::at({0, -0.3, 0}), scuffed);
	// The lid is a cylinder cut flat below and at both ends; max keeps what lies inside all of
	// them. Stretching y by 1.35 lowers the arch to about 0.49, and the factor 0.75 evens out the
	// distance that this overstates.
	scene.put(Form::make({-1, -0.1, -0.7}, {1, 0.6, 0.7}, [](const Vec3& p) {
		return std::max({glm::length(Vec2(p.y * 1.35f, p.z)) - 0.66f, std::abs(p.x) - 0.97f, -p.y}) * 0.75f;
	}, 0.8f), green, {turned(Vec3(0, 0, 0.03)), {0, 0.2, 0}}, scuffed);
	// Fills the gap exactly: the chest ends at 0.14 and the lid starts at 0.20.
	leak(scene, {0, 0.17, 0.05}, {0.9, 0.03, 0.6});
	// The straps are 0.03 larger than the chest in height and depth, so they stand proud of it.
	for (double x : {-0.72, 0.72}) {
		scene.put(Form::box({0.08, 0.47, 0.69}, 0.03), rusty(), Transform::at({x, -0.3, 0}), rust);
		bolts(scene, {{x, -0.55, 0.7}, {x, -0.05, 0.7}}, 0.045);
	}
	scene.put(Form::box({0.2, 0.22, 0.06}, 0.04), Stuff::metal_of({0.95, 0.68, 0.28}, 0.22), Transform::at({0, 0.05, 0.7}));
	scene.put(Form::ball(0.05f), Stuff::paint({0.05, 0.04, 0.04}, 0.4), Transform::at({0, 0.05, 0.77}));
	return shot(scene, {.width = 224, .height = 168, .wide = 2.1, .middle = {0, -0.03, 0}, .above = 8});
}

// One tile of track; the next begins where it ends.
Picture Life::rail() {
	Diorama scene;
	// The picture shows x from -1 to 1, with four sleepers at 0.25 and 0.75 to each side. Its
	// edges fall midway between sleepers, so the spacing of 0.5 carries on into the next tile.
	for (int i = -3; i <= 3; ++i) scene.put(Form::box({0.13, 0.085, 0.5}, 0.025), Stuff::paint(WOOD, 0.7),
		Transform::at({0.5 * i + 0.25, -0.14, 0}), [](Stuff& stuff, const Vec3& p) {
		const double rings = Noise::soft(Vec3(p.x * 18, p.y * 18, 2));
		stuff.color = Color(0.42, 0.27, 0.16) * (1 + 0.4 * rings);
	});
	const auto along = [](const Vec3& half, const Vec3& at, Diorama& scene) {
		scene.put(Form::box(half, 0.012f), rusty(), Transform::at(at), [](Stuff& stuff, const Vec3& p) {
			// One wave per unit makes two whole waves per tile, so the colour meets at the ends. A
			// different rate needs to stay a multiple of a half.
			stuff.color = lerp(Color(0.5, 0.28, 0.15), Color(0.36, 0.3, 0.29), 0.5 + 0.5 * std::sin(p.x * TAU + 9 * p.y));
			// p counts from the bar's own centre: of a half height of 0.035, only the top 0.015 is
			// worn bright.
			if (p.y > 0.02f) stuff.color = {0.74, 0.7, 0.68}, stuff.metal = 0.7f, stuff.rough = 0.3f;  // run bright
		});
	};
	along({2, 0.035, 0.05}, {0, 0.13, 0.32}, scene);
	// The upright and the foot below complete the rail's profile. They overlap slightly, and the
	// foot sinks 0.006 into the sleepers, so no gap shows.
	scene.put(Form::box({2, 0.08, 0.018}, 0.01), rusty(), Transform::at({0, 0.02, 0.32}));
	scene.put(Form::box({2, 0.016, 0.08}, 0.01), rusty(), Transform::at({0, -0.045, 0.32}));
	// A pair for each sleeper, 0.07 to either side of its middle.
	for (int i = -3; i <= 3; ++i) bolts(scene, {{0.5 * i + 0.18, -0.03, 0.42}, {0.5 * i + 0.32, -0.03, 0.42}}, 0.022);
	return shot(scene, {.width = 256, .height = 60, .wide = 2, .middle = {0, -0.03, 0}, .above = 10});
}

// It hangs; whether it burns is told by the light that the view lays over it.
Picture Life::lamp() {
	Diorama scene;
	const Stuff brass{.color = {0.72, 0.5, 0.24}, .rough = 0.35f, .metal = 0.7f};
	scene.put(Form::tube({{0, 1.9, 0}, {0, 1.1, 0}}, 0.035f), IRON);
	// Swapping y and z stands the ring upright, facing the eye.
	scene.put(Form::make({-0.3, -0.3, -0.1}, {0.3, 0.3, 0.1},
		[](const Vec3& p) { return Distance::ring(Vec3(p.x, p.z, p.y), 0.19f, 0.04f); }), brass, Transform::at({0, 0.98, 0}));
	// A cone from radius 0.62 at the rim to about 0.14 at the top. With a slope of 1.15 the true
	// distance is about 0.656 of the plain one, hence 0.65.
	scene.put(Form::make({-0.7, 0, -0.7}, {0.7, 0.5, 0.7}, [](const Vec3& p) {
		return std::max({glm::length(Vec2(p.x, p.z)) - 0.62f + p.y * 1.15f, p.y - 0.42f, -p.y}) * 0.65f;
	}, 0.8f), brass, Transform::at({0, 0.42, 0}));
	scene.put(Form::can(0.36, 0.42, 0.08), Stuff{.color = {0.62, 0.5, 0.32}, .rough = 0.06f, .shine = 1}, Transform::at({0, 0, 0}));
	// The bars stand at 0.42, clear of the glass at 0.36, and run into the shade above and the
	// base below.
	for (int i = 0; i < 5; ++i) {
		const double a = TAU * i / 5 + 0.2;
		scene.put(Form::tube({{0.42 * std::cos(a), 0.44, 0.42 * std::sin(a)}, {0.42 * std::cos(a), -0.44, 0.42 * std::sin(a)}}, 0.028f),
			IRON);
	}
	scene.put(Form::can(0.48, 0.12, 0.05), brass, Transform::at({0, -0.52, 0}));
	return shot(scene, {.width = 96, .height = 186, .wide = 1.36, .middle = {0, 0.62, 0}, .above = 3});
}

Picture Life::beam(int half) {
	Diorama scene;
	const float side = half ? -1.0f : 1.0f;  // where it broke
	scene.put(Form::cast({-1.05, -0.36, -0.36}, {1.05, 0.36, 0.36}, [side](const Vec3& p) {
		// The noise ignores x, so each fibre has a single breaking point, around 0.66 from the
		// middle.
		const float splinters = 0.34f * Noise::soft(Vec3(0.5, p.y * 9, p.z * 9)) + 0.16f * Noise::soft(Vec3(1.5, p.y * 21, p.z * 21));
		return std::max(Distance::box(p, {1.0f, 0.29f, 0.29f}, 0.03f), side * p.x - 0.66f - splinters);
	}, 0.014f, 0.45f), Stuff::paint(WOOD, 0.65), {}, [=](Stuff& stuff, const Vec3& p) {
		const double rings = Noise::clouds(Vec3(p.x * 1.3, p.y * 11, p.z * 11), 3);
		stuff.color = Color(0.5, 0.32, 0.17) * (1 + 0.6 * rings);
		// Fresh wood starts about 0.24 before the break, and the edge of it wavers with the grain.
		if (side * p.x > 0.42f + 0.2f * float(rings)) stuff.color = {0.86, 0.66, 0.4};  // fresh wood
	});
	// The iron band goes on the end that didn't break.
	scene.put(Form::box({0.07, 0.31, 0.31}, 0.02), rusty(), Transform::at({-0.72 * side, 0, 0}), rust);
	bolts(scene, {{-0.72 * side, 0.16, 0.33}, {-0.72 * side, -0.16, 0.33}}, 0.04);
	return shot(scene, {.width = 192, .height = 72, .wide = 2.1, .above = 12});
}
