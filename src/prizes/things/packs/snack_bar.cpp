/*
 * Models ten snacks, each a class that gives ThingDef a record of its texts and physical numbers
 * and then describes its shape twice. parts() returns a few coarse convex bodies, while build()
 * fills the mesh builder with the surface that is seen. Both work in the same small space, roughly
 * one unit across, so a change to one has to be carried over to the other by hand. Most shapes are
 * distance functions, negative inside, gathered as pieces and meshed together by solid(); thin
 * details follow as blobs and tubes, painted with the look last set by mat(). The classes are
 * local, and leave only through the set function at the end.
 */
#include "engine/base/random.h"
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

// All that the snack bar sells, and what it found under the counter.

namespace {

using namespace SkinKit;
using namespace MeshKit;

// A quarter turn back about z takes +y to +x.
const Basis ONTO_X = turned(Vec3(0, 0, 1), -PI / 2);  // what stands lies along x

class HotDog : public ThingDef {
public:
	HotDog()
		: ThingDef({.id = "hot_dog", .name = "Mega Hot Dog", .blurb = "Contains at least one of the things on the sign.",
		            .size = 2.7, .mass = 1.7, .friction = 0.25, .bounce = 0.1, .low = 0.2, .oversized = true}) {}

	std::vector<Part> parts() const override { return {rod_hull(0, 0.28, 0.56, {0, 0.02, 0})}; }

	void build(B& b) const override {
		Points zigzag;
		// Nine points from x -0.4 to 0.4 that swing between z 0.055 and -0.055. The line lies at y
		// 0.235 with radius 0.03, so it reaches down to 0.205 and dips into the sausage, whose top
		// is at 0.215 in the middle.
		for (int i = 0; i < 9; ++i) zigzag.emplace_back(-0.4 + 0.1 * i, 0.235, i % 2 ? -0.055 : 0.055);
		// Colour goes by the distance from a line along the bun at y 0.05: pale within 0.12 of it,
		// fully baked from 0.24. So the faces toward the sausage stay light and the outside is
		// brown, with one function for all the bread.
		auto bread = [](const Vec3& p) {
			return lerp(Color(0.96, 0.8, 0.5), Color(0.8, 0.45, 0.13), smoothstep(0.12, 0.24, std::hypot(p.y - 0.05, p.z)));
		};
		// The box at the end is a low corner and a size, not two corners: x runs from -0.6 to -0.6
		// + 1.2 = 0.6. It has to hold the whole surface, so a piece that grows may need a larger
		// box too.
		solid(b,
		      {{sd_ellipsoid({0, -0.06, 0}, {0.48, 0.18, 0.2}), vinyl(bread, 0.55)},
		       {mirrored(sd_ellipsoid({0, 0.01, 0.17}, {0.49, 0.15, 0.095}), 2), vinyl(bread, 0.55), 0.05},
		       {sd_chain(smooth({{-0.46, 0.13, 0}, {0, 0.1, 0}, {0.46, 0.13, 0}}), 0.115), gloss({0.75, 0.16, 0.1}, 0.15), 0.004},
		       {sd_chain(zigzag, 0.03), gloss({1.0, 0.8, 0.05}, 0.15), 0.004}},
		      {{-0.6, -0.27, -0.28}, {1.2, 0.58, 0.56}}, 0.02);
	}
};

class Pretzel : public ThingDef {
public:
	Pretzel()
		: ThingDef({.id = "pretzel", .name = "Soft Pretzel", .blurb = "Tied by someone who was called away. Soft, once.",
		            .size = 1.8, .mass = 0.8, .friction = 0.35, .bounce = 0.1}) {}

	std::vector<Part> parts() const override { return {disc_hull(0.49, 0.12, {0, 0, -0.01})}; }

