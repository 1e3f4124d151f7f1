#include "engine/ui/label.h"

// What was broken into lines no longer holds, whatever else changed.
void Label::text_changed() {
	lines_width_ = -1;
	content_changed();
	redraw();
}

void Label::set_text(std::string to) {
	if (to == text_) return;
	text_ = std::move(to);
	text_changed();
}

void Label::set_style(const TextStyle& to) {
	bool other_lines = to.font != style_.font || to.size != style_.size;
	style_ = to;
	if (other_lines) text_changed();
	else redraw();
}

void Label::set_color(const Color& to) {
	if (to == style_.color) return;
	style_.color = to;
	redraw();
}

void Label::set_font_size(double to) {
	if (to == style_.size) return;
	style_.size = to;
	text_changed();
}

void Label::set_align(Across across, Down down) {
	if (across == across_ && down == down_) return;
	across_ = across;
	down_ = down;
	redraw();
}

void Label::set_wrap(bool wrap, int most_lines) {
	flow_.wrap = wrap;
	flow_.most_lines = most_lines;
	text_changed();
}

void Label::set_cut(Cut cut) {
	cut_ = cut;
	flow_.ellipsis = cut == ELLIPSIS;
	set_clips(cut == AT_EDGE);
	text_changed();
}

void Label::set_line_spacing(double to) {
	flow_.line_spacing = to;
	text_changed();
}

void Label::set_ground(Ground to) {
	ground_ = std::move(to);
	text_changed();
}

const TextLayout& Label::lines() const {
	TextFlow flow = flow_;
	if (flow.wrap || cut_ == ELLIPSIS) flow.width = ground_.margins.inside(own_rect()).size.x;
	if (lines_width_ != flow.width) {
		lines_ = TextLayout(text_, *style_.font, style_.size, flow);
		lines_width_ = flow.width;
	}
	return lines_;
}

bool Label::overflows() const {
	Vec2 room = ground_.margins.inside(own_rect()).size + Vec2(1, 1);
	return cut_ != ELLIPSIS && (lines().cut() || lines().size().x > room.x || lines().size().y > room.y);
}

// In whole pixels, so that a text that got the width it asked for never has to wrap.
double Label::content_least(int axis) const {
	double content = axis == 0 && (flow_.wrap || cut_ != NEVER) ? 0 : std::ceil(lines().size()[axis]);
	return content + ground_.margins.sum()[axis];
}

void Label::draw(Canvas& canvas) {
	ground_.draw(canvas, own_rect());
	canvas.text(lines(), ground_.margins.inside(own_rect()), style_, across_, down_);
}
