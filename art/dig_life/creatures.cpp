/*
 * Builds three creatures out of simple solids and renders each to a picture. The soft parts are
 * gathered in a Felt and put into a Diorama in one go; eyes, teeth, claws and glowing parts follow
 * one by one. Every part is given in the creature's own coordinates, where it faces +z, and needs
 * `place` applied to it, or it stays behind when the body turns. Life::shot comes last, since it
 * adds the common lamps and takes the picture.
 */
#include "art/paint/felt.h"
#include "art/paint/noise.h"
#include "life.h"

// Built facing the eye, then turned to the right.
namespace {

const Color INK(0.03, 0.03, 0.05);

// The highlight is a little glowing ball, not a reflection, so it keeps its spot however the lamps
// stand.
void glint(Diorama& scene, const Transform& place, const Vec3& at, double size) {
	scene.put(Form::ball(float(size)), Stuff::neon(WHITE, 2), place * Transform::at(at));
}

// Two rings of teeth around the dark.
void mill(Diorama& scene, const Transform& place, const Stuff& horn) {
	const Vec3 mouth(0, -0.08, 0.62);
	scene.put(Form::make({-0.6, -0.55, -0.16}, {0.6, 0.55, 0.16}, [](const Vec3& p) { return Distance::egg(p, {0.55f, 0.46f, 0.13f}); },
		0.8f), Stuff::paint({0.13, 0.03, 0.03}, 0.6), place * Transform::at(mouth));
	// Eleven teeth in the outer ring, eight in the inner. The inner ring is shifted by half a
	// step, 22.5 degrees.
	for (int ring = 0; ring < 2; ++ring)
		for (int i = 0; i < 11 - 3 * ring; ++i) {
			const double angle = TAU * (i + 0.5 * ring) / (11 - 3 * ring), reach = ring ? 0.28 : 0.5;
			// `at` is the root and `in` the point it leans to: half as far from the middle and
			// further forward. The 0.84 flattens the rings to suit the mouth's egg.
			const Vec3 at = mouth + Vec3(reach * std::cos(angle), 0.84 * reach * std::sin(angle), 0.08 + 0.03 * ring),
				in = mouth + Vec3(0.5 * reach * std::cos(angle), 0.42 * reach * std::sin(angle), 0.2);
			// `up` always leans inward, so it is never parallel to z and the cross product can't
			// vanish.
			const Vec3 up = normalized(in - at), side = normalized(glm::cross(up, Vec3(0, 0, 1)));
			// A cone, 0.085 wide in radius at the root and closed at 0.25. Its slanted side makes
			// the plain difference overstate the distance by about 6 percent; the factor 0.85 more
			// than makes up for that.
			scene.put(Form::make({-0.1, 0, -0.1}, {0.1, 0.26, 0.1},
				[](const Vec3& p) { return (glm::length(Vec2(p.x, p.z)) - 0.085f * (1 - p.y / 0.25f)) * 0.85f; }, 0.8f), horn,
				place * Transform{Basis(side, up, glm::cross(side, up)), at});
		}
}

// What it ate yesterday grew on.
void crust(Diorama& scene, const Transform& place) {
	const Color STONE(0.52, 0.47, 0.44);
	// Each stone is smaller than the one before, from 0.3 down to 0.16, and sits further back and
	// lower, following the body as it tapers.
	for (int i = 0; i < 5; ++i) {
		const double size = 0.3 - 0.035 * i;
		scene.put(Form::cast(Vec3(-0.45), Vec3(0.45), [i, size](const Vec3& p) {
			// The shift by 3 for each stone reads another part of the noise, so no two get the
			// same bumps.
			const Noise::Cell cell = Noise::cells(p * 3.0f + Vec3(float(i) * 3));
			// The largest egg reaches 1.15 * 0.3 = 0.345, which leaves about 0.1 for the bumps
			// inside the box of 0.45.
			return Distance::egg(p, Vec3(1.15, 0.8, 1) * size) - 0.12f * (cell.dice - 0.5f) + 0.03f * Noise::soft(p * 9.0f);
		}, 0.03f, 0.6f), Stuff::paint(i % 2 ? STONE : STONE.darkened(0.2), 0.75),
			place * Transform::at({0.08 * (i % 2 ? 1 : -1), 0.82 - 0.11 * i, -0.3 - 0.56 * i}));
	}
}

}  // namespace

