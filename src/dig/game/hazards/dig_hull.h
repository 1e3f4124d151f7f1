#pragma once

#include "src/dig/game/state/dig_piece.h"

// What the rig's hull suffers: blows, which are told at once, wear, which is gathered, and narrow misses, which pay.
class DigHull : DigPiece {
public:
	using DigPiece::DigPiece;

	void hit(double amount, DigTrip::Hurt cause);
	void wear(double amount, DigTrip::Hurt cause);
	void tell_wear(double dt);
	void miss(DigTrip::Shave kind, double margin);  // tiles

private:
	bool take(double amount, DigTrip::Hurt cause);
};
