#pragma once

#include "engine/ui/button.h"
#include "src/dig/view/rig/rig_drawing.h"
#include "src/dig/yard/yard.h"

// The player's rig in its garage, with all that it has and wears. It bounces when something
// was fitted; tapped, it honks. Have it redrawn whenever it may look different.
class RigStand : public Button {
public:
	static constexpr double HEIGHT = 330;

	explicit RigStand(const Yard& yard);
	void bounce();

protected:
	void laid_out() override { set_clip(own_rect()); }  // masts may be higher than the garage
	void frame(double delta) override;
	void draw(Canvas& canvas) override;

private:
	const Yard yard_;
	RigMotion motion_;
	RigGears gears_;
	double bouncing_ = 0;  // seconds left
};
