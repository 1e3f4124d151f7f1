#pragma once

#include "engine/ui/control.h"
#include "src/dig/game/state/dig_mine.h"

namespace DigWidgets {

// Fuel and hull as tubes, the bay as a dial. What runs short blinks, below ground.
class Gauges : public Control {
public:
	static constexpr Color FUEL_COL{1.0, 0.72, 0.2}, HULL_COL{0.45, 0.95, 1.0};
	static constexpr double LOW = 0.25;
	static constexpr double EASE = 0.9;   // of a tube a second
	static constexpr double JUMP = 0.5;   // a step larger than that shows at once
	static constexpr int BLINK = 320;     // msec

	Gauges() : Control("Gauges") {}
	void track(const DigMine& game, double delta = 0);  // once a frame, and when something changed

	double fuel_need = 0;  // litres: below that it runs short, whatever the tank holds; 0: nobody knows
	bool fuel_low() const { return now_.fuel_low; }
	bool hull_low() const { return now_.hull_low; }
	bool full() const { return now_.full; }
	double shown_fuel() const { return fuel_; }
	Vec2 cargo_point() const;  // of the parent: where finds fly to

protected:
	void draw(Canvas& canvas) override;

private:
	struct Reading {
		int cargo = 0, cap = 0;
		int64_t litres = 0, points = 0;
		bool fuel_low = false, hull_low = false, full = false, blink = false;
		bool operator==(const Reading&) const = default;
	} now_;
	double fuel_ = -1, hull_ = -1;              // as eased; -1: nothing was read yet
	double drawn_fuel_ = -1, drawn_hull_ = -1;

	double dial() const;  // 0 to 1
	void draw_tube(Canvas& canvas, const Rect& r, double share, const Color& color, bool low) const;
	void draw_dial(Canvas& canvas, const Vec2& at) const;
};

}  // namespace DigWidgets
