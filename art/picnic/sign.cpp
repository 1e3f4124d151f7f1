#include "picnic.h"

#include "art/paint/flat.h"
#include "art/paint/noise.h"

namespace {

constexpr float SHARP = 1.25f;  // pixels of the picture in one of the page
const Vec2 SIZE(968, 145);
constexpr float CORNER = 28, RIM = 7;

// Out of the board's edge, as seen from the front.
Vec2 outward(const Vec2& at) {
	const float step = 0.5f, here = Flat::rectangle(at, SIZE * 0.5f, CORNER);
	return normalized(Vec2(Flat::rectangle(at + Vec2(step, 0), SIZE * 0.5f, CORNER), Flat::rectangle(at + Vec2(0, step), SIZE * 0.5f, CORNER)) - here);
}

// Red enamel over wood whose grain still shows. The sun stands above.
Color board(const Vec2& at, float deep) {
	const float bent = at.y + 9 * Noise::soft({at.x * 0.004f, at.y * 0.02f, 1});
	const float grain = Noise::clouds({at.x * 0.004f, bent * 0.07f, 2}, 3) + 0.7f * Noise::soft({at.x * 0.011f, bent * 0.4f, 9});
	const float up = at.y / SIZE.y, gloss = (up - 0.2f + 0.07f * grain) / 0.16f;
	float light = 1 + 0.24f * up + 0.13f * grain;
	light *= 1 - (0.24f + 0.2f * outward(at).y) * std::exp(-deep / 5);  // the rim's shadow
	return lerp(Color::hex(0xc8102e) * light, Color(1, 0.8, 0.72), 0.13 * std::exp(-gloss * gloss)).with_alpha(1);
}

Color rim(const Vec2& at, float deep) {
	const float round = std::cos(float(PI) * deep / RIM);  // 1 at its outer edge, -1 at the inner one
	return (Color(0.98, 0.93, 0.82) * (0.93 + 0.13 * round * outward(at).y)).with_alpha(1);
}

}  // namespace

// What the picnic's name is written on.
Picture Lawn::sign() {
	return Flat::drawn(int(std::lround(SIZE.x * SHARP)), int(std::lround(SIZE.y * SHARP)), [](const Vec2& pixel) {
		const Vec2 at = pixel / SHARP;
		const float deep = -Flat::rectangle(at, SIZE * 0.5f, CORNER);
		return deep < 0 ? CLEAR : deep < RIM ? rim(at, deep) : board(at, deep - RIM);
	});
}
