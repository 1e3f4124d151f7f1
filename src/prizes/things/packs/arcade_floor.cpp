/*
 * Defines ten things and gathers them into one set. Each class hands its data to its base, gives
 * rough shapes for collision in parts() or own_parts(), and draws itself in build() or make().
 * Collision and looks share hardly any numbers, so a change of size has to be made in both. While
 * drawing, a material set with b.mat() holds for the shapes after it until the next one, so the
 * order of calls matters.
 */
#include "engine/base/random.h"
#include "src/prizes/things/kit/heap.h"
#include "src/prizes/things/packs/packs.h"

// What the broom finds under the machines after closing time.

namespace {

using namespace SkinKit;
using namespace MeshKit;

constexpr Color INK(0.03, 0.03, 0.04), CREAM(0.97, 0.95, 0.9), RED(0.88, 0.06, 0.06);

class TicketRoll : public LiftedThing {
public:
	TicketRoll()
		: LiftedThing(0.04, {.id = "ticket_roll", .name = "Ticket Roll", .blurb = "Nine thousand tickets. One more and you could have the pencil.",
		                     .size = 1.8, .mass = 0.9, .friction = 0.35, .bounce = 0.1}) {}

protected:
	std::vector<Part> own_parts() const override { return {hull_frustum(0.3, -0.15, 0.3, 0.15, 18), box_part({0.34, 0.28, 0.5}, {0.38, 0, 0.2})}; }

