/*
 * Builds ten laboratory oddments, each with rough parts and a detailed model, and returns them as
 * one list. Solid forms pair a distance function with a colour function, and the two often call
 * one helper, such as crease, groove or vein, so that paint falls where the surface is cut; both
 * must hand it the same point. Turned pieces, tubes, rods and boxes are added around these
 * directly. The builder keeps its look, and the centre set for the crystals, from one step to the
 * next, so the order of calls counts.
 */
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

// What the scientist threw out. None of it stayed in the bin.

namespace {

using namespace SkinKit;
using namespace MeshKit;
using ThingShapes::ellipsoid;

constexpr Color INK(0.03, 0.03, 0.04), CREAM(0.98, 0.95, 0.87);
const Look BRASS = metal({0.92, 0.6, 0.17}, 0.2);
// Turns (0, 1, 0) into (0, 0, 1), so that a profile spun about y can serve as a wheel or a wrist
// along z.
const Basis ONTO_Z = turned(Vec3(1, 0, 0), PI / 2);  // what stood along y

// Two hemispheres side by side; the front of the brain faces +x.
class BrainShape {
public:
	// 1 along lines that wind about and never cross: the folds.
	static double crease(const Vec3& p) {
		// This is the gyroid, a sum of sines and cosines whose zero surface winds through space
		// without crossing itself. The result is 1 on that surface and fades to 0 as the sum nears
		// 0.95. The factor 17 makes it repeat about every 0.37.
		const Vec3 q = p * 17.0 + Vec3(0.6, 1.1, 0.4), s = glm::sin(q), c = glm::cos(q);
		return 1 - smoothstep(0.0, 0.95, std::abs(s.x * c.y + s.y * c.z + s.z * c.x));
	}

	static double field(const Vec3& p) {
		// The halves are mirrored through side, but the folds below use p itself, so left and
		// right are not wrinkled alike.
		const Vec3 side(p.x, p.y, std::abs(p.z));
		double d =
			smin(ellipsoid(side - Vec3(0, 0.01, 0.13), {0.42, 0.25, 0.2}), ellipsoid(side - Vec3(0.06, -0.12, 0.16), {0.24, 0.11, 0.14}), 0.04);
		// Adding to a distance moves the surface inwards, so folds are cut up to 0.038 deep and
		// the split between the halves up to 0.06. The split narrows fast: at z = 0.03 about a
		// third of it is left. It fades out below, which leaves the halves joined underneath.
		d += 0.038 * crease(p) + 0.06 * std::exp(-(p.z * p.z) / (0.03 * 0.03)) * smoothstep(-0.1, 0.08, p.y);
		// The lump at the lower back and the stem join after the folds are cut, so they stay free
		// of them; the lump has fine ripples of its own. It takes p and not side, being one body
		// across the middle.
		d = smin(d, ellipsoid(p - Vec3(-0.26, -0.15, 0), {0.15, 0.1, 0.19}) + 0.008 * std::sin(75 * p.y), 0.02);
		return 0.9 * smin(d, capsule(p, {-0.12, -0.12, 0}, {-0.16, -0.28, 0}, 0.055), 0.04);
	}

	// Only creases above 0.5 darken, so the colour sits deep in the folds while their shoulders
	// stay pink.
	static Color tint(const Vec3& p) { return lerp(Color(1.0, 0.52, 0.64), Color(0.66, 0.12, 0.3), smoothstep(0.5, 0.95, crease(p))); }
};

class RubberBrain : public ThingDef {
public:
	RubberBrain()
		: ThingDef({.id = "rubber_brain", .name = "Rubber Brain", .blurb = "Bounces ideas off the wall. Itself too.",
		            .size = 1.4, .mass = 0.9, .friction = 0.5, .bounce = 0.12, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {hull_ellipsoid({0.4, 0.23, 0.29}, {0, 0, 0}, UPRIGHT, 12)}; }

	void build(B& b) const override {
		solid(b, {{[](const Vec3& p) { return BrainShape::field(p); }, gloss(&BrainShape::tint, 0.25)}}, {{-0.46, -0.37, -0.37}, {0.92, 0.67, 0.74}},
		      0.0225, 0.02, 0.3);
	}
};

class GiantMolar : public ThingDef {
public:
	GiantMolar()
		: ThingDef({.id = "giant_molar", .name = "Giant Molar", .blurb = "The tooth fairy left a note: \"No.\"",
		            .size = 1.7, .mass = 1.3, .friction = 0.35, .bounce = 0.1, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.46, 0.26, 0.42}, {0, 0.16, 0}), hull_ellipsoid({0.085, 0.24, 0.075}, {-0.16, -0.14, 0}),
		        hull_ellipsoid({0.085, 0.24, 0.075}, {0.16, -0.14, 0})};
	}

	void build(B& b) const override {
		auto enamel = [](const Vec3& p) {
			// The edges run from high to low: the crown is white above y = 0.05 and the roots are
			// yellowed by -0.3.
			const Color white = lerp(Color(1.0, 1.0, 0.98), Color(0.96, 0.82, 0.58), smoothstep(0.05, -0.3, p.y));
			return lerp(white, Color(0.72, 0.6, 0.45), groove(p));
		};
		// It bit on something harder.
		auto bite = [](const Vec3& p) {
			// The centre of this sphere lies outside the tooth, beyond one top corner, so a radius
			// of 0.26 takes away that corner alone. The sines roughen the broken face by up to
			// 0.012.
			return glm::distance(p, Vec3(0.34, 0.49, 0.32)) - 0.26 - 0.012 * std::sin(42 * p.x - 30 * p.y) * std::sin(38 * p.z);
		};
		const Piece chip{bite, vinyl({0.8, 0.6, 0.33}, 0.45), 0, true};
		solid(b, {{tooth, gloss(enamel, 0.1)}, chip}, {{-0.42, -0.46, -0.34}, {0.84, 0.92, 0.68}}, 0.022);
	}

private:
	static constexpr double UP = 0.03;

