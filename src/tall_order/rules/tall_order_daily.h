#pragma once

#include "engine/base/id.h"
#include "src/tall_order/rules/tall_order_state.h"

#include <array>
#include <string>
#include <string_view>

// What every day has of its own, alike for every player: an order, which is a small goal, and the plush in the window.
class TallOrderDaily {
public:
	static constexpr int ORDER_STEP = 3;
	static constexpr int ORDER_OFFSET = 4;
	static constexpr int PLUSH_STEP = 5;
	static constexpr int PLUSH_OFFSET = 11;

	struct Order {
		enum Kind { ROW, PERFECTS, CASH, STREAK, TOP } kind;
		int n;
	};
	static constexpr std::array<Order, 10> ORDERS = {{
		{Order::ROW, 8}, {Order::PERFECTS, 4}, {Order::CASH, 0}, {Order::ROW, 14}, {Order::STREAK, 3},
		{Order::PERFECTS, 6}, {Order::ROW, 11}, {Order::STREAK, 4}, {Order::ROW, 17}, {Order::TOP, 0},
	}};

	static const Order& order_for(std::string_view day);
	static std::string order_text(const Order& order);
	static bool met(const Order& order, const TallOrderState& game);
	static Id plush_for(std::string_view day);
};