	void build(B& b) const override {
		// Both ends cross in the middle and rest on the belly.
		const Points half = {{0, 0.035, 0.02}, {-0.13, 0, -0.15}, {-0.27, 0, -0.36}, {-0.4, 0, -0.26},
		                     {-0.42, 0, 0.02}, {-0.27, 0, 0.3},   {0, -0.015, 0.4}};
		// One rope runs from the right end over the crossing, around the left loop to the belly at
		// z 0.4, and then back through the mirrored points to the left end.
		Points rope = {{0.21, 0.055, 0.34}, {0.12, 0.05, 0.17}};
		rope.insert(rope.end(), half.begin(), half.end());
		// Walks back from the last point but one, since the last lies on the mirror line and would
		// come twice. With seven points i goes from 5 to 0; the test comes before the decrement,
		// so the unsigned index is still valid in the body. Only at i 0, the crossing, is y
		// negated too: one strand passes at 0.035 and the other at -0.035.
		for (size_t i = half.size() - 1; i-- > 0;) rope.push_back(half[i] * Vec3(-1, i ? 1 : -1, 1));
		rope.insert(rope.end(), {{-0.12, 0.03, 0.17}, {-0.21, 0.055, 0.34}});
		// Salt lies only above y 0.01, so the underside stays plain.
		auto crust = [](const Vec3& p) { return p.y > 0.01 && hash3(p, 34) > 0.86 ? Color(0.99, 0.97, 0.92) : Color(0.6, 0.27, 0.06); };
		solid(b, {{sd_chain(smooth(rope), 0.068), gloss(crust, 0.25)}}, {{-0.52, -0.14, -0.52}, {1.04, 0.28, 1.04}}, 0.022);
	}
};

class Donut : public ThingDef {
public:
	Donut()
		: ThingDef({.id = "donut", .name = "Sprinkle Donut", .blurb = "The hole is the healthy part. It was sold separately.",
		            .size = 1.7, .mass = 0.85, .friction = 0.4, .bounce = 0.1}) {}

	// A single convex hull would close the hole, so eight boxes stand in a ring. Each reaches from
	// 0.15 to 0.45 away from the middle, as the dough does. An octagon around radius 0.45 has
	// sides of about 0.373, so boxes 0.37 wide nearly meet at the outer edge and overlap further
	// in.
	std::vector<Part> parts() const override {
		std::vector<Part> ring;
		for (int k = 0; k < 8; ++k) {
			double a = TAU * k / 8;
			ring.push_back(box_part({0.37, 0.34, 0.3}, Vec3(std::sin(a), 0, std::cos(a)) * 0.3, turned(Vec3(0, 1, 0), a)));
		}
		return ring;
	}