// Driftling: pale, soft, curious; and two staples where its teeth should be.
Picture Life::drifter() {
	const Color SKIN(0.8, 0.94, 0.97), GILL(1, 0.56, 0.66), BELLY(0.55, 0.95, 0.92);
	Diorama scene;
	// The turn is in radians, about 54 degrees. It swings the tail to the left, so the body moves
	// right to stay in the frame: the tip at z -2.3 lands near x -1.25, and the picture ends at
	// -1.38.
	const Transform place{turned(Vec3(0, 0.95, 0)), {0.62, 0, 0}};
	Felt body;
	body.egg({0, 0, 0}, {0.72, 0.64, 0.62}, SKIN);
	// The second piece starts at -1.2, before the first ends at -1.3, and both are 0.2 thick
	// there, so the tail has no step.
	body.limb({0, -0.04, -0.3}, {0, 0, -1.3}, 0.5, 0.2, SKIN, 1, 0.2).limb({0, 0, -1.2}, {0, 0.08, -2.3}, 0.2, 0.035, SKIN.darkened(0.08),
		1, 0.12);
	// Fins along the tail, thin as a veil.
	body.egg({0, 0.26, -1.35}, {0.035, 0.26, 0.72}, BELLY, {0, 0, 0}, 0.08).egg({0, -0.2, -1.5}, {0.035, 0.2, 0.6}, BELLY, {0, 0, 0}, 0.08);
	for (double side : {-1.0, 1.0}) {
		for (int i = 0; i < 3; ++i) {
			// The middle gill reaches 0.92 to the side, the other two 0.86.
			const Vec3 from(0.5 * side, 0.32 - 0.2 * i, -0.24), to((0.86 + 0.06 * (i == 1)) * side, 0.78 - 0.42 * i, -0.6);
			body.limb(from, to, 0.08, 0.05, GILL, 1, 0.03);
			for (double at : {0.45, 0.7, 0.95}) body.egg(lerp(from, to, at), {0.11, 0.06, 0.09}, GILL.lightened(0.15), {0, 0, 0}, 0.03);
		}
		body.limb({0.4 * side, -0.42, 0.05}, {0.62 * side, -0.72, 0.2}, 0.11, 0.13, SKIN, 1, 0.05);
	}
	body.patch({0, -0.5, 0.2}, {0.55, 0.36, 0.9}, BELLY);
	body.patch({0.46, -0.16, 0.5}, {0.14, 0.1, 0.3}, GILL.lightened(0.3)).patch({-0.46, -0.16, 0.5}, {0.14, 0.1, 0.3}, GILL.lightened(0.3));
	body.put(scene, place);
	for (double side : {-1.0, 1.0}) {
		const Vec3 eye(0.33 * side, 0.14, 0.49);
		scene.put(Form::ball(0.19f), Stuff::paint(INK, 0.03), place * Transform::at(eye));
		// The offsets aren't mirrored with `side`: both eyes catch the light on the same side, as
		// they would from one lamp. Each offset is a little shorter than the eye's radius of 0.19,
		// so the glint pokes out of the surface.
		glint(scene, place, eye + Vec3(-0.03, 0.1, 0.145), 0.05);
		glint(scene, place, eye + Vec3(0.07, -0.06, 0.16), 0.025);
	}
	// It smiles; the rest is steel.
	scene.put(Form::tube({{-0.17, -0.2, 0.585}, {-0.09, -0.25, 0.6}, {0.09, -0.25, 0.6}, {0.17, -0.2, 0.585}}, 0.026f),
		Stuff::paint({0.3, 0.14, 0.2}, 0.4), place);
	const Stuff staple = Stuff::metal_of({0.92, 0.94, 1}, 0.1);
	// The tops reach y -0.24, just over the lip at -0.25, so the staples hang from the smile.
	for (double x : {-0.065, 0.065}) scene.put(Form::box({0.045, 0.06, 0.02}, 0.012), staple, place * Transform::at({x, -0.3, 0.61}));
	return shot(scene, {.width = 320, .height = 208, .wide = 2.8, .middle = {0.02, 0.02, 0}, .exposure = 1.2});
}

