#include "home.h"

#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "art/paint/pile.h"

// A heap of coins under the lamps of the machine, and one more that is just falling.
namespace {

constexpr double COIN = 0.5, THICK = 0.13;
const Color GOLD(1.0, 0.78, 0.34), COPPER(0.98, 0.56, 0.36), SILVER(0.85, 0.88, 0.95);

FormRef coin_form() {
	return Form::make(Vec3(-0.5, -0.065, -0.5), Vec3(0.5, 0.065, 0.5), [](const Vec3& p) {
		float body = Distance::can(p, 0.5f, 0.065f, 0.02f);
		float face = Distance::can(Vec3(p.x, std::abs(p.y) - 0.065f, p.z), 0.41f, 0.018f, 0.012f);
		return Distance::cut(body, face, 0.015f);
	});
}

void strike(Stuff& stuff, const Vec3& at) {
	if (std::abs(at.y) < 0.03f) {
		float ridge = std::sin(std::atan2(at.z, at.x) * 60);
		stuff.normal += Vec3(-at.z, 0, at.x) * (ridge * 0.5f);
		return;
	}
	stuff.normal += Vec3(at.x, 0, at.z) * 0.22f;  // slightly domed: it gathers more of the lights around
	const float STEP = 0.01f;
	auto height = [](const Vec2& p) { return float(smoothstep(0.03, -0.03, Flat::star(p, 0.27f))) * 0.035f; };
	Vec2 p(at.x, at.z);
	float here = height(p);
	float side = at.y > 0 ? 1.0f : -1.0f;
	stuff.normal += Vec3(here - height(p + Vec2(STEP, 0)), 0, here - height(p + Vec2(0, STEP))) / STEP * side * std::abs(stuff.normal.y);
	float worn = Noise::clouds(at * 9.0f, 3);
	stuff.rough += worn * 0.12f;
}

}  // namespace

Picture Home::screen_pusher() {
	Diorama scene;
	FormRef coin = coin_form();
	Random random(12);
	auto metal = [&] {
		double dice = random.real();
		return Stuff::metal_of(dice < 0.8 ? GOLD : dice < 0.92 ? COPPER : SILVER, 0.26);
	};

	// The heap slopes down toward the player.
	Pile pile({-5, -4}, {5, 5}, [](const Vec2& p) {
		return 0.5 * std::exp(-(p.x * p.x / 9 + (p.y + 1.2) * (p.y + 1.2) / 4));
	}, 3);
	for (int i = 0; i < 330; ++i)
		scene.put(coin, metal(), pile.drop({random.real(-4.6, 4.6), random.real(-3.0, 4.6)}, COIN, THICK, 0.9), strike);

	scene.put(Form::box({6, 0.2, 6}), Stuff::felt({0.5, 0.04, 0.08}), Transform::at({0, -0.2, 0}));
	// The pusher's plate, with a lit lip.
	scene.put(Form::box({5.6, 0.6, 2}, 0.1), Stuff::paint({0.8, 0.06, 0.12}, 0.2), Transform::at({0, 0.6, -5.2}));
	scene.lamp_tube({-5.6, 1.28, -3.25}, {5.6, 1.28, -3.25}, 0.05, {1, 0.8, 0.4}, 14);
	scene.put(Form::box({9, 6, 0.2}), Stuff::paint({0.42, 0.04, 0.2}, 0.35), Transform::at({0, 4, -8}));
	for (int i = 0; i < 9; ++i) {
		double angle = PI * (i + 0.5) / 9;
		scene.lamp_ball({-4.3 * std::cos(angle), 1.6 + 4.4 * std::sin(angle), -7.5}, 0.16, {1, 0.72, 0.35}, 22, Diorama::SEEN);
	}

	auto fall = [&](const Vec3& at, const Vec3& angles, double size, const Color& color) {
		scene.put(coin, Stuff::metal_of(color, 0.2), {turned(angles) * float(size), at}, strike);
	};
	fall({-0.75, 3.0, 2.2}, {1.02, 0.35, 0.3}, 2.2, GOLD);
	fall({1.75, 4.0, 0.2}, {0.7, 0.2, -0.6}, 1.15, GOLD);
	fall({-2.75, 4.5, -0.6}, {1.9, 0.3, 0.4}, 1.15, SILVER);
	fall({2.7, 2.6, 1.2}, {1.0, 0.2, 0.9}, 1.15, COPPER);

	scene.lamp_panel({-3, 8, 6}, {0, 1, 0}, 6, 3, {1, 0.9, 0.72}, 7);
	scene.lamp_panel({7, 4, 3}, {0, 1.5, 0}, 2, 5, {1, 0.3, 0.5}, 6);
	scene.lamp_panel({-7, 3, 1}, {0, 1.5, 0}, 2, 5, {0.7, 0.35, 1}, 4);
	scene.sky = [](const Vec3& way) {
		float up = glm::clamp(way.y * 0.5f + 0.5f, 0.0f, 1.0f);
		return glm::mix(Vec3(0.16f, 0.03f, 0.03f), Vec3(1.5f, 1.0f, 0.55f), up * up * up);
	};

	Viewpoint view{{0, 6.2, 10.5}, {0, 1.75, 0}};
	view.field = 34;
	view.lens = 0.09;
	view.focus = 9;
	return screen(scene, view);
}
