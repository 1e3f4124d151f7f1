/*
 * Draws seven public buildings and offers them as sites, a name with the function that draws it.
 * Each function fills one plot from the ground up: ground, walls, roof, then the emblem of its
 * trade and what stands around. Heights are plain sums, so a part begins where the one under it
 * ends, and changing one height means moving all above it. Doors, clocks and lights stand a few
 * thousandths in front of their wall so that they are not swallowed by it. Large emblems are
 * turned by PI / 4 toward the front corner.
 */
#include "places.h"


// Each wears its trade where one sees it from the other end of the town.
namespace {

using namespace Hue;
using P = Plot;

const P::Windows ROOMS{.apart = 0.16, .storey = 0.25, .wide = 0.58, .tall = 0.6, .frame = CHALK, .lit = 0.85};

// The scale is applied before the wall's place, so the picture grows about its own middle and the
// middle stays where it is.
Transform sign(P::Side side, const Vec3& middle, double size) { return P::wall(side, middle) * Transform(Basis(float(size)), {0, 0, 0}); }

void school(P& p) {
	const Color wall(0.98, 0.74, 0.3);
	p.ground(Skin::lawn);
	p.patch({0.06, 0, 0.33}, 0.84, 0.3, Skin::tarmac, 0.006);
	p.house({-0.06, 0, -0.14}, {0.8, 0.46, 0.5}, wall, ROOMS);
	p.gable({-0.06, 0.46, -0.14}, {0.8, 0.2, 0.5}, P::ALONG_X, TERRACOTTA.darkened(0.1), wall, 0.04);
	// The entrance block's front is at z 0.17 and the main wall's at 0.11, so it stands out by
	// 0.06. It is also higher, 0.58 against 0.46, and its gable crosses the main roof.
	p.house({-0.06, 0, 0.04}, {0.26, 0.58, 0.26}, wall, {.apart = 0.26, .storey = 0.29, .wide = 0.5, .tall = 0.56, .frame = CHALK, .lit = 1});
	p.gable({-0.06, 0.58, 0.02}, {0.26, 0.14, 0.3}, P::ALONG_Z, TERRACOTTA.darkened(0.1), wall, 0.03);
	// The turret is 0.15 wide, so its faces are 0.075 from the middle; both clocks sit 0.005
	// outside them. Its top at 0.86 is where the pointed roof begins.
	p.box({-0.06, 0.66, -0.14}, {0.15, 0.2, 0.15}, Stuff::paint(CHALK, 0.6)), p.clock(P::LEFT, {-0.06, 0.8, -0.06}, 0.055);
	p.clock(P::RIGHT, {0.02, 0.8, -0.14}, 0.055), p.hip({-0.06, 0.86, -0.14}, {0.15, 0.18, 0.15}, TEAL, 0.03);
	p.door(P::LEFT, {-0.06, 0, 0.175}, RED, 0.2);
	// Hopscotch, a climbing frame, and the bus.
	for (int i = 0; i < 5; ++i) p.box({-0.28 + 0.055 * i, 0.006, 0.28 + (i % 2 ? 0.028 : 0)}, {0.045, 0.003, 0.045}, Stuff::paint(i % 2 ? PINK : CHALK, 0.8));
	p.car({0.24, 0, 0.38}, YELLOW, 0, true), p.flag({0.4, 0, 0.12}, 0.44, RED), p.tree({-0.4, 0, 0.42}, 0.3);
	p.fence({-0.47, 0, 0.475}, {0.0, 0, 0.475}), p.tree({0.42, 0, -0.34}, 0.36);
}
void library(P& p) {
	p.ground(Skin::paving);
	p.box({-0.04, 0, -0.08}, {0.82, 0.05, 0.74}, Stuff::paint(STONE, 0.8));
	// Walls, columns and door all stand on the plinth, 0.05 high. Walls and columns are both 0.42
	// tall, so the slab above lies on them at 0.47.
	p.house({-0.04, 0.05, -0.12}, {0.72, 0.42, 0.58}, {0.72, 0.52, 0.4}, ROOMS);
	p.box({-0.04, 0.47, -0.08}, {0.82, 0.045, 0.72}, Stuff::paint(CREAM, 0.6));
	p.columns(P::LEFT, {-0.04, 0.05, 0.25}, 0.68, 0.42, 6, CREAM), p.steps(P::LEFT, {-0.04, 0, 0.29}, 0.44, 3);
	p.door(P::LEFT, {-0.04, 0.05, 0.18}, GREEN, 0.24);
	// A book that somebody left open.
	const Transform open(turned(Vec3(0, PI / 4, 0)) * turned(Vec3(0.55, 0, 0)), {-0.04, 0.66, -0.1});
	for (double side : {-1.0, 1.0}) {
		// Each half tilts about the spine, in opposite directions, so both outer edges rise and
		// the book lies open in a shallow V.
		const Transform half = open * Transform(turned(Vec3(0, 0, 0.2 * side)), {0, 0, 0});
		// The cover goes under a slightly smaller block of pages, so it shows as a rim. The lines
		// of text are drawn where the sine is steep in value, and stop 0.03 before the edges to
		// leave a margin.
		p.on(half, {0.15 * side, -0.02, 0}, {0.32, 0.022, 0.42}, Stuff::paint(TEAL, 0.5)), p.on(half, {0.145 * side, 0.012, 0}, {0.28, 0.05, 0.38}, Stuff::paint({1, 0.96, 0.86}, 0.8), 0.012, [](Stuff& stuff, const Vec3& q) {
			if (std::abs(q.x) < 0.11f && std::abs(q.z) < 0.16f && std::abs(std::sin(q.z * 70)) > 0.75f) stuff.color = {0.5, 0.42, 0.36};
		});
	}
	p.on(open, {0.06, 0.04, 0.22}, {0.03, 0.008, 0.16}, Stuff::paint(RED, 0.5)), p.glow({0.24, 0.9, 0.24}, WARM, 1.6);
	for (double x : {-0.36, 0.28}) p.ball({x, 0.07, 0.4}, 0.045, Stuff::paint(STONE, 0.8)), p.can({x, 0, 0.4}, 0.035, 0.05, Stuff::paint(STONE, 0.8));
	p.lamp({0.45, 0, 0.45}, 0.28), p.tree({0.44, 0, -0.2}, 0.36), p.bench({0.1, 0, 0.45}, PI);
}
void water_tower(P& p) {
	p.ground(Skin::lawn);
	p.can({0, -0.003, 0}, 0.34, 0.012, Stuff::paint(WHITE), Skin::paving);
	for (int i = 0; i < 6; ++i) {
		const double turn = TAU * (i + 0.5) / 6;
		// Six legs, the first half a step round, lean inward from a radius of 0.27 to 0.2 at the
		// top.
		p.rod({{0.27 * std::cos(turn), 0, 0.27 * std::sin(turn)}, {0.2 * std::cos(turn), 0.84, 0.2 * std::sin(turn)}}, 0.018, Stuff::paint(CHALK, 0.4));
	}
	// The hoops shrink with height as the legs lean in: at 0.28 the radius is 0.239, where the
	// legs' middles are at 0.247. As the legs are 0.018 thick, they touch.
	for (double y : {0.28, 0.56}) p.put(Form::make({-0.3, -0.02, -0.3}, {0.3, 0.02, 0.3}, [y](const Vec3& q) { return Distance::ring(q, float(0.262 - 0.083 * y), 0.01f); }, 1, 0), Stuff::paint(CHALK, 0.4), Transform::at({0, y, 0}));
	p.can({0, 0, 0}, 0.05, 0.86, Stuff::paint(SKY, 0.4));
	// Heights here count from the middle of the tank, so the lower part is white and a stripe runs
	// just above the middle.
	const auto bands = [](Stuff& stuff, const Vec3& q) { if (q.y < -0.12f || std::abs(q.y - 0.1f) < 0.03f) stuff.color = CHALK; };
	p.egg({0, 1.08, 0}, {0.34, 0.3, 0.34}, Stuff::paint({0.25, 0.62, 0.86}, 0.25), bands);
	p.put(Form::make({-0.42, -0.02, -0.42}, {0.42, 0.02, 0.42}, [](const Vec3& q) { return Distance::ring(q, 0.37f, 0.014f); }, 1, 0), Stuff::paint(CHALK, 0.4), Transform::at({0, 1.0, 0}));
	// A drop on its belly, toward whoever looks.
	p.neon(P::plate({{0, 0.12}, {0.05, 0.03}, {0.068, -0.03}, {0.05, -0.075}, {0, -0.095}, {-0.05, -0.075}, {-0.068, -0.03}, {-0.05, 0.03}}, 0.05), CHALK, {turned(Vec3(0, PI / 4, 0)), {0.235, 1.07, 0.235}}, 0.8);
	// The tank ends at 1.38. The cap starts a little lower, at 1.36, so that its flat base is
	// buried in the curve, and the lamp sits on its tip.
	p.cone({0, 1.36, 0}, 0.06, 0.01, 0.09, Stuff::paint(RED, 0.4)), p.bulb({0, 1.47, 0}, 0.02, RED, 0.8);
	p.box({-0.3, 0, 0.32}, {0.16, 0.14, 0.14}, Stuff::paint(BRICK, 0.8), Skin::bricks);
	p.box({-0.3, 0.14, 0.32}, {0.2, 0.018, 0.18}, Stuff::paint(SLATE, 0.6)), p.tree({0.38, 0, -0.36}, 0.4), p.bush({0.4, 0, 0.3}, 0.06);
	p.lamp({0.16, 0, 0.45}, 0.27), p.can({0.36, 0, 0.08}, 0.02, 0.07, Stuff::paint(RED, 0.3));
}
void clinic(P& p) {
	p.ground(Skin::paving);
	p.house({-0.06, 0, -0.1}, {0.78, 0.5, 0.64}, CHALK, {.apart = 0.155, .storey = 0.25, .wide = 0.62, .tall = 0.56, .frame = MINT, .lit = 0.95});
	p.parapet({-0.06, 0.5, -0.1}, {0.8, 0.05, 0.66}, MINT.darkened(0.1), {0.8, 0.88, 0.82});
	// A heart with a plaster on it.
	std::vector<Vec2> heart;
	for (int i = 0; i < 28; ++i) {
		const double turn = TAU * i / 28, s = std::sin(turn);
		// The well-known heart curve. The scale makes it 0.2 wide to each side; the notch at turn
		// 0 is at (13 - 5 - 2 - 1) * 0.0125, about 0.06, and the point, half a turn on, at about
		// -0.21.
		heart.push_back(Vec2(16 * s * s * s, 13 * std::cos(turn) - 5 * std::cos(2 * turn) - 2 * std::cos(3 * turn) - std::cos(4 * turn)) * 0.0125f);
	}
	const Transform place(turned(Vec3(0, PI / 4, 0)), {-0.04, 0.8, -0.06});
	// The heart's middle is at 0.8, so its point is at about 0.59. The post ends at 0.64, inside
	// the heart, and seems to carry it.
	p.neon(P::plate(heart, 0.1), {0.98, 0.36, 0.42}, place, 0.7), p.box({-0.04, 0.52, -0.06}, {0.05, 0.12, 0.05}, Stuff::paint(SLATE, 0.5));
	p.on(place * Transform(turned(Vec3(0, 0, 0.6)), {0.02, 0.01, 0.06}), {0, 0, 0}, {0.2, 0.06, 0.014}, Stuff::paint({1, 0.84, 0.64}, 0.7), 0.006);
	// The pad has the same turn as the strip and lies 0.004 further out, so it shows on top of it.
	p.on(place * Transform(turned(Vec3(0, 0, 0.6)), {0.02, 0.01, 0.064}), {0, 0, 0}, {0.06, 0.058, 0.014}, Stuff::paint({0.94, 0.7, 0.5}, 0.7), 0.003);
	// The canopy's underside and the columns' height are both 0.2. It reaches back to z 0.21, just
	// into the wall at 0.22.
	p.box({-0.06, 0.2, 0.3}, {0.34, 0.03, 0.18}, Stuff::paint(MINT.darkened(0.15), 0.5)), p.columns(P::LEFT, {-0.06, 0, 0.37}, 0.28, 0.2, 2);
	p.door(P::LEFT, {-0.06, 0, 0.22}, TEAL, 0.19);
	// The blue lamp is placed apart from the car, so the two must be moved together.
	p.car({0.26, 0, 0.42}, CHALK, 0, true), p.bulb({0.3, 0.135, 0.42}, 0.014, BLUE, 0.4), p.tree({0.44, 0, -0.3}, 0.34);
	p.bush({-0.42, 0, 0.4}, 0.05), p.bush({-0.32, 0, 0.43}, 0.04, PINK), p.lamp({0.46, 0, 0.2}, 0.27);
}
void cinema(P& p) {
	const Color wall(0.6, 0.2, 0.3);
	p.ground(Skin::paving);
	p.box({-0.06, 0, -0.12}, {0.8, 0.56, 0.66}, Stuff::paint(wall, 0.6), [](Stuff& stuff, const Vec3& q) { if (q.y > 0.2f && q.y < 0.235f) stuff.color = GOLD; });
	p.parapet({-0.06, 0.56, -0.12}, {0.82, 0.045, 0.68}, GOLD, wall);
	// The front climbs in steps toward a star.
	for (int i = 0; i < 4; ++i) p.box({-0.06, 0.5, 0.2 + 0.008 * i}, {0.66 - 0.16 * i, 0.16 + 0.1 * i, 0.05}, Stuff::paint(i % 2 ? GOLD : CREAM, 0.5));
	std::vector<Vec2> star;
	// Even points are the tips, 0.15 out, and odd ones the notches, 0.065 out. Sine for x and
	// cosine for y put the first tip straight up.
	for (int i = 0; i < 10; ++i) star.push_back(Vec2(std::sin(TAU * i / 10), std::cos(TAU * i / 10)) * (i % 2 ? 0.065f : 0.15f));
	p.neon(P::plate(star, 0.05), {1, 0.82, 0.3}, sign(P::LEFT, {-0.06, 1.0, 0.25}, 1), 1.5);
	// Each tube of light goes round both walls we see, at the same height. Form::box takes half
	// sizes: 0.39 makes a tube of 0.78 on a wall of 0.8.
	for (const auto& [y, color] : {std::pair{0.29, PINK}, {0.37, Color(0.3, 0.8, 1)}, {0.45, PINK}}) {
		p.neon(Form::box({0.39, 0.008, 0.008}, 0.004f), color, Transform::at({-0.06, y, 0.215}), 1.8);
		p.neon(Form::box({0.008, 0.008, 0.31}, 0.004f), color, Transform::at({0.345, y, -0.12}), 1.8);
	}
	p.box({-0.06, 0.22, 0.3}, {0.72, 0.13, 0.2}, Stuff::paint(RED, 0.4));
	// The canopy's front is at z 0.4; the lit panel lies just before it and the letters before the
	// panel, so each covers what is behind.
	p.neon(Form::box({0.33, 0.045, 0.006}), {1, 0.92, 0.74}, Transform::at({-0.06, 0.285, 0.402}), 0.8);
	p.letters(P::LEFT, "TONIGHT", {-0.06, 0.26, 0.41}, 0.055, NAVY, 0);
	// Nine lamps 0.08 apart run from x -0.38 to 0.26, which centres them on the canopy at -0.06.
	for (int i = 0; i < 9; ++i) p.bulb({-0.38 + 0.08 * i, 0.225, 0.405}, 0.012, WARM, 0.16);
	for (double x : {-0.22, 0.1}) p.door(P::LEFT, {x, 0, 0.215}, GOLD.darkened(0.2), 0.19);
	p.window(P::LEFT, {-0.06, 0.03, 0.215}, 0.1, 0.13, GOLD), p.box({0.1, 0, 0.44}, {0.06, 0.12, 0.012}, Stuff::paint(NAVY, 0.4));
	p.patch({-0.06, 0, 0.42}, 0.12, 0.14, [](Stuff& stuff, const Vec3&) { stuff.color = RED; }, 0.006);
	p.lamp({0.45, 0, 0.45}, 0.27), p.tree({0.44, 0, 0.14}, 0.3), p.tree({0.44, 0, -0.36}, 0.34);
}
void depot(P& p) {
	p.ground(Skin::tarmac);
	p.box({-0.12, 0, -0.14}, {0.68, 0.34, 0.6}, Stuff::paint(ORANGE, 0.6), Skin::tin);
	// A slice of a cylinder whose axis lies 0.2 below the eaves. At the eaves it is 0.329 wide to
	// each side, a little more than the shed's 0.3, and its crown is 0.185 higher. The other terms
	// end it along x and cut it flat where it meets the walls at 0.34.
	p.put(Form::make({-0.38, 0, -0.33}, {0.38, 0.22, 0.33}, [](const Vec3& q) { return std::max({glm::length(Vec2(q.z, q.y + 0.2f)) - 0.385f, std::abs(q.x) - 0.36f, -q.y}); }, 1, 0), Stuff::paint(CREAM, 0.5), Transform::at({-0.12, 0.34, -0.14}), [](Stuff& stuff, const Vec3& q) { if (std::sin(q.x * 60) > 0.8f) stuff.color = stuff.color * 0.82; });
	// The middle gate is dark, as if open, and the glow just after falls in front of it.
	for (int i = 0; i < 3; ++i) p.box({-0.34 + 0.22 * i, 0.04, 0.165}, {0.17, 0.22, 0.012}, Stuff::paint(i == 1 ? IRON.darkened(0.5) : CHALK, 0.5), Skin::boards);
	p.glow({-0.12, 0.16, 0.26}, WARM, 1.6), p.box({-0.12, 0, 0.19}, {0.68, 0.045, 0.06}, Stuff::paint(YELLOW, 0.5), Skin::stripes(IRON, 0.05));
	p.car({-0.36, 0, 0.36}, RED, PI / 2, true), p.car({-0.1, 0, 0.38}, TEAL, PI / 2, true);
	int i = 0;
	// A container is 0.105 tall, so layers start at 0, 0.11 and 0.22. The green one rests at z
	// -0.18, midway between the two stacks, and so lies across both.
	for (const auto& [at, color] : {std::pair{Vec3(0.36, 0, -0.3), TEAL}, {Vec3(0.36, 0.11, -0.3), RED}, {Vec3(0.36, 0, -0.06), YELLOW}, {Vec3(0.36, 0.11, -0.06), BLUE}, {Vec3(0.36, 0.22, -0.18), GREEN}, {Vec3(0.36, 0, 0.18), PINK}})
		p.box(at, {0.13, 0.105, 0.225}, Stuff::paint(color, 0.5), Skin::tin, 0.004, 0.02 * (i++ % 3));
	// The crane that stacks them.
	for (double z : {-0.4, 0.34}) p.rod({{0.25, 0, z}, {0.25, 0.52, z}, {0.47, 0.52, z}, {0.47, 0, z}}, 0.014, Stuff::paint(YELLOW, 0.4));
	p.rod({{0.36, 0.53, -0.4}, {0.36, 0.53, 0.34}}, 0.018, Stuff::paint(YELLOW, 0.4));
	p.rod({{0.36, 0.53, 0.18}, {0.36, 0.3, 0.18}}, 0.004, Stuff::paint(IRON, 0.4));
	// Its top is at 0.22 + 0.08, exactly where the cable ends, and it hangs over the lone pink
	// container.
	p.box({0.36, 0.22, 0.18}, {0.1, 0.08, 0.16}, Stuff::paint(ORANGE, 0.5), Skin::tin);
	p.crate({0.12, 0, 0.36}, 0.09), p.crate({0.12, 0, 0.46}, 0.07, 0.3), p.crate({0.13, 0.09, 0.37}, 0.07, 0.2), p.lamp({0.46, 0, 0.46}, 0.27);
}
void pump_house(P& p) {
	p.ground(Skin::paving);
	p.house({-0.1, 0, -0.1}, {0.56, 0.42, 0.56}, BRICK, {.apart = 0.186, .storey = 0.42, .wide = 0.5, .tall = 0.64, .frame = CREAM, .lit = 1, .skin = Skin::bricks, .light = {1, 0.56, 0.16}});
	// The cornice ends at 0.45, where the roof starts. That roof reaches 0.65, and the lantern
	// starts at 0.63 so that its foot is sunk in the slope.
	p.box({-0.1, 0.42, -0.1}, {0.6, 0.03, 0.6}, Stuff::paint(CREAM, 0.6)), p.hip({-0.1, 0.45, -0.1}, {0.56, 0.2, 0.56}, TEAL, 0.04, 0.25);
	p.box({-0.1, 0.63, -0.1}, {0.2, 0.08, 0.2}, Stuff::paint(CREAM, 0.6)), p.hip({-0.1, 0.71, -0.1}, {0.2, 0.1, 0.2}, TEAL, 0.03);
	// Great pipes bring the river back where it belongs.
	const Stuff blue = Stuff::paint({0.2, 0.56, 0.84}, 0.25);
	for (double z : {-0.24, 0.04}) {
		// Each pipe begins at x 0.14, inside the wall that ends at 0.18, and bends down into the
		// ground, so neither end is seen.
		p.rod({{0.14, 0.16, z}, {0.34, 0.16, z}, {0.38, 0.12, z}, {0.38, 0.0, z}}, 0.055, blue);
		// A can's axis is upright; the quarter turn about z lays it along the pipe. At 0.072 it
		// stands out round the pipe's 0.055 as a collar.
		for (double x : {0.22, 0.32}) p.put(Form::can(0.072f, 0.012f, 0.003f), Stuff::paint(CHALK, 0.4), {turned(Vec3(0, 0, PI / 2)), {x, 0.16, z}});
		// A hand wheel: the smaller of |x| and |z| gives two crossed bars, the max terms cut them
		// to the wheel's radius and thickness, and min adds the ring. It sits on the stem drawn
		// next, whose foot is hidden in the pipe.
		p.put(Form::make({-0.06, -0.01, -0.06}, {0.06, 0.01, 0.06}, [](const Vec3& q) { return std::min(Distance::ring(q, 0.045f, 0.008f), std::max(std::min(std::abs(q.x), std::abs(q.z)) - 0.005f, std::max(glm::length(Vec2(q.x, q.z)) - 0.045f, std::abs(q.y) - 0.005f))); }, 1, 0), Stuff::paint(RED, 0.3), Transform::at({0.27, 0.27, z}));
		p.can({0.27, 0.2, z}, 0.009, 0.07, Stuff::paint(IRON, 0.4));
	}
	p.patch({0.24, 0, 0.35}, 0.42, 0.2, Skin::water, 0.012), p.rod({{0.05, 0.1, 0.2}, {0.14, 0.1, 0.28}, {0.14, 0.05, 0.31}}, 0.045, blue);
	// The water reaches from z 0.25 to 0.45, and these two kerbs cover its edges. The spout above
	// ends at z 0.31, over the basin.
	for (double z : {0.245, 0.455}) p.box({0.24, 0, z}, {0.46, 0.035, 0.03}, Stuff::paint(STONE, 0.8));
	p.box({0.02, 0, 0.35}, {0.03, 0.035, 0.22}, Stuff::paint(STONE, 0.8)), p.door(P::LEFT, {-0.24, 0, 0.185}, GREEN, 0.22);
	p.lamp({-0.06, 0, 0.42}, 0.28), p.barrel({-0.38, 0, 0.3}, ORANGE), p.bush({-0.38, 0, 0.43}, 0.05);
}

}  // namespace

std::vector<Site> Places::civics() {
	return {{"civic_school", school}, {"civic_library", library}, {"civic_water_tower", water_tower}, {"civic_clinic", clinic}, {"civic_cinema", cinema}, {"civic_depot", depot}, {"civic_pump_house", pump_house}};
}
