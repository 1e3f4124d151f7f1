#pragma once

#include "engine/base/value.h"
#include "src/common/days.h"
#include "src/prizes/prizes.h"
#include "src/tall_order/rules/tall_order_game.h"

// What outlasts one tower: bests, counts, and how many days in a row the order of the day was met.
class TallOrderSave {
public:
	static constexpr const char* PATH = "tall_order_save.json";
	static constexpr int VERSION = 1;

	explicit TallOrderSave(std::string path = PATH) : path(std::move(path)) {}

	std::string path;  // without one nothing is read or written
	int64_t best = 0;
	int height = 0;
	int64_t games = 0, tops = 0;
	std::vector<int64_t> top;  // the best scores, high to low
	int64_t perfects = 0, best_perfect_streak = 0;
	int64_t orders_met = 0;                       // days
	int64_t day_streak = 0, best_day_streak = 0;  // up to `order_day`
	std::string order_day;                        // the last one with its order met
	std::string over;  // the last tower that is booked here, see Visit::finish,
	Id plush;          // and what it won

	void load_file();
	bool save_file() const;  // false when the disk didn't take it

	// What there is to say of a game that ended.
	struct Facts {
		int rank = 0;  // among the best scores; 0: none of them
		bool new_best = false, new_best_streak = false;
		int best_streak = 0;
		std::string order_text;
		std::string past_day;  // whose order it is; empty: today's
		bool order_met = false, fresh_order = false;  // that day; by this game
		int64_t day_streak = 0;
	};
	// `day`: the game's. One that was left open may be older than `today`.
	Facts record_run(const TallOrderState& game, const std::string& day, const std::string& today);
	bool order_done_on(std::string_view day) const { return !day.empty() && day == order_day; }
	int64_t day_streak_on(std::string_view day) const;

	template <class V>
	void fields(V& visit) {
		visit("version", VERSION);
		visit("best", best, 0);
		visit("height", height, 0, TallOrderGame::TOP);
		visit("games", games, 0);
		visit("tops", tops, 0);
		visit("top", top, 0);
		visit("perfects", perfects, 0);
		visit("best_perfect_streak", best_perfect_streak, 0);
		visit("orders_met", orders_met, 0);
		visit("day_streak", day_streak, 0);
		visit("best_day_streak", best_day_streak, day_streak);
		visit("order_day", order_day, Days::is_day);
		visit("over", over);
		visit("plush", plush, [](Id id) { return id.empty() || Prizes::has(id); });
	}

private:
	Map others_;  // keys of another version, kept as they are
};
