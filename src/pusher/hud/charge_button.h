#pragma once

#include "src/ui/touch_button.h"

// A dome to push on a cream plate, for something that a round gives a few charges of. Without any it is empty
// and can't be pressed; a refill makes it pop.
class ChargeButton : public TouchButton {
public:
	static constexpr Vec2 SIZE{238, 96};

	int charges() const { return charges_; }

protected:
	explicit ChargeButton(const char* name);

	void refill(int charges);
	// The plate with the dome, its name and a line below; answers the middle of the dome, which sinks when held.
	Vec2 draw_face(Canvas& canvas, const Color& dome, const char* name, const std::string& note);

private:
	int charges_ = 0;
	std::shared_ptr<Tween> pop_;
};
