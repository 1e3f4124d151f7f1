/*
 * Runs the rules of the picnic: the trail, building, the fixed ticks of a wave and the fight.
 * `update` cuts time into ticks, and each tick lets bugs in, walks them, fires the towers, moves
 * the shots and clears the dead, before it asks whether the run or the wave is over. A bug with no
 * hit points stays in `bugs` until that clearing, so whatever goes through the list must skip it.
 * What happens is told through `events`, while trades and the end of a run also raise signals.
 */
#include "src/picnic/rules/picnic_game.h"

// The most that one update may add. A frame of 2 seconds counts as 0.25, which is seven or eight
// ticks with what was left over.
static constexpr double LONGEST_STALL = 0.25;
static constexpr double PEPPER_SPEED = 9.0;
static constexpr double ROLLS_BELOW = 0.6;  // of its hit points
// Reach gifts add up, the others multiply: two give 1.16 times the reach, but 16/9 times a tower's
// hit and 4 * 0.75 * 0.75 = 2.25 seconds of rest for the thumb.
static constexpr double TOWER_GIFT = 4.0 / 3.0, REACH_GIFT = 0.08, REST_GIFT = 0.75, THUMB_GIFT = 1.5;

// ---- The lawn

namespace {

struct Leg {
	Vec2 from, dir;
	double length;
};

std::vector<Leg> make_legs() {
	std::vector<Leg> legs;
	for (size_t i = 1; i < PicnicGame::TRAIL.size(); ++i) {
		const Vec2 from = PicnicGame::centre(PicnicGame::TRAIL[i - 1]), way = PicnicGame::centre(PicnicGame::TRAIL[i]) - from;
		legs.push_back({from, normalized(way), glm::length(way)});
	}
	return legs;
}

const std::vector<Leg>& legs() {
	// Built at the first call, so it doesn't matter which file's statics are set up first.
	static const std::vector<Leg> all = make_legs();
	return all;
}

}  // namespace

const std::vector<Vec2i>& PicnicGame::trail_cells() {
	static const std::vector<Vec2i> cells = [] {
		std::vector<Vec2i> cells = {TRAIL[0]};
		// Walks cell by cell, which needs legs along a row or a column: a slanting direction such
		// as (0.7, 0.7) would be cut to (0, 0). The first leg adds (1, 0), (1, 1) and (1, 2) to
		// the start above the lawn.
		for (const Leg& leg : legs())
			for (int i = 0; i < leg.length; ++i) cells.push_back(cells.back() + Vec2i(leg.dir));
		return cells;
	}();
	return cells;
}

bool PicnicGame::on_trail(const Vec2i& cell) { return std::ranges::count(trail_cells(), cell) > 0; }
bool PicnicGame::on_lawn(const Vec2i& cell) { return cell.x >= 0 && cell.x < COLS && cell.y >= 0 && cell.y < ROWS; }

double PicnicGame::trail_length() {
	// Steps, not cells: 35 cells make a length of 34.
	static const double length = static_cast<double>(trail_cells().size() - 1);
	return length;
}

Vec2 PicnicGame::trail_pos(double d) {
	d = std::max(0.0, d);
	for (const Leg& leg : legs()) {
		// For d = 4 the first leg uses up 3, and the 1 that is left leads from (1.5, 2.5) to (2.5,
		// 2.5). Past the last leg it is the cake.
		if (d <= leg.length) return leg.from + leg.dir * d;
		d -= leg.length;
	}
	return centre(CAKE);
}

Vec2 PicnicGame::trail_dir(double d) {
	for (const Leg& leg : legs()) {
		if (d <= leg.length) return leg.dir;
		d -= leg.length;
	}
	return {0, 1};
}

// ---- The run

void PicnicGame::start_run() {
	// Resets the whole run at once but keeps `best` and `rng`, which belong to the game. A field
	// added to the game itself needs its own line here.
	static_cast<PicnicRun&>(*this) = PicnicRun();
	state = BUILD;
	crumbs = START_CRUMBS;
	slices = SLICES;
	new_best = false;
	events.clear();
	acc_ = 0;
	// Draws from `rng`, so a seed must be set before the run starts.
	next_plan = plan(1);
}

void PicnicGame::to_menu() {
	state = MENU;
	bugs.clear();
	shots.clear();
	queue.clear();
	events.clear();
}

