#include "engine/base/random.h"
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

// What a kitchen drawer keeps for later.

namespace {

using namespace SkinKit;
using namespace MeshKit;

constexpr Color SILVER(0.82, 0.84, 0.88), INK(0.05, 0.05, 0.06);

class Paperclip : public ThingDef {
public:
	Paperclip()
		: ThingDef({.id = "paperclip", .name = "Giant Paperclip", .blurb = "Holds three hundred pages, or one grudge. It has never been asked to.",
		            .size = 2.6, .mass = 1.6, .friction = 0.25, .bounce = 0.1, .oversized = true}) {}

	std::vector<Part> parts() const override { return {box_part({1.26, 0.12, 0.52}, {0.03, 0, 0})}; }

	void build(B& b) const override {
		// The wire is one path whose points must be added in the order it runs, since the chain
		// joins neighbours. Each arc's centre and radius make it start where the last run ended:
		// the first, around x 0.4 with radius 0.2, takes over at z 0.2 and lets go at z -0.2,
		// where the next straight run begins.
		Points wire = {{-0.3, 0, 0.2}, {0.4, 0, 0.2}};
		auto go_on = [&](const Points& points) { wire.insert(wire.end(), points.begin(), points.end()); };
		go_on(arc(0.4, 0, 0.2, PI / 2, -PI / 2));
		go_on({{-0.4, 0, -0.2}});
		// Going from -PI / 2 down to -1.5 * PI turns this bend through the far left, x -0.54, and
		// ends at z 0.08, inside the outer loop. With the wire's radius of 0.05 the clip reaches x
		// -0.59, just within the box from parts().
		go_on(arc(-0.4, -0.06, 0.14, -PI / 2, -1.5 * PI));
		go_on({{0.2, 0, 0.08}});
		go_on(arc(0.2, 0, 0.08, PI / 2, -PI / 2));
		go_on({{-0.25, 0, -0.08}});
		solid(b, {{sd_chain(wire, 0.05), metal(SILVER, 0.14)}}, {{-0.66, -0.09, -0.29}, {1.34, 0.18, 0.58}}, 0.02, 0.01);
	}
};

class Battery : public ThingDef {
public:
	Battery()
		: ThingDef({.id = "battery", .name = "Dead Battery", .blurb = "Put back in the drawer, just in case. It was not the remote.",
		            .size = 1.8, .mass = 0.9, .friction = 0.3, .bounce = 0.15, .low = 0.1}) {}

	std::vector<Part> parts() const override {
		Points points;
		for (int i = 0; i < 12; ++i) {
			// The half step puts corners at 15 degrees to either side of the x axis, so a flat
			// face, not an edge, points along it. The faces lie a little inside the circle, at 0.2
			// * cos(15 degrees), about 0.193.
			double a = TAU * (i + 0.5) / 12;
			for (auto [r, y] : {std::pair(0.2, -0.38), {0.2, 0.38}, {0.08, 0.44}}) points.emplace_back(r * std::cos(a), y, r * std::sin(a));
		}
		return {hull(points)};
	}

	void build(B& b) const override {
		const Color copper(0.86, 0.5, 0.2), label(0.94, 0.9, 0.8), bolt_ink(0.08, 0.08, 0.1);
		const Outline bolt = {{0.07, 0.3}, {-0.1, 0.02}, {0, 0.02}, {-0.07, -0.26}, {0.11, -0.02}, {0.01, -0.02}};
		auto wrapper = [=](const Vec3& p) {
			if (p.y < -0.3) return INK;
			if (p.y > 0.3) return copper;
			// Flipping z on the far side makes the second bolt a half turn of the first around the
			// can, so it reads the same way from both sides instead of mirrored.
			return std::abs(p.x) > 0.05 && sd_poly(p.x > 0 ? p.z : -p.z, p.y, bolt) < 0 ? bolt_ink : label;
		};
		solid(b,
		      {{sd_cyl({0, -0.01, 0}, 0.2, 0.37, 0.03), gloss(wrapper, 0.28)}, {sd_cyl({0, 0.4, 0}, 0.075, 0.05, 0.02), metal(SILVER, 0.18)}},
		      {{-0.25, -0.43, -0.25}, {0.5, 0.9, 0.5}}, 0.02, 0.012);
		// Lifts a flat drawing onto the front of the can: 0.04 is the can's radius 0.2 squared, so
		// x 0.13 gives z of about 0.152. It needs x within -0.2 to 0.2, as beyond that the root
		// has no real value.
		auto on_the_can = [](double x, double y) { return Vec3(x, y, std::sqrt(0.04 - x * x)); };
		// The face is drawn with blob and tube, which are given no look of their own, so the ink
		// is set on the builder before them.
		b.mat(gloss(INK, 0.2));
		for (int s : {-1, 1}) {
			blob(b, on_the_can(0.075 * s, 0.1), Vec3(0.034));
			tube(b, smooth({on_the_can(0.02 * s, 0.166), on_the_can(0.075 * s, 0.172), on_the_can(0.13 * s, 0.166)}), 0.014, 0.014, 8);
		}
		// The ends sit lower than the middle, which turns the mouth down.
		tube(b, smooth({on_the_can(-0.065, -0.025), on_the_can(0, 0), on_the_can(0.065, -0.025)}), 0.014, 0.014, 8);
	}
};

class RubberBandBall : public ThingDef {
public:
	RubberBandBall()
		: ThingDef({.id = "rubber_band_ball", .name = "Rubber Band Ball", .blurb = "Eleven years of office supplies. Nobody has seen the middle.",
		            .size = 1.7, .mass = 1.0, .friction = 0.3, .bounce = 0.3}) {}

