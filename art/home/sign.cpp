#include "art/paint/beasts.h"
#include "home.h"
#include "pieces.h"

#include "art/paint/flat.h"
#include "art/paint/noise.h"

// Lit boards of pressed enamel: the marquee that carries the arcade's name, and the games' own.
namespace {

const Color BRASS(1, 0.74, 0.32), WARM(1, 0.78, 0.42);

// Rays run out from a point below the board, bright ones and deep ones, with brass between them.
// One unit is the board's height.
Finish enamel(const Color& bright, const Color& deep) {
	return [=](Stuff& stuff, const Vec3& at) {
		const Vec2 SOURCE(0, -1.9f);
		const float RAYS = 52;
		Vec2 out = Vec2(at) - SOURCE, beside = normalized(Vec2(out.y, -out.x));
		float place = std::atan2(out.x, out.y) * RAYS / float(TAU), ray = std::round(place), across = (place - ray) * 2;
		bool odd = int(ray) & 1;
		// Lit from inside, most of all behind the name.
		float lit = std::exp(-0.5f * at.x * at.x - 2 * at.y * at.y), turn = across * std::abs(across);
		stuff.color = (odd ? bright : deep) * (1 - 0.35 * turn * turn) * (1 + 0.16 * Noise::clouds(at * 6.0f, 4));
		stuff.glow = (odd ? 0.5f : 0.3f) * (0.2f + lit);
		stuff.normal += Vec3(beside, 0) * (turn * 0.7f);
		stuff.rough += 0.12f * Noise::clouds(at * 11.0f, 3);
		if (std::abs(across) > 0.93f) {
			stuff = Stuff::metal_of(BRASS, 0.28);
			stuff.normal = Vec3(beside * (across > 0 ? -0.5f : 0.5f), 1);
		}
	};
}

// The board itself, with the light of bulbs falling on it from both edges. Half its width comes back.
float hang_board(Diorama& scene, int width, int height, const Color& bright, const Color& deep) {
	float half = float(width) / float(height) * 0.5f;
	scene.put(Form::box({half + 0.1, 0.6, 0.05}), Stuff::paint(bright, 0.22), Transform::at({0, 0, -0.05}), enamel(bright, deep));
	for (float edge : {-0.46f, 0.46f}) scene.lamp_tube({-half, edge, 0.16}, {half, edge, 0.16}, 0.02, WARM, 4, Diorama::HIDDEN);
	scene.lamp_panel({0, 2.2, 1.6}, {0, 0, 0}, 6, 0.7, {1, 0.9, 0.8}, 5);
	scene.sky = [](const Vec3& way) { return Vec3(0.5f, 0.4f, 0.38f) * (0.4f + 0.6f * std::max(way.y, 0.0f)); };
	return half;
}

Picture shoot_board(Diorama& scene, int width, int height) {
	Viewpoint view;
	view.tall = 1;
	Film film = scene.shoot(view, Quality::side(width), Quality::side(height), 64);
	film.bloom(0.22, 0.4);
	return film.developed({}, width, height);
}

}  // namespace

Picture Home::marquee_sign() {
	const int WIDTH = 1230, HEIGHT = 260;
	Diorama scene;
	float half = hang_board(scene, WIDTH, HEIGHT, {0.78, 0.05, 0.09}, {0.5, 0.015, 0.1});
	// A star in a ring of neon on either side.
	auto star = Form::make({-0.2, -0.2, -0.05}, {0.2, 0.2, 0.09}, [](const Vec3& p) {
		float edge = Flat::star(Vec2(p), 0.145f);
		return std::max(edge * 0.9f, (p.z - 0.07f - edge * 0.45f) * 0.8f);
	}, 0.9f);
	auto ring = Form::make({-0.21, -0.02, -0.21}, {0.21, 0.02, 0.21}, [](const Vec3& p) {
		return Distance::ring(p, 0.195f, 0.012f);
	});
	for (float side : {-1.0f, 1.0f}) {
		Vec3 at(side * (half - 0.25f), 0, 0.03);
		scene.put(star, Stuff::metal_of(BRASS, 0.2), Transform::at(at));
		scene.put(ring, Stuff::neon(WARM, 6), {turned(Vec3(PI / 2, 0, 0)), at + Vec3(0, 0, 0.02)});
		scene.lamp_ball(at + Vec3(0, 0, 0.25), 0.06, WARM, 9, Diorama::SOFT);
	}
	return shoot_board(scene, WIDTH, HEIGHT);
}

