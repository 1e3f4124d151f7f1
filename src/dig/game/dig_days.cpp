/*
 * Works out the day's rush bonuses, sets up a leased game, and keeps the job board filled. A rush
 * bonus goes in two steps: `rush_take` uses up one of the day's loads and answers the sum, and
 * `rush_pay` hands it over. Jobs are made by `make_job`, ended by `job_event` or `job_sale`
 * through `finish_job`, and their slots filled again at once.
 */
#include "engine/base/text.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/world/dig_survey.h"

// The day's rush, the Survey lease, and the job board.

using Dig = DigData;
using Line = DigData::Line;

// ---- The rush: a few paydays a day are better ones

void DigGame::set_day(const std::string& today) {
	day = today;
	// Setting the same day again keeps the loads already used; only a new day clears them.
	if (rush_day == day) return;
	rush_day = day;
	rush_used = 0;
}

int DigGame::rush_left() const { return day.empty() || leased ? 0 : Dig::RUSH_LOADS - (rush_day == day ? rush_used : 0); }

// Null without a day, on a lease, or once the loads are used up, so callers have to test it.
const DigDaily::Rush* DigGame::rush() const { return rush_left() > 0 ? &DigDaily::rush_for(day) : nullptr; }

int64_t DigGame::rush_take(double extra) {
	const int64_t money_more = rounded(extra);
	// An extra that rounds to nothing doesn't cost a load.
	if (money_more <= 0 || rush_left() <= 0) return 0;
	++rush_used;
	return money_more;
}

void DigGame::rush_pay(int64_t extra) {
	if (extra <= 0) return;
	earn(extra);
	rush_paid += extra;
	// The load was counted in `rush_take`, so this already tells what is left after it.
	rushed(DigDaily::rush_for(day).kind, extra, rush_left());
}

int64_t DigGame::rush_on_sale() {
	const DigDaily::Rush* today = rush();
	if (!today || cargo_value() == 0) return 0;
	double worth = today->kind == "full" && cargo_count >= capacity() ? cargo_value() : 0;
	for (int m = 1; m < int(cargo.size()); ++m) {
		// `cargo` counts a flawless piece once, so only the rest of its worth is added: 4 pieces,
		// 1 of them flawless at a multiple of 3, count as 4 + 2 = 6.
		const int64_t flawless = cargo_flawless[m] * (Dig::FLAWLESS_MULT - 1);
		const bool all = (today->kind == "ore" && m == rush_ore()) || (today->kind == "gem" && Dig::mineral(m).gem);
		const int64_t pieces = all ? cargo[m] + flawless : today->kind == "flawless" ? flawless : 0;
		worth += pieces * world->sale_value(m);
	}
	// The sale itself pays the plain worth; only the part above it is extra, so a factor of 1.5
	// adds half.
	return rush_take(worth * (today->factor - 1));
}

// ---- The lease

std::unique_ptr<DigGame> DigGame::lease(const std::string& today) {
	const DigSurvey::Lease terms = DigSurvey::lease_for(today);
	auto game = std::make_unique<DigGame>(terms.seed);
	game->leased = true;
	game->lease_day = today;
	game->lease_name = terms.name;
	game->tiers = terms.tiers;
	// The tiers have to be in place before this, as tank, hull and bay are asked of the rig.
	game->fuel = std::min(terms.fuel, game->tank());
	game->hull = game->max_hull();
	game->jobs.fill({});
	for (auto [id, count] : Dig::LEASE_KIT) game->items[Dig::item_index(id)] = count;
	// Leaves at least 20 rows between the start and the floor.
	const int top = std::clamp(terms.top_row, 1, Dig::FLOOR_ROW - 20);
	// Evens out leases: where the mean find is twice `LEASE_FIND` finds sell at half, and a bay
	// twice `LEASE_BAY` halves them again.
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
		// Tries columns outward from home by turns: 0, +1, -1, +2, -2. If none will do, the shaft
		// stays at home.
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
			// The row below the shaft is made solid where it isn't, so the rig has something to
			// stand on.
			world->kind[i] = Dig::ROCK;
		}
		world->touch(shaft, r);
	}
	facing = 1;
	place_below(shaft, top);
}

int64_t DigGame::pay_survey_fee() {
	// A player with less than the fee pays what there is, and the answer is what was really paid.
	const int64_t fee = leased ? 0 : std::min<int64_t>(DigSurvey::FEE, money);
	if (fee <= 0) return 0;
	money -= fee;
	changed();
	return fee;
}

// ---- Jobs

int DigGame::layer_reached() const { return claim_deepest > 0 ? world->layer_at(Dig::HOME_COL, claim_deepest) : 0; }

// The last row of the deepest stratum that the next drill could cut.
int DigGame::reachable_bottom() const {
	const int drill = std::min(Dig::TOP_TIER, tier(Line::DRILL) + 1);
	int bottom = 0;
	for (int s = 0; s < Dig::LAYERS; ++s)
		if (Dig::STRATA[s].need <= drill) bottom = (s + 1 < Dig::LAYERS ? Dig::STRATA[s + 1].top : Dig::FLOOR_ROW) - 1;
	return bottom;
}

void DigGame::post_jobs() {
	bool posted = false;
	for (int slot = 0; slot < int(jobs.size()); ++slot)
		if (jobs[slot].kind == JobKind::NONE) {
			jobs[slot] = make_job(slot);
			posted = true;
		}
	if (posted) jobs_changed();
}

