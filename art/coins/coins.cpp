/*
 * Draws the coins as functions of a point: for a place on the face they work out height, colour,
 * metal, roughness and glow. Outlines give signed distances, and Place turns those into relief or
 * inlay. Order matters in a face: struck coins raise their relief first, then metal() colours it
 * by height; enamelled ones lay enamel first and set lights into it. Rims come late, as they cover
 * what lies beneath. Faces::coin picks the function by tile and runs it on a fresh Place for each
 * point.
 */
#include "face.h"

#include <vector>

// The game's own coins, struck and enamelled.

namespace {

using Spot = Face::Spot;
using Seen = Vec3;  // a colour as people see it

const Seen GOLD(1.0f, 0.73f, 0.27f), GOLD_DEEP(0.85f, 0.55f, 0.15f), SILVER(0.9f, 0.92f, 0.95f);

// ---- outlines: how far a point is from them, negative inside

float circle(const Vec2& p, const Vec2& at, double radius) { return glm::length(p - at) - radius; }

float bar(const Vec2& p, const Vec2& at, const Vec2& half, double corner) {
	// The half size is shrunk by the corner and the result grown by it again, so rounding does not
	// make the bar larger.
	Vec2 q = glm::abs(p - at) - half + Vec2(corner);
	return glm::length(glm::max(q, Vec2(0))) + std::min(std::max(q.x, q.y), 0.0f) - corner;
}

float line(const Vec2& p, const Vec2& a, const Vec2& b, double half_width) {
	Vec2 along = b - a;
	// The clamp makes the ends round. The two points must differ, or this divides zero by zero.
	double share = clamped(glm::dot(p - a, along) / glm::dot(along, along), 0, 1);
	return glm::length(p - a - along * share) - half_width;
}

float polygon(const Vec2& p, const std::vector<Vec2>& points) {
	float nearest = 1e9;
	bool inside = false;
	for (size_t i = 0; i < points.size(); ++i) {
		const Vec2 &a = points[i], &b = points[(i + 1) % points.size()];
		nearest = std::min(nearest, line(p, a, b, 0));
		// Counts the edges crossed by a ray toward +x; an odd number means inside. The first test
		// also skips level edges, which would divide by zero.
		if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x)) inside = !inside;
	}
	return inside ? -nearest : nearest;
}

// One of its points is up.
float star(const Vec2& p, int points, double outer, double inner) {
	// The swapped arguments measure the angle from straight up.
	double sector = TAU / points, turn = std::atan2(p.x, p.y);
	// Folds all points into half a sector, so one edge from tip to valley stands for the whole
	// star.
	double a = std::abs(floor_mod(turn + sector / 2, sector) - sector / 2);
	Vec2 q = Vec2(std::cos(a), std::sin(a)) * glm::length(p), tip(outer, 0);
	Vec2 valley = Vec2(std::cos(sector / 2), std::sin(sector / 2)) * inner, edge = valley - tip;
	float off = line(q, tip, valley, 0);
	// The sign of the cross product tells the side of that edge; the centre gives a positive value
	// and so counts as inside.
	return edge.x * (q.y - tip.y) - edge.y * (q.x - tip.x) < 0 ? off : -off;
}

float crown(const Vec2& p) {
	static const std::vector<Vec2> BODY = {{-0.32, -0.16}, {0.32, -0.16}, {0.4, 0.2}, {0.18, 0}, {0, 0.3}, {-0.18, 0}, {-0.4, 0.2}};
	float off = std::min(polygon(p, BODY), bar(p, {0, -0.27}, {0.32, 0.05}, 0.02));
	for (const Vec2& ball : {Vec2(-0.4, 0.24), Vec2(0, 0.34), Vec2(0.4, 0.24)}) off = std::min(off, circle(p, ball, 0.055));
	return off;
}

Vec2 turned_by(const Vec2& p, double angle) {
	return {p.x * std::cos(angle) - p.y * std::sin(angle), p.x * std::sin(angle) + p.y * std::cos(angle)};
}

Vec2 around(double radius, double angle) { return Vec2(std::cos(angle), std::sin(angle)) * radius; }

// ---- the tools of the mint

struct Place {
	Vec2 p;
	double r, a;
	Spot spot;

	explicit Place(const Vec2& p) : p(p), r(glm::length(p)), a(std::atan2(p.y, p.x)) {}

	// How far the nearest of `count` spokes is to the side.
	double spoke(int count) const { return std::abs(floor_mod(a, TAU / count) - PI / count) * r; }