	void make(B& b) const override {
		const Color paper(0.98, 0.86, 0.8);
		// Wound up: the edges of the paper show on both ends.
		auto layers = [=](const Vec3& p) {
			// The turn runs from -0.5 to 0.5 around the axis.
			double r = std::hypot(p.x, p.z), turn = std::atan2(p.z, p.x) / TAU;
			// Subtracting the turn makes a spiral: once around shifts it by one layer of 0.062, so
			// the lines meet where the angle jumps. At r = 0.248 the two sides of the jump give
			// 4.5 and 3.5, which have the same fraction.
			if (std::abs(p.y) > 0.138) return floor_mod(r / 0.062 - turn, 1.0) < 0.45 ? paper : RED;
			// Nine dark lines part the tickets, each over 7% of a ticket's width. The count must
			// be whole, or a cut ticket would show where the angle jumps.
			return floor_mod(turn * 9, 1.0) < 0.07 ? RED.darkened(0.55) : std::abs(p.y) > 0.09 && std::abs(p.y) < 0.112 ? paper : RED;
		};
		// The cut reaches 0.2 from the middle and the roll only 0.15, so the hole goes through
		// both ends.
		solid(b, {{sd_cyl({0, 0, 0}, 0.3, 0.15, 0.012), vinyl(layers, 0.5)}, carved(sd_cyl({0, 0, 0}, 0.1, 0.2), vinyl({0.05, 0.03, 0.03}, 0.8))},
		      {{-0.32, -0.17, -0.32}, {0.64, 0.34, 0.64}}, 0.0195, 0.004);

		// Its end hangs loose.
		const Points way = smooth({{0.2, -0.22, 0}, {0.37, -0.06, 0}, {0.49, 0.11, 0}, {0.52, 0.28, 0}, {0.45, 0.38, 0}, {0.36, 0.36, 0}}, 5);
		// The outline goes up one side of the way and comes back down the other, hence two points
		// for each point of the way.
		Outline strip(2 * way.size());
		for (size_t i = 0; i < way.size(); ++i) {
			// At either end the missing neighbour is replaced by the point itself, so the
			// direction there comes from one stretch instead of two.
			const Vec3 along = way[std::min(i + 1, way.size() - 1)] - way[i > 0 ? i - 1 : 0];
			const Vec2 aside = normalized(Vec2(along.y, -along.x)) * 0.011f;
			strip[i] = Vec2(way[i]) + aside;
			strip[strip.size() - 1 - i] = Vec2(way[i]) - aside;
		}
		b.mat(gloss({0.9, 0.12, 0.09}, 0.25));
		// The strip is drawn in x and y, and the quarter turn about x lays its width along the
		// axis of the roll.
		MeshKit::extrude(b, strip, 0.14, {turned(Vec3(1, 0, 0), PI / 2), Vec3(0)});
	}
};

class JoystickKnob : public LiftedThing {
public:
	JoystickKnob()
		: LiftedThing(0.14, {.id = "joystick_knob", .name = "Joystick", .blurb = "Pulled hard left in 1987. The ship is still turning.",
		                     .size = 2.0, .mass = 1.0, .friction = 0.35, .bounce = 0.15, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {box_part({0.44, 0.07, 0.44}, {0, -0.31, 0}), hull_frustum(0.2, -0.28, 0.06, -0.12), box_part({0.07, 0.4, 0.07}, {0, -0.02, 0}),
		        ball_part(0.14, {0, 0.2, 0})};
	}

	void make(B& b) const override {
		b.mat(gloss({0.8, 0.06, 0.07}, 0.18));
		b.kit_box({-0.22, -0.345, -0.22}, {0.22, -0.275, 0.22}, 0.025, 3);
		b.mat(gloss({0.9, 0.92, 0.96}, 0.15));
		// The screws are centred on the top of the base, at -0.275, so that half of each shows.
		for (int x : {-1, 1})
			for (int z : {-1, 1}) blob(b, {0.175 * x, -0.275, 0.175 * z}, {0.026, 0.013, 0.026}, 12);
		// The bellows shrink from 0.19 at the foot to 0.045 at the top, and the cosine adds a fold
		// for each 0.045 of height: four over the 0.18 they stand.
		b.mat(gloss({0.05, 0.05, 0.06}, 0.3));
		// A bellows of rubber.
		spin(b, [](double y) { return lerp(0.19, 0.045, (y + 0.28) / 0.18) + 0.012 * std::cos((y + 0.28) * TAU / 0.045); }, -0.28, -0.1, 36, 24);
		// Both ends are hidden, the lower one in the bellows and the upper one in the ball, which
		// begins at 0.055.
		b.rod({0, -0.13, 0}, {0, 0.12, 0}, 0.034, 14);
		b.mat(gloss({0.9, 0.04, 0.04}, 0.1));
		blob(b, {0, 0.2, 0}, Vec3(0.145), 28);
	}
};

class EightBall : public ThingDef {
public:
	EightBall()
		: ThingDef({.id = "eight_ball", .name = "Eight Ball", .blurb = "Always goes in last. Gets very tired of hearing so.",
		            .size = 1.05, .mass = 1.0, .friction = 0.1, .bounce = 0.12, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {ball_part(0.5)}; }

	// Its number stands on both sides.
	void build(B& b) const override {
		const Basis upright = turned(Vec3(1, 0, 0), 0.5);
		auto number = [=](const Vec3& p) {
			const Vec3 q = upright * p;
			// Seen from behind, x runs the other way, so it is flipped there to keep the number
			// from being mirrored. The two distances are from the middles of the upper and lower
			// loop of the eight.
			const double x = q.x * (q.z < 0 ? -1 : 1), y = q.y, above = std::hypot(x, y - 0.062), below = std::hypot(x, y + 0.07);
			if (std::hypot(x, y) > 0.25) return INK;
			// Each loop is a ring, and the two overlap between -0.018 and 0.026, which joins them.
			// At x = 0, y = 0.12 the upper distance is 0.058, so there is ink; at y = 0.062 it is
			// 0, so the hole stays cream.
			bool eight = (above < 0.08 && above > 0.034) || (below < 0.096 && below > 0.044);
			return eight ? INK : CREAM;
		};
		solid(b, {{sd_sphere({0, 0, 0}, 0.5), gloss(number, 0.05)}}, {Vec3(-0.54), Vec3(1.08)}, 0.029, 0.01);
	}
};

class FoamFinger : public LiftedThing {
public:
	FoamFinger()
		: LiftedThing(0.2, {.id = "foam_finger", .name = "Foam Finger", .blurb = "Number one at something. Nobody checked.",
		                    .size = 2.3, .mass = 0.8, .friction = 0.7, .bounce = 0.1, .low = 0.25, .oversized = true, .front = PI}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {box_part({0.44, 0.44, 0.28}, {0.03, -0.12, 0.05}), box_part({0.15, 0.4, 0.14}, {-0.08, 0.26, 0})};
	}

