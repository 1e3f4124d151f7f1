/*
 * Builds ten small models and hands them over as one set. Nine derive from ThingDef and answer
 * parts() with coarse solids and build() with the full mesh; Candelabra does the same through
 * LiftedThing with own_parts() and make(). Rounded or carved bodies are distance functions that
 * solid() turns into mesh, while tubes, boxes, blobs and lathed profiles go straight to the
 * builder. They all share that builder, and a look set with mat() holds for what comes after it,
 * so helpers that change it affect their caller.
 */
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

// What moves about overhead at night. By day it claims to be storage.

namespace {

using namespace SkinKit;
using namespace MeshKit;

constexpr Color INK(0.03, 0.03, 0.04), BONE(0.97, 0.94, 0.84), RED(0.85, 0.04, 0.08);
const Look SILVER = gloss({0.82, 0.86, 0.94}, 0.12), GOLD = metal({1.0, 0.72, 0.2}, 0.2, 0.6), BRASS = metal({0.92, 0.58, 0.16}, 0.22);

class JackOLantern : public ThingDef {
public:
	JackOLantern()
		: ThingDef({.id = "jack_o_lantern", .name = "Jack-o'-Lantern", .blurb = "Still grinning in March. Nobody has dared to tell him.",
		            .size = 2.4, .mass = 1.3, .friction = 0.45, .bounce = 0.15, .low = 0.3, .oversized = true}) {}

	std::vector<Part> parts() const override {
		return {hull_ellipsoid({0.46, 0.38, 0.46}, {0, -0.04, 0}), box_part({0.12, 0.14, 0.12}, {0, 0.38, 0})};
	}

	void build(B& b) const override {
		auto look = [](const Vec3& p) {
			// Colour and shape both take the cut from face(): a glow inside, palest far from the
			// edge, then a dark border 0.02 wide, then skin.
			const double cut = face(p);
			if (cut < -0.004) return vinyl(lerp(Color(1.0, 0.97, 0.5), Color(1.0, 0.8, 0.1), smoothstep(-0.05, 0.0, cut)), 0.5, 0.9);
			if (cut < 0.02) return vinyl({0.3, 0.05, 0.01}, 0.6);
			const double rib = std::pow(std::abs(std::sin(4 * std::atan2(p.z, p.x))), 0.5);
			return gloss(lerp(Color(0.6, 0.1, 0.0), Color(0.95, 0.35, 0.03), rib), 0.25);
		};
		Points drip;  // of wax, from the candle that stood on it
		// The points follow the pumpkin's front in an arc, from near its top downward. Only places
		// 1 and 5 and the last one are used below, so the loop has to give at least six.
		for (int i = 0; i <= 6; ++i) {
			const double up = lerp(1.2, 0.72, i / 6.0);
			drip.emplace_back(-0.05 * std::cos(up), -0.045 + 0.37 * std::sin(up), 0.455 * std::cos(up));
		}
		const Look wax = gloss({0.98, 0.93, 0.78}, 0.2);
		solid(b,
		      {{pumpkin, look},
		       {sd_ellipsoid({-0.01, 0.29, 0.1}, {0.13, 0.035, 0.1}, turned(Vec3(1, 0, 0), 0.2)), wax, 0.004},
		       {sd_cone(drip[1], drip[5], 0.035, 0.02), wax, 0.03},
		       {sd_sphere(drip.back(), 0.033), wax, 0.04}},
		      {{-0.5, -0.45, -0.5}, {1, 0.9, 1}}, 0.028, 0.02, 0.6);
		const Look green = vinyl({0.2, 0.5, 0.12}, 0.5);
		b.mat(green);
		tube(b, smooth({{0, 0.24, 0}, {0.0, 0.34, 0}, {0.03, 0.41, 0.02}, {0.09, 0.45, 0.04}}), 0.075, 0.045, 7);
		tube(b, smooth({{0.02, 0.3, -0.03}, {0.16, 0.36, -0.06}, {0.24, 0.31, -0.02}, {0.28, 0.34, 0.06}, {0.24, 0.36, 0.08}, {0.25, 0.32, 0.05}}),
		     0.015, 0.009, 6);
		blob(b, {-0.14, 0.33, 0.03}, {0.13, 0.018, 0.09}, 14, turned(Vec3(0, 0, 1), 0.25));
	}

private:
	static double pumpkin(const Vec3& p) {
		const double a = std::atan2(p.z, p.x), out = std::hypot(p.x, p.z);
		// Adding to the distance sinks the surface. |cos 4a| peaks eight times around, and its
		// sixth power keeps the grooves narrow; smoothstep fades them out near the axis, where
		// they would crowd together. The skin's colour is darkest at the same angles, as |sin 4a|
		// is zero there.
		const double groove = 0.035 * std::pow(std::abs(std::cos(4 * a)), 6.0) * smoothstep(0.05, 0.25, out),
					 dent = 0.1 * std::exp(-out * out / 0.02);
		// With its limits in falling order smoothstep gives 1 inside the face and 0 outside, so
		// the features are pressed in by 0.025. The factor 0.9 allows for the slopes that grooves
		// and cuts add to the distance.
		return 0.9 * (ThingShapes::ellipsoid(p - Vec3(0, -0.04, 0), {0.46, 0.37, 0.46}) + groove + dent + 0.025 * smoothstep(0.012, -0.012, face(p)));
	}

