/*
 * Builds ten pieces of lost property and returns them as one list. A class hands its texts and
 * figures to ThingDef, parts() gives a few rough boxes, hulls or balls, and build() makes the
 * detailed form in b. Much of that detail comes from functions of a point, one for the distance to
 * the surface (negative inside) and one for the colour, which solid() takes together with a low
 * corner and a size. Shapes made outside solid() wear the look last given to b.mat. parts() and
 * build() keep separate figures, so a change of size belongs in both.
 */
#include "engine/base/random.h"
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/kit/teeth.h"
#include "src/prizes/things/packs/packs.h"

// What was left on the machines overnight.

namespace {

using namespace SkinKit;
using namespace MeshKit;

constexpr Color SILVER(0.84, 0.86, 0.9), CREAM(0.97, 0.94, 0.87);

class FlipFlop : public ThingDef {
public:
	FlipFlop()
		: ThingDef({.id = "flip_flop", .name = "Lone Flip-Flop", .blurb = "Somebody hopped home. Nobody asked questions.",
		            .size = 2.7, .mass = 1.4, .friction = 0.55, .bounce = 0.1, .oversized = true}) {}

	std::vector<Part> parts() const override { return {box_part({1.16, 0.12, 0.54}), box_part({0.3, 0.16, 0.46}, {0.16, 0.1, 0})}; }

	void build(B& b) const override {
		// Height is zeroed before the two capsules are measured, so foot depends on x and z alone
		// and gives one outline for the whole sole; extrude gets the real p.y to make it thick.
		// The wide smin fills in the waist between heel and ball.
		auto foot = [heel = sd_capsule({-0.36, 0, 0}, {-0.25, 0, 0}, 0.19), ball = sd_capsule({0.2, 0, 0.01}, {0.33, 0, 0}, 0.245)](const Vec3& p) {
			const Vec3 flat(p.x, 0, p.z);
			return smin(heel(flat), ball(flat), 0.25);
		};
		auto sole = [=](const Vec3& p) { return extrude(foot(p), p.y, 0.058, 0.02); };
		// A tread of waves below, and above the print of whoever wore it, with the beach still on.
		auto rubber = [=](const Vec3& p) {
			// Height picks the layer: tread below -0.03, plain side up to 0.03, print above. The
			// dark waves also need p.y under -0.055, so they stay on the underside and do not
			// climb the edge.
			if (p.y < -0.03)
				return p.y < -0.055 && std::sin(60 * p.x + 3 * std::sin(25 * p.z)) > 0.3 ? Color(0.18, 0.4, 0.65) : Color(0.3, 0.55, 0.8);
			if (p.y < 0.03) return Color(0.45, 0.76, 0.95);
			// Sand is laid out in cells 1/22 wide, and grain is the middle of the cell p falls in.
			// At p.x = 0.1 the scaled value is 2.2 and the middle 2.5. A cell whose hash passes
			// 0.9 gets one dot of radius 0.4 cells, too small to be cut off at the cell's edge.
			const Vec3 grain(std::floor(p.x * 22) + 0.5, 0, std::floor(p.z * 22) + 0.5);
			if (hash3(grain, 1) > 0.9 && glm::distance(grain, Vec3(p.x * 22, 0, p.z * 22)) < 0.4) return Color(0.85, 0.74, 0.5);
			bool worn = std::hypot((p.x - 0.24) / 0.2, p.z / 0.17) < 1 || std::hypot((p.x + 0.3) / 0.15, p.z / 0.12) < 1;
			// The toes run along z in steps of 0.066, fall back by the square of their number and
			// shrink. Toe 0 sits at x 0.485, z -0.13 with radius 0.038, toe 4 at x 0.309, z 0.134
			// with radius 0.026.
			for (int toe = 0; toe < 5; ++toe)
				worn |= std::hypot(p.x - 0.485 + 0.011 * toe * toe, p.z + 0.13 - 0.066 * toe) < 0.038 - 0.003 * toe;
			return worn ? Color(0.62, 0.84, 0.95) : Color(0.45, 0.76, 0.95);
		};
		const Look strap = gloss({0.1, 0.22, 0.6}, 0.35);
		// Only the half of the strap at positive z is drawn, ending near z = 0 at the toe post.
		// mirrored(side, 2) supplies the other half, so a point moved here moves on both sides.
		const Solid side = sd_chain(smooth({{-0.06, 0.03, 0.19}, {0.04, 0.12, 0.18}, {0.2, 0.17, 0.09}, {0.32, 0.11, 0.005}}), 0.042);
		solid(b, {{sole, vinyl(rubber, 0.6)}, {mirrored(side, 2), strap, 0.004}, {sd_capsule({0.33, 0.03, 0}, {0.325, 0.12, 0}, 0.034), strap, 0.01}},
		      {{-0.6, -0.08, -0.3}, {1.24, 0.32, 0.6}}, 0.02);
	}
};

class Mitten : public ThingDef {
public:
	Mitten()
		: ThingDef({.id = "mitten", .name = "Soggy Mitten", .blurb = "Still wet. It has not rained since March.",
		            .size = 1.7, .mass = 0.7, .friction = 0.7, .bounce = 0.05}) {}