	void build(B& b) const override {
		// Positive where there is glaze. Its lower edge waves eight times around, between y -0.015
		// and 0.055. The count must be whole, or the edge would jump where atan2 wraps. Both the
		// shape and the paint ask this function, so the step in the surface and the change of
		// colour stay together.
		auto glazed = [](const Vec3& p) { return p.y - 0.02 - 0.035 * std::sin(8 * std::atan2(p.z, p.x)); };
		auto ring = [=, dough = sd_torus({0, 0, 0}, 0.3, 0.15)](const Vec3& p) { return dough(p) - 0.014 * smoothstep(-0.01, 0.02, glazed(p)); };
		auto painted = [=](const Vec3& p) { return glazed(p) > 0 ? Color(1.0, 0.36, 0.6) : Color(0.87, 0.58, 0.25); };
		solid(b, {{ring, gloss(painted, 0.15)}}, {{-0.48, -0.17, -0.48}, {0.96, 0.34, 0.96}}, 0.024);
		const Color sprinkles[] = {{1.0, 0.93, 0.2}, {0.2, 0.75, 0.98}, {0.98, 0.98, 0.98}, {0.35, 0.85, 0.35}, {0.6, 0.3, 0.95}};
		// The fixed seed gives the same sprinkles at each build; another draw put in before or
		// between these would move the ones after it.
		Random random(5);
		for (int i = 0; i < 40; ++i) {
			// Steps of 2.4 radians, close to the golden angle, keep neighbours in the count far
			// apart on the ring. The second number leans up to one radian to either side of the
			// top of the dough.
			double around = 2.4 * i, out = random.real(-1.0, 1.0), turn = random.real(0, PI);
			Vec3 up(std::cos(around) * std::sin(out), std::cos(out), std::sin(around) * std::sin(out));
			// The dough has radius 0.15 and the glaze adds 0.014, so at 0.166 the middle of a
			// sprinkle lies just above the glaze and its lower half sinks in.
			Vec3 at = Vec3(std::cos(around), 0, std::sin(around)) * 0.3 + up * 0.166;
			// The cross product lays the sprinkle flat on the surface. It can't vanish: up.y is at
			// least cos(1), about 0.54, while the other vector is nearly level.
			Vec3 along = normalized(glm::cross(up, Vec3(std::cos(turn), 0.1, std::sin(turn))));
			b.mat(gloss(sprinkles[i % 5], 0.25));
			blob(b, at, {0.014, 0.036, 0.014}, 8, Basis(glm::cross(along, up), along, up));
		}
	}
};

class PizzaSlice : public ThingDef {
public:
	PizzaSlice()
		: ThingDef({.id = "pizza_slice", .name = "Pizza Slice", .blurb = "Somebody's last slice. They are still looking at you.",
		            .size = 2.7, .mass = 1.5, .friction = 0.4, .bounce = 0.06, .oversized = true}) {}

	std::vector<Part> parts() const override {
		// A three-cornered slab, a little wider than the drawn slice, and drawn out to x 0.59 to
		// take in most of the crust.
		Points points;
		for (double y : {-0.1, 0.1})
			for (auto [x, z] : {std::pair(-0.57, 0.0), {0.59, 0.49}, {0.59, -0.49}}) points.emplace_back(x, y, z);
		return {hull(points)};
	}

	void build(B& b) const override {
		const Outline slice = {{-0.54, 0}, {0.5, 0.42}, {0.5, -0.42}};
		// The cheese ends before the slice does, and leaves a border of sauce.
		auto cheese = [=](const Vec3& p) {
			if (p.y < 0) return Color(0.9, 0.65, 0.3);
			// The distance is negative inside the outline, so sauce shows where the edge is nearer
			// than 0.021 to 0.049, depending on the wave.
			return sd_poly(p.x, p.z, slice) > -0.035 + 0.014 * std::sin(31 * p.x) ? Color(0.78, 0.2, 0.04) : Color(1.0, 0.76, 0.2);
		};
		auto crust = [](const Vec3& p) {
			return lerp(Color(0.86, 0.58, 0.24), Color(0.5, 0.22, 0.06), smoothstep(0.4, 0.9, std::sin(15 * p.z) * std::sin(9 * p.z + 40 * p.y)));
		};
		Pieces pieces = {{sd_plate(slice, 0, 0.045, 0.02), gloss(cheese, 0.3)},
		                 {sd_chain(smooth({{0.46, 0.015, -0.41}, {0.53, 0.015, 0}, {0.46, 0.015, 0.41}}), 0.072), vinyl(crust, 0.6)}};
		// Each disc spans y 0.026 to 0.074 and the slice ends at 0.045, so the topping is sunk in
		// and leaves no gap below.
		for (auto [x, z] : {std::pair(0.28, 0.0), {0.05, 0.1}, {0.2, 0.22}, {0.18, -0.2}, {-0.2, -0.02}, {0.38, -0.15}})
			pieces.push_back({sd_cyl({x, 0.05, z}, 0.085, 0.024, 0.015), gloss({0.78, 0.1, 0.07}, 0.25), 0.006});
		solid(b, pieces, {{-0.6, -0.1, -0.5}, {1.24, 0.22, 1.0}}, 0.022, 0.012);
	}
};

class PopcornBucket : public ThingDef {
public:
	PopcornBucket()
		: ThingDef({.id = "popcorn_bucket", .name = "Popcorn Bucket", .blurb = "Refillable for life. It does not say whose.",
		            .size = 2.6, .mass = 1.5, .friction = 0.35, .bounce = 0.12, .low = 0.25, .oversized = true}) {}

