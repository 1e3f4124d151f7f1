#include "beasts.h"
#include "home.h"

#include "art/paint/noise.h"
#include "engine/base/random.h"
#include "engine/canvas/font.h"

// Letter biscuits on the pantry shelf, and who is after them.
namespace {

struct Bake {
	Color dough, baked, icing;
};
const Bake PALE{{0.98, 0.82, 0.55}, {0.74, 0.42, 0.16}, {0.36, 0.13, 0.06}};
const Bake DARK{{0.8, 0.5, 0.22}, {0.42, 0.2, 0.07}, {1, 0.96, 0.9}};
const Bake GOLDEN{{1, 0.72, 0.2}, {0.8, 0.38, 0.05}, {0.62, 0.05, 0.08}};

constexpr float HALF = 0.5f, THICK = 0.13f;

// A butter biscuit with a wavy rim; `bitten` takes a mouthful out of the upper right corner.
FormRef biscuit_form(bool bitten) {
	return Form::make({-0.58, -0.62, -THICK}, {0.58, 0.62, THICK}, [bitten](const Vec3& p) {
		const float WAVE = 0.02f, WAVES = 42;
		Vec3 half(HALF + WAVE * std::cos(p.y * WAVES), HALF + 0.05f + WAVE * std::cos(p.x * WAVES), THICK);
		float body = Distance::box(p, half, 0.07f);
		if (bitten)
			for (const Vec2& tooth : {Vec2(0.52f, 0.2f), Vec2(0.38f, 0.4f), Vec2(0.16f, 0.52f)})
				body = Distance::cut(body, glm::length(Vec2(p.x, p.y) - tooth) - 0.17f, 0.02f);
		return body;
	}, 0.8f);
}

void biscuit(Diorama& scene, const char* letter, const Bake& bake, const Transform& place, bool bitten = false) {
	scene.put(biscuit_form(bitten), Stuff::paint(bake.dough, 0.6), place, [bake](Stuff& stuff, const Vec3& at) {
		float rim = std::max(std::abs(at.x) / HALF, std::abs(at.y) / (HALF + 0.05f));
		float crumb = Noise::clouds(at * 9.0f, 3);
		stuff.color = lerp(bake.dough, bake.baked, smoothstep(0.62, 1.05, rim + crumb * 0.35)) * (1 + crumb * 0.2);
		// Little holes along the rim, as a baker's fork leaves them.
		for (const Vec2& hole : {Vec2(0.38f, 0.42f), Vec2(0.38f, 0.0f), Vec2(0.0f, 0.47f)})
			if (glm::length(Vec2(std::abs(at.x), std::abs(at.y)) - hole) < 0.028f) stuff.color = bake.baked * 0.45;
		stuff.normal += Vec3(Noise::soft(at * 24.0f), Noise::soft(at * 24.0f + 7.0f), 0) * 0.25f;
	});
	if (!*letter) return;
	Stuff icing = Stuff::paint(bake.icing, 0.18);
	icing.shine = 0.9f;
	scene.put(Form::letters(letter, Font::display(), 0.62f, 0.13f, 0.045f), icing, place * Transform::at({0, 0, THICK + 0.02}));
}

void wood(Stuff& stuff, const Vec3& at) {
	float grain = Noise::clouds(Vec3(at.x * 0.5f, at.y * 4, at.z * 5), 4);
	float line = Noise::soft(Vec3(at.x * 0.3f, at.y * 14, at.z * 16));
	stuff.color = stuff.color * (1 + grain * 0.5 + line * 0.14);
}

}  // namespace

Picture Home::screen_words() {
	Diorama scene;
	auto stand = [](double x, double z, double turn, double lean = -0.06, double roll = 0) {
		return Transform{turned(Vec3(lean, turn, roll)) * 1.3f, {x, 0.72, z}};
	};
	biscuit(scene, "Y", PALE, stand(-2.15, 0.5, 0.2, -0.06, 0.05));
	biscuit(scene, "U", DARK, stand(-0.78, 0.6, 0.1, -0.08, -0.04));
	biscuit(scene, "M", GOLDEN, stand(0.6, 0.7, -0.02, -0.05, 0.06));

	Beasts::corgi().put(scene, {turned(Vec3(0.08, -0.5, 0.1)) * 1.2f, {2.3, 1.1, 0.0}});
	biscuit(scene, "", PALE, {turned(Vec3(-0.9, 0.5, 0.4)) * 0.8f, {1.4, 0.1, 1.5}}, true);
	// The shelf below has its own tenants.
	Beasts::cardinal().put(scene, {turned(Vec3(-0.1, 0.3, 0)) * 0.95f, {-2.2, -2.5, -0.2}});
	Beasts::narwhal().put(scene, {turned(Vec3(-0.1, -0.1, 0)) * 0.95f, {0.2, -2.6, 0.0}});
	Beasts::sea_turtle().put(scene, {turned(Vec3(-0.1, -0.3, 0)) * 0.95f, {2.6, -2.6, -0.2}});
	Random random(5);
	for (int i = 0; i < 26; ++i) {
		float size = float(random.real(0.02, 0.06));
		scene.put(Form::box(Vec3(size, size * 0.7f, size), size * 0.3f), Stuff::paint(PALE.dough, 0.8),
		          {turned(Vec3(random.real(0, 3), random.real(0, 3), 0)), {random.real(0.3, 2.4), size * 0.6, random.real(1.1, 2.0)}});
	}

	scene.put(Form::box({7, 0.2, 2.1}, 0.06), Stuff::paint({0.62, 0.34, 0.17}, 0.3), Transform::at({0, -0.2, 0}), wood);
	for (double y : {3.95, -3.6}) scene.put(Form::box({7, 0.2, 1.6}, 0.06), Stuff::paint({0.5, 0.26, 0.14}, 0.4), Transform::at({0, y, -0.6}), wood);
	scene.put(Form::box({8, 6, 0.2}), Stuff::paint({0.5, 0.3, 0.8}, 0.7), Transform::at({0, 0, -2.6}));
	// What else a pantry holds.
	auto tin = [&](double x, double height, const Color& color) {
		scene.put(Form::can(0.55, height, 0.08), Stuff::paint(color, 0.25), Transform::at({x, height, -1.5}));
		scene.put(Form::can(0.58, 0.1, 0.04), Stuff::metal_of({0.95, 0.75, 0.4}, 0.25), Transform::at({x, height * 2, -1.5}));
	};
	tin(-2.5, 1.1, {0.12, 0.25, 0.62});
	tin(-1.1, 0.95, {0.85, 0.3, 0.5});
	tin(0.3, 1.2, {0.1, 0.5, 0.5});
	for (int i = 0; i < 8; ++i) scene.lamp_ball({-3.4 + i, 3.45 - 0.14 * std::sin((i + 0.5) * 1.4), 0.5}, 0.07, {1, 0.76, 0.4}, 40, Diorama::SEEN);

	scene.lamp_panel({-3, 5, 7}, {0, 0.5, 0}, 3, 3, {1, 0.9, 0.78}, 16);
	scene.lamp_panel({6, 3, -0.5}, {1, 1, 0}, 2, 3, {0.75, 0.4, 1}, 9);
	scene.sky = [](const Vec3& way) { return Vec3(0.24f, 0.17f, 0.32f) * (way.y + 1.3f); };

	Viewpoint view{{0.3, 1.5, 10.2}, {0.3, 0.05, 0}};
	view.field = 36;
	view.shift = {0.0, 0.11};
	view.lens = 0.07;
	view.focus = 9.6;
	return screen(scene, view);
}