	std::vector<Part> parts() const override { return {box_part({0.62, 0.32, 0.92}, {0, 0, -0.02}), box_part({0.24, 0.22, 0.4}, {0.34, 0, 0.13})}; }

	void build(B& b) const override {
		auto knit = [](const Vec3& p) { return std::sin(70 * p.x) * std::sin(70 * p.z); };
		auto hand = [=, palm = sd_capsule({0, 0, -0.12}, {0, 0, 0.16}, 0.28),
		             thumb = sd_cone({0.18, 0, -0.06}, {0.37, 0, 0.19}, 0.11, 0.095)](const Vec3& p) {
			const Vec3 flat(p.x, 0, p.z);
			// The smax term cuts the hand off below z = -0.28. The cuff reaches up to -0.265, so
			// they overlap by 0.015 and show no gap. The knit ripple makes the value change faster
			// than a true distance; the 0.8 tones that down without moving the surface, since zero
			// stays zero.
			return 0.8 * (extrude(smax(smin(palm(flat), thumb(flat), 0.05), -0.28 - p.z, 0.02), p.y, 0.135, 0.13) - 0.004 * knit(p));
		};
		auto cuff = [band = sd_box({0, 0, -0.37}, {0.27, 0.14, 0.105}, 0.09)](const Vec3& p) {
			return 0.8 * (band(p) - 0.012 * std::abs(std::sin(40 * p.x + 10 * p.y)));
		};
		// Rows of zigzags on the back of the hand.
		auto wool = [](const Vec3& p) {
			// The shift goes from 0.06 down to 0 and back over each 1/6 of x, which bends straight
			// rows into zigzags 0.18 apart. One stripe has its middle at z = 0.03 where x = 0 and
			// at z = 0.09 where x = 1/12. The limits on x and z below keep it off the thumb, the
			// fingertips and the cuff.
			double row = floor_mod(p.z + 0.12 * std::abs(floor_mod(6 * p.x, 1.0) - 0.5) + 0.18, 0.18);
			return p.y > 0 && p.x < 0.25 && p.z > -0.23 && p.z < 0.34 && std::abs(row - 0.09) < 0.021 ? CREAM : Color(0.82, 0.1, 0.1);
		};
		// The carved box runs from z = -0.55, beyond the cuff's end at -0.475, in to -0.39. It has
		// to pass that end, or the wrist would be closed by a skin of wool.
		solid(b,
		      {{hand, vinyl(wool, 0.95)},
		       {cuff, vinyl(CREAM, 0.95), 0.006},
		       carved(sd_box({0, 0, -0.47}, {0.19, 0.07, 0.08}, 0.05), vinyl({0.35, 0.03, 0.05}, 1))},
		      {{-0.34, -0.18, -0.52}, {0.84, 0.36, 1.0}}, 0.022);
	}
};

class Sunglasses : public ThingDef {
public:
	Sunglasses()
		: ThingDef({.id = "sunglasses", .name = "Lost Sunglasses", .blurb = "They were on somebody's head. They always are.",
		            .size = 1.9, .mass = 0.6, .friction = 0.4, .bounce = 0.15}) {}

	std::vector<Part> parts() const override { return {box_part({1.08, 0.22, 0.56}, {0, 0.03, 0}), box_part({0.12, 0.14, 0.52}, {0.52, 0, 0.3})}; }