DigRecord::Job DigGame::make_job(int slot) {
	constexpr int TRIES = 24;
	auto posted = [&](const Job& job) {
		// Kinds that set no target match on kind alone, so the random draws post just one of each
		// of those.
		for (int other = 0; other < int(jobs.size()); ++other)
			if (other != slot && jobs[other].kind == job.kind && jobs[other].target == job.target) return true;
		return false;
	};
	for (int i = 0; i < TRIES; ++i) {
		Job job{.kind = JobKind(rng.whole(0, int64_t(Dig::JOBS.size()) - 1))};
		if (fill_job(job) && !posted(job)) return job;
	}
	const int scale = 1 + layer_reached();
	Job plain{.kind = JobKind::GEODE, .bonus = 120 * scale, .text = std::string(Dig::JOBS[int(JobKind::GEODE)].text)};
	if (!posted(plain)) return plain;
	// Taken without a check for doubles, so that a slot is never left empty.
	return {.kind = JobKind::TAKE, .count = 100, .bonus = 60 * scale, .text = Text::filled(Dig::JOBS[int(JobKind::TAKE)].text, 100)};
}

// False where there is no such job now.
bool DigGame::fill_job(Job& job) {
	const Dig::Job& info = Dig::JOBS[int(job.kind)];
	const int reached = layer_reached(), bottom = reachable_bottom();
	const double scale = (1 + reached) * world->value_mult;
	double bonus = 0;
	job.text = info.text;
	switch (job.kind) {
	case JobKind::REACH: {
		job.target = reached + 1;
		// The stratum has to begin within reach of the next drill, or the job couldn't be done
		// yet.
		if (job.target >= Dig::LAYERS || Dig::STRATA[job.target].top > bottom) return false;
		job.text = Text::filled(info.text, Dig::STRATA[job.target].name);
		bonus = 60 + Dig::price(Line::DRILL, Dig::STRATA[job.target].need) * 0.15;
		break;
	}
	case JobKind::HAUL: {
		job.target = DigWorld::common_mineral(static_cast<int>(rng.whole(std::max(1, Dig::STRATA[std::max(0, reached - 1)].top), bottom)));
		if (!job.target) return false;
		// On claim 3 with room for 12: 4, plus 0 to 2, plus 2, so 6 to 8 pieces.
		job.count = std::clamp<int64_t>(capacity() / 3 + rng.whole(0, 2) + std::min(claim - 1, 4), 2, 18);
		job.text = Text::filled(info.text, job.count, Text::lower(Dig::mineral(job.target).name));
		bonus = job.count * world->sale_value(job.target) * info.pay;
		break;
	}
	case JobKind::GEODE: bonus = 120 * scale; break;
	case JobKind::RELIC: {
		bool any = false;
		for (size_t i = 0; i < relics.size(); ++i) any = any || (!relics[i] && Dig::RELICS[i].rows[0] <= bottom);
		if (!any) return false;
		bonus = 150 * scale;
		break;
	}
	case JobKind::TAKE: {
		const int common = DigWorld::common_mineral(std::clamp(deepest, 1, bottom));
		if (!common) return false;
		// In round tens and at least 100: a common mineral at 20 and room for 20 ask for 280.
		job.count = std::max<int64_t>(100, rounded(world->sale_value(common) * capacity() * 0.7 / 10) * 10);
		job.text = Text::filled(info.text, Text::grouped(job.count));
		bonus = job.count * info.pay;
		break;
	}
	case JobKind::FLAWLESS: {
		if (bottom < Dig::mineral(Dig::mineral_index("quartz")).rows[0]) return false;
		bonus = world->sale_value(DigWorld::common_mineral(std::max(150, std::min(deepest, bottom)), true)) * 2.0;
		break;
	}
	default: return false;
	}
	job.bonus = std::max<int64_t>(20, rounded(bonus));
	return true;
}

void DigGame::finish_job(int slot) {
	int64_t bonus = jobs[slot].bonus;
	earn(bonus);
	// The job rush raises only REACH jobs; the extra is added to `bonus` so that `job_done` tells
	// the full sum.
	if (const DigDaily::Rush* today = rush(); today && today->kind == "job" && jobs[slot].kind == JobKind::REACH) {
		const int64_t extra = rush_take(bonus * (today->factor - 1));
		bonus += extra;
		rush_pay(extra);
	}
	// Has to be empty before `post_jobs`, which passes over slots in use.
	jobs[slot] = {};
	job_done(slot, bonus);
	post_jobs();
	changed();
}

void DigGame::job_event(JobKind kind, int value) {
	for (int slot = 0; slot < int(jobs.size()); ++slot)
		if (jobs[slot].kind == kind && (kind != JobKind::REACH || value >= jobs[slot].target)) finish_job(slot);
}

void DigGame::job_sale(int64_t total) {
	for (int slot = 0; slot < int(jobs.size()); ++slot) {
		const Job& job = jobs[slot];
		// Reads the cargo, so it has to run before the bay is emptied. A job that `finish_job`
		// posts in this slot isn't held against the same sale.
		const bool done = job.kind == JobKind::HAUL       ? cargo[job.target] >= job.count
		                  : job.kind == JobKind::TAKE     ? total >= job.count
		                  : job.kind == JobKind::GEODE    ? cargo_geodes > 0
		                  : job.kind == JobKind::FLAWLESS ? std::ranges::any_of(cargo_flawless, [](int pieces) { return pieces > 0; })
		                                                  : false;
		if (done) finish_job(slot);
	}
}
