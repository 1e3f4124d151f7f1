/*
 * Models ten finds, nine as SkinThing classes and the accordion straight on ThingDef. A SkinThing
 * gives coarse bodies in own_parts() and hands distance shapes with their looks to an adder in
 * pieces(). Those with details too thin or too many for the skin also override make(), which first
 * runs SkinThing::make() and then adds blobs, tubes and strips to the same builder. The accordion
 * has no skin and sets its boxes itself in build(). As in the other sets, the bodies and the
 * visible shape are written apart and must be kept in step.
 */
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

// What one finds between the cushions when looking for the remote.

namespace {

using namespace MeshKit;
using SkinKit::smax;

constexpr Color INK(0.04, 0.04, 0.05), CREAM(0.98, 0.95, 0.87), RED(0.85, 0.05, 0.07);
// Turned this way, +y goes to -x and to +z. For shapes alike at both ends the sign makes no
// difference; one with a front needs its own basis, as in HoseNozzle.
const Basis ALONG_X = turned(Vec3(0, 0, 1), PI / 2), ALONG_Z = turned(Vec3(1, 0, 0), PI / 2);

class Croissant : public SkinThing {
public:
	Croissant()
		: SkinThing({.blend = 0.01, .cell = 0.015},
		             {.id = "croissant", .name = "Croissant", .blurb = "Flaky. Still more reliable than the remote.",
		              .size = 2.0, .mass = 0.8, .friction = 0.4, .bounce = 0.1, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		// Five balls along the bow, so that the inner side of the crescent stays open, which one
		// hull would close.
		return {ball_part(0.15, {0, 0, -0.1}), ball_part(0.11, {0.24, 0, -0.04}), ball_part(0.11, {-0.24, 0, -0.04}), ball_part(0.07, {0.33, 0, 0.1}),
		        ball_part(0.07, {-0.33, 0, 0.1})};
	}

	void pieces(Pieces& add) const override {
		auto baked = [](const Vec3& p) {
			// The part after the point tells how far along its layer a place is. Each layer starts
			// pale, and from 0.25 on it browns toward its edge, where the next whole number drops
			// it back to pale. The streaks vary the browning between 0.6 and 1.
			const double turn = wound(p), streak = 0.5 + 0.5 * std::sin(60 * p.x + 25 * p.z) * std::sin(40 * p.z + 9 * p.x);
			const Color crust =
				lerp(Color(0.8, 0.43, 0.14), Color(0.42, 0.15, 0.03), smoothstep(0.25, 1.0, turn - std::floor(turn)) * (0.6 + 0.4 * streak));
			return lerp(Color(1.0, 0.88, 0.65), crust, smoothstep(0.0, 0.3, turn - std::floor(turn)));
		};
		// The two corners are the low and the high one, unlike the corner and size that solid()
		// and surface() take.
		add({{-0.45, -0.19, -0.29}, {0.45, 0.19, 0.25}, dough}, gloss(baked, 0.3));
	}

private:
	// The bow is an arc of radius RING around z MIDDLE, TIP radians to either side. Its middle
	// lies at z 0.2 - 0.31 = -0.11, its tips at x 0.305 and z 0.147.
	static constexpr double RING = 0.31, MIDDLE = 0.2, TIP = 1.4;

	// How many times the dough is wound there, counted from the middle. The turns run aslant.
	static double wound(const Vec3& p) {
		// The angle is 0 in the middle and grows toward both tips. Distance from the arc adds to
		// it, which slants the layers, and the 0.002 under the root rounds off the crease that a
		// plain distance would leave along the arc. On the arc the count goes from 0.57 in the
		// middle to 3.77 at the tip, so edges fall at 1, 2 and 3 on each side.
		const double a = std::abs(std::atan2(p.x, MIDDLE - p.z)), aside = std::hypot(p.x, p.z - MIDDLE) - RING;
		return 0.5 + (a + 0.7 * std::sqrt(aside * aside + 0.002)) / TIP * 3.2;
	}

	// Each turn comes out from below the one before, and swells toward its edge.
	static double dough(const Vec3& p) {
		// Places beyond a tip are measured from the tip, which rounds the ends. The clamp also
		// keeps the cosine below from turning negative, and a negative base under the power 0.75
		// gives no number.
		const double a = clamped(std::atan2(p.x, MIDDLE - p.z), -TIP, TIP), turn = wound(p), edge = turn - std::floor(turn);
		const double thick = 0.035 + 0.14 * std::pow(std::cos(a / TIP * PI / 2), 0.75);
		const Vec3 aside = p - Vec3(RING * std::sin(a), 0, MIDDLE - RING * std::cos(a));
		// The thickness factor rises from 0.8 to 1.02 by the middle of a layer and is back at 0.8
		// at its edge. Being the same on both sides of a whole number, it leaves no tear in the
		// surface there.
		return 0.7 * (glm::length(aside) - thick * (0.8 + 0.22 * smoothstep(0.0, 0.5, edge) * smoothstep(1.0, 0.78, edge)));
	}
};

class ChessKnight : public SkinThing {
public:
	ChessKnight()
		: SkinThing({.blend = 0.02},
		             {.id = "chess_knight", .name = "Chess Knight", .blurb = "Went two forward, one aside and down the back.",
		              .size = 1.9, .mass = 1.1, .friction = 0.35, .bounce = 0.12, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_frustum(0.2, -0.42, 0.2, -0.34, 14), hull_frustum(0.14, -0.34, 0.1, 0.12, 12),
		        hull_ellipsoid({0.22, 0.15, 0.1}, {0.1, 0.22, 0})};
	}

