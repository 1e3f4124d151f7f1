#pragma once

#include "engine/base/workers.h"
#include "src/common/days.h"
#include "src/jar/rules/jar_save.h"
#include "src/jar/rules/jar_table.h"

// Keeps the books of the jar beside the table: which jar is dealt, what goes into the save and when, and what is said
// at the end. Once a day the jar is the daily one, with the same beasts for everybody; it counts as played when it
// ended, so who leaves it gets it again. One keeper lasts for all games of a visit:
//
//	table.rng.set_seed(keep.seed_for_game());
//	table.reset();
//	keep.game_started(table);
//	... at the table's `ended`: const bool new_best = keep.game_ended(table); show(keep.end_lines(table, new_best));
//	... or when it is left: keep.keep_records(table);
//	... and after either: keep.write_now();
class JarKeep : public Object {
public:
	enum Mode { AUTO, FREE, DAILY };
	static constexpr int64_t WRITE_GAP_MS = 3000;  // between two writes in play

	JarKeep();  // over the player's save
	explicit JarKeep(JarSave save) : save(std::move(save)) {}
	~JarKeep() override { writing_.wait(); }

	JarSave save;
	Mode mode = AUTO;

	std::string today() { return save.today(Days::today()); }
	static uint64_t daily_seed(std::string_view day);
	uint64_t seed_for_game();
	void game_started(JarTable& table);
	bool is_daily() const { return daily_; }
	bool is_todays() const { return daily_ && day_ >= Days::today(); }  // one left open may be yesterday's
	bool day_is_over() { return day_ != today(); }

	// For every beast made by a merge; true when it is the player's first of its tier.
	bool note_made(int tier);
	// True for a new best.
	bool game_ended(const JarTable& table);
	// A game that is left keeps its best and its biggest beast, but counts as none.
	void keep_records(const JarTable& table);
	bool write_now();  // nobody knows whether there is another frame; false when the disk didn't take it

	int64_t best_now(int64_t score) const { return std::max(save.best, score); }
	int biggest_now(int biggest) const { return std::max(save.biggest, biggest); }
	int64_t streak() { return save.streak_on(today()); }

	struct EndLines {
		std::string title, best;
		bool new_best = false;
		std::string biggest;
		std::vector<std::string> lines;  // how it stacks up, the most telling first
		std::string verdict;
		std::string note;  // what there is room for
	};
	EndLines end_lines(const JarTable& table, bool new_best) const;
	std::vector<std::string> how_it_stacks_up(bool new_best) const;
	// One of three sentences about the biggest beast of a game (-1: none), or about a full jar.
	static std::string verdict(int biggest, int64_t pick);
	static std::string full_verdict(int64_t pick);

	// This game's part of the resume file.
	Map spot_state() const;
	void restore_spot(JarTable& table, const Value& state);

private:
	// What a game that ended is measured by.
	struct Said {
		int rank = 0;  // among the best, 0: none of them
		bool chain_record = false, daily_best_new = false;
		int64_t daily_best = 0, streak = 0;
	};

	bool daily_ = false;
	std::string day_;  // the game's, also past midnight
	int64_t chain_ = 0, releases_ = 0;
	std::vector<int> firsts_;  // tiers made for the first time ever
	std::optional<Said> said_;
	Ref<JarTable> table_;
	int64_t written_ = 0;  // ms
	Workers::Task writing_;

	void touch();
	void write();
};