	// Two eyes, a nose and a grin, cut into its front.
	static double face(const Vec3& p) {
		static const Outline eye = {{0.07, 0.06}, {0.25, 0.09}, {0.17, 0.21}}, nose = {{-0.035, 0.0}, {0.035, 0.0}, {0, 0.07}};
		// The rest looks at x and y alone, so without this test the face would be cut into the
		// back too. 1 is far enough outside to cause neither a cut nor its colours.
		if (p.z < 0) return 1;
		const double x = std::abs(p.x);
		// One eye outline serves both sides because x is folded to its absolute value. The nose
		// straddles the middle and takes p.x as it is.
		return std::min({sd_poly(x, p.y, eye), sd_poly(p.x, p.y, nose), lip(x, p.y)});
	}
	// A wide mouth with a tooth above and one below on each side.
	static double lip(double x, double y) {
		// x comes in folded, so only the right half is looked at. The outline still runs on to x =
		// -0.1: if it ended at 0, the middle of the mouth would count as its edge and a ridge
		// would split the grin.
		static const Outline mouth = {{0, -0.24},   {0.12, -0.225}, {0.23, -0.16}, {0.32, -0.02}, {0.2, -0.085},
		                              {0.1, -0.11}, {0, -0.115},    {-0.1, -0.11}, {-0.1, -0.225}};
		// The upper tooth covers x from 0.06 to 0.12 and reaches down to y = -0.155; the lower one
		// covers 0.142 to 0.198 and reaches up to -0.145. Taking the largest of the mouth and the
		// negated teeth leaves them standing in the opening.
		const double above = std::max(std::abs(x - 0.09) - 0.03, -0.155 - y), below = std::max(std::abs(x - 0.17) - 0.028, y + 0.145);
		return std::max({sd_poly(x, y, mouth), -above, -below});
	}
};

class Tombstone : public ThingDef {
public:
	Tombstone()
		: ThingDef({.id = "tombstone", .name = "Tombstone", .blurb = "Here lies a spare. They had the plot and the chisel anyway.",
		            .size = 2.3, .mass = 1.6, .friction = 0.6, .bounce = 0.08, .low = 0.3, .oversized = true}) {}

	std::vector<Part> parts() const override {
		Points points;
		for (const Vec2& point : outline())
			for (double z : {0.09, -0.09}) points.emplace_back(point.x, point.y, z);
		return {hull(points), box_part({0.74, 0.08, 0.34}, {0, -0.42, 0})};
	}

