/*
 * Joins two eggs into one shiny body, then adds eyes, wings, legs and hands in a loop over both
 * sides. Multiplying by side mirrors a position or a turn; the few places that depart from this do
 * so to keep the two sides from looking or lying exactly alike.
 */
#include "surprises.h"

// It rubs its hands.
Picture Pieces::fly() {
	Diorama scene;
	const Stuff shell{.color = {0.08, 0.34, 0.36}, .rough = 0.22f, .metal = 0.6f, .shine = 1}, dark = Stuff::paint({0.05, 0.05, 0.08}, 0.35);
	scene.put(Form::make({-0.8, -0.9, -1.2}, {0.8, 0.9, 0.8}, [](const Vec3& p) {
		return Distance::join(Distance::egg(p - Vec3(0, 0, -0.5f), {0.62f, 0.6f, 0.66f}), Distance::egg(p - Vec3(0, 0.12f, 0.25f), {0.52f, 0.46f, 0.4f}), 0.08f);
	}), shell);
	for (float side : {-1.0f, 1.0f}) {
		scene.put(Form::make({-0.5, -0.5, -0.5}, {0.5, 0.5, 0.5}, [](const Vec3& p) { return Distance::egg(p, {0.32f, 0.38f, 0.3f}); }),
			Stuff::paint({0.95, 0.08, 0.06}, 0.12), Transform::at({side * 0.36, 0.32, 0.62}));
		// The -0.1 is not multiplied by side, so both glints sit on the same side of their eyes,
		// as from one lamp.
		scene.put(Form::ball(0.09f), Stuff::neon(WHITE, 1.4), Transform::at({side * 0.36 - 0.1, 0.48, 0.86}));
		scene.put(Form::make({-1, -0.1, -0.6}, {1, 0.1, 0.6}, [](const Vec3& p) { return Distance::egg(p, {0.85f, 0.03f, 0.38f}); }, 0.6f),
			Stuff{.color = {0.8, 0.93, 1}, .rough = 0.15f, .shine = 1, .glow = 0.15f}, {turned(Vec3(0.9, side * 0.2, side * 0.55)), {side * 0.95, 0.62, -0.3}});
		// Two legs to stand on, and a hand.
		for (float back : {0.0f, 0.45f})
			scene.put(Form::tube({{side * 0.4f, -0.2f, -back}, {side * 0.95f, -0.2f - back * 0.4f, 0.1f}, {side * 1.12f, -0.75f, 0.15f - back}}, 0.055f), dark);
		// The last point crosses the middle, to x = -side * 0.06. The heights differ too, -0.27
		// for side 1 and -0.13 for side -1, so one hand lies over the other.
		scene.put(Form::tube({{side * 0.3f, -0.2f, 0.45f}, {side * 0.5f, -0.5f, 0.9f}, {-side * 0.06f, -0.2f - side * 0.07f, 1.2f}}, 0.075f), Stuff::paint({0.3, 0.75, 0.62}, 0.3));
	}
	return photo(scene, {.width = 360, .height = 230, .tall = 2.3, .above = 12});
}
