/*
 * Paints three pictures: a bell jar, a shelf and a papered wall. Each function builds its own
 * Diorama and returns a finished Picture, with nothing kept between calls. The jar is half scene
 * and half drawing: its foot is shot in 3D, its glass is computed pixel by pixel, and the two are
 * laid together at the end, so both must use the same units. Shelf and wall share one wood finish.
 */
#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "art/paint/portrait.h"
#include "yard.h"

using Flat::over;

// ---- A bell jar

static constexpr int JAR = 384;

// All in half pictures from the middle, y up.

static void put_foot(Diorama& scene) {
	const Stuff walnut = Stuff::paint({0.3, 0.14, 0.07}, 0.25), brass = Stuff::metal_of({1, 0.74, 0.32}, 0.2);
	// The noise changes 16 to 3 faster upward than across, which draws it out into level streaks.
	const auto grain = [](Stuff& stuff, const Vec3& at) { stuff.color = stuff.color * (0.8 + 0.5 * Noise::clouds(at * Vec3(3, 16, 3), 3)); };
	scene.put(Form::can(0.98f, 0.07f, 0.05f), walnut, Transform::at({0, -0.8, 0}), grain);
	scene.put(Form::can(0.9f, 0.1f, 0.06f), walnut, Transform::at({0, -0.66, 0}), grain);
	scene.put(Form::can(0.87f, 0.035f, 0.03f), brass, Transform::at({0, -0.56, 0}));
	// The felt's top is at -0.52 + 0.05 = -0.47, the FOOT of depth(), so the glass seems to stand
	// on it.
	scene.put(Form::can(0.78f, 0.05f, 0.045f), Stuff::felt({0.42, 0.05, 0.16}), Transform::at({0, -0.52, 0}));
	// The plate that would bear its name.
	scene.put(Form::box({0.24f, 0.05f, 0.03f}, 0.02f), brass, Transform::at({0, -0.7, 0.9}));
}

// How deep a place is in the glass: a round top, straight sides, and a foot that is seen from a little above.
static float depth(const Vec2& at) {
	constexpr float WIDE = 0.77f, TOP = 0.94f, FOOT = -0.47f;
	// The lower edge is the front half of a flattened circle: a radius of 0.77 seen from 1.6 up
	// and 9 away shrinks to about 0.77 * 1.6 / 9.14 = 0.13. It runs from -0.47 at the sides to
	// -0.60 in the middle. Beyond WIDE the max keeps the root from a negative number.
	const float bowl = FOOT - 0.13f * std::sqrt(std::max(0.0f, 1 - at.x * at.x / (WIDE * WIDE)));
	// Positive inside, negative outside. The rectangle reaches down to 0.94 - 4 = -3.06, so its
	// lower corners stay out of sight and the bowl alone shapes the bottom.
	return std::min(-Flat::rectangle(at - Vec2(0, TOP - 2), {WIDE, 2}, 0.6f), at.y - bowl);
}

static Color glass(const Vec2& at) {
	const float inside = depth(at);
	if (inside < 0) return CLEAR;
	// The cover is 0.35 at the rim and thins to 0.05 from 0.16 inward, so the middle stays clear
	// for what stands in it.
	Color color(0.75, 0.88, 1, 0.05 + 0.3 * std::pow(std::max(0.0f, 1 - inside / 0.16f), 2.4f));
	color = over(Color(1, 1, 1, 0.75 * smoothstep(0.022, 0.004, inside)), color);
	// A window, bent by the glass, and the lamp behind.
	const float bend = std::abs(-at.x - 0.5f - 0.05f * std::cos(at.y * 2.2f)), up = at.y - 0.26f;
	// The bar is left out of the reflection, which splits the window into two panes at y = 0.26.
	const bool bar = std::abs(up) < 0.018f;
	if (!bar) color = over(Color(1, 0.98, 0.92, 0.42 * smoothstep(0.075, 0.06, bend) * smoothstep(0.4, 0.36, std::abs(up))), color);
	color = over(Color(1, 0.8, 0.5, 0.3 * smoothstep(0.03, 0.0, std::abs(at.x - 0.66f + 0.12f * at.y * at.y)) * smoothstep(0.5, 0.2, std::abs(at.y - 0.1f))), color);
	return over(Color(1, 1, 1, 0.3 * smoothstep(0.14, 0.05, glm::length((at - Vec2(0.1f, 0.82f)) * Vec2(0.5f, 1.8f)))), color);
}

