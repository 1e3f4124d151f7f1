#include "engine/ui/text_field.h"

#include "engine/base/text.h"

namespace {

Ref<TextField> writing;

constexpr double CARET_WIDTH = 4, BLINK = 0.5;

size_t letter_after(const std::string& text, size_t at) {
	if (at < text.size()) ++at;
	while (at < text.size() && !Text::starts_character(text[at])) ++at;
	return at;
}

size_t letter_before(const std::string& text, size_t at) {
	if (at > 0) --at;
	while (at > 0 && !Text::starts_character(text[at])) --at;
	return at;
}

int letters(std::string_view text) { return static_cast<int>(std::count_if(text.begin(), text.end(), Text::starts_character)); }

}  // namespace

TextField::TextField(std::string placeholder, const TextStyle& style, std::string name)
	: Control(std::move(name)), placeholder_(std::move(placeholder)), style_(style), placeholder_color_(style.color * Color(1, 1, 1, 0.4)) {
	set_touch_manner(TouchManner::TAKES);
	window_ = &make<Control>();
	window_->set_clips(true);
	selection_ = &window_->make<ColorBox>();
	letters_ = &window_->make<Label>("", style);
	caret_line_ = &window_->make<ColorBox>(style.color);
	for (Control* part : {static_cast<Control*>(selection_), static_cast<Control*>(caret_line_)}) {
		part->set_touch_manner(TouchManner::LETS_THROUGH);
		part->set_visible(false);
	}
	selection_->set_alpha(0.3);
	set_ground({}, {});
	show();
}

void TextField::set_text(std::string to) {
	text_ = std::move(to);
	put_caret(text_.size());
}

void TextField::set_align(Across across) {
	across_ = across;
	show();
}

void TextField::set_colors(const Color& placeholder, const Color& caret) {
	placeholder_color_ = placeholder;
	caret_line_->set_color(caret);
	show();
}

void TextField::set_ground(const Ground& plain, const Ground& focused) {
	plain_ = plain;
	focused_ = focused;
	window_->fill(plain.margins);
	content_changed();
	redraw();
}

double TextField::content_least(int axis) const {
	return plain_.margins.sum()[axis] + (axis == 1 ? std::ceil(style_.font->line_height(style_.size)) : 0);
}

void TextField::draw(Canvas& canvas) { (has_focus() ? focused_ : plain_).draw(canvas, own_rect()); }

// Letters that fit stand as aligned; longer texts slide so that the caret stays in sight.
void TextField::show() {
	letters_->set_text(text_.empty() ? placeholder_ : text_);
	letters_->set_color(text_.empty() ? placeholder_color_ : style_.color);
	double room = window_->size().x, height = window_->size().y;
	double width = style_.font->width(letters_->text(), style_.size);
	double before = style_.font->width(text_.substr(0, caret_), style_.size);
	double spare = room - width - CARET_WIDTH;
	double left = across_ == Across::LEFT ? 0 : across_ == Across::CENTER ? spare / 2 : spare;
	if (spare < 0) left = !has_focus() ? 0 : clamped(letters_->position().x, std::max(spare, -before), std::min(0.0, room - CARET_WIDTH - before));
	letters_->place({left, 0, width, height});
	selection_->place({left, 0, width, height});
	selection_->set_color(caret_line_->color());
	selection_->set_visible(all_selected_ && !text_.empty());
	double line = style_.font->line_height(style_.size);
	caret_line_->place({left + before, (height - line) / 2, CARET_WIDTH, line});
}

void TextField::put_caret(size_t at) {
	caret_ = at;
	all_selected_ = false;
	if (has_focus()) {
		caret_line_->set_visible(true);
		blinking_->restart();
	}
	show();
}

// ---- Writing

void TextField::edit(size_t from, size_t to, std::string_view with) {
	std::string before = text_;
	text_.replace(from, to - from, with);
	put_caret(from + with.size());
	if (text_ != before) changed.emit(text_);
}

void TextField::type(std::string_view typed) {
	size_t from = all_selected_ ? 0 : caret_, to = all_selected_ ? text_.size() : caret_;
	std::string added;
	int room = most_letters_ > 0 ? most_letters_ - letters(text_) + letters(std::string_view(text_).substr(from, to - from)) : INT32_MAX;
	for (char c : typed) {
		if (static_cast<unsigned char>(c) < ' ') continue;
		if (Text::starts_character(c) && room-- <= 0) break;
		added += c;
	}
	if (!added.empty()) edit(from, to, added);
}

void TextField::key(int key) {
	switch (key) {
	case Typing::BACKSPACE:
		return all_selected_ ? edit(0, text_.size(), "") : edit(letter_before(text_, caret_), caret_, "");
	case Typing::DELETE:
		return all_selected_ ? edit(0, text_.size(), "") : edit(caret_, letter_after(text_, caret_), "");
	case Typing::LEFT: return put_caret(all_selected_ ? 0 : letter_before(text_, caret_));
	case Typing::RIGHT: return put_caret(all_selected_ ? text_.size() : letter_after(text_, caret_));
	case Typing::HOME: return put_caret(0);
	case Typing::END: return put_caret(text_.size());
	case Typing::ENTER: return submitted.emit(text_);
	case Typing::SELECT_ALL:
		put_caret(text_.size());
		all_selected_ = true;
		return show();
	}
}

// ---- Who has the keyboard

bool TextField::has_focus() const { return writing == this; }

void TextField::focus() {
	if (has_focus() || !in_tree() || !enabled()) return;
	Typing::give(this);
	blinking_ = every(BLINK, [this] { caret_line_->set_visible(!caret_line_->visible()); });
	put_caret(text_.size());
	all_selected_ = selects_all_;
	show();
	redraw();
	focused.emit();
}

void TextField::unfocus() {
	if (has_focus()) Typing::give(nullptr);
}

void TextField::leave() { unfocus(); }

// The caret goes to the nearest gap between letters.
void TextField::finger(const Finger& finger) {
	if (finger.phase != Touch::LIFT || !finger.inside || !enabled()) return;
	if (!has_focus()) return focus();
	Typing::show_keyboard();  // its own key may have closed it, which nobody is told
	double x = letters_->from_page(finger.on_page).x;
	size_t best = 0;
	for (size_t at = 0;; at = letter_after(text_, at)) {
		auto off = [&](size_t to) { return std::abs(style_.font->width(text_.substr(0, to), style_.size) - x); };
		if (off(at) < off(best)) best = at;
		if (at == text_.size()) break;
	}
	put_caret(best);
}

void Typing::show_keyboard() {
	if (screen_keyboard) screen_keyboard(writing != nullptr, writing ? writing->page_rect() : Rect());
}

void Typing::give(TextField* field) {
	Ref<TextField> last = writing;
	writing = field;
	show_keyboard();
	if (!last) return;
	last->blinking_->stop();
	last->caret_line_->set_visible(false);
	last->all_selected_ = false;
	last->show();
	last->redraw();
	last->unfocused.emit();
}

TextField* Typing::field() { return writing.get(); }

bool Typing::text(std::string_view typed) {
	if (!writing) return false;
	writing->type(typed);
	return true;
}

std::string Typing::selected() { return writing && writing->all_selected_ ? writing->text_ : ""; }

bool Typing::key(Key key) {
	if (!writing) return false;
	writing->key(key);
	return true;
}
