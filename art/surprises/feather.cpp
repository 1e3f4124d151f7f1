#include "art/paint/flat.h"
#include "surprises.h"

// The tip.
Picture Pieces::feather() {
	return Flat::drawn(220, 110, [](const Vec2& at) {
		const double along = at.x / 100, middle = 16 * along * along - 8, away = at.y - middle;
		const double wide = 30 * std::sqrt(std::max(0.0, 1 - along * along)) * (0.75 - 0.35 * along);
		const bool split = std::abs(floor_mod(along * 3.3 + std::abs(away) / 55, 1.0) - 0.5) < 0.04 && std::abs(away) > 9;
		if (std::abs(away) < 2.6 && std::abs(along) < 1) return Color(0.97, 0.97, 1);
		if (std::abs(away) > wide || along < -0.72 || split) return Color(0.8, 0.84, 0.92, 0);
		return lerp(Color(0.8, 0.85, 0.93), Color(0.36, 0.4, 0.52), smoothstep(0.25, 0.75, along) * 0.9 + (std::fmod(std::abs(at.x * 2 + std::abs(away) * 2), 9.0) < 3 ? 0.1 : 0));
	});
}
