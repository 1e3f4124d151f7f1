#include "src/dig/hud/shapes.h"

namespace DigWidgets {

void disc(Canvas& canvas, const Vec2& at, double radius, BoxStyle style) { pill(canvas, {at - Vec2(radius), Vec2(2 * radius)}, std::move(style)); }

void pill(Canvas& canvas, const Rect& r, BoxStyle style) {
	style.radius = std::min(r.size.x, r.size.y) / 2;
	canvas.box(style, r);
}

void raised(Canvas& canvas, std::span<const Vec2> points, const Color& color) {
	std::vector<Vec2> below(points.begin(), points.end());
	for (Vec2& point : below) point.y += 4;
	canvas.polygon(below, BLACK.with_alpha(0.4 * color.a));
	const auto [top, foot] = std::ranges::minmax(points, {}, &Vec2::y);
	std::vector<Color> colors;
	const double height = std::max(1.0f, foot.y - top.y);
	for (const Vec2& point : points) colors.push_back(lerp(color.lightened(0.25), color.darkened(0.12), (point.y - top.y) / height));
	canvas.polygon(points, colors);
}

}  // namespace DigWidgets