	void build(B& b) const override {
		const Look plastic = vinyl({0.05, 0.05, 0.07}, 0.2);
		// Lenses wider above than below.
		auto lens = [](double grown) {
			// Taking the absolute value of x makes two lenses from one polygon. The 0.06 rounds
			// its corners, and grown pushes the outline out further: the frame is what lies
			// between 0 and 0.055, and the glass at 0.01 reaches a little under the frame so that
			// no light shows between them.
			return [=](const Vec3& p) { return sd_poly(std::abs(p.x), p.z, {{0.1, -0.13}, {0.4, -0.16}, {0.37, 0.1}, {0.16, 0.12}}) - 0.06 - grown; };
		};
		auto frame = [=, outer = lens(0.055), inner = lens(0)](const Vec3& p) {
			return extrude(smax(outer(p), -inner(p), 0.01), p.y - 0.01, 0.045, 0.02);
		};
		auto glass = [inner = lens(0.01)](const Vec3& p) { return extrude(inner(p), p.y - 0.01, 0.018, 0.01); };
		auto dusk = [](const Vec3& p) {
			// Both glints slant the same way, but each lens needs its own offset. At z = 0 the
			// streaks cross x = 0.22 and x = -0.32; with a single offset one lens would go
			// without.
			bool glint = std::abs(p.x + 0.9 * p.z - (p.x > 0 ? 0.22 : -0.32)) < 0.025;
			return glint ? Color(0.8, 0.97, 1.0) : lerp(Color(0.05, 0.38, 0.46), Color(0.16, 0.65, 0.7), smoothstep(-0.15, 0.2, p.z));
		};
		// The last two chains are the arms: one stands open along z at x near 0.5, the other lies
		// folded behind the lenses at y near -0.06. Only the open one has a box of its own in
		// parts().
		solid(b,
		      {{frame, plastic},
		       {glass, gloss(dusk, 0.04), 0},
		       {sd_chain(smooth({{-0.08, 0.01, -0.08}, {0, 0.02, -0.11}, {0.08, 0.01, -0.08}}), 0.03), plastic},
		       {sd_chain(smooth({{0.49, 0.01, -0.15}, {0.53, 0.01, -0.05}, {0.53, 0.01, 0.3}, {0.5, 0.01, 0.52}}), 0.034), plastic},
		       {sd_chain(smooth({{-0.49, 0.01, -0.15}, {-0.5, -0.05, -0.1}, {-0.36, -0.06, 0.0}, {0.3, -0.06, 0.08}}), 0.03), plastic}},
		      {{-0.58, -0.12, -0.3}, {1.18, 0.24, 0.9}}, 0.018, 0.008);
	}
};

class Umbrella : public ThingDef {
public:
	Umbrella()
		: ThingDef({.id = "umbrella", .name = "Forgotten Umbrella", .blurb = "Left on the one dry day. It has been bitter ever since.",
		            .size = 2.7, .mass = 1.3, .friction = 0.35, .bounce = 0.15, .oversized = true}) {}

	std::vector<Part> parts() const override {
		Points points;
		for (int i = 0; i < 10; ++i) {
			double a = TAU * (i + 0.5) / 10;
			// Three rings of ten points give the hull its taper, from radius 0.05 at the tip to
			// 0.23 near the open end. The first entry is written as std::pair because the list's
			// type is deduced from it.
			for (auto [x, r] : {std::pair(-0.62, 0.05), {-0.3, 0.19}, {0.1, 0.23}}) points.emplace_back(x, r * std::cos(a), r * std::sin(a));
		}
		return {hull(points), box_part({0.4, 0.08, 0.08}, {0.3, 0, 0}), box_part({0.12, 0.08, 0.26}, {0.52, 0, 0.08})};
	}

