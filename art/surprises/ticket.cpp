#include "art/paint/flat.h"
#include "surprises.h"

// Torn off a roll, empty: what it says is written on it when it comes out.
Picture Pieces::ticket() {
	constexpr float WIDE = 400, TALL = 92;
	return Flat::drawn(820, 200, [](const Vec2& at) {
		const Color PAPER(1, 0.95, 0.8), RED(0.86, 0.1, 0.12);
		const float edge = Flat::rectangle(at, {WIDE, TALL}, 10);
		const float notch = glm::length(Vec2(std::abs(at.x) - WIDE, float(floor_mod(at.y + 14, 28.0)) - 14)) - 8;
		if (edge > 0 || notch < 0) return PAPER.with_alpha(0);
		const float frame = Flat::rectangle(at, {WIDE - 26, TALL - 14}, 14);
		if (std::abs(frame) < 3.5f || std::abs(frame + 10) < 1.5f) return RED;
		return lerp(PAPER, Color(0.93, 0.82, 0.6), smoothstep(-14, 0, edge));
	});
}
