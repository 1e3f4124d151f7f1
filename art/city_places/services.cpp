/*
 * Models the town's power plants, fire stations and police stations out of simple solids. Each
 * building function receives a Plot, lays the ground, stacks the main masses upward from it and
 * then sets signs, lamps and vehicles around them. Parts that recur, such as smokestack, pylon,
 * fire engine or badge, are helper functions drawing into the same Plot, which is all that the
 * functions share. Places::services() pairs the building functions with names, and is the one way
 * to reach them from outside. Heights are absolute numbers, so raising one mass means raising by
 * hand whatever stands on it.
 */
#include "places.h"

namespace {

using namespace Hue;
using P = Plot;

// ROOMS leaves skin and light at the struct's defaults. Designated fields must follow the order in
// which the struct declares them, or this will not compile.
const P::Windows HALL{.apart = 0.17, .storey = 0.3, .wide = 0.6, .tall = 0.66, .frame = CREAM, .lit = 1, .skin = Skin::bricks, .light = {1, 0.56, 0.16}}, ROOMS{.apart = 0.15, .storey = 0.24, .wide = 0.56, .tall = 0.58, .frame = CHALK, .lit = 0.85};

// The game's smoke rises from its end.
void power_stack(P& p) {
	// Position and height are fixed here, so the stack stands on the same spot in all three
	// plants. Stripes come from cutting the height into bands of 1/6 and reddening the odd ones:
	// q.y = 0.2 gives 1.2, floor 1, red; q.y = 0.4 gives floor 2 and stays chalk.
	p.cone({0.1, 0, -0.19}, 0.085, 0.055, 1.29, Stuff::paint(CHALK, 0.7), [](Stuff& stuff, const Vec3& q) { if (int(std::floor(q.y * 6)) % 2) stuff.color = RED; });
	p.bulb({0.16, 1.1, -0.13}, 0.014, RED, 0.4);
}
void cooling_tower(P& p, const Vec3& at, float radius, float high) {
	p.put(Form::make({-radius, 0, -radius}, {radius, high, radius}, [=](const Vec3& q) {
		// The outline is a parabola with its waist at 68% of the height. Near the ground the
		// factor is 0.66 + 0.72 * 0.4624, about 0.99, at the waist 0.66, at the rim about 0.73. It
		// must stay below 1, since the bounds reach only as far as radius.
		const float up = q.y / high, out = std::sqrt(q.x * q.x + q.z * q.z), wide = radius * (0.66f + 0.9f * (up - 0.68f) * (up - 0.68f) * 0.8f);
		// Turns the outline into a wall 0.024 thick, lying between wide - 0.024 and wide, then
		// cuts it flat at ground and rim, which leaves the top open. The 0.85 shortens the
		// distance, because a purely radial measure overstates it where the wall slopes. A teal
		// ring is painted 0.06 below the rim.
		return std::max({std::abs(out - wide + 0.012f) - 0.012f, -q.y, q.y - high}) * 0.85f;
	}, 0.8f, 0), Stuff::paint({0.93, 0.9, 0.84}, 0.85), Transform::at(at), [=](Stuff& stuff, const Vec3& q) { if (std::abs(q.y - high + 0.06f) < 0.022f) stuff.color = TEAL; });
	// Has to end inside the wall at the waist: for radius 0.2 it reaches 0.124, between the inner
	// face at 0.108 and the outer at 0.132. Wider and it would show outside, narrower and a gap
	// would open.
	p.can(at, radius * 0.62, high * 0.86, Stuff::paint(CHALK, 0.9));  // steam
}
// Wires leave on it.
void pylon(P& p, const Vec3& at, double high) {
	const Stuff iron = Stuff::paint(SLATE, 0.5);
	// Four legs start at the corners of a small square and lean in to one shared tip.
	for (double x : {-0.04, 0.04})
		for (double z : {-0.04, 0.04}) p.rod({at + Vec3(x, 0, z), at + Vec3(0, high, 0)}, 0.007, iron);
	for (double y : {0.66, 0.84}) {
		// The arm runs diagonally across the plot, so x and z carry opposite signs. The insulators
		// below repeat those signs and hang 0.005 in from the arm's ends.
		p.rod({at + Vec3(-0.1, high * y, 0.1), at + Vec3(0.1, high * y, -0.1)}, 0.008, iron);
		for (double side : {-1.0, 1.0}) p.can(at + Vec3(0.095 * side, high * y - 0.035, -0.095 * side), 0.009, 0.03, Stuff::paint(TEAL, 0.3));
	}
}
void transformer(P& p, const Vec3& at) {
	p.box(at, {0.11, 0.1, 0.09}, Stuff::paint(GREEN, 0.5), Skin::tin);
	for (double x : {-0.035, 0.0, 0.035}) {
		// The posts start at 0.1, the height of the box, and the balls cap them at 0.155. A change
		// to the box height has to be carried into both.
		p.can(at + Vec3(x, 0.1, 0), 0.009, 0.05, Stuff::paint(CREAM, 0.3)), p.ball(at + Vec3(x, 0.155, 0), 0.011, Stuff::paint(ORANGE, 0.3));
	}
}
void bolt(P& p, P::Side side, const Vec3& middle, double size) {
	// The outline is drawn in units from -1 to 1 in height, so size is half the finished height:
	// 0.11 gives a bolt 0.22 tall. Scaling is the rightmost factor and happens first; the wall
	// transform then turns the sign and moves it to middle.
	p.neon(P::plate({{0.2, 1}, {-0.5, -0.12}, {-0.08, -0.12}, {-0.24, -1}, {0.5, 0.2}, {0.08, 0.2}, {0.5, 1}}, 0.2), YELLOW, P::wall(side, middle) * Transform(Basis(float(size)), {0, 0, 0}), 1.4);
}

void plant(P& p) {
	p.ground(Skin::tarmac);
	// The gable starts at 0.5, the height of the house, and repeats its footprint.
	p.house({-0.14, 0, 0.02}, {0.6, 0.5, 0.7}, TEAL, HALL), p.gable({-0.14, 0.5, 0.02}, {0.6, 0.16, 0.7}, P::ALONG_Z, SLATE, TEAL, 0.03);
	power_stack(p);
	// The front wall lies at 0.02 + 0.35 = 0.37; door and bolt are set slightly ahead of it so
	// that they are not buried.
	p.box({-0.14, 0, 0.38}, {0.22, 0.22, 0.012}, Stuff::paint(YELLOW, 0.5), Skin::boards), bolt(p, P::LEFT, {-0.14, 0.46, 0.385}, 0.11);
	pylon(p, {0.38, 0, 0.34}, 0.62), transformer(p, {0.3, 0, -0.02}), transformer(p, {0.3, 0, 0.14});
	p.fence({0.47, 0, -0.46}, {0.47, 0, 0.47}, SLATE, 0.09), p.lamp({0.12, 0, 0.44}, 0.27);
}
void plant_with_coal(P& p) {
	p.ground(Skin::tarmac);
	cooling_tower(p, {0.24, 0, 0.16}, 0.2f, 0.62f), power_stack(p);
	p.house({-0.22, 0, -0.08}, {0.44, 0.46, 0.68}, TEAL, HALL), p.parapet({-0.22, 0.46, -0.08}, {0.46, 0.05, 0.7}, CREAM, SLATE);
	bolt(p, P::LEFT, {-0.22, 0.36, 0.265}, 0.1);
	// The two dark heaps stand about 0.16 apart with foot radii of 0.11 and 0.08, so their feet
	// run into each other.
	p.cone({-0.26, 0, 0.38}, 0.11, 0.01, 0.1, Stuff::paint({0.17, 0.17, 0.2}, 0.8));
	p.cone({-0.1, 0, 0.4}, 0.08, 0.01, 0.08, Stuff::paint({0.17, 0.17, 0.2}, 0.8)), pylon(p, {0.4, 0, -0.36}, 0.62), transformer(p, {0.38, 0, 0.42});
	p.lamp({0.1, 0, 0.45}, 0.27);
}
void great_plant(P& p) {
	p.ground(Skin::tarmac);
	cooling_tower(p, {-0.28, 0, -0.26}, 0.24f, 0.96f), cooling_tower(p, {-0.27, 0, 0.2}, 0.22f, 0.84f), power_stack(p);
	p.house({0.2, 0, 0.08}, {0.44, 0.6, 0.56}, TEAL, HALL), p.box({0.2, 0.6, 0.08}, {0.48, 0.03, 0.6}, Stuff::paint(CREAM, 0.5));
	// Second tier: the slab over the first ends at 0.6 + 0.03 = 0.63, where this house begins, and
	// its own roof slab follows at 0.63 + 0.2 = 0.83.
	p.house({0.2, 0.63, 0.08}, {0.3, 0.2, 0.4}, TEAL.lightened(0.2), HALL), p.box({0.2, 0.83, 0.08}, {0.34, 0.025, 0.44}, Stuff::paint(ORANGE, 0.5));
	bolt(p, P::LEFT, {0.2, 0.5, 0.365}, 0.13), bolt(p, P::RIGHT, {0.425, 0.5, 0.08}, 0.13);
	// The hall's left face is at -0.02 and the pipe runs on to 0, so its end is hidden inside the
	// wall.
	p.rod({{-0.1, 0.3, 0.1}, {0.0, 0.3, 0.1}}, 0.04, Stuff::paint(ORANGE, 0.4));
	p.box({0.06, 0, 0.365}, {0.14, 0.18, 0.012}, Stuff::paint(YELLOW, 0.5), Skin::boards);
	transformer(p, {0.34, 0, 0.43}), transformer(p, {0.2, 0, 0.43}), pylon(p, {-0.42, 0, 0.42}, 0.5), p.lamp({0.46, 0, 0.46}, 0.26);
}

void engine(P& p, const Vec3& at, double turn) {
	p.car(at, RED, turn, true);
	// Ladder rails and beacon are given in the vehicle's own frame and rotated by the same turn as
	// the car, which keeps them on its roof whichever way it faces.
	const Basis frame = turned(Vec3(0, turn, 0));
	p.rod({at + frame * Vec3(-0.1, 0.145, 0.015), at + frame * Vec3(0.1, 0.135, 0.015)}, 0.005, Stuff::paint(CHALK, 0.4));
	p.rod({at + frame * Vec3(-0.1, 0.145, -0.015), at + frame * Vec3(0.1, 0.135, -0.015)}, 0.005, Stuff::paint(CHALK, 0.4));
	p.bulb(at + frame * Vec3(0.05, 0.125, 0), 0.014, BLUE, 0.4);
}
void gates(P& p, const Vec3& at, int count, double wide) {
	for (int i = 0; i < count; ++i) {
		// Centres the row on at. Two gates get factors -0.5 and 0.5, three get -1, 0 and 1; the
		// divisor must stay 2.0, as integer division would push an even row off centre. The pitch
		// is 1.16 * wide and a frame takes wide + 0.03, so frames begin to overlap once wide falls
		// under about 0.19.
		const Vec3 gate = at + Vec3((i - (count - 1) / 2.0) * wide * 1.16, 0, 0);
		p.box(gate, {wide + 0.03, 0.26, 0.014}, Stuff::paint(CREAM, 0.6)), p.box(gate + Vec3(0, 0, 0.006), {wide, 0.24, 0.014}, Stuff::paint(CHALK, 0.5), [=](Stuff& stuff, const Vec3& q) {
			// Paints the grooves between door slats: the sine crosses zero every PI / 52, about
			// 0.06, and the 0.2 limit makes each groove nearly 0.008 high.
			if (std::abs(std::sin(q.y * 52)) < 0.2f) stuff.color = SLATE.lightened(0.3);
		});
		for (double x : {-0.25, 0.25}) p.window(P::LEFT, gate + Vec3(x * wide, 0.15, 0.012), wide * 0.26, 0.045, CHALK);
	}
}
void fire_station(P& p) {
	p.ground(Skin::paving);
	p.house({-0.06, 0, -0.12}, {0.76, 0.32, 0.58}, RED, HALL), p.parapet({-0.06, 0.32, -0.12}, {0.78, 0.05, 0.6}, CREAM, SLATE);
	gates(p, {-0.12, 0, 0.175}, 2, 0.22);
	// The tower stands on the main roof at 0.32, and its storey of 0.25 goes exactly twice into
	// the height of 0.5.
	p.house({0.22, 0.32, -0.26}, {0.2, 0.5, 0.22}, RED, {.apart = 0.2, .storey = 0.25, .wide = 0.5, .tall = 0.6, .frame = CREAM, .lit = 1, .skin = Skin::bricks});
	p.hip({0.22, 0.82, -0.26}, {0.2, 0.14, 0.22}, SLATE, 0.03), p.bulb({0.22, 0.99, -0.26}, 0.026, RED, 1);
	engine(p, {-0.26, 0, 0.36}, PI / 2 + 0.15), p.can({0.36, 0, 0.3}, 0.02, 0.07, Stuff::paint(YELLOW, 0.4));
	p.ball({0.36, 0.075, 0.3}, 0.02, Stuff::paint(YELLOW, 0.4)), p.flag({0.42, 0, 0.12}, 0.42, RED), p.lamp({0.44, 0, 0.44}, 0.27);
}
void great_fire_station(P& p) {
	p.ground(Skin::paving);
	p.house({-0.04, 0, -0.1}, {0.84, 0.32, 0.64}, RED, HALL), p.box({-0.04, 0.32, -0.1}, {0.88, 0.03, 0.68}, Stuff::paint(CREAM, 0.6));
	gates(p, {-0.06, 0, 0.225}, 3, 0.21);
	p.house({-0.08, 0.35, -0.12}, {0.74, 0.42, 0.56}, RED, {.apart = 0.15, .storey = 0.21, .wide = 0.6, .tall = 0.6, .frame = CREAM, .lit = 0.85, .skin = Skin::bricks});
	p.parapet({-0.08, 0.77, -0.12}, {0.76, 0.05, 0.58}, CREAM, SLATE);
	p.house({0.24, 0.35, -0.24}, {0.24, 0.9, 0.26}, RED, {.apart = 0.24, .storey = 0.225, .wide = 0.5, .tall = 0.6, .frame = CREAM, .lit = 1, .skin = Skin::bricks});
	p.box({0.24, 1.25, -0.24}, {0.3, 0.03, 0.32}, Stuff::paint(CREAM, 0.6)), p.hip({0.24, 1.28, -0.24}, {0.24, 0.18, 0.26}, SLATE, 0.03);
	p.bulb({0.24, 1.49, -0.24}, 0.032, RED, 1.4), p.clock(P::LEFT, {0.24, 1.12, -0.105}, 0.07);
	// A landing pad. All of the disc turns dark except a rim beyond 0.14 and the letter H, made of
	// two bars at x = -0.05 and 0.05 and a crossbar between them. So (0.05, 0) stays yellow and
	// (0.1, 0) goes dark.
	p.can({-0.24, 0.78, -0.1}, 0.17, 0.016, Stuff::paint(YELLOW, 0.5), [](Stuff& stuff, const Vec3& q) { if (glm::length(Vec2(q.x, q.z)) < 0.14f && !(std::abs(std::abs(q.x) - 0.05f) < 0.014f && std::abs(q.z) < 0.07f) && !(std::abs(q.z) < 0.013f && std::abs(q.x) < 0.05f)) stuff.color = IRON; });
	engine(p, {-0.28, 0, 0.38}, PI / 2 + 0.1), engine(p, {0.2, 0, 0.38}, PI / 2 - 0.1), p.flag({0.46, 0, 0.2}, 0.44, RED);
	p.lamp({0.46, 0, 0.46}, 0.26);
}

// The beacon sits straight above the car's centre, so unlike the engine's fittings it needs no
// rotation.
void patrol(P& p, const Vec3& at, double turn) { p.car(at, CHALK, turn), p.bulb(at + Vec3(0, 0.1, 0), 0.014, BLUE, 0.5); }
void blue_lamp(P& p, const Vec3& at) { p.can(at, 0.01, 0.2, Stuff::paint(IRON, 0.5)), p.bulb(at + Vec3(0, 0.22, 0), 0.03, {0.24, 0.5, 1}, 0.9); }
void shield(P& p, P::Side side, const Vec3& middle, double size) {
	// The outline mirrors left to right and spans -1 to 0.8 in height, so middle is not its exact
	// centre: at size 0.1 it hangs 0.1 below and rises 0.08 above.
	p.neon(P::plate({{-0.8, 0.8}, {0, 0.62}, {0.8, 0.8}, {0.76, -0.2}, {0.42, -0.7}, {0, -1}, {-0.42, -0.7}, {-0.76, -0.2}}, 0.2), GOLD, P::wall(side, middle) * Transform(Basis(float(size)), {0, 0, 0}), 0.9);
}
void police_station(P& p) {
	p.ground(Skin::paving);
	p.house({-0.08, 0, -0.1}, {0.7, 0.52, 0.6}, BLUE, ROOMS), p.parapet({-0.08, 0.52, -0.1}, {0.74, 0.06, 0.64}, CHALK, SLATE);
	p.box({-0.08, 0.25, -0.1}, {0.72, 0.03, 0.62}, Stuff::paint(CHALK, 0.6));
	// The columns are 0.24 high and the porch slab rests on them at 0.24.
	p.columns(P::LEFT, {-0.08, 0, 0.28}, 0.26, 0.24, 2), p.box({-0.08, 0.24, 0.24}, {0.36, 0.035, 0.14}, Stuff::paint(CHALK, 0.6));
	p.door(P::LEFT, {-0.08, 0, 0.205}, NAVY, 0.2), shield(p, P::LEFT, {-0.08, 0.42, 0.215}, 0.075);
	p.rod({{0.12, 0.53, -0.24}, {0.12, 0.96, -0.24}}, 0.009, Stuff::paint(CHALK, 0.4));
	p.rod({{0.05, 0.84, -0.24}, {0.19, 0.84, -0.24}}, 0.006, Stuff::paint(CHALK, 0.4));
	p.can({-0.2, 0.53, -0.08}, 0.07, 0.05, Stuff::paint(CHALK, 0.5));
	// The ball's centre is at 0.6 and its drum ends at 0.58, so the lower part of the ball sinks
	// into the drum.
	p.neon(Form::ball(0.065f), {0.3, 0.55, 1}, Transform::at({-0.2, 0.6, -0.08}), 1.6);
	blue_lamp(p, {-0.36, 0, 0.34}), blue_lamp(p, {0.2, 0, 0.34}), patrol(p, {0.38, 0, -0.1}, PI / 2), patrol(p, {0.38, 0, 0.2}, PI / 2);
	p.bush({-0.4, 0, 0.44}, 0.045), p.lamp({0.45, 0, 0.45}, 0.27);
}
void great_police_station(P& p) {
	p.ground(Skin::paving);
	p.house({-0.06, 0, -0.08}, {0.8, 0.5, 0.72}, BLUE, ROOMS), p.box({-0.06, 0.5, -0.08}, {0.84, 0.035, 0.76}, Stuff::paint(CHALK, 0.6));
	p.house({-0.1, 0.53, -0.12}, {0.6, 0.48, 0.54}, BLUE, ROOMS), p.parapet({-0.1, 1.01, -0.12}, {0.64, 0.05, 0.58}, CHALK, SLATE);
	// The columns start at 0.04, level with the door sill, and end at 0.34 under the slab; the
	// gable above begins at 0.37, slightly inside the slab so that no seam shows.
	p.columns(P::LEFT, {-0.06, 0.04, 0.36}, 0.4, 0.3, 4), p.box({-0.06, 0.34, 0.33}, {0.5, 0.035, 0.14}, Stuff::paint(CHALK, 0.6));
	p.gable({-0.06, 0.37, 0.33}, {0.46, 0.1, 0.12}, P::ALONG_Z, CHALK, CHALK, 0.015), p.steps(P::LEFT, {-0.06, 0, 0.29}, 0.46, 3);
	p.door(P::LEFT, {-0.06, 0.04, 0.29}, NAVY, 0.2);
	// The badges belong to the upper block, whose faces lie at z = 0.15 and x = 0.2; both stand
	// 0.015 clear of them.
	shield(p, P::LEFT, {-0.1, 0.82, 0.165}, 0.1), shield(p, P::RIGHT, {0.215, 0.82, -0.12}, 0.1);
	p.can({-0.1, 1.02, -0.12}, 0.12, 0.08, Stuff::paint(CHALK, 0.5));
	p.neon(Form::ball(0.11f), {0.3, 0.55, 1}, Transform::at({-0.1, 1.16, -0.12}), 1.6);
	p.rod({{0.12, 1.02, -0.3}, {0.12, 1.5, -0.3}}, 0.009, Stuff::paint(CHALK, 0.4));
	p.cone({0.12, 1.26, -0.26}, 0.01, 0.06, 0.04, Stuff::paint(CHALK, 0.4)), blue_lamp(p, {-0.4, 0, 0.42}), blue_lamp(p, {0.3, 0, 0.42});
	patrol(p, {0.43, 0, -0.24}, PI / 2), patrol(p, {0.43, 0, 0.04}, PI / 2);
}

}  // namespace

std::vector<Site> Places::services() {
	// A building function becomes visible to the rest of the program only through an entry here,
	// since the functions above are local to their file.
	return {{"power_a", plant}, {"power_b", plant_with_coal}, {"power_big", great_plant}, {"fire", fire_station}, {"fire_big", great_fire_station}, {"police", police_station}, {"police_big", great_police_station}};
}
