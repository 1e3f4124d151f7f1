/*
 * Defines six collectible prizes and hands them out as one set. Each class passes its fixed data
 * to ThingDef and then describes its shape twice: parts() returns a few simple convex solids for
 * physics, and build() draws the detailed mesh into a ThingBuilder. The two share one set of
 * unscaled coordinates but are written separately, so a change to one usually needs a matching
 * change in the other. The builder carries state: the material and the cavity value set last apply
 * to what is added next, so the order of calls in build() matters.
 */
#include "src/prizes/things/packs/packs.h"

#include "src/prizes/things/kit/mesh_kit.h"

#include <array>

// The first six prize objects, each modelled in its own way.

namespace {

using B = ThingBuilder;
using namespace ThingShapes;

constexpr Color DUCK_YELLOW(1.0, 0.78, 0.06), BEAK_ORANGE(1.0, 0.36, 0.04), IVORY(0.94, 0.91, 0.82), INK(0.03, 0.028, 0.04),
	WHITE_EYE(0.96, 0.96, 0.94), GOLD(1.0, 0.8, 0.42), STAR_ENAMEL(1.0, 0.8, 0.05), RUBY(0.9, 0.03, 0.14), EMERALD(0.02, 0.72, 0.36),
	BRASS(0.95, 0.66, 0.28), TURQUOISE(0.0, 0.42, 0.48);

const Transform ONTO_X{turned(Vec3(0, 0, 1), -PI / 2), Vec3(0, 0, 0)};  // what stands along y lies along x

class Duck : public ThingDef {
public:
	Duck()
		: ThingDef({.id = "duck", .name = "Rubber Duck", .blurb = "Squeaks under pressure. So would you, in there.",
		            .size = 1.8, .mass = 0.9, .friction = 0.4, .bounce = 0.25, .low = 0.2,
		            .box = {Vec3(-0.79231495, -0.45, -0.531), Vec3(1.6704865, 1.296, 1.062)}}) {}

	std::vector<Part> parts() const override {
		std::vector<Vec3> body;
		for (int i = 0; i < 16; ++i) {
			double a = TAU * i / 16;
			// The heights lie evenly about y = -0.02, so the lowest and highest rings shrink
			// alike: at -0.2 and at 0.16 the ratio is 0.18 / 0.23, which gives k of about 0.62.
			// The max keeps the root real should a height beyond 0.23 from the middle be added.
			for (double y : {-0.2, -0.1, 0.05, 0.16}) {
				double k = std::sqrt(std::max(0.0, 1 - std::pow((y + 0.02) / 0.23, 2)));
				body.emplace_back(0.34 * k * std::cos(a), y, 0.27 * k * std::sin(a));
			}
		}
		// One extra point behind the rings draws the hull out into the raised tail.
		body.emplace_back(-0.43, 0.27, 0);
		return {{Shape::hull(body), {}},
		        {Shape::ball(HEAD_R), Transform::at(HEAD)},
		        {Shape::box(Vec3(0.16, 0.08, 0.16)), Transform::at(Vec3(0.37, 0.26, 0))}};
	}

	void build(B& b) const override {
		// The duck is one distance field turned into a surface, and paint() colours it point by
		// point. The sampled box has to hold the whole field: the bill ends at x = 0.17 + 0.17 +
		// 0.132 = 0.472 and the tail near -0.475, so there is little to spare at either end.
		b.surface(all, {Vec3(-0.5, -0.24, -0.32), Vec3(1.0, 0.76, 0.64)}, 0.02, [&b](const Vec3& p, const Vec3& n) { paint(b, p, n); });
		for (int side : {-1, 1}) eye(b, side);
	}

private:
	static constexpr double HEAD_R = 0.17, SKIN_HEAD_R = 0.168;
	static inline const Vec3 BODY{0, -0.02, 0}, HEAD{0.17, 0.3, 0};
	static inline const Basis TAIL_BACK = turned(Vec3(0, 0, 1), 0.85), WING_BACK = turned(Vec3(0, 0, 1), -0.3);

