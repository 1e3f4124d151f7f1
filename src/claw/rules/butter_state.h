#pragma once

#include "src/claw/rules/butter_hoist.h"

// The figures of one run, as its resume file holds them.
struct ButterState {
	enum State { FILLING, AIM, DROP, CLOSE, LIFT, CARRY, RELEASE, SETTLE, OVER };

	State state = OVER;
	bool in_run = false;
	int tries = 5;                    // left
	int prizes = 0, got = 0;          // won in this run, and in this try
	double aim_left = 20, timer = 0;  // seconds; the timer counts within the state
	double still = 0;                 // seconds for which the aiming claw has hung still
	bool moving = false;              // its motor runs
	ButterHoist hoist;

	template <class V>
	void fields(V& visit) {
		visit("state", state, OVER);
		visit("running", in_run);
		visit("tries", tries, 0, 100);
		visit("prizes", prizes, 0, 100);
		visit("got", got, 0, 100);
		visit("aim_left", aim_left, 0, 20);
		visit("timer", timer, 0, 100);
		visit("still", still, 0, 100);
		visit("moving", moving);
		hoist.fields(visit);
	}
};