	void make(B& b) const override {
		const Color orange(1.0, 0.34, 0.03);
		const Look foam = vinyl(orange, 0.85);
		// A large one on the back of the hand.
		auto one = [=](const Vec3& p) {
			// The number is read from the side of negative z, where x runs the other way, so x is
			// counted backwards from the middle of the palm.
			const double x = 0.03 - p.x, y = p.y + 0.04;
			bool stem = std::abs(x) < 0.028 && std::abs(y) < 0.13, foot = std::abs(x) < 0.066 && std::abs(y + 0.115) < 0.02;
			// The flag slopes down from the top of the stem: at x = -0.05 its middle is at 0.11 -
			// 0.035 = 0.075.
			bool flag = x < 0 && x > -0.07 && std::abs(y - 0.11 - 0.7 * x) < 0.024;
			// The limit on z keeps the number off the side where the fingers are folded.
			return p.z < -0.035 && (stem || foot || flag) ? CREAM : orange;
		};
		auto ringed = [=](const Vec3& p) { return p.y > 0.29 && p.y < 0.35 ? CREAM : orange; };
		Pieces pieces = {{sd_box({0.03, -0.08, 0}, {0.21, 0.2, 0.085}, 0.07), vinyl(one, 0.85)},
		                 {sd_capsule({-0.08, 0.05, 0}, {-0.08, 0.39, 0}, 0.078), vinyl(ringed, 0.85), 0.03}};
		// The folded fingers are 0.1 wide but only 0.083 apart, so they overlap. The small `k` of
		// 0.004 keeps a crease between them, where the raised finger flows into the hand with
		// 0.03.
		for (int finger = 0; finger < 3; ++finger)
			pieces.push_back({sd_ellipsoid({0.012 + 0.083 * finger, 0.1 - 0.012 * finger, 0.05}, {0.05, 0.1, 0.1}), foam, 0.004});
		pieces.push_back({sd_capsule({-0.12, -0.05, 0.07}, {0.045, 0.0, 0.12}, 0.05), foam, 0.004});
		pieces.push_back({sd_box({0.03, -0.31, 0}, {0.18, 0.055, 0.105}, 0.03), vinyl(CREAM, 0.85), 0.004});
		solid(b, pieces, {{-0.28, -0.42, -0.14}, {0.58, 0.92, 0.36}}, 0.018, 0.01);
	}
};

class SlushieCup : public LiftedThing {
public:
	SlushieCup()
		: LiftedThing(0.16, {.id = "slushie_cup", .name = "Slushie", .blurb = "Flavour: blue. Also flavour: red. Both taste of cold.",
		                     .size = 2.3, .mass = 1.1, .friction = 0.7, .bounce = 0.05, .low = 0.3, .oversized = true}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_frustum(0.18, -0.3, 0.25, 0.3, 14), hull_ellipsoid({0.25, 0.1, 0.25}, {0, 0.3, 0}),
		        box_part({0.08, 0.34, 0.08}, {0.06, 0.55, 0}, turned(Vec3(0, 0, 1), -0.18)), box_part({0.3, 0.06, 0.07}, {0.17, 0.78, 0})};
	}

