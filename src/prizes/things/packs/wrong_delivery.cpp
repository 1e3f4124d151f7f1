/*
 * Defines ten bulky goods and gathers them into one set under the key wrong_delivery. They share a
 * base class with small tools that spin, slab, ring and extrude outlines, and each thing supplies
 * coarse shapes in parts() and its full surface in build(). Building is a run of calls on one B
 * that carries state: b.mat() holds for what follows, so a look is set before its shapes and stays
 * until it is replaced. Spun shapes are drawn about the y axis and then laid along another
 * direction with a frame. Pieces overlap slightly on purpose, and the coarse shapes repeat sizes
 * from build() by hand, so both need the same edits.
 */
#include "engine/base/random.h"
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

// What the courier left with the neighbour. The neighbour would like a word.

namespace {

using namespace SkinKit;
using namespace MeshKit;

constexpr Color INK(0.03, 0.03, 0.04), CREAM(0.98, 0.95, 0.87);
const Look CHROME = gloss({0.84, 0.88, 0.95}, 0.1), BRASS = metal({0.95, 0.62, 0.16}, 0.2);
// Turning (0, 1, 0) by -90 degrees about z gives (1, 0, 0), so heights in a spun profile become
// distances towards +x, the side that the dials and lamps face. The other sign would point them
// out of the back.
const Basis ONTO_X = turned(Vec3(0, 0, 1), -PI / 2), ONTO_Z = turned(Vec3(1, 0, 0), PI / 2);  // what stood along y

// Goods that come in a crate: turned, sawn and bolted together.
class DeliveryThing : public ThingDef {
protected:
	using ThingDef::ThingDef;

	// Of (radius, height) points about the frame's y axis. Sharp corners get a small chamfer.
	static void turn(B& b, const Outline& points, int sides, const Transform& frame = {}) {
		// SHARP is compared with the cosine between the two sides at a corner, so bends of less
		// than about 37 degrees are kept as they are. A right angle has a cosine of 0 and is
		// swapped for two points, each 0.003 back from the corner along its side.
		constexpr double CHAMFER = 0.003, SHARP = 0.8;
		// The first and the last point are kept whatever their angle, as they have only one
		// neighbour. The outline must not be empty.
		Outline profile = {points.front()};
		for (size_t i = 1; i + 1 < points.size(); ++i) {
			const Vec2 in = points[i] - points[i - 1], out = points[i + 1] - points[i];
			const double come = glm::length(in), go = glm::length(out);
			// The length test comes first and skips the division for points that coincide.
			if (std::min(come, go) < 0.0001 || glm::dot(in, out) / (come * go) >= SHARP) {
				profile.push_back(points[i]);
				continue;
			}
			// Never more than a quarter of a side is cut at one end, so the cuts at both ends
			// cannot meet. On a side 0.008 long, 0.003 would be 0.375 of it, and the limit makes
			// it 0.002.
			profile.push_back(points[i] - in * float(std::min(CHAMFER / come, 0.25)));
			profile.push_back(points[i] + out * float(std::min(CHAMFER / go, 0.25)));
		}
		profile.push_back(points.back());
		// One weight for each point of the new profile, counted after the corners were split, not
		// of the outline that came in.
		b.revolve(profile, sides, frame, std::vector<double>(profile.size(), 1));
	}

	static void disc(B& b, double r, double y0, double y1, int sides, const Transform& frame = {}) {
		// Starts and ends on the axis, which closes the disc at both faces.
		turn(b, {{0, y0}, {r, y0}, {r, y1}, {0, y1}}, sides, frame);
	}

	static void ring(B& b, double major, double minor, const Transform& frame, int sides = 24, int seg = 8) {
		Outline tube;
		// The loop stops before a full turn, since the final true joins the last point to the
		// first; a repeated point would add a strip with no width.
		for (int i = 0; i < seg; ++i) tube.emplace_back(major + minor * std::cos(TAU * i / seg), minor * std::sin(TAU * i / seg));
		b.revolve(tube, sides, frame, std::vector<double>(seg, 1), true);
	}

	// Takes two opposite corners, while blob() takes a centre and radii.
	static void cube(B& b, const Vec3& from, const Vec3& to, double round = 0.015) { b.kit_box(from, to, round, 2); }

	static Transform along(const Vec3& way, const Vec3& at) { return {ThingShapes::upright_on(way), at}; }

	// An outline in (z, y), as thick along x as twice `half` about `x`.
	static void prism(B& b, const Outline& outline, double half, double x = 0) {
		MeshKit::extrude(b, outline, half, {turned(Vec3(0, 1, 0), -PI / 2), {x, 0, 0}});
	}

	// Takes over the shape only. The placement the part came with is replaced by the new one, not
	// combined with it.
	static Part part_at(Part part, const Basis& turn, const Vec3& at) { return {part.shape, {turn, at}}; }
};

class FireHydrant : public DeliveryThing {
public:
	FireHydrant()
		: DeliveryThing({.id = "fire_hydrant", .name = "Fire Hydrant", .blurb = "Signed for by a dog.",
		                 .size = 2.5, .mass = 1.6, .friction = 0.45, .bounce = 0.1, .low = 0.3, .oversized = true, .front = PI / 2}) {}

	std::vector<Part> parts() const override {
		// Foot, barrel, dome, the front nozzle and one long box that serves both side nozzles.
		return {hull_frustum(0.27, -0.45, 0.2, -0.37, 14), hull_frustum(0.18, -0.4, 0.18, 0.26, 14),
		        hull_ellipsoid({0.22, 0.2, 0.22}, {0, 0.29, 0}, UPRIGHT, 12), box_part({0.42, 0.26, 0.26}, {0.2, 0, 0}),
		        box_part({0.17, 0.17, 0.68}, {0, 0.02, 0})};
	}

