/*
 * Draws two grey pictures from noise, pixel by pixel: water that tiles both ways, and light that
 * fans out from a point above the frame. Positions count from the middle of the picture.
 */
#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "life.h"

// Noise on a ring of `around` is the same again after `size` pixels.
static double looped(double x, double y, double size, double x_parts, double y_parts, double seed) {
	// x and y become angles on closed loops, so both edges meet. With 26 parts on 512 pixels, one
	// unit of noise is about 20 pixels wide.
	const double a = TAU * x / size, b = TAU * y / size;
	const Vec3 at(std::cos(a) * x_parts / TAU, std::sin(a) * x_parts / TAU, seed);
	return Noise::soft(at + Vec3(std::cos(b), std::sin(b), std::cos(b + 1)) * (y_parts / TAU));
}

Picture Life::falls() {
	static constexpr int SIZE = 512;
	return Flat::drawn(SIZE, SIZE, [](const Vec2& at) {
		const double x = at.x + SIZE / 2, y = at.y + SIZE / 2;
		const double strands = 0.55 * looped(x, y, SIZE, 26, 1.2, 3) + 0.3 * looped(x, y, SIZE, 60, 2.4, 9)
			+ 0.2 * looped(x, y, SIZE, 11, 2, 15);
		const double foam = std::max(0.0, looped(x, y, SIZE, 30, 12, 21) - 0.2);
		const double light = clamped(0.42 + 0.62 * strands + 0.7 * foam, 0, 1);
		return Color(light, light, light);
	}).with_channels(3);
}

Picture Life::rays() {
	return Flat::drawn(512, 768, [](const Vec2& at) {
		// The source lies 86 pixels above the top edge at 384.
		const Vec2 from = at - Vec2(0, 470);
		const double angle = std::atan2(from.x, -from.y), down = glm::length(from) / 850;
		const double shafts = 0.5 + 0.7 * Noise::soft(Vec3(angle * 9, 0.4, 2)) + 0.4 * Noise::soft(Vec3(angle * 23, 0.4, 5));
		const double light = clamped(shafts, 0, 1) * smoothstep(1.0, 0.05, down) * smoothstep(0.75, 0.1, std::abs(angle));
		return Color(light, light, light);
	}).with_channels(3);
}
