#include "cabinet.h"

namespace {

// Inks, as the shader mixes them (shaders/print.glsl): each machine prints with its own four. The first is
// where none of the other three lies; all three together are nearly black.
const Vec3 GROUND(0, 0, 0), SHADE(1, 0, 0), PALE(0, 1, 0), BRIGHT(0, 0, 1), BLACK_INK(1, 1, 1), DULL(0.35f, 0.35f, 1);

// One colour a screen prints, seen through its edge.
struct Sheet {
	Vec3 color;
	float pixel;
	void ink(const Vec3& with, float distance, float strength = 1) {
		color = lerp(color, with, strength * clamped(0.5 - distance / pixel, 0, 1));
	}
};

float box(const Vec2& p, const Vec2& low, const Vec2& high) {
	Vec2 out = glm::max(low - p, p - high);
	return std::max(out.x, out.y);
}
float disc(const Vec2& p, const Vec2& middle, float radius) { return glm::length(p - middle) - radius; }

// Where in a fan of rays around a point, -1 to 1 from one ray's middle to the next gap's.
float fan(const Vec2& from, int rays) {
	float at = std::atan2(from.x, from.y) / float(TAU) * float(rays);
	return 1 - 4 * std::abs(at - std::floor(at) - 0.5f);
}

// A coin seen from the side, its rim toward the light.
void coin(Sheet& sheet, const Vec2& p, const Vec2& middle, float radius, float squeeze, float lean) {
	float c = std::cos(lean), s = std::sin(lean);
	Vec2 q = p - middle;
	q = Vec2(c * q.x + s * q.y, (c * q.y - s * q.x) / squeeze);
	auto ring = [&](float r, const Vec2& shift) { return (glm::length(q - shift) - r) * squeeze; };
	sheet.ink(BLACK_INK, ring(radius * 1.14f, {0, 0}));
	sheet.ink(DULL, ring(radius, {0, -0.16f * radius}));
	sheet.ink(BRIGHT, ring(radius, {0, 0.06f * radius}));
	sheet.ink(DULL, std::abs(ring(radius * 0.72f, {0, 0.06f * radius})) - 0.05f * radius);
	sheet.ink(PALE, std::max(ring(radius * 0.94f, {0, 0.06f * radius}), -ring(radius * 0.94f, {0.08f * radius, -0.06f * radius})));
}

// Houses along the foot of the picture, some of their windows lit. They leave the sun free.
void houses(Sheet& sheet, const Vec2& p, float foot, float width, float low, float high, const Vec3& wall, const Vec3& window, uint32_t seed) {
	Tiled dice{1000, 1000, seed};
	int house = int(std::floor(p.x / width));
	float from = house * width, aside = std::min(1.0f, std::abs(from + width / 2 - 3.5f) / 2.3f);
	float tall = foot + low + (0.3f + high * aside) * dice.dice(house, 0);
	float gap = width * 0.04f * dice.dice(house, 1);
	float edge = box(p, {from + gap, -1}, {from + width - gap, tall});
	int roof = int(dice.dice(house, 2) * 4);
	if (roof == 1) edge = std::min(edge, disc(p, {from + width / 2, tall}, width * 0.3f));
	if (roof == 2) edge = std::min(edge, box(p, {from + width * 0.47f, tall - 0.1f}, {from + width * 0.53f, tall + width * 0.8f}));
	if (roof == 3) edge = std::min(edge, std::max(p.y - tall - width * 0.45f + std::abs(p.x - from - width / 2), -p.y + tall - 0.02f));
	sheet.ink(wall, edge);
	if (edge > 0 || p.y > tall) return;
	const float pane = width / 5;
	Vec2 at((p.x - from) / pane, (tall - p.y) / (pane * 1.35f));
	int column = int(std::floor(at.x)), row = int(std::floor(at.y));
	if (column < 1 || column > 3 || row < 1 || dice.dice(house * 7 + column, row + 3) > 0.42f) return;
	Vec2 in(at.x - column, at.y - row);
	sheet.ink(window, box(in, {0.2f, 0.2f}, {0.8f, 0.8f}) * pane);
}

}  // namespace

