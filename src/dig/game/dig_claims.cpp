/*
 * Closes one claim, opens the next, and sells marks and horns. `new_claim` and `trade_in` share
 * one gate and both end in `next_claim`, which cuts new ground and resets what belongs to a single
 * claim. Life totals keep running; a claim's own figures are their difference from `claim_base`,
 * the tally taken when the claim began.
 */
#include "src/dig/game/dig_game.h"

#include <numeric>

// The plug at the bottom, the next claim, and what a player keeps for good.

using Dig = DigData;
using Line = DigData::Line;

// `plug_out` is set by the very test that reads it, so a second pull pays nothing until
// `next_claim` clears it.
void DigGame::pull_plug() {
	if (std::exchange(plug_out, true)) return;
	earn(rounded(Dig::PLUG_FEE * world->value_mult));
	update_card();
	plug_pulled();
}

DigRecord::Tally DigGame::tally() const { return {earned, std::ranges::count(relics, true), wrecks, trips}; }

DigRecord::Card DigGame::claim_summary() const {
	const Tally now = tally();
	return {{now.earned - claim_base.earned, now.relics - claim_base.relics, now.wrecks - claim_base.wrecks, now.trips - claim_base.trips},
	        claim, claim_time, claim_deepest * Dig::METRES};
}

void DigGame::update_card() {
	if (plug_out) plug_summary = claim_summary();
}

void DigGame::next_claim(int twist_row) {
	// Must run before `cut` and before the claim number goes up, as it feeds on the old world's
	// seed: seed 1 on claim 1 gives 48271 + 2 * 7 = 48285.
	const uint64_t seed = (static_cast<uint64_t>(world->seed_value) * 48271 + (int64_t{claim} + 1) * 7) % 2147483647;
	++claim;
	handouts = 0;
	twist = Dig::twist_valid(twist_row);
	clear_rocks();
	clear_creatures();
	traps.fill({});
	clouds.fill({});
	traps_live = clouds_live = 0;
	cut(static_cast<int64_t>(seed));
	plug_out = false;
	beacon = {-1, -1};
	empty_bay();
	claim_time = 0;
	claim_deepest = 0;
	claim_base = tally();
	plug_summary = {};
	park_home();
	// `post_jobs` fills only empty slots, so the old jobs go first; with `claim_deepest` at 0 the
	// new ones start from the top stratum.
	jobs.fill({});
	post_jobs();
}

bool DigGame::new_claim(int twist_row) {
	if (!can_new_claim()) return false;
	next_claim(twist_row);
	claim_changed(claim);
	changed();
	return true;
}

std::vector<int> DigGame::claim_offers() const {
	std::vector<int> offers(Dig::TWISTS.size());
	std::iota(offers.begin(), offers.end(), 0);
	// A generator of its own, seeded by world and claim: asking again gives the same offers and
	// leaves `rng` untouched.
	Random(static_cast<uint64_t>(world->seed_value) * 7919 + int64_t{claim} * 104729 + 3).shuffle(offers);
	offers.resize(Dig::CLAIM_OFFERS);
	return offers;
}

int64_t DigGame::rig_worth() const {
	int64_t worth = money;
	for (int line = 0; line < Dig::LINES; ++line)
		for (int t = 1; t <= tiers[line]; ++t) worth += Dig::price(Line(line), t);
	for (size_t i = 0; i < gadgets.size(); ++i)
		if (gadgets[i]) worth += Dig::GADGETS[i].price;
	return worth;
}

bool DigGame::trade_in(int twist_row) {
	if (!can_new_claim()) return false;
	// The value is taken before money, tiers and gadgets are wiped; what the marks grant is put
	// back after.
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
	fuel = tank();
	hull = max_hull();
	next_claim(twist_row);
	claim_changed(claim);
	traded(paid);
	changed();
	return true;
}

// ---- Marks and looks

bool DigGame::can_buy_mark(int mark) const {
	return mark >= 0 && mark < int(marks.size()) && !marks[mark] && state == TOPSIDE && deeds >= Dig::MARKS[mark].cost;
}

bool DigGame::buy_mark(int mark) {
	if (!can_buy_mark(mark)) return false;
	deeds -= Dig::MARKS[mark].cost;
	marks[mark] = true;
	mark_bought(mark);
	changed();
	return true;
}

bool DigGame::paint_open(int i) const {
	// Goes by `deepest`, which `next_claim` leaves alone, not by `claim_deepest`.
	return i >= 0 && i < int(Dig::PAINTS.size()) && deepest >= Dig::STRATA[Dig::PAINTS[i].layer].top;
}

bool DigGame::ornament_open(int i) const { return i >= 0 && i < int(Dig::ORNAMENTS.size()) && sets_paid[Dig::ORNAMENTS[i].set]; }

bool DigGame::set_look(const Look& wanted) {
	// One part that isn't open refuses the whole look; -1 stands for no ornament.
	if (!paint_open(wanted.paint) || !horn_owned(wanted.horn) || (wanted.ornament != -1 && !ornament_open(wanted.ornament))) return false;
	if (std::exchange(look, wanted) != wanted) look_changed();
	return true;
}

bool DigGame::can_buy_horn(int i) const {
	return !leased && i > 0 && i < int(horns.size()) && !horns[i] && state == TOPSIDE && money >= Dig::HORNS[i].price;
}

bool DigGame::buy_horn(int i) {
	if (!can_buy_horn(i)) return false;
	money -= Dig::HORNS[i].price;
	horns[i] = true;
	look.horn = i;
	look_changed();
	changed();
	return true;
}

bool DigGame::honk() {
	if (honk_t_ > 0 || state == WRECK) return false;
	honk_t_ = Dig::HONK_EVERY;
	// A drifter already in flight isn't frightened afresh, since `set_mood` ignores a mood it has.
	for (Beast& beast : beasts)
		if (underground() && beast.live && beast.kind == Dig::DRIFTER && glm::distance(beast.at, pos) <= Dig::HONK_REACH) set_mood(beast, Dig::FLEEING);
	honked(look.horn);
	return true;
}