bool PicnicGame::send_wave() {
	if (state != BUILD || !gift.empty()) return false;
	++wave;
	// Turned round, so that the next bug is at the back and can be popped cheaply.
	queue.assign(next_plan.rbegin(), next_plan.rend());
	next_plan.clear();
	wave_t = 0;
	wave_bites = 0;
	state = WAVE;
	tell({"wave", centre({TRAIL[0].x, 0})});
	return true;
}

void PicnicGame::end() {
	state = OVER;
	bugs.clear();
	shots.clear();
	queue.clear();
	// Compared before `best` is raised; reaching the old best again is no new one.
	new_best = cleared > best;
	if (new_best) best = cleared;
	tell({"over", centre(CAKE)});
	finished();
}

const char* PicnicGame::rating() const {
	if (cleared >= 30) return "Legend of the lawn";
	if (cleared >= 20) return "Head of the hamper";
	if (cleared >= 12) return "Picnic marshal";
	if (cleared >= 6) return "Crumb guard";
	return "Bug buffet";
}

// ---- Building

int PicnicGame::tower_at(const Vec2i& cell) const {
	const auto at = std::ranges::find(towers, cell, &Tower::cell);
	return at == towers.end() ? -1 : static_cast<int>(at - towers.begin());
}

bool PicnicGame::can_build(const Vec2i& cell) const { return playing() && on_lawn(cell) && !on_trail(cell) && tower_at(cell) < 0; }

bool PicnicGame::build(Id kind, const Vec2i& cell) {
	// The kind is checked first because `build_cost` reads through its pointer.
	if (!tower_kind(kind) || !can_build(cell) || crumbs < build_cost(kind)) return false;
	crumbs -= build_cost(kind);
	towers.push_back({.kind = kind, .cell = cell, .spent = build_cost(kind)});
	tell({"build", centre(cell)});
	traded();
	return true;
}

int PicnicGame::upgrade_cost(int i) const {
	const Tower& tower = towers[i];
	// `cost[0]` was the building, so a tower at level 1 pays `cost[1]`. The index is not checked
	// here: callers must pass a tower that stands.
	return tower.level < MAX_LEVEL ? tower_kind(tower.kind)->cost[tower.level] : 0;
}

bool PicnicGame::upgrade(int i) {
	if (!stands(i) || upgrade_cost(i) == 0 || crumbs < upgrade_cost(i)) return false;
	// Read before the level rises; afterwards it would be the price of the next one.
	const int cost = upgrade_cost(i);
	crumbs -= cost;
	towers[i].spent += cost;
	++towers[i].level;
	tell({"upgrade", centre(towers[i].cell)});
	traded();
	return true;
}

// Multiplied first, then rounded down: 45 crumbs spent give back 315 / 10 = 31.
int64_t PicnicGame::sell_value(int i) const { return towers[i].spent * REFUND_TENTHS / 10; }

bool PicnicGame::sell(int i) {
	if (!stands(i)) return false;
	crumbs += sell_value(i);
	tell({"sell", centre(towers[i].cell)});
	// Every later tower moves down by one, so indices kept from before no longer fit.
	towers.erase(towers.begin() + i);
	traded();
	return true;
}

int PicnicGame::perk(Id id) const {
	const auto taken = perks.find(id);
	return taken == perks.end() ? 0 : taken->second;
}

double PicnicGame::reach_of(const Tower& tower) const { return stat(tower, &TowerKind::reach) * (1 + REACH_GIFT * perk("reach")); }
double PicnicGame::hit_of(const Tower& tower) const { return stat(tower, &TowerKind::hit) * std::pow(TOWER_GIFT, perk(tower.kind)); }
double PicnicGame::stomp_every() const { return STOMP_EVERY * std::pow(REST_GIFT, perk("thumb")); }

// ---- One tick

void PicnicGame::update(double delta) {
	if (state != WAVE) {
		acc_ = 0;
		return;
	}
	acc_ += std::min(delta, LONGEST_STALL);
	// A tick can end the wave, and then the rest of the time must not be played.
	while (acc_ >= TICK && state == WAVE) {
		acc_ -= TICK;
		tick();
	}
}

