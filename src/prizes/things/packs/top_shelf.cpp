/*
 * Defines ten prize things as code, with shapes, colours and physical parts all built from
 * numbers, and hands them out as one set. A thing gives its constants to its base class, a few
 * simple convex parts for collisions, and a drawing routine that sends detailed geometry to the
 * builder b. The parts and the drawing are written separately but in the same coordinates, so a
 * change to one usually needs the same change in the other. The builder carries the current
 * material: b.mat applies to the shapes drawn after it, while solid takes its looks along with its
 * distance functions. Profiles for spin and prof are (height, radius) pairs, whereas revolve takes
 * (radius, height).
 */
#include "engine/base/random.h"
#include "src/prizes/things/kit/heap.h"
#include "src/prizes/things/packs/packs.h"

// What the arcade keeps where nobody can reach it. Much of it is gold, so each has something that isn't.

namespace {

using namespace SkinKit;
using namespace MeshKit;

constexpr Color INK(0.04, 0.04, 0.05), CREAM(0.97, 0.95, 0.9), RUBY(0.9, 0.03, 0.12), SAPPHIRE(0.06, 0.25, 0.95), EMERALD(0.02, 0.65, 0.3);
const Look GOLD = gloss({0.96, 0.62, 0.08}, 0.14), PEARL = gloss({0.98, 0.95, 0.95}, 0.05);

inline Look stone(const Color& color) { return gloss(color, 0.04, 0.12); }

class Crown : public LiftedThing {
public:
	Crown()
		: LiftedThing(0.1, {.id = "crown", .name = "Crown", .blurb = "Heavy is the head. Heavier is the paperwork.",
		                    .size = 2.3, .mass = 1.5, .friction = 0.3, .bounce = 0.15, .low = 0.3, .oversized = true}) {}

protected:
	std::vector<Part> own_parts() const override {
		std::vector<Part> parts = {hull_frustum(0.3, -0.12, 0.32, 0.04, 16)};
		// One thin box per point of the band, at the same angles TAU * i / 5 where make() puts its
		// peaks. Turning by PI / 2 - a aims the box's thin z side outward.
		for (int i = 0; i < 5; ++i) {
			double a = TAU * i / 5;
			parts.push_back(box_part({0.28, 0.36, 0.06}, {0.29 * std::cos(a), 0.2, 0.29 * std::sin(a)}, turned(Vec3(0, 1, 0), PI / 2 - a)));
		}
		return parts;
	}