	std::vector<Part> parts() const override {
		Points points;
		// Four rings of twelve points: the foot, the rim as the widest at y 0.28, and two narrower
		// ones that take in the heap of popcorn up to 0.64.
		for (int i = 0; i < 12; ++i) {
			double a = TAU * (i + 0.5) / 12;
			for (auto [r, y] : {std::pair(0.26, -0.42), {0.38, 0.28}, {0.3, 0.52}, {0.3, 0.64}})
				points.emplace_back(r * std::cos(a), y, r * std::sin(a));
		}
		return {hull(points)};
	}

	void build(B& b) const override {
		auto stripes = [](const Vec3& p) {
			// The angle becomes a stripe number from -12 to 12, even ones red and odd ones white.
			// Half of the numbers are negative, hence floor_mod: stripe -1 gives 1 and is white,
			// where std::fmod would give -1 and paint it red beside a red neighbour.
			return floor_mod(std::floor(12 * std::atan2(p.z, p.x) / PI), 2.0) < 1 ? Color(0.88, 0.06, 0.08) : Color(0.97, 0.95, 0.92);
		};
		// The cone runs past both ends, from y -0.5 to 0.4, and is cut to the span from -0.42 to
		// 0.28, which leaves a flat foot and rim.
		auto tub = [cone = sd_cone({0, -0.5, 0}, {0, 0.4, 0}, 0.255, 0.385)](const Vec3& p) {
			return smax(cone(p), std::abs(p.y + 0.07) - 0.35, 0.03);
		};
		Pieces pieces = {{tub, vinyl(stripes, 0.4)}};
		Random random(11);
		for (int i = 0; i < 14; ++i) {  // nine around the rim, four above, one on top
			// Not a place yet, but a radius, a height and an angle; the next line turns them into
			// one. For i 0 that is radius 0.275 at angle 0, which lands at x 0.275, z 0.
			const Vec3 ring = i < 9 ? Vec3(0.275, 0.32, TAU * i / 9) : i < 13 ? Vec3(0.14, 0.43, TAU * i / 4 - 1.1) : Vec3(0, 0.52, 0);
			const Vec3 at(ring.x * std::cos(ring.z), ring.y + random.real(-0.02, 0.02), ring.x * std::sin(ring.z));
			const Look puffed = vinyl(i % 3 ? Color(1.0, 0.96, 0.8) : Color(0.98, 0.84, 0.4), 0.8);
			// A kernel bursts into lobes.
			const Basis turn = turned(Vec3(random.real(0, 3), random.real(0, 3), random.real(0, 3)));
			// The four directions are corners of a tetrahedron, so the lobes spread evenly however
			// the kernel is turned. Each is sqrt(3) long, which puts the lobes about 0.06 to 0.08
			// from the middle.
			for (const Vec3& lobe : {Vec3(1, 1, 1), Vec3(1, -1, -1), Vec3(-1, 1, -1), Vec3(-1, -1, 1)})
				pieces.push_back({sd_sphere(at + turn * lobe * random.real(0.034, 0.046), random.real(0.045, 0.07)), puffed, 0.012});
			// Fills the hollow between the lobes.
			pieces.push_back({sd_sphere(at, 0.07), puffed, 0.012});
		}
		solid(b, pieces, {{-0.42, -0.44, -0.42}, {0.84, 1.08, 0.84}}, 0.031);
	}
};

class CornDog : public ThingDef {
public:
	CornDog()
		: ThingDef({.id = "corn_dog", .name = "Corn Dog", .blurb = "One bite taken, then a long silence.",
		            .size = 1.9, .mass = 0.9, .friction = 0.35, .bounce = 0.1}) {}

