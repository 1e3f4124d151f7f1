/*
 * Builds a paper bag with two leeks, a fish and a gold cup sticking out, and photographs it. Each
 * thing is a form of its own, placed so that its lower end sinks into the hollow of the bag, and
 * the handle is added in front.
 */
#include "surprises.h"

// A shopping bag that was full two shops ago: leeks, half a fish, and somebody's trophy.
Picture Pieces::bag() {
	Diorama scene;
	const Stuff paper = Stuff::paint({0.76, 0.5, 0.27}, 0.8);
	scene.put(Form::make({-1.1, -1.3, -0.85}, {1.1, 0.75, 0.85}, [](const Vec3& p) {
		const float bulge = 1 + 0.16f * std::cos(p.y * 1.3f + 0.5f), fold = 0.035f * std::sin(p.x * 9 + p.y * 5) * std::sin(p.y * 6 - p.z * 4);
		const float out = Distance::box(p - Vec3(0, -0.35f, 0), {0.78f * bulge, 0.9f, 0.5f * bulge}, 0.16f) + fold;
		// The hollow reaches from -0.05 up past the rim at about 0.55, so the bag is open for some
		// 0.6; below that it is solid.
		return Distance::cut(out, Distance::box(p - Vec3(0, 0.45f, 0), {0.78f, 0.5f, 0.48f}, 0.1f));
	}, 0.6f), paper, {}, [](Stuff& stuff, const Vec3& p) {
		if (glm::length(Vec2(p.x, p.y + 0.4f)) < 0.42f && p.z > 0.2f) stuff.color = {0.86, 0.12, 0.14};
		// Painted after the larger red disc, so that a red ring stays around it. The test on z
		// keeps both off the back.
		if (glm::length(Vec2(p.x, p.y + 0.4f)) < 0.3f && p.z > 0.2f) stuff.color = {1, 0.86, 0.5};
	});
	for (const auto& [x, lean] : {std::pair(-0.55, 0.3), {-0.3, 0.12}}) {
		const Vec3 foot(x, 0.1, -0.1), neck(x - lean, 1.0, -0.05);
		scene.put(Form::tube({foot, neck}, 0.13f), Stuff::paint({0.9, 0.97, 0.8}, 0.35));
		for (double out : {-0.35, -0.05, 0.25})
			scene.put(Form::tube({neck, neck + Vec3(out * 0.5, 0.35, 0.02), neck + Vec3(out, 0.62, 0.12)}, 0.085f), Stuff::paint({0.16, 0.6, 0.2}, 0.4));
	}
	// The fish went in head first.
	scene.put(Form::make({-0.6, -0.8, -0.3}, {0.6, 1.0, 0.3}, [](const Vec3& p) {
		const float body = Distance::egg(p - Vec3(0, -0.2f, 0), {0.24f, 0.62f, 0.13f});
		float tail = 9;
		for (float side : {-1.0f, 1.0f}) tail = std::min(tail, Distance::rod(p, {0, 0.35f, 0}, {side * 0.34f, 0.75f, 0}, 0.07f, 0.12f));
		return Distance::join(body, tail, 0.12f);
	}, 0.8f), Stuff{.color = {0.35, 0.62, 0.85}, .rough = 0.15f, .metal = 0.4f, .shine = 1}, {turned(Vec3(0, 0.2, -0.16)), {0.1, 0.72, 0.1}});
	const Stuff gold = Stuff::metal_of({1, 0.78, 0.3}, 0.16);
	scene.put(Form::make({-0.5, -0.6, -0.5}, {0.5, 0.6, 0.5}, [](const Vec3& p) {
		// Cutting the egg at 0.35 leaves its lower half as the bowl; the ring of the rim lies at
		// the same height and covers the edge of the cut.
		const float bowl = std::max(Distance::egg(p - Vec3(0, 0.35f, 0), {0.34f, 0.5f, 0.34f}), p.y - 0.35f);
		return Distance::join(Distance::join(bowl, Distance::rod(p, {0, -0.5f, 0}, {0, 0, 0}, 0.07f), 0.06f), Distance::ring(p - Vec3(0, 0.35f, 0), 0.33f, 0.04f));
	}, 0.8f), gold, {turned(Vec3(0, 0, -0.25)), {0.62, 0.72, 0}});
	scene.put(Form::tube({{-0.5, 0.45, 0.56}, {-0.4, 0.95, 0.62}, {0.4, 0.95, 0.62}, {0.5, 0.45, 0.56}}, 0.05f), Stuff::paint({0.45, 0.27, 0.13}, 0.7));
	return photo(scene, {.width = 400, .height = 460, .tall = 3.75, .above = 22});
}
