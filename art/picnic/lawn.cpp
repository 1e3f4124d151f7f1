/*
 * Paints the lawn as one large piece of ground: a height field of grass, coloured by its own
 * height and by broad patches of noise, with groups of felt flowers on it. Patterns are reckoned
 * in cells, while forms stand in the scene, whose z is stretched; on_ground leads from one to the
 * other.
 */
#include "picnic.h"

#include "art/paint/noise.h"
#include "engine/base/random.h"

namespace {

// The mower went to and fro, cell by cell, and laid the grass another way each time.
float blades(const Vec2& at) {
	// Cells alternate like a chessboard, and the sign of the lean turns the streaks of noise one
	// way or the other.
	bool odd = (int(std::floor(at.x)) + int(std::floor(at.y))) & 1;
	float lean = odd ? 0.5f : -0.5f;
	Vec2 along(at.x + at.y * lean, at.y - at.x * lean);
	return Noise::soft({along.x * 15, 0, along.y * 4.5f}) + 0.45f * Noise::soft({along.x * 31, 5, along.y * 9});
}

void flower(Diorama& scene, const Vec3& at, double size, const Color& petal, const Color& heart) {
	for (int i = 0; i < 7; ++i) {
		double angle = TAU * i / 7;
		Transform place(turned(Vec3(0, -angle, 0.25)) * float(size), at);
		auto leaf = Form::make({0, -0.1, -0.3}, {1.1, 0.1, 0.3}, [](const Vec3& p) { return Distance::egg(p - Vec3(0.6f, 0, 0), {0.48f, 0.08f, 0.24f}); });
		scene.put(leaf, Stuff::felt(petal), place);
	}
	scene.put(Form::ball(float(size * 0.32)), Stuff::felt(heart), Transform::at(at + Vec3(0, size * 0.1, 0)));
}

}  // namespace

Picture Lawn::lawn() {
	Diorama scene;
	const Vec2 CELLS(9, 13);
	const Vec3 END = on_ground(CELLS);
	// Leads from the scene's z back to cells, undoing on_ground. Without it the mown squares would
	// look too short from above.
	const float SHORTER = CELLS.y / END.z;
	auto grass = Form::cast({-0.3, -0.12, -0.5}, {END.x + 0.3f, 0.12, END.z + 0.5f}, [=](const Vec3& p) {
		return p.y - 0.045f * blades({p.x, p.z * SHORTER});
	}, 0.025f, 0.6f);
	scene.put(grass, Stuff::felt({0.34, 0.62, 0.2}), {}, [=](Stuff& stuff, const Vec3& p) {
		double light = 0.5 + p.y * 9 + 0.35 * Noise::clouds(Vec3(p.x, 0, p.z * SHORTER) * 0.55f, 3);
		stuff.color = lerp(Color(0.2, 0.46, 0.13), Color(0.53, 0.77, 0.26), clamped(light, 0, 1));
	});
	// Flowers grow in company.
	Random random(5);
	for (int i = 0; i < 15; ++i) {
		Vec2 middle(random.real(0, 9), random.real(0, 13));
		// Two groups of three are daisies, as i % 3 is nonzero.
		bool daisies = i % 3;
		for (int64_t left = random.whole(2, 5); left; --left) {
			Vec3 at = on_ground(middle + Vec2(random.real(-0.5, 0.5), random.real(-0.4, 0.4))) + Vec3(0, 0.07, 0);
			if (daisies) flower(scene, at, random.real(0.075, 0.105), {1, 0.98, 0.94}, {1, 0.74, 0.1});
			else flower(scene, at, random.real(0.055, 0.08), {1, 0.85, 0.2}, {0.95, 0.6, 0.08});
		}
	}
	return ground(scene, CELLS, 120, 24);
}