	// The stick needs a body of its own; one hull around both would be a thick cone.
	std::vector<Part> parts() const override { return {rod_hull(0, 0.19, 0.47, {0, 0, 0}, 10), box_part({0.42, 0.08, 0.08}, {0.52, 0, 0})}; }

	void build(B& b) const override {
		// Two zigzags that cross, the ketchup on top.
		Points ketchup, mustard;
		// The two lines mirror each other in z. Where they cross, the ketchup runs 0.016 higher,
		// so it is the one that shows.
		for (int i = 0; i < 8; ++i) {
			ketchup.emplace_back(-0.28 + 0.08 * i, 0.178, i % 2 ? -0.01 : 0.06);
			mustard.emplace_back(-0.28 + 0.08 * i, 0.162, i % 2 ? 0.01 : -0.06);
		}
		// The edges are given backwards, so the result falls from 1 at y 0 to 0 at y 0.15: dark
		// below, golden on top.
		auto fried = [](const Vec3& p) { return lerp(Color(0.9, 0.6, 0.18), Color(0.5, 0.18, 0.02), smoothstep(0.15, 0, p.y)); };
		// The bite is a carved ball with a look of its own for the wall it leaves. Within 0.1 of
		// the middle line that wall is sausage, and beyond it batter, 0.065 thick since the whole
		// has radius 0.165.
		solid(b,
		      {{sd_capsule({-0.29, 0, 0}, {0.29, 0, 0}, 0.165), gloss(fried, 0.35)},
		       {sd_cyl({0.52, 0, 0}, 0.036, 0.21, 0.01, ONTO_X), vinyl({0.93, 0.82, 0.6}, 0.7)},
		       carved(sd_sphere({-0.46, 0.08, 0.05}, 0.12),
		              vinyl([](const Vec3& p) { return std::hypot(p.y, p.z) < 0.1 ? Color(0.82, 0.22, 0.16) : Color(0.98, 0.85, 0.5); }, 0.5))},
		      {{-0.5, -0.2, -0.2}, {1.26, 0.4, 0.4}}, 0.018);
		b.mat(gloss({1.0, 0.82, 0.1}, 0.15));
		tube(b, smooth(mustard, 3), 0.026, 0.026, 8);
		b.mat(gloss({0.85, 0.08, 0.06}, 0.15));
		tube(b, smooth(ketchup, 3), 0.026, 0.026, 8);
	}
};

class GummyBear : public ThingDef {
public:
	GummyBear()
		: ThingDef({.id = "gummy_bear", .name = "Gummy Bear", .blurb = "Smiling, because nobody has bitten the head yet.",
		            .size = 1.7, .mass = 0.5, .friction = 0.35, .bounce = 0.2, .low = 0.1}) {}

	std::vector<Part> parts() const override { return {box_part({0.74, 0.66, 0.42}, {0, -0.1, 0}), box_part({0.4, 0.3, 0.4}, {0, 0.29, 0})}; }

