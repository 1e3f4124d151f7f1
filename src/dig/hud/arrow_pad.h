#pragma once

#include "engine/ui/control.h"

#include <optional>

namespace DigWidgets {

// Four arrows under the thumb that drives. It says what lies under a finger and shows what it is told; the fingers
// themselves are followed by whoever drives, since they may slide anywhere. Points are its parent's, directions are
// the rules': (0, -1) is up, (0, 0) is none.
class ArrowPad : public Control {
public:
	static constexpr Vec2i DIRS[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};
	static constexpr double SLOP = 20;  // a touch counts so far around it
	static constexpr double MID = 0.1;  // of its side: the middle has no direction
	static constexpr double KEEP = 1.35;  // a held arrow stays until the finger is clearly nearer to another
	static constexpr double STEER_DEAD = 0.25, STEER_FULL = 0.55;  // of the radius
	static constexpr double KNOB_REACH = 0.62;

	ArrowPad() : Control("ArrowPad") {}
	void place(const Vec2& corner, double cell);  // three cells each way

	bool has(const Vec2& at) const;
	Vec2i arrow_at(const Vec2& at, const Vec2i& was = {0, 0}) const;
	double steer_at(const Vec2& at) const;  // -1 to 1
	Vec2 middle() const { return rect().center(); }
	double radius() const { return size().x / 2; }

	void show_held(const Vec2i& dir);
	void show_thumb(const std::optional<Vec2>& at);
	void show_hints(const std::vector<Vec2i>& dirs);  // ringed: a find lies that way

protected:
	void draw(Canvas& canvas) override;

private:
	Vec2i held_{0, 0};
	std::vector<Vec2i> hints_;
	Vec2 knob_{0, 0};  // from the middle
	bool gripped_ = false;

	void draw_crescent(Canvas& canvas) const;
	void draw_arrow(Canvas& canvas, const Vec2i& dir) const;
	void draw_knob(Canvas& canvas) const;
};

// Two arrows for the button that moves the pad to the other hand.
class SwapGlyph : public Control {
public:
	SwapGlyph();

protected:
	void draw(Canvas& canvas) override;
};

}  // namespace DigWidgets