	void build(B& b) const override {
		b.mat(PAINT);
		turn(b,
		     {{0, -0.45},
		      {0.27, -0.45},
		      {0.27, -0.4},
		      {0.2, -0.37},
		      {0.175, -0.34},
		      {0.17, -0.3},
		      {0.17, 0.1},
		      {0.2, 0.12},
		      {0.2, 0.17},
		      {0.17, 0.19},
		      {0.17, 0.24},
		      {0, 0.24}},
		     28);
		// Begins at 0.235, just under the top of the barrel at 0.24, so the dome and barrel leave
		// no seam.
		turn(b, {{0.17, 0.235}, {0.222, 0.25}, {0.222, 0.285}, {0.205, 0.34}, {0.17, 0.395}, {0.12, 0.435}, {0.06, 0.46}, {0, 0.465}}, 28);
		b.mat(BRASS);
		// Five sides only, which makes a nut instead of a disc.
		turn(b, {{0, 0.45}, {0.06, 0.45}, {0.06, 0.505}, {0, 0.505}}, 5);
		nozzle(b, {1, 0, 0}, {0.1, 0, 0}, 0.105, 0.15, 0.125);
		for (int s : {1, -1}) nozzle(b, {0, 0, 1.0 * s}, {0, 0.02, 0.1 * s}, 0.07, 0.12, 0.088);
		b.mat(gloss({0.6, 0.63, 0.7}, 0.2));
		for (int s : {-1, 1})
			for (int k = 0; k < 7; ++k) {
				// t runs from 0 to 1 over seven links; 6.0 keeps the division from being done in
				// whole numbers. The sine is 0 at both ends and 1 in the middle, where the chain
				// hangs 0.055 below the straight line and swings 0.035 forwards.
				const double t = k / 6.0, sag = std::sin(PI * t);
				blob(b, {0.035 * sag, lerp(0.1, 0.05, t) - 0.055 * sag, s * lerp(0.255, 0.17, t)}, Vec3(0.014), 6);
			}
		for (int i = 0; i < 6; ++i) blob(b, {0.235 * std::cos(TAU * i / 6), -0.39, 0.235 * std::sin(TAU * i / 6)}, Vec3(0.024), 8);
		// Where the paint has come off, here and there down to the iron.
		struct Chip {
			double a, y;
			bool bare;
		};
		for (auto [a, y, bare] : {Chip{0.75, -0.22, false}, {1.9, -0.05, true}, {3.1, -0.27, false}, {4.2, 0.03, true}, {5.2, -0.15, false},
		                          {2.6, 0.27, true}, {0.5, -0.3, false}}) {
			// The chips sit just under the paint: 0.166 on the barrel of 0.17, and 0.218 on the
			// rim of the dome at 0.222. Half a thickness of 0.01 then brings them about 0.006 out
			// of the surface.
			const double r = y < 0.2 ? 0.166 : 0.218;
			b.mat(bare ? metal({0.56, 0.57, 0.58}, 0.5) : vinyl({0.3, 0.07, 0.05}, 0.6));
			// Turned by -a so that the thin side of the chip points away from the axis and it lies
			// flat on the curve.
			blob(b, {r * std::cos(a), y, r * std::sin(a)}, {0.01, 0.024, 0.018}, 6, turned(Vec3(0, 1, 0), -a));
		}
	}

private:
	static constexpr Look PAINT{{0.88, 0.05, 0.05}, 0, 0.2, B::GLOSS}, CAP{{0.68, 0.7, 0.74}, 1, 0.28, B::METAL};

	// The heights are measured from `at` in the direction of `way`, so one set of profiles serves
	// all three nozzles. Collar, cap and nut follow each other from `length` on, and the whole
	// reaches length + 0.128: the front one ends at x = 0.1 + 0.15 + 0.128 = 0.378.
	static void nozzle(B& b, const Vec3& way, const Vec3& at, double r, double length, double cap_r) {
		const Transform frame = along(way, at);
		b.mat(PAINT);
		disc(b, r, 0, length, 18, frame);
		turn(b, {{r, length - 0.02}, {1.25 * r, length - 0.02}, {1.25 * r, length + 0.03}, {r, length + 0.03}}, 18, frame);
		b.mat(CAP);
		turn(b, {{0, length + 0.03}, {cap_r, length + 0.03}, {cap_r, length + 0.07}, {0.82 * cap_r, length + 0.095}, {0, length + 0.095}}, 18, frame);
		// The same five-sided nut as on the dome.
		turn(b, {{0, length + 0.095}, {0.04, length + 0.095}, {0.04, length + 0.128}, {0, length + 0.128}}, 5, frame);
	}
};

class TrafficLight : public DeliveryThing {
public:
	TrafficLight()
		: DeliveryThing({.id = "traffic_light", .name = "Traffic Light", .blurb = "Stuck on red. So is the courier.",
		                 .size = 2.6, .mass = 1.3, .friction = 0.4, .bounce = 0.1, .low = 0.3, .oversized = true, .front = PI / 2}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.28, 0.82, 0.4}, {0, 0.07, 0}), box_part({0.2, 0.72, 0.27}, {0.22, 0.1, 0}), box_part({0.12, 0.18, 0.12}, {0, -0.42, 0}),
		        box_part({0.2, 0.06, 0.32}, {0, 0.48, 0})};
	}

	void build(B& b) const override {
		const Look housing = gloss({0.08, 0.1, 0.12}, 0.25);
		b.mat(gloss({0.93, 0.94, 0.96}, 0.2));  // a white board around it
		cube(b, {0.05, -0.35, -0.205}, {0.1, 0.49, 0.205}, 0.02);
		b.mat(housing);
		cube(b, {-0.13, -0.34, -0.175}, {0.13, 0.48, 0.175}, 0.035);
		cube(b, {-0.1, 0.47, -0.16}, {0.1, 0.51, 0.16}, 0.012);
		Outline hood;
		// An arc from -25 to 205 degrees, open at the bottom.
		for (int i = 0; i <= 16; ++i)
			hood.emplace_back(0.134 * std::cos(radians(-25 + 230.0 * i / 16)), 0.134 * std::sin(radians(-25 + 230.0 * i / 16)));
		// Back along the inner radius in reverse, so the outline goes round a band 0.02 thick and
		// does not cross itself.
		for (int i = 16; i >= 0; --i)
			hood.emplace_back(0.114 * std::cos(radians(-25 + 230.0 * i / 16)), 0.114 * std::sin(radians(-25 + 230.0 * i / 16)));
		const std::pair<double, Color> lamps[] = {{0.33, {1.0, 0.04, 0.03}}, {0.07, {0.95, 0.62, 0.07}}, {-0.19, {0.08, 0.62, 0.25}}};
		for (const auto& [y, color] : lamps) {
			b.mat(housing);
			// A copy is raised to the height of the lamp. Moving the hood itself would add up from
			// lamp to lamp.
			Outline raised = hood;
			for (Vec2& point : raised) point.y += y;
			// The hood runs from x = 0.12 to 0.22, which roots it 0.01 deep in the housing.
			prism(b, raised, 0.05, 0.17);
			ring(b, 0.107, 0.014, along({1, 0, 0}, {0.13, y, 0}));
			// The lit lamp is picked by its height and not by its colour: only the one at 0.33 is
			// above 0.3. Moving it down past that limit would put it out.
			b.mat(gloss(color, 0.08, y > 0.3 ? 1.8 : 0.05));  // stuck on red
			blob(b, {0.13, y, 0}, {0.17, 0.106, 0.106}, 20);  // round enough to be seen from above
			b.mat(gloss(WHITE, 0.1, 0.7));
			// A small glint. Its front at x = 0.27 barely clears the lens, which is at about 0.267
			// there.
			blob(b, {0.25, y + 0.055, -0.03}, {0.02, 0.016, 0.024}, 8);
		}
		b.mat(gloss({0.6, 0.63, 0.7}, 0.2));
		disc(b, 0.055, -0.5, -0.34, 16);
		disc(b, 0.08, -0.43, -0.4, 16);
		disc(b, 0.08, -0.365, -0.335, 16);
	}
};

class Tuba : public DeliveryThing {
public:
	Tuba()
		: DeliveryThing({.id = "tuba", .name = "Tuba", .blurb = "Ordered a tube. One letter, forty pounds.",
		                 .size = 2.7, .mass = 1.5, .friction = 0.3, .bounce = 0.12, .low = 0.3, .oversized = true, .front = PI / 2}) {}

	std::vector<Part> parts() const override {
		return {hull_frustum(0.06, 0.18, 0.32, 0.5, 16, {0, 0, -0.15}), part_at(hull_frustum(0.33, -0.07, 0.33, 0.07, 16), ONTO_X, {0, -0.17, 0}),
		        part_at(hull_frustum(0.19, -0.05, 0.19, 0.05, 14), ONTO_X, {-0.08, -0.17, -0.03}), box_part({0.11, 0.3, 0.32}, {0.095, 0.06, 0.13}),
		        box_part({0.12, 0.26, 0.36}, {0, 0.2, 0.27})};
	}