	void build(B& b) const override {
		const Look candy = gloss({0.96, 0.1, 0.08}, 0.08, 0.12), detail = gloss({0.35, 0.02, 0.02}, 0.1);
		Pieces pieces = {{sd_ellipsoid({0, -0.1, 0}, {0.22, 0.27, 0.19}), candy},
		                 {sd_sphere({0, 0.24, 0}, 0.17), candy},
		                 {sd_ellipsoid({0, 0.2, 0.15}, {0.08, 0.06, 0.06}), candy}};
		// The sign mirrors ears, arms, legs and eyes. It is in the turn of the arms as well, or
		// both would lean the same way.
		for (int s : {-1, 1}) {
			pieces.push_back({sd_sphere({0.12 * s, 0.38, 0}, 0.065), candy});
			pieces.push_back({sd_ellipsoid({0.25 * s, 0, 0.08}, {0.08, 0.12, 0.09}, turned(Vec3(0, 0, 1), 0.4 * s)), candy});
			pieces.push_back({sd_ellipsoid({0.14 * s, -0.34, 0.09}, {0.11, 0.1, 0.14}), candy});
			pieces.push_back({sd_sphere({0.07 * s, 0.27, 0.155}, 0.028), detail, 0.004});
		}
		pieces.push_back({sd_sphere({0, 0.2, 0.205}, 0.03), detail, 0.004});
		pieces.push_back({sd_chain({{-0.06, 0.15, 0.17}, {0, 0.125, 0.19}, {0.06, 0.15, 0.17}}, 0.01), detail, 0.004});
		solid(b, pieces, {{-0.38, -0.46, -0.26}, {0.76, 0.96, 0.54}}, 0.018, 0.03);
	}
};

class Taco : public ThingDef {
public:
	Taco()
		: ThingDef({.id = "taco", .name = "Crunchy Taco", .blurb = "Structurally sound until the first bite.",
		            .size = 1.8, .mass = 0.8, .friction = 0.3, .bounce = 0.1, .low = 0.1}) {}

	std::vector<Part> parts() const override {
		// Each end gets a half circle, flattened to nine tenths: from y 0.04 at z -0.36 down to
		// -0.284 at the fold and up again. Two higher points at y 0.22 take in most of the
		// filling.
		Points points;
		for (int end : {-1, 1}) {
			for (int k = 0; k <= 8; ++k) {
				double a = -PI / 2 + PI * k / 8;
				points.emplace_back(0.45 * end, 0.04 - 0.9 * 0.36 * std::cos(a), 0.36 * std::sin(a));
			}
			for (double z : {0.15, -0.15}) points.emplace_back(0.4 * end, 0.22, z);
		}
		return {hull(points)};
	}

	void build(B& b) const override {
		// The lowest line of the shell. Its walls follow y = FOLD + z * z / 0.2, so at z 0.2 they
		// stand 0.2 above the fold. The height over that curve is divided by the length of its
		// slope, which makes it nearly a true distance and the shell about as thick on the steep
		// walls as at the bottom.
		constexpr double FOLD = -0.28;
		// A round shell, folded: how far a place is outside of its bend, and beyond its rim.
		auto bend = [](const Vec3& p) { return (p.z * p.z / 0.2 - (p.y - FOLD)) / std::hypot(1.0, 2 * p.z / 0.2); };
		auto rim = [](const Vec3& p, double size) { return 0.45 * (std::hypot(p.x / 0.46, (p.y - FOLD) / 0.46) - size); };
		auto shell = [=](const Vec3& p) { return smax(std::abs(bend(p)) - 0.022, rim(p, 1), 0.02); };
		// Without the std::abs of the shell this is everything within the bend. Size 0.95 ends it
		// 0.023 short of the rim.
		auto filling = [=](const Vec3& p) { return smax(bend(p), rim(p, 0.95), 0.04); };
		auto corn = [](const Vec3& p) { return hash3(p, 26) > 0.9 ? Color(0.75, 0.42, 0.1) : Color(0.96, 0.76, 0.26); };
		Pieces pieces = {{shell, vinyl(corn, 0.6)}, {filling, vinyl({0.36, 0.15, 0.06}, 0.7), 0}};
		// A place on the rim's circle: x 0 gives y 0.18. It holds only for x within 0.46 of the
		// middle, as the root would otherwise be of a negative number.
		auto on_top = [](double x, double z) { return Vec3(x, FOLD + std::sqrt(0.46 * 0.46 - x * x), z); };
		for (int i = 0; i < 5; ++i) {  // leaves with ruffled edges
			const Vec3 at = on_top(-0.34 + 0.17 * i, i % 2 ? -0.08 : 0.08);
			// Adding 3 * i shifts the waves from leaf to leaf. These functions run in solid(),
			// after the loop is over, so they must hold copies of at and i.
			auto ruffle = [=](const Vec3& p) { return std::sin(52 * (p.x - at.x) + 3 * i) * std::sin(44 * (p.z - at.z)); };
			// The waves make the field steeper than a distance, which the factor 0.6 makes up for.
			auto leaf = [=, round = sd_ellipsoid(at, {0.11, 0.06, 0.17})](const Vec3& p) { return 0.6 * (round(p) - 0.016 * ruffle(p)); };
			auto green = [=](const Vec3& p) { return lerp(Color(0.2, 0.55, 0.1), Color(0.5, 0.85, 0.3), smoothstep(-0.4, 0.5, ruffle(p))); };
			pieces.push_back({leaf, gloss(green, 0.4), 0});
		}
		for (double x : {-0.2, 0.18}) pieces.push_back({sd_sphere(on_top(x, -0.12) + Vec3(0, 0.04, 0), 0.065), gloss({0.88, 0.12, 0.1}, 0.2), 0});
		for (double x : {-0.05, 0.3, -0.34}) {
			const Solid cheese = sd_box(on_top(x, 0.11) + Vec3(0, 0.06, 0), {0.06, 0.024, 0.045}, 0.01, turned(Vec3(0.3, 9 * x, -x)));
			pieces.push_back({cheese, vinyl({1.0, 0.8, 0.2}, 0.5), 0});
		}
		solid(b, pieces, {{-0.55, -0.34, -0.38}, {1.1, 0.66, 0.76}}, 0.0245);
	}
};

class Pickle : public ThingDef {
public:
	Pickle()
		: ThingDef({.id = "pickle", .name = "Dill Pickle", .blurb = "Kept in brine since the grand opening. Has opinions about it.",
		            .size = 2.7, .mass = 1.6, .friction = 0.35, .bounce = 0.12, .low = 0.1, .oversized = true}) {}

