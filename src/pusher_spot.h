#pragma once

#include "engine/base/random.h"

// What the coin pusher leaves on the disk so that a run goes on where it stood.
class PusherSpot {
public:
	// A generator's place as [seed, state]; anything else than such a pair leaves it as it is.
	static Value dice(const Random& rng);
	static void set_dice(Random& rng, const Value& stored);
};
