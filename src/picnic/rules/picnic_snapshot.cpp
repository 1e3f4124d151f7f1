#include "engine/base/fields.h"
#include "src/picnic/rules/picnic_game.h"

// How a run in play is written, and what is believed of a file that says it is one.

static constexpr int VERSION = 2;
static constexpr int64_t MANY = 1'000'000'000;
static constexpr int MOST_WAVES = 5000, MOST_PERKS = MOST_WAVES / PicnicGame::GIFT_EVERY;

using Game = PicnicGame;

Value Game::snapshot() const {
	if (!playing()) return {};
	Map record = Fields::save(static_cast<const PicnicRun&>(*this));
	record.set("v", VERSION);
	record.set("rng_seed", static_cast<int64_t>(rng.seed()));
	record.set("rng_state", static_cast<int64_t>(rng.state()));
	return record;
}

// Nothing is missing: no field falls back to what a new one would have.
template <class T>
static bool whole(const Value& record) {
	return std::ranges::all_of(Fields::save(T()), [&](const auto& entry) { return record.map().has(entry.first); });
}
template <class T>
static bool all_whole(const Value& list) { return std::ranges::all_of(list.list(), whole<T>); }

static bool is_tower(const Game::Tower& tower) {
	return Game::tower_kind(tower.kind) && tower.level >= 1 && tower.level <= Game::MAX_LEVEL && tower.spent >= 0 && tower.spent <= MANY &&
	       Game::on_lawn(tower.cell) && !Game::on_trail(tower.cell);
}
static bool is_bug(const Game::Bug& bug) { return Game::bug_kind(bug.kind) != nullptr; }
static bool is_shot(const Game::Shot& shot) { return shot.kind == Id("pepper") || (shot.kind == Id("soda") && shot.flight > 0); }
static bool is_row(const Game::Row& row) { return Game::bug_kind(row.kind) != nullptr; }
static bool is_gift(Id id) { return Game::gift_of(id) != nullptr; }
static bool is_perk(const std::pair<const Id, int>& perk) { return is_gift(perk.first) && perk.second >= 0; }

static bool is_run(const PicnicRun& run) {
	const auto alone = [&](const Game::Tower& tower) { return std::ranges::count(run.towers, tower.cell, &Game::Tower::cell) == 1; };
	return (run.state == Game::BUILD ? !run.next_plan.empty() : run.state == Game::WAVE && run.gift.empty()) && std::ranges::all_of(run.towers, is_tower) &&
	       std::ranges::all_of(run.towers, alone) && std::ranges::all_of(run.bugs, is_bug) && std::ranges::all_of(run.shots, is_shot) &&
	       std::ranges::all_of(run.queue, is_row) && std::ranges::all_of(run.next_plan, is_row) && std::ranges::all_of(run.gift, is_gift) &&
	       std::ranges::all_of(run.perks, is_perk);
}

bool Game::restore(const Value& record) {
	PicnicRun run;
	if (record["v"].whole() != VERSION || !record["rng_seed"].is(Value::INT) || !record["rng_state"].is(Value::INT)) return false;
	if (!whole<PicnicRun>(record) || !all_whole<Tower>(record["towers"]) || !all_whole<Bug>(record["bugs"]) || !all_whole<Shot>(record["shots"]) ||
	    !all_whole<Row>(record["queue"]) || !all_whole<Row>(record["next_plan"]))
		return false;
	if (!Fields::restore(run, record.map()) || !is_run(run)) return false;

	for (int64_t* count : {&run.crumbs, &run.squashed}) *count = std::clamp<int64_t>(*count, 0, MANY);
	for (int* waves : {&run.wave, &run.cleared, &run.streak, &run.wave_bites}) *waves = std::clamp(*waves, 0, MOST_WAVES);
	for (auto& [taken, times] : run.perks) times = std::min(times, MOST_PERKS);
	run.slices = std::clamp(run.slices, 1, SLICES);
	run.stomp_wait = std::max(0.0, run.stomp_wait);
	for (Bug& bug : run.bugs) bug.at = trail_pos(bug.d);
	static_cast<PicnicRun&>(*this) = std::move(run);
	rng.set_seed(static_cast<uint64_t>(record["rng_seed"].whole()));
	rng.set_state(static_cast<uint64_t>(record["rng_state"].whole()));
	new_best = false;
	events.clear();
	acc_ = 0;
	return true;
}
