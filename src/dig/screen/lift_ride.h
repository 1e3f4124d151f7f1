#pragma once

#include "engine/ui/control.h"
#include "src/dig/view/rig/rig_drawing.h"

class DigView;

// The winch lowers the rig to its beacon: the shaft rushes by until one is there. It covers the jump, and takes every
// touch meanwhile. Its owner holds the game until it is over.
class LiftRide : public Control {
public:
	static constexpr double LENGTH = 1.35, OPENS = 0.35;  // seconds; the last of them show what is there

	LiftRide();
	void go(const DigView& view);
	Signal<> over;

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	const DigView* view_ = nullptr;
	int metres_ = 0;
	double t_ = 0;
	RigMotion motion_;
	RigGears gears_;

	double way() const;    // 0 to 1
	double speed() const;  // the same
	double gone() const;   // where the first girder is
	void draw_rock(Canvas& canvas) const;
	void draw_shaft(Canvas& canvas) const;
	void draw_rig(Canvas& canvas, const Vec2& at, double left) const;
};