	void build(B& b) const override {
		auto slab = [edge = outline()](const Vec3& p) {
			// The chip's centre is 0.32 from the middle of the round top, whose radius is 0.3, so
			// a ball of 0.05 there bites into the edge.
			const double chip = 0.05 - glm::distance(p, Vec3(0.27, 0.29, 0.06));
			return smax(SkinKit::extrude(sd_poly(p.x, p.y, edge), p.z, 0.09, 0.025), chip, 0.012);
		};
		auto stone = [](const Vec3& p) {
			return std::sin(33 * p.x + 9 * p.z) * std::sin(29 * p.y + 5 * p.x) * std::sin(17 * p.x - 13 * p.y + 30 * p.z) > 0.45
			           ? Color(0.55, 0.57, 0.63)
			           : Color(0.7, 0.72, 0.78);
		};
		// A ball with a wavy radius, limited to what lies within 0.014 of the slab, so the moss
		// follows its edges too. The inner function is used after moss has returned and therefore
		// holds copies of slab, at and r.
		auto moss = [=](const Vec3& at, double r) -> Piece {  // thin, and with a ragged edge
			return {[=](const Vec3& p) {
						const double ragged = 0.02 * std::sin(47 * p.x + 20 * p.z) * std::sin(41 * p.y + 11);
						return 0.8 * smax(glm::distance(p, at) - r - ragged, slab(p) - 0.014, 0.012);
					},
				vinyl({0.3, 0.56, 0.16}, 0.9), 0};
		};
		solid(b,
		      {{slab, vinyl(stone, 0.9)},
		       moss({-0.2, 0.36, 0.04}, 0.14),
		       moss({-0.27, -0.33, 0.1}, 0.14),
		       moss({0.33, -0.08, 0.0}, 0.12),
		       moss({0.1, -0.33, -0.1}, 0.17)},
		      {{-0.36, -0.42, -0.16}, {0.72, 0.88, 0.32}}, 0.025);
		b.mat(vinyl({0.42, 0.44, 0.5}, 0.9));
		b.kit_box({-0.37, -0.46, -0.17}, {0.37, -0.37, 0.17}, 0.015, 2);
		b.mat(vinyl({0.14, 0.14, 0.19}, 0.7));
		b.kit_box({-0.028, -0.1, 0.08}, {0.028, 0.31, 0.102}, 0.004, 1);
		b.kit_box({-0.12, 0.12, 0.08}, {0.12, 0.176, 0.102}, 0.004, 1);
		// The crack is laid on front and back. It starts inside the edge at z = 0.07 and then runs
		// at Z, in the plane of the face, so half of the tube shows.
		for (int side : {1, -1})
			tube(b, {{0.3, -0.06, 0.07 * side}, {0.2, -0.12, Z * side}, {0.22, -0.17, Z * side}, {0.1, -0.23, Z * side}}, 0.01, 0.005, 6);
		// A flower that somebody brought.
		b.mat(vinyl({0.3, 0.6, 0.15}, 0.6));
		b.rod({0.22, -0.38, 0.14}, {0.25, -0.23, 0.165}, 0.01, 6);
		b.mat(gloss(RED, 0.3));
		for (int i = 0; i < 5; ++i)
			blob(b, Vec3(0.25, -0.23, 0.175) + Vec3(0.035 * std::cos(TAU * i / 5), 0.035 * std::sin(TAU * i / 5), 0), Vec3(0.026), 8);
		b.mat(gloss({1.0, 0.95, 0.5}, 0.3));
		blob(b, {0.25, -0.23, 0.195}, Vec3(0.02), 8);
	}

private:
	// Half the thickness of the slab. The 0.09 written in parts() and in build() must stay equal
	// to it.
	static constexpr double Z = 0.09;
	static Outline outline() {
		Outline points = {{-0.3, -0.38}, {0.3, -0.38}, {0.3, 0.12}};
		// The arc leaves out its ends at 0 and PI, since (0.3, 0.12) and (-0.3, 0.12) are listed
		// already and would appear twice.
		for (int i = 1; i <= 7; ++i) points.emplace_back(std::cos(PI * i / 8) * 0.3, 0.12 + std::sin(PI * i / 8) * 0.3);
		points.emplace_back(-0.3, 0.12);
		return points;
	}
};

class TinyCoffin : public ThingDef {
public:
	TinyCoffin()
		: ThingDef({.id = "tiny_coffin", .name = "Tiny Coffin", .blurb = "Made to measure. The hamster insists it was only a nap.",
		            .size = 1.9, .mass = 1.1, .friction = 0.5, .bounce = 0.1, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		Points points;
		for (const Vec2& point : OUTLINE)
			for (double z : {0.12, -0.12}) points.emplace_back(point.x, point.y, z);
		return {hull(points)};
	}

	// The lid is a little ajar, and somebody holds on to it.
	void build(B& b) const override {
		const Look wood = gloss({0.27, 0.11, 0.06}, 0.3), lid = gloss({0.36, 0.15, 0.08}, 0.3), satin = gloss({0.55, 0.12, 0.75}, 0.3);
		// The parts of the lid, its gold cross included, all go through this transform, so they
		// turn and shift as one.
		const Transform ajar{turned(Vec3(0, 0, 1), 0.07), {-0.025, 0, 0}};
		// Scales a copy of the shared outline and lays it as a plate from z - half to z + half.
		// The plates overlap in depth while their fronts climb, 0.08, 0.087, 0.114, 0.126 and
		// 0.136, so a later one is not buried in an earlier one.
		auto layer = [&](const Look& look, double scale, double z, double half, const Transform& at = {}) {
			Outline outline = OUTLINE;
			for (Vec2& point : outline) point *= float(scale);
			b.mat(look);
			MeshKit::extrude(b, outline, half, at * Transform::at({0, 0, z}));
		};
		layer(wood, 1, -0.02, 0.1);
		layer(satin, 0.93, 0.075, 0.012);
		layer(gloss(BONE, 0.3), 0.985, 0.1, 0.014, ajar);
		layer(lid, 0.93, 0.108, 0.018, ajar);
		layer(wood, 0.72, 0.118, 0.018, ajar);
		b.mat(GOLD);
		auto plank = [&](const Vec2& from, const Vec2& to) {
			MeshKit::extrude(b, {{from.x, from.y}, {to.x, from.y}, {to.x, to.y}, {from.x, to.y}}, 0.02, ajar * Transform::at({0, 0, 0.13}));
		};
		plank({-0.026, -0.2}, {0.026, 0.24});
		plank({-0.1, 0.08}, {0.1, 0.132});
		b.mat(gloss(BONE, 0.2));
		for (int i = 0; i < 4; ++i) {
			const double y = 0.155 - 0.052 * i, x = 0.226 + 0.022 * (i == 1 || i == 2);
			tube(b, {{x + 0.01, y - 0.01, 0.08}, {x + 0.015, y, 0.145}, {x - 0.065, y + 0.005, 0.16}}, 0.019, 0.015, 8);
			blob(b, {x + 0.012, y, 0.143}, Vec3(0.024), 8);
		}
		b.mat(GOLD);
		for (int s : {-1, 1})
			for (double y : {-0.2, 0.24}) {
				// The sides slant, so the two heights need an x each. At y = 0.24 the outline is
				// at 0.26 - 0.11 * 0.14 / 0.3 = 0.209, and at y = -0.2 it is at 0.194; the discs
				// straddle those edges.
				const double x = s * (y > 0 ? 0.215 : 0.205);
				blob(b, {x, y, -0.02}, {0.016, 0.05, 0.05}, 14);
				blob(b, {x + 0.035 * s, y, -0.02}, Vec3(0.033), 12);
			}
		// And a cross on its back.
		b.kit_box({-0.026, -0.2, -0.13}, {0.026, 0.24, -0.11}, 0.005, 1);
		b.kit_box({-0.1, 0.08, -0.13}, {0.1, 0.132, -0.11}, 0.005, 1);
	}

private:
	inline static const Outline OUTLINE = {{-0.15, 0.4}, {0.15, 0.4}, {0.26, 0.1}, {0.15, -0.4}, {-0.15, -0.4}, {-0.26, 0.1}};
};

class Cauldron : public ThingDef {
public:
	Cauldron()
		: ThingDef({.id = "cauldron", .name = "Cauldron", .blurb = "Soup of the day. Better not to ask which day that was.",
		            .size = 1.9, .mass = 1.5, .friction = 0.35, .bounce = 0.1, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {hull_ellipsoid({0.44, 0.34, 0.44}, {0, -0.04, 0}), hull_frustum(0.3, -0.42, 0.24, -0.26, 10)};
	}

	void build(B& b) const override {
		const Look iron = gloss({0.12, 0.12, 0.14}, 0.25);
		b.mat(iron);
		// brew repeats this profile to find the wall, so the two have to be changed together.
		spin(b, turned_by({{-0.34, 0.12}, {-0.26, 0.3}, {-0.06, 0.435}, {0.14, 0.37}, {0.19, 0.36}}), -0.34, 0.19, 26, 32);
		b.revolve({{0.35, 0.17}, {0.42, 0.18}, {0.44, 0.205}, {0.42, 0.235}, {0.37, 0.235}, {0.35, 0.2}}, 36, {}, {1, 1, 1, 1, 1, 1}, true);
		for (int i = 0; i < 3; ++i) {
			const double a = TAU * i / 3 + 0.5, x = std::cos(a), z = std::sin(a);
			tube(b, {{0.25 * x, -0.26, 0.25 * z}, {0.28 * x, -0.36, 0.28 * z}, {0.32 * x, -0.42, 0.32 * z}}, 0.055, 0.042, 8);
		}
		b.mat(SILVER);
		for (int s : {-1, 1}) {
			Points handle;
			for (int i = 0; i <= 16; ++i)
				handle.emplace_back(s * (0.46 + 0.02 * std::sin(TAU * i / 16)), 0.03 + 0.085 * std::cos(TAU * i / 16),
				                    0.085 * std::sin(TAU * i / 16));
			tube(b, handle, 0.02, 0.02, 8);
			// The lug is iron, and silver is set again after it for the ring on the other side.
			b.mat(iron);
			tube(b, {{0.41 * s, 0.1, -0.02}, {0.47 * s, 0.125, 0}, {0.41 * s, 0.1, 0.02}}, 0.03, 0.03, 8);
			b.mat(SILVER);
		}
		brew(b);
	}

private:
	// It bubbles, and runs over on both sides.
	static void brew(B& b) {
		const Look green = gloss({0.25, 0.95, 0.1}, 0.08, 0.6), bright = gloss({0.72, 1.0, 0.35}, 0.06, 0.6);
		Pieces pieces = {{sd_cyl({0, 0.2, 0}, 0.365, 0.025, 0.015), green}};
		// Angle and lowest height of each run: the first three are on the +z side, the last two on
		// the other.
		for (auto [a, low] : {std::pair(1.1, -0.02), {1.6, -0.16}, {2.3, 0.05}, {4.6, -0.1}, {5.2, 0.04}}) {
			const Vec3 out(std::cos(a), 0, std::sin(a));
			// The wall's radius at the height where the run ends, so that the drop lies against
			// the iron. For low = -0.16, midway between the rows for -0.26 and -0.06, it is about
			// 0.37.
			const double belly = prof({{-0.34, 0.12}, {-0.26, 0.3}, {-0.06, 0.435}, {0.14, 0.37}, {0.19, 0.36}}, low);
			// The path climbs to y = 0.238, just over the rim's top at 0.235, before it goes down
			// the outside.
			pieces.push_back({sd_chain({out * 0.33 + Vec3(0, 0.22, 0), out * 0.41 + Vec3(0, 0.238, 0), out * 0.435 + Vec3(0, 0.2, 0),
			                            out * 0.41 + Vec3(0, 0.12, 0), out * belly + Vec3(0, low, 0)},
			                           0.035),
			                  green});
			pieces.push_back({sd_sphere(out * belly + Vec3(0, low, 0), 0.045), green});
		}
		solid(b, pieces, {{-0.5, -0.25, -0.5}, {1, 0.55, 1}}, 0.026, 0.03, 0.8);
		// The first three numbers are the place, the fourth is the radius. The centres lie close
		// to the brew's surface at 0.225, so the bubbles show as domes.
		const Vec4 bubbles[] = {{0.1, 0.23, 0.1, 0.11}, {-0.16, 0.23, 0.06, 0.08}, {0.02, 0.23, -0.16, 0.095}};
		b.mat(bright);
		for (const Vec4& bubble : bubbles) blob(b, Vec3(bubble), Vec3(bubble.w), 14);
	}
};

class Spellbook : public ThingDef {
public:
	Spellbook()
		: ThingDef({.id = "spellbook", .name = "Spellbook", .blurb = "It reads you back, and finds the plot a little slow.",
		            .size = 1.9, .mass = 0.9, .friction = 0.5, .bounce = 0.08, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {box_part({0.62, 0.22, 0.82})}; }

	void build(B& b) const override {
		const Look leather = vinyl({0.36, 0.07, 0.58}, 0.35), pages = vinyl({0.96, 0.9, 0.74}, 0.7);
		b.mat(pages);
		b.kit_box({-0.27, -0.075, -0.385}, {0.285, 0.075, 0.385}, 0.01, 2);
		b.mat(vinyl({0.75, 0.65, 0.45}, 0.7));
		for (double y : {-0.05, -0.03, 0.03, 0.05}) b.kit_box({-0.26, y - 0.004, -0.388}, {0.289, y + 0.004, 0.388}, 0.002, 1);
		b.mat(gloss({0.2, 1.0, 0.35}, 0.3, 0.9));  // something in there is awake
		// This layer ends at z = 0.392, past the pages at 0.385 and their lines at 0.388, so the
		// glow shows between them. The covers at 0.41 overhang all three.
		b.kit_box({-0.26, -0.012, -0.392}, {0.293, 0.012, 0.392}, 0.003, 1);
		b.mat(leather);
		for (int s : {-1, 1}) b.kit_box({-0.3, 0.09 * s - 0.02, -0.41}, {0.31, 0.09 * s + 0.02, 0.41}, 0.015, 2);
		tube(b, {{-0.275, 0, -0.385}, {-0.275, 0, 0.385}}, 0.1, 0.1, 16);
		b.mat(GOLD);
		for (double z : {-0.25, 0.0, 0.25})
			b.revolve({{0.09, -0.018}, {0.112, -0.014}, {0.112, 0.014}, {0.09, 0.018}}, 18, {turned(Vec3(1, 0, 0), PI / 2), {-0.275, 0, z}},
			          {1, 1, 1, 1});
		for (int s : {-1, 1}) {
			// Points the frame's z out of the cover on side s, so the same corners and the same
			// eye serve both covers.
			const Basis lying = turned(Vec3(1, 0, 0), -s * PI / 2);
			for (int z : {-1, 1}) {
				Outline corner = {{0.315, 0.415}, {0.16, 0.415}, {0.315, 0.26}};
				for (Vec2& point : corner) point.y *= z;
				MeshKit::extrude(b, corner, 0.01, {lying, {0, 0.113 * s, 0}});
			}
			eye(b, {lying, {0.01, 0.11 * s, 0}});
			b.mat(GOLD);
		}
		b.kit_box({0.27, -0.05, -0.05}, {0.335, 0.05, 0.05}, 0.012, 2);  // the clasp
		b.kit_box({0.2, 0.105, -0.04}, {0.325, 0.125, 0.04}, 0.008, 2);
		b.mat(gloss(RED, 0.3));
		b.kit_box({0.05, -0.012, 0.38}, {0.1, 0.0, 0.47}, 0.004, 1);
	}

private:
	// It looks up from the cover, which lies in the frame's xy plane.
	static void eye(B& b, const Transform& at) {
		// The ovals' fronts lie at 0.03, 0.053 and 0.058, and each is smaller than the one before,
		// so the ones beneath frame it. Middle and axes both go through at, which keeps the eye
		// flat on either cover.
		auto laid = [&](const Vec3& middle, const Vec3& radii, int segments) { blob(b, at * middle, radii, segments, at.basis); };
		b.mat(GOLD);
		laid({0, 0, 0}, {0.175, 0.175, 0.03}, 28);
		b.mat(gloss({0.07, 0.02, 0.1}, 0.05));
		laid({0, 0, 0.018}, {0.14, 0.085, 0.035}, 20);
		b.mat(gloss({1.0, 0.8, 0.2}, 0.1, 1.0));
		laid({0, 0, 0.04}, {0.026, 0.064, 0.018}, 14);
		b.mat(GOLD);
		for (int y : {-1, 1}) MeshKit::extrude(b, star(5, 0.055, 0.024), 0.01, at * Transform::at({0, 0.25 * y, 0}));
	}
};

class MusicBox : public ThingDef {
public:
	MusicBox()
		: ThingDef({.id = "music_box", .name = "Music Box", .blurb = "Plays one tune, at three in the morning, by itself.",
		            .size = 1.8, .mass = 1.0, .friction = 0.4, .bounce = 0.12, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.8, 0.4, 0.56}, {0, -0.1, 0}), box_part({0.1, 0.1, 0.14}, {0.45, -0.1, 0}), box_part({0.16, 0.34, 0.16}, {0, 0.26, 0})};
	}

