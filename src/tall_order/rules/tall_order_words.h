#pragma once

#include "src/tall_order/rules/tall_order_save.h"

// What the game says of today, and at its end.
namespace TallOrderWords {

std::string todays_order(const TallOrderSave& save, std::string_view day);

std::string headline(const TallOrderState& game);
// One of three sentences about such an end; `pick` takes turns with them.
std::string verdict(const TallOrderState& game, int64_t pick);
// Called out over a row that missed.
std::string miss_call(int64_t pick);

struct Line {
	std::string text;
	bool proud;
};
std::vector<Line> ledger(const TallOrderSave::Facts& facts);

// The plush that was won, and how often the album had it before and has it now.
std::string prize_title(const std::string& name, int64_t count, int64_t before);
std::string prize_line(int64_t count, const std::string& blurb);

}  // namespace TallOrderWords
