/*
 * Defines ten lawn-sale prizes and hands them out as one set through yard_sale_set. Each prize
 * gives its traits to its base class, then describes itself twice: a rough body of boxes, hulls
 * and balls, and a detailed mesh added to the builder. The two share no numbers, so a shape moved
 * in one has to be moved in the other by hand. Meshes mix solids, made from distance functions
 * that carry their own looks, with direct shapes such as tubes and boxes, which take the look last
 * given to b.mat. That makes the order of b.mat calls matter. Two prizes derive from LiftedThing
 * and fill own_parts and make in place of parts and build.
 */
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

// What stands on the lawn with a price on it. Nobody will carry it back in.

namespace {

using namespace SkinKit;
using namespace MeshKit;

constexpr Color INK(0.04, 0.04, 0.05), CREAM(0.97, 0.95, 0.9);
// A quarter turn about y sends the z axis to x. An outline drawn in xy and thickened along z
// therefore ends up facing along x, which is how the trophy's stars look out of its front.
const Basis ACROSS = turned(Vec3(0, 1, 0), PI / 2);  // what stands in xy stands in zy

class TrafficCone : public ThingDef {
public:
	TrafficCone()
		: ThingDef({.id = "traffic_cone", .name = "Traffic Cone", .blurb = "It has seen things. Mostly bumpers.",
		            .size = 2.7, .mass = 1.3, .friction = 0.5, .bounce = 0.2, .low = 0.3, .oversized = true}) {}

	// A box part takes its full size and then its centre: 0.06 high around -0.37 spans -0.40 to
	// -0.34, the same slab that kit_box in build gives by its two corners.
	std::vector<Part> parts() const override { return {box_part({0.5, 0.06, 0.5}, {0, -0.37, 0}), hull_frustum(0.19, -0.34, 0.04, 0.4)}; }

	void build(B& b) const override {
		auto bands = [](const Vec3& p) {
			// Share of the way up the cone, 0 at y = -0.34 and 1 at 0.4. The lower white band, 0.3
			// to 0.43, thus lies between about y = -0.118 and -0.022. The radius further down uses
			// the same two numbers, so a taller cone needs both changed.
			double t = (p.y + 0.34) / 0.74;
			return (t > 0.3 && t < 0.43) || (t > 0.54 && t < 0.67) ? gloss({0.95, 0.95, 0.9}, 0.3) : vinyl({1.0, 0.32, 0.03}, 0.42);
		};
		b.mat(vinyl(INK.lightened(0.04), 0.6));
		b.kit_box({-0.25, -0.4, -0.25}, {0.25, -0.34, 0.25}, 0.02, 3);
		b.mat(vinyl({1.0, 0.32, 0.03}, 0.42));
		blob(b, {0, -0.34, 0}, {0.22, 0.025, 0.22}, 32);
		// The box after the pieces is a low corner and a size, not two corners: -0.37 + 0.79
		// reaches y = 0.42, just over the cone's top at 0.4. Enlarge it whenever the shape grows.
		// The slab is a separate mesh and may stick out below it.
		solid(b,
		      {{sd_spun([](double y) { return lerp(0.19, 0.045, (y + 0.34) / 0.74); }, -0.35, 0.4, 0.01), bands},
		       carved(sd_cyl({0, 0.4, 0}, 0.026, 0.06), vinyl(INK, 0.8))},
		      {{-0.22, -0.37, -0.22}, {0.44, 0.79, 0.44}}, 0.018, 0.01);
	}
};

class BowlingPin : public ThingDef {
public:
	BowlingPin()
		: ThingDef({.id = "bowling_pin", .name = "Bowling Pin", .blurb = "One of ten. The other nine fell over and were never the same.",
		            .size = 2.4, .mass = 1.2, .friction = 0.3, .bounce = 0.25, .low = 0.25, .oversized = true}) {}

	std::vector<Part> parts() const override {
		return {hull_frustum(0.1, -0.45, 0.135, -0.2), hull_frustum(0.135, -0.2, 0.06, 0.2), ball_part(0.08, {0, 0.36, 0})};
	}

	void build(B& b) const override {
		// A Profile lists height first and radius second, from the bottom up. The points given to
		// b.revolve are the other way round, radius first, so numbers can't be copied from one to
		// the other as they stand.
		const Profile lathe = {{-0.45, 0.088}, {-0.2, 0.137}, {0.22, 0.052}, {0.37, 0.08}};
		auto stripes = [](const Vec3& p) {
			// Two red rings, each 0.045 high, with 0.03 of cream between them from y = 0.135 to
			// 0.165. They sit on the narrowing neck, below the ball of the head.
			bool red = (p.y > 0.09 && p.y < 0.135) || (p.y > 0.165 && p.y < 0.21);
			return red ? Color(0.88, 0.04, 0.07) : CREAM;
		};
		solid(b, {{sd_spun(turned_by(lathe), -0.45, 0.38, 0.02), gloss(stripes, 0.15)}, {sd_sphere({0, 0.365, 0}, 0.086), gloss(CREAM, 0.15), 0.02}},
		      {{-0.16, -0.48, -0.16}, {0.32, 0.97, 0.32}}, 0.018);
	}
};

class GardenGnome : public LiftedThing {
public:
	GardenGnome()
		: LiftedThing(0.24, {.id = "garden_gnome", .name = "Garden Gnome", .blurb = "Fishing since April. There has never been a pond.",
		                     .size = 2.3, .mass = 1.3, .friction = 0.45, .bounce = 0.12, .low = 0.3, .oversized = true, .front = PI / 2}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_frustum(0.2, -0.4, 0.15, 0.06), ball_part(0.1, {0.03, 0.13, 0}), hull_frustum(0.12, 0.17, 0.03, 0.5, 10),
		        box_part({0.32, 0.16, 0.44}, {0.06, -0.12, 0})};
	}