	void make(B& b) const override {
		// A band whose upper edge runs from point to point.
		constexpr int COLUMNS = 80;
		auto edge = [](double r, bool top, int column, const Vec3& up) {
			// Beside is 0 at a point and 1 midway between two. With 80 columns and a period of 16
			// that gives five points: column 0 gets height 0.05 + 0.26 = 0.31, column 8 drops to
			// 0.05. COLUMNS has to stay a multiple of 16 or the pattern breaks at the seam.
			const double a = TAU * column / COLUMNS, beside = std::abs(floor_mod(column + 8, 16) - 8) / 8.0;
			const double y = top ? 0.05 + 0.26 * (1 - beside) * (1 - 0.35 * beside) : -0.1;
			// Leans the wall outward as it rises, by 0.0124 at a peak.
			r += 0.04 * y;
			return std::pair(Vec3(r * std::cos(a), y, r * std::sin(a)), Vec3(up.x * std::cos(a), up.y, up.x * std::sin(a)));
		};
		// Each call adds its own vertices with its own normals, so the edges between the outer
		// face, the top and the inner face stay crisp rather than shaded round.
		auto wall = [&](double r0, bool top0, double r1, bool top1, const Vec3& normal) {
			std::vector<B::Row> rows(2);
			for (int column = 0; column < COLUMNS; ++column)
				for (int end : {0, 1}) {
					auto [at, out] = edge(end ? r1 : r0, end ? top1 : top0, column, normal);
					rows[end].push_back(b.v(at, out));
				}
			// The rows stop before repeating column 0, so the flag has to join the last column to
			// the first.
			b.strip_rows(rows, true);
		};
		b.mat(GOLD);
		wall(0.318, false, 0.318, true, {1, 0, 0});
		wall(0.318, true, 0.282, true, {0, 1, 0});
		// No wall closes the underside. The ermine ring drawn next swallows both lower edges at y
		// = -0.1.
		wall(0.282, true, 0.282, false, {-1, 0, 0});
		// Ermine: white, with the black tips of tails.
		auto ermine = [](const Vec3& p) {
			// Sixteen spots around the ring, centred on its middle height of -0.08. The factor 5
			// makes a spot reach 0.17 / 5 = 0.034 up and down, a little more than its reach
			// sideways.
			return std::hypot(floor_mod(std::atan2(p.z, p.x) / TAU * 16, 1.0) - 0.5, (p.y + 0.08) * 5) < 0.17 ? INK : CREAM;
		};
		solid(b, {{sd_torus({0, -0.08, 0}, 0.292, 0.046), vinyl(ermine, 0.9)}}, {{-0.36, -0.14, -0.36}, {0.72, 0.12, 0.72}}, 0.0185);
		b.mat(vinyl({0.72, 0.02, 0.1}, 0.8));
		blob(b, {0, 0.0, 0}, {0.285, 0.13, 0.285}, 28);
		for (int i = 0; i < 10; ++i) {
			const double a = TAU * i / 10;
			const Vec3 out(std::cos(a), 0, std::sin(a));
			// Turns local x to point outward, so the first radius of the stones below is their
			// depth and the third their width along the band.
			const Basis turn = turned(Vec3(0, 1, 0), -a);
			// Ten steps around five points: even ones fall on a peak and get a pearl on the tip
			// with a sapphire under it, odd ones fall in a dip. There the band is just 0.05 high,
			// so the ruby sits low and ends at 0.041.
			if (i % 2 == 0) {
				b.mat(PEARL);
				blob(b, out * 0.312 + Vec3(0, 0.335, 0), Vec3(0.044));
				b.mat(stone(SAPPHIRE));
				blob(b, out * 0.325 + Vec3(0, 0.1, 0), {0.02, 0.05, 0.036}, 12, turn);
			} else {
				b.mat(stone(RUBY));
				blob(b, out * 0.322 + Vec3(0, 0.015, 0), {0.02, 0.026, 0.032}, 12, turn);
			}
		}
	}
};

class Goblet : public LiftedThing {
public:
	Goblet()
		: LiftedThing(0.22, {.id = "goblet", .name = "Goblet", .blurb = "Probably not poisoned. The last owner never complained.",
		                     .size = 1.9, .mass = 1.2, .friction = 0.25, .bounce = 0.15, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		// Foot, stem and bowl are separate because one convex hull would fill the waist between
		// them. The bowl itself may be solid, as it is drawn full.
		return {hull_frustum(0.2, -0.4, 0.05, -0.3, 14), box_part({0.09, 0.3, 0.09}, {0, -0.18, 0}), hull_frustum(0.07, -0.12, 0.26, 0.38, 14)};
	}

	void make(B& b) const override {
		const Profile lathe = {{-0.4, 0.2}, {-0.37, 0.2}, {-0.29, 0.045}, {-0.22, 0.035}, {-0.115, 0.08}, {-0.04, 0.04}, {0.25, 0.25}, {0.38, 0.26}};
		b.mat(OLD_GOLD);
		spin(b, turned_by(lathe), -0.4, 0.38, 60, 36);
		b.mat(metal({0.3, 0.16, 0.03}, 0.5));  // full to the rim
		// The disc is 0.003 higher than the lathe's end at 0.38, so it covers the gold there, and
		// its radius of 0.245 against 0.26 leaves a narrow rim showing.
		spin(b, [](double) { return 0.245; }, 0.37, 0.383, 1, 36);
		b.mat(gloss({0.2, 0.02, 0.04}, 0.12));  // enamel behind the jewels
		// The band takes its radius from the lathe plus 0.004, so it follows the bowl if the
		// profile changes and doesn't flicker against the gold.
		b.revolve({{prof(lathe, 0.165) + 0.004, 0.165}, {prof(lathe, 0.215) + 0.004, 0.215}}, 36, {}, {1, 1});
		b.mat(stone(RUBY));
		for (int i = 0; i < 5; ++i) {
			// The jewels sit at y = 0.19, the middle of the enamel band from 0.165 to 0.215.
			const double a = TAU * (i + 0.5) / 5;
			blob(b, Vec3(std::cos(a), 0, std::sin(a)) * (prof(lathe, 0.19) + 0.012) + Vec3(0, 0.19, 0), {0.03, 0.06, 0.046}, 12,
			     turned(Vec3(0, 1, 0), -a));
		}
		// Redraws the goblet 0.01 wider and 0.01 longer at both ends, in coarser steps, since the
		// line needs no detail.
		line_around(b, [&] { spin(b, wider(turned_by(lathe), 0.01), -0.41, 0.39, 32, 28); });
	}
};

class PocketWatch : public ThingDef {
public:
	PocketWatch()
		: ThingDef({.id = "pocket_watch", .name = "Pocket Watch", .blurb = "Right twice a day. On holidays, once.",
		            .size = 1.7, .mass = 1.1, .friction = 0.3, .bounce = 0.2}) {}

	std::vector<Part> parts() const override {
		Points points;
		for (int i = 0; i < 16; ++i)
			for (double z : {-0.055, 0.055}) points.emplace_back(0.3 * std::cos(TAU * i / 16), 0.3 * std::sin(TAU * i / 16), z);
		// The second box covers the whole chain loop as one flat slab, including the empty space
		// under the curve.
		return {hull(points), box_part({0.16, 0.24, 0.06}, {0, 0.39, 0}), box_part({0.46, 0.4, 0.06}, {0.22, 0.34, 0})};
	}