	// Signed distance to the body, below 0 inside. Each smin melts one more form into the result,
	// and its last argument sets how wide the blend is: 0.06 for the breast, but 0.028 for the
	// wings so that they stay readable.
	static double skin(const Vec3& p) {
		double d = ellipsoid(p - BODY, Vec3(0.335, 0.222, 0.265));
		d = smin(d, glm::length(p - Vec3(0.12, 0.02, 0)) - 0.2, 0.06);
		// The rotation is applied to the sample point, not to the ellipsoid, so the tail itself
		// appears turned the opposite way.
		d = smin(d, ellipsoid(TAIL_BACK * (p - Vec3(-0.31, 0.14, 0)), Vec3(0.165, 0.062, 0.115)), 0.05);
		d = smin(d, glm::length(p - HEAD) - SKIN_HEAD_R, 0.055);
		// Folding z makes one wing serve for both sides.
		Vec3 mirrored(p.x, p.y, std::abs(p.z));
		d = smin(d, ellipsoid(WING_BACK * (mirrored - Vec3(-0.06, 0.03, 0.2)), Vec3(0.19, 0.1, 0.082)), 0.028);
		// Cuts the belly off flat at y = -0.198, because below that height the second term is
		// positive and wins.
		return std::max(d, -0.198 - p.y);
	}
	static double bill(const Vec3& p) {
		return std::min(ellipsoid(p - HEAD - Vec3(0.17, -0.018, 0), Vec3(0.132, 0.036, 0.096)),
		                ellipsoid(p - HEAD - Vec3(0.145, -0.058, 0), Vec3(0.105, 0.028, 0.072)));
	}
	static double all(const Vec3& p) { return smin(skin(p), bill(p), 0.01); }

	static void paint(B& b, const Vec3& p, const Vec3& n) {
		// Compares the two distances to tell bill from body: where they are equal beak is 0.5, and
		// it runs from 0 to 1 as the difference goes from 0.006 to -0.006. The colour edge
		// therefore follows the shape if the bill is moved.
		double beak = smoothstep(0, 1, clamped((0.006 - (bill(p) - skin(p))) / 0.012, 0, 1));
		// Looks 0.05 out along the normal. Over open surface the field there is about 0.05 and
		// open is 1; in a crease another form is near, the field is smaller and the point is
		// darkened.
		double open = clamped(all(p + n * 0.05) / 0.05, 0, 1);
		// Darker where the two halves of the bill meet.
		if (beak > 0.5) open = std::min(open, clamped(0.4 + 60 * std::abs(bill(p + n * 0.012)), 0, 1));
		b.mat(lerp(DUCK_YELLOW, BEAK_ORANGE, beak), 0, lerp(0.36, 0.3, beak), B::VINYL);
		b.cav = 0.25 + 0.75 * open;
	}

	static void eye(B& b, int side) {
		// Multiplying by side mirrors the eye in z. The direction is never vertical, so the cross
		// product with the y axis below cannot vanish.
		Vec3 out = glm::normalize(Vec3(0.55, 0.3, 0.76 * side));
		Vec3 x = glm::normalize(glm::cross(out, Vec3(0, 1, 0)));
		Basis facing(x, out, glm::cross(x, out));
		Vec3 centre = HEAD + out * (SKIN_HEAD_R - 0.004);
		b.mat(WHITE_EYE, 0, 0.3, B::GLOSS);
		b.sphere({scaled(facing, Vec3(0.052, 0.012, 0.052)), centre}, 20);
		b.mat(INK, 0, 0.08, B::GLOSS);
		// The pupil is thicker than the white and set 0.004 further out, so it reaches 0.024 past
		// the shared centre against 0.012 and shows in front.
		b.sphere({scaled(facing, Vec3(0.036, 0.02, 0.036)), centre + out * 0.004 + Vec3(0.006, 0, 0)}, 20);
	}
};

class Die : public ThingDef {
public:
	Die()
		: ThingDef({.id = "die", .name = "Lucky Die", .blurb = "Rolls a six every time nobody is looking.",
		            .size = 2.0, .mass = 1.1, .friction = 0.3, .bounce = 0.18, .low = 0.2,
		            .box = {Vec3(-0.522, -0.522, -0.522), Vec3(1.044, 1.044, 1.044)}}) {}
	// The edges of 0.5 match the mesh, which runs from -0.25 to 0.25 on each axis.
	std::vector<Part> parts() const override { return {{Shape::box(Vec3(0.5, 0.5, 0.5)), {}}}; }
	// The pips are drawn by the material.
	void build(B& b) const override {
		b.mat(IVORY, 0, 0.22, B::DIE);
		b.kit_box(Vec3(-0.25, -0.25, -0.25), Vec3(0.25, 0.25, 0.25), 0.055, 6);
	}
};

// A flat star with a gold rim bead, a groove inside it and a puffed, enamelled dome. Its shape is
// told by how deep a point lies inside the outline.
class Star : public ThingDef {
public:
	Star()
		: ThingDef({.id = "star", .name = "Gold Star", .blurb = "For effort. There was no effort. Keep it anyway.",
		            .size = 1.6, .mass = 0.9, .friction = 0.24, .bounce = 0.1,
		            .box = {Vec3(-0.791279, -0.24000001, -0.67310214), Vec3(1.582558, 0.48000002, 1.5051022)}}) {}