	std::vector<Part> parts() const override { return {rod_hull(0, 0.19, 0.5, {0, 0, 0}, 12, 0.15)}; }

	void build(B& b) const override {
		// Only products above 0.15 count, which leaves separate bumps on a smooth skin. Skin and
		// colour share them, so each wart is lighter as well as higher.
		auto warts = [](const Vec3& p) {
			return smoothstep(0.15, 0.95, std::sin(26 * p.x + 10 * p.y) * std::sin(23 * p.y + 17 * p.z) * std::sin(21 * p.z + 8 * p.x));
		};
		auto skin = [=, body = sd_chain(smooth({{-0.33, -0.02, 0}, {0, 0.02, 0}, {0.33, -0.02, 0}}), 0.165)](const Vec3& p) {
			return 0.9 * (body(p) - 0.02 * warts(p));
		};
		auto green = [=](const Vec3& p) {
			return lerp(lerp(Color(0.32, 0.45, 0.1), Color(0.5, 0.58, 0.15), smoothstep(0.38, 0.5, std::abs(p.x))), Color(0.62, 0.72, 0.3), warts(p));
		};
		solid(b, {{skin, gloss(green, 0.2)}}, {{-0.56, -0.22, -0.22}, {1.12, 0.44, 0.44}}, 0.02, 0.01);
		b.mat(gloss({0.05, 0.05, 0.06}, 0.2));
		for (double x : {-0.09, 0.09}) {
			blob(b, {x, 0.1, 0.15}, {0.028, 0.034, 0.03});
			tube(b, smooth({{x - 0.05, 0.155, 0.105}, {x, 0.168, 0.105}, {x + 0.05, 0.165, 0.1}}), 0.013, 0.013, 8);
		}
		// Warts lift the skin by at most 0.02, to about 0.185 from the middle line, so a mouth at
		// z 0.182 with radius 0.014 still stands out.
		tube(b, smooth({{-0.1, 0.05, 0.165}, {-0.02, 0, 0.182}, {0.08, 0.01, 0.182}, {0.15, 0.08, 0.15}}), 0.014, 0.014, 8);
	}
};

class NachoChip : public ThingDef {
public:
	NachoChip()
		: ThingDef({.id = "nacho_chip", .name = "Nacho Chip", .blurb = "The one with all the cheese. Wars have started over less.",
		            .size = 1.9, .mass = 0.4, .friction = 0.45, .bounce = 0.06}) {}