	void build(B& b) const override {
		// Paler than the coins it lies on, dark in its throat and around it, and with bands of enamel.
		const Look dark = metal({0.3, 0.11, 0.04}, 0.4), enamel = gloss({0.03, 0.12, 0.62}, 0.1);
		const Transform bell = Transform::at({0, 0, -0.15});
		b.mat(OLD_GOLD);
		Points loop;
		// 320 degrees starting at 110, so the loop ends at 430, which is 70. The 40 degrees left
		// open at the top are where one end turns into the bell and the other into the mouth pipe.
		for (int i = 0; i <= 28; ++i) {
			const double a = radians(110 + 320.0 * i / 28);
			loop.emplace_back(0, -0.17 + 0.27 * std::sin(a), 0.27 * std::cos(a));
		}
		tube(b, loop, 0.062, 0.05, 12);
		// Starts from the very point where the loop begins, with the same radius of 0.062, and
		// ends inside the foot of the bell. The pipe below picks up the other end in the same way.
		tube(b, smooth({loop.front(), {0, 0.12, -0.11}, {0, 0.2, -0.15}}), 0.062, 0.055, 12);
		const Points pipe = smooth({loop.back(), {0, 0.15, 0.14}, {0, 0.21, 0.24}, {0, 0.26, 0.31}});
		tube(b, pipe, 0.046, 0.026, 10);
		Points coil;
		// A full circle: the last point falls on the first and closes the coil.
		for (int i = 0; i <= 24; ++i) coil.emplace_back(-0.08, -0.17 + 0.15 * std::cos(TAU * i / 24), -0.03 + 0.15 * std::sin(TAU * i / 24));
		tube(b, coil, 0.042, 0.042, 10);
		b.mat(BRASS);
		// Braces from the loop to the coil beside it. Both ends use the same angle, each about its
		// own centre.
		for (double a : {0.6, 2.8, 4.6})
			b.rod({0, -0.17 + 0.25 * std::sin(a), 0.25 * std::cos(a)}, {-0.07, -0.17 + 0.15 * std::sin(a), -0.03 + 0.15 * std::cos(a)}, 0.018, 8);
		// The bell, up to its rim and down again inside.
		Outline flare, throat;
		for (int i = 0; i <= 16; ++i) {
			// The power of 2.6 keeps the bell narrow for long and opens it late. From 0.055 at the
			// foot it has only reached about 0.097 halfway up, and is 0.31 at the rim.
			const double y = lerp(0.19, 0.485, i / 16.0), r = 0.055 + 0.255 * std::pow((y - 0.19) / 0.295, 2.6);
			flare.emplace_back(r, y);
			// Put in at the front, so the inner wall runs from the rim down, against the direction
			// of the outer one, and can face inwards. The narrowest four steps are left out; the
			// point added after the loop closes the bottom on the axis.
			if (i > 3) throat.insert(throat.begin(), {r - 0.012, y + 0.004});
		}
		throat.emplace_back(0, 0.265);
		b.mat(OLD_GOLD);
		b.revolve(flare, 32, bell, std::vector<double>(flare.size(), 1));
		std::vector<double> open;
		// The weights fall with depth: 1 at the rim, about 0.26 at the bottom, and never under
		// 0.25. This has to come after the last point is added, as revolve gets one weight for
		// each.
		for (const Vec2& point : throat) open.push_back(clamped((point.y - 0.2) / 0.25, 0.25, 1));
		b.mat(dark);
		b.revolve(throat, 32, bell, open);
		b.mat(OLD_GOLD);
		ring(b, 0.305, 0.018, {UPRIGHT, {0, 0.487, -0.15}}, 32);
		ring(b, 0.109, 0.014, {UPRIGHT, {0, 0.345, -0.15}}, 20);
		b.mat(enamel);
		// Each band covers one step of the loop, from a point to the next. Its radius shrinks
		// along with the tube and stays some 0.006 wider, 0.067 over 0.060 at the first band. The
		// numbers are indices into the 29 points of the loop, so they must be chosen again if that
		// count changes.
		for (int at : {4, 9, 14, 19, 24}) b.rod(loop[at], loop[at + 1], 0.069 - 0.0005 * at, 14);
		for (double z : {0.03, 0.13, 0.23}) {
			const Transform at = Transform::at({0.095, 0, z});
			b.mat(OLD_GOLD);
			disc(b, 0.043, -0.07, 0.1, 16, at);
			// Ties each valve to the plane of the loop at x = 0.
			b.rod({0.095, -0.03, z}, {0, -0.03, z}, 0.018, 8);
			b.mat(CHROME);
			disc(b, 0.049, 0.09, 0.118, 16, at);
			disc(b, 0.049, -0.09, -0.06, 16, at);
			disc(b, 0.014, 0.11, 0.18, 8, at);
			b.mat(gloss(CREAM, 0.1));
			disc(b, 0.036, 0.175, 0.203, 14, at);
		}
		b.mat(CHROME);
		// The profile climbs the outside to the lip at 0.078 and comes down again inside to 0.03,
		// which makes the cup hollow.
		turn(b, {{0, 0}, {0.024, 0}, {0.03, 0.03}, {0.055, 0.06}, {0.058, 0.078}, {0.045, 0.078}, {0.02, 0.03}, {0, 0.03}}, 16,
		     along({0, 0.5, 0.86}, {0, 0.255, 0.305}));
		// Draws loop, pipe, coil and bell once more, each about 0.01 thicker than before. These
		// radii are written out again, so they must follow a change to the ones above, or the
		// outline sinks into the brass.
		line_around(b, [&] {
			tube(b, loop, 0.072, 0.06, 10);
			tube(b, pipe, 0.055, 0.035, 8);
			tube(b, coil, 0.052, 0.052, 8);
			Outline wider = flare;
			for (Vec2& at : wider) at.x += 0.011;
			// Carries the outline around the rim ring, which reaches 0.305 + 0.018 = 0.323.
			wider.insert(wider.end(), {{0.333, 0.487}, {0.323, 0.51}});
			b.revolve(wider, 28, bell, std::vector<double>(wider.size(), 1));
		});
	}
};

