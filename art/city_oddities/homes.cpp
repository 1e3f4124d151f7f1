/*
 * Draws eight unusual homes, each by filling the Plot it is given. Every one lays out the garden
 * first and then builds its house from solids, lamps and plants. Where a whole thing leans or
 * turns, its parts are shaped upright around their own origin and carried over by one shared
 * Transform, so moving that moves them together. Felt figures are modelled in larger units and
 * shrunk when they are put into the scene. Spots that look random come from sines and remainders
 * of the loop index, so a drawing repeats exactly.
 */
#include "oddities.h"

#include "art/paint/felt.h"
#include "art/paint/noise.h"

using namespace Hue;
using P = Plot;

namespace {

const P::Windows SMALL{.apart = 0.2, .storey = 0.28, .wide = 0.5, .tall = 0.46, .lit = 0.9};

// The front fence leaves a gap from x -0.06 to 0.1, and the front doors lie behind it, near x 0.
// Without flowers the strip behind the fence stays free for other things.
void garden(P& p, bool flowers = true) {
	p.ground(Skin::lawn);
	p.fence({-0.47, 0, 0.47}, {-0.06, 0, 0.47}), p.fence({0.1, 0, 0.47}, {0.47, 0, 0.47}), p.fence({0.47, 0, -0.47}, {0.47, 0, 0.47});
	if (flowers) p.flowers({-0.28, 0, 0.38}, 0.3, 0.08, 10, {RED, YELLOW, PINK, WHITE});
}

}  // namespace

