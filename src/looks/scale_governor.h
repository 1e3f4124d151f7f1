#pragma once

#include "engine/tree/node.h"

// Draws the 3D picture coarser on a phone that can't keep up: a step at a time, and never finer again.
class ScaleGovernor : public Node {
public:
	ScaleGovernor();

protected:
	void frame(double delta) override;

private:
	double slow_ = 0, settled_ = 0;  // seconds
	double best_frames_ = 50;        // a second
};