class Anvil : public DeliveryThing {
public:
	Anvil()
		: DeliveryThing({.id = "anvil", .name = "Anvil", .blurb = "Free shipping. The ship has some questions.",
		                 .size = 1.7, .mass = 2.0, .friction = 0.6, .bounce = 0.05, .low = 0.35, .front = PI / 2}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.4, 0.12, 0.62}, {0, -0.275, 0}), box_part({0.24, 0.36, 0.42}, {0, -0.05, 0}),
		        box_part({0.36, 0.17, 0.6}, {0, 0.18, -0.09}), part_at(hull_frustum(0.135, 0, 0.02, 0.33, 10), ONTO_Z, {0, 0.13, 0.18})};
	}

	void build(B& b) const override {
		const Look steel = gloss({0.22, 0.23, 0.28}, 0.25), worn = gloss({0.3, 0.31, 0.36}, 0.2), face = gloss({0.5, 0.52, 0.57}, 0.14);
		b.mat(steel);
		cube(b, {-0.2, -0.335, -0.31}, {0.2, -0.23, 0.31}, 0.02);
		cube(b, {-0.15, -0.25, -0.23}, {0.15, -0.19, 0.23}, 0.02);
		Outline waist;
		// Up one side and down the other, so that the points go round the waist in order.
		for (int s : {-1, 1})
			for (int i = 0; i <= 10; ++i) {
				const double y = lerp(-0.22, 0.13, (s < 0 ? i : 10 - i) / 10.0);
				// Narrowest at y = -0.07, where half the width is 0.105. It spreads to about 0.17
				// at the foot and 0.21 under the block.
				waist.emplace_back(s * (0.105 + 1.6 * std::pow(std::abs(y + 0.07), 1.7)), y);
			}
		prism(b, waist, 0.11);
		cube(b, {-0.17, 0.09, -0.3}, {0.17, 0.25, 0.2}, 0.02);
		cube(b, {-0.15, 0.15, -0.4}, {0.15, 0.25, -0.25}, 0.02);
		// The horn is spun upright and laid along z. Its heights are lengths there: from 0.18 to
		// 0.18 + 0.335 = 0.515.
		turn(b, {{0, 0}, {0.135, 0}, {0.138, 0.05}, {0.125, 0.12}, {0.1, 0.19}, {0.065, 0.26}, {0.03, 0.315}, {0, 0.335}}, 24,
		     {ONTO_Z, {0, 0.125, 0.18}});
		b.mat(face);
		cube(b, {-0.158, 0.243, -0.385}, {0.158, 0.266, 0.19}, 0.008);
		b.mat(worn);
		cube(b, {-0.204, -0.245, -0.314}, {0.204, -0.222, 0.314}, 0.008);
		b.mat(vinyl(INK, 0.6));
		// The holes are not cut out. They are dark patches whose top at 0.269 lies 0.003 above the
		// polished face.
		cube(b, {-0.03, 0.25, -0.33}, {0.03, 0.269, -0.27}, 0.003);
		disc(b, 0.024, 0.25, 0.269, 14, Transform::at({0, 0, -0.19}));
		b.mat(gloss(CREAM, 0.3));  // its weight, which nobody asked for
		// The turn changes sign with the side, so both stars face outwards from the block.
		for (int s : {-1, 1}) MeshKit::extrude(b, star(5, 0.05, 0.022), 0.008, {turned(Vec3(0, 1, 0), s * PI / 2), {0.17 * s, 0.17, -0.05}});
	}
};

class CuckooClock : public DeliveryThing {
public:
	CuckooClock()
		: DeliveryThing({.id = "cuckoo_clock", .name = "Cuckoo Clock", .blurb = "Announces every hour, plus a few of its own.",
		                 .size = 2.0, .mass = 1.2, .friction = 0.4, .bounce = 0.12, .low = 0.3, .front = PI / 2}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.3, 0.4, 0.5}, {0, -0.02, 0}), box_part({0.36, 0.3, 0.6}, {0, 0.32, 0}), box_part({0.16, 0.14, 0.12}, {0.21, 0.26, 0}),
		        box_part({0.18, 0.33, 0.18}, {0.03, -0.36, 0})};
	}

	void build(B& b) const override {
		const Look wood = gloss({0.56, 0.3, 0.12}, 0.45), dark = gloss({0.33, 0.16, 0.07}, 0.5), tile = gloss({0.36, 0.17, 0.07}, 0.5),
				   leaf = gloss({0.4, 0.2, 0.08}, 0.5);
		b.mat(wood);
		prism(b, {{-0.21, -0.19}, {0.21, -0.19}, {0.21, 0.17}, {0, 0.38}, {-0.21, 0.17}}, 0.12);
		b.mat(dark);
		cube(b, {-0.15, -0.23, -0.25}, {0.15, -0.175, 0.25}, 0.012);
		roof(b, tile);
		door(b, dark);
		dial(b);
		b.mat(leaf);
		// The product s * up flips the tilt from one corner to the next, which keeps the four
		// leaves symmetrical both ways.
		for (int s : {-1, 1})
			for (int up : {-1, 1}) blob(b, {0.11, 0.0 + 0.075 * up, 0.205 * s}, {0.03, 0.075, 0.045}, 10, turned(Vec3(1, 0, 0), 0.5 * s * up));
		weight(b, {0.03, 0, 0});
	}

