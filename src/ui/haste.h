#pragma once

#include "engine/base/clock.h"
#include "engine/tree/tree.h"

// A finger that hammers, or comes back to where a key was, doesn't mean what has just come there.
class Haste {
public:
	void begin() { until_ = Clock::msec() + std::lround(Tree::NEW_SECONDS * 1000); }
	bool on() const { return Clock::msec() < until_; }

private:
	int64_t until_ = 0;
};
