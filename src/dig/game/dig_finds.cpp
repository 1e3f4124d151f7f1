#include "src/dig/game/dig_game.h"

// What happens when a tile breaks, and what becomes of the find in it.

using Dig = DigData;

void DigGame::break_tile(int c, int r, bool drilled) {
	const int kind = world->kind_at(c, r), layer = world->layer_at(c, r), find = world->find_at(c, r);
	if (!world->solid(c, r) || kind == Dig::FLOOR) return;
	world->clear(c, r);
	dug(c, r, kind, layer);
	if (kind == Dig::HOLLOW) hollow_cut(c, r);
	if (find > 0) collect(find, c, r);
	if (drilled && has_gadget(MAGNET)) pull_finds(c, r);
	if (kind == Dig::GAS) release_gas(c, r);
	if (kind == Dig::CACHE) open_cache(c, r);
	if (kind == Dig::PLUG) pull_plug();
	loosen(c, r - 1, ROCK_RIG);
	changed();
}

// The magnet empties the tiles across the dig's way, as far as there is room.
void DigGame::pull_finds(int c, int r) {
	const Vec2i across = dig_dir.y != 0 ? Vec2i(1, 0) : Vec2i(0, 1);
	for (int distance = 1; distance <= Dig::MAGNET_REACH; ++distance)
		for (int side : {-distance, distance}) {
			const Vec2i at = Vec2i(c, r) + across * side;
			const int find = world->find_at(at.x, at.y);
			if (!world->solid(at.x, at.y) || world->kind_at(at.x, at.y) == Dig::HOLLOW) continue;
			if (find == 0 || Dig::is_relic(find) || !has_room(find)) continue;
			world->find[DigWorld::index(at.x, at.y)] = 0;
			world->touch(at.x, at.y);
			collect(find, at.x, at.y);
		}
}

bool DigGame::has_room(int find) const {
	return (Dig::is_mineral(find) && rides_free(Dig::base_find(find))) || cargo_count < capacity();
}

void DigGame::collect(int find, int c, int r) {
	if (Dig::is_relic(find)) return collect_relic(find, c, r);
	if (!Dig::is_geode(find) && !Dig::is_mineral(find)) return;
	if (!has_room(find)) return cargo_full(find, c, r);
	if (Dig::is_geode(find)) {
		++cargo_geodes;
		++cargo_count;
		streak_on(0);
		geode_picked(c, r);
	} else {
		const int mineral = Dig::base_find(find);
		const bool flawless = Dig::is_flawless(find);
		++cargo[mineral];
		cargo_flawless[mineral] += flawless;
		cargo_count += !rides_free(mineral);
		++found[mineral];
		streak_on(world->sale_value(mineral) * (flawless ? Dig::FLAWLESS_MULT : 1));
		if (flawless) flawless_picked(find, c, r);
	}
	picked(find, c, r);
}

// It takes no room, and the museum pays at once.
void DigGame::collect_relic(int find, int c, int r) {
	const bool counts = !std::exchange(relics[find - Dig::RELIC_BASE], true) && !leased;
	if (counts) {
		money += Dig::find_value(find);
		earned += Dig::find_value(find);
	}
	streak_on(0);
	relic_found(find, c, r);
	if (!counts) return;
	set_check(Dig::relic_set(find));
	job_event(JobKind::RELIC, 1);
}

void DigGame::streak_on(int64_t worth) {
	streak = streak_left > 0 ? streak + 1 : 1;
	streak_left = STREAK_TIME;
	streak_paid = rounded(worth * (streak_mult() - 1));
	cargo_streak += streak_paid;
}