	void make(B& b) const override {
		const Color blue(0.05, 0.4, 0.98), red(0.95, 0.06, 0.16);
		auto swirl = [=](const Vec3& p) {
			// The angle is doubled, which gives two red and two blue arms that wind with the
			// height. A whole factor is needed for the colours to meet where the angle jumps.
			double wave = std::sin(2 * std::atan2(p.z, p.x) + 11 * p.y);
			// Whole cubes of side 1/30 turn pale where their hash is high, and none from 0.27 up,
			// just under the lid.
			if (p.y < 0.27 && hash3(p, 30) > 0.93) return lerp(wave > 0 ? red : blue, WHITE, 0.6);  // ice
			return wave > 0 ? red : blue;
		};
		const Look plastic = gloss({0.86, 0.93, 1.0}, 0.1);
		// The dome joins with a `k` of just 0.003, so that the lid stays apart from the cup
		// instead of melting into it.
		solid(b,
		      {{sd_spun([](double y) { return lerp(0.18, 0.245, (y + 0.3) / 0.6); }, -0.3, 0.3, 0.015), gloss(swirl, 0.12)},
		       {sd_ellipsoid({0, 0.3, 0}, {0.235, 0.115, 0.235}), plastic, 0.003}},
		      {{-0.28, -0.33, -0.28}, {0.56, 0.76, 0.56}}, 0.02, 0.01);
		b.mat(plastic);
		// One ring goes around the lid and one around the foot. Each reaches 0.03 inward, which is
		// inside the wall, so that no gap shows.
		for (auto [r, y] : {std::pair(0.264, 0.295), {0.188, -0.295}})
			b.revolve({{r - 0.03, y - 0.022}, {r, y - 0.02}, {r + 0.006, y}, {r, y + 0.02}, {r - 0.03, y + 0.022}}, 36, {}, {1, 1, 1, 1, 1}, true);
		blob(b, {0.03, 0.405, 0}, {0.055, 0.016, 0.055}, 16);
		const Points straw = smooth({{0.02, 0.34, 0}, {0.05, 0.5, 0}, {0.085, 0.7, 0}, {0.16, 0.785, 0}, {0.31, 0.8, 0}}, 3);
		// Each stretch is a tube of its own, since the material changes between them: odd ones are
		// red and even ones cream.
		for (size_t i = 1; i < straw.size(); ++i) {
			b.mat(gloss(i % 2 ? RED : CREAM, 0.3));
			tube(b, {straw[i - 1], straw[i]}, 0.032, 0.032, 10);
		}
	}
};

class TokenBucket : public LiftedThing {
public:
	TokenBucket()
		: LiftedThing(0.05, {.id = "token_bucket", .name = "Token Bucket", .blurb = "No cash value. Enormous emotional value.",
		                     .size = 1.7, .mass = 1.6, .friction = 0.4, .bounce = 0.15, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		// The handle is made of three boxes, one across and two upright, because a single hull
		// would close the opening beneath it.
		return {hull_frustum(0.19, -0.16, 0.27, 0.14, 14), hull_ellipsoid({0.25, 0.1, 0.25}, {0, 0.14, 0}),
		        box_part({0.58, 0.05, 0.06}, {0, 0.43, 0}), box_part({0.05, 0.3, 0.06}, {0.28, 0.28, 0}),
		        box_part({0.05, 0.3, 0.06}, {-0.28, 0.28, 0})};
	}

	void make(B& b) const override {
		// The radius of the wall at a height: 0.19 at -0.16 and 0.27 at 0.14. The wall, the stripe
		// and the stars all use it, so they stay together when it changes.
		auto wide = [](double y) { return lerp(0.19, 0.27, (y + 0.16) / 0.3); };
		b.mat(gloss(RED, 0.25));
		// The last list has one number for each of the six points of the profile, and the two must
		// be kept equally long.
		b.revolve({{0, -0.16}, {0.17, -0.16}, {0.184, -0.157}, {0.192, -0.148}, {wide(0.05), 0.05}, {wide(0.1), 0.1}}, 48, {}, {0.6, 0.6, 0.8, 1, 1, 0.4});
		std::vector<Vec2> rim;
		for (int i = 0; i < 12; ++i) rim.emplace_back(0.275 + 0.042 * std::cos(TAU * i / 12), 0.13 + 0.042 * std::sin(TAU * i / 12));
		b.revolve(rim, 48, {}, std::vector<double>(12, 1), true);
		b.mat(gloss(CREAM, 0.25));
		// The stripe stands 0.003 outside the wall, or the two surfaces would fall together.
		b.revolve({{wide(-0.15) + 0.003, -0.15}, {wide(-0.126) + 0.003, -0.126}}, 48, {}, {1, 1});
		for (int side : {-1, 1}) badge(b, wide, side);

		const Heap heap{{0, 0.13, 0}, {0.26, 0.13, 0.26}};
		b.mat(metal({0.85, 0.62, 0.12}, 0.3));
		// This holds for what is drawn after it, so it is set back to 1 once the filling beneath
		// the tokens is done.
		b.cav = 0.5;
		blob(b, heap.middle, heap.radii, 24);
		b.cav = 1;
		b.mat(metal({0.98, 0.56, 0.12}, 0.2, 0.8));
		// A fixed seed lays the tokens the same way each time.
		Random random(8);
		constexpr int TOKENS = 30;
		for (int i = 0; i < TOKENS; ++i) {
			// Steps of 2.4 radians, close to the golden angle, keep the tokens from lining up, and
			// the root spreads them evenly over the area. They go from the outside in, from 0.213
			// for the first to 0.028 for the last, so the later ones lie on top towards the
			// middle.
			const double a = 2.4 * i, out = 0.215 * std::sqrt((TOKENS - 0.5 - i) / TOKENS);
			heap.lay(b, {out * std::cos(a), out * std::sin(a)}, turned(Vec3(random.real(-0.25, 0.25), 0, random.real(-0.25, 0.25))), 0.085);
		}
		b.mat(gloss({0.97, 0.8, 0.15}, 0.3));
		Points bow;
		// Half an ellipse in thirteen points, with its top at i = 6 and a height of 0.45.
		for (int i = 0; i <= 12; ++i) bow.emplace_back(-0.28 * std::cos(PI * i / 12), 0.14 + 0.31 * std::sin(PI * i / 12), 0);
		tube(b, bow, 0.026, 0.026, 8);
		b.mat(gloss(CREAM, 0.3));
		// The grip follows the three points around the top of the bow, and is thicker than the bow
		// so as to cover it.
		tube(b, {bow[5], bow[6], bow[7]}, 0.038, 0.038, 10);
		// These are the bow and the bucket once more, slightly larger. They are written out by
		// hand and have to follow any change to the shapes above.
		line_around(b, [&] {
			tube(b, bow, 0.033, 0.033, 8);
			b.revolve({{0, -0.167}, {0.19, -0.167}, {0.2, -0.15}, {0.262, 0.084}, {0.29, 0.082}, {0.314, 0.098}, {0.325, 0.13}, {0.314, 0.165}, {0.29, 0.178}}, 48,
			          {}, std::vector<double>(9, 1));
		});
	}

private:
	// A star printed on the wall.
	static void badge(B& b, const Radius& wide, int side) {
		constexpr int RINGS = 5, PER_EDGE = 3;
		const Outline corners = star(5, 0.102, 0.045);
		std::vector<B::Row> rows(RINGS + 1);
		for (int ring = 0; ring <= RINGS; ++ring)
			for (size_t i = 0; i < corners.size() * PER_EDGE; ++i) {
				// The edges are divided so that the star can bend with the wall. With i = 4 the
				// point is a third of the way from corner 1 to corner 2, and the remainder leads
				// the last edge back to the first corner.
				const Vec2 edge = lerp(corners[i / PER_EDGE], corners[(i / PER_EDGE + 1) % corners.size()], double(i % PER_EDGE) / PER_EDGE);
				// Ring 0 falls together in the middle of the star and the last ring is its
				// outline.
				const Vec2 at = edge * (double(ring) / RINGS) + Vec2(0, -0.022);
				// Dividing by the radius turns a width on the flat star into an angle, so it keeps
				// its width on the round wall.
				const double r = wide(at.y) + 0.003, around = at.x / r;
				// Negating both x and z is half a turn about the axis and not a mirroring, so the
				// star on the far side keeps its winding.
				const Vec3 out = Vec3(std::sin(around), 0, std::cos(around)) * double(side);
				// The normal leans down because the wall widens upwards, by 0.08 over a height of
				// 0.3, which is about 0.27.
				rows[ring].push_back(b.v(out * r + Vec3(0, at.y, 0), out - Vec3(0, 0.27, 0)));
			}
		b.strip_rows(rows, true);
	}
};

class BrokenClaw : public LiftedThing {
public:
	BrokenClaw()
		: LiftedThing(0.18, {.id = "broken_claw", .name = "Broken Claw", .blurb = "Dropped everything it ever loved. Professionally.",
		                     .size = 2.4, .mass = 1.5, .friction = 0.25, .bounce = 0.12, .low = 0.35, .oversized = true}) {}

protected:
	// The last one snapped.
	static Points prong(int i) {
		Points points = {{0.09, -0.01, 0}, {0.22, -0.14, 0}, {0.27, -0.32, 0}, {0.2, -0.48, 0}, {0.1, -0.52, 0}};
		// This one has three points instead of five, so callers may count on no more than three.
		// The stump in make() relies on the third being its end.
		if (i == 2) points = {{0.09, -0.01, 0}, {0.2, -0.12, 0}, {0.3, -0.24, 0}};
		for (Vec3& point : points) point = turned(Vec3(0, 1, 0), TAU * i / 3) * point;
		return points;
	}