	static double groove(const Vec3& p) {
		// Two lines cross on top, one along x = 0 and one slightly aslant. The literals are floats
		// so that both arguments of std::min have the same type. The last factor keeps the groove
		// to the chewing surface, from y = 0.18 up.
		const double line = std::min(std::abs(p.x), std::abs(1.1f * p.z + 0.25f * p.x));
		return (1 - smoothstep(0.0, 0.045, line)) * smoothstep(0.18, 0.29, p.y);
	}

	// The body is modelled in p, which is moved by UP, but groove gets the unmoved point, as it
	// does in the colour function. Passing p here would shift the cut by 0.03 against its stain.
	static double tooth(const Vec3& at) {
		const Vec3 p = at - Vec3(0, UP, 0);
		// The box grows with height, from 0.92 to 1.08 of its size, so the crown bulges above the
		// neck.
		double d = rbox(p - Vec3(0, 0.1, 0), Vec3(0.27, 0.15, 0.25) * float(0.92 + 0.16 * smoothstep(-0.05, 0.2, p.y)), 0.13);
		for (int x : {-1, 1})
			for (int z : {-1, 1}) d = smin(d, ellipsoid(p - Vec3(0.145 * x, 0.26, 0.135 * z), {0.125, 0.105, 0.12}), 0.06);
		for (int s : {-1, 1}) {
			// A root stands straight down to p.y = -0.12 and spreads below that. At -0.42 its
			// middle has moved from 0.14 to 0.245.
			const double lean = s * (0.14 + 0.35 * std::max(0.0, -0.12 - p.y));
			d = smin(d, ellipsoid(p - Vec3(lean, -0.2, 0), {0.1, 0.29, 0.1}), 0.07);
		}
		return d + 0.035 * groove(at);
	}
};

// Passes 0.06 to LiftedThing and overrides own_parts and make, where the other classes here
// override parts and build.
class BunsenBurner : public LiftedThing {
public:
	BunsenBurner()
		: LiftedThing(0.06, {.id = "bunsen_burner", .name = "Bunsen Burner", .blurb = "Toasts one marshmallow at a time, for science.",
		                     .size = 1.7, .mass = 1.2, .friction = 0.4, .bounce = 0.1, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_frustum(0.255, -0.44, 0.09, -0.27, 16), box_part({0.13, 0.5, 0.13}, {0, -0.02, 0}), box_part({0.22, 0.12, 0.22}, {0, -0.18, 0}),
		        box_part({0.24, 0.06, 0.06}, {0.22, -0.37, 0})};
	}

	void make(B& b) const override {
		b.mat(gloss({0.05, 0.05, 0.06}, 0.2));
		// The pairs are height and radius, and the heights that follow repeat the first and last
		// of them. A change at either end of the profile has to be made in both places.
		spin(b, turned_by({{-0.44, 0.27}, {-0.4, 0.265}, {-0.35, 0.2}, {-0.3, 0.09}, {-0.27, 0.075}}), -0.44, -0.27, 14, 32);
		b.mat(OLD_GOLD);
		spin(b, turned_by({{-0.27, 0.09}, {0.03, 0.068}, {0.06, 0.1}, {0.105, 0.1}}), -0.27, 0.105, 15, 24);
		b.rod({0.1, -0.36, 0}, {0.22, -0.36, 0}, 0.03, 12);
		b.mat({{0.96, 0.52, 0.1}, 0.8, 0.2, B::METAL, 0.12});
		spin(b, [](double) { return 0.118; }, -0.235, -0.12, 2, 24);
		b.mat(vinyl(INK, 0.8));
		// No holes are cut for the air: two dark balls sit in the collar of radius 0.118, halfway
		// up it, and stand out by 0.03.
		for (int s : {-1, 1}) blob(b, {0.11 * s, -0.178, 0}, Vec3(0.038), 12);
		b.mat(gloss({0.95, 0.34, 0.05}, 0.25));
		// The hose begins at x = 0.19, short of the rod's end at 0.22, and is thicker than the
		// rod, so it closes over it like a sleeve.
		tube(b,
		     smooth({{0.19, -0.36, 0}, {0.31, -0.37, 0.03}, {0.39, -0.36, 0.14}, {0.34, -0.38, 0.26}, {0.2, -0.39, 0.31}, {0.02, -0.395, 0.32}}, 5),
		     0.042, 0.042, 10);
		// The flame is blue below and yellow above.
		const Profile outer = {{0.09, 0.07}, {0.15, 0.108}, {0.21, 0.09}, {0.27, 0.045}, {0.34, 0.0}};
		solid(b,
		      {{[=](const Vec3& p) {
					// Three lobes wind up the flame. The ripple and the sideways sway both fade in
					// with height, so the base stays still and centred on the mouth of the barrel.
					// The 3 has to be a whole number, or a seam would show where atan2 jumps.
					const double lick = 0.014 * std::sin(3 * std::atan2(p.z, p.x) + 16 * p.y) * smoothstep(0.12, 0.25, p.y);
					return revolved(p - Vec3(0.02 * std::sin(14 * p.y) * smoothstep(0.2, 0.33, p.y), 0, 0), turned_by(outer), 0.09, 0.33) + lick;
				},
		        [](const Vec3& p) {
					// The look is chosen by height: blue up to 0.16, yellow by 0.22, then turning
					// orange from 0.25 to 0.32.
					const Color hot = lerp(Color(0.1, 0.3, 1.0), Color(1.0, 0.82, 0.2), smoothstep(0.16, 0.22, p.y));
					return gloss(lerp(hot, Color(1.0, 0.4, 0.06), smoothstep(0.25, 0.32, p.y)), 0.4, 0.9);
				}}},
		      {{-0.17, 0.06, -0.17}, {0.34, 0.32, 0.34}}, 0.018, 0.01, 1);
	}
};