private:
	static void roof(B& b, const Look& tile) {
		// Two directions for the slope: `down` runs from the ridge to the eave, `up` stands square
		// on it and points away from the house. Both have length 1, so the numbers given to slab
		// are true distances.
		const Vec2 peak(0, 0.4), eave(0.2, 0.18), down = glm::normalize(eave - peak), up(-down.y, down.x);
		for (int s : {-1, 1}) {
			// from and to are measured down the slope, low and high off it, and half is the reach
			// along x. Multiplying by s at the end gives the other side of the roof.
			auto slab = [&](double from, double to, double low, double high, double half) {
				Outline outline;
				for (const Vec2& corner : {peak + down * float(from) + up * float(low), peak + down * float(to) + up * float(low),
				                           peak + down * float(to) + up * float(high), peak + down * float(from) + up * float(high)})
					outline.emplace_back(s * corner.x, corner.y);
				prism(b, outline, half);
			};
			b.mat(tile);
			slab(-0.02, 0.4, -0.005, 0.03, 0.175);
			// Rows start 0.095 apart and are 0.07 long, so a groove of 0.025 is left between them.
			// They rise to 0.044, above the plain roof at 0.03.
			for (int row = 0; row < 4; ++row) slab(0.03 + 0.095 * row, 0.1 + 0.095 * row, 0.02, 0.044, 0.178);
			b.mat(gloss(CREAM, 0.3));
			// A pale board below, slightly wider than tiles and roof (0.18 against 0.178 and
			// 0.175), so its edge shows from the front.
			slab(0.0, 0.405, -0.022, 0.005, 0.18);
		}
		b.mat(tile);
		b.rod({-0.18, 0.43, 0}, {0.18, 0.43, 0}, 0.025, 10);
		for (int s : {-1, 1}) blob(b, {0.18 * s, 0.43, 0}, Vec3(0.032), 10);
		b.mat(GOLD);
		blob(b, {0, 0.46, 0}, Vec3(0.032), 12);
	}

	static void door(B& b, const Look& leaf) {
		b.mat(vinyl(INK, 0.8));
		// The opening is a dark disc that stands 0.004 out of the wall at x = 0.12; the wall has
		// no hole.
		disc(b, 0.066, 0.115, 0.124, 18, {ONTO_X, {0, 0.245, 0}});
		b.mat(leaf);
		// Thin in z and long in x: the two leaves stand wide open on either side of the bird.
		for (int s : {-1, 1}) b.kit_box({0.12, 0.19, 0.066 * s - 0.008}, {0.18, 0.3, 0.066 * s + 0.008}, 0.004, 1);
		b.mat(gloss({1.0, 0.84, 0.1}, 0.3));
		blob(b, {0.17, 0.24, 0}, {0.075, 0.042, 0.04}, 14, turned(Vec3(0, 0, 1), 0.25));
		blob(b, {0.235, 0.282, 0}, Vec3(0.038), 14);
		b.mat(gloss({0.95, 0.5, 0.05}, 0.3));
		// The profile is open at its base, which is hidden in the head: the beak starts at x =
		// 0.265 and the head reaches 0.273.
		turn(b, {{0.018, 0}, {0, 0.05}}, 10, along({1, -0.05, 0}, {0.265, 0.28, 0}));
		for (int s : {-1, 1}) {
			b.mat(gloss({0.95, 0.5, 0.05}, 0.35));
			blob(b, {0.16, 0.245, 0.04 * s}, {0.05, 0.024, 0.012}, 10, turned(Vec3(0, 0, 1), 0.25));
			b.mat(gloss(WHITE, 0.1));
			blob(b, {0.25, 0.292, 0.026 * s}, Vec3(0.013), 8);
			b.mat(gloss(INK, 0.1));
			blob(b, {0.26, 0.294, 0.029 * s}, Vec3(0.008), 8);
		}
	}

	static void dial(B& b) {
		b.mat(GOLD);
		// From here on the layers step forwards so that none hides the next: gold to 0.135, cream
		// to 0.142, hands at 0.15 and the hub at 0.155.
		disc(b, 0.138, 0.1, 0.135, 32, {ONTO_X, {0, 0.02, 0}});
		b.mat(gloss(CREAM, 0.2));
		disc(b, 0.118, 0.13, 0.142, 32, {ONTO_X, {0, 0.02, 0}});
		b.mat(gloss(INK, 0.3));
		for (int hour = 0; hour < 12; ++hour) {
			// Hours 0, 3, 6 and 9 leave no remainder and get the larger mark. Angle 0 is at the
			// top, since the cosine goes to y.
			const double a = TAU * hour / 12, r = hour % 3 ? 0.008 : 0.014;
			blob(b, {0.142, 0.02 + 0.093 * std::cos(a), 0.093 * std::sin(a)}, {0.005, r, r}, 8);
		}
		tube(b, {{0.15, 0.02, 0}, {0.15, 0.1, 0.01}}, 0.011, 0.007, 8);
		tube(b, {{0.15, 0.02, 0}, {0.15, -0.01, 0.055}}, 0.013, 0.01, 8);
		b.mat(GOLD);
		blob(b, {0.155, 0.02, 0}, Vec3(0.016), 10);
	}

	// A pine cone on a chain.
	static void weight(B& b, const Vec3& at) {
		b.mat(GOLD);
		for (int i = 0; i < 5; ++i) blob(b, at + Vec3(0, -0.235 - 0.025 * i, 0), {0.014, 0.018, 0.014}, 6);
		b.mat(vinyl({0.46, 0.27, 0.1}, 0.75));
		Outline scales = {{0, -0.53}};
		for (int k = 0; k <= 7; ++k) {
			// The power of 1.3 moves the thickest part of the cone above its middle, to about t =
			// 0.59. The added 0.012 keeps both ends from shrinking to nothing.
			const double t = k / 7.0, r = 0.055 * std::sin(PI * std::pow(t, 1.3)) + 0.012, y = -0.53 + 0.17 * t;
			// Two points for each step, wide and then narrow, make a saw edge that reads as
			// scales. The outline goes straight to revolve, without the chamfers of turn().
			scales.emplace_back(1.15 * r, y + 0.002);
			scales.emplace_back(0.85 * r, y + 0.018);
		}
		scales.emplace_back(0, -0.335);
		b.revolve(scales, 14, Transform::at(at), std::vector<double>(scales.size(), 1));
	}

	inline static const Look GOLD = gloss({0.95, 0.7, 0.2}, 0.2);
};

class ParkingMeter : public DeliveryThing {
public:
	ParkingMeter()
		: DeliveryThing({.id = "parking_meter", .name = "Parking Meter", .blurb = "Time expired before it arrived.",
		                 .size = 2.0, .mass = 1.4, .friction = 0.4, .bounce = 0.1, .low = 0.3, .front = PI / 2}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.11, 0.4, 0.11}, {0, -0.3, 0}), hull_frustum(0.1, -0.5, 0.09, -0.46), hull_frustum(0.2, -0.14, 0.2, 0.23, 16),
		        hull_ellipsoid({0.18, 0.18, 0.18}, {0, 0.23, 0}, UPRIGHT, 12), box_part({0.06, 0.06, 0.06}, {0.2, -0.1, 0})};
	}

	void build(B& b) const override {
		b.mat(metal({0.34, 0.36, 0.4}, 0.35));
		turn(b, {{0, -0.5}, {0.1, -0.5}, {0.1, -0.47}, {0.06, -0.445}, {0.05, -0.43}, {0.05, -0.13}, {0, -0.13}}, 18);
		b.mat(gloss({0.5, 0.53, 0.57}, 0.2));
		turn(b, {{0, -0.16}, {0.1, -0.16}, {0.19, -0.1}, {0.19, 0.17}, {0.205, 0.185}, {0.205, 0.215}, {0, 0.215}}, 30);
		b.mat(CHROME);
		turn(b, {{0.17, 0.21}, {0.212, 0.21}, {0.212, 0.24}, {0.17, 0.24}}, 30);
		// Under the glass a red flag on white: time is up.
		auto shown = [](const Vec3& p) {
			// Height and sideways angle of the point in degrees, with 0 sideways at the front, +x.
			// The clamp keeps asin within its range for points above the dome, which the box
			// allows: at y = 0.43 the ratio is 1.14.
			const double up = degrees(std::asin(clamped((p.y - 0.23) / 0.175, -1, 1))), side = std::abs(degrees(std::atan2(p.z, p.x)));
			const Color white(0.97, 0.97, 0.95);
			// Plain glass outside the sign. What is left is 76 degrees wide, with a white border
			// in its outer part.
			if (up > 43 || side > 38) return Color(0.62, 0.8, 0.94);
			// Two bars, the upper one longer. At 31 degrees up, a point 10 degrees to the side is
			// white and one 30 degrees to the side is red.
			const bool bar = (std::abs(up - 31) < 3.5 && side < 24) || (std::abs(up - 18) < 3.5 && side < 18);
			return up > 39 || side > 33 || bar ? white : Color(0.88, 0.07, 0.07);
		};
		// smax keeps the part of the dome above y = 0.2. The cut lies below the top of the body at
		// 0.215 and is hidden there.
		solid(b,
		      {{[dome = sd_ellipsoid({0, 0.23, 0}, {0.185, 0.175, 0.185})](const Vec3& p) { return smax(dome(p), 0.2 - p.y, 0.004); },
		        gloss(shown, 0.04, 0.12)}},
		      {{-0.21, 0.17, -0.21}, {0.42, 0.26, 0.42}}, 0.018);
		b.mat(CHROME);
		blob(b, {0, 0.405, 0}, {0.024, 0.016, 0.024}, 10);
		cube(b, {0.17, -0.055, -0.07}, {0.202, 0.13, 0.07}, 0.012);
		b.mat(vinyl(INK, 0.5));
		cube(b, {0.19, -0.025, -0.013}, {0.206, 0.1, 0.013}, 0.003);
		b.mat(gloss({0.2, 0.21, 0.24}, 0.3));
		// Another profile with an open base, set at x = 0.175, inside the body of radius 0.19.
		turn(b, {{0.03, 0}, {0.034, 0.03}, {0.022, 0.045}, {0, 0.045}}, 16, {ONTO_X, {0.175, -0.09, 0}});
		b.mat(CHROME);
		disc(b, 0.016, 0.04, 0.055, 12, {ONTO_X, {0.175, -0.09, 0}});
	}
};

