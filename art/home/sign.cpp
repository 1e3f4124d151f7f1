#include "home.h"

#include "art/paint/flat.h"

// The marquee: the lit board that carries the name, and its bulbs.
namespace {

const Color RED(0.78, 0.05, 0.09), DEEP(0.4, 0.01, 0.07), BRASS(1, 0.74, 0.32), WARM(1, 0.78, 0.42);

// How far along the rays that run out from below the middle; -1 to 1 across each pair.
float rays(const Vec2& p) {
	const int RAYS = 26;
	return std::sin(std::atan2(p.x, p.y + 1.9f) * RAYS);
}

}  // namespace

Picture Home::marquee_sign() {
	const int WIDTH = 1230, HEIGHT = 260;
	Diorama scene;
	// One unit is the board's height.
	float half = float(WIDTH) / HEIGHT * 0.5f;
	scene.put(Form::box({half + 0.1, 0.6, 0.05}), Stuff::paint(RED, 0.2), Transform::at({0, 0, -0.05}), [](Stuff& stuff, const Vec3& at) {
		Vec2 p(at);
		float ray = rays(p);
		// Each ray is a ridge of its own, lit from inside and brighter where they meet.
		double lit = 0.12 + 0.62 * std::exp(-glm::dot(p * Vec2(0.55f, 1.2f), p * Vec2(0.55f, 1.2f)));
		stuff.color = lerp(DEEP, RED, smoothstep(-0.12, 0.12, ray));
		stuff.glow = float(lit * (ray > 0 ? 1 : 0.45));
		stuff.normal += Vec3(std::cos(std::asin(std::clamp(ray, -1.0f, 1.0f))) * (ray > 0 ? 0.25f : -0.25f) * (p.x > 0 ? 1.0f : -1.0f), 0, 0);
		if (std::abs(ray) < 0.09f) stuff = Stuff::metal_of(BRASS, 0.3), stuff.normal = {0, 0, 1};
	});
	// A star in a ring of neon on either side.
	for (float side : {-1.0f, 1.0f}) {
		Vec3 at(side * (half - 0.3f), 0, 0.03);
		auto star = Form::make({-0.2, -0.2, -0.05}, {0.2, 0.2, 0.09}, [](const Vec3& p) {
			float edge = Flat::star(Vec2(p), 0.16f);
			return std::max(edge * 0.9f, (p.z - 0.07f - edge * 0.45f) * 0.8f);
		}, 0.9f);
		scene.put(star, Stuff::metal_of(BRASS, 0.2), Transform::at(at));
		auto ring = Form::make({-0.24, -0.02, -0.24}, {0.24, 0.02, 0.24}, [](const Vec3& p) { return Distance::ring(p, 0.22f, 0.012f); });
		scene.put(ring, Stuff::neon(WARM, 6), {turned(Vec3(PI / 2, 0, 0)), at + Vec3(0, 0, 0.02)});
		scene.lamp_ball(at + Vec3(0, 0, 0.25), 0.06, WARM, 9, Diorama::SOFT);
	}
	scene.lamp_panel({0, 2.2, 1.6}, {0, 0, 0}, 6, 0.7, {1, 0.9, 0.8}, 5);
	scene.sky = [](const Vec3& way) { return Vec3(0.5f, 0.32f, 0.3f) * (0.4f + 0.6f * std::max(way.y, 0.0f)); };

	Viewpoint view;
	view.tall = 1;
	Film film = scene.shoot(view, Quality::side(WIDTH), Quality::side(HEIGHT), 64);
	film.bloom(0.22, 0.4);
	return film.developed({}, WIDTH, HEIGHT);
}

// The glass ball of a bulb in its brass ring, and around a lit one the light it throws.
Picture Home::bulb(bool lit) {
	const int SIDE = lit ? 100 : 36;
	const float GLASS = 10.5f, RING = 13.5f;
	return Flat::drawn(SIDE, SIDE, [=](const Vec2& p) {
		float far = glm::length(p), reach = SIDE * 0.5f;
		Color halo = CLEAR;
		if (lit) {
			double fade = smoothstep(reach, reach * 0.4, far), near = RING / std::max(far, RING);
			halo = Color(1, 0.7, 0.3, 0.6 * near * near * fade);
		}
		if (far > RING) return halo;
		if (far > GLASS) {
			double turn = 0.5 + 0.5 * glm::dot(p / far, normalized(Vec2(-0.4f, 1)));
			Color ring = lerp(Color(0.3, 0.13, 0.05), Color(1, 0.8, 0.45), turn * turn);
			return Flat::over(lit ? lerp(ring, Color(1, 0.85, 0.5), 0.4) : ring, halo);
		}
		double deep = std::sqrt(1 - far * far / (GLASS * GLASS));
		Color glass = lit ? lerp(Color(1, 0.72, 0.28), Color(1, 0.99, 0.9), smoothstep(0.15, 0.75, deep)) : lerp(Color(0.2, 0.07, 0.05), Color(0.62, 0.34, 0.16), deep * deep);
		double gleam = smoothstep(3.6, 1.4, glm::length(p - Vec2(-3.4f, 4.2f)));
		return Flat::over(WHITE.with_alpha(gleam * (lit ? 0.9 : 0.75)), glass);
	});
}

// A flash of light on something shiny: two long rays, two short ones and a soft core.
Picture Home::glint() {
	const int SIDE = 160;
	return Flat::drawn(SIDE, SIDE, [=](const Vec2& pixel) {
		Vec2 p = pixel / (SIDE * 0.5f);
		auto ray = [](float along, float across, float length) {
			float left = std::max(0.0f, 1 - std::abs(along) / length);
			return left * left * std::exp(-std::abs(across) / (0.012f + 0.03f * left));
		};
		const float TURN = std::sqrt(0.5f);
		Vec2 q = Vec2(p.x + p.y, p.y - p.x) * TURN;
		float light = ray(p.x, p.y, 0.98f) + ray(p.y, p.x, 0.98f) + 0.6f * (ray(q.x, q.y, 0.45f) + ray(q.y, q.x, 0.45f));
		float far = glm::length(p);
		light += 0.9f * std::exp(-far * far * 60) + 0.28f * std::exp(-far * 7) * std::max(0.0f, 1 - far);
		return Color(1, 0.97, 0.88, clamped(light, 0, 1));
	});
}
