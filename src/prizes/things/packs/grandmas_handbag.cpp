/*
 * Builds ten small models and hands them over as one set. Each class gives its base a name and
 * figures, returns a few coarse solids, and describes its detailed look separately in the same
 * coordinates, so a change to one has to be repeated in the other. Nine rest on SkinThing:
 * pieces() adds distance functions with their colours, and a make() of their own calls
 * SkinThing::make first and lays finer mesh on top. Harmonica goes straight to ThingDef and makes
 * its whole mesh in build(). A look set with mat() holds for what follows, so the order of calls
 * matters.
 */
#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

// What grandma carries in case. The case has yet to come up.

namespace {

using namespace MeshKit;
using SkinKit::smax;

constexpr Color INK(0.04, 0.04, 0.05), CREAM(0.97, 0.95, 0.9), COBALT(0.1, 0.2, 0.68);
// Revolved shapes have y as their axis. The first turn brings y onto -x, the second onto z; what
// uses them is alike at both ends, so the sign doesn't show.
const Basis ALONG_X = turned(Vec3(0, 0, 1), PI / 2), ALONG_Z = turned(Vec3(1, 0, 0), PI / 2);

// A painted blossom about the middle of the uv plane: 0 beside it, 1 on a petal, 2 in its heart.
int blossom(double u, double v, double size) {
	// cos(5a) gives five petals, whose edge swings between 0.36 and 1 times size. The heart
	// reaches only 0.3 of it, so petal surrounds it on all sides. For size 0.068 the heart ends at
	// 0.0204.
	const double r = std::hypot(u, v), petal = size * (0.68 + 0.32 * std::cos(5 * std::atan2(v, u)));
	return r < 0.3 * size ? 2 : r < petal;
}

// A bulge from its middle, share 0, to its rim, given by share and angle.
void bulge(B& b, const std::function<Vec3(double share, double angle)>& at, const Vec3& outward) {
	constexpr int RINGS = 9, AROUND = 44;
	std::vector<B::Row> rows;
	for (int i = 0; i <= RINGS; ++i) {
		B::Row& row = rows.emplace_back();
		for (int k = 0; k < AROUND; ++k) {
			// The sine crowds the rings toward the rim, where the callers' curves fall steepest:
			// share starts 0, 0.17, 0.34 and ends 0.985, 1. It must not pass 1, as the callers
			// take the root of 1 - share^4.
			const double share = std::sin(PI / 2 * i / RINGS), a = TAU * k / AROUND;
			// The normal is the cross product of a small step around and a small step inward; a
			// step outward from the rim would put a negative number under the callers' roots. For
			// a shape 0.3 wide both steps are about 0.01, so the product is near 0.0001 and the
			// factor brings it back to about 1.
			const Vec3 normal = glm::cross(at(share, a + 0.02) - at(share, a - 0.02), at(share, a) - at(0.97 * share, a)) * 10000.0;
			// Ring 0 is one point repeated, so its cross product vanishes and outward stands in.
			// Elsewhere the sign depends on which way the caller's angle runs, so a normal that
			// points away from outward is flipped.
			row.push_back(b.v(at(share, a), i == 0 ? outward : glm::dot(normal, outward) < 0 ? -normal : normal));
		}
	}
	b.strip_rows(rows, true);
}

class RoastChicken : public SkinThing {
public:
	RoastChicken()
		: SkinThing({.blend = 0.03, .cell = 0.0245},
		             {.id = "roast_chicken", .name = "Roast Chicken", .blurb = "In case anyone gets hungry on the bus. Still warm.",
		              .size = 2.5, .mass = 1.6, .friction = 0.5, .bounce = 0.05, .low = 0.3, .oversized = true}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_ellipsoid({0.38, 0.24, 0.28}), hull_ellipsoid({0.16, 0.22, 0.12}, {-0.34, 0.22, 0.27}),
		        hull_ellipsoid({0.16, 0.22, 0.12}, {-0.34, 0.22, -0.27})};
	}

