#include "art/paint/portrait.h"
#include "jar.h"

// Brass with a turned edge and a knob's worth of shine, seen from a little above: beasts sit on it.
Picture Jar::lid() {
	Diorama scene;
	Stuff brass = Stuff::metal_of({1, 0.76, 0.38}, 0.24);
	scene.put(Form::make({-2.1, -0.6, -2.1}, {2.1, 0.6, 2.1}, [](const Vec3& p) {
		const float angle = std::atan2(p.z, p.x), ribs = 0.018f * std::cos(angle * 90) * (p.y < 0.34f ? 1 : 0);
		const float rim = Distance::can(p, 1.96f + ribs, 0.49f, 0.09f);
		const float hollow = Distance::can(p - Vec3(0, 0.56f, 0), 1.62f, 0.12f, 0.06f);
		return Distance::cut(rim, hollow);
	}, 0.6f), brass);
	return portrait(scene, {.width = 512, .height = 230, .view = {.at = {0, 2.1, 10}, .field = 0, .tall = 4.1 * 230 / 512}, .samples = 160});
}