void PicnicGame::tick() {
	wave_t += TICK;
	stomp_wait = std::max(0.0, stomp_wait - TICK);
	// Several bugs may be due in the same tick.
	while (!queue.empty() && queue.back().t <= wave_t) {
		let_in(queue.back().kind);
		queue.pop_back();
	}
	walk();
	shoot();
	fly_shots();
	clear_dead();
	// Asked first, so a wave whose last bug eats the last slice ends the run and is not cleared.
	if (slices <= 0) end();
	else if (queue.empty() && bugs.empty()) wave_done();
}

PicnicGame::Bug& PicnicGame::let_in(Id kind, double d) {
	const double hp = bug_kind(kind)->hp * toughness(wave);
	// The reference holds only until `bugs` next grows or shrinks.
	return bugs.emplace_back(Bug{.id = next_id++, .kind = kind, .d = d, .hp = hp, .hp_max = hp, .at = trail_pos(d)});
}

bool PicnicGame::rolls(const Bug& bug) { return bug_kind(bug.kind)->rolls > 0 && bug.hp < ROLLS_BELOW * bug.hp_max; }

void PicnicGame::walk() {
	for (Bug& bug : bugs) {
		if (bug.hp <= 0) continue;
		const BugKind& kind = *bug_kind(bug.kind);
		double speed = kind.speed;
		if (bug.stuck > 0) {
			bug.stuck -= TICK;
			speed *= bug.slow;
		}
		// Mustard slows rolling too, but a bug doesn't roll slower than it walks: with 0.5 left of
		// its speed, walking at 0.8 and rolling at 2.4 become 0.4 and 1.2, and 1.2 counts.
		if (rolls(bug)) speed = std::max(speed, kind.rolls * (bug.stuck > 0 ? bug.slow : 1.0));
		bug.d += speed * TICK;
		bug.at = trail_pos(bug.d);
		if (bug.d >= trail_length()) eat(bug);
	}
}

void PicnicGame::eat(Bug& bug) {
	// No hit points make the towers pass it over and `clear_dead` remove it; `ate` keeps it from
	// paying crumbs.
	bug.hp = 0;
	bug.ate = true;
	slices = std::max(0, slices - bug_kind(bug.kind)->bite);
	++wave_bites;
	tell({"bite", centre(CAKE)});
}

void PicnicGame::clear_dead() {
	for (const Bug& bug : bugs) {
		if (bug.hp > 0 || bug.ate) continue;
		crumbs += bug_kind(bug.kind)->crumbs + perk("bounty");
		++squashed;
		tell({.n = "squash", .at = bug.at, .kind = bug.kind});
	}
	std::erase_if(bugs, [](const Bug& bug) { return bug.hp <= 0; });
}

// ---- The fight

static bool within(const Vec2& a, const Vec2& b, double reach) { return glm::distance(a, b) <= reach; }

void PicnicGame::hurt(Bug& bug, double amount, bool through_shell) {
	// A shell of 5 turns a hit of 10 into 5 and one of 3 into 1. Smoke goes through, as its small
	// portions would otherwise count as at least 1 each.
	bug.hp -= through_shell ? amount : std::max(1.0, amount - bug_kind(bug.kind)->shell);
}

bool PicnicGame::stomp(const Vec2& at) {
	if (state != WAVE || stomp_wait > 0) return false;
	stomp_wait = stomp_every();
	// Bugs' hit points grow by the same toughness, so without gifts or shells a stomp takes half
	// of a bug that has 20 at toughness 1, in whatever wave.
	const double hit = STOMP_HIT * toughness(wave) * std::pow(THUMB_GIFT, perk("thumb"));
	for (Bug& bug : bugs)
		if (bug.hp > 0 && within(bug.at, at, STOMP_REACH)) hurt(bug, hit);
	tell({"stomp", at});
	return true;
}

const PicnicGame::Bug* PicnicGame::target_of(const Tower& tower) const {
	static const Id SODA = "soda";
	const Vec2 at = centre(tower.cell);
	const double reach = reach_of(tower);
	const bool ground = tower.kind == SODA;
	const Bug* first = nullptr;
	for (const Bug& bug : bugs)
		if (bug.hp > 0 && (!first || bug.d > first->d) && within(bug.at, at, reach) && !(ground && bug_kind(bug.kind)->flies)) first = &bug;
	return first;
}

