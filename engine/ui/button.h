#pragma once

#include "engine/ui/control.h"
#include "engine/ui/ground.h"

// Something to press, with a text, child controls that stand free on it, or both. Any finger will
// do, while others are busy elsewhere; the first one on it counts.
class Button : public Control {
public:
	explicit Button(std::string text = "", const TextStyle& style = {}, std::string name = "");

	Signal<> down;     // a finger went down on it
	Signal<> up;       // that finger lifted, or was taken away
	Signal<> pressed;  // it lifted on the button (or went down, see below)
	void set_acts_on_press(bool on) { acts_on_press_ = on; }

	const std::string& text() const { return text_; }
	void set_text(std::string to);
	const TextStyle& style() const { return style_; }  // its colour is the one at rest
	void set_style(const TextStyle& to);
	void set_font_size(double to);

	// How it looks when. What has no look of its own takes that at rest, HOVER_PRESSED that of PRESSED.
	enum State { REST, HOVER, PRESSED, HOVER_PRESSED, DISABLED, STATES };
	State state() const;
	const Ground& ground(State state) const;
	void set_ground(State state, Ground to);
	void set_ground(const Ground& to);  // all states alike
	const Color& text_color(State state) const;
	void set_text_color(State state, const Color& to);

	bool held() const { return finger_ >= 0; }
	std::string shown_text() const override { return text_; }

protected:
	double content_least(int axis) const override;
	void draw(Canvas& canvas) override;
	void finger(const Finger& finger) override;
	void hover_changed() override;
	void enabled_changed() override;

private:
	std::string text_;
	TextStyle style_;
	std::optional<Ground> grounds_[STATES];
	std::optional<Color> colors_[STATES];
	int finger_ = -1;
	bool inside_ = false, acts_on_press_ = false;
};
