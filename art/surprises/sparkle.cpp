/*
 * Draws a four-pointed gold star with a white heart over a faint round halo.
 */
#include "art/paint/flat.h"
#include "surprises.h"

Picture Pieces::sparkle() {
	constexpr int SIDE = 192;
	return Flat::drawn(SIDE, SIDE, [](const Vec2& at) {
		const Vec2 p = glm::abs(at) / float(SIDE / 2);
		const double far = glm::length(p), ray = std::pow(p.x, 0.5) + std::pow(p.y, 0.5);  // a star of four hollow sides
		// In the corners far exceeds 1; without the max, squaring would bring the halo back there.
		const double star = smoothstep(0.98, 0.86, ray), halo = 0.5 * std::pow(std::max(0.0, 1 - far), 2.0);
		const Color gold = lerp(WHITE, Color(1, 0.78, 0.2), smoothstep(0.05, 0.55, far));
		return gold.with_alpha(std::max(star, halo));
	});
}