// Grinder: a mouth with a digestion behind it.
Picture Life::burrower() {
	const Color HIDE(0.66, 0.4, 0.24), BELLY(0.93, 0.7, 0.48);
	Diorama scene;
	const Transform place{turned(Vec3(0, 0.92, 0)), {0.78, 0, 0}};
	Felt body;
	body.egg({0, 0, 0}, {0.95, 0.86, 0.7}, HIDE);
	// Four more segments, 0.62 apart and 0.52 deep to each side, so neighbours overlap. Every
	// other one is darker, which shows the rings.
	for (int i = 1; i < 5; ++i) body.egg({0, -0.04 * i, -0.62 * i}, {0.95 - 0.12 * i, 0.84 - 0.12 * i, 0.52},
		i % 2 ? HIDE.darkened(0.14) : HIDE, {0, 0, 0}, 0.05);
	body.patch({0, -0.8, -1}, {0.7, 0.5, 3}, BELLY);
	for (double side : {-1.0, 1.0}) {
		for (int i = 0; i < 3; ++i) {
			const Vec3 hip(0.66 * side, -0.5, 0.1 - 0.72 * i), foot((0.92 - 0.08 * i) * side, -0.92, 0.3 - 0.72 * i);
			body.limb(hip, foot, 0.2, 0.2, HIDE.darkened(0.2), 1, 0.05);
		}
		body.limb({0.3 * side, 0.76, 0.42}, {0.64 * side, 0.7, 0.52}, 0.13, 0.11, HIDE.darkened(0.35), 1, 0.02);  // a brow
	}
	body.put(scene, place);
	const Stuff horn = Stuff::paint({0.97, 0.9, 0.74}, 0.2);
	// Claws go on the front two pairs of feet only, with the same step of 0.72 as the legs; change
	// both together. They fan out: the one for 0.2 starts at 0.96 and ends at 1.12.
	for (double side : {-1.0, 1.0}) {
		for (int i = 0; i < 2; ++i)
			for (double toe : {-0.12, 0.04, 0.2})
				scene.put(Form::tube({{(0.88 + toe * 0.4) * side, -0.92, 0.42 - 0.72 * i}, {(0.92 + toe) * side, -1.02, 0.62 - 0.72 * i}},
					0.055f), horn, place);
		scene.put(Form::ball(0.17f), Stuff::paint({1, 0.84, 0.24}, 0.06), place * Transform::at({0.46 * side, 0.5, 0.52}));
		// The pupil must stand out of the yellow ball to be seen; it does so by about 0.02.
		scene.put(Form::ball(0.085f), Stuff::paint(INK, 0.04), place * Transform::at({0.47 * side, 0.47, 0.62}));
		glint(scene, place, {0.43 * side, 0.54, 0.67}, 0.03);
	}
	mill(scene, place, horn);
	crust(scene, place);
	return shot(scene, {.width = 448, .height = 280, .wide = 4.15, .middle = {0.02, 0.02, 0}, .above = 4, .exposure = 1.15});
}

