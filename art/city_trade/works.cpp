/*
 * Builds small scenes of industrial works on a Plot, out of boxes, cans, cones, rods and shapes
 * given as distance functions. A builder lays the ground, then sets bodies, a chimney and props in
 * plot coordinates, where y is up and a house, box or can is placed by the middle of its base.
 * Roofs and pipes repeat the sizes of the walls and tanks beneath them as plain numbers, so moving
 * one part means moving what rests on it. Trade::works hands the builders out by level, and the
 * level a builder passes to smoke_stack is that of its group.
 */
#include "trade.h"

// Where things are made. The smoke of the game rises from a place of its own at each level, and a chimney ends there.
namespace {

using namespace Hue;
using P = Plot;

const Color SOOT(0.46, 0.44, 0.48);
// Designated initialisers must keep the order in which the fields are declared; fields left out
// keep their defaults.
const P::Windows HALL{.apart = 0.17, .storey = 0.22, .wide = 0.6, .tall = 0.46, .frame = CREAM, .lit = 0.85, .skin = Skin::bricks, .glass = {0.42, 0.58, 0.66}, .light = {1, 0.56, 0.16}};

void smoke_stack(P& p, int level, const Color& color, bool rings = true) {
	// The foot is the same for every level, so bodies are laid out around it. The saw mill's box
	// spans x -0.41 to 0.21 and z -0.4 to 0.16, so its stack comes out through the roof.
	const Vec3 foot(0.1, 0, -0.19);
	// Level 1 gives 38 / 58.8 = 0.646, level 2 gives 0.884 and level 3 gives 1.122. Change this
	// only together with the height at which the smoke starts.
	const double high = (26 + 14 * level - 2) / 58.8;
	p.cone(foot, 0.055 + 0.008 * level, 0.045, high, Stuff::paint(color, 0.8), [=](Stuff& stuff, const Vec3& q) {
		// Two pale bands, 0.05 high, centred 0.05 and 0.15 below the top: at level 2 they lie
		// around 0.834 and 0.734. The height q.y counts from the cone's foot. Without rings the
		// whole stack gets bricks instead.
		if (rings && (std::abs(q.y - high + 0.05) < 0.025 || std::abs(q.y - high + 0.15) < 0.025)) stuff.color = CHALK;
		else if (!rings) Skin::bricks(stuff, q);
	});
	// The cap starts 0.02 below the top and is 0.025 high, so it overlaps the cone and stands
	// 0.005 above it.
	p.can(foot + Vec3(0, high - 0.02, 0), 0.052, 0.025, Stuff::paint(SOOT, 0.8));
}
// Glass toward the cold side of every ridge.
void saw_teeth(P& p, const Vec3& at, const Vec3& size, int count, const Color& color) {
	// The depth is shared evenly among the teeth. The factory's 0.72 over 3 gives 0.24 each, with
	// middles at z -0.28, -0.04 and 0.2.
	const double wide = size.z / count;
	for (int i = 0; i < count; ++i) {
		const double z = at.z - size.z / 2 + wide * (i + 0.5);
		const float x = size.x / 2, half = float(wide / 2), rise = size.y;
		Stuff stuff = Stuff::paint(color, 0.6);
		p.put(Form::make({-x, 0, -half}, {x, rise, half}, [=](const Vec3& q) {
			// The roof climbs from nothing at -half to the full rise at +half, which leaves the
			// upright face on the +z side for the glass. Dividing by the root turns the height
			// above the slope into a true distance; for the factory the slope is 0.17 / 0.24 =
			// 0.71 and the divisor 1.22.
			const float slope = rise / (half * 2);
			return std::max({(q.y - (q.z + half) * slope) / std::sqrt(1 + slope * slope), std::abs(q.x) - x, q.z - half, -q.y});
		}, 1, 0), stuff, Transform::at({at.x, at.y, z}), [](Stuff& skin, const Vec3& q) { Skin::tin(skin, q); });
		// Five panes a fifth of the width apart and 0.15 of it wide, so a quarter of each step
		// stays wall. They are set 0.006 behind the tooth's upright face.
		for (int k = 0; k < 5; ++k) p.window(P::LEFT, {at.x - size.x * 0.4 + size.x * 0.2 * k, at.y + 0.02, z + half - 0.006}, size.x * 0.15, rise - 0.045, CREAM, true, {1, 0.56, 0.16});
	}
}
void silo(P& p, const Vec3& at, double radius, double high, const Color& color) {
	// The sine crosses zero every PI / 40 = 0.079 of height, and the limit of 0.14 makes a darker
	// hoop about 0.007 high at each crossing.
	p.can(at, radius, high, Stuff::paint(color, 0.4), [](Stuff& stuff, const Vec3& q) { if (std::abs(std::sin(q.y * 40)) < 0.14f) stuff.color = stuff.color * 0.8; });
	p.dome(at + Vec3(0, high, 0), radius, radius * 0.6, Stuff::paint(color.darkened(0.12), 0.4));
}
void logs(P& p, const Vec3& at, int rows) {
	// A row holds one log fewer than the one below: three rows give 4 + 3 + 2 = 9 logs, one row
	// gives 2.
	for (int row = 0; row < rows; ++row)
		for (int i = 0; i < rows + 1 - row; ++i) {
			// Logs lie 0.06 apart, twice their radius, so they touch. The next row shifts by half
			// a step and rises 0.052, about 0.06 times the sine of 60 degrees, which lets it rest
			// in the hollows. The pile grows toward +z from the given point, which is not its
			// middle.
			const Vec3 log = at + Vec3(0, 0.03 + 0.052 * row, 0.06 * i + 0.03 * row);
			p.rod({log - Vec3(0.12, 0, 0), log + Vec3(0.12, 0, 0)}, 0.03, Stuff::paint(Color(0.74, 0.52, 0.32).lightened(0.08 * ((i + row) % 3)), 0.9));
		}
}

void saw_mill(P& p) {
	p.ground(Skin::earth);
	p.box({-0.1, 0, -0.12}, {0.62, 0.26, 0.56}, Stuff::paint(RED.lightened(0.1), 0.8), Skin::boards);
	p.gable({-0.1, 0.26, -0.12}, {0.62, 0.19, 0.56}, P::ALONG_X, SOOT, RED.lightened(0.1), 0.05);
	smoke_stack(p, 1, BRICK, false);
	p.box({-0.1, 0.0, 0.16}, {0.34, 0.2, 0.012}, Stuff::paint(IRON.darkened(0.4), 0.9)), p.glow({-0.1, 0.12, 0.24}, WARM, 1);
	// The disc is made lying flat, so a quarter turn about x stands it upright. With its middle at
	// 0.06 and a radius of 0.09 it shows 0.1 above the bench, which is 0.05 high.
	p.put(Form::can(0.09f, 0.006f, 0.002f), Stuff::metal_of({0.86, 0.88, 0.9}, 0.25), {turned(Vec3(PI / 2, 0, 0)), {0.0, 0.06, 0.27}});
	p.window(P::RIGHT, {0.212, 0.1, -0.12}, 0.16, 0.1);
	p.box({0.02, 0, 0.27}, {0.4, 0.05, 0.1}, Stuff::paint(WOOD.lightened(0.2), 0.8)), logs(p, {0.34, 0, -0.3}, 3), logs(p, {-0.28, 0, 0.38}, 1);
	// Planks 0.018 thick at steps of 0.022 leave a thin gap between them.
	for (int i = 0; i < 4; ++i) p.box({0.33, 0.022 * i, 0.3}, {0.22, 0.018, 0.2 - 0.01 * i}, Stuff::paint({0.94, 0.76, 0.5}, 0.8));
}
void pottery(P& p) {
	p.ground(Skin::earth);
	p.house({-0.16, 0, -0.14}, {0.44, 0.25, 0.52}, BRICK, HALL);
	p.gable({-0.16, 0.25, -0.14}, {0.44, 0.17, 0.52}, P::ALONG_Z, TERRACOTTA.darkened(0.2), BRICK, 0.03);
	// A kiln like a bottle.
	p.put(Form::make({-0.2, 0, -0.2}, {0.2, 0.66, 0.2}, [](const Vec3& q) {
		// The edges of the step are given high to low, so the radius shrinks with height: 0.18 up
		// to y 0.08, then down to 0.06 from y 0.5 on.
		const float out = std::sqrt(q.x * q.x + q.z * q.z), wide = 0.06f + 0.12f * float(smoothstep(0.5, 0.08, q.y));
		// The radial gap overstates the distance where the wall leans. It leans by at most 0.12 *
		// 1.5 / 0.42 = 0.43, which calls for a factor of 0.92 or less, and 0.8 keeps below that.
		return std::max({(out - wide) * 0.8f, -q.y, q.y - 0.62f});
	}, 0.9f), Stuff::paint(BRICK.lightened(0.08), 0.85), Transform::at({0.2, 0, -0.06}), Skin::bricks);
	p.box({0.2, 0, 0.11}, {0.1, 0.12, 0.03}, Stuff::paint(IRON.darkened(0.4), 0.8)), p.bulb({0.2, 0.05, 0.13}, 0.03, {1, 0.45, 0.12}, 1.6);
	smoke_stack(p, 1, BRICK, false);
	for (int i = 0; i < 9; ++i) {
		// Five pots in the first row and four in the second: pot 7 is the third of its row, at x
		// -0.12 and z 0.39.
		const Vec3 at(-0.36 + 0.12 * (i % 5), 0, 0.26 + 0.13 * (i / 5));
		p.cone(at, 0.026, 0.04, 0.07, Stuff::paint(std::array{TERRACOTTA, TEAL, CREAM}[i % 3], 0.4));
		// The lip must take its colour by the same index as the pot below it, or the two stop
		// matching.
		p.can(at + Vec3(0, 0.066, 0), 0.044, 0.012, Stuff::paint(std::array{TERRACOTTA, TEAL, CREAM}[i % 3], 0.4));
	}
	p.crate({0.4, 0, 0.3}, 0.09, 0.2), p.crate({0.4, 0, 0.42}, 0.07, 0.5);
}
void factory(P& p) {
	p.ground(Skin::tarmac);
	// The teeth repeat the house's middle and footprint, and start at 0.34, its height.
	p.house({-0.04, 0, -0.04}, {0.84, 0.34, 0.72}, BRICK, HALL), saw_teeth(p, {-0.04, 0.34, -0.04}, {0.84, 0.17, 0.72}, 3, {0.6, 0.66, 0.68});
	smoke_stack(p, 2, RED);
	p.box({-0.2, 0, 0.325}, {0.2, 0.2, 0.012}, Stuff::paint(YELLOW, 0.5), Skin::boards), p.car({-0.18, 0, 0.43}, TEAL, 0, true);
	// The third crate starts at 0.09, the size of the two below, and sits astride them.
	p.crate({0.14, 0, 0.42}, 0.09), p.crate({0.26, 0, 0.42}, 0.09, 0.2), p.crate({0.2, 0.09, 0.42}, 0.08, 0.1);
	p.barrel({0.44, 0, -0.3}, ORANGE), p.barrel({0.44, 0, -0.2}, ORANGE), p.barrel({0.44, 0, -0.1}, SKY), p.lamp({0.46, 0, 0.42}, 0.28);
}
void cannery(P& p) {
	p.ground(Skin::tarmac);
	p.house({-0.14, 0, -0.06}, {0.6, 0.42, 0.72}, TEAL.lightened(0.15), {.apart = 0.17, .storey = 0.21, .wide = 0.72, .tall = 0.46, .frame = CHALK, .lit = 0.85, .skin = Skin::tin, .light = {1, 0.56, 0.16}});
	p.gable({-0.14, 0.42, -0.06}, {0.6, 0.12, 0.72}, P::ALONG_Z, {0.86, 0.84, 0.78}, TEAL.lightened(0.15), 0.03);
	smoke_stack(p, 2, ORANGE);
	// The first pair is spelled out to give the list its type; the others are built to match it.
	for (const auto& [z, color] : {std::pair{-0.28, CHALK}, {-0.02, YELLOW}, {0.24, RED}}) silo(p, {0.32, 0, z}, 0.115, 0.5, color);
	// The domes end at 0.5 + 0.115 * 0.6 = 0.569, so the pipe leaves from just above the outer
	// two.
	p.rod({{0.32, 0.58, -0.28}, {0.32, 0.62, -0.28}, {0.32, 0.62, 0.24}, {0.32, 0.58, 0.24}}, 0.018, Stuff::metal_of({0.8, 0.84, 0.88}, 0.3));
	p.rod({{0.32, 0.62, -0.02}, {0.05, 0.62, -0.02}, {0.05, 0.5, -0.02}}, 0.018, Stuff::metal_of({0.8, 0.84, 0.88}, 0.3));
	p.box({-0.14, 0, 0.305}, {0.24, 0.2, 0.012}, Stuff::paint(IRON, 0.6), Skin::boards), p.car({-0.2, 0, 0.42}, RED, 0, true);
	p.lamp({0.44, 0, 0.44}, 0.28), p.crate({0.08, 0, 0.42}, 0.08);
}
// Fire behind every pane.
void steel_works(P& p) {
	p.ground(Skin::tarmac);
	p.house({-0.14, 0, 0.04}, {0.64, 0.56, 0.76}, {0.62, 0.42, 0.36}, HALL);
	saw_teeth(p, {-0.14, 0.56, 0.04}, {0.64, 0.2, 0.76}, 3, SOOT.lightened(0.15));
	smoke_stack(p, 3, RED);
	// Heights in the painter count from the cone's own foot, which stands at 0.5 inside the house:
	// the bands at 0.58 and 0.46 appear at 1.08 and 0.96 on the plot.
	p.cone({-0.1, 0.5, -0.3}, 0.07, 0.05, 0.66, Stuff::paint(RED, 0.8), [](Stuff& stuff, const Vec3& q) { if (std::abs(q.y - 0.58f) < 0.03f || std::abs(q.y - 0.46f) < 0.03f) stuff.color = CHALK; });
	// The furnace, its pipes, and what runs out of it.
	p.cone({0.32, 0, -0.2}, 0.15, 0.1, 0.62, Stuff::paint(IRON.lightened(0.15), 0.5), [](Stuff& stuff, const Vec3& q) { if (std::abs(std::sin(q.y * 22)) < 0.16f) stuff.color = ORANGE; });
	p.can({0.32, 0.6, -0.2}, 0.12, 0.05, Stuff::paint(SOOT, 0.6));
	p.rod({{0.32, 0.64, -0.2}, {0.32, 0.84, -0.2}, {0.0, 0.84, -0.1}}, 0.032, Stuff::paint(ORANGE, 0.5));
	Stuff steel = Stuff::neon({1, 0.5, 0.12}, 2.2);
	p.put(Form::tube({{0.32, 0.04, -0.08}, {0.32, 0.02, 0.3}}, 0.024f), steel, {}), p.glow({0.36, 0.14, 0.14}, {1, 0.45, 0.12}, 3);
	for (int i = 0; i < 3; ++i) p.box({0.33, 0, 0.36 + 0.001 * i}, {0.18, 0.05, 0.1}, Stuff::paint(IRON, 0.6));
	p.lamp({0.46, 0, 0.46}, 0.3), p.car({-0.2, 0, 0.46}, YELLOW, 0, true);
}
// Sweets, by the ton.
void sweet_factory(P& p) {
	p.ground(Skin::tarmac);
	const P::Windows bright{.apart = 0.15, .storey = 0.22, .wide = 0.66, .tall = 0.6, .frame = CHALK, .lit = 0.9, .glass = {0.34, 0.46, 0.54}, .light = {1, 0.56, 0.18}};
	p.house({-0.06, 0, 0.0}, {0.8, 0.46, 0.8}, YELLOW.lightened(0.1), bright), p.parapet({-0.06, 0.46, 0.0}, {0.82, 0.05, 0.82}, PINK);
	// The second block stands on the roof of the first: 0.46 + 0.44 = 0.9, where its parapet goes.
	p.house({-0.24, 0.46, -0.08}, {0.34, 0.44, 0.5}, MINT, bright), p.parapet({-0.24, 0.9, -0.08}, {0.36, 0.04, 0.52}, CHALK);
	smoke_stack(p, 3, PINK);
	for (const auto& [at, color] : {std::pair{Vec3(0.2, 0.47, 0.12), RED}, {Vec3(-0.02, 0.47, 0.26), TEAL}}) {
		// Funnel, drum and dome share one axis: the drum starts where the funnel ends at 0.13, and
		// the dome at 0.13 + 0.18 = 0.31.
		p.cone(at, 0.07, 0.125, 0.13, Stuff::metal_of({0.82, 0.86, 0.9}, 0.3)), p.can(at + Vec3(0, 0.13, 0), 0.125, 0.18, Stuff::paint(color, 0.35), [](Stuff& stuff, const Vec3& q) {
			// Four stripes wind around the drum, as the height shifts the angle. The factor on the
			// angle must be a whole number, or a seam shows where atan2 jumps from PI to -PI.
			if (std::sin(std::atan2(q.z, q.x) * 4 + q.y * 40) > 0) stuff.color = CHALK;
		}), p.dome(at + Vec3(0, 0.31, 0), 0.125, 0.08, Stuff::paint(color, 0.3));
	}
	p.rod({{0.2, 0.84, 0.12}, {0.2, 0.9, 0.12}, {-0.1, 0.9, 0.0}, {-0.18, 0.86, 0.0}}, 0.022, Stuff::paint(ORANGE, 0.3));
	p.rod({{-0.02, 0.84, 0.26}, {-0.02, 0.95, 0.26}, {-0.2, 0.98, 0.05}, {-0.2, 0.9, 0.05}}, 0.022, Stuff::paint(LILAC, 0.3));
	silo(p, {0.41, 0, -0.28}, 0.085, 0.58, SKY), silo(p, {0.41, 0, -0.1}, 0.085, 0.58, PINK);
	p.box({-0.2, 0, 0.405}, {0.2, 0.19, 0.012}, Stuff::paint(PINK, 0.5), Skin::boards), p.car({0.14, 0, 0.46}, PINK, 0, true);
	p.lamp({0.46, 0, 0.46}, 0.3), p.crate({0.44, 0, 0.12}, 0.08), p.crate({0.44, 0, 0.24}, 0.08, 0.2);
}

// Tomorrow's, half done.
void rocket_works(P& p) {
	p.ground(Skin::tarmac);
	p.house({-0.2, 0, -0.02}, {0.52, 0.54, 0.82}, SLATE.lightened(0.25), HALL);
	// A vault cut from a lying cylinder whose axis is 0.12 below the wall's top. At the base it is
	// 0.262 wide to either side, against the wall's 0.26, and it rises 0.288 - 0.12 = 0.168.
	p.put(Form::make({-0.27, 0, -0.42}, {0.27, 0.3, 0.42}, [](const Vec3& q) { return std::max({glm::length(Vec2(q.x, q.y + 0.12f)) - 0.288f, std::abs(q.z) - 0.41f, -q.y}); }, 1, 0), Stuff::paint(ORANGE, 0.5), Transform::at({-0.2, 0.54, -0.02}), Skin::stripes(CREAM, 0.12, 2));
	smoke_stack(p, 3, RED);
	// Pad, hull, fins and portholes are placed from this point, but the tower and its arms below
	// use plain numbers and must be moved by hand.
	const Vec3 at(0.3, 0.06, 0.16);
	p.can(at - Vec3(0, 0.06, 0), 0.18, 0.06, Stuff::paint(SLATE, 0.7));
	Stuff shell = Stuff::paint(CHALK, 0.2);
	shell.shine = 0.8f;
	p.put(Form::make({-0.13, 0, -0.13}, {0.13, 0.86, 0.13}, [](const Vec3& q) {
		// Straight to a fifth of the height, then a curve to a point at 0.84; at up = 0.6 the
		// radius is still 0.094. The inner max keeps a negative base out of pow and the outer one
		// a negative number out of sqrt, since both would give NaN.
		const float up = q.y / 0.84f, wide = 0.105f * std::sqrt(std::max(0.0f, 1 - std::pow(std::max(0.0f, up - 0.2f) / 0.8f, 2.4f)));
		return std::max((std::sqrt(q.x * q.x + q.z * q.z) - wide) * 0.8f, 0.06f - q.y);
	}, 0.8f), shell, Transform::at(at), [](Stuff& stuff, const Vec3& q) {
		if (q.y > 0.64f || std::abs(q.y - 0.2f) < 0.03f) stuff.color = RED;
		else if (q.x > 0 && q.z > 0 && q.y < 0.42f && q.y > 0.24f && std::sin(q.y * 90) > 0) stuff.color = SLATE;  // no skin there yet
	});
	// The fins start at 0.08 from the axis, inside the hull's 0.105, so no gap opens at the joint.
	for (int i = 0; i < 3; ++i) p.put(P::plate({{0.08, 0.26}, {0.2, 0.1}, {0.2, 0}, {0.08, 0.08}}, 0.02), Stuff::paint(TEAL, 0.3), {turned(Vec3(0, TAU * i / 3 + 0.4, 0)), at});
	// The right-hand transform acts first: it stands the flat disc upright, then the wall's
	// transform carries it to its side.
	for (P::Side side : {P::LEFT, P::RIGHT}) p.put(Form::can(0.035f, 0.01f, 0.003f), Stuff::metal_of(GOLD, 0.3), P::wall(side, at + (side == P::LEFT ? Vec3(0, 0.5, 0.09) : Vec3(0.09, 0.5, 0))) * Transform(turned(Vec3(PI / 2, 0, 0)), {0, 0, 0}));
	// The tower that holds it up.
	for (double z : {-0.04, 0.04}) p.rod({{0.16, 0, 0.16 + z}, {0.16, 0.84, 0.16 + z}}, 0.012, Stuff::paint(YELLOW, 0.4));
	for (int i = 1; i < 7; ++i) p.rod({{0.16, 0.13 * i, 0.12}, {0.16, 0.13 * i - 0.06, 0.2}}, 0.008, Stuff::paint(YELLOW, 0.4));
	// The arms end at x 0.24, within the hull, whose near side is about 0.2 at both heights.
	for (double y : {0.3, 0.58}) p.rod({{0.16, y, 0.16}, {0.24, y, 0.16}}, 0.014, Stuff::paint(YELLOW, 0.4));
	p.glow({0.5, 0.4, 0.4}, WARM, 2.4), p.lamp({0.46, 0, 0.46}, 0.3), p.car({-0.2, 0, 0.46}, ORANGE, 0, true), p.barrel({0.44, 0, -0.1}, SKY);
	p.barrel({0.44, 0, -0.2}, SKY), p.crate({0.42, 0, -0.34}, 0.1);
}
// What it brews, nobody says; it smells of oranges.
void refinery(P& p) {
	p.ground(Skin::tarmac);
	const Stuff steel = Stuff::metal_of({0.84, 0.87, 0.9}, 0.3);
	smoke_stack(p, 3, TEAL);
	for (const auto& [at, radius, color] : {std::tuple{Vec3(-0.28, 0.24, 0.22), 0.17, ORANGE}, {Vec3(0.26, 0.24, 0.26), 0.17, YELLOW}}) {
		// The legs lean in from 0.15 to 0.14 and end at the height of the ball's middle, hidden
		// inside its radius of 0.17.
		for (int i = 0; i < 5; ++i) p.rod({at + Vec3(0.15 * std::cos(TAU * i / 5), -0.24, 0.15 * std::sin(TAU * i / 5)), at + Vec3(0.14 * std::cos(TAU * i / 5), 0, 0.14 * std::sin(TAU * i / 5))}, 0.012, steel);
		// A belt at the middle and eight lines from pole to pole, since the sine of four times the
		// angle is zero eight times in a turn.
		p.ball(at, radius, Stuff::paint(color, 0.2), [](Stuff& stuff, const Vec3& q) { if (std::abs(q.y) < 0.014f || std::abs(std::sin(std::atan2(q.z, q.x) * 4)) < 0.07f) stuff.color = CHALK; });
		p.can(at + Vec3(0, radius - 0.01, 0), 0.03, 0.04, steel);
	}
	int i = 0;
	for (const auto& [x, z, high] : {std::tuple{-0.34, -0.3, 0.98}, {-0.16, -0.3, 0.78}, {0.32, -0.26, 0.86}}) {
		p.can({x, 0, z}, 0.075, high, Stuff::paint(i % 2 ? RED : CHALK, 0.35), [](Stuff& stuff, const Vec3& q) { if (std::abs(std::sin(q.y * 20)) < 0.12f) stuff.color = SLATE; });
		p.dome({x, high, z}, 0.075, 0.05, steel);
		// Platforms go up every 0.24 while they stay below the top: four on the 0.98 column, at
		// 0.2, 0.44, 0.68 and 0.92, and three on the others.
		for (double y = 0.2; y < high; y += 0.24) {
			p.can({x, y, z}, 0.098, 0.012, Stuff::paint(YELLOW, 0.4)), p.bulb({x + 0.07, y + 0.03, z + 0.07}, 0.009, WARM, 0.3);
		}
		++i;
	}
	// Both ends lie inside the domes, which reach 1.03 and 0.83.
	p.rod({{-0.34, 1.02, -0.3}, {-0.34, 1.08, -0.3}, {-0.16, 1.08, -0.3}, {-0.16, 0.8, -0.3}}, 0.018, steel);
	p.rod({{-0.16, 0.5, -0.24}, {-0.16, 0.5, -0.02}, {0.32, 0.5, -0.02}, {0.32, 0.5, -0.2}}, 0.022, Stuff::paint(GREEN, 0.35));
	p.rod({{-0.28, 0.42, 0.22}, {-0.28, 0.5, 0.22}, {-0.28, 0.5, -0.02}, {-0.1, 0.5, -0.02}}, 0.018, Stuff::paint(ORANGE, 0.35));
	p.rod({{0.26, 0.42, 0.26}, {0.26, 0.56, 0.26}, {0.26, 0.56, 0.0}}, 0.018, Stuff::paint(YELLOW, 0.35));
	p.house({-0.02, 0, 0.3}, {0.2, 0.26, 0.2}, BRICK, HALL), p.parapet({-0.02, 0.26, 0.3}, {0.22, 0.03, 0.22}, CREAM), p.lamp({0.46, 0, 0.46}, 0.3);
	p.lamp({-0.46, 0, 0.46}, 0.3), p.glow({0.1, 0.8, 0.3}, WARM, 2.6);
}

}  // namespace

// The outer list runs by level from 1. A builder moved to another group needs its smoke_stack
// level changed too, or its chimney no longer fits the smoke.
Levels Trade::works() { return {{{saw_mill, pottery}, {factory, cannery}, {steel_works, sweet_factory, rocket_works, refinery}}}; }
