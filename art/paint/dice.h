#pragma once

#include "engine/base/maths.h"

// Chance for one path of light: 0 to below 1, always in pairs. Each pair is spread evenly over the
// samples of a pixel, so that few of them go a long way, and drawn anew for each pixel.
class Dice {
public:
	Dice(uint32_t x, uint32_t y, uint32_t sample) : pixel_(mixed(x * 0x9e3779b9u ^ mixed(y + 0x7f4a7c15u))), sample_(sample) {}

	Vec2 two() {
		uint32_t seed = mixed(pixel_ + ++drawn_ * 0x632be5abu);
		uint32_t index = shuffled(sample_, seed);
		uint32_t u = shuffled(reversed(index), mixed(seed ^ 0xa511e9b3u)), v = shuffled(second(index), mixed(seed ^ 0x63d83595u));
		return {real(u), real(v)};
	}

private:
	uint32_t pixel_, sample_, drawn_ = 0;

	// Spreads each bit over all others.
	static uint32_t mixed(uint32_t h) {
		h = (h ^ (h >> 16)) * 0x7feb352du;
		h = (h ^ (h >> 15)) * 0x846ca68bu;
		return h ^ (h >> 16);
	}
	// Its bits from the last to the first.
	static uint32_t reversed(uint32_t x) {
		x = ((x >> 1) & 0x55555555u) | ((x & 0x55555555u) << 1);
		x = ((x >> 2) & 0x33333333u) | ((x & 0x33333333u) << 2);
		x = ((x >> 4) & 0x0f0f0f0fu) | ((x & 0x0f0f0f0fu) << 4);
		return __builtin_bswap32(x);
	}
	// Owen scrambling, as Laine and Karras do it: swaps halves, halves of halves and so on, each by its own chance. What was
	// spread evenly stays so.
	static uint32_t shuffled(uint32_t x, uint32_t seed) {
		x = reversed(x);
		x += seed;
		x ^= x * 0x6c50b47cu;
		x ^= x * 0xb82f1e52u;
		x ^= x * 0xc7afe638u;
		x ^= x * 0x8d22f6e6u;
		return reversed(x);
	}
	// The second dimension of Sobol's sequence; the first are the reversed bits. Equal boxes get equal numbers of its
	// points.
	static uint32_t second(uint32_t index) {
		uint32_t result = 0;
		for (uint32_t bit = 1u << 31; index; index >>= 1, bit ^= bit >> 1)
			if (index & 1) result ^= bit;
		return result;
	}
	static float real(uint32_t bits) { return float(bits >> 8) * (1.0f / 16777216.0f); }
};
