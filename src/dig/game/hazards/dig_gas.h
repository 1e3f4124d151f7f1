#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigHull;
class DigRockfall;

// Gas out of broken tiles: it rises, drifts and fades, unless burners, lava or a blast light it.
class DigGas : DigPiece {
public:
	DigGas(DigMine& mine, DigHull& hull, DigRockfall& rockfall) : DigPiece(mine), hull_(hull), rockfall_(rockfall) {}

	void step(double dt);
	void release(int c, int r);
	void light_around(const Vec2& at, double reach);
	void clear();

private:
	DigHull& hull_;
	DigRockfall& rockfall_;

	void drift(DigTrip::Cloud& cloud, int i, double dt);
	void light(int i);
};
