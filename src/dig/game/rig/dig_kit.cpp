/*
 * Spends an item from the rig's stock and carries out its effect, and sounds the horn. use() asks
 * the mine's can_use() first, takes one from the count, then changes the trip directly or sends an
 * explosive through blast(), and reports last, once the new state stands.
 */
#include "src/dig/game/rig/dig_kit.h"

#include "src/dig/game/hazards/dig_creatures.h"
#include "src/dig/game/hazards/dig_gas.h"
#include "src/dig/game/hazards/dig_rockfall.h"
#include "src/dig/game/rig/dig_finds.h"

using Dig = DigData;

bool DigKit::use(DigRecord::Item item) {
	if (!mine_.can_use(item)) return false;
	--mine_.items[item];
	switch (item) {
	case DigRecord::DYNAMITE: blast(1); break;
	case DigRecord::CHARGE: blast(Dig::CHARGE_REACH); break;
	// Fills up by a share of the full hull and stops at the maximum. can_use() has refused a patch
	// on a whole hull, so none goes for nothing.
	case DigRecord::PATCH: mine_.hull = std::min(mine_.max_hull(), mine_.hull + mine_.max_hull() * Dig::PATCH_SHARE); break;
	case DigRecord::FUEL_CAN: mine_.fuel = std::min(mine_.tank(), mine_.fuel + mine_.tank() * Dig::FUEL_CAN_SHARE); break;
	case DigRecord::BEACON:
		mine_.beacon = {mine_.col(), mine_.row()};
		mine_.beacon_set(mine_.beacon.x, mine_.beacon.y);
		break;
	case DigRecord::BALLOON:
		mine_.state = DigTrip::LIFT;
		mine_.lift_t = 0;
		mine_.vel = Vec2(0);
		break;
	case DigRecord::ITEM_KINDS: break;
	}
	mine_.item_used(item);
	if (item == DigRecord::BALLOON) mine_.lifted();
	mine_.changed();
	return true;
}

void DigKit::blast(int reach) {
	const Vec2i at(mine_.col(), mine_.row());
	for (int r = at.y - reach; r <= at.y + reach; ++r)
		for (int c = at.x - reach; c <= at.x + reach; ++c) {
			if (!DigWorld::inside(c, r) || world().kind_at(c, r) == Dig::PLUG) continue;
			rockfall_.clear_tile(c, r);
			finds_.break_tile(c, r, false);
		}
	// Gas catches a little farther out than rock breaks: a reach of 1 clears 3 by 3 tiles and
	// passes 2.5 here.
	gas_.light_around(mine_.pos, reach + 1.5);
	mine_.blasted(at.x, at.y);
}

bool DigKit::honk() {
	if (honk_t_ > 0 || mine_.state == DigTrip::WRECK) return false;
	honk_t_ = Dig::HONK_EVERY;
	if (mine_.underground()) creatures_.scare_drifters(Dig::HONK_REACH);
	mine_.honked(mine_.look.horn);
	return true;
}