	void pieces(Pieces& add) const override {
		// The side view, with the nose toward +x; sd_poly gives it as a distance in x and y, and
		// extrude gives it depth in z.
		const Outline horse = {{-0.12, -0.14}, {0.11, -0.14}, {0.15, -0.02}, {0.13, 0.08},  {0.09, 0.15}, {0.16, 0.13},
		                       {0.23, 0.06},   {0.3, 0.03},   {0.36, 0.07},  {0.36, 0.15},  {0.29, 0.23}, {0.22, 0.33},
		                       {0.13, 0.4},    {0.07, 0.41},  {-0.04, 0.41}, {-0.13, 0.34}, {-0.19, 0.2}, {-0.19, 0.04}};
		const LookAt wood = vinyl(ramp({0.3, 0.13, 0.06}, {0.42, 0.2, 0.09}, {0, 1, 0}, -0.4, 0.3), 0.3);
		// Thinner toward the nose and the chest.
		Solid head{{-0.2, -0.15, -0.1}, {0.37, 0.45, 0.1}, [=](const Vec3& p) {
					   // Half the thickness: 0.095 at the neck, 0.072 at the nose where x is 0.36,
					   // and 0.055 at x -0.2.
					   const double half = 0.095 - 0.1 * std::max(0.0, p.x - 0.13) - 0.04 * smoothstep(-0.08, -0.2, p.x);
					   return 0.9 * SkinKit::extrude(SkinKit::sd_poly(p.x, p.y, horse), p.z, half, 0.06);
				   }};
		add(head, wood);
		add(ell({0.08, 0.22, 0}, {0.085, 0.1, 0.105}), wood, 0.03);
		// The mane: a crest along the neck, combed into locks.
		const Outline crest = {{0.06, 0.4},    {0.07, 0.46},  {-0.04, 0.47}, {-0.16, 0.4}, {-0.23, 0.27},
		                       {-0.245, 0.05}, {-0.2, -0.02}, {-0.15, 0.06}, {-0.14, 0.2}, {-0.08, 0.33}};
		Solid mane{{-0.27, -0.05, -0.07}, {0.09, 0.49, 0.07}, [=](const Vec3& p) {
					   // Grooves fan out from a point inside the neck. The term with std::abs(p.z)
					   // slants them, and does so alike on both sides of the horse.
					   const double lock = std::sin(24 * std::atan2(p.y - 0.12, -p.x + 0.02) + 25 * std::abs(p.z));
					   return 0.8 * (SkinKit::extrude(SkinKit::sd_poly(p.x, p.y, crest), p.z, 0.055, 0.035) + 0.009 * lock);
				   }};
		add(mane, vinyl({0.16, 0.07, 0.035}, 0.3), 0);
		for (int s : {-1, 1}) {
			add(cap({0.06, 0.37, 0.05 * s}, {0.05, 0.475, 0.055 * s}, 0.036, 0.01), wood, 0.015);
			add(ell({0.15, 0.29, 0.083 * s}, {0.028, 0.024, 0.018}), gloss({0.98, 0.9, 0.7}, 0.1), 0);
			add(ball({0.158, 0.29, 0.096 * s}, 0.011), gloss(INK, 0.05), 0);
			add(ell({0.325, 0.125, 0.058 * s}, {0.016, 0.012, 0.014}), vinyl(INK, 0.4), 0);
			add(cap({0.355, 0.075, 0.04 * s}, {0.27, 0.09, 0.073 * s}, 0.008), vinyl({0.12, 0.04, 0.02}, 0.4), 0);
		}
		// Pairs of height and radius, from the foot upward.
		add(spun({0, 0, 0}, {{-0.36, 0.19}, {-0.3, 0.16}, {-0.24, 0.105}, {-0.14, 0.105}, {-0.1, 0.12}}), wood, 0.01);
		add(tor({0, -0.13, 0}, 0.115, 0.03), wood, 0);
		add(cyl({0, -0.35, 0}, 0.205, 0.035, 0.025), wood, 0);
		// The felt lies under the foot, slightly narrower, and reaches y -0.423, the lowest point
		// of the piece.
		add(cyl({0, -0.395, 0}, 0.2, 0.028, 0.02), vinyl({0.05, 0.45, 0.2}, 0.9), 0);
	}
};

class CornCob : public SkinThing {
public:
	CornCob()
		: SkinThing({.blend = 0.02, .cell = 0.02},
		             {.id = "corn_cob", .name = "Corn Cob", .blurb = "All ears, and a fair bit of cushion.",
		              .size = 2.3, .mass = 1.0, .friction = 0.4, .bounce = 0.1, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_ellipsoid({0.3, 0.17, 0.17}, {0.06, 0, 0}), hull_ellipsoid({0.16, 0.17, 0.17}, {-0.26, 0, 0})};
	}

	void pieces(Pieces& add) const override {
		// The dark core stays visible between the kernels that make() lays over it.
		add(ell({0.03, 0, 0}, {0.4, 0.135, 0.135}), vinyl({0.36, 0.15, 0.03}, 0.7));
		add(cap({-0.36, 0, 0}, {-0.48, 0, 0}, 0.06, 0.05), vinyl({0.8, 0.85, 0.48}, 0.5));
	}