class SchoolVolcano : public ThingDef {
public:
	SchoolVolcano()
		: ThingDef({.id = "school_volcano", .name = "School Volcano", .blurb = "Second prize. First prize was a real one.",
		            .size = 2.5, .mass = 1.5, .friction = 0.7, .bounce = 0.05, .low = 0.35, .oversized = true}) {}

	std::vector<Part> parts() const override { return {box_part({0.9, 0.06, 0.9}, {0, -0.29, 0}), hull_frustum(0.37, -0.26, 0.16, 0.2, 16)}; }

	void build(B& b) const override {
		b.mat(gloss({0.15, 0.6, 0.22}, 0.3));
		b.kit_box({-0.45, -0.32, -0.45}, {0.45, -0.26, 0.45}, 0.02, 2);
		auto stone = [](const Vec3& p) {
			const double mottled = 0.5 + 0.5 * std::sin(23 * p.x + 17 * p.z + 7 * p.y);
			return lerp(lerp(Color(0.4, 0.24, 0.12), Color(0.56, 0.38, 0.2), mottled), Color(0.14, 0.07, 0.06), smoothstep(0.05, 0.2, p.y));
		};
		const Look lava = gloss({1.0, 0.18, 0.03}, 0.12, 0.8);
		// The pool is as wide as the sphere that hollows out the crater in rock(), 0.135, so
		// moving or widening one calls for the same in the other.
		Pieces pieces = {{rock, vinyl(stone, 0.7)}, {sd_ellipsoid({0, TOP - 0.02, 0}, {0.135, 0.06, 0.135}), lava, 0.006}};
		// Each pair is the angle of a lava run and the height where it stops. The drop at its end
		// sits at the angle itself, while the run may finish up to 0.1 radians aside; the drop's
		// radius of 0.055 covers the difference.
		for (auto [a, low] : {std::pair(0.5, -0.12), {2.4, -0.2}, {4.3, 0.0}}) {
			pieces.push_back({run(a, low), lava, 0.006});
			pieces.push_back({sd_ellipsoid(flank(a, low, 0.005), {0.055, 0.05, 0.055}), lava, 0.03});
		}
		solid(b, pieces, {{-0.44, -0.3, -0.44}, {0.88, 0.56, 0.88}}, 0.024, 0.02);
		b.mat(gloss({1.0, 0.7, 0.12}, 0.1, 0.9));
		for (const Vec3& bubble : {Vec3(0.06, 0.24, 0.04), Vec3(-0.06, 0.235, -0.01), Vec3(0.01, 0.25, -0.07)}) blob(b, bubble, Vec3(0.042), 14);
		// A label, and trees out of the toy box.
		b.mat(gloss(CREAM, 0.4));
		b.kit_box({-0.16, -0.265, 0.4}, {0.16, -0.18, 0.425}, 0.004, 1);
		b.mat(gloss(INK, 0.4));
		// The five marks reach z = 0.43 and the label's face is at 0.425, so they stand proud of
		// it and are not buried.
		for (double x : {-0.1, -0.05, 0.0, 0.05, 0.1}) b.kit_box({x - 0.015, -0.24, 0.42}, {x + 0.015, -0.205, 0.43}, 0.003, 1);
		for (const Vec3& at : {Vec3(-0.37, -0.26, 0.33), Vec3(0.38, -0.26, 0.3), Vec3(0.37, -0.26, -0.36)}) {
			b.mat(vinyl({0.35, 0.18, 0.08}, 0.6));
			b.rod(at, at + Vec3(0, 0.05, 0), 0.015, 6);
			b.mat(vinyl({0.04, 0.38, 0.12}, 0.6));
			// The radius falls in a straight line to 0 at the top, so one step is enough. The cone
			// starts 0.035 above the ground and the trunk ends at 0.05, which hides the joint.
			spin(b, [=](double y) { return 0.06 * (1 - y / 0.15); }, 0, 0.15, 1, 12, {}, Transform::at(at + Vec3(0, 0.035, 0)));
		}
	}

private:
	static constexpr double TOP = 0.2, FOOT = -0.26;
	// Radius of the cone without its roughness: 0.17 at TOP, 0.395 at FOOT and about 0.265
	// halfway, a slightly hollow slope. The clamp is needed because run() starts 0.005 above TOP,
	// where the base of pow would be negative and the result not a number.
	static double cone_r(double y) { return 0.17 + 0.225 * std::pow(clamped((TOP - y) / (TOP - FOOT), 0, 1), 1.25); }
	// Uses the same cone_r as rock(), so lava placed with it follows the slope when the cone is
	// reshaped.
	static Vec3 flank(double a, double y, double out) { return {(cone_r(y) + out) * std::cos(a), y, (cone_r(y) + out) * std::sin(a)}; }

	static double rock(const Vec3& p) {
		double d = revolved(p, cone_r, FOOT, TOP) + 0.014 * std::sin(37 * p.x + 11 * p.y) * std::sin(33 * p.z - 9 * p.y) +
		           0.014 * std::sin(9 * std::atan2(p.z, p.x) + 6 * p.y);
		// Hollows the crater by cutting away a sphere centred just above the rim.
		return smax(d, 0.135 - glm::distance(p, Vec3(0, TOP + 0.03, 0)), 0.02);
	}

	// Down the flank from the crater, winding a little.
	static Solid run(double a, double low) {
		Points points;
		for (int i = 0; i <= 6; ++i) points.push_back(flank(a + 0.1 * std::sin(1.3 * i + a), lerp(TOP + 0.005, low, i / 6.0), 0.005));
		return sd_chain(points, 0.036);
	}
};

