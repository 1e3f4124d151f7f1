/*
 * Gathers the whole bird in one Felt, middle parts first and then whatever comes in pairs, and
 * puts it into the scene with a single turn. Patches name a region and a colour, for the band on
 * the neck and the bars on the wings.
 */
#include "art/paint/felt.h"
#include "surprises.h"

// Looks to the left, as if it owned the place.
Picture Pieces::pigeon() {
	const Color GREY(0.6, 0.66, 0.76), DARK(0.2, 0.23, 0.32), PINK(1, 0.42, 0.4);
	Felt bird;
	bird.egg({0.1, 0, 0}, {0.92, 0.62, 0.6}, GREY, {0, 0, -0.22}).limb({0.75, -0.05, 0}, {1.5, -0.28, 0}, 0.26, 0.2, DARK, 0.7);
	bird.limb({-0.5, 0.2, 0}, {-0.74, 0.78, 0}, 0.42, 0.27, {0.08, 0.58, 0.42}, 1, 0.14).egg({-0.8, 0.98, 0}, {0.31, 0.29, 0.28}, {0.36, 0.42, 0.56});
	bird.patch({-0.58, 0.28, 0.1}, {0.5, 0.17, 0.6}, {0.62, 0.22, 0.72}, {0, 0, 0.25});
	for (double side : {-1.0, 1.0}) {
		bird.egg({0.32, 0.06, 0.48 * side}, {0.74, 0.36, 0.2}, {0.74, 0.79, 0.87}, {0, 0, -0.3}, 0.04);
		for (double x : {0.5, 0.82}) bird.patch({x, -0.02, 0.6 * side}, {0.07, 0.4, 0.3}, DARK, {0, 0, 0.4});
		// The black bead is smaller but lies further out, to 0.335 against 0.31, so it shows on
		// the orange one.
		bird.bead({-0.88, 1.04, 0.24 * side}, {0.12, 0.12, 0.07}, {1, 0.5, 0.05}).bead({-0.9, 1.05, 0.3 * side}, {0.06, 0.06, 0.035}, {0.02, 0.02, 0.02});
		bird.limb({0.05, -0.45, 0.2 * side}, {-0.02, -0.98, 0.22 * side}, 0.07, 0.06, PINK);
		// The toes start exactly where the leg ends and spread by 0.16 to either side, so moving
		// the foot means changing both lines.
		for (double toe : {-0.16, 0.0, 0.16}) bird.limb({-0.02, -0.98, 0.22 * side}, {-0.3, -1.02, 0.22 * side + toe}, 0.06, 0.045, PINK);
	}
	bird.bead({-1.16, 0.94, 0}, {0.18, 0.07, 0.08}, {0.25, 0.22, 0.24}).bead({-1.04, 1.0, 0}, {0.08, 0.06, 0.09}, WHITE);
	Diorama scene;
	bird.put(scene, {turned(Vec3(0, 0.45, 0)), {-0.1, 0, 0}});
	return photo(scene, {.width = 430, .height = 370, .tall = 2.6, .above = 18});
}