	void make(B& b) const override {
		const Color blue(0.12, 0.3, 0.85), red(0.88, 0.06, 0.05), white(0.96, 0.95, 0.92);
		const Look skin = vinyl({0.96, 0.7, 0.58}, 0.4), hair = vinyl(white, 0.8), ink = gloss({0.03, 0.03, 0.04}, 0.1);
		// The belt is only paint: a brown stripe 0.052 high around y = -0.13. The gold buckle
		// added below is 0.07 high around the same height, so it overlaps the belt by 0.009 above
		// and below. Move them together.
		auto coat = [=](const Vec3& p) { return std::abs(p.y + 0.13) < 0.026 ? Color(0.2, 0.11, 0.06) : blue; };
		auto cap = [=](const Vec3& p) { return p.y < 0.222 ? Color(0.6, 0.03, 0.03) : red; };
		// Two ellipsoids run into one, then a sine wave pushes the surface in and out by 0.009 for
		// strands of hair. Taking the absolute value of z makes both halves mirror each other.
		// Both ellipsoids are built once in the capture, not again for each sampled point.
		auto beard = [wide = sd_ellipsoid({0.1, -0.01, 0}, {0.07, 0.17, 0.1}), tip = sd_ellipsoid({0.115, -0.15, 0}, {0.05, 0.1, 0.06})](
						 const Vec3& p) { return smin(wide(p), tip(p), 0.05) + 0.009 * std::sin(55 * std::abs(p.z) + 24 * p.y); };
		// The tip leans back.
		auto hat = [cone = sd_spun([](double y) { return lerp(0.135, 0.006, (y - 0.2) / 0.35); }, 0.2, 0.55, 0.012)](const Vec3& p) {
			// Shifts the cone sideways by height: +0.02 at the brim, where t is 0, and 0.02 - 0.07
			// = -0.05 at the tip, where t is 1. The square keeps the lower part nearly upright.
			// Clamping stops the shift from growing for points above or below the hat.
			double t = clamped((p.y - 0.2) / 0.35, 0, 1);
			return cone(p - Vec3(0.02 - 0.07 * t * t, 0, 0));
		};
		solid(b,
		      {{mirrored(sd_ellipsoid({0.09, -0.345, 0.085}, {0.14, 0.06, 0.075}), 2), gloss({0.1, 0.08, 0.08}, 0.3)},
		       {sd_ellipsoid({0, -0.17, 0}, {0.2, 0.23, 0.19}), vinyl(coat, 0.4), 0.006},
		       {mirrored(sd_capsule({0, -0.06, 0.17}, {0.15, -0.14, 0.13}, 0.05), 2), vinyl(blue, 0.4), 0.03},
		       {sd_sphere({0.03, 0.13, 0}, 0.105), skin, 0.02},
		       {sd_ellipsoid({0.145, 0.115, 0}, {0.05, 0.046, 0.044}), vinyl({0.97, 0.48, 0.42}, 0.4), 0.006},
		       {mirrored(sd_sphere({0.118, 0.1, 0.066}, 0.03), 2), vinyl({0.98, 0.5, 0.5}, 0.4), 0.02},
		       {beard, hair, 0.006},
		       {mirrored(sd_capsule({0.152, 0.085, 0.005}, {0.125, 0.07, 0.078}, 0.026), 2), hair, 0.006},
		       {hat, vinyl(cap, 0.35), 0.006}},
		      {{-0.28, -0.45, -0.28}, {0.6, 1.02, 0.56}}, 0.017);

		// Small features are added once for each side, with s flipping z. The pupils sit further
		// forward than the whites: 0.129 + 0.012 = 0.141 against 0.112 + 0.022 = 0.134, so 0.007
		// of black shows in front.
		for (int s : {-1, 1}) {
			b.mat(gloss({0.98, 0.98, 0.96}, 0.1));
			blob(b, {0.112, 0.158, 0.046 * s}, Vec3(0.022), 12);
			b.mat(ink);
			blob(b, {0.129, 0.158, 0.046 * s}, Vec3(0.012), 10);
			b.mat(hair);
			tube(b, {{0.112, 0.186, 0.02 * s}, {0.112, 0.196, 0.055 * s}, {0.1, 0.19, 0.085 * s}}, 0.014, 0.01, 8);
			b.mat(skin);
			blob(b, {0.16, -0.15, 0.14 * s}, Vec3(0.045), 12);
		}
		b.mat(gloss({0.98, 0.78, 0.2}, 0.15));
		b.kit_box({0.19, -0.165, -0.035}, {0.215, -0.095, 0.035}, 0.006, 2);
		b.mat(vinyl({0.5, 0.3, 0.12}, 0.5));
		// The rod runs through the hand at z = 0.14, passing x = 0.14 at about the hand's height
		// of -0.15. The line starts at the rod's last point, and the float reaches up to 0.068,
		// over the line's end at 0.06. These points have to move together.
		tube(b, {{0.1, -0.25, 0.14}, {0.18, -0.05, 0.14}, {0.24, 0.12, 0.14}, {0.26, 0.2, 0.14}}, 0.013, 0.008, 8);
		b.mat(vinyl(white, 0.5));
		b.rod({0.26, 0.2, 0.14}, {0.26, 0.06, 0.14}, 0.003, 4);
		b.mat(gloss(red, 0.2));
		blob(b, {0.26, 0.05, 0.14}, Vec3(0.018), 10);
	}
};

class LawnFlamingo : public ThingDef {
public:
	LawnFlamingo()
		: ThingDef({.id = "lawn_flamingo", .name = "Lawn Flamingo", .blurb = "Stands on one leg. Only came with one leg.",
		            .size = 2.3, .mass = 1.0, .friction = 0.35, .bounce = 0.2, .low = 0.3, .oversized = true}) {}