	void build(B& b) const override {
		const Look walnut = gloss({0.36, 0.17, 0.08}, 0.2), lid = gloss({0.45, 0.22, 0.1}, 0.2);
		b.mat(walnut);
		b.kit_box({-0.385, -0.29, -0.265}, {0.385, 0.04, 0.265}, 0.02, 2);
		b.mat(lid);
		b.kit_box({-0.4, -0.3, -0.28}, {0.4, -0.25, 0.28}, 0.015, 2);
		b.kit_box({-0.4, 0.03, -0.28}, {0.4, 0.1, 0.28}, 0.02, 2);
		// Notes in front and behind.
		b.mat(gloss(BONE, 0.25));
		for (int s : {-1, 1})
			for (int k = 0; k < 2; ++k) {
				// x and z change sign together. That is a half turn and not a mirror image, so the
				// notes read the same from behind.
				const double x = s * (k ? 0.14 : -0.27), z = 0.27 * s;
				for (double aside : {0.0, 0.12}) {
					blob(b, {x + s * aside - 0.018 * s, -0.16 + 0.2 * aside, z}, {0.04, 0.03, 0.015}, 10, turned(Vec3(0, 0, 1), 0.4 * s));
					b.rod({x + s * (aside + 0.014), -0.16 + 0.2 * aside, z}, {x + s * (aside + 0.014), -0.03 + 0.2 * aside, z}, 0.01, 6);
				}
				// The beam rises from -0.03 to -0.006 to meet the tops of both stems, as the
				// second note stands 0.2 * 0.12 = 0.024 higher.
				b.rod({x + 0.008 * s, -0.03, z}, {x + 0.14 * s, -0.006, z}, 0.017, 6);
			}
		b.mat(GOLD);
		MeshKit::extrude(b, star(6, 0.22, 0.11), 0.01, {turned(Vec3(1, 0, 0), -PI / 2), {0, 0.102, 0}});
		blob(b, {0, -0.09, 0.265}, {0.045, 0.06, 0.012}, 16);  // the keyhole
		b.rod({-0.3, 0.035, -0.283}, {0.3, 0.035, -0.283}, 0.017, 10);
		b.mat(vinyl(INK, 0.6));
		blob(b, {0, -0.075, 0.274}, Vec3(0.015), 8);
		b.kit_box({-0.007, -0.12, 0.27}, {0.007, -0.08, 0.281}, 0.002, 1);
		b.mat(BRASS);
		tube(b, {{0.38, -0.1, 0}, {0.455, -0.1, 0}, {0.46, -0.01, 0.03}}, 0.02, 0.02, 8);
		b.mat(gloss(RED, 0.15));
		blob(b, {0.475, 0.0, 0.03}, {0.05, 0.04, 0.04}, 12);
		dancer(b);
	}

private:
	static void dancer(B& b) {
		const Look skin = vinyl({0.98, 0.78, 0.66}, 0.4), pink = gloss({1.0, 0.35, 0.58}, 0.3);
		b.mat(skin);
		tube(b, {{0, 0.1, 0}, {0, 0.22, 0}}, 0.016, 0.022, 8);
		tube(b, {{0.01, 0.22, 0}, {0.08, 0.19, 0.02}, {0.01, 0.155, 0.025}}, 0.02, 0.014, 8);
		b.mat(pink);
		solid(b,
		      {{[](const Vec3& p) {
					// The skirt is a sheet 0.018 thick to either side that sags with r squared,
					// from y = 0.24 in the middle to about 0.218 at its edge. Twelve waves move
					// both the edge and the height.
					const double r = std::hypot(p.x, p.z), a = std::atan2(p.z, p.x);
					return 0.7 * smax(r - 0.145 - 0.012 * std::cos(12 * a),
			                          std::abs(p.y - 0.24 + 0.15 * r * r / 0.145 - 0.012 * std::sin(12 * a) * r / 0.14) - 0.018, 0.015);
				},
		        pink}},
		      {{-0.18, 0.18, -0.18}, {0.36, 0.1, 0.36}}, 0.018);
		b.mat(pink);
		spin(b, turned_by({{0.24, 0.035}, {0.27, 0.028}, {0.33, 0.04}, {0.345, 0.02}}), 0.24, 0.345, 8, 14);
		b.mat(skin);
		for (int s : {-1, 1})
			tube(b, smooth({{0.035 * s, 0.33, 0}, {0.1 * s, 0.38, 0}, {0.085 * s, 0.46, 0}, {0.015 * s, 0.495, 0}}), 0.014, 0.011, 8);
		blob(b, {0, 0.395, 0}, Vec3(0.046), 14);
		b.mat(gloss({0.2, 0.08, 0.04}, 0.3));
		// The hair is shifted back and up, so at the front the head stays outside it and shows as
		// the face.
		blob(b, {0, 0.405, -0.008}, {0.048, 0.044, 0.046}, 14);
		blob(b, {0, 0.452, -0.01}, Vec3(0.022), 10);
	}
};

class DollHead : public ThingDef {
public:
	DollHead()
		: ThingDef({.id = "doll_head", .name = "Doll Head", .blurb = "Blinks once for yes. You haven't asked anything.",
		            .size = 1.7, .mass = 0.8, .friction = 0.4, .bounce = 0.2, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {ball_part(0.42, {0, 0.05, 0}), hull_frustum(0.16, -0.46, 0.2, -0.28, 10)}; }

	void build(B& b) const override {
		auto porcelain = [](const Vec3& p) {
			// crack and cheek look at x and y alone, so z has to keep them off the back of the
			// head.
			if (p.z > 0 && crack(p) < 0.0125) return Color(0.12, 0.06, 0.08);
			const double cheek = std::hypot(std::abs(p.x) - 0.215, p.y + 0.05);
			return lerp(Color(1.0, 0.48, 0.5), Color(1.0, 0.87, 0.8), p.z > 0 ? smoothstep(0.04, 0.095, cheek) : 1);
		};
		const Look hair = gloss({0.34, 0.08, 0.05}, 0.3);
		// The hair lies on her head like a cap, down to a fringe.
		auto locks = [](const Vec3& p) {
			const double head = ThingShapes::ellipsoid(p - Vec3(0, 0.06, -0.01), {0.435, 0.45, 0.435}), a = std::atan2(p.x, p.z);
			// Positive values cut the hair away. The smaller of the two counts, so it goes only
			// where a point is both below the fringe, at about y = 0.25, and in front of z = 0.1;
			// sides and back keep theirs.
			const double fringe = std::min(0.25 - p.y + 0.02 * std::sin(14 * a), 0.6 * (p.z - 0.1));
			return smax(head + 0.008 * std::sin(18 * a) * smoothstep(0.05, 0.25, std::hypot(p.x, p.z)), fringe, 0.04);
		};
		Pieces pieces = {{sd_ellipsoid({0, 0.04, 0}, {0.4, 0.425, 0.4}), gloss(porcelain, 0.08)},
		                 {sd_cyl({0, -0.38, 0}, 0.15, 0.09, 0.03), gloss(porcelain, 0.08), 0.06},
		                 {sd_torus({0, -0.43, 0}, 0.15, 0.03), gloss(porcelain, 0.08), 0.02},
		                 {sd_sphere({0, -0.025, 0.4}, 0.035), gloss(porcelain, 0.08), 0.03},
		                 {locks, hair, 0}};
		for (int s : {-1, 1})
			for (int k = 0; k < 4; ++k)
				pieces.push_back({sd_torus({s * (0.4 + 0.012 * (k % 2)), 0.1 - 0.105 * k, -0.02}, 0.045 - 0.004 * k, 0.052 - 0.004 * k), hair, 0});
		solid(b, pieces, {{-0.52, -0.5, -0.48}, {1.04, 1.04, 0.96}}, 0.029, 0.01);
		for (int s : {-1, 1}) eye(b, {0.145 * s, 0.08, 0.345}, s);
		b.mat(gloss({0.85, 0.03, 0.12}, 0.1));
		for (int s : {-1, 1}) blob(b, {0.022 * s, -0.135, 0.362}, {0.036, 0.026, 0.025}, 12, turned(Vec3(0, 0, 1), -0.35 * s));
		blob(b, {0, -0.16, 0.355}, {0.035, 0.02, 0.022}, 12);
		// A bow on top.
		const Look ribbon = gloss({0.15, 0.5, 0.95}, 0.25);
		b.mat(ribbon);
		for (int s : {-1, 1}) {
			blob(b, {0.13 * s, 0.48, 0.14}, {0.12, 0.075, 0.04}, 14, turned(Vec3(0, 0, 1), 0.35 * s));
			blob(b, {0.07 * s, 0.42, 0.2}, {0.035, 0.08, 0.02}, 10, turned(Vec3(0, 0, 1), 0.5 * s));
		}
		blob(b, {0, 0.475, 0.15}, Vec3(0.05), 12);
	}

private:
	static double crack(const Vec3& p) {
		static const Vec2 way[] = {{0.3, 0.24}, {0.2, 0.19}, {0.24, 0.12}, {0.13, -0.02}, {0.18, -0.09}, {0.1, -0.2}};
		static const Vec2 branch[] = {{0.24, 0.12}, {0.33, 0.05}, {0.3, -0.05}};
		double least = 1;
		// Keeps the shortest distance to a chain of points. t is the foot of the perpendicular as
		// a share of the piece, held between 0 and 1 so that it can't slide past an end. Two equal
		// points in a row would divide by zero, and the counts passed below must match the arrays.
		auto follow = [&](const Vec2* points, int count) {
			for (int i = 1; i < count; ++i) {
				const Vec2 at(p.x, p.y), along = points[i] - points[i - 1];
				const float t = clamped(glm::dot(at - points[i - 1], along) / glm::dot(along, along), 0, 1);
				least = std::min<double>(least, glm::distance(at, points[i - 1] + along * t));
			}
		};
		follow(way, 6);
		// The branch starts at the third point of the main crack, so the two join.
		follow(branch, 3);
		return least;
	}

	// Round and wide awake.
	static void eye(B& b, const Vec3& at, int side) {
		const Basis outward = turned(Vec3(0, 1, 0), 0.35 * side);
		auto lash = [&](const Vec3& from, const Vec3& to) { tube(b, {at + outward * from, at + outward * to}, 0.011, 0.005, 5); };
		b.mat(gloss(INK, 0.3));
		for (int k = -1; k <= 1; ++k) lash({0.045 * k, 0.075, 0.02}, {0.075 * k, 0.12, 0.04});
		// The ovals' fronts lie at 0.026, 0.037, 0.046, 0.05 and 0.052, so each later one shows in
		// front of the one before. The glint is at -0.015 in both eyes instead of being mirrored,
		// as if one light fell on them.
		auto part = [&](const Look& look, const Vec3& aside, const Vec3& radii) {
			b.mat(look);
			blob(b, at + outward * aside, radii, 14, outward);
		};
		part(gloss(INK, 0.2), {0, 0.006, -0.004}, {0.088, 0.088, 0.03});
		part(gloss({0.99, 0.99, 0.99}, 0.05), {0, 0, 0.002}, {0.076, 0.076, 0.035});
		part(gloss({0.1, 0.5, 1.0}, 0.05, 0.2), {0, -0.005, 0.018}, {0.047, 0.047, 0.028});
		part(gloss(INK, 0.03), {0, -0.005, 0.034}, {0.024, 0.024, 0.016});
		part(gloss(WHITE, 0.05, 0.8), {-0.015, 0.015, 0.044}, {0.011, 0.011, 0.008});
	}
};

class SheetGhost : public ThingDef {
public:
	SheetGhost()
		: ThingDef({.id = "sheet_ghost", .name = "Sheet Ghost", .blurb = "Four hundred threads to the inch and one unresolved matter.",
		            .size = 1.9, .mass = 0.8, .friction = 0.25, .bounce = 0.1, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {hull_frustum(0.34, -0.45, 0.24, 0.05, 14), ball_part(0.22, {0, 0.22, 0})}; }

	void build(B& b) const override {
		auto sheet = [](const Vec3& p) {
			// low is 0 above y = 0 and grows to 1 at -0.4, so the folds fade in toward the hem.
			const double a = std::atan2(p.z, p.x), low = smoothstep(0.0, -0.4, p.y), fold = std::cos(8 * a + 0.5);
			const double r = prof({{-0.47, 0.33}, {-0.2, 0.255}, {0.1, 0.2}, {0.24, 0.225}}, p.y) + 0.035 * fold * low;
			const double body = 0.85 * (std::hypot(p.x, p.z) - r), head = glm::distance(p, Vec3(0, 0.22, 0)) - 0.225;
			// The body is a column without a top, so above the head's middle only the head counts;
			// otherwise the sheet would go on upward.
			double d = p.y > 0.22 ? head : smin(body, head, 0.03);
			for (int s : {-1, 1}) d = smin(d, capsule(p, {0.15 * s, 0.0, 0.05}, {0.31 * s, 0.07 + 0.03 * s, 0.15}, 0.065), 0.07);
			// Cuts the column off at a wavy hem between about -0.47 and -0.41, highest where a
			// fold swings outward.
			return 0.9 * smax(d, -0.44 - p.y + 0.03 * fold, 0.045);
		};
		// The sheet is a filled solid. The dark colour on its underside, within 0.26 of the axis,
		// makes it look hollow.
		auto linen = [](const Vec3& p) { return p.y < -0.38 && std::hypot(p.x, p.z) < 0.26 ? Color(0.25, 0.25, 0.4) : Color(0.97, 0.98, 1.0); };
		solid(b, {{sheet, vinyl(linen, 0.6, 0.08)}}, {{-0.42, -0.5, -0.42}, {0.84, 0.98, 0.84}}, 0.023, 0.02, 0.3);
		b.mat(gloss(INK, 0.2));
		for (int s : {-1, 1}) blob(b, {0.08 * s, 0.26, 0.2}, {0.042, 0.064, 0.03}, 16, turned(Vec3(0, 0, 1), -0.15 * s));
		blob(b, {0, 0.13, 0.2}, {0.045, 0.055, 0.03}, 16);
		b.mat(vinyl({1.0, 0.55, 0.65}, 0.6));
		for (int s : {-1, 1}) blob(b, {0.14 * s, 0.18, 0.168}, {0.032, 0.02, 0.012}, 10, turned(Vec3(0, 1, 0), 0.6 * s));
	}
};

class SkullMug : public ThingDef {
public:
	SkullMug()
		: ThingDef({.id = "skull_mug", .name = "Skull Mug", .blurb = "Holds a pint, and a grudge. Not dishwasher safe.",
		            .size = 1.8, .mass = 1.0, .friction = 0.3, .bounce = 0.15, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {hull_ellipsoid({0.4, 0.34, 0.36}, {0, 0.1, 0}), box_part({0.4, 0.22, 0.38}, {0, -0.3, 0.04}),
		        box_part({0.1, 0.34, 0.14}, {0.55, 0, 0})};
	}

	void build(B& b) const override {
		const Look dark = vinyl({0.1, 0.03, 0.07}, 0.6), plain = gloss(BONE, 0.15);
		const Solid nose = mirrored(sd_cone({0.012, -0.05, 0}, {0.034, -0.115, 0}, 0.016, 0.03), 0);
		auto face = [=](const Vec3& p) {
			if (p.z < 0.1) return plain;
			// z is set to 0, so the nose is tested as a flat figure and its colour doesn't depend
			// on how far the surface bulges.
			if (nose({p.x, p.y, 0}) < 0) return dark;
			return std::abs(p.x) < 0.172 && std::abs(p.y + 0.26) < 0.07 ? gloss({0.15, 0.07, 0.06}, 0.15) : plain;
		};
		// The carved box cuts the skull level at 0.48 - 0.15 = 0.33, and the cylinder hollows it
		// down to 0.38 - 0.12 = 0.26.
		solid(b,
		      {{sd_ellipsoid({0, 0.1, -0.02}, {0.39, 0.35, 0.36}), face},
		       {sd_box({0, -0.27, 0.05}, {0.2, 0.15, 0.2}, 0.07), face, 0.08},
		       {mirrored(sd_ellipsoid({0.2, -0.09, 0.2}, {0.09, 0.05, 0.07}), 0), plain, 0.07},
		       {sd_chain(smooth({{0.33, 0.18, 0}, {0.5, 0.17, 0}, {0.58, 0.08, 0}, {0.57, -0.06, 0}, {0.47, -0.15, 0}, {0.26, -0.15, 0}}, 3), 0.048),
		        plain, 0.03},
		       carved(mirrored(sd_ellipsoid({0.15, 0.06, 0.34}, {0.115, 0.11, 0.13}, turned(Vec3(0, 0, 1), -0.2)), 0), dark),
		       carved(sd_ellipsoid({0, -0.09, 0.32}, {0.07, 0.065, 0.055})),
		       carved(sd_box({0, 0.48, -0.02}, {0.5, 0.15, 0.5}), plain),
		       carved(sd_cyl({0, 0.38, -0.02}, 0.24, 0.12, 0.02), vinyl({0.25, 0.1, 0.04}, 0.5))},
		      {{-0.44, -0.46, -0.42}, {1.1, 0.84, 0.84}}, 0.0255, 0.02, 0.4);
		b.mat(gloss({1.0, 1.0, 0.96}, 0.15));
		for (int i = 0; i < 6; ++i) {
			// The teeth follow a shallow arc: z is 0.2416 for the middle ones and 0.231 for the
			// outer ones at x = 0.135. Steps of 0.054 for a width of 0.048 leave gaps, where the
			// dark band painted by face shows.
			const double x = 0.054 * (i - 2.5), z = 0.242 - 0.6 * x * x;
			b.kit_box({x - 0.024, -0.325, z - 0.03}, {x + 0.024, -0.195, z + 0.026}, 0.012, 2);
		}
		b.mat(gloss({0.22, 0.08, 0.03}, 0.05));
		// The drink is filled to 0.3, under the rim at 0.33. Its radius is 0.002 more than the
		// hollow's, so no gap opens at the wall.
		spin(b, [](double) { return 0.242; }, 0.27, 0.3, 1, 32, {}, Transform::at({0, 0, -0.02}));
		b.mat(gloss({0.95, 0.8, 0.6}, 0.3));  // a swirl of milk
		Points swirl;
		for (int i = 0; i <= 20; ++i) swirl.emplace_back(0.008 * i * std::cos(0.5 * i), 0.298, -0.02 + 0.008 * i * std::sin(0.5 * i));
		tube(b, swirl, 0.014, 0.008, 6);
		b.mat(gloss({1.0, 0.1, 0.05}, 0.1, 0.8));
		for (int s : {-1, 1}) blob(b, {0.15 * s, 0.06, 0.26}, Vec3(0.032), 12);
	}
};

class Candelabra : public LiftedThing {
public:
	Candelabra()
		: LiftedThing(0.06, {.id = "candelabra", .name = "Candelabra", .blurb = "Lights itself at midnight. The draught is not a draught.",
		                     .size = 2.0, .mass = 1.2, .friction = 0.3, .bounce = 0.12, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_frustum(0.23, -0.45, 0.07, -0.3),          box_part({0.1, 0.36, 0.1}, {0, -0.12, 0}),
		        box_part({0.72, 0.1, 0.1}, {0, 0.04, 0}),       box_part({0.12, 0.3, 0.12}, {0, 0.2, 0}),
		        box_part({0.12, 0.26, 0.12}, {-0.32, 0.18, 0}), box_part({0.12, 0.26, 0.12}, {0.32, 0.18, 0})};
	}

