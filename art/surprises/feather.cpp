/*
 * Colours a feather point by point from formulas, without a scene: a curved shaft, a tapering vane
 * around it and transparency elsewhere.
 */
#include "art/paint/flat.h"
#include "surprises.h"

// The tip.
Picture Pieces::feather() {
	return Flat::drawn(220, 110, [](const Vec2& at) {
		const double along = at.x / 100, middle = 16 * along * along - 8, away = at.y - middle;
		const double wide = 40 * std::sqrt(std::max(0.0, 1 - along * along)) * (0.75 - 0.35 * along) * smoothstep(-0.85, -0.4, along);
		const bool split = std::abs(floor_mod(along * 3.3 + std::abs(away) / 55, 1.0) - 0.5) < 0.04 && std::abs(away) > 9;
		// The shaft is tested before the slits and the outline, so it stays whole beyond the end
		// of the vane.
		if (std::abs(away) < 2.6 && std::abs(along) < 1) return Color(1, 1, 1);
		if (std::abs(away) > wide || split) return Color(0.8, 0.84, 0.92, 0);
		const bool bar = std::abs(along - 0.3) < 0.09;
		return bar ? Color(0.22, 0.26, 0.38) : lerp(Color(0.9, 0.94, 1), Color(0.42, 0.48, 0.64), smoothstep(0.3, 0.9, along + std::abs(away) / 120));
	});
}