	std::vector<Part> own_parts() const override {
		std::vector<Part> parts = {hull_frustum(0.12, -0.02, 0.12, 0.22, 10), box_part({0.07, 0.14, 0.07}, {0, 0.29, 0})};
		for (int i = 0; i < 3; ++i) {
			const Points points = prong(i);
			// Each stretch gets a hull of its own, since one around the whole prong would fill the
			// hollow of its bend. The squares at the ends lie flat, so the two ends must differ in
			// height for the hull to have any volume.
			for (size_t k = 1; k < points.size(); ++k) {
				Points corners;
				for (const Vec3& end : {points[k - 1], points[k]})
					for (double x : {-0.045, 0.045})
						for (double z : {-0.045, 0.045}) corners.push_back(end + Vec3(x, 0, z));
				parts.push_back(hull(corners));
			}
		}
		return parts;
	}

	void make(B& b) const override {
		const Look steel = gloss({0.6, 0.64, 0.72}, 0.1), dark = gloss({0.18, 0.2, 0.24}, 0.3), bright = gloss({0.82, 0.84, 0.9}, 0.1);
		// The profile gives radius by height, and the material is chosen by height too, which puts
		// a dark band from 0.08 to 0.12.
		spin(b, turned_by({{-0.04, 0.09}, {0.02, 0.13}, {0.16, 0.13}, {0.22, 0.08}}), -0.04, 0.22, 52, 24,
		     [&](double y) { b.mat(std::abs(y - 0.1) < 0.02 ? dark : steel); });
		b.mat(vinyl({0.62, 0.48, 0.3}, 0.8));
		// One ridge for each 0.028 of height makes five of them. It starts at 0.21, just inside
		// the hub.
		spin(b, [](double y) { return 0.034 + 0.008 * std::cos(y * TAU / 0.028); }, 0.21, 0.35, 40, 12);
		for (int i = 0; i < 3; ++i) {
			const Points points = prong(i);
			b.mat(steel);
			// A whole prong tapers to half its thickness, while the snapped one is still thick
			// where it ends.
			tube(b, smooth(points), 0.048, i == 2 ? 0.042 : 0.024, 10);
			b.mat(dark);
			blob(b, points[0], Vec3(0.06), 12);
			b.mat(bright);
			blob(b, points[1], Vec3(0.062), 14);
		}
		// Where it broke it is jagged.
		const Points stump = prong(2);
		const Vec3 along = normalized(stump[2] - stump[1]);
		b.mat(gloss({0.5, 0.53, 0.6}, 0.3));
		for (int k = 0; k < 4; ++k) {
			// Steps of 1.6 radians are about a quarter turn, so the four splinters stand around
			// the end of the stump.
			const Vec3 aside = Vec3(std::cos(1.6 * k), 0.4 * std::sin(1.6 * k), std::sin(1.6 * k)) * 0.02;
			// The remainder varies their lengths: 0.045, 0.057, 0.069 and 0.045 again.
			tube(b, {stump[2] + aside, stump[2] + aside * 1.2 + along * (0.045 + 0.012 * (k % 3))}, 0.018, 0.003, 6);
		}
		// What held it shut dangles from the hub.
		b.mat(vinyl({0.85, 0.1, 0.08}, 0.5));
		tube(b, smooth({{0, -0.02, 0}, {-0.04, -0.12, 0.05}, {-0.02, -0.24, 0.1}, {0.03, -0.34, 0.08}}), 0.016, 0.012, 6);
	}
};

class PlushBear : public LiftedThing {
public:
	PlushBear()
		: LiftedThing(0.2, {.id = "plush_bear", .name = "Plush Bear", .blurb = "Fell out of the claw forty times. Still believes in people.",
		                    .size = 2.3, .mass = 0.8, .friction = 0.85, .bounce = 0.05, .low = 0.3, .oversized = true, .front = PI / 2}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_ellipsoid({0.24, 0.27, 0.22}, {0, -0.1, 0}), hull_ellipsoid({0.2, 0.19, 0.2}, {0.02, 0.27, 0}),
		        box_part({0.26, 0.18, 0.34}, {0.22, -0.3, 0}), box_part({0.2, 0.24, 0.14}, {0.08, -0.06, 0.25}),
		        box_part({0.2, 0.24, 0.14}, {0.08, -0.06, -0.25})};
	}

