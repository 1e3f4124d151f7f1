/*
 * Ends trips and runs the yard's trade. come_up keeps the cargo for sell, while tow_home writes
 * off the bay, fixes the fee and brings the rig home. At the counter, each purchase has a test
 * that the buying method repeats before it takes money, so a refused call changes nothing. A lease
 * can sell but not buy, refuel or repair, and its first sale or tow closes it at what it has
 * earned.
 */
#include "src/dig/game/dig_game.h"

#include <numeric>

// How trips begin and end, and the yard's counter.

using Dig = DigData;
using Line = DigData::Line;

// What rides free is a find as well.
static int64_t finds_aboard(const DigGame& game) { return std::accumulate(game.cargo.begin(), game.cargo.end(), int64_t{game.cargo_geodes}); }

// ---- Trips

void DigGame::trip_begins(int from_row) {
	on_trip = true;
	trip_deepest = from_row;
	trip_shaves = 0;
	trip_shave_pay = rush_paid = 0;
}

// On the floor of a tile, in the middle of a trip.
void DigGame::place_below(int c, int r) {
	state = DRIVE;
	pos = prev_pos = stood = Vec2(c + 0.5, r + 1 + SURFACE);
	vel = Vec2(0);
	grounded = stands();
	trip_begins(r);
	layer_watch();
}

void DigGame::end_hazards() {
	quake_in = 0;
	surface();
	strain_off();
	clear_creatures();
	traps.fill({});
	traps_live = 0;
	// Unlike a tow, this leaves loose rocks alone; tow_home clears those itself.
	settle_hollows();
}

void DigGame::come_up() {
	state = TOPSIDE;
	vel = stick = Vec2(0);
	thrusting = lift_t = 0;
	trips += std::exchange(on_trip, false);
	end_hazards();
	pos.y = -0.37f;
	by_store = at_store();
	// Must come before layer_watch, which finds the layer from stood and not from pos.
	stood = pos;
	layer_watch();
	update_card();
	topside();
	changed();
}

void DigGame::wreck(Wreck cause) {
	state = WRECK;
	wreck_cause = cause;
	vel = stick = Vec2(0);
	thrusting = 0;
	++wrecks;
	lost_count = finds_aboard(*this);
	lost_value = cargo_value();
	quake_in = 0;
	strain_off();
	wrecked(cause);
	changed();
}

int64_t DigGame::tow_cost() const {
	// No fee topside, on a lease, or for an old hand within OLD_HAND_M of depth.
	if (!underground() || leased || (has_mark(OLD_HAND) && depth_m() <= Dig::OLD_HAND_M)) return 0;
	// Capped at the money in hand: with 50 left, a tow of 70 costs 50 and leaves 0, never a debt.
	return std::min(money, Dig::TOW_BASE + rounded(Dig::TOW_PER_M * depth_m()));
}

DigGame::Tow DigGame::after_tow() const {
	Tow tow{tow_cost(), money - tow_cost(), fuel, std::max(hull, hull_floor()), handouts};
	// With 50 in hand and a fee of 50, nothing is left; if fuel is 3 under a floor of 10, a
	// handout is used and fuel becomes 10.
	const bool gift = tow.money <= 0 && fuel < fuel_floor() - 0.01 && handouts_left() > 0;
	if (tow.money > 0 || gift) tow.fuel = std::max(fuel, fuel_floor());
	tow.handouts += gift;
	return tow;
}

void DigGame::tow_home() {
	if (state != WRECK) {
		lost_count = finds_aboard(*this);
		lost_value = cargo_value();
	}
	if (leased && lost_value > 0) {
		last_sale = rounded(lost_value * Dig::LEASE_TOW_SAVE);
		last_sale_count = finds_aboard(*this);
		money += last_sale;
		earned += last_sale;
	}
	if (leased) lease_closed = earned;
	const Tow tow = after_tow();
	tow_fee = tow.fee;
	money = tow.money;
	fuel = tow.fuel;
	hull = tow.hull;
	handouts = tow.handouts;
	empty_bay();
	clear_rocks();
	// Sets both rates to 0, so the second call inside end_hazards signals nothing.
	strain_off();  // told before the water, unlike on coming up
	end_hazards();
	park_home();
	stood = pos;
	layer_watch();
	update_card();
	towed(tow_fee);
	changed();
}

void DigGame::empty_bay() {
	cargo.fill(0);
	cargo_flawless.fill(0);
	cargo_geodes = cargo_count = streak = 0;
	cargo_bonus = cargo_streak = streak_paid = 0;
	streak_left = 0;
}

void DigGame::park_home() {
	state = TOPSIDE;
	pos = prev_pos = Vec2(Dig::HOME_COL + 0.5, SURFACE);
	vel = Vec2(0);
	facing = -1;
	grounded = true;
	on_trip = by_store = false;
}

void DigGame::leave_topside() {
	if (state != TOPSIDE || lease_closed >= 0) return;
	pos.y = static_cast<float>(SURFACE);
	if (box_hits(pos)) park_home();
	state = DRIVE;
	grounded = stands();
	vel = Vec2(0);
}

// ---- The counter