	// Keeps the higher value, so overlapping reliefs merge and their order does not matter.
	void raise(double height) { spot.height = std::max<float>(spot.height, height); }
	// Height grows over `slope` inward from the outline, then stays level. With 0.11 and 0.62, a
	// point 0.055 inside stands 0.31 above the field; outside, the spot is lifted to the field at
	// least.
	void strike(double off, double slope, double amount) { raise(Face::FIELD + amount * clamped(-off / slope, 0, 1)); }

	void beads(double at, int count) {
		// The angle becomes a length along the ring, so beads come out round.
		double arc = (floor_mod(a, TAU / count) - PI / count) * at;
		raise(Face::FIELD + 0.5 * (1 - smoothstep(0.012, 0.034, std::hypot(arc, r - at))));
	}

	void metal(const Seen& m) {
		// Colour and roughness follow the height, so striking must be done before this call: low
		// ground turns deeper and duller.
		double raised = smoothstep(Face::FIELD + 0.04, Face::FIELD + 0.3, spot.height);
		Seen deep = m == GOLD ? GOLD_DEEP : m * 0.8;
		spot.color = lerp(m, deep, 0.55 * (1 - raised)) * lerp(0.94, 1.0, raised);
		spot.metal = 1;
		spot.rough = lerp(0.4, 0.17, raised);
	}

	void rim(double inner, const Seen& m) {
		double t = smoothstep(inner - 0.035, inner, r);
		blend(t, 1.0, m, 1, 0.16);
		// Glow fades out with the same share, so an inlay that reaches under the rim does not
		// shine through.
		spot.emit *= 1 - t;
	}

	void enamel(const Seen& c) {
		spot.color = c * lerp(1.0, 0.78, smoothstep(0.3, 0.86, r));
		spot.metal = 0;
		spot.rough = 0.12f;
		// Sets the height outright and would wipe out relief raised earlier.
		spot.height = 0.36f;
	}

	// A lit inlay in a raised gold bezel.
	void glow(double off, const Seen& c) {
		// The bezel has ended here, so spots farther out stay as they are and several inlays can
		// be laid one after another.
		if (off > 0.03) return;
		double inside = 1 - smoothstep(-Face::PIXEL, Face::PIXEL, off), bezel = 1 - smoothstep(0.012, 0.03, std::abs(off));
		blend(inside, 0.5, c, spot.metal, 0.3);
		spot.emit = std::max<float>(spot.emit, inside);
		blend(bezel, 0.85, GOLD, 1, 0.2);
		// Comes after the glow is set, so the bezel stays dark even where it overlaps the light.
		spot.emit *= 1 - bezel;
	}

	void dots(int count, double at, double radius, double turn, const Seen& c) {
		// The turn is a share of one step: 0.5 moves the dots halfway to the next.
		for (int k = 0; k < count; ++k) glow(circle(p, around(at, TAU * (k + turn) / count), radius), c);
	}

	void blend(double share, double height, const Seen& c, double metalness, double rough) {
		spot.height = lerp(spot.height, float(height), float(share));
		spot.color = lerp(spot.color, c, share);
		spot.metal = lerp(spot.metal, float(metalness), float(share));
		spot.rough = lerp(spot.rough, float(rough), float(share));
	}
};

// ---- the faces

void gold_front(Place& f) {
	f.strike(star(f.p, 5, 0.6, 0.25), 0.11, 0.62);
	f.beads(0.76, 40);
	f.metal(GOLD);
	f.rim(0.86, GOLD);
}

void gold_back(Place& f) {
	double waves = 1e9;
	for (int k = 0; k < 4; ++k) waves = std::min(waves, std::abs(f.p.y - (-0.33 + 0.22 * k) - 0.05 * std::sin(9 * f.p.x + 1.3 * k)) - 0.045);
	// The larger of two distances keeps the common part, so the waves end at a circle of 0.6.
	f.strike(std::max(waves, f.r - 0.6), 0.035, 0.5);
	f.strike(std::abs(f.r - 0.66) - 0.018, 0.015, 0.45);
	f.beads(0.76, 40);
	f.metal(GOLD);
	f.rim(0.86, GOLD);
}

