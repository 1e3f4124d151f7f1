/*
 * Draws two warnings: a glow along the four edges that fades by itself, and a ring that counts
 * down a roof. The glow is started once and asks for frames until its time is up. The ring keeps
 * no time of its own and shows what it was last given, so its caller must feed it for as long as
 * it runs.
 */
#include "src/dig/hud/alarms.h"

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "src/dig/hud/shapes.h"
#include "src/ui/ball.h"

using namespace UiKit;

namespace DigWidgets {

// ---- The screen's edges

Edge::Edge() : Control("Edge") {
	fill();
	set_frames(false);
}

void Edge::flash(const Color& color, double seconds, bool beat) {
	color_ = color;
	left_ = seconds;
	whole_ = std::max(0.01, seconds);
	beat_ = beat;
	set_frames(true);
	redraw();
}

void Edge::frame(double delta) {
	left_ = std::max(0.0, left_ - delta);
	// The redraw that follows is needed even when time has just run out: draw then paints nothing,
	// which wipes the last of the glow.
	set_frames(left_ > 0);
	redraw();
}

void Edge::draw(Canvas& canvas) {
	if (left_ <= 0) return;
	// Swings between 0.1 and 1. It follows the time left, so flashes of equal length beat alike.
	const double pulse = beat_ ? 0.55 + 0.45 * std::sin(14 * left_) : 1;
	const Canvas::Stop fade[] = {{0, color_.with_alpha(0.5 * pulse * clamped(left_ / whole_, 0, 1))}, {1, color_.with_alpha(0)}};
	const Vec2 page = size();
	canvas.gradient({0, 0, page.x, DEPTH}, fade, {0, 0}, {0, 1});
	canvas.gradient({0, page.y - DEPTH, page.x, DEPTH}, fade, {0, 1}, {0, 0});
	canvas.gradient({0, 0, DEPTH, page.y}, fade, {0, 0}, {1, 0});
	canvas.gradient({page.x - DEPTH, 0, DEPTH, page.y}, fade, {1, 0}, {0, 0});
}

// ---- A roof that won't hold

RoofRing::RoofRing() : Control("RoofRing") {
	set_least({SIDE, SIDE});
	set_visible(false);
}

void RoofRing::show_clock(double left, double whole) {
	left_ = left;
	whole_ = std::max(0.01, whole);
	set_visible(left > 0);
	redraw();
}

void RoofRing::clear() {
	left_ = -1;
	set_visible(false);
}

Color RoofRing::colour_for(double fraction) {
	// Both limits belong to the more urgent colour: exactly half the time left is orange already,
	// exactly a quarter is red.
	return fraction > AMBER ? GOLD : fraction > RED ? Color(1.0, 0.55, 0.2) : Color(1.0, 0.2, 0.18);
}

std::string RoofRing::words(double seconds) {
	const int64_t tenths = rounded(10 * seconds);
	// 2.34 seconds read "2.3"; from 3 on, whole seconds are rounded up, so 3.2 reads "4".
	return seconds < 3 ? Text::filled("%d.%d", tenths / 10, tenths % 10) : Text::of(int64_t(std::ceil(seconds)));
}

void RoofRing::draw(Canvas& canvas) {
	if (left_ <= 0) return;
	const Vec2 middle = size() / 2.0f;
	const Color color = colour_for(fraction());
	const double beat = fraction() > RED ? 1 : 0.7 + 0.3 * std::sin(0.022 * double(Clock::msec()));
	draw_ball(canvas, middle, RADIUS + 14, {0.1, 0.09, 0.12, 0.85}, -0.5);
	canvas.ring(middle, RADIUS + 12, color.darkened(0.3), 3);
	canvas.ring(middle, RADIUS, WHITE.with_alpha(0.12), 12);
	// Starts at the top and shrinks back towards it as the time runs out.
	canvas.arc(middle, RADIUS, -PI / 2, -PI / 2 + TAU * fraction(), color.with_alpha(beat), 12);
	const std::string figure = words(left_);
	canvas.text(figure, middle + Vec2(0, 14), {.size = fit(display(), figure, 50, 84), .color = color}, Across::CENTER);
	pill(canvas, {middle + Vec2(-41, 45), {82, 28}}, {.fill = INK, .gloss = 0.1, .border = 2, .border_color = color.darkened(0.2)});
	canvas.text("ROOF", middle + Vec2(0, 67), {.size = 22, .color = CREAM}, Across::CENTER);
}

}  // namespace DigWidgets
