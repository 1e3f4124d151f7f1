/*
 * Sculpts the animal as one solid, so that a single glossy material covers snout, ears and legs
 * without seams, and colours slot, nostrils and cheeks by position. Eyes and brows are separate
 * solids that share the body's pose.
 */
#include "surprises.h"

// China, glossy, and aware of what is coming.
Picture Pieces::pig() {
	Diorama scene;
	const Color PINK(1, 0.5, 0.62);
	auto body = Form::make({-1.4, -1.2, -1.5}, {1.4, 1.3, 1.6}, [](const Vec3& p) {
		// q mirrors x, so each rod measured from it gives an ear or a leg on both sides.
		const Vec3 q(std::abs(p.x), p.y, p.z);
		float d = Distance::egg(p, {1.05f, 0.92f, 1.1f});
		// Swapping y and z lays the upright can on its side, pointing forwards as the snout.
		d = Distance::join(d, Distance::can(Vec3(p.x, p.z - 1.15f, p.y + 0.02f), 0.34f, 0.22f, 0.07f), 0.12f);
		d = Distance::join(d, Distance::rod(q, {0.55f, 0.62f, 0.5f}, {0.78f, 1.08f, 0.62f}, 0.26f, 0.07f), 0.08f);
		for (float z : {0.55f, -0.55f}) d = Distance::join(d, Distance::rod(q, {0.5f, -0.6f, z}, {0.56f, -1.0f, z}, 0.24f, 0.2f), 0.08f);
		// The slot is cut last, so no later join can fill it again.
		return Distance::cut(d, Distance::box(p - Vec3(0, 0.95f, -0.1f), {0.36f, 0.2f, 0.06f}, 0.03f));
	}, 0.75f);
	const Transform pose{turned(Vec3(0, 0.42, 0)), {0, 0, 0}};
	scene.put(body, Stuff{.color = PINK, .rough = 0.07f, .shine = 1}, pose, [](Stuff& stuff, const Vec3& p) {
		// A little wider than the slot's 0.36 by 0.06, so that its walls and its edge are dark
		// too.
		if (std::abs(p.x) < 0.42f && std::abs(p.z + 0.1f) < 0.11f && p.y > 0.7f) stuff.color = {0.35, 0.08, 0.14};
		const Vec2 nose(std::abs(p.x) - 0.13f, p.y + 0.02f);
		if (p.z > 1.3f && glm::length(nose * Vec2(1.3f, 0.8f)) < 0.085f) stuff.color = {0.5, 0.1, 0.2};
		const Vec2 cheek(std::abs(p.x) - 0.72f, p.y + 0.05f);
		if (p.z > 0.2f) stuff.color = lerp(stuff.color, Color(1, 0.26, 0.42), 0.75 * smoothstep(0.24, 0.08, glm::length(cheek)));
	});
	for (float side : {-1.0f, 1.0f}) {
		const Vec3 eye(side * 0.44f, 0.36f, 0.86f);
		scene.put(Form::ball(0.21f), Stuff::paint(WHITE, 0.08), pose * Transform::at(eye));
		// The offset is the same for both eyes, so they look the same way, upwards. It also brings
		// the pupil out through the white.
		scene.put(Form::ball(0.1f), Stuff::paint({0.03, 0.02, 0.04}, 0.05), pose * Transform::at(eye + Vec3(0.02f, 0.1f, 0.15f)));
		scene.put(Form::tube({eye + Vec3(side * 0.2f, 0.2f, 0.08f), eye + Vec3(-side * 0.12f, 0.4f, 0.06f)}, 0.05f), Stuff::paint({0.45, 0.1, 0.2}, 0.3), pose);
	}
	return photo(scene, {.width = 360, .height = 330, .tall = 2.95, .above = 28});
}
