/*
 * Tells the shared record code where the towers' files are, how two saves become one, and what is
 * taken from a house save.
 */
#include "src/tall_order/rules/tall_order_record.h"

#include "src/online/saves/save_merge.h"
#include "src/online/score_board.h"
#include "src/tall_order/rules/tall_order_save.h"

static Map merge(const Map& mine, const Map& theirs, const std::string& today) {
	// day_streak holds up to order_day, so the two are merged as a pair.
	return SaveMerge(mine, theirs, today)
		.raise({"best", "height", "games", "tops", "perfects", "best_perfect_streak", "orders_met", "best_day_streak"})
		.top_list()
		.streak("order_day", "day_streak")
		.rest();
}

static Map from_house(const Map& house, const std::string& player) { return ScoreBoard::save_from_house(house, player, "tall_order"); }

GameRecord tall_order_record() {
	return {.id = "tall_order", .save = TallOrderSave::PATH, .resume = TallOrderState::SPOT, .merge = merge, .from_house = from_house,
	        .here_only = {"over", "plush"}};
}
