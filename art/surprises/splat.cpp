/*
 * Melts a flat middle, nine tapering arms of uneven reach and a blob at the end of each into one
 * shape, and photographs it.
 */
#include "surprises.h"

// What is left of the bubble, all over the place.
Picture Pieces::splat() {
	Diorama scene;
	auto gum = Form::make({-1.7, -0.2, -1.5}, {1.7, 0.6, 1.5}, [](const Vec3& p) {
		float d = Distance::egg(p, {0.85f, 0.26f, 0.75f});
		for (int i = 0; i < 9; ++i) {
			// Nine steps of 0.7 just about close the circle; the reach stays between 0.75 and
			// 1.35.
			const float turn = float(i) * 0.7f, far = 1.05f + 0.3f * std::sin(i * 4.7f);
			const Vec3 end(far * std::cos(turn), 0, far * 0.85f * std::sin(turn));
			d = Distance::join(d, Distance::rod(p, end * 0.4f, end, 0.15f, 0.07f), 0.16f);
			d = Distance::join(d, Distance::egg(p - end, {0.17f, 0.12f, 0.16f}), 0.1f);
		}
		return d;
	}, 0.8f);
	scene.put(gum, Stuff{.color = {1, 0.34, 0.64}, .rough = 0.08f, .shine = 1});
	return photo(scene, {.width = 340, .height = 250, .tall = 2.1, .above = 48});
}
