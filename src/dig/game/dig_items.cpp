#include "src/dig/game/dig_game.h"

// What the rig carries and uses below, and what lies in geodes and caches.

using Dig = DigData;

namespace {

// The row of a table of weights that a roll falls on.
template <class Table>
size_t drawn(const Table& table, int64_t roll, auto&& weight) {
	for (size_t i = 0; i < table.size(); ++i)
		if ((roll -= weight(table[i])) < 0) return i;
	return table.size() - 1;
}

}  // namespace

bool DigGame::can_use(Item item) const {
	if (items[item] <= 0 || state != DRIVE || !underground()) return false;
	return item == PATCH ? hull < max_hull() : item == FUEL_CAN ? fuel < tank() : true;
}

bool DigGame::use_item(Item item) {
	if (!can_use(item)) return false;
	--items[item];
	switch (item) {
	case DYNAMITE: blast(1); break;
	case CHARGE: blast(Dig::CHARGE_REACH); break;
	case PATCH: hull = std::min(max_hull(), hull + max_hull() * Dig::PATCH_SHARE); break;
	case FUEL_CAN: fuel = std::min(tank(), fuel + tank() * Dig::FUEL_CAN_SHARE); break;
	case BEACON:
		beacon = {col(), row()};
		beacon_set(beacon.x, beacon.y);
		break;
	case BALLOON:
		state = LIFT;
		lift_t = 0;
		vel = Vec2(0);
		break;
	}
	item_used(item);
	if (item == BALLOON) lifted();
	changed();
	return true;
}

void DigGame::blast(int reach) {
	const int c0 = col(), r0 = row();
	for (int r = r0 - reach; r <= r0 + reach; ++r)
		for (int c = c0 - reach; c <= c0 + reach; ++c) {
			if (!DigWorld::inside(c, r) || world->kind_at(c, r) == Dig::PLUG) continue;
			if (const int kind = world->kind_at(c, r); kind == Dig::GRAVEL || kind == Dig::BONE)
				for (Rock& rock : rocks)
					if (rock.live && Vec2i(glm::floor(rock.at)) == Vec2i(c, r)) rock_gone(rock);
			break_tile(c, r, false);
		}
	for (size_t i = 0; i < clouds.size(); ++i)
		if (clouds[i].live && glm::distance(clouds[i].at, pos) < reach + 1.5 + clouds[i].radius()) light(static_cast<int>(i));
	blasted(c0, r0);
}

bool DigGame::can_ride_to_beacon() const { return state == TOPSIDE && gadgets[DOCK] && DigWorld::inside(beacon.x, beacon.y); }

bool DigGame::ride_to_beacon() {
	if (!can_ride_to_beacon()) return false;
	const Vec2i at = std::exchange(beacon, {-1, -1});
	if (world->kind_at(at.x, at.y) != Dig::EMPTY) world->clear(at.x, at.y);
	place_below(at.x, at.y);
	beacon_used(at.x, at.y);
	changed();
	return true;
}

std::optional<DigGame::Cracked> DigGame::open_geode() {
	constexpr int FROM = 150;  // no gems above
	if (geodes <= 0 || state != TOPSIDE) return std::nullopt;
	--geodes;
	auto weight = [this](const Dig::GeodePrize& prize) { return prize.dud && has_mark(GEOLOGIST) ? 0 : prize.weight; };
	int total = 0;
	for (const Dig::GeodePrize& prize : Dig::GEODE_PRIZES) total += weight(prize);
	const Dig::GeodePrize& prize = Dig::GEODE_PRIZES[drawn(Dig::GEODE_PRIZES, rng.whole(0, total - 1), weight)];
	Cracked cracked{.line = prize.line};
	if (prize.gem) {
		const int gem = DigWorld::common_mineral(std::clamp(deepest, FROM, Dig::FLOOR_ROW - 1), true);
		cracked.find = gem + Dig::FLAWLESS;
		++found[gem];
	}
	cracked.paid = prize.gem ? world->sale_value(cracked.find) : rounded(prize.pay * world->value_mult);
	earn(cracked.paid);
	if (const DigDaily::Rush* today = rush(); prize.gem && today && today->kind == "geode") {
		const int64_t extra = rush_take(cracked.paid * (today->factor - 1));
		cracked.paid += extra;
		rush_pay(extra);
	}
	geode_opened(cracked.find, cracked.paid, cracked.line);
	changed();
	return cracked;
}

void DigGame::open_cache(int c, int r) {
	const double litres = std::min(tank() - fuel, tank() * 0.4);
	fuel += litres;
	const int common = DigWorld::common_mineral(r);
	const int64_t each = common ? world->sale_value(common) : 20;
	int64_t cash = each * 3;
	const Dig::Loot& loot = Dig::CACHE_LOOT[drawn(Dig::CACHE_LOOT, rng.whole(0, 99), [](const Dig::Loot& row) { return row.weight; })];
	const bool room = cargo_count < capacity();
	int given = 0;
	if (loot.id == "cash") {
		cash += each * loot.count;
	} else if (loot.id == "geode" || loot.id == "gem") {
		const bool geode = loot.id == "geode";
		given = room;
		if (!room) cash += each * (geode ? 2 : 4);
		cargo_count += given;
		if (geode) cargo_geodes += given;
		if (const int gem = DigWorld::common_mineral(std::max(r, 150), true); !geode && room) {
			++cargo[gem];
			++cargo_flawless[gem];
			++found[gem];
			cargo_bonus += world->sale_value(gem + Dig::FLAWLESS);
		}
	} else {
		const int item = Dig::item_index(loot.id);
		given = std::clamp(Dig::ITEMS[item].max - items[item], 0, loot.count);
		items[item] += given;
		cash += (loot.count - given) * Dig::ITEMS[item].price / 2;
	}
	earn(cash);
	cache_opened(c, r, litres, cash);
	if (given > 0) cache_gave(loot.id, given);
}

void DigGame::set_check(int set) {
	const bool whole = std::all_of(relics.begin() + set * Dig::SET_SIZE, relics.begin() + (set + 1) * Dig::SET_SIZE, std::identity());
	if (!whole || std::exchange(sets_paid[set], true)) return;
	const int64_t bonus = rounded(Dig::SETS[set].bonus * world->value_mult);
	earn(bonus);
	set_whole(set, bonus);
}
