/*
 * Bakes white square pictures whose opacity at each pixel's centre follows from distance and
 * angle, held to 0 to 1; soft() builds its picture once and shares it from then on.
 */
#include "src/pusher/feel/glow.h"

TextureRef Glow::picture(int size, const std::function<double(double, double)>& strength) {
	Picture made(size, size);
	const Vec2 middle(size / 2.0f);
	for (int y = 0; y < size; ++y)
		for (int x = 0; x < size; ++x) {
			const Vec2 at = (Vec2(x + 0.5f, y + 0.5f) - middle) / middle;
			made.set(x, y, WHITE.with_alpha(clamped(strength(glm::length(at), std::atan2(at.y, at.x)), 0, 1)));
		}
	return std::make_shared<Texture>(std::move(made));
}

const TextureRef& Glow::soft() {
	static const TextureRef made = picture(64, [](double out, double) { return out < 1 ? (1 - out) * (1 - out) : 0; });
	return made;
}
