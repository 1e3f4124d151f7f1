/*
 * Cuts seventeen fragments from a curved shell, lays them in a widening spiral with the snout
 * among them and photographs the lot. Sizes, cuts and poses draw on one seeded generator in turn,
 * so an added draw changes the pieces after it.
 */
#include "engine/base/random.h"
#include "surprises.h"

// What is left of the pig, seen from straight above. The snout came off in one piece.
Picture Pieces::shards() {
	Diorama scene;
	const Stuff china{.color = {1, 0.5, 0.62}, .rough = 0.07f, .shine = 1};
	Random random(12);
	for (int i = 0; i < 17; ++i) {
		// The root spreads the pieces evenly over the area: far grows from 0.28 to about 1.3.
		const double angle = i * 2.4, far = 0.28 + 1.05 * std::sqrt(i / 17.0), size = random.real(0.2, 0.42);
		const Vec3 cut1(random.real(-1, 1), 0, random.real(-1, 1)), cut2(random.real(-1, 1), 0, random.real(-1, 1));
		// A piece of a large shell, broken along a few straight lines.
		auto shard = Form::make({-0.6, -0.3, -0.6}, {0.6, 0.3, 0.6}, [=](const Vec3& p) {
			const float shell = std::abs(glm::length(p + Vec3(0, 0.9f, 0)) - 1.0f) - 0.035f;
			float edge = std::max(std::abs(p.x) - float(size), std::abs(p.z) - float(size) * 0.75f);
			edge = std::max({edge, glm::dot(p, normalized(cut1)) - float(size) * 0.5f, glm::dot(p, normalized(cut2)) - float(size) * 0.45f});
			return std::max(shell, edge);
		}, 0.8f);
		// Pieces 3, 7, 11 and 15 are turned over and show the inside.
		const Vec3 lean(random.real(-0.5, 0.5) + (i % 4 == 3 ? PI : 0), random.real(0, TAU), random.real(-0.5, 0.5));
		scene.put(shard, china, {turned(lean), {far * std::cos(angle) * 1.15, 0.1, far * std::sin(angle) * 0.85}}, [](Stuff& stuff, const Vec3& p) {
			// The wall lies between 0.965 and 1.035 from the shell's middle, so 0.99 picks out its
			// inner face.
			if (glm::length(p + Vec3(0, 0.9f, 0)) < 0.99f) stuff.color = {1, 0.9, 0.88};
		});
	}
	scene.put(Form::can(0.3, 0.14, 0.07), china, {turned(Vec3(0.35, 0, 0.2)), {0.1, 0.3, 0.1}}, [](Stuff& stuff, const Vec3& p) {
		if (p.y > 0.05f && glm::length(Vec2(std::abs(p.x) - 0.12f, p.z * 0.7f)) < 0.08f) stuff.color = {0.45, 0.08, 0.18};
	});
	return photo(scene, {.width = 360, .height = 300, .tall = 2.7, .above = 90});
}
