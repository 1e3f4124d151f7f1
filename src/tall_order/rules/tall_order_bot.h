#pragma once

#include "src/tall_order/rules/tall_order_game.h"

// Plays a tower by itself: it lets the row pass now and then, aims a little beside the tower, more so the faster the row
// is, and taps on the first frame past its aim. It never takes the minor prize.
class TallOrderBot {
public:
	static constexpr double JITTER = 0.04;  // how far it aims off, per unit of speed
	static constexpr double THINK = 2.0;    // seconds before it climbs on

	explicit TallOrderBot(uint64_t seed = 1) : rng_(seed) {}

	// Once a frame; true when it taps now.
	bool step(TallOrderGame& game, double delta);

private:
	Random rng_;
	int row_ = -1;   // for which it made up its mind
	int skips_ = 0;  // times that the row may still pass
	double aim_ = 0, last_ = 0, think_ = 0;

	void make_up_its_mind(const TallOrderGame& game);
	double scatter();
};
