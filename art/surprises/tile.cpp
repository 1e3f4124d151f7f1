#include "art/paint/noise.h"
#include "surprises.h"

// Ceiling board of the eighties: pin holes, a brown stain in rings, and the corner that let go first.
Picture Pieces::tile() {
	Diorama scene;
	const Vec3 bite(1.05f, 1.0f, 0);
	auto board = Form::make({-1.2, -1.2, -0.2}, {1.2, 1.2, 0.2}, [=](const Vec3& p) {
		const float crumble = 0.08f * Noise::clouds(p * 5.0) + 0.03f * Noise::soft(p * 17.0);
		const float slab = Distance::box(p, {1.1f, 1.1f, 0.14f}, 0.03f);
		return Distance::cut(slab, glm::length(Vec2(p - bite)) - 0.46f - crumble * 1.6f);
	}, 0.7f);
	scene.put(board, Stuff::paint({0.93, 0.92, 0.86}, 0.95), {}, [=](Stuff& stuff, const Vec3& p) {
		const float ring = glm::length(Vec2(p.x + 0.35f, p.y + 0.3f)) + 0.1f * Noise::clouds(p * 2.5);
		const float stain = smoothstep(0.72, 0.64, ring) * (0.3f + 0.55f * smoothstep(0.5, 0.66, ring));
		stuff.color = lerp(stuff.color, Color(0.62, 0.4, 0.16), stain);
		// Rows of holes, as they swallow an office's noise; a bevel all round.
		const Vec2 hole(floor_mod(p.x * 3.2 + 0.5, 1.0) - 0.5, floor_mod(p.y * 3.2 + 0.5, 1.0) - 0.5);
		const float edge = std::max(std::abs(p.x), std::abs(p.y));
		if (glm::length(hole) < 0.23f && edge < 0.95f) stuff.color = {0.13, 0.12, 0.12};
		else if (edge > 1.0f) stuff.color = stuff.color.darkened(0.45);
		if (glm::length(Vec2(p - bite)) < 0.68f) stuff.color = lerp(stuff.color, Color(0.72, 0.63, 0.48), 0.7);
	});
	return photo(scene, {.width = 320, .height = 320, .tall = 2.35, .above = 0});
}
