#include "surprises.h"

// Paper cola cup on its side: the mouth to the right and toward the eye, so that one sees where it all went.
Picture Pieces::cup() {
	Diorama scene;
	const Transform lying{turned(Vec3(0, -0.5, 0)) * turned(Vec3(0, 0, -PI / 2 - 0.12)), {-0.45, 0.22, 0}};
	// Along y, from the bottom at -1 to the mouth at 1.
	auto wall = Form::make({-0.95, -1.1, -0.95}, {0.95, 1.1, 0.95}, [](const Vec3& p) {
		const float wide = 0.72f + 0.1f * p.y, away = std::sqrt(p.x * p.x + p.z * p.z);
		const float shell = std::max(std::abs(away - wide) - 0.025f, std::abs(p.y) - 1.0f);
		const float floor = std::max(away - wide, std::abs(p.y + 0.9f) - 0.03f);
		const float rim = Distance::ring(p - Vec3(0, 1, 0), 0.83f, 0.055f);
		return Distance::join(Distance::join(shell, floor), rim) * 0.95f;
	});
	scene.put(wall, Stuff::paint({0.05, 0.62, 0.72}, 0.32), lying, [](Stuff& stuff, const Vec3& p) {
		const float away = std::sqrt(p.x * p.x + p.z * p.z);
		const float zigzag = std::abs(float(floor_mod(std::atan2(p.z, p.x) / TAU * 7, 1.0)) - 0.5f) * 0.6f;
		if (std::abs(p.y + 0.05f - zigzag) < 0.13f) stuff.color = {1, 0.8, 0.12};
		if (std::abs(p.y + 0.42f - zigzag) < 0.06f) stuff.color = {1, 0.3, 0.5};
		if (away < 0.7f + 0.1f * p.y || p.y > 0.95f) stuff.color = {0.98, 0.96, 0.92};
	});
	const Stuff cola = Stuff::paint({0.16, 0.045, 0.015}, 0.05);
	// What is still in it, and a tongue of it on the way out.
	scene.put(Form::make({-0.8, -1, -0.8}, {0.8, 1, 0.8}, [](const Vec3& p) {
		return std::max(Distance::can(p, 0.7f + 0.08f * p.y, 0.9f, 0.05f), 0.1f - p.x);
	}, 0.8f), cola, lying);
	scene.put(Form::make({-0.3, -0.9, -0.6}, {1.7, 0.2, 1.3}, [](const Vec3& p) {
		const float pour = Distance::rod(p, {0.3f, -0.28f, 0.2f}, {0.85f, -0.6f, 0.5f}, 0.28f, 0.36f);
		return Distance::join(pour, Distance::egg(p - Vec3(0.95f, -0.72f, 0.6f), {0.62f, 0.1f, 0.5f}), 0.3f);
	}, 0.8f), cola);
	for (const auto& [at, turn] : {std::pair(Vec3(0.95, -0.5, 0.75), 0.4), {Vec3(1.25, -0.55, 0.35), 1.1}, {Vec3(0.62, -0.35, 0.5), 0.9}}) {
		Stuff ice = Stuff::paint({0.82, 0.93, 1}, 0.06);
		ice.glow = 0.25f;
		scene.put(Form::box(Vec3(0.16), 0.05), ice, {turned(Vec3(turn, turn * 2, 0.3)), at});
	}
	scene.put(Form::tube({{-0.1, 0.0, 0.1}, {1.0, 0.2, 0.42}, {1.35, 0.52, 0.5}}, 0.075f), Stuff::paint(WHITE, 0.3), {}, [](Stuff& stuff, const Vec3& p) {
		if (floor_mod(p.x * 4.0 + p.y * 2, 1.0) < 0.45) stuff.color = {0.9, 0.08, 0.12};
	});
	return photo(scene, {.width = 480, .height = 330, .tall = 2.65});
}
