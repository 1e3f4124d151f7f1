#pragma once

#include "engine/base/value.h"

class ArcadeClient;
class AutoUpdater;
class Tree;

// The way to the online services from everywhere in the app, and what they leave for the coin
// pusher to find when it opens.
class Arcade {
public:
	// False turns every online service off.
	static bool enabled;
	// Made when it is first asked for, and from then on a child of the tree's root. Null where there is none: in a
	// store build, and while services are off.
	static ArcadeClient* client(Tree& tree);
	static AutoUpdater* updater(Tree& tree);

	// The daily run ("date", "seed") or the duel that the pusher is opened for. Whoever opens it
	// sets one; the pusher reads and clears it.
	static Map pending_daily;
	static std::string pending_duel_id;

	// The player was told in this process that an update is ready.
	inline static bool update_told = false;

	// One seed for everyone who holds the same text.
	static int64_t seed_int(const Value& value);
	static std::string new_uuid();  // random, version 4
	static std::string now_iso();   // UTC, "2026-03-12T18:05:00Z"
};
