/*
 * Defines ten toys and gathers them into one set under the key toy_box. Each class hands its
 * record of name, text and physical numbers to ThingDef, gives a few plain shapes from parts(),
 * and writes its detailed surface into the B it receives in build(). Rounded bodies are described
 * as distance functions, collected as pieces that carry their own look, and passed to solid();
 * boxes, blobs, rods and tubes take the look last set with b.mat(), so the order of those calls
 * matters. The plain shapes and the detailed ones share a coordinate frame but not their numbers,
 * so a change of size has to be made in both methods.
 */
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/kit/teeth.h"
#include "src/prizes/things/packs/packs.h"

// What lies at the bottom of a toy box, and on the stairs.

namespace {

using namespace SkinKit;
using namespace MeshKit;

// INK and CREAM are also defined in wrong_delivery.cpp with slightly different values. The unnamed
// namespace around them keeps the two sets apart.
constexpr Color INK(0.04, 0.04, 0.05), SILVER(0.8, 0.82, 0.86), RED(0.86, 0.08, 0.08), YELLOW(1.0, 0.82, 0.15), BLUE(0.12, 0.36, 0.9),
	CREAM(0.97, 0.95, 0.88);

class RubberChicken : public ThingDef {
public:
	RubberChicken()
		: ThingDef({.id = "rubber_chicken", .name = "Rubber Chicken", .blurb = "The punchline survived. The joke did not.",
		            .size = 2.6, .mass = 1.3, .friction = 0.5, .bounce = 0.05, .low = 0.1, .oversized = true}) {}

	std::vector<Part> parts() const override {
		// Body, head, beak and feet, much coarser than build(). The head box is 0.44 long about x
		// = 0.5, so it ends at 0.72, which is also how far the beak ball reaches (0.62 + 0.1).
		return {box_part({0.6, 0.42, 0.62}), box_part({0.44, 0.28, 0.22}, {0.5, 0.06, 0}), ball_part(0.1, {0.62, 0.02, 0}),
		        box_part({0.52, 0.1, 0.44}, {-0.4, -0.12, 0})};
	}

