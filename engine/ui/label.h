#pragma once

#include "engine/ui/control.h"
#include "engine/ui/ground.h"

// A text. Lets touches through.
class Label : public Control {
public:
	explicit Label(std::string text = "", const TextStyle& style = {}, std::string name = "")
		: Control(std::move(name)), text_(std::move(text)), style_(style) {}

	const std::string& text() const { return text_; }
	void set_text(std::string to);
	// Every label has its own.
	const TextStyle& style() const { return style_; }
	void set_style(const TextStyle& to);
	const Color& color() const { return style_.color; }
	void set_color(const Color& to);
	double font_size() const { return style_.size; }
	void set_font_size(double to);

	void set_align(Across across, Down down = Down::CENTER);
	// Breaks lines at its width; so many at most (0: all).
	void set_wrap(bool wrap, int most_lines = 0);
	// What is too long is cut at its edge, or ends in "…". Its text then asks for no width.
	enum Cut { NEVER, AT_EDGE, ELLIPSIS };
	void set_cut(Cut cut);
	void set_line_spacing(double to);
	void set_ground(Ground to);

	// As laid out in the present width.
	const TextLayout& lines() const;
	// Something of the text is missing, without an ellipsis that says so.
	bool overflows() const;
	std::string shown_text() const override { return text_; }

protected:
	double content_least(int axis) const override;
	void draw(Canvas& canvas) override;

private:
	std::string text_;
	TextStyle style_;
	Across across_ = Across::LEFT;
	Down down_ = Down::CENTER;
	TextFlow flow_;
	Cut cut_ = NEVER;
	Ground ground_;
	mutable TextLayout lines_;
	mutable double lines_width_ = -1;  // for which they were made

	void text_changed();
};
