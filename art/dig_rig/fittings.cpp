/*
 * Models the rig's add-ons from simple solids and renders each to a picture. A function fills a
 * local Diorama with forms, surfaces and transforms and hands it to shot, so no scene is shared
 * between pictures; bay and tank also choose their model by stage. Measures are tied to the
 * picture: its height in scene units is wide * height / width, and pieces that stand have their
 * middle at about half of that, which puts y = 0 on or near the lower edge. Change a size, and the
 * middle must follow.
 */
#include "rig.h"

// What the yard screws onto the rig. What stands on it fills its picture to the lower edge.
namespace {

using Rig::BRASS, Rig::INK, Rig::STEEL, Rig::YELLOW;

const Stuff DARK = Stuff::paint(INK, 0.35), IRON = Stuff::metal_of({0.42, 0.43, 0.47}, 0.35),
	CHROME{.color = {0.84, 0.86, 0.9}, .rough = 0.16f, .metal = 0.75f},
	GOLD{.color = BRASS, .rough = 0.2f, .metal = 0.6f};

// Along x.
Transform lying(const Vec3& at) { return {turned(Vec3(0, 0, PI / 2)), at}; }
// Toward the eye.
Transform facing(const Vec3& at) { return {turned(Vec3(PI / 2, 0, 0)), at}; }

// Spreads count balls evenly, the first on from and the last on to. With a count of 1 the max
// turns 0 / 0 into 0 / 1, so the one ball sits on from; bay relies on this for its wheel hubs.
void bolts(Diorama& scene, const Vec3& from, const Vec3& to, int count, double radius, const Stuff& stuff) {
	for (int i = 0; i < count; ++i) scene.put(Form::ball(float(radius)), stuff,
		Transform::at(lerp(from, to, double(i) / std::max(1, count - 1))));
}

}  // namespace

// 2 long; the drill sits in its chuck at the right, hoses come in from above.
Picture Rig::drive_head() {
	Diorama scene;
	scene.put(Form::can(0.86, 0.64, 0.12), lacquer(), lying({-0.16, 0, 0}));
	for (int i = 0; i < 6; ++i) scene.put(Form::can(0.95, 0.035, 0.02), IRON, lying({-0.56 + 0.16 * i, 0, 0}));
	scene.put(Form::can(0.72, 0.14, 0.04), DARK, lying({-0.84, 0, 0}));
	scene.put(Form::can(0.66, 0.16, 0.05), CHROME, lying({0.6, 0, 0}));
	scene.put(Form::can(0.46, 0.12, 0.04), DARK, lying({0.84, 0, 0}));
	// The ports are fractions of the picture's width, turned into x by 2 * port - 1: 0.298 becomes
	// -0.404. The hoses have to arrive at these same fractions.
	for (double port : {0.298, 0.638}) {
		scene.put(Form::can(0.13, 0.11, 0.03), GOLD, Transform::at({2 * port - 1, 0.9, 0.2}));
		scene.put(Form::can(0.09, 0.06, 0.02), DARK, Transform::at({2 * port - 1, 1.0, 0.2}));
	}
	scene.put(Form::box({0.13, 0.13, 0.3}, 0.05), GOLD, Transform::at({-0.24, 0.86, 0.3}));  // the ram's lug
	scene.put(Form::box({0.4, 0.2, 0.03}, 0.02), Stuff::paint(YELLOW, 0.3), Transform::at({-0.16, -0.12, 0.95}),
		[](Stuff& stuff, const Vec3& p) {
		// The sine changes sign every PI / 18, about 0.17 along x, and adding y slants the
		// stripes.
		if (std::sin((p.x + p.y) * 18) > 0) stuff.color = INK;
	});
	return shot(scene, {.width = 192, .height = 208, .wide = 2, .exposure = 1.15});
}

// 2 long, its eye at the left and its gland at the right.
Picture Rig::ram() {
	Diorama scene;
	scene.put(Form::can(0.13, 0.1, 0.03), GOLD, facing({-0.8656, 0, 0}));
	scene.put(Form::can(0.05, 0.13, 0.01), DARK, facing({-0.8656, 0, 0}));
	scene.put(Form::can(0.19, 0.72, 0.04), lacquer({0.92, 0.12, 0.07}), lying({0.08, 0, 0}));
	for (double x : {-0.66, 0.84}) scene.put(Form::can(0.23, 0.07, 0.03), CHROME, lying({x, 0, 0}));
	scene.put(Form::can(0.13, 0.05, 0.02), DARK, lying({0.92, 0, 0}));
	return shot(scene, {.width = 192, .height = 48, .wide = 2, .exposure = 1.15});
}