	void build(B& b) const override {
		// Furled: eight folds wound about the stick, wide at the open end.
		auto wound = [](const Vec3& p) { return 4 * (std::atan2(p.z, p.y) + 2.2 * p.x); };
		auto fabric = [=](const Vec3& p) {
			// The tie's smoothstep has its edges from high to low, so it is full within 0.02 of x
			// = -0.12 and gone by 0.09. At the tie, wide is about 0.157 and tied is 0.75, which
			// leaves 0.118 before the folds swing it between 0.094 and 0.127.
			double wide = 0.03 + 0.16 * smoothstep(-0.56, 0.06, p.x), tied = 1 - 0.25 * smoothstep(0.09, 0.02, std::abs(p.x + 0.12));
			return 0.6 * smax(std::hypot(p.y, p.z) - wide * tied * (0.8 + 0.28 * std::abs(std::sin(wound(p)))), std::abs(p.x + 0.21) - 0.32, 0.02);
		};
		auto cloth = [=](const Vec3& p) {
			// The pale band is centred on the same x = -0.12 as the narrowing in fabric, and the
			// shading below uses the same wound() as the folds. Move one without the other and the
			// paint slides off the shape.
			if (std::abs(p.x + 0.12) < 0.03) return Color(0.8, 0.75, 0.9);
			return lerp(Color(0.2, 0.08, 0.34), Color(0.38, 0.15, 0.6), std::abs(std::sin(wound(p))));
		};
		const Look silver = metal(SILVER, 0.2), wood = gloss({0.5, 0.24, 0.08}, 0.3);
		Points hook = {{0.05, 0, 0}, {0.44, 0, 0}};
		// The arc's centre lies 0.09 to the side with a radius of 0.09, and it begins at -PI / 2,
		// so it starts where the straight stick ends, at x = 0.44 and z = 0.
		for (const Vec3& point : arc(0.44, 0.09, 0.09, -PI / 2, PI * 0.55)) hook.push_back(point);
		solid(b,
		      {{fabric, vinyl(cloth, 0.7)},
		       {sd_cone({-0.62, 0, 0}, {-0.5, 0, 0}, 0.014, 0.03), silver},
		       {sd_chain(hook, 0.038), wood, 0.004}},
		      {{-0.66, -0.26, -0.26}, {1.28, 0.52, 0.52}}, 0.02);
		b.mat(metal(SILVER, 0.25));  // the wind has had one of its ribs
		tube(b, smooth({{-0.08, 0.09, 0.04}, {-0.17, 0.15, 0.08}, {-0.23, 0.16, 0.09}, {-0.27, 0.23, 0.12}}), 0.016, 0.012, 8);
	}
};

class Dentures : public ThingDef {
public:
	Dentures()
		: ThingDef({.id = "dentures", .name = "Spare Dentures", .blurb = "Spare implies another set. Somewhere, two people are smiling.",
		            .size = 1.6, .mass = 0.9, .friction = 0.4, .bounce = 0.15}) {}

	std::vector<Part> parts() const override { return {box_part({0.82, 0.64, 0.48}, {0, 0, 0.01})}; }
	void build(B& b) const override { solid(b, teeth(0.4, 0.12, 3), {{-0.46, -0.34, -0.26}, {0.92, 0.68, 0.52}}, 0.0223, 0.012); }
};

class KeyFob : public ThingDef {
public:
	KeyFob()
		: ThingDef({.id = "key_fob", .name = "Car Key Fob", .blurb = "Press it and listen. Somewhere out there, a car is happy.",
		            .size = 1.5, .mass = 0.6, .friction = 0.35, .bounce = 0.15}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.5, 0.22, 0.76}, {0, 0.03, 0.08}), box_part({0.3, 0.08, 0.34}, {0, -0.01, -0.45})};
	}

	void build(B& b) const override {
		auto shell = [](double grown) {
			return [=](const Vec3& p) { return sd_poly(p.x, p.z, {{-0.07, -0.14}, {0.07, -0.14}, {0.11, 0.3}, {-0.11, 0.3}}) - 0.12 - grown; };
		};
		auto body = [flat = shell(0)](const Vec3& p) { return extrude(flat(p), p.y - 0.02, 0.085, 0.05); };
		// The chrome back is 0.026 wider than the body all round and sits lower, from -0.075 to
		// 0.045 against the body's -0.065 to 0.105. That leaves a bright rim around the lower
		// edge.
		auto back = [flat = shell(0.026)](const Vec3& p) { return extrude(flat(p), p.y + 0.015, 0.06, 0.04); };
		const Look chrome = metal(SILVER, 0.18);
		solid(b,
		      {{body, gloss({0.08, 0.09, 0.12}, 0.2)},
		       {back, chrome, 0.002},
		       {sd_torus({0, 0, -0.44}, 0.11, 0.02), chrome, 0.002},
		       {sd_capsule({0, 0.01, -0.24}, {0, 0.01, -0.33}, 0.036), chrome, 0.01},
		       {sd_cyl({-0.09, 0.1, 0.03}, 0.075, 0.024, 0.012), gloss({0.9, 0.1, 0.1}, 0.15), 0.002},
		       {sd_cyl({0.09, 0.1, 0.03}, 0.075, 0.024, 0.012), gloss({0.15, 0.4, 0.95}, 0.15), 0.002},
		       {sd_cyl({0, 0.1, 0.22}, 0.08, 0.024, 0.012), gloss({1.0, 0.8, 0.1}, 0.15), 0.002}},
		      {{-0.28, -0.1, -0.6}, {0.56, 0.26, 1.08}}, 0.018);
	}
};

