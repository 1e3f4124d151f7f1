#pragma once

#include "engine/ui/label.h"
#include "src/game/end_card.h"
#include "src/game/house_line.h"
#include "src/tall_order/rules/tall_order_save.h"

// A plush that was won, and how often the album had it before and has it now.
struct WonPlush {
	Id id;
	int64_t before = 0, count = 0;
	bool is_rise() const;  // new to the album, or finer there than before
};

// How a tower ended, what it was worth, and what it won.
class TallOrderCard : public EndCard {
public:
	static constexpr const char* BOARD = "tall_order";

	explicit TallOrderCard(Visit& visit);

	Signal<> again;
	void tell(const TallOrderGame& game, const TallOrderSave& save, const TallOrderSave::Facts& facts, const WonPlush& won);
	void tell_records(const TallOrderSave::Facts& facts);
	// In the page's middle, but for as little as keeps its edges from cutting these: from where to where down the page.
	void keep_whole(const std::vector<Vec2>& lines);
	HouseLine& house() { return *house_; }
	double foot();  // of the page, which it covers once the tower is topped out; in pixels

private:
	Label *headline_, *score_, *height_, *best_, *verdict_;
	HouseLine* house_;
	Row* prize_;

	void tighten(bool on);
	void show_prize(const WonPlush& won);
};