	// A star is concave, so it is split into five convex hulls. Each takes one tip, the valleys on
	// both sides of it and the two hub points, and so shares its valleys with its neighbours.
	std::vector<Part> parts() const override {
		std::vector<Part> arms;
		for (int k = 0; k < 5; ++k) {
			std::vector<Vec3> points = {Vec3(0, PUFF, 0), Vec3(0, -PUFF, 0)};
			for (int corner : {2 * k, 2 * k - 1, 2 * k + 1})
				for (double y : {EDGE, -EDGE}) points.push_back(point(corner) + Vec3(0, y, 0));
			arms.push_back({Shape::hull(points), {}});
		}
		return arms;
	}

	void build(B& b) const override {
		const std::vector<double> depths = ring_depths();
		std::vector<std::vector<Vec2>> rings;
		for (double depth : depths) rings.push_back(ring(depth));
		for (int sign : {1, -1}) dome(b, rings, depths, sign);
		side_wall(b, rings.front());
	}

private:
	static constexpr double TIP = 0.52, VALLEY = 0.25, PUFF = 0.15, EDGE = 0.035;
	static constexpr double ROUND = 0.02, RIM = 0.05, GROOVE = 0.012, SKIN_EDGE = 0.03;
	static constexpr double DOME_FROM = RIM + GROOVE;
	static constexpr int AROUND = 150;
	static constexpr size_t ENAMEL_FROM = 8;  // the ring at which gold turns into enamel

	static Vec3 point(int i) {
		double a = TAU * i / 10, radius = floor_mod(i, 2) == 0 ? TIP : VALLEY;
		return Vec3(std::sin(a) * radius, 0, std::cos(a) * radius);
	}

	// The corners are drawn in from the true star because inside() adds ROUND back: a tip at 0.50
	// plus 0.02 ends at 0.52, which is TIP, with a rounded corner.
	static const std::array<Vec2, 10>& outline() {
		static const std::array<Vec2, 10> points = [] {
			std::array<Vec2, 10> made;
			for (int i = 0; i < 10; ++i) {
				double a = TAU * i / 10, radius = i % 2 == 0 ? TIP - ROUND : VALLEY - 0.03;
				made[i] = Vec2(std::sin(a) * radius, std::cos(a) * radius);
			}
			return made;
		}();
		return points;
	}

	// Above 0 inside the rounded edge.
	static double inside(const Vec2& q) {
		double nearest = 1e9;
		bool in = false;
		for (int i = 0; i < 10; ++i) {
			Vec2 a = outline()[i], b = outline()[(i + 1) % 10], along = b - a;
			double t = clamped(glm::dot(q - a, along) / glm::dot(along, along), 0, 1);
			nearest = std::min<double>(nearest, glm::length(q - a - along * t));
			// The first test also guards the division: it fails for a level edge, where b.y - a.y
			// is 0.
			if ((a.y > q.y) != (b.y > q.y) && q.x < a.x + (q.y - a.y) / (b.y - a.y) * along.x) in = !in;
		}
		return in ? ROUND + nearest : ROUND - nearest;
	}

