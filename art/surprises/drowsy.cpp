#include "drowsy.h"

// It has pushed all night, and yawns.
Picture Pieces::drowsy() {
	Diorama scene;
	stare(scene, 0, 0.22);
	scene.put(Form::make({-0.5, -0.5, -0.2}, {0.5, 0.5, 0.2}, [](const Vec3& p) { return Distance::egg(p, {0.3f, 0.24f, 0.12f}); }), Stuff::paint({0.4, 0.05, 0.1}, 0.4), Transform::at({0, -0.78, 0.5}));
	return photo(scene, {.width = 400, .height = 320, .tall = 2.4, .above = 6});
}

void Pieces::stare(Diorama& scene, double open, double pupil) {
	for (float side : {-1.0f, 1.0f}) {
		const Transform place = Transform::at({side * 0.68, 0.3, 0});
		scene.put(Form::ball(0.64f), Stuff::paint(WHITE, 0.08), place, [=](Stuff& stuff, const Vec3& p) {
			const double away = glm::length(Vec2(p.x + side * 0.08f, p.y + 0.04f));
			if (p.z > 0 && away < pupil) stuff.color = {0.02, 0.02, 0.03};
			else if (p.z > 0 && away < pupil + 0.1) stuff.color = {0.1, 0.5, 0.85};
			else if (open > 0.5 && std::abs(std::sin(7 * std::atan2(p.y, p.x) + 2.5 * std::sin(14 * away))) < 0.16 && away > 0.4) stuff.color = {0.95, 0.15, 0.15};
		});
		// The lid, of the pusher's own steel, and what a short night leaves below.
		const float edge = lerp(-0.12, 0.6, open);
		scene.put(Form::make({-0.75, -0.75, -0.75}, {0.75, 0.75, 0.75}, [edge](const Vec3& p) {
			return std::max(Distance::ball(p, 0.71f), edge - p.y + 0.12f * p.z) * 0.9f;
		}, 0.8f), Stuff::paint({0.32, 0.42, 0.6}, 0.25), place);
		scene.put(Form::tube({{side * 0.68 - 0.45, -0.27, 0.42}, {side * 0.68, -0.46, 0.6}, {side * 0.68 + 0.45, -0.27, 0.42}}, 0.09f), Stuff::paint({0.32, 0.42, 0.6}, 0.3));
	}
}