void PicnicGame::shoot() {
	static const Id CANDLE = "candle";
	for (Tower& tower : towers) {
		tower.wait -= TICK;
		if (tower.wait > 0) continue;
		if (tower.kind == CANDLE) {
			smoke(tower);
		} else {
			const Bug* target = target_of(tower);
			if (!target) {
				// Stays ready instead of running below 0. Otherwise a long idle tower would fire
				// in every tick until it had caught up.
				tower.wait = 0;
				continue;
			}
			const Vec2 way = target->at - centre(tower.cell);
			tower.aim = angle_of(way);
			fire(tower, bugs[target - bugs.data()]);
		}
		// Added, not set, so the remainder carries over: at 0.35 seconds, or 10.5 ticks, shots
		// come 10 or 11 ticks apart and keep the right average.
		tower.wait += stat(tower, &TowerKind::every);
	}
}

void PicnicGame::smoke(const Tower& candle) {
	const Vec2 at = centre(candle.cell);
	// A candle's hit is meant for a second: 6 with a puff every 0.5 seconds is 3 a puff.
	const double reach = reach_of(candle), hit = hit_of(candle) * stat(candle, &TowerKind::every);
	bool touched = false;
	for (Bug& bug : bugs) {
		if (bug.hp <= 0 || !within(bug.at, at, reach)) continue;
		hurt(bug, hit, true);
		touched = true;
	}
	if (touched) tell({"smoke", at});
}

void PicnicGame::fire(const Tower& tower, Bug& target) {
	const Vec2 at = centre(tower.cell);
	const TowerKind& kind = *tower_kind(tower.kind);
	const double hit = hit_of(tower);
	if (tower.kind == Id("pepper")) {
		// Keeps the bug's id, not a pointer, because `bugs` shifts while the shot is in the air.
		shots.push_back({.kind = tower.kind, .at = at, .hit = hit, .to = target.id});
		tell({"pepper", at});
	} else if (tower.kind == Id("mustard")) {
		hurt(target, hit);
		if (!bug_kind(target.kind)->slimy) {
			const double slow = stat(tower, &TowerKind::slow);
			// While mustard still sticks, the stronger slowing wins: 0.5 stays when 0.7 arrives.
			// The time starts anew either way.
			target.slow = target.stuck > 0 ? std::min(target.slow, slow) : slow;
			target.stuck = kind.stick;
		}
		tell({.n = "mustard", .at = at, .to = target.at});
	} else if (tower.kind == Id("soda")) {
		// Thrown ahead of the bug, at its plain speed: 1 cell a second and a flight of 0.6 put it
		// 0.6 cells further on. Mustard and rolling are not reckoned with.
		const Vec2 land = trail_pos(target.d + bug_kind(target.kind)->speed * kind.flight);
		shots.push_back({.kind = tower.kind, .at = at, .hit = hit, .from = at, .land = land, .left = kind.flight, .flight = kind.flight,
		                 .splash = stat(tower, &TowerKind::splash)});
		tell({"soda", at});
	} else {
		hurt(target, hit);
		tell({"swat", target.at});
	}
}

void PicnicGame::fly_shots() {
	std::vector<Shot> flying;
	for (Shot& shot : shots)
		if (shot.kind == Id("pepper") ? fly_pepper(shot) : fly_soda(shot)) flying.push_back(shot);
	shots = std::move(flying);
}

bool PicnicGame::fly_pepper(Shot& shot) {
	const auto bug = std::ranges::find(bugs, shot.to, &Bug::id);
	// A shot whose bug is gone ends without looking for another.
	if (bug == bugs.end() || bug->hp <= 0) return false;
	const double step = PEPPER_SPEED * TICK;
	// One step is 9 / 30 = 0.3 cells. Within that it hits, so it can't fly past.
	if (!within(shot.at, bug->at, step)) {
		shot.at += normalized(bug->at - shot.at) * step;
		return true;
	}
	hurt(*bug, shot.hit);
	tell({"tick", bug->at});
	return false;
}

bool PicnicGame::fly_soda(Shot& shot) {
	shot.left -= TICK;
	// With 0.15 of 0.6 seconds left it is 0.75 of the way. The clamp is for the last tick, when
	// `left` falls below 0.
	shot.at = lerp(shot.from, shot.land, clamped(1 - shot.left / shot.flight, 0, 1));
	if (shot.left > 0) return true;
	for (Bug& bug : bugs)
		if (bug.hp > 0 && !bug_kind(bug.kind)->flies && within(bug.at, shot.land, shot.splash)) hurt(bug, shot.hit);
	tell({.n = "fizz", .at = shot.land, .r = shot.splash});
	return false;
}
