/*
 * Draws the waterside shops, each on a planked quay and each marked by a large sign or shape of
 * its own. Every building function calls quay() first, then stacks its storeys and adds awnings,
 * boats and street furniture to the Plot it was given. The more intricate shapes, such as fish and
 * shell, are distance functions placed by a transform, with a second function colouring the
 * surface point by point. Trade::river_shop() returns the buildings grouped by level.
 */
#include "trade.h"

// Trade by the water: what swims is on the menu, what floats is for hire.
namespace {

using namespace Hue;
using P = Plot;

const P::Windows DISPLAY{.apart = 0.26, .storey = 0.3, .wide = 0.78, .tall = 0.6, .frame = CHALK, .lit = 1, .skin = Skin::boards, .glass = {0.3, 0.5, 0.62}},
	ROOMS{.apart = 0.15, .storey = 0.235, .wide = 0.6, .tall = 0.58, .frame = CHALK, .skin = Skin::boards};

void quay(P& p) {
	p.ground(Skin::planks);
	// Mooring posts take three corners; the one at the back, (-0.46, -0.46), stays bare.
	for (const Vec3& at : {Vec3(-0.46, 0, 0.46), Vec3(0.46, 0, 0.46), Vec3(0.46, 0, -0.46)}) p.can(at, 0.022, 0.07, Stuff::paint(WOOD.darkened(0.35), 0.8));
}
// Looks along the street, over whoever comes for it.
void fish(P& p, const Vec3& middle, double size, const Color& color) {
	// Scales, tilts and turns the fish by 45 degrees, then moves it to middle. Body and eye share
	// this transform; the glow further down is given in plot coordinates and does not grow with
	// size.
	const Transform place(turned(Vec3(0, PI / 4, 0.16)) * float(size), middle);
	Stuff scales = Stuff::paint(color, 0.3);
	scales.shine = 0.8f;
	p.put(Form::make({-0.62, -0.3, -0.16}, {0.5, 0.3, 0.16}, [](const Vec3& q) {
		// Body, tail and fin are three eggs blended together. They nearly fill the bounds above:
		// the fin tops out at 0.2 + 0.09 = 0.29 under a limit of 0.3, so larger parts need larger
		// bounds.
		const float body = Distance::egg(q, {0.42f, 0.22f, 0.13f}), tail = Distance::egg(q - Vec3(-0.46f, 0, 0), {0.12f, 0.22f, 0.04f}), fin = Distance::egg(q - Vec3(-0.02f, 0.2f, 0), {0.16f, 0.09f, 0.03f});
		return Distance::join(Distance::join(body, tail, 0.08f), fin, 0.05f);
	}, 0.7f), scales, place, [](Stuff& stuff, const Vec3& q) {
		// The belly is tested first and wins over the pattern. Scales stop at x = 0.18, which
		// leaves the head plain around the eye at 0.25.
		if (q.y < -0.04f) stuff.color = CHALK;
		else if (q.x < 0.18f && std::sin(q.x * 55) * std::sin(q.y * 55 + 1) > 0.35f) stuff.color = stuff.color.lightened(0.3);
	});
	p.put(Form::ball(0.045f), Stuff::paint(CHALK, 0.2), place * Transform::at({0.25, 0.06, 0.1}));
	// The pupil reaches z = 0.161 and the white only 0.145, so it shows in front. Only this side
	// of the fish has an eye.
	p.put(Form::ball(0.026f), Stuff::paint(BLACK, 0.1), place * Transform::at({0.26, 0.06, 0.135}));
	p.glow(middle + Vec3(0.2, 0.1, 0.2), color, 0.9);
}

void fish_bar(P& p) {
	quay(p);
	p.house({-0.08, 0, -0.08}, {0.64, 0.32, 0.6}, SKY, DISPLAY), p.gable({-0.08, 0.32, -0.08}, {0.64, 0.15, 0.6}, P::ALONG_X, CHALK, SKY, 0.03);
	p.awning(P::LEFT, {-0.08, 0.28, 0.22}, 0.62, BLUE, 0.13), p.door(P::RIGHT, {0.245, 0, -0.08}, RED, 0.2);
	fish(p, {-0.06, 0.7, -0.02}, 0.64, ORANGE);
	p.parasol({-0.3, 0, 0.41}, BLUE, 0.18), p.parasol({0.08, 0, 0.41}, BLUE, 0.18), p.barrel({0.4, 0, -0.3}, TEAL), p.barrel({0.42, 0, -0.2}, TEAL);
	p.crate({0.38, 0, 0.2}, 0.08, 0.4), p.lamp({0.42, 0, 0.36}, 0.27);
}
void boat_hire(P& p) {
	quay(p);
	p.house({-0.16, 0, -0.14}, {0.46, 0.3, 0.46}, YELLOW, DISPLAY), p.hip({-0.16, 0.3, -0.14}, {0.46, 0.22, 0.46}, TEAL, 0.08);
	p.awning(P::LEFT, {-0.16, 0.27, 0.09}, 0.44, RED, 0.1), p.flag({-0.16, 0.5, -0.14}, 0.26, RED), p.door(P::RIGHT, {0.075, 0, -0.14}, TEAL, 0.19);
	p.boat({0.28, 0.02, -0.3}, RED, 0.1), p.boat({0.3, 0.02, -0.12}, TEAL, 0.05), p.boat({0.3, 0.02, 0.06}, ORANGE, 0.12);
	p.boat({-0.1, 0.02, 0.36}, BLUE, 0.1, true), p.boat({0.24, 0.02, 0.36}, CHALK, -0.1, true);
	// Four oars lean towards the left wall at x = -0.39, spaced 0.05 apart.
	for (int i = 0; i < 4; ++i) p.rod({{-0.43, 0, -0.1 + 0.05 * i}, {-0.4, 0.26, -0.1 + 0.05 * i}}, 0.008, Stuff::paint(WOOD.lightened(0.2), 0.7));
	p.lamp({0.42, 0, 0.22}, 0.25);
}
void chowder_house(P& p) {
	quay(p);
	// The upper floor starts at 0.28 where the shop ends, and closes at 0.7, where the gable
	// begins.
	p.house({-0.08, 0, -0.1}, {0.68, 0.28, 0.62}, RED, DISPLAY), p.house({-0.08, 0.28, -0.1}, {0.68, 0.42, 0.62}, CHALK, ROOMS);
	p.gable({-0.08, 0.7, -0.1}, {0.68, 0.22, 0.62}, P::ALONG_Z, NAVY.lightened(0.12), CHALK, 0.05);
	p.balcony(P::LEFT, {-0.08, 0.29, 0.21}, 0.7, BLUE, 0.1);
	p.awning(P::RIGHT, {0.26, 0.27, -0.1}, 0.6, RED, 0.12), p.door(P::LEFT, {0.1, 0, 0.21}, YELLOW, 0.2);
	// An anchor on the gable.
	const Transform sign = P::wall(P::LEFT, {-0.08, 0.78, 0.235});
	Stuff gold = Stuff::metal_of(GOLD, 0.3);
	// Shank, stock and arms are drawn in the sign's own frame, with y up, so the whole anchor
	// moves with sign.
	p.put(Form::tube({{0, 0.07, 0}, {0, -0.08, 0}}, 0.013f), gold, sign);
	p.put(Form::tube({{-0.05, 0.045, 0}, {0.05, 0.045, 0}}, 0.011f), gold, sign);
	// The arms' lowest point, -0.09, lies just past the shank's end at -0.08; with tubes 0.013 in
	// radius the two merge.
	p.put(Form::tube({{-0.08, -0.02, 0}, {-0.05, -0.07, 0}, {0, -0.09, 0}, {0.05, -0.07, 0}, {0.08, -0.02, 0}}, 0.013f), gold, sign);
	p.glow({-0.08, 0.8, 0.34}, WARM, 0.7);
	for (double x : {-0.34, -0.12, 0.16}) p.parasol({x, 0, 0.4}, RED, 0.17);
	p.barrel({0.42, 0, -0.38}, WOOD), p.barrel({0.42, 0, -0.28}, WOOD), p.lamp({0.42, 0, 0.36}, 0.27), p.boat({0.41, 0.02, 0.1}, TEAL, PI / 2);
}
// Sells everything that the sea threw back.
void shell_shop(P& p) {
	quay(p);
	// Houses, parapet and shell follow this point, but awnings, door and boat spell out their own
	// positions. Moving it means moving those too.
	const Vec3 at(-0.06, 0, -0.06);
	p.house(at, {0.7, 0.28, 0.7}, TEAL, DISPLAY), p.house(at + Vec3(0, 0.28, 0), {0.66, 0.42, 0.66}, {0.84, 0.94, 0.92}, ROOMS);
	p.parapet(at + Vec3(0, 0.7, 0), {0.7, 0.05, 0.7}, TEAL, SAND);
	p.awning(P::LEFT, {-0.06, 0.28, 0.29}, 0.68, TEAL), p.awning(P::RIGHT, {0.29, 0.28, -0.06}, 0.68, TEAL);
	const Transform place(turned(Vec3(-0.3, PI / 4, 0)), at + Vec3(0.02, 0.75, 0.02));
	Stuff pearl = Stuff::paint({1, 0.76, 0.7}, 0.25);
	p.put(Form::make({-0.26, 0, -0.09}, {0.26, 0.36, 0.09}, [](const Vec3& q) {
		// The arguments of atan2 are swapped so that an angle of 0 points straight up the shell;
		// the 0.02 puts the hinge a little below the origin.
		const float turn = std::atan2(q.x, q.y + 0.02f), out = std::sqrt(q.x * q.x + q.y * q.y);
		// Ribs repeat every 30 degrees. Their height grows with the distance from the hinge, and
		// the same cosine scallops the rim between 0.294 and 0.326.
		const float rib = 0.014f * std::cos(turn * 12) * out / 0.3f, edge = 0.31f + 0.016f * std::cos(turn * 12);
		// Intersects rim, fan, thickness and a flat base. The fan term is negative while the angle
		// is under 0.75 / 0.7, about 61 degrees to either side.
		return std::max({out - edge, std::abs(turn) * out * 0.7f - 0.75f * out, std::abs(q.z) - 0.05f - rib - 0.06f * (0.3f - out) * out * 8, -q.y}) * 0.8f;
	}, 0.6f), pearl, place, [](Stuff& stuff, const Vec3& q) { stuff.color = lerp(stuff.color, CHALK, clamped(0.5 + 0.5 * std::cos(std::sqrt(q.x * q.x + q.y * q.y) * 60), 0, 1) * 0.6); });
	p.neon(Form::ball(0.04f), CHALK, Transform::at(at + Vec3(0.1, 0.8, 0.1)), 1.4), p.door(P::LEFT, {-0.06, 0, 0.295}, ORANGE, 0.2);
	p.boat({0.1, 0.02, 0.43}, ORANGE, 0), p.crate({-0.32, 0, 0.42}, 0.07), p.lamp({0.43, 0, 0.43}, 0.27), p.barrel({0.43, 0, -0.36}, BLUE);
	p.flag({-0.44, 0, 0.36}, 0.4, TEAL);
}
// A grand hotel with a light of its own.
void harbour_hotel(P& p) {
	quay(p);
	const P::Windows rooms{.apart = 0.13, .storey = 0.225, .wide = 0.6, .tall = 0.6, .frame = CHALK, .lit = 0.75};
	p.house({-0.02, 0, -0.04}, {0.84, 0.28, 0.8}, BLUE, DISPLAY), p.awning(P::LEFT, {-0.02, 0.27, 0.36}, 0.8, BLUE, 0.1);
	p.awning(P::RIGHT, {0.4, 0.27, -0.04}, 0.76, BLUE, 0.08);
	// Four storeys of 0.225 make up the 0.9, and the roof goes on at 0.28 + 0.9 = 1.18.
	p.house({-0.1, 0.28, -0.1}, {0.64, 0.9, 0.62}, {0.99, 0.9, 0.72}, rooms), p.hip({-0.1, 1.18, -0.1}, {0.64, 0.2, 0.62}, BLUE, 0.04, 0.45);
	// The lighthouse shaft ends at 0.28 + 1.12 = 1.4. Gallery, lamp and pointed roof follow at
	// fixed heights from there, so a taller shaft must take them along.
	p.tower({0.26, 0.28, 0.2}, 0.14, 1.12, CHALK, rooms);
	// The red bands are 0.146 in radius against the shaft's 0.14, or they would vanish inside it.
	for (double y : {0.56, 0.84, 1.12}) p.can({0.26, y, 0.2}, 0.146, 0.07, Stuff::paint(RED, 0.4));
	p.can({0.26, 1.4, 0.2}, 0.165, 0.03, Stuff::paint(BLUE, 0.4));
	p.neon(Form::can(0.09f, 0.06f, 0.01f), YELLOW, Transform::at({0.26, 1.49, 0.2}), 2.4);
	p.cone({0.26, 1.55, 0.2}, 0.13, 0.005, 0.13, Stuff::paint(RED, 0.4));
	// The step equals the storey height in rooms; change both together to keep balconies in line
	// with floors.
	for (int i = 0; i < 3; ++i) p.balcony(P::LEFT, {-0.16, 0.52 + 0.225 * i, 0.21}, 0.36, SKY, 0.06);
	p.letters(P::LEFT, "HOTEL", {-0.2, 1.2, 0.24}, 0.095, RED, 1.2), p.parasol({-0.3, 0.29, 0.3}, BLUE, 0.13);
	p.tree({0.34, 0.28, -0.32}, 0.2, P::TALL);
	p.boat({0.0, 0.02, 0.46}, RED, 0), p.lamp({0.46, 0, 0.46}, 0.26);
}
// Fish swim up its walls.
void aquarium(P& p) {
	quay(p);
	const P::Windows tanks{.apart = 0.2, .storey = 0.3, .wide = 0.9, .tall = 0.84, .frame = {0.86, 0.95, 0.98}, .lit = 1, .glass = {0.16, 0.62, 0.78}, .light = {0.2, 0.72, 0.95}};
	p.house({0, 0, -0.02}, {0.84, 0.26, 0.8}, CHALK, DISPLAY), p.parapet({0, 0.26, -0.02}, {0.86, 0.04, 0.82}, TEAL, SAND);
	p.tower({-0.04, 0.26, -0.06}, 0.31, 1.2, {0.3, 0.7, 0.82}, tanks);
	// Five rings for four storeys of 0.3: one at each joint and one at either end. The last closes
	// at 1.48, where the dome sits down.
	for (int i = 0; i <= 4; ++i) p.can({-0.04, 0.25 + 0.3 * i, -0.06}, 0.33, 0.03, Stuff::paint(CHALK, 0.4));
	// Angles run from 0.2 to 1.35, inside the quarter turn between the x and z axes, so the fish
	// stay on the two street sides. Their centres lie 0.02 outside the tower's radius of 0.31.
	for (const auto& [turn, y, color] : {std::tuple{0.2, 0.5, ORANGE}, {0.9, 0.8, YELLOW}, {1.35, 0.44, PINK}, {0.5, 1.1, RED}, {1.2, 1.2, ORANGE}}) {
		const Vec3 at(-0.04 + 0.33 * std::cos(turn), y, -0.06 + 0.33 * std::sin(turn));
		// Turns each fish so that its flat side follows the curve and its thin axis points away
		// from the tower.
		const Basis along = turned(Vec3(0, PI / 2 - turn, 0));
		// Body first, then a tail shifted back along the fish's own length. The radii are copied
		// into the shape under a new capture because C++17 does not let a lambda capture a
		// structured binding directly.
		for (const auto& [shift, radii] : {std::pair{Vec3(0, 0, 0), Vec3(0.05, 0.03, 0.015)}, {Vec3(-0.055, 0, 0), Vec3(0.02, 0.032, 0.01)}})
			p.put(Form::make(-radii, radii, [radii = radii](const Vec3& q) { return Distance::egg(q, radii); }, 0.8f, 0), Stuff::paint(color, 0.4), {along, at + along * shift});
	}
	// A wave breaks over the top.
	p.dome({-0.04, 1.48, -0.06}, 0.31, 0.14, Stuff::paint({0.3, 0.74, 0.86}, 0.15), [](Stuff& stuff, const Vec3& q) { if (q.y > 0.09f) stuff.color = CHALK; });
	fish(p, {-0.04, 1.78, -0.06}, 0.42, {0.4, 0.66, 0.86});
	p.awning(P::LEFT, {0, 0.25, 0.38}, 0.6, TEAL, 0.08), p.lamp({0.46, 0, 0.46}, 0.26), p.tree({0.35, 0.27, 0.3}, 0.17, P::TALL);
	p.tree({-0.36, 0.27, 0.32}, 0.17, P::TALL);
}

}  // namespace

// One inner list per level, lowest buildings first; each level here offers two.
Levels Trade::river_shop() { return {{{fish_bar, boat_hire}, {chowder_house, shell_shop}, {harbour_hotel, aquarium}}}; }
