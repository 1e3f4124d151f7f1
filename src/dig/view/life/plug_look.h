#pragma once

#include "engine/ui/control.h"

class DigView;

// The flood that lifts the rig out once the plug is pulled, over everything else on the screen.
class PlugLook : public Control {
public:
	static constexpr double LENGTH = 6.5;

	explicit PlugLook(DigView& view);

	void pulled();
	double strength() const;  // 0 to 1

protected:
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	DigView& view_;
	double t_ = -1;  // since the pull; negative: none is running
	MaterialRef material_;
};