	std::vector<Part> parts() const override {
		// The neck is stood in for by a string of balls along its bends, ending in a larger one at
		// the head. If the curve in build changes, these centres have to follow it.
		return {hull_ellipsoid({0.24, 0.14, 0.12}, {-0.04, 0, 0}),
		        hull_frustum(0.13, -0.47, 0.13, -0.42),
		        box_part({0.04, 0.3, 0.04}, {0, -0.27, 0}),
		        ball_part(0.06, {0.24, 0.62, 0}),
		        ball_part(0.05, {0.18, 0.11, 0}),
		        ball_part(0.05, {0.27, 0.24, 0}),
		        ball_part(0.05, {0.26, 0.37, 0}),
		        ball_part(0.05, {0.19, 0.49, 0})};
	}

	void build(B& b) const override {
		const Color pink(1.0, 0.3, 0.52), deep(0.88, 0.08, 0.34);
		const LookAt plumage = vinyl([=](const Vec3& p) { return lerp(pink, Color(1.0, 0.55, 0.7), 0.4 * smoothstep(0.1, -0.1, p.y)); }, 0.3);
		auto feathers = [=](const Vec3& p) {
			// Dark stripes appear where the sine is above 0.45, roughly a third of each wave, and
			// repeat about every 0.13 along x. The squared term, measured from the wing's middle
			// height of 0.03, bends them into curves.
			return std::sin(48 * (p.x + 1.2 * p.y + 5 * (p.y - 0.03) * (p.y - 0.03))) > 0.45 ? deep : pink.darkened(0.06);
		};
		// Both bill pieces use this colour, so the black tip starts at x = 0.312 whichever piece a
		// point belongs to. The pieces themselves meet further out, at 0.325.
		auto bill = [](const Vec3& p) { return p.x > 0.312 ? INK : Color(1.0, 0.88, 0.75); };
		auto neck =
			[bends = smooth({{0.12, 0.07, 0}, {0.23, 0.12, 0}, {0.29, 0.24, 0}, {0.27, 0.37, 0}, {0.2, 0.47, 0}, {0.17, 0.56, 0}, {0.21, 0.62, 0}},
		                    2)](const Vec3& p) {
				double least = 1;
				const size_t count = bends.size() - 1;
				// Distance to the nearest of the capsules strung between neighbouring bends; n
				// points make n - 1 of them. Each has one radius, stepping down from 0.048 towards
				// 0.032 at the head. The cast to double matters: with whole numbers i / count
				// would be 0 each time and the neck would not taper.
				for (size_t i = 0; i < count; ++i) least = std::min(least, capsule(p, bends[i], bends[i + 1], lerp(0.048, 0.032, double(i) / count)));
				return least;
			};
		solid(b,
		      {{sd_ellipsoid({-0.02, 0, 0}, {0.21, 0.14, 0.12}), plumage},
		       {sd_ellipsoid({-0.22, -0.01, 0}, {0.11, 0.045, 0.07}, turned(Vec3(0, 0, 1), -0.5)), plumage, 0.05},
		       {neck, plumage, 0.06},
		       {sd_sphere({0.235, 0.63, 0}, 0.056), plumage, 0.03},
		       {sd_chain({{0.26, 0.63, 0}, {0.325, 0.615, 0}}, 0.033), vinyl(bill, 0.3), 0.005},
		       {sd_cone({0.325, 0.615, 0}, {0.35, 0.545, 0}, 0.03, 0.014), vinyl(bill, 0.3), 0.012},
		       {mirrored(sd_ellipsoid({-0.04, 0.03, 0.1}, {0.165, 0.095, 0.034}, turned(Vec3(0, 0, 1), -0.2)), 2), vinyl(feathers, 0.35), 0.005}},
		      {{-0.38, -0.16, -0.17}, {0.78, 0.9, 0.34}}, 0.0155);
		b.mat(gloss({0.75, 0.78, 0.84}, 0.2));
		// Both ends are buried: the top at -0.12 is inside the body, whose underside is near
		// -0.14, and the bottom at -0.43 is inside the foot, whose top is at -0.415. No gap shows
		// at either joint.
		b.rod({0, -0.12, 0}, {0, -0.43, 0}, 0.019, 10);
		b.mat(vinyl({0.16, 0.6, 0.16}, 0.5));
		b.revolve({{0, -0.47}, {0.12, -0.47}, {0.135, -0.458}, {0.135, -0.44}, {0.12, -0.425}, {0, -0.415}}, 32, {}, {1, 1, 1, 1, 1, 1});
		for (int s : {-1, 1}) {
			b.mat(gloss({1.0, 0.95, 0.8}, 0.1));
			blob(b, {0.245, 0.645, 0.042 * s}, Vec3(0.023), 12);
			b.mat(gloss(INK, 0.1));
			blob(b, {0.256, 0.647, 0.052 * s}, Vec3(0.014), 10);
			tube(b, {{0.23, 0.682, 0.036 * s}, {0.278, 0.666, 0.05 * s}}, 0.008, 0.006, 6);
		}
	}
};

class BigTrophy : public LiftedThing {
public:
	BigTrophy()
		: LiftedThing(0.28, {.id = "trophy", .name = "Big Trophy", .blurb = "For first place. It doesn't say in what, and neither does he.",
		                     .size = 2.4, .mass = 1.4, .friction = 0.25, .bounce = 0.1, .low = 0.25, .oversized = true, .front = PI / 2}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {box_part({0.44, 0.12, 0.44}, {0, -0.39, 0}),    hull_frustum(0.1, -0.33, 0.035, 0.05, 10),
		        hull_frustum(0.06, 0.05, 0.22, 0.4, 14),        box_part({0.08, 0.3, 0.22}, {0, 0.25, 0.3}),
		        box_part({0.08, 0.3, 0.22}, {0, 0.25, -0.3}),   box_part({0.04, 0.2, 0.2}, {0, 0.5, 0})};
	}

