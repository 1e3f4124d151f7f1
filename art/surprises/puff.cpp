/*
 * Melts nine balls of varied size, set round an upright ring, into a flattened egg and photographs
 * the cloud.
 */
#include "surprises.h"

Picture Pieces::puff() {
	Diorama scene;
	auto cloud = Form::make({-1.7, -1.2, -0.9}, {1.7, 1.2, 0.9}, [](const Vec3& p) {
		float d = Distance::egg(p, {1.0f, 0.62f, 0.5f});
		for (int i = 0; i < 9; ++i) {
			// Nine steps of 0.698 make one full turn; sizes stay between 0.29 and 0.43.
			const float turn = float(i) * 0.698f, size = 0.36f + 0.07f * std::sin(i * 5.1f);
			d = Distance::join(d, Distance::ball(p - Vec3(1.02f * std::cos(turn), 0.58f * std::sin(turn), 0.12f * std::sin(i * 2.3f)), size), 0.1f);
		}
		return d;
	}, 0.85f);
	scene.put(cloud, Stuff{.color = {0.86, 0.82, 0.78}, .rough = 1, .fuzz = 0.6f, .shine = 0});
	return photo(scene, {.width = 360, .height = 250, .tall = 2.15, .above = 10});
}
