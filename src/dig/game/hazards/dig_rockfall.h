#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigHull;

// Falling rocks. All that comes down was a loose tile first: it waits a moment in its place, then falls, and hits the rig
// or lies as gravel.
class DigRockfall : DigPiece {
public:
	DigRockfall(DigMine& mine, DigHull& hull) : DigPiece(mine), hull_(hull) {}

	static bool comes_loose(int kind) { return kind == DigData::GRAVEL || kind == DigData::BONE; }

	void step(double dt);
	void loosen(int c, int r, int from);  // what has no footing; from: DigFigures::ROCK_...
	void clear();
	void clear_tile(int c, int r);

private:
	DigHull& hull_;

	void wait(DigTrip::Rock& rock, double dt);
	void fall(DigTrip::Rock& rock, double dt);
	void strike(DigTrip::Rock& rock, int c, int r);
	void miss(const DigTrip::Rock& rock, int r);
	void gone(DigTrip::Rock& rock);
};
