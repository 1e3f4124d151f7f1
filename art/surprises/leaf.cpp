/*
 * Forms a thin bent blade from five lobes, colours it from its middle outwards and adds a stalk.
 * Shape, veins and stalk share the point (0, -0.3), and blade and stalk the same turn, so these
 * have to change together.
 */
#include "art/paint/noise.h"
#include "surprises.h"

Picture Pieces::leaf() {
	Diorama scene;
	// Five lobes around the end of the stalk.
	auto blade = Form::make({-1.1, -1.1, -0.3}, {1.1, 1.2, 0.3}, [](const Vec3& p) {
		// Larger than the distances that matter here, so the first lobe replaces it.
		float flat = 9;
		for (int i = -2; i <= 2; ++i) {
			// The middle lobe is 1 long, its neighbours 0.87 and the outer two 0.74.
			const float turn = float(i) * 0.78f, length = 1.0f - 0.13f * float(std::abs(i));
			const Vec2 along(std::sin(turn), std::cos(turn)), at(p.x, p.y + 0.3f);
			const float up = glm::dot(at, along), aside = std::abs(at.x * along.y - at.y * along.x);
			// The sine is zero at both ends and widest halfway; the clamp stops it from swelling
			// again beyond them. The second term makes the edge wavy.
			const float wide = 0.25f * std::sin(std::clamp(up / length, 0.0f, 1.0f) * float(PI)) + 0.05f * std::abs(std::sin(up * 12));
			flat = std::min(flat, std::max(aside - wide, std::max(up - length, -up)));
		}
		const float bend = 0.16f * std::sin(p.x * 2.2f) + 0.1f * p.y * p.y;
		return std::max(flat * 0.6f, std::abs(p.z - bend) - 0.025f);
	}, 0.6f);
	scene.put(blade, Stuff::paint({1, 0.46, 0.05}, 0.45), {turned(Vec3(0, 0.25, 0.25)), {0, 0, 0}}, [](Stuff& stuff, const Vec3& p) {
		const float far = glm::length(Vec2(p.x, p.y + 0.3f));
		stuff.color = lerp(Color(0.35, 0.85, 0.16), Color(0.95, 0.2, 0.08), smoothstep(0.55, 1.15, far + 0.25f * Noise::soft(p * 4.0)));
		for (int i = -2; i <= 2; ++i) {
			const Vec2 along(std::sin(i * 0.78f), std::cos(i * 0.78f)), at(p.x, p.y + 0.3f);
			// The positive dot product keeps each vein on its own lobe; otherwise the line would
			// run on backwards through the starting point.
			if (glm::dot(at, along) > 0 && std::abs(at.x * along.y - at.y * along.x) < 0.03f) stuff.color = {0.12, 0.4, 0.06};
		}
	});
	scene.put(Form::tube({{0, -0.3, 0}, {0.05, -0.7, 0.1}, {0.2, -1.0, 0.12}}, 0.05f), Stuff::paint({0.2, 0.5, 0.08}, 0.5), {turned(Vec3(0, 0.25, 0.25)), {0, 0, 0}});
	return photo(scene, {.width = 160, .height = 160, .tall = 2.3, .above = 0});
}
