/*
 * Makes chance that repeats, and turns a colour function into a picture. clouds() adds up layers
 * of noise(), which blends dice() at the four corners around a point; dice() wraps its place, and
 * from that the others repeat.
 */
#include "cabinet.h"

#include <thread>

float Tiled::dice(int x, int y) const {
	uint32_t h = uint32_t(floor_mod(x, across)) * 0x8da6b343u ^ uint32_t(floor_mod(y, down)) * 0xd8163841u ^ seed * 0xcb1ab31fu;
	h = (h ^ (h >> 15)) * 0x2c1b3c6du;
	h = (h ^ (h >> 12)) * 0x297a2d39u;
	// Only 24 bits are kept, which a float holds exactly, so the result cannot round up to 1.
	return float((h ^ (h >> 15)) >> 8) * (1.0f / 16777216.0f);
}

float Tiled::noise(float x, float y) const {
	int left = int(std::floor(x)), top = int(std::floor(y));
	float u = x - left, v = y - top;
	u = u * u * u * (u * (u * 6 - 15) + 10);
	v = v * v * v * (v * (v * 6 - 15) + 10);
	float high = dice(left, top) + (dice(left + 1, top) - dice(left, top)) * u;
	float low = dice(left, top + 1) + (dice(left + 1, top + 1) - dice(left, top + 1)) * u;
	return high + (low - high) * v;
}

float Tiled::clouds(float x, float y, int octaves) const {
	float sum = 0, strength = 0.5f, all = 0;
	Tiled finer = *this;
	for (int i = 0; i < octaves; ++i) {
		sum += finer.noise(x, y) * strength;
		all += strength;
		// Period and coordinates double together, so each layer still repeats after the span of
		// the first.
		finer = {finer.across * 2, finer.down * 2, finer.seed + 7};
		x *= 2, y *= 2, strength *= 0.5f;
	}
	// Needs at least one octave, or this divides 0 by 0.
	return sum / all;
}

Picture painted(int width, int height, float per_unit, const std::function<Vec3(float x, float y)>& at) {
	Picture picture(width, height, 3);
	std::vector<std::thread> painters;
	constexpr int PAINTERS = 4;
	// Painter 0 takes rows 0, 4, 8 and so on, so no two write the same row. `at` runs in all four
	// at once and must not change shared state.
	for (int first = 0; first < PAINTERS; ++first)
		painters.emplace_back([&, first] {
			for (int y = first; y < height; y += PAINTERS)
				for (int x = 0; x < width; ++x) {
					Vec3 color = at((x + 0.5f) / per_unit, (y + 0.5f) / per_unit);
					for (int c = 0; c < 3; ++c) picture.at(x, y)[c] = uint8_t(clamped(color[c], 0, 1) * 255 + 0.5);
				}
		});
	for (std::thread& painter : painters) painter.join();
	return picture;
}