Picture Rig::nozzle() {
	Diorama scene;
	scene.put(Form::make({-1, -1, -1}, {1, 1, 1}, [](const Vec3& p) {
		// The edges are given high to low, so the bell widens downward: its radius is 0.44 above y
		// = 0.35 and 0.86 at y = -0.9, which is also where the next line ends the wall.
		const float away = glm::length(Vec2(p.x, p.z)), wide = 0.44f + 0.42f * float(smoothstep(0.35, -0.9, p.y));
		return std::max(std::abs(away - wide) - 0.07f, std::abs(p.y + 0.12f) - 0.78f) * 0.8f;
	}, 0.8f), Stuff::metal_of({0.5, 0.51, 0.56}, 0.25), {}, [](Stuff& stuff, const Vec3& p) {
		stuff.color = lerp(stuff.color, Color(0.55, 0.28, 0.5), smoothstep(-0.15, -0.6, p.y) * 0.7);  // blued by its own heat
		if (p.y < -0.68f) stuff.color = {0.85, 0.6, 0.3};
	});
	scene.put(Form::can(0.56, 0.16, 0.05), DARK, Transform::at({0, 0.68, 0}));
	scene.put(Form::ball(0.4f), Stuff::neon({1, 0.45, 0.1}, 1.3), Transform::at({0, -0.5, 0}));
	return shot(scene, {.width = 96, .height = 96, .wide = 2, .above = -14});
}

// A radiator with a fan that has opinions.
Picture Rig::cooler() {
	Diorama scene;
	scene.put(Form::box({0.95, 0.56, 0.42}, 0.1), lacquer({0.16, 0.5, 0.72}), Transform::at({0, 0.6, 0}));
	for (double x : {-0.46, 0.46}) {
		scene.put(Form::can(0.39, 0.05, 0.02), DARK, facing({x, 0.62, 0.41}));
		scene.put(Form::make({-0.45, -0.05, -0.45}, {0.45, 0.05, 0.45}, [](const Vec3& p) { return Distance::ring(p, 0.39f, 0.045f); }),
			CHROME, facing({x, 0.62, 0.46}));
		for (int i = 0; i < 5; ++i) {
			// Adding x, used here as plain radians, starts the two fans at different angles, so
			// they don't look like copies.
			const double angle = TAU * i / 5 + x;
			// The blade is pitched by 0.6 first and only then swung to its angle; the other order
			// would tip it out of the fan's plane. Its middle is 0.19 from the hub and its half
			// length 0.15, so it ends at 0.34, just inside the ring's 0.39 - 0.045 = 0.345.
			scene.put(Form::box({0.15, 0.075, 0.012}, 0.01), CHROME,
				{turned(Vec3(0, 0, angle)) * turned(Vec3(0.6, 0, 0)),
					Vec3(x + 0.19 * std::cos(angle), 0.62 + 0.19 * std::sin(angle), 0.47)});
		}
		scene.put(Form::ball(0.08f), lacquer({0.9, 0.2, 0.1}), Transform::at({x, 0.62, 0.5}));
	}
	for (int i = 0; i < 9; ++i) scene.put(Form::box({0.02, 0.05, 0.36}, 0.01), CHROME, Transform::at({-0.8 + 0.2 * i, 1.19, 0}));
	for (double x : {-0.7, 0.7}) scene.put(Form::box({0.1, 0.06, 0.3}, 0.02), DARK, Transform::at({x, 0.05, 0}));
	return shot(scene, {.width = 192, .height = 124, .wide = 2.05, .middle = {0, 0.625, 0}, .above = 6});
}