	void pieces(Pieces& add) const override {
		auto roasted = [](const Vec3& p) {
			double brown = 0.5 + 0.5 * std::sin(13 * p.x + 3) * std::sin(11 * p.z + 9 * p.y);
			return lerp(Color(0.86, 0.46, 0.13), Color(0.6, 0.23, 0.05), smoothstep(-0.05, 0.25, p.y) * (0.25 + 0.75 * brown));
		};
		const LookAt skin = gloss(roasted, 0.2);
		const Look paper = vinyl({0.99, 0.99, 0.97}, 0.6), bone = vinyl({0.96, 0.9, 0.76}, 0.4);
		add(ell({0, -0.02, 0}, {0.4, 0.21, 0.27}), skin);
		for (int s : {-1, 1}) {
			const Vec3 knee(-0.26, 0.1, 0.26 * s), ankle(-0.41, 0.35, 0.27 * s), up = normalized(ankle - knee);
			const Basis leg = turned(Vec3(0, 0, 1), std::atan2(-up.x, up.y));
			add(ell({0.1, 0.1, 0.1 * s}, {0.26, 0.14, 0.13}, turned(Vec3(0, 1, 0), 0.12 * s)), skin);
			add(ell({-0.2, 0.06, 0.23 * s}, {0.18, 0.13, 0.11}, turned(Vec3(0, 0, 1), 0.5)), skin);
			add(cap(knee, ankle, 0.1, 0.045), skin);
			add(cap({0.24, 0.08, 0.25 * s}, {0.06, 0.13, 0.29 * s}, 0.06, 0.05), skin, 0.012);
			add(cap({0.06, 0.13, 0.29 * s}, {0.2, 0.0, 0.3 * s}, 0.05, 0.035), skin, 0.012);
			add(cap(ankle, ankle + up * 0.15, 0.03), bone, 0);
			add(ball(ankle + up * 0.16 + Vec3(0.02, 0.01, 0), 0.038), bone, 0.01);
			add(ball(ankle + up * 0.16 + Vec3(-0.02, -0.01, 0), 0.038), bone, 0.01);
			add(frill(ankle + up * 0.05, leg), paper, 0);
		}
		// Each leaf is moved out from x = 0.1 along the angle that sprig turns it by, so its
		// longer side points away from the middle of the bunch.
		for (double a : {0.0, 2.1, 4.2}) add(sprig({0.1 + 0.075 * std::cos(a), 0.235, 0.075 * std::sin(a)}, a), vinyl({0.16, 0.55, 0.1}, 0.6), 0);
	}

private:
	// A paper cuff, wider at its top and pleated all round.
	static Solid frill(const Vec3& at, const Basis& turn) {
		// The cylinder supplies the bounds, and its distance function is replaced below. The new
		// one outlives this call, so it holds copies of the place and of the inverse turn.
		Solid cuff = cyl(at, 0.085, 0.055, 0.012, turn);
		cuff.d = [=, back = glm::inverse(turn)](const Vec3& p) {
			const Vec3 q = back * (p - at);
			// The radius grows from 0.06 near the bottom to 0.085 near the top, with twelve pleats
			// of 0.007 on it. Flare and pleats make the value climb faster than true distance,
			// hence the factor 0.8 on the result.
			double wide = 0.06 + 0.25 * (q.y + 0.05) + 0.007 * std::sin(12 * std::atan2(q.z, q.x));
			return 0.8 * smax(std::hypot(q.x, q.z) - wide, std::abs(q.y) - 0.055, 0.015);
		};
		return cuff;
	}

	// A leaf of parsley, curled at its edge.
	static Solid sprig(const Vec3& at, double turn) {
		Solid leaf = ell(at, Vec3(0.12));
		leaf.d = [=, back = turned(Vec3(0, 1, 0), turn)](const Vec3& p) {
			const Vec3 q = back * (p - at);
			const double a = std::atan2(q.z, q.x), out = std::hypot(q.x / 0.1, q.z / 0.075);
			// out is 1 on an oval of 0.1 by 0.075, and five lobes move the edge between 0.8 and
			// 1.2 of that. At a = 0 this reaches x = 0.12, the radius of the bounds above.
			const double edge = 1 + 0.2 * std::cos(5 * a), lift = 0.03 * out * out + 0.012 * out * std::sin(10 * a);
			return 0.6 * smax((out - edge) * 0.075, std::abs(q.y - lift) - 0.018, 0.012);
		};
		return leaf;
	}
};