Picture Yard::jar() {
	Diorama scene;
	put_foot(scene);
	// With a tall of 2 the scene's units are the half pictures that glass() uses. Change one alone
	// and the foot no longer fits the glass.
	const Picture foot = portrait(scene, {.width = JAR, .height = JAR, .view = {.at = {0, 1.6, 9}, .toward = {0, 0, 0}, .field = 0, .tall = 2}, .samples = 160});
	Picture picture = Flat::drawn(JAR, JAR, [](const Vec2& at) {
		const Vec2 place = at / (JAR * 0.5f);
		const float knob = glm::length((place - Vec2(0, 0.955f)) * Vec2(1, 1.3f));
		// The knob is asked first, because it overlaps the top of the glass and must win there.
		return knob < 0.05f ? Color(0.85, 0.94, 1, 0.55 + 0.4 * smoothstep(0.03, 0.0, glm::length(place - Vec2(-0.012f, 0.965f)))) : glass(place);
	});
	for (int y = 0; y < JAR; ++y)
		for (int x = 0; x < JAR; ++x) picture.set(x, y, over(picture.color(x, y), foot.color(x, y)));
	return picture;
}

// ---- The shelf for minerals. Their names are written on its front.

static void wood(Stuff& stuff, const Vec3& at) {
	const float lines = Noise::clouds(Vec3(at.x * 0.5f, at.y * 9, at.z * 9), 4);
	stuff.color = stuff.color * (0.85 + 0.7 * lines);
	// Only the upward part of the normal is disturbed, so the light catches ridges that run along
	// the board.
	stuff.normal += Vec3(0, Noise::soft(Vec3(at.x * 2, at.y * 40, at.z * 40)) * 0.06f, 0);
}

Picture Yard::shelf() {
	constexpr int WIDTH = 1260, HEIGHT = 80;
	// 1260 / 80 * 1 = 15.75: at a tall of 1 the board fills the picture from side to side.
	constexpr float LONG = 15.75f;
	Diorama scene;
	const Stuff walnut = Stuff::paint({0.3, 0.15, 0.08}, 0.3), brass = Stuff::metal_of({1, 0.74, 0.32}, 0.22);
	scene.put(Form::box({LONG / 2, 0.36f, 1.2f}, 0.05f), walnut, Transform::at({0, -0.04, -1.2}), wood);
	for (double y : {0.27, -0.35}) scene.put(Form::box({LONG / 2, 0.022f, 0.03f}, 0.015f), brass, Transform::at({0, y, 0.01}));
	scene.lamp_panel({0, 8, 6}, {0, 0, 0}, 30, 3, {1, 0.88, 0.72}, 7);
	scene.sky = [](const Vec3& way) { return Vec3(0.5f, 0.42f, 0.36f) * (way.y + 1.1f); };
	return scene.shoot({.at = {0, 2.2, 10}, .field = 0, .tall = 1}, WIDTH, HEIGHT, 96).developed({.exposure = 1.1}, WIDTH, HEIGHT);
}

// ---- The wall behind them: paper with a pattern of ferns and picks, over panels

