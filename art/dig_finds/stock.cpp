/*
 * Builds nine small models from simple solids and lists them with a number and a name in stock().
 * A model function first calls pose(), because only what is put afterwards gets turned, and then
 * puts solids with a stuff and sometimes a finish that changes the surface from place to place.
 * Measures are in the model's own space, with y up and the front toward +z, so parts meet only
 * because their coordinates agree. Moving one part means moving what touches it.
 */
#include "finds.h"

#include "gem.h"

#include "art/paint/noise.h"
#include "engine/canvas/font.h"

// What the yard sells by the piece.
using namespace Solids;
using namespace Stuffs;

namespace {

const Color INKY(0.07, 0.06, 0.09);

// The cap is set at y = 1 before at() turns it, so it leans about the same foot as the body and
// stays on its end. It reaches 1.04 and so shows 0.04 above the body.
void stick(Thing& thing, double x, double z, double lean) {
	thing.put(can(0.27, 1.0, 0.05).at({x, 0, z}, {0, 0, lean}), paint({0.9, 0.14, 0.1}, 0.35));
	thing.put(can(0.23, 0.04, 0.02, {0, 1.0, 0}).at({x, 0, z}, {0, 0, lean}), Stuff::paint({0.95, 0.82, 0.6}, 0.8));
}

void dynamite(Thing& thing) {
	thing.pose({0.1, 0.2, -0.22});
	stick(thing, -0.5, 0, 0.02), stick(thing, 0.05, 0.14, 0), stick(thing, 0.58, 0, -0.03);
	// The bands must enclose all three sticks: these reach from about -0.77 to 0.85 in x and to
	// 0.41 in z, the bands from -0.82 to 0.9 and to 0.44.
	for (double y : {-0.45, 0.42}) thing.put(box({0.86, 0.1, 0.42}, 0.06, {0.04, y, 0.02}), paint(INKY, 0.5));
	thing.put(tube({{0.05, 1, 0.14}, {0.16, 1.35, 0.14}, {0.45, 1.42, 0.14}, {0.56, 1.62, 0.14}}, 0.05), Stuff::paint(CREAM, 0.9));
	// The star is the visible spark; shine() adds a lamp 0.46 in front of it, so that its light
	// falls on the side that is seen.
	thing.put(plate(star(7, 0.3, 0.12), 0.06).at({0.6, 1.76, 0.14}), light({1, 0.7, 0.2}, 3)), thing.shine({0.6, 1.7, 0.6}, {1, 0.6, 0.2}, 4);
}

void charge(Thing& thing) {
	thing.pose({0.15, 0.35, -0.08});
	thing.put(box({1.05, 0.85, 0.5}, 0.1, {0, -0.2, 0}), paint({0.2, 0.22, 0.26}, 0.4), worn({0.45, 0.3, 0.2}, 0.5));
	for (double side : {-1.0, 1.0}) thing.put(box({0.1, 0.9, 0.55}, 0.04, {0.72 * side, -0.2, 0}), paint(YELLOW, 0.3), striped(INKY, {0.7, 1, 0}, 3.2));
	thing.put(can(0.46, 0.06, 0.02).at({0, -0.16, 0.52}, {PI / 2, 0, 0}), paint(RED, 0.2));
	// Letters come as a finished form and not as a Solid, so there is no at() to move them; their
	// place goes to put() as a Transform.
	thing.put(Form::letters("!", Font::display(), 0.56f, 0.1f, 0.01f), light(CREAM, 0.8), Transform::at({0, -0.16, 0.6}));
	thing.put(can(0.2, 0.16, 0.04, {-0.4, 0.75, 0}), metal(STEEL)), thing.put(rod({-0.4, 0.9, 0}, {-0.4, 1.28, 0}, 0.06), metal(STEEL)), thing.put(box({0.34, 0.08, 0.09}, 0.05, {-0.4, 1.32, 0}), paint(RED, 0.2));
	thing.put(tube({{0.4, 0.7, 0}, {0.55, 1.1, 0}, {0.85, 1.0, 0.1}}, 0.05), paint(RED)), thing.put(ball(0.13, {0.88, 0.98, 0.1}), light({1, 0.3, 0.15}, 2));
}

void balloon(Thing& thing) {
	thing.pose({0.05, 0.2, 0});
	// A solid made by hand needs a box that holds all of it: the egg ends at 1.48 and -0.68 in y
	// and at 0.98 to the sides. Below y = 0.4 it narrows, to about 0.7 of its width at the bottom.
	// Dividing by `wide` makes distances too long there, which the 0.75 counters.
	thing.put(Solid{Vec3(-1, -0.75, -1), Vec3(1, 1.5, 1), [](const Vec3& p) {
		const float wide = p.y < 0.4f ? 1 - 0.26f * (0.4f - p.y) * (0.4f - p.y) : 1.0f;
		return Distance::egg((p - Vec3(0, 0.4f, 0)) / Vec3(wide, 1, wide), {0.98f, 1.08f, 0.98f}) * 0.75f;
	}, 0.8f}, gloss({0.95, 0.2, 0.14}), [](Stuff& s, const Vec3& p) {
		// Eight panels go round, cream and red in turn. The number must stay even, or two of one
		// colour would meet where atan2 jumps from PI to -PI.
		if (floor_mod(std::atan2(p.z, p.x) / TAU * 8 + 0.25, 2.0) < 1) s.color = {0.99, 0.92, 0.78};
		// Darkens the seams: within 0.03 of a panel's border, as at 0.98, the value is 0.48 and
		// passes 0.47.
		s.color = s.color * (std::abs(floor_mod(std::atan2(p.z, p.x) / TAU * 8 + 0.25, 1.0) - 0.5) > 0.47 ? 0.6 : 1.0);
	});
	for (int i = 0; i < 4; ++i) thing.put(rod({0.5 * std::cos(i * PI / 2 + 0.6), -0.42, 0.5 * std::sin(i * PI / 2 + 0.6)}, {0.04, -1.08, 0}, 0.022), Stuff::paint(WOOD, 0.8));
	// Stood upright, the ring's middle line runs from y = -1.01 down to -1.27, so the ropes ending
	// at -1.08 and the hook starting at -1.28 both meet it.
	thing.put(ring(0.13, 0.05).at({0.04, -1.14, 0}, {PI / 2, 0, 0}), metal(STEEL));
	thing.put(tube({{0.04, -1.28, 0}, {0.06, -1.5, 0}, {0.28, -1.72, 0}, {0.06, -1.92, 0}, {-0.2, -1.78, 0}}, 0.085), metal(STEEL, 0.15));
}

void patch(Thing& thing) {
	thing.pose({0.45, -0.3, 0.05});
	// The windings are only bent normals, a ring about every 0.1 (TAU / 60); the 0.25 moves their
	// centre onto the can's axis.
	thing.put(can(0.98, 0.4, 0.06, {-0.25, -0.1, 0}).at({0, 0, 0}), metal({0.66, 0.7, 0.76}, 0.4), [](Stuff& s, const Vec3& p) { s.normal.y += 0.3f * std::sin(glm::length(Vec2(p.x + 0.25f, p.z)) * 60); });
	// No hole is cut. The tops lie at 0.3, 0.32 and 0.34, so the narrower can always covers the
	// middle of the wider one.
	thing.put(can(0.5, 0.42, 0.03, {-0.25, -0.1, 0}), Stuff::paint({0.72, 0.5, 0.3}, 0.9)), thing.put(can(0.42, 0.44, 0.03, {-0.25, -0.1, 0}), paint({0.12, 0.08, 0.07}, 0.9));
	thing.put(box({0.75, 0.035, 0.4}, 0.02, {0.72, -0.46, 0.72}), metal({0.7, 0.74, 0.8}, 0.4));
	// A cross of plaster, in case anybody wonders what it is for.
	for (double turn : {0.7, 0.7 + PI / 2}) thing.put(box({0.6, 0.07, 0.2}, 0.06).at({0.68, 0.42, 0.75}, {0.35, turn, 0}), paint({0.98, 0.24, 0.2}, 0.4));
}

void fuel(Thing& thing) {
	thing.pose({0.05, -0.45, 0});
	const Stuff red = paint({0.86, 0.12, 0.08}, 0.28);
	thing.put(box({0.82, 1.0, 0.42}, 0.14, {0, -0.3, 0}), red, worn({0.42, 0.24, 0.14}, 0.45));
	for (double turn : {0.72, -0.72}) thing.put(box({0.08, 0.86, 0.06}, 0.05).at({0, -0.3, 0.42}, {0, 0, turn}), red);
	// The tubes start 0.28 apart but run 0.3 along x, so they overlap into one handle. The
	// comparison sets only the last foot back to z = 0.
	for (double x : {-0.34, -0.06, 0.22}) thing.put(tube({{x - 0.02, 0.66, 0.2 - 0.2 * (x > 0)}, {x, 0.92, 0}, {x + 0.3, 0.92, 0}}, 0.07), red);
	thing.put(rod({0.6, 0.6, 0}, {0.95, 1.15, 0}, 0.17, 0.13), metal(STEEL)), thing.put(can(0.2, 0.09, 0.03).at({0.98, 1.2, 0}, {0, 0, -0.56}), paint(YELLOW));
	// A drop says what is in it.
	thing.put(join(ball(0.24, {0, -0.4, 0.5}), rod({0, -0.36, 0.5}, {0, 0.06, 0.5}, 0.2, 0.02), 0.06).stretched({1, 1, 0.95}), gloss({1, 0.72, 0.12}, 0.4));
}

void beacon(Thing& thing) {
	thing.pose({0.12, 0.2, 0});
	for (int i = 0; i < 3; ++i) thing.put(rod({0, -0.7, 0}, {0.8 * std::cos(i * TAU / 3 + 0.5), -1.4, 0.8 * std::sin(i * TAU / 3 + 0.5)}, 0.1), metal(STEEL));
	// A full turn adds exactly 1, one whole period, so the spiral closes without a seam. It shifts
	// by 1 / 1.9, about 0.53, in height.
	thing.put(can(0.4, 0.62, 0.06, {0, -0.22, 0}), paint(CREAM, 0.25), [](Stuff& s, const Vec3& p) {
		if (floor_mod(p.y * 1.9 + std::atan2(p.z, p.x) / TAU, 1.0) < 0.5) s.color = RED;
	});
	thing.put(can(0.58, 0.1, 0.05, {0, 0.45, 0}), metal(STEEL));
	// The box begins at y = 0.5, the egg's middle, so only the upper half is left as a dome; the
	// can below reaches 0.55 and hides the flat cut.
	thing.put(both(egg({0.5, 0.72, 0.5}, {0, 0.5, 0}), box({1, 1, 1}, 0, {0, 1.5, 0})), gloss({1, 0.16, 0.08}, 1.5));
	for (double side : {-1.0, 1.0})
		for (int i = 0; i < 2; ++i) {
			std::vector<Vec3> wave;
			for (int k = -4; k <= 4; ++k) wave.push_back({side * (0.82 + 0.3 * i) * std::cos(k * 0.15), 0.78 + (0.82 + 0.3 * i) * std::sin(k * 0.15), 0});
			thing.put(tube(wave, 0.055), light({1, 0.35, 0.25}, 1.3));
		}
}

// ---- Gadgets

void dock(Thing& thing) {
	thing.pose({0.2, -0.45, 0});
	thing.put(box({1.2, 0.14, 0.66}, 0.05, {0, -1.1, 0}), paint({0.3, 0.32, 0.36}, 0.4));
	// The inner faces stand at 0.37 to both sides, which leaves the drum, 0.36 to a side, just
	// room between them.
	for (double z : {-0.45, 0.45}) thing.put(plate({{-0.75, -1}, {0.75, -1}, {0.28, 0.35}, {-0.28, 0.35}}, 0.08).at({0, 0, z}), paint(YELLOW, 0.25));
	thing.put(can(0.52, 0.36, 0.03).at({0, -0.05, 0}, {PI / 2, 0, 0}), Stuff::paint({0.72, 0.6, 0.4}, 0.7), [](Stuff& s, const Vec3& p) { s.color = s.color * (0.75 + 0.3 * std::sin(p.z * 46)); });
	thing.put(can(0.2, 0.6, 0.04).at({0, -0.05, 0}, {PI / 2, 0, 0}), metal(STEEL));
	thing.put(tube({{0, -0.05, 0.62}, {0.42, 0.3, 0.66}, {0.42, 0.3, 0.95}}, 0.075), metal(STEEL)), thing.put(rod({0.42, 0.3, 0.85}, {0.42, 0.3, 1.15}, 0.12), paint(RED));
	thing.put(tube({{-0.5, 0, 0}, {-0.95, 0.95, 0}, {-1.12, 0.95, 0}, {-1.12, 0.1, 0}}, 0.05), Stuff::paint({0.72, 0.6, 0.4}, 0.8));
	thing.put(ring(0.14, 0.06).at({-1.12, -0.08, 0}, {PI / 2, 0, 0}), paint(RED));
	thing.put(both(egg({0.24, 0.36, 0.24}, {0, 0.4, 0}), box({1, 1, 1}, 0, {0, 1.4, 0})), gloss({1, 0.16, 0.08}, 1.3));
}

void magnet(Thing& thing) {
	thing.pose({0.1, -0.3, 0.35});
	std::vector<Vec3> bow;
	for (int i = 0; i <= 14; ++i) bow.push_back({0.74 * std::cos(i * PI / 14), 0.25 + 0.74 * std::sin(i * PI / 14), 0});
	thing.put(tube(bow, 0.3), gloss({0.9, 0.1, 0.1}));
	// The legs' tops lie at y = 0.25, where the bow ends at x = 0.74 to both sides. `side` also
	// seeds the nuggets, so the two differ.
	for (double side : {-1.0, 1.0}) {
		thing.put(can(0.3, 0.3, 0.03, {0.74 * side, -0.05, 0}), gloss({0.9, 0.1, 0.1})), thing.put(can(0.31, 0.22, 0.05, {0.74 * side, -0.55, 0}), metal({0.85, 0.88, 0.92}, 0.2));
		thing.put(rough(egg({0.2, 0.17, 0.17}, {0.6 * side, -1.05, 0.1}), 0.05, 5, side), metal(GOLD, 0.25));
	}
	thing.put(rough(ball(0.13, {0.05, -0.85, 0.1}), 0.04, 6), metal({0.9, 0.93, 1}, 0.2));
	thing.put(plate({{0.12, 0.05}, {-0.16, -0.3}, {0.02, -0.3}, {-0.1, -0.62}, {0.2, -0.2}, {0.02, -0.2}}, 0.05).at({0, 0.15, 0.1}), light({0.45, 0.9, 1}, 1.6));
}

void refiner(Thing& thing) {
	thing.pose({0.2, -0.4, 0});
	thing.put(plate({{-0.95, 1.25}, {0.95, 1.25}, {0.5, 0.45}, {-0.5, 0.45}}, 0.6, 0.05), paint(YELLOW, 0.3), worn());
	thing.put(box({0.75, 0.5, 0.62}, 0.08, {0, -0.1, 0}), paint({0.3, 0.34, 0.4}, 0.35), worn());
	for (double x : {-0.32, 0.32}) {
		// The wheels stand 0.64 apart and their tips reach 0.36, so the teeth overlap. Turning one
		// by 0.15, a quarter of the 0.63 between teeth, keeps them from mirroring each other.
		Outline teeth = star(10, 0.36, 0.26, x > 0 ? 0.15 : 0);
		thing.put(plate(teeth, 0.1).at({x, -0.06, 0.68}), metal(x < 0 ? BRASS : STEEL)), thing.put(ball(0.09, {x, -0.06, 0.8}), paint(INKY));
	}
	for (int i = 0; i < 5; ++i) thing.put(rough(ball(0.24, {-0.6 + 0.3 * i, 1.32 + 0.08 * (i % 2), 0.1}), 0.07, 4, i), i % 2 ? paint({0.1, 0.1, 0.12}, 0.25) : metal(COPPER));
	thing.put(box({0.9, 0.1, 0.7}, 0.04, {0, -1.2, 0}), paint({0.24, 0.26, 0.3}, 0.4));
	for (double x : {-0.6, 0.6}) thing.put(box({0.1, 0.3, 0.1}, 0.02, {x, -0.85, 0.4}), paint({0.24, 0.26, 0.3}, 0.4));
	// The middle bar is lifted by 0.2, twice its half height, and so rests on the tops of the
	// other two at y = -0.88.
	for (int i = 0; i < 3; ++i) thing.put(box({0.2, 0.1, 0.13}, 0.03, {-0.25 + 0.25 * i, -0.98 + 0.2 * (i == 1), 0.5}), metal(GOLD, 0.18));
}

}  // namespace

std::vector<Finds::Icon> Finds::stock() {
	// The model functions are local to this file, so a new one can be reached from outside only
	// through an entry here.
	return {{24, "dynamite", dynamite}, {25, "charge", charge}, {26, "balloon", balloon}, {27, "patch", patch}, {28, "fuel", fuel}, {29, "beacon", beacon},
		{32, "dock", dock}, {33, "magnet", magnet}, {34, "refiner", refiner}};
}
