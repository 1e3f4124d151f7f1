/*
 * Paints felt, wood and grime as tiles that repeat. Felt and grime first lay their strokes one
 * after another on a Strokes canvas, which must be finished before painted() reads it from several
 * threads. Wood is computed from noise alone. Each noise is scaled so that its period spans the
 * picture exactly, which keeps the seams closed.
 */
#include "cabinet.h"

#include "engine/base/random.h"

namespace {

float ramp(float from, float to, float at) { return float(smoothstep(from, to, at)); }

// One channel on which thin strokes are laid, coming back in at the other side.
class Strokes {
public:
	Strokes(int side, float ground) : side_(side), tones_(size_t(side) * side, ground) {}

	// Toward a tone, softer at its ends; `bend` turns it a little at each step.
	void stroke(Random& random, double length, double bend, float tone, float strength, double width) {
		// The draws come from the caller's generator in this order; moving one changes all strokes
		// after it.
		double x = random.real(0, side_), y = random.real(0, side_), way = random.real(0, TAU);
		for (double gone = 0; gone < length; gone += 0.5) {
			float share = strength * float(std::sin(PI * gone / length));
			// Nine places are enough while `width` is at most 1.5, the least distance from the tip
			// to the centre of a place beyond them.
			for (int dy = -1; dy <= 1; ++dy)
				for (int dx = -1; dx <= 1; ++dx) {
					double px = std::floor(x) + dx, py = std::floor(y) + dy;
					double off = std::hypot(px + 0.5 - x, py + 0.5 - y);
					float& at = tones_[size_t(floor_mod(int(py), side_)) * side_ + floor_mod(int(px), side_)];
					at += (tone - at) * share * float(clamped(width - off, 0, 1));
				}
			x += 0.5 * std::cos(way), y += 0.5 * std::sin(way);
			way += bend;
		}
	}
	// Neither coordinate may be negative, as % would keep the sign.
	float at(float x, float y) const { return tones_[size_t(int(y) % side_) * side_ + int(x) % side_]; }

private:
	int side_;
	std::vector<float> tones_;
};

}  // namespace

Picture Cabinet::felt() {
	constexpr int SIDE = 512;
	Random random(4);
	Strokes fibres(SIDE, 0.42f);
	for (int i = 0; i < 42000; ++i) {
		float tone = float(random.real(0.12, 0.95));
		// At most 0.07 over 34 pixels, which are 68 steps, curls a fibre by 4.8 radians.
		double length = random.real(8, 34), bend = random.real(-0.07, 0.07);
		fibres.stroke(random, length, bend, tone, 0.55f, 1.15);
	}
	Tiled pile{8, 8, 5};
	return painted(SIDE, SIDE, 1, [&](float x, float y) {
		float tuft = pile.clouds(x / 64, y / 64, 4);
		return Vec3(fibres.at(x, y) * (0.72f + 0.5f * tuft));
	});
}

// Flat-sawn boards under old varnish: flames of grain, dark late wood, fine pores.
Picture Cabinet::wood() {
	Tiled flames{2, 4, 11}, lean{16, 8, 3}, pores{96, 512, 8}, fine{32, 512, 9}, widths{4, 16, 5}, stains{8, 4, 21};
	const Vec3 early(0.62f, 0.34f, 0.15f), late(0.3f, 0.125f, 0.05f);
	return painted(1024, 512, 128, [=](float x, float y) {
		// y * 6 gains 24 over the picture's 4 units, a whole number, so the rings meet where the
		// tile repeats.
		float height = y * 6 + 7 * flames.clouds(x * 0.25f, y, 2) + 0.5f * lean.clouds(x * 2, y * 2, 2) + 1.5f * widths.noise(x * 0.5f, y * 4);
		float ring = height - std::floor(height);
		// Darkens slowly up to 0.9 of a ring, then falls back within the last tenth, which draws
		// the sharp line of the grain.
		float tone = ramp(0.1f, 0.9f, ring) * (1 - ramp(0.9f, 1.0f, ring));
		tone = 0.12f + 0.55f * tone * tone + 0.5f * (fine.clouds(x * 4, y * 128, 3) - 0.35f);
		Vec3 color = lerp(early, late, clamped(tone, 0, 1));
		float pore = ramp(0.66f, 0.9f, pores.noise(x * 12, y * 128));
		color *= 1 - 0.5f * pore * (0.35f + 0.65f * ring);
		return color * (0.8f + 0.4f * stains.clouds(x, y, 3));
	});
}

Picture Cabinet::grime() {
	constexpr int SIDE = 512;
	Random random(9);
	Strokes scratches(SIDE, 0);
	for (int i = 0; i < 420; ++i) {
		// Each seventh scratch is long but fainter, 60 of the 420.
		double length = i % 7 ? random.real(12, 70) : random.real(90, 260);
		float strength = float(random.real(0.15, i % 7 ? 0.9 : 0.5));
		double bend = random.real(-0.004, 0.004);
		scratches.stroke(random, length, bend, 1, strength, 0.95);
	}
	Tiled bends{4, 4, 1}, smears{4, 4, 2}, dust{128, 128, 3}, specks{64, 64, 4};
	return painted(SIDE, SIDE, 128, [&](float x, float y) {
		// Shifting the smears by other clouds curls them. Both repeat after 4 units, so the result
		// does too.
		float aside = 1.4f * bends.clouds(x, y, 3), down = 1.4f * bends.clouds(x + 2, y + 1, 3);
		float smear = ramp(0.3f, 0.78f, smears.clouds(x + aside, y + down, 5));
		float speck = ramp(0.78f, 0.95f, specks.noise(x * 16, y * 16)) * 0.6f + 0.5f * dust.clouds(x * 32, y * 32, 2);
		return Vec3(smear, scratches.at(x * 128, y * 128), speck);
	});
}