static double fern(const Vec2& at) {
	// Each leaf stands in a field of its own, every other row half a field on.
	Vec2 cell(at.x / 1.5f, at.y / 2.1f);
	const float row = std::floor(cell.y);
	// The row has to be known before the shift, and the shift made before the column is cut off
	// below.
	cell.x += std::fmod(std::abs(row), 2.0f) * 0.5f;
	const Vec2 in((cell.x - std::floor(cell.x) - 0.5f) * 1.5f, (cell.y - row - 0.5f) * 2.1f);
	// Up runs from -0.2 to 1.9 within a field and the leaf takes 0 to 1.7, which leaves bare paper
	// between one leaf and the next.
	const float up = in.y + 0.85f, stem = std::abs(in.x) - 0.022f;
	if (up < 0 || up > 1.7f) return 0;
	const float reach = 0.5f * std::sin(float(PI) * std::min(1.0f, up / 1.75f)), leaf = std::abs(std::sin((up - std::abs(in.x) * 0.9f) * 13));
	// Fronds thin out toward their tips: half way out the wave must pass 0.65, at the very end
	// 0.85. The floor of 0.01 avoids a division by zero where the reach vanishes.
	const bool fronds = std::abs(in.x) < reach && leaf > 0.45f + 0.4f * std::abs(in.x) / std::max(reach, 0.01f);
	return stem < 0 || fronds ? 1 : 0;
}

Picture Yard::wall() {
	constexpr int WIDTH = 810, HEIGHT = 1350;
	// 810 / 1350 * 20 makes 12 across, so paper and rails, 16 wide, run past both sides.
	constexpr double TALL = 20;
	Diorama scene;
	scene.put(Form::box({8, 12, 0.2f}), Stuff::paint({0.1, 0.2, 0.2}, 0.55), Transform::at({0, 0, -0.2}), [](Stuff& stuff, const Vec3& at) {
		const double leaf = fern(Vec2(at.x, at.y));
		stuff.color = lerp(stuff.color, Color(0.5, 0.4, 0.2), 0.62 * leaf) * (0.9 + 0.25 * Noise::clouds(at * 0.7f, 3));
		stuff.metal = float(0.5 * leaf);
		stuff.rough = float(lerp(0.7, 0.35, leaf));
	});
	const Stuff walnut = Stuff::paint({0.24, 0.11, 0.06}, 0.28);
	for (double y : {-6.4, -9.9}) scene.put(Form::box({8, 0.22f, 0.3f}, 0.08f), walnut, Transform::at({0, y, 0.1}), wood);
	scene.put(Form::box({8, 2, 0.1f}), walnut, Transform::at({0, -8.4, 0}), wood);
	for (double x : {-4.5, -1.5, 1.5, 4.5}) scene.put(Form::box({1.2f, 1.3f, 0.14f}, 0.12f), walnut, Transform::at({x, -8.15, 0.1}), wood);
	// Brass lamps wash it with light from above.
	for (double x : {-3.6, 0.0, 3.6}) {
		scene.put(Form::can(0.16f, 0.85f, 0.08f), Stuff::metal_of({1, 0.74, 0.32}, 0.2), {turned(Vec3(0, 0, PI / 2)), {x, 8.3, 1.1}});
		scene.put(Form::tube({{x, 8.9, 0}, {x, 9, 0.7}, {x, 8.4, 1.1}}, 0.05f), Stuff::metal_of({1, 0.74, 0.32}, 0.2));
		scene.lamp_tube({x - 0.7, 8.05, 1.1}, {x + 0.7, 8.05, 1.1}, 0.07, {1, 0.72, 0.4}, 60, Diorama::SEEN);
	}
	scene.lamp_panel({-9, 10, 12}, {0, 0, 0}, 8, 8, {1, 0.85, 0.7}, 22);
	scene.sky = [](const Vec3&) { return Vec3(0.5f, 0.5f, 0.6f); };
	Film film = scene.shoot({.at = {0, 0, 30}, .field = 0, .tall = TALL}, WIDTH, HEIGHT, 48);
	film.bloom(0.35, 0.02);
	return film.developed({.exposure = 1.15}, WIDTH, HEIGHT);
}
