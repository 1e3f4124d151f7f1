#pragma once

#include "src/ui/touch_button.h"

// Fills the tank or mends the hull. A bar at its foot shows how much is there.
class ServiceKey : public TouchButton {
public:
	ServiceKey(const std::string& name, const Color& color);
	void show(double level, double full, const std::string& unit, const std::string& offer, bool enabled);

protected:
	void draw(Canvas& canvas) override;

private:
	const Color color_;
	double share_ = 0;
};
