/*
 * Takes money or deeds from the player's record and writes what was bought straight back into it.
 * Each buy method runs its own can_buy test first, then moves payment and goods, and signals last,
 * since listeners are called at once and may read the record. What costs money is refused on a
 * leased rig. Refuelling and repairs share top_up, which can also sell a part.
 */
#include "src/dig/game/trade/dig_counter.h"

#include "src/dig/world/dig_survey.h"

using Dig = DigData;
using Line = DigData::Line;
using Item = DigRecord::Item;
using Gadget = DigRecord::Gadget;

int64_t DigCounter::refuel() { return top_up(record_.fuel, record_.tank(), Dig::FUEL_PRICE, record_.refuel_cost()); }

int64_t DigCounter::repair() { return top_up(record_.hull, record_.max_hull(), Dig::REPAIR_PRICE, record_.repair_cost()); }

int64_t DigCounter::top_up(double& level, double full, double price, int64_t cost) {
	const int64_t paid = std::min(cost, record_.money);
	if (record_.leased || paid <= 0) return 0;
	record_.money -= paid;
	// The full price fills to the brim exactly, as the cost was rounded up. Otherwise the money
	// sets the amount: at a price of 2, with a cost of 50 and 30 in hand, the level rises by 15.
	level = paid == cost ? full : std::min(full, level + paid / price);
	news_.changed();
	return paid;
}

bool DigCounter::take_handout() {
	if (!record_.on_house()) return false;
	++record_.handouts;
	// The larger of the two is kept, so a pool already above its floor loses nothing when only the
	// other one was low.
	record_.fuel = std::max(record_.fuel, record_.fuel_floor());
	record_.hull = std::max(record_.hull, record_.hull_floor());
	news_.changed();
	return true;
}

int64_t DigCounter::pay_survey_fee() {
	// Whoever has less than the fee pays all there is, so money can't fall below 0.
	const int64_t fee = record_.leased ? 0 : std::min<int64_t>(DigSurvey::FEE, record_.money);
	if (fee <= 0) return 0;
	record_.money -= fee;
	news_.changed();
	return fee;
}

// ---- Parts and supplies

bool DigCounter::can_buy(Line line) const {
	// The test for the top tier must stay: next_price is 0 there, and the money test alone would
	// let the purchase through.
	return !record_.leased && record_.tier(line) < Dig::TOP_TIER && !record_.locked(line) && record_.money >= record_.next_price(line);
}

bool DigCounter::buy(Line line) {
	if (!can_buy(line)) return false;
	// Both sizes and the price hang on the present tier, so they are read before it goes up.
	const double old_tank = record_.tank(), old_hull = record_.max_hull();
	record_.money -= record_.next_price(line);
	++record_.tiers[int(line)];
	// The added room comes filled, and what was lacking stays lacking: 20 of 50 becomes 40 of 70.
	// Other lines add 0 here.
	record_.fuel += record_.tank() - old_tank;
	record_.hull += record_.max_hull() - old_hull;
	news_.changed();
	return true;
}

bool DigCounter::can_buy_item(Item item) const {
	return !record_.leased && record_.items[item] < Dig::ITEMS[item].max && record_.money >= Dig::ITEMS[item].price;
}

bool DigCounter::buy_item(Item item) {
	if (!can_buy_item(item)) return false;
	record_.money -= Dig::ITEMS[item].price;
	++record_.items[item];
	news_.changed();
	return true;
}

bool DigCounter::can_buy_gadget(Gadget gadget) const {
	const Dig::Gadget& info = Dig::GADGETS[gadget];
	return !record_.leased && !record_.gadgets[gadget] && record_.tier(Line::DRILL) >= info.need && record_.money >= info.price;
}

bool DigCounter::buy_gadget(Gadget gadget) {
	if (!can_buy_gadget(gadget)) return false;
	record_.money -= Dig::GADGETS[gadget].price;
	record_.gadgets[gadget] = true;
	news_.changed();
	return true;
}

// ---- Marks and looks

bool DigCounter::can_buy_mark(int mark) const {
	// The range is tested before the number is used as an index below.
	if (rig_ != DigTrip::TOPSIDE || mark < 0 || mark >= int(record_.marks.size())) return false;
	return !record_.marks[mark] && record_.deeds >= Dig::MARKS[mark].cost;
}

bool DigCounter::buy_mark(int mark) {
	if (!can_buy_mark(mark)) return false;
	record_.deeds -= Dig::MARKS[mark].cost;
	record_.marks[mark] = true;
	news_.mark_bought(mark);
	news_.changed();
	return true;
}

bool DigCounter::set_look(const DigRecord::Look& wanted) {
	// No ornament is a valid choice, but ornament_open refuses -1, so it is let through here.
	const bool bare = wanted.ornament == -1;
	if (!record_.paint_open(wanted.paint) || !record_.horn_owned(wanted.horn) || !(bare || record_.ornament_open(wanted.ornament))) return false;
	// The exchange stores the new look and hands back the old one. Choosing the same look again
	// succeeds without a signal.
	if (std::exchange(record_.look, wanted) != wanted) news_.look_changed();
	return true;
}

bool DigCounter::can_buy_horn(int i) const {
	// Horn 0 is owned from the start and so is never for sale.
	if (rig_ != DigTrip::TOPSIDE || record_.leased || i <= 0 || i >= int(record_.horns.size())) return false;
	return !record_.horns[i] && record_.money >= Dig::HORNS[i].price;
}

bool DigCounter::buy_horn(int i) {
	if (!can_buy_horn(i)) return false;
	record_.money -= Dig::HORNS[i].price;
	record_.horns[i] = true;
	// A new horn is fitted at once, hence the signal for the look as well.
	record_.look.horn = i;
	news_.look_changed();
	news_.changed();
	return true;
}