	void make(B& b) const override {
		const Profile stem = {{-0.45, 0.23}, {-0.42, 0.22}, {-0.34, 0.09}, {-0.24, 0.045}, {-0.15, 0.075}, {-0.07, 0.045}, {0.02, 0.06}, {0.1, 0.04}};
		const Look enamel = metal({0.3, 0.02, 0.45}, 0.12, 0);
		// Each arm starts within the stem and ends at 0.32 to its side and 0.07 up, where build of
		// the side candle begins, so the two have to move together.
		auto arm = [](int s) { return smooth({{0, -0.02, 0}, {0.1 * s, -0.09, 0}, {0.24 * s, -0.08, 0}, {0.33 * s, -0.01, 0}, {0.32 * s, 0.07, 0}}); };
		spin(b, turned_by(stem), -0.45, 0.1, 44, 24, [&](double y) { b.mat(std::abs(y + 0.375) < 0.025 || std::abs(y + 0.15) < 0.02 ? enamel : OLD_GOLD); });
		for (int s : {-1, 1}) {
			b.mat(OLD_GOLD);
			tube(b, arm(s), 0.034, 0.028, 10);
			tube(b, smooth({{0.2 * s, -0.085, 0}, {0.17 * s, 0.0, 0}, {0.11 * s, 0.01, 0}, {0.11 * s, -0.035, 0}}), 0.018, 0.012, 8);
		}
		line_around(b, [&] {
			spin(b, wider(turned_by(stem), 0.011), -0.46, 0.1, 30, 20);
			for (int s : {-1, 1}) {
				const Points all = arm(s);
				// Skipping six points relies on smooth returning more than that for the five given
				// in arm.
				tube(b, {all.begin() + 6, all.end()}, 0.046, 0.04, 8);  // where it has left the stem
			}
			for (const Vec3& cup : {Vec3(0, 0.11, 0), Vec3(-0.32, 0.07, 0), Vec3(0.32, 0.07, 0)}) blob(b, cup + Vec3(0, 0.02, 0), {0.1, 0.045, 0.1}, 18);
		});
		candle(b, {0, 0.11, 0}, 0.195);
		candle(b, {-0.32, 0.07, 0}, 0.17);
		candle(b, {0.32, 0.07, 0}, 0.12);
	}

private:
	static void candle(B& b, const Vec3& at, double height) {
		b.mat(OLD_GOLD);
		spin(b, turned_by({{-0.02, 0.03}, {0.015, 0.085}, {0.035, 0.088}, {0.04, 0.06}}), -0.02, 0.04, 8, 20, {}, Transform::at(at));
		b.mat(gloss({0.98, 0.96, 0.9}, 0.25));
		blob(b, at + Vec3(0, 0.035, 0), {0.078, 0.014, 0.078}, 16);  // what ran down
		spin(b, [](double) { return 0.05; }, 0.03, height, 1, 16, {}, Transform::at(at));
		blob(b, at + Vec3(0, height, 0), {0.054, 0.018, 0.054}, 14);
		for (int i = 0; i < 4; ++i) {
			// The angle depends on the height, so the three candles drip in different places. The
			// four drips end at 0.35, 0.48, 0.61 and 0.74 of the height, so each is shorter than
			// the last.
			const double a = 1.7 * i + 9 * height, low = height * (0.35 + 0.13 * i);
			const Vec3 out(0.05 * std::cos(a), 0, 0.05 * std::sin(a));
			tube(b, {at + out + Vec3(0, height, 0), at + out + Vec3(0, low, 0)}, 0.012, 0.018, 6);
		}
		b.mat(vinyl(INK, 0.6));
		b.rod(at + Vec3(0, height, 0), at + Vec3(0, height + 0.035, 0), 0.007, 6);
		// y is measured from the foot of the flame, before it is moved into place, so the same
		// limits fit a candle of any height.
		auto flame = [&](double y) { b.mat(vinyl(lerp(Color(1.0, 0.98, 0.7), Color(1.0, 0.35, 0.02), smoothstep(0.03, 0.13, y)), 0.5, 1.0)); };
		spin(b, turned_by({{0.0, 0.0}, {0.045, 0.036}, {0.14, 0.0}}), 0, 0.14, 12, 14, flame, Transform::at(at + Vec3(0, height + 0.02, 0)));
	}
};

}  // namespace

// Nothing else in the file refers to the classes above, so one that is left out here would not be
// in the set.
ThingList haunted_attic_set() {
	return set_of<JackOLantern, Tombstone, TinyCoffin, Cauldron, Spellbook, MusicBox, DollHead, SheetGhost, SkullMug, Candelabra>("haunted_attic");
}
