#pragma once

#include "src/claw/rules/butter_machine.h"

// Plays the claw by itself: it takes one of the highest plush, steers over it as a fair player would, not quite to the
// middle, waits for the claw to hang still and drops. All its draws are the machine's.
class ButterBot {
public:
	explicit ButterBot(ButterMachine& machine) : machine_(machine) {}

	void step(double delta);
	static Vec2 target(ButterMachine& machine);

private:
	ButterMachine& machine_;
	std::optional<Vec2> aim_;
	double still_ = 0;  // seconds over its aim
};
