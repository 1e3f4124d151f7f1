/*
 * Builds eight town landmarks, each by a function that adds solids, windows, lamps and plants to
 * the Plot it is given. Heights are literal numbers with y up from the ground at 0, and parts
 * stack by arithmetic: a part's base is the top of the one below, so changing one height means
 * moving all that rests on it. Walls marked LEFT look toward +z and those marked RIGHT toward +x.
 * Plots that begin with the plinth build from y 0.04, its top. The list at the end pairs each
 * function with a name and runs none of them.
 */
#include "places.h"

// One of each to a town: they may be as tall as they like.
namespace {

using namespace Hue;
using P = Plot;

const Stuff GILT = Stuff::metal_of(GOLD, 0.25);
const Color COPPER(0.36, 0.68, 0.6);

void plinth(P& p) {
	p.ground(Skin::paving);
	p.box({0, 0, 0}, {0.9, 0.04, 0.9}, Stuff::paint(STONE, 0.8));
}

void clock_tower(P& p) {
	plinth(p);
	const P::Windows narrow{.apart = 0.13, .storey = 0.3, .wide = 0.36, .tall = 0.7, .frame = CREAM, .lit = 0.9, .skin = Skin::bricks};
	// The lower block ends at 0.04 + 0.3 = 0.34, where the skirt roof, the shaft and the corner
	// posts all begin.
	p.house({0, 0.04, 0}, {0.62, 0.3, 0.62}, {0.82, 0.5, 0.34}, narrow), p.hip({0, 0.34, 0}, {0.62, 0.12, 0.62}, COPPER, 0.04, 0.4);
	p.house({0, 0.34, 0}, {0.36, 1.0, 0.36}, {0.82, 0.5, 0.34}, narrow);
	// The posts stand on the corners of the shaft, whose half width is 0.18. They run from 0.34
	// for 1.38 up to 1.72, past the clock room, and the small cones start exactly there.
	for (double x : {-0.18, 0.18})
		for (double z : {-0.18, 0.18}) p.box({x, 0.34, z}, {0.05, 1.38, 0.05}, Stuff::paint(CREAM, 0.7)), p.cone({x, 1.72, z}, 0.035, 0.003, 0.12, Stuff::paint(COPPER, 0.5));
	p.box({0, 1.34, 0}, {0.44, 0.04, 0.44}, Stuff::paint(CREAM, 0.7)), p.box({0, 1.38, 0}, {0.38, 0.34, 0.38}, Stuff::paint({0.9, 0.58, 0.4}, 0.7));
	// The clock room is 0.38 wide, so its faces lie 0.19 from the axis; 0.195 holds the dials just
	// in front of them. Widening the room without moving the dials would bury them.
	p.clock(P::LEFT, {0, 1.55, 0.195}, 0.135), p.clock(P::RIGHT, {0.195, 1.55, 0}, 0.135);
	p.box({0, 1.72, 0}, {0.44, 0.035, 0.44}, Stuff::paint(CREAM, 0.7)), p.hip({0, 1.755, 0}, {0.36, 0.42, 0.36}, COPPER, 0.03);
	p.ball({0, 2.19, 0}, 0.03, GILT), p.cone({0, 2.2, 0}, 0.012, 0.002, 0.14, GILT);
	p.door(P::LEFT, {0, 0.04, 0.315}, GREEN, 0.22);
	for (const Vec3& at : {Vec3(-0.4, 0.04, 0.4), Vec3(0.4, 0.04, -0.4)}) p.tree(at, 0.3, P::TALL);
	p.lamp({0.4, 0.04, 0.4}, 0.26), p.bench({0.18, 0.04, 0.42}, PI), p.flowers({-0.18, 0.04, 0.42}, 0.2, 0.05, 10, {RED, YELLOW, WHITE});
}
void market_hall(P& p) {
	plinth(p);
	const P::Windows glass{.apart = 0.09, .storey = 0.2, .wide = 0.84, .tall = 0.84, .frame = GREEN.darkened(0.2), .lit = 1, .glass = {0.5, 0.72, 0.74}};
	p.house({0, 0.04, 0}, {0.82, 0.4, 0.78}, GREEN, glass);
	// Two naves of glass and iron cross under a dome.
	const auto panes = [](Stuff& stuff, const Vec3& q) {
		// A rib is wherever a sine comes close to zero: every pi / 35, about 0.09, along x, and
		// every pi / 7 of angle around the x axis. The limits 0.2 and 0.14 set how wide the ribs
		// are.
		const bool rib = std::abs(std::sin(q.x * 35)) < 0.2f || std::abs(std::sin(std::atan2(q.y + 0.02f, q.z) * 7)) < 0.14f;
		stuff.color = rib ? GREEN.darkened(0.15) : Color(0.62, 0.84, 0.86), stuff.rough = rib ? 0.5f : 0.1f;
		// Only the panes turn warm when the material glows; the ribs keep their green.
		if (!rib && stuff.glow > 0) stuff.color = {1, 0.66, 0.3};
	};
	// Adds a half cylinder of glass and its iron hoops, both lying along x, then turned about y
	// and raised to 0.44, the top of the walls.
	const auto vault = [&](float length, float radius, double turn) {
		// The largest of the three terms is the overlap of a cylinder, two end planes and the half
		// space above y 0. The parameter called length hides the function, so glm::length has to
		// stay qualified in here.
		p.neon(Form::make({-length, 0, -radius}, {length, radius, radius}, [=](const Vec3& q) { return std::max({glm::length(Vec2(q.z, q.y)) - radius, std::abs(q.x) - length, -q.y}); }, 1, 0), SKY, {turned(Vec3(0, turn, 0)), {0, 0.44, 0}}, 0.5, WARM);
		p.put(Form::make({-length - 0.004f, 0, -radius - 0.004f}, {length + 0.004f, radius + 0.004f, radius + 0.004f}, [=](const Vec3& q) {
			// Folds x onto the nearest multiple of a third of the length, so one hoop is repeated
			// along the vault. With length 0.42 the hoops sit at 0, 0.14, 0.28 and 0.42 on either
			// side, seven in all.
			const float step = length / 3, x = q.x - std::round(q.x / step) * step;
			return std::max({std::abs(glm::length(Vec2(q.z, q.y)) - radius) - 0.01f, std::abs(x) - 0.01f, -q.y}) * 0.8f;
		}, 0.8f, 0), Stuff::paint(GREEN.darkened(0.1), 0.5), {turned(Vec3(0, turn, 0)), {0, 0.44, 0}});
	};
	// The hall is 0.82 by 0.78, so half lengths of 0.42 and 0.4 carry each vault 0.01 past the
	// walls at its ends.
	vault(0.42f, 0.24f, 0), vault(0.4f, 0.24f, PI / 2);
	// The drum starts at 0.6, inside the vaults, which reach 0.44 + 0.24 = 0.68, so no gap shows
	// where the round wall meets the curved roofs.
	p.tower({0, 0.6, 0}, 0.2, 0.22, GREEN, glass), p.dome({0, 0.82, 0}, 0.215, 0.22, Stuff::paint(SKY, 0.15), panes);
	p.can({0, 1.02, 0}, 0.05, 0.08, Stuff::paint(CREAM, 0.5)), p.dome({0, 1.1, 0}, 0.06, 0.07, GILT), p.flag({0, 1.15, 0}, 0.2, RED);
	int i = 0;
	for (const Color& color : {RED, YELLOW, TEAL}) {
		// Gives -0.27, 0 and 0.27. The same number is x on the left front and z on the right one,
		// which keeps the stalls evenly spaced on both.
		const double along = -0.27 + 0.27 * i;
		p.awning(P::LEFT, {along, 0.24, 0.4}, 0.22, color, 0.12), p.awning(P::RIGHT, {0.42, 0.24, along}, 0.22, color, 0.08);
		p.crate({along - 0.05, 0.04, 0.42}, 0.06);
		// Five fruits in rows of three: k % 3 picks the column and k / 3 the row, so the second
		// row has two. The array is indexed by the awning counter and needs an entry for each
		// awning colour.
		for (int k = 0; k < 5; ++k) p.ball({along - 0.07 + 0.03 * (k % 3), 0.115, 0.41 + 0.025 * (k / 3)}, 0.016, Stuff::paint(std::array{ORANGE, GREEN, RED}[i], 0.4));
		++i;
	}
}
void lighthouse(P& p) {
	p.ground(Skin::lawn);
	for (int i = 0; i < 16; ++i) {
		// Each boulder takes two draws from the plot's random source, first its size and then its
		// shade. Adding or reordering draws changes the boulders that follow.
		const double turn = TAU * i / 16, size = p.random.real(0.07, 0.13);
		p.egg({0.36 * std::cos(turn), size * 0.2, 0.36 * std::sin(turn)}, Vec3(1.2, 0.8, 1) * float(size), Stuff::paint(Color(0.7, 0.66, 0.62).lightened(p.random.real(0, 0.2)), 0.9));
	}
	p.can({0, 0, 0}, 0.36, 0.1, Stuff::paint({0.74, 0.7, 0.65}, 0.9));
	// A band is 0.227 high and 1.36 / 0.227 is just under 6, so the tower's height equals six
	// bands. Those with an even number are painted red over the chalk.
	p.cone({0, 0.1, 0}, 0.235, 0.14, 1.36, Stuff::paint(CHALK, 0.5), [](Stuff& stuff, const Vec3& q) { if (int(std::floor(q.y / 0.227)) % 2 == 0) stuff.color = RED; });
	for (double y : {0.42, 0.84, 1.2}) {
		// Follows the taper: the wall narrows from 0.235 to 0.14 over 1.36, about 0.07 for each
		// unit of height. At y 0.42 the window sits at 0.232 - 0.07 * 0.32 = 0.21, close to the
		// wall's 0.213. A change to the cone needs the same change here.
		p.window(P::LEFT, {0, y, 0.232 - 0.07 * (y - 0.1)}, 0.05, 0.09, CHALK);
		// These windows are 0.1 higher than their partners but keep the same offset, which puts
		// them about 0.004 in front of the narrower wall.
		p.window(P::RIGHT, {0.232 - 0.07 * (y - 0.1), y + 0.1, 0}, 0.05, 0.09, CHALK);
	}
	p.can({0, 1.46, 0}, 0.21, 0.03, Stuff::paint(IRON, 0.5));
	// The railing posts rise from the gallery floor, 1.46 + 0.03 = 1.49, to 1.56, the height at
	// which the ring is placed.
	for (int i = 0; i < 14; ++i) p.rod({{0.2 * std::cos(TAU * i / 14), 1.49, 0.2 * std::sin(TAU * i / 14)}, {0.2 * std::cos(TAU * i / 14), 1.56, 0.2 * std::sin(TAU * i / 14)}}, 0.004, Stuff::paint(CHALK, 0.5));
	p.put(Form::make({-0.22, -0.01, -0.22}, {0.22, 0.01, 0.22}, [](const Vec3& q) { return Distance::ring(q, 0.2f, 0.007f); }, 1, 0), Stuff::paint(CHALK, 0.5), Transform::at({0, 1.56, 0}));
	// The lamp's centre, 1.58, is halfway between the gallery floor at 1.49 and the cap at 1.67,
	// with 0.09 to fill each way. The bars below span the same gap from 1.49, with a height of
	// 0.18.
	p.neon(Form::can(0.11f, 0.09f, 0.01f), {1, 0.86, 0.42}, Transform::at({0, 1.58, 0}), 2.4), p.glow({0.24, 1.6, 0.24}, WARM, 3);
	for (int i = 0; i < 8; ++i) p.can({0.115 * std::cos(TAU * i / 8), 1.49, 0.115 * std::sin(TAU * i / 8)}, 0.008, 0.18, Stuff::paint(IRON, 0.5));
	p.can({0, 1.67, 0}, 0.15, 0.02, Stuff::paint(RED, 0.4)), p.dome({0, 1.69, 0}, 0.135, 0.13, Stuff::paint(RED, 0.35));
	p.cone({0, 1.81, 0}, 0.012, 0.003, 0.13, GILT);
	p.house({-0.27, 0.06, 0.2}, {0.26, 0.18, 0.2}, CHALK, {.apart = 0.13, .storey = 0.18, .wide = 0.44, .tall = 0.5, .lit = 1});
	p.gable({-0.27, 0.24, 0.2}, {0.26, 0.12, 0.2}, P::ALONG_X, RED, CHALK, 0.03), p.door(P::LEFT, {0, 0.1, 0.24}, GREEN, 0.2);
	p.boat({0.28, 0.08, 0.36}, BLUE, 0.6);
}
void grand_station(P& p) {
	plinth(p);
	const P::Windows arches{.apart = 0.14, .storey = 0.42, .wide = 0.56, .tall = 0.72, .frame = CHALK, .lit = 1};
	p.house({-0.04, 0.04, -0.16}, {0.84, 0.44, 0.5}, {0.97, 0.82, 0.6}, arches);
	p.box({-0.04, 0.48, -0.16}, {0.88, 0.035, 0.54}, Stuff::paint(CHALK, 0.6));
	// The great roof over the platforms.
	p.neon(Form::make({-0.42, 0, -0.25}, {0.42, 0.26, 0.25}, [](const Vec3& q) { return std::max({glm::length(Vec2(q.z, q.y)) - 0.25f, std::abs(q.x) - 0.41f, -q.y}); }, 1, 0), {0.6, 0.82, 0.88}, Transform::at({-0.04, 0.51, -0.16}), 0.45, WARM);
	// Eight hoops at steps of 0.1143 cover 0.8, from x -0.44 to 0.36, which is centred on the
	// building's own x of -0.04. Their radius of 0.252 is a little over the glass's 0.25, so they
	// stand proud of it.
	for (int i = 0; i < 8; ++i) p.put(Form::make({-0.012, 0, -0.27}, {0.012, 0.27, 0.27}, [](const Vec3& q) { return std::max({std::abs(glm::length(Vec2(q.z, q.y)) - 0.252f) - 0.01f, std::abs(q.x) - 0.01f, -q.y}); }, 0.9f, 0), Stuff::paint(TEAL, 0.5), Transform::at({-0.44 + 0.1143 * i, 0.51, -0.16}));
	p.house({-0.04, 0.04, 0.1}, {0.3, 0.62, 0.12}, {0.97, 0.82, 0.6}, {.apart = 0.3, .storey = 0.34, .wide = 0.56, .tall = 0.8, .frame = CHALK, .lit = 1});
	// The gable's front lies at 0.1 + 0.07 = 0.17, and the clock at 0.175 clears it as well as the
	// wall at 0.16.
	p.gable({-0.04, 0.66, 0.1}, {0.3, 0.14, 0.14}, P::ALONG_Z, TEAL, CHALK, 0.03), p.clock(P::LEFT, {-0.04, 0.58, 0.175}, 0.09);
	// The towers stand 0.36 to either side of x -0.04, the middle of the hall.
	for (double x : {-0.4, 0.32}) {
		p.house({x, 0.04, 0.06}, {0.16, 0.92, 0.16}, {0.97, 0.82, 0.6}, {.apart = 0.16, .storey = 0.23, .wide = 0.42, .tall = 0.6, .frame = CHALK, .lit = 0.9});
		p.hip({x, 0.96, 0.06}, {0.16, 0.24, 0.16}, TEAL, 0.03), p.ball({x, 1.22, 0.06}, 0.018, GILT);
	}
	// The 9:15, on time for once.
	for (double z : {0.3, 0.38}) p.rod({{-0.48, 0.05, z}, {0.48, 0.05, z}}, 0.007, Stuff::metal_of({0.7, 0.72, 0.75}, 0.3));
	// Fourteen sleepers run from -0.455 to -0.455 + 0.07 * 13 = 0.455, so the row is symmetrical
	// under the rails.
	for (int i = 0; i < 14; ++i) p.box({-0.455 + 0.07 * i, 0.036, 0.34}, {0.025, 0.01, 0.14}, Stuff::paint(WOOD.darkened(0.3), 0.9));
	// A can stands upright until turned; the quarter turn about z lays the boiler along the track.
	p.put(Form::can(0.045f, 0.1f, 0.008f), Stuff::paint(GREEN, 0.3), {turned(Vec3(0, 0, PI / 2)), {0.3, 0.125, 0.34}});
	p.box({0.17, 0.07, 0.34}, {0.09, 0.13, 0.1}, Stuff::paint(GREEN, 0.3)), p.box({0.17, 0.2, 0.34}, {0.11, 0.014, 0.12}, Stuff::paint(RED, 0.4));
	p.cone({0.36, 0.16, 0.34}, 0.016, 0.026, 0.06, Stuff::paint(IRON, 0.4)), p.can({0.28, 0.16, 0.34}, 0.02, 0.03, GILT);
	p.bulb({0.41, 0.13, 0.34}, 0.016, WARM, 0.5);
	for (double x : {-0.01, -0.24}) {
		p.house({x, 0.07, 0.34}, {0.2, 0.11, 0.1}, RED, {.apart = 0.05, .storey = 0.11, .wide = 0.66, .tall = 0.4, .lit = 1});
		p.box({x, 0.18, 0.34}, {0.21, 0.014, 0.11}, Stuff::paint(CREAM, 0.5));
	}
	// Turned about x, each can lies across the track and reaches both rails, so one can serves as
	// a pair of wheels. The centre at 0.072 less the radius of 0.022 brings the rim down to the
	// rails' 0.05.
	for (double x : {-0.3, -0.17, 0.06, 0.14, 0.25, 0.34}) p.put(Form::can(0.022f, 0.05f, 0.003f), Stuff::paint(IRON, 0.6), {turned(Vec3(PI / 2, 0, 0)), {x, 0.072, 0.34}});
	p.lamp({0.44, 0.04, 0.46}, 0.24), p.lamp({-0.44, 0.04, 0.46}, 0.24);
}
void observatory(P& p) {
	p.ground(Skin::lawn);
	p.cone({0, 0, 0}, 0.49, 0.36, 0.16, Stuff::paint(WHITE), Skin::lawn), p.steps(P::LEFT, {0.0, 0, 0.34}, 0.18, 7);
	const P::Windows tall{.apart = 0.15, .storey = 0.3, .wide = 0.42, .tall = 0.7, .frame = GOLD, .lit = 0.95};
	p.tower({0, 0.16, 0}, 0.33, 0.34, CREAM, tall), p.can({0, 0.5, 0}, 0.36, 0.035, Stuff::paint(CHALK, 0.5));
	p.tower({0, 0.53, 0}, 0.27, 0.36, CREAM, tall), p.can({0, 0.89, 0}, 0.3, 0.035, GILT);
	// The dome is open toward the stars.
	const Vec3 to = normalized(Vec3(0.7, 0.62, 0.35));
	p.put(Form::make({-0.3, 0, -0.3}, {0.3, 0.3, 0.3}, [to](const Vec3& q) {
		// A level direction square to the view line, used to measure across the slit. The cross
		// product needs a view line that isn't vertical, or it has no length to normalize.
		const Vec3 side = normalized(glm::cross(to, Vec3(0, 1, 0)));
		// The first term keeps a strip 0.062 to each side of the view line. The second keeps only
		// the half that faces it, and the 0.25 on y lets the opening run some 18 degrees past the
		// crown.
		const float slit = std::max(std::abs(glm::dot(q, side)) - 0.062f, -glm::dot(q, Vec3(to.x, 0.25f, to.z)));
		// Hollows the ball into a shell 0.014 thick each way, cuts the slit out of it and drops
		// all below y 0.
		return std::max(Distance::cut(std::abs(Distance::ball(q, 0.275f)) - 0.014f, slit), -q.y);
	}, 0.9f), Stuff::paint(COPPER, 0.35), Transform::at({0, 0.92, 0}), [](Stuff& stuff, const Vec3& q) { if (std::abs(std::sin(std::atan2(q.z, q.x) * 8)) < 0.13f) stuff.color = stuff.color * 0.75; });
	// The telescope uses the same direction as the slit and starts straight above the dome's
	// centre, so it lies in the middle of the opening; 0.045 fits within the 0.062 on each side.
	p.rod({Vec3(0, 1.0, 0), Vec3(0, 1.0, 0) + to * 0.46f}, 0.045, Stuff::paint(CHALK, 0.3));
	p.rod({Vec3(0, 1.0, 0) + to * 0.4f, Vec3(0, 1.0, 0) + to * 0.47f}, 0.055, GILT), p.glow(Vec3(0, 1.02, 0) + to * 0.14f, {0.6, 0.6, 1}, 1);
	for (const auto& [x, z] : {std::pair{-0.3, 0.24}, {0.3, -0.22}}) {
		p.tower({x, 0.1, z}, 0.1, 0.32, CREAM, tall), p.dome({x, 0.42, z}, 0.11, 0.1, Stuff::paint(COPPER, 0.4)), p.ball({x, 0.53, z}, 0.014, GILT);
	}
	p.door(P::LEFT, {0, 0.16, 0.332}, NAVY, 0.2), p.tree({-0.42, 0, -0.1}, 0.34, P::TALL), p.tree({0.4, 0, 0.32}, 0.34, P::TALL);
	p.bush({-0.3, 0, 0.44}, 0.05), p.lamp({0.2, 0, 0.46}, 0.26);
}
void great_hall(P& p) {
	plinth(p);
	const P::Windows tall{.apart = 0.13, .storey = 0.27, .wide = 0.44, .tall = 0.66, .frame = GOLD, .lit = 0.95};
	p.box({0, 0.04, -0.02}, {0.86, 0.05, 0.84}, Stuff::paint(CHALK, 0.8)), p.house({0, 0.09, -0.06}, {0.76, 0.54, 0.66}, STONE, tall);
	p.box({0, 0.63, -0.02}, {0.84, 0.04, 0.78}, Stuff::paint(CHALK, 0.6)), p.parapet({0, 0.67, -0.06}, {0.76, 0.05, 0.66}, CHALK, SLATE);
	// The columns stand on the base at 0.09 and, being 0.54 high, end at 0.63, the underside of
	// the cornice.
	p.columns(P::LEFT, {0, 0.09, 0.34}, 0.5, 0.54, 6), p.box({0, 0.67, 0.28}, {0.6, 0.03, 0.2}, Stuff::paint(CHALK, 0.6));
	p.gable({0, 0.7, 0.28}, {0.58, 0.17, 0.18}, P::ALONG_Z, GOLD, CHALK, 0.02), p.steps(P::LEFT, {0, 0.04, 0.36}, 0.54, 3, CHALK);
	// The quarter turn is applied first and stands the disc on edge; the wall placement then
	// carries it to the front. Its z of 0.375 is just ahead of the gable's face at 0.28 + 0.09 =
	// 0.37.
	p.put(Form::can(0.055f, 0.008f, 0.003f), GILT, P::wall(P::LEFT, {0, 0.75, 0.375}) * Transform(turned(Vec3(PI / 2, 0, 0)), {0, 0, 0}));
	p.tower({0, 0.68, -0.08}, 0.235, 0.24, STONE, tall), p.can({0, 0.92, -0.08}, 0.265, 0.03, Stuff::paint(CHALK, 0.6));
	// The sine of eight times the angle is zero sixteen times in a turn, which gives sixteen
	// darker seams.
	p.dome({0, 0.95, -0.08}, 0.245, 0.28, GILT, [](Stuff& stuff, const Vec3& q) { if (std::abs(std::sin(std::atan2(q.z, q.x) * 8)) < 0.15f) stuff.color = stuff.color * 0.7; });
	p.can({0, 1.22, -0.08}, 0.055, 0.09, Stuff::paint(CHALK, 0.5)), p.dome({0, 1.31, -0.08}, 0.065, 0.08, GILT), p.flag({0, 1.38, -0.08}, 0.22, RED);
	// Three corners get a turret; the one at -x and -z, behind the dome, has none.
	for (const Vec3& at : {Vec3(-0.35, 0.68, 0.22), Vec3(0.35, 0.68, 0.22), Vec3(0.35, 0.68, -0.34)}) {
		p.can(at, 0.045, 0.1, Stuff::paint(CHALK, 0.6)), p.dome(at + Vec3(0, 0.1, 0), 0.052, 0.06, GILT);
	}
	p.door(P::LEFT, {0, 0.09, 0.275}, RED.darkened(0.3), 0.28), p.glow({0, 0.5, 0.5}, WARM, 1.6), p.glow({0.55, 0.5, -0.1}, WARM, 1.4);
	p.lamp({-0.4, 0.04, 0.43}, 0.26), p.lamp({0.4, 0.04, 0.43}, 0.26);
}
void stadium(P& p) {
	p.ground(Skin::paving);
	// Measures a rounded rectangle in plan only: y is set to zero, so the shape goes straight up
	// and other terms must limit its height.
	const auto round = [](const Vec3& q, float x, float z) { return Distance::box({q.x, 0, q.z}, {x, 1, z}, std::min(x, z) * 0.8f); };
	// A bowl of seats around the pitch, lower toward whoever looks in.
	p.put(Form::make({-0.48, 0, -0.48}, {0.48, 0.36, 0.48}, [=](const Vec3& q) {
		// The inner edge widens with height, which makes the sloping seats: 0.27 by 0.21 at the
		// ground, but about 0.39 by 0.36 at y 0.2.
		const float out = round(q, 0.47f, 0.47f), in = round(q, 0.27f + q.y * 0.62f, 0.21f + q.y * 0.76f);
		// The third term slants the rim: 0.304 at x and z of -0.3, but 0.136 at 0.3. The factors
		// make up for slopes that would overstate distance: the inner wall's gradient reaches
		// about sqrt(1 + 0.76 * 0.76) = 1.26, and 0.78 brings it below 1.
		return std::max({out, -in * 0.78f, (q.y - 0.22f + 0.14f * (q.x + q.z)) * 0.95f, -q.y});
	}, 0.8f), Stuff::paint(CHALK, 0.6), {}, [=](Stuff& stuff, const Vec3& q) {
		// Repeats the slanted rim from the shape above, and the flags below use it a third time.
		// All three must change together, or colours and flags leave the edge.
		const float turn = std::atan2(q.z, q.x), rim = 0.22f - 0.14f * (q.x + q.z);
		if (round(q, 0.45f, 0.45f) < -0.004f && q.y < rim - 0.004f) {
			// Rows are 1 / 46 high, and the full turn is split into 16 blocks. Adding PI first
			// makes the angle start from zero.
			const int row = int(std::floor(q.y * 46)), block = int(std::floor((turn + PI) * 8 / PI));
			// Scatters chalk seats through the blocks. Row 1 of block 2 gives 1 + 6 = 7 and is
			// chalk; row 2 of block 3 gives 11, leaves 4, and takes the odd block's blue.
			stuff.color = (row + block * 3) % 7 == 0 ? CHALK : block % 2 ? BLUE : RED;
		} else if (q.y > 0.03f && q.y < rim - 0.035f && std::abs(std::sin(turn * 14)) > 0.35f) {
			stuff.color = {0.26, 0.46, 0.76};
		}
	});
	p.box({0, 0, 0}, {0.56, 0.02, 0.46}, Stuff::paint(GREEN, 0.9), [](Stuff& stuff, const Vec3& q) {
		// Mown stripes 1 / 18 wide. With 50 added, x from -0.28 to 0.28 gives about 45 to 55, so
		// the stripe number stays positive.
		stuff.color = int(std::floor(q.x * 18 + 50)) % 2 ? Color(0.38, 0.66, 0.26) : Color(0.46, 0.74, 0.32);
		const float x = std::abs(q.x), z = std::abs(q.z), line = 0.006f;
		// Because x and z are absolute, each test draws its line on both halves of the pitch. A
		// line reaches 0.006 to either side of its place.
		if (x < line || std::abs(glm::length(Vec2(q.x, q.z)) - 0.06f) < line || (std::abs(x - 0.22f) < line && z < 0.16f) || (std::abs(z - 0.16f) < line && x < 0.22f) || (std::abs(x - 0.15f) < line && z < 0.07f)) stuff.color = CHALK;
	});
	for (const Vec3& foot : {Vec3(-0.44, 0, -0.44), Vec3(0.46, 0, -0.42), Vec3(-0.42, 0, 0.46)}) {
		const Vec3 top = foot + Vec3(0, 0.86, 0), way = normalized(Vec3(0, 0, 0) - top);
		p.rod({foot, top}, 0.014, Stuff::paint(SLATE, 0.5));
		// Tilts the panel about its own x axis first, then swings it about y to face the pitch.
		// Swapping the two would tilt every panel about the same world axis.
		const Transform place(turned(Vec3(0, std::atan2(way.x, way.z), 0)) * turned(Vec3(0.5, 0, 0)), top);
		p.on(place, {0, 0, 0}, {0.2, 0.12, 0.02}, Stuff::paint(SLATE, 0.5));
		// Multiplying by the panel's placement keeps the light on its face, 0.014 forward along
		// the panel's own z.
		p.neon(Form::box({0.09, 0.05, 0.006}), {1, 0.97, 0.86}, place * Transform::at({0, 0, 0.014}), 2);
		p.glow(top + way * 0.25f, {1, 0.95, 0.84}, 5);
	}
	for (int i = 0; i < 8; ++i) p.flag({0.45 * std::cos(TAU * i / 8 + 0.2), 0.22 - 0.14 * 0.45 * (std::cos(TAU * i / 8 + 0.2) + std::sin(TAU * i / 8 + 0.2)), 0.45 * std::sin(TAU * i / 8 + 0.2)}, 0.15, i % 2 ? YELLOW : RED);
}
// A tree of platforms, with a park on each.
void sky_garden(P& p) {
	p.ground(Skin::lawn);
	p.can({0, 0, 0}, 0.34, 0.02, Stuff::paint(WHITE), Skin::paving);
	const P::Windows glass{.apart = 0.09, .storey = 0.22, .wide = 0.84, .tall = 0.84, .frame = CHALK, .lit = 0.9, .glass = {0.3, 0.62, 0.74}};
	p.tower({0, 0, 0}, 0.15, 2.2, SKY, glass);
	for (int i = 0; i < 6; ++i) {
		const double turn = TAU * i / 6;
		// Each strut climbs through four points and turns by 0.5 between them: wide at the foot,
		// close to the tower at 0.6 and 1.4, and out again to 0.36 under the top platform.
		p.rod({{0.3 * std::cos(turn), 0, 0.3 * std::sin(turn)}, {0.15 * std::cos(turn + 0.5), 0.6, 0.15 * std::sin(turn + 0.5)}, {0.16 * std::cos(turn + 1.0), 1.4, 0.16 * std::sin(turn + 1.0)}, {0.36 * std::cos(turn + 1.5), 2.1, 0.36 * std::sin(turn + 1.5)}}, 0.022, Stuff::paint(CHALK, 0.4));
	}
	int step = 0;
	for (const auto& [y, radius] : {std::pair{0.55, 0.32}, {1.05, 0.36}, {1.58, 0.4}, {2.14, 0.47}}) {
		p.cone({0, y - 0.07, 0}, radius * 0.7, radius, 0.07, Stuff::paint(CHALK, 0.4));
		p.can({0, y, 0}, radius, 0.025, Stuff::paint(WHITE), Skin::lawn);
		// The bounds are the same for every platform, so they must hold the widest ring: 0.47 +
		// 0.012 = 0.482, within 0.5.
		p.neon(Form::make({-0.5, -0.02, -0.5}, {0.5, 0.02, 0.5}, [radius = float(radius)](const Vec3& q) { return Distance::ring(q, radius, 0.012f); }, 1, 0), {0.5, 0.95, 0.75}, Transform::at({0, y + 0.01, 0}), 1);
		const int count = 5 + step * 2;
		for (int i = 0; i < count; ++i) {
			// Each platform starts 0.3 of a gap further round than the one below, which keeps the
			// plants from lining up.
			const double turn = TAU * (i + 0.3 * step) / count, out = radius * 0.8;
			const Vec3 at(out * std::cos(turn), y + 0.02, out * std::sin(turn));
			// The kinds repeat in threes. The lowest platform's five places get blossom, round,
			// bush, blossom, round.
			if (i % 3 == 2) p.bush(at, 0.05, PINK);
			else p.tree(at, 0.2 + 0.03 * step, i % 3 ? P::ROUND : P::BLOSSOM);
		}
		++step;
	}
	// The top lawn's surface is at 2.14 + 0.025 = 2.165, the base for the pool and both trees.
	p.can({0, 2.165, 0}, 0.2, 0.01, Stuff::paint(WHITE), Skin::water), p.tree({0.04, 2.165, -0.04}, 0.62);
	p.tree({-0.2, 2.165, 0.1}, 0.34, P::BLOSSOM);
	p.door(P::LEFT, {0, 0.02, 0.152}, GREEN, 0.2), p.lamp({0.3, 0, 0.36}, 0.26), p.bench({-0.2, 0.02, 0.34}, PI);
	p.flowers({0.36, 0, -0.1}, 0.1, 0.3, 12, {RED, PINK, YELLOW, WHITE}), p.glow({0.4, 1.3, 0.4}, {0.6, 1, 0.8}, 1.6);
}

}  // namespace

std::vector<Site> Places::landmarks() {
	return {{"landmark_clock_tower", clock_tower}, {"landmark_market_hall", market_hall}, {"landmark_lighthouse", lighthouse}, {"landmark_grand_station", grand_station},
		{"landmark_observatory", observatory}, {"landmark_great_hall", great_hall}, {"landmark_stadium", stadium}, {"landmark_sky_garden", sky_garden}};
}
