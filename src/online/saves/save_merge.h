#pragma once

#include "engine/base/value.h"

#include <functional>

// The parts from which a game's rule for two phones' saves is put together. It starts from this phone's save; each
// part brings in what the other one is ahead in. Whatever is no number counts as 0, and so does what is none of
// Figures.
//
//	return SaveMerge(mine, theirs, today)
//		.raise({"best", "games", "best_day_streak"})
//		.top_list()
//		.streak("play_day", "day_streak")
//		.daily()
//		.rest();
class SaveMerge {
public:
	// Days later than `today` come from a phone with a wrong clock and count as today.
	SaveMerge(Map mine, const Map& theirs, std::string today = "") : merged_(std::move(mine)), theirs_(theirs), today_(std::move(today)) {}
	operator Map() { return std::move(merged_); }

	// Bests and counters: the larger of both.
	SaveMerge& raise(const std::vector<std::string>& keys);
	// A map of counters, like prizes won: each the larger of both.
	SaveMerge& raise_all(const std::string& key);
	// The three best scores of either, "top".
	SaveMerge& top_list();
	// A day with how many in a row: the later day's. Rows that meet, as of phones that were played in turn, are one.
	SaveMerge& streak(const std::string& day, const std::string& count);
	// A day with what it came to: the later day's, or the larger one of the same day, which is today when either was wrong.
	SaveMerge& best_of_day(const std::string& day, const std::string& best);
	// "daily_day" with its "daily_best" and "daily_plays".
	SaveMerge& daily();
	// What only they have.
	SaveMerge& rest();

private:
	Map merged_;
	const Map& theirs_;
	std::string today_;

	std::string day(const Map& save, const std::string& key) const;
};