	// Depth at the centre, worked out once. The nearest outline points there are the valleys at
	// 0.22, so it is 0.22 + 0.02 = 0.24.
	static double full() {
		static const double depth = inside(Vec2(0, 0));
		return depth;
	}

	// Height of the surface at a given depth: a bead that peaks at 0.03 + 0.85 * 0.025, about
	// 0.051, then a dip to 0.024 in the groove, then a dome that climbs to 0.138. The pieces meet
	// at SKIN_EDGE. Depths below 0 do occur, since slope() samples past the edge, and the max
	// turns them into SKIN_EDGE.
	static double profile(double d) {
		if (d <= RIM) return SKIN_EDGE + 0.85 * std::sqrt(std::max(0.0, RIM * RIM / 4 - std::pow(d - RIM / 2, 2)));
		if (d <= DOME_FROM) return SKIN_EDGE - 0.006 * std::sin(PI * (d - RIM) / GROOVE);
		double u = clamped((d - DOME_FROM) / (full() - DOME_FROM), 0, 1);
		return SKIN_EDGE + (PUFF - GROOVE - SKIN_EDGE) * (1 - std::pow(1 - u, 2.4));
	}

	// Over the dome the depth is evened out, so that no crease runs from the centre to the tips.
	static double height(const Vec2& q) {
		double d = inside(q);
		if (d < DOME_FROM) return profile(d);
		double mean = 0;
		for (int j = 0; j < 6; ++j) mean += inside(q + Vec2(std::cos(TAU * j / 6), std::sin(TAU * j / 6)) * 0.03) / 6;
		// The averaged depth is faded in over the first 0.03 of the dome, so it joins the groove
		// without a step. The outer max stops the average from pulling a point back down into the
		// groove.
		return profile(std::max(d + (mean - d) * clamped((d - DOME_FROM) / 0.03, 0, 1), DOME_FROM));
	}

	// Depths of the 19 rings from the edge inwards: 0 to 6 cover the bead, 7 to 9 the groove and
	// 10 to 18 the dome. ENAMEL_FROM is an index into this list and has to move if the counts
	// change. The cosine packs rings at both feet of the bead, where it is steepest, and the last
	// ring stops at 0.985 of the full depth to leave room for the hub.
	static std::vector<double> ring_depths() {
		std::vector<double> depths;
		for (int k = 0; k <= 6; ++k) depths.push_back(RIM * (0.5 - 0.5 * std::cos(PI * k / 6)));
		for (int k = 1; k <= 3; ++k) depths.push_back(RIM + GROOVE * k / 3);
		for (int k = 1; k <= 9; ++k) depths.push_back(DOME_FROM + (0.985 * full() - DOME_FROM) * std::pow(k / 9.0, 1.25));
		return depths;
	}

	// Finds, along each of 150 rays from the centre, where the wanted depth is reached. The upper
	// bound of 0.6 lies outside the star, and 26 halvings narrow it to about 1e-8. The rays are
	// the same for every ring, so vertex j lines up from ring to ring, and as 150 is a multiple of
	// 10 some rays run exactly through the tips and valleys.
	static std::vector<Vec2> ring(double depth) {
		std::vector<Vec2> points;
		for (int j = 0; j < AROUND; ++j) {
			double a = TAU * j / AROUND, low = 0, high = 0.6;
			Vec2 out(std::sin(a), std::cos(a));
			for (int halving = 0; halving < 26; ++halving) {
				double middle = (low + high) / 2;
				(inside(out * middle) > depth ? low : high) = middle;
			}
			points.push_back(out * low);
		}
		return points;
	}

	template <class F>
	static Vec2 slope(F value, const Vec2& q) {
		constexpr double STEP = 0.003;
		Vec2 x(STEP, 0), y(0, STEP);
		return Vec2(value(q + x) - value(q - x), value(q + y) - value(q - y)) / (2 * STEP);
	}

	// Depth grows inwards, so its slope is negated to point out of the star.
	static Vec3 outward(const Vec2& q) {
		Vec2 in = slope(inside, q);
		return normalized(Vec3(-in.x, 0, -in.y));
	}

