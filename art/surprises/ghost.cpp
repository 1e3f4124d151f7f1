/*
 * Cuts a shallow dish into a disc, stands it upright and paints a sad face on it, purely by
 * position.
 */
#include "surprises.h"

// A coin that was, with what it has to say about that.
Picture Pieces::ghost() {
	Diorama scene;
	const Transform upright{turned(Vec3(PI / 2, 0, 0)), {0, 0, 0}};
	scene.put(Form::make({-1.1, -0.2, -1.1}, {1.1, 0.2, 1.1}, [](const Vec3& p) {
		const float disc = Distance::can(p, 1.02f, 0.1f, 0.04f), dish = Distance::can(p - Vec3(0, 0.14f, 0), 0.84f, 0.09f, 0.03f);
		return Distance::cut(disc, dish);
	}), Stuff{.color = {0.62, 0.86, 1}, .rough = 0.25f, .shine = 0.8f, .glow = 0.28f}, upright, [](Stuff& stuff, const Vec3& p) {
		// Upright, z runs down.
		const Vec2 eye(std::abs(p.x) - 0.29f, p.z + 0.2f), brow(std::abs(p.x) - 0.34f, p.z + 0.56f), mouth(p.x, p.z - 0.33f);
		// The brow slopes down towards the outside, since z grows downwards here: that makes it
		// sad.
		const bool sad = std::abs(brow.y - brow.x * 0.5f) < 0.045f && std::abs(brow.x) < 0.16f;
		// The comma keeps both assignments under the condition. Without the second, the dark marks
		// would glow like the coin.
		if (glm::length(eye * Vec2(1.3f, 0.9f)) < 0.17f || glm::length(mouth * Vec2(1.25f, 0.8f)) < 0.2f || sad) stuff.color = {0.03, 0.08, 0.26}, stuff.glow = 0;
	});
	return photo(scene, {.width = 280, .height = 280, .tall = 2.15, .above = 0});
}
