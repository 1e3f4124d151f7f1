/*
 * Sets three panels and a warm sky around what the scene holds, then shoots and develops it. The
 * scene itself is changed: a second call would add the panels again.
 */
#include "art/paint/portrait.h"

Picture portrait(Diorama& scene, const Portrait& how) {
	scene.lamp_panel({-3, 3.5, 4}, {0, 0, 0}, 2.2, 2.6, {1, 0.93, 0.82}, 7);
	scene.lamp_panel({4, 1, 1.5}, {0, 0, 0}, 1, 4, {1, 0.4, 0.6}, 6);
	scene.lamp_panel({-4, 0, 1}, {0, 0, 0}, 1, 4, {0.4, 0.8, 1}, 4);
	scene.sky = [](const Vec3& way) {
		return glm::mix(Vec3(0.2f, 0.1f, 0.06f), Vec3(1.7f, 1.3f, 0.85f), glm::clamp(way.y * 0.6f + 0.35f, 0.0f, 1.0f));
	};
	return scene.shoot(how.view, how.width, how.height, how.samples).developed({.exposure = how.exposure}, how.width, how.height);
}