// A gold heart in a silver collar.
void collar(Place& f) {
	f.metal(GOLD);
	double c = smoothstep(0.56, 0.56 + 2 * Face::PIXEL, f.r);
	double notch = std::max({f.spoke(28) - 0.022, 0.66 - f.r, f.r - 0.83});
	// The collar lies at 0.55, its 28 bars reach 0.85 between radius 0.66 and 0.83, and a groove
	// at 0.585 drops to 0.25. The next line darkens the low parts by this height.
	double height = 0.55 + 0.3 * (1 - smoothstep(-0.02, 0, notch)) - 0.3 * (1 - smoothstep(0, 0.025, std::abs(f.r - 0.585)));
	f.blend(c, height, SILVER * lerp(0.78, 1.0, smoothstep(0.4, 0.8, height)), f.spot.metal, 0.2);
	f.rim(0.88, SILVER);
}

void big_front(Place& f) {
	f.strike(crown(f.p), 0.05, 0.6);
	collar(f);
}

void big_back(Place& f) {
	// The rays narrow outward, from a half width of 0.029 at radius 0.14 to 0.015 at 0.47.
	f.strike(std::max({f.spoke(16) - 0.035 * (1 - 1.2 * f.r), 0.14 - f.r, f.r - 0.47}), 0.03, 0.5);
	f.strike(f.r - 0.1, 0.03, 0.55);
	collar(f);
}

void spark(Place& f) {
	const Seen LIGHT(1.0f, 0.96f, 0.75f);
	f.enamel({1.0f, 0.1f, 0.5f});
	f.glow(std::min(star(f.p, 4, 0.7, 0.16), star(turned_by(f.p, PI / 4), 4, 0.42, 0.14)), LIGHT);
	f.dots(8, 0.62, 0.04, 0.5, LIGHT);
	f.rim(0.84, GOLD);
}

void shock(Place& f) {
	static const std::vector<Vec2> BOLT = {{0.22, 0.68}, {-0.32, -0.04}, {-0.04, -0.04}, {-0.2, -0.68}, {0.34, 0.12}, {0.06, 0.12}};
	f.enamel({0.04f, 0.3f, 1.0f});
	f.glow(polygon(f.p, BOLT), {0.8f, 1.0f, 1.0f});
	f.rim(0.84, SILVER);
	// Only 20 short stretches of the rim go on to be notched. This must follow rim(), which would
	// otherwise cover the notches.
	if (f.r <= 0.87 || f.r >= 0.97 || f.spoke(20) >= 0.05) return;
	f.spot.height -= 0.35f;
	f.spot.color = {0.1f, 0.1f, 0.12f};
	f.spot.rough = 0.5f;
}

void prize_back(Place& f) {
	if (f.r > 0.33 && f.r < 0.74) {
		// Dividing by the radius gives back the bare angle, so a pleat runs from 0 to 1 at any
		// distance. The band's inner limit keeps the radius from being zero.
		double pleat = f.spoke(32) / f.r / (PI / 32);
		f.spot.height = static_cast<float>(Face::FIELD + 0.34 * pleat * smoothstep(0.33, 0.4, f.r));
	}
	f.strike(std::abs(f.r - 0.3) - 0.03, 0.02, 0.55);
	f.strike(std::abs(f.r - 0.775) - 0.022, 0.015, 0.5);
	for (int k = 0; k < 3; ++k) {
		// Neighbouring waves are half a period apart, and the next line shortens them downward:
		// half lengths 0.17, 0.14 and 0.11.
		double wave = std::abs(f.p.y + 0.02 + 0.085 * k - 0.026 * std::sin(24 * f.p.x + k * PI)) - 0.022;
		f.strike(std::max(wave, std::abs(f.p.x) - 0.17 + 0.03 * k), 0.016, 0.5);
	}
	f.strike(circle(f.p, {0, 0.11}, 0.05), 0.03, 0.5);
	f.beads(0.815, 48);
	f.metal(GOLD);
	f.rim(0.86, GOLD);
}

// Lines as an engine turns them, deep under the enamel.
void turned_lines(Place& f, double plain, double strength, int count, double twist) {
	// The two cosines twist opposite ways and cross into a lattice. The brightness stays within
	// plain plus or minus strength, for instance 0.82 to 1.02 with 0.92 and 0.1.
	f.spot.color = f.spot.color * (plain + strength * std::cos(count * f.a + twist * f.r) * std::cos(count * f.a - twist * f.r));
}

