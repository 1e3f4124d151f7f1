#pragma once

#include "engine/base/id.h"

class Run;

// The scene that a table stands in, as far as machines, looks and the keeper of the game left open know it.
class RunHost {
public:
	virtual ~RunHost() = default;
	virtual Run* current_run() = 0;  // null before there is one
	// Empty when there is nothing to come back to: a duel, a daily run.
	virtual Id machine_to_keep() const { return {}; }
	virtual bool paused() const { return false; }
};