	std::vector<Part> parts() const override { return {ball_part(0.4)}; }

	void build(B& b) const override {
		const Color palette[] = {{0.85, 0.62, 0.3}, {0.85, 0.15, 0.12}, {0.2, 0.4, 0.85}, {0.95, 0.78, 0.15}};
		struct Band {
			Vec3 axis;
			double half, under;
			Color color;
		};
		std::vector<Band> bands;
		// The fixed seed gives the same sequence of numbers at every build, so the ball does not
		// change from one to the next.
		Random random(9);
		for (int i = 0; i < 26; ++i) {
			Vec3 axis(random.real(-1, 1), random.real(-1, 1), random.real(-1, 1));
			// Every band starts 0.0008 higher than the one before, from 0.355 to 0.375, so later
			// bands tend to cross over earlier ones. The crest adds 0.02, which makes 0.395 the
			// greatest radius, inside the ball of 0.4 from parts().
			bands.push_back({normalized(axis), random.real(0.036, 0.056), 0.355 + 0.0008 * i, palette[(i + 1) % 4]});
		}
		// How high each band lies where the place is; the highest shows.
		auto height = [](const Band& band, const Vec3& out) {
			// Distance from the band's middle plane, measured at radius 0.38 and in units of its
			// half width. With half 0.05, a dot product of 0.1 gives 0.76, which is on the band
			// and adds about 0.013; 0.2 gives 1.52, which is off it, leaving the bare core at
			// 0.35. The test also keeps the root's argument positive.
			double aside = 0.38 * glm::dot(out, band.axis) / band.half;
			return aside * aside < 1 ? band.under + 0.02 * std::sqrt(1 - aside * aside) : 0.35;
		};
		auto wound = [=](const Vec3& p) {
			const Vec3 out = normalized(p);
			double most = 0;
			for (const Band& band : bands) most = std::max(most, height(band, out));
			// Subtracting a height that varies with direction does not give a true distance, so
			// the result is scaled down to keep it from overstating how far the surface is.
			return 0.8 * (glm::length(p) - most);
		};
		auto painted = [=](const Vec3& p) {
			const Vec3 out = normalized(p);
			// Uses the same heights as the shape, so colours change exactly where one band passes
			// over another. Where no band lies, all heights tie at 0.35 and the first band's
			// colour is taken.
			return std::ranges::max(bands, {}, [&](const Band& band) { return height(band, out); }).color;
		};
		solid(b, {{wound, vinyl(painted, 0.45)}}, {Vec3(-0.43), Vec3(0.86)}, 0.0275);
	}
};

class BottleCap : public ThingDef {
public:
	BottleCap()
		: ThingDef({.id = "bottle_cap", .name = "Bottle Cap", .blurb = "Currency, in some futures. Here it is a bottle cap.",
		            .size = 1.6, .mass = 0.5, .friction = 0.3, .bounce = 0.2}) {}

	std::vector<Part> parts() const override { return {disc_hull(0.36, 0.11, {0, 0, 0}, 16)}; }

