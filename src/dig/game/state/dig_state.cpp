/*
 * Reckons figures from the player's record whenever they are asked for: room in the bay, prices,
 * the rig's worth and a claim's results. Most of it only reads; update_card, earn and set_day
 * write. A claim's results are the all-time tally less claim_base, so they hold only if that base
 * was taken when the claim began.
 */
#include "src/dig/game/state/dig_state.h"

using Dig = DigData;
using Line = DigData::Line;

// ---- The rig

int DigRecord::capacity() const {
	return static_cast<int>(Dig::CARGO[tier(Line::CARGO)]) + (has_mark(PACKER) ? Dig::PACKER_SLOTS : 0);
}

bool DigRecord::paint_open(int i) const {
	return i >= 0 && i < int(Dig::PAINTS.size()) && deepest >= Dig::STRATA[Dig::PAINTS[i].layer].top;
}

bool DigRecord::ornament_open(int i) const { return i >= 0 && i < int(Dig::ORNAMENTS.size()) && sets_paid[Dig::ORNAMENTS[i].set]; }

// ---- What it costs

int DigRecord::next_price(Line line) const { return tier(line) < Dig::TOP_TIER ? Dig::price(line, tier(line) + 1) : 0; }

bool DigRecord::locked(Line line) const { return line != Line::DRILL && tier(line) >= tier(Line::DRILL); }

int64_t DigRecord::refuel_cost() const { return to_int(std::ceil((tank() - fuel) * Dig::FUEL_PRICE - 0.0001)); }

int64_t DigRecord::repair_cost() const { return to_int(std::ceil((max_hull() - hull) * Dig::REPAIR_PRICE - 0.0001)); }

bool DigRecord::on_house() const {
	// The 0.01 of slack keeps a level that misses its floor by mere rounding from counting as a
	// lack.
	const bool lacks = fuel < fuel_floor() - 0.01 || hull < hull_floor() - 0.01;
	return money == 0 && lacks && handouts_left() > 0;
}

int64_t DigRecord::rig_worth() const {
	int64_t worth = money;
	// A line at tier 2 adds the prices of tiers 1 and 2; tier 0 adds nothing.
	for (int line = 0; line < Dig::LINES; ++line)
		for (int t = 1; t <= tiers[line]; ++t) worth += Dig::price(Line(line), t);
	for (size_t i = 0; i < gadgets.size(); ++i)
		if (gadgets[i]) worth += Dig::GADGETS[i].price;
	return worth;
}

// ---- The claim and the day

DigRecord::Tally DigRecord::tally() const { return {earned, std::ranges::count(relics, true), wrecks, trips}; }

DigRecord::Card DigRecord::claim_summary() const {
	const Tally now = tally();
	return {{now.earned - claim_base.earned, now.relics - claim_base.relics, now.wrecks - claim_base.wrecks, now.trips - claim_base.trips},
	        claim, claim_time, claim_deepest * Dig::METRES};
}

void DigRecord::update_card() {
	if (plug_out) plug_summary = claim_summary();
}

void DigRecord::earn(int64_t bonus) {
	money += bonus;
	earned += bonus;
	bonuses += bonus;
}

// The same day again keeps its count of used loads, also after a saved game is opened; another day
// starts from 0.
void DigRecord::set_day(const std::string& today) {
	day = today;
	if (rush_day == day) return;
	rush_day = day;
	rush_used = 0;
}

int DigRecord::rush_left() const { return day.empty() || leased ? 0 : Dig::RUSH_LOADS - (rush_day == day ? rush_used : 0); }

const DigDaily::Rush* DigRecord::rush() const { return rush_left() > 0 ? &DigDaily::rush_for(day) : nullptr; }