	void make(B& b) const override {
		const Look fur = vinyl({0.55, 0.28, 0.11}, 0.95), cream = vinyl({0.96, 0.83, 0.62}, 0.95), button = gloss(INK, 0.06);
		// The bear looks along x, so ears, arms and legs are given once and mirrored in z. Body
		// and head melt together with 0.04, while the cream patches take 0.006 to keep a clear
		// edge.
		solid(b,
		      {{sd_ellipsoid({0, -0.1, 0}, {0.23, 0.26, 0.21}), fur},
		       {sd_ellipsoid({0.02, 0.27, 0}, {0.2, 0.18, 0.19}), fur},
		       {mirrored(sd_sphere({0, 0.43, 0.14}, 0.08), 2), fur, 0.02},
		       {sd_ellipsoid({0.17, 0.215, 0}, {0.09, 0.07, 0.1}), cream, 0.006},
		       {mirrored(sd_capsule({0, 0.02, 0.2}, {0.12, -0.14, 0.24}, 0.07), 2), fur, 0.03},
		       {mirrored(sd_capsule({0.1, -0.3, 0.12}, {0.26, -0.3, 0.14}, 0.085), 2), fur, 0.03},
		       {sd_ellipsoid({0.11, -0.1, 0}, {0.135, 0.17, 0.14}), cream, 0.006}},
		      {{-0.3, -0.42, -0.34}, {0.68, 0.96, 0.68}}, 0.021, 0.04);
		for (int s : {-1, 1}) {
			b.mat(button);
			blob(b, {0.194, 0.305, 0.082 * s}, {0.03, 0.038, 0.036}, 14);
			b.mat(gloss(WHITE, 0.1));
			// The glint must poke out of the eye to be seen: it reaches 0.227, and the eye 0.224.
			blob(b, {0.216, 0.318, 0.09 * s}, Vec3(0.011), 8);
			b.mat(vinyl({0.34, 0.2, 0.09}, 0.9));
			tube(b, {{0.185, 0.352, 0.05 * s}, {0.192, 0.362, 0.09 * s}, {0.175, 0.352, 0.128 * s}}, 0.009, 0.008, 6);
			b.mat(cream);
			blob(b, {0.062, 0.43, 0.145 * s}, {0.022, 0.05, 0.05});
			blob(b, {0.337, -0.3, 0.14 * s}, {0.016, 0.06, 0.065});
			b.mat(vinyl({0.9, 0.07, 0.08}, 0.5));
			// The turn changes sign with the side, so that the two halves of the bow mirror each
			// other.
			blob(b, {0.18, 0.085, 0.08 * s}, {0.05, 0.06, 0.085}, 14, turned(Vec3(1, 0, 0), -0.2 * s));
		}
		// The knot has no material of its own: it takes the red left by the last round of the
		// loop, so that has to stay last in there.
		blob(b, {0.21, 0.088, 0}, Vec3(0.042), 12);
		b.mat(button);
		blob(b, {0.245, 0.258, 0}, {0.032, 0.028, 0.042}, 12);
		tube(b, smooth({{0.245, 0.205, -0.055}, {0.25, 0.186, -0.028}, {0.26, 0.2, 0}, {0.25, 0.186, 0.028}, {0.245, 0.205, 0.055}}), 0.007, 0.007,
		     6);
	}
};

class AirHockeyPuck : public ThingDef {
public:
	AirHockeyPuck()
		: ThingDef({.id = "air_hockey_puck", .name = "Air Hockey Puck", .blurb = "Left the table at great speed. The lamp remembers.",
		            .size = 1.5, .mass = 0.9, .friction = 0.1, .bounce = 0.25}) {}

