#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigRockfall;

// Sealed pockets of ore. Breaking in starts a clock, and then the roof comes down, all of it.
class DigHollows : DigPiece {
public:
	DigHollows(DigMine& mine, DigRockfall& rockfall) : DigPiece(mine), rockfall_(rockfall) {}

	void step(double dt);
	void cut(int c, int r);  // a tile of the shell was broken
	void settle();           // all that are open, with nobody there

private:
	DigRockfall& rockfall_;

	void fall(int i);
	void settle(int i);
};
