#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigJobs;
class DigRush;

// The supply post buys what a trip has brought, and cracks the geodes.
class DigPost : DigPiece {
public:
	DigPost(DigMine& mine, DigRush& rush, DigJobs& jobs) : DigPiece(mine), rush_(rush), jobs_(jobs) {}

	int64_t sell();  // all of the bay; what it paid

	struct Cracked {
		int find = 0;  // a flawless gem, or 0
		int64_t paid = 0;
		std::string_view line;
	};
	std::optional<Cracked> open_geode();

private:
	DigRush& rush_;
	DigJobs& jobs_;
};