	static void dome(B& b, const std::vector<std::vector<Vec2>>& rings, const std::vector<double>& depths, int sign) {
		auto row = [&](size_t k) {
			B::Row vertices;
			for (const Vec2& q : rings[k]) {
				Vec2 rise = slope(height, q);
				// The bead rises vertically at the outermost ring, where a slope is of no use; the
				// sideways normal also matches that of side_wall(). Elsewhere the normal is made
				// for the upper face and flipped in y for the lower.
				Vec3 normal = k == 0 ? outward(q) : glm::normalize(Vec3(-rise.x, 1, -rise.y)) * Vec3(1, sign, 1);
				vertices.push_back(b.v(Vec3(q.x, sign * height(q), q.y), normal));
			}
			return vertices;
		};
		auto gold = [&](size_t k) {
			b.mat(GOLD, 1.0, sign > 0 ? 0.16 : 0.3, B::METAL);
			double groove = sign > 0 ? clamped((depths[k] - RIM) / GROOVE, 0, 1) : 0;
			b.cav = 1 - 0.8 * groove;
			return row(k);
		};
		auto enamel = [&](size_t k) {
			double u = clamped((depths[k] - RIM) / (full() - RIM), 0, 1);
			b.mat(lerp(STAR_ENAMEL, Color(1.0, 0.5, 0.02), 0.75 * std::pow(1 - u, 2.2)), 0, 0.1, B::GLOSS);
			b.cav = 1;
			return row(k);
		};
		// On top, gold ends with ring 8 and enamel starts again from ring 8. That ring is built
		// twice, once in each material, which gives a sharp colour edge without a gap. The
		// underside is gold throughout.
		size_t gold_rings = sign > 0 ? ENAMEL_FROM + 1 : rings.size();
		std::vector<B::Row> rows;
		for (size_t k = 0; k < gold_rings; ++k) rows.push_back(gold(k));
		b.strip_rows(rows, true);
		if (sign > 0) {
			rows.clear();
			for (size_t k = ENAMEL_FROM; k < rings.size(); ++k) rows.push_back(enamel(k));
			b.strip_rows(rows, true);
		}
		// Closes the hole inside the last ring with a fan. The hub takes whatever material was set
		// last: enamel above, gold below.
		uint32_t hub = b.v(Vec3(0, sign * height(Vec2(0, 0)), 0), Vec3(0, sign, 0));
		for (int j = 0; j < AROUND; ++j) b.face(rows.back()[j], rows.back()[(j + 1) % AROUND], hub);
	}

	static void side_wall(B& b, const std::vector<Vec2>& edge) {
		b.mat(GOLD, 1.0, 0.22, B::METAL);
		b.cav = 1;
		std::vector<B::Row> rows;
		// Both faces start at SKIN_EDGE at depth 0, so a wall between those heights, built on the
		// same outermost ring, joins them.
		for (double y : {SKIN_EDGE, 0.0, -SKIN_EDGE}) {
			B::Row& row = rows.emplace_back();
			for (const Vec2& q : edge) row.push_back(b.v(Vec3(q.x, y, q.y), outward(q)));
		}
		b.strip_rows(rows, true);
	}
};

class Gem : public ThingDef {
public:
	Gem()
		: ThingDef({.id = "gem", .name = "Big Ruby", .blurb = "Certified by a man with a loupe and a van.",
		            .size = 2.0, .mass = 1.1, .friction = 0.22, .bounce = 0.12, .low = 0.2,
		            .box = {Vec3(-0.5543277, -0.6, -0.5543277), Vec3(1.1086555, 0.90000004, 1.1086555)}}) {}
	std::vector<Part> parts() const override { return {{Shape::hull(gem_points()), {}}}; }
	// Drawn by the same brilliant() that Ring uses for its stone, while parts() relies on
	// gem_points(); the two have to describe the same gem.
	void build(B& b) const override { brilliant(b, {}, 1.0, RUBY); }
};

class Ring : public ThingDef {
public:
	Ring()
		: ThingDef({.id = "ring", .name = "Emerald Ring", .blurb = "Somebody said yes. Then somebody said it to the gutter.",
		            .size = 1.7, .mass = 0.8, .friction = 0.24, .bounce = 0.1,
		            .box = {Vec3(-0.61200005, -0.19789499, -0.61200005), Vec3(1.4841001, 0.39578998, 1.2240001)}}) {}

