/*
 * Builds a white china cat with a collar, a bell and a gold coin, and photographs it. The body is
 * one joined form; collar, face and inner ears are coloured onto it by the surface function, where
 * later tests paint over earlier ones.
 */
#include "surprises.h"

// White china, a bell, a coin, and one paw that never tires.
Picture Pieces::cat() {
	Diorama scene;
	const Stuff china{.color = {1, 0.98, 0.95}, .rough = 0.1f, .shine = 0.9f};
	const Color RED(0.92, 0.06, 0.1), INK(0.1, 0.05, 0.06);
	scene.put(Form::make({-1.2, -1.4, -0.9}, {1.2, 1.75, 1.0}, [](const Vec3& p) {
		using namespace Distance;
		// Folds the left half onto the right, so that ears and feet are written once and come out
		// twice. The arms differ and must use p.
		const Vec3 q(std::abs(p.x), p.y, p.z);
		float d = join(egg(p - Vec3(0, -0.72f, 0), {0.78f, 0.7f, 0.66f}), egg(p - Vec3(0, 0.42f, 0.05f), {0.86f, 0.68f, 0.68f}), 0.1f);
		d = join(d, rod(q, {0.5f, 0.85f, 0}, {0.62f, 1.2f, 0}, 0.27f, 0.06f), 0.06f);
		d = join(d, rod(p, {0.6f, -0.5f, 0.25f}, {0.98f, 0.3f, 0.42f}, 0.24f, 0.2f), 0.08f);   // the one that waves
		d = join(d, egg(p - Vec3(0.98f, 0.52f, 0.45f), {0.23f, 0.28f, 0.22f}), 0.05f);
		d = join(d, rod(p, {-0.6f, -0.5f, 0.3f}, {-0.3f, -0.72f, 0.66f}, 0.22f, 0.2f), 0.08f);
		return join(d, egg(Vec3(q.x - 0.42f, q.y + 1.25f, q.z - 0.45f), {0.3f, 0.15f, 0.32f}), 0.06f);
	}, 0.85f), china, {}, [=](Stuff& stuff, const Vec3& p) {
		const Vec2 eye(std::abs(p.x) - 0.36f, p.y - 0.42f), cheek(std::abs(p.x) - 0.58f, p.y - 0.24f), mouth(std::abs(p.x) - 0.1f, p.y - 0.24f);
		if (std::abs(p.y + 0.2f) < 0.085f && std::abs(p.x) < 0.72f) stuff.color = RED;
		if (p.z > 0.12f && std::abs(p.x) < 0.8f) {
			stuff.color = lerp(stuff.color, Color(1, 0.45, 0.5), 0.7 * smoothstep(0.18, 0.06, glm::length(cheek)));
			if (std::abs(glm::length(eye) - 0.16f) < 0.04f && eye.y > 0.0f) stuff.color = INK;      // two content bows
			// Two lower half circles of radius 0.1, around x = 0.1 and -0.1, meet in the middle
			// under the nose.
			if (std::abs(glm::length(mouth) - 0.1f) < 0.026f && mouth.y < 0.0f) stuff.color = INK;
			if (glm::length((Vec2(p.x, p.y - 0.3f)) * Vec2(0.8f, 1.2f)) < 0.065f) stuff.color = RED;
		}
		// A triangle on each ear: 0.12 to either side at a height of 0.95, half that at 1.15,
		// nothing at 1.35.
		if (p.y > 0.9f && p.z > 0.03f && std::abs(std::abs(p.x) - 0.58f) < 0.12f * (1.35f - p.y) / 0.4f) stuff.color = RED;
	});
	const Stuff gold = Stuff::metal_of({1, 0.74, 0.18}, 0.16);
	scene.put(Form::ball(0.15f), gold, Transform::at({0, -0.28, 0.66}));
	scene.put(Form::make({-0.4, -0.6, -0.1}, {0.4, 0.6, 0.1}, [](const Vec3& p) { return Distance::egg(p, {0.3f, 0.45f, 0.08f}); }, 0.7f), gold,
		{turned(Vec3(-0.15, 0, 0.2)), {-0.05, -0.82, 0.74}});
	return photo(scene, {.width = 360, .height = 420, .tall = 3.05, .above = 14});
}
