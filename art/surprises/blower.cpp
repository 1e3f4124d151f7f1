/*
 * Builds an orange machine with a handle, a cap and a flared black pipe, and photographs it. All
 * parts are placed through aim, so turning or moving that one transform carries the whole machine
 * with it.
 */
#include "surprises.h"

// It looks straight at the player: a wide black muzzle in front of a round orange engine.
Picture Pieces::blower() {
	Diorama scene;
	const Stuff orange = Stuff::paint({1, 0.42, 0.04}, 0.22), black = Stuff::paint({0.07, 0.07, 0.08}, 0.4), grey = Stuff::paint({0.55, 0.57, 0.6}, 0.3);
	const Transform aim{turned(Vec3(0, 0.42, 0)), {-0.3, 0.15, -0.3}};
	scene.put(Form::make({-1.1, -1, -1.2}, {1.1, 1, 1.1}, [](const Vec3& p) {
		const float body = Distance::egg(p, {0.88f, 0.78f, 1.0f});
		return Distance::join(body, Distance::box(p - Vec3(0, -0.62f, 0), {0.62f, 0.12f, 0.75f}, 0.08f), 0.1f);
	}, 0.8f), orange, aim, [](Stuff& stuff, const Vec3& p) {
		if (std::abs(p.x) > 0.55f && std::abs(p.z) < 0.5f && floor_mod(p.y * 6.0, 1.0) < 0.4) stuff.color = {0.1, 0.1, 0.1};
		// Comes after the dark vents and so paints the pale band over them.
		if (std::abs(p.y - 0.12f) < 0.05f) stuff.color = {1, 0.95, 0.85};
	});
	// The handle over its back, and the fuel cap.
	scene.put(Form::tube({{0, 0.5, -0.75}, {0, 1.12, -0.6}, {0, 1.18, 0.2}, {0, 0.6, 0.6}}, 0.13f), black, aim);
	scene.put(Form::can(0.16, 0.1, 0.03), Stuff::paint({0.9, 0.1, 0.1}, 0.3), aim * Transform::at({0.5, 0.68, -0.1}));
	// The pipe, which widens toward its mouth.
	const Transform pipe = aim * Transform{turned(Vec3(PI / 2 + 0.22, 0, 0)), {0, -0.2, 1.35}};
	scene.put(Form::make({-0.8, -1, -0.8}, {0.8, 1, 0.8}, [](const Vec3& p) {
		// The pipe's radius grows from 0.36 to 0.5, which is also the radius of the ring at its
		// mouth, so the two meet. The absolute value of away - wide below makes a thin wall of it
		// instead of a solid cone.
		const float away = std::sqrt(p.x * p.x + p.z * p.z), wide = 0.36f + 0.14f * smoothstep(0.1, 0.9, p.y);
		const float shell = std::max(std::abs(away - wide) - 0.05f, std::abs(p.y) - 0.85f);
		return Distance::join(shell, Distance::ring(p - Vec3(0, 0.85f, 0), 0.5f, 0.085f), 0.05f) * 0.9f;
	}), black, pipe);
	scene.put(Form::make({-0.6, -0.2, -0.6}, {0.6, 0.2, 0.6}, [](const Vec3& p) { return Distance::ring(p, 0.44f, 0.09f); }), grey, pipe * Transform::at({0, -0.25, 0}));
	return photo(scene, {.width = 440, .height = 440, .tall = 3.5, .above = 24});
}