	std::vector<Part> parts() const override {
		std::vector<Part> parts;
		ShapeRef segment = Shape::box(Vec3(0.27, 0.1, 0.1));
		// Eight boxes in a ring keep the finger hole open. At radius 0.31 an octagon's side is
		// about 0.257, so a length of 0.27 lets neighbours overlap. All eight share one shape.
		for (int k = 0; k < 8; ++k) {
			double a = TAU * k / 8;
			parts.push_back({segment, {turned(Vec3(0, a, 0)), Vec3(std::sin(a), 0, std::cos(a)) * BAND}});
		}
		parts.push_back({Shape::box(Vec3(0.18, 0.16, 0.18)), Transform::at(Vec3(0.43, 0, 0))});
		return parts;
	}

	void build(B& b) const override {
		b.mat(GOLD, 0.7, 0.12, B::METAL, 0.1);
		b.cav = 1;
		band(b);
		// The setting stands along x, from 0.33 up to 0.458. The second list holds one cavity
		// value for each of the nine profile points, so the two must be edited together.
		b.revolve({{0, 0}, {0.05, 0}, {0.058, 0.02}, {0.05, 0.04}, {0.078, 0.07}, {0.1, 0.1}, {0.112, 0.125}, {0.1, 0.128}, {0, 0.11}}, 28,
		          {ONTO_X.basis, Vec3(0.33, 0, 0)}, {1, 1, 1, 0.45, 0.8, 1, 1, 0.6, 0.3});
		for (int k = 0; k < 6; ++k) prong(b, TAU * (k + 0.5) / 6);
		for (int side : {1, -1}) inlay(b, side);
		// Diamonds around the stone, and a line around the hoop.
		b.mat(WHITE_EYE, 0, 0.04, B::GLOSS);
		// The stones stand about 0.039 apart, just over twice the 0.019 given for their size, so
		// adding more means making them smaller.
		for (int k = 0; k < 22; ++k) {
			const double a = TAU * k / 22;
			MeshKit::blob(b, {0.435, 0.137 * std::cos(a), 0.137 * std::sin(a)}, Vec3(0.019), 8);
		}
		MeshKit::line_around(b, [&] { MeshKit::tube(b, hoop(), 0.059, 0.059, 10); });
		brilliant(b, {ONTO_X.basis, Vec3(0.45, 0, 0)}, 0.42, EMERALD);
	}

private:
	static constexpr double BAND = 0.31;

	static std::vector<Vec3> hoop() {
		std::vector<Vec3> points;
		// The loop includes i = 40, which repeats the first point and closes the hoop.
		for (int i = 0; i <= 40; ++i) points.push_back(Vec3(std::cos(TAU * i / 40), 0, std::sin(TAU * i / 40)) * BAND);
		return points;
	}

	// Thicker under the stone.
	static double half_height(double angle) { return 0.05 * (1 + 0.3 * std::pow(std::max(std::cos(angle), 0.0), 6)); }

	// Flatter inside than outside.
	static void band(B& b) {
		std::vector<B::Row> rows;
		for (int i = 0; i < 120; ++i) {
			double a = TAU * i / 120;
			Vec3 out(std::cos(a), 0, std::sin(a));
			double h = half_height(a);
			B::Row& row = rows.emplace_back();
			for (int j = 0; j < 18; ++j) {
				// The cross-section is two half ellipses, 0.047 deep outside and 0.0376 inside.
				// They meet where c is 0, so the change of w leaves no step. The normal is the
				// ellipse's gradient, hence the division by w and h.
				double t = TAU * j / 18, c = std::cos(t), s = std::sin(t), w = c > 0 ? 0.047 : 0.8 * 0.047;
				row.push_back(b.v(out * (BAND + w * c) + Vec3(0, h * s, 0), out * (c / w) + Vec3(0, s / h, 0)));
			}
		}
		// The two flags close the strip both ways: around the cross-section and from the last row
		// back to the first.
		b.strip_rows(rows, true, true);
	}