int64_t DigGame::sell() {
	const int64_t worth = cargo_value();
	// The bonus counted can't exceed what the cargo sold for.
	bonuses += std::min(cargo_bonus + cargo_streak, worth);
	job_sale(worth);
	// Asked while the bay is still full, but paid after it is emptied. It counts in last_sale;
	// money and earned get only worth here.
	const int64_t extra = rush_on_sale();
	last_sale = worth + extra;
	last_sale_count = finds_aboard(*this);
	money += worth;
	earned += worth;
	geodes += cargo_geodes;
	empty_bay();
	rush_pay(extra);
	if (leased) {
		// A lease can't keep geodes for later, so they are turned into money at once and before
		// the lease closes.
		const int64_t paid = int64_t{std::exchange(geodes, 0)} * Dig::LEASE_GEODE;
		money += paid;
		earned += paid;
		last_sale += paid;
		if (lease_closed < 0) lease_closed = earned;
	}
	// Copied before the listeners are told, so the answer is this sale's sum whatever they do.
	const int64_t total = last_sale;
	update_card();
	changed();
	return total;
}

// Rounds up to whole money; the small subtraction stops a sum like 5.00001 from costing 6, while
// 5.2 still does.
int64_t DigGame::refuel_cost() const { return to_int(std::ceil((tank() - fuel) * Dig::FUEL_PRICE - 0.0001)); }

int64_t DigGame::repair_cost() const { return to_int(std::ceil((max_hull() - hull) * Dig::REPAIR_PRICE - 0.0001)); }

int64_t DigGame::refuel() { return top_up(fuel, tank(), Dig::FUEL_PRICE, refuel_cost()); }

int64_t DigGame::repair() { return top_up(hull, max_hull(), Dig::REPAIR_PRICE, repair_cost()); }

int64_t DigGame::top_up(double& level, double full, double price, int64_t cost) {
	const int64_t paid = std::min(cost, money);
	if (leased || paid <= 0) return 0;
	money -= paid;
	// Paying in full sets the level exactly, as the rounded price wouldn't divide back evenly.
	// Otherwise money buys what it can: 8 at a price of 2 adds 4.
	level = paid == cost ? full : std::min(full, level + paid / price);
	changed();
	return paid;
}

bool DigGame::on_house() const {
	// The margin of 0.01 keeps a rounding error from using up a handout.
	const bool lacks = fuel < fuel_floor() - 0.01 || hull < hull_floor() - 0.01;
	return money == 0 && lacks && handouts_left() > 0;
}

bool DigGame::take_handout() {
	// One handout lifts both fuel and hull to their floors, even if only one was short.
	if (!on_house()) return false;
	++handouts;
	fuel = std::max(fuel, fuel_floor());
	hull = std::max(hull, hull_floor());
	changed();
	return true;
}

// True only when nothing is left to go on with: no money, handouts, cargo or geodes, and too
// little fuel, with the rig above ground. A weak hull alone doesn't count.
bool DigGame::washed_up() const {
	const bool broke = money == 0 && handouts_left() == 0 && fuel < fuel_floor() - 0.01;
	const bool empty = std::ranges::all_of(cargo, [](int pieces) { return pieces == 0; }) && cargo_count == 0;
	return broke && empty && geodes == 0 && !underground();
}

int DigGame::next_price(Line line) const { return tier(line) < Dig::TOP_TIER ? Dig::price(line, tier(line) + 1) : 0; }

// No other line may pass the drill: with the drill at tier 2, an engine at 1 can still rise, but
// at 2 it waits for the drill.
bool DigGame::locked(Line line) const { return line != Line::DRILL && tier(line) >= tier(Line::DRILL); }

bool DigGame::can_buy(Line line) const { return !leased && tier(line) < Dig::TOP_TIER && !locked(line) && money >= next_price(line); }

bool DigGame::buy(Line line) {
	if (!can_buy(line)) return false;
	// The old sizes are needed to add just the gain: fuel 4 in a tank growing from 10 to 15
	// becomes 9, not full.
	const double old_tank = tank(), old_hull = max_hull();
	// Paid before the tier goes up, since next_price would then give the following tier's price.
	money -= next_price(line);
	++tiers[int(line)];
	fuel += tank() - old_tank;
	hull += max_hull() - old_hull;
	changed();
	return true;
}

bool DigGame::can_buy_item(Item item) const {
	return !leased && items[item] < Dig::ITEMS[item].max && money >= Dig::ITEMS[item].price;
}

bool DigGame::buy_item(Item item) {
	if (!can_buy_item(item)) return false;
	money -= Dig::ITEMS[item].price;
	++items[item];
	changed();
	return true;
}

bool DigGame::can_buy_gadget(Gadget gadget) const {
	const Dig::Gadget& info = Dig::GADGETS[gadget];
	return !leased && !gadgets[gadget] && tier(Line::DRILL) >= info.need && money >= info.price;
}

bool DigGame::buy_gadget(Gadget gadget) {
	if (!can_buy_gadget(gadget)) return false;
	money -= Dig::GADGETS[gadget].price;
	gadgets[gadget] = true;
	changed();
	return true;
}
