/*
 * Models ten festive things from simple shapes, rounded boxes, tubes, spun profiles and blended
 * distance fields. Most classes give their settings to a base constructor, return a few coarse
 * solids from parts() and draw the detailed surface in build(); the nutcracker does the same
 * through own_parts() and make(). The look chosen with mat() stays in force for the pieces that
 * follow, so the order of calls matters, while solid() takes its looks along with its pieces.
 * Scattered details draw from generators with fixed seeds, so the number and order of draws shape
 * the result. The function at the end gathers the ten classes into one named list.
 */
#include "engine/base/random.h"
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

// What is left in January. It will be back in December, a year older.

namespace {

using namespace SkinKit;
using namespace MeshKit;

constexpr Color INK(0.03, 0.03, 0.04), SNOW(0.98, 0.98, 1.0), RED(0.86, 0.03, 0.06), GREEN(0.05, 0.45, 0.17);
const Look GOLD = metal({1.0, 0.7, 0.18}, 0.2, 0.6);

// A leaf with prickles on its edge, flat in the xy plane of its frame.
void holly_leaf(B& b, const Transform& at, double size) {
	// The outline is an ellipse half as wide as it is long, with every third of its 24 points
	// pushed out to 1.12 and the others drawn in to 0.8, which makes eight prickles. For a size of
	// 0.15 the tip at i = 0 lies at x = 0.168.
	Outline outline;
	for (int i = 0; i < 24; ++i) {
		const double a = TAU * i / 24, prickle = i % 3 == 0 ? 1.12 : 0.8;
		outline.emplace_back(size * prickle * std::cos(a), size * 0.5 * prickle * std::sin(a));
	}
	b.mat(gloss(GREEN, 0.2));
	MeshKit::extrude(b, outline, 0.008, at);
	// The midrib stops at 0.9 of the size, short of the 1.12 tips, so it doesn't poke out of the
	// leaf.
	b.mat(gloss(GREEN.lightened(0.35), 0.25));
	b.rod(at * Vec3(-0.9 * size, 0, 0.008), at * Vec3(0.9 * size, 0, 0.008), 0.007, 6);
}

void berries(B& b, const Vec3& at, double r) {
	b.mat(gloss(RED, 0.08));
	// The three centres lie r from the middle, a third of a turn apart. That puts neighbours about
	// 1.73 r from each other, less than two radii, so the berries press together without a gap.
	for (int i = 0; i < 3; ++i) blob(b, at + Vec3(r * std::cos(TAU * i / 3 + 0.5), 0, r * std::sin(TAU * i / 3 + 0.5)), Vec3(r), 12);
}

class Fruitcake : public ThingDef {
public:
	Fruitcake()
		: ThingDef({.id = "fruitcake", .name = "Fruitcake", .blurb = "The same one since 1987. It goes round the whole family.",
		            .size = 2.4, .mass = 1.8, .friction = 0.6, .bounce = 0.05, .low = 0.3, .oversized = true}) {}

	std::vector<Part> parts() const override { return {box_part({0.9, 0.46, 0.54})}; }

	void build(B& b) const override {
		auto crumb = [](const Vec3& p) { return hash3(p, 45) > 0.75 ? Color(0.5, 0.25, 0.1) : Color(0.33, 0.13, 0.05); };
		// Icing that runs down its sides.
		auto icing = [shell = sd_box({0, 0, 0}, {0.462, 0.235, 0.285}, 0.08)](const Vec3& p) {
			// Picks the coordinate that runs along the nearest wall. 0.62 is about 0.285 / 0.462,
			// the slope of the box's diagonal seen from above: at x = 0.2, z = 0.28 the point
			// belongs to a long side and x is used, while near the ends z is.
			const double along = std::abs(p.z) > 0.62 * std::abs(p.x) ? p.x : p.z;
			// The height where the icing stops. The two waves together move it by 0.12 at most, so
			// it stays between -0.03 and 0.21, below the icing's top at 0.235. Their unlike
			// frequencies keep the drips from looking regular.
			const double edge = 0.09 - 0.075 * std::sin(21 * along + 1.3) - 0.045 * std::sin(37 * along);
			// Keeps what is inside the shell and also above the edge. The factors 0.7 and 0.9
			// shrink the value because the steep waves make it grow faster than a real distance
			// would.
			return 0.9 * smax(shell(p), 0.7 * (edge - p.y), 0.035);
		};
		// The last pair of vectors is a corner and an extent, not two corners: x goes from -0.5 to
		// -0.5 + 1 = 0.5, which leaves room around the icing. Enlarge it along with the cake.
		solid(b, {{sd_box({0, -0.01, 0}, {0.445, 0.215, 0.265}, 0.06), vinyl(crumb, 0.8)}, {icing, gloss(SNOW, 0.15), 0}},
		      {{-0.5, -0.26, -0.32}, {1, 0.54, 0.64}}, 0.027, 0.02);
		const Color fruit[] = {RED, {0.1, 0.6, 0.22}, {0.78, 0.55, 0.28}, {0.3, 0.05, 0.2}, {1.0, 0.75, 0.2}};
		Random random(5);
		// The remainder by 3 picks the wall: 0 the back, 1 the front, 2 one of the ends, where odd
		// or even i picks which. So i = 5 lands on the end at x = 0.425. Centres lie 0.02 inside
		// the cake's walls, and as the smallest radius is 0.035, each piece of fruit shows.
		for (int i = 0; i < 22; ++i) {
			const double along = random.real(-1, 1), y = random.real(-0.17, -0.02), r = random.real(0.035, 0.052);
			b.mat(gloss(fruit[i % 5], 0.12));
			const Vec3 at = i % 3 == 2 ? Vec3(i % 2 ? 0.425 : -0.425, y, 0.19 * along) : Vec3(0.37 * along, y, i % 3 ? 0.245 : -0.245);
			blob(b, at, Vec3(r), 10);
		}
		// A quarter turn that lays the leaf flat, with its z side and so its midrib on top. The
		// tilt by 0.12 * s then lifts the outer end of either leaf, and the turn about y comes
		// last, since the rightmost basis acts first.
		const Basis lying = turned(Vec3(1, 0, 0), -PI / 2);
		for (int s : {-1, 1})
			holly_leaf(b, {turned(Vec3(0, 1, 0), 0.35 * s) * turned(Vec3(0, 0, 1), 0.12 * s) * lying, {0.17 * s, 0.255, 0.0}}, 0.15);
		berries(b, {0, 0.27, 0}, 0.045);
		for (int i = 0; i < 4; ++i) {
			b.mat(gloss(i % 2 ? Color(0.1, 0.65, 0.2) : RED, 0.12));
			blob(b, {i < 2 ? -0.33 : 0.33, 0.235, i % 2 ? 0.15 : -0.15}, Vec3(0.045), 12);
		}
	}
};

class Nutcracker : public LiftedThing {
public:
	Nutcracker()
		: LiftedThing(0.06, {.id = "nutcracker", .name = "Nutcracker", .blurb = "On guard since Advent. Has cracked twice, under pressure.",
		                     .size = 2.4, .mass = 1.2, .friction = 0.4, .bounce = 0.1, .low = 0.3, .oversized = true}) {}

protected:
	// These solids share their coordinates with make(), so change both together. The base, for
	// one, is centred at -0.47 and 0.06 high, which gives -0.5 to -0.44, the same as the box drawn
	// there.
	std::vector<Part> own_parts() const override {
		return {box_part({0.36, 0.06, 0.3}, {0, -0.47, 0}), hull_frustum(0.13, -0.44, 0.14, -0.18, 10),
		        hull_frustum(0.17, -0.18, 0.15, 0.12),      ball_part(0.15, {0, 0.22, 0}),
		        hull_frustum(0.12, 0.3, 0.1, 0.55, 10),     box_part({0.46, 0.1, 0.1}, {0, -0.04, 0})};
	}