	void make(B& b) const override {
		// It lies on gold: a line around it, blue enamel and marble tell it from the coins.
		const Look marble = gloss({0.93, 0.92, 0.88}, 0.2), enamel = gloss({0.03, 0.12, 0.62}, 0.12);
		const Profile stem = {{-0.33, 0.17}, {-0.3, 0.15}, {-0.2, 0.05}, {-0.1, 0.035}, {-0.06, 0.068}, {-0.02, 0.04}, {0.05, 0.06}};
		b.mat(marble);
		b.kit_box({-0.22, -0.45, -0.22}, {0.22, -0.37, 0.22}, 0.025, 3);
		b.kit_box({-0.17, -0.38, -0.17}, {0.17, -0.33, 0.17}, 0.02, 3);
		b.mat(OLD_GOLD);
		b.kit_box({-0.225, -0.395, -0.225}, {0.225, -0.38, 0.225}, 0.006, 2);
		b.kit_box({0.21, -0.45, -0.09}, {0.226, -0.4, 0.09}, 0.006, 2);
		spin(b, turned_by(stem), -0.33, 0.04, 50, 28);
		// The cup, up to its rim and down again inside, where the star has its post.
		auto turn = [&](const Points& path, double open) {
			std::vector<Vec2> wall;
			for (const Vec3& point : smooth(path, 3)) wall.emplace_back(point.x, point.y);
			b.revolve(wall, 36, {}, std::vector<double>(wall.size(), open));
		};
		turn({{0.04, 0.02, 0},
		      {0.09, 0.05, 0},
		      {0.17, 0.12, 0},
		      {0.215, 0.22, 0},
		      {0.215, 0.33, 0},
		      {0.238, 0.385, 0},
		      {0.236, 0.403, 0},
		      {0.22, 0.402, 0},
		      {0.2, 0.37, 0}},
		     1);
		b.mat(metal({0.36, 0.13, 0.02}, 0.35, 0.5));
		// Starts at radius 0.2, height 0.37, exactly where the outer wall ended, so the two
		// surfaces meet without a gap although they have different looks. It closes at the axis at
		// height 0.12, where the post begins.
		turn({{0.2, 0.37, 0}, {0.19, 0.24, 0}, {0.14, 0.15, 0}, {0, 0.12, 0}}, 0.6);
		b.mat(enamel);
		// The band stands 0.009 out from the cup, 0.224 against 0.215, while its first and last
		// points at radius 0.2 are hidden inside the wall.
		b.revolve({{0.2, 0.2}, {0.218, 0.205}, {0.224, 0.265}, {0.221, 0.325}, {0.2, 0.33}}, 36, {}, {1, 1, 1, 1, 1}, true);
		b.mat(OLD_GOLD);
		// The post ends 0.05 below the star's middle. That is less than the star's inner radius of
		// 0.056, so its top stays hidden whichever way the points face.
		b.rod({0, 0.12, 0}, {0, 0.48, 0}, 0.02, 10);
		extrude(b, star(5, 0.13, 0.056), 0.02, {ACROSS, Vec3(0, 0.53, 0)});
		auto handle = [](int side) {
			return smooth({{0, 0.34, 0.238 * side},
			               {0, 0.41, 0.29 * side},
			               {0, 0.4, 0.38 * side},
			               {0, 0.3, 0.42 * side},
			               {0, 0.2, 0.37 * side},
			               {0, 0.14, 0.27 * side},
			               {0, 0.1, 0.15 * side}});
		};
		for (int s : {-1, 1}) {
			b.mat(OLD_GOLD);
			tube(b, handle(s), 0.032, 0.026, 10);
			b.mat(gloss(CREAM, 0.2));
			extrude(b, star(5, 0.06, 0.027), 0.012, {ACROSS, Vec3(0.222 * s, 0.265, 0)});
		}
		// Draws the shapes again about 0.01 fatter for the line. Handles and stem reuse the same
		// curves and follow changes by themselves, but the cup's path and the large star's radii
		// are written out a second time and must be adjusted by hand.
		line_around(b, [&] {
			for (int s : {-1, 1}) tube(b, handle(s), 0.042, 0.036, 8);
			spin(b, wider(turned_by(stem), 0.01), -0.33, 0.04, 24, 18);
			turn({{0.05, 0.015, 0}, {0.18, 0.107, 0}, {0.226, 0.213, 0}, {0.228, 0.323, 0}, {0.249, 0.382, 0}, {0.247, 0.411, 0}, {0.23, 0.415, 0}}, 1);
			extrude(b, star(5, 0.143, 0.064), 0.028, {ACROSS, Vec3(0, 0.53, 0)});
		});
	}
};

class Toaster : public ThingDef {
public:
	Toaster()
		: ThingDef({.id = "toaster", .name = "Chrome Toaster", .blurb = "Two settings: bread and smoke.",
		            .size = 3.0, .mass = 1.6, .friction = 0.25, .bounce = 0.1, .low = 0.3, .oversized = true}) {}

	std::vector<Part> parts() const override {
		// The main box is shifted by 0.05 and runs from x = -0.3 to 0.4, so it takes in the
		// lever's knob, which ends at 0.388.
		return {box_part({0.7, 0.38, 0.4}, {0.05, 0, 0}), box_part({0.14, 0.1, 0.12}, {0, 0.24, 0.07}),
		        box_part({0.14, 0.1, 0.12}, {0, 0.24, -0.07})};
	}

