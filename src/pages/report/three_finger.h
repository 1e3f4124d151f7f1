#pragma once

#include "engine/tree/touch.h"

#include <map>

// Tells a tap with three fingers at once from everything else that hands do on a screen.
class ThreeFinger {
public:
	static constexpr int64_t LAND_MS = 250;  // from the first finger down to the last
	static constexpr int64_t HOLD_MS = 450;  // for each of them
	static constexpr double SLOP = 40;       // pixels that it may wander

	// True when this touch ends such a tap.
	bool feed(const Touch& touch, int64_t now_msec);
	// The third finger has just landed with the others.
	bool together() const { return !spoiled_ && landings_ == 3; }
	void reset();

private:
	struct Finger {
		Vec2 landed{0, 0};
		int64_t since = 0;
		bool down = true;
	};
	std::map<int, Finger> fingers_;
	int64_t began_ = 0;
	int landings_ = 0;
	bool spoiled_ = false;

	void land(const Touch& touch, int64_t now);
};
