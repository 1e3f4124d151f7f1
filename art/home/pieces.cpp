/*
 * Models the small things that the screens share and puts them into a caller's scene. Each shape
 * is a distance function, negative inside the solid, within a box that must hold it. Finishes then
 * change colour, normal, roughness or glow point by point in the shape's own space, so a pattern
 * moves with its piece.
 */
#include "pieces.h"

#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "engine/base/random.h"
#include "engine/canvas/font.h"

namespace {

constexpr float THICK = 0.13f;  // of a biscuit, on either side of its middle
constexpr float HALF = 0.5f;

// The star, the milled edge and the wear of a coin.
void struck(Stuff& stuff, const Vec3& at) {
	// The faces lie at 0.065 and their sunken floors at 0.047, so a limit of 0.03 catches the side
	// alone. There the normal swings along the rim in 60 ridges.
	if (std::abs(at.y) < 0.03f) {
		stuff.normal += Vec3(-at.z, 0, at.x) * (0.5f * std::sin(std::atan2(at.z, at.x) * 60));
		return;
	}
	const float STEP = 0.01f;
	// The relief is 0.035 high inside the star and falls to 0 across a band of 0.03 on either side
	// of its outline.
	auto height = [](const Vec2& p) { return float(smoothstep(0.03, -0.03, Flat::star(p, 0.27f))) * 0.035f; };
	Vec2 p(at.x, at.z);
	float here = height(p), side = at.y > 0 ? 1.0f : -1.0f;
	// Slightly domed: it gathers more of the lights around.
	stuff.normal += Vec3(at.x, 0, at.z) * 0.22f;
	Vec3 slope(here - height(p + Vec2(STEP, 0)), 0, here - height(p + Vec2(0, STEP)));
	stuff.normal += slope * (side * std::abs(stuff.normal.y) / STEP);
	stuff.rough += Noise::clouds(at * 9.0f, 3) * 0.12f;
}

FormRef biscuit_form(bool bitten) {
	return Form::make({-0.58, -0.62, -THICK}, {0.58, 0.62, THICK}, [bitten](const Vec3& p) {
		const float WAVE = 0.02f, WAVES = 42;
		// The half width waves between 0.48 and 0.52, the half height between 0.53 and 0.57. The
		// box above leaves room for both, so larger waves need a larger box.
		Vec3 half(HALF + WAVE * std::cos(p.y * WAVES), HALF + 0.05f + WAVE * std::cos(p.x * WAVES), THICK);
		float body = Distance::box(p, half, 0.07f);
		// The distance to a tooth ignores z, so each bite goes through the whole thickness.
		if (bitten)
			for (const Vec2& tooth : {Vec2(0.52f, 0.2f), Vec2(0.38f, 0.4f), Vec2(0.16f, 0.52f)})
				body = Distance::cut(body, glm::length(Vec2(p.x, p.y) - tooth) - 0.17f, 0.02f);
		return body;
	}, 0.8f);
}

// A six-sided rod with a point.
FormRef crystal_form(float length, float wide) {
	// The corners of a hexagon lie 1.155 times as far out as its sides, which 1.2 covers.
	Vec3 reach(wide * 1.2f, 0, wide * 1.2f);
	return Form::make(-reach, reach + Vec3(0, length, 0), [=](const Vec3& p) {
		const float SLANT = 0.8660254f;
		float side = std::max({std::abs(p.x), std::abs(p.x * 0.5f + p.z * SLANT), std::abs(p.x * 0.5f - p.z * SLANT)});
		// Sides, point and foot; the largest wins. With a length of 1 and a width of 0.15 the
		// point starts at 1 - 0.225 = 0.775. The 0.55 is about 1 / sqrt(1 + 1.5 * 1.5), which
		// keeps the slanted distance from being overstated.
		return std::max({side - wide, (p.y - length + side * 1.5f) * 0.55f, -p.y});
	}, 0.9f);
}

}  // namespace

void Pieces::coin(Diorama& scene, const Color& metal, const Transform& place) {
	static const FormRef form = Form::make({-0.5, -COIN_THICK / 2, -0.5}, {0.5, COIN_THICK / 2, 0.5}, [](const Vec3& p) {
		const float HALF_THICK = float(COIN_THICK / 2);
		float body = Distance::can(p, 0.5f, HALF_THICK, 0.02f);
		// Taking the absolute height mirrors the cutter, so one can sinks both faces by 0.018.
		float face = Distance::can(Vec3(p.x, std::abs(p.y) - HALF_THICK, p.z), 0.41f, 0.018f, 0.012f);
		return Distance::cut(body, face, 0.015f);
	});
	scene.put(form, Stuff::metal_of(metal, 0.24), place, struck);
}

