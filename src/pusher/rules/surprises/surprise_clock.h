#pragma once

#include "engine/base/value.h"
#include "engine/tree/signal.h"
#include "src/pusher/rules/surprises/surprise.h"

#include <unordered_map>

class Coin;
class Run;

// Schedules the random events of a table. The table ticks it after its machine and stops it when
// it leaves the scene. Nothing is scheduled while it has no surprises to choose from.
class SurpriseClock : public Object {
public:
	bool enabled = true;
	Ref<Run> run;

	Signal<Surprise&> started, ended;

	void round_started(int) {}
	void tick(double) {}
	void stop() {}
	void run_over() {}

	// `numbers`: of the coins on the table.
	Map spot_state(const std::unordered_map<const Coin*, int>&) const { return {}; }
	void restore_spot(const Map&, const std::vector<Ref<Coin>>&) {}
};
