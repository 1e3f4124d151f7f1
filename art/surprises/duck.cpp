/*
 * Models the bird in its own upright coordinates and turns the whole of it with one shared pose.
 * Body, beak, cap, collar and eyes are separate solids because each has its own material, so each
 * has to be placed through pose to stay attached.
 */
#include "surprises.h"

// Rubber, a sailor, looking to the left.
Picture Pieces::duck() {
	Diorama scene;
	const Transform pose{turned(Vec3(0, 0.95, 0)), {0, 0, 0}};
	scene.put(Form::make({-1.1, -0.9, -0.8}, {1.3, 1.4, 0.8}, [](const Vec3& p) {
		using namespace Distance;
		float d = join(egg(p - Vec3(0.1f, -0.25f, 0), {0.92f, 0.56f, 0.66f}), rod(p, {0.7f, -0.1f, 0}, {1.08f, 0.34f, 0}, 0.3f, 0.08f), 0.2f);
		d = join(d, Distance::ball(p - Vec3(-0.42f, 0.62f, 0), 0.53f), 0.14f);
			// Taking the absolute value of z mirrors the shape, so one egg gives a wing on either
			// flank.
			return join(d, egg(Vec3(p.x - 0.25f, p.y + 0.15f, std::abs(p.z) - 0.6f), {0.48f, 0.27f, 0.14f}), 0.05f);
	}, 0.85f), Stuff{.color = {1, 0.82, 0.06}, .rough = 0.14f, .shine = 0.9f}, pose);
	scene.put(Form::make({-0.5, -0.25, -0.4}, {0.3, 0.25, 0.4}, [](const Vec3& p) {
		const float upper = Distance::egg(p - Vec3(0, 0.05f, 0), {0.36f, 0.08f, 0.25f}), lower = Distance::egg(p - Vec3(0.04f, -0.07f, 0), {0.28f, 0.06f, 0.2f});
		return Distance::join(upper, lower, 0.03f);
	}), Stuff::paint({1, 0.36, 0.02}, 0.15), pose * Transform::at({-1.0, 0.55, 0}));
	// In uniform: among coins it is too yellow by itself.
	const Transform head = pose * Transform{turned(Vec3(0, 0, 0.2)), {-0.42, 1.1, 0}};
	scene.put(Form::can(0.4f, 0.13f, 0.06f), Stuff::paint(WHITE, 0.4), head);
	// The band hangs from the cap's own transform, 0.14 lower, and so tilts with it.
	scene.put(Form::can(0.36f, 0.09f, 0.03f), Stuff::paint({0.05, 0.2, 0.85}, 0.35), head * Transform::at({0, -0.14, 0}));
	scene.put(Form::make({-0.7, -0.15, -0.7}, {0.7, 0.15, 0.7}, [](const Vec3& p) { return Distance::ring(p, 0.44f, 0.1f); }), Stuff::paint({0.05, 0.2, 0.85}, 0.35),
		pose * Transform{turned(Vec3(0, 0, 0.15)), {-0.34, 0.17, 0}});
	for (float side : {-1.0f, 1.0f}) {
		scene.put(Form::ball(0.15f), Stuff::paint(WHITE, 0.1), pose * Transform::at({-0.72, 0.78, side * 0.3}));
		// The pupil's middle lies about 0.09 from the eyeball's. With its radius of 0.1 it reaches
		// 0.19, past the white's 0.15, and therefore shows.
		scene.put(Form::ball(0.1f), Stuff::paint({0.03, 0.02, 0.04}, 0.05), pose * Transform::at({-0.8, 0.8, side * 0.34}));
	}
	return photo(scene, {.width = 240, .height = 260, .tall = 2.45, .above = 24});
}