	void make(B& b) const override {
		const Look red = gloss(RED, 0.2), blue = gloss({0.1, 0.2, 0.6}, 0.25), gold = gloss({1.0, 0.72, 0.15}, 0.15),
				   white = gloss({0.97, 0.97, 0.95}, 0.3), black = gloss({0.06, 0.06, 0.09}, 0.25);
		b.mat(gloss({0.35, 0.16, 0.08}, 0.3));
		b.kit_box({-0.19, -0.5, -0.16}, {0.19, -0.44, 0.16}, 0.02, 2);
		for (int s : {-1, 1}) {
			b.mat(black);
			blob(b, {0.075 * s, -0.42, 0.05}, {0.066, 0.04, 0.09}, 14);
			b.mat(blue);
			// The legs start at -0.43, inside the boots, and end at -0.16, above the jacket's hem
			// at -0.2, so neither end is seen.
			spin(b, turned_by({{-0.43, 0.07}, {-0.3, 0.063}, {-0.16, 0.068}}), -0.43, -0.16, 6, 16, {}, Transform::at({0.075 * s, 0, 0}));
		}
		// Chooses the look by height while the jacket is spun. The 60 steps over 0.33 make rows
		// 0.0055 high, so the belt gets about ten of them and its edges stay crisp; with few steps
		// they would shift visibly.
		auto jacket = [&](double y) { b.mat(y > -0.105 && y < -0.05 ? black : red); };
		spin(b, turned_by({{-0.2, 0.16}, {-0.13, 0.165}, {-0.07, 0.15}, {0.0, 0.175}, {0.1, 0.16}, {0.13, 0.1}}), -0.2, 0.13, 60, 24, jacket);
		b.mat(gold);
		b.kit_box({-0.045, -0.11, 0.145}, {0.045, -0.045, 0.17}, 0.008, 2);
		for (double y : {-0.015, 0.035, 0.085}) {
			blob(b, {0, y, 0.17}, Vec3(0.024), 10);
			b.rod({-0.065, y, 0.16}, {0.065, y, 0.16}, 0.009, 6);
		}
		for (int s : {-1, 1}) {
			b.mat(red);
			tube(b, {{0.175 * s, 0.07, 0}, {0.235 * s, -0.03, 0.01}, {0.235 * s, -0.1, 0.03}}, 0.055, 0.045, 10);
			b.mat(gold);
			blob(b, {0.185 * s, 0.105, 0}, {0.07, 0.025, 0.07}, 14);
			b.mat(white);
			blob(b, {0.235 * s, -0.14, 0.035}, Vec3(0.053), 12);
		}
		head(b);
		// head() leaves its own look in force, so the hat has to set one again.
		b.mat(black);
		spin(b, turned_by({{0.33, 0.145}, {0.36, 0.16}, {0.5, 0.15}, {0.57, 0.1}, {0.585, 0.04}}), 0.33, 0.585, 16, 24);
		b.mat(gold);
		// The band's radius is 0.002 more than the widest radius listed for the hat, 0.16, which
		// keeps the gold outside the black.
		spin(b, [](double) { return 0.162; }, 0.345, 0.375, 1, 24);
		MeshKit::extrude(b, star(8, 0.062, 0.035), 0.012, Transform::at({0, 0.46, 0.155}));
		b.mat(red);
		blob(b, {0.0, 0.46, 0.168}, Vec3(0.02), 10);
		tube(b, smooth({{0.11, 0.47, 0.08}, {0.13, 0.55, 0.07}, {0.11, 0.61, 0.04}}), 0.03, 0.045, 10);
	}

private:
	static void head(B& b) {
		const Look skin = gloss({0.98, 0.76, 0.62}, 0.25), hair = vinyl(SNOW, 0.7);
		b.mat(skin);
		blob(b, {0, 0.24, 0}, {0.145, 0.15, 0.14}, 20);
		b.mat(hair);
		for (int s : {-1, 1}) blob(b, {0.135 * s, 0.21, -0.01}, {0.04, 0.1, 0.08}, 12);
		blob(b, {0, 0.22, -0.08}, {0.13, 0.12, 0.08}, 14);
		// The jaw that does it, with a beard below.
		b.mat(gloss({0.25, 0.02, 0.03}, 0.4));
		b.kit_box({-0.085, 0.13, 0.06}, {0.085, 0.2, 0.142}, 0.01, 1);
		b.mat(gloss({1.0, 1.0, 0.97}, 0.1));
		// Five teeth in two rows. They are 0.028 wide at a pitch of 0.033 and 0.029 high at a
		// pitch of 0.034, so gaps of 0.005 remain. Their fronts at z = 0.152 stand 0.01 before the
		// dark box, which shows through those gaps. The outermost edge, 0.033 * 2 + 0.014 = 0.08,
		// stays within the box's 0.085.
		for (int i = -2; i <= 2; ++i)
			for (int row = 0; row < 2; ++row)
				b.kit_box({0.033 * i - 0.014, 0.135 + 0.034 * row, 0.1}, {0.033 * i + 0.014, 0.164 + 0.034 * row, 0.152}, 0.005, 1);
		b.mat(hair);
		for (int s : {-1, 1}) tube(b, smooth({{0.005 * s, 0.218, 0.155}, {0.06 * s, 0.212, 0.155}, {0.115 * s, 0.235, 0.125}}), 0.027, 0.014, 10);
		tube(b, {{0, 0.115, 0.14}, {0, 0.04, 0.185}}, 0.062, 0.025, 12);
		b.mat(gloss({0.95, 0.4, 0.35}, 0.2));
		blob(b, {0, 0.252, 0.15}, Vec3(0.03), 12);
		for (int s : {-1, 1}) {
			blob(b, {0.1 * s, 0.235, 0.1}, {0.026, 0.024, 0.018}, 10);
			b.mat(gloss(WHITE, 0.1));
			blob(b, {0.055 * s, 0.29, 0.118}, {0.032, 0.034, 0.022}, 12);
			b.mat(gloss(INK, 0.05));
			// The pupil reaches z = 0.134 + 0.012 = 0.146 and the white only 0.14, so the pupil
			// isn't swallowed by it.
			blob(b, {0.053 * s, 0.288, 0.134}, {0.017, 0.02, 0.012}, 10);
			b.mat(gloss(INK, 0.3));
			b.rod({0.025 * s, 0.324, 0.13}, {0.09 * s, 0.334, 0.112}, 0.01, 6);
			// The cheek at the top of the loop relies on the look that is already set. Without
			// this line the second cheek would come out in the eyebrow's black.
			b.mat(gloss({0.95, 0.4, 0.35}, 0.2));
		}
	}
};

class GingerbreadMan : public ThingDef {
public:
	GingerbreadMan()
		: ThingDef({.id = "gingerbread_man", .name = "Gingerbread Man", .blurb = "Ran, ran, as fast as he could. Then he sat down.",
		            .size = 1.7, .mass = 0.8, .friction = 0.5, .bounce = 0.08, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.26, 0.26, 0.12}, {0, 0.34, 0}), box_part({0.78, 0.16, 0.12}, {0, 0.2, 0}), box_part({0.3, 0.34, 0.12}),
		        box_part({0.14, 0.42, 0.12}, {0.14, -0.28, 0}, turned(Vec3(0, 0, 1), 0.18)),
		        box_part({0.14, 0.42, 0.12}, {-0.14, -0.28, 0}, turned(Vec3(0, 0, 1), -0.18))};
	}

	void build(B& b) const override {
		const Outline shape = cutter();
		auto baked = [=](const Vec3& p) {
			// The distance is negative inside the outline, so its negation is the depth from the
			// edge. Up to 0.005 deep the dough is at its darkest, and from 0.048 inward it has its
			// full colour.
			const double in = -sd_poly(p.x, p.y, shape);  // darker where the oven was hottest
			return lerp(Color(0.26, 0.08, 0.02), hash3(p, 40) > 0.9 ? Color(0.42, 0.17, 0.06) : Color(0.64, 0.3, 0.1), smoothstep(0.005, 0.048, in));
		};
		// Both kits have an extrude(), so the calls here name the one they mean. The half
		// thickness of 0.062 must match the z that the sweets and icing are placed at below.
		solid(b, {{[=](const Vec3& p) { return SkinKit::extrude(sd_poly(p.x, p.y, shape), p.z, 0.062, 0.03); }, vinyl(baked, 0.5)}},
		      {{-0.45, -0.5, -0.1}, {0.9, 1.02, 0.2}}, 0.021);
		const Color sweets[] = {RED, {0.1, 0.7, 0.25}, {0.15, 0.4, 1.0}};
		// Decorates the front and the back alike. Whatever has to stand out from the face moves by
		// side, as the pupils do with 0.012 * side, or it would sink in on the back.
		for (int side : {1, -1}) {
			const double z = 0.062 * side;
			for (int i = 0; i < 3; ++i) {
				b.mat(gloss(sweets[i], 0.1));
				blob(b, {0, 0.16 - 0.085 * i, z}, {0.035, 0.035, 0.03}, 14);
			}
			b.mat(gloss(SNOW, 0.2));
			for (int s : {-1, 1}) {
				blob(b, {0.05 * s, 0.385, z}, {0.026, 0.03, 0.016}, 12);
				// Three dots across each limb: upright on the arms, y from 0.158 to 0.258, and
				// sideways on the legs, where they rise a little outward to follow the slanting
				// feet.
				for (int i = -1; i <= 1; ++i) {  // cuffs
					blob(b, {0.295 * s, 0.208 + 0.05 * i, z}, {0.022, 0.022, 0.015}, 10);
					blob(b, {(0.155 + 0.058 * i) * s, -0.33 + 0.01 * i, z}, {0.022, 0.022, 0.015}, 10);
				}
			}
			tube(b, smooth({{-0.065, 0.33, z}, {-0.035, 0.3, z}, {0.035, 0.3, z}, {0.065, 0.33, z}}), 0.012, 0.012, 6);
			b.mat(gloss(INK, 0.1));
			for (int s : {-1, 1}) blob(b, {0.05 * s, 0.382, z + 0.012 * side}, {0.012, 0.014, 0.01}, 8);
			b.mat(gloss(RED, 0.15));
			for (int s : {-1, 1}) MeshKit::extrude(b, {{0, 0}, {0.085 * s, 0.045}, {0.085 * s, -0.045}}, 0.014, Transform::at({0, 0.235, z}));
			blob(b, {0, 0.235, z}, {0.02, 0.024, 0.022}, 10);
		}
	}

