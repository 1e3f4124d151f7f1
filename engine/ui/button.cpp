/*
 * A button follows one finger at a time and derives its look from that. `finger` keeps `finger_`
 * and `inside_` up to date and emits the signals; `state` combines them with hovering and being
 * enabled, and `draw` picks ground and text colour for that state. Looks that were not set fall
 * back step by step to the one at rest.
 */
#include "engine/ui/button.h"

Button::Button(std::string text, const TextStyle& style, std::string name)
	: Control(std::move(name)), text_(std::move(text)), style_(style) {
	set_touch_manner(TouchManner::TAKES);
}

void Button::set_text(std::string to) {
	if (to == text_) return;
	text_ = std::move(to);
	content_changed();
	redraw();
}

void Button::set_style(const TextStyle& to) {
	style_ = to;
	content_changed();
	redraw();
}

void Button::set_font_size(double to) {
	if (to == style_.size) return;
	style_.size = to;
	content_changed();
	redraw();
}

// ---- Looks

Button::State Button::state() const {
	if (!enabled()) return DISABLED;
	// A finger that slid off still holds the button, but it no longer looks pressed.
	if (held() && inside_) return hovered() ? HOVER_PRESSED : PRESSED;
	return hovered() ? HOVER : REST;
}

// The next look to try: HOVER_PRESSED goes to PRESSED, and everything else to REST, where the
// search ends.
static Button::State instead(Button::State state) { return state == Button::HOVER_PRESSED ? Button::PRESSED : Button::REST; }

const Ground& Button::ground(State state) const {
	static const Ground none;
	if (grounds_[state]) return *grounds_[state];
	return state == REST ? none : ground(instead(state));
}

const Color& Button::text_color(State state) const {
	if (colors_[state]) return *colors_[state];
	return state == REST ? style_.color : text_color(instead(state));
}

void Button::set_ground(State state, Ground to) {
	grounds_[state] = std::move(to);
	content_changed();
	redraw();
}

void Button::set_ground(const Ground& to) {
	// With the others emptied, every state falls back to the ground at rest.
	for (auto& ground : grounds_) ground.reset();
	set_ground(REST, to);
}

void Button::set_text_color(State state, const Color& to) {
	colors_[state] = to;
	redraw();
}

void Button::hover_changed() { redraw(); }

void Button::enabled_changed() {
	redraw();
	if (enabled() || !held()) return;
	// Let go before the signal, so that listeners find `held()` false and the later lift of this
	// finger is ignored. No `pressed` follows.
	finger_ = -1;
	up.emit();
}

// The look at rest decides the size, so that pressing never moves the neighbours.
double Button::content_least(int axis) const {
	double text = 0;
	if (!text_.empty()) text = std::ceil(TextLayout(text_, *style_.font, style_.size).size()[axis]);
	return text + ground(REST).margins.sum()[axis];
}

void Button::draw(Canvas& canvas) {
	const Ground& ground = this->ground(state());
	ground.draw(canvas, own_rect());
	if (text_.empty()) return;
	TextStyle style = style_;
	style.color = text_color(state());
	canvas.text(TextLayout(text_, *style_.font, style_.size), ground.margins.inside(own_rect()), style, Across::CENTER, Down::CENTER);
}

// ---- Pressing

// What a listener does may end the button, so each signal is the last thing that happens.
void Button::finger(const Finger& finger) {
	if (finger.phase == Touch::PRESS) {
		if (held() || !enabled()) return;
		finger_ = finger.index;
		inside_ = true;
		redraw();
		Ref<Button> alive = this;
		down.emit();
		if (alive && acts_on_press_) pressed.emit();
		return;
	}
	if (finger.index != finger_) return;
	if (finger.phase == Touch::MOVE) {
		// Compared before it is overwritten: only crossing the edge changes the look.
		if (inside_ != finger.inside) redraw();
		inside_ = finger.inside;
		return;
	}
	finger_ = -1;
	redraw();
	// Settled before `up`, whose listeners may disable or end the button. A CANCEL gives `up`
	// alone.
	bool acts = finger.phase == Touch::LIFT && finger.inside && enabled() && !acts_on_press_;
	Ref<Button> alive = this;
	up.emit();
	if (alive && acts) pressed.emit();
}