void Oddities::visitors(P& p) {
	garden(p);
	// The roof starts at 0.3, exactly the height of the walls; change one and the other has to
	// follow.
	p.house({-0.02, 0, -0.04}, {0.58, 0.3, 0.5}, CREAM, SMALL), p.hip({-0.02, 0.3, -0.04}, {0.58, 0.24, 0.5}, TERRACOTTA, 0.05, 0.3);
	p.door(P::LEFT, {0.02, 0, 0.215}, TEAL);
	// It came down a little crooked.
	const Transform saucer(turned(Vec3(0.12, 0, -0.2)), {0, 0.66, -0.04});
	p.put(Form::make({-0.4, -0.1, -0.4}, {0.4, 0.1, 0.4}, [](const Vec3& q) { return Distance::egg(q, {0.38f, 0.075f, 0.38f}); }, 0.7f), Stuff::metal_of({0.78, 0.84, 0.9}, 0.24), saucer);
	// Taking the larger of the ball and -q.y keeps only its upper half. The cut edge sits at
	// 0.045, while the hull at that radius of 0.17 is still about 0.067 high, so the edge is sunk
	// and no gap shows.
	p.neon(Form::make({-0.2, 0, -0.2}, {0.2, 0.2, 0.2}, [](const Vec3& q) { return std::max(Distance::ball(q, 0.17f), -q.y); }), {0.5, 0.98, 0.56}, saucer * Transform::at({0, 0.045, 0}), 1);
	for (int i = 0; i < 12; ++i) p.neon(Form::ball(0.025f), i % 2 ? YELLOW : PINK, saucer * Transform::at({0.32 * std::cos(TAU * i / 12), 0.015, 0.32 * std::sin(TAU * i / 12)}), 2);
	// A rod takes plain points of the plot, so both ends are put through the saucer's transform by
	// hand. The legs spread from 0.18 to 0.27 and lean with the hull.
	for (int i = 0; i < 3; ++i) p.rod({saucer * Vec3(0.18 * std::cos(TAU * i / 3), -0.05, 0.18 * std::sin(TAU * i / 3)), saucer * Vec3(0.27 * std::cos(TAU * i / 3), -0.17, 0.27 * std::sin(TAU * i / 3))}, 0.012, Stuff::metal_of({0.7, 0.74, 0.8}, 0.3));
	Felt guest;
	guest.egg({0, 0.5, 0}, {0.42, 0.6, 0.4}, {0.45, 0.85, 0.4}).egg({0, 1.4, 0}, {0.7, 0.6, 0.6}, {0.45, 0.85, 0.4}).eyes({0.5, 0.1, 1}, 0.2).limb({0.3, 0.7, 0}, {0.8, 1.2, 0.2}, 0.12, 0.1, {0.45, 0.85, 0.4}).limb({-0.3, 0.7, 0}, {-0.6, 0.4, 0.2}, 0.12, 0.1, {0.45, 0.85, 0.4});
	// The scale applies to places as well as sizes: the head's middle, modelled 1.4 up, ends 0.105
	// above the lawn. The eighth of a turn faces the guest to the front corner.
	guest.put(p.scene(), {turned(Vec3(0, PI / 4, 0)) * 0.075f, {0.32, 0, 0.32}});
	p.tree({0.38, 0, -0.36}, 0.4);
}
void Oddities::old_boot(P& p) {
	garden(p);
	// Its toe points down the street.
	const Transform boot(turned(Vec3(0, -PI / 6, 0)), {-0.08, 0, -0.02});
	const Color LEATHER(0.72, 0.42, 0.22);
	p.put(Form::make({-0.26, 0, -0.24}, {0.5, 0.86, 0.24}, [](const Vec3& q) {
		// The shaft widens above 0.3, to a radius of 0.205 at a height of 0.7. The toe is a
		// separate egg, and the join blends the two over 0.14 so that the instep has no crease.
		const float shaft = Distance::can(q - Vec3(-0.02f, 0.44f, 0), 0.185f + 0.05f * std::max(0.0f, q.y - 0.3f), 0.36f, 0.05f), toe = Distance::egg(q - Vec3(0.2f, 0.13f, 0), {0.27f, 0.165f, 0.19f});
		// Cuts the leather flat at 0.03. The sole drawn next reaches from 0 to 0.07, so it covers
		// the cut.
		return std::max(Distance::join(shaft, toe, 0.14f), 0.03f - q.y);
	}, 0.8f), Stuff::paint(LEATHER, 0.45), boot, [](Stuff& stuff, const Vec3& q) {
		// The mottling comes first, and the darker toe cap and the band near the top then multiply
		// it, so the grain shows through them. q is in the boot's own axes, so the marks turn with
		// it.
		stuff.color = stuff.color * (1 + 0.3 * Noise::clouds(q * 6.0f, 3));
		if (q.x > 0.3f || std::abs(q.y - 0.74f) < 0.02f) stuff.color = stuff.color * 0.72;
	});
	p.put(Form::make({-0.26, 0, -0.22}, {0.5, 0.07, 0.22}, [](const Vec3& q) { return Distance::box(q - Vec3(0.12f, 0.035f, 0), {0.35f, 0.035f, 0.19f}, 0.03f); }), Stuff::paint({0.3, 0.2, 0.14}, 0.8), boot);
	// A roof where the leg went in, with a chimney.
	p.cone({-0.1, 0.79, -0.03}, 0.29, 0.01, 0.26, Stuff::paint(RED, 0.6), [](Stuff& stuff, const Vec3& q) { if (std::sin(q.y * 90) > 0.7f) stuff.color = stuff.color * 0.7; });
	p.chimney({0.02, 0.86, -0.1}, 0.2);
	for (int i = 0; i < 4; ++i) {
		// Each lace sits 0.09 higher and 0.012 further back than the last, up the slope of the
		// instep.
		const double y = 0.3 + 0.09 * i, x = 0.19 - 0.012 * i;
		p.put(Form::tube({{x, y, -0.07}, {x + 0.025, y + 0.03, 0}, {x, y + 0.06, 0.07}}, 0.013f), Stuff::paint(CREAM, 0.7), boot);
	}
	for (const auto& [turn, y] : {std::pair{1.05, 0.36}, {1.0, 0.62}, {-0.8, 0.5}}) {
		// Walks round the shaft's axis at x -0.02 by the angle turn, 0.2 out, and turns the
		// window's z outward by the same angle. For 1.05 that gives x about 0.08 and z about 0.17;
		// the negative angle lands on the far side.
		const Transform place = boot * Transform(turned(Vec3(0, PI / 2 - turn, 0)), Vec3(-0.02 + 0.2 * std::cos(turn), y, 0.2 * std::sin(turn)));
		p.on(place, {0, 0, 0.002}, {0.1, 0.11, 0.02}, Stuff::paint(CREAM, 0.6));
		p.neon(Form::box({0.036, 0.04, 0.004}), {0.5, 0.62, 0.74}, place * Transform::at({0, 0, 0.012}), 0.8, {1, 0.6, 0.2});
	}
	p.on(boot, {0.04, 0.13, 0.2}, {0.11, 0.18, 0.03}, Stuff::paint(GREEN, 0.5), 0.01);
	// She has so many.
	for (int i = 0; i < 7; ++i) {
		// Four stand in the front of the house and three in a second row. Number 4 would be at x
		// 0.32; taking off 0.2 brings it back to 0.12, at z 0.38.
		const Vec3 at(0.02 + 0.075 * i - (i > 3 ? 0.2 : 0), 0, (i > 3 ? 0.38 : 0.3) + 0.02 * (i % 2));
		p.cone(at, 0.022, 0.01, 0.05, Stuff::paint(std::array{RED, SKY, YELLOW, MINT}[i % 4], 0.7));
		p.ball(at + Vec3(0, 0.063, 0), 0.018, Stuff::paint({0.96, 0.76, 0.6}, 0.7));
	}
	p.tree({-0.38, 0, -0.34}, 0.4);
}
void Oddities::gnome_rule(P& p) {
	garden(p, false);
	p.house({-0.12, 0, -0.14}, {0.5, 0.26, 0.4}, {0.9, 0.94, 0.8}, SMALL);
	p.gable({-0.12, 0.26, -0.14}, {0.5, 0.24, 0.4}, P::ALONG_X, GREEN, {0.9, 0.94, 0.8}, 0.05), p.door(P::LEFT, {-0.02, 0, 0.065}, RED, 0.18);
	p.chimney({-0.26, 0.34, -0.2}, 0.2);
	// Shapes one gnome of size 1 with its feet at y 0; place scales, turns and moves all its
	// parts. The hat starts at 1.08 and runs to a point 0.85 higher, so a gnome is about 1.93
	// times its size tall: 0.58 for the large one, 0.16 for the small ones.
	auto gnome = [&](const Vec3& at, double size, const Color& hat, double turn) {
		const Transform place(turned(Vec3(0, turn, 0)) * float(size), at);
		p.put(Form::make({-0.5, 0, -0.5}, {0.5, 0.9, 0.5}, [](const Vec3& q) { return Distance::egg(q - Vec3(0, 0.4f, 0), {0.4f, 0.46f, 0.38f}); }), Stuff::paint(BLUE, 0.6), place);
		p.put(Form::ball(0.27f), Stuff::paint({0.98, 0.76, 0.6}, 0.6), place * Transform::at({0, 0.98, 0.04}));
		p.put(Form::make({-0.3, -0.5, -0.2}, {0.3, 0.2, 0.3}, [](const Vec3& q) { return Distance::egg(q - Vec3(0, -0.1f, 0.04f), {0.26f, 0.36f, 0.17f}); }), Stuff::felt(CHALK), place * Transform::at({0, 0.82, 0.17}));
		p.put(Form::ball(0.08f), Stuff::paint({1, 0.58, 0.46}, 0.4), place * Transform::at({0, 0.97, 0.32}));
		// A side that slopes by 0.4 makes this field grow about 1.077 times too fast. The factor
		// 0.92 brings it back to just under a true distance. The -q.y closes the brim from below.
		p.put(Form::make({-0.36, 0, -0.36}, {0.36, 0.9, 0.36}, [](const Vec3& q) { return std::max((std::sqrt(q.x * q.x + q.z * q.z) - 0.34f + q.y * 0.4f) * 0.92f, -q.y); }, 1, 0), Stuff::felt(hat), place * Transform::at({0, 1.08, 0}));
		for (double x : {-0.09, 0.09}) p.put(Form::ball(0.035f), Stuff::paint(BLACK, 0.1), place * Transform::at({x, 1.04, 0.28}));
	};
	gnome({0.24, 0, 0.16}, 0.3, RED, PI / 4);
	// Seven in the first row, four behind the fence line in the second, moved by 0.1 so they look
	// through the gaps: number 8 is at x -0.18. The sine turns each by up to 0.3 to either side of
	// the corner.
	for (int i = 0; i < 11; ++i) gnome({-0.4 + 0.12 * (i % 7) + (i > 6 ? 0.1 : 0), 0, i > 6 ? 0.4 : 0.26}, 0.085, std::array{RED, YELLOW, GREEN, ORANGE}[i % 4], PI / 4 + 0.3 * std::sin(i * 2.0));
	// These two sit on the roof, on the slope in front of the ridge, which runs along x at z
	// -0.14.
	for (double x : {-0.3, -0.1}) gnome({x, 0.42, -0.06}, 0.08, RED, 0.4);
	gnome({0.38, 0, -0.2}, 0.1, YELLOW, 0.8), gnome({0.38, 0, -0.06}, 0.1, TEAL, 0.8), p.tree({0.36, 0, -0.38}, 0.36);
}
void Oddities::shed_project(P& p) {
	garden(p);
	double y = 0;
	// He adds a storey whenever it rains.
	int i = 0;
	// i picks the lean, turn and width of a storey, and y is the height reached so far. Both must
	// move on once per colour, at the end of the loop.
	for (const Color& color : {WOOD.lightened(0.25), Color(0.5, 0.7, 0.62), WOOD.lightened(0.1), Color(0.86, 0.52, 0.4), WOOD.lightened(0.35), Color(0.94, 0.8, 0.46)}) {
		const double lean = 0.05 * std::sin(i * 2.1), turn = 0.12 * std::sin(i * 1.7), wide = 0.42 - 0.02 * i;
		// Lean, turn and tilt use sines of different speed, so they don't swing together. Each
		// storey leans on its own; the tilt is not passed up to the next.
		const Transform place(turned(Vec3(0, turn, 0.03 * std::sin(i * 3.0))), {lean - 0.06, y, -0.06 - lean});
		// A storey reaches from -0.005 to 0.255 and its ledge from 0.247 to 0.265, while the next
		// one starts 0.262 higher. These small overlaps hide the cracks that tilting would open.
		p.on(place, {0, 0.125, 0}, {wide, 0.26, wide}, Stuff::paint(color, 0.8), 0.004, Skin::boards);
		p.on(place, {0, 0.256, 0}, {wide + 0.05, 0.018, wide + 0.05}, Stuff::paint(SLATE, 0.8));
		for (P::Side side : {P::LEFT, P::RIGHT}) {
			const Transform face = place * P::wall(side, side == P::LEFT ? Vec3(0.06 * (i % 3 - 1), 0.13, wide / 2) : Vec3(wide / 2, 0.13, 0.05 * (i % 2)));
			// The lowest storey has its door here instead of a window. The continue leaves only
			// this wall, so y and i still move on below.
			if (i == 0 && side == P::LEFT) { p.on(face, {0, -0.02, 0.004}, {0.12, 0.2, 0.014}, Stuff::paint(GREEN, 0.6), 0.003, Skin::boards); continue; }
			p.on(face, {0, 0, 0.002}, {0.12, 0.1, 0.016}, Stuff::paint(CREAM, 0.7));
			p.neon(Form::box({0.045, 0.036, 0.004}), {0.5, 0.62, 0.74}, face * Transform::at({0, 0, 0.01}), 0.8, {1, 0.6, 0.2});
		}
		y += 0.262, ++i;
	}
	// After six storeys y is 1.572, and the gable rests there.
	p.gable({-0.06, y, -0.06}, {0.32, 0.16, 0.32}, P::ALONG_X, TERRACOTTA, WOOD, 0.05), p.flag({-0.06, y + 0.14, -0.06}, 0.2, RED);
	p.rod({{0.28, 0, 0.04}, {0.14, 0.9, 0.0}}, 0.01, Stuff::paint(YELLOW, 0.5));
	p.rod({{0.28, 0, -0.06}, {0.14, 0.9, -0.1}}, 0.01, Stuff::paint(YELLOW, 0.5));
	// The rails lean by 0.14 over a height of 0.9. Cut in fourteen, that is 0.01 back and 0.064 up
	// for each rung; the seventh is at x 0.21 and y 0.448, on the rails.
	for (int step = 1; step < 14; ++step) p.rod({{0.28 - 0.01 * step, 0.064 * step, 0.04 - 0.003 * step}, {0.28 - 0.01 * step, 0.064 * step, -0.06 - 0.003 * step}}, 0.006, Stuff::paint(YELLOW, 0.5));
	p.crate({0.34, 0, 0.28}, 0.1, 0.3), p.rod({{-0.36, 0.02, 0.16}, {-0.1, 0.02, 0.3}}, 0.016, Stuff::paint(WOOD.lightened(0.3), 0.8));
	p.rod({{-0.38, 0.02, 0.2}, {-0.12, 0.02, 0.34}}, 0.016, Stuff::paint(WOOD.lightened(0.2), 0.8)), p.barrel({0.38, 0, -0.32}, TEAL);
}
void Oddities::large_cat(P& p) {
	garden(p);
	p.house({-0.02, 0, -0.04}, {0.62, 0.3, 0.54}, {0.7, 0.86, 0.86}, SMALL), p.hip({-0.02, 0.3, -0.04}, {0.62, 0.18, 0.54}, BLUE, 0.05, 0.6);
	p.door(P::LEFT, {0.02, 0, 0.235}, YELLOW);
	const Color FUR(0.98, 0.64, 0.28), STRIPE(0.76, 0.38, 0.12), CREAMY(1, 0.92, 0.78);
	Felt cat;  // curled up, its chin on its tail
	// Modelled around its own floor in large units, then shrunk by 0.37 and set at a height of
	// 0.46. The roof reaches 0.48, so the body settles over its top instead of hovering.
	cat.egg({0, 0.42, -0.1}, {1.0, 0.5, 0.8}, FUR).egg({0.1, 0.5, -0.3}, {0.8, 0.5, 0.5}, FUR);
	for (double x : {-0.55, -0.2, 0.15, 0.5}) cat.patch({x, 0.85, -0.25}, {0.075, 0.3, 0.5}, STRIPE);
	cat.egg({0.42, 0.55, 0.62}, {0.46, 0.38, 0.38}, FUR, {0, 0.2, 0}, 0.1).limb({0.16, 0.8, 0.6}, {0.06, 1.06, 0.6}, 0.14, 0.05, FUR, 0.6).limb({0.66, 0.8, 0.6}, {0.8, 1.05, 0.58}, 0.14, 0.05, FUR, 0.6);
	cat.egg({0.46, 0.42, 0.94}, {0.2, 0.13, 0.14}, CREAMY).patch({0.42, 0.9, 0.75}, {0.06, 0.2, 0.2}, STRIPE);
	// The two lengths of tail share an end point and a thickness of 0.15 there, so the bend has no
	// step. The pale tip goes on its far end, under the chin.
	cat.limb({-0.85, 0.22, 0.1}, {-0.6, 0.2, 0.72}, 0.16, 0.15, FUR).limb({-0.6, 0.2, 0.72}, {0.05, 0.18, 0.95}, 0.15, 0.13, FUR).egg({0.12, 0.18, 0.98}, {0.18, 0.13, 0.14}, CREAMY);
	cat.limb({0.7, 0.14, 0.6}, {0.75, 0.12, 0.98}, 0.14, 0.13, FUR);
	cat.bead({0.46, 0.5, 1.08}, {0.05, 0.035, 0.03}, {0.95, 0.5, 0.5});
	// Beads this flat, 0.014 against 0.09 across, read as closed eyes.
	for (double side : {-0.16, 0.2}) cat.bead({0.42 + side, 0.62, 0.965}, {0.09, 0.014, 0.03}, {0.3, 0.14, 0.06});
	cat.put(p.scene(), {turned(Vec3(0, PI / 4, 0)) * 0.37f, {-0.04, 0.46, -0.06}});
	p.tree({0.4, 0, -0.36}, 0.38), p.bush({0.38, 0, 0.3}, 0.05);
}
void Oddities::teapot(P& p) {
	garden(p);
	const Color BLUE_CHINA(0.26, 0.46, 0.8);
	Stuff china = Stuff::paint({0.98, 0.98, 1}, 0.12);
	china.shine = 0.8f;
	const Transform pot(turned(Vec3(0, PI / 4, 0)), {-0.03, 0, -0.04});
	p.put(Form::make({-0.34, 0, -0.34}, {0.34, 0.62, 0.34}, [](const Vec3& q) { return Distance::cut(Distance::egg(q - Vec3(0, 0.3f, 0), {0.32f, 0.31f, 0.32f}), q.y - 0.012f); }), china, pot, [=](Stuff& stuff, const Vec3& q) {
		// The angle round the pot drives the wavy line below. Ten whole waves fit in a circle, so
		// the line also meets where atan2 jumps from PI to -PI.
		const float turn = std::atan2(q.z, q.x);
		if (std::abs(q.y - 0.5f) < 0.014f || q.y < 0.05f) stuff.color = BLUE_CHINA;
		else if (std::abs(q.y - 0.4f - 0.025f * std::sin(turn * 10)) < 0.012f) stuff.color = BLUE_CHINA.lightened(0.2);
	});
	// Spout and handle both begin inside the belly, so the round body hides their ends. They lie
	// on opposite sides along the pot's x, which its turn shows from the side.
	p.put(Form::tube({{0.24, 0.2, 0}, {0.36, 0.28, 0}, {0.4, 0.42, 0}, {0.47, 0.52, 0}}, 0.05f), china, pot);
	p.put(Form::tube({{-0.26, 0.44, 0}, {-0.42, 0.46, 0}, {-0.46, 0.3, 0}, {-0.38, 0.16, 0}, {-0.27, 0.15, 0}}, 0.034f), Stuff::paint(BLUE_CHINA, 0.15), pot);
	// The lid parts share the pot's axis and are round, so they can do without its transform. They
	// stack by height: 0.57 + 0.03 carries the dome, whose top at 0.7 carries the knob. If the pot
	// moves, these places must move too.
	p.can({-0.03, 0.57, -0.04}, 0.2, 0.03, Stuff::paint(BLUE_CHINA, 0.15)), p.dome({-0.03, 0.6, -0.04}, 0.18, 0.1, china);
	p.ball({-0.03, 0.73, -0.04}, 0.045, Stuff::paint(RED, 0.15));
	p.on(pot, {0, 0.1, 0.296}, {0.16, 0.2, 0.05}, Stuff::paint(BLUE_CHINA, 0.4), 0.02);
	// The leaf is narrower than the blue frame and its front is at 0.33 against 0.321, so the
	// frame shows round it.
	p.on(pot, {0, 0.1, 0.31}, {0.12, 0.18, 0.04}, Stuff::paint(RED, 0.4), 0.015);
	for (double turn : {-0.95, 0.95}) {
		const Transform side = pot * Transform(turned(Vec3(0, turn, 0)), {0, 0, 0});
		// A can stands along y; the quarter turn about x lays it flat against the wall, facing
		// outward. The turn in side has already carried it round the belly.
		p.put(Form::can(0.075f, 0.02f, 0.004f), Stuff::paint(BLUE_CHINA, 0.3), side * Transform(turned(Vec3(PI / 2, 0, 0)), {0, 0.3, 0.305}));
		p.neon(Form::can(0.055f, 0.006f), {0.5, 0.62, 0.74}, side * Transform(turned(Vec3(PI / 2, 0, 0)), {0, 0.3, 0.33}), 0.8, {1, 0.6, 0.2});
	}
	for (int i = 0; i < 4; ++i) p.ball(pot * Vec3(0.5 + 0.03 * i, 0.6 + 0.07 * i, 0.01 * i), 0.028 + 0.01 * i, Stuff::paint(CHALK, 0.9));
	for (const Vec3& at : {Vec3(-0.36, 0, 0.28), Vec3(0.36, 0, 0.24)}) {
		p.can(at, 0.07, 0.012, china), p.cone(at, 0.03, 0.05, 0.055, Stuff::paint(BLUE_CHINA, 0.15));
	}
	p.tree({0.36, 0, -0.38}, 0.36), p.tree({-0.42, 0, -0.3}, 0.3, P::BLOSSOM);
}
void Oddities::wrong_way_up(P& p) {
	garden(p);
	// It stands on its chimney and the ridge of its roof.
	const Color WALL(0.8, 0.74, 0.94);
	// Half a turn about z puts the house's own up toward the ground. Its floor is at 0.78; the
	// roof's ridge, 0.72 along its own y, comes down to about 0.06, and the chimney reaches the
	// lawn.
	const Transform over(turned(Vec3(0.05, 0, PI + 0.06)), {-0.02, 0.78, -0.04});
	// The cosine of the roof's slope, 0.669 here. The field of the slanted sides grows 1.495 times
	// too fast, and this factor makes it a true distance again.
	const float half = 0.27f, rise = 0.3f, care = half / std::sqrt(half * half + rise * rise);
	p.put(Form::make({-0.35, 0, -0.32}, {0.35, 0.34, 0.32}, [=](const Vec3& q) { return std::max({(q.y - rise + std::abs(q.z) * rise / half) * care, std::abs(q.x) - 0.34f, -q.y}); }, 1, 0), Stuff::paint(TERRACOTTA, 0.6), over * Transform::at({0, 0.42, 0}), [](Stuff& stuff, const Vec3& q) { if (std::sin(q.y * 110) > 0.75f) stuff.color = stuff.color * 0.74; });
	p.on(over, {0, 0.24, 0}, {0.58, 0.38, 0.48}, Stuff::paint(WALL, 0.75));
	p.on(over, {0, 0.03, 0}, {0.66, 0.05, 0.56}, Stuff::paint({0.56, 0.4, 0.28}, 0.9), 0.01);
	// The grass is nearer to zero than the earth slab above, so after the flip it lies on top.
	p.on(over, {0, 0.0, 0}, {0.66, 0.02, 0.56}, Stuff::felt({0.4, 0.62, 0.24}));
	// The flip also swaps the sides: the wall at the house's own -x is the one that faces +x in
	// the plot. Both walls lie at half the size of the body, 0.24 and 0.29.
	const Transform left = over * Transform(Basis(1.0f), {0, 0, 0.24}), right = over * Transform(turned(Vec3(0, -PI / 2, 0)), {-0.29, 0, 0});
	// The sill goes below the pane in the house's own axes, so it appears above the pane once all
	// is turned over.
	auto pane = [&](const Transform& wall, double x, double y) { p.on(wall, {x, y, 0.004}, {0.12, 0.13, 0.02}, Stuff::paint(CREAM, 0.6)), p.neon(Form::box({0.045, 0.05, 0.004}), {0.5, 0.62, 0.74}, wall * Transform::at({x, y, 0.015}), 0.8, {1, 0.6, 0.2}), p.on(wall, {x, y - 0.075, 0.012}, {0.14, 0.014, 0.03}, Stuff::paint(CREAM, 0.6)); };
	pane(left, -0.18, 0.25), pane(left, 0.18, 0.25), pane(right, -0.12, 0.25), pane(right, 0.12, 0.25);
	p.on(left, {0, 0.16, 0.006}, {0.11, 0.2, 0.018}, Stuff::paint(TEAL, 0.4));
	p.put(Form::ball(0.01f), Stuff::metal_of(GOLD), left * Transform::at({0.035, 0.16, 0.018}));
	p.on(over, {0.18, 0.72, 0.0}, {0.07, 0.16, 0.07}, Stuff::paint(BRICK, 0.8), 0.004, Skin::bricks);
	// They got used to the ladder.
	for (double x : {0.0, 0.09}) p.rod({{x, 0, 0.42}, {x, 0.6, 0.22}}, 0.008, Stuff::paint(WOOD, 0.7));
	// The rails come in by 0.2 over 0.6 of height, so 0.066 up means 0.022 in. Rung 8 is at y
	// 0.528 and z 0.244.
	for (int i = 1; i < 9; ++i) p.rod({{0, 0.066 * i, 0.42 - 0.022 * i}, {0.09, 0.066 * i, 0.42 - 0.022 * i}}, 0.006, Stuff::paint(WOOD, 0.7));
	for (const Vec3& at : {Vec3(-0.22, 0.79, 0.1), Vec3(0.18, 0.76, -0.12)}) p.bush(at, 0.04);
	p.tree({0.4, 0, -0.36}, 0.38), p.bush({0.36, 0, 0.28}, 0.05);
}
void Oddities::up_and_away(P& p) {
	garden(p);
	p.patch({-0.02, 0, -0.02}, 0.5, 0.44, Skin::earth, 0.006);  // where it stood
	// Everything that flies adds this lift, while the bare patch and garden stay on the ground.
	// The floor slab starts 0.035 lower and is as thick as that, so it ends where the walls begin.
	const Vec3 up(0, 0.24, 0);
	p.house(Vec3(-0.02, 0, -0.02) + up, {0.42, 0.24, 0.36}, YELLOW.lightened(0.2), {.apart = 0.2, .storey = 0.24, .wide = 0.5, .tall = 0.5, .lit = 1});
	p.gable(Vec3(-0.02, 0.24, -0.02) + up, {0.42, 0.18, 0.36}, P::ALONG_X, PINK, YELLOW.lightened(0.2), 0.04);
	p.door(P::LEFT, Vec3(0, 0, 0.165) + up, TEAL, 0.16), p.chimney(Vec3(0.1, 0.32, -0.02) + up, 0.14);
	p.box(Vec3(-0.02, -0.035, -0.02) + up, {0.46, 0.035, 0.4}, Stuff::paint({0.56, 0.4, 0.28}, 0.9), {}, 0.012);
	const Vec3 knot = Vec3(0.1, 0.48, -0.02) + up;
	// high runs from 0.978 down to -0.978 in equal steps and never touches 1, so the root stays
	// real. Turning by the golden angle, about 2.4 radians, keeps neighbours apart. part pulls
	// balloons inward by up to 0.3 in a cycle of five, which fills the bunch: for i 3 it is 0.775.
	for (int i = 0; i < 46; ++i) {
		// Evenly all over an egg.
		const double high = 1 - 2 * (i + 0.5) / 46, turn = i * 2.39996, out = std::sqrt(1 - high * high), part = 0.7 + 0.3 * ((i * 7) % 5) / 4.0;
		const Vec3 at = knot + Vec3(0.3 * out * std::cos(turn) * part - 0.06, 0.5 + 0.32 * high * part, 0.3 * out * std::sin(turn) * part);
		const Color color = std::array{RED, YELLOW, SKY, PINK, ORANGE, MINT, LILAC}[i % 7];
		Stuff rubber = Stuff::paint(color, 0.15);
		rubber.shine = 0.8f;
		p.egg(at, {0.068, 0.08, 0.068}, rubber);
		// A string for every third balloon, sixteen in all, is enough to suggest the rest. All
		// start at the knot over the chimney.
		if (i % 3 == 0) p.rod({knot, at}, 0.0025, Stuff::paint(CHALK, 0.8));
	}
	for (double side : {-0.2, 0.16}) p.rod({{side, 0.2, 0.16}, {side * 1.1, 0.1, 0.2}, {side * 1.4, 0.0, 0.28}}, 0.006, Stuff::paint(WOOD.lightened(0.3), 0.9));
	p.glow(knot + Vec3(0.3, 0.3, 0.35), WARM, 1.6), p.tree({0.38, 0, -0.38}, 0.34), p.bush({-0.38, 0, 0.1}, 0.05);
}