	void make(B& b) const override {
		constexpr int ROWS = 11, AROUND = 14;
		SkinThing::make(b);
		for (int i = 0; i < ROWS; ++i)
			for (int k = 0; k < AROUND; ++k) {
				// Fourteen kernels share each ring, so each has 0.449 * r of the way around. A
				// half width of 0.25 * r is a little more than half of that, and neighbours touch
				// however narrow the cob gets. Along x they come every 0.05 and are 0.058 long.
				const double x = -0.12 + 0.05 * i, r = kernels(x), a = TAU * k / AROUND;
				b.mat(gloss(lerp(Color(1.0, 0.87, 0.3), Color(0.95, 0.6, 0.1), smoothstep(0.25, 0.42, x)), 0.12));
				blob(b, {x, r * std::cos(a), r * std::sin(a)}, {0.029, 0.027, 0.25 * r}, 8, turned(Vec3(1, 0, 0), a));
			}
		// Every second leaf is longer and lies 0.035 lower, so that it slips under its neighbours
		// where they overlap.
		for (int k = 0; k < 4; ++k) leaf(b, TAU * k / 4 + 0.5, k % 2 ? 0.035 : 0.0, k % 2 ? 0.82 : 0.56);
		// Here the pairs are radius first and then height, the other way round from spun(). The
		// turn lays the height along +x, so the shell narrows from 0.179 at x 0.1 to 0.07 at x
		// 0.43, around the bare kernels.
		line_around(b, [&] {
			b.revolve({{0.179, 0.1}, {0.17, 0.2}, {0.15, 0.3}, {0.118, 0.385}, {0.07, 0.43}}, 28,
			          {turned(Vec3(0, 0, 1), -PI / 2), Vec3(0)}, {1, 1, 1, 1, 1});
		});
		// Silk hangs out of its tip.
		b.mat(vinyl({0.5, 0.27, 0.12}, 0.7));
		for (int i = 0; i < 5; ++i) {
			const Vec3 aside(0, std::sin(TAU * i / 5), std::cos(TAU * i / 5));
			tube(b, smooth({Vec3(0.41, 0, 0) + aside * 0.01, Vec3(0.45, 0, 0) + aside * 0.03, Vec3(0.46, -0.02, 0) + aside * 0.075}, 3), 0.012, 0.006, 6);
		}
	}

private:
	// How far out they sit.
	static double kernels(double x) { return 0.146 * std::sqrt(std::max(0.0, 1 - std::pow((x - 0.03) / 0.42, 2))); }

