/*
 * Builds small three-dimensional pictures by code: each drawing function takes an empty Thing,
 * usually sets its pose, then puts solids into it one after another, each with a stuff and
 * sometimes a finish that changes colour, glow or surface at a point p. Helpers such as bit,
 * chuck, nozzle, plating and fan_blades hold the shapes that several drawings need. The drawing
 * functions keep no state between them, so they may run in any order. Finds::parts() draws nothing
 * itself; it pairs each function with a name and a number, and there the order of the table does
 * matter.
 */
#include "finds.h"

#include "gem.h"

#include "art/paint/noise.h"

// The rig's parts, five pictures for the ten tiers of each line. They begin as what anybody has in a garage, and end
// as what nobody should own: bigger, shinier, then glowing.
using namespace Solids;
using namespace Stuffs;

namespace {

const Color INKY(0.07, 0.06, 0.09), ICE(0.6, 0.92, 1), VIOLET(0.62, 0.4, 1);

// ---- Drill: its point is on the right, as on the rig.

void bit(Thing& thing, double radius, double length, int turns, double thread, const Stuff& stuff, const Finish& finish = {}) {
	thing.put(Solid{Vec3(0, -radius - thread, -radius - thread), Vec3(length, radius + thread, radius + thread), [=](const Vec3& p) {
		// The cone's radius shrinks evenly towards the point: with radius 0.42 and length 1.9 it
		// is 0.21 at x = 0.95. Past the point it goes negative, but the bounds end there.
		const float cone = float(radius) * (1 - p.x / float(length)), away = std::sqrt(p.y * p.y + p.z * p.z);
		// The phase grows by a full circle for each turn along x and falls by one circle round the
		// axis, which makes a single spiral. The jump of atan2 from PI to -PI is a whole circle,
		// so the sine shows no seam. Once the cone is thinner than 0.25 the ridge shrinks with it,
		// or the thread would swallow the point.
		const float ridge = float(thread) * std::sin(p.x / float(length) * float(TAU) * float(turns) - std::atan2(p.z, p.y)) * std::min(1.0f, cone * 4);
		// The larger of two distances keeps only what lies inside both, so -p.x cuts the base flat
		// at x = 0. The 0.8 tones down the first value, because on a sloping, ridged surface the
		// plain radial difference is larger than the true distance.
		return std::max((away - cone - ridge) * 0.8f, -p.x);
	}, 0.76f}, stuff, finish);
}
// Holder behind the bit. Cans stand along y, so a quarter turn about z lays them along x. The
// front one reaches from -0.44 to 0.04, just over the bit's base at x = 0, and the narrower one
// behind overlaps it in turn, so no gap shows.
void chuck(Thing& thing, double radius, const Stuff& stuff) {
	thing.put(can(radius, 0.24, 0.06).at({-0.2, 0, 0}, {0, 0, PI / 2}), stuff), thing.put(can(radius * 0.6, 0.3, 0.04).at({-0.6, 0, 0}, {0, 0, PI / 2}), metal({0.4, 0.42, 0.46}, 0.3));
	// The six balls are centred on the rim itself, so half of each stands out as a bolt head.
	for (int i = 0; i < 6; ++i) thing.put(ball(0.08, {-0.2, radius * std::cos(i * TAU / 6), radius * std::sin(i * TAU / 6)}), metal(STEEL));
}
void auger(Thing& thing) {
	thing.pose({0, 0.35, 0.4});
	thing.put(rod({-0.6, 0, 0}, {1.4, 0, 0}, 0.13, 0.05), metal(STEEL, 0.35)), bit(thing, 0.42, 1.9, 4, 0.14, metal({0.66, 0.6, 0.56}, 0.4), worn({0.5, 0.26, 0.14}, 0.8)), chuck(thing, 0.4, paint({0.35, 0.4, 0.45}));
}
void tungsten(Thing& thing) {
	thing.pose({0, 0.35, 0.4});
	bit(thing, 0.68, 1.9, 3, 0.11, metal({0.72, 0.76, 0.84}, 0.2)), chuck(thing, 0.66, paint(YELLOW, 0.25));
}
void diamond_tip(Thing& thing) {
	thing.pose({0, 0.35, 0.4});
	bit(thing, 0.72, 1.6, 3, 0.1, metal(GOLD, 0.2)), chuck(thing, 0.7, paint(INKY, 0.2));
	// The quarter turn about z brings the crystal's long axis from y to x, in line with the bit.
	Gem::crystal(0.26, 0.85, 8).put(thing, ICE, 0.35, {turned(Vec3(0, 0, -PI / 2)), {1.1, 0, 0}}, 1);
	// The small stones follow the taper: x grows while both the swing in y and the depth z shrink,
	// from 0.62 at the first to 0.14 at the ninth. All stay at positive z, the side that faces
	// front.
	for (int i = 0; i < 9; ++i) Gem::cut(6, 0.1, 0.1, 1).put(thing, ICE, 0.5, Transform::at({0.2 + 0.1 * i, 0.56 * std::cos(i * 1.1) * (1 - 0.07 * i), 0.62 - 0.06 * i}));
}
void grudge(Thing& thing) {
	thing.pose({0, 0.35, 0.4});
	bit(thing, 0.84, 1.8, 2, 0.14, metal({0.22, 0.2, 0.24}, 0.25)), chuck(thing, 0.82, gloss({0.8, 0.08, 0.08}));
	for (int i = 0; i < 15; ++i) {
		// The spikes wind round the cone, and far is the distance of each root from the axis. It
		// repeats the taper of the bit above with a slightly larger radius: at i = 10, x is 1.08
		// and far is 0.344 where the cone measures 0.336. A new radius or length for the bit must
		// be carried over here, or the spikes float or sink.
		const double x = 0.08 + i * 0.1, turn = i * 0.82, far = 0.86 * (1 - x / 1.8);
		const Vec3 out(0, std::cos(turn), std::sin(turn));
		thing.put(rod(Vec3(x, 0, 0) + out * far, Vec3(x + 0.14, 0, 0) + out * (far + 0.26), 0.1, 0.015), metal({1, 0.8, 0.6}, 0.15));
	}
}
void argument(Thing& thing) {
	thing.pose({0, 0.35, 0.4});
	bit(thing, 0.95, 1.9, 3, 0.12, gloss({0.16, 0.1, 0.3}), [](Stuff& s, const Vec3& p) {
		// The same spiral phase as in bit(), so the 1.9 and the 3 must match the length and turns
		// passed there, or the glow drifts off the thread. Adding 1.4 moves the brightest line to
		// the flank of the ridge instead of its crest. Where the sine is below 0.35, hot is 0 and
		// the gloss stays as it was, without glow.
		const double hot = smoothstep(0.35, 1.0, std::sin(p.x / 1.9 * TAU * 3 - std::atan2(p.z, p.y) + 1.4));
		s.color = lerp(s.color, Color(0.75, 0.4, 1), hot), s.glow = float(hot * 1.7);
	});
	chuck(thing, 0.95, metal(GOLD, 0.15)), thing.put(ring(1.02, 0.08).at({0.12, 0, 0}, {0, 0, PI / 2}), light(VIOLET, 2)), thing.put(ball(0.12, {1.82, 0, 0}), light(WHITE, 3));
	thing.shine({1.9, 0, 0.6}, VIOLET, 6);
}

// ---- Thrusters: they blow downward.

void flame(Thing& thing, const Vec3& at, double radius, double length, const Color& color) {
	thing.put(rod(at, at + Vec3(0, -length, 0), radius, radius * 0.12), light(color, 1.4)), thing.put(rod(at, at + Vec3(0, -length * 0.55, 0.06), radius * 0.6, radius * 0.1), light({1, 0.96, 0.8}, 2.4));
}
// The profile lists radius and height from the top down: narrow waist, wide mouth, then a step
// back inwards at the lip. All of it scales with size, but blast is a plain length and does not:
// at size 0.86 the mouth is about 0.36 wide in radius, while a blast of 1.2 stays 1.2. The flame
// starts just under the lip, and a blast of zero or less leaves the nozzle cold.
void nozzle(Thing& thing, const Vec3& at, double size, const Stuff& stuff, const Color& fire, double blast) {
	thing.put(spun({{0.24 * size, 0.5 * size}, {0.2 * size, 0.28 * size}, {0.42 * size, -0.3 * size}, {0.34 * size, -0.3 * size}}, 0.03).at(at), stuff);
	if (blast > 0) flame(thing, at + Vec3(0, -0.32 * size, 0), 0.26 * size, blast, fire);
}
void lawnmower(Thing& thing) {
	thing.pose({0.2, -0.45, 0});
	thing.put(can(0.95, 0.24, 0.1, {0, -0.6, 0}), paint({0.2, 0.55, 0.22}, 0.3), worn()), thing.put(box({0.42, 0.34, 0.42}, 0.08, {0, 0, 0}), paint(RED, 0.3));
	// Cooling fins: four thin plates through the engine block at heights -0.18 to 0.18. They show
	// because they are 0.5 from the middle to the edge and the block only 0.42.
	for (int i = 0; i < 4; ++i) thing.put(box({0.5, 0.025, 0.5}, 0.01, {0, -0.18 + 0.12 * i, 0}), metal(STEEL));
	thing.put(can(0.2, 0.1, 0.03, {0, 0.42, 0}), paint(INKY)), thing.put(tube({{0.2, 0.45, 0.1}, {0.6, 0.65, 0.2}, {0.85, 0.5, 0.3}}, 0.03), Stuff::paint(CREAM, 0.9)), thing.put(rod({0.78, 0.6, 0.3}, {0.94, 0.42, 0.3}, 0.08), paint(INKY));
	thing.put(rod({-0.45, 0.1, 0}, {-0.95, 0.25, 0}, 0.14), metal({0.4, 0.36, 0.34}, 0.4));
	// A quarter turn about x points the axles along z. The cream hubs are 0.02 longer than the
	// tyres at each end, which keeps the two faces from falling together.
	for (double side : {-1.0, 1.0}) thing.put(can(0.27, 0.1, 0.05).at({0.72 * side, -0.85, 0.6}, {PI / 2, 0, 0}), paint(INKY, 0.6)), thing.put(can(0.13, 0.12, 0.02).at({0.72 * side, -0.85, 0.6}, {PI / 2, 0, 0}), paint(CREAM));
}
void burners(Thing& thing) {
	thing.put(box({0.9, 0.22, 0.36}, 0.08, {0, 0.75, 0}), paint(YELLOW, 0.3), worn());
	for (double x : {-0.5, 0.5}) nozzle(thing, {x, 0.15, 0}, 1, metal(STEEL), {1, 0.5, 0.1}, 0.95);
}
void jets(Thing& thing) {
	thing.pose({0, 0.25, 0});
	for (double x : {-0.62, 0.62}) {
		// A finish gets p in the coordinates of the whole picture, not of the solid: this can is
		// centred at y = 0.5, and the stripe from 0.72 to 0.88 lies near its top. Moving a solid
		// therefore means moving the numbers in its finish as well.
		thing.put(can(0.46, 0.62, 0.14, {x, 0.5, 0}), paint(CREAM, 0.2), [](Stuff& s, const Vec3& p) { if (p.y > 0.72f && p.y < 0.88f) s.color = RED; });
		// The big box begins at y = 1.05, the middle of the egg, so what the two have in common is
		// a dome that closes the top of the engine.
		thing.put(both(egg({0.44, 0.5, 0.44}, {x, 1.05, 0}), box({2, 1, 2}, 0, {0, 2.05, 0})), paint(RED, 0.2)), nozzle(thing, {x, -0.2, 0}, 1, metal({0.45, 0.45, 0.5}), {1, 0.5, 0.1}, 1.15);
	}
	thing.put(box({0.6, 0.12, 0.2}, 0.05, {0, 0.6, 0}), metal(STEEL));
}
void hot_rod(Thing& thing) {
	thing.pose({0, -0.2, 0});
	thing.put(box({0.98, 0.34, 0.42}, 0.1, {0, 0.55, 0}), gloss({0.1, 0.1, 0.14}));
	for (int i = 0; i < 3; ++i) thing.put(tube({{-0.7 + 0.7 * i, 0.85, 0.2}, {-0.7 + 0.7 * i, 1.2, 0.3}, {-0.45 + 0.7 * i, 1.4, 0.3}}, 0.13), metal({0.9, 0.93, 0.98}, 0.1)), nozzle(thing, {-0.66 + 0.66 * i, 0.0, 0.05}, 0.86, metal({0.9, 0.93, 0.98}, 0.12), {0.25, 0.6, 1}, 1.2);
	thing.put(plate({{-0.9, -0.15}, {-0.2, -0.05}, {-0.5, 0.05}, {0.4, 0.0}, {0.0, 0.12}, {0.85, 0.15}, {-0.2, 0.22}, {-0.9, 0.2}}, 0.03).at({0, 0.5, 0.43}), light({1, 0.5, 0.08}, 0.9));
}
void moon_shot(Thing& thing) {
	thing.pose({0, 0.2, 0});
	thing.put(spun({{0.56, -0.35}, {0.62, 0.3}, {0.5, 1.0}, {0.02, 1.75}}, 0.05), gloss({0.95, 0.95, 1}), [](Stuff& s, const Vec3& p) { if (p.y > 1.0f || p.y < -0.2f) s.color = {0.5, 0.25, 0.95}; });
	thing.put(ring(0.24, 0.06).at({0, 0.55, 0.56}, {PI / 2, 0, 0}), metal(GOLD)), thing.put(ball(0.22, {0, 0.55, 0.46}), gloss(ICE, 0.6));
	// One fin is drawn on the +x side and turned about y by thirds of a circle. Its inner edge
	// starts at about 0.5, inside the hull, so no gap opens at the joint.
	for (int i = 0; i < 3; ++i) thing.put(plate({{0.5, 0.3}, {1.05, -0.55}, {0.95, -0.75}, {0.48, -0.4}}, 0.06).at({0, 0, 0}, {0, i * TAU / 3 + 0.1, 0}), gloss({0.5, 0.25, 0.95}));
	nozzle(thing, {0, -0.6, 0}, 1.1, metal(GOLD, 0.15), {0.65, 0.4, 1}, 1.1), thing.shine({0, -1.2, 0.8}, VIOLET, 6);
}

// ---- Fuel tank

void thermos(Thing& thing) {
	thing.pose({0.1, 0, -0.25});
	thing.put(can(0.52, 0.95, 0.1, {0, -0.3, 0}), paint({0.16, 0.4, 0.36}, 0.3), [](Stuff& s, const Vec3& p) {
		const double a = p.x * 5, b = p.y * 5;
		// Each plaid square is 0.2 wide, since the coordinates are multiplied by 5. floor_mod
		// keeps the fraction between 0 and 1 for negative coordinates too; a plain remainder would
		// be negative there, pass both tests and paint that whole side in the line colour.
		if (floor_mod(b, 1.0) < 0.16 || floor_mod(a, 1.0) < 0.14) s.color = {0.9, 0.75, 0.4};
	});
	for (double y : {-1.22, 0.62}) thing.put(can(0.55, 0.07, 0.03, {0, y, 0}), metal(STEEL));
	thing.put(can(0.42, 0.3, 0.08, {0, 0.95, 0}), paint(RED, 0.3)), thing.put(tube({{0.4, 1.12, 0}, {0.68, 1.1, 0}, {0.68, 0.8, 0}, {0.4, 0.78, 0}}, 0.06), paint(RED, 0.3));
}
void oil_drum(Thing& thing) {
	thing.pose({0.25, 0.2, 0});
	thing.put(can(0.85, 1.1, 0.06), paint({0.12, 0.42, 0.62}, 0.3), worn({0.46, 0.24, 0.12}, 0.7));
	for (double y : {-1.05, -0.36, 0.36, 1.05}) thing.put(ring(0.85, 0.06, {0, y, 0}), paint({0.1, 0.34, 0.52}, 0.3));
	thing.put(can(0.16, 0.06, 0.03, {0.4, 1.14, 0.2}), metal(BRASS)), thing.put(join(ball(0.22, {0, -0.1, 0.84}), rod({0, -0.05, 0.84}, {0, 0.34, 0.82}, 0.17, 0.02), 0.05), gloss({1, 0.72, 0.12}, 0.3));
}
void bulk_tank(Thing& thing) {
	thing.pose({0.12, -0.35, 0});
	// The band is measured from y = 0.1, the height of the tank's axis, so the two must move
	// together.
	thing.put(rod({-0.7, 0.1, 0}, {0.7, 0.1, 0}, 0.8), paint(CREAM, 0.25), [](Stuff& s, const Vec3& p) { if (std::abs(p.y - 0.1f) < 0.16f) s.color = RED; });
	for (double x : {-0.72, 0.72}) thing.put(can(0.84, 0.07, 0.03).at({x, 0.1, 0}, {0, 0, PI / 2}), metal(STEEL)), thing.put(box({0.2, 0.3, 0.6}, 0.05, {x, -0.85, 0}), paint({0.3, 0.32, 0.36}));
	thing.put(can(0.24, 0.12, 0.04, {0, 0.95, 0}), metal(STEEL)), thing.put(ring(0.2, 0.05, {0, 1.15, 0}), paint(RED)), thing.put(rod({0, 1, 0}, {0, 1.15, 0}, 0.05), metal(STEEL));
}
void tanker(Thing& thing) {
	thing.pose({0.1, -0.3, 0});
	for (double x : {-0.82, 0.0, 0.82}) {
		thing.put(can(0.4, 1.0, 0.3, {x, 0.05, 0}), metal({0.84, 0.88, 0.93}, 0.16)), thing.put(ring(0.42, 0.05, {x, 0.5, 0}), metal(GOLD)), thing.put(ring(0.42, 0.05, {x, -0.45, 0}), metal(GOLD));
		thing.put(box({0.08, 0.62, 0.04}, 0.03, {x, 0.02, 0.4}), light({1, 0.65, 0.12}, 1.5));
	}
	thing.put(tube({{-0.82, 1.1, 0}, {-0.7, 1.35, 0}, {0.7, 1.35, 0}, {0.82, 1.1, 0}}, 0.08), paint(RED)), thing.put(box({1.3, 0.12, 0.5}, 0.05, {0, -1.1, 0}), paint(INKY, 0.3));
}
void small_ocean(Thing& thing) {
	thing.pose({0.12, 0, 0});
	thing.put(ball(0.98, {0, 0.2, 0}), gloss({0.1, 0.55, 0.9}, 0.3), [](Stuff& s, const Vec3& p) {
		// Height of the liquid at this x. Two sines of different pace make it uneven, and it stays
		// between 0.11 and 0.39.
		const double wave = 0.25 + 0.09 * std::sin(p.x * 6) + 0.05 * std::sin(p.x * 13 + 1);
		// Below the surface the colour deepens with depth: at y = 0 and above the mix is 0, and at
		// the bottom of the ball, y = -0.78, it is about 0.7.
		if (p.y < wave) s.color = lerp(Color(1, 0.66, 0.1), Color(0.95, 0.35, 0.04), std::clamp(-p.y * 0.9, 0.0, 1.0)), s.glow = 0.75f;
		else s.color = {0.75, 0.92, 1}, s.glow = 0.25f;
		// The bright line along the surface replaces colour and glow from either branch above, so
		// it has to come last.
		if (std::abs(p.y - wave) < 0.05) s.color = {1, 0.95, 0.7}, s.glow = 1.5f;
	});
	thing.put(ring(1.02, 0.09, {0, 0.2, 0}).at({0, 0, 0}, {0, 0, 0.2}), metal(GOLD, 0.15)), thing.put(spun({{0.75, -1.3}, {0.5, -1.05}, {0.56, -0.72}}, 0.05), metal(GOLD, 0.15)), thing.put(can(0.2, 0.16, 0.05, {0, 1.25, 0}), metal(GOLD, 0.15));
}

// ---- Hull: plates, ever thicker.

void tin_can(Thing& thing) {
	thing.pose({0.3, 0.25, 0.1});
	thing.put(can(0.85, 1.0, 0.03), metal({0.8, 0.82, 0.85}, 0.25), [](Stuff& s, const Vec3& p) {
		// The ribs are only a tilt of the normal, one every 0.21 or so; the can itself stays
		// smooth.
		s.normal.y += 0.5f * std::sin(p.y * 30);
		// The paper label takes the same sine away again, so it lies flat. Change the ribs above
		// and this term must change too, or they show through. Red fills the label up to 0.4 from
		// the middle, and the cream border runs on to 0.56.
		if (std::abs(p.y) < 0.56f) s.metal = 0, s.rough = 0.6f, s.normal.y -= 0.5f * std::sin(p.y * 30), s.color = std::abs(p.y) < 0.4f ? RED : Color(0.97, 0.9, 0.74);
	});
	thing.put(egg({0.3, 0.36, 0.1}, {0, 0, 0.84}), paint({0.4, 0.7, 0.25}, 0.4));
	thing.put(can(0.82, 0.03, 0.01).at({0, 1.25, -0.62}, {-1.0, 0, 0}), metal({0.8, 0.82, 0.85}, 0.2));
}
// Shared body of the plate pictures: a stack in which each further plate is a little smaller and
// shifted right, up and forward. It sets the pose, so callers only add their own details. It needs
// at least one layer, since the rivets are placed from the last.
void plating(Thing& thing, const Stuff& stuff, const Finish& finish, double thick, const Stuff& rivet, int layers) {
	thing.pose({-0.1, -0.5, 0.06});
	for (int i = 0; i < layers; ++i) thing.put(box({1.05 - 0.05 * i, 1.05 - 0.05 * i, thick}, 0.06, {0.14 * i, 0.1 * i, -0.1 + (thick * 2 + 0.06) * i}), stuff, finish);
	// The loop's formulas again for the last plate, plus thick to reach its front face. With thick
	// 0.13 and two layers the step is 0.32, so front is -0.1 + 0.32 + 0.13 = 0.35 and size is 1.0.
	// Both places must change together.
	const double front = -0.1 + (thick * 2 + 0.06) * (layers - 1) + thick, size = 1.05 - 0.05 * (layers - 1), x0 = 0.14 * (layers - 1), y0 = 0.1 * (layers - 1);
	// Walks a three by three grid, column i % 3 and row i / 3, and leaves out i = 4, the centre,
	// so eight rivets line the edge.
	for (int i = 0; i < 9; ++i)
		if (i != 4) thing.put(ball(0.11, {x0 + (i % 3 - 1) * (size - 0.17), y0 + (i / 3 - 1) * (size - 0.17), front}), rivet);
}
void boilerplate(Thing& thing) {
	plating(thing, paint({0.72, 0.36, 0.2}, 0.45), worn({0.3, 0.18, 0.14}, 0.8), 0.12, metal(STEEL), 1);
	thing.put(box({0.5, 0.4, 0.05}, 0.03).at({0.08, -0.06, 0.06}, {0, 0, 0.22}), metal({0.6, 0.64, 0.68}, 0.4), worn());  // a patch
	// Turns the patch's rivets with the patch: 0.98 and 0.22 are close to the cosine and sine of
	// its angle 0.22, and 0.08 and -0.06 are its centre. The corner (0.38, 0.28) lands at about
	// (0.39, 0.30). A new angle needs both factors changed.
	for (double x : {-0.38, 0.38})
		for (double y : {-0.28, 0.28}) thing.put(ball(0.065, {0.08 + x * 0.98 - y * 0.22, -0.06 + y * 0.98 + x * 0.22, 0.12}), metal(STEEL));
}
void hardplate(Thing& thing) {
	plating(thing, paint(YELLOW, 0.3), worn({0.3, 0.2, 0.14}, 0.5), 0.13, metal(STEEL), 2);
	// The top plate's front lies at 0.35. This band is centred at 0.33 and 0.05 thick to each
	// side, so it stands out by 0.03.
	thing.put(box({0.98, 0.2, 0.05}, 0.02, {0.14, 0.1, 0.33}), paint(INKY, 0.3), striped(CREAM, {0.7, 0.7, 0}, 2.6));
}
void deep_shell(Thing& thing) {
	thing.pose({0.05, -0.45, 0});
	// The smaller ball is taken out of the front of the large one, leaving a hollow for the
	// porthole that follows.
	thing.put(cut(ball(1.1), ball(0.62, {0, 0, 0.95}), 0.05), gloss({0.1, 0.34, 0.42}));
	for (double turn : {0.0, PI / 2}) thing.put(ring(1.1, 0.08).at({0, 0, 0}, {turn, 0, 0.0}), metal(BRASS));
	thing.put(ring(0.58, 0.13).at({0, 0, 0.9}, {PI / 2, 0, 0}), metal(BRASS)), thing.put(can(0.54, 0.04).at({0, 0, 0.92}, {PI / 2, 0, 0}), gloss({1, 0.8, 0.42}, 0.9), [](Stuff& s, const Vec3& p) { if (std::abs(p.x + p.y * 0.6f) < 0.08f) s.color = WHITE; });
	for (int i = 0; i < 8; ++i) thing.put(ball(0.07, {0.58 * std::cos(i * TAU / 8), 0.58 * std::sin(i * TAU / 8), 1.03}), metal(STEEL));
}
void abyss(Thing& thing) {
	thing.pose({0, -0.35, 0});
	const Outline shield = {{-0.95, 1.0}, {0, 1.28}, {0.95, 1.0}, {0.95, 0.1}, {0.62, -0.78}, {0, -1.32}, {-0.62, -0.78}, {-0.95, 0.1}};
	Outline inner;
	// The same shield at 0.78 of its size about the origin. It is put in thicker than the gold
	// one, so it comes through the face and leaves the gold as a border.
	for (const Vec2& p : shield) inner.push_back(p * 0.78f);
	thing.put(plate(shield, 0.2, 0.08), metal(GOLD, 0.18)), thing.put(plate(inner, 0.26, 0.06), gloss({0.12, 0.1, 0.22}));
	Gem::cut(6, 0.42, 0.5, 2, PI / 6).put(thing, VIOLET, 0.6, Transform::at({0, 0.02, 0.26}));
	// Rays between two ellipses, taller than wide like the shield. The 0.52 is close to PI / 6,
	// the turn given to the gem, which keeps the two in step.
	for (int i = 0; i < 6; ++i) thing.put(rod({0.55 * std::cos(i * TAU / 6 + 0.52), 0.62 * std::sin(i * TAU / 6 + 0.52), 0.28}, {0.72 * std::cos(i * TAU / 6 + 0.52), 0.86 * std::sin(i * TAU / 6 + 0.52), 0.26}, 0.04), light(VIOLET, 1.8));
}

// ---- Cargo

void lunchbox(Thing& thing) {
	thing.pose({0.3, -0.5, 0});
	thing.put(box({1.05, 0.62, 0.4}, 0.16, {0, -0.2, 0}), paint({0.9, 0.3, 0.25}, 0.3)), thing.put(box({1.07, 0.03, 0.42}, 0.02, {0, 0.05, 0}), paint(INKY));
	thing.put(tube({{-0.4, 0.4, 0}, {-0.34, 0.72, 0}, {0.34, 0.72, 0}, {0.4, 0.4, 0}}, 0.08), paint(CREAM, 0.3)), thing.put(box({0.14, 0.17, 0.06}, 0.04, {0, 0.04, 0.42}), metal(BRASS));
	thing.put(plate(star(5, 0.24, 0.11), 0.03).at({-0.6, -0.3, 0.42}), paint(YELLOW));
}
void crate(Thing& thing) {
	thing.pose({0.35, -0.55, 0});
	thing.put(box(Vec3(0.86), 0.02), Stuff::paint({0.64, 0.42, 0.24}, 0.75), [](Stuff& s, const Vec3& p) {
		const double board = p.y * 2.9;
		// Wood grain: the noise is sampled about nine times as densely along y as along x and z,
		// which draws it out into level streaks.
		s.color = s.color * (0.85 + 0.6 * Noise::clouds(Vec3(p.x * 1.5, p.y * 14, p.z * 1.5), 3));
		// The boards are 1 / 2.9, about 0.34, high with a dark gap of about 0.03. Darkening the
		// colour already grained keeps the wood visible in the gap.
		if (floor_mod(board, 1.0) < 0.09) s.color = s.color * 0.3;
	});
	const Stuff trim = Stuff::paint({0.85, 0.6, 0.36}, 0.7);
	for (int i = 0; i < 4; ++i) {
		// The two low bits of i give the four pairs of signs. With one beam along each axis per
		// pair, that makes the twelve edges of the cube.
		const double a = i & 1 ? 1 : -1, b = i & 2 ? 1 : -1;
		thing.put(box({0.14, 0.96, 0.14}, 0.03, {0.86 * a, 0, 0.86 * b}), trim), thing.put(box({0.96, 0.14, 0.14}, 0.03, {0, 0.86 * a, 0.86 * b}), trim), thing.put(box({0.14, 0.14, 0.96}, 0.03, {0.86 * a, 0.86 * b, 0}), trim);
	}
	thing.put(box({1.1, 0.12, 0.06}, 0.02).at({0, 0, 0.88}, {0, 0, 0.76}), trim), thing.put(box({0.06, 0.12, 1.1}, 0.02).at({0.88, 0, 0}, {0.76, 0, 0}), trim);
}
void vault(Thing& thing) {
	thing.pose({0.15, -0.35, 0});
	thing.put(box({1.05, 1.0, 0.7}, 0.1), paint({0.24, 0.34, 0.4}, 0.3)), thing.put(box({0.88, 0.82, 0.08}, 0.05, {0, 0, 0.72}), metal({0.7, 0.74, 0.8}, 0.25));
	thing.put(ring(0.4, 0.07).at({0.1, 0, 0.86}, {PI / 2, 0, 0}), metal(GOLD, 0.18)), thing.put(ball(0.14, {0.1, 0, 0.88}), metal(GOLD));
	for (int i = 0; i < 3; ++i) thing.put(rod({0.1, 0, 0.88}, {0.1 + 0.52 * std::cos(i * TAU / 3 + 0.5), 0.52 * std::sin(i * TAU / 3 + 0.5), 0.88}, 0.055), metal(GOLD, 0.18));
	for (double y : {-0.55, 0.55}) thing.put(can(0.1, 0.2, 0.03, {-0.9, y, 0.78}), metal(BRASS));
}
void freight(Thing& thing) {
	thing.pose({0.2, -0.5, 0});
	// The inner box reaches above the outer one, so the top is open. The floor ends up at y = -0.3
	// and the walls 0.12 thick.
	thing.put(cut(box({1.3, 0.6, 0.66}, 0.06, {0, -0.1, 0}), box({1.18, 0.6, 0.54}, 0.03, {0, 0.3, 0})), paint({0.14, 0.44, 0.6}, 0.35), worn());
	for (int i = -2; i <= 2; ++i) thing.put(box({0.06, 0.56, 0.05}, 0.02, {i * 0.52, -0.1, 0.68}), paint({0.1, 0.34, 0.48}));
	for (double x : {-0.75, 0.75}) thing.put(can(0.32, 0.1, 0.04).at({x, -0.86, 0.5}, {PI / 2, 0, 0}), metal(STEEL)), thing.put(can(0.1, 0.14, 0.03).at({x, -0.86, 0.5}, {PI / 2, 0, 0}), paint(RED));
	// A heap of nine lumps: every third one is the green gloss, and of the others the odd ones are
	// gold and the even ones copper.
	for (int i = 0; i < 9; ++i) thing.put(rough(ball(0.33, {-0.92 + 0.23 * i, 0.48 + 0.16 * std::sin(i * 2.1) + 0.2 * std::sin(i * 0.4), 0.12 * std::cos(i * 3)}), 0.08, 3.5, i), i % 3 ? metal(i % 2 ? GOLD : COPPER) : gloss({0.2, 0.75, 0.4}, 0.2));
}
void bottomless(Thing& thing) {
	thing.pose({0.5, 0, 0});
	thing.put(spun({{0.8, -1.1}, {1.0, -0.95}, {1.0, 0.6}, {0.84, 0.6}, {0.84, 0.2}}, 0.04), metal({0.82, 0.86, 0.92}, 0.16)), thing.put(ring(0.94, 0.12, {0, 0.62, 0}), metal(GOLD, 0.15)), thing.put(ring(1.02, 0.07, {0, -0.5, 0}), metal(GOLD, 0.15));
	// A flat disc just below the rim closes the pot; the depth is only painted on it.
	thing.put(can(0.85, 0.03, 0.01, {0, 0.5, 0}), light({0.05, 0.03, 0.15}, 0.2), [](Stuff& s, const Vec3& p) {
		// It goes down, and round.
		const double far = std::hypot(p.x, p.z), arm = std::sin(std::atan2(p.z, p.x) * 2 + far * 11);
		// The sine of twice the angle gives two arms, and the part that grows with distance bends
		// them into a spiral. The second factor fades them out towards the centre, which stays
		// dark.
		const double lit = smoothstep(0.2, 0.95, arm) * smoothstep(0.05, 0.4, far);
		s.color = lerp(Color(0.08, 0.03, 0.2), Color(0.65, 0.45, 1), lit), s.glow = float(0.2 + 1.5 * lit);
	});
	Gem::brilliant(0.26).put(thing, ICE, 0.4, Transform::at({0.3, 0.9, 0.2})), thing.put(rough(ball(0.2, {-0.35, 1.0, 0}), 0.05, 5), metal(GOLD));
}

// ---- Radar

void dowsing(Thing& thing) {
	thing.pose({0, 0.25, 0.1});
	const Stuff twig = Stuff::paint({0.56, 0.36, 0.2}, 0.8);
	// The three branches are joined with a soft seam before they are put in, so the fork is one
	// solid and the bark runs across the joints unbroken.
	thing.put(join(join(tube({{0, -0.2, 0}, {0.4, 0.55, 0}, {0.95, 1.1, 0}}, 0.12), tube({{0, -0.2, 0}, {-0.45, 0.5, 0}, {-0.9, 1.15, 0}}, 0.12), 0.1), rod({0, -0.2, 0}, {0.03, -1.3, 0}, 0.14, 0.08), 0.1), twig, mottled(0.8, 6));
	for (double side : {-1.0, 1.0}) thing.put(can(0.16, 0.24, 0.04).at({0.76 * side, 0.92, 0}, {0, 0, -0.8 * side}), paint(RED, 0.7));
	thing.put(egg({0.22, 0.1, 0.03}).at({0.36, -0.35, 0}, {0, 0, 0.7}), paint({0.35, 0.7, 0.2}));
}
void detector(Thing& thing) {
	thing.pose({0.2, -0.4, 0});
	thing.put(ring(0.62, 0.14, {0.55, -1.0, 0.2}), paint(YELLOW, 0.25)), thing.put(can(0.5, 0.05, 0.02, {0.55, -1.0, 0.2}), paint({0.2, 0.22, 0.26}));
	thing.put(rod({0.5, -0.9, 0.15}, {-0.7, 1.0, -0.1}, 0.08), metal(STEEL)), thing.put(box({0.34, 0.26, 0.22}, 0.06).at({-0.42, 0.7, 0.1}, {0, 0, 0.5}), paint({0.2, 0.24, 0.3}));
	thing.put(box({0.2, 0.13, 0.03}, 0.02).at({-0.38, 0.72, 0.33}, {0, 0, 0.5}), light({0.35, 1, 0.5}, 1.2)), thing.put(tube({{-0.75, 1.05, -0.1}, {-1.05, 0.8, -0.1}, {-0.9, 0.5, -0.1}}, 0.1), paint(INKY));
}
void deep_scan(Thing& thing) {
	thing.pose({0.1, -0.3, 0});
	thing.put(box({1.1, 0.95, 0.4}, 0.12), paint({0.2, 0.4, 0.42}, 0.3)), thing.put(can(0.74, 0.05, 0.02).at({-0.12, 0.05, 0.41}, {PI / 2, 0, 0}), light({0.05, 0.3, 0.16}, 0.5), [](Stuff& s, const Vec3& p) {
		// Takes x and y from the centre of the screen, which is at (-0.12, 0.05). turn runs from 0
		// to 1 once round, starting at the angle 0.6, so the beam's bright edge lies where it
		// wraps from 1 back to 0.
		const double x = p.x + 0.12, y = p.y - 0.05, far = std::hypot(x, y), turn = floor_mod(std::atan2(y, x) - 0.6, TAU) / TAU;
		// Either 0 or 1: set on circles spaced 0.25 apart and on the thin cross through the
		// middle.
		const double ring = std::abs(far * 4 - std::round(far * 4)) < 0.07 || std::min(std::abs(x), std::abs(y)) < 0.014;
		// The fifth power keeps the beam's trail short: half a turn behind the edge it is down to
		// about 0.03.
		s.color = {0.3, 1, 0.5}, s.glow = float(0.12 + 0.9 * std::pow(turn, 5) + 0.4 * ring);
		// Two echoes, brighter than the rest. They overwrite the glow, so they come after the
		// beam.
		if (std::hypot(x - 0.28, y + 0.3) < 0.07 || std::hypot(x + 0.3, y - 0.24) < 0.06) s.glow = 2.4f;
	});
	thing.put(ring(0.76, 0.08).at({-0.12, 0.05, 0.42}, {PI / 2, 0, 0}), metal(STEEL));
	for (double y : {0.5, 0.1, -0.3}) thing.put(can(0.1, 0.1, 0.02).at({0.88, y, 0.42}, {PI / 2, 0, 0}), paint(y > 0.3 ? RED : CREAM));
}
void sonar(Thing& thing) {
	thing.pose({0.1, 0, 0});
	thing.put(spun({{0.85, -0.75}, {0.72, -0.55}, {0.5, 0.2}, {0.36, 0.6}, {0.05, 0.75}}, 0.05), metal(BRASS, 0.18)), thing.put(ring(0.84, 0.08, {0, -0.72, 0}), metal(GOLD)), thing.put(ring(0.2, 0.07).at({0, 0.95, 0}, {PI / 2, 0, 0}), metal(STEEL));
	thing.put(ball(0.22, {0, -0.9, 0}), metal(STEEL));
	for (int i = 0; i < 3; ++i)
		for (double side : {-1.0, 1.0}) {
			std::vector<Vec3> wave;
			// Nine points along an arc of about 0.52 to each side of level. Each wave is 0.2
			// further out than the last, and side mirrors it in x. The glow falls from 1.5 to 1.2
			// to 0.9 as they spread.
			for (int k = -4; k <= 4; ++k) wave.push_back({side * (0.98 + 0.2 * i) * std::cos(k * 0.13), -0.1 + (0.98 + 0.2 * i) * std::sin(k * 0.13), 0});
			thing.put(tube(wave, 0.045), light({0.4, 1, 0.7}, 1.5 - 0.3 * i));
		}
}
void clairvoyance(Thing& thing) {
	thing.pose({0.12, 0, 0});
	thing.put(ball(0.95, {0, 0.3, 0}), gloss({0.5, 0.3, 0.9}, 0.35), [](Stuff& s, const Vec3& p) {
		const Vec3 q = p - Vec3(0, 0.3, 0);
		// A second noise shifts the place where the first is sampled, which bends the clouds into
		// swirls.
		const float swirl = Noise::clouds(q * 1.8f + Noise::soft(q * 2.0f) * 0.8f, 4);
		s.color = lerp(Color(0.22, 0.08, 0.5), Color(0.65, 0.85, 1), std::clamp(0.4 + 1.3 * swirl, 0.0, 1.0)), s.glow = 0.3f + 0.4f * std::max(0.0f, swirl);
		// An eye looks back.
		const float lid = std::abs(q.y) - 0.3f * (1 - q.x * q.x / 0.3f), far = glm::length(Vec2(q.x, q.y));
		// Pupil, iris and white are picked by distance, nearest first. Without the test on q.z the
		// eye would also appear on the back of the ball.
		if (q.z > 0 && lid < 0) s.color = far < 0.11f ? INKY : far < 0.24f ? Color(0.3, 1, 0.8) : Color(1, 0.98, 0.92), s.glow = far < 0.11f ? 0 : 0.9f;
	});
	thing.put(spun({{0.85, -1.15}, {0.5, -0.9}, {0.62, -0.5}}, 0.05), metal(GOLD, 0.16));
	for (int i = 0; i < 5; ++i) thing.put(ball(0.1, {0.8 * std::cos(i * 0.6 + 0.35), -1.05, 0.8 * std::sin(i * 0.6 + 0.35)}), gloss({0.9, 0.1, 0.3}, 0.2));
}

// ---- Cooler

void fan_blades(Thing& thing, const Vec3& at, double radius, int count, const Stuff& stuff) {
	for (int i = 0; i < count; ++i) thing.put(egg({radius * 0.48, radius * 0.26, 0.05}, {radius * 0.5, 0, 0}).at(at, {0.35, 0, i * TAU / count}), stuff);
	thing.put(ball(radius * 0.2, at + Vec3(0, 0, 0.05)), metal(STEEL));
}
void desk_fan(Thing& thing) {
	thing.pose({0.05, -0.4, 0});
	fan_blades(thing, {0, 0.4, 0}, 0.82, 4, gloss({0.4, 0.75, 0.8}));
	for (double r : {0.88, 0.6, 0.32}) thing.put(ring(r, 0.03).at({0, 0.4, 0.22}, {PI / 2, 0, 0}), metal(STEEL));
	for (int i = 0; i < 8; ++i) thing.put(rod({0, 0.4, 0.24}, {0.88 * std::cos(i * TAU / 8), 0.4 + 0.88 * std::sin(i * TAU / 8), 0.18}, 0.018), metal(STEEL));
	thing.put(rod({0, -0.2, -0.1}, {0, -1.1, 0}, 0.1), paint(CREAM)), thing.put(can(0.55, 0.12, 0.08, {0, -1.15, 0}), paint(CREAM, 0.25)), thing.put(ball(0.08, {0.2, -1.02, 0.35}), paint(RED));
}
void radiator(Thing& thing) {
	thing.pose({0.1, -0.4, 0});
	for (int i = 0; i < 7; ++i) thing.put(box({0.12, 0.85, 0.26}, 0.1, {-0.96 + 0.32 * i, 0, 0}), paint({0.92, 0.9, 0.84}, 0.25));
	thing.put(rod({-1.2, -0.6, 0}, {1.2, -0.6, 0}, 0.09), metal(BRASS)), thing.put(rod({-1.2, 0.6, 0}, {1.2, 0.6, 0}, 0.09), metal(BRASS)), thing.put(ring(0.16, 0.05).at({1.3, 0.6, 0}, {0, 0, PI / 2}), paint(RED));
}
void heat_sink(Thing& thing) {
	thing.pose({0.35, -0.5, 0});
	thing.put(box({1.05, 0.16, 0.8}, 0.04, {0, -0.7, 0}), metal(COPPER));
	// The fins stand 0.23 apart and are 0.09 thick. Their lower ends reach -0.57, a little into
	// the base, whose top is at -0.54.
	for (int i = 0; i < 9; ++i) thing.put(box({0.045, 0.62, 0.78}, 0.02, {-0.92 + 0.23 * i, 0.05, 0}), metal({0.76, 0.82, 0.88}, 0.22));
	for (double z : {-0.4, 0.4}) thing.put(tube({{-1.0, -0.6, z}, {-1.25, -0.2, z}, {-1.1, 0.35, z}, {1.1, 0.35, z}, {1.25, -0.2, z}, {1.0, -0.6, z}}, 0.08), metal(COPPER, 0.2));
}
void frost_coil(Thing& thing) {
	thing.pose({0.15, 0, 0.15});
	std::vector<Vec3> coil;
	// Nearly five turns in 73 points, about 15 to a turn, close enough for a smooth tube. Each
	// turn climbs about 0.41 while the tube is 0.26 thick, so the coils stay apart.
	for (int i = 0; i <= 72; ++i) coil.push_back({0.72 * std::cos(i * 0.42), -1.0 + i * 0.0275, 0.72 * std::sin(i * 0.42)});
	thing.put(tube(coil, 0.13), gloss({0.75, 0.93, 1}, 0.15), [](Stuff& s, const Vec3& p) { if (Noise::clouds(p * 5.0f, 3) > 0.1f) s.color = WHITE, s.rough = 0.8f; });
	thing.put(can(0.36, 1.05, 0.08), metal({0.5, 0.7, 0.85}, 0.2));
	for (double y : {-1.12, 1.12}) thing.put(can(0.9, 0.09, 0.04, {0, y, 0}), paint({0.16, 0.3, 0.5}, 0.25));
	// Icicles under the top cap, in three repeating lengths. Their angles run from 0 to 3, which
	// keeps them on the front half.
	for (int i = 0; i < 6; ++i) thing.put(rod({0.75 * std::cos(i * 0.6), 1.02, 0.75 * std::sin(i * 0.6)}, {0.75 * std::cos(i * 0.6), 0.62 + 0.15 * (i % 3), 0.75 * std::sin(i * 0.6)}, 0.07, 0.01), gloss(ICE, 0.3));
}
void absolute_zero(Thing& thing) {
	for (int i = 0; i < 6; ++i) {
		const Transform arm(turned(Vec3(0, 0, i * TAU / 6)), {0, 0, 0});
		Gem::crystal(0.14, 1.32, 6).put(thing, ICE, 0.5, arm, 0.7);
		// Each twig is placed in the frame of its arm, halfway along at 0.66 and leaning to one
		// side, and then carried round by the arm. The order of the product matters: the other way
		// round, the twigs would not sit on their arms.
		for (double side : {-1.0, 1.0}) Gem::crystal(0.085, 0.46, 6).put(thing, {0.8, 0.96, 1}, 0.6, arm * Transform(turned(Vec3(0, 0, 0.95 * side)), {0, 0.66, 0}), 0.5);
	}
	Gem::cut(6, 0.36, 0.36, 2).put(thing, {0.5, 0.75, 1}, 0.8, Transform::at({0, 0, 0.12})), thing.put(ring(0.46, 0.06).at({0, 0, 0.1}, {PI / 2, 0, 0}), metal(GOLD, 0.15)), thing.shine({0, 0, 1.2}, ICE, 8);
}

// ---- Lamp

void torch(Thing& thing) {
	thing.pose({0.05, -0.5, 0.55});
	thing.put(can(0.27, 0.85, 0.05).at({-0.3, 0, 0}, {0, 0, PI / 2}), paint(RED, 0.25)), thing.put(spun({{0.27, -0.3}, {0.5, 0.15}, {0.52, 0.34}}, 0.03).at({0.8, 0, 0}, {0, 0, -PI / 2}), metal(STEEL));
	// The lens sits at the mouth of the reflector: that begins at 0.8 and is 0.34 deep, which
	// gives 1.14.
	thing.put(can(0.46, 0.05, 0.02).at({1.14, 0, 0}, {0, 0, PI / 2}), light({1, 0.93, 0.66}, 2.4)), thing.put(box({0.16, 0.07, 0.1}, 0.03, {-0.1, 0.28, 0}), paint(INKY));
	thing.shine({1.6, 0, 0.4}, {1, 0.85, 0.5}, 4);
}
void hurricane(Thing& thing) {
	thing.pose({0.08, 0.2, 0});
	const Stuff green = paint({0.16, 0.42, 0.34}, 0.28);
	thing.put(can(0.62, 0.2, 0.1, {0, -1.0, 0}), green), thing.put(egg({0.5, 0.56, 0.5}, {0, -0.2, 0}), gloss({1, 0.75, 0.36}, 0.8), [](Stuff& s, const Vec3& p) {
		// Distance from the heart of the flame at y = -0.3, with x stretched by 1.8 so that the
		// flame is narrower than tall. The edges are given far to near, so the result grows
		// towards the middle; this relies on smoothstep taking them in falling order.
		const double flame = smoothstep(0.5, 0.1, glm::length(Vec2(p.x * 1.8f, p.y + 0.3f)));
		s.color = lerp(Color(1, 0.6, 0.2), Color(1, 0.97, 0.75), flame), s.glow = float(0.55 + 2 * flame);
	});
	thing.put(spun({{0.5, 0.32}, {0.3, 0.5}, {0.3, 0.75}, {0.1, 0.9}}, 0.04), green);
	for (double side : {-1.0, 1.0}) thing.put(tube({{0.6 * side, -1.0, 0}, {0.78 * side, -0.3, 0}, {0.6 * side, 0.4, 0}, {0.3 * side, 0.6, 0}}, 0.06), green);
	thing.put(tube({{-0.6, 0.4, 0}, {-0.5, 1.1, 0}, {0.5, 1.1, 0}, {0.6, 0.4, 0}}, 0.035), metal(STEEL)), thing.shine({0, -0.2, 1}, {1, 0.75, 0.4}, 6);
}
void searchlight(Thing& thing) {
	thing.pose({0.05, 0.55, 0});
	thing.put(can(0.92, 0.42, 0.14).at({0, 0.3, 0}, {PI / 2, 0, 0}), paint({0.24, 0.3, 0.36}, 0.25)), thing.put(ring(0.88, 0.09).at({0, 0.3, 0.42}, {PI / 2, 0, 0}), metal(STEEL));
	thing.put(can(0.8, 0.05, 0.02).at({0, 0.3, 0.42}, {PI / 2, 0, 0}), light({1, 0.95, 0.75}, 1.6), [](Stuff& s, const Vec3& p) { if (std::abs(std::abs(p.x) - 0.3f) < 0.035f || std::abs(p.x) < 0.0f) s.glow = 0, s.color = INKY; });
	for (double side : {-1.0, 1.0}) thing.put(tube({{1.0 * side, 0.3, 0}, {0.95 * side, -0.6, 0}, {0.2 * side, -0.95, 0}}, 0.1), paint(YELLOW, 0.25));
	thing.put(can(0.5, 0.12, 0.05, {0, -1.1, 0}), paint({0.24, 0.3, 0.36}, 0.25)), thing.shine({0, 0.3, 1.6}, {1, 0.92, 0.7}, 5);
}
void lighthouse(Thing& thing) {
	thing.pose({0.1, 0, 0});
	thing.put(spun({{0.6, -1.4}, {0.4, 0.35}}, 0.04), paint(CREAM, 0.3), [](Stuff& s, const Vec3& p) { if (floor_mod(p.y * 1.5 + 0.1, 1.0) < 0.5) s.color = RED; });
	thing.put(can(0.56, 0.07, 0.03, {0, 0.45, 0}), paint(INKY, 0.3)), thing.put(can(0.32, 0.28, 0.04, {0, 0.78, 0}), light({1, 0.92, 0.6}, 2.4)), thing.put(spun({{0.46, 1.06}, {0.3, 1.3}, {0.02, 1.5}}, 0.03), paint(RED, 0.25));
	// A beam to each side, mirrored by side, widening from 0.16 at the lamp to 0.68 at its end.
	for (double side : {-1.0, 1.0}) thing.put(plate({{0.36 * side, 0.86}, {1.3 * side, 1.12}, {1.3 * side, 0.44}, {0.36 * side, 0.7}}, 0.02).at({0, 0, -0.1}), light({1, 0.85, 0.45}, 0.9));
	thing.shine({0, 0.8, 1}, {1, 0.85, 0.5}, 5);
}
void second_sun(Thing& thing) {
	thing.put(ball(0.66), light({1, 0.78, 0.25}, 1.5), [](Stuff& s, const Vec3& p) {
		const float boil = Noise::clouds(p * 2.6f, 4);
		// One noise drives both colour and glow, so the paler patches are also the brighter ones.
		s.color = lerp(Color(1, 0.5, 0.06), Color(1, 0.97, 0.7), std::clamp(0.5 + 1.3 * boil, 0.0, 1.0)), s.glow = 1.3f + boil * 2;
	});
	for (int i = 0; i < 12; ++i) {
		// Long and short rays take turns. They start at 0.78, clear of the ball's 0.66.
		const double turn = i * TAU / 12, far = i % 2 ? 1.12 : 1.4;
		thing.put(rod({0.78 * std::cos(turn), 0.78 * std::sin(turn), 0}, {far * std::cos(turn), far * std::sin(turn), 0}, 0.12, 0.02), light(i % 2 ? Color(1, 0.6, 0.12) : Color(1, 0.82, 0.3), 1.3));
	}
	for (double turn : {0.5, -0.5}) thing.put(ring(0.96, 0.05).at({0, 0, 0}, {0.9, 0, turn}), metal(GOLD, 0.12));
	thing.shine({0, 0, 1.5}, {1, 0.7, 0.3}, 8);
}

}  // namespace