	void build(B& b) const override {
		// The radius widens from 0.29 at y 0.1 to 0.335 at y -0.1; the clamp holds it constant
		// beyond those heights.
		auto skirt = [](double y) { return 0.29 + 0.045 * clamped((0.1 - y) / 0.2, 0, 1); };
		// The largest of the three limits decides, so a point is in the hollow only when it is
		// within all of them. The floor at -0.12 lies below the cap's own underside at -0.112,
		// which leaves the hollow open at the bottom, while the ceiling at 0.065 leaves the top
		// closed.
		auto hollow = [=](const Vec3& p) { return std::max({std::hypot(p.x, p.z) - (skirt(p.y) - 0.04), p.y - 0.065, -0.12 - p.y}); };
		auto fluted = [=](const Vec3& p) {
			// The absolute value doubles the waves of 10.5 per turn into 21 flutes, and they meet
			// without a step where atan2 jumps from PI to -PI. They fade in from nothing at y 0.08
			// to full depth at y -0.04, so the top stays round.
			double r = skirt(p.y) + 0.026 * std::abs(std::cos(10.5 * std::atan2(p.z, p.x))) * clamped((0.08 - p.y) / 0.12, 0, 1);
			return extrude(std::hypot(p.x, p.z) - r, p.y, 0.1) - 0.012;
		};
		auto painted = [=](const Vec3& p) {
			double r = std::hypot(p.x, p.z), inside = hollow(p);
			// Asking the hollow for its distance keeps the cork on its walls and ceiling when the
			// skirt's shape changes.
			if (p.y > -0.11 && p.y < 0.07 && r < 0.3 && inside > -0.03 && inside < 0.02) return Color(0.78, 0.6, 0.38);  // cork
			// Five arms, since the angle is multiplied by five; the term in r twists them by 4.8
			// radians between the centre and r 0.2.
			bool swirl = p.y > 0.07 && r < 0.2 && std::sin(5 * std::atan2(p.z, p.x) + 24 * r) > 0.3;
			return swirl ? Color(0.97, 0.95, 0.9) : Color(0.85, 0.1, 0.1);
		};
		solid(b, {{fluted, metal(painted, 0.25, 0.5)}, carved(hollow)}, {{-0.4, -0.13, -0.4}, {0.8, 0.26, 0.8}}, 0.0168, 0.008);
	}
};

class Thimble : public ThingDef {
public:
	Thimble()
		: ThingDef({.id = "thimble", .name = "Thimble", .blurb = "Armour for one finger. The other nine were never consulted.",
		            .size = 1.7, .mass = 0.6, .friction = 0.25, .bounce = 0.12}) {}

	std::vector<Part> parts() const override {
		Points points;
		for (int i = 0; i < 12; ++i) {
			double a = TAU * (i + 0.5) / 12;
			for (auto [r, y] : {std::pair(0.23, -0.24), {0.27, -0.1}, {0.2, 0.1}, {0.12, 0.3}})
				points.emplace_back(r * std::cos(a), y, r * std::sin(a));
		}
		return {hull(points)};
	}

	void build(B& b) const override {
		const Color IVORY(0.88, 0.84, 0.76);
		// A product of waves around and along the thimble, so bumps and gaps alternate like a
		// chessboard. The factor 14 must stay a whole number, or a seam would show where the angle
		// wraps.
		auto dimples = [](const Vec3& p) { return p.y > -0.1 && p.y < 0.24 ? std::sin(14 * std::atan2(p.z, p.x)) * std::sin(54 * p.y + 1) : 0.0; };
		auto shell = [=, cone = sd_cone({0, -0.4, 0}, {0, 0.13, 0}, 0.29, 0.17)](const Vec3& p) {
			// The maximum cuts the cone off flat at y -0.24. Adding to a distance moves the
			// surface inward, and since only the positive half of the pattern counts, it makes
			// dents of up to 0.008 and no bumps.
			return std::max(cone(p), -0.24 - p.y) + 0.008 * std::max(0.0, dimples(p));
		};
		auto painted = [=](const Vec3& p) {
			if (p.y > -0.19 && p.y < -0.11) return Color(0.95, 0.4, 0.6);
			// Reads the same pattern as the shell, so the dark spots sit in the deeper middle of
			// the dents.
			return dimples(p) > 0.5 ? Color(0.42, 0.38, 0.36) : IVORY;
		};
		solid(b,
		      {{shell, metal(painted, 0.3, 0.5)},
		       {sd_torus({0, -0.22, 0}, 0.25, 0.026), metal(IVORY, 0.3, 0.5)},
		       carved(sd_cone({0, -0.45, 0}, {0, 0.08, 0}, 0.255, 0.135), metal({0.5, 0.5, 0.55}, 0.4))},
		      {{-0.3, -0.27, -0.3}, {0.6, 0.6, 0.6}}, 0.0188, 0.01);
	}
};

class SafetyPin : public ThingDef {
public:
	SafetyPin()
		: ThingDef({.id = "safety_pin", .name = "Safety Pin", .blurb = "Safe is a strong word. It has held up worse things than trousers.",
		            .size = 1.9, .mass = 0.4, .friction = 0.28, .bounce = 0.1}) {}