	void build(B& b) const override {
		// Spun shapes have their axis along y. This quarter turn moves that axis to z, so a height
		// in the calls below becomes a z: the dial faces +z and the enamel back -z.
		const Transform toward_z(turned(Vec3(1, 0, 0), PI / 2), Vec3(0));
		b.mat(GOLD);
		b.revolve({{0, -0.06}, {0.22, -0.056}, {0.28, -0.04}, {0.3, -0.01}, {0.3, 0.015}, {0.285, 0.05}, {0.265, 0.06}, {0.25, 0.045}}, 40, toward_z,
		          {1, 1, 1, 1, 1, 1, 1, 0.6});
		b.mat(gloss(RUBY, 0.15));  // enamel on the back
		spin(b, [](double) { return 0.17; }, -0.064, -0.05, 1, 32, {}, toward_z);
		b.mat(GOLD);
		MeshKit::extrude(b, star(5, 0.13, 0.055), 0.006, Transform::at({0, 0, -0.064}));
		b.mat(vinyl({0.99, 0.98, 0.94}, 0.5, 0.1));
		spin(b, [](double) { return 0.256; }, 0.03, 0.046, 1, 36, {}, toward_z);

		b.mat(gloss(INK, 0.3));
		for (int i = 0; i < 12; ++i) {
			const Vec3 out(std::cos(TAU * i / 12), std::sin(TAU * i / 12), 0);
			// Every third mark is a quarter: it starts further in, at 0.175 rather than 0.205, and
			// is thicker.
			b.rod(out * (i % 3 ? 0.205 : 0.175) + Vec3(0, 0, 0.045), out * 0.235 + Vec3(0, 0, 0.045), i % 3 ? 0.01 : 0.018, 6);
		}
		// Ten past ten.
		tube(b, {{0, 0, 0.052}, {-0.1, 0.065, 0.052}}, 0.02, 0.012, 8);
		// Lies 0.006 in front of the hour hand, so it stays on top where the two overlap near the
		// pin.
		tube(b, {{0, 0, 0.058}, {0.14, 0.1, 0.058}}, 0.016, 0.009, 8);
		blob(b, {0, 0, 0.056}, {0.026, 0.026, 0.014}, 12);

		b.mat(GOLD);
		b.rod({0, 0.28, 0}, {0, 0.33, 0}, 0.03, 12);
		spin(b, [](double) { return 0.045; }, 0.325, 0.37, 1, 14);
		link(b, {0, 0.415, 0}, {0, 1, 0}, 0, 0.055);
		const Points chain = smooth({{0.03, 0.46, 0}, {0.18, 0.51, 0}, {0.35, 0.47, 0}, {0.42, 0.34, 0}, {0.4, 0.17, 0}}, 3);
		// A link sits at the midpoint of each pair of neighbouring points, and alternate links are
		// a quarter turn apart so they pass through one another. Starting at 1 keeps chain[i - 1]
		// in range.
		for (size_t i = 1; i < chain.size(); ++i)
			link(b, (chain[i - 1] + chain[i]) * 0.5, chain[i] - chain[i - 1], i % 2 ? 0.5 : PI / 2 + 0.5, 0.034);
	}

private:
	// A ring drawn out along the chain, turned about it.
	static void link(B& b, const Vec3& at, const Vec3& along, double turn, double radius) {
		// Side is the ring's width direction. It has unit length only when along lies in the xy
		// plane, as it does for all callers here. An along parallel to z would give a zero cross
		// product and flatten the ring to a line, and a zero along has no direction at all.
		const Vec3 way = normalized(along), flat = turned(way, turn) * Vec3(0, 0, 1), side = glm::cross(flat, way);
		Points ring;
		// Thirteen points for twelve steps, as the last repeats the first to close the tube. The
		// 1.25 stretches the ring along the chain.
		for (int i = 0; i <= 12; ++i) ring.push_back(at + way * (1.25 * radius * std::cos(TAU * i / 12)) + side * (radius * std::sin(TAU * i / 12)));
		tube(b, ring, 0.013, 0.013, 6);
	}
};

class Anchor : public LiftedThing {
public:
	Anchor()
		: LiftedThing(0.3, {.id = "anchor", .name = "Anchor", .blurb = "Keeps things where they are. Hates its job here.",
		                    .size = 2.5, .mass = 2.0, .friction = 0.4, .bounce = 0.08, .low = 0.35, .oversized = true}) {}

protected:
	// The curve of one arm, from the shank's foot to the fluke, with side -1 or 1 to mirror it.
	// Both the collision hulls and the drawn tube use it.
	static Points arm(double side) {
		return {{0, -0.36, 0}, {0.14 * side, -0.37, 0}, {0.27 * side, -0.3, 0}, {0.35 * side, -0.17, 0}, {0.36 * side, -0.1, 0}};
	}

	std::vector<Part> own_parts() const override {
		std::vector<Part> parts = {box_part({0.09, 0.78, 0.09}), box_part({0.5, 0.07, 0.07}, {0, 0.26, 0}),
		                           box_part({0.15, 0.15, 0.07}, {0, 0.44, 0})};
		for (int side : {-1, 1}) {
			const Points points = arm(side);
			// Two straight hulls stand in for the curve, from point 0 to 2 and from 2 to 4,
			// because a single hull would fill the hook's hollow. This relies on arm() returning
			// at least five points.
			for (int from : {0, 2}) {
				Points corners;
				for (const Vec3& end : {points[from], points[from + 2]})
					for (double x : {-0.045, 0.045})
						for (double z : {-0.045, 0.045}) corners.push_back(end + Vec3(x, 0, z));
				parts.push_back(hull(corners));
			}
			parts.push_back(box_part({0.16, 0.2, 0.06}, {0.37 * side, -0.03, 0}, turned(Vec3(0, 0, 1), -0.3 * side)));
		}
		return parts;
	}

