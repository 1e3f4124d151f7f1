/*
 * Photographs a red balloon: an egg that runs into a tapering neck, a knot, a curled string, and a
 * face coloured on by smile(), which put() takes as the surface function.
 */
#include "balloon.h"

// In high spirits. It has not been told.
Picture Pieces::balloon() {
	Diorama scene;
	const Stuff rubber{.color = {1, 0.16, 0.26}, .rough = 0.07f, .shine = 1};
	auto skin = Form::make({-1, -1.5, -1}, {1, 1.2, 1}, [](const Vec3& p) {
		const float bag = Distance::join(Distance::egg(p, {0.95f, 1.08f, 0.95f}), Distance::rod(p, {0, -0.5f, 0}, {0, -1.14f, 0}, 0.5f, 0.07f), 0.25f);
		return Distance::join(bag, Distance::can(p - Vec3(0, -1.22f, 0), 0.13f, 0.06f, 0.04f), 0.04f);
	}, 0.85f);
	scene.put(skin, rubber, {}, smile);
	scene.put(Form::tube({{0, -1.25, 0}, {0.1, -1.4, 0}, {-0.06, -1.55, 0}, {0.04, -1.68, 0}}, 0.03f), Stuff::paint(WHITE, 0.6));
	return photo(scene, {.width = 330, .height = 540, .tall = 3.4, .above = 8});
}

void Pieces::smile(Stuff& stuff, const Vec3& at) {
	if (at.z < 0) return;
	const Vec2 eye(std::abs(at.x) - 0.3f, at.y - 0.28f), mouth(at.x, at.y - 0.1f);
	// Distance from a circle of radius 0.5; only its part below -0.1 is painted, which leaves a
	// smile.
	const float bow = std::abs(glm::length(mouth) - 0.5f);
	if (glm::length(eye * Vec2(1.5f, 0.85f)) < 0.13f || (bow < 0.06f && mouth.y < -0.1f)) stuff.color = {0.16, 0.02, 0.06};
}
