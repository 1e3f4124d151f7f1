/*
 * Reads the mine into a small set of shown values and draws them as two tubes and a dial. Tracking
 * does all the deciding: what runs short, whether the blink is on, how far the tubes have moved
 * and whether a redraw is worth it. Drawing only uses what tracking stored, so the gauges stand
 * still unless it is called every frame.
 */
#include "src/dig/hud/gauges.h"

#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "src/dig/hud/shapes.h"
#include "src/ui/ball.h"

using namespace UiKit;

namespace DigWidgets {

static constexpr double SEEN = 0.004;  // a smaller step isn't
static constexpr double DIAL_R = 46, DIAL_FROM = 150, DIAL_SWEEP = 240;  // pixels, degrees
static constexpr Vec2 DIAL_AT{0.74, 0.5};                                 // in shares of its size
static constexpr double READING = 24;
static constexpr double TUBE_TOP = 52, TUBE_H = 36, TUBE_FROM = 24, TUBE_GAP = 24, TUBE_W = 0.3;

void Gauges::track(const DigMine& game, double delta) {
	const double fuel = clamped(game.fuel / game.tank(), 0, 1), hull = clamped(game.hull / game.max_hull(), 0, 1);
	const bool below = game.underground();
	Reading now{.cargo = game.cargo_count, .cap = game.capacity(), .litres = rounded(game.fuel), .points = rounded(game.hull)};
	// Two ways to run short: under a quarter of the tank, or under the litres that are needed.
	// With a need of 30, a tank of 100 holding 28 is low although it is above a quarter.
	now.fuel_low = below && (fuel < LOW || game.fuel < fuel_need);
	now.hull_low = below && hull < LOW;
	now.full = below && now.cargo >= now.cap;
	// Flips every 320 msec, but stays off while nothing is short. As it is part of the reading,
	// each flip counts as a change and brings a redraw.
	now.blink = (now.fuel_low || now.hull_low || now.full) && Clock::msec() / BLINK % 2 == 0;

	// The first reading and steps of more than half a tube show at once; others move by at most
	// 0.9 * delta, so 0.1 seconds bring 0.09. With a delta of 0 the tube waits, while the figures
	// beside it are already new.
	const auto ease = [&](double& shown, double to) { shown = shown < 0 || std::abs(to - shown) > JUMP ? to : move_toward(shown, to, EASE * delta); };
	ease(fuel_, fuel);
	ease(hull_, hull);
	// Measured against what was last drawn, not against the last frame, so steps too small to see
	// add up until they show.
	if (now == now_ && std::abs(fuel_ - drawn_fuel_) < SEEN && std::abs(hull_ - drawn_hull_) < SEEN) return;
	now_ = now;
	drawn_fuel_ = fuel_;
	drawn_hull_ = hull_;
	redraw();
}

Vec2 Gauges::cargo_point() const { return position() + size() * DIAL_AT; }

// A capacity of 0 counts as 1, which keeps the division valid.
double Gauges::dial() const { return clamped(double(now_.cargo) / std::max(1, now_.cap), 0, 1); }

// ---- Drawing

void Gauges::draw(Canvas& canvas) {
	canvas.box(glass(22, 14), own_rect());
	const double width = TUBE_W * size().x;
	const auto tube = [&](const char* name, const std::string& reading, double x, double share, const Color& color, bool low) {
		canvas.text(name, {x, TUBE_TOP - 12}, {.size = READING, .color = low ? PINK : CREAM_DIM});
		canvas.text(reading, {x + width, TUBE_TOP - 12}, {.size = READING, .color = low ? PINK : CREAM}, Across::RIGHT);
		draw_tube(canvas, {x, TUBE_TOP, width, TUBE_H}, share, color, low);
	};
	tube("FUEL", Text::filled("%d L", now_.litres), TUBE_FROM, fuel_, FUEL_COL, now_.fuel_low);
	tube("HULL", Text::of(now_.points), TUBE_FROM + width + TUBE_GAP, hull_, HULL_COL, now_.hull_low);
	draw_dial(canvas, size() * DIAL_AT);
}

// What stands in a lying tube with round ends, up to this share of its length.
static std::vector<Vec2> liquid(const Rect& tube, double share) {
	constexpr int STEPS = 10;
	const double r = tube.size.y / 2, end = tube.size.x * share;
	// Half the height of the tube's inside at x, from the circle of its round ends. With r = 10, x
	// = 4 gives sqrt(100 - 36) = 8; from r inward it stays at 10.
	const auto half_height = [&](double x) {
		const double inward = std::min({x, tube.size.x - x, r});
		return std::sqrt(std::max(0.0, r * r - (r - inward) * (r - inward)));
	};
	std::vector<double> at;
	// Only the round ends need steps, since the stretch between them is straight.
	for (int i = 0; i <= STEPS; ++i) at.push_back(r * i / STEPS);
	for (int i = 0; i <= STEPS; ++i) at.push_back(tube.size.x - r + r * i / STEPS);
	// The point at 0 always stays for a share above 0, so there is a last one to look at below. In
	// a tube of 100 by 20 that is half full, the far end goes and 50 is added as the upright
	// surface.
	std::erase_if(at, [&](double x) { return x > end; });
	if (at.back() < end) at.push_back(end);
	std::vector<Vec2> points;
	for (const double x : at) points.push_back(tube.position + Vec2(x, r - half_height(x)));
	// Back along the lower side, which closes the outline.
	for (size_t i = at.size(); i-- > 0;) points.push_back(tube.position + Vec2(at[i], r + half_height(at[i])));
	return points;
}

void Gauges::draw_tube(Canvas& canvas, const Rect& r, double share, const Color& color, bool low) const {
	pill(canvas, r.grown(4), {.fill = low && now_.blink ? CREAM : CREAM.darkened(0.6), .gloss = 0.3});
	pill(canvas, r, {.fill = Color(0.03, 0.04, 0.09), .gloss = 0.1});
	const Rect inner = r.grown(-3);
	// Also leaves out a tube that was never tracked, whose share is still -1.
	if (share > 0) {
		const Color body = low ? PINK.darkened(now_.blink ? 0.55 : 0) : color;
		const std::vector<Vec2> points = liquid(inner, share);
		std::vector<Color> colors;
		// One colour for each corner, by its height, so the liquid darkens towards the bottom.
		for (const Vec2& point : points) colors.push_back(lerp(body.lightened(0.2), body.darkened(0.4), (point.y - inner.position.y) / inner.size.y));
		canvas.polygon(points, colors);
		const double surface = inner.position.x + inner.size.x * share;
		// Near either end the surface lies in the rounding, where a line of this fixed height
		// would stick out of the liquid.
		if (share > 0.08 && share < 0.97) canvas.line({surface - 2, r.position.y + 6}, {surface - 2, r.end().y - 6}, body.lightened(0.6), 3);
	}
	for (int quarter = 1; quarter < 4; ++quarter) {
		const double x = r.position.x + r.size.x * quarter / 4;
		// Dark marks over liquid, light ones over the empty part: at a share of 0.6 the first two
		// are dark and the third is light.
		canvas.line({x, r.end().y - 14}, {x, r.end().y - 4}, (quarter < 4 * share ? BLACK : WHITE).with_alpha(0.35), 3);
	}
	pill(canvas, {r.position + Vec2(14, 7), {r.size.x - 28, 7}}, {.fill = WHITE.with_alpha(0.26)});
}

void Gauges::draw_dial(Canvas& canvas, const Vec2& at) const {
	// Angles grow clockwise, as y points down. Empty is at 150 degrees, half full at 150 + 120 =
	// 270, straight up, and full at 390, the mirror of the start.
	const double from = radians(DIAL_FROM), to = from + radians(DIAL_SWEEP) * dial();
	const Color color = now_.full ? PINK : GOLD;
	draw_ball(canvas, at, DIAL_R + 5, {0.7, 0.68, 0.66}, 0.9);
	draw_ball(canvas, at, DIAL_R + 3, {0.07, 0.07, 0.11}, -0.5);
	canvas.arc(at, DIAL_R - 2, from, from + radians(DIAL_SWEEP), WHITE.with_alpha(0.16), 9);
	if (dial() > 0) canvas.arc(at, DIAL_R - 2, from, to, color.darkened(now_.blink && now_.full ? 0.5 : 0), 9);
	canvas.line(at, at + Vec2(std::cos(to), std::sin(to)) * (DIAL_R - 8), CREAM, 5);
	draw_ball(canvas, at, 10, color);

	const double x = at.x + DIAL_R + 26, middle = size().y / 2;
	canvas.text("BAY", {x, middle - 6}, {.size = READING, .color = now_.full ? PINK : CREAM_DIM});
	canvas.text(Text::filled("%d/%d", now_.cargo, now_.cap), {x, middle + 38}, {.size = 44, .color = now_.full ? PINK : CREAM});
}

}  // namespace DigWidgets
