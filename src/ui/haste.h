#pragma once

#include "engine/base/clock.h"

// A finger that hammers, or comes back to where a key was, doesn't mean what has just come there.
class Haste {
public:
	void begin(int64_t msec = 400) { until_ = Clock::msec() + msec; }
	bool on() const { return Clock::msec() < until_; }

private:
	int64_t until_ = 0;
};