	// A leaf of the husk, from the stalk along the cob to a point that bends outward.
	static void leaf(B& b, double around, double lower, double length) {
		constexpr int LONG = 14, WIDE = 8;
		// A place on the leaf: along goes from 0 at the stalk to 1 at the point, across from -1 to
		// 1 between the edges. The calls below step slightly outside that range across, which the
		// formulas allow.
		auto at = [=](double along, double across) {
			// Half the leaf's width as an angle: 0.95 radians at the stalk and 0 at the point.
			// Four leaves of 1.9 radians make more than a full turn, so they overlap low on the
			// cob.
			const double wide = (0.95 - 0.95 * std::pow(along, 3.5)) * across, rib = 0.007 * std::cos(5 * PI * across);
			const double x = -0.46 + length * along, open = 1 - std::min(along / 0.45, 1.0);
			// The husk opens from 0.03 at the stalk to 0.18 at 0.45 of its length, then the cube
			// bends the point outward. What lower takes away fades out at both ends, so all leaves
			// meet at the stalk.
			const double husk = 0.03 + 0.15 * (1 - open * open) + 0.085 * std::pow(along, 3.0) - lower * smoothstep(0.0, 0.15, along) * (1 - along);
			// Keeps the leaf outside of the kernels where the husk alone would dip into them. Near
			// the stalk x lies beyond the corn, and kernels() gives 0 there instead of the root of
			// a negative number.
			const double out = SkinKit::smax(husk, kernels(x) + 0.026 - 0.45 * lower, 0.02) + rib * smoothstep(0.0, 0.3, along);
			return Vec3(x, out * std::cos(around + wide), out * std::sin(around + wide));
		};
		std::vector<B::Row> rows(LONG + 1);
		for (int i = 0; i <= LONG; ++i) {
			for (int side : {1, -1}) {  // out and back, a little apart
				for (int k = 0; k <= WIDE; ++k) {
					// Stops at 0.985, since at 1 the leaf has no width: the two places across
					// would fall together, and the direction between them could not be normalized.
					// The sign of side makes the second pass run from the far edge back, so the 18
					// points of a row form a loop around the leaf.
					const double u = lerp(0.0, 0.985, double(i) / LONG), v = side * (2.0 * k / WIDE - 1);
					const Vec3 across = normalized(at(u, v + 0.1) - at(u, v - 0.1)), out = normalized(glm::cross(across, at(u + 0.01, v) - at(u, v)));
					b.mat(vinyl(lerp(Color(0.66, 0.86, 0.34), k % 2 ? Color(0.12, 0.46, 0.08) : Color(0.24, 0.62, 0.14), smoothstep(0.0, 0.4, u)),
					            0.45));
					// The two faces lie 0.008 apart. The ninth power is near 0 over most of the
					// width, 0.075 at v 0.75, and reaches 1 only at the edge, where it turns the
					// normal sideways.
					rows[i].push_back(b.v(at(u, v) + out * (0.004 * side), out * double(side) + across * std::pow(v, 9)));  // with round edges
				}
			}
		}
		b.strip_rows(rows, true);
	}
};

class Ammonite : public SkinThing {
public:
	Ammonite()
		: SkinThing({.blend = 0.012, .cell = 0.0235},
		             {.id = "ammonite", .name = "Ammonite", .blurb = "Two hundred million years old. The sofa is older.",
		              .size = 1.8, .mass = 1.4, .friction = 0.6, .bounce = 0.08, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		Points points;
		for (int k = 0; k < 16; ++k)
			for (double z : {-0.09, 0.09}) points.emplace_back(0.4 * std::cos(TAU * k / 16), 0.4 * std::sin(TAU * k / 16), z);
		return {hull(points)};
	}

	void pieces(Pieces& add) const override {
		// Dark in the grooves, where the sine that raises the ribs is negative, and on the mouth.
		// Turns with a reach of 0.08 or less stay light, as their ribs are too fine to stripe.
		auto ribbed = [](const Vec3& p) {
			const Place at = nearest(p);
			return at.cut || (std::sin(RIBS * at.angle) < 0 && reach(at.angle) > 0.08) ? DARK : LIGHT;
		};
		auto spiral = [](const Vec3& p) { return 0.8 * nearest(p).distance; };
		add({{-0.43, -0.43, -0.12}, {0.43, 0.43, 0.12}, spiral}, gloss(ribbed, 0.25));
		// Covers the start of the spiral, whose reach is only 0.027 at angle 0.
		add(ball(CENTRE, 0.045), gloss(DARK, 0.25));
	}

	void make(B& b) const override {
		// The skin has to come first: the loop below changes the vertices that it has made.
		SkinThing::make(b);
		// Deep shade where one turn meets the next, so that the spiral shows before the ribs do.
		for (size_t i = 0; i < b.verts.size(); ++i) {
			// Vertices are stored at full size, so dividing by b.size brings them back into the
			// space that nearest() works in.
			const Place at = nearest(b.verts[i] / b.size);
			// The light value is only ever lowered. It stays up to 0.6 of the way from the middle
			// of a turn to its edge, and falls to 0 at the edge.
			b.uv2s[i].y = std::min<double>(b.uv2s[i].y, at.cut ? 0.3 : smoothstep(1, 0.6, at.aside));
		}
		line_around(b, [&] {
			b.surface([](const Vec3& p) { return 0.8 * nearest(p).distance - 0.009; }, {{-0.45, -0.45, -0.15}, {0.9, 0.9, 0.3}}, 0.055, [](const Vec3&, const Vec3&) {});
		});
	}

private:
	// The shell winds about z, and grows by the same share each turn.
	static constexpr double END = 8 * PI + 0.3, GROWTH = 0.1, RIBS = 15, THICK = 0.31;
	static constexpr Vec3 CENTRE{-0.062, 0.051, 0};
	static constexpr Color DARK{0.55, 0.36, 0.17}, LIGHT{0.88, 0.66, 0.28};
	struct Place {
		double distance, angle;
		bool cut;      // on its mouth
		double aside;  // from the middle of its turn to the edge
	};
	// From the centre to the middle of the tube: 0.345 at the mouth and about 0.184 one turn
	// further in.
	static double reach(double angle) { return 0.345 * std::exp(GROWTH * (angle - END)); }
	// Tries each turn that passes through the direction of p and keeps the closest. Skin, paint,
	// shade and outline all ask this function, so they agree on where a turn ends.
	static Place nearest(const Vec3& p) {
		const Vec2 aside(p.x - CENTRE.x, p.y - CENTRE.y);
		const double around = floor_mod(std::atan2(aside.y, aside.x), TAU), out = glm::length(aside);
		Place best{1, 0, false, 0};
		// Five, as the mouth lies 0.3 radians into the fifth turn.
		for (int turn = 0; turn < 5; ++turn) {
			// How far p lies beyond the mouth, as a length along the spiral; negative within the
			// shell.
			const double angle = around + TAU * turn, r = reach(angle), past = (angle - END) * r;
			const double rib = 0.011 * std::sin(RIBS * angle) * std::min(r / 0.2, 1.0);
			// The tube has radius 0.31 * r. The next turn inward lies at 0.534 * r, which leaves
			// 0.466 * r between the two middles, while their radii add up to 0.475 * r: the turns
			// just touch. A smaller THICK would open gaps.
			const double side = std::hypot(out - r, double(p.z)) - THICK * r - rib;
			// Only near the mouth is the tube cut off. Where that cut outweighs the side, the
			// place belongs to the flat mouth and is marked as such.
			const double distance = past > -0.1 ? smax(side, past, 0.012) : side;
			if (distance < best.distance) best = {distance, angle, past > side, std::abs(out - r) / (THICK * r)};
		}
		return best;
	}
};

class Doorknob : public SkinThing {
public:
	Doorknob()
		: SkinThing({.lift = 0.08, .blend = 0.03, .cell = 0.0175},
		             {.id = "doorknob", .name = "Doorknob", .blurb = "So that's how they got out.",
		              .size = 1.7, .mass = 1.6, .friction = 0.3, .bounce = 0.15, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {ball_part(0.22, {0, 0.2, 0}), hull_frustum(0.3, -0.34, 0.3, -0.26, 14), hull_frustum(0.09, -0.26, 0.07, 0, 10)};
	}

	void pieces(Pieces& add) const override {
		const Look steel = metal({0.86, 0.89, 0.96}, 0.22), dark = gloss({0.2, 0.23, 0.32}, 0.2), brass = gloss({1.0, 0.8, 0.3}, 0.15);
		// The slot widens with z, from 0.014 to 0.022. The 0.0f is needed because p.z is a float
		// and std::max takes two values of one type. Whole looks are returned, not colours, so
		// that the hole is dull in shiny brass; only what lies above y 0.38 can be hole.
		auto keyhole = [](const Vec3& p) {
			const bool round = std::hypot(p.x, p.z + 0.03) < 0.036,
					   slot = std::abs(p.x) < 0.014 + 0.12 * std::max(0.0f, p.z) && p.z > -0.02 && p.z < 0.07;
			return p.y > 0.38 && (round || slot) ? vinyl(INK, 0.9) : gloss({1.0, 0.8, 0.3}, 0.15);
		};
		add(cyl({0, -0.305, 0}, 0.3, 0.035, 0.025), steel);
		add(ell({0, -0.28, 0}, {0.23, 0.07, 0.23}), steel, 0);
		add(cap({0, -0.24, 0}, {0, 0.06, 0}, 0.1, 0.08), steel, 0.04);
		add(ell({0, 0.19, 0}, {0.25, 0.19, 0.25}), steel, 0.06);
		add(tor({0, 0.34, 0}, 0.135, 0.016), dark, 0);
		add(cyl({0, 0.35, 0}, 0.125, 0.04, 0.02), keyhole, 0);
		// The screw heads rise to y -0.252, and the dark slots stand 0.006 above them.
		for (int s : {-1, 1}) {
			add(ell({0.262 * s, -0.268, 0}, {0.032, 0.016, 0.032}), brass, 0);
			add(slab({0.262 * s, -0.252, 0}, {0.026, 0.006, 0.008}), dark, 0);
		}
	}
};

class Mousetrap : public SkinThing {
public:
	Mousetrap()
		: SkinThing({.blend = 0.006, .cell = 0.015},
		             {.id = "mousetrap", .name = "Mousetrap", .blurb = "The cheese is new. Somebody is feeding it.",
		              .size = 2.0, .mass = 0.9, .friction = 0.4, .bounce = 0.15, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override { return {box_part({0.66, 0.07, 0.4}, {0, -0.01, 0}), box_part({0.5, 0.14, 0.34}, {0, 0.1, 0})}; }

	void pieces(Pieces& add) const override {
		auto board = [wood = grain({0.9, 0.76, 0.56}, 0.08, 40)](const Vec3& p) {
			// The distance to the nearest edge of the board. A red line runs between 0.02 and
			// 0.042 from it, on the top face only.
			const double edge = std::min(0.33 - std::abs(p.x), 0.2 - std::abs(p.z));
			return p.y > 0.005 && edge > 0.02 && edge < 0.042 ? RED : wood(p);
		};
		add(slab({0, -0.01, 0}, {0.33, 0.035, 0.2}, 0.012), vinyl(board, 0.6));
		// A wedge of cheese.
		const Outline wedge = {{0.06, 0.0}, {0.28, -0.1}, {0.3, 0.0}, {0.28, 0.1}};
		Solid cheese{{0.04, 0.02, -0.12}, {0.31, 0.18, 0.12}, [=](const Vec3& p) {
						 return SkinKit::extrude(SkinKit::sd_poly(p.x, p.z, wedge), p.y - 0.105, 0.065, 0.012);
					 }};
		const std::pair<Vec3, double> holes[] = {{{0.22, 0.17, 0.03}, 0.034}, {{0.15, 0.17, -0.01}, 0.02}, {{0.25, 0.17, -0.05}, 0.022},
		                                         {{0.2, 0.1, 0.07}, 0.028},   {{0.3, 0.1, -0.03}, 0.034},  {{0.18, 0.12, -0.06}, 0.022},
		                                         {{0.29, 0.13, 0.05}, 0.02}};
		for (const auto& [at, r] : holes) {
			const Vec3 hole = at;
			// Each pass wraps the function of the pass before, which it keeps as a copy, so after
			// seven passes all holes are cut. The hole's place and radius are copied as well,
			// because the functions are used long after the loop. The cheese must be added after
			// this, or it would go in whole.
			cheese.d = [=, d = cheese.d, r = r](const Vec3& p) { return smax(d(p), r - glm::distance(p, hole), 0.006); };
		}
		auto holed = [=](const Vec3& p) {
			for (const auto& [at, r] : holes)
				if (glm::distance(p, at) < r + 0.003) return Color(0.93, 0.6, 0.08);
			return Color(1.0, 0.9, 0.35);
		};
		add(cheese, gloss(holed, 0.25), 0);
	}

	void make(B& b) const override {
		SkinThing::make(b);
		const Look steel = gloss({0.8, 0.84, 0.92}, 0.12);
		b.mat(steel);
		// The spring, wound around its rod, and the bow that it will throw.
		tube(b, {{-0.04, 0.07, -0.185}, {-0.04, 0.07, 0.185}}, 0.012, 0.012, 8);
		// Two coils, one on each side, of 61 points with twelve to a turn: five turns from z 0.045
		// to 0.147. A turn moves on by 0.0204, less than the wire's 0.024, so the windings lie
		// closed. The gap in the middle is for the catch at z 0.
		for (int s : {-1, 1}) {
			Points coil;
			for (int i = 0; i <= 60; ++i)
				coil.emplace_back(-0.04 + 0.04 * std::cos(TAU * i / 12), 0.07 + 0.04 * std::sin(TAU * i / 12), s * (0.045 + 0.0017 * i));
			tube(b, coil, 0.012, 0.012, 6);
		}
		tube(b, {{-0.04, 0.08, -0.165}, {-0.29, 0.085, -0.165}, {-0.29, 0.085, 0.165}, {-0.04, 0.08, 0.165}}, 0.016, 0.016, 10);
		b.mat(gloss({0.55, 0.58, 0.68}, 0.15));
		tube(b, {{-0.31, 0.03, 0}, {-0.3, 0.115, 0}, {0.04, 0.1, 0}}, 0.012, 0.012, 8);
		b.mat(metal({0.7, 0.72, 0.76}, 0.3));
		// The plate under the cheese ends at y 0.042, just above the cheese's lower face at 0.04,
		// so no gap shows.
		b.kit_box({0.03, 0.025, -0.12}, {0.31, 0.042, 0.12}, 0.006, 2);
	}
};

class SqueakyBurger : public SkinThing {
public:
	SqueakyBurger()
		: SkinThing({.blend = 0.014, .cell = 0.0246},
		             {.id = "squeaky_burger", .name = "Squeaky Burger", .blurb = "Medium rare. Loud when bitten.",
		              .size = 2.0, .mass = 0.8, .friction = 0.5, .bounce = 0.25, .low = 0.3, .front = PI / 2}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_frustum(0.31, -0.27, 0.32, 0.06, 14), hull_ellipsoid({0.33, 0.17, 0.33}, {0, 0.1, 0})};
	}

	void pieces(Pieces& add) const override {
		const LookAt crust = gloss(ramp({0.95, 0.6, 0.2}, {0.86, 0.42, 0.1}, {0, 1, 0}, 0.05, 0.3), 0.25);
		// The layers are stacked with small overlaps: the bun ends at y -0.17 and the patty starts
		// at -0.18. The square of cheese reaches 0.38 at its corners, beyond the patty's 0.325, so
		// they stick out.
		add(cyl({0, -0.22, 0}, 0.3, 0.05, 0.04), gloss({0.93, 0.64, 0.3}, 0.3));
		add(cyl({0, -0.13, 0}, 0.325, 0.05, 0.04), gloss({0.36, 0.15, 0.07}, 0.4), 0);
		add(slab({0, -0.07, 0}, {0.27, 0.024, 0.27}, 0.02, turned(Vec3(0, 1, 0), 0.4)), gloss({1.0, 0.85, 0.2}, 0.2), 0);
		add(cyl({0, 0.03, 0}, 0.345, 0.025, 0.02), gloss({0.9, 0.08, 0.06}, 0.15), 0);
		Solid lettuce{{-0.4, -0.1, -0.4}, {0.4, 0.06, 0.4}, [](const Vec3& p) {
						  // Nine lobes around the edge and thirteen waves up and down, both whole
						  // numbers so that the leaf closes where the angle wraps. The waves grow
						  // with r and leave the middle flat.
						  const double a = std::atan2(p.z, p.x), r = std::hypot(p.x, p.z);
						  return 0.75 *
			                     smax(r - 0.355 - 0.014 * std::sin(9 * a), std::abs(p.y + 0.025 - 0.028 * std::sin(13 * a) * r / 0.35) - 0.024, 0.02);
					  }};
		add(lettuce, gloss({0.3, 0.78, 0.15}, 0.3), 0);
		add(clip(ell({0, 0.04, 0}, {0.335, 0.27, 0.335}), {0, 0.05, 0}, {0, -1, 0}), crust, 0);
	}

	void make(B& b) const override {
		SkinThing::make(b);
		b.mat(gloss({1.0, 0.95, 0.8}, 0.3));
		for (int i = 0; i < 14; ++i) {
			// The root spreads the seeds evenly over the dome, from 0.51 to 1.22 radians down from
			// the top. They sit on an ellipsoid 0.005 smaller than the bun, so they are partly
			// sunk in.
			const double around = 2.4 * i, down = 0.25 + std::sqrt((i + 1) / 15.0);
			const Vec3 at(0.33 * std::sin(down) * std::cos(around), 0.04 + 0.265 * std::cos(down), 0.33 * std::sin(down) * std::sin(around));
			if (at.x > 0.12 && std::abs(at.z) < 0.2) continue;  // there is the face
			// The right-hand turn acts first: it leans the seed to the slope, and the other then
			// swings it around to its place.
			blob(b, at, {0.034, 0.016, 0.02}, 8, turned(Vec3(0, 1, 0), -around) * turned(Vec3(0, 0, 1), -down));
		}
		for (int s : {-1, 1}) {
			b.mat(gloss({0.99, 0.99, 0.98}, 0.08));
			blob(b, {0.262, 0.18, 0.095 * s}, {0.04, 0.07, 0.062}, 18);
			b.mat(gloss(INK, 0.05));
			blob(b, {0.296, 0.18, 0.085 * s}, {0.018, 0.04, 0.034}, 14);
		}
		b.mat(gloss({0.35, 0.05, 0.04}, 0.3));
		Points smile;
		// The ends, at k -4 and 4, are 0.035 higher than the middle, which makes the smile, and
		// 0.011 further back, which follows the round of the bun.
		for (int k = -4; k <= 4; ++k) smile.emplace_back(0.331 - 0.0007 * k * k, 0.092 + 0.0022 * k * k, 0.0225 * k);
		tube(b, smile, 0.015, 0.015, 8);
	}
};

class Accordion : public ThingDef {
public:
	Accordion()
		: ThingDef({.id = "accordion", .name = "Accordion", .blurb = "Nobody lost it. Somebody hid it.",
		            .size = 2.5, .mass = 1.8, .friction = 0.5, .bounce = 0.08, .low = 0.3, .oversized = true}) {}

