/*
 * Collects discs as triangles in shared lists, each a solid fan with a ring that fades to clear,
 * and hands them over in one call.
 */
#include "src/ui/dots.h"

void Dots::circle(const Vec2& center, double radius, const Color& color) {
	const double inner = std::max(radius - FEATHER / 2, 0.0), outer = radius + FEATHER / 2;
	// Larger discs get more sides: radius 10 has 16, and from 70 on it stays at 64.
	const uint32_t sides = static_cast<uint32_t>(clamped(std::floor(radius * 0.8) + 8, 12, 64));
	const uint32_t middle = static_cast<uint32_t>(points_.size());
	auto add = [&](const Vec2& at, const Color& as) {
		points_.push_back(at);
		colors_.push_back(as);
	};
	add(center, color);
	for (uint32_t i = 0; i < sides; ++i) {
		Vec2 out(std::cos(TAU * i / sides), std::sin(TAU * i / sides));
		add(center + out * inner, color);
		add(center + out * outer, color.with_alpha(0));
		// Inner and outer points alternate, hence the steps of 2; the remainder joins the last
		// side to the first.
		uint32_t a = middle + 1 + i * 2, b = middle + 1 + (i + 1) % sides * 2;
		indices_.insert(indices_.end(), {middle, a, b, a, a + 1, b + 1, a, b + 1, b});
	}
}

void Dots::draw(Canvas& canvas) {
	canvas.triangles(points_, colors_, indices_);
	points_.clear();
	colors_.clear();
	indices_.clear();
}
