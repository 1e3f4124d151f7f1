#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigRush;

// The job board: three jobs of different sorts, each paid as soon as it is done, with a new one in its place.
class DigJobs : DigPiece {
public:
	DigJobs(DigMine& mine, DigRush& rush) : DigPiece(mine), rush_(rush) {}

	void post();  // where a place waits for one
	void event(DigRecord::JobKind kind, int value);
	void sale(int64_t total);  // of what is in the bay

private:
	DigRush& rush_;

	DigRecord::Job make(int slot);
	bool fill(DigRecord::Job& job);
	void finish(int slot);
	int layer_reached() const;
	int deepest_layer() const;
	int reachable_bottom() const;
};
