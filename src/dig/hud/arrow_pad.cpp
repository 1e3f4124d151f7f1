/*
 * Turns points under a thumb into one of four directions or a sideways steering share, and draws
 * the pad from what it has been told. The questions change nothing: whoever follows the finger
 * asks them, then hands back the held direction, the thumb and the hints to be shown. Each of
 * these redraws only on a change, so they can be repeated every frame.
 */
#include "src/dig/hud/arrow_pad.h"

#include "src/dig/hud/shapes.h"
#include "src/ui/ball.h"

using namespace UiKit;

namespace DigWidgets {

static constexpr Color SAND{1.0, 0.93, 0.82}, AMBER{1.0, 0.82, 0.35};
static constexpr double KNOB = 0.34;  // of the radius

void ArrowPad::place(const Vec2& corner, double cell) {
	Control::place({corner, Vec2(3 * cell)});
	redraw();
}

// ---- Under a finger

bool ArrowPad::has(const Vec2& at) const { return rect().grown(SLOP).holds(at); }

Vec2i ArrowPad::arrow_at(const Vec2& at, const Vec2i& was) const {
	const Vec2 from_middle = at - middle();
	// Around the middle the angle jumps about with the slightest move, so the direction held
	// before stays, even if that is none.
	if (glm::length(from_middle) < size().x * MID) return was;
	if (was != Vec2i(0)) {
		// Distances along the held arrow and to its side. With right held, a finger 40 along and
		// 50 across keeps it, since 50 is below 40 * 1.35 = 54; at 60 across it falls through and
		// becomes down. Without this margin the arrow would flicker on the diagonal.
		const double along = glm::dot(from_middle, Vec2(was)), across = std::abs(was.x != 0 ? from_middle.y : from_middle.x);
		if (along > 0 && across < along * KEEP) return was;
	}
	// An exact diagonal goes to up or down.
	if (std::abs(from_middle.x) > std::abs(from_middle.y)) return {from_middle.x > 0 ? 1 : -1, 0};
	return {0, from_middle.y >= 0 ? 1 : -1};
}

double ArrowPad::steer_at(const Vec2& at) const {
	const double aside = (at.x - middle().x) / radius();
	// Nothing within the dead zone, then an even climb to full: 0.4 of the radius gives (0.4 -
	// 0.25) / 0.3 = 0.5, and the side it lies on gives the sign.
	return std::copysign(clamped((std::abs(aside) - STEER_DEAD) / (STEER_FULL - STEER_DEAD), 0, 1), aside);
}

// ---- What it is told

void ArrowPad::show_held(const Vec2i& dir) {
	if (std::exchange(held_, dir) != dir) redraw();
}

void ArrowPad::show_hints(const std::vector<Vec2i>& dirs) {
	if (dirs == hints_) return;
	hints_ = dirs;
	redraw();
}

void ArrowPad::show_thumb(const std::optional<Vec2>& at) {
	Vec2 knob = at ? *at - middle() : Vec2(0);
	// The thumb may slide far off the pad, but its knob stays inside the bowl: 0.62 of the radius
	// plus the knob's own 0.34 makes 0.96.
	const double reach = radius() * KNOB_REACH, length = glm::length(knob);
	if (length > reach) knob = knob * (reach / length);
	// Compared with the knob as last stored, not with the last call, so slow moves add up until
	// they pass half a pixel and show.
	const bool same = at.has_value() == gripped_ && glm::distance(knob, knob_) <= 0.5;
	if (same) return;
	knob_ = knob;
	gripped_ = at.has_value();
	redraw();
}

// ---- Drawing

static void draw_glass(Canvas& canvas, const Vec2& at, double radius, const Color& color) {
	static constexpr double SHINE = 1.25;  // of its radius: so far it lights up what lies around
	// Made at the first draw and shared from then on.
	static const MaterialRef glass = [] {
		auto made = std::make_shared<Material>("dig/knob");
		made->set("shine", SHINE);
		return made;
	}();
	canvas.set_material(glass);
	canvas.rect({at - Vec2(SHINE * radius), Vec2(2 * SHINE * radius)}, color);
	// Put back, or what is drawn next on this canvas would get the glass as well.
	canvas.set_material(nullptr);
}

// A cream-rimmed bowl that lets the ground show through. The thumb hides the arrow that it holds, so the rim lights up
// beyond it.
void ArrowPad::draw(Canvas& canvas) {
	const double r = radius();
	const Vec2 at(r);
	draw_ball(canvas, at, r - 5, {0.14, 0.12, 0.15, 0.62}, -0.55);
	canvas.ring(at, r - 5, BLACK.with_alpha(0.35), 10);
	canvas.ring(at, r - 5, SAND.with_alpha(0.7), 5);
	canvas.ring(at, 0.36 * r, SAND.with_alpha(0.16), 3);
	if (held_ != Vec2i(0)) draw_crescent(canvas);
	for (const Vec2i& dir : DIRS) draw_arrow(canvas, dir);
	draw_knob(canvas);
}

void ArrowPad::draw_crescent(Canvas& canvas) const {
	constexpr int STEPS = 24;
	constexpr double REACH = 0.7, THICK = 9;  // radians, pixels to either side
	// The canvas has y pointing down, as the directions do, so up (0, -1) needs no flip.
	const double way = std::atan2(held_.y, held_.x);
	std::vector<Vec2> points;
	for (int i = 0; i <= 2 * STEPS; ++i) {  // out along the rim, and back inside of it
		// u runs from -1 to 1 on the way out and back again after STEPS. The thickness goes with 1
		// - u * u: 9 pixels to either side at the held direction, none at the tips, where both
		// sides meet in a point.
		const double u = (i <= STEPS ? i : 2 * STEPS - i) * 2.0 / STEPS - 1, angle = way + REACH * u;
		const double away = radius() - 5 + (i <= STEPS ? THICK : -THICK) * (1 - u * u);
		points.push_back(Vec2(radius()) + Vec2(std::cos(angle), std::sin(angle)) * away);
	}
	canvas.polygon(points, AMBER.lightened(0.4));
}

void ArrowPad::draw_arrow(Canvas& canvas, const Vec2i& dir) const {
	const double cell = size().x / 3;
	// The direction turned by a quarter, so one set of sums shapes all four arrows.
	const Vec2 ahead(dir), aside(-dir.y, dir.x), at = Vec2(radius()) + ahead * (0.74 * radius());
	// Being held wins over being hinted, so the ring goes away while the thumb drives that way.
	const bool held = dir == held_, hinted = !held && std::ranges::count(hints_, dir);
	if (hinted) {
		canvas.circle(at, 0.34 * cell, AMBER.with_alpha(0.3));
		canvas.ring(at, 0.34 * cell, AMBER, 7);
	}
	const Vec2 foot = at - ahead * (0.12 * cell), half = aside * (0.2 * cell);
	const Vec2 head[] = {at + ahead * (0.2 * cell), foot + half, foot - half};
	raised(canvas, head, held ? AMBER : hinted ? Color(1.0, 0.86, 0.45) : SAND.with_alpha(0.85));
}

// Gold while it drives, else clear glass.
void ArrowPad::draw_knob(Canvas& canvas) const {
	const Vec2 at = Vec2(radius()) + knob_;
	const double r = KNOB * radius();
	if (gripped_) canvas.circle(at, r + 6, BLACK.with_alpha(0.25));
	if (held_ != Vec2i(0)) draw_ball(canvas, at, r, GOLD.with_alpha(0.92), 1, 0.3);
	else draw_glass(canvas, at, r, SAND.with_alpha(gripped_ ? 0.5 : 0.32));
	canvas.ring(at, r, SAND.with_alpha(gripped_ ? 0.95 : 0.6), 4);
	canvas.circle(at, 0.42 * r, INK.with_alpha(0.25));
}

SwapGlyph::SwapGlyph() : Control("SwapGlyph") { fill(); }

void SwapGlyph::draw(Canvas& canvas) {
	const Vec2 middle = size() / 2.0f;
	const double half = 0.27 * size().x, head = 15;
	// The way each arrow points and its row, as a share of the height from the middle: left above,
	// right below.
	for (const auto& [way, down] : {std::pair(-1.0, -0.15), {1.0, 0.11}}) {
		const Vec2 row = middle + Vec2(0, down * size().y), tip = row + Vec2(way * half, 0);
		canvas.line(row - Vec2(way * half, 0), tip, CREAM, 7);
		const Vec2 arrow[] = {tip + Vec2(-way * head, -head), tip, tip + Vec2(-way * head, head)};
		canvas.polyline(arrow, CREAM, 7);
	}
}

}  // namespace DigWidgets