	// A line of green enamel along the band, above and below.
	static void inlay(B& b, int side) {
		b.mat(EMERALD.darkened(0.15), 0, 0.35, B::METAL);
		std::vector<B::Row> rows;
		for (int i = 0; i < 120; ++i) {
			double a = TAU * i / 120;
			Vec3 out(std::cos(a), 0, std::sin(a)), up(0, side, 0);
			B::Row& row = rows.emplace_back();
			for (int across : {-1, 0, 1})
				row.push_back(b.v(out * (BAND + 0.015 * across) + up * (half_height(a) + (across ? -0.001 : 0.002)), up + out * (0.3 * across)));
		}
		b.strip_rows(rows, false, true);
	}

	static void prong(B& b, double angle) {
		Vec3 out(0, std::cos(angle), std::sin(angle));
		// The claw leans out from 0.1 to 0.134 at the knee and then back in to 0.112, over the
		// stone's edge. The ball at the knee is slightly thicker than the rods and covers their
		// joint.
		Vec3 foot = Vec3(0.43, 0, 0) + out * 0.1, knee = Vec3(0.468, 0, 0) + out * 0.134, tip = Vec3(0.492, 0, 0) + out * 0.112;
		b.rod(foot, knee, 0.014, 8);
		b.rod(knee, tip, 0.014, 8);
		b.sphere({scaled(Basis(1.0f), Vec3(0.017)), tip}, 10);
		b.sphere({scaled(Basis(1.0f), Vec3(0.0145)), knee}, 10);
	}
};

class Key : public ThingDef {
public:
	// The box is in scaled units: the bow's far edge at x = -0.33 - 0.16 = -0.49, times the size
	// of 1.8, gives -0.882. It has to be worked out again when the model or the size changes.
	Key()
		: ThingDef({.id = "key", .name = "Skeleton Key", .blurb = "Opens every door in the building. There is no building.",
		            .size = 1.8, .mass = 0.9, .friction = 0.26, .bounce = 0.08,
		            .box = {Vec3(-0.88199997, -0.11699999, -0.288), Vec3(1.638, 0.23399998, 0.612)}}) {}

	std::vector<Part> parts() const override {
		std::vector<Part> parts = {{Shape::box(Vec3(0.62, 0.09, 0.09)), Transform::at(Vec3(0.11, 0, 0))},
		                           {Shape::box(Vec3(0.16, 0.08, 0.17)), Transform::at(Vec3(0.34, 0, 0.11))}};
		ShapeRef frame = Shape::box(Vec3(0.3, 0.09, 0.08));
		// Four bars form a square frame around the bow. Their inner faces are 0.12 - 0.04 = 0.08
		// from its centre, so the hole stays open for physics too.
		for (int k = 0; k < 4; ++k) {
			double a = TAU * k / 4;
			parts.push_back({frame, {turned(Vec3(0, a + PI / 2, 0)), BOW + Vec3(std::cos(a), 0, -std::sin(a)) * 0.12}});
		}
		return parts;
	}

