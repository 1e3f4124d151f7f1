#include "src/tall_order/screen/on_the_floor.h"

#include "engine/base/text.h"
#include "src/looks/coin_look.h"
#include "src/looks/room.h"
#include "src/tall_order/rules/tall_order_words.h"
#include "src/tall_order/screen/tall_order.h"

static std::unique_ptr<Node> open() { return std::make_unique<TallOrder>(); }

static TallOrderSave save() {
	TallOrderSave save;
	save.load_file();
	return save;
}

static int64_t best() { return save().best; }

static std::string line(const ArcadeClient*) {
	const std::string today = Days::today();
	const TallOrderSave now = save();
	const int64_t streak = now.order_done_on(today) ? now.day_streak_on(today) : 0;
	return streak >= 2 ? Text::filled("ORDER DONE, %d DAYS RUNNING", streak) : TallOrderWords::todays_order(now, today);
}

static std::vector<std::string> pictures() { return {Room::CARPET, Room::HALL, Surface::GRIME, CoinLook::ALBEDO}; }

OnTheFloor tall_order_on_the_floor() { return {"tall_order", open, best, line, true, pictures}; }