	void build(B& b) const override {
		const Look skin = gloss({1.0, 0.82, 0.12}, 0.35), orange = gloss({1.0, 0.45, 0.06}, 0.3), red = gloss({0.88, 0.1, 0.12}, 0.3);
		// Plucked: goose pimples all over.
		auto body = [round = sd_ellipsoid({0, 0, 0}, {0.31, 0.2, 0.22})](const Vec3& p) {
			// Taking a little off the distance pushes the surface outwards, so the skin rises
			// where the product of sines is positive and dips where it is negative, by 0.005 at
			// the most. The extra 25 * p.x slants the rows so that the bumps do not form a square
			// grid.
			return round(p) - 0.005 * std::sin(50 * p.x) * std::sin(50 * p.z + 25 * p.x);
		};
		Pieces pieces = {{body, skin},
		                 {sd_chain(smooth({{0.16, 0.03, 0}, {0.32, 0.11, 0.02}, {0.46, 0.08, 0}}), 0.07), skin, 0.05},
		                 {sd_ellipsoid({0.51, 0.07, 0}, {0.11, 0.1, 0.095}), skin},
		                 {sd_cone({0.58, 0.07, 0}, {0.74, 0.07, 0}, 0.05, 0.014), orange, 0.006},
		                 {sd_cone({0.57, 0.02, 0}, {0.69, -0.03, 0}, 0.042, 0.014), orange, 0.006},
		                 {sd_ellipsoid({0.58, -0.07, 0}, {0.03, 0.06, 0.025}), red, 0.006},
		                 {sd_ellipsoid({-0.3, 0.1, 0}, {0.13, 0.045, 0.1}, turned(Vec3(0, 0, 1), -0.5)), skin}};
		// The comb drops with the square of i to follow the round of the head: the heights are
		// 0.18, 0.168 and 0.132.
		for (int i = 0; i < 3; ++i) pieces.push_back({sd_sphere({0.45 + 0.06 * i, 0.18 - 0.012 * i * i, 0}, 0.045), red, 0.012});
		// One pass for each side. Whatever is multiplied by s, positions in z as well as the turn
		// of the wing, mirrors across the plane z = 0.
		for (int s : {-1, 1}) {
			// Shared by the end of the leg and the root of the three toes, so the foot stays
			// joined when it is moved.
			const Vec3 ankle(-0.48, -0.12, 0.15 * s);
			pieces.push_back({sd_ellipsoid({0.02, 0, 0.22 * s}, {0.17, 0.055, 0.1}, turned(Vec3(0, 1, 0), 0.4 * s)), skin});
			pieces.push_back({sd_sphere({0.55, 0.11, 0.078 * s}, 0.03), gloss(INK, 0.1), 0.003});
			pieces.push_back({sd_chain({{-0.15, -0.1, 0.1 * s}, ankle}, 0.036), orange, 0.01});
			for (int toe = -1; toe <= 1; ++toe) pieces.push_back({sd_cone(ankle, ankle + Vec3(-0.13, 0, 0.07 * toe), 0.03, 0.018), orange, 0.01});
		}
		// The box is a corner and a size, not two corners: x runs from -0.66 to -0.66 + 1.44 =
		// 0.78. It has to enclose the pieces with a little room; the upper beak, for one, ends at
		// 0.74 + 0.014 = 0.754.
		solid(b, pieces, {{-0.66, -0.24, -0.34}, {1.44, 0.48, 0.68}}, 0.02, 0.025);
	}
};

class ToyDinosaur : public ThingDef {
public:
	ToyDinosaur()
		: ThingDef({.id = "toy_dinosaur", .name = "Toy Dinosaur", .blurb = "Sixty-six million years late for dinner. Still hungry.",
		            .size = 2.7, .mass = 1.6, .friction = 0.5, .bounce = 0.1, .low = 0.3, .oversized = true}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.76, 0.6, 0.5}), box_part({0.4, 0.32, 0.28}, {0.52, 0.32, 0}), box_part({0.5, 0.24, 0.28}, {-0.52, -0.06, 0}),
		        box_part({0.5, 0.3, 0.46}, {0, -0.3, 0})};
	}

	void build(B& b) const override {
		auto hide = [](const Vec3& p) {
			// Tested first, so the belly stays free of dark blotches.
			if (p.y < -0.1 && std::abs(p.z) < 0.1) return Color(0.8, 0.9, 0.45);  // belly
			// Three waves multiplied pass 0.45 only where all of them are strong together, which
			// gives separate blotches instead of stripes. The 11 * p.x inside the second wave
			// shifts the pattern along the body so it does not repeat in straight rows.
			return std::sin(19 * p.x + 2) * std::sin(17 * p.y + 11 * p.x) * std::cos(15 * p.z) > 0.45 ? Color(0.08, 0.44, 0.16)
			                                                                                          : Color(0.24, 0.7, 0.22);
		};
		// This is a LookAt and not a Look because its colour is worked out from the point on the
		// surface.
		const LookAt green = gloss(hide, 0.3);
		const Look plate = gloss({1.0, 0.42, 0.06}, 0.3), white = gloss(CREAM, 0.2), ink = gloss(INK, 0.1);
		Pieces pieces = {{sd_ellipsoid({0, 0, 0}, {0.36, 0.25, 0.22}), green},
		                 {sd_chain({{0.22, 0.08, 0}, {0.38, 0.22, 0}}, 0.12), green, 0.06},
		                 {sd_ellipsoid({0.5, 0.33, 0}, {0.19, 0.12, 0.125}), green},
		                 {sd_cone({-0.28, 0, 0}, {-0.7, -0.08, 0}, 0.15, 0.03), green, 0.06}};
		// Both the height of the centre and the half height shrink with i * i. The middle plate is
		// centred at 0.25 with a half height of 0.15; the outer two sit at 0.19 with 0.102.
		for (int i = -2; i <= 2; ++i)  // a crest along the back
			pieces.push_back({sd_ellipsoid({-0.03 + 0.125 * i, 0.25 - 0.015 * i * i, 0}, {0.062, 0.15 - 0.012 * i * i, 0.03}), plate, 0.006});
		for (int s : {-1, 1}) {
			// The teeth move inwards by 0.018 for each 0.042 forwards, to follow the narrowing
			// snout. The last one is at x = 0.666, where the head is about 0.061 wide on each
			// side, and its z of 0.058 keeps it at the lip.
			for (int i = 0; i < 4; ++i)
				pieces.push_back(
					{sd_cone({0.54 + 0.042 * i, 0.3, (0.112 - 0.018 * i) * s}, {0.54 + 0.042 * i, 0.25, (0.114 - 0.018 * i) * s}, 0.019, 0.006),
				     white, 0});
			pieces.push_back({sd_sphere({0.5, 0.41, 0.09 * s}, 0.05), white, 0.004});
			// The centre of the pupil lies about 0.04 from that of the white, so with its radius
			// of 0.024 it reaches 0.064 and shows outside the white's 0.05.
			pieces.push_back({sd_sphere({0.527, 0.418, 0.118 * s}, 0.024), ink, 0.002});
			for (double x : {0.16, -0.17}) {
				pieces.push_back({sd_capsule({x, -0.16, 0.14 * s}, {x + 0.01, -0.37, 0.15 * s}, 0.085), green, 0.05});
				// Three claws at the front of the foot. Their lowest point, -0.425 - 0.024 =
				// -0.449, stays just above the sole at -0.37 - 0.085 = -0.455, so the toy stands
				// on its soles.
				for (int claw = -1; claw <= 1; ++claw)
					pieces.push_back({sd_sphere({x + 0.085, -0.425, 0.15 * s + 0.045 * claw}, 0.024), white, 0.003});
			}
		}
		solid(b, pieces, {{-0.76, -0.48, -0.28}, {1.5, 0.98, 0.56}}, 0.0234, 0.03);
	}
};