class BarberPole : public DeliveryThing {
public:
	BarberPole()
		: DeliveryThing({.id = "barber_pole", .name = "Barber Pole", .blurb = "Turns forever. Still on the waiting list.",
		                 .size = 1.9, .mass = 1.1, .friction = 0.4, .bounce = 0.12, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {hull_frustum(0.215, -0.5, 0.2, -0.38, 16), hull_frustum(0.165, -0.38, 0.165, 0.34, 16), hull_frustum(0.21, 0.33, 0.1, 0.445, 16),
		        ball_part(0.045, {0, 0.455, 0})};
	}

	void build(B& b) const override {
		auto stripes = [](const Vec3& p) {
			// The stripe climbs once around the pole in a height of 0.4. At the back atan2 jumps
			// by a full turn, which is exactly 1 here, and floor_mod takes it away, so the stripes
			// show no seam.
			const double phase = floor_mod(std::atan2(p.z, p.x) / TAU - p.y / 0.4, 1.0);
			return phase < 1 / 3.0 ? Color(0.88, 0.06, 0.1) : phase < 2 / 3.0 ? Color(0.98, 0.98, 0.96) : Color(0.1, 0.24, 0.78);
		};
		// The pole is longer than what is seen of it: its ends at -0.36 and 0.36 are inside the
		// two chrome caps.
		solid(b, {{sd_cyl({0, 0, 0}, 0.165, 0.36), gloss(stripes, 0.06)}}, {{-0.2, -0.4, -0.2}, {0.4, 0.8, 0.4}}, 0.025);
		b.mat(CHROME);
		turn(b, {{0, -0.5}, {0.2, -0.5}, {0.215, -0.48}, {0.215, -0.43}, {0.19, -0.41}, {0.19, -0.36}, {0.175, -0.34}, {0.15, -0.34}}, 30);
		turn(b, {{0.15, 0.335}, {0.185, 0.335}, {0.19, 0.37}, {0.215, 0.385}, {0.215, 0.41}, {0.18, 0.43}, {0.1, 0.455}, {0, 0.465}}, 30);
		ring(b, 0.175, 0.014, Transform::at({0, -0.335, 0}), 30);
		ring(b, 0.175, 0.014, Transform::at({0, 0.33, 0}), 30);
		blob(b, {0, 0.48, 0}, Vec3(0.05), 16);
		b.mat(metal({0.55, 0.57, 0.62}, 0.25));
		// Shifted by an eighth of a turn, so the bolts sit on the diagonals.
		for (int i = 0; i < 4; ++i) blob(b, {0.213 * std::cos(TAU * i / 4 + PI / 4), -0.455, 0.213 * std::sin(TAU * i / 4 + PI / 4)}, Vec3(0.018), 8);
	}
};

class WeddingCake : public DeliveryThing {
public:
	WeddingCake()
		: DeliveryThing({.id = "wedding_cake", .name = "Wedding Cake", .blurb = "The wedding was last week. The couple on top have their doubts too.",
		                 .size = 2.1, .mass = 1.0, .friction = 0.7, .bounce = 0.08, .low = 0.3, .front = PI / 2}) {}

	std::vector<Part> parts() const override {
		return {hull_frustum(0.42, -0.5, 0.4, -0.47, 20), hull_frustum(0.35, -0.47, 0.35, -0.21, 20),
		        hull_frustum(0.26, -0.22, 0.26, 0, 20, {0, 0, 0.01}), hull_frustum(0.17, 0, 0.17, 0.19, 18),
		        box_part({0.13, 0.17, 0.13}, {0, 0.275, 0})};
	}

	void build(B& b) const override {
		b.mat(gloss({0.72, 0.78, 0.9}, 0.1));
		turn(b, {{0, -0.5}, {0.4, -0.5}, {0.42, -0.485}, {0.42, -0.47}, {0, -0.47}}, 36);
		// Each frame starts where the tier below ends: -0.47 + 0.25 = -0.22, and -0.22 + 0.22 = 0.
		// The upper two are tipped by 0.04 and -0.05 radians in opposite directions. These heights
		// are written by hand and have to follow a change of the tiers.
		const Transform tiers[] = {
			Transform::at({0, -0.47, 0}), {turned(Vec3(1, 0, 0), 0.04), {0, -0.22, 0.01}}, {turned(Vec3(1, 0, 0), -0.05), {0, 0, -0.005}}};
		tier(b, 0.34, 0.25, tiers[0]);
		tier(b, 0.25, 0.22, tiers[1]);
		tier(b, 0.16, 0.19, tiers[2]);
		garland(b, 0.344, 0.215, tiers[0], 9);
		garland(b, 0.164, 0.165, tiers[2], 4);
		b.mat(PINK);
		turn(b, {{0.25, 0.08}, {0.256, 0.08}, {0.256, 0.135}, {0.25, 0.135}}, 36, tiers[1]);
		// The offset of 0.2 is the one garland() uses, and there are nine of both, so on this tier
		// a rose sits above each point where the ribbon is tied.
		for (int i = 0; i < 9; ++i) rose(b, tiers[0], 0.3, 0.26, 0.036, TAU * i / 9 + 0.2);
		for (int i = 0; i < 7; ++i) rose(b, tiers[1], 0.21, 0.23, 0.03, TAU * i / 7 + 0.5);
		for (int i = 0; i < 4; ++i) rose(b, tiers[2], 0.12, 0.2, 0.024, TAU * i / 4 + 0.8);
		couple(b);
	}

private:
	static constexpr Look ICING{{0.99, 0.98, 0.96}, 0, 0.2, B::GLOSS}, PINK{{0.96, 0.52, 0.68}, 0, 0.25, B::GLOSS};

	// With pearls at its foot.
	static void tier(B& b, double r, double h, const Transform& frame) {
		b.mat(ICING);
		turn(b, {{0, 0}, {r, 0}, {r, h - 0.025}, {r - 0.008, h - 0.008}, {r - 0.03, h}, {0, h}}, 36, frame);
		// Rounded down, so the pearls are never closer than planned. For r = 0.34 it gives 56,
		// about 0.0386 apart, and pearls 0.035 wide do not run into each other.
		const int pearls = int(TAU * r / 0.038);
		for (int i = 0; i < pearls; ++i)
			blob(b, frame * Vec3((r + 0.004) * std::cos(TAU * i / pearls), 0.017, (r + 0.004) * std::sin(TAU * i / pearls)), Vec3(0.0175), 6);
	}

	// A ribbon that hangs in bows.
	static void garland(B& b, double r, double high, const Transform& frame, int bows) {
		b.mat(PINK);
		Points ribbon;
		for (int i = 0; i <= 6 * bows; ++i) {
			// The sag is 0 at each tie and 1 halfway between, with six steps to a bow. The root
			// makes the ribbon drop steeply from the ties and round out below, by 0.07 at the
			// lowest. The last point meets the first and closes the ring.
			const double a = TAU * i / (6 * bows) + 0.2, sag = std::abs(std::sin(bows * (a - 0.2) / 2));
			ribbon.push_back(frame * Vec3(r * std::cos(a), high - 0.07 * std::sqrt(sag), r * std::sin(a)));
		}
		tube(b, ribbon, 0.012, 0.012, 5);
	}

