/*
 * Builds a soft body with stalked eyes and a mouth, sets a spirally grooved shell on its back and
 * photographs both. One pose turns body and shell together. The shell's form and its paint work
 * out the same spiral separately, so its numbers have to change in both.
 */
#include "art/paint/felt.h"
#include "surprises.h"

// It comes toward the player, its house a little to one side.
Picture Pieces::snail() {
	const Color SKIN(0.86, 0.78, 0.5);
	Felt body;
	body.limb({-0.1, -0.62, -1.1}, {0, -0.6, 0.65}, 0.2, 0.32, SKIN).limb({0, -0.55, 0.6}, {0.05, -0.08, 1.0}, 0.32, 0.29, SKIN, 1, 0.15);
	for (double side : {-1.0, 1.0}) {
		body.limb({0.05 + 0.12 * side, 0.05, 1.02}, {0.05 + 0.34 * side, 0.62, 1.12}, 0.085, 0.06, SKIN);
		body.bead({0.05 + 0.36 * side, 0.72, 1.14}, {0.17, 0.17, 0.17}, WHITE).bead({0.05 + 0.35 * side, 0.7, 1.28}, {0.09, 0.1, 0.06}, {0.03, 0.02, 0.03});
	}
	body.bead({0.05, -0.17, 1.29}, {0.12, 0.025, 0.02}, {0.4, 0.2, 0.12});
	Diorama scene;
	const Transform pose{turned(Vec3(0, 0.75, 0)), {0, 0, 0}};
	body.put(scene, pose);
	// The shell lies around x; its windings are seen from the side.
	scene.put(Form::make({-0.7, -1, -1}, {0.7, 1, 1}, [](const Vec3& p) {
		const float away = std::sqrt(p.y * p.y + p.z * p.z), turn = std::atan2(p.y, p.z) / float(TAU);
		// Away grows by 1 / 3.1, about 0.32, with each winding; floor_mod hides the jump of a
		// whole turn in atan2.
		const float groove = std::abs(float(floor_mod(away * 3.1 - turn, 1.0)) - 0.5f);
		// Adding to the distance pulls the surface in, by up to 0.05 where groove reaches 0.5.
		return Distance::egg(p, {0.52f, 0.86f, 0.86f}) + 0.05f * float(smoothstep(0.38, 0.5, groove));
	}, 0.6f), Stuff{.color = {0.78, 0.3, 0.1}, .rough = 0.16f, .shine = 1}, pose * Transform::at({0, 0.14, -0.35}), [](Stuff& stuff, const Vec3& p) {
		const float away = std::sqrt(p.y * p.y + p.z * p.z), turn = std::atan2(p.y, p.z) / float(TAU);
		const double along = std::abs(floor_mod(away * 3.1 - turn, 1.0) - 0.5);
		stuff.color = lerp(Color(1, 0.66, 0.28), Color(0.45, 0.13, 0.05), smoothstep(0.2, 0.48, along));
	});
	return photo(scene, {.width = 340, .height = 320, .tall = 2.6, .above = 26});
}
