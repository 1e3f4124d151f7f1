#pragma once

#include "src/pusher/hud/charge_button.h"

// Lets coins rain, and tells how many.
class RainButton : public ChargeButton {
public:
	RainButton() : ChargeButton("Rain") {}
	void set_charges(int charges, int coins);
	int coins() const { return coins_; }

protected:
	void draw(Canvas& canvas) override;

private:
	int coins_ = 12;
};
