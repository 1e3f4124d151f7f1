#pragma once

#include "src/dig/game/state/dig_mine.h"

// One part of what the rules do. Each works on the mine, and knows the other pieces that it is made with.
class DigPiece : protected DigFigures {
public:
	explicit DigPiece(DigMine& mine) : mine_(mine) {}

protected:
	DigMine& mine_;
	DigWorld& world() const { return *mine_.world; }  // another one on each claim
};