	std::vector<Part> parts() const override { return {box_part({1.0, 0.46, 0.4})}; }

	void build(B& b) const override {
		const Look lacquer = gloss({0.82, 0.03, 0.07}, 0.1), chrome = gloss({0.86, 0.89, 0.96}, 0.1), ivory = gloss(CREAM, 0.15),
				   black = gloss(INK, 0.15);
		// Takes a middle and half sizes, and gives kit_box the two corners that it wants.
		auto box = [&](const Look& look, const Vec3& middle, const Vec3& half, double round = 0.008) {
			b.mat(look);
			b.kit_box(middle - half, middle + half, round, 2);
		};
		for (int s : {-1, 1}) {
			box(lacquer, {0.43 * s, 0, 0}, {0.075, 0.225, 0.19}, 0.035);
			box(chrome, {0.352 * s, 0, 0}, {0.012, 0.232, 0.195}, 0.008);
			for (int up : {-1, 1}) box(chrome, {0.43 * s, 0.224 * up, 0}, {0.045, 0.01, 0.13});
		}
		// Large light folds with smaller dark ones between them.
		constexpr int FOLDS = 11;
		for (int i = 0; i < FOLDS; ++i) {
			// Folds come every 0.062 and are 0.068 thick, so they overlap and the bellows stay
			// closed. Eleven of them, counted from 0, put a light fold at each end.
			const double x = -0.34 + 0.68 * (i + 0.5) / FOLDS;
			if (i % 2) box(vinyl({0.07, 0.07, 0.1}, 0.45), {x, 0, 0}, {0.034, 0.197, 0.165}, 0.026);
			else box(vinyl({0.96, 0.92, 0.82}, 0.45), {x, 0, 0}, {0.034, 0.22, 0.185}, 0.026);
		}
		// Keys on one side, buttons on the other.
		constexpr int KEYS = 13;
		box(black, {0.435, 0, 0.2}, {0.072, 0.215, 0.016});
		for (int i = 0; i < KEYS; ++i) {
			const double y = -0.198 + 0.396 * (i + 0.5) / KEYS;
			box(ivory, {0.435, y, 0.218}, {0.066, 0.0135, 0.012}, 0.004);
			// A black key lies half a step below its white one, between it and the one before.
			// Leaving out 0 and 3 of every seven gives the groups of two and three; key 0 has no
			// neighbour below.
			if (i % 7 != 0 && i % 7 != 3) box(black, {0.405, y - 0.0152, 0.232}, {0.036, 0.009, 0.012}, 0.004);
		}
		box(black, {-0.435, 0, 0.192}, {0.058, 0.205, 0.012});
		b.mat(ivory);
		for (int i = 0; i < 3; ++i)
			for (int k = 0; k < 7; ++k) blob(b, {-0.472 + 0.037 * i, -0.168 + 0.056 * k, 0.207}, Vec3(0.0155), 8);
		b.mat(vinyl({0.3, 0.13, 0.06}, 0.6));
		for (int s : {-1, 1})
			tube(b, smooth({{0.43 * s, -0.19, -0.185}, {0.43 * s, -0.12, -0.25}, {0.43 * s, 0.12, -0.25}, {0.43 * s, 0.19, -0.185}}), 0.024, 0.024,
			     8);
	}
};

class RollerSkate : public SkinThing {
public:
	RollerSkate()
		: SkinThing({.blend = 0.03, .cell = 0.0211},
		             {.id = "roller_skate", .name = "Roller Skate", .blurb = "The left one. The right one got away.",
		              .size = 2.4, .mass = 1.5, .friction = 0.3, .bounce = 0.1, .low = 0.3, .oversized = true}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {box_part({0.9, 0.12, 0.34}, {0, -0.28, 0}), hull_ellipsoid({0.26, 0.17, 0.15}, {0.2, -0.1, 0}),
		        hull_frustum(0.14, -0.2, 0.12, 0.3, 12, {-0.2, 0, 0})};
	}