class YoYo : public ThingDef {
public:
	YoYo()
		: ThingDef({.id = "yo_yo", .name = "Yo-Yo", .blurb = "Its whole career is ups and downs. Mostly the second thing.",
		            .size = 1.8, .mass = 0.8, .friction = 0.35, .bounce = 0.3}) {}

	// One disc covers both halves and the gap between them. The ends of the axle and the loose
	// string lie outside it.
	std::vector<Part> parts() const override { return {disc_hull(0.36, 0.17, {0, 0, 0}, 16)}; }

	void build(B& b) const override {
		// Strokes in the plane y = 0. The first two meet at (-0.15, 0, 0) and form a Y, the ring
		// forms an O.
		const Solid letters[] = {sd_chain({{-0.2, 0, -0.08}, {-0.15, 0, 0}, {-0.15, 0, 0.08}}, 0.021),
		                         sd_chain({{-0.1, 0, -0.08}, {-0.15, 0, 0}}, 0.021), sd_chain(arc(0.15, 0, 0.055, 0, TAU), 0.021)};
		// Captures by value, so the function carries its own copy of the strokes and does not lean
		// on the local array.
		auto painted = [=](const Vec3& p) {
			double r = std::hypot(p.x, p.z);
			// The order of the tests makes the rings: the sides of the gap and the outer rim
			// first, then yellow from 0.245 to 0.285, and only inside that the letters.
			if (std::abs(p.y) < 0.07 || r > 0.285) return RED;
			if (r > 0.245) return YELLOW;
			// Drops the point into the plane of the strokes, since the face itself is far from y =
			// 0 and would never count as inside a letter. On the lower face x is negated, because
			// seen from below it runs the other way and the word would read backwards.
			const Vec3 read(p.y > 0 ? p.x : -p.x, 0, p.z);
			return std::ranges::any_of(letters, [&](const Solid& letter) { return letter(read) < 0; }) ? CREAM : RED;
		};
		// Each half spans 0.105 - 0.072 = 0.033 to 0.177 from the middle, which leaves a gap 0.066
		// wide. The wound string is 0.06 to each side, so it reaches into both halves and leaves
		// no slit.
		auto half = [](double s) { return sd_cyl({0, 0.105 * s, 0}, 0.355, 0.072, 0.05); };
		const Look string = vinyl(CREAM, 0.8);
		// The string comes out of the gap and lies over the side with its loop for a finger.
		const Points loose = smooth({{0.2, 0, 0.1},
		                             {0.32, 0, 0.2},
		                             {0.37, 0.04, 0.19},
		                             {0.34, 0.16, 0.16},
		                             {0.25, 0.19, 0.15},
		                             {0.12, 0.19, 0.17},
		                             {0.04, 0.19, 0.23},
		                             {0.08, 0.19, 0.31},
		                             {0.17, 0.19, 0.28},
		                             {0.2, 0.19, 0.18}});
		solid(b,
		      {{half(1), gloss(painted, 0.15)},
		       {half(-1), gloss(painted, 0.15)},
		       {sd_cyl({0, 0, 0}, 0.2, 0.06), string, 0},
		       {sd_cyl({0, 0, 0}, 0.07, 0.195, 0.02), metal(SILVER, 0.2), 0.002}},
		      {{-0.4, -0.21, -0.4}, {0.8, 0.44, 0.8}}, 0.022, 0.004);
		// solid() got its looks with its pieces; the tube has none of its own and needs this one
		// set first.
		b.mat(string);
		// Where the string lies at y = 0.19 its underside is at 0.19 - 0.014 = 0.176, a hair below
		// the face at 0.177, so it rests there without floating.
		tube(b, loose, 0.014, 0.014, 6);
	}
};