class GlowingRock : public ThingDef {
public:
	GlowingRock()
		: ThingDef({.id = "glowing_rock", .name = "Glowing Rock", .blurb = "Saves on lamps. Costs you in eyebrows.",
		            .size = 1.5, .mass = 1.3, .friction = 0.55, .bounce = 0.08, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {hull_ellipsoid({0.4, 0.26, 0.33}, {0, -0.1, 0}, UPRIGHT, 12)}; }

	void build(B& b) const override {
		auto look = [](const Vec3& p) {
			// Glow drives everything at once: colour, a smoother finish and light. The floor and
			// walls of the crack count as 0.9, so they shine as if lit by the crystals standing in
			// them.
			const double glow = std::max(vein(p), crack(p) < 0.02 ? 0.9 : 0), tone = 0.5 + 0.5 * std::sin(21 * p.x + 17 * p.y - 13 * p.z);
			return vinyl(lerp(lerp(Color(0.15, 0.15, 0.18), Color(0.3, 0.3, 0.33), tone), Color(0.3, 1.0, 0.25), glow), 0.7 - 0.4 * glow, glow);
		};
		solid(b, {{rock, look}}, {{-0.5, -0.42, -0.45}, {1.0, 0.66, 0.9}}, 0.026);
		struct Crystal {
			Vec3 foot, axis;
			double angle, length, radius;
		};
		// The first entry names Crystal so that the list's type can be deduced; the bare braces
		// after it are then read as Crystals. The second and third share an axis and lean opposite
		// ways, by 0.5 and -0.5.
		for (const Crystal& c : {Crystal{{0, -0.1, 0}, {0, 0, 1}, 0.05, 0.37, 0.09},
		                         {{0.08, -0.1, 0.06}, {0.6, 0, -1}, 0.5, 0.33, 0.07},
		                         {{-0.07, -0.1, -0.05}, {0.6, 0, -1}, -0.5, 0.33, 0.072},
		                         {{0.1, -0.1, -0.1}, {-1, 0, -0.6}, 0.6, 0.31, 0.06},
		                         {{-0.1, -0.1, 0.1}, {1, 0, 0.5}, 0.6, 0.32, 0.065},
		                         {{0.18, -0.08, 0.0}, {0, 0, -1}, 0.9, 0.26, 0.055}}) {
			// The builder's centre moves to the foot of each crystal before its faces are made,
			// and returns to the origin after the loop so that the last crystal's foot is not left
			// behind in b.
			b.centre = c.foot;
			crystal(b, {turned(normalized(c.axis), c.angle), c.foot}, c.length, c.radius);
		}
		b.centre = {0, 0, 0};
	}

private:
	static double vein(const Vec3& p) {
		const double one = std::abs(std::sin(10 * p.x + 2.1 * std::sin(8 * p.z + 6 * p.y))),
					 other = std::abs(std::sin(9 * p.z + 2.0 * std::sin(7 * p.x - 8 * p.y) + 2));
		return 1 - smoothstep(0.1, 0.18, std::min(one, other + 0.25));
	}

	static double rock(const Vec3& p) {
		const Vec3 q = p - Vec3(0, -0.16, 0);
		double d = smin(ellipsoid(q, {0.42, 0.2, 0.35}), ellipsoid(q - Vec3(0.2, 0.04, 0.1), {0.23, 0.16, 0.23}), 0.07);
		d = smin(d, ellipsoid(q - Vec3(-0.22, 0.03, -0.1), {0.21, 0.16, 0.25}), 0.07);
		// Veins are sunk by up to 0.025 with the same function that lights them in build(), so the
		// glow lies in the grooves.
		d += 0.03 * std::sin(17 * p.x + 5 * p.z) * std::sin(15 * p.z - 9 * p.y) + 0.025 * vein(p);
		return 0.8 * smax(d, -crack(p), 0.015);
	}

	// Out of which the crystals grow.
	static double crack(const Vec3& p) {
		// Across and along are at right angles and of unit length, so this is a slot turned in the
		// xz plane, 0.11 wide and 0.48 long before its wavy edge. The last term gives it a floor
		// at y = -0.1, the height at which five of the crystals have their feet.
		const double across = std::abs(0.8 * p.x + 0.6 * p.z) - 0.055, along = std::abs(-0.6 * p.x + 0.8 * p.z) - 0.24;
		return std::max({across + 0.012 * std::sin(30 * (p.z - p.x)), along, -0.1 - p.y});
	}

	// Six flat sides and a point, one side brighter than the next.
	static void crystal(B& b, const Transform& at, double length, double radius) {
		auto corner = [&](int k, double y) { return at * Vec3(radius * std::cos(TAU * k / 6), y, radius * std::sin(TAU * k / 6)); };
		for (int k = 0; k < 6; ++k) {
			b.mat(gloss(lerp(Color(0.02, 0.75, 0.2), Color(0.45, 1.0, 0.5), k % 3 / 2.0), 0.06, 0.5));
			// Shoulders alternate between 0.66 and 0.71 of the length. Each side also works out
			// its neighbour's, so their shared corner matches. Side 5 gets 0.66 for corner 6, the
			// same as side 0, which works only because the number of sides is even.
			const double shoulder = (0.66 + 0.05 * (k % 2)) * length, next = (0.66 + 0.05 * ((k + 1) % 2)) * length;
			b.flat_tri(corner(k, 0), corner(k + 1, 0), corner(k + 1, next));
			b.flat_tri(corner(k, 0), corner(k + 1, next), corner(k, shoulder));
			b.flat_tri(corner(k, shoulder), corner(k + 1, next), at * Vec3(0, length, 0));
		}
	}
};

class ClockworkMouse : public ThingDef {
public:
	ClockworkMouse()
		: ThingDef({.id = "clockwork_mouse", .name = "Clockwork Mouse", .blurb = "Wind it up. It was already quite upset.",
		            .size = 1.4, .mass = 0.8, .friction = 0.3, .bounce = 0.12, .low = 0.2}) {}

