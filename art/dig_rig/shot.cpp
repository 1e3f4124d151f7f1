#include "art/paint/noise.h"
#include "rig.h"

// The workshop's light: a warm window high in front, cold light from behind, and the glow of the pit from below.
Picture Rig::shot(Diorama& scene, const Shot& how) {
	scene.lamp_panel({-2.2, 5, 5}, {0, 0.3, 0}, 2.2, 1.6, {1, 0.93, 0.8}, 17);
	scene.lamp_panel({5, 2.5, -2}, {0, 0.4, 0}, 2, 3, {0.45, 0.75, 1}, 13);
	scene.lamp_panel({-5, 1.5, -2}, {0, 0.4, 0}, 2, 3, {1, 0.5, 0.3}, 8);
	// Dark at eye level, so that flat metal stays calm and what is round gets a bright band.
	scene.sky = [](const Vec3& way) {
		const float up = float(smoothstep(0.12, 0.5, way.y)), down = float(smoothstep(-0.05, -0.6, way.y));
		return Vec3(0.3f, 0.27f, 0.28f) + Vec3(0.72f, 0.68f, 0.62f) * up + Vec3(0.05f, -0.03f, -0.1f) * down;
	};
	const double pitch = radians(how.above);
	Viewpoint view{.at = how.middle + Vec3(0, std::sin(pitch), std::cos(pitch)) * 14, .toward = how.middle, .field = 0};
	view.tall = how.wide * how.height / how.width;
	return scene.shoot(view, how.width, how.height, how.samples).developed({.exposure = how.exposure}, how.width, how.height);
}

Stuff Rig::lacquer(const Color& color) { return {.color = color, .rough = 0.22f, .shine = 0.7f}; }

void Rig::used(Stuff& stuff, const Vec3& at) {
	const double dirt = smoothstep(0.05, 0.6, Noise::clouds(at * 3.2, 4) * 0.8 + 0.3 - at.y * 1.2);
	const double chips = smoothstep(0.36, 0.39, Noise::clouds(at * 11.0 + Vec3(5), 3) + 0.16 * (0.4 - at.y));
	stuff.color = lerp(stuff.color, stuff.color.darkened(0.45), 0.5 * chips);
	stuff.color = lerp(stuff.color, Color(0.3, 0.15, 0.07), 0.55 * dirt);
	stuff.rough += float(0.4 * dirt);
}
