/*
 * Gathers the soft body, ears, eyes and nose in one Felt and puts that into the scene, then adds
 * tail, key and wheels as smooth painted solids. Everything goes through the same pose, which
 * holds the two kinds of parts together.
 */
#include "art/paint/felt.h"
#include "surprises.h"

// Clockwork under grey felt, on its way to the left.
Picture Pieces::mouse() {
	const Color GREY(0.62, 0.66, 0.76), PINK(1, 0.5, 0.56);
	Felt toy;
	toy.egg({0.2, -0.12, 0}, {0.95, 0.6, 0.62}, GREY).limb({-0.4, -0.15, 0}, {-1.08, -0.3, 0}, 0.46, 0.16, GREY, 1, 0.2);
	for (double side : {-1.0, 1.0}) {
		// The pink egg is smaller but set further left, reaching past the grey one, so it shows as
		// the inside of the ear.
		toy.egg({-0.42, 0.42, 0.4 * side}, {0.14, 0.34, 0.32}, GREY, {0.3 * side, 0, 0.2}).egg({-0.53, 0.42, 0.41 * side}, {0.08, 0.24, 0.22}, PINK, {0.3 * side, 0, 0.2}, 0.02);
		toy.bead({-0.8, -0.02, 0.28 * side}, {0.1, 0.12, 0.08}, {0.03, 0.02, 0.03});
	}
	toy.bead({-1.25, -0.28, 0}, {0.13, 0.12, 0.13}, PINK);
	Diorama scene;
	const Transform pose{turned(Vec3(0, 0.42, 0)), {-0.1, -0.3, 0}};
	toy.put(scene, pose);
	scene.put(Form::tube({{1.05, -0.3, 0}, {1.4, -0.42, 0.1}, {1.62, -0.1, 0.05}, {1.85, -0.2, 0}}, 0.055f), Stuff::paint(PINK, 0.4), pose);
	// The key in its back, and the wheels.
	const Stuff red = Stuff::paint({0.95, 0.08, 0.16}, 0.14);
	scene.put(Form::tube({{0.42, 0.35, 0}, {0.5, 0.85, 0}}, 0.09f), red, pose);
	for (float side : {-1.0f, 1.0f})
		scene.put(Form::make({-0.4, -0.1, -0.4}, {0.4, 0.1, 0.4}, [](const Vec3& p) { return Distance::ring(p, 0.23f, 0.1f); }), red,
			pose * Transform{turned(Vec3(PI / 2, 0, 0)), {0.52 + side * 0.28, 1.0, 0}});
	// Wheels are needed only at z = 0.5, the side that is turned to the viewer.
	for (float x : {-0.25f, 0.65f})
		scene.put(Form::can(0.22f, 0.07f, 0.03f), red, pose * Transform{turned(Vec3(PI / 2, 0, 0)), {x, -0.6, 0.5}});
	return photo(scene, {.width = 420, .height = 300, .tall = 2.45, .above = 20});
}