	std::vector<Part> parts() const override {
		return {hull_ellipsoid({0.3, 0.18, 0.18}, {0.02, 0, 0}, UPRIGHT, 12), box_part({0.05, 0.14, 0.26}, {-0.06, 0.3, 0}),
		        box_part({0.42, 0.06, 0.34}, {0.02, -0.19, 0})};
	}

	void build(B& b) const override {
		const Color tin(0.66, 0.69, 0.74), pink(1.0, 0.5, 0.66);
		const Profile back = {{-0.3, 0}, {-0.27, 0.11}, {-0.18, 0.18}, {-0.04, 0.205}, {0.12, 0.18}, {0.27, 0.11}, {0.37, 0.05}, {0.4, 0}};
		auto plates = [=](const Vec3& p) {  // two halves, and a collar
			if (std::abs(p.x - 0.1) < 0.028) return pink;
			return std::abs(p.z) < 0.009 && p.y > 0 ? Color(0.35, 0.37, 0.43) : tin;
		};
		// revolved turns its profile about y, so x and y change places here to lay the mouse along
		// x. The profile's heights thus become positions from tail to nose, and the smax below
		// cuts the belly flat at y = -0.13.
		auto body = [=](const Vec3& p) { return revolved({p.y, p.x, p.z}, turned_by(back), -0.3, 0.4); };
		solid(b, {{[=](const Vec3& p) { return smax(body(p), -0.13 - p.y, 0.03); }, gloss(plates, 0.12)}},
		      {{-0.33, -0.17, -0.23}, {0.76, 0.42, 0.46}}, 0.02);
		for (int s : {-1, 1}) {
			// The signs of s make the ears mirror images. Their flat faces end up pointing along
			// about (0.88, -0.23, 0.42 * s): forwards, outwards and a little down.
			const Basis tilt = turned(Vec3(1, 0, 0), 0.5 * s) * turned(Vec3(0, 1, 0), PI / 2 - 0.5 * s);
			b.mat(gloss(tin, 0.12));
			blob(b, {0.15, 0.2, 0.14 * s}, {0.125, 0.125, 0.025}, 20, tilt);
			b.mat(gloss(pink, 0.25));
			// The pink disc is moved 0.01 along the ear's own turned axis. Its front then stands
			// 0.009 before the tin, while its back stays inside and does not show behind.
			blob(b, Vec3(0.15, 0.2, 0.14 * s) + tilt * Vec3(0, 0, 0.01), {0.095, 0.095, 0.024}, 18, tilt);
			b.mat(gloss(INK, 0.05));
			blob(b, {0.285, 0.085, 0.082 * s}, Vec3(0.036), 12);
			b.mat(gloss(WHITE, 0.1, 0.5));
			blob(b, {0.305, 0.104, 0.1 * s}, Vec3(0.012), 8);
			b.mat(gloss({0.2, 0.22, 0.3}, 0.2));
			for (double y : {0.05, -0.03}) tube(b, {{0.35, 0.4 * y, 0.03 * s}, {0.36, y, 0.17 * s}}, 0.007, 0.004, 6);
			for (double x : {-0.14, 0.18}) {
				// Turns wheel and hub to spin about z. The hub is 0.012 wider than the tyre, so it
				// shows on both faces.
				const Transform axle{ONTO_Z, {x, -0.15, 0.155 * s}};
				b.mat(gloss({0.2, 0.2, 0.24}, 0.3));
				spin(b, turned_by({{-0.028, 0.07}, {-0.015, 0.08}, {0.015, 0.08}, {0.028, 0.07}}), -0.028, 0.028, 4, 20, {}, axle);
				b.mat(BRASS);
				spin(b, [](double) { return 0.04; }, -0.034, 0.034, 1, 14, {}, axle);
			}
		}
		b.mat(gloss({0.3, 0.3, 0.34}, 0.3));
		// The x values repeat those of the wheels above and must change with them. The rods end at
		// 0.15, inside wheels that begin at 0.127.
		for (double x : {-0.14, 0.18}) b.rod({x, -0.15, -0.15}, {x, -0.15, 0.15}, 0.014, 8);
		b.mat(gloss(pink, 0.15));
		blob(b, {0.392, 0.0, 0}, Vec3(0.042), 14);
		tube(b,
		     smooth({{-0.26, -0.03, 0},
		             {-0.33, 0.0, 0.03},
		             {-0.37, 0.09, 0.04},
		             {-0.35, 0.2, 0.02},
		             {-0.28, 0.25, 0},
		             {-0.22, 0.22, 0},
		             {-0.24, 0.17, 0}},
		            4),
		     0.025, 0.016, 8);
		// The key: a shaft and two loops, across its back.
		b.mat(BRASS);
		b.rod({-0.06, 0.18, 0}, {-0.06, 0.3, 0}, 0.025, 12);
		for (int s : {-1, 1}) {
			Points loop;
			// Seventeen points for sixteen steps: the last falls on the first and closes the loop.
			// The two loops come within 0.006 of the middle, and with a tube radius of 0.023 they
			// merge there.
			for (int i = 0; i <= 16; ++i)
				loop.emplace_back(-0.06, 0.33 + 0.062 * std::sin(TAU * i / 16), s * (0.078 - 0.072 * std::cos(TAU * i / 16)));
			tube(b, loop, 0.023, 0.023, 8);
		}
	}
};

class RobotHand : public ThingDef {
public:
	RobotHand()
		: ThingDef({.id = "robot_hand", .name = "Robot Hand", .blurb = "Points at whoever did it. Awkward, every time.",
		            .size = 1.9, .mass = 1.4, .friction = 0.35, .bounce = 0.1, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.4, 0.12, 0.36}, {0, 0, -0.04}), box_part({0.2, 0.2, 0.18}, {0, 0, -0.3}), box_part({0.25, 0.18, 0.14}, {0.04, 0.1, 0.19}),
		        box_part({0.07, 0.07, 0.3}, {-0.15, 0.02, 0.3})};
	}

	void build(B& b) const override {
		b.mat(SHELL);
		b.kit_box({-0.215, -0.065, -0.23}, {0.215, 0.065, 0.13}, 0.05, 3);
		b.mat(gloss({0.3, 0.9, 1.0}, 0.1, 1.2));
		spin(b, [](double) { return 0.085; }, 0.06, 0.078, 1, 28, {}, Transform::at({0, 0, -0.05}));
		b.mat(JOINT);
		// The dark disc is narrower and 0.006 higher than the glowing one, which leaves a lit ring
		// from 0.05 to 0.085.
		spin(b, [](double) { return 0.05; }, 0.07, 0.084, 1, 20, {}, Transform::at({0, 0, -0.05}));
		finger(b, {-0.155, 0.02, 0.13}, {0.13, 0.12, 0.1}, {0.18, 0.1, 0.04}, 0.052);
		// Pitches grow towards PI, which curls a finger back over the palm. This one rises to z =
		// 0.229 at its first joint and ends at about y = 0.21, z = 0.118. The finger above, with
		// pitches near 0, points straight ahead.
		finger(b, {-0.045, 0.02, 0.13}, {0.13, 0.1, 0.08}, {0.7, 1.9, 3.0}, 0.05);
		finger(b, {0.06, 0.02, 0.13}, {0.12, 0.095, 0.075}, {0.7, 1.9, 3.0}, 0.05);
		finger(b, {0.16, 0.02, 0.12}, {0.1, 0.08, 0.065}, {0.7, 1.9, 3.0}, 0.045);
		const Vec3 thumb[] = {{0.19, 0, -0.06}, {0.248, 0.05, 0.04}, {0.262, 0.13, 0.13}};
		b.mat(JOINT);
		blob(b, thumb[0], Vec3(0.075));
		blob(b, thumb[1], Vec3(0.064));
		b.mat(SHELL);
		tube(b, {thumb[0], thumb[1]}, 0.056, 0.05, 12);
		tube(b, {thumb[1], thumb[2]}, 0.05, 0.05, 12);
		const Transform wrist{ONTO_Z, {0, 0, 0}};
		b.mat(JOINT);
		// A ridge comes every 0.04 along the wrist, and 22 steps over 0.18 give about five to a
		// ridge. Far fewer would flatten them.
		spin(b, [](double y) { return 0.105 + 0.016 * std::cos(2 * PI * y / 0.04); }, -0.38, -0.2, 22, 20, {}, wrist);
		b.mat(SHELL);
		spin(b, turned_by({{-0.4, 0.12}, {-0.385, 0.14}, {-0.355, 0.14}, {-0.34, 0.12}}), -0.4, -0.34, 4, 24, {}, wrist);
		const Color wires[] = {{0.95, 0.1, 0.1}, {0.15, 0.4, 1.0}, {1.0, 0.85, 0.1}, {0.2, 0.85, 0.3}};
		for (int k = 0; k < 4; ++k) {
			const double x = 0.06 * std::cos(TAU * k / 4 + 0.5), y = 0.06 * std::sin(TAU * k / 4 + 0.5);
			b.mat(gloss(wires[k], 0.3));
			tube(b, smooth({{x, y, -0.38}, {1.7 * x, 1.5 * y, -0.44}, {2.6 * x + 0.02 * k, 2 * y - 0.02, -0.475}}), 0.024, 0.024, 8);
		}
	}

