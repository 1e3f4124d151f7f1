#pragma once

#include "engine/canvas/item.h"

class DigView;

// What the radar tells, over the darkness: a ring that sweeps outward, and blips where something lies. A sealed hollow is
// a dark patch that hides all in it.
class RadarLook : public CanvasItem {
public:
	explicit RadarLook(const DigView& view);

	bool dirty = true;  // the world changed

protected:
	void frame(double delta) override;

private:
	class Blips;
	class Sweep;
	const DigView& view_;
	Blips& blips_;
	Sweep& sweep_;
	Vec2i tile_{-99, -99};  // the rig's
	double phase_ = 0;      // of the sweep, 0 to 1
};