	std::vector<Part> parts() const override { return {box_part({1.12, 0.08, 0.3}, {-0.03, 0, 0})}; }

	void build(B& b) const override {
		constexpr double WIRE = 0.028;
		const Look wire = metal(SILVER, 0.14), ink = vinyl(INK, 0.4);
		// The arms start at z 0.085 and -0.085, the ring's own radius, so they run into the coil
		// at its sides. Their other ends, at x 0.38, are buried in the clasp, which begins at x
		// 0.31. The eyes and mouth are centred at y 0.045, the clasp's upper face, so about half
		// of each stands out.
		solid(b,
		      {{sd_chain({{-0.44, 0, 0.085}, {0.38, 0, 0.095}}, WIRE), wire},
		       {sd_chain(smooth({{-0.44, 0, -0.085}, {-0.1, 0, -0.125}, {0.2, 0, -0.12}, {0.38, 0, -0.085}}), WIRE), wire},
		       {sd_torus({-0.46, 0, 0}, 0.085, WIRE), wire},
		       {sd_box({0.41, 0, 0}, {0.1, 0.045, 0.15}, 0.045), metal(SILVER, 0.2)},
		       {sd_sphere({0.4, 0.045, 0.05}, 0.018), ink},
		       {sd_sphere({0.4, 0.045, -0.05}, 0.018), ink},
		       {sd_chain(arc(0.42, 0, 0.045, -1.1, 1.1, 0.045), 0.009), ink}},
		      {{-0.6, -0.07, -0.17}, {1.13, 0.14, 0.34}}, 0.014, 0.008);
	}
};

class Matchbook : public ThingDef {
public:
	Matchbook()
		: ThingDef({.id = "matchbook", .name = "Matchbook", .blurb = "From a bar that burned down. They insist it was unrelated.",
		            .size = 1.9, .mass = 0.5, .friction = 0.35, .bounce = 0.08}) {}

	std::vector<Part> parts() const override { return {box_part({0.7, 0.12, 0.46}, {0.03, 0, 0})}; }

	void build(B& b) const override {
		const Outline flame = {{-0.12, 0}, {-0.04, -0.07}, {-0.02, -0.14}, {0.06, -0.06}, {0.12, -0.02}, {0.1, 0.07}, {0, 0.12}, {-0.1, 0.08}};
		const Color red(0.8, 0.1, 0.1), card(0.93, 0.88, 0.78);
		// One function paints both leaves of the cover, so the tests go by place: first everything
		// below y 0, then the striking strip at the left, and only then the flame, whose distance
		// gives a yellow core deeper than 0.035 with an orange rim around it.
		auto cover = [=](const Vec3& p) {
			if (p.y < 0) return red;
			if (p.x < -0.2) return p.y > 0.05 ? INK : red;  // where one strikes
			double d = sd_poly(p.x + 0.04, p.z, flame);
			return d > 0 ? red : d < -0.035 ? Color(1.0, 0.85, 0.15) : Color(1.0, 0.5, 0.05);
		};
		Pieces pieces = {{sd_box({0, -0.045, 0}, {0.32, 0.014, 0.23}, 0.01), vinyl(cover, 0.5)},
		                 {sd_box({-0.1, 0.02, 0}, {0.22, 0.05, 0.23}, 0.03), vinyl(cover, 0.5)}};
		// A comb of matches looks out of the open cover.
		for (int i = 0; i < 9; ++i) {
			// Nine matches centred on z 0, from -0.184 to 0.184. The stems, 0.03 wide, leave gaps
			// at this spacing of 0.046, while the heads, 0.052 wide, just touch their neighbours.
			// The upper leaf ends at x 0.12, so the stems show from there on.
			double z = -0.184 + 0.046 * i;
			pieces.push_back({sd_box({0.16, 0, z}, {0.14, 0.016, 0.015}, 0.006), vinyl(card, 0.7), 0});
			pieces.push_back({sd_ellipsoid({0.32, 0, z}, {0.045, 0.032, 0.026}), vinyl({0.95, 0.45, 0.08}, 0.4), 0});
		}
		solid(b, pieces, {{-0.36, -0.08, -0.27}, {0.74, 0.18, 0.54}}, 0.014, 0.006);
	}
};

class LoneSock : public ThingDef {
public:
	LoneSock()
		: ThingDef({.id = "lone_sock", .name = "Lone Sock", .blurb = "The other one got out. It sends postcards.",
		            .size = 1.9, .mass = 0.35, .friction = 0.55, .bounce = 0.02}) {}