class Jack : public ThingDef {
public:
	Jack()
		: ThingDef({.id = "jack", .name = "Jack", .blurb = "Best found with the eyes. Usually found with the foot.",
		            .size = 1.6, .mass = 0.5, .friction = 0.3, .bounce = 0.2}) {}

	// The hull of six tips is an octahedron, whose flat faces let the jack settle on three points
	// at a time. The spaces between the arms are filled in here, unlike in build().
	std::vector<Part> parts() const override { return {hull({{-0.5, 0, 0}, {0.5, 0, 0}, {0, -0.5, 0}, {0, 0.5, 0}, {0, 0, -0.5}, {0, 0, 0.5}})}; }

	void build(B& b) const override {
		const Look steel = metal({0.78, 0.8, 0.85}, 0.16), blue = gloss({0.16, 0.38, 0.9}, 0.2);
		Pieces pieces = {{sd_sphere({0, 0, 0}, 0.135), blue}};
		for (int axis = 0; axis < 3; ++axis)
			for (int end : {-1, 1}) {
				Vec3 tip(0, 0, 0);
				// Only one coordinate is set, so the two loops give six arms, one each way along
				// the three axes.
				tip[axis] = 0.4 * end;
				pieces.push_back({sd_cone({0, 0, 0}, tip, 0.066, 0.04), steel, 0.006});
				// The knob sits a little past the end of the arm, at 0.432, and reaches 0.432 +
				// 0.088 = 0.52, inside the box that ends at 0.55.
				pieces.push_back({sd_sphere(tip * 1.08, 0.088), steel, 0.03});
			}
		solid(b, pieces, {Vec3(-0.55), Vec3(1.1)}, 0.022);
	}
};

class Marble : public ThingDef {
public:
	Marble()
		: ThingDef({.id = "marble", .name = "Cat's Eye Marble", .blurb = "Won from a boy named Kevin. Kevin is forty now and still asks.",
		            .size = 1.5, .mass = 1.0, .friction = 0.12, .bounce = 0.5}) {}

	std::vector<Part> parts() const override { return {ball_part(0.32)}; }

	void build(B& b) const override {
		auto swirl = [](const Vec3& p) {
			// The sine inside the sine bends the bands, which would otherwise be straight sheets
			// through the glass.
			double wave = std::sin(17 * p.x + 2 * std::sin(8 * p.y + 5 * p.z) + 6 * p.z);
			// The higher limit has to come first: a wave of 0.8 passes both tests and should be
			// white.
			return wave > 0.75 ? Color(0.97, 0.97, 0.95) : wave > 0.2 ? YELLOW : Color(0.08, 0.2, 0.75);
		};
		solid(b, {{sd_sphere({0, 0, 0}, 0.318), gloss(swirl, 0.04)}}, {Vec3(-0.36), Vec3(0.72)}, 0.0225, 0.01);
	}
};

