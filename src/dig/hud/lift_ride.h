#pragma once

#include "engine/ui/control.h"

namespace DigWidgets {

// The winch lowers the rig to its beacon: the shaft rushes by until one is there. It covers the jump, and takes every
// touch meanwhile.
class LiftRide : public Control {
public:
	static constexpr double LENGTH = 1.35, OPENS = 0.35;  // seconds; the last of them show what is there

	LiftRide();
	void go(int metres);

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	int metres_ = 0;
	double t_ = 0;
};

}  // namespace DigWidgets