// Turns on the radar's mast, which ends in the middle of the lower edge.
Picture Rig::dish() {
	Diorama scene;
	const Stuff bowl{.color = {0.9, 0.92, 0.95}, .rough = 0.2f, .metal = 0.3f, .shine = 0.7f};
	scene.put(Form::make({-1, 0, -1}, {1, 0.9, 1}, [](const Vec3& p) {
		const float away = glm::length(Vec2(p.x, p.z)), rise = 0.12f + 0.55f * away * away;
		// The bowl's slope at its edge is 1.1 * 0.95 = 1.045, which makes the raw value grow up to
		// 1.45 times as fast as real distance; times 0.65 it stays below 1.
		return std::max(std::abs(p.y - rise) - 0.05f, away - 0.95f) * 0.65f;
	}, 0.7f), bowl);
	scene.put(Form::make({-1, -0.06, -1}, {1, 0.06, 1}, [](const Vec3& p) { return Distance::ring(p, 0.94f, 0.05f); }),
		lacquer({0.9, 0.14, 0.08}), Transform::at({0, 0.63, 0}));
	// The feet land on the bowl: 0.45 and 0.35 are 0.57 from the axis, where the bowl's height is
	// 0.12 + 0.55 * 0.325 = 0.30.
	for (double x : {-0.45, 0.45}) scene.put(Form::tube({{x, 0.3, 0.35}, {0, 0.98, 0}}, 0.025f), DARK);
	scene.put(Form::can(0.14, 0.1, 0.04), DARK, Transform::at({0, 0.08, 0}));
	return shot(scene, {.width = 160, .height = 88, .wide = 2.05, .middle = {0, 0.56, 0}, .above = 14});
}

// It looks ahead; its glass is at (0.75, 0.42) of the picture.
Picture Rig::lamp() {
	Diorama scene;
	const Transform head{turned(Vec3(0, 0, -0.08)), {0.05, 1.02, 0}};
	scene.put(Form::make({-0.8, -0.7, -0.7}, {0.75, 0.7, 0.7}, [](const Vec3& p) {
		// The clamp keeps the square root off negative numbers behind x = -0.72, where the bowl
		// closes to a point; the form's box begins at -0.8, so such points do come in. At the
		// mouth, x = 0.42, the radius is 0.585.
		const float away = glm::length(Vec2(p.y, p.z)), bowl = 0.6f * std::sqrt(std::clamp((p.x + 0.72f) / 1.2f, 0.0f, 1.0f));
		return std::max(away - bowl, p.x - 0.42f) * 0.75f;
	}, 0.8f), lacquer(), head);
	scene.put(Form::can(0.66, 0.09, 0.04), CHROME, head * lying({0.42, 0, 0}));
	scene.put(Form::make({-0.2, -0.6, -0.6}, {0.3, 0.6, 0.6}, [](const Vec3& p) { return Distance::egg(p, {0.2f, 0.55f, 0.55f}); }, 0.8f),
		Stuff::neon({1, 0.97, 0.88}, 1.8), head * Transform::at({0.47, 0, 0}));
	scene.put(Form::box({0.1, 0.24, 0.1}, 0.03), DARK, Transform::at({0, 0.24, 0}));
	scene.put(Form::box({0.34, 0.05, 0.24}, 0.02), DARK, Transform::at({0, 0.05, 0}));
	return shot(scene, {.width = 128, .height = 112, .wide = 1.95, .middle = {0, 0.853, 0}});
}

// Three upright; their glasses are at x 0.78, y 0.18, 0.45 and 0.72.
Picture Rig::light_bar() {
	Diorama scene;
	scene.put(Form::box({0.2, 1.7, 0.2}, 0.06), DARK, Transform::at({-0.3, 1.7, 0}));
	for (int i = 0; i < 3; ++i) {
		// The picture is 2 * 180 / 100 = 3.6 units tall and the fractions count from its top, so
		// 0.18 becomes 3.6 * 0.82 = 2.95, and the next two 1.98 and 1.01.
		const double y = 3.6 * (1 - 0.18 - 0.27 * i);
		scene.put(Form::box({0.46, 0.42, 0.42}, 0.14), CHROME, Transform::at({0.12, y, 0}));
		scene.put(Form::make({-0.4, -0.4, -0.4}, {0.4, 0.4, 0.4}, [](const Vec3& p) { return Distance::egg(p, {0.22f, 0.36f, 0.36f}); },
			0.8f), Stuff::neon({1, 0.98, 0.92}, 2), Transform::at({0.56, y, 0}));
		scene.put(Form::box({0.5, 0.05, 0.46}, 0.02), lacquer(), Transform::at({0.2, y + 0.44, 0}));
	}
	scene.put(Form::box({0.4, 0.08, 0.3}, 0.03), DARK, Transform::at({-0.2, 0.08, 0}));
	return shot(scene, {.width = 100, .height = 180, .wide = 2, .middle = {0, 1.8, 0}});
}