	std::vector<Part> parts() const override { return {hull_frustum(0.42, -0.09, 0.42, 0.12, 18)}; }

	void build(B& b) const override {
		b.mat(gloss({0.95, 0.04, 0.05}, 0.2));
		// The profile runs from the axis below to the axis above and is symmetrical about y =
		// 0.015. Both faces lie 0.03 deeper than the rim.
		const std::vector<Vec2> slick = {{0, -0.06}, {0.3, -0.06}, {0.32, -0.085}, {0.35, -0.09}, {0.395, -0.085}, {0.418, -0.065}, {0.42, 0},
		                                 {0.418, 0.095}, {0.395, 0.115}, {0.35, 0.12}, {0.32, 0.115}, {0.3, 0.09}, {0, 0.09}};
		b.revolve(slick, 48, {}, {1, 0.7, 0.8, 1, 1, 1, 1, 1, 1, 1, 0.8, 0.7, 1});
		// On either side a darker disc, raised and domed so that it doesn't look like a hole.
		b.mat({{0.5, 0.0, 0.02}, 0.7, 0.3, B::METAL, 0.14});
		const std::vector<Vec2> disc = {{0.222, 0.07}, {0.222, 0.085}, {0.212, 0.097}, {0.19, 0.103}, {0.13, 0.109}, {0.06, 0.112}, {0, 0.113}};
		// The shift of 0.015 puts the disc about the middle of the puck, so that half a turn about
		// x serves the other face. Its edge starts at 0.085, just under the face at 0.09, which
		// leaves no gap.
		for (const Basis& side : {Basis(1.0f), turned(Vec3(1, 0, 0), PI)}) b.revolve(disc, 40, {side, {0, 0.015, 0}}, {0.6, 1, 1, 1, 1, 1, 1});
	}
};

class PombelBall : public ThingDef {
public:
	PombelBall()
		: ThingDef({.id = "pombel_ball", .name = "Pombel Ball", .blurb = "Rolled uphill for a living. Retired to somewhere flat.",
		            .size = 1.05, .mass = 1.0, .friction = 0.1, .bounce = 0.12, .low = 0.3, .front = PI / 2}) {}

