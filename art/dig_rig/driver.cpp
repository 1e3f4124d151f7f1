/*
 * Poses the raccoon, sets a helmet with a lit lamp on its head and takes one picture of it, eyes
 * open or shut. Everything on the head hangs from one transform built on the beast's own pose, so
 * a change of pose carries the helmet and lamp along.
 */
#include "art/paint/beasts.h"
#include "rig.h"

// Who drives, as seen through the window: the raccoon of the arcade's sign, in the yard's helmet.
Picture Rig::driver(bool eyes_shut) {
	Diorama scene;
	const Transform pose{turned(Vec3(0.02, 0.62, 0)), {0, -0.1, 0}};
	Felt beast = Beasts::raccoon();
	if (eyes_shut) {
		beast.blind();
		for (double side : {-1.0, 1.0}) beast.limb({0.3 * side, 0.1, 0.93}, {0.52 * side, 0.15, 0.83}, 0.035, 0.035, {0.97, 0.95, 0.92}, 1,
			0.01);
	}
	beast.put(scene, pose);
	const Transform head = pose * Transform{turned(Vec3(-0.14, 0, 0)), {0, 0.46, -0.06}};
	scene.put(Form::make({-1.1, -0.1, -1.25}, {1.1, 0.85, 1.25}, [](const Vec3& p) {
		// Taking the larger of an egg and -p.y keeps only the egg's upper half. The brim keeps a
		// little more, down to y = -0.1.
		const float dome = std::max(Distance::egg(p, {0.93f, 0.74f, 0.95f}), -p.y);
		const float brim = std::max(Distance::egg(p - Vec3(0, 0.02f, 0.16f), {1.0f, 0.075f, 1.05f}), -0.1f - p.y);
		const float ridge = std::max(Distance::egg(p, {0.14f, 0.82f, 1.0f}), -p.y);
		return Distance::join(Distance::join(dome, brim, 0.05f), ridge, 0.04f);
	}, 0.8f), Stuff{.color = {1, 0.34, 0.06}, .rough = 0.16f, .shine = 0.8f}, head);
	scene.put(Form::can(0.16, 0.1, 0.03), Stuff::paint(INK, 0.3), head * Transform{turned(Vec3(PI / 2, 0, 0)), {0, 0.38, 0.9}});
	scene.put(Form::ball(0.13f), Stuff::neon({1, 0.94, 0.75}, 2.2), head * Transform::at({0, 0.38, 0.96}));
	return shot(scene, {.width = 224, .height = 208, .wide = 2.6, .middle = {0, 0.1, 0}, .above = 4, .exposure = 1.15});
}
