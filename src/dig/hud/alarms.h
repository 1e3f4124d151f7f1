#pragma once

#include "engine/ui/control.h"

namespace DigWidgets {

// A glow along the screen's edges: a blow, a warning. One at a time.
class Edge : public Control {
public:
	static constexpr double DEPTH = 90;

	Edge();
	void flash(const Color& color, double seconds, bool beat = false);

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	Color color_;
	double left_ = 0, whole_ = 1;  // seconds
	bool beat_ = false;
};

// How long the roof of an opened hollow will hold. Hidden while there is none.
class RoofRing : public Control {
public:
	static constexpr double SIDE = 148, RADIUS = 54;
	static constexpr double AMBER = 0.5, RED = 0.25;  // of the time left

	RoofRing();
	void show_clock(double left, double whole);  // seconds; every frame, as long as it runs
	void clear();
	double fraction() const { return clamped(left_ / whole_, 0, 1); }

	static Color colour_for(double fraction);
	static std::string words(double seconds);

protected:
	void draw(Canvas& canvas) override;

private:
	double left_ = -1, whole_ = 1;
};

}  // namespace DigWidgets
