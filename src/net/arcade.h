#pragma once

#include "engine/base/value.h"

// The way to the online services from everywhere in the app, and what they leave for the coin
// pusher to find when it opens.
class Arcade {
public:
	// False turns every online service off.
	static bool enabled;
	// The daily run ("date", "seed") or the duel that the pusher is opened for. Whoever opens it
	// sets one; the pusher reads and clears it.
	static Map pending_daily;
	static std::string pending_duel_id;

	// One seed for everyone who holds the same text.
	static int64_t seed_int(const Value& value);
};
