#pragma once

#include "src/dig/game/state/dig_piece.h"

class DigGas;
class DigHollows;
class DigJobs;
class DigRockfall;

// What happens when a tile breaks, and what becomes of the find in it.
class DigFinds : DigPiece {
public:
	DigFinds(DigMine& mine, DigRockfall& rockfall, DigGas& gas, DigHollows& hollows, DigJobs& jobs)
		: DigPiece(mine), rockfall_(rockfall), gas_(gas), hollows_(hollows), jobs_(jobs) {}

	void step(double dt);
	void break_tile(int c, int r, bool drilled);  // drilled: the magnet helps

private:
	DigRockfall& rockfall_;
	DigGas& gas_;
	DigHollows& hollows_;
	DigJobs& jobs_;

	void pull_finds(int c, int r);
	void collect(int find, int c, int r);
	void collect_relic(int find, int c, int r);
	void check_set(int set);
	void streak_on(int64_t worth);
	void open_cache(int c, int r);
	int take_loot(const DigData::Loot& loot, int r);
	void pull_plug();
};
