#pragma once

#include "engine/base/value.h"

class ArcadeClient;

// What the next pusher scene plays: what whoever opened it asked for, or the run that was left. A duel comes before
// a daily machine, and both before a run that was left; that one goes on when nothing else, or just its machine, was
// asked for.
struct Opening {
	static constexpr const char* SAVE_PATH = "quorvale_save.json";  // the coin pusher's progress
	static constexpr const char* BENCH_DATE = "bench";              // of the daily run that a bench plays

	Id machine;
	Map duel;   // the service's record; empty: none
	Map daily;  // "date" and "seed" of a daily machine or a bench
	Map spot;   // the snapshot of the run that goes on

	bool is_bench() const { return daily["date"].text() == BENCH_DATE; }
	// On the first machine, the same for everybody.
	bool classic() const { return !duel.empty() || (!daily.empty() && !is_bench()); }

	// Without a client there are no duels.
	static Opening next(const ArcadeClient* client);
	// The same, and nothing is asked for any more. A run that was left and doesn't go on counts as finished; a bench
	// leaves it as it is.
	static Opening take(const ArcadeClient* client);
};