private:
	static constexpr Look SHELL{{0.78, 0.83, 0.93}, 0.55, 0.16, B::METAL}, JOINT{{0.26, 0.28, 0.36}, 0, 0.25, B::GLOSS};

	// Each piece runs forward and up by its pitch.
	static void finger(B& b, Vec3 at, const Vec3& lengths, const Vec3& pitches, double r) {
		// at is a copy, so the loop can walk it from joint to joint. Tubes start after the ball
		// and stop short of the next one to leave the dark joint in view; the last tube has no
		// joint ahead, so it runs its full length and tapers more.
		for (int i = 0; i < 3; ++i) {
			const Vec3 way(0, std::sin(pitches[i]), std::cos(pitches[i])), next = at + way * lengths[i];
			b.mat(JOINT);
			blob(b, at, Vec3(r + 0.006), 14);
			b.mat(SHELL);
			tube(b, {at + way * (0.55 * r), next - way * (i < 2 ? 0.45 * r : 0)}, r, i < 2 ? 0.92 * r : 0.8 * r, 12);
			at = next;
		}
	}
};

class TestTubes : public ThingDef {
public:
	TestTubes()
		: ThingDef({.id = "test_tubes", .name = "Test Tubes", .blurb = "Four cures and one lemonade. Nobody labelled them.",
		            .size = 1.8, .mass = 1.1, .friction = 0.3, .bounce = 0.12, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.94, 0.05, 0.26}, {0, -0.305, 0}), box_part({0.94, 0.05, 0.26}, {0, -0.045, 0}),
		        box_part({0.8, 0.58, 0.15}, {0, 0.02, 0})};
	}

	void build(B& b) const override {
		const Look wood = vinyl({0.72, 0.46, 0.22}, 0.5), post = vinyl({0.6, 0.37, 0.17}, 0.5);
		b.mat(wood);
		b.kit_box({-0.47, -0.33, -0.13}, {0.47, -0.28, 0.13}, 0.015, 2);
		b.kit_box({-0.47, -0.07, -0.13}, {0.47, -0.02, 0.13}, 0.015, 2);
		b.mat(post);
		for (int s : {-1, 1}) b.kit_box({0.445 * s - 0.028, -0.31, -0.1}, {0.445 * s + 0.028, 0.02, 0.1}, 0.015, 2);
		struct Drink {
			Color color;
			double level;
		};
		const Drink drinks[] = {
			{{0.1, 0.88, 0.2}, 0.12}, {{1.0, 0.25, 0.62}, 0.2}, {{0.1, 0.42, 1.0}, 0.04}, {{1.0, 0.45, 0.03}, 0.16}, {{0.58, 0.18, 0.96}, 0.08}};
		for (int k = 0; k < 5; ++k) {
			const Vec3 at(-0.34 + 0.17 * k, 0, 0);
			const Color color = drinks[k].color;
			const double level = drinks[k].level;
			b.mat(vinyl({0.2, 0.12, 0.06}, 0.8));
			// The dark ring lies 0.002 above the shelf so that the two surfaces do not coincide.
			// Its inner edge of 0.06 is hidden by the tube, whose radius is 0.07.
			b.revolve({{0.095, -0.018}, {0.06, -0.018}}, 20, Transform::at(at), {1, 1});  // the hole it stands in
			auto filled = [&](double y) {
				// Sets the look by height as the tube is spun: drink below level, a pale line for
				// 0.022 above it, clear glass beyond. The tube has 31 steps over 0.62, or 0.02
				// each, so the line is just thick enough to catch a ring.
				if (y < level) b.mat(gloss(lerp(color.darkened(0.2), color.lightened(0.15), smoothstep(-0.28, level, y)), 0.06, 0.35));
				else b.mat(gloss(y < level + 0.022 ? color.lightened(0.65) : Color(0.85, 0.94, 0.99), 0.04, 0.25));
			};
			spin(b, tube_r, LOW, 0.34, 31, 22, filled, Transform::at(at));
			b.mat(gloss(color.lightened(0.35), 0.05, 0.4));
			for (int i = 0; i < 3; ++i)
				blob(b, at + Vec3(0.026 * std::sin(1.7 * k + 2.1 * i), 0.345 + 0.026 * i, 0.024 * std::cos(1.7 * k + 2.1 * i)),
				     Vec3(0.042 - 0.008 * i), 12);
		}
	}

