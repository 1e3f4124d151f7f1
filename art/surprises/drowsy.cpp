/*
 * Models a face from simple solids and has photo() turn it into a picture. stare() adds eyeballs
 * and the bags below them to the scene it is given, and lids only when open is false; drowsy()
 * asks for the lids and then sets a mouth and tongue lower down.
 */
#include "drowsy.h"

// It has pushed all night, and yawns.
Picture Pieces::drowsy() {
	Diorama scene;
	stare(scene, false, 0.22);
	const auto flat = [](const Vec3& radii) { return Form::make(-radii, radii, [radii](const Vec3& p) { return Distance::egg(p, radii); }, 0.8f); };
	scene.put(flat({0.42f, 0.27f, 0.08f}), Stuff::paint({0.07, 0.01, 0.03}, 0.6), Transform::at({0, -0.82, 0.5}));
	scene.put(flat({0.25f, 0.12f, 0.08f}), Stuff::paint({1, 0.36, 0.46}, 0.15), Transform::at({0, -0.95, 0.54}));
	return photo(scene, {.width = 400, .height = 320, .tall = 2.4, .above = 6});
}

void Pieces::stare(Diorama& scene, bool open, double pupil) {
	for (float side : {-1.0f, 1.0f}) {
		const Transform place = Transform::at({side * 0.68, 0.3, 0});
		scene.put(Form::ball(0.64f), Stuff::paint(WHITE, 0.08), place, [=](Stuff& stuff, const Vec3& p) {
			// The shift centres the pupil at x = -side * 0.08, so both eyes turn inwards. With
			// pupil = 0.22, black ends at 0.22 and blue at 0.32.
			const double away = glm::length(Vec2(p.x + side * 0.08f, p.y + 0.04f));
			if (p.z > 0 && away < pupil) stuff.color = {0.02, 0.02, 0.03};
			else if (p.z > 0 && away < pupil + 0.1) stuff.color = {0.1, 0.5, 0.85};
			else if (open && std::abs(std::sin(7 * std::atan2(p.y, p.x) + 2.5 * std::sin(14 * away))) < 0.16 && away > 0.4) stuff.color = {0.95, 0.15, 0.15};
		});
		// What a short night leaves below; and the lid, of the pusher's own steel.
		std::vector<Vec3> bag;
		for (int i = 0; i <= 8; ++i) bag.push_back({side * 0.68 + 0.5 * std::sin((i - 4) * 0.24), 0.28 - 0.74 * std::cos((i - 4) * 0.24), 0.42 + 0.1 * std::cos((i - 4) * 0.4)});
		scene.put(Form::tube(bag, 0.085f), Stuff::paint({0.32, 0.42, 0.6}, 0.3));
		if (open) continue;
		scene.put(Form::make({-0.75, -0.75, -0.75}, {0.75, 0.75, 0.75}, [](const Vec3& p) {
			// Keeps the upper part of a ball slightly larger than the eye's 0.64. The edge is y =
			// 0.12 * z, about 0.08 at the front, so the eye shows below it.
			return std::max(Distance::ball(p, 0.71f), 0.12f * p.z - p.y) * 0.9f;
		}, 0.8f), Stuff::paint({0.32, 0.42, 0.6}, 0.25), place);
	}
}
