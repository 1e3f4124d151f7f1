/*
 * Keeps the job board filled, notices when a job is done and pays for it. For each empty slot,
 * post has make draw a kind at random, and fill sets its target, count, text and bonus by how far
 * the rig has been and what the next drill could cut. Completion is noticed by event, for a single
 * happening, or by sale, for a whole load. Both go through finish, which pays and posts anew, so a
 * slot may hold another job right after it.
 */
#include "src/dig/game/trade/dig_jobs.h"

#include "engine/base/text.h"
#include "src/dig/game/trade/dig_rush.h"

using Dig = DigData;
using Line = DigData::Line;
using Job = DigRecord::Job;
using JobKind = DigRecord::JobKind;

int DigJobs::layer_reached() const { return mine_.claim_deepest > 0 ? world().layer_at(Dig::HOME_COL, mine_.claim_deepest) : 0; }

// The borders aren't level: beside the home column the rig may have been farther.
int DigJobs::deepest_layer() const {
	// The present stratum counts too, so a job to reach one never names a stratum the rig is in
	// already.
	int deepest = mine_.layer_now;
	for (int c = 0; c < Dig::COLS; ++c) deepest = std::max(deepest, world().layer_at(c, mine_.claim_deepest));
	return deepest;
}

// The last row of the deepest stratum that the next drill could cut.
int DigJobs::reachable_bottom() const {
	// One tier ahead of the drill, so a job may call for the next purchase but not for two.
	const int drill = std::min(Dig::TOP_TIER, mine_.tier(Line::DRILL) + 1);
	int bottom = 0;
	// The last stratum that passes wins. Its bottom is the row above the next one: if that starts
	// at row 200, the result is 199.
	for (int s = 0; s < Dig::LAYERS; ++s)
		if (Dig::STRATA[s].need <= drill) bottom = (s + 1 < Dig::LAYERS ? Dig::STRATA[s + 1].top : Dig::FLOOR_ROW) - 1;
	return bottom;
}

void DigJobs::post() {
	bool posted = false;
	for (int slot = 0; slot < int(mine_.jobs.size()); ++slot)
		if (mine_.jobs[slot].kind == JobKind::NONE) {
			mine_.jobs[slot] = make(slot);
			posted = true;
		}
	if (posted) mine_.jobs_changed();
}

Job DigJobs::make(int slot) {
	constexpr int TRIES = 24;
	// Kind and target together make a duplicate: two hauls of different minerals may hang side by
	// side, but only one geode job, as its target stays 0.
	auto posted = [&](const Job& job) {
		for (int other = 0; other < int(mine_.jobs.size()); ++other)
			if (other != slot && mine_.jobs[other].kind == job.kind && mine_.jobs[other].target == job.target) return true;
		return false;
	};
	for (int i = 0; i < TRIES; ++i) {
		Job job{.kind = JobKind(mine_.rng.whole(0, int64_t(Dig::JOBS.size()) - 1))};
		if (fill(job) && !posted(job)) return job;
	}
	// After 24 failed draws a plain geode job is used, or, if one is posted, a small sale. That
	// last one is not checked for duplicates, so make always returns a job.
	const int scale = 1 + layer_reached();
	Job plain{.kind = JobKind::GEODE, .bonus = 120 * scale, .text = std::string(Dig::JOBS[int(JobKind::GEODE)].text)};
	if (!posted(plain)) return plain;
	return {.kind = JobKind::TAKE, .count = 100, .bonus = 60 * scale, .text = Text::filled(Dig::JOBS[int(JobKind::TAKE)].text, 100)};
}