	// Five petals about a bud, on two leaves.
	static void rose(B& b, const Transform& frame, double at_r, double y, double r, double a) {
		// Places the rose in the frame of its tier, so it leans along with the cake, and turns it
		// so that its own x axis points outwards.
		const Transform at = frame * Transform{turned(Vec3(0, 1, 0), -a), {at_r * std::cos(a), y, at_r * std::sin(a)}};
		// Outlines are drawn standing up; this lays them flat, with their thickness upwards.
		const Basis lying = turned(Vec3(1, 0, 0), -PI / 2);
		b.mat(gloss({0.3, 0.62, 0.3}, 0.4));
		const Outline leaf = {{0, 0}, {0.9 * r, -0.5 * r}, {2.2 * r, 0}, {0.9 * r, 0.5 * r}};
		for (int s : {-1, 1}) MeshKit::extrude(b, leaf, 0.1 * r, at * Transform{turned(Vec3(0, 1, 0), 1.2 * s) * lying, {0, -0.2 * r, 0}});
		Outline petals;
		for (int i = 0; i < 20; ++i) {
			// Twenty points make five petals of four points each. Every fourth one is drawn in to
			// 0.85 and forms the notch between two petals.
			const double reach = r * (i % 4 == 2 ? 0.85 : 1.2);
			petals.emplace_back(std::cos(TAU * i / 20) * reach, std::sin(TAU * i / 20) * reach);
		}
		b.mat(gloss({0.88, 0.32, 0.5}, 0.25));
		MeshKit::extrude(b, petals, 0.25 * r, at * Transform{lying, {0, 0.1 * r, 0}});
		b.mat(PINK);
		// Bud and heart are stacked above the petals, at 0.2 and 0.65 of r, and each is smaller
		// than what lies under it.
		blob(b, at * Vec3(0, 0.2 * r, 0), {0.8 * r, 0.6 * r, 0.8 * r}, 8);
		b.mat(gloss({0.78, 0.22, 0.4}, 0.25));
		blob(b, at * Vec3(0, 0.65 * r, 0), Vec3(0.42 * r), 6);
	}

	static void couple(B& b) {
		const Look skin = vinyl({0.95, 0.74, 0.6}, 0.4), black = gloss({0.05, 0.05, 0.09}, 0.2);
		// Their feet are at the top of the upper tier, 0 + 0.19. They are placed upright and do
		// not use its tilted frame.
		const Vec3 bride(0, 0.19, 0.045), groom(0, 0.19, -0.045);
		b.mat(gloss({0.99, 0.99, 1.0}, 0.2));
		turn(b, {{0, 0}, {0.055, 0}, {0.045, 0.03}, {0.018, 0.085}, {0.024, 0.11}, {0, 0.125}}, 16, Transform::at(bride));
		blob(b, bride + Vec3(-0.014, 0.12, 0), {0.026, 0.05, 0.034}, 12);
		b.mat(black);
		turn(b, {{0, 0}, {0.028, 0}, {0.026, 0.06}, {0.032, 0.1}, {0.02, 0.118}, {0, 0.12}}, 14, Transform::at(groom));
		// The brim at 0.162 cuts through the head, whose top is at 0.142 + 0.027 = 0.169, so the
		// hat sits on it instead of above it.
		turn(b, {{0, 0.162}, {0.04, 0.162}, {0.04, 0.17}, {0.026, 0.17}, {0.028, 0.21}, {0, 0.21}}, 16, Transform::at(groom));
		b.mat(gloss(WHITE, 0.3));
		blob(b, groom + Vec3(0.024, 0.095, 0), {0.008, 0.02, 0.01}, 8);
		for (const Vec3& at : {bride, groom}) {
			b.mat(skin);
			blob(b, at + Vec3(0, 0.142, 0), Vec3(0.027), 12);
		}
		b.mat(gloss({0.4, 0.18, 0.06}, 0.4));
		// As large as the head but moved back and up, so hair covers the crown and the face stays
		// free in front.
		blob(b, bride + Vec3(-0.006, 0.152, 0), Vec3(0.027), 12);
		b.mat(gloss({1.0, 0.45, 0.6}, 0.3));
		blob(b, bride + Vec3(0.032, 0.08, 0), Vec3(0.019), 8);
	}
};

class Wheelbarrow : public DeliveryThing {
public:
	Wheelbarrow()
		: DeliveryThing({.id = "wheelbarrow", .name = "Wheelbarrow", .blurb = "The flat was on the fourth floor. It is also a flat.",
		                 .size = 2.3, .mass = 1.4, .friction = 0.35, .bounce = 0.1, .low = 0.3, .front = PI / 2}) {}

	std::vector<Part> parts() const override {
		// The tray is a solid block here, while build() leaves it open at the top.
		return {hull({{-0.245, 0.265, -0.275},
		              {0.245, 0.265, -0.275},
		              {0.165, 0.265, 0.285},
		              {-0.165, 0.265, 0.285},
		              {-0.155, 0.055, -0.205},
		              {0.155, 0.055, -0.205},
		              {0.095, 0.055, 0.205},
		              {-0.095, 0.055, 0.205}}),
		        box_part({0.44, 0.1, 0.34}, {0, 0.065, -0.33}),
		        box_part({0.44, 0.3, 0.07}, {0, -0.13, -0.36}),
		        box_part({0.44, 0.12, 0.1}, {0, 0.08, -0.48}),
		        part_at(hull_frustum(0.165, -0.05, 0.165, 0.05, 16), ONTO_X, {0, -0.12, 0.32}),
		        box_part({0.22, 0.17, 0.2}, {0, -0.01, 0.23})};
	}