	void make(B& b) const override {
		const Look iron = gloss({0.34, 0.16, 0.1}, 0.45);
		b.mat(iron);
		tube(b, {{0, -0.37, 0}, {0, 0.38, 0}}, 0.05, 0.038, 14);
		tube(b, {{-0.25, 0.26, 0}, {0.25, 0.26, 0}}, 0.036, 0.036, 12);
		tube(b, {{0, -0.35, 0}, {0, -0.43, 0}}, 0.05, 0.012, 12);
		for (int side : {-1, 1}) {
			b.mat(iron);
			blob(b, {0.25 * side, 0.26, 0}, Vec3(0.052), 14);
			tube(b, smooth(arm(side)), 0.05, 0.036, 10);
			// An arrowhead with a notch at its base, tilted by the same 0.3 as its collision box
			// so that both lean outward.
			MeshKit::extrude(b, {{-0.1, -0.06}, {0, -0.02}, {0.1, -0.06}, {0, 0.18}}, 0.032,
			                     {turned(Vec3(0, 0, 1), -0.3 * side), Vec3(0.365 * side, -0.07, 0)});
		}
		Points ring, rope;
		for (int i = 0; i <= 24; ++i) ring.emplace_back(0.075 * std::cos(TAU * i / 24), 0.45 + 0.075 * std::sin(TAU * i / 24), 0);
		tube(b, ring, 0.026, 0.026, 8);
		// Rope through the ring, wound down the shank.
		b.mat(vinyl({0.8, 0.62, 0.36}, 0.8));
		for (int i = 0; i <= 44; ++i) {
			// Two and a half turns while dropping from 0.19 to -0.25. At 0.064 from the axis with
			// a thickness of 0.022, the rope touches the shank rather than floating around it.
			const double t = i / 44.0, a = 5 * PI * t;
			rope.emplace_back(0.064 * std::cos(a), 0.19 - 0.44 * t, 0.064 * std::sin(a));
		}
		tube(b, rope, 0.022, 0.022, 7);
		// The loose end starts beside the top of the winding, so the two look like one rope. It
		// crosses the ring's plane at (0.02, 0.46), near enough to the ring's centre to clear its
		// inner edge.
		tube(b,
		     smooth({{0.06, 0.19, 0.02},
		             {0.09, 0.32, 0.06},
		             {0.05, 0.43, 0.07},
		             {0.02, 0.46, 0},
		             {0.05, 0.4, -0.07},
		             {0.12, 0.24, -0.06},
		             {0.17, 0.1, -0.03}}),
		     0.022, 0.022, 7);
	}
};

class Horseshoe : public ThingDef {
public:
	Horseshoe()
		: ThingDef({.id = "horseshoe", .name = "Horseshoe", .blurb = "Lucky. Ask anyone but the horse.",
		            .size = 1.8, .mass = 1.3, .friction = 0.25, .bounce = 0.2}) {}

	std::vector<Part> parts() const override {
		std::vector<Part> parts;
		for (int k = 0; k < 7; ++k) {
			// Angles here run from +y, with x as the sine and y as the cosine. The opening spans
			// 0.52 to either side of the top, and seven boxes share the rest: k = 3 gives a = PI,
			// the bottom.
			double a = 0.52 + (TAU - 1.04) * (k + 0.5) / 7;
			parts.push_back(box_part({0.16, 0.16, 0.11}, Vec3(std::sin(a), std::cos(a), 0) * 0.29, turned(Vec3(0, 0, 1), -a)));
		}
		return parts;
	}

	void build(B& b) const override {
		auto shoe = [](const Vec3& p) {
			const double r = std::hypot(p.x, p.y), a = std::abs(std::atan2(p.x, p.y));
			// The smoothstep edges are reversed on purpose: it grows towards the opening, so the
			// half width falls from 0.078 around the bottom to about 0.062 at the ends.
			const double wide = 0.078 - 0.016 * smoothstep(1.6, 0.5, a);
			// The second term cuts the opening. Multiplying the angle by r turns it into a length
			// comparable to the other distance, and the floor of 0.1 stops it from fading to
			// nothing at the centre.
			return smax(SkinKit::extrude(std::abs(r - 0.29) - wide, p.z, 0.055, 0.03), (0.52 - a) * std::max(r, 0.1), 0.03);
		};
		// A groove on either side, with the holes for the nails.
		auto iron = [](const Vec3& p) {
			const double r = std::hypot(p.x, p.y), a = std::atan2(p.x, p.y);
			const Color steel(0.52, 0.55, 0.62);
			// Leaves the edges of the bar plain, so the marks appear just on the two flat faces
			// near z = 0.055 and -0.055.
			if (std::abs(p.z) < 0.045) return steel;
			// Checked before the groove, which runs through the holes and would otherwise paint
			// over them. The factor 0.29 turns the angle into a length, so the holes come out
			// round.
			for (double hole : {0.95, 1.5, 2.1})
				if (std::hypot(r - 0.295, (std::abs(a) - hole) * 0.29) < 0.027) return INK;
			return std::abs(r - 0.295) < 0.016 && std::abs(a) > 0.75 && std::abs(a) < 2.35 ? steel.darkened(0.5) : steel;
		};
		solid(b, {{shoe, gloss(iron, 0.15)}}, {{-0.4, -0.4, -0.08}, {0.8, 0.8, 0.16}}, 0.0125, 0.01);
	}
};

class BrassBell : public LiftedThing {
public:
	BrassBell()
		: LiftedThing(0.15, {.id = "bell", .name = "Brass Bell", .blurb = "Ring for service. Nobody said whose.",
		                     .size = 1.8, .mass = 1.2, .friction = 0.3, .bounce = 0.2, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_frustum(0.3, -0.3, 0.09, 0.2, 14), box_part({0.1, 0.3, 0.1}, {0, 0.34, 0}), ball_part(0.06, {0, -0.31, 0})};
	}

