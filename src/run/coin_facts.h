#pragma once

// What the run needs to know of a coin that left the table. Bodies on the table (`Coin`) are
// these and more.
struct CoinFacts {
	enum Kind { GOLD, BIG, SPARK, SHOCK, PRIZE, LODESTONE, POPPER, SPLITTER, SHARD };
	Kind kind = GOLD;
	int value = 1;        // what it pays; a surprise may raise it
	int split_group = 0;  // shards of one splitter share it
	int thing = -1;       // the prize object that it is, by its place in the catalogue
};
