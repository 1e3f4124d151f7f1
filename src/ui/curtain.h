#pragma once

#include "engine/canvas/item.h"

class Tween;

// The dark between two scenes: it lies over whatever opens, and lifts at once. One for the whole app.
class Curtain : public CanvasLayer {
public:
	static constexpr double LIFT = 0.3;  // seconds

	Curtain() : CanvasLayer("Curtain", 100) { set_in_pause(InPause::GOES_ON); }

protected:
	void enter() override;

private:
	std::shared_ptr<Tween> lifting_;
};
