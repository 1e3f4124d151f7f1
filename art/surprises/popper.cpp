/*
 * Models a striped hollow cone with a thickened rim and a string with a bead, then photographs
 * them.
 */
#include "surprises.h"

// A party popper that aims up and to the right, the string pulled already.
Picture Pieces::popper() {
	Diorama scene;
	const Transform aim{turned(Vec3(0, 0, -0.75)), {0, 0, 0}};
	scene.put(Form::make({-0.8, -1.1, -0.8}, {0.8, 1.1, 0.8}, [](const Vec3& p) {
		const float wide = 0.42f + 0.3f * p.y, away = std::sqrt(p.x * p.x + p.z * p.z);
		const float cone = std::max((away - wide) * 0.94f, std::abs(p.y) - 1.0f);
		// Taking away an inner cone above y = 0.3 leaves a wall of about 0.06 and a solid tip.
		return Distance::join(std::max(cone, -std::max(away - wide + 0.06f, 0.3f - p.y)), Distance::ring(p - Vec3(0, 1, 0), 0.71f, 0.06f));
	}, 0.85f), Stuff::paint({1, 0.25, 0.55}, 0.2), aim, [](Stuff& stuff, const Vec3& p) {
		// Three bands to the turn, a whole number, so the stripes meet where atan2 jumps.
		const double band = floor_mod(std::atan2(p.z, p.x) / TAU * 3 + p.y * 1.2, 1.0);
		if (band < 0.33) stuff.color = {1, 0.84, 0.15};
		else if (band < 0.5) stuff.color = {0.15, 0.7, 0.95};
		if (p.y > 0.94f) stuff.color = {1, 0.95, 0.85};
	});
	// Given in scene coordinates, it starts near the tip, which aim brings to about (-0.68,
	// -0.73).
	scene.put(Form::tube({{-0.72, -0.78, 0}, {-0.98, -0.82, 0.1}, {-1.05, -1.1, 0.1}}, 0.035f), Stuff::paint(WHITE, 0.5));
	scene.put(Form::ball(0.1f), Stuff::paint({0.95, 0.1, 0.15}, 0.15), Transform::at({-1.05, -1.15, 0.1}));
	return photo(scene, {.width = 300, .height = 300, .tall = 2.75, .above = 16});
}
