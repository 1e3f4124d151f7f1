/*
 * Draws things lying in the ground by stamping them into a Relief: a function gets a spot and its
 * place in the stamp's own frame, and sets height, colour, gloss and glow together. Stones,
 * threads and crystals replace a spot only where they are higher, so the order of overlapping ones
 * hardly matters to the height. Bones and ribs add to the ground instead and keep its bumps. The
 * stamps must be wide enough for the shape, or it is cut off.
 */
#include "bits.h"

#include "art/paint/noise.h"

Vec2 Bits::anywhere(Random& random, int tiles) { return {random.real(0, tiles), random.real(0, tiles)}; }

void Bits::stone(Relief& ground, const Vec2& at, double size, const Color& color, Random& random, double wild, double gloss) {
	// A stone draws three numbers, these two and the turn below. Drawing more or fewer would
	// change all that is drawn later from the same Random.
	const float flat = float(random.real(0.65, 1)), seed = float(random.real(0, 99)), radius = float(size);
	ground.stamp(at, size * 1.3, random.real(0, TAU), [&](Relief::Spot& spot, const Vec2& p) {
		const float angle = std::atan2(p.y, p.x);
		// The noise is read along a circle, so the rim closes without a jump where the angle goes
		// from PI to -PI.
		const float out = radius * (1 + float(wild) * 0.5f * Noise::soft({std::cos(angle) * 1.3f, std::sin(angle) * 1.3f, seed}));
		const float far = glm::length(p / Vec2(1, flat)) / out;
		if (far > 1) return;
		const Vec3 in(p / radius, seed);
		const float height = 0.04f + radius * (0.75f * std::sqrt(1 - far * far) + float(wild) * 0.25f * Noise::clouds(in * 2.0f, 3));
		if (height <= spot.height) return;
		spot.height = height;
		spot.color = color * (1 + 0.5 * Noise::clouds(in * 3.0f, 3));
		spot.gloss = float(gloss), spot.glow = 0;
	});
}

void Bits::thread(Relief& ground, Vec2 at, double angle, const Thread& how, Random& random) {
	const double STEP = 0.012;
	double turn = 0;
	const float base = float(how.level);
	for (double gone = 0; gone < how.length; gone += STEP) {
		// Keeping 0.9 of the old turn makes smooth bends and holds `turn` below 10 times `wind`,
		// which is at most 0.48 radians a step at a wind of 1.
		turn = turn * 0.9 + random.real(-1, 1) * how.wind;
		angle += turn * STEP * 4;
		at += Vec2(std::cos(angle), std::sin(angle)) * STEP;
		// Thins by the root: 0.71 of the radius halfway, and no less than about 0.24 at the end,
		// so that no stamp has a radius of zero.
		const float radius = float(how.radius * std::sqrt(std::max(0.06, 1 - gone / how.length)));
		const float ring = how.rings > 0 ? 0.12f * float(std::sin(gone * how.rings * TAU)) : 0;
		ground.stamp(at, radius * 1.1, 0, [&](Relief::Spot& spot, const Vec2& p) {
			const float far = glm::length(p) / radius;
			if (far >= 1) return;
			const float height = base + radius * (std::sqrt(1 - far * far) * (1 + ring));
			// Neighbouring stamps overlap widely, so heights must not be added up or the thread
			// would grow into a wall.
			if (height <= spot.height) return;
			spot.height = height;
			spot.color = how.color * (1 + ring + 0.25 * Noise::soft(Vec3(at * 9.0f, 3)));
			spot.gloss = float(how.gloss), spot.glow = 0;
		});
	}
}

void Bits::bone(Relief& ground, const Vec2& at, double length, double angle, const Color& color) {
	const float half = float(length / 2), thick = float(length * 0.09);
	ground.stamp(at, length * 0.75, angle, [&](Relief::Spot& spot, const Vec2& p) {
		const float x = std::abs(p.x), waist = thick * (0.8f + 0.7f * x * x / (half * half));
		float up = 0;
		if (x < half) up = std::max(up, 1 - p.y * p.y / (waist * waist));
		// Both coordinates are mirrored, so this one knob appears at all four corners. Taking the
		// larger of shaft and knob avoids a bulge where they meet.
		const Vec2 knob = Vec2(x - half, std::abs(p.y) - thick * 0.85f) / (thick * 1.35f);
		up = std::max(up, 1 - glm::dot(knob, knob));
		if (up <= 0) return;
		spot.height += thick * 1.5f * std::sqrt(up);
		spot.color = color * (0.92 + 0.3 * Noise::clouds(Vec3(p * 9.0f, float(length)), 3));
		spot.gloss = 0.2f, spot.glow = 0;
	});
}

void Bits::rib(Relief& ground, const Vec2& at, double radius, double angle, const Color& color) {
	const float thick = float(radius * 0.1);
	ground.stamp(at, radius * 1.2, angle, [&](Relief::Spot& spot, const Vec2& p) {
		// The arc covers 2 radians to either side of +x. `along` goes from 0 in the middle to 1 at
		// the ends, where the width falls from 1.15 to 0.4 of `thick`.
		const float turn = std::atan2(p.y, p.x), along = std::abs(turn) / 2.0f;  // open on its left
		if (along > 1) return;
		const float wide = thick * (1.15f - 0.75f * along * along), off = (glm::length(p) - float(radius)) / wide;
		if (std::abs(off) >= 1) return;
		spot.height += wide * 1.7f * std::sqrt(1 - off * off);
		spot.color = color * (0.94 + 0.25 * Noise::clouds(Vec3(p * 8.0f, float(radius)), 3));
		spot.gloss = 0.2f, spot.glow = 0;
	});
}

void Bits::crystal(Relief& ground, const Vec2& at, double length, double angle, const Color& color, double glow) {
	const float wide = float(length * 0.2), tall = float(length);
	ground.stamp(at, length * 1.05, angle, [&](Relief::Spot& spot, const Vec2& p) {
		// `at` is the foot, and the crystal grows from it along +x. With the width at 0.2 of the
		// length, the sides end at 0.7 of it and slope to the point.
		const float tip = tall - std::abs(p.y) * 1.5f;
		if (std::abs(p.y) > wide || p.x < 0 || p.x > tip) return;
		// Three of its six sides are seen, and the three of its point.
		const float across = p.y / wide, side = across < -0.4f ? -1.0f : across > 0.4f ? 1.0f : 0.0f;
		const float from_tip = (tall - p.x) / (wide * 1.9f);
		// The middle face is level at 1 and the outer ones fall to 0.28; the point takes over in
		// the last 0.38 of the length, where from_tip drops below 1.
		const float up = std::min(1 - std::max(std::abs(across) - 0.4f, 0.0f) * 1.2f, from_tip);
		const float height = wide * (0.35f + 0.9f * up) + 0.04f;
		if (height <= spot.height) return;
		spot.height = height;
		const float lit = side < 0 ? 1.1f : side > 0 ? 0.4f : 0.72f;
		// Nearness to a crease, to the outer side or to the start of the point, whichever is
		// closest; under 0.05 the colour is mixed half with white.
		const float edge = std::min({std::abs(std::abs(across) - 0.4f), std::abs(across - (across > 0 ? 1.0f : -1.0f)), std::abs(from_tip - 1)});
		spot.color = lerp(color * lit, WHITE, edge < 0.05f ? 0.5 : 0.0);
		spot.gloss = 0.8f;
		spot.glow = float(glow) * (0.35f + 0.65f * p.x / tall);
	});
}