class EmptyWallet : public ThingDef {
public:
	EmptyWallet()
		: ThingDef({.id = "empty_wallet", .name = "Empty Wallet", .blurb = "Handed in complete with moth. The moth wants a reward.",
		            .size = 1.6, .mass = 0.5, .friction = 0.6, .bounce = 0.05}) {}

	std::vector<Part> parts() const override { return {box_part({1.3, 0.16, 0.84}, {0, 0.01, 0})}; }

	void build(B& b) const override {
		// Lies open: slots for cards on one side, nothing at all on the other.
		auto leather = [](const Vec3& p) {
			const double rim = std::min(0.62 - std::abs(p.x), 0.4 - std::abs(p.z));
			if (p.y < 0.005) return Color(0.4, 0.17, 0.05);
			if (rim > 0.03 && rim < 0.046 && floor_mod(30 * (std::abs(p.x) + std::abs(p.z)), 2.0) < 1.2) return Color(0.98, 0.85, 0.55);
			return std::abs(p.x) < 0.03 ? Color(0.3, 0.12, 0.04) : Color(0.66, 0.32, 0.11);
		};
		// Folding x twice yields two panels, each from 0.03 to 0.62 on its side of the middle; the
		// cylinder below fills the gap as a spine. The height term lifts them outwards by 0.05 per
		// unit of x.
		auto panel = [](const Vec3& p) {
			return 0.9 *
			       extrude(std::max(std::abs(std::abs(p.x) - 0.325) - 0.295, std::abs(p.z) - 0.4), p.y + 0.02 - 0.05 * std::abs(p.x), 0.034, 0.02);
		};
		Pieces pieces = {{panel, vinyl(leather, 0.55)},
		                 {sd_cyl({0, -0.035, 0}, 0.05, 0.4, 0.02, turned(Vec3(1, 0, 0), PI / 2)), vinyl({0.4, 0.17, 0.05}, 0.55)}};
		for (int i = 0; i < 3; ++i) {
			// The slots start at -0.24, -0.11 and 0.02, and all end at 0.32. Each lies 0.009 above
			// the one before, so 0.13 of the lower one stays in view. The tilt of -0.05 follows
			// the slope of the panel on this side.
			const double top = -0.24 + 0.13 * i;
			auto slot = [=](const Vec3& p) { return p.z < top + 0.022 ? Color(0.95, 0.72, 0.42) : Color(0.56, 0.26, 0.08); };
			pieces.push_back(
				{sd_box({-0.33, 0.028 + 0.009 * i, (top + 0.32) / 2}, {0.235, 0.016, (0.32 - top) / 2}, 0.006, turned(Vec3(0, 0, 1), -0.05)),
			     vinyl(slot, 0.55), 0.002});
		}
		auto wing = [](const Vec3& p) {
			// The absolute value puts one eye on each front wing, at x = 0.22 and 0.44. It is
			// measured from 0.33, the line about which the moth is mirrored, so a moth that moves
			// has to take this with it.
			double eye = std::hypot(std::abs(p.x - 0.33) - 0.11, p.z + 0.03);
			return eye < 0.022 ? Color(0.25, 0.14, 0.08) : eye < 0.042 ? Color(0.98, 0.7, 0.3) : Color(0.88, 0.77, 0.55);
		};
		const Look fur = vinyl({0.55, 0.42, 0.3}, 0.9);
		for (int s : {-1, 1}) {
			pieces.push_back({sd_ellipsoid({0.33 + 0.1 * s, 0.075, -0.03}, {0.115, 0.015, 0.085},
			                               turned(Vec3(0, 1, 0), 0.35 * s) * turned(Vec3(0, 0, 1), 0.25 * s)),
			                  vinyl(wing, 0.8), 0.002});
			pieces.push_back({sd_ellipsoid({0.33 + 0.07 * s, 0.07, 0.08}, {0.07, 0.015, 0.06}), vinyl({0.8, 0.66, 0.42}, 0.8), 0.002});
			pieces.push_back(
				{sd_chain(smooth({{0.33, 0.08, -0.1}, {0.33 + 0.03 * s, 0.1, -0.16}, {0.33 + 0.07 * s, 0.1, -0.18}}), 0.009), fur, 0.002});
		}
		pieces.push_back({sd_capsule({0.33, 0.075, -0.09}, {0.33, 0.07, 0.1}, 0.028), fur, 0.004});
		solid(b, pieces, {{-0.66, -0.1, -0.44}, {1.32, 0.24, 0.88}}, 0.0223, 0.012);
	}
};

