/*
 * Builds the cake in its nine states and the other things around it, and packs them into an atlas.
 * The helpers each fill a scene of their own and return its picture. Standing things go through
 * Lawn::shot, while the cloth goes through Lawn::ground so that it fits the cells of the lawn.
 */
#include "picnic.h"

#include "art/paint/felt.h"
#include "art/paint/noise.h"
#include "art/paint/picnic.h"
#include "engine/base/random.h"

namespace {

const Color SPONGE(0.95, 0.7, 0.36), RED(0.86, 0.1, 0.18);

// What is left on the plate, and what is left of the rest.
Picture cake(int slices) {
	constexpr int OF = 8;
	// Four crumbs for every slice gone: none beside the whole cake, 32 on the empty plate.
	const int crumbs = 4 * (OF - slices);
	Diorama scene;
	if (slices > 0) Picnic::cake(scene, {0, 0, 0}, TAU * slices / OF);
	else scene.put(Form::can(1.55, 0.05, 0.04), Stuff::paint({0.98, 0.98, 1}, 0.08), Transform::at({0, 0.05, 0}));
	// The same seed for every state, so the 12 crumbs beside five slices are the first 12 of the
	// 16 beside four. Crumbs already there stay put as the cake shrinks.
	Random random(4);
	for (int i = 0; i < crumbs; ++i) {
		// Angles between 0 and PI give a positive z, the half of the plate nearer to the eye.
		double angle = random.real(0.1, PI - 0.1), far = random.real(0.5, 1.3), size = random.real(0.04, 0.11);
		scene.put(Form::box(Vec3(size), float(size * 0.5)), Stuff::paint(i % 4 ? SPONGE : Color(1, 0.62, 0.74), 0.85),
			{turned(Vec3(random.real(0, 3), random.real(0, 3), 0)), {far * std::cos(angle), 0.1 + size, far * std::sin(angle)}});
	}
	// Its point lies 62 % of the way down.
	const double TALL = 3.7;
	// To bring the origin from 50 to 62 % of the height, the camera aims above it. Looking down
	// shortens uprights by the cosine, hence 0.12 * 3.7 / 0.77, about 0.58.
	return Lawn::shot(scene, 1.75, {0, 0.12 * TALL / std::cos(radians(Lawn::HEIGHT)), 0}, TALL);
}

void wicker(Stuff& stuff, const Vec3& p) {
	// Picks the coordinate that runs along the wall: z on the short sides, x on the long ones.
	float across = std::abs(p.x) > std::abs(p.z) * 1.45f ? p.z : p.x;
	int row = int(std::floor(p.y * 9 + 50)), column = int(std::floor(across * 5 + 50));
	// Falls to 0 at the borders of a strand and reaches 1 in its middle, which darkens the gaps.
	// It uses the same 9, 5 and 50 as row and column, so shade and chessboard agree.
	float bulge = std::abs(std::sin((p.y * 9 + 50) * float(PI))) * std::abs(std::sin((across * 5 + 50) * float(PI)));
	stuff.color = lerp(Color(0.5, 0.28, 0.12), (row + column) & 1 ? Color(0.96, 0.72, 0.4) : Color(0.85, 0.58, 0.3), std::sqrt(bulge));
}

Picture hamper() {
	Diorama scene;
	auto basket = Form::make({-1.4, 0, -1}, {1.4, 1.2, 1}, [](const Vec3& p) {
		float flare = 1 + p.y * 0.12f;
		float out = Distance::box(p - Vec3(0, 0.55f, 0), Vec3(1.08f * flare, 0.55f, 0.72f * flare), 0.16f);
		// The hollow spans y = 0.2 to 1.6. It leaves a floor and passes the rim at 1.1, so the
		// basket is open above.
		return Distance::cut(out, Distance::box(p - Vec3(0, 0.9f, 0), {1.02f, 0.7f, 0.66f}, 0.1f));
	}, 0.8f);
	scene.put(basket, Stuff::paint({0.8, 0.5, 0.24}, 0.6), {}, wicker);
	auto lid = Form::make({-1.3, -0.1, -0.85}, {1.3, 0.12, 0.85}, [](const Vec3& p) { return Distance::box(p, {1.2f, 0.07f, 0.78f}, 0.06f); });
	scene.put(lid, Stuff::paint({0.8, 0.5, 0.24}, 0.6), {turned(Vec3(-1.75, 0, 0)), {0, 1.79, -0.83}}, [](Stuff& stuff, const Vec3& p) {
		// The lid is modelled lying down, so its z serves as the height. The 9 is larger than x
		// can be here, which makes wicker take x as the way across.
		wicker(stuff, {p.x, p.z, 9});
	});
	auto napkin = Form::make({-1.2, -0.7, -0.95}, {1.2, 0.3, 0.95}, [](const Vec3& p) {
		float fold = 0.07f * std::sin(p.x * 5 + p.z * 3) + 0.05f * std::sin(p.z * 7 - p.x * 2);
		return Distance::box(p - Vec3(0, fold, 0), {1.05f, 0.06f, 0.68f}, 0.05f);
	}, 0.7f);
	scene.put(napkin, Stuff::paint(WHITE, 0.85), Transform::at({0, 0.95, 0.03}), Picnic::gingham);
	scene.put(Form::tube({{-0.75, 0.9, 0}, {-0.95, 2.1, -0.25}}, 0.24f), Stuff::paint({0.86, 0.55, 0.22}, 0.6), {}, [](Stuff& stuff, const Vec3& p) {
		if (floor_mod(p.y * 3.2 + p.x * 1.5, 1.0) < 0.22) stuff.color = {0.98, 0.84, 0.58};
	});
	Picnic::mustard(scene, {turned(Vec3(0, 0, -0.25)) * 0.62f, {0.75, 0.95, -0.1}});
	// The gift: a box with a bow.
	scene.put(Form::box({0.36, 0.3, 0.3}, 0.04f), Stuff::paint({0.1, 0.62, 0.68}, 0.3), {turned(Vec3(0, 0.3, 0)), {-0.05, 1.28, 0.1}}, [](Stuff& stuff, const Vec3& p) {
		if (std::abs(p.x) < 0.07f || std::abs(p.z) < 0.07f) stuff.color = {1, 0.8, 0.25};
	});
	for (double side : {-1.0, 1.0})
		scene.put(Form::tube({{-0.05, 1.6, 0.1}, {-0.05 + 0.28 * side, 1.82, 0.12}, {-0.05 + 0.3 * side, 1.62, 0.16}}, 0.06f, true), Stuff::paint({1, 0.8, 0.25}, 0.3));
	scene.put(Form::tube({{-0.25, 0.72, 0.83}, {-0.2, 0.5, 0.88}, {0.2, 0.5, 0.88}, {0.25, 0.72, 0.83}}, 0.07f), Stuff::paint({0.45, 0.2, 0.1}, 0.4));
	return Lawn::shot(scene, 1.3, {0, 1.2, -0.1}, 3.4);
}

// What is left of a bug.
Picture splat() {
	Diorama scene;
	Stuff goo = Stuff::paint({0.52, 0.74, 0.12}, 0.1);
	goo.shine = 1;
	auto pool = Form::make({-1.6, -0.2, -1.6}, {1.6, 0.25, 1.6}, [](const Vec3& p) {
		// Whole multiples again close the outline. It stays within 1.21, so the middles of the
		// drops, from 1.25 on, lie outside the pool.
		float angle = std::atan2(p.z, p.x), out = 0.85f + 0.22f * std::sin(angle * 7) + 0.14f * std::sin(angle * 4 + 2);
		return Distance::egg(p / Vec3(out, 1, out), {1, 0.14f, 1});
	}, 0.4f);
	scene.put(pool, goo);
	Random random(8);
	for (int i = 0; i < 9; ++i) {
		// Drops are 0.7 radians apart and stray by 0.2 at most, so they keep their order around
		// the pool.
		double angle = TAU * i / 9 + random.real(-0.2, 0.2), far = random.real(1.25, 1.6), size = random.real(0.07, 0.17);
		scene.put(Form::ball(float(size)), goo, Transform::at({far * std::cos(angle), 0, far * std::sin(angle)}));
	}
	return Lawn::shot(scene, 0.8, {0, 0, 0}, 3.6);
}

// Spread out under the cake, not quite flat.
Picture cloth() {
	Diorama scene;
	const Vec2 CELLS(3, 1.1);
	const Vec3 END = Lawn::on_ground(CELLS);
	auto sheet = Form::make({0, -0.1, 0}, {END.x, 0.12, END.z}, [=](const Vec3& p) {
		float fold = 0.03f * std::sin(p.x * 5 + p.z * 2) + 0.025f * std::sin(p.z * 6 - p.x * 3);
		float hem = 0.03f + 0.02f * std::sin((p.x + p.z) * 9);
		// The wave shifts the whole sheet up and down, and `hem` shortens it by 0.01 to 0.05 at
		// the edges to make them uneven.
		return Distance::box(p - Vec3(END.x / 2, fold, END.z / 2), {END.x / 2 - hem, 0.02f, END.z / 2 - hem}, 0.02f);
	}, 0.7f);
	scene.put(sheet, Stuff::paint(WHITE, 0.85), {}, [](Stuff& stuff, const Vec3& p) { Picnic::gingham(stuff, p * 1.7f); });
	return Lawn::ground(scene, CELLS, Lawn::CELL, 48);
}

// The player's own, from the bottom of the screen. Its pad lies 36 % of the way down.
Picture thumb() {
	Diorama scene;
	// Bound to the camera: now 38 degrees, which raises the nail's side to 52, 12 above the line
	// of sight. The 12 stays if HEIGHT changes.
	const Transform flat(turned(Vec3(radians(78 - Lawn::HEIGHT), 0, 0)), {0, 0, 0});
	const Color SKIN(0.97, 0.7, 0.52);
	Felt hand;
	hand.egg({0, 0.1, 0}, {0.78, 0.6, 0.95}, SKIN).limb({0, 0.12, 0.4}, {0, 0.45, 1.4}, 0.68, 0.64, SKIN, 1, 0.3);
	hand.patch({0, 0.75, 1.02}, {0.4, 0.3, 0.025}, SKIN.darkened(0.25)).patch({0, 0.8, 1.16}, {0.34, 0.3, 0.02}, SKIN.darkened(0.25));
	hand.put(scene, flat);
	Stuff nail = Stuff::paint({1, 0.84, 0.78}, 0.12);
	nail.shine = 1;
	auto plate = Form::make({-0.6, -0.2, -0.65}, {0.6, 0.25, 0.65}, [](const Vec3& p) { return Distance::egg(p, {0.5f, 0.16f, 0.56f}); });
	scene.put(plate, nail, flat * Transform(turned(Vec3(-0.28, 0, 0)), {0, 0.6, -0.24}), [](Stuff& stuff, const Vec3& p) {
		// The pale tip of the nail, with a curved border: z = -0.36 in the middle and -0.28 at x =
		// 0.4.
		if (p.z < -0.36f + p.x * p.x * 0.5f) stuff.color = {1, 0.98, 0.95};
	});
	auto cuff = Form::make({-1, -1, -1}, {1, 1, 1}, [](const Vec3& p) { return Distance::can(p, 0.86f, 0.34f, 0.16f); });
	scene.put(cuff, Stuff::felt({0.1, 0.4, 0.62}), flat * Transform(turned(Vec3(1.7, 0, 0)), {0, 0.5, 1.78}));
	return Lawn::shot(scene, 2, flat * Vec3(0, 0.3, 0.48), 3.4);
}

}  // namespace

Painted Lawn::things() {
	// The number in a cake's name is the count of slices left.
	return atlas_of({
		{"cake_0", cake(0)},
		{"cake_1", cake(1)},
		{"cake_2", cake(2)},
		{"cake_3", cake(3)},
		{"cake_4", cake(4)},
		{"cake_5", cake(5)},
		{"cake_6", cake(6)},
		{"cake_7", cake(7)},
		{"cake_8", cake(8)},
		{"splat", splat()},
		{"cloth", cloth()},
		{"hamper", hamper()},
		{"thumb", thumb()},
	});
}
