/*
 * Builds a saucer, a cup, the coffee and two curls of steam as separate solids, then renders them
 * from well above so that one sees into the cup. Saucer and cup share one china material, and
 * their paint functions add the red lines by radius and height.
 */
#include "surprises.h"

Picture Pieces::espresso() {
	Diorama scene;
	const Stuff china{.color = {0.98, 0.97, 0.94}, .rough = 0.07f, .shine = 1};
	scene.put(Form::make({-1.3, -0.2, -1.3}, {1.3, 0.3, 1.3}, [](const Vec3& p) {
		// The plate is flat up to radius 0.5 and then rises by almost 0.16 towards its rim at
		// 1.15.
		const float away = std::sqrt(p.x * p.x + p.z * p.z), up = 0.16f * smoothstep(0.5, 1.2, away);
		return std::max(std::abs(p.y - up) - 0.04f, away - 1.15f) * 0.85f;
	}), china, Transform::at({0, -0.75, 0}), [](Stuff& stuff, const Vec3& p) {
		const float away = std::sqrt(p.x * p.x + p.z * p.z);
		if (away > 1.02f && away < 1.09f) stuff.color = {0.85, 0.1, 0.12};
	});
	scene.put(Form::make({-0.8, -0.7, -0.8}, {1.2, 0.6, 0.8}, [](const Vec3& p) {
		// The wall's radius grows with the root of the height: about 0.27 at y = -0.5, and the
		// full 0.66 from y = 0.29 up. The lower clamp keeps the root from getting a negative
		// number.
		const float away = std::sqrt(p.x * p.x + p.z * p.z), wide = 0.66f * std::sqrt(std::clamp((p.y + 0.66f) * 1.05f, 0.05f, 1.0f));
		const float shell = std::max(std::abs(away - wide) - 0.04f, std::abs(p.y) - 0.5f);
		const float floor = Distance::can(p - Vec3(0, -0.48f, 0), 0.34f, 0.07f, 0.03f);
		const float handle = Distance::ring(Vec3(p.x - 0.74f, p.z, p.y - 0.08f), 0.22f, 0.06f);
		// The shell is an open tube and needs the floor to close it. Limiting the handle to where
		// away exceeds wide keeps its ring from poking into the coffee.
		return Distance::join(Distance::join(shell, floor, 0.05f), std::max(handle, wide - away), 0.04f) * 0.8f;
	}, 0.8f), china, {turned(Vec3(0, -0.35, 0)), {0, -0.12, 0}}, [](Stuff& stuff, const Vec3& p) {
		if (std::abs(p.y - 0.26f) < 0.045f && std::sqrt(p.x * p.x + p.z * p.z) < 0.78f) stuff.color = {0.85, 0.1, 0.12};
	});
	scene.put(Form::can(0.62, 0.03, 0.01), Stuff::paint({0.2, 0.08, 0.03}, 0.1), Transform::at({0, 0.24, 0}), [](Stuff& stuff, const Vec3& p) {
		// Five waves move the edge of the lighter foam between radius 0.34 and 0.5.
		if (std::sqrt(p.x * p.x + p.z * p.z) > 0.42f + 0.08f * std::sin(std::atan2(p.z, p.x) * 5)) stuff.color = {0.72, 0.42, 0.16};
	});
	for (float side : {-1.0f, 1.0f}) {
		std::vector<Vec3> curl;
		for (int i = 0; i <= 12; ++i) curl.push_back({side * 0.24f + 0.13f * std::sin(i * 0.75f + side), 0.55f + i * 0.085f, 0});
		Stuff steam = Stuff::paint({1, 1, 1}, 1);
		steam.glow = 0.45f;
		scene.put(Form::tube(curl, 0.065f), steam);
	}
	return photo(scene, {.width = 280, .height = 320, .tall = 2.95, .above = 34});
}
