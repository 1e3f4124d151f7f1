#pragma once

#include "src/common/days.h"
#include "src/online/saves/game_record.h"

#include <set>

// What outlives one tin: bests, today's tin and the hints already given. A daily tin's seed is its date, 20261231; any
// other seed is a fresh tin's.
class WordsSave {
public:
	static constexpr const char* PATH = "words_save.json";
	static constexpr int VERSION = 1;

	explicit WordsSave(std::string path = PATH) : path(std::move(path)) {}

	std::string path;  // without one nothing is read or written
	int64_t best = 0, tins = 0;
	std::string daily_day;  // of the last daily tin that was booked
	int64_t daily_best = 0, daily_plays = 0;
	int64_t fresh_seed = 0, fresh_best = 0;  // of the last fresh one
	std::set<std::string> tips;
	std::string over;  // the last tin that is booked here, see Visit::finish

	void load_file();
	bool save_file() const;  // false when the disk didn't take it

	int64_t best_on(int64_t seed, bool daily) const;
	// The best of that day's tin; -1 when none was finished.
	int64_t best_of_day(const std::string& day) const { return day == daily_day && daily_plays > 0 ? daily_best : -1; }
	struct Facts {
		int64_t before = 0;  // best on the same tin
		bool new_best = false;
	};
	// Books a finished tin.
	Facts record(int64_t seed, bool daily, int64_t score);
	// True the first time that it is asked for.
	bool tip(const std::string& name);

	static int64_t seed_of(std::string_view day);
	static int64_t today_seed() { return seed_of(Days::today()); }
	static std::string day_of(int64_t seed);
	static bool is_day(const std::string& text);  // with a month and a day that there are

	template <class V>
	void fields(V& visit) {
		visit("version", VERSION);
		visit("best", best, 0);
		visit("tins", tins, 0);
		visit("daily_day", daily_day, is_day);
		visit("daily_best", daily_best, 0);
		visit("daily_plays", daily_plays, 0);
		visit("fresh_seed", fresh_seed, 0);
		visit("fresh_best", fresh_best, 0);
		visit("tips", tips);
		visit("over", over);
	}

private:
	Map others_;  // keys of another version, kept as they are
};

// What the companion service keeps of the tins.
GameRecord words_record();