	void make(B& b) const override {
		// From its crown inside down to the lip, and up again outside.
		const Points inside = {{0.02, 0.1, 0}, {0.13, 0.06, 0}, {0.18, -0.06, 0}, {0.21, -0.2, 0}, {0.285, -0.298, 0}};
		const Points outside = {{0.3, -0.306, 0}, {0.318, -0.29, 0}, {0.25, -0.215, 0}, {0.218, -0.09, 0},
		                        {0.2, 0.03, 0},   {0.12, 0.12, 0},   {0.02, 0.14, 0}};
		std::vector<Vec2> wall;
		std::vector<double> open;
		// The two sides are smoothed apart so the lip between them keeps its corner. Open gets one
		// entry per point, in step with wall, with the lower value of 0.4 for the inside.
		for (const Points* side : {&inside, &outside})
			for (const Vec3& point : smooth(*side)) wall.emplace_back(point.x, point.y), open.push_back(side == &inside ? 0.4 : 1);
		b.mat(OLD_GOLD);
		b.revolve(wall, 40, {}, open);
		// Enamel and a line around it tell it from the coins.
		b.mat(gloss({0.0, 0.3, 0.4}, 0.12));
		// The outer curve again with its pairs swapped to (height, radius), so that prof can look
		// up the bell's radius for the bands.
		Profile round;
		for (const Vec3& point : smooth(outside)) round.emplace_back(point.y, point.x);
		for (auto [y, half] : {std::pair(-0.115, 0.04), {-0.04, 0.008}, {-0.251, 0.014}}) {
			std::vector<Vec2> band;
			// Five points across a band, lifted 0.005 off the metal. For y = -0.115 and half =
			// 0.04 they lie at -0.155, -0.135, -0.115, -0.095 and -0.075. Since half * i is worked
			// out first, as a double, the division by 2 loses nothing.
			for (int i = -2; i <= 2; ++i) band.emplace_back(prof(round, y + half * i / 2) + 0.005, y + half * i / 2);
			b.revolve(band, 40, {}, std::vector<double>(band.size(), 1));
		}
		b.mat(gloss({0.92, 0.56, 0.18}, 0.16));
		b.rod({0, 0.1, 0}, {0, -0.3, 0}, 0.014, 8);
		blob(b, {0, -0.31, 0}, Vec3(0.06));
		b.mat(gloss({0.36, 0.16, 0.06}, 0.25));
		const Profile handle = {{0.11, 0.045}, {0.145, 0.06}, {0.18, 0.036}, {0.36, 0.066}, {0.45, 0.035}, {0.49, 0.03}};
		spin(b, turned_by(handle), 0.11, 0.49, 57, 18);
		line_around(b, [&] {
			// The outer curve pushed out by hand, so it has to be edited along with outside. The
			// last argument needs one entry for each of the seven points.
			b.revolve({{0.3, -0.318}, {0.33, -0.298}, {0.263, -0.211}, {0.231, -0.09}, {0.211, 0.034}, {0.127, 0.132}, {0.02, 0.151}}, 32, {},
			          std::vector<double>(7, 1));
			spin(b, wider(turned_by(handle), 0.01), 0.11, 0.5, 16, 12);
			blob(b, {0, -0.31, 0}, Vec3(0.07), 12);
		});
	}
};

class GoldenEgg : public LiftedThing {
public:
	GoldenEgg()
		: LiftedThing(0.12, {.id = "golden_egg", .name = "Golden Egg", .blurb = "The goose would like a word.",
		                     .size = 1.7, .mass = 1.8, .friction = 0.2, .bounce = 0.2, .low = 0.35, .front = PI / 2}) {}

protected:
	std::vector<Part> own_parts() const override { return {hull_ellipsoid({0.32, 0.42, 0.32}, {0, 0.015, 0}, Basis(1.0f), 14)}; }

	// The egg's radius at height y, narrower above than below: y = 0.21 gives about 0.248, y =
	// -0.21 about 0.315. The clamp makes it 0 beyond either end, which the line needs as it spins
	// from -0.43 to 0.43.
	static double wide(double y) {
		double u = clamped(y / 0.42, -1, 1);
		return 0.325 * std::sqrt(std::max(1 - u * u, 0.0)) * (1 - 0.24 * u);
	}

