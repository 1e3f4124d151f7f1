#pragma once

#include "engine/base/value.h"
#include "src/prizes/album_sets.h"

// The coin pusher's progress file: bests and totals for each machine, and the prize album that
// other games win into as well. Several of these may stand for the same file; each writes it
// whole from its own copy, at every change.
class SaveData {
public:
	explicit SaveData(std::string path = "", Id machine = "pusher");

	std::string path;  // empty: never touches a file
	Id machine;        // whose slot the per-machine operations use
	Map data;

	int64_t best_rounds() { return slot().get("best_rounds").whole(); }
	int64_t best_won() { return slot().get("best_won").whole(); }
	int64_t lifetime(std::string_view key) { return slot().get("lifetime")[key].whole(); }
	// Of any machine; leaves no empty slot behind.
	int64_t best_rounds_of(Id machine) const;
	Id last_machine() const { return data.get("last_machine").text("pusher"); }
	void set_last_machine(Id machine);
	bool coach_wanted() const { return !data.get("coach_done").flag(); }
	void set_coach_done(bool done);

	int64_t prize_count(Id prize) const { return data.get("prizes")[prize.text()].whole(); }
	int64_t prizes_found() const { return static_cast<int64_t>(data.get("prizes").map().size()); }
	AlbumSets::Counts prize_counts() const;
	// True when it was never won before.
	bool record_prize(Id prize);
	// True when the rounds beat the machine's best.
	bool record_run(int64_t rounds_cleared, int64_t coins_won, int64_t coins_lost, int64_t coins_dropped);

	bool save() const;
	// Takes what is there and of the right kind; the rest keeps its default.
	bool load_file();

private:
	Map& slot();  // this machine's; made when it is first needed
};