// For what it brings up: a lunchbox on the roof, then a skip on a hitch, then a hopper that means it.
Picture Rig::bay(int stage) {
	Diorama scene;
	if (stage == 0) {
		scene.put(Form::box({0.92, 0.42, 0.45}, 0.12), lacquer({0.86, 0.14, 0.1}), Transform::at({0, 0.44, 0}));
		scene.put(Form::make({-0.95, 0, -0.5}, {0.95, 0.5, 0.5}, [](const Vec3& p) {
			return std::max({glm::length(Vec2(p.y, p.z)) - 0.45f, -p.y, std::abs(p.x) - 0.92f});
		}, 0.9f), lacquer({0.86, 0.14, 0.1}), Transform::at({0, 0.84, 0}));
		scene.put(Form::box({0.95, 0.035, 0.47}, 0.02), CHROME, Transform::at({0, 0.85, 0}));
		scene.put(Form::tube({{-0.3, 1.25, 0}, {-0.24, 1.45, 0}, {0.24, 1.45, 0}, {0.3, 1.25, 0}}, 0.06f), DARK);
		for (double x : {-0.5, 0.5}) scene.put(Form::box({0.09, 0.13, 0.04}, 0.02), GOLD, Transform::at({x, 0.8, 0.46}));
		return shot(scene, {.width = 128, .height = 98, .wide = 2, .middle = {0, 0.77, 0}, .above = 5});
	}
	// Any stage other than 0 or 2 ends up as the skip.
	const bool hopper = stage == 2;
	// Open above. A skip is drawn mirrored, so its hitch is at the left here.
	const auto tub = [hopper](const Vec3& p) {
		// Half the width at this height. The hopper narrows from 0.93 at y = 1 to 0.51 at y = 0.3;
		// the skip's sides lean out gently, from 0.9 at y = 0.9 to 0.966 at its rim.
		const float out = hopper ? 0.93f - 0.42f * float(smoothstep(1.0, 0.3, p.y)) : 0.9f + 0.1f * (p.y - 0.9f);
		const Vec3 q(p.x, p.y - 1.0f, p.z);
		const float walls = Distance::box(q, {out, hopper ? 0.72f : 0.56f, 0.6f}, 0.06f);
		// The hollow is the same box, 0.07 thinner at the sides and raised by 0.2, so it breaks
		// through the top and leaves a floor 0.2 thick.
		return Distance::cut(walls, Distance::box(q - Vec3(0, 0.2f, 0), {out - 0.07f, hopper ? 0.72f : 0.56f, 0.53f}, 0.04f)) * 0.85f;
	};
	scene.put(Form::make({-1, 0.2, -0.65}, {1, 1.8, 0.65}, tub, 0.8f), hopper ? lacquer() : lacquer({0.2, 0.52, 0.3}), {}, used);
	// Has to match the tub, whose middle is at y = 1: the rim is 1 plus the half height, 0.72 or
	// 0.56.
	const double rim = hopper ? 1.72 : 1.56;
	scene.put(Form::box({0.97, 0.05, 0.05}, 0.03), CHROME, Transform::at({0, rim, 0.62}));
	for (double x : {-0.62, -0.2, 0.2, 0.62}) scene.put(Form::box({0.035, hopper ? 0.42 : 0.5, 0.03}, 0.015), hopper ? IRON : DARK,
		Transform::at({x * (hopper ? 0.95 : 1), hopper ? 1.25 : 1.0, 0.62}));
	if (hopper) {
		scene.put(Form::box({0.8, 0.09, 0.03}, 0.02), Stuff::paint(YELLOW, 0.3), Transform::at({0, 1.5, 0.645}),
			[](Stuff& stuff, const Vec3& p) {
			if (std::sin((p.x + p.y) * 22) > 0) stuff.color = INK;
		});
		bolts(scene, {-0.78, 1.66, 0.68}, {0.78, 1.66, 0.68}, 9, 0.03, GOLD);
	}
	scene.put(Form::box({0.8, 0.05, 0.5}, 0.02), DARK, Transform::at({0, 0.4, 0}));
	for (double x : {-0.48, 0.48}) {
		scene.put(Form::can(0.3, 0.12, 0.06), Stuff::paint({0.13, 0.13, 0.15}, 0.6), facing({x, 0.3, 0.5}));
		scene.put(Form::can(0.16, 0.03, 0.02), lacquer(), facing({x, 0.3, 0.63}));
		bolts(scene, {x, 0.3, 0.66}, {x, 0.3, 0.66}, 1, 0.05, CHROME);
	}
	const double hitch = hopper ? 1 : -1;
	scene.put(Form::tube({{0.7 * hitch, 0.45, 0.2}, {1.02 * hitch, 0.42, 0.2}}, 0.05f), IRON);
	return shot(scene, {.width = 192, .height = int(std::lround(96 * (rim + 0.06))), .wide = 2, .middle = {0, (rim + 0.06) / 2, 0}});
}

