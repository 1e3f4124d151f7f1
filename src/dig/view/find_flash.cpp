/*
 * Shows short flashes from a ring of six slots. `go` fills the next slot and turns frames on;
 * `frame` ages the slots and turns frames off once none is live; `draw` shows the live ones, their
 * size and opacity following from the part of life that has passed.
 */
#include "src/dig/view/find_flash.h"

#include "src/dig/view/dig_view.h"

// A full colour of this hue (0 to 1), mixed with white.
static Color pale(double hue, double saturation) {
	// Hue 0 at a saturation of 0.55 gives (1, 0.45, 0.45). Hues past 1 wrap around, which the ring
	// of a flawless find relies on.
	auto part = [&](double at) { return 1 - saturation * clamped(1 - std::abs(floor_mod(hue * 6 + at, 6.0) - 3) + 1, 0, 1); };
	return {part(0), part(4), part(2)};
}

void FindFlash::go(const Vec2& at, const Color& color, double tiles, bool gem, bool flawless) {
	all_[next_] = {at, color, tiles * DigView::T, flawless ? LIFE_FLAWLESS : LIFE, 0, gem, flawless};
	next_ = (next_ + 1) % int(all_.size());
	set_frames(true);
}

void FindFlash::frame(double delta) {
	for (Flash& flash : all_) flash.age += delta;
	set_frames(std::ranges::any_of(all_, &Flash::live));
	// Needed after the last flash ended too, to wipe its picture.
	redraw();
}

void FindFlash::draw(Canvas& canvas) {
	for (int i = 0; i < int(all_.size()); ++i)
		if (all_[i].live()) show(canvas, all_[i], i);
}

void FindFlash::show(Canvas& canvas, const Flash& flash, int i) {
	// Growth is fast at first: halfway through life, `out` is 0.875 already, while `fade` is 0.5.
	const double u = flash.age / flash.life, out = 1 - std::pow(1 - u, 3), fade = 1 - u;
	auto cell = [&](const Vec2i& cell, double half, const Color& color) {
		DigArt::effect(canvas, cell, flash.at, Vec2(2 * flash.size * half), color);
	};
	cell(DigArt::GLOW, 0.7 + 1.5 * out, flash.color.with_alpha(0.6 * fade));
	cell(DigArt::GLOW, 0.35 + 0.9 * out, WHITE.with_alpha(0.95 * fade * fade));
	const Color ring = flash.flawless ? pale(1.5 * u + 0.17 * i, 0.55) : lerp(flash.color, WHITE, 0.3);
	cell(DigArt::RING, 0.25 + 1.9 * out, ring.with_alpha(0.85 * fade));
	if (flash.gem) rays(canvas, flash);
}

void FindFlash::rays(Canvas& canvas, const Flash& flash) {
	const double u = flash.age / flash.life, s = flash.size;
	// Rays shoot out in the first 12% of life, and shrink to 45% of full length by its end.
	const double length = s * (flash.flawless ? 1.1 : 0.85) * std::min(u / 0.12, 1.0) * (1 - 0.55 * u);
	const double width = 0.07 * s * (1 - 0.5 * u);
	const Color white = WHITE.with_alpha(1 - u), tip = flash.color.with_alpha(0);
	for (int k = 0; k < 8; ++k) {
		const double angle = 0.5 * u + k * PI / 4;
		const Vec2 way(std::cos(angle), std::sin(angle)), aside(-way.y, way.x);
		const Vec2 points[] = {flash.at + aside * width, flash.at + way * (k % 2 ? 0.45 * length : length),
		                       flash.at - aside * width, flash.at - way * width};
		const Color colors[] = {white, tip, white, white};
		canvas.polygon(points, colors);
	}
}