class Toupee : public ThingDef {
public:
	Toupee()
		: ThingDef({.id = "toupee", .name = "Toupee", .blurb = "Fooled nobody for nineteen years. Please do not pet it.",
		            .size = 1.6, .mass = 0.6, .friction = 0.6, .bounce = 0.1, .front = PI / 2}) {}

	std::vector<Part> parts() const override { return {box_part({1.1, 0.58, 0.76}, {0.07, 0.03, 0})}; }

	// A dark cap, over it three rounds of locks from the crown, and two that fall in a wave over the forehead.
	void build(B& b) const override {
		b.mat(vinyl({0.2, 0.09, 0.04}, 0.9));
		spin(b, [](double y) { return std::sqrt(std::max(0.0, 1 - y * y)); }, 0, 1, 8, 24, {}, {scaled(UPRIGHT, {0.43, 0.4, 0.34}), {0, -0.18, 0}});
		// The seed is a constant, so the hair comes out alike at each build. Draws are taken in
		// order, a reach and then a shade per lock in the first rounds; one more draw would change
		// the locks after it.
		Random random(4);
		// A lock runs over the head the way it is told, from t = 0 to 1.
		auto comb = [&](const std::function<Vec3(double t)>& way, double above, double wave, double wide) {
			// way() gives a point on a unit sphere, which is then stretched to the head and
			// lowered by 0.18 like the cap. The stretch is slightly larger than the cap's, so a
			// lock with above = 1 still lies outside it, and wave lifts it further towards the
			// tip.
			Points path;
			for (int k = 0; k <= 8; ++k)
				path.push_back(way(k / 8.0) * Vec3(0.45, 0.41, 0.36) * (above + wave * smoothstep(0, 0.7, k / 8.0)) + Vec3(0, -0.18, 0));
			lock(b, path, wide, random.real());
		};
		for (int round = 0; round < 3; ++round)
			for (int i = 0; i < 15; ++i) {
				// Each round starts half a step aside from the last, lies higher and is shorter by
				// 0.45, so the layers overlap like tiles and cover the gaps below.
				const double from = TAU * (i + 0.5 * round) / 15, reach = 1.8 - 0.45 * round + random.real(-0.1, 0.1);
				auto from_the_crown = [=](double t) {
					const double down = reach * t, around = from + 0.64 * t;
					return Vec3(std::sin(down) * std::cos(around), std::cos(down), std::sin(down) * std::sin(around));
				};
				comb(from_the_crown, 1 + 0.05 * round, 0, 0.1);
			}
		for (int round = 0; round < 2; ++round)
			for (int i = 0; i < 8; ++i) {
				auto over_the_forehead = [=](double t) {
					const double aside = -0.85 + 0.19 * (i + 0.5 * round) + 0.25 * t, down = -0.3 + (1.75 - 0.1 * round) * t;
					return Vec3(std::cos(aside) * std::sin(down), std::cos(aside) * std::cos(down), std::sin(aside));
				};
				comb(over_the_forehead, 1.09, 0.05 + 0.07 * round, 0.065);
			}
		// The tape that held it on comes out below.
		b.mat(vinyl({0.9, 0.78, 0.55}, 0.6));
		const Points strip = smooth({{-0.1, -0.185, 0}, {0.24, -0.19, 0}, {0.35, -0.24, 0}, {0.43, -0.22, 0}, {0.46, -0.14, 0}});
		Outline tape;
		for (const Vec3& point : strip) tape.emplace_back(point.x, point.y);
		// The outline goes out along the strip and comes back in reverse, shifted a little, which
		// closes it into a thin ribbon. The test i-- > 0 lets an unsigned index count down to 0
		// without wrapping inside the loop.
		for (size_t i = strip.size(); i-- > 0;) tape.emplace_back(strip[i].x + 0.008, strip[i].y - 0.012);
		extrude(b, tape, 0.07, {turned(Vec3(0, 1, 0), -PI / 2), {0.05, 0, 0}});
	}

private:
	// Flat, and ends in a point.
	static void lock(B& b, const Points& path, double wide, double shade) {
		std::vector<B::Row> above, below;
		for (size_t i = 0; i < path.size(); ++i) {
			// The path needs at least two points, or this divides by zero. For wide = 0.1 the half
			// width is 0.03 at the root, 0.0875 midway and 0 at the tip.
			const double t = double(i) / (path.size() - 1), half = wide * (0.3 + 0.7 * smoothstep(0, 0.5, t)) * (1 - t * t * t);
			// The direction is taken from the neighbours on both sides, held to the ends of the
			// path. Only at is a reference; along is a value.
			const Vec3 &at = path[i], along = path[std::min(i + 1, path.size() - 1)] - path[i > 0 ? i - 1 : 0];
			const Vec3 up = normalized(at - Vec3(0.05, -0.2, 0)), aside = normalized(glm::cross(up, along));
			b.mat(vinyl(lerp(Color(0.3, 0.13, 0.06), Color(0.5, 0.26, 0.12), 0.6 * shade + 0.4 * t), 0.6));
			B::Row& row = above.emplace_back();
			for (int u = -2; u <= 2; ++u) {
				b.cav = 1 - 0.2 * std::abs(u);
				row.push_back(b.v(at + aside * (half * u / 2) + up * (0.4 * half * (1 - u * u / 4.0)), up + aside * (0.5 * u)));
			}
			b.cav = 0.4;
			below.push_back({b.v(at - aside * half, -up), b.v(at + aside * half, -up)});
		}
		b.strip_rows(above, false);
		b.strip_rows(below, false);
		// cav stays set in the builder, so it goes back to 1 here; otherwise the next lock's
		// surroundings, and the tape, would start from the 0.4 of the underside.
		b.cav = 1;
	}
};

