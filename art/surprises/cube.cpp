/*
 * Photographs a slightly lumpy block of ice whose frost, bright edges and white specks are
 * coloured on by the surface function.
 */
#include "art/paint/noise.h"
#include "surprises.h"

Picture Pieces::cube() {
	Diorama scene;
	auto ice = Form::make({-1.05, -1.05, -1.05}, {1.05, 1.05, 1.05}, [](const Vec3& p) {
		return Distance::box(p, Vec3(0.84f), 0.2f) + 0.05f * Noise::soft(p * 1.8);
	}, 0.8f);
	Stuff clear{.color = {0.3, 0.72, 1}, .rough = 0.04f, .shine = 1, .glow = 0.2f};
	scene.put(ice, clear, {turned(Vec3(0, 0.62, 0)), {0, 0, 0}}, [](Stuff& stuff, const Vec3& p) {
		const Vec3 q = glm::abs(p);
		// The middle one of the three coordinates tells how near an edge is: 0 at the centre of a
		// face, close to 0.8 where two faces meet.
		const float low = std::min({q.x, q.y, q.z}), middle = q.x + q.y + q.z - low - std::max({q.x, q.y, q.z});
		const float edge = smoothstep(0.56, 0.74, middle), frost = smoothstep(0.62, 0.25, middle + 0.25f * Noise::clouds(p * 3.0));
		stuff.color = lerp(stuff.color, WHITE, std::max(edge, 0.35f * frost));
		stuff.glow = 0.2f + 0.45f * edge;
		if (Noise::cells(p * 3.2).middle < 0.13f) stuff.color = WHITE;
	});
	return photo(scene, {.width = 256, .height = 256, .tall = 2.95});
}