class SpinningTop : public ThingDef {
public:
	SpinningTop()
		: ThingDef({.id = "spinning_top", .name = "Spinning Top", .blurb = "Has been dizzy since 1962. Please do not start it again.",
		            .size = 1.8, .mass = 0.9, .friction = 0.3, .bounce = 0.15, .low = 0.2}) {}

	std::vector<Part> parts() const override {
		Points points;
		for (int i = 0; i < 12; ++i) {
			double a = TAU * (i + 0.5) / 12;
			// Three rings of twelve points, at the widest part, under the belly and up the handle.
			// The first entry spells out std::pair so that the others can be bare braces.
			for (auto [r, y] : {std::pair(0.3, 0.05), {0.14, -0.2}, {0.06, 0.4}}) points.emplace_back(r * std::cos(a), y, r * std::sin(a));
		}
		points.insert(points.end(), {{0, -0.4, 0}, {0, 0.52, 0}});
		return {hull(points)};
	}

	void build(B& b) const override {
		auto bands = [](const Vec3& p) {
			const Color colors[] = {RED, YELLOW, BLUE};
			// Bands 1/8 high, counted from y = -0.3. At y = 0.1 that is floor(3.2) = 3, which
			// wraps to red. Below -0.3 the count is negative, and floor_mod keeps the index within
			// the array where a plain % would not: -1 becomes 2, blue.
			return colors[floor_mod(int(std::floor((p.y + 0.3) * 8)), 3)];
		};
		// The belly and the cone below it share the same bands, which depend on height alone, so
		// the rings run on unbroken over the joint.
		solid(b,
		      {{sd_ellipsoid({0, 0.05, 0}, {0.31, 0.17, 0.31}), gloss(bands, 0.2)},
		       {sd_cone({0, -0.34, 0}, {0, -0.02, 0}, 0.03, 0.24), gloss(bands, 0.2), 0.03},
		       {sd_cone({0, -0.42, 0}, {0, -0.3, 0}, 0.012, 0.04), metal(SILVER, 0.2)},
		       {sd_cyl({0, 0.32, 0}, 0.036, 0.14), vinyl({0.85, 0.66, 0.4}, 0.5)},
		       {sd_ellipsoid({0, 0.47, 0}, {0.08, 0.06, 0.08}), gloss(RED, 0.2)}},
		      {{-0.34, -0.45, -0.34}, {0.68, 1.0, 0.68}}, 0.022, 0.01);
	}
};

