#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigRockfall;

// The traps that those who dug here before left in their roofs: rigged stretches that come down behind who passes below.
class DigTraps : DigPiece {
public:
	DigTraps(DigMine& mine, DigRockfall& rockfall) : DigPiece(mine), rockfall_(rockfall) {}

	void step(double dt);
	void watch();  // the roof over the rig
	bool arm(int c, int r);
	void clear();

private:
	DigRockfall& rockfall_;

	void spring(int c, int r);
};
