#pragma once

#include "engine/canvas/item.h"

class DigView;

// The dark over everything, and the lamp's cone in it: shaders/dig/dark.glsl, over the whole screen. Each stratum has a
// darkness of its own, to which one's eyes have to get used.
class Darkness : public CanvasItem {
public:
	static constexpr double RAMP = 9;   // tiles from the surface until it is as dark as it gets
	static constexpr double GLOW = 1.9;  // tiles that the rig lights around itself

	explicit Darkness(const DigView& view);

	const MaterialRef material;
	void update(double delta);
	void at_once();  // its next update eases nothing
	void eat_lamp(double amount) { eaten_goal_ = clamped(amount, 0, 1); }

protected:
	void draw(Canvas& canvas) override;

private:
	const DigView& view_;
	double dark_ = -1, eaten_ = 0, eaten_goal_ = 0;
};
