#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigHull;
class DigJobs;

// What the rig is in: its stratum, with the heat and the pressure there, water and lava.
class DigElements : DigPiece {
public:
	DigElements(DigMine& mine, DigHull& hull, DigJobs& jobs) : DigPiece(mine), hull_(hull), jobs_(jobs) {}

	void watch_layer();
	void watch_water();
	void wear(double dt);

	// On the way out of it all.
	void leave_water();
	void end_strain();

private:
	DigHull& hull_;
	DigJobs& jobs_;

	void set_strain(double& rate, double now, DigTrip::Hurt cause);
};