// A thermos, a pair of drums, a bulk tank on end.
Picture Rig::tank(int stage) {
	Diorama scene;
	// The point given is the collar's middle. Callers put it close to the tank's top, so that the
	// collar's lower part sinks in: a drum ends at 0.42 + 0.34 = 0.76 and its cap is at 0.78.
	const auto cap = [&](const Vec3& at) {
		scene.put(Form::can(0.13, 0.07, 0.03), GOLD, Transform::at(at));
		scene.put(Form::can(0.09, 0.05, 0.02), lacquer({0.86, 0.1, 0.06}), Transform::at(at + Vec3(0, 0.1, 0)));
	};
	if (stage == 0) {
		scene.put(Form::can(0.62, 0.95, 0.12), lacquer({0.1, 0.52, 0.46}), Transform::at({0, 0.98, 0}), [](Stuff& stuff, const Vec3& p) {
			if (std::abs(p.y - 0.25f) < 0.16f) stuff.color = {0.95, 0.9, 0.78};
			if (std::abs(p.y + 0.3f) < 0.05f) stuff.color = {0.95, 0.9, 0.78};
		});
		scene.put(Form::can(0.5, 0.22, 0.08), CHROME, Transform::at({0, 2.08, 0}));
		for (double y : {0.4, 1.62}) scene.put(Form::can(0.66, 0.05, 0.02), DARK, Transform::at({0, y, 0}));
		return shot(scene, {.width = 112, .height = 180, .wide = 1.46, .middle = {0, 1.17, 0}});
	}
	if (stage == 1) {
		for (double x : {-0.5, 0.5}) {
			scene.put(Form::can(0.34, 0.45, 0.07), lacquer({0.1, 0.52, 0.46}), lying({x, 0.42, 0}), used);
			for (double side : {-0.24, 0.24}) scene.put(Form::can(0.37, 0.035, 0.02), CHROME, lying({x + side, 0.42, 0}));
			cap({x, 0.78, 0.05});
		}
		scene.put(Form::box({0.95, 0.04, 0.3}, 0.02), DARK, Transform::at({0, 0.05, 0}));
		return shot(scene, {.width = 256, .height = 126, .wide = 2, .middle = {0, 0.492, 0}});
	}
	// Stage 2, and any other value that gets this far. With its round ends the rod reaches 0.42 +
	// 0.64 = 1.06 from its middle, which fits the box's 1.1 and puts the top at 2.18.
	scene.put(Form::make({-0.75, -1.1, -0.75}, {0.75, 1.1, 0.75}, [](const Vec3& p) {
		return Distance::rod(p, {0, -0.42f, 0}, {0, 0.42f, 0}, 0.64f);
	}), lacquer({0.1, 0.52, 0.46}), Transform::at({0, 1.12, 0}), [](Stuff& stuff, const Vec3& p) {
		if (std::abs(p.y - 0.02f) < 0.2f) stuff.color = std::sin((p.x + p.y) * 14) > 0 ? INK : YELLOW;
	});
	for (double y : {0.62, 1.62}) scene.put(Form::can(0.68, 0.05, 0.02), CHROME, Transform::at({0, y, 0}));
	cap({0, 2.2, 0});
	scene.put(Form::tube({{0.5, 1.9, 0.4}, {0.72, 1.7, 0.42}, {0.72, 0.4, 0.42}, {0.5, 0.2, 0.4}}, 0.06f), GOLD);
	scene.put(Form::box({0.5, 0.06, 0.4}, 0.02), DARK, Transform::at({0, 0.1, 0}));
	return shot(scene, {.width = 128, .height = 196, .wide = 1.6, .middle = {0, 1.225, 0}});
}
