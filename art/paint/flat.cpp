/*
 * Draws flat pictures by asking a colour rule at sixteen places in each pixel. The shape functions
 * return signed distances that such a rule can turn into colours, and the layering function stacks
 * them with unmultiplied alpha.
 */
#include "art/paint/flat.h"

#include "art/paint/parallel.h"

Picture Flat::drawn(int width, int height, const std::function<Color(const Vec2&)>& color) {
	const int FINE = 4;
	Picture picture(width, height);
	in_parallel(height, [&](int y) {
		for (int x = 0; x < width; ++x) {
			Color sum = CLEAR;
			for (int i = 0; i < FINE * FINE; ++i) {
				Vec2 in((i % FINE + 0.5) / FINE, (i / FINE + 0.5) / FINE);
				Color c = color(Vec2(x + in.x - width * 0.5f, height * 0.5f - y - in.y));
				sum = sum + Color(c.r * c.a, c.g * c.a, c.b * c.a, c.a);
			}
			// The sum was weighted by alpha, so clear samples don't tint the edge; dividing by
			// sum.a undoes that.
			if (sum.a > 0) picture.set(x, y, Color(sum.r / sum.a, sum.g / sum.a, sum.b / sum.a, sum.a / (FINE * FINE)));
		}
	});
	return picture;
}

Color Flat::over(const Color& top, const Color& bottom) {
	float under = bottom.a * (1 - top.a), alpha = top.a + under;
	if (alpha <= 0) return CLEAR;
	return ((top * top.a + bottom * under) * (1 / alpha)).with_alpha(alpha);
}

float Flat::rectangle(const Vec2& at, const Vec2& half, float corner) {
	Vec2 q = glm::abs(at) - half + corner;
	return glm::length(glm::max(q, 0.0f)) + std::min(std::max(q.x, q.y), 0.0f) - corner;
}

float Flat::star(const Vec2& at, float radius, int points, float notch) {
	float angle = std::atan2(at.x, at.y), part = float(TAU) / float(points);
	// Folds every point onto one half: with five points part is 72 degrees, so 100 becomes 28.
	angle = std::abs(angle - part * std::round(angle / part));
	Vec2 p = Vec2(std::sin(angle), std::cos(angle)) * glm::length(at);
	Vec2 tip(0, radius), valley = Vec2(std::sin(part * 0.5f), std::cos(part * 0.5f)) * (radius * (1 - notch));
	Vec2 edge = normalized(valley - tip);
	return glm::dot(p - tip, Vec2(-edge.y, edge.x));
}