// False where there is no such job now.
bool DigJobs::fill(Job& job) {
	const Dig::Job& info = Dig::JOBS[int(job.kind)];
	const int reached = layer_reached(), bottom = reachable_bottom();
	const double scale = (1 + reached) * world().value_mult;
	double bonus = 0;
	job.text = info.text;
	switch (job.kind) {
	case JobKind::REACH: {
		job.target = deepest_layer() + 1;
		// No job where no deeper stratum is left, or where it begins below what the next drill
		// reaches.
		if (job.target >= Dig::LAYERS || Dig::STRATA[job.target].top > bottom) return false;
		job.text = Text::filled(info.text, Dig::STRATA[job.target].name);
		bonus = 60 + Dig::price(Line::DRILL, Dig::STRATA[job.target].need) * 0.15;
		break;
	}
	case JobKind::HAUL: {
		// A random row, from the stratum above the one reached down to the reachable bottom, picks
		// the mineral. A row without one gives 0, and make draws again.
		job.target = DigWorld::common_mineral(static_cast<int>(mine_.rng.whole(std::max(1, Dig::STRATA[std::max(0, reached - 1)].top), bottom)));
		if (!job.target) return false;
		// With room for 20 on claim 3 this is 6, plus 0 to 2, plus 2: 8 to 10 pieces. The claim
		// adds 4 at most.
		job.count = std::clamp<int64_t>(mine_.capacity() / 3 + mine_.rng.whole(0, 2) + std::min(mine_.claim - 1, 4), 2, 18);
		job.text = Text::filled(info.text, job.count, Text::lower(Dig::mineral(job.target).name));
		bonus = job.count * world().sale_value(job.target) * info.pay;
		break;
	}
	case JobKind::GEODE: bonus = 120 * scale; break;
	case JobKind::RELIC: {
		bool any = false;
		// It takes at least one relic not yet found whose first row the next drill can reach.
		for (size_t i = 0; i < mine_.relics.size(); ++i) any = any || (!mine_.relics[i] && Dig::RELICS[i].rows[0] <= bottom);
		if (!any) return false;
		bonus = 150 * scale;
		break;
	}
	case JobKind::TAKE: {
		const int common = DigWorld::common_mineral(std::clamp(mine_.deepest, 1, bottom));
		if (!common) return false;
		// Seven tenths of a full bay of the common mineral, in tens: at a value of 13 and room for
		// 20, 182 becomes 180.
		job.count = std::max<int64_t>(100, rounded(world().sale_value(common) * mine_.capacity() * 0.7 / 10) * 10);
		job.text = Text::filled(info.text, Text::grouped(job.count));
		bonus = job.count * info.pay;
		break;
	}
	case JobKind::FLAWLESS: {
		if (bottom < Dig::mineral(Dig::mineral_index("quartz")).rows[0]) return false;
		bonus = world().sale_value(DigWorld::common_mineral(std::max(150, std::min(mine_.deepest, bottom)), true)) * 2.0;
		break;
	}
	default: return false;
	}
	job.bonus = std::max<int64_t>(20, rounded(bonus));
	return true;
}

void DigJobs::finish(int slot) {
	int64_t bonus = mine_.jobs[slot].bonus;
	mine_.earn(bonus);
	// The rush adds only what goes beyond the bonus already earned: at a factor of 3, a bonus of
	// 200 asks take for 400 more. Listeners are told the sum.
	if (const DigDaily::Rush* today = mine_.rush(); today && today->kind == "job" && mine_.jobs[slot].kind == JobKind::REACH) {
		const int64_t extra = rush_.take(bonus * (today->factor - 1));
		bonus += extra;
		rush_.pay(extra);
	}
	// The slot must be empty before post, which fills no others. The bonus was copied out above
	// for the same reason.
	mine_.jobs[slot] = {};
	mine_.job_done(slot, bonus);
	post();
	mine_.changed();
}

void DigJobs::event(JobKind kind, int value) {
	// A deeper stratum settles a job for a shallower one; other kinds ignore the value. The loop
	// then moves on, so the job just posted in that slot isn't tested by the same event.
	for (int slot = 0; slot < int(mine_.jobs.size()); ++slot)
		if (mine_.jobs[slot].kind == kind && (kind != JobKind::REACH || value >= mine_.jobs[slot].target)) finish(slot);
}

void DigJobs::sale(int64_t total) {
	for (int slot = 0; slot < int(mine_.jobs.size()); ++slot) {
		const Job& job = mine_.jobs[slot];
		// This reads the bay itself, so it must run before the cargo is emptied. Pieces aren't
		// used up: one load can finish several jobs.
		const bool done = job.kind == JobKind::HAUL       ? mine_.cargo[job.target] >= job.count
		                  : job.kind == JobKind::TAKE     ? total >= job.count
		                  : job.kind == JobKind::GEODE    ? mine_.cargo_geodes > 0
		                  : job.kind == JobKind::FLAWLESS ? std::ranges::any_of(mine_.cargo_flawless, [](int pieces) { return pieces > 0; })
		                                                  : false;
		if (done) finish(slot);
	}
}
