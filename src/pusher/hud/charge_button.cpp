/*
 * Keeps a count of charges and draws the dome to match: refill() sets the count, enables the
 * button while any are left and asks for a redraw, and draw_face() reads enabled() and held() to
 * choose colours and height.
 */
#include "src/pusher/hud/charge_button.h"

#include "src/ui/dots.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

static constexpr Vec2 DOME{52, 44};

ChargeButton::ChargeButton(const char* name) : TouchButton("", {}, name) {
	set_least(SIZE);
	set_pivot(SIZE / 2.0f);
	set_enabled(false);
}

void ChargeButton::refill(int charges) {
	// Compared before the count is overwritten: a lower or equal one redraws without a pop.
	const bool refilled = charges > charges_;
	charges_ = charges;
	set_enabled(charges > 0);
	redraw();
	if (!refilled || !running()) return;
	if (pop_) pop_->stop();
	set_scale(1.18);
	pop_ = tween();
	pop_->to(*this, &Control::scale, &Control::set_scale, Vec2(1), 0.3, Ease::BACK_OUT);
}

Vec2 ChargeButton::draw_face(Canvas& canvas, const Color& color, const char* name, const std::string& note) {
	const bool empty = !enabled();
	const Color dome = empty ? Color(0.36, 0.33, 0.36) : color;
	// A held dome lies 5 lower; the point is returned so that what is drawn on it can sink along.
	const Vec2 top = DOME + Vec2(0, held() ? 3 : -2);
	canvas.box(plate(empty ? CREAM.darkened(0.3) : CREAM, LIP, 30, 10, 0), own_rect());
	Dots dots;
	dots.circle(DOME + Vec2(0, 4), 33, BLACK.with_alpha(0.25));
	dots.circle(DOME, 32, INK);
	dots.circle(DOME + Vec2(0, 5), 26, dome.darkened(0.45));
	dots.circle(top, 26, dome);
	dots.draw(canvas);
	canvas.arc(top, 20, 1.12 * PI, 1.6 * PI, WHITE.with_alpha(empty ? 0.1 : 0.45), 5);
	canvas.text(name, {96, 50}, {.size = 30, .color = empty ? lerp(INK, CREAM, 0.35) : INK});
	canvas.text(note, {96, 76}, {.font = &body(600), .size = 20, .color = INK_SOFT});
	return top;
}