void Pieces::biscuit(Diorama& scene, const char* letter, const Bake& bake, const Transform& place, bool bitten) {
	scene.put(biscuit_form(bitten), Stuff::paint(bake.dough, 0.6), place, [bake](Stuff& stuff, const Vec3& at) {
		float rim = std::max(std::abs(at.x) / HALF, std::abs(at.y) / (HALF + 0.05f));
		float crumb = Noise::clouds(at * 9.0f, 3);
		stuff.color = lerp(bake.dough, bake.baked, smoothstep(0.62, 1.05, rim + crumb * 0.35)) * (1 + crumb * 0.2);
		// Little holes along the rim, as a baker's fork leaves them.
		for (const Vec2& hole : {Vec2(0.38f, 0.42f), Vec2(0.38f, 0.0f), Vec2(0.0f, 0.47f)})
			if (glm::length(Vec2(std::abs(at.x), std::abs(at.y)) - hole) < 0.028f) stuff.color = bake.baked * 0.45;
		stuff.normal += Vec3(Noise::soft(at * 24.0f), Noise::soft(at * 24.0f + 7.0f), 0) * 0.25f;
	});
	// An empty letter leaves the biscuit plain. The pointer itself must not be null.
	if (!*letter) return;
	Stuff icing = Stuff::paint(bake.icing, 0.18);
	icing.shine = 0.9f;
	scene.put(Form::letters(letter, Font::display(), 0.62f, 0.13f, 0.045f), icing, place * Transform::at({0, 0, THICK + 0.02}));
}

void Pieces::crystals(Diorama& scene, const Vec3& at, const Vec3& out, double size, const Color& color, uint64_t seed) {
	Random random(seed);
	for (int i = 0; i < 7; ++i) {
		// The first is the tallest and stands straight.
		float length = float(size * random.real(0.7, 1.4) * (i ? 1 : 1.3)), wide = float(size * random.real(0.13, 0.2));
		Vec3 lean(random.real(-0.9, 0.9), random.real(-0.9, 0.9), random.real(-0.5, 0.2));
		// The helper vector must not be parallel to way, or the cross product is zero and gives no
		// side.
		Vec3 way = normalized(out + lean * (i ? 1.0f : 0.2f)), side = normalized(glm::cross(way, Vec3(0.1, 0.2, 1)));
		Stuff gem = Stuff::paint(color, 0.07);
		gem.shine = 1;
		auto lit = [length](Stuff& stuff, const Vec3& p) { stuff.glow = 0.12f + 0.5f * p.y * p.y / (length * length); };
		scene.put(crystal_form(length, wide), gem, {Basis(side, way, glm::cross(side, way)), at - way * 0.1f}, lit);
	}
	scene.lamp_ball(at + out * (size * 1.1), 0.15, color, 14, Diorama::SOFT);
}

void Pieces::block(Diorama& scene, const Color& color, double glow, const Transform& place) {
	const Vec3 HALF_SIZE(BLOCK * 0.48, ROW * 0.47, 0.3);
	static const FormRef form = Form::box(HALF_SIZE, 0.07f);
	Stuff stuff = Stuff::paint(color, 0.12);
	stuff.glow = float(glow);
	scene.put(form, stuff, place, [HALF_SIZE](Stuff& stuff, const Vec3& at) {
		// Light gathers along the edges.
		Vec3 edge = glm::abs(at) / HALF_SIZE;
		// The glow is 0.55 of the given one in the middle and 1.45 at the edges. z is left out, as
		// it is at its limit all over the front.
		stuff.glow *= 0.55f + 0.9f * std::pow(std::max(edge.x, edge.y), 8.0f);
	});
}

void Pieces::wood(Stuff& stuff, const Vec3& at) {
	// Slow change along x and quick change along y and z draws the noise out into fibres. The
	// result scales the colour already there, so any wood will do.
	float grain = Noise::clouds(Vec3(at.x * 0.5f, at.y * 4, at.z * 5), 4);
	float line = Noise::soft(Vec3(at.x * 0.3f, at.y * 14, at.z * 16));
	stuff.color = stuff.color * (1 + grain * 0.5 + line * 0.14);
}
