#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigRockfall;

// Quakes are told in time, and loosen what hangs over the open around the rig.
class DigQuakes : DigPiece {
public:
	DigQuakes(DigMine& mine, DigRockfall& rockfall) : DigPiece(mine), rockfall_(rockfall) {}

	void step(double dt);

private:
	DigRockfall& rockfall_;

	void strike();
};
