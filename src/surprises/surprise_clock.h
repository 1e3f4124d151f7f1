#pragma once

// Schedules the random events of a table. The table ticks it after its machine and stops it when
// it leaves the scene. Nothing is scheduled while it has no surprises to choose from.
class SurpriseClock {
public:
	bool enabled = true;
	void tick(double) {}
	void stop() {}
};