	void make(B& b) const override {
		// The goose left a feather on it, whose barbs have come apart in places.
		const Basis lies = turned(Vec3(0, 1, 0), 2.35) * turned(Vec3(1, 0, 0), -0.45) * turned(Vec3(0, 0, 1), 0.7);
		auto egg = sd_spun(wide, -0.42, 0.42);
		auto feather = [=](const Vec3& p) {
			// Multiplying from the left applies the transpose, which for a rotation is the
			// inverse. So q is the point in the feather's own frame: y along the quill, x across,
			// z outward from the egg.
			const Vec3 q = p * lies;
			// Subtracting the parabola bends the feather. The colour function down repeats this
			// curve and has to change with it.
			const double along = q.y + 0.02, aside = q.x - 0.9 * along * along, out = std::abs(aside);
			const double vane = std::max(out - 0.11 * std::sqrt(std::max(0.0, 1 - along * along / 0.08)), std::abs(along) - 0.26);
			const double quill = std::max(out - 0.016, std::abs(along + 0.1) - 0.22);
			// Barb slants towards the tip as it moves away from the quill. Gap is negative inside
			// a slit, repeats every 0.18, and is shifted by 0.27 of a period on one side so that
			// slits don't face each other.
			const double barb = along - 0.7 * out, gap = std::abs(floor_mod(barb / 0.18 + 0.27 * (aside > 0), 1.0) - 0.5) * 0.18 - 0.021;
			// The slits are cut from the vane before the quill is added, so the quill stays whole.
			// The egg term keeps everything within 0.013 of the shell, and -q.z drops the copy
			// that would appear on the far side.
			return std::max({egg(p) - 0.013, std::min(std::max(vane, -std::max({gap, 0.045 - out, std::abs(barb) - 0.18})), quill), double(-q.z)});
		};
		auto down = [=](const Vec3& p) {
			const Vec3 q = p * lies;
			return std::abs(q.x - 0.9 * (q.y + 0.02) * (q.y + 0.02)) < 0.012 ? Color(0.62, 0.66, 0.76) : Color(0.99, 0.99, 1.0);
		};
		solid(b, {{egg, OLD_GOLD}, {feather, vinyl(down, 0.8), 0}}, {{-0.36, -0.45, -0.36}, {0.72, 0.9, 0.72}}, 0.02, 0.01, 0.8);
		// It cracked a little.
		Points crack;
		for (int i = 0; i <= 6; ++i) {
			const double y = 0.2 - 0.07 * i, z = i % 2 ? -0.035 : 0.035;
			// Solves x * x + z * z = wide * wide, so the zigzag stays on the shell. At i = 0 the
			// radius is about 0.253 and z is 0.035, giving x of about 0.251. The heights used stay
			// far from the tips, where the root would go negative.
			crack.emplace_back(std::sqrt(wide(y) * wide(y) - z * z), y, z);
		}
		b.mat(metal({0.12, 0.04, 0.01}, 0.9, 0));
		tube(b, crack, 0.014, 0.009, 6);
		line_around(b, [&] { spin(b, wider(wide, 0.01), -0.43, 0.43, 20, 32); });
	}
};

class OysterPearl : public ThingDef {
public:
	OysterPearl()
		: ThingDef({.id = "oyster_pearl", .name = "Oyster Pearl", .blurb = "Years of irritation, beautifully presented.",
		            .size = 1.9, .mass = 1.0, .friction = 0.4, .bounce = 0.1}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.84, 0.14, 0.68}, {0, -0.07, 0}), box_part({0.84, 0.68, 0.1}, {0, 0.35, -0.38}, turned(Vec3(1, 0, 0), -0.18)),
		        ball_part(0.13, {0, 0.06, 0.02})};
	}

	void build(B& b) const override {
		// Folds run from the hinge to a wavy rim.
		auto fold = [](const Vec3& p) { return std::cos(15 * std::atan2(p.x, p.z + 0.42)); };
		auto bowl = [=, full = sd_ellipsoid({0, 0, 0}, {0.41, 0.14, 0.335})](const Vec3& p) {
			// The folds fade in with distance from the hinge, where they would crowd together. The
			// 0.8 makes up for the steeper field the ripples cause, and the cut at y = 0.02 leaves
			// the lower half with a flat rim.
			return smax(0.8 * (full(p) - 0.014 * fold(p) * smoothstep(0.05, 0.3, std::hypot(p.x, p.z + 0.34))), p.y - 0.02, 0.02);
		};
		auto hollow = sd_ellipsoid({0, 0.05, 0}, {0.355, 0.11, 0.28});
		auto rough = [=](const Vec3& p) {
			const double out = std::hypot(p.x, p.z + 0.34);
			return lerp(Color(0.27, 0.33, 0.25), Color(0.56, 0.62, 0.5), smoothstep(-0.3, 0.5, fold(p)) * (0.55 + 0.45 * std::sin(38 * out)));
		};
		auto nacre = [](const Vec3& p) {
			return lerp(Color(1.0, 0.66, 0.74), Color(0.97, 0.87, 0.9), smoothstep(0.1, 0.3, std::hypot(p.x, double(p.z))));
		};
		// The lid is the same shell, swung open about the hinge.
		auto shut = [](const Vec3& p) {
			// Takes a point on the open lid back to where it would be on the bowl: turned about
			// the hinge, then mirrored in the rim's plane. The front of the rim at (0, 0.02, 0.28)
			// thus shows up at about (0, 0.61, -0.43).
			const Vec3 hinge(0, 0.02, -0.32), q = turned(Vec3(1, 0, 0), 1.75) * (p - hinge);
			return Vec3(q.x, 0.02 - q.y, q.z - 0.32);
		};
		// Wraps any function of a point, so the same helper moves both the distances and the
		// colours and keeps them aligned.
		auto open = [=](auto told) { return [=](const Vec3& p) { return told(shut(p)); }; };
		solid(b,
		      {{bowl, vinyl(rough, 0.5)},
		       carved(hollow, gloss(nacre, 0.1)),
		       {open(bowl), vinyl(Tint(open(rough)), 0.5), 0.004},
		       carved(open(hollow), gloss(Tint(open(nacre)), 0.1))},
		      {{-0.46, -0.17, -0.54}, {0.92, 0.9, 0.9}}, 0.0214, 0.006, 0.55);
		b.mat(PEARL);
		// Reaches down to -0.07, a little below the hollow's floor at -0.06, so the pearl is
		// seated rather than hovering.
		blob(b, {0, 0.06, 0.02}, Vec3(0.13), 28);
	}
};

