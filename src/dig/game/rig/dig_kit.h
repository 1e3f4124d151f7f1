#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigCreatures;
class DigFinds;
class DigGas;
class DigRockfall;

// What the rig has on board for the way, and its horn.
class DigKit : DigPiece {
public:
	DigKit(DigMine& mine, DigFinds& finds, DigRockfall& rockfall, DigGas& gas, DigCreatures& creatures)
		: DigPiece(mine), finds_(finds), rockfall_(rockfall), gas_(gas), creatures_(creatures) {}

	bool use(DigRecord::Item item);  // false where it can't be used now
	bool honk();                     // scares drifters; false so soon after the last time
	void step(double dt) { honk_t_ = std::max(0.0, honk_t_ - dt); }

private:
	DigFinds& finds_;
	DigRockfall& rockfall_;
	DigGas& gas_;
	DigCreatures& creatures_;
	double honk_t_ = 0;

	void blast(int reach);
};
