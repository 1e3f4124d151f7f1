#include "art/paint/diorama.h"
#include "engine/base/workers.h"

#include <functional>

#include <gtest/gtest.h>

namespace {

// The middle of what the eye sees from above, in linear light.
Vec3 seen(Diorama& scene, int samples = 512) {
	Viewpoint above{{0, 0, 10}, {0, 0, 0}};
	above.tall = 0.2;
	Film film = scene.shoot(above, 8, 8, samples);
	Vec3 sum(0.0f);
	for (const Vec4& pixel : film.pixels) sum += Vec3(pixel) / float(film.pixels.size());
	return sum;
}

Stuff matt(const Color& color) {
	Stuff stuff = Stuff::paint(color, 1);
	stuff.shine = 0;
	return stuff;
}

}  // namespace

// Under an even sky a thing looks like its own colour: nothing makes light, and only rough metal
// loses some.
TEST(Diorama, SkinsGiveBackTheLightThatFallsOnThem) {
	struct Row {
		const char* what;
		Stuff stuff;
		double low, high;
	};
	for (const auto& [what, stuff, low, high] : {
		Row{"white chalk", matt(WHITE), 0.97, 1.02},
		Row{"half grey", matt(Color(0.5, 0.5, 0.5).to_srgb()), 0.48, 0.52},
		Row{"a mirror", Stuff::metal_of(WHITE, 0.05), 0.97, 1.02},
		Row{"brushed metal", Stuff::metal_of(WHITE, 0.6), 0.8, 1.02},
		Row{"clear glass", Stuff::pane(WHITE, 1), -0.01, 0.2},  // there is nothing behind it
	}) {
		Diorama scene;
		scene.sky = [](const Vec3&) { return Vec3(1.0f); };
		scene.put(Form::ball(1), stuff);
		EXPECT_GT(seen(scene).y, low) << what;
		EXPECT_LT(seen(scene).y, high) << what;
	}
}

// Large lamps are found by aiming as well as by chance, soft ones by aiming alone; each counts once.
TEST(Diorama, LampsGiveAsMuchLightAsTheirSizeAndDistanceSay) {
	const double LIGHT = 10;
	auto floor_under = [&](const std::function<void(Diorama&)>& hang) {
		Diorama scene;
		scene.put(Form::box({50, 50, 1}), matt(WHITE), Transform::at({0, 0, -1}));
		hang(scene);
		return seen(scene).y;
	};
	const double RADIUS = 2, FAR = 3, BALL = LIGHT * RADIUS * RADIUS / (FAR * FAR);
	for (auto seen : {Diorama::HIDDEN, Diorama::SOFT})
		EXPECT_NEAR(floor_under([&](Diorama& scene) { scene.lamp_ball({0, 0, FAR}, RADIUS, WHITE, LIGHT, seen); }), BALL,
			BALL * 0.02) << seen;

	auto panel = [&](Diorama::Seen seen) {
		return floor_under([&](Diorama& scene) { scene.lamp_panel({1, 0, 2}, {0, 0, 0}, 4, 3, WHITE, LIGHT, seen); });
	};
	auto tube = [&](Diorama::Seen seen) {
		return floor_under([&](Diorama& scene) { scene.lamp_tube({-2, 0, 1.5}, {2, 0, 1.5}, 0.6, WHITE, LIGHT, seen); });
	};
	EXPECT_NEAR(panel(Diorama::HIDDEN), panel(Diorama::SOFT), panel(Diorama::SOFT) * 0.03);
	EXPECT_NEAR(tube(Diorama::HIDDEN), tube(Diorama::SOFT), tube(Diorama::SOFT) * 0.06);  // its round ends shine only by chance

	EXPECT_LT(floor_under([&](Diorama& scene) {
		scene.put(Form::box({4, 4, 0.1}), matt(WHITE), Transform::at({0, 0, 12}));  // above the eye
		scene.lamp_panel({0, 0, 14}, {0, 0, 0}, 1, 1, WHITE, LIGHT);
	}), 0.002);
}

TEST(Diorama, TheSamePictureComesFromAnyNumberOfThreads) {
	auto paint = [](int threads) {
		Workers::set_threads(threads);
		Diorama scene;
		scene.put(Form::ball(1), Stuff::felt({0.8, 0.3, 0.2}));
		scene.put(Form::box({3, 3, 0.2}), Stuff::paint({0.2, 0.4, 0.8}, 0.2), Transform::at({0, 0, -1.2}));
		scene.lamp_panel({2, 3, 5}, {0, 0, 0}, 1, 1, WHITE, 20);
		Film film = scene.shoot({{0, 2, 8}, {0, 0, 0}}, 40, 30, 8);
		film.bloom(0.2, 0.2);
		film.brushed(60);
		return film.developed({}, 40, 30).pixels;
	};
	Bytes alone = paint(1);
	EXPECT_EQ(alone, paint(7));
	Workers::set_threads(0);
}

// Rough forms overstate their distances; a ray that steps too far must find back.
TEST(Form, RaysMeetTheSkinFromOutsideAndFromInside) {
	auto bumpy = Form::make(Vec3(-1.3f), Vec3(1.3f), [](const Vec3& p) {
		return (Distance::ball(p, 1) + 0.1f * std::sin(p.x * 9) * std::sin(p.y * 9)) * 1.6f;
	}, 0.8f);
	for (const FormRef& form : {Form::ball(1), Form::box({1, 1, 1}, 0.2f), Form::can(1, 1), bumpy})
		for (float x : {-0.7f, -0.2f, 0.0f, 0.33f, 0.8f}) {
			Vec3 origin(x, 0.1f, 5), way(0, 0, -1);
			float in = form->meet(origin, way, 3.7f, 6.3f);
			ASSERT_GT(in, 0) << x;
			EXPECT_NEAR(form->distance(origin + way * in), 0, 2e-3) << x;
			float out = form->meet(origin + way * (in + 0.01f), way, 0, 3);
			EXPECT_GT(out, 0.3f) << x;
		}
	EXPECT_LT(Form::ball(1)->meet({2, 0, 5}, {0, 0, -1}, 4, 6), 0);
}