// 7 wide; most of what the player sees of it lies between 0.5 and 2.3 above its foot.
Picture Cabinet::back_wall() {
	constexpr int WIDTH = 1536, HEIGHT = 825;
	const float per_unit = WIDTH / 7.0f, height = HEIGHT / per_unit;
	Tiled dice{256, 256, 6};
	return painted(WIDTH, HEIGHT, per_unit, [=](float x, float y) {
		Vec2 p(x, height - y), sun(3.5f, 0.75f);
		Vec2 from_sun = p - sun;
		float far = glm::length(from_sun);
		Sheet sheet{GROUND, 1.3f / per_unit};
		sheet.ink(SHADE, -fan(from_sun, 28) * far * 0.11f);
		// Dots grow toward the edges, as the night does.
		Vec2 grid = Vec2(p.x + p.y, p.x - p.y) * 9.0f, dot = grid - glm::floor(grid) - 0.5f;
		sheet.ink(BLACK_INK, (glm::length(dot) - 0.75f * float(smoothstep(1.6, 4.6, far))) / 9.0f / 1.4f);
		for (float ring : {1.52f, 1.38f}) sheet.ink(ring > 1.5f ? SHADE : BRIGHT, disc(p, sun, ring));
		sheet.ink(PALE, disc(p, sun, 1.18f));
		for (int i = 0; i < 7; ++i) sheet.ink(BRIGHT, std::max(box(p, {0, 0.55f + i * 0.2f}, {7, 0.63f + i * 0.2f - i * 0.008f}), disc(p, sun, 1.18f)));
		houses(sheet, p, 0.62f, 0.43f, 0.25f, 1.25f, SHADE, BRIGHT, 77);
		houses(sheet, p + Vec2(0.13f, 0), 0.3f, 0.56f, 0.2f, 0.95f, BLACK_INK, BRIGHT, 12);
		const Vec3 COINS[] = {{0.8f, 2.3f, 0.16f}, {1.55f, 2.85f, 0.2f}, {2.2f, 2.25f, 0.13f}, {2.75f, 3.2f, 0.17f}, {3.5f, 2.75f, 0.24f},
		                      {4.3f, 3.25f, 0.15f}, {4.85f, 2.3f, 0.14f}, {5.45f, 2.9f, 0.21f}, {6.2f, 2.25f, 0.17f}, {6.55f, 3.2f, 0.13f}, {0.4f, 3.2f, 0.15f}};
		int number = 0;
		for (const Vec3& one : COINS) coin(sheet, p, Vec2(one), one.z, 0.45f + 0.5f * dice.dice(number, 0), float(PI) * (dice.dice(number, 1) - 0.5f)), ++number;
		return sheet.color;
	});
}

Picture Cabinet::apron() {
	constexpr int WIDTH = 1024, HEIGHT = 516;
	const float per_unit = WIDTH / 8.8f, height = HEIGHT / per_unit;
	return painted(WIDTH, HEIGHT, per_unit, [=](float x, float y) {
		Vec2 p(x, height - y), middle(4.4f, height / 2);
		Sheet sheet{GROUND, 1.3f / per_unit};
		sheet.ink(SHADE, -fan(p - middle, 24) * glm::length(p - middle) * 0.13f);
		float frame = box(p, {0.22f, 0.22f}, {8.58f, height - 0.22f});
		sheet.ink(BRIGHT, std::abs(frame) - 0.045f);
		sheet.ink(PALE, std::abs(frame + 0.13f) - 0.015f);
		for (int i = 3; i > 0; --i) sheet.ink(i % 2 ? BRIGHT : BLACK_INK, disc(p, middle, 1.15f + 0.14f * float(i)));
		sheet.ink(PALE, disc(p, middle, 1.15f));
		coin(sheet, p, middle, 0.92f, 1, 0);
		for (int side : {-1, 1})
			for (int i = 1; i < 4; ++i) coin(sheet, p, middle + Vec2(side * (1.55f + 0.62f * i), 0), 0.4f - 0.07f * i, 1, 0);
		return sheet.color;
	});
}