private:
	static constexpr double R = 0.07, LOW = -0.28;
	static double tube_r(double y) {
		// The lowest R of the tube is a half ball: radius 0 at -0.28, 0.061 at -0.245 and the full
		// 0.07 at -0.21, where the straight wall takes over. The max keeps rounding from putting a
		// negative number under the root. A small lip opens from 0.3 up.
		const double up = (y - LOW) / R;
		return up < 1 ? R * std::sqrt(std::max(1 - (1 - up) * (1 - up), 0.0)) : R + 0.014 * smoothstep(0.3, 0.33, y);
	}
};

class Hourglass : public ThingDef {
public:
	Hourglass()
		: ThingDef({.id = "hourglass", .name = "Hourglass", .blurb = "Runs for fifty-eight minutes. Close enough.",
		            .size = 1.9, .mass = 1.0, .friction = 0.3, .bounce = 0.12, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {hull_frustum(0.3, 0.42, 0.3, 0.48, 18),     hull_frustum(0.3, -0.48, 0.3, -0.42, 18), hull_frustum(0.17, -0.43, 0.23, -0.25, 14),
		        hull_frustum(0.23, -0.25, 0.04, -0.02, 14), hull_frustum(0.04, 0.02, 0.23, 0.25, 14), hull_frustum(0.23, 0.25, 0.17, 0.43, 14)};
	}

	void build(B& b) const override {
		const Look wood = gloss({0.43, 0.22, 0.09}, 0.35), post = gloss({0.28, 0.13, 0.05}, 0.35);
		b.mat(wood);
		// Reading the profile at the absolute height lets one list serve both plates, the lower
		// one upside down.
		const Radius plate = [](double y) { return prof({{0.41, 0.28}, {0.43, 0.315}, {0.465, 0.32}, {0.48, 0.29}}, std::abs(y)); };
		spin(b, plate, 0.41, 0.48, 7, 36);
		spin(b, plate, -0.48, -0.41, 7, 36);
		b.mat(post);
		for (int k = 0; k < 3; ++k) {
			const double a = PI / 2 + PI + TAU * k / 3;
			auto turned_post = [](double y) {  // with three beads
				// off is the distance to the nearest bead middle, at 0 or 0.34 either way, in
				// units of the bead's half length. Within 1 the root adds a round swelling of up
				// to 0.016; beyond it the max leaves the plain post of 0.021.
				const double off = std::min(std::abs(y), std::abs(std::abs(y) - 0.34)) / 0.035;
				return 0.021 + 0.016 * std::sqrt(std::max(1 - off * off, 0.0));
			};
			const Transform at = Transform::at({0.275 * std::cos(a), 0, 0.275 * std::sin(a)});
			spin(b, turned_post, -0.42, 0.42, 42, 12, {}, at);
			// Pegged through both plates.
			const Transform inward = Transform::at({0.235 * std::cos(a), 0, 0.235 * std::sin(a)});
			for (int s : {-1, 1}) spin(b, [](double) { return 0.034; }, 0.483 * s - 0.006, 0.483 * s + 0.006, 1, 14, {}, inward);
		}
		auto sand = [](const Vec3& p) {
			// The sand is paint on the glass, not a body inside it. The lower heap slopes down
			// from its middle and the upper sand dips towards its own, as if running out; the
			// strip around y = 0 colours the neck. At radius 0.24 the heap's edge comes at -0.26.
			const double heap = -0.2 - 0.5 * std::hypot(p.x, p.z) + 0.06, hollow = 0.2 + 0.25 * std::hypot(p.x, p.z) - 0.04;
			return (p.y > 0 && p.y < hollow) || p.y < heap || std::abs(p.y) < 0.05 ? Color(1.0, 0.74, 0.18) : Color(0.8, 0.93, 1.0);
		};
		const Profile half = {{0, 0.036}, {0.26, 0.24}, {0.33, 0.24}, {0.44, 0.16}};
		// The glass runs to 0.43 at either end while the plates begin at 0.41, so its ends are
		// hidden in the wood.
		solid(b, {{sd_spun([=](double y) { return prof(half, std::abs(y)); }, -0.43, 0.43), gloss(sand, 0.05, 0.05)}},
		      {{-0.27, -0.46, -0.27}, {0.54, 0.92, 0.54}}, 0.024, 0.01, 0.8);
	}
};

class BrainJar : public ThingDef {
public:
	BrainJar()
		: ThingDef({.id = "brain_jar", .name = "Brain in a Jar", .blurb = "Thinks, therefore it floats.",
		            .size = 1.9, .mass = 1.3, .friction = 0.3, .bounce = 0.1, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {hull_frustum(0.27, -0.42, 0.27, 0.22, 18), hull_frustum(0.25, 0.22, 0.25, 0.4, 18)}; }

	// Nothing is clear as glass here: in front and behind, the jar is open to the brain that floats in it.
	void build(B& b) const override {
		// Scaled by 1.25 for finer folds than the rubber brain's. Both the shape and the colour
		// below call this version; using BrainShape::crease directly in one would part the paint
		// from the folds.
		auto crease = [](const Vec3& p) { return BrainShape::crease(p * 1.25 + Vec3(0.1, 0.05, 0)); };
		auto brain = [=](const Vec3& p) {
			const double halves = ellipsoid(Vec3(std::abs(p.x) - 0.067, p.y + 0.08, p.z), {0.1, 0.165, 0.24});
			return 0.9 * smin(halves + 0.02 * crease(p), capsule(p, {0, -0.2, 0}, {0, -0.32, 0}, 0.045), 0.03);
		};
		auto pink = [=](const Vec3& p) { return lerp(Color(1.0, 0.66, 0.74), Color(0.64, 0.14, 0.34), smoothstep(0.5, 0.95, crease(p))); };
		auto fluid = [](const Vec3& p) { return lerp(Color(0.12, 0.55, 0.08), Color(0.55, 0.95, 0.3), smoothstep(-0.36, 0.22, p.y)); };
		auto jar = [full = sd_cyl({0, -0.07, 0}, 0.268, 0.29, 0.01)](const Vec3& p) {
			// The window ignores z, so alone it would pass right through. The term in abs(p.z)
			// stops it 0.04 from the middle on both sides, which leaves a wall of fluid behind the
			// brain. The brain reaches 0.24 each way along z and so shows from front and back.
			const double view = smax(rbox({p.x, p.y + 0.06, 0}, {0.178, 0.235, 1}, 0.13), 0.04 - std::abs(p.z), 0.03);
			return smax(full(p), -view, 0.025);
		};
		solid(b, {{jar, gloss(fluid, 0.05, 0.25)}, {brain, gloss(pink, 0.1), 0.006}},
		      {{-0.32, -0.39, -0.32}, {0.64, 0.64, 0.64}}, 0.0225, 0.01, 0.6);
		b.mat(gloss({0.86, 0.97, 0.94}, 0.05));
		spin(b, turned_by({{-0.42, 0.26}, {-0.4, 0.285}, {-0.36, 0.285}, {-0.33, 0.27}}), -0.42, -0.33, 6, 32);
		spin(b, turned_by({{0.2, 0.27}, {0.23, 0.29}, {0.27, 0.285}}), 0.2, 0.27, 5, 32);
		b.mat(gloss(WHITE, 0.03, 0.3));
		// Glints tell of the glass before the brain.
		for (auto [a, wide] : {std::pair(2.03, 0.004), {2.21, 0.009}, {2.03 + PI, 0.004}, {2.21 + PI, 0.009}})
			b.rod({0.267 * std::cos(a), -0.34, 0.267 * std::sin(a)}, {0.267 * std::cos(a), 0.21, 0.267 * std::sin(a)}, wide, 6);
		auto ribbed = [&](double y) {
			// The grooves are only painted, as the profile stays smooth there. Steps of about
			// 0.009 put at least two rings in each band of 0.02; with much coarser steps a band
			// could be missed.
			const bool groove = (y > 0.305 && y < 0.325) || (y > 0.345 && y < 0.365);
			b.mat(metal(groove ? Color(0.35, 0.37, 0.42) : Color(0.7, 0.72, 0.76), 0.28));
		};
		spin(b, turned_by({{0.27, 0.27}, {0.29, 0.285}, {0.37, 0.285}, {0.4, 0.25}, {0.415, 0.2}}), 0.27, 0.415, 16, 32, ribbed);
		b.mat(vinyl({0.94, 0.89, 0.7}, 0.85));
		// The label is on the +x side, away from the windows, which open along z. Its face at
		// 0.285 clears the jar's radius of 0.268, and the stripe after it stands 0.005 further
		// out.
		b.kit_box({0.22, -0.22, -0.13}, {0.285, 0.04, 0.13}, 0.008, 2);
		b.mat(vinyl({0.62, 0.3, 0.24}, 0.85));
		b.kit_box({0.22, 0.0, -0.133}, {0.29, 0.028, 0.133}, 0.004, 2);
		b.mat(gloss({0.88, 1.0, 0.82}, 0.04, 0.4));
		// Bubbles grow as they rise, from a radius of about 0.019 at y = -0.225 to 0.035 at 0.1.
		for (const Vec3& bubble : {Vec3(-0.085, 0.1, 0.12), Vec3(0.085, -0.225, 0.14), Vec3(0.085, 0.1, -0.12), Vec3(-0.085, -0.225, -0.14)})
			blob(b, bubble, Vec3(0.03 + 0.05 * bubble.y), 12);
	}
};

}  // namespace

ThingList mad_lab_set() {
	return set_of<RubberBrain, GiantMolar, BunsenBurner, SchoolVolcano, GlowingRock, ClockworkMouse, RobotHand, TestTubes, Hourglass, BrainJar>(
		"mad_lab");
}