class TreasureChest : public LiftedThing {
public:
	TreasureChest()
		: LiftedThing(0.12, {.id = "treasure_chest", .name = "Treasure Chest", .blurb = "Buried by pirates, found by accountants.",
		                     .size = 2.4, .mass = 2.0, .friction = 0.8, .bounce = 0.08, .low = 0.3, .oversized = true}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {box_part({0.84, 0.36, 0.58}, {0, -0.07, 0}), box_part({0.84, 0.7, 0.36}, {0, 0.42, -0.46}),
		        hull_ellipsoid({0.38, 0.16, 0.25}, {0, 0.14, 0})};
	}

	void make(B& b) const override {
		const Color wood(0.42, 0.17, 0.06);
		const Look iron = gloss({0.22, 0.25, 0.32}, 0.3);
		for (int plank = 0; plank < 3; ++plank) {
			b.mat(vinyl(wood.lightened(0.04 * (plank % 2)), 0.6));
			b.kit_box({-0.41, -0.25 + 0.12 * plank, -0.285}, {0.41, -0.13 + 0.12 * plank, 0.285}, 0.016, 2);
		}
		b.mat(iron);
		for (double x : {-0.3, 0.3}) b.kit_box({x - 0.04, -0.256, -0.3}, {x + 0.04, 0.116, 0.3}, 0.012, 2);
		b.kit_box({-0.42, -0.256, -0.295}, {0.42, -0.205, 0.295}, 0.012, 2);
		b.mat(gloss({0.9, 0.92, 0.97}, 0.15));
		b.kit_box({-0.075, -0.06, 0.28}, {0.075, 0.1, 0.315}, 0.014, 2);
		b.mat(gloss(INK, 0.4));
		blob(b, {0, 0.04, 0.315}, {0.022, 0.022, 0.006}, 12);
		b.kit_box({-0.01, -0.025, 0.31}, {0.01, 0.035, 0.32}, 0.002, 1);

		// The lid: a barrel of staves on two straight boards, lined, and open about its hinge.
		const Basis open = turned(Vec3(1, 0, 0), -1.68);
		auto along_x = [&](const Outline& outline, double x, double half) {
			// Outlines are drawn in a plane and pushed along x. The offset is in the lid's own
			// frame and puts the outer back corner, (0.3, -0.05) in the outline, exactly on the
			// hinge, so changing the angle in open swings the lid without shifting it.
			MeshKit::extrude(b, outline, half, {open * turned(Vec3(0, 1, 0), PI / 2), Vec3(x, 0.1, -0.27) + open * Vec3(0, 0.05, 0.3)});
		};
		constexpr int STAVES = 9;
		auto corner = [](double r, int i) {
			// Corners 0 and 9 are the lower ends of the straight boards, and 1 to 8 divide the
			// half circle into seven. That 7 is STAVES - 2 and has to follow it.
			return i == 0 || i == STAVES ? Vec2(i ? -r : r, -0.05) : Vec2(std::cos(PI * (i - 1) / 7), std::sin(PI * (i - 1) / 7)) * r;
		};
		auto arch = [=](double inner, double outer, int from, int to) {
			Outline outline;
			for (int i = from; i <= to; ++i) outline.push_back(corner(outer, i));
			for (int i = to; i >= from; --i) outline.push_back(corner(inner, i));
			return outline;
		};
		for (int stave = 0; stave < STAVES; ++stave) {
			b.mat(vinyl(wood.lightened(0.07 * (stave % 2)), 0.6));
			along_x(arch(0.255, 0.3, stave, stave + 1), 0, 0.41);
		}
		b.mat(vinyl({0.75, 0.03, 0.08}, 0.9));
		// The lining overlaps the staves' inner face at 0.255 by 0.003, so no gap shows between
		// them.
		along_x(arch(0.242, 0.258, 0, STAVES), 0, 0.37);
		Outline end;
		for (int i = 0; i <= STAVES; ++i) end.push_back(corner(0.26, i));
		for (double x : {-0.3, 0.3}) {
			b.mat(iron);
			along_x(arch(0.29, 0.31, 0, STAVES), x, 0.04);
			b.mat(vinyl(wood, 0.6));
			// Scaling by 1.3 puts the end panels at 0.39, so they end flush with the staves at
			// 0.41 and meet the lining at 0.37.
			along_x(end, x * 1.3, 0.02);
		}

		const Heap heap{{0, 0.1, 0}, {0.38, 0.17, 0.25}};
		b.mat(gloss({0.8, 0.48, 0.05}, 0.3));
		blob(b, heap.middle, heap.radii, 24);
		b.mat(gloss({1.0, 0.74, 0.14}, 0.14));
		// A fixed seed gives the same heap on every build. Adding or reordering draws in the loop
		// moves all the coins after them.
		Random random(12);
		for (int i = 0; i < 26; ++i) {
			// The square root spreads the coins evenly over the area. Without it they would crowd
			// in the middle.
			const double a = TAU * random.real(), out = std::sqrt(random.real()), spun = TAU * random.real();
			heap.lay(b, {0.33 * out * std::cos(a), 0.21 * out * std::sin(a)}, turned(Vec3(0, spun, 0)), 0.07);
		}
		for (int i = 0; i < 5; ++i) {
			const double a = TAU * (i + 0.3) / 5;
			const Color colors[] = {RUBY, SAPPHIRE, EMERALD};
			b.mat(stone(colors[i % 3]));
			// The low detail of 6 gives the stones their facets.
			blob(b, {0.2 * std::cos(a), 0.265 - 0.02 * (i % 2), 0.12 * std::sin(a)}, {0.055, 0.045, 0.055}, 6);
		}
		// A string of pearls hangs over the edge.
		b.mat(PEARL);
		for (const Vec3& pearl : smooth({{0.05, 0.27, 0.05},
		                                 {0.14, 0.2, 0.21},
		                                 {0.17, 0.13, 0.3},
		                                 {0.19, 0.0, 0.325},
		                                 {0.23, -0.06, 0.325},
		                                 {0.22, 0.06, 0.32},
		                                 {0.25, 0.14, 0.28},
		                                 {0.3, 0.17, 0.12}},
		                                3))
			blob(b, pearl, Vec3(0.026), 8);
	}
};