class ToyRobot : public ThingDef {
public:
	ToyRobot()
		: ThingDef({.id = "toy_robot", .name = "Tin Robot", .blurb = "Programmed to walk off tables. Has never once failed.",
		            .size = 1.8, .mass = 1.2, .friction = 0.4, .bounce = 0.15}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.58, 0.4, 0.4}, {0, -0.08, 0}),         box_part({0.44, 0.4, 0.46}, {0, 0.3, 0.04}),
		        box_part({0.5, 0.14, 0.3}, {0, -0.37, 0.02}),      box_part({0.14, 0.22, 0.3}, {0.38, -0.14, 0.12}),
		        box_part({0.14, 0.22, 0.3}, {-0.38, -0.14, 0.12}), box_part({0.22, 0.24, 0.08}, {0, 0, -0.26})};
	}

	void build(B& b) const override {
		const Look tin = metal({0.76, 0.78, 0.82}, 0.35, 0.85), bright = metal({0.85, 0.87, 0.9}, 0.25, 0.9),
				   dark = metal({0.4, 0.42, 0.47}, 0.4, 0.8);
		// Takes a centre and half sizes and turns them into the two corners that kit_box wants. It
		// also leaves its look set on b, so code after it that draws something else must set its
		// own.
		auto box = [&](const Look& look, const Vec3& at, const Vec3& half, double round) {
			b.mat(look);
			b.kit_box(at - half, at + half, round, 3);
		};
		box(tin, {0, -0.08, 0}, {0.27, 0.19, 0.18}, 0.03);
		box(tin, {0, 0.28, 0}, {0.2, 0.15, 0.16}, 0.035);
		box(dark, {0, 0.115, 0}, {0.1, 0.03, 0.1}, 0.01);
		box(dark, {0, -0.28, 0.01}, {0.2, 0.03, 0.12}, 0.01);
		box(dark, {0, -0.37, 0.02}, {0.25, 0.07, 0.15}, 0.03);
		box(dark, {0, -0.1, 0.18}, {0.2, 0.1, 0.012}, 0.005);
		box(dark, {0, 0.2, 0.155}, {0.12, 0.04, 0.012}, 0.004);
		// Bars over the dark mouth plate. They end at z = 0.173 and the plate at 0.167, so they
		// stand out by 0.006.
		for (int i = 0; i < 5; ++i) box(bright, {-0.088 + 0.044 * i, 0.2, 0.165}, {0.011, 0.036, 0.008}, 0.003);
		const Color lamps[] = {RED, YELLOW, {0.2, 0.85, 0.3}};
		for (int i = 0; i < 3; ++i) {
			b.mat(gloss(lamps[i], 0.15, 0.35));
			blob(b, {-0.12 + 0.12 * i, -0.07, 0.19}, {0.034, 0.034, 0.018}, 12);
		}
		box(bright, {0, -0.155, 0.192}, {0.16, 0.014, 0.006}, 0.003);
		b.mat(dark);
		b.rod({0, 0.42, 0}, {0, 0.49, 0}, 0.012, 8);
		b.mat(gloss(RED, 0.15, 0.5));
		blob(b, {0, 0.5, 0}, Vec3(0.042), 14);
		for (int s : {-1, 1}) {
			b.mat(bright);
			blob(b, {0.09 * s, 0.33, 0.155}, {0.072, 0.072, 0.02}, 18);
			b.mat(gloss({1.0, 0.12, 0.05}, 0.1, 0.6));
			// Smaller than the bright disc behind it but further forward, 0.195 against 0.175, so
			// a bright rim is left around the red eye.
			blob(b, {0.09 * s, 0.33, 0.165}, {0.052, 0.052, 0.03}, 16);
			b.mat(bright);
			blob(b, {0.215 * s, 0.29, 0}, {0.025, 0.06, 0.06}, 14);
			b.mat(dark);
			tube(b, smooth({{0.27 * s, 0, 0}, {0.37 * s, -0.05, 0.01}, {0.38 * s, -0.14, 0.1}}), 0.045, 0.04, 10);
			b.mat(tin);
			// The offset of the finger is added before the product with s, so both hands are
			// mirror images. The pair spreads to 0.05 either side of the wrist and closes again to
			// 0.03, like a claw.
			for (int finger : {-1, 1})
				tube(b, {{0.38 * s, -0.15, 0.11}, {(0.38 + 0.05 * finger) * s, -0.17, 0.18}, {(0.38 + 0.03 * finger) * s, -0.19, 0.24}}, 0.024, 0.016,
				     8);
		}
		b.mat(metal({0.95, 0.72, 0.2}, 0.3, 0.9));
		// Starts 0.01 inside the back of the body, which is at z = -0.18, so the key does not
		// hover.
		b.rod({0, 0, -0.17}, {0, 0, -0.26}, 0.02, 8);
		for (int s : {-1, 1})
			b.revolve({{0.035, -0.012}, {0.075, -0.012}, {0.075, 0.012}, {0.035, 0.012}}, 20,
			          {turned(Vec3(1, 0, 0), PI / 2), Vec3(0.065 * s, 0, -0.27)}, {1, 1, 1, 1}, true);
	}
};

class BuildingBrick : public ThingDef {
public:
	BuildingBrick()
		: ThingDef({.id = "building_brick", .name = "Red Brick", .blurb = "Feared by every parent who walks at night.",
		            .size = 1.7, .mass = 1.0, .friction = 0.35, .bounce = 0.15}) {}

