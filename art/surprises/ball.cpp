/*
 * Draws two balls in different ways. ball() computes a flat wrapping picture, finding for each
 * pixel the point of the ball that it covers. mirror_ball() photographs a real form whose surface
 * function splits it into tiles, with one normal for each, so that they look flat.
 */
#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "surprises.h"

// Laid around a ball (see shaders/surprises/ball.glsl), so that it has no light of its own.
Picture Pieces::ball() {
	constexpr int WIDE = 512, HIGH = 256;
	return Flat::drawn(WIDE, HIGH, [](const Vec2& at) {
		const double around = at.x / WIDE * TAU, up = at.y / HIGH * PI;
		// The pattern is sampled at this point in space, not on the flat picture, so the left and
		// right edges meet without a seam.
		const Vec3 p(std::sin(around) * std::cos(up), std::sin(up), std::cos(around) * std::cos(up));
		for (const Vec2& hole : {Vec2(-0.3, 0.2), Vec2(0.3, 0.2), Vec2(0, -0.36)})
			if (glm::distance(p, normalized(Vec3(hole, 0.95))) < 0.19f) return Color(0.02, 0.01, 0.03);
		const float swirl = Noise::clouds(p * 1.3 + Noise::clouds(p * 1.7) * 1.6f), vein = std::abs(Noise::soft(p * 1.5 + swirl * 1.4f));
		Color color = lerp(Color(0.3, 0.04, 0.5), Color(0.62, 0.14, 0.85), std::clamp(swirl + 0.4f, 0.0f, 1.0f));
		return lerp(Color(1, 0.62, 0.95), color, smoothstep(0.0, 0.09, vein));
	});
}

// Several hundred small mirrors on a ball, and the hook that it hangs on.
Picture Pieces::mirror_ball() {
	Diorama scene;
	scene.put(Form::ball(1), Stuff::metal_of({0.86, 0.9, 1}, 0.08), {turned(Vec3(0.2, 0.1, 0)), {0, 0, 0}}, [](Stuff& stuff, const Vec3& p) {
		constexpr int ROWS = 15;
		// Rounding could push p.y past 1, where asin has no answer, and the topmost point would
		// fall into a sixteenth row; both are held back.
		const double up = std::asin(clamped(p.y, -1, 1)) / PI + 0.5, row = std::min(ROWS - 1.0, std::floor(up * ROWS)), height = (row + 0.5) / ROWS * PI - PI / 2;
		// Rows near the poles get fewer mirrors, so that these stay about as wide: 30 at the
		// equator, but 4 in the top row, where 3 would come out.
		const double columns = std::max(4.0, std::round(2 * ROWS * std::cos(height))), across = (std::atan2(p.z, p.x) / TAU + 0.5) * columns;
		const double column = std::floor(across), turn = ((column + 0.5) / columns - 0.5) * TAU;
		const float dice = Noise::dot(int(row), int(column)), other = Noise::dot(int(row), int(column), 7);
		if (std::abs(floor_mod(up * ROWS, 1.0) - 0.5) > 0.45 || std::abs(across - column - 0.5) > 0.45) {
			stuff = Stuff::paint({0.12, 0.13, 0.2}, 0.6);
			return;
		}
		stuff.normal = normalized(Vec3(std::cos(turn) * std::cos(height), std::sin(height), std::sin(turn) * std::cos(height)) + Vec3(dice - 0.5f, other - 0.5f, 0) * 0.35f);
		const Color party[] = {{1, 0.35, 0.75}, {0.35, 0.85, 1}, {1, 0.9, 0.4}, WHITE};
		if (dice > 0.72f) stuff.color = party[int(other * 4) % 4], stuff.glow = 0.9f;
		else stuff.glow = 0.12f + 0.2f * other;
	});
	scene.put(Form::can(0.2f, 0.13f, 0.04f), Stuff::metal_of({0.6, 0.62, 0.7}, 0.2), Transform::at({0, 1.06, 0}));
	return photo(scene, {.width = 300, .height = 320, .tall = 2.5, .above = 0});
}
