#pragma once

// What looks, sounds and the run need to know of a coin. Bodies on the table (`Coin`) are these and more.
struct CoinFacts {
	static constexpr double RADIUS = 0.5;  // of a gold coin
	static constexpr double THICKNESS = 0.14;

	enum Kind { GOLD, BIG, SPARK, SHOCK, PRIZE, LODESTONE, POPPER, SPLITTER, SHARD, KINDS };
	Kind kind = GOLD;
	int value = 1;        // what it pays; a surprise may raise it
	int split_group = 0;  // shards of one splitter share it
	int thing = -1;       // the prize object that it is, by its place in the catalogue
	int piece = 0;        // a prize's number, alone on its table
};
