#pragma once

#include "src/dig/rules/dig_data.h"

// What shapes a trip besides DigData's tables: how the rig drives and burns, and how what may hit it behaves. Changing a
// figure begins a new season on the public board.
struct DigFigures {
	static constexpr double DT = 1.0 / 60.0;
	static constexpr double GRAVITY = 16.0;
	static constexpr double MAX_FALL = 14.0;
	static constexpr double RIG_W = 0.78;
	static constexpr double RIG_H = 0.74;
	static constexpr double SURFACE = -0.3705;  // the rig's centre on the ground line
	static constexpr double MOUTH = -0.12;      // down to here the ground line catches it
	static constexpr double STORE_HIGH = -1.5;  // the store is reached below this,
	static constexpr double STORE_REACH = 1.1;  // and so far to either side
	static constexpr int CEILING = -9;          // solid above
	static constexpr double BURN_IDLE = 0.1;    // litres a second
	static constexpr double BURN_DRIVE = 0.22;
	static constexpr double BURN_THRUST = 0.7;
	static constexpr double BURN_DIG = 0.55;
	static constexpr double THRUST_AT = 0.3;  // of the stick
	static constexpr double DIG_AT = 0.5;
	static constexpr double DEAD = 0.18;
	static constexpr double SKYHOOK_TIME = 1.6;
	static constexpr double HOME_SLACK = 1.3;

	static constexpr double SAFE_LAND = 10.0;  // tiles/s
	static constexpr double LAND_HIT = 2.5;    // hull points for each beyond
	static constexpr double SLIP = 5.0;        // round corners
	static constexpr double AIR_BRAKE = 40.0;
	static constexpr int SEEK = 3;  // columns to either side for an opening overhead
	static constexpr double CENTRE = 1.5;
	static constexpr double HOLD_PAUSE = 0.3;  // until a held arrow goes on
	static constexpr double UNDO = 3.0;        // a dig runs back so much faster
	static constexpr double HOVER = 0.6;
	static constexpr double RUN_ON = 0.45;
	static constexpr double OWED_AIR = 1.0;
	static constexpr double LINGER = 0.8;
	static constexpr double GLIDE_EASE = 54.0;

	static constexpr double STREAK_TIME = 1.0;
	static constexpr double STREAK_STEP = 0.1;
	static constexpr double STREAK_CAP = 1.5;
	static constexpr double WEAR_EVERY = 0.5;

	static constexpr int ROCKS = 32;
	enum { ROCK_NOBODY, ROCK_RIG, ROCK_TRAP, ROCK_QUAKE, ROCK_ROOF };  // who loosened it
	static constexpr double ROCK_REACH = RIG_W * 0.5 + 0.42;
	static constexpr double LOOSE_WAIT = 0.55;
	static constexpr int GAS_TELL = 6;  // ticks
	static constexpr int CREATURE_TELL = 6;
	enum { HOLLOW_SEALED, HOLLOW_OPEN, HOLLOW_DOWN, HOLLOW_NONE };
	static constexpr int HANDOUTS = 3;  // on each claim
};
