#pragma once

#include "src/claw/rules/butter_machine.h"
#include "src/claw/rules/butter_save.h"
#include "src/prizes/save_data.h"

// Keeps the books of the claw beside the machine: what is won goes into the prize album at once, and a run into the save
// when it ends. A run belongs to the day on which it began, also past midnight. One keeper lasts for a whole visit:
//
//	keep.start_run(machine);
//	... at the machine's `run_over`, or when a run is left that has won something: keep.end_run(), and write the save
class ButterKeep : public Object {
public:
	static constexpr const char* BOARD = "vuzaredadarod";  // here and in the house
	static constexpr const char* SPOT = "vuzaredadarod_spot.json";

	// `run` names the present one (see Visit). Without files it keeps everything to itself.
	ButterKeep(ButterMachine& machine, const RunId& run, bool files = true);

	ButterSave save;
	SaveData album;

	// A plush that fell down the chute, as the album knows it now.
	struct Win {
		Id id;
		int64_t count = 0;
		bool fresh = false, promoted = false;  // new there; it shines in a better metal
		bool chase = false;
		int rank() const { return chase ? 2 : fresh || promoted ? 1 : 0; }  // how much of a show it is worth
	};
	Signal<const Win&> won;
	// Also for a run of another day that was found in the resume file.
	Signal<const ButterSave::Facts&> run_kept;

	void start_run();
	ButterSave::Facts end_run();
	// What was won in this run, in order.
	const std::vector<Id>& prizes() const { return run_.won; }
	int tries_seen() const { return run_.tries_seen; }
	int64_t best_now() const { return std::max(save.best, static_cast<int64_t>(run_.won.size())); }

	// A run that is left open, for its resume file; nothing when none is on. The answer is false for one that can't go on.
	// If it is of another day it is over, and what it won counts; one that the machine refuses never was.
	Value spot() const;
	bool restore(const Value& spot);
	static bool waits();  // one that can go on lies in the file

private:
	struct Run {
		std::vector<Id> won;
		std::vector<int> pieces;  // which plush these were
		std::string day;
		int tries_seen = 0;  // that ended
		bool first_try = false, chase_won = false;

		template <class V>
		void fields(V& visit);
	};

	ButterMachine& machine_;
	const RunId& id_;
	Run run_;

	void take(Id id, int piece);
	void dress();
};
