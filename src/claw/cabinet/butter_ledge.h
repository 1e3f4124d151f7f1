#pragma once

#include "src/claw/rules/butter_machine.h"
#include "src/looks/parts.h"

// The ledge before the glass with a stick and a button that do what the player does below them.
class ButterLedge : public Spatial {
public:
	explicit ButterLedge(ButterMachine& machine);

	void press() { press_ = 1; }
	void set_swapped(bool on);  // the stick stands on the right

protected:
	void frame(double delta) override;

private:
	ButterMachine& machine_;
	Spatial &stick_seat_, &button_seat_;
	Spatial *stick_, *button_;
	Vec2 lean_{0, 0};
	double press_ = 0;  // 1 to 0
};