class GlassEye : public ThingDef {
public:
	GlassEye()
		: ThingDef({.id = "glass_eye", .name = "Glass Eye", .blurb = "Has kept an eye on the place since it was handed in.",
		            .size = 1.5, .mass = 1.3, .friction = 0.2, .bounce = 0.4}) {}

	std::vector<Part> parts() const override { return {ball_part(0.34)}; }

	void build(B& b) const override {
		auto painted = [](const Vec3& p) {
			const Vec3 q = normalized(p);
			const double r = std::hypot(q.x, q.y), a = std::atan2(q.y, q.x);
			// The tests run from the top layer down: glint, pupil, iris, dark ring. The glint must
			// come first since it overlaps the pupil. Without the check on q.z a second iris would
			// appear at the back, where r is just as small.
			if (q.z > 0) {
				if (std::hypot(q.x - 0.17, q.y - 0.19) < 0.075) return WHITE;
				if (r < 0.25) return Color(0.01, 0.01, 0.03);
				if (r < 0.52) return lerp(Color(0.2, 0.75, 1.0), Color(0.02, 0.25, 0.75), smoothstep(0.3, 0.5, r + 0.05 * std::sin(24 * a)));
				if (r < 0.61) return Color(0.02, 0.08, 0.3);
			}
			// The factor 4.5 gives nine veins round the eye and still joins up where atan2 jumps
			// by a full turn, because the absolute sine repeats every PI. They thin to nothing
			// towards the iris.
			double vein = std::abs(std::sin(4.5 * a + 0.5 * std::sin(11 * q.z) + 0.3 * std::sin(23 * q.z)));
			return vein < 0.16 * smoothstep(0.75, 0.1, q.z) && q.z > -0.3 + 0.3 * std::sin(5 * a) ? Color(0.88, 0.2, 0.2) : Color(0.97, 0.95, 0.93);
		};
		solid(b, {{sd_sphere({0, 0, 0}, 0.338), gloss(painted, 0.05)}}, {Vec3(-0.38), Vec3(0.76)}, 0.024, 0.01);
	}
};