	void pieces(Pieces& add) const override {
		const Color white(0.97, 0.94, 0.88);
		const Vec3 opening(-0.2, 0.36, 0);
		// The first test that fits wins: the lining, then the toe cap beyond x 0.27, then the
		// slanted stripe. The lining reaches to 0.112 and down to y 0.18, slightly past the hole
		// cut below, so that its wall and floor are coloured throughout.
		auto leather = [=](const Vec3& p) {
			if (std::hypot(p.x - opening.x, p.z) < 0.112 && p.y > 0.18 && p.y < 0.32) return Color(0.9, 0.2, 0.3);
			if (p.x > 0.27) return RED;
			if (p.x < 0.12 && std::abs(p.z) > 0.06 && std::abs(p.y - 0.9 * p.x - 0.1) < 0.035) return RED;  // a stripe down its sides
			return white;
		};
		const LookAt boot = gloss(leather, 0.2);
		add(ell({0.06, -0.08, 0}, {0.34, 0.13, 0.14}), boot);
		add(cap({0.12, -0.07, 0}, {-0.08, 0.12, 0}, 0.1, 0.09), boot, 0.05);
		add(ell({0.26, -0.08, 0}, {0.17, 0.115, 0.145}), boot, 0.02);
		add(ell({-0.2, -0.08, 0}, {0.15, 0.13, 0.13}), boot, 0.02);
		Solid shaft = cap({-0.18, -0.08, 0}, {-0.2, 0.3, 0}, 0.13, 0.135);
		// First the top is cut, higher toward front and back, then a shaft of radius 0.1 is taken
		// out down to y 0.2. That leaves a wall of about 0.035. The old function is copied into
		// the new one before it is replaced.
		shaft.d = [=, d = shaft.d](const Vec3& p) {
			return smax(smax(d(p), p.y - 0.33 - 0.15 * std::abs(p.x + 0.2), 0.02), -std::max(std::hypot(p.x + 0.2, p.z) - 0.1, 0.2 - p.y), 0.01);
		};
		add(shaft, boot, 0.05);
		add(tor({-0.2, 0.31, 0}, 0.127, 0.022), gloss(RED, 0.3), 0);
		add(slab({0.01, -0.2, 0}, {0.42, 0.022, 0.14}, 0.02), vinyl({0.15, 0.1, 0.08}, 0.6), 0);
		add(slab({0, -0.235, 0}, {0.33, 0.02, 0.08}, 0.01), gloss({0.8, 0.83, 0.9}, 0.15), 0);
		add(cyl({0.4, -0.245, 0}, 0.045, 0.035, 0.015, turned(Vec3(0, 0, 1), 0.4)), vinyl(RED, 0.4), 0);
	}