	std::vector<Part> parts() const override { return {box_part({0.42, 0.18, 0.62}, {0.04, 0, -0.26}), box_part({0.6, 0.18, 0.3}, {0.2, 0, 0.1})}; }

	void build(B& b) const override {
		const Color orange(0.95, 0.4, 0.12), teal(0.1, 0.62, 0.62), mustard(0.94, 0.72, 0.18);
		auto leg = sd_capsule({0.02, 0, -0.4}, {0.02, 0, 0.02}, 0.155), foot = sd_capsule({0.05, 0, 0.09}, {0.36, 0, 0.1}, 0.135);
		// Dropping y turns both capsules into a flat outline, which knitted then gives its
		// thickness. The smooth minimum rounds the ankle where leg and foot join.
		auto shape = [=](const Vec3& p) { return smin(leg({p.x, 0, p.z}), foot({p.x, 0, p.z}), 0.09); };
		auto knitted = [=](const Vec3& p) {
			// Cuts the leg's rounded end off straight at z -0.5, so the cuff has an edge for the
			// dark opening to be carved into.
			double outline = std::max(shape(p), -0.5 - p.z);
			// Ribs run along the cuff.
			double rib = p.z < -0.36 ? 0.012 + 0.006 * std::sin(110 * p.x) : 0.0;
			return 0.8 * (extrude(outline, p.y, 0.085, 0.075) - rib);
		};
		auto wool = [=](const Vec3& p) {
			if (p.z < -0.36) return orange;
			if (std::hypot(p.x + 0.1, p.z - 0.17) < 0.17 || p.x > 0.36) return orange;  // heel and toe
			// Stripes follow the foot along x and the leg along z, so they cross the sock at
			// either end of the bend.
			double along = p.x > 0.1 ? p.x + 0.02 : -p.z;
			if (shape(p) > -0.04) return teal.darkened(0.25);  // a seam all around holds the stripes together
			// Stripes are 1/16 wide. At x 0.3 on the foot, 0.32 * 16 floors to 5, which is odd and
			// so mustard. Past z 0 the value turns negative: z 0.05 floors to -1, and a floored
			// remainder makes that 1, still mustard, where a plain one would give -1 and a double
			// stripe of teal.
			return floor_mod(std::floor(along * 16), 2.0) < 1 ? teal : mustard;
		};
		solid(b, {{knitted, vinyl(wool, 0.95)}, carved(sd_box({0.02, 0, -0.52}, {0.12, 0.03, 0.05}, 0.02), vinyl({0.3, 0.1, 0.04}, 1))},
		      {{-0.2, -0.12, -0.56}, {0.76, 0.24, 0.86}}, 0.02, 0.03);
	}
};

class MysteryRemote : public ThingDef {
public:
	MysteryRemote()
		: ThingDef({.id = "mystery_remote", .name = "Mystery Remote", .blurb = "Controls something. Two streets away a garage door has given up.",
		            .size = 2.4, .mass = 1.5, .friction = 0.3, .bounce = 0.08, .oversized = true}) {}

	std::vector<Part> parts() const override { return {box_part({1.26, 0.2, 0.36})}; }