class Retainer : public ThingDef {
public:
	Retainer()
		: ThingDef({.id = "retainer", .name = "Retainer", .blurb = "Wrapped in a napkin, thrown away, dug out. Twice.",
		            .size = 1.5, .mass = 0.4, .friction = 0.4, .bounce = 0.1}) {}

	std::vector<Part> parts() const override {
		return {box_part({1.06, 0.14, 0.24}, {0, 0, -0.4}), box_part({0.4, 0.14, 0.62}, {-0.35, 0, 0}), box_part({0.4, 0.14, 0.62}, {0.35, 0, 0}),
		        box_part({0.7, 0.14, 0.2}, {0, 0, -0.3})};
	}

	void build(B& b) const override {
		// Cast from a palate, as far as the middle of the rim.
		auto palate = [](const Vec3& p) {
			// min(p.z, 0) gives a half circle at negative z and straight sides at positive z,
			// where only x counts. The literal is 0.0f because p.z is a float and std::min wants
			// one type.
			const double out = std::hypot(p.x, std::min(p.z, 0.0f)) / 0.43, outline = 0.43 * (out - 1);
			double open = 0.2 - std::hypot(p.x, (p.z - 0.24) / 1.6);
			return 0.75 * extrude(smax(smax(outline, open, 0.03), p.z - 0.27, 0.04), p.y + 0.015 - 0.03 * (1 - out), 0.045, 0.03);
		};
		Points rim = {{-0.42, 0.03, 0.2}};
		for (const Vec3& point : arc(0, 0, 0.43, PI, TAU, 0.03, 16)) rim.push_back(point);
		rim.push_back({0.42, 0.03, 0.2});
		solid(b, {{palate, gloss({0.98, 0.45, 0.58}, 0.1)}}, {{-0.5, -0.1, -0.5}, {1.0, 0.2, 0.82}}, 0.0165);
		b.mat(gloss({0.85, 0.92, 0.97}, 0.05));
		tube(b, rim, 0.04, 0.04, 14);
		b.mat(metal(SILVER, 0.12));
		// One wire around the teeth, with a loop at each corner, and a clasp behind.
		Points front = {{-0.36, 0.01, -0.04}, {-0.47, 0.02, -0.06}, {-0.53, 0.06, -0.12},
		                {-0.5, 0.07, -0.22},  {-0.42, 0.06, -0.21}, {-0.44, 0.03, -0.3}};
		Points wire = front;
		wire.insert(wire.end(), {{-0.28, 0.03, -0.46}, {0, 0.03, -0.53}, {0.28, 0.03, -0.46}});
		// The second loop is the first with x negated, taken backwards, so the wire enters it at
		// the front and leaves at the back. In forward order it would jump across the loop.
		for (size_t i = front.size(); i-- > 0;) wire.push_back(front[i] * Vec3(-1, 1, 1));
		tube(b, smooth(wire, 3), 0.02, 0.02, 6);
		for (int s : {-1, 1})
			tube(b, smooth({{0.36 * s, 0.01, 0.06}, {0.47 * s, 0.03, 0.06}, {0.52 * s, 0.03, 0.13}, {0.47 * s, 0.02, 0.2}}, 3), 0.02, 0.02, 6);
	}
};

}  // namespace

ThingList lost_found_set() {
	// A class in this file reaches the game's list only by being named here.
	return set_of<FlipFlop, Mitten, Sunglasses, Umbrella, Dentures, KeyFob, EmptyWallet, Toupee, GlassEye, Retainer>("lost_found");
}
