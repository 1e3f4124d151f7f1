#pragma once

#include "engine/base/value.h"
#include "src/common/days.h"

// What outlasts one run at the claw: bests, counts, and on how many days in a row the plush of the day was caught.
class ButterSave {
public:
	static constexpr const char* PATH = "vuzaredadarod_save.json";
	static constexpr int VERSION = 1;

	explicit ButterSave(std::string path = PATH) : path(std::move(path)) {}

	std::string path;  // without one nothing is read or written
	int64_t best = 0;  // plush in one run
	int64_t runs = 0, won = 0;
	int64_t first_tries = 0;              // runs that won with their first try
	int64_t chase_wins = 0;               // days
	int64_t streak = 0, best_streak = 0;  // up to `chase_day`
	std::string chase_day;                // the last one with its plush caught
	std::vector<int64_t> top;             // the best runs, high to low
	bool swapped = false;                 // the stick stands on the right
	std::string over;                     // the last run that is booked here, see Visit::finish

	void load_file();
	bool save_file() const;  // false when the disk didn't take it

	// What there is to say of a run that ended.
	struct Facts {
		int64_t prizes = 0;
		int rank = 0;  // among the best runs; 0: none of them
		bool new_best = false, first_try = false;
		bool chase = false, fresh_chase = false;  // caught; for the first time that day
		int64_t streak = 0;
	};
	Facts record_run(int64_t prizes, bool first_try, bool chase, const std::string& day);
	int64_t streak_on(std::string_view day) const;

	template <class V>
	void fields(V& visit) {
		visit("version", VERSION);
		visit("best", best, 0);
		visit("runs", runs, 0);
		visit("won", won, 0);
		visit("first_tries", first_tries, 0);
		visit("chase_wins", chase_wins, 0);
		visit("streak", streak, 0);
		visit("best_streak", best_streak, streak);
		visit("chase_day", chase_day, Days::is_day);
		visit("top", top, 0);
		visit("swapped", swapped);
		visit("over", over);
	}

private:
	Map others_;  // keys of another version, kept as they are
};
