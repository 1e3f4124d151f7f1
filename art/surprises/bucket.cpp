/*
 * Builds a striped bucket, heaps 46 pieces of popcorn in it, hangs three more beside it and takes
 * the picture.
 */
#include "engine/base/random.h"
#include "surprises.h"

Picture Pieces::bucket() {
	Diorama scene;
	scene.put(Form::make({-1.1, -1.1, -1.1}, {1.1, 0.6, 1.1}, [](const Vec3& p) {
		const float wide = 0.86f + 0.16f * p.y, away = std::sqrt(p.x * p.x + p.z * p.z);
		return Distance::join(std::max((away - wide) * 0.95f, std::abs(p.y + 0.3f) - 0.75f), Distance::ring(p - Vec3(0, 0.45f, 0), 0.93f, 0.05f));
	}), Stuff::paint(WHITE, 0.35), {}, [](Stuff& stuff, const Vec3& p) {
		// Stops below the rim, which stays white.
		if (floor_mod(std::atan2(p.z, p.x) / TAU * 12, 1.0) < 0.5 && p.y < 0.42f) stuff.color = {0.92, 0.05, 0.1};
	});
	Random random(3);
	for (int i = 0; i < 46; ++i) {
		// The square root spreads the pieces evenly over the round opening, and the height makes a
		// dome: 1.24 in the middle, about 0.79 at the last piece.
		const double far = 0.86 * std::sqrt(i / 46.0), turn = i * 2.4, high = 0.62 + 0.62 * (1 - far * far);
		scene.put(popcorn(i % 5), Stuff::paint(WHITE, 0.6), {turned(Vec3(random.real(0, 6), random.real(0, 6), 0)) * 0.42f, {far * std::cos(turn), high, far * std::sin(turn)}}, butter);
	}
	for (const Vec3& fallen : {Vec3(-1.12, 0.35, 0.3), Vec3(1.15, -0.05, 0.35), Vec3(-1.05, -0.7, 0.5)})
		scene.put(popcorn(2), Stuff::paint(WHITE, 0.6), {turned(fallen) * 0.4f, fallen}, butter);
	return photo(scene, {.width = 360, .height = 380, .tall = 2.95, .above = 30});
}