	// The box goes from 0.04 - 0.23 = -0.19, the foot of the walls, to 0.27, the top of the studs.
	// The hollow below is closed here.
	std::vector<Part> parts() const override { return {box_part({0.82, 0.46, 0.42}, {0, 0.04, 0})}; }

	void build(B& b) const override {
		const Color red(0.88, 0.07, 0.06);
		b.mat(gloss(red, 0.15));
		// Hollow below, with the tubes that hold on to the next one.
		b.kit_box({-0.41, 0.1, -0.21}, {0.41, 0.2, 0.21}, 0.012, 2);
		for (int s : {-1, 1}) {
			// The walls stop at 0.19, inside the slab that ends at 0.2, and the short ones stop at
			// z = 0.2, inside the long ones. That way no two outer faces fall in the same plane.
			b.kit_box({-0.41, -0.19, 0.19 * s - 0.02}, {0.41, 0.19, 0.19 * s + 0.02}, 0.012, 2);
			b.kit_box({0.39 * s - 0.02, -0.19, -0.2}, {0.39 * s + 0.02, 0.19, 0.2}, 0.012, 2);
		}
		// Each tube stands in the middle of four studs and runs 0.01 up into the slab, which
		// starts at 0.1.
		for (double x : {-0.2, 0.0, 0.2})
			b.revolve({{0.055, -0.18}, {0.085, -0.18}, {0.085, 0.11}, {0.055, 0.11}}, 20, Transform::at({x, 0, 0}), {1, 1, 0.4, 0.4}, true);
		b.mat(gloss(red.lightened(0.06), 0.15));
		// Four by two studs, 0.2 apart and centred on the brick. Their profile starts at 0.19, a
		// little below the top of the slab, so no gap shows at the foot.
		for (int x = 0; x < 4; ++x)
			for (int z = 0; z < 2; ++z)
				b.revolve({{0.068, 0.19}, {0.068, 0.255}, {0.064, 0.265}, {0.055, 0.27}, {0, 0.27}}, 24,
				          Transform::at({-0.3 + 0.2 * x, 0, -0.1 + 0.2 * z}), {0.5, 1, 1, 1, 1});
	}
};

class WhoopeeCushion : public ThingDef {
public:
	WhoopeeCushion()
		: ThingDef({.id = "whoopee_cushion", .name = "Whoopee Cushion", .blurb = "Has been waiting for you to sit down. No hurry.",
		            .size = 1.8, .mass = 0.5, .friction = 0.5, .bounce = 0.1}) {}

	std::vector<Part> parts() const override { return {disc_hull(0.46, 0.15), box_part({0.2, 0.12, 0.16}, {-0.55, 0, 0.1})}; }