void mystery(Place& f) {
	const Seen LIGHT(0.85f, 1.0f, 0.9f);
	static const std::vector<Vec2> HOOK = {{-0.16, 0.2}, {-0.08, 0.35}, {0.08, 0.38}, {0.19, 0.27}, {0.16, 0.12}, {0.02, 0}, {0, -0.14}};
	f.enamel({0.0f, 0.5f, 0.42f});
	turned_lines(f, 0.92, 0.1, 16, 20);
	// Shifted by half a step against spoke(), so a ray starts at angle zero and the 16 dots at
	// 0.68 sit on the rays.
	double ray = std::abs(floor_mod(f.a + PI / 16, TAU / 16) - PI / 16) * f.r - 0.012;
	double gilt = 1 - smoothstep(-Face::PIXEL, Face::PIXEL, std::min(std::max({ray, 0.56 - f.r, f.r - 0.8}), std::abs(f.r - 0.52) - 0.012));
	f.blend(gilt, 0.8, GOLD, 1, 0.2);
	double question = circle(f.p, {0, -0.34}, 0.08);
	for (size_t i = 1; i < HOOK.size(); ++i) question = std::min<double>(question, line(f.p, HOOK[i - 1], HOOK[i], 0.065));
	f.glow(question, LIGHT);
	f.dots(16, 0.68, 0.026, 0, LIGHT);
	f.rim(0.84, GOLD);
}

void lodestone(Place& f) {
	const double POLE = 0.3;
	f.enamel({0.05f, 0.04f, 0.08f});
	turned_lines(f, 0.9, 0.12, 22, 30);
	double lines = std::abs(f.p.x) - 0.034;
	for (int k : {-3, -2, -1, 1, 2, 3}) {
		double x = 0.14 * k;
		// A circle centred at x with this radius passes through both poles; for x 0.14 it is
		// 0.331. The straight line for x = 0 is set above, so k skips it.
		lines = std::min(lines, std::abs(glm::length(f.p - Vec2(x, 0)) - std::hypot(x, POLE)) - 0.034);
	}
	double poles = std::min(circle(f.p, {0, POLE}, 0), circle(f.p, {0, -POLE}, 0));
	f.glow(std::max({lines, f.r - 0.7, 0.11 - poles}), {0.78f, 0.55f, 1.0f});
	f.glow(poles - 0.075, {1.0f, 0.9f, 1.0f});
	f.rim(0.84, {0.55f, 0.56f, 0.62f});
}

void popper(Place& f) {
	f.enamel({1.0f, 0.36f, 0.02f});
	f.glow(std::min(star(f.p, 11, 0.62, 0.32), star(turned_by(f.p, 0.29), 7, 0.42, 0.2)), {1.0f, 0.97f, 0.8f});
	f.dots(7, 0.72, 0.045, 0.25, {1.0f, 0.85f, 0.4f});
	f.rim(0.84, GOLD);
}

void splitter(Place& f) {
	f.enamel({0.08f, 0.2f, 0.06f});
	double crack = f.r - 0.09;
	for (int k = 0; k < 3; ++k) {
		// Three cracks a third of a turn apart, the first pointing down, with a bend of 0.05 to
		// the side at 0.4 of the way.
		Vec2 out = around(1, -PI / 2 + TAU * k / 3), kink = out * 0.4 + Vec2(out.y, -out.x) * 0.05;
		crack = std::min<double>({crack, line(f.p, {0, 0}, kink, 0.035), line(f.p, kink, out * 0.86, 0.03)});
	}
	// The silver keeps 0.03 off the crack, the same distance at which glow() begins, so the gold
	// bezel fits the gap.
	if (f.r < 0.86 && crack > 0.03) f.blend(1, Face::FIELD + 0.4, SILVER * lerp(0.8, 1.0, smoothstep(0.03, 0.12, crack)), 1, 0.18);
	f.glow(crack, {0.75f, 1.0f, 0.25f});
	f.rim(0.86, SILVER);
}

void plain(Place& f) { f.metal(GOLD); }

}  // namespace

Face Faces::coin(int tile) {
	// Tiles without a case below get the bare gold surface.
	void (*strike)(Place&) = plain;
	switch (tile) {
	case 0: strike = gold_front; break;
	case 1: strike = gold_back; break;
	case 2: strike = big_front; break;
	case 3: strike = big_back; break;
	case 4: strike = spark; break;
	case 5: strike = shock; break;
	case 28: strike = prize_back; break;
	case 29: strike = mystery; break;
	case 30: strike = lodestone; break;
	case 31: strike = popper; break;
	case 32:
	case 33: strike = splitter; break;
	}
	return Face::painted([strike](const Vec2& p) {
		Place place(p);
		strike(place);
		return place.spot;
	});
}