class TopHat : public LiftedThing {
public:
	TopHat()
		: LiftedThing(0.16, {.id = "top_hat", .name = "Top Hat", .blurb = "No rabbit. The rabbit has representation now.",
		                     .size = 2.3, .mass = 1.0, .friction = 0.35, .bounce = 0.1, .low = 0.3, .oversized = true}) {}

protected:
	std::vector<Part> own_parts() const override { return {hull_frustum(0.42, -0.2, 0.42, -0.15, 20), hull_frustum(0.23, -0.2, 0.2, 0.26, 16)}; }

	void make(B& b) const override {
		// Lacquer or silk would mirror the gold around it and look brown.
		const Look silk = metal({0.04, 0.04, 0.05}, 0.08, 0.85);
		b.mat(silk);
		// From the brim's underside over its rolled edge and up to the crown.
		b.revolve({{0.2, -0.19},
		           {0.3, -0.2},
		           {0.38, -0.19},
		           {0.41, -0.165},
		           {0.425, -0.145},
		           {0.415, -0.13},
		           {0.39, -0.14},
		           {0.3, -0.165},
		           {0.235, -0.165},
		           {0.218, -0.15},
		           {0.203, 0},
		           {0.2, 0.12},
		           {0.212, 0.24},
		           {0.208, 0.258},
		           {0.19, 0.262},
		           {0, 0.258}},
		          40, {}, {1, 1, 1, 1, 1, 1, 1, 0.9, 0.6, 0.6, 1, 1, 1, 1, 1, 1});
		b.mat(gloss({0.6, 0.02, 0.08}, 0.35));  // lined
		// Runs from the top down, opposite to the outside, so that the surface faces into the hat.
		b.revolve({{0, 0.2}, {0.17, 0.19}, {0.185, 0.1}, {0.185, -0.1}, {0.205, -0.19}}, 36, {}, {0.3, 0.3, 0.4, 0.7, 1});
		b.mat(gloss({0.92, 0.04, 0.08}, 0.25));
		// The first and last points lie inside the crown, which hides the seam where the closed
		// loop returns.
		b.revolve({{0.2, -0.155}, {0.229, -0.15}, {0.218, -0.03}, {0.19, -0.025}}, 40, {}, {0.7, 0.9, 1, 1}, true);

		// The ace of hearts sticks in the band.
		const Transform tucked(turned(Vec3(1, 0, 0), -0.05) * turned(Vec3(0, 0, 1), -0.22), Vec3(0.06, 0.02, 0.222));
		// The inverse is worked out once and captured, as the function runs for a great many
		// points.
		auto card = [back = tucked.inverse()](const Vec3& p) { return sd_box({0, 0, 0}, {0.075, 0.11, 0.012}, 0.008)(back * p); };
		auto heart = [back = tucked.inverse()](const Vec3& p) {
			const Vec3 q = back * p;
			// Lifting the curve with the root of x makes the two lobes. In these units the top is
			// at 0.94 in the centre but 1.35 at x = 0.5, which leaves the cleft between. The test
			// on q.z below keeps the heart on the front face.
			const double x = std::abs(q.x) / 0.05, y = (q.y - 0.03) / 0.05 - 0.8 * std::sqrt(std::abs(x));
			return q.z > 0 && x * x + y * y * 0.9 < 0.8 ? RUBY : CREAM;
		};
		solid(b, {{card, gloss(heart, 0.3)}}, {{-0.08, -0.14, 0.18}, {0.28, 0.32, 0.09}}, 0.012, 0.005);
	}
};

}  // namespace

ThingList top_shelf_set() {
	// The classes are local to this source, so a new thing can be reached from elsewhere only
	// after it is added to this list.
	return set_of<Crown, Goblet, PocketWatch, Anchor, Horseshoe, BrassBell, GoldenEgg, OysterPearl, TreasureChest, TopHat>("top_shelf");
}
