#pragma once

#include "engine/base/value.h"
#include "src/jar/rules/jar_ladder.h"

#include <array>

// What outlives one game of the jar: bests, the beast book, streaks and the daily jar. Days are texts, see Days.
class JarSave {
public:
	static constexpr const char* PATH = "jar_save.json";
	static constexpr int VERSION = 2;

	// One beast of the book; the first day may be unknown.
	struct Made {
		int64_t n = 0;
		std::string first;
	};

	explicit JarSave(std::string path = PATH) : path(std::move(path)) {}

	std::string path;  // without one nothing is read or written
	int64_t best = 0;
	int biggest = -1;  // tier
	int64_t games = 0, longest_chain = 0, releases = 0;
	std::vector<int64_t> top;  // the best scores, high to low
	std::array<Made, JarLadder::COUNT> book;  // by tier
	int64_t day_streak = 0, best_day_streak = 0;  // up to `play_day`
	std::string play_day;
	std::string daily_day;  // the two figures below belong to it
	int64_t daily_best = 0, daily_plays = 0;
	std::string over;  // the last game that is booked here, see Visit::finish

	void load_file();
	bool save_file() const;  // false when the disk didn't take it
	// As they stand in the file.
	void load(const Map& record);
	Map record() const;

	int64_t made(int tier) const { return book.at(tier).n; }
	const std::string& first_day(int tier) const { return book.at(tier).first; }
	// Counts a beast; true for the first of its tier.
	bool record_made(int tier, const std::string& day);

	// The jar's own day on a phone that shows `date`: a save may be two days ahead of it, after a journey say. What is
	// further ahead came from a wrong clock and is put right.
	std::string today(const std::string& date);
	std::string last_seen() const { return std::max(play_day, daily_day); }
	// A day counts as soon as a beast drops; true for the first one.
	bool mark_played(const std::string& day);
	int64_t streak_on(const std::string& day) const;
	void record_daily(const std::string& day, int64_t score);
	int64_t daily_best_on(const std::string& day) const { return day == daily_day ? daily_best : 0; }
	int64_t daily_plays_on(const std::string& day) const { return day == daily_day ? daily_plays : 0; }

private:
	Map others_;  // keys of another version, kept as they are
};