// Dimmer: the dark between two lamps, with a mouth for them.
Picture Life::dimmer() {
	const Color COAT(0.12, 0.1, 0.17), DUST(0.2, 0.18, 0.3);
	Diorama scene;
	const Transform place{turned(Vec3(0, 0.75, 0)), {0.72, 0.28, 0}};
	Felt body;
	body.egg({0, 0, 0}, {0.86, 0.84, 0.72}, COAT).egg({0, -0.5, -0.7}, {0.72, 0.72, 0.9}, COAT, {0, 0, 0}, 0.25);
	// A cloak of soft rags that thins out behind it.
	for (int i = 0; i < 9; ++i) {
		// The rags cover an arc of about 238 degrees, not a full circle. Width repeats after three
		// and length after four, so no two of the nine match in both.
		const double angle = 0.5 + 0.52 * i, out = 0.62 + 0.1 * (i % 3);
		const Vec3 from(0.5 * std::cos(angle), -0.5 + 0.45 * std::sin(angle), -1.0),
			to(out * std::cos(angle), -0.66 + out * std::sin(angle) * 0.9, -2.3 - 0.35 * (i % 4));
		body.limb(from, lerp(from, to, 0.5), 0.3, 0.2, COAT.lightened(0.02), 1, 0.15).limb(lerp(from, to, 0.5), to, 0.2, 0.03, DUST, 1,
			0.08);
	}
	for (double side : {-1.0, 1.0}) {  // feelers like a moth's
		const Vec3 root(0.3 * side, 0.72, 0.2), tip(0.72 * side, 1.5, 0.42);
		body.limb(root, tip, 0.05, 0.03, DUST, 1, 0.02);
		for (double at : {0.3, 0.5, 0.7, 0.9}) body.limb(lerp(root, tip, at), lerp(root, tip, at) + Vec3(0.2 * side, -0.02, 0.08), 0.035,
			0.02, DUST, 1, 0.01);
		body.limb({0.6 * side, -0.6, 0.1}, {0.95 * side, -0.72, 0.75}, 0.13, 0.08, COAT, 1, 0.08);  // hands that ask
		// The fingers start exactly where the arm ends, so that point has to change in both
		// places.
		for (double finger : {-0.1, 0.0, 0.1}) body.limb({0.95 * side, -0.72, 0.75}, {(0.98 + finger) * side, -0.66 + finger, 1.1}, 0.055,
			0.02, DUST, 1, 0.02);
	}
	body.put(scene, place);
	for (double side : {-1.0, 1.0}) {
		const Vec3 eye(0.33 * side, 0.24, 0.56);
		scene.put(Form::ball(0.21f), Stuff::neon({0.86, 0.92, 1}, 0.9), place * Transform::at(eye));
		// The shift of 0.03 isn't mirrored, so both eyes look the same way.
		scene.put(Form::ball(0.1f), Stuff::paint(INK, 0.3), place * Transform::at(eye + Vec3(0.03, -0.03, 0.14)));
		// Heavy lids: it hasn't seen a light for so long.
		scene.put(Form::make({-0.25, -0.06, -0.25}, {0.25, 0.25, 0.25},
			[](const Vec3& p) { return std::max(Distance::ball(p, 0.235f), -p.y); }), Stuff::felt(DUST),
			place * Transform{turned(Vec3(0.35, 0, -0.42 * side)), eye + Vec3(0, 0.035, 0)});
	}
	// A last lamp still burns in there.
	scene.put(Form::make({-0.3, -0.3, -0.12}, {0.3, 0.3, 0.12}, [](const Vec3& p) { return Distance::egg(p, {0.25f, 0.23f, 0.08f}); },
		0.8f), Stuff::neon({1, 0.42, 0.1}, 1.7), place * Transform::at({0, -0.26, 0.67}));
	// The bright core sits 0.04 further forward than the orange glow and is just as deep, or it
	// would be swallowed by it.
	scene.put(Form::make({-0.2, -0.2, -0.12}, {0.2, 0.2, 0.12}, [](const Vec3& p) { return Distance::egg(p, {0.12f, 0.09f, 0.08f}); },
		0.8f), Stuff::neon({1, 0.85, 0.5}, 3), place * Transform::at({0, -0.29, 0.71}));
	// Two extra lamps from behind draw an edge around the dark coat. They add to the three that
	// shot brings.
	scene.lamp_panel({-3, 4, -3}, {0, 0, 0}, 3, 3, {0.55, 0.66, 1}, 16);
	scene.lamp_panel({4, 3, -2}, {0, 0, 0}, 2, 3, {0.6, 0.7, 1}, 14);
	return shot(scene, {.width = 448, .height = 352, .wide = 4.5, .middle = {0.1, 0.42, 0}, .exposure = 1.15});
}
