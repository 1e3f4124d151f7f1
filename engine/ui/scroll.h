#pragma once

#include "engine/ui/boxes.h"

// A window on something longer than itself, moved by dragging. It follows the finger once that has
// gone 14 pixels along the list; whatever was held below it is then let go without acting. It rolls
// on after a flick, gives a little beyond its ends, and a touch stops it. Across its way the content
// gets the window's width; along it, at least its length.
class Scroll : public Container {
public:
	enum Way { ACROSS, DOWN };
	explicit Scroll(Way way = DOWN, std::string name = "");

	static constexpr double DEAD_ZONE = 14;

	// How much of the content has gone by, from 0 to `most_offset`.
	double offset() const { return offset_; }
	void set_offset(double to);
	double most_offset() const;
	// Brings the start of something in it to the start of the window, as far as the list reaches.
	double offset_of(const Control& inside);
	void show_at_start(const Control& inside) { set_offset(offset_of(inside)); }

	Signal<> started;        // a finger began to drag it
	Signal<> scrolled;       // the offset changed
	Signal<> range_changed;  // the content or the window has another length

	// A bar at the far edge, seen while there is something to scroll; its width is always kept free. 0: none.
	// A mouse can drag it; fingers drag the content there as anywhere.
	void set_bar(double width, const Ground& rail, const Ground& grip);

protected:
	double content_least(int axis) const override;
	void arrange(int axis) override;
	void laid_out() override;
	void draw(Canvas& canvas) override;
	void frame(double delta) override;
	void finger(const Finger& finger) override;
	bool seizes(const Finger& press) override { return finger_ < 0 && press.inside && (rolling() || on_bar(press)); }
	bool watches() const override { return true; }

private:
	Way way_;
	double offset_ = 0;
	double pull_ = 0;   // beyond an end
	double speed_ = 0;  // pixels a second
	double range_ = 0, window_ = 0;  // as last told

	int finger_ = -1;
	bool dragging_ = false;
	std::optional<double> grip_held_;  // by a mouse, so many pixels from its start
	Vec2 gone_{0, 0};     // by the finger, before it drags
	double dragged_ = 0;  // since the last frame

	double bar_width_ = 0;
	Ground rail_ground_;
	Ref<Panel> grip_;

	Control* content() const;
	Rect rail() const;
	Rect grip() const;
	bool on_bar(const Finger& press) const;
	bool turn(const Vec2& notches);
	void take_bar(const Finger& finger);
	void drag_bar(double to);
	bool rolling() const { return speed_ != 0 || pull_ != 0; }
	void drag(double by);
	void slide(double offset, double pull);
};
