#pragma once

#include "engine/ui/button.h"

// A button that no thumb misses: however small it looks, it takes touches in at least MIN_TOUCH
// pixels each way around its middle.
class TouchButton : public Button {
public:
	using Button::Button;
	static constexpr double MIN_TOUCH = 116;

	bool hit(const Vec2& at) const override;
};
