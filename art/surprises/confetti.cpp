#include "art/paint/flat.h"
#include "surprises.h"

// One curled bit of paper, white: the popper gives it its colour.
Picture Pieces::confetti() {
	return Flat::drawn(96, 72, [](const Vec2& at) {
		const Vec2 p(at.x, at.y - 9 * std::cos(at.x / 17));
		const double light = 0.8 + 0.2 * std::cos(at.x / 14 + 0.7);
		return Color(light, light, light, Flat::rectangle(p, {40, 19}, 5) < 0 ? 1 : 0);
	});
}
