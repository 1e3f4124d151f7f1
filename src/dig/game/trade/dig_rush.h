#pragma once

#include "src/dig/game/state/dig_piece.h"

// The day's rush: a few paydays a day are better ones.
class DigRush : DigPiece {
public:
	using DigPiece::DigPiece;

	// Each uses up one of the day's loads, where there is more than nothing. Answers what it pays, which `pay` hands out.
	int64_t take(double extra);
	int64_t take_sale();  // for what is in the bay
	void pay(int64_t extra);

private:
};
