#include "art/paint/flat.h"
#include "art/paint/noise.h"
#include "surprises.h"

// Laid around a ball (see shaders/surprises/ball.glsl), so that it has no light of its own.
Picture Pieces::ball() {
	constexpr int WIDE = 512, HIGH = 256;
	return Flat::drawn(WIDE, HIGH, [](const Vec2& at) {
		const double around = at.x / WIDE * TAU, up = at.y / HIGH * PI;
		const Vec3 p(std::sin(around) * std::cos(up), std::sin(up), std::cos(around) * std::cos(up));
		for (const Vec2& hole : {Vec2(-0.3, 0.2), Vec2(0.3, 0.2), Vec2(0, -0.36)})
			if (glm::distance(p, normalized(Vec3(hole, 0.95))) < 0.19f) return Color(0.02, 0.01, 0.03);
		const float swirl = Noise::clouds(p * 1.3 + Noise::clouds(p * 1.7) * 1.6f), vein = std::abs(Noise::soft(p * 1.5 + swirl * 1.4f));
		Color color = lerp(Color(0.3, 0.04, 0.5), Color(0.62, 0.14, 0.85), std::clamp(swirl + 0.4f, 0.0f, 1.0f));
		return lerp(Color(1, 0.62, 0.95), color, smoothstep(0.0, 0.09, vein));
	});
}