	void build(B& b) const override {
		// The bow's profile is a closed loop around a hole. Its two low points on each face, at
		// 0.019, form the grooves and carry the darker cavity value of 0.35.
		b.mat(BRASS, 0.6, 0.3, B::METAL, 0.06);
		b.revolve({{0.074, 0}, {0.077, 0.02}, {0.088, 0.031}, {0.1, 0.03}, {0.111, 0.019}, {0.122, 0.019}, {0.134, 0.031}, {0.148, 0.031}, {0.158, 0.02},
		           {0.16, 0}, {0.158, -0.02}, {0.148, -0.031}, {0.134, -0.031}, {0.122, -0.019}, {0.111, -0.019}, {0.1, -0.03}, {0.088, -0.031}, {0.077, -0.02}},
		          64, Transform::at(BOW), {1, 1, 1, 0.9, 0.35, 0.35, 0.9, 1, 1, 1, 1, 1, 0.9, 0.35, 0.35, 0.9, 1, 1}, true);
		shaft(b);
		b.cav = 1;
		b.kit_box(Vec3(0.275, -0.027, 0.02), Vec3(0.405, 0.027, 0.085), 0.008, 2);
		// Each entry is a tooth's start and end in x and its reach in z. The teeth begin at z =
		// 0.03, inside the plate that ends at 0.085, so they join it without a gap.
		for (auto [x0, x1, z1] : {std::array{0.275, 0.31, 0.172}, {0.326, 0.354, 0.15}, {0.372, 0.405, 0.172}})
			b.kit_box(Vec3(x0, -0.027, 0.03), Vec3(x1, 0.027, z1), 0.008, 2);
		// These are coarser copies of the shapes above, grown a little: the bit's edge goes from
		// 0.275 to 0.269 and its reach from 0.172 to 0.178. At the slots the outline instead lies
		// 0.001 inside the teeth, which keeps the slots open. A change to the bow, shaft or teeth
		// has to be repeated here.
		MeshKit::line_around(b, [&] {
			b.revolve({{0.064, -0.034}, {0.17, -0.034}, {0.17, 0.034}, {0.064, 0.034}}, 40, Transform::at(BOW), {1, 1, 1, 1}, true);
			b.revolve({{0.035, -0.2}, {0.07, -0.172}, {0.054, -0.14}, {0.075, -0.106}, {0.051, -0.07}, {0.05, 0.27}, {0.048, 0.4}, {0.042, 0.42},
			           {0.026, 0.432}, {0, 0.435}}, 24, ONTO_X, std::vector<double>(10, 1));
			MeshKit::extrude(b, {{0.269, 0}, {0.411, 0}, {0.411, 0.178}, {0.373, 0.178}, {0.373, 0.084}, {0.353, 0.084}, {0.353, 0.156}, {0.327, 0.156},
			                     {0.327, 0.084}, {0.309, 0.084}, {0.309, 0.178}, {0.269, 0.178}}, 0.033, {turned(Vec3(1, 0, 0), PI / 2), Vec3(0)});
		});
		b.mat(TURQUOISE, 0, 0.4, B::METAL);  // enamel in the grooves of the bow and around the shaft
		// The sleeve runs about 0.004 outside the shaft and ends at 0.2, before the collar that
		// begins at 0.236.
		b.revolve({{0.041, 0}, {0.0425, 0.1}, {0.0435, 0.2}}, 24, ONTO_X, {1, 1, 1});
		// This strip and the next lie at 0.025 to 0.028, above the groove's floor at 0.019 but
		// below the ridges at 0.031, so the brass still stands proud.
		b.revolve({{0.133, 0.025}, {0.1165, 0.028}, {0.1, 0.025}}, 64, Transform::at(BOW), {1, 1, 1});
		b.revolve({{0.1, -0.025}, {0.1165, -0.028}, {0.133, -0.025}}, 64, Transform::at(BOW), {1, 1, 1});
	}

private:
	static inline const Vec3 BOW{-0.33, 0, 0};

	static void shaft(B& b) {
		const std::vector<Vec2> profile = {{0, -0.2}, {0.03, -0.2}, {0.046, -0.188}, {0.058, -0.172}, {0.046, -0.156}, {0.036, -0.146}, {0.036, -0.134},
		                                   {0.05, -0.124}, {0.063, -0.106}, {0.05, -0.088}, {0.036, -0.078}, {0.034, -0.062}, {0.044, -0.05}, {0.044, -0.04},
		                                   {0.037, -0.03}, {0.038, 0.1}, {0.04, 0.22}, {0.04, 0.236}, {0.05, 0.244}, {0.05, 0.254}, {0.04, 0.262},
		                                   {0.04, 0.4}, {0.034, 0.416}, {0.02, 0.424}, {0, 0.426}};
		std::vector<double> cavities;
		// Black where no thumb reaches.
		for (const Vec2& point : profile) cavities.push_back(clamped((point.x - 0.036) / 0.014, 0.05, 1));
		b.revolve(profile, 24, ONTO_X, cavities);
	}
};

}  // namespace

// The way into this set from outside, since the classes are local to the file. A new prize has to
// be added to this list as well.
ThingList originals_set() { return set_of<Duck, Die, Star, Gem, Ring, Key>("originals"); }
