#pragma once

#include "src/pusher/hud/charge_button.h"

// Shoves the table. A lamp for every charge of the last refill goes out as they are spent.
class NudgeButton : public ChargeButton {
public:
	static constexpr int MOST_LAMPS = 5;

	NudgeButton() : ChargeButton("Nudge") {}
	void set_charges(int charges);
	int lamps() const { return lamps_; }

protected:
	void draw(Canvas& canvas) override;

private:
	int lamps_ = 1;
};
