#include "src/picnic/rules/picnic_game.h"

// What a wave brings, and what one gets for clearing it.

static constexpr int FIRST_BUDGET = 8, BUDGET_STEP = 4, MOST_BUDGET = 40;  // points
static constexpr double BETWEEN_GROUPS = 1.2;                              // seconds
static constexpr int QUEEN_EVERY = 10;                                     // waves
static constexpr int OFFERED = 3;
static constexpr int PLASTER = 3;  // slices
static constexpr int JAR = 40, JAR_PER_WAVE = 4;  // crumbs

double PicnicGame::toughness(int w) { return (1 + 0.08 * (w - 1)) * std::pow(1.105, w); }

std::vector<PicnicGame::Row> PicnicGame::plan(int w) {
	std::vector<const BugKind*> drawn;
	for (const Id id : WAVE_BUGS)
		if (const BugKind* kind = bug_kind(id); kind->from <= w) drawn.push_back(kind);

	std::vector<Row> rows;
	double t = 0, budget = std::min(FIRST_BUDGET + BUDGET_STEP * w, MOST_BUDGET);
	while (budget > 0.5) {
		const BugKind* kind = rng.pick(drawn);
		int64_t count = std::min(rng.whole(kind->group[0], kind->group[1]), std::max<int64_t>(1, to_int(budget / kind->points)));
		if (kind->points > budget) {
			kind = bug_kind("ant");
			count = std::max<int64_t>(1, to_int(budget));
		}
		budget -= kind->points * double(count);
		for (; count > 0; --count) {
			rows.push_back({t, kind->id});
			t += kind->gap;
		}
		t += BETWEEN_GROUPS;
	}
	if (w % QUEEN_EVERY == 0) {
		rows.push_back({t / 2, "queen"});
		std::ranges::stable_sort(rows, {}, &Row::t);
	}
	return rows;
}

std::vector<std::pair<Id, int>> PicnicGame::preview() const {
	std::vector<std::pair<Id, int>> counts;
	for (const BugKind& kind : BUGS)
		if (const auto count = std::ranges::count(next_plan, kind.id, &Row::kind)) counts.emplace_back(kind.id, static_cast<int>(count));
	return counts;
}

void PicnicGame::wave_done() {
	cleared = wave;
	crumbs += wave_bonus(wave);
	shots.clear();
	state = BUILD;
	tell({"clear", centre(CAKE)});
	if (wave_bites == 0) {
		++streak;
		crumbs += perfect_bonus(streak);
		tell({.n = "perfect", .at = centre(CAKE), .streak = streak});
	} else {
		streak = 0;
	}
	if (wave % GIFT_EVERY == 0) offer();
	next_plan = plan(wave + 1);
}

void PicnicGame::offer() {
	std::vector<Id> pool;
	for (const Gift& one : GIFTS) {
		const bool for_tower = tower_kind(one.id) != nullptr;
		const bool of_use = for_tower ? std::ranges::count(towers, one.id, &Tower::kind) > 0 : one.id != Id("plaster") || slices < SLICES;
		if (of_use) pool.push_back(one.id);
	}
	gift.clear();
	while (gift.size() < OFFERED && !pool.empty()) {
		const auto drawn = pool.begin() + rng.whole(0, static_cast<int64_t>(pool.size()) - 1);
		gift.push_back(*drawn);
		pool.erase(drawn);
	}
}

bool PicnicGame::take_gift(int i) {
	if (state != BUILD || i < 0 || i >= static_cast<int>(gift.size())) return false;
	const Id taken = gift[i];
	if (taken == Id("plaster")) slices = std::min(SLICES, slices + PLASTER);
	else if (taken == Id("windfall")) crumbs += JAR + JAR_PER_WAVE * wave;
	else ++perks[taken];
	gift.clear();
	tell({.n = "gift", .at = centre(CAKE), .kind = taken});
	traded();
	return true;
}