private:
	// The form he was cut with, its right half told and the rest mirrored.
	static Outline cutter() {
		const Vec2 right[] = {{0, 0.47},    {0.09, 0.45},  {0.14, 0.37},  {0.11, 0.28},  {0.08, 0.25},  {0.22, 0.27},
		                      {0.36, 0.3},  {0.4, 0.21},   {0.36, 0.13},  {0.22, 0.13},  {0.15, 0.08},  {0.15, -0.06},
		                      {0.21, -0.2}, {0.27, -0.38}, {0.19, -0.46}, {0.08, -0.42}, {0.04, -0.22}, {0, -0.17}};
		Points round;
		for (const Vec2& point : right) round.emplace_back(point.x, point.y, 0);
		// Goes back up the left side from index 16, because point 17 lies on the middle line and
		// is already there. Index 0 is repeated on purpose, to close the curve before it is
		// smoothed. If a point is added to the right half, the 16 must remain its count less two.
		for (int i = 16; i >= 0; --i) round.emplace_back(-right[i].x, right[i].y, 0);
		Outline outline;
		for (const Vec3& point : smooth(round, 3)) outline.emplace_back(point.x, point.y);
		// The curve ends on the point it began with. An outline closes by itself, so that
		// duplicate is dropped.
		outline.pop_back();
		return outline;
	}
};