	void build(B& b) const override {
		const Look black = gloss({0.05, 0.05, 0.06}, 0.25);
		auto body = [shell = sd_box({0, 0, 0}, {0.3, 0.17, 0.2}, 0.075)](const Vec3& p) {
			// Stretching the sampled z shrinks the shape: at the top the factor is 1, and from y =
			// -0.1 down it is 1.1, so the half width of 0.2 becomes about 0.18. The edges of
			// smoothstep are given high to low to make it rise as y falls.
			return shell({p.x, p.y, p.z * (1 + 0.1 * smoothstep(0.17, -0.1, p.y))});
		};
		auto chrome = [](const Vec3& p) {
			if (p.y < -0.12) return Color(0.06, 0.06, 0.07);
			// The shine is painted on: a sine across the surface swings the brightness between
			// 0.62 and 1, and the blue channel stays strongest for a cold tint.
			double c = lerp(0.62, 1.0, smoothstep(0.1, 0.9, 0.5 + 0.5 * std::sin(21 * p.x + 5 * p.z + 3 * p.y)));
			return Color(0.9 * c, 0.95 * c, c);
		};
		solid(b, {{body, gloss(chrome, 0.08)}}, {{-0.32, -0.19, -0.22}, {0.64, 0.38, 0.44}}, 0.02, 0.006);
		for (double z : {-0.075, 0.075}) {
			b.mat(vinyl({0.03, 0.03, 0.035}, 0.6));
			// No slot is cut. This dark slab rises 0.003 above the body's top at 0.17 and reads as
			// an opening. The bread starts at y = 0.15, so its lower edge is sunk out of sight.
			b.kit_box({-0.225, 0.15, z - 0.036}, {0.225, 0.173, z + 0.036}, 0.004, 1);
			// A slice with a crust around it.
			b.mat(vinyl({0.55, 0.25, 0.06}, 0.8));
			MeshKit::extrude(b, slice(0), 0.02, Transform::at({0, 0.15, z}));
			b.mat(vinyl({0.93, 0.69, 0.36}, 0.8, 0.1));
			// The crumb is 0.026 smaller all along its arch but slightly thicker than the crust,
			// 0.023 against 0.02, so it shows on the faces with a brown rim left around it.
			MeshKit::extrude(b, slice(0.026), 0.023, Transform::at({0, 0.15, z}));
		}
		b.mat(vinyl({0.04, 0.04, 0.045}, 0.5));
		b.kit_box({0.292, -0.04, -0.016}, {0.306, 0.1, 0.016}, 0.005, 2);
		b.mat(black);
		for (int x : {-1, 1})
			for (int z : {-1, 1})
				b.kit_box(Vec3(0.2 * x, -0.175, 0.12 * z) - Vec3(0.035, 0.015, 0.03), Vec3(0.2 * x, -0.175, 0.12 * z) + Vec3(0.035, 0.015, 0.03),
				          0.01, 2);
		b.rod({0.3, 0.06, 0}, {0.345, 0.06, 0}, 0.014, 8);
		blob(b, {0.36, 0.06, 0}, {0.028, 0.034, 0.062});
		// Turns the y axis to point along +x, so the heights given to spin become distances out
		// from the toaster's end. Each layer starts 0.002 inside the one before: the dial ends at
		// 0.328, the disc starts at 0.326 and ends at 0.334, and the pointer starts at 0.332.
		const Transform dial(turned(Vec3(0, 0, 1), -PI / 2), Vec3(0, -0.085, 0));
		spin(b, [](double) { return 0.045; }, 0.296, 0.328, 1, 20, {}, dial);
		b.mat(metal({0.7, 0.72, 0.78}, 0.12));
		spin(b, [](double) { return 0.032; }, 0.326, 0.334, 1, 20, {}, dial);
		b.mat(gloss(INK, 0.3));
		b.kit_box({0.332, -0.085, -0.006}, {0.339, -0.052, 0.006}, 0.002, 1);
	}

private:
	static Outline slice(double smaller) {
		// Goes along the flat base from left to right, then back over the arch from right to left.
		// The low power of the sine gives full shoulders and needs angles within 0 to PI, since a
		// negative sine would yield NaN. Keep smaller below 0.06 or the arch folds downwards; at
		// 0.026 its top drops from 0.135 to 0.109.
		Outline outline = {{-0.17 + smaller, 0}, {0.17 - smaller, 0}};
		for (int i = 0; i <= 12; ++i) {
			const double a = PI * i / 12;
			outline.emplace_back((0.185 - smaller) * std::cos(a) * (1 - 0.08 * std::pow(std::sin(a), 8)),
			                     0.075 + (0.06 - smaller) * std::pow(std::sin(a), 0.6));
		}
		return outline;
	}
};