class HouseBrick : public SkinThing {
public:
	HouseBrick()
		: SkinThing({.blend = 0.006, .cell = 0.0142},
		             {.id = "house_brick", .name = "House Brick", .blurb = "Explains the handbag. Doesn't explain grandma.",
		              .size = 1.7, .mass = 1.8, .friction = 0.7, .bounce = 0.05, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override { return {box_part({0.6, 0.28, 0.3})}; }

	void pieces(Pieces& add) const override {
		Solid brick = slab({0, 0, 0}, {0.3, 0.14, 0.15}, 0.02);
		// The old function is copied into the new one before it is overwritten; held by reference,
		// it would call itself.
		brick.d = [d = brick.d](const Vec3& p) {  // with three holes, and a corner that broke off
			double bored = d(p);
			for (double x : {-0.17, 0.0, 0.17}) bored = smax(bored, 0.055 - std::hypot(p.x - x, p.z), 0.025);
			// The whole corner has x + y + z = 0.3 + 0.14 + 0.15 = 0.59, so a plane at 0.48 takes
			// 0.11 off that sum. 0.577, one over the root of three, turns the sum into a distance:
			// the break is about 0.063 deep.
			return smax(bored, 0.577 * (p.x + p.y + p.z - BROKEN), 0.012);
		};
		auto clay = [speckled = grain({0.72, 0.24, 0.12}, 0.05, 38)](const Vec3& p) {
			for (double x : {-0.17, 0.0, 0.17})
				if (std::hypot(p.x - x, p.z) < 0.057 && std::abs(p.y) < 0.12) return Color(0.22, 0.04, 0.03);
			if (p.x + p.y + p.z > BROKEN - 0.02) return Color(0.86, 0.4, 0.24);
			return speckled(p);
		};
		add(brick, vinyl(clay, 0.8));
	}

	// Mortar that never came off one end, thick in the middle.
	void make(B& b) const override {
		SkinThing::make(b);
		b.mat(vinyl({0.62, 0.6, 0.56}, 0.9));
		bulge(b, [](double share, double a) {
			const double wide = share * (1 + 0.1 * std::sin(3 * a + 1) + 0.07 * std::sin(5 * a) + 0.04 * std::sin(9 * a + 2));
			const double y = -0.025 + 0.088 * wide * std::sin(a), z = -0.02 + 0.105 * wide * std::cos(a);
			// The rim lies at x = 0.294 and the ripples add at most 0.005, so it stays below the
			// brick's end at 0.3 and its open edge is hidden. The middle stands out to about 0.32.
			return Vec3(0.294 + 0.026 * std::sqrt(1 - std::pow(share, 4.0)) + 0.003 * std::sin(75 * y + 20 * z) + 0.002 * std::sin(90 * z), y, z);
		}, {1, 0, 0});
	}

private:
	static constexpr double BROKEN = 0.48;
};

class Butterscotch : public SkinThing {
public:
	Butterscotch()
		: SkinThing({.blend = 0.02, .cell = 0.0165},
		             {.id = "butterscotch", .name = "Butterscotch", .blurb = "Best before the war. Nobody says which.",
		              .size = 1.6, .mass = 0.8, .friction = 0.3, .bounce = 0.2, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_ellipsoid({0.36, 0.15, 0.15}), hull_ellipsoid({0.1, 0.17, 0.14}, {-0.38, 0, 0}),
		        hull_ellipsoid({0.1, 0.17, 0.14}, {0.38, 0, 0})};
	}

	void pieces(Pieces& add) const override {
		const Color toffee(0.52, 0.18, 0.04);
		// The angle is multiplied by a whole number, so the jump of atan2 from PI to -PI doesn't
		// break a stripe. Along x the stripes repeat about every 0.2.
		auto wrap = [=](const Vec3& p) { return std::sin(31 * p.x + 2 * std::atan2(p.z, p.y)) > 0.1 ? Color(1.0, 0.83, 0.38) : toffee; };
		auto pleats = [=](const Vec3& p) {
			if (std::hypot(p.y, p.z) > 0.15) return toffee;
			return lerp(CREAM.darkened(0.25), CREAM, smoothstep(-0.6, 0.4, std::sin(11 * std::atan2(p.z, p.y))));
		};
		add(ell({0, 0, 0}, {0.25, 0.155, 0.155}), gloss(wrap, 0.1));
		for (int s : {-1, 1}) {
			add(cap({0.2 * s, 0, 0}, {0.3 * s, 0, 0}, 0.07, 0.035), gloss(pleats, 0.12));
			// A fan of foil that opens outward.
			add({{s > 0 ? 0.26 : -0.5, -0.2, -0.2},
			     {s > 0 ? 0.5 : -0.26, 0.2, 0.2},
			     [=](const Vec3& p) {
					 const double r = std::hypot(p.y, p.z), a = std::atan2(p.z, p.y), edge = 0.18;
					 // A wavy cone, mirrored by s. Its middle is at 0.31 on the axis and at 0.31 +
					 // 0.55 * 0.18 = 0.409 at the edge; waves of 0.018 and a half thickness of
					 // 0.026 bring it to about 0.453, inside the bounds of 0.5. A wider fan needs
					 // wider bounds.
					 const double sheet = std::abs(s * p.x - 0.31 - 0.55 * r - 0.1 * r * std::sin(11 * a)) - 0.026;
					 return 0.6 * smax(sheet, r - edge, 0.03);
				 }},
			    gloss(pleats, 0.12), 0.015);
		}
	}
};

class OperaGlasses : public SkinThing {
public:
	OperaGlasses()
		: SkinThing({.lift = 0.16, .blend = 0.008, .cell = 0.021},
		             {.id = "opera_glasses", .name = "Opera Glasses", .blurb = "For the opera. Also for the neighbours, who are better.",
		              .size = 2.0, .mass = 0.9, .friction = 0.3, .bounce = 0.12, .low = 0.3, .front = PI / 2}) {}

protected:
	std::vector<Part> own_parts() const override { return {box_part({0.5, 0.22, 0.42}), box_part({0.07, 0.34, 0.07}, {0, -0.3, 0})}; }

	void pieces(Pieces& add) const override {
		auto shell = [](const Vec3& p) {
			double shine = 0.5 + 0.5 * std::sin(24 * p.x + 9 * std::sin(14 * p.y) + 17 * p.z);
			return lerp(Color(0.98, 0.93, 0.95), Color(0.7, 0.85, 0.95), 0.8 * shine);
		};
		for (int s : {-1, 1})
			add(spun({0, 0, 0.118 * s}, {{-0.16, 0.07}, {-0.02, 0.078}, {0.2, 0.112}}, turned(Vec3(0, 0, 1), -PI / 2)), gloss(shell, 0.12), 0);
	}

	void make(B& b) const override {
		SkinThing::make(b);
		// A closed disc whose corners get one point in between: the middle of a quarter circle
		// lies 0.293 of its radius in from both sides, which 0.3 comes close to. The list of ones
		// needs one entry for each of the eight points.
		auto drum = [&](const Vec3& at, double r, double half, double round, const Basis& turn) {
			const double in = 0.3 * round;
			b.revolve({{0, -half}, {r - round, -half}, {r - in, -half + in}, {r, -half + round}, {r, half - round}, {r - in, half - in}, {r - round, half}, {0, half}},
			          r > 0.08 ? 36 : 20, {turn, at}, std::vector<double>(8, 1));
		};
		auto ring = [&](const Vec3& at, double r, double thick, const Basis& turn) {
			std::vector<Vec2> round;
			for (int i = 0; i < 8; ++i) round.emplace_back(r + thick * std::cos(TAU * i / 8), thick * std::sin(TAU * i / 8));
			b.revolve(round, 36, {turn, at}, std::vector<double>(8, 1), true);
		};
		for (int s : {-1, 1}) {
			const double z = 0.118 * s;
			b.mat(OLD_GOLD);
			drum({0.2, 0, z}, 0.122, 0.046, 0.022, ALONG_X);
			drum({-0.205, 0, z}, 0.094, 0.04, 0.022, ALONG_X);
			ring({0.152, 0, z}, 0.108, 0.014, ALONG_X);
			ring({-0.157, 0, z}, 0.076, 0.013, ALONG_X);
			// The lens is paler toward one side.
			const Vec3 pale = normalized(Vec3(0, 0.8, 0.4));
			// A unit sphere pressed by its basis into a lens 0.024 deep and 0.092 wide to either
			// side. Its own y runs along pale, so a colour chosen by y changes across the glass.
			// The term 0.4 * z makes the two lenses differ: at y = 1 the sum is 0.129 for one and
			// 0.035 for the other.
			spin(b, [](double y) { return std::sqrt(1 - y * y); }, -1, 1, 12, 24,
			     [&](double y) { b.mat(gloss(lerp(Color(0.05, 0.15, 0.5), Color(0.45, 0.8, 1.0), smoothstep(-0.08, 0.1, 0.082 * y + 0.4 * z)), 0.04)); },
			     {Basis(Vec3(0.024, 0, 0), pale * 0.092, glm::cross(Vec3(1, 0, 0), pale) * 0.092), {0.236, 0, z}});
			b.mat(gloss({0.05, 0.08, 0.2}, 0.05));
			blob(b, {-0.238, 0, z}, {0.015, 0.066, 0.066}, 18);
		}
		b.mat(OLD_GOLD);
		drum({-0.02, 0, 0}, 0.035, 0.06, 0.01, ALONG_Z);
		drum({0.1, 0, 0}, 0.03, 0.05, 0.01, ALONG_Z);
		drum({0.04, 0.045, 0}, 0.035, 0.05, 0.01, ALONG_X);
		b.rod({0, -0.13, 0}, {0, -0.02, 0}, 0.028, 20);
		spin(b, turned_by(HANDLE), -0.44, -0.13, 24, 16);
		blob(b, {0, -0.42, 0}, Vec3(0.045), 16);
		ring({0, -0.135, 0}, 0.028, 0.014, SkinKit::UPRIGHT);
		// The barrels and the handle once more, about 0.01 wider than drawn above. A change to the
		// drums or the barrels has to be repeated here; the handle follows by itself, as both take
		// HANDLE.
		line_around(b, [&] {
			for (int s : {-1, 1})
				b.revolve({{0.06, -0.25}, {0.088, -0.25}, {0.102, -0.235}, {0.102, -0.165}, {0.095, -0.145}, {0.08, -0.125}, {0.082, -0.09}, {0.086, -0.02},
				           {0.092, 0.035}, {0.104, 0.09}, {0.112, 0.128}, {0.126, 0.146}, {0.13, 0.172}, {0.13, 0.23}, {0.11, 0.253}, {0.08, 0.253}}, 32,
				          {turned(Vec3(0, 0, 1), -PI / 2), Vec3(0, 0, 0.118 * s)}, std::vector<double>(16, 1));
			spin(b, wider(turned_by(HANDLE), 0.01), -0.47, -0.13, 16, 16);
		});
	}

private:
	// Height and radius in pairs. The handle is drawn only down to -0.44, where the knob at -0.42
	// covers its end.
	static inline const Profile HANDLE = {{-0.46, 0.02}, {-0.43, 0.045}, {-0.36, 0.03}, {-0.22, 0.036}, {-0.13, 0.028}};
};

class PorcelainCat : public SkinThing {
public:
	PorcelainCat()
		: SkinThing({.blend = 0.02, .cell = 0.0198},
		             {.id = "porcelain_cat", .name = "Porcelain Cat", .blurb = "Never scratched anyone. Has been thinking about it since 1954.",
		              .size = 2.0, .mass = 1.1, .friction = 0.25, .bounce = 0.15, .low = 0.3, .front = PI / 2}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_ellipsoid({0.23, 0.3, 0.22}, {0, -0.05, 0}), ball_part(0.17, {0.02, 0.28, 0}), box_part({0.52, 0.12, 0.48}, {0, -0.34, 0})};
	}

	void pieces(Pieces& add) const override {
		const Color white(0.98, 0.98, 0.97);
		auto painted = [=](const Vec3& p) {
			constexpr int AROUND = 6;
			// Rows are 0.17 high, hold six blossoms and are shifted half a blossom from one to the
			// next. Going once around adds exactly 6 to turn, so no seam shows where atan2 jumps.
			const double row = std::floor((p.y + 0.32) / 0.17), turn = std::atan2(p.z, p.x) / TAU * AROUND + 0.5 * row;
			// The place within a cell is scaled by 0.2, about a sixth of the way around a body of
			// radius 0.2, which keeps the blossoms from being stretched. Their size of 0.068 fits
			// into half a row, 0.085.
			int part = blossom((turn - std::floor(turn) - 0.5) * 0.2, p.y + 0.32 - 0.17 * (row + 0.5), 0.068);
			return part == 2 ? Color(1.0, 0.85, 0.3) : part == 1 ? COBALT : white;
		};
		auto ears = [=](const Vec3& p) { return p.x > 0.015 && p.y > 0.37 ? Color(0.98, 0.62, 0.68) : white; };
		const LookAt glaze = gloss(painted, 0.07);
		const Look plain = gloss(white, 0.07), blue = gloss(COBALT, 0.1);
		add(ell({-0.02, -0.08, 0}, {0.2, 0.27, 0.2}), glaze);
		add(ell({0.03, 0.26, 0}, {0.155, 0.14, 0.185}), plain);
		for (int s : {-1, 1}) {
			// clip takes away the side its normal points to. That leaves a flat front at x =
			// 0.045, and the pink in ears begins at 0.015, so it covers this face above y = 0.37.
			add(clip(cap({0.02, 0.33, 0.11 * s}, {0.01, 0.485, 0.15 * s}, 0.075, 0.012), {0.045, 0, 0}, {1, 0, 0}), gloss(ears, 0.08), 0.008);
			add(cap({0.12, -0.05, 0.075 * s}, {0.17, -0.26, 0.07 * s}, 0.055, 0.05), plain, 0.015);
			add(ell({0.2, -0.27, 0.07 * s}, {0.07, 0.042, 0.055}), plain, 0.01);
			add(ell({-0.02, -0.22, 0.15 * s}, {0.15, 0.11, 0.08}), plain, 0.02);
			add(ball({0.165, 0.225, 0.03 * s}, 0.038), plain, 0.01);
			add(ell({0.155, 0.285, 0.072 * s}, {0.025, 0.036, 0.032}), gloss({0.1, 0.12, 0.3}, 0.05), 0);
			add(ball({0.18, 0.298, 0.062 * s}, 0.009), plain, 0);
		}
		add(ball({0.196, 0.247, 0}, 0.02), gloss({0.95, 0.35, 0.45}, 0.1), 0);
		add(tor({0.02, 0.135, 0}, 0.125, 0.026, turned(Vec3(0, 0, 1), -0.15)), gloss({0.88, 0.04, 0.08}, 0.15), 0);
		add(ball({0.165, 0.085, 0}, 0.042), metal({1.0, 0.78, 0.25}, 0.2), 0);
		const Vec3 tail[] = {{-0.13, -0.25, 0.12}, {-0.02, -0.262, 0.22}, {0.11, -0.26, 0.205}, {0.19, -0.255, 0.15}};
		for (int i = 0; i < 3; ++i) add(cap(tail[i], tail[i + 1], 0.045, 0.042), plain, i == 0 ? 0.02 : 0.01);
		add(cyl({0, -0.355, 0}, 0.26, 0.045, 0.02), blue, 0);
	}

	void make(B& b) const override {
		SkinThing::make(b);
		b.mat(gloss(COBALT, 0.1));
		// Three whiskers on each side start 0.007 apart and spread to 0.035 at their tips.
		for (int s : {-1, 1})
			for (double tilt : {-0.035, 0.0, 0.035})
				tube(b, {{0.19, 0.225 + 0.2 * tilt, 0.045 * s}, {0.155, 0.225 + tilt, 0.18 * s}}, 0.006, 0.003, 6);
	}
};

class Harmonica : public ThingDef {
public:
	Harmonica()
		: ThingDef({.id = "harmonica", .name = "Harmonica", .blurb = "Plays the blues, and a little lint.",
		            .size = 2.0, .mass = 0.8, .friction = 0.3, .bounce = 0.2, .low = 0.3}) {}

