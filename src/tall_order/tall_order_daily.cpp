/*
 * Picks a day's order from a fixed table by arithmetic on the day's number, so the same day gives
 * the same order, and puts an order into words.
 */
#include "src/tall_order/tall_order_daily.h"

#include "engine/base/text.h"
#include "src/common/days.h"

const TallOrderDaily::Order& TallOrderDaily::order_for(std::string_view day) {
	// floor_mod stays in the table for negative numbers too: -1 in a table of 5 gives 4.
	return ORDERS[floor_mod(Days::number(day) * ORDER_STEP + ORDER_OFFSET, int64_t(ORDERS.size()))];
}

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
