/*
 * Moves the rig between the yard, the mine and the next claim. place_below starts a trip under
 * ground, while come_up and tow_home end one: both stop the hazards, but only the tow empties the
 * bay and settles fee, fuel and hull. next_claim throws out everything tied to the old world, and
 * cut builds the new one from the claim number and twist, so these must be set first. lease makes
 * a separate game with fixed terms and lowers it straight to its starting row.
 */
#include "src/dig/game/dig_pieces.h"
#include "src/dig/world/dig_survey.h"

// How trips and claims begin and end.

using Dig = DigData;
using Line = DigData::Line;

// ---- Down

void DigGame::leave_topside() {
	// A closed lease stays topside for good, since lease_closed is zero or more from then on.
	if (state != TOPSIDE || lease_closed >= 0) return;
	pos.y = static_cast<float>(SURFACE);
	// park_home sets the state back to TOPSIDE, so DRIVE has to be set after it.
	if (box_hits(pos)) park_home();
	state = DRIVE;
	grounded = stands();
	vel = Vec2(0);
}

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
	pieces_->elements.watch_layer();
}

bool DigGame::ride_to_beacon() {
	if (!can_ride_to_beacon()) return false;
	// The beacon is spent by the ride. Its tile may have been filled since, so it is cleared
	// before the rig is put there.
	const Vec2i at = std::exchange(beacon, {-1, -1});
	if (world->kind_at(at.x, at.y) != Dig::EMPTY) world->clear(at.x, at.y);
	place_below(at.x, at.y);
	beacon_used(at.x, at.y);
	changed();
	return true;
}

// ---- Up

bool DigGame::bank() {
	if (state != DRIVE || underground()) return false;
	come_up();
	return true;
}

void DigGame::come_up() {
	state = TOPSIDE;
	vel = stick = Vec2(0);
	thrusting = lift_t = 0;
	// Adds one only if a trip was under way, and clears the flag so that it can't count twice.
	trips += std::exchange(on_trip, false);
	end_hazards();
	pos.y = -0.37f;
	by_store = at_store();
	stood = pos;
	pieces_->elements.watch_layer();
	update_card();
	topside();
	changed();
}

void DigGame::end_hazards() {
	quake_in = 0;
	pieces_->elements.leave_water();
	pieces_->elements.end_strain();
	pieces_->creatures.clear();
	pieces_->traps.clear();
	pieces_->hollows.settle();
}

void DigGame::wreck(Wreck cause) {
	state = WRECK;
	wreck_cause = cause;
	vel = stick = Vec2(0);
	thrusting = 0;
	++wrecks;
	// Recorded now because tow_home skips this step when it starts from a wreck.
	lost_count = finds_aboard();
	lost_value = cargo_value();
	quake_in = 0;
	pieces_->elements.end_strain();
	wrecked(cause);
	changed();
}

DigGame::Tow DigGame::after_tow() const {
	Tow tow{tow_cost(), money - tow_cost(), fuel, std::max(hull, hull_floor()), handouts};
	const bool gift = tow.money <= 0 && fuel < fuel_floor() - 0.01 && handouts_left() > 0;
	// Fuel is raised to the floor if money is left after the fee; with none left it costs a
	// handout, and without a handout it stays as it was.
	if (tow.money > 0 || gift) tow.fuel = std::max(fuel, fuel_floor());
	tow.handouts += gift;
	return tow;
}

void DigGame::tow_home() {
	if (state != WRECK) {
		lost_count = finds_aboard();
		lost_value = cargo_value();
	}
	if (leased && lost_value > 0) {
		// A towed lease still gets part of its cargo's value, and this must be in earned before
		// the lease closes on that sum.
		last_sale = rounded(lost_value * Dig::LEASE_TOW_SAVE);
		last_sale_count = finds_aboard();
		money += last_sale;
		earned += last_sale;
	}
	if (leased) lease_closed = earned;
	// Worked out before park_home, because the fee depends on where the rig is now.
	const Tow tow = after_tow();
	tow_fee = tow.fee;
	money = tow.money;
	fuel = tow.fuel;
	hull = tow.hull;
	handouts = tow.handouts;
	empty_bay();
	pieces_->rockfall.clear();
	pieces_->elements.end_strain();  // told before the water, unlike on coming up
	end_hazards();
	park_home();
	stood = pos;
	pieces_->elements.watch_layer();
	update_card();
	towed(tow_fee);
	changed();
}

void DigGame::park_home() {
	state = TOPSIDE;
	pos = prev_pos = Vec2(Dig::HOME_COL + 0.5, SURFACE);
	vel = Vec2(0);
	facing = -1;
	grounded = true;
	on_trip = by_store = false;
}

// ---- The next claim

