/*
 * Gives the pictures their light and camera. Both shot() and ground() add lamps to the scene they
 * get, so a scene should be handed over once, when its forms are in place.
 */
#include "picnic.h"

#include "art/paint/flat.h"

static void shine(Diorama& scene) {
	scene.lamp_panel({-6, 10, 6}, {0, 0, 0}, 3, 3, {1, 0.92, 0.74}, 46);
	scene.lamp_panel({8, 5, -6}, {0, 0, 0}, 4, 4, {1, 0.82, 0.55}, 9);
	scene.sky = [](const Vec3& way) {
		return glm::mix(Vec3(0.42f, 0.5f, 0.3f), Vec3(0.62f, 0.78f, 1.0f), glm::clamp(way.y + 0.45f, 0.0f, 1.0f)) * 0.85f;
	};
}

static Viewpoint seen(const Vec3& middle, double tall) {
	const double FAR = 30, SLOPE = radians(Lawn::HEIGHT);
	// The eye stands 30 away along the slope, which at 40 degrees is about 19.3 up and 23 toward
	// +z.
	return {.at = middle + Vec3(0, std::sin(SLOPE), std::cos(SLOPE)) * FAR, .toward = middle, .tall = tall};
}

Picture Lawn::shot(Diorama& scene, double cells, const Vec3& middle, double tall) {
	shine(scene);
	int side = int(cells * CELL);
	return scene.shoot(seen(middle, tall), side, side, 64).developed({.saturation = 1.1}, side, side);
}

Picture Lawn::haze() {
	const int SIDE = 64;
	return Flat::drawn(SIDE, SIDE, [](const Vec2& at) {
		double out = glm::length(at) / (SIDE / 2.0);
		return WHITE.with_alpha(smoothstep(1, 0.1, out));
	});
}

// At 40 degrees a cell is laid out 1.56 deep, and the slanting view shortens it to 1 again. That
// is why ground() can show cells.y as the height.
Vec3 Lawn::on_ground(const Vec2& at) { return {at.x, 0, at.y / std::sin(radians(HEIGHT))}; }

Picture Lawn::ground(Diorama& scene, const Vec2& cells, double sharp, int samples) {
	// So far away that it shines alike everywhere.
	scene.lamp_panel({-60, 100, 60}, {4, 0, 8}, 30, 30, {1, 0.92, 0.74}, 46);
	scene.sky = [](const Vec3&) { return Vec3(0.5f, 0.6f, 0.66f); };
	int width = int(cells.x * sharp), height = int(cells.y * sharp);
	return scene.shoot(seen(on_ground(cells * 0.5), cells.y), width, height, samples)
		.developed({.exposure = 1.08, .saturation = 0.9}, width, height);
}