class SnowGlobe : public ThingDef {
public:
	SnowGlobe()
		: ThingDef({.id = "snow_globe", .name = "Snow Globe", .blurb = "Population one. The forecast depends on you.",
		            .size = 1.8, .mass = 0.9, .friction = 0.22, .bounce = 0.2, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {ball_part(0.22, {0, 0.04, 0}), hull_frustum(0.18, -0.32, 0.12, -0.14)}; }

	// The glass is cut open toward the viewer.
	void build(B& b) const override {
		const Vec3 middle(0, 0.04, 0), window = normalized(Vec3(0, 0.42, 0.9));
		const Look snow = vinyl({0.97, 0.98, 1.0}, 0.8);
		auto glass = [=](const Vec3& p) {
			const Vec3 q = p - middle;
			double r = glm::length(q);
			// A shell from radius 0.202 to 0.242, minus a cone. A point is cut away when the
			// cosine of its angle to window is above 0.5, so the opening reaches 60 degrees to
			// each side. The window must have length 1 for that, and multiplying by r avoids a
			// division by zero at the middle.
			return smax(std::abs(r - 0.222) - 0.02, (glm::dot(q, window) - 0.5 * r) * 0.9, 0.012);
		};
		// Deeper inside, so that the snow shows before it.
		auto tint = [=](const Vec3& p) { return glm::distance(p, middle) < 0.214 ? Color(0.3, 0.6, 0.92) : Color(0.6, 0.85, 1.0); };
		const Profile foot = {{-0.32, 0.17}, {-0.3, 0.185}, {-0.27, 0.185}, {-0.2, 0.15}, {-0.13, 0.15}};
		// The last function picks the look ring by ring. With 38 steps over 0.19 a ring is 0.005
		// high, fine enough for a gold stripe of 0.024. Fewer steps would blur or lose it.
		spin(b, turned_by(foot), -0.32, -0.13, 38, 28,
		     [&](double y) { b.mat(std::abs(y + 0.24) < 0.012 ? gloss({0.95, 0.64, 0.12}, 0.2) : gloss({0.7, 0.05, 0.07}, 0.2)); });
		solid(b, {{glass, gloss(tint, 0.04, 0.1)}}, {{-0.27, -0.22, -0.27}, {0.54, 0.52, 0.54}}, 0.0196, 0.01, 0.7);

		b.mat(snow);
		blob(b, {0, -0.12, 0}, {0.172, 0.05, 0.172}, 18);
		blob(b, {-0.07, -0.08, 0.09}, {0.07, 0.03, 0.07}, 12);
		auto box = [&](const Look& look, const Vec3& from, const Vec3& to) {
			b.mat(look);
			b.kit_box(from, to, 0.005, 1);
		};
		const Look lit = gloss({1.0, 0.85, 0.35}, 0.3, 0.6);
		box(vinyl({0.72, 0.45, 0.22}, 0.6), {-0.05, -0.09, -0.07}, {0.1, 0.01, 0.06});
		box(vinyl({0.35, 0.16, 0.08}, 0.6), {0.01, -0.09, 0.055}, {0.04, -0.02, 0.066});
		box(lit, {-0.035, -0.055, 0.055}, {-0.007, -0.022, 0.066});
		box(lit, {0.057, -0.055, 0.055}, {0.085, -0.022, 0.066});
		box(vinyl({0.55, 0.16, 0.1}, 0.6), {0.055, 0.03, -0.02}, {0.085, 0.11, 0.01});
		box(snow, {0.05, 0.102, -0.025}, {0.09, 0.118, 0.015});
		b.mat(vinyl({0.85, 0.08, 0.07}, 0.5));
		extrude(b, {{-0.1, 0}, {0.1, 0}, {0, 0.085}}, 0.08, Transform::at({0.025, 0.005, -0.005}));
		b.mat(snow);
		extrude(b, {{-0.06, 0.042}, {0.06, 0.042}, {0, 0.097}}, 0.084, Transform::at({0.025, 0.005, -0.005}));
		const Vec3 tree(-0.115, 0, -0.01);
		for (int k = 0; k < 3; ++k) {
			// Three tiers, each 0.09 tall but only 0.055 above the last, so they overlap by 0.035.
			// The radius shrinks from 0.062 to 0.034. The snow cone starts at 0.6 of the tier's
			// width, where the green has narrowed to about 0.56, and so just covers it.
			const double y0 = -0.09 + 0.055 * k, wide = 0.062 - 0.014 * k;
			b.mat(vinyl({0.05, 0.45, 0.2}, 0.6));
			spin(b, [=](double y) { return lerp(wide, 0.0, (y - y0) / 0.09); }, y0, y0 + 0.09, 2, 12, {}, Transform::at(tree));
			b.mat(snow);
			spin(b, [=](double y) { return lerp(wide * 0.6, 0.0, (y - y0 - 0.04) / 0.053); }, y0 + 0.04, y0 + 0.093, 2, 12, {}, Transform::at(tree));
		}
		b.mat(vinyl(WHITE, 0.8, 0.5));
		for (int k = 0; k < 16; ++k) {
			// Turning 2.4 radians, about 137 degrees, per flake keeps neighbours apart without
			// random numbers. Flakes lie at most 0.147 out and 0.11 above the middle, so they stay
			// inside the inner glass at 0.202.
			double r = 1.5 * (0.05 + 0.012 * (k % 5));
			blob(b, middle + Vec3(r * std::cos(2.4 * k), -0.07 + 0.012 * k, r * std::sin(2.4 * k)), Vec3(0.009), 6);
		}
	}
};

class BlobLamp : public ThingDef {
public:
	BlobLamp()
		: ThingDef({.id = "blob_lamp", .name = "Groovy Lamp", .blurb = "Warms up in an hour, then does nothing beautifully.",
		            .size = 1.9, .mass = 1.0, .friction = 0.3, .bounce = 0.15, .low = 0.3}) {}

	std::vector<Part> parts() const override {
		return {hull_frustum(0.17, -0.45, 0.07, -0.22), hull_frustum(0.07, -0.22, 0.1, 0), hull_frustum(0.1, 0, 0.05, 0.25),
		        hull_frustum(0.05, 0.25, 0.03, 0.4, 8)};
	}