void DigGame::cut(int64_t seed) {
	world = std::make_unique<DigWorld>(seed, claim, twist);
	// Each claim has a new world object, so its signal must be connected again.
	world->flowed.connect(*this, &DigGame::on_flowed);
	rng.set_seed(static_cast<uint64_t>(seed) * 7349 + int64_t{claim} * 131 + 17);
	roofs.assign(world->hollows.size(), {});
	saved_world_.clear();
}

void DigGame::next_claim(int twist_row) {
	// Taken from the old seed and the old claim number, hence before ++claim. The remainder keeps
	// it below 2147483647, and the unsigned arithmetic can't overflow into a negative seed.
	const uint64_t seed = (static_cast<uint64_t>(world->seed_value) * 48271 + (int64_t{claim} + 1) * 7) % 2147483647;
	++claim;
	handouts = 0;
	twist = Dig::twist_valid(twist_row);
	// Rocks, creatures, traps and gas belong to the old world, so they go before cut replaces it.
	pieces_->rockfall.clear();
	pieces_->creatures.clear();
	pieces_->traps.clear();
	pieces_->gas.clear();
	cut(static_cast<int64_t>(seed));
	plug_out = false;
	beacon = {-1, -1};
	empty_bay();
	claim_time = 0;
	claim_deepest = 0;
	claim_base = tally();
	plug_summary = {};
	park_home();
	jobs.fill({});
	pieces_->jobs.post();
}

bool DigGame::new_claim(int twist_row) {
	if (!can_new_claim()) return false;
	next_claim(twist_row);
	claim_changed(claim);
	changed();
	return true;
}

bool DigGame::trade_in(int twist_row) {
	if (!can_new_claim()) return false;
	// Read before money, tiers and gadgets are wiped.
	const int64_t paid = trade_value();
	deeds += static_cast<int>(paid);
	money = 0;
	tiers.fill(0);
	gadgets.fill(false);
	items.fill(0);
	if (has_mark(HEAD_START)) tiers[int(Line::DRILL)] = Dig::HEAD_START_DRILL;
	if (has_mark(WINCHMAN)) {
		gadgets[DOCK] = true;
		items[BEACON] = 1;
	}
	// Filled after the starting tiers are set, as tank and hull sizes follow the tiers.
	fuel = tank();
	hull = max_hull();
	next_claim(twist_row);
	claim_changed(claim);
	traded(paid);
	changed();
	return true;
}

// ---- The lease

std::unique_ptr<DigGame> DigGame::lease(const std::string& today) {
	const DigSurvey::Lease terms = DigSurvey::lease_for(today);
	auto game = std::make_unique<DigGame>(terms.seed);
	game->leased = true;
	game->lease_day = today;
	game->lease_name = terms.name;
	game->tiers = terms.tiers;
	game->fuel = std::min(terms.fuel, game->tank());
	game->hull = game->max_hull();
	game->jobs.fill({});
	for (auto [id, count] : Dig::LEASE_KIT) game->items[Dig::item_index(id)] = count;
	const int top = std::clamp(terms.top_row, 1, Dig::FLOOR_ROW - 20);
	// Evens out the leases: if finds at that depth are worth twice as much on average, or the bay
	// holds twice as much, each find counts for half.
	game->world->value_mult = Dig::LEASE_FIND / DigWorld::mean_find(top + Dig::LEASE_ROWS) * Dig::LEASE_BAY / game->capacity();
	game->lower_to(top);
	return game;
}

// Through a shaft that spoils no hollow.
void DigGame::lower_to(int top) {
	auto spoils = [&](int c) {
		for (int r = 0; r <= top + 1; ++r)
			if (world->hollow_at(c, r) >= 0) return true;
		return false;
	};
	int shaft = Dig::HOME_COL;
	for (int i = 0; i < 2 * Dig::COLS; ++i) {
		// Tries the home column, then one right, one left, two right, two left and so on, skipping
		// the outermost columns. If every column would spoil a hollow, the shaft stays at home.
		const int c = Dig::HOME_COL + (i % 2 ? (i + 1) / 2 : -i / 2);
		if (c < 1 || c > Dig::COLS - 2 || spoils(c)) continue;
		shaft = c;
		break;
	}
	for (int r = 0; r <= top + 1; ++r) {
		const int i = DigWorld::index(shaft, r);
		if (r <= top) {
			world->kind[i] = Dig::EMPTY;
			world->find[i] = 0;
		} else if (!world->solid(shaft, r)) {
			// The shaft needs a floor at top + 1, or the rig would have nothing to stand on.
			world->kind[i] = Dig::ROCK;
		}
		world->touch(shaft, r);
	}
	facing = 1;
	place_below(shaft, top);
}
