#include "home.h"

#include "art/paint/felt.h"
#include "art/paint/noise.h"
#include "engine/base/random.h"

// The cake, and those who want it.
namespace {

const Color CREAM(1, 0.95, 0.86), SPONGE(0.95, 0.7, 0.36), BERRY(0.9, 0.06, 0.14), JAM(0.8, 0.1, 0.2);

void gingham(Stuff& stuff, const Vec3& at) {
	const float CHECK = 0.42f;
	bool across = int(std::floor(at.x / CHECK + 100)) & 1, along = int(std::floor(at.z / CHECK + 100)) & 1;
	const Color PAPER(0.99, 0.96, 0.9), RED(0.86, 0.1, 0.18);
	stuff.color = across && along ? RED : across || along ? lerp(PAPER, RED, 0.45) : PAPER;
	float thread = std::sin(at.x * 150) * 0.5f + std::sin(at.z * 150) * 0.5f;
	stuff.color = stuff.color * (1 + thread * 0.05);
}

void cake(Diorama& scene, const Vec3& at) {
	auto place = [&](double y) { return Transform::at(at + Vec3(0, y, 0)); };
	scene.put(Form::can(1.55, 0.05, 0.04), Stuff::paint({0.98, 0.98, 1}, 0.08), place(0.05));
	auto crumbly = [](Stuff& stuff, const Vec3& p) { stuff.color = stuff.color * (0.9 + Noise::clouds(p * 12.0f, 3) * 0.5); };
	for (int i = 0; i < 2; ++i)
		scene.put(Form::can(1.16, 0.25, 0.05), Stuff::paint(SPONGE, 0.85), place(0.36 + i * 0.62), crumbly);
	scene.put(Form::can(1.2, 0.07, 0.06), Stuff::paint(JAM, 0.12), place(0.66));
	// Icing that runs down over the rim.
	auto icing = Form::make({-1.3, -0.6, -1.3}, {1.3, 0.2, 1.3}, [](const Vec3& p) {
		float angle = std::atan2(p.z, p.x), run = 0.2f + 0.13f * std::sin(angle * 9) + 0.09f * std::sin(angle * 4 + 1);
		float lid = Distance::can(p, 1.25f, 0.12f, 0.11f);
		float skirt = Distance::can(p + Vec3(0, run, 0), 1.22f, std::max(run, 0.06f), 0.05f);
		return Distance::join(lid, skirt, 0.06f);
	}, 0.7f);
	scene.put(icing, Stuff::paint({1, 0.62, 0.74}, 0.25), place(1.34));
	for (int i = 0; i < 7; ++i) {
		double angle = PI * (0.78 + 1.44 * i / 6);  // a gap in front, where somebody has been already
		Vec3 spot(0.88 * std::cos(angle), 1.52, 0.88 * std::sin(angle));
		auto swirl = Form::make({-0.24, -0.1, -0.24}, {0.24, 0.3, 0.24}, [](const Vec3& p) {
			float wide = 0.21f * (1 - p.y * 2.6f), turn = std::sin(std::atan2(p.z, p.x) * 5 + p.y * 22) * 0.02f;
			return (std::sqrt(p.x * p.x + p.z * p.z) - std::max(wide, 0.0f) - turn) * 0.7f + std::max(p.y - 0.3f, 0.0f);
		}, 0.7f);
		scene.put(swirl, Stuff::paint(CREAM, 0.35), Transform::at(at + spot));
		Stuff cherry = Stuff::paint(BERRY, 0.05);
		cherry.shine = 1;
		scene.put(Form::ball(0.15), cherry, Transform::at(at + spot + Vec3(0, 0.26, 0)));
		scene.put(Form::tube({{0, 0.12, 0}, {0.03, 0.28, 0}, {0.1, 0.4, 0.02}}, 0.014),
			Stuff::paint({0.3, 0.45, 0.12}, 0.5), Transform::at(at + spot + Vec3(0, 0.26, 0)));
	}
}

Felt ant(const Color& color) {
	Felt bug;
	bug.egg({0, 0, 0}, {0.6, 0.55, 0.58}, color);
	bug.egg({0, -0.12, -0.75}, {0.36, 0.32, 0.4}, color, {0, 0, 0}, 0.1);
	bug.egg({0, 0.02, -1.6}, {0.62, 0.56, 0.78}, color.darkened(0.2), {-0.2, 0, 0}, 0.1);
	for (double side : {-1.0, 1.0}) {
		for (int i = 0; i < 3; ++i) {
			Vec3 knee(0.85 * side, 0.12, -0.45 - 0.38 * i), foot(1.15 * side, -0.72, -0.3 - 0.55 * i);
			bug.limb({0.2 * side, -0.15, -0.55 - 0.2 * i}, knee, 0.075, 0.065, color.darkened(0.3))
				.limb(knee, foot, 0.065, 0.05, color.darkened(0.3));
		}
		bug.limb({0.2 * side, 0.45, 0.2}, {0.42 * side, 0.95, 0.45}, 0.05, 0.04, color.darkened(0.3))
			.egg({0.44 * side, 1.0, 0.5}, Vec3(0.09), color.darkened(0.3));
	}
	return bug.eyes({0.42, 0.16, 0.8}, 0.23, {0.97, 0.95, 0.9});
}

Felt ladybird() {
	Felt bug;
	const Color RED(0.92, 0.12, 0.08), BLACK_FUR(0.08, 0.06, 0.07);
	bug.egg({0, 0, -0.3}, {0.95, 0.8, 1.05}, RED);
	bug.patch({0, 0.8, -0.4}, {0.05, 0.8, 2}, BLACK_FUR);
	for (double side : {-1.0, 1.0})
		for (const Vec3& spot : {Vec3(0.5, 0.6, 0.1), Vec3(0.72, 0.4, -0.6), Vec3(0.36, 0.75, -0.75)})
			bug.patch(spot * Vec3(side, 1, 1), {0.2, 0.3, 0.2}, BLACK_FUR);
	bug.egg({0, -0.05, 0.7}, {0.56, 0.5, 0.42}, BLACK_FUR);
	for (double side : {-1.0, 1.0}) {
		bug.limb({0.2 * side, 0.35, 0.85}, {0.42 * side, 0.8, 1.05}, 0.05, 0.04, BLACK_FUR)
			.egg({0.44 * side, 0.85, 1.08}, Vec3(0.08), BLACK_FUR);
		for (int i = 0; i < 3; ++i)
			bug.limb({0.6 * side, -0.4, 0.4 - 0.5 * i}, {1.1 * side, -0.8, 0.5 - 0.55 * i}, 0.08, 0.06, BLACK_FUR);
	}
	return bug.eyes({0.26, 0.06, 1.0}, 0.19, {0.97, 0.95, 0.9});
}

}  // namespace