	void make(B& b) const override {
		SkinThing::make(b);
		for (double x : {-0.25, 0.25}) {
			b.mat(gloss({0.8, 0.83, 0.9}, 0.15));
			b.rod({x, -0.27, -0.18}, {x, -0.27, 0.18}, 0.016, 10);
			for (int s : {-1, 1}) {
				// Puts the profiles, which are made along y, on the axle along z. Wheel, hub and
				// nut end at 0.045, 0.05 and 0.056 from the wheel's middle, each further out than
				// the one before, so that none is hidden.
				const Transform axle{ALONG_Z, {x, -0.27, 0.13 * s}};
				b.mat(gloss({1.0, 0.42, 0.04}, 0.2));
				spin(b, turned_by({{-0.045, 0.075}, {-0.03, 0.09}, {0.03, 0.09}, {0.045, 0.075}}), -0.045, 0.045, 8, 24, {}, axle);
				b.mat(gloss(CREAM, 0.2));
				spin(b, [](double) { return 0.042; }, -0.05, 0.05, 1, 18, {}, axle);
				b.mat(gloss({0.3, 0.32, 0.4}, 0.2));
				spin(b, [](double) { return 0.02; }, -0.056, 0.056, 1, 8, {}, axle);
			}
		}
		b.mat(vinyl({0.95, 0.95, 0.92}, 0.6));
		for (int i = 0; i < 6; ++i) {
			// Six crossings climb from the toe to the top of the boot. The two signs of s swap the
			// sides, so each pair of laces forms a cross.
			const Vec3 at = lerp(Vec3(0.14, 0.055, 0), Vec3(-0.055, 0.28, 0), i / 5.0), next = at + Vec3(-0.03, 0.035, 0);
			for (int s : {-1, 1})
				tube(b, {at + Vec3(-0.02, -0.01, 0.065 * s), (at + next) * 0.5 + Vec3(0.012, 0.01, 0), next + Vec3(-0.02, -0.01, -0.065 * s)}, 0.0115,
				     0.0115, 6);
		}
		for (int s : {-1, 1})
			tube(b, smooth({{-0.06, 0.32, 0}, {-0.01, 0.37, 0.07 * s}, {0.02, 0.3, 0.11 * s}, {-0.03, 0.3, 0.04 * s}}), 0.0115, 0.0115, 6);
	}
};

class HoseNozzle : public SkinThing {
public:
	HoseNozzle()
		: SkinThing({.blend = 0.014, .cell = 0.0165},
		             {.id = "hose_nozzle", .name = "Hose Nozzle", .blurb = "Seven settings. All of them hit the neighbour's cat.",
		              .size = 2.0, .mass = 1.2, .friction = 0.3, .bounce = 0.12, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {box_part({0.78, 0.2, 0.2}, {0.05, 0.05, 0}), box_part({0.14, 0.34, 0.12}, {-0.08, -0.17, 0})};
	}

	void pieces(Pieces& add) const override {
		const Look green = vinyl({0.46, 0.8, 0.08}, 0.45), rubber = vinyl({0.07, 0.08, 0.11}, 0.5), steel = gloss({0.5, 0.52, 0.56}, 0.3);
		auto rose = [](const Vec3& p) {  // the face that the water comes out of
			if (p.x < 0.435) return Color(0.07, 0.08, 0.11);
			// The holes lie in rings 0.03 apart, with 6 * ring holes in each: at r 0.06 that is
			// ring 2 with twelve, about 0.031 from one to the next. So the spacing is much the
			// same in both directions.
			const double r = std::hypot(p.y - 0.05, p.z), ring = std::floor(r / 0.03 + 0.5);
			// At least one, as the middle ring would otherwise divide by 0.
			const double holes = std::max(1.0, 6 * ring), a = std::atan2(p.z, p.y - 0.05) / TAU * holes;
			// The distance to the nearest hole. The part after the point is how far p is between
			// two holes, and TAU * r / holes turns that into a length.
			const double aside = ring == 0 ? r : std::hypot(r - ring * 0.03, (a - std::floor(a) - 0.5) * TAU * r / holes);
			return r < 0.085 && aside < 0.009 ? INK : Color(0.95, 0.96, 0.98);
		};
		// ALONG_X would point the head backward, as it takes +y to -x.
		const Basis forward = turned(Vec3(0, 0, 1), -PI / 2);
		add(cyl({0.02, 0.05, 0}, 0.085, 0.21, 0.035, ALONG_X), green);
		add(cap({-0.06, 0.02, 0}, {-0.13, -0.3, 0}, 0.066, 0.06), green, 0.05);
		add(cap({-0.12, -0.1, 0}, {-0.155, -0.26, 0}, 0.052, 0.046), rubber, 0);
		add(spun({0.2, 0.05, 0}, {{0.0, 0.07}, {0.06, 0.07}, {0.19, 0.115}, {0.245, 0.115}}, forward), vinyl(rose, 0.3), 0);
		add(tor({0.43, 0.05, 0}, 0.112, 0.02, ALONG_X), rubber, 0);
		add(tor({0.21, 0.05, 0}, 0.082, 0.018, ALONG_X), rubber, 0);
		add(cap({0.11, 0.0, 0}, {0.075, -0.13, 0}, 0.022), steel, 0);
		add(cap({0.075, -0.13, 0}, {-0.005, -0.27, 0}, 0.022, 0.026), steel, 0.01);
		// The hose comes in from behind.
		add(cyl({-0.24, 0.05, 0}, 0.075, 0.05, 0.012, ALONG_X), metal({0.95, 0.7, 0.25}, 0.2), 0);
		for (double x : {-0.265, -0.235, -0.205}) add(tor({x, 0.05, 0}, 0.075, 0.01, ALONG_X), metal({0.95, 0.7, 0.25}, 0.2), 0);
		// The hose bends only in x and y, so z alone is enough to keep both stripes running along
		// it.
		auto striped = [](const Vec3& p) { return std::abs(std::abs(p.z) - 0.028) < 0.011 ? Color(0.98, 0.95, 0.4) : Color(0.1, 0.6, 0.15); };
		const Points bend = smooth({{-0.28, 0.05, 0}, {-0.345, 0.035, 0}, {-0.385, -0.04, 0}, {-0.39, -0.14, 0}});
		add({{-0.46, -0.21, -0.07}, {-0.2, 0.12, 0.07}, SkinKit::sd_chain(bend, 0.057)}, gloss(striped, 0.3), 0);
	}

	void make(B& b) const override {
		SkinThing::make(b);
		b.mat(gloss({0.35, 0.75, 1.0}, 0.03, 0.2));
		for (int i = 0; i < 7; ++i) {
			// One jet in the middle and six around it. They start at x 0.44, just inside the face
			// that ends at 0.445, and spread: the outer ones go from 0.055 to 0.094 off the middle
			// while they thicken from 0.008 to 0.018.
			const Vec3 out(0, i == 0 ? 0 : 0.055 * std::cos(TAU * i / 6), i == 0 ? 0 : 0.055 * std::sin(TAU * i / 6)),
				from = Vec3(0.44, 0.05, 0) + out;
			tube(b, {from, from + Vec3(0.092, -0.01, 0) + out * 0.7}, 0.008, 0.018, 8);
		}
	}
};

}  // namespace

// Builds new objects at each call, in the order of the types, and gives each the set's id.
ThingList sofa_cushions_set() {
	return set_of<Croissant, ChessKnight, CornCob, Ammonite, Doorknob, Mousetrap, SqueakyBurger, Accordion, RollerSkate, HoseNozzle>("sofa_cushions");
}
