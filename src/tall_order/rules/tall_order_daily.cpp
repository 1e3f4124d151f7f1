/*
 * Derives a day's order and plush from its number alone, so nothing has to be stored, and turns an
 * order into words or tests it against a tower.
 */
#include "src/tall_order/rules/tall_order_daily.h"

#include "engine/base/text.h"
#include "src/common/days.h"
#include "src/prizes/prizes.h"

// The step of 3 shares no factor with the ten orders, so ten day numbers in a row bring ten
// different ones. Day number 9 gives 9 * 3 + 4 = 31, so index 1: four perfects.
template <class Choices>
static const auto& choice_for(std::string_view day, const Choices& choices, int step, int offset) {
	return choices[floor_mod(Days::number(day) * step + offset, int64_t(choices.size()))];
}

const TallOrderDaily::Order& TallOrderDaily::order_for(std::string_view day) { return choice_for(day, ORDERS, ORDER_STEP, ORDER_OFFSET); }

Id TallOrderDaily::plush_for(std::string_view day) { return choice_for(day, Prizes::ids(), PLUSH_STEP, PLUSH_OFFSET); }

std::string TallOrderDaily::order_text(const Order& order) {
	switch (order.kind) {
	case Order::ROW: return Text::filled("Reach row %d", order.n);
	case Order::PERFECTS: return Text::filled("Land %d perfects", order.n);
	case Order::CASH: return "Take the minor prize";
	case Order::STREAK: return Text::filled("%d perfects in a row", order.n);
	case Order::TOP: return "Top out";
	}
	return "";
}

bool TallOrderDaily::met(const Order& order, const TallOrderState& game) {
	switch (order.kind) {
	case Order::ROW: return game.height >= order.n;
	case Order::PERFECTS: return game.perfects >= order.n;
	// Topping out counts too, or climbing on past the minor prize would lose the order.
	case Order::CASH: return game.reason == game.CASHED || game.reason == game.TOPPED;
	case Order::STREAK: return game.best_streak >= order.n;
	case Order::TOP: return game.reason == game.TOPPED;
	}
	return false;
}