Picture Home::screen_picnic() {
	Diorama scene;
	cake(scene, {0.15, 0.05, -0.4});

	auto bug = [&](const Felt& felt, const Vec3& at, double turn, double size) {
		felt.put(scene, {turned(Vec3(0, turn, 0)) * float(size), at});
	};
	bug(ant({0.72, 0.24, 0.12}), {0.1, 1.87, 0.0}, 0.25, 0.4);
	bug(ladybird(), {1.55, 0.5, 0.9}, -0.35, 0.46);
	bug(ant({0.6, 0.2, 0.12}), {-1.35, 0.46, 1.2}, 0.5, 0.46);
	bug(ant({0.42, 0.16, 0.14}), {0.4, 0.42, 2.6}, -0.2, 0.46);

	// A pepper mill and a mustard bottle stand guard.
	auto turned_wood = Form::make({-0.5, 0, -0.5}, {0.5, 2.1, 0.5}, [](const Vec3& p) {
		float y = p.y, wide = 0.36f + 0.09f * std::cos(y * 4.4f) - y * 0.05f;
		float body = std::max((std::sqrt(p.x * p.x + p.z * p.z) - wide) * 0.8f, std::abs(y - 0.85f) - 0.85f);
		return Distance::join(body, Distance::ball(p - Vec3(0, 1.82f, 0), 0.22f), 0.05f);
	}, 0.85f);
	scene.put(turned_wood, Stuff::paint({0.55, 0.26, 0.12}, 0.18), Transform::at({-2.15, 0, -0.9}));
	scene.put(Form::can(0.5, 0.72, 0.16), Stuff::paint({1, 0.74, 0.06}, 0.2), Transform::at({2.35, 0.72, -0.7}));
	auto nozzle = Form::make({-0.3, 0, -0.3}, {0.3, 0.75, 0.3}, [](const Vec3& p) {
		return Distance::rod(p, Vec3(0, 0.1f, 0), Vec3(0, 0.68f, 0), 0.24f, 0.05f);
	});
	scene.put(nozzle, Stuff::paint({0.85, 0.1, 0.1}, 0.2), Transform::at({2.35, 1.4, -0.7}));

	auto cloth = Form::make({-4, -0.2, -2.6}, {4, 0.15, 3.6}, [](const Vec3& p) {
		float fold = 0.035f * std::sin(p.x * 1.7f + p.z * 0.6f) + 0.03f * std::sin(p.z * 2.3f - p.x);
		return Distance::box(p - Vec3(0, fold - 0.05f, 0.5f), Vec3(3.9f, 0.04f, 3), 0.03f);
	}, 0.9f);
	scene.put(cloth, Stuff::paint(WHITE, 0.85), {}, gingham);
	auto lawn = Form::cast({-14, -0.7, -16}, {14, 0.3, 6}, [](const Vec3& p) {
		float ground = p.y + 0.28f;
		if (ground > 0.5f) return ground - 0.3f;
		return ground - 0.16f * (Noise::soft(p * Vec3(7, 0, 7)) + 0.4f * Noise::soft(p * Vec3(17, 0, 17)));
	}, 0.05f, 0.6f);
	scene.put(lawn, Stuff::felt({0.3, 0.62, 0.16}), {}, [](Stuff& stuff, const Vec3& at) {
		stuff.color = lerp(Color(0.16, 0.42, 0.1), Color(0.55, 0.8, 0.22),
			clamped(0.5 + at.y * 2 + 0.6 + Noise::soft(at * 1.1f) * 0.4, 0, 1));
	});
	Random random(9);
	for (int i = 0; i < 26; ++i) {
		double x = random.real(-7, 7), z = random.real(-9, -3.4);
		Color petal = i % 3 ? Color(1, 0.97, 0.92) : Color(1, 0.78, 0.2);
		scene.put(Form::can(0.17, 0.03, 0.03), Stuff::felt(petal), {turned(Vec3(0.9, random.real(-0.5, 0.5), 0)), {x, 0.12, z}});
		scene.put(Form::ball(0.07), Stuff::felt({1, 0.66, 0.1}), Transform::at({x, 0.16, z + 0.05}));
	}

	scene.lamp_panel({-7, 9, 4}, {0, 0.5, 0}, 3, 3, {1, 0.9, 0.66}, 42);
	scene.lamp_panel({8, 5, -5}, {0, 0.5, 0}, 4, 4, {1, 0.8, 0.5}, 8);
	scene.sky = [](const Vec3& way) {
		return glm::mix(Vec3(0.5f, 0.6f, 0.4f), Vec3(0.45f, 0.66f, 0.95f), glm::clamp(way.y + 0.4f, 0.0f, 1.0f)) * 0.75f;
	};
	// Trees far behind, out of focus.
	scene.put(Form::box({20, 8, 0.2}), Stuff::felt({0.3, 0.6, 0.25}), Transform::at({0, 6, -15}), [](Stuff& stuff, const Vec3& at) {
		float leaf = Noise::clouds(at * 0.7f, 3);
		stuff.color = lerp(Color(0.2, 0.5, 0.22), Color(0.95, 0.95, 0.55), clamped(leaf * 1.3 + 0.25 + at.y * 0.06, 0, 1));
		stuff.glow = 0.35f;
	});

	Viewpoint view{{0, 3.4, 9.6}, {0, 0.35, 0}};
	view.field = 29;
	view.lens = 0.09;
	view.focus = 9.2;
	return screen(scene, view, {.exposure = 0.95, .vignette = 0.25});
}
