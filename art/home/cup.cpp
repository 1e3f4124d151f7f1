/*
 * Models a cup from distance functions and returns its portrait. Bowl, stem, handles and star are
 * separate forms that overlap a little, so they read as one piece.
 */
#include "home.h"

#include "art/paint/flat.h"
#include "art/paint/portrait.h"

// The weekly cup: turned gold on a dark foot.
Picture Home::cup() {
	const Color GOLD(1, 0.8, 0.36);
	Diorama scene;
	Stuff gold = Stuff::metal_of(GOLD, 0.14);

	auto bowl = Form::make({-0.9, -0.9, -0.9}, {0.9, 1.0, 0.9}, [](const Vec3& p) {
		float away = std::sqrt(p.x * p.x + p.z * p.z);
		// Both branches give 0.62 at y = -0.1, so the straight side runs into the round bottom
		// without a step. The bottom closes near y = -0.86; below that the max keeps the root from
		// a negative number.
		float wide = p.y > -0.1f ? 0.62f + 0.16f * (p.y + 0.1f)
			: 0.62f * std::sqrt(std::max(0.0f, 1 - (p.y + 0.1f) * (p.y + 0.1f) / 0.58f));
		float side = (away - wide) * 0.75f;
		// Leaves only a shell inside the outline, open at the top.
		float body = std::max(std::abs(side + 0.04f) - 0.04f, p.y - 0.86f);
		float rim = Distance::ring(p - Vec3(0, 0.86f, 0), 0.76f, 0.055f);
		return Distance::join(body, rim, 0.04f);
	}, 0.85f);
	scene.put(bowl, gold, Transform::at({0, 0.35, 0}));
	auto stem = Form::make({-0.6, -0.5, -0.6}, {0.6, 0.45, 0.6}, [](const Vec3& p) {
		float away = std::sqrt(p.x * p.x + p.z * p.z), wide = 0.1f + 0.4f * std::exp(-(p.y + 0.45f) * 6);
		float neck = std::max((away - wide) * 0.5f, std::abs(p.y) - 0.44f);
		return Distance::join(neck, Distance::egg(p - Vec3(0, 0.12f, 0), Vec3(0.2f, 0.1f, 0.2f)), 0.05f);
	}, 0.8f);
	scene.put(stem, gold, Transform::at({0, -0.7, 0}));
	for (float side : {-1.0f, 1.0f}) {
		std::vector<Vec3> handle;
		for (int i = 0; i <= 14; ++i) {
			// Goes from the top round the outside to the bottom. Both ends lie inside the bowl's
			// outline, so the handle has no loose end.
			double turn = lerp(2.0, -1.9, i / 14.0);
			handle.push_back({side * (0.62 + 0.42 * std::cos(turn)), 0.62 + 0.4 * std::sin(turn), 0});
		}
		scene.put(Form::tube(handle, 0.062f), gold);
	}
	auto star = Form::make({-0.32, -0.32, -0.1}, {0.32, 0.32, 0.1}, [](const Vec3& p) {
		float edge = Flat::star(Vec2(p), 0.3f);
		// Edge is negative inside the star, so the face sinks toward the middle.
		return std::max(edge, p.z - 0.1f - edge * 0.5f) * 0.8f;
	});
	scene.put(star, Stuff::metal_of({1, 0.92, 0.7}, 0.1), {turned(Vec3(-0.08, 0, 0)), {0, 0.6, 0.7}});
	scene.put(Form::can(0.62, 0.17, 0.05), Stuff::paint({0.16, 0.05, 0.07}, 0.14), Transform::at({0, -1.3, 0}));
	scene.put(Form::box({0.3, 0.08, 0.02}, 0.015), gold, Transform::at({0, -1.3, 0.61}));

	return portrait(scene, {232, 240});
}