	void build(B& b) const override {
		const Vec3 wheel(0, -0.12, 0.32);
		const Look steel = gloss({0.22, 0.23, 0.26}, 0.3), wood = vinyl({0.74, 0.52, 0.28}, 0.6);
		tray(b);
		for (int s : {-1, 1}) {
			b.mat(wood);
			// Each handle is two tubes that share a point, the second one thicker for the grip.
			tube(b, {{0.07 * s, -0.03, 0.24}, {0.19 * s, 0.07, -0.4}}, 0.026, 0.026, 10);
			tube(b, {{0.19 * s, 0.07, -0.4}, {0.21 * s, 0.085, -0.51}}, 0.035, 0.035, 10);
			b.mat(steel);
			tube(b, {{0.15 * s, 0.06, -0.2}, {0.17 * s, -0.24, -0.36}, {0.17 * s, -0.26, -0.42}}, 0.02, 0.02, 8);
			tube(b, {{0.075 * s, -0.02, 0.2}, {0.075 * s, -0.12, 0.32}}, 0.02, 0.02, 8);
		}
		b.rod({-0.17, -0.16, -0.315}, {0.17, -0.16, -0.315}, 0.015, 8);
		b.mat(CHROME);
		b.rod({-0.095, -0.12, 0.32}, {0.095, -0.12, 0.32}, 0.018, 8);
		b.mat(vinyl({0.05, 0.05, 0.06}, 0.7));
		// The tyre reaches 0.115 + 0.05 = 0.165, so its lowest point is -0.285. The legs end at
		// -0.28, so the barrow stands nearly level.
		ring(b, 0.115, 0.05, {ONTO_X, wheel}, 28, 10);
		b.mat(metal({0.42, 0.44, 0.48}, 0.3));
		// Wider than the hole of the tyre, which has a radius of 0.065, so no gap shows between
		// them.
		disc(b, 0.082, -0.03, 0.03, 20, {ONTO_X, wheel});
		b.mat(CHROME);
		disc(b, 0.035, -0.045, 0.045, 12, {ONTO_X, wheel});
	}

private:
	// Empty, and older than its wheel.
	static void tray(B& b) {
		// Both lists go round in the same order, and the walls join corners with the same index.
		// All heights are above 0 and no x or z is 0, which the moves by sign further down depend
		// on.
		const Vec3 top[] = {{-0.24, 0.255, -0.27}, {0.24, 0.255, -0.27}, {0.16, 0.255, 0.28}, {-0.16, 0.255, 0.28}};
		const Vec3 low[] = {{-0.15, 0.055, -0.2}, {0.15, 0.055, -0.2}, {0.09, 0.055, 0.2}, {-0.09, 0.055, 0.2}};
		const Vec3 middle(0, 0.16, 0);
		auto quad = [&](const std::array<Vec3, 4>& corners, bool inward) {
			// Expects the corners in order around the quad. The normal is compared with the
			// direction from the middle of the tray and flipped when it points the wrong way. Each
			// quad adds four vertices of its own, so the edges of the tray stay hard.
			Vec3 normal = normalized(glm::cross(corners[1] - corners[0], corners[2] - corners[0]));
			if ((glm::dot(normal, corners[0] - middle) < 0) != inward) normal = -normal;
			std::array<uint32_t, 4> at;
			for (int i = 0; i < 4; ++i) at[i] = b.v(corners[i], normal);
			b.face(at[0], at[1], at[2]);
			b.face(at[0], at[2], at[3]);
		};
		auto box = [&](bool inward) {
			// Moves a corner 0.02 towards the middle in x and z, and up by `up`. The low corner
			// (-0.15, 0.055, -0.2) becomes (-0.13, 0.075, -0.18) for the inner floor, which gives
			// the tin its thickness.
			auto in = [&](const Vec3& p, double up) { return inward ? p - glm::sign(p) * Vec3(0.02, -up, 0.02) : p; };
			std::array<Vec3, 4> rim, floor;
			for (int k = 0; k < 4; ++k) rim[k] = in(top[k], 0), floor[k] = in(low[k], 0.02);
			for (int k = 0; k < 4; ++k) quad({rim[k], rim[(k + 1) % 4], floor[(k + 1) % 4], floor[k]}, inward);
			quad(floor, inward);
		};
		b.mat(metal({0.62, 0.14, 0.08}, 0.45, 0.45));
		box(false);
		b.mat(metal({0.5, 0.15, 0.09}, 0.55, 0.3));
		// This value stays on b for what is built next, so it has to go back to 1 once the inside
		// is done.
		b.cav = 0.55;
		box(true);
		b.cav = 1;
		b.mat(metal({0.72, 0.2, 0.11}, 0.4, 0.5));
		Points rim;  // along the middle of the walls
		// Moved in by 0.01, half the thickness of the wall. The tube of radius 0.02 then covers
		// the open gap between the outer and the inner box. Corner 0 comes twice to close the rim.
		for (int k : {0, 1, 2, 3, 0}) rim.push_back(top[k] - glm::sign(top[k]) * Vec3(0.01, 0, 0.01));
		tube(b, rim, 0.02, 0.02, 8);
	}
};

class DiscoBall : public DeliveryThing {
public:
	DiscoBall()
		: DeliveryThing({.id = "disco_ball", .name = "Disco Ball", .blurb = "Addressed to 1977. Return to sender.",
		                 .size = 1.5, .mass = 1.2, .friction = 0.15, .bounce = 0.2, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {ball_part(0.4), box_part({0.1, 0.14, 0.1}, {0, 0.43, 0})}; }

	void build(B& b) const override {
		b.mat(gloss({0.05, 0.05, 0.1}, 0.4));
		// A dark core 0.014 below the mirrors, which shows as the grout between them.
		blob(b, {0, 0, 0}, Vec3(R - 0.014), 24);
		mirrors(b);
		b.mat(CHROME);
		turn(b, {{0, 0.37}, {0.085, 0.37}, {0.085, 0.425}, {0.06, 0.44}, {0, 0.44}}, 18);
		ring(b, 0.035, 0.013, {ONTO_X, {0, 0.465, 0}}, 18);
	}

private:
	static constexpr double R = 0.4;

	// Row by row from the bottom, each shifted by half a tile, all a little askew.
	static void mirrors(B& b) {
		constexpr int ROWS = 16;
		constexpr double STEP = PI / ROWS, SHARE = 0.43;
		// A fixed seed gives the ball the same tiles on each build. The numbers are drawn in turn
		// for colour, light and tilt, so one more draw, or another order, changes the tiles that
		// follow.
		Random random(11);
		for (int i = 0; i < ROWS; ++i) {
			const double up = -PI / 2 + STEP * (i + 0.5);
			// As many tiles as fit at the width of a step: 32 times the cosine, so 32 in the rows
			// next to the equator. The row at a pole would get 3 and is raised to 4. The 4L
			// matches the long from lround, as std::max wants both of one type.
			const int count = std::max(4L, std::lround(TAU * std::cos(up) / STEP));
			for (int k = 0; k < count; ++k) {
				// Odd rows are shifted by half a tile, like bricks in a wall.
				const double round = TAU / count * (k + 0.5 * (i % 2)), pick = random.real(), light = random.real(-0.1, 0.2);
				// The limits add up: 12 percent blue, 12 pink, 8 gold, 13 grey, and the rest
				// silver.
				const Color color = pick < 0.12   ? Color(0.4, 0.62, 1.0)
				                    : pick < 0.24 ? Color(1.0, 0.48, 0.78)
				                    : pick < 0.32 ? Color(1.0, 0.82, 0.38)
				                    : pick < 0.45 ? Color(0.5, 0.52, 0.6)
				                                  : Color(0.8, 0.84, 0.9);
				// light may be below 0, which moves the colour away from white and darkens it a
				// little. The three tinted kinds, with pick under 0.32, also get 0.2 in place of
				// 0.04.
				b.mat(gloss(lerp(color, WHITE, light), 0.05, pick < 0.32 ? 0.2 : 0.04));
				auto at = [](double up, double round) { return Vec3(std::cos(up) * std::cos(round), std::sin(up), std::cos(up) * std::sin(round)); };
				// Only the normal is tilted. The corners stay on the sphere, so the tiles catch
				// the light differently without standing out or overlapping.
				Vec3 askew = at(up, round);
				for (int axis = 0; axis < 3; ++axis) askew[axis] += random.real(-0.1, 0.1);
				std::vector<uint32_t> corners;
				// Each tile takes up 2 * 0.43 = 0.86 of its cell in both directions, which leaves
				// the rest as a groove. All four corners get the same normal, so the tile looks
				// flat.
				for (auto [u, v] : {std::pair(-1, -1), {1, -1}, {1, 1}, {-1, 1}})
					corners.push_back(b.v(at(up + u * SHARE * STEP, round + v * SHARE * TAU / count) * R, askew));
				b.face(corners[0], corners[1], corners[2]);
				b.face(corners[0], corners[2], corners[3]);
			}
		}
	}
};

}  // namespace

// As in toy_box.cpp, this is the only name here that other code can reach, and a class counts only
// once it is listed.
ThingList wrong_delivery_set() {
	return set_of<FireHydrant, TrafficLight, Tuba, Anvil, CuckooClock, ParkingMeter, BarberPole, WeddingCake, Wheelbarrow, DiscoBall>(
		"wrong_delivery");
}
