/*
 * Rolls a label from the number it shows to a new one with one tween, and pops it in white with
 * another. `value_` is the goal and changes at once, while `shown_` follows through `show`, which
 * writes the text. When the label stops running, both end and it stands at its value in its rest
 * colour.
 */
#include "src/ui/rolling_number.h"

#include "src/ui/ui_kit.h"

std::unique_ptr<RollingNumber> RollingNumber::create(double size, const Color& color, Across across) {
	return std::unique_ptr<RollingNumber>(new RollingNumber({.size = size, .color = color}, across));
}

RollingNumber::RollingNumber(const TextStyle& style, Across across) : Label("0", style), rest_(style.color), across_(across) {
	set_align(across);
	UiKit::lit(*this);
}

void RollingNumber::set_value(int64_t to, bool bump) {
	const double way = std::abs(static_cast<double>(to) - shown_);
	const bool another = std::exchange(value_, to) != to;
	if (!running() || way < 2) {
		arrive();
	} else if (!rolls() || (another && shown_ != from_)) {  // begun anew in every frame, it would never move
		if (roll_) roll_->stop();
		from_ = shown_;
		roll_ = tween();
		// Takes 0.03 seconds a step, within 0.14 to 0.5: 10 steps take 0.3. `value_` is read anew
		// each time, so a goal changed before the roll has moved needs no new roll.
		roll_->run(clamped(way * 0.03, 0.14, 0.5), [this](double share) { show(lerp(from_, static_cast<double>(value_), share)); }, Ease::QUAD_OUT);
	}
	if (bump && running()) pop();
}

void RollingNumber::arrive() {
	if (roll_) roll_->stop();
	show(static_cast<double>(value_));
}

void RollingNumber::settle() {
	if (rolls()) arrive();
	if (pop_ && !pop_->over()) set_rest_color(rest_);
}

// Behind a pause card stands what is so.
void RollingNumber::running_changed() {
	if (!running()) settle();
}

void RollingNumber::set_rest_color(const Color& to) {
	rest_ = to;
	// Else the pop would go on towards the old colour.
	if (pop_) pop_->stop();
	set_scale(1);
	set_color(to);
	UiKit::lit(*this);
}

void RollingNumber::show(double number) {
	shown_ = number;
	set_text(form_(rounded(number)));
}

void RollingNumber::set_form(std::string (*form)(int64_t)) {
	form_ = form;
	show(shown_);
}

void RollingNumber::pop() {
	if (pop_) pop_->stop();
	const double free = (size().x - lines().size().x) / 2;  // on each side, if it stood in the middle
	// Pops around the text's middle, not the label's: text 120 wide at the left of 200 puts the
	// pivot at 60.
	const double aside = across_ == Across::LEFT ? -free : across_ == Across::RIGHT ? free : 0;
	set_pivot(size() / 2.0f + Vec2(aside, 0));
	set_scale(1.24);
	set_color(WHITE);
	pop_ = tween();
	pop_->to(*this, &RollingNumber::scale, &RollingNumber::set_scale, Vec2(1), 0.26, Ease::BACK_OUT);
	pop_->together().to(*this, &RollingNumber::color, &RollingNumber::set_color, rest_, 0.3);
}

void RollingNumber::paint() {
	TextStyle painted = style();
	painted.shadow_color = BLACK.with_alpha(0.14);
	painted.shadow_size = 0;
	painted.shadow_offset = {0, 8};
	set_style(painted);
}