	std::vector<Part> parts() const override {
		// The two back corners are 0.04 higher, since the curl in build() lifts the chip by 0.22 *
		// 0.42 * 0.42, about 0.039, there.
		Points points;
		for (double y : {-0.04, 0.04})
			for (const Vec3& corner : {Vec3(0.5, y, 0), Vec3(-0.3, y + 0.04, 0.42), Vec3(-0.3, y + 0.04, -0.42)}) points.push_back(corner);
		return {hull(points)};
	}

	// The curl reads the flat shape at a y lowered by 0.22 * z * z, which raises the result: at z
	// 0.4 by 0.035. Chip, cheese and pepper all go through it and so stay on top of one another.
	void build(B& b) const override {
		// Its sides curl up.
		auto curled = [](const Solid& flat) { return [=](const Vec3& p) { return 0.9 * flat({p.x, p.y - 0.22 * p.z * p.z, p.z}); }; };
		const Outline corners = {{0.47, 0}, {-0.26, 0.4}, {-0.26, -0.4}};
		auto chip = [=](const Vec3& p) {
			return extrude(sd_poly(p.x, p.z, corners) - 0.018, p.y, 0.026, 0.015) + 0.005 * std::sin(34 * p.x) * std::sin(30 * p.z);
		};
		auto melted = [](const Vec3& p) {
			// The edge of the cheese lies about 0.21 out, with three broad lobes and seven small
			// ones, so between 0.1 and 0.32.
			double a = std::atan2(p.z, p.x + 0.02), r = std::hypot(p.x + 0.02, p.z);
			return 0.7 * extrude(r - 0.21 - 0.07 * std::sin(3 * a + 1.2) - 0.04 * std::sin(7 * a), p.y - 0.03, 0.035, 0.03);
		};
		auto toasted = [=](const Vec3& p) {
			if (hash3(p, 30) > 0.93) return Color(0.6, 0.25, 0.04);
			return lerp(Color(0.95, 0.74, 0.3), Color(0.58, 0.22, 0.03), smoothstep(-0.06, 0.01, sd_poly(p.x, p.z, corners)));
		};
		auto jalapeno = [](const Vec3& p) {
			// Rings of skin, flesh and seeds around the middle of the slice at z 0.04. Only x and
			// z are read, which the curl leaves alone.
			double r = std::hypot(p.x, p.z - 0.04);
			return r > 0.064 ? Color(0.16, 0.45, 0.06) : r > 0.036 ? Color(0.5, 0.75, 0.25) : Color(0.95, 0.93, 0.65);
		};
		Pieces pieces = {{curled(chip), vinyl(toasted, 0.7)},
		                 {curled(melted), gloss({1.0, 0.55, 0.05}, 0.12), 0.006},
		                 {curled(sd_cyl({0, 0.07, 0.04}, 0.085, 0.024, 0.01)), gloss(jalapeno, 0.25), 0.004}};
		solid(b, pieces, {{-0.34, -0.06, -0.46}, {0.88, 0.26, 0.92}}, 0.02);
	}
};

}  // namespace

// The list of types is the only way out for the classes above: one that is not named here is in no
// set. Its order is the order of the prizes.
ThingList snack_bar_set() {
	return set_of<HotDog, Pretzel, Donut, PizzaSlice, PopcornBucket, CornDog, GummyBear, Taco, Pickle, NachoChip>("snack_bar");
}