	void build(B& b) const override {
		const Color pink(0.95, 0.4, 0.5);
		auto print = [=](const Vec3& p) {
			if (std::hypot(p.x, p.z) > 0.415) return Color(0.8, 0.16, 0.32);  // the seam
			// The veins are at full strength only where the wave is near its peaks, and even there
			// the colour goes just 35 percent of the way to the darker pink.
			return lerp(pink, Color(0.8, 0.25, 0.38), 0.35 * smoothstep(0.55, 1, std::abs(std::sin(31 * p.x + 17 * p.z))));
		};
		// The two shapes are made once and kept in the function, which is then called for many
		// points. smin rounds the crease where the swollen middle meets the flat seam.
		auto bladder = [full = sd_ellipsoid({0, 0, 0}, {0.43, 0.15, 0.43}), seam = sd_cyl({0, 0, 0}, 0.46, 0.016, 0.012)](const Vec3& p) {
			return smin(full(p), seam(p), 0.02);
		};
		const Basis along_x = turned(Vec3(0, 0, 1), PI / 2);
		// The neck, its rim and the hole are cylinders along y that along_x lays on their side.
		// The hole runs from x = -0.70 to -0.58 and the rim ends at -0.63, so the mouth is 0.05
		// deep.
		solid(b,
		      {{bladder, gloss(print, 0.3)},
		       {sd_cyl({-0.5, 0, 0.1}, 0.055, 0.1, 0.02, along_x), vinyl({0.45, 0.22, 0.1}, 0.4), 0.006},
		       {sd_cyl({-0.6, 0, 0.1}, 0.075, 0.03, 0.015, along_x), vinyl({0.35, 0.16, 0.07}, 0.4), 0.006},
		       carved(sd_cyl({-0.64, 0, 0.1}, 0.04, 0.06, 0, along_x), vinyl(INK, 0.8))},
		      {{-0.7, -0.18, -0.5}, {1.2, 0.36, 1.0}}, 0.022, 0.01);
		b.mat(gloss(INK, 0.2));
		// Solves the ellipsoid of the bladder for its height, so the face follows the curve: at
		// (0.14, -0.07) it gives about 0.14. The point must stay within 0.43 of the middle, or the
		// root is of a negative number. The radii repeat those of the bladder and have to change
		// with them.
		auto on_top = [](double x, double z) { return Vec3(x, 0.15 * std::sqrt(1 - (x * x + z * z) / (0.43 * 0.43)), z); };
		auto line = [&](const std::vector<Vec2>& through) {
			Points points;
			for (const Vec2& at : through) points.push_back(on_top(at.x, at.y));
			tube(b, smooth(points), 0.02, 0.02, 8);
		};
		for (int s : {-1, 1}) {
			blob(b, on_top(0.14 * s, -0.07), Vec3(0.038));
			// The side offsets are not multiplied by s, so the brows are not mirrored but slant
			// the same way.
			line({{0.14 * s - 0.07, -0.125}, {0.14 * s, -0.15}, {0.14 * s + 0.07, -0.155}});
		}
		line({{-0.12, 0.08}, {-0.04, 0.12}, {0.06, 0.12}, {0.15, 0.06}, {0.19, 0.02}});
	}
};

class WindupTeeth : public ThingDef {
public:
	WindupTeeth()
		: ThingDef({.id = "windup_teeth", .name = "Chattering Teeth", .blurb = "Never stops talking. Says nothing. Very popular.",
		            .size = 1.7, .mass = 1.1, .friction = 0.4, .bounce = 0.2}) {}

	std::vector<Part> parts() const override {
		return {box_part({0.76, 0.62, 0.48}, {0, 0, 0.01}), box_part({0.5, 0.16, 0.36}, {0, -0.32, 0.07}),
		        box_part({0.16, 0.26, 0.12}, {0.47, 0, 0})};
	}

	void build(B& b) const override {
		// The shared teeth come as a list of pieces; feet and key are added to it so that one
		// solid() call makes the whole toy.
		Pieces pieces = teeth(0.36, 0.1);
		const Look shoe = gloss({1.0, 0.5, 0.08}, 0.3), tin = metal({0.78, 0.8, 0.85}, 0.3, 0.9);
		for (int s : {-1, 1}) {
			pieces.push_back({sd_capsule({0.15 * s, -0.2, 0}, {0.15 * s, -0.3, 0.03}, 0.04), shoe});
			pieces.push_back({sd_ellipsoid({0.16 * s, -0.33, 0.09}, {0.11, 0.07, 0.17}), shoe});
		}
		pieces.push_back({sd_capsule({0.3, 0, 0}, {0.44, 0, 0}, 0.024), tin, 0.004});
		// Each loop reaches 0.045 + 0.022 = 0.067 from its centre at 0.068, so the two nearly
		// touch in the middle, where the end of the shaft joins them.
		for (int s : {-1, 1}) pieces.push_back({sd_torus({0.49, 0.068 * s, 0}, 0.045, 0.022, turned(Vec3(1, 0, 0), PI / 2)), tin});
		solid(b, pieces, {{-0.42, -0.42, -0.25}, {1.0, 0.74, 0.52}}, 0.0225, 0.012);
	}
};

}  // namespace

// The way out of this file. The classes are hidden in the unnamed namespace, so a new toy has to
// be named in this list to be part of the set.
ThingList toy_box_set() {
	return set_of<RubberChicken, ToyDinosaur, YoYo, Jack, Marble, SpinningTop, ToyRobot, BuildingBrick, WhoopeeCushion, WindupTeeth>("toy_box");
}
