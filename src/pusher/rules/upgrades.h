#pragma once

#include "engine/base/id.h"

#include <vector>

// The cards a player picks from between rounds. What a level does is worked out by `Run`; the
// order of the table decides what an offer draws.
class Upgrades {
public:
	struct Card {
		const char* id;
		const char* name;
		const char* blurb;
		bool bends;     // bends the machine's shape or speed, which has its limits
		int until = 0;  // offered below this level; 0: see `live`

		const char* key() const { return id; }
		template <class V>
		void fields(V& visit) {
			visit("bends", bends);
			if (until > 0) visit("until", until);
		}
	};
	static constexpr int BENDS_LIVE_UNTIL = 8;
	static const std::vector<Card> ALL;

	static const std::vector<Id>& ids();
	static const Card& card(Id id);  // a known one
	// Whether it is still offered to who holds it at this level.
	static bool live(Id id, int level);
};
