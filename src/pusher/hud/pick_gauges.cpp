#include "src/pusher/hud/pick_gauges.h"

#include "src/pusher/rules/run.h"
#include "src/ui/dots.h"
#include "src/ui/ui_kit.h"

using namespace UiKit;

PickGauges::PickGauges() : Control("PickGauges") { set_visible(false); }

void PickGauges::set_lucky(int count, int every) {
	lucky_ = count;
	lucky_every_ = every;
	update();
}

void PickGauges::set_catcher(int count, int size) {
	caught_ = count;
	catch_size_ = size;
	update();
}

void PickGauges::set_combo(int multiplier, bool owned) {
	const bool climbed = multiplier > combo_ || (multiplier > 1 && multiplier == combo_);
	combo_ = multiplier;
	has_combo_ = owned;
	update();
	if (!climbed || !running()) return;
	if (flaring_) flaring_->stop();
	flaring_ = tween();
	flaring_->run(0.45, [this](double share) {
		flare_ = 1 - share;
		redraw();
	}, Ease::QUAD_OUT);
}

void PickGauges::update() {
	const int fields = has_combo_ + (lucky_every_ > 0) + (catch_size_ > 0);
	set_visible(fields > 0);
	set_least({WIDTH, 2 * PAD + FIELD * fields});
	redraw();
}

// ---- Drawing

static constexpr double MIDDLE = PickGauges::WIDTH / 2;

static void caption(Canvas& canvas, const char* text, double top, const Color& color = CREAM_DIM) {
	canvas.text(text, {MIDDLE, top + 25}, {.font = &body(600), .size = 23, .color = color}, Across::CENTER);
}

void PickGauges::draw(Canvas& canvas) {
	BoxStyle ground = glass(18, 0);
	ground.fill.a = 0.86;
	ground.border_color = WHITE.with_alpha(0.16);
	canvas.box(ground, own_rect());
	double top = PAD;
	auto field = [&](bool shown, void (PickGauges::*draw)(Canvas&, double)) {
		if (!shown) return;
		if (top > PAD) canvas.line({14, top}, {WIDTH - 14, top}, WHITE.with_alpha(0.1), 2);
		(this->*draw)(canvas, top);
		top += FIELD;
	};
	field(has_combo_, &PickGauges::draw_combo);
	field(lucky_every_ > 0, &PickGauges::draw_lucky);
	field(catch_size_ > 0, &PickGauges::draw_drain);
}

void PickGauges::draw_combo(Canvas& canvas, double top) {
	const bool on = combo_ > 1;
	const Color hot = lerp(PINK, WHITE, 0.5 * flare_);
	caption(canvas, "COMBO", top, on ? CREAM : CREAM_DIM);
	const double size = 46 + 12 * flare_;
	const TextStyle figure{.size = size, .color = on ? hot : WHITE.with_alpha(0.3)};
	canvas.text("x" + std::to_string(combo_), {MIDDLE, top + 58 + 0.36 * size}, figure, Across::CENTER);
	Dots dots;
	constexpr int LAMPS = Run::COMBO_MAX - 1;
	for (int i = 0; i < LAMPS; ++i) {
		const Vec2 at(MIDDLE + 24 * (i - (LAMPS - 1) / 2.0), top + 98);
		const bool lit = i < combo_ - 1;
		if (lit) dots.circle(at, 10, hot.with_alpha(0.3));
		dots.circle(at, 6.5, lit ? hot : Color(0.32, 0.28, 0.36));
	}
	dots.draw(canvas);
}

// A ring of lamps that fills up clockwise to the lucky one at its top, around the drops still to go.
void PickGauges::draw_lucky(Canvas& canvas, double top) {
	caption(canvas, "LUCKY", top);
	const Vec2 middle(MIDDLE, top + 71);
	const int last = lucky_every_ - 1;
	const bool next = lucky_ == last;  // the next drop is the lucky one
	const Color lucky = RED.lightened(0.15);
	Dots dots;
	for (int i = 0; i <= last; ++i) {
		const double angle = TAU * (i + 1) / lucky_every_ - PI / 2;
		const Vec2 at = middle + Vec2(std::cos(angle), std::sin(angle)) * 32;
		const Color tone = i == last ? lucky : GOLD;
		const bool lit = i < lucky_;
		if (lit || (i == last && next)) dots.circle(at, 10, tone.with_alpha(0.3));
		dots.circle(at, i == last ? 8 : 6.5, lit || (i == last && next) ? tone : tone.darkened(0.62));
	}
	dots.draw(canvas);
	const TextStyle figure{.size = 32, .color = next ? lucky : CREAM};
	canvas.text(std::to_string(lucky_every_ - lucky_), middle + Vec2(0, 12), figure, Across::CENTER);
}

void PickGauges::draw_drain(Canvas& canvas, double top) {
	caption(canvas, "DRAIN", top);
	const Rect tray(12, top + 42, WIDTH - 24, 58);
	canvas.box({.fill = BLACK.with_alpha(0.45), .border = 2, .border_color = Color(0.72, 0.74, 0.78, 0.7), .radius = 10}, tray);
	const int columns = (catch_size_ + 1) / 2;
	const double slot = (tray.size.x - 8) / columns, radius = std::min(0.43 * slot, 11.0);
	Dots dots;
	for (int i = 0; i < catch_size_; ++i) {
		// The lower row fills first.
		const Vec2 at = tray.position + Vec2(4 + slot * (i % columns + 0.5), i < columns ? 42 : 17);
		if (i >= caught_) {
			dots.circle(at, 2.5, WHITE.with_alpha(0.18));
			continue;
		}
		dots.circle(at + Vec2(0, 1.5), radius, GOLD.darkened(0.35));
		dots.circle(at, radius, GOLD);
	}
	dots.draw(canvas);
}