	std::vector<Part> parts() const override { return {box_part({0.7, 0.17, 0.21})}; }

	void build(B& b) const override {
		constexpr double BESIDE = 0.055, REACH = 5 * BESIDE;  // from hole to hole, and to the end of their row
		const Look chrome = metal({0.86, 0.89, 0.96}, 0.2);
		b.mat(metal({0.05, 0.05, 0.06}, 0.25, 0.85));
		b.kit_box({-0.32, -0.07, -0.115}, {0.32, 0.07, 0.065}, 0.008, 2);
		for (int s : {-1, 1}) {
			b.kit_box({-0.32, s > 0 ? 0.036 : -0.07, 0.04}, {0.32, s > 0 ? 0.07 : -0.036, 0.115}, 0.006, 2);
			b.kit_box({s > 0 ? REACH : -0.32, -0.05, 0.04}, {s > 0 ? 0.32 : -REACH, 0.05, 0.114}, 0.002, 1);
		}
		// Lips wore the edges of its holes.
		b.mat(vinyl({0.42, 0.38, 0.36}, 0.5));
		// Eleven walls from x = -0.275 to 0.275 make ten holes, each 0.055 - 0.018 = 0.037 wide.
		for (int i = 0; i <= 10; ++i) {
			const double x = BESIDE * (i - 5);
			b.kit_box({x - 0.009, -0.038, 0.06}, {x + 0.009, 0.038, 0.1165}, 0.002, 1);
		}
		for (int s : {-1, 1}) b.kit_box({-REACH - 0.009, 0.0395 * s - 0.0035, 0.09}, {REACH + 0.009, 0.0395 * s + 0.0035, 0.1165}, 0.002, 1);
		for (int s : {-1, 1}) {
			b.mat(chrome);
			bulge(b, [=](double share, double a) {  // a cover
				// The eighth powers turn the circle into a rectangle with soft corners: along the
				// axes out equals share, on the diagonal it is 1.3 times that. The cover falls
				// from 0.093 in the middle to 0.05 at its rim, which is hidden below the body's
				// top at 0.07.
				const double c = std::cos(a), d = std::sin(a), out = share / std::pow(std::pow(c, 8.0) + std::pow(d, 8.0), 0.125);
				return Vec3(0.3 * out * c, s * (0.05 + 0.043 * std::sqrt(1 - std::pow(share, 4.0))), -0.03 + 0.075 * out * d);
			}, {0, s, 0});
			b.revolve({{0, -0.105}, {0.055, -0.105}, {0.063, -0.104}, {0.074, -0.098}, {0.0795, -0.087}, {0.08, -0.08}, {0.08, 0.08}, {0.0795, 0.087}, {0.074, 0.098},
			           {0.063, 0.104}, {0.055, 0.105}, {0, 0.105}}, 36, {ALONG_Z, {0.35 * s, 0, 0}}, std::vector<double>(12, 1));
			b.mat(gloss(INK, 0.3));  // engraved
			const Basis lying = turned(Vec3(1, 0, 0), -s * PI / 2);
			extrude(b, MeshKit::star(5, 0.055, 0.024), 0.006, {lying, {0, 0.089 * s, -0.03}});
			for (int side : {-1, 1})
				extrude(b, {{-0.07, -0.01}, {0.07, -0.01}, {0.07, 0.01}, {-0.07, 0.01}}, 0.006, {lying, {0.15 * side, 0.089 * s, -0.03}});
		}
	}
};

class EarTrumpet : public SkinThing {
public:
	EarTrumpet()
		: SkinThing({.lift = 0.02, .blend = 0.01},
		             {.id = "ear_trumpet", .name = "Ear Trumpet", .blurb = "Pardon? Oh. Yes, two sugars.",
		              .size = 2.3, .mass = 1.0, .friction = 0.3, .bounce = 0.15, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {ball_part(0.2, at(0.95)), hull_ellipsoid({0.12, 0.12, 0.1}, at(0.62)), hull_ellipsoid({0.12, 0.08, 0.07}, at(0.28)),
		        ball_part(0.05, at(0))};
	}

	void pieces(Pieces& add) const override {
		const Vec3 mouth = at(1), ear = way(0);
		const Look dark = gloss({0.24, 0.1, 0.03}, 0.3);
		add(tor(mouth, radius(1) - 0.008, 0.022, across(way(1))), OLD_GOLD);
		for (double t : {0.36, 0.7}) add(tor(at(t), radius(t) + 0.002, 0.012, across(way(t))), dark, 0);
		add(cap(at(0.02), at(0.08), 0.044), OLD_GOLD, 0);
		add(ell(at(0) - ear * 0.02, {0.07, 0.03, 0.07}, across(ear)), OLD_GOLD, 0.02);
	}

	void make(B& b) const override {
		SkinThing::make(b);
		b.mat(OLD_GOLD);
		sheet(b, 0.05, 0);
		b.mat(metal({0.3, 0.11, 0.04}, 0.4));
		sheet(b, 0.4, -0.012);
		line_around(b, [&] {
			sheet(b, 0.05, 0.01);
			b.revolve({{0.2, -0.032}, {0.235, -0.022}, {0.244, 0}, {0.235, 0.022}, {0.2, 0.032}}, 32, {across(way(1)), at(1)}, {1, 1, 1, 1, 1});
			blob(b, at(0) - way(0) * 0.02, {0.08, 0.04, 0.08}, 16, across(way(0)));
		});
	}

private:
	// A cubic Bezier curve from the ear at t = 0 to the mouth at t = 1. As a plain polynomial it
	// also takes the values slightly beyond either end that way asks for.
	static Vec3 at(double t) {
		const double u = 1 - t;
		return Vec3(-0.4, -0.24, 0) * (u * u * u) + Vec3(-0.08, -0.34, 0) * (3 * u * u * t) + Vec3(0, -0.02, 0) * (3 * u * t * t) +
		       Vec3(0.3, 0.2, 0) * (t * t * t);
	}
	static Vec3 way(double t) { return normalized(at(t + 0.01) - at(t - 0.01)); }
	// 0.03 at the ear and 0.22 at the mouth. t must not be negative, since pow with the exponent
	// 2.6 would give NaN.
	static double radius(double t) { return 0.03 + 0.19 * std::pow(t, 2.6); }
	// As the horn bends in the xy plane, its rings never twist.
	static Basis across(const Vec3& up) { return turned(Vec3(0, 0, 1), std::atan2(-up.x, up.y)); }

	// The horn from a place along it to its mouth, so much wider; what is narrower is its inside.
	static void sheet(B& b, double from, double wider) {
		constexpr int RINGS = 26, SIDES = 32;
		const int side = wider < 0 ? -1 : 1;
		std::vector<B::Row> rings;
		for (int i = 0; i <= RINGS; ++i) {
			// flare tips the normals back where the horn opens. It is close to the slope of
			// radius, 0.19 * 2.6 * t^1.6 = 0.494 * t^1.6, so a new radius needs a new flare.
			const double t = lerp(from, 1.0, double(i) / RINGS), flare = 0.5 * std::pow(t, 1.6);
			const Basis frame = across(way(t));
			// A negative wider means the inside: the normals turn toward the middle, and cav rises
			// from 0.3 deep in the horn to 1 at the mouth. The builder keeps cav, so it is put
			// back to 1 below.
			if (side < 0) b.cav = lerp(0.3, 1.0, double(i) / RINGS);
			B::Row& ring = rings.emplace_back();
			for (int k = 0; k < SIDES; ++k) {
				const Vec3 out(std::cos(TAU * k / SIDES), 0, std::sin(TAU * k / SIDES));
				ring.push_back(b.v(at(t) + frame * out * (radius(t) + wider), frame * (out - Vec3(0, flare, 0)) * double(side)));
			}
		}
		b.cav = 1;
		b.strip_rows(rings, true);
	}
};

class CoinPurse : public SkinThing {
public:
	CoinPurse()
		: SkinThing({.blend = 0.02, .cell = 0.0205},
		             {.id = "coin_purse", .name = "Coin Purse", .blurb = "Snaps shut like it means it. Exact change only.",
		              .size = 1.8, .mass = 1.0, .friction = 0.5, .bounce = 0.1, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override { return {hull_ellipsoid({0.31, 0.24, 0.11}, {0, -0.1, 0}), hull_frustum(0.3, 0, 0.1, 0.3, 10)}; }

	void pieces(Pieces& add) const override {
		const LookAt leather = gloss(ramp({0.38, 0.03, 0.08}, {0.62, 0.08, 0.14}, {0, 1, 0}, -0.3, 0.2), 0.35);
		Solid pouch = ell({0, -0.1, 0}, {0.33, 0.26, 0.18});
		pouch.d = [d = pouch.d](const Vec3& p) {  // gathered into its frame
			return d(p) + 0.011 * std::sin(70 * p.x) * smoothstep(-0.12, 0.08, p.y);
		};
		const Look brass = metal({0.9, 0.64, 0.2}, 0.2);
		add(pouch, leather);
		for (int s : {-1, 1}) {
			const Vec3 hinge(0, 0.01, 0.022 * s);
			// Each half ring is stood up and leaned 0.07 outward, so the jaws touch at the hinges
			// and part at the top, where z has gone from 0.022 to about 0.041. Their thickness of
			// 0.026 leaves a gap of about 0.03, which the lining fills with 0.02 to either side.
			const Basis standing = turned(Vec3(1, 0, 0), PI / 2 + 0.07 * s);
			add(clip(tor(hinge, 0.27, 0.026, standing), {0, 0.01, 0}, {0, -1, 0}), brass, 0);
			add(ball({0.27 * s, 0.01, 0}, 0.042), brass, 0);
			add(cap({0.03 * s, 0.27, 0.02 * s}, {0.035 * s, 0.32, 0.01 * s}, 0.024), brass, 0);
			add(ball({0.045 * s, 0.35, -0.015 * s}, 0.058), brass, 0);
		}
		// The lining, shut between the jaws.
		add(clip(cyl({0, 0.01, 0}, 0.262, 0.02, 0.01, ALONG_Z), {0, 0.0, 0}, {0, -1, 0}), vinyl({0.25, 0.02, 0.06}, 0.8), 0);
	}

	void make(B& b) const override {
		SkinThing::make(b);
		// One coin looks out.
		constexpr double LEAN = 0.5;
		b.mat(gloss({1.0, 0.72, 0.14}, 0.2));
		const Transform at(turned(Vec3(1, 0, 0), PI / 2 - LEAN), {0.09, 0.165, 0.102});
		b.revolve({{0, -0.012}, {0.085, -0.012}, {0.088, 0}, {0.085, 0.014}, {0.07, 0.014}, {0.064, 0.006}, {0, 0.006}}, 28, at, {1, 1, 1, 1, 1, 0.5, 0.8});
		// revolve has y as its axis and extrude has z. PI / 2 - LEAN for the coin and -LEAN for
		// the star both point along (0, 0.48, 0.88), so the star lies flat on the coin's sunken
		// face, which is at 0.006.
		extrude(b, star(5, 0.045, 0.02), 0.003, {turned(Vec3(1, 0, 0), -LEAN), at * Vec3(0, 0.006, 0)});
	}
};

class Pincushion : public SkinThing {
public:
	Pincushion()
		: SkinThing({.blend = 0.02, .cell = 0.0205},
		             {.id = "pincushion", .name = "Pincushion", .blurb = "Looks like a tomato. Sits like a mistake.",
		              .size = 1.7, .mass = 0.9, .friction = 0.6, .bounce = 0.1, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override { return {hull_ellipsoid({0.3, 0.24, 0.3})}; }

	void pieces(Pieces& add) const override {
		constexpr int SEGMENTS = 8;
		Solid cushion = ell({0, -0.01, 0}, {0.32, 0.235, 0.32});
		cushion.d = [d = cushion.d](const Vec3& p) {
			// What is added to the distance sinks the surface. The cosine peaks eight times
			// around, and its 14th power leaves narrow seams 0.045 deep; the exponential makes a
			// dimple at top and bottom. cotton uses the same cosine, so the thread lies in the
			// seams.
			return 0.9 * (d(p) + 0.045 * std::pow(std::abs(std::cos(SEGMENTS * std::atan2(p.z, p.x) / 2)), 14.0) +
			              0.05 * std::exp(-35 * (p.x * p.x + p.z * p.z)));
		};
		auto cotton = [](const Vec3& p) {
			bool thread = std::abs(std::cos(SEGMENTS * std::atan2(p.z, p.x) / 2)) > 0.985;
			return thread ? Color(0.5, 0.02, 0.03) : Color(0.92, 0.08, 0.06);
		};
		add(cushion, vinyl(cotton, 0.6));
		Solid felt{{-0.24, 0.12, -0.24}, {0.24, 0.26, 0.24}, [](const Vec3& p) {
					   const double r = std::hypot(p.x, p.z), edge = 0.045 + 0.16 * std::pow(0.5 + 0.5 * std::cos(5 * std::atan2(p.z, p.x)), 1.6);
					   return 0.6 * smax(r - edge, std::abs(p.y - 0.2 - 0.25 * r * (0.2 - r)) - 0.022, 0.02);
				   }};
		add(felt, vinyl({0.16, 0.56, 0.14}, 0.8), 0);
		add(cap({0, 0.2, 0}, {0.02, 0.27, 0}, 0.028, 0.022), vinyl({0.16, 0.56, 0.14}, 0.8), 0.01);
	}

	void make(B& b) const override {
		SkinThing::make(b);
		const Color white(0.97, 0.95, 0.9), pink(0.95, 0.4, 0.58), yellow(0.98, 0.85, 0.2), blue(0.2, 0.45, 0.92);
		const Color heads[] = {white, pink, yellow, blue, white, pink, blue};
		const Vec3 ways[] = {{0.6, 0.75, 0.6},  {-0.7, 0.7, 0.5}, {0.2, 0.6, -0.95}, {0.95, 0.45, -0.3},
		                     {-0.6, 0.9, -0.5}, {0.1, 0.5, 1.0},  {-0.95, 0.3, -0.1}};
		for (int i = 0; i < 7; ++i) {
			// The pin starts on an ellipsoid a little smaller than the cushion's, and its head
			// sits 0.1 further out the same way. The loop's seven is written out, so heads and
			// ways must both have seven entries.
			const Vec3 way = normalized(ways[i]), in = way * Vec3(0.28, 0.2, 0.28), out = in + way * 0.1;
			b.mat(metal({0.88, 0.9, 0.95}, 0.15));
			b.rod(in, out, 0.009, 8);
			b.mat(gloss(heads[i], 0.08));
			blob(b, out, Vec3(0.042), 14);
		}
	}
};

class EggCup : public SkinThing {
public:
	EggCup()
		: SkinThing({.lift = 0.02, .blend = 0.01},
		             {.id = "egg_cup", .name = "Egg Cup", .blurb = "Four minutes exactly. It has been in there for nine years.",
		              .size = 1.9, .mass = 1.0, .friction = 0.25, .bounce = 0.15, .low = 0.3}) {}

protected:
	std::vector<Part> own_parts() const override {
		return {hull_frustum(0.2, -0.4, 0.17, -0.3, 14), hull_frustum(0.07, -0.3, 0.19, 0, 14), hull_ellipsoid({0.14, 0.15, 0.14}, {0, 0.1, 0})};
	}

	void pieces(Pieces& add) const override {
		auto china = [](const Vec3& p) {
			return std::abs(p.y + 0.06) < 0.027 || std::abs(p.y + 0.385) < 0.014 ? COBALT : Color(0.98, 0.98, 0.96);
		};
		// The shell broke along a jagged line.
		auto broken = [](const Vec3& p) { return p.y - 0.185 - 0.016 * std::sin(9 * std::atan2(p.z, p.x)) * std::sin(4 * std::atan2(p.z, p.x) + 1); };
		add(spun({0, 0, 0}, {{-0.4, 0.2}, {-0.37, 0.21}, {-0.33, 0.17}, {-0.27, 0.06}, {-0.21, 0.055}, {-0.13, 0.12}, {-0.05, 0.18}, {0.03, 0.2}}),
		    gloss(china, 0.07));
		add(tor({0, 0.025, 0}, 0.186, 0.017), gloss({0.98, 0.98, 0.96}, 0.07), 0);
		Solid shell = ell({0, 0.07, 0}, {0.165, 0.24, 0.165});
		// The egg keeps what lies below the break, at y = 0.185 give or take 0.016. Both sines
		// take whole multiples of the angle, so the edge closes on itself.
		shell.d = [=, d = shell.d](const Vec3& p) { return smax(d(p), broken(p), 0.01); };
		add(shell, vinyl({0.8, 0.5, 0.33}, 0.4), 0);
		add(cyl({0, 0.185, 0}, 0.127, 0.025, 0.012), gloss({1.0, 0.99, 0.95}, 0.15), 0);
		const Look yolk = gloss({1.0, 0.62, 0.0}, 0.05);
		add(ell({0, 0.205, 0}, {0.08, 0.05, 0.08}), yolk, 0);
		// This drip and the next share the point (0.065, 0.2, 0.135); from there the yolk goes
		// over the edge and down outside the shell.
		add(cap({0.04, 0.213, 0.05}, {0.065, 0.2, 0.135}, 0.024, 0.022), yolk, 0.02);
		add(cap({0.065, 0.2, 0.135}, {0.07, 0.08, 0.165}, 0.022, 0.027), yolk, 0.02);
	}
};

}  // namespace

// The classes are local to this file and only this list names them, so a new thing has to be added
// here to join the set.
ThingList grandmas_handbag_set() {
	return set_of<RoastChicken, HouseBrick, Butterscotch, OperaGlasses, PorcelainCat, Harmonica, EarTrumpet, CoinPurse, Pincushion, EggCup>(
		"grandmas_handbag");
}
