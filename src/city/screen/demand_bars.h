#pragma once

#include "engine/ui/control.h"

#include <array>

// How much homes, shops and works are wanted: bars up from the middle, or down where there are too many.
class DemandBars : public Control {
public:
	using Want = std::array<float, 3>;  // -1 to 1

	DemandBars() : Control("Demand") {}
	void show(const Want& want);

protected:
	void draw(Canvas& canvas) override;

private:
	Want want_{};
};