class Snowman : public ThingDef {
public:
	Snowman()
		: ThingDef({.id = "snowman", .name = "Snowman", .blurb = "Doing fine, thanks. Please don't mention the radiator.",
		            .size = 1.9, .mass = 0.9, .friction = 0.2, .bounce = 0.12, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {ball_part(0.3, {0, -0.2, 0}), ball_part(0.22, {0, 0.15, 0}), ball_part(0.17, {0, 0.4, 0}), hull_frustum(0.12, 0.5, 0.1, 0.62, 10)};
	}

	void build(B& b) const override {
		const Look snow = vinyl(SNOW, 0.6);
		auto knitted = [](const Vec3& p) {
			// Slanted stripes that wind around the scarf. The angle is multiplied by a whole
			// number, 5, so the jump from PI to -PI is five full waves and leaves no seam. The
			// second test fails only on the axis itself, where x and z are both zero.
			return std::sin(40 * (p.y + 0.3 * p.x) + 5 * std::atan2(p.z, p.x)) > 0 && std::abs(p.z) + std::abs(p.x) > 0 ? RED
			                                                                                                            : Color(0.98, 0.98, 0.96);
		};
		// The scarf's ring at y = 0.275 lies where the middle ball, which ends at 0.375, meets the
		// head, which begins at 0.225, and hides the joint. As in the fruitcake, the last pair is
		// a corner and an extent, so y runs from -0.54 to 0.62.
		solid(b,
		      {{sd_sphere({0, -0.2, 0}, 0.305), snow},
		       {sd_sphere({0, 0.15, 0}, 0.225), snow, 0.03},
		       {sd_sphere({0, 0.4, 0}, 0.175), snow, 0.02},
		       {sd_torus({0, 0.275, 0}, 0.145, 0.05), vinyl(knitted, 0.7), 0},
		       {sd_chain({{0.1, 0.26, 0.15}, {0.13, 0.14, 0.24}, {0.14, 0.02, 0.235}}, 0.043), vinyl(knitted, 0.7), 0.01}},
		      {{-0.34, -0.54, -0.34}, {0.68, 1.16, 0.68}}, 0.0235, 0.02, 0.5);
		const Look felt = gloss({0.06, 0.06, 0.1}, 0.3);
		b.mat(felt);
		spin(b, turned_by({{0.5, 0.2}, {0.512, 0.21}, {0.53, 0.2}}), 0.5, 0.53, 4, 28);
		spin(b, turned_by({{0.52, 0.125}, {0.7, 0.135}, {0.71, 0.12}}), 0.52, 0.71, 8, 28);
		b.mat(gloss(RED, 0.25));
		spin(b, [](double) { return 0.132; }, 0.53, 0.575, 1, 28);
		b.mat(gloss(INK, 0.25));
		for (int s : {-1, 1}) blob(b, {0.062 * s, 0.44, 0.152}, Vec3(0.025), 10);
		// A smile on a parabola: at i = 2 the pebble is 0.028 higher and 0.016 further back than
		// the middle one, which keeps it close to the curve of the head.
		for (int i = -2; i <= 2; ++i) blob(b, {0.036 * i, 0.335 + 0.007 * i * i, 0.163 - 0.004 * i * i}, Vec3(0.013), 8);
		// Each z lies just under the surface at that height, so about half of the button shows. At
		// y = 0.15 the ball's radius is 0.225 and the button's centre is at 0.222. Moving a button
		// up or down needs a new z.
		for (const Vec3& at : {Vec3(0, 0.15, 0.222), Vec3(0, -0.03, 0.252), Vec3(0, -0.17, 0.302)}) blob(b, at, Vec3(0.03), 10);
		b.mat(gloss({1.0, 0.38, 0.02}, 0.3));
		// The carrot is spun around y, then a quarter turn about x points it forward. Its wide end
		// at z = 0.155 is sunk into the head, whose surface is near 0.175 there.
		spin(b, turned_by({{0, 0.034}, {0.02, 0.034}, {0.18, 0.004}}), 0, 0.18, 8, 12, {}, {turned(Vec3(1, 0, 0), PI / 2), {0, 0.395, 0.155}});
		b.mat(vinyl({0.28, 0.13, 0.06}, 0.8));
		for (int s : {-1, 1}) {
			tube(b, {{0.19 * s, 0.17, 0}, {0.31 * s, 0.22, 0.03}, {0.395 * s, 0.33, 0.03}}, 0.02, 0.013, 7);
			tube(b, {{0.33 * s, 0.24, 0.03}, {0.4 * s, 0.24, 0.05}}, 0.014, 0.009, 6);
			tube(b, {{0.36 * s, 0.285, 0.03}, {0.34 * s, 0.37, 0.03}}, 0.012, 0.008, 6);
		}
	}
};

class Bauble : public ThingDef {
public:
	Bauble()
		: ThingDef({.id = "bauble", .name = "Bauble", .blurb = "Shows you your own face, slightly wider. Happy holidays.",
		            .size = 1.5, .mass = 0.8, .friction = 0.1, .bounce = 0.25, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {ball_part(0.4, {0, -0.05, 0}), box_part({0.16, 0.12, 0.16}, {0, 0.4, 0})}; }

	void build(B& b) const override {
		auto glitter = [](const Vec3& p) {  // a white belt between snowflakes above and a zigzag below
			const double y = p.y, a = std::atan2(p.z, p.x) / TAU;
			// A triangle wave between 0 and 1, twelve times around. The line drawn from it swings
			// between y = -0.24 and y = -0.29.
			const double zigzag = std::abs(2 * (12 * a - std::floor(12 * a)) - 1);
			if (std::abs(y + 0.1) < 0.035 || std::abs(y - 0.035) < 0.015 || std::abs(y + 0.17) < 0.015) return SNOW;
			if (std::abs(y + 0.24 + 0.05 * zigzag) < 0.015) return SNOW;
			// Splits the belt above into six cells and measures from the middle of one. The factor
			// 0.37 turns a share of a cell into roughly a length on the ball, so that the flakes
			// aren't stretched. The direction is counted in sixths of a turn, so that whole
			// numbers are the arms.
			const double cell = 6 * a - std::floor(6 * a) - 0.5, u = cell * 0.37, v = y - 0.178, r = std::hypot(u, v), turn = std::atan2(v, u) * 3 / PI;
			// What remains after rounding is the angle to the nearest arm, and its sine times r
			// the distance from that arm's line. At 70 degrees turn is 1.167, the rest is 10
			// degrees, and with r = 0.08 the distance is 0.014: less than 0.017, so it is white.
			const double off = std::abs(std::sin((turn - std::round(turn)) * PI / 3)) * r;  // from the nearest of six arms
			return r < 0.1 && (off < 0.017 || r < 0.035) ? SNOW : Color(0.85, 0.02, 0.06);
		};
		solid(b, {{sd_sphere({0, -0.05, 0}, 0.4), gloss(glitter, 0.04)}}, {{-0.43, -0.48, -0.43}, {0.86, 0.86, 0.86}}, 0.027);
		b.mat(GOLD);
		spin(b, turned_by({{0.325, 0.09}, {0.34, 0.105}, {0.36, 0.085}, {0.42, 0.08}, {0.435, 0.05}}), 0.325, 0.435, 14, 24);
		Points loop;
		// The last of the 19 points repeats the first, which closes the ring. Its lowest point,
		// 0.425, lies inside the cap that ends at 0.435.
		for (int i = 0; i <= 18; ++i) loop.emplace_back(0.05 * std::cos(TAU * i / 18), 0.475 + 0.05 * std::sin(TAU * i / 18), 0);
		tube(b, loop, 0.013, 0.013, 8);
	}
};

class WrappedPresent : public ThingDef {
public:
	WrappedPresent()
		: ThingDef({.id = "wrapped_present", .name = "Wrapped Present", .blurb = "It's socks. It's always socks. Shake it anyway.",
		            .size = 1.9, .mass = 1.1, .friction = 0.45, .bounce = 0.1, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {box_part({0.66, 0.6, 0.66}, {0, -0.04, 0}), box_part({0.3, 0.14, 0.2}, {0, 0.32, 0})}; }

	void build(B& b) const override {
		const Look paper = gloss({0.8, 0.03, 0.07}, 0.25), ribbon = GOLD;
		b.mat(paper);
		b.kit_box({-0.315, -0.34, -0.315}, {0.315, 0.2, 0.315}, 0.015, 2);
		b.kit_box({-0.33, 0.1, -0.33}, {0.33, 0.26, 0.33}, 0.015, 2);
		b.mat(gloss(SNOW, 0.3));
		Random random(11);
		for (int i = 0; i < 16; ++i) {  // dots on its lid
			const double x = random.real(-0.28, 0.28), z = random.real(-0.28, 0.28);
			// Leaves out dots that would touch the ribbon: its half width of 0.055 plus a dot's
			// radius of 0.028 is 0.083, under the limit of 0.09. Both numbers are drawn before the
			// test, so a dot left out doesn't shift the later ones.
			if (std::abs(x) > 0.09 && std::abs(z) > 0.09) blob(b, {x, 0.26, z}, {0.028, 0.006, 0.028}, 8);
		}
		for (int side = 0; side < 4; ++side) {
			const Basis turn = turned(Vec3(0, 1, 0), PI / 2 * side);
			// Pairs in four rows, where every second row stands wider. For i = 5 the row is 2, so
			// the dot goes to x = 0.13 and y = -0.15. The blob is given the turn as well, to keep
			// its thin side facing out of the wall.
			for (int i = 0; i < 8; ++i)
				blob(b, turn * Vec3((i % 2 ? 1 : -1) * (0.13 + 0.12 * (i / 2 % 2)), 0.02 - 0.085 * (i / 2), 0.315), {0.028, 0.028, 0.006}, 10, turn);
		}
		b.mat(ribbon);
		// The ribbon is a little larger than the box and its lid everywhere: 0.336 against 0.33 at
		// the sides, 0.266 against 0.26 on top and -0.345 against -0.34 below. Without that margin
		// the paper and the gold would share a surface.
		b.kit_box({-0.055, -0.345, -0.336}, {0.055, 0.266, 0.336}, 0.006, 1);
		b.kit_box({-0.336, -0.345, -0.055}, {0.336, 0.266, 0.055}, 0.006, 1);
		bow(b, ribbon);
	}

private:
	// Four loops and two ends.
	static void bow(B& b, const Look& ribbon) {
		Pieces pieces = {{sd_ellipsoid({0, 0.32, 0}, {0.06, 0.055, 0.06}), ribbon}};
		for (int k = 0; k < 4; ++k) {
			// Starts at an eighth of a turn, so the loops fill the corners between the crossing
			// ribbons.
			const double a = PI / 4 + PI / 2 * k;
			auto loop = [=](const Vec3& p) {
				// Brings the point into the loop's own frame, where the loop reaches out along x.
				// One formula then serves all four.
				const Vec3 q = turned(Vec3(0, 1, 0), a) * (p - Vec3(0, 0.31, 0));
				// The wall of a stretched ring around x = 0.13, 0.015 thick to either side. It
				// reaches 0.065 * 1.5 = 0.0975 inward and outward along x, and climbs by a quarter
				// of x.
				const double ring = std::abs(std::hypot((q.x - 0.13) / 1.5, double(q.y) - 0.25 * q.x - 0.02) - 0.065) - 0.015;
				// Cuts the ring to a band that widens outward, from a half width of 0.03 in the
				// middle to 0.074 at x = 0.2. The slant and the widening make the field steeper
				// than a distance, hence the 0.75.
				return 0.75 * smax(ring, std::abs(q.z) - 0.03 - 0.22 * std::max(q.x, 0.0f), 0.01);
			};
			pieces.push_back({loop, ribbon, 0.012});
		}
		solid(b, pieces, {{-0.25, 0.22, -0.25}, {0.5, 0.28, 0.5}}, 0.0185, 0.01, 0.4);
		// The notch at x = 0.2 gives the swallowtail. The ends are laid flat first, then tilted up
		// slightly, and point almost but not quite in opposite directions.
		for (int s : {-1, 1})
			MeshKit::extrude(b, {{0, -0.035}, {0.24, -0.05}, {0.2, 0}, {0.24, 0.05}, {0, 0.035}}, 0.008,
				{turned(Vec3(0, 1, 0), s > 0 ? 0.25 : PI - 0.3) * turned(Vec3(0, 0, 1), 0.06) * turned(Vec3(1, 0, 0), -PI / 2), {0, 0.285, 0}});
	}
};

class TangledLights : public ThingDef {
public:
	TangledLights()
		: ThingDef({.id = "tangled_lights", .name = "Tangled Lights", .blurb = "Put away neatly in January. They did this themselves.",
		            .size = 2.0, .mass = 0.8, .friction = 0.7, .bounce = 0.05, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {ball_part(0.36), box_part({0.12, 0.08, 0.1}, {0.47, 0, 0.1})}; }

	void build(B& b) const override {
		const Look wire = vinyl({0.02, 0.28, 0.12}, 0.4);
		const Color colors[] = {{1.0, 0.08, 0.08}, {1.0, 0.75, 0.08}, {0.1, 0.9, 0.25}, {0.15, 0.45, 1.0}};
		Random random(21);
		int bulbs = 0;
		for (int k = 0; k < 7; ++k) {
			Vec3 axis;
			for (int i = 0; i < 3; ++i) axis[i] = random.real(-1, 1);
			const double angle = random.real(0, TAU), phase = random.real(0, TAU);
			const Basis turn = turned(normalized(axis), angle);
			Points loop;
			for (int i = 0; i <= 24; ++i) {
				// i % 24 makes the last point exactly the first, so the loop closes with no
				// rounding gap. The radius varies between 0.24 and 0.36 in three bulges.
				const double a = TAU * (i % 24) / 24, r = 0.3 * (1 + 0.2 * std::sin(3 * a + phase));
				loop.push_back(turn * Vec3(std::cos(a) * r, std::sin(a) * r * 0.9, 0.08 * std::sin(2 * a + phase)));
			}
			b.mat(wire);
			tube(b, loop, 0.017, 0.017, 6);
			// Six bulbs to a loop, at every fourth point. The colour counter runs on across the
			// loops, so the second one starts with 6 % 4 = 2, the third colour.
			for (int i = 0; i < 24; i += 4) {
				const Vec3 out = normalized(loop[i]), at = loop[i];
				b.mat(wire);
				tube(b, {at, at + out * 0.035}, 0.026, 0.026, 8);
				b.mat(gloss(colors[bulbs++ % 4], 0.06, 0.75));
				// The bulb's centre is 0.078 out and its long radius 0.058, so its inner end at
				// 0.02 sits inside the socket, which goes to 0.035.
				blob(b, at + out * 0.078, {0.038, 0.058, 0.038}, 10, ThingShapes::upright_on(out));
			}
		}
		b.mat(wire);
		// The loose end runs into the plug's box, which starts at x = 0.42, and the prongs begin
		// at 0.49, just inside its other end.
		tube(b, smooth({{0.2, -0.1, 0.2}, {0.33, -0.04, 0.2}, {0.4, 0, 0.1}, {0.44, 0, 0.1}}), 0.017, 0.017, 6);
		b.mat(gloss({0.98, 0.94, 0.84}, 0.25));
		b.kit_box({0.42, -0.045, 0.05}, {0.5, 0.045, 0.15}, 0.012, 2);
		b.mat(metal({0.8, 0.82, 0.88}, 0.2, 0.6));
		for (double z : {0.075, 0.125}) b.kit_box({0.49, -0.018, z - 0.006}, {0.57, 0.018, z + 0.006}, 0.003, 1);
	}
};

class BrusselsSprout : public ThingDef {
public:
	BrusselsSprout()
		: ThingDef({.id = "brussels_sprout", .name = "Brussels Sprout", .blurb = "Hidden under the mashed potatoes. Not well enough.",
		            .size = 1.5, .mass = 0.9, .friction = 0.5, .bounce = 0.1, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {ball_part(0.37), hull_frustum(0.1, -0.4, 0.14, -0.3, 8)}; }

	// Leaves wrapped tightly around a heart, layer upon layer.
	void build(B& b) const override {
		b.mat(gloss({0.62, 0.84, 0.32}, 0.3));
		blob(b, Vec3(0), Vec3(0.322), 24);
		// Seven leaves are about 0.9 apart and 1.2 wide in radians, so neighbours overlap. Every
		// layer is shifted by half a leaf to cover the gaps of the one below. It also lies 0.026
		// further out and ends 0.5 lower, which lets the inner tips show.
		for (int layer = 0; layer < 3; ++layer)
			for (int i = 0; i < 7; ++i) grow(b, {turned(Vec3(0, 1, 0), TAU * (i + 0.5 * layer) / 7 + 0.3), layer, 0.335 + 0.026 * layer, 1.3 - 0.5 * layer, 0.6});
		// One more leaf to close the crown: its top of 1.95 is past PI / 2, so it bends over the
		// pole. Its radius of 0.35 fits between the first two layers.
		grow(b, {turned(Vec3(0, 1, 0), 2.0), 0, 0.35, 1.95, 0.7, 1.4});
		b.mat(vinyl({0.95, 0.94, 0.74}, 0.6));
		b.revolve({{0, -0.415}, {0.1, -0.415}, {0.12, -0.41}, {0.13, -0.395}, {0.13, -0.3}}, 24, {}, {1, 1, 1, 1, 0.4});
	}

private:
	// It hugs a ball, from the stalk up to a round tip at the angle `top`, `half` to either side.
	struct Leaf {
		Basis turn;
		int layer;
		double radius, top, half, seen = 0.85;  // what is further from its tip lies below others

		// Turns two angles into a direction of length one: 0, 0 is straight ahead along z, and an
		// up of PI / 2 is the pole. For a half of 0.6 the sides are drawn in below about -0.93,
		// and at -1.4 only 45 percent of the width is left. half must not be zero.
		Vec3 way(double side, double up) const {
			side *= std::min(1.0, (0.15 + 0.7 * (up + PI / 2)) / half);  // narrow at the stalk
			return turn * Vec3(std::sin(side), std::cos(side) * std::sin(up), std::cos(side) * std::cos(up));
		}
		// One edge lies on the next leaf, the other below the last one.
		Vec3 at(double side, double up, double raised) const { return way(side, up) * (radius + raised + 0.007 * side / half); }
	};

	// Builds the leaf as rings around its middle line, joined into strips, and then lays the veins
	// on it. Rings run outward by share, and the points of a ring run from the left foot over the
	// tip to the right foot.
	static void grow(B& b, const Leaf& leaf) {
		constexpr int AROUND = 24;
		constexpr double LONG = 0.9;
		// share is how far out the ring lies, raised its height over the leaf's ball, and lean the
		// angle by which its normal tips outward. The last two rings share the same place, and the
		// drop of 0.04 between them forms the lip.
		struct Ring {
			double share, raised, lean;
		};
		// From its middle to its rim, which bends down to the leaves below.
		constexpr Ring RINGS[] = {{0, 0, 0}, {0.2, 0, 0}, {0.42, 0, 0}, {0.64, 0, 0}, {0.86, 0.001, 0}, {0.95, 0, 0.5}, {0.99, -0.003, 1.0}, {1, -0.01, 1.4}, {1, -0.04, 1.5}};
		const Color deep = lerp(Color(0.3, 0.62, 0.12), Color(0.13, 0.42, 0.05), leaf.layer / 2.0);
		// Limits the leaf's length to 1.6 and keeps it off the lower pole at -PI / 2. A top of 0.3
		// gives a foot of -1.3.
		const double foot = std::max(-1.4, leaf.top - 1.6);
		std::vector<B::Row> rows;
		for (const Ring& ring : RINGS) {
			// The reference is good only until the next emplace_back, so a row has to be filled
			// within its own pass.
			B::Row& row = rows.emplace_back();
			for (int i = 0; i <= AROUND; ++i) {
				// The inner three quarters of u sweep the round tip, and the rest runs down the
				// sides to the foot. On the rim, i = 12 is the tip, i = 3 the left side at the
				// height of middle, and i = 0 the left foot.
				const double u = 2.0 * i / AROUND - 1, round = clamped(u / 0.75, -1, 1) * PI / 2, below = std::max(0.0, std::abs(u) - 0.75) / 0.25;
				auto place = [&](double share) {
					const double middle = leaf.top - LONG;
					return Vec2(leaf.half * share * std::sin(round), lerp(middle + LONG * share * std::cos(round), foot, below));
				};
				// A point slightly nearer the middle line gives the outward direction. On the
				// innermost ring the share becomes -0.05, on the far side, so the difference isn't
				// zero there and can be normalized.
				const Vec2 here = place(ring.share), inside = place(ring.share - 0.05);
				const Vec3 way = leaf.way(here.x, here.y), out = normalized(way - leaf.way(inside.x, inside.y));
				b.mat(vinyl(lerp(deep, Color(0.66, 0.88, 0.32), smoothstep(-0.8 * leaf.seen, 0.0, here.y - leaf.top)), 0.35));
				b.cav = lerp(0.35, 1.0, smoothstep(-leaf.seen, -0.35 * leaf.seen, here.y - leaf.top));
				row.push_back(b.v(leaf.at(here.x, here.y, ring.raised), way * std::cos(ring.lean) + out * std::sin(ring.lean)));
			}
		}
		b.strip_rows(rows, false);
		// The last point of the last ring lies at the foot and leaves cav at 0.35. Without the
		// reset the veins and whatever is built next would inherit that.
		b.cav = 1;
		b.mat(vinyl({0.82, 0.95, 0.58}, 0.35));
		const double top = leaf.top;
		vein(b, leaf, {0, foot + 0.05}, {0, top - 0.08}, 0.045);
		for (int side : {-1, 1})
			for (double up : {0.62, 0.36}) vein(b, leaf, {0, top - up}, {side * 0.5 * leaf.half, top - up + 0.2}, 0.02);
	}

	// A ridge that thins out toward its end.
	static void vein(B& b, const Leaf& leaf, const Vec2& from, const Vec2& to, double wide) {
		constexpr int STEPS = 8;
		const Vec2 along = normalized(to - from), aside(along.y, -along.x);
		std::vector<B::Row> rows;
		for (int i = 0; i <= STEPS; ++i) {
			const Vec2 middle = lerp(from, to, double(i) / STEPS);
			B::Row& row = rows.emplace_back();
			for (int side : {-1, 0, 1}) {
				// The width falls to a quarter at the end. The middle point is raised by 0.006,
				// while the two edges dip 0.0005 under the leaf, so that no slit opens beside the
				// ridge.
				const Vec2 at = middle + aside * (side * wide * lerp(1.0, 0.25, double(i) / STEPS));
				const Vec3 way = leaf.way(at.x, at.y), out = leaf.way(at.x + 0.1 * aside.x, at.y + 0.1 * aside.y) - way;
				row.push_back(b.v(leaf.at(at.x, at.y, side ? -0.0005 : 0.006), way + out * (5.0 * side)));
			}
		}
		b.strip_rows(rows, false);
	}
};

class EggnogCarton : public ThingDef {
public:
	EggnogCarton()
		: ThingDef({.id = "eggnog_carton", .name = "Eggnog Carton", .blurb = "Best before Christmas. It doesn't say which one.",
		            .size = 1.9, .mass = 1.1, .friction = 0.35, .bounce = 0.08, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		Points roof;
		for (double z : {-0.22, 0.22})
			for (const Vec2& point : {Vec2(-0.22, 0.18), Vec2(0.22, 0.18), Vec2(0, 0.38)}) roof.emplace_back(point.x, point.y, z);
		return {box_part({0.44, 0.6, 0.44}, {0, -0.12, 0}), hull(roof)};
	}

	void build(B& b) const override {
		const Look card = gloss({0.99, 0.96, 0.86}, 0.25), red = gloss(RED, 0.2), green = gloss(GREEN, 0.2);
		b.mat(card);
		b.kit_box({-0.22, -0.42, -0.22}, {0.22, 0.18, 0.22}, 0.012, 2);
		b.mat(red);
		MeshKit::extrude(b, {{-0.222, 0.175}, {0.222, 0.175}, {0.02, 0.375}, {-0.02, 0.375}}, 0.222);
		b.kit_box({-0.224, -0.424, -0.224}, {0.224, -0.33, 0.224}, 0.012, 2);
		b.mat(card);
		b.kit_box({-0.018, 0.36, -0.222}, {0.018, 0.44, 0.222}, 0.006, 1);
		for (int s : {-1, 1}) {
			// The name in front and behind; its O is an egg.
			const Basis face = turned(Vec3(0, 1, 0), s > 0 ? 0 : PI);
			const double high = 0.14;
			// Moves a stroke up and out to the wall before turning it, so the same points serve
			// the front and the back and the letters aren't mirrored. With a radius of 0.018 at z
			// = 0.22, half of the line is sunk into the card.
			auto stroke = [&](const Points& points) {
				Points turned_points;
				for (const Vec3& point : points) turned_points.push_back(face * (point + Vec3(0, high, 0.22)));
				tube(b, turned_points, 0.018, 0.018, 6);
			};
			b.mat(green);
			stroke({{-0.165, -0.2, 0}, {-0.165, -0.04, 0}, {-0.075, -0.2, 0}, {-0.075, -0.04, 0}});
			stroke({{0.165, -0.065, 0},
			        {0.13, -0.042, 0},
			        {0.09, -0.065, 0},
			        {0.078, -0.12, 0},
			        {0.09, -0.175, 0},
			        {0.13, -0.2, 0},
			        {0.168, -0.175, 0},
			        {0.168, -0.125, 0},
			        {0.13, -0.125, 0}});
			b.mat(gloss({0.85, 0.55, 0.36}, 0.2));
			// Only the egg's centre needs the turn, since half a turn about y leaves its shape as
			// it was.
			blob(b, face * Vec3(0, high - 0.12, 0.22), {0.056, 0.088, 0.03}, 16);
			// A star on either side.
			b.mat(red);
			MeshKit::extrude(b, star(6, 0.13, 0.065), 0.006, {turned(Vec3(0, 1, 0), s * PI / 2), {0.222 * s, -0.08, 0}});
		}
		for (int k : {-1, 1}) holly_leaf(b, {turned(Vec3(0, 0, 1), 0.3 * k), {0.085 * k, -0.19, 0.225}}, 0.08);
		b.mat(gloss(RED, 0.1));
		blob(b, {0, -0.2, 0.232}, Vec3(0.022), 12);
		// A round cap on the roof, which somebody didn't close: cream runs from under it down the side.
		const Basis slope = turned(Vec3(0, 0, 1), -PI / 4);
		auto cream = [](const Vec3& p) {
			// The distance out from the carton's skin, whichever is greater of the wall at x =
			// 0.222 and the roof. The roof rises at about 45 degrees from 0.222, 0.175, whose sum
			// is the 0.397 here; change the roof and this must follow.
			const double above = std::max(p.x - 0.222, (p.x + p.y - 0.397) * std::sqrt(0.5));
			// The puddle and its runs are drawn flat, in z and y, and wrapped onto the skin
			// afterwards. This is the round patch under the cap.
			double run = glm::distance(Vec2(p.z, p.y), Vec2(0, 0.25)) - 0.075, drop = 1;
			for (auto [z, low, wide] : {std::tuple(0.085, 0.05, 0.034), {-0.03, 0.125, 0.028}}) {
				run = ThingShapes::smin(run, capsule({p.z, p.y, 0}, {0.5 * z, 0.22, 0}, {z, low, 0}, wide), 0.03);
				drop = std::min(drop, ThingShapes::ellipsoid(p - Vec3(0.222, low, z), {0.03, 0.04, 1.15 * wide}));
			}
			// Keeps the cream within 0.018 of the skin and inside the drawn shape, then melts the
			// thicker drops into its ends.
			return ThingShapes::smin(smax(std::abs(above) - 0.018, run, 0.02), drop, 0.015);
		};
		// The block only just holds the drops: the lower one ends at y = 0.05 - 0.04 = 0.01 and
		// reaches z = 0.085 + 1.15 * 0.034 = 0.124, with limits at 0 and 0.13. Longer runs need a
		// larger block.
		solid(b, {{cream, gloss({1.0, 0.93, 0.72}, 0.1)}}, {{0.02, 0.0, -0.13}, {0.25, 0.36, 0.26}}, 0.014);
		b.mat(card);
		// slope turns the cap's axis square to the roof. Its foot is about 0.008 under the
		// surface, so no gap shows.
		spin(b, turned_by({{0, 0.075}, {0.045, 0.075}, {0.055, 0.065}}), 0, 0.055, 6, 20, {}, {slope, {0.115, 0.27, 0}});
	}
};

class PartyPopper : public ThingDef {
public:
	PartyPopper()
		: ThingDef({.id = "party_popper", .name = "Party Popper", .blurb = "Went off at the stroke of midnight. Just not that midnight.",
		            .size = 1.8, .mass = 0.8, .friction = 0.3, .bounce = 0.1, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {hull_frustum(0.06, -0.45, 0.21, 0.25), ball_part(0.18, {0, 0.36, 0})}; }

	void build(B& b) const override {
		// Each band is 1 / 14 high, about 0.071, which gives ten over the cone. Casting to int
		// cuts toward zero, so points slightly below -0.45 still count as the first band.
		auto bands = [](const Vec3& p) { return int((p.y + 0.45) * 14) % 2 == 0 ? gloss({0.85, 0.05, 0.5}, 0.15) : metal({1.0, 0.74, 0.16}, 0.2, 0.3); };
		solid(b,
		      {{sd_spun([](double y) { return lerp(0.06, 0.21, clamped((y + 0.45) / 0.7, 0, 1)); }, -0.45, 0.25, 0.012), bands},
		       carved(sd_cyl({0, 0.26, 0}, 0.163, 0.05), vinyl({0.25, 0.02, 0.2}, 0.6))},
		      {{-0.24, -0.48, -0.24}, {0.48, 0.76, 0.48}}, 0.022, 0.01);
		b.mat(GOLD);
		spin(b, turned_by({{-0.47, 0.04}, {-0.45, 0.075}, {-0.39, 0.085}, {-0.37, 0.078}}), -0.47, -0.37, 8, 20);
		// Note the order of the numbers: revolve() takes the radius first and then the height,
		// while turned_by() takes the height first.
		b.revolve({{0.195, 0.2}, {0.222, 0.21}, {0.228, 0.25}, {0.2, 0.262}, {0.185, 0.25}}, 28, {}, {1, 1, 1, 1, 1}, true);
		b.mat(gloss(SNOW, 0.4));
		tube(b, smooth({{0, -0.46, 0}, {0.02, -0.5, 0.02}, {0.08, -0.51, 0.05}, {0.13, -0.48, 0.08}}), 0.01, 0.01, 6);
		Points ring;
		// The ring's radius of 0.045 is also about the distance from its centre to the end of the
		// string, so the two meet. The last point repeats the first.
		for (int i = 0; i <= 16; ++i) ring.emplace_back(0.17 + 0.045 * std::cos(TAU * i / 16), -0.48, 0.1 + 0.045 * std::sin(TAU * i / 16));
		tube(b, ring, 0.013, 0.013, 8);
		burst(b);
	}

private:
	// Streamers that curl out of it, and confetti between them.
	static void burst(B& b) {
		const Color colors[] = {{1.0, 0.12, 0.22}, {0.1, 0.6, 1.0}, {1.0, 0.82, 0.1}, {0.2, 0.85, 0.3}, {0.65, 0.22, 0.95}};
		for (int k = 0; k < 5; ++k) {
			const double a = TAU * k / 5 + 0.3, high = k % 2 ? 0.3 : 0.2;
			Points arc;  // up, over, and curled at its end
			for (int i = 0; i <= 22; ++i) {
				// Until t = 0.45 the streamer only rises and moves out. After that turn grows from
				// 0 to about 4.1, two thirds of a circle, while r shrinks from 0.048 to 0.015, so
				// the curl tightens. As turn starts from zero, the two parts join without a jump.
				const double t = i / 22.0, turn = 7.5 * std::max(0.0, t - 0.45), r = 0.06 * (1.25 - t);
				const double out = 0.06 + 0.26 * std::min(t, 0.45) / 0.45 * 0.75 + r * std::sin(turn),
							 up = 0.2 + high * std::sin(PI / 2 * std::min(t, 0.45) / 0.45) - r * (1 - std::cos(turn));
				arc.emplace_back(out * std::cos(a), up, out * std::sin(a));
			}
			b.mat(gloss(colors[k], 0.15));
			tube(b, arc, 0.025, 0.02, 8);
		}
		Random random(7);
		for (int i = 0; i < 20; ++i) {
			// Steps of 2.4 radians are close to the golden angle, which spreads the confetti
			// around without lining it up in rows. The three draws come before the branch, so
			// stars and discs use up equally many.
			const double a = 2.4 * i, out = random.real(0.02, 0.2), up = random.real(0.3, 0.58), tilt = random.real(-1, 1);
			b.mat(gloss(colors[i % 5], 0.2));
			// Five of the twenty are stars, at i = 0, 4, 8, 12 and 16, and i % 5 gives each of
			// them a different colour.
			if (i % 4 == 0)
				MeshKit::extrude(b, star(5, 0.055, 0.025), 0.008,
				                     {turned(Vec3(1, 0, 0), tilt - 0.5), {out * std::cos(a), up, out * std::sin(a)}});
			else blob(b, {out * std::cos(a), up, out * std::sin(a)}, {0.032, 0.032, 0.008}, 8, turned(Vec3(1, 0, 0), 1.5 * tilt));
		}
	}
};

}  // namespace

// The classes are local to this unit, so this list is their way out: a new one must be named here
// as well.
ThingList holiday_leftovers_set() {
	return set_of<Fruitcake, Nutcracker, GingerbreadMan, Snowman, Bauble, WrappedPresent, TangledLights, BrusselsSprout, EggnogCarton, PartyPopper>(
		"holiday_leftovers");
}