// A game's board on the house board, with what the game is about at both ends.
Picture Home::marquee(std::string_view game) {
	const int WIDTH = 1230, HEIGHT = 112;
	using namespace Pieces;
	struct Board {
		const char* game;
		Color bright, deep;
		std::function<void(Diorama&, const Transform&, double side)> emblem;  // about 1 high
	};
	auto beast = [](Felt (*make)()) {
		return [make](Diorama& scene, const Transform& place, double side) {
			make().put(scene, place * Transform{turned(Vec3(0.1, -0.4 * side, 0)) * 0.4f, {0, -0.08, 0}});
		};
	};
	const Board BOARDS[] = {
		{"pusher", {0.78, 0.05, 0.09}, {0.5, 0.015, 0.1}, [](Diorama& scene, const Transform& place, double side) {
			coin(scene, GOLD, place * Transform{turned(Vec3(1.2, 0, 0.35 * side)) * 0.86f, {0, 0, 0}});
		}},
		{"jar", {0.02, 0.5, 0.52}, {0.01, 0.27, 0.34}, beast(Beasts::narwhal)},
		{"tall_order", {0.85, 0.1, 0.45}, {0.42, 0.04, 0.45}, [](Diorama& scene, const Transform& place, double side) {
			const Color COLORS[] = {{0.08, 0.72, 1.0}, {1.0, 0.16, 0.56}, {1.0, 0.7, 0.14}};
			for (int i = 0; i < 3; ++i)
				block(scene, COLORS[i], 0.7, place * Transform{turned(Vec3(0.25, -0.5 * side, 0)) * 0.52f,
					{0.08 * i * side, (i - 1) * 0.29, 0}});
		}},
		{"vuzaredadarod", {0.9, 0.36, 0.03}, {0.62, 0.16, 0.03}, beast(Beasts::fox)},
		{"words", {0.4, 0.13, 0.75}, {0.22, 0.06, 0.5}, [](Diorama& scene, const Transform& place, double side) {
			biscuit(scene, side < 0 ? "A" : "Z", side < 0 ? PALE : GOLDEN,
				place * Transform{turned(Vec3(0, 0, -0.12 * side)) * 0.76f, {0, 0, 0}});
		}},
		{"dig", {0.1, 0.48, 0.16}, {0.05, 0.26, 0.12}, [](Diorama& scene, const Transform& place, double side) {
			crystals(scene, place * Vec3(0, -0.42, -0.1), normalized(Vec3(0, 1, 0.5)), 0.6,
				side < 0 ? Color(0.3, 0.7, 1) : Color(1, 0.3, 0.55), 3);
		}},
	};
	const Board& board = *std::find_if(std::begin(BOARDS), std::end(BOARDS), [&](const Board& board) {
		return game == board.game;
	});
	Diorama scene;
	float half = hang_board(scene, WIDTH, HEIGHT, board.bright, board.deep);
	scene.lamp_panel({0, 1.5, 5}, {0, 0, 0}, 9, 2, {1, 0.95, 0.88}, 5, Diorama::SOFT);
	for (double side : {-1.0, 1.0}) board.emblem(scene, Transform::at({side * (half - 0.75), 0, 0.5}), side);
	return shoot_board(scene, WIDTH, HEIGHT);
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
		Color glass = lit ? lerp(Color(1, 0.72, 0.28), Color(1, 0.99, 0.9), smoothstep(0.15, 0.75, deep))
			: lerp(Color(0.2, 0.07, 0.05), Color(0.62, 0.34, 0.16), deep * deep);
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
