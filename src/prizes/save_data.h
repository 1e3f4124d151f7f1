#pragma once

#include "engine/base/value.h"
#include "src/common/run_id.h"
#include "src/prizes/album_sets.h"

// One thing that a run can win, be it a coin, a plush or the top of a tower. Its number is its own within the run, and
// stands in the resume file with it. Without either it counts whenever it comes.
struct RunPiece {
	RunId run;
	int number = 0;  // from 1
};

// The coin pusher's progress file: bests and totals for each machine, and the prize album that
// other games win into as well. Several of these may stand for the same file; each writes it
// whole from its own copy, at every change.
//
// A process may be killed between two writes, and its run comes back as it was some seconds before. So that it wins
// nothing twice, the album notes which pieces it has from a run in the very write that counts them.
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
	// True when it was never won before. A piece that the album has already counts no second time.
	bool record_prize(Id prize, const RunPiece& piece = {}, int times = 1);
	// What the album has from a run that came back and doesn't know of these pieces, since it was kept before it won
	// them: they are no longer there to be won, and belong among its prizes.
	struct Won {
		int piece;
		Id prize;
	};
	std::vector<Won> missed(const RunId& run, const std::vector<int>& known) const;
	// True when the rounds beat the machine's best. A run that was booked already isn't booked again.
	bool record_run(int64_t rounds_cleared, int64_t coins_won, int64_t coins_lost, int64_t coins_dropped, const std::string& run = "");
	bool is_over(const std::string& run) const { return !run.empty() && data.get("over").text() == run; }

	bool save() const;  // false while the disk has no room for it
	// Takes what is there and of the right kind; the rest keeps its default.
	bool load_file();

private:
	Map& slot();  // this machine's; made when it is first needed
	bool note(Id prize, const RunPiece& piece);
};