	std::vector<Part> parts() const override { return {ball_part(0.5)}; }

	void build(B& b) const override {
		const Basis tilt = turned(Vec3(0, 0, 1), 0.5);
		auto wood = [=](const Vec3& p) {
			// With the vector on the left, the matrix works as its inverse, which takes the point
			// into the frame of the tilted stripe.
			const Vec3 in = p * tilt;
			if (std::abs(in.y) < 0.018) return Color(0.24, 0.09, 0.03);  // a stripe around it
			const double aside = std::hypot(in.x, in.z);                 // and a ring of ivory on both sides
			return aside > 0.11 && aside < 0.18 ? CREAM : Color(0.78, 0.5, 0.23);
		};
		solid(b, {{sd_sphere({0, 0, 0}, 0.5), vinyl(wood, 0.2)}}, {Vec3(-0.54), Vec3(1.08)}, 0.032, 0.01);
		// The shell is 0.017 larger than the ball, and has to grow with it.
		line_around(b, [&] { blob(b, {0, 0, 0}, Vec3(0.517), 40); });
	}
};

}  // namespace

// The classes above can't be reached from other files, so a new one has to be added to this list
// to be part of the set.
ThingList arcade_floor_set() {
	return set_of<TicketRoll, JoystickKnob, EightBall, FoamFinger, SlushieCup, TokenBucket, BrokenClaw, PlushBear, AirHockeyPuck, PombelBall>(
		"arcade_floor");
}
