/*
 * Colours two handprints point by point. Each point is folded onto one hand, measured against palm
 * and fingers, and then given smeared ridges of grease.
 */
#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "surprises.h"

// Two small hands on the glass, after jam.
Picture Pieces::hands() {
	return Flat::drawn(560, 250, [](const Vec2& at) {
		const Vec2 p((std::abs(at.x) - 172) / 108, at.y / 108);  // the left one is the right one mirrored
		double far = glm::length((p - Vec2(0, -0.5f)) * Vec2(1, 1.1f)) - 0.5;
		const auto finger = [&](Vec2 from, Vec2 to, double wide) {
			const Vec2 way = to - from;
			const float share = std::clamp(glm::dot(p - from, way) / glm::dot(way, way), 0.0f, 1.0f);
			// far is negative inside the hand. Taking the minimum adds this finger to it, so all
			// calls must come before far is read.
			far = std::min(far, glm::length(p - from - way * share) - wide);
		};
		finger({-0.42f, -0.5f}, {-0.86f, -0.08f}, 0.15);
		for (int i = 0; i < 4; ++i) finger({-0.33f + 0.23f * i, 0.1f}, {-0.44f + 0.31f * i, i == 3 ? 0.62f : 0.93f - 0.12f * std::abs(i - 1)}, 0.125);
		if (far > 0.03) return Color(0.85, 0.05, 0.16, 0);
		// The third noise coordinate depends on the real side, so the mirrored hands do not get
		// identical smears.
		const double lines = 0.5 + 0.5 * std::sin(70 * glm::length(p * Vec2(1, 0.7f) - Vec2(0, 0.2f)) + 3 * Noise::soft(Vec3(p * 4.0f, at.x > 0 ? 1 : 2)));
		const double grease = 0.62 + 0.22 * lines + 0.25 * Noise::clouds(Vec3(p * 3.0f, at.x > 0 ? 5 : 9));
		const double rim = smoothstep(-0.09, -0.02, far) * 0.3;
		return lerp(Color(1, 0.3, 0.42), Color(0.72, 0.01, 0.1), clamped(grease, 0, 1)).with_alpha(clamped(grease + 0.25 + rim, 0, 1) * smoothstep(0.03, -0.01, far));
	});
}