	void build(B& b) const override {
		const Color palette[] = {{0.25, 0.55, 0.9}, {0.35, 0.8, 0.4}, {0.95, 0.8, 0.15}, {0.6, 0.6, 0.65}, {0.9, 0.5, 0.15}};
		Pieces pieces = {{sd_box({0, 0, 0}, {0.55, 0.07, 0.17}, 0.05), vinyl({0.16, 0.16, 0.19}, 0.45)},
		                 {sd_sphere({0.56, 0, 0}, 0.06), gloss({0.3, 0.05, 0.08}, 0.2)},
		                 {sd_cyl({-0.1, 0.07, 0}, 0.1, 0.022, 0.015), gloss({0.08, 0.08, 0.1}, 0.3)},
		                 {sd_cyl({-0.42, 0.07, 0}, 0.06, 0.028, 0.02), gloss({0.9, 0.1, 0.1}, 0.25)}};
		// Buttons are centred on the body's upper face at y 0.07, so they stand half out of it.
		// Stepping the colour by two per column and one per row keeps neighbours different,
		// diagonals included, and gives each row all five colours. A sixth column would land at x
		// 0.575, past the body's end at 0.55.
		for (int c = 0; c < 5; ++c)
			for (int r = 0; r < 3; ++r)
				pieces.push_back(
					{sd_box({0.1 + 0.095 * c, 0.07, 0.085 * (r - 1)}, {0.035, 0.022, 0.03}, 0.012), gloss(palette[(2 * c + r) % 5], 0.35)});
		solid(b, pieces, {{-0.6, -0.1, -0.22}, {1.24, 0.22, 0.44}}, 0.014, 0.01);
	}
};

class SoySaucePacket : public ThingDef {
public:
	SoySaucePacket()
		: ThingDef({.id = "soy_sauce_packet", .name = "Soy Sauce Packet", .blurb = "Best before a date that has been rubbed off. By whom?",
		            .size = 1.8, .mass = 0.45, .friction = 0.4, .bounce = 0.05}) {}

	std::vector<Part> parts() const override { return {box_part({0.86, 0.14, 0.44})}; }

	void build(B& b) const override {
		const Color film(0.95, 0.94, 0.9), sauce(0.3, 0.1, 0.03), red(0.85, 0.1, 0.1), seal(0.6, 0.53, 0.48);
		// Strokes lie flat at y 0, and the last letter takes two chains because a single chain
		// cannot branch.
		const Solid letters[] = {sd_chain({{-0.1, 0, -0.06},
		                                   {-0.15, 0, -0.09},
		                                   {-0.2, 0, -0.06},
		                                   {-0.2, 0, -0.03},
		                                   {-0.11, 0, 0.03},
		                                   {-0.11, 0, 0.06},
		                                   {-0.16, 0, 0.09},
		                                   {-0.21, 0, 0.06}},
		                                  0.019),
		                         sd_chain(arc(0, 0, 0.076, 0, TAU), 0.019), sd_chain({{0.11, 0, -0.09}, {0.165, 0, 0}, {0.165, 0, 0.09}}, 0.019),
		                         sd_chain({{0.22, 0, -0.09}, {0.165, 0, 0}}, 0.019)};
		auto print = [=](const Vec3& p) {
			// The film bulges, so the height is dropped before measuring against the strokes;
			// otherwise the letters would fade where the packet is thick.
			const Vec3 flat(p.x, 0, p.z);
			// The order matters: the seals and the tear stripe come before the test for the
			// underside, so they go all the way around, while the window and its letters appear on
			// top only.
			if (std::abs(p.x) > 0.345) return seal;
			if (std::abs(p.x + 0.3) < 0.025) return red;  // where it tears, they say
			if (p.y < 0 || std::abs(p.z) > 0.135 || std::abs(p.x - 0.01) > 0.26) return sauce;
			return std::ranges::any_of(letters, [&](const Solid& letter) { return letter(flat) < 0; }) ? red : film;
		};
		// A pillow between two crimped ends.
		auto pouch = [](const Vec3& p) {
			// Fullness is 1 in the middle and 0 at the edges of the pillow, so half the thickness
			// goes from 0.082 down to 0.017. The fourth powers keep it plump until near the edge:
			// halfway out, at x 0.18, it is still about 0.97. In the crimped ends past x 0.36 the
			// first factor is negative, and the maximum keeps that out of the root.
			double full = std::sqrt(std::max(0.0, (1 - std::pow(p.x / 0.36, 4)) * (1 - std::pow(p.z / 0.215, 4))));
			// This shifts the whole sheet up and down instead of thickening it, so both faces
			// ripple together.
			double crimp = std::abs(p.x) > 0.34 ? 0.006 * std::sin(110 * p.z) : 0.0;
			return 0.6 * extrude(std::max(std::abs(p.x) - 0.43, std::abs(p.z) - 0.215), p.y - crimp, 0.017 + 0.065 * full, 0.01);
		};
		solid(b, {{pouch, gloss(print, 0.12)}}, {{-0.48, -0.1, -0.24}, {0.96, 0.2, 0.48}}, 0.016);
	}
};

}  // namespace

// The one way to reach these classes from outside, so a new thing has to be added to this list as
// well.
ThingList junk_drawer_set() {
	return set_of<Paperclip, Battery, RubberBandBall, BottleCap, Thimble, SafetyPin, Matchbook, LoneSock, MysteryRemote, SoySaucePacket>(
		"junk_drawer");
}