	void build(B& b) const override {
		const Profile bottle = {{-0.22, 0.07}, {-0.1, 0.1}, {0, 0.11}, {0.14, 0.085}, {0.25, 0.05}};
		struct Blob {
			double y, angle, across, up;
		};
		std::vector<Solid> blobs;
		// Only the first entry has to name its type; the list's type is deduced from it. Each blob
		// is pushed out to 0.62 of the bottle's radius at its height, which brings it close to the
		// wall.
		for (const Blob& blob : {Blob{-0.17, 0.4, 0.062, 0.05}, {-0.07, 3.4, 0.05, 0.075}, {0.04, 0.2, 0.052, 0.07}, {0.12, 2.6, 0.042, 0.06},
		                         {0.19, 5.2, 0.028, 0.04}, {0.02, 4.4, 0.032, 0.04}}) {
			const double out = 0.62 * prof(bottle, blob.y);
			blobs.push_back(sd_ellipsoid({out * std::cos(blob.angle), blob.y, out * std::sin(blob.angle)}, {blob.across, blob.up, blob.across}));
		}
		auto wax = [=](const Vec3& p) {
			double d = 1;
			for (const Solid& blob : blobs) d = smin(d, blob(p), 0.03);
			return d;
		};
		auto shine = [=](const Vec3& p) {
			// The wax is never a mesh of its own. The bottle is one solid, coloured pink wherever
			// its surface is within 0.012 of the merged blobs and orange elsewhere. Moving a blob
			// away from the wall therefore makes its spot smaller or removes it.
			return wax(p) < 0.012 ? Color(1.0, 0.3, 0.62) : lerp(Color(1.0, 0.16, 0.02), Color(1.0, 0.4, 0.04), smoothstep(-0.2, 0.2, p.y));
		};
		solid(b, {{sd_spun(turned_by(bottle), -0.22, 0.25), gloss(shine, 0.06, 0.45)}}, {{-0.13, -0.24, -0.13}, {0.26, 0.51, 0.26}}, 0.011, 0.01);
		const Profile foot = {{-0.45, 0.17}, {-0.42, 0.17}, {-0.25, 0.07}, {-0.21, 0.085}};
		const Profile cap = {{0.24, 0.062}, {0.26, 0.06}, {0.34, 0.035}, {0.4, 0.018}};
		const Look violet = metal({0.3, 0.03, 0.6}, 0.12, 0);
		spin(b, turned_by(foot), -0.45, -0.21, 36, 28, [&](double y) { b.mat(std::abs(y + 0.36) < 0.03 ? violet : OLD_GOLD); });
		spin(b, turned_by(cap), 0.24, 0.4, 18, 20, [&](double y) { b.mat(std::abs(y - 0.31) < 0.02 ? violet : OLD_GOLD); });
		// Uses the look left by the cap's last ring. The top at 0.4 is far from the violet stripe
		// around 0.31, so the knob comes out gold.
		blob(b, {0, 0.415, 0}, {0.024, 0.03, 0.024}, 12);
		line_around(b, [&] {
			for (const Profile* part : {&foot, &bottle, &cap})
				spin(b, wider(turned_by(*part), 0.01), part->front().x - 0.01, part->back().x + 0.01, 12, 18);
			blob(b, {0, 0.415, 0}, {0.034, 0.04, 0.034}, 10);
		});
	}
};

class OldBoot : public ThingDef {
public:
	OldBoot()
		: ThingDef({.id = "old_boot", .name = "Old Boot", .blurb = "Caught, not bought. The fish were very polite about it.",
		            .size = 2.3, .mass = 1.4, .friction = 0.5, .bounce = 0.08, .low = 0.35, .oversized = true}) {}

	std::vector<Part> parts() const override {
		return {hull_ellipsoid({0.3, 0.17, 0.135}, {0.06, -0.24, 0}), hull_frustum(0.13, -0.2, 0.14, 0.46, 12, {-0.1, 0, 0}),
		        box_part({0.6, 0.06, 0.27}, {0.05, -0.37, 0})};
	}