// Returns one icon for each entry of the table: number, name and the function that will draw it. A
// new picture needs its function above and its entry here.
std::vector<Finds::Icon> Finds::parts() {
	// In the order of DigData::Line.
	const std::vector<std::pair<const char*, void (*)(Thing&)>> ALL = {
		{"auger", auger}, {"tungsten", tungsten}, {"diamond_tip", diamond_tip}, {"grudge", grudge}, {"argument", argument},
		{"lawnmower", lawnmower}, {"burners", burners}, {"jets", jets}, {"hot_rod", hot_rod}, {"moon_shot", moon_shot},
		{"thermos", thermos}, {"oil_drum", oil_drum}, {"bulk_tank", bulk_tank}, {"tanker", tanker}, {"small_ocean", small_ocean},
		{"tin_can", tin_can}, {"boilerplate", boilerplate}, {"hardplate", hardplate}, {"deep_shell", deep_shell}, {"abyss", abyss},
		{"lunchbox", lunchbox}, {"crate", crate}, {"vault", vault}, {"freight", freight}, {"bottomless", bottomless},
		{"dowsing", dowsing}, {"detector", detector}, {"deep_scan", deep_scan}, {"sonar", sonar}, {"clairvoyance", clairvoyance},
		{"desk_fan", desk_fan}, {"radiator", radiator}, {"heat_sink", heat_sink}, {"frost_coil", frost_coil}, {"absolute_zero", absolute_zero},
		{"torch", torch}, {"hurricane", hurricane}, {"searchlight", searchlight}, {"lighthouse", lighthouse}, {"second_sun", second_sun},
	};
	std::vector<Icon> icons;
	// The number comes from the position alone, starting at 40: thermos is entry 10 and gets 50,
	// and second_sun, entry 39, gets 79. With five pictures to a line, inserting or moving an
	// entry shifts the numbers of those after it.
	for (size_t i = 0; i < ALL.size(); ++i) icons.push_back({40 + int(i), ALL[i].first, ALL[i].second});
	return icons;
}
