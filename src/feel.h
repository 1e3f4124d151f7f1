#pragma once

#include "src/picks.h"
#include "src/stage.h"

// Turns what happens on a table and in its run into sound, touch, light and motion. It changes nothing.
class Feel : public Node {
public:
	static constexpr double NUDGE_JOLT = 0.5;  // what a knock of the phone does to the table

	Feel() : Node("Feel") {}

	int64_t best_to_beat = 0;  // rounds; 0: none

	void setup(Table&, Run&, Stage&) {}
	void attach_picks(Picks&) {}
	void coin_dropped(Coin*) {}     // by the player
	void special_dropped(Coin*) {}
	void alarm() {}
	void new_best() {}
	void set_complete() {}

	static bool is_record(int64_t rounds, int64_t best) { return best > 0 && rounds > best; }
	// A sample of everything that the effects are drawn with, for the loading screen to build.
	static void warm(Spatial&) {}
};
