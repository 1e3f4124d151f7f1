/*
 * Paints a carpet tile 8 units wide: a clouded dark ground, bright figures strewn over 7 by 7
 * cells, and loops of yarn with wear on top. Each pixel is worked out alone from its place,
 * through figure(), soft() and the rolls of Tiled. Every period divides the 8 units, so the edges
 * meet.
 */
#include "cabinet.h"

namespace {

constexpr int CELLS = 7;      // places for a figure, each way
constexpr float SIDE = 8;     // units

// Turns the point back by the angle, which shows the figure turned forward by it.
Vec2 turned2(const Vec2& p, float angle) {
	float c = std::cos(angle), s = std::sin(angle);
	return {c * p.x + s * p.y, c * p.y - s * p.x};
}

float soft(float distance) { return float(clamped(0.5 - distance * 60, 0, 1)); }

// 0 anywhere inside, so only the 0.02 taken off in figure() gives the bars a body, and round
// corners.
float bar(const Vec2& p, const Vec2& half) {
	Vec2 out = glm::max(glm::abs(p) - half, Vec2(0));
	return glm::length(out);
}

// How far a point is from a figure of about 1 unit; what `kind` says is drawn.
float figure(int kind, const Vec2& p) {
	float from_middle = glm::length(p);
	switch (kind) {
	case 0: return std::abs(from_middle - 0.27f) - 0.055f;                                     // a ring
	case 1: {                                                                                  // a star
		float angle = std::atan2(p.y, p.x) / float(TAU) * 5;
		// 1 at the borders of each fifth and 0 in its middle, so the star's radius swings between
		// 0.42 and 0.15.
		float point = std::abs(angle - std::floor(angle) - 0.5f) * 2;
		return from_middle - (0.15f + 0.27f * point * point);
	}
	case 2: return std::abs(p.y - 0.11f * std::sin(p.x * 13)) * 0.6f + std::max(std::abs(p.x) - 0.5f, 0.0f) - 0.038f;  // a squiggle
	case 3: {                                                                                  // a triangle's outline
		float out = std::max({p.y * -1, 0.866f * p.x + 0.5f * p.y, -0.866f * p.x + 0.5f * p.y}) - 0.19f;
		return std::abs(out) - 0.035f;
	}
	case 4: return std::min({bar(p - Vec2(0, 0.16f), {0.3f, 0.028f}), bar(p, {0.38f, 0.028f}), bar(p + Vec2(0, 0.16f), {0.24f, 0.028f})}) - 0.02f;
	default: return from_middle - 0.2f;                                                        // a ball
	}
}

}  // namespace

Picture Cabinet::carpet() {
	const Vec3 COLORS[] = {{0.05f, 0.72f, 0.8f}, {0.92f, 0.13f, 0.5f}, {0.98f, 0.68f, 0.1f}, {0.42f, 0.24f, 0.9f}, {0.95f, 0.34f, 0.14f}, {0.3f, 0.75f, 0.3f}};
	Tiled ground{8, 8, 2}, tufts{192, 192, 3}, wear{8, 8, 4};
	return painted(1024, 1024, 1024 / SIDE, [=](float x, float y) {
		Vec3 color = lerp(Vec3(0.05f, 0.035f, 0.13f), Vec3(0.10f, 0.05f, 0.22f), ground.clouds(x, y, 3));
		const float cell = SIDE / CELLS;
		int at_x = int(x / cell), at_y = int(y / cell);
		// Figures cross the borders of their cells, so the neighbours are drawn too. Column -1
		// rolls the same as column 6, which closes the seam.
		for (int row = at_y - 1; row <= at_y + 1; ++row)
			for (int column = at_x - 1; column <= at_x + 1; ++column) {
				// Each trait has a seed of its own. A roll stays below 1, so times 6 it gives 0 to
				// 5 and never leaves COLORS.
				auto dice = [&](int which) { return Tiled{CELLS, CELLS, 31 + uint32_t(which)}.dice(column, row); };
				Vec2 middle((column + 0.3f + 0.4f * dice(1)) * cell, (row + 0.3f + 0.4f * dice(2)) * cell);
				Vec2 away = turned2(Vec2(x, y) - middle, dice(3) * float(TAU)) / (0.85f + 0.45f * dice(4));
				float inside = soft(figure(int(dice(5) * 6), away));
				// Threads of the ground show through.
				color = lerp(color, COLORS[int(dice(6) * 6)] * (0.72f + 0.28f * tufts.noise(x * 24, y * 24)), inside * 0.92f);
			}
		// Loops of yarn, darker between them.
		float loop = std::abs(std::sin(x * float(PI) * 16)) * std::abs(std::sin(y * float(PI) * 16));
		return color * (0.62f + 0.38f * std::sqrt(loop)) * (0.8f + 0.35f * wear.clouds(x, y, 4));
	});
}