	void build(B& b) const override {
		const Color leather(0.46, 0.22, 0.09);
		const Look lace = vinyl({0.95, 0.89, 0.74}, 0.8);
		const Vec3 ankle(-0.1, 0, 0);
		auto shaft_r = [](double y) { return lerp(0.125, 0.14, clamped((y - 0.2) / 0.25, 0, 1)); };
		// As wide as the foot all round: a welt, the sole, and below it the heel.
		auto print = [](double up, double half) {
			// Measures the footprint with y set to 0, then gives it a height around up. This
			// extrude works on distances; the MeshKit one adds a mesh. The radius of 0.142 leaves
			// a rim of 0.012 beyond the upper's 0.13.
			return [=, foot = sd_capsule({-0.13, 0, 0}, {0.21, 0, 0}, 0.142)](const Vec3& p) {
				return SkinKit::extrude(foot({p.x, 0, p.z}), p.y - up, half, 0.012);
			};
		};
		auto foot = [upper = sd_capsule({-0.13, 0, 0}, {0.21, 0, 0}, 0.13)](const Vec3& p) {
			// The middle height sinks from -0.3 at the heel towards -0.36 at the toes, so the top
			// of the foot slopes down. The underside is cut flat at -0.33, inside the welt.
			const double low = 0.3 + 0.06 * smoothstep(0.0, 0.35, p.x);
			return smax(SkinKit::extrude(upper({p.x, 0, p.z}), p.y + low, 0.2, 0.11), -0.33 - p.y, 0.004);
		};
		auto heel = [block = print(-0.37, 0.045)](const Vec3& p) { return smax(block(p), p.x + 0.08, 0.01); };
		auto worn = [=](const Vec3& p) {
			if (p.x > 0.19) return leather.darkened(0.4);     // the cap over the toes
			if (p.y > 0.36 && p.x < -0.06) return leather.darkened(0.3);     // the collar
			return lerp(leather, leather.lightened(0.25), smoothstep(0.35, 0.8, 0.5 + 0.5 * std::sin(17 * p.x) * std::sin(13 * p.y + 9 * p.z)));
		};
		Pieces pieces = {
			{sd_spun(shaft_r, -0.15, 0.46, 0.015), vinyl(worn, 0.5)},
			{foot, vinyl(worn, 0.5), 0.06},
			{sd_box({0.022, 0.42, 0}, {0.022, 0.1, 0.07}, 0.02, turned(Vec3(0, 0, 1), -0.25)), vinyl(leather.lightened(0.2), 0.6), 0.006}};
		// Moves the shaft over the heel by sampling at p - ankle. The old function is copied into
		// the capture before the assignment, so the new one wraps it instead of calling itself.
		pieces[0].d = [=, shaft = pieces[0].d](const Vec3& p) { return shaft(p - ankle); };
		pieces.push_back(carved(sd_cyl({-0.1, 0.48, 0}, 0.095, 0.2, 0.01), vinyl({0.07, 0.04, 0.03}, 0.8)));
		pieces.push_back({print(-0.325, 0.02), vinyl({0.85, 0.66, 0.38}, 0.7), 0});
		pieces.push_back({print(-0.36, 0.025), vinyl({0.12, 0.09, 0.08}, 0.7), 0});
		pieces.push_back({heel, vinyl({0.12, 0.09, 0.08}, 0.7), 0});
		// A patch on the instep, sewn on all round.
		auto above_leather = [=, shaft = pieces[0].d](const Vec3& p) { return ThingShapes::smin(shaft(p), foot(p), 0.06) - 0.012; };
		auto patch = [=](const Vec3& p) {
			const double outline = (std::hypot((p.x - 0.14) / 0.075, p.z / 0.1) - 1) * 0.075;
			return smax(above_leather(p), std::max(outline, -0.25 - p.y), 0.006);
		};
		pieces.push_back({patch, vinyl({0.66, 0.46, 0.24}, 0.6), 0.01});
		solid(b, pieces, {{-0.36, -0.48, -0.2}, {0.74, 1.02, 0.4}}, 0.019);
		b.mat(vinyl({0.2, 0.1, 0.05}, 0.8));
		auto on_the_patch = [=](double turn) {
			Vec3 p(0.14 + 0.056 * std::cos(TAU * turn), 0, 0.078 * std::sin(TAU * turn));
			// Drops a point onto the patch by stepping down again and again by the remaining
			// distance. The steps shrink as it nears the surface, so twelve passes settle it.
			for (int pass = 0; pass < 12; ++pass) p.y -= above_leather(p);
			return p;
		};
		// Each stitch fills 0.55 of its fourteenth and leaves the rest as a gap. The 14.0 keeps
		// the first division from being one of whole numbers.
		for (int k = 0; k < 14; ++k) tube(b, {on_the_patch(k / 14.0), on_the_patch((k + 0.55) / 14)}, 0.006, 0.006, 5);

		for (int k = 0; k < 6; ++k) {
			// Finds x on the round shaft for z = 0.076, whose square is about 0.0058. With a
			// radius of 0.125 that gives an offset of about 0.099, so the lace ends lie on the
			// leather. The middle point x is 0.006 in front of it.
			const double y = -0.02 + 0.066 * k, x = ankle.x + shaft_r(y) + 0.006, side = ankle.x + std::sqrt(shaft_r(y) * shaft_r(y) - 0.0058);
			for (int s : {-1, 1}) {
				b.mat(lace);
				tube(b, {{side, y, -0.076 * s}, {x, y + 0.025, 0}, {side, y + 0.05, 0.076 * s}}, 0.013, 0.013, 6);
				b.mat(metal({0.8, 0.8, 0.84}, 0.25));
				blob(b, {side, s < 0 ? y : y + 0.05, 0.08 * s}, Vec3(0.017), 8);
			}
		}
		b.mat(lace);
		for (int s : {-1, 1})
			tube(b, smooth({{0.035, 0.34, 0.02 * s}, {0.08, 0.3, 0.08 * s}, {0.075, 0.2, 0.11 * s}, {0.06, 0.1, 0.1 * s}}), 0.012, 0.012, 6);
	}
};

class Plunger : public ThingDef {
public:
	Plunger()
		: ThingDef({.id = "plunger", .name = "Plunger", .blurb = "Lightly used. Please don't ask what for, or why lightly.",
		            .size = 2.3, .mass = 1.1, .friction = 0.55, .bounce = 0.2, .low = 0.2, .oversized = true}) {}

	std::vector<Part> parts() const override { return {hull_frustum(0.22, -0.45, 0.06, -0.25), box_part({0.08, 0.64, 0.08}, {0, 0.1, 0})}; }

	void build(B& b) const override {
		// From the inside down to the lip and up again.
		const std::vector<Vec2> rubber = {{0, -0.31},      {0.06, -0.315},  {0.12, -0.34},  {0.17, -0.385}, {0.195, -0.44}, {0.21, -0.45},
		                                  {0.225, -0.445}, {0.232, -0.43},  {0.225, -0.41}, {0.2, -0.395},  {0.185, -0.36}, {0.15, -0.31},
		                                  {0.1, -0.275},   {0.068, -0.255}, {0.06, -0.24},  {0.062, -0.22}, {0.055, -0.2},  {0.036, -0.195}};
		b.mat(gloss({0.88, 0.05, 0.04}, 0.3));
		// One number for each of the 18 points in rubber, lower deep inside the cup and around the
		// folds. Add or remove a point and its number together.
		b.revolve(rubber, 32, {}, {0.3, 0.3, 0.35, 0.45, 0.7, 1, 1, 1, 0.9, 0.7, 0.9, 1, 0.9, 0.7, 0.8, 1, 1, 0.9});
		b.mat(vinyl({0.9, 0.76, 0.52}, 0.4));
		// The stick starts at y = -0.2 with radius 0.038 and so plugs the hole of 0.036 that the
		// rubber's last point leaves at -0.195.
		spin(b, turned_by({{-0.2, 0.038}, {0.3, 0.038}, {0.38, 0.046}, {0.41, 0.042}, {0.425, 0.02}}), -0.2, 0.425, 30, 16);
	}
};

}  // namespace

ThingList yard_sale_set() {
	// The classes are hidden in the unnamed namespace, so this list is their way out to other
	// code. A new prize has to be added here to join the set.
	return set_of<TrafficCone, BowlingPin, GardenGnome, LawnFlamingo, BigTrophy, Toaster, SnowGlobe, BlobLamp, OldBoot, Plunger>("yard_sale");
}
