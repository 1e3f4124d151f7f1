/*
 * Carries what happens at a table into the player's save and decides when that goes to disk.
 * Choosing the seed also fixes the game's day and whether it is the daily one; starting the game
 * clears the game's own counts and listens to the table. Drops, releases and merges then change
 * the save in memory, with writes in the background at intervals, and the end of the game compares
 * the results with the old records before replacing them.
 */
#include "src/jar/rules/jar_keep.h"

#include "engine/base/clock.h"
#include "src/common/top_scores.h"

JarKeep::JarKeep() { save.load_file(); }

// ---- Which jar

// Every phone works out the same; the upper bits fill up from the left as they would in signed arithmetic.
uint64_t JarKeep::daily_seed(std::string_view day) {
	const auto shifted = [](uint64_t x, int by) { return static_cast<uint64_t>(static_cast<int64_t>(x) >> by); };
	// Unsigned products wrap around, where signed ones would be undefined on overflow.
	uint64_t x = static_cast<uint64_t>(Days::number(day)) * 0x1E3779B97F4A7C15 + 0x2545F4914F6CDD1D;
	x = (x ^ shifted(x, 30)) * 0x3F58476D1CE4E5B9;
	x = (x ^ shifted(x, 27)) * 0x14D049BB133111EB;
	// Clearing the top bit keeps the seed from being negative when it is read as a signed number.
	return (x ^ shifted(x, 31)) & 0x7FFFFFFFFFFFFFFF;
}

uint64_t JarKeep::seed_for_game() {
	day_ = today();
	// AUTO deals the daily jar until a play of it is booked, which happens only in game_ended.
	daily_ = mode == DAILY || (mode == AUTO && save.daily_plays_on(day_) == 0);
	return daily_ ? daily_seed(day_) : Random::unforeseen().bits();
}

// ---- In play

void JarKeep::game_started(JarTable& table) {
	chain_ = releases_ = 0;
	firsts_.clear();
	said_.reset();
	// A table that is already listened to must not be connected again, or each drop would be
	// counted twice.
	if (table_ == &table) return;
	table_ = table;
	table.dropped.connect(*this, [this](int tier) {
		const bool first_today = save.mark_played(today());
		save.record_made(tier, today());
		// The first drop of a day moves the streak, so it is written without waiting for the gap.
		if (first_today) write();
		else touch();
	});
	table.released.connect(*this, [this] {
		++releases_;
		++save.releases;
		touch();
	});
	table.chain_step.connect(*this, [this](int step) { chain_ = std::max<int64_t>(chain_, step); });
}

bool JarKeep::note_made(int tier) {
	const bool first = save.record_made(tier, today());
	if (first) {
		firsts_.push_back(tier);
		write();
	} else {
		touch();
	}
	return first;
}

void JarKeep::touch() {
	// A write that is skipped here loses nothing as long as another follows, since each one holds
	// the whole save.
	if (Clock::msec() - written_ >= WRITE_GAP_MS) write();
}

// Beside the main loop: no beast stops in the air for the disk.
void JarKeep::write() {
	written_ = Clock::msec();
	if (save.path.empty()) return;
	// The task gets its own copy of the save, so play can go on changing it, and waits for the
	// task before it, so that an older copy never lands on a newer one.
	writing_ = Workers::start("jar book", [before = writing_, save = save] {
		before.wait();
		save.save_file();
	});
}

bool JarKeep::write_now() {
	// A background write still under way would otherwise put its older copy over this one.
	writing_.wait();
	written_ = Clock::msec();
	return save.save_file();
}

// ---- The end

bool JarKeep::game_ended(const JarTable& table) {
	// The old best, daily best and longest chain are compared before the lines below raise them;
	// later, nothing would look like a record.
	const bool new_best = table.score > save.best;
	// A game with a merge but no chain counts as a chain of 1, which is kept but is too short to
	// be announced.
	const int64_t chain = std::max({chain_, table.chain, int64_t{table.merges > 0}});
	const int64_t daily_before = save.daily_best_on(day_);

	Said said;
	said.chain_record = chain >= 2 && chain > save.longest_chain;
	++save.games;
	said.rank = TopScores::add(save.top, table.score);
	save.longest_chain = std::max(save.longest_chain, chain);
	if (daily_) {
		save.record_daily(day_, table.score);
		// If the save has moved on to a later day, record_daily ignores this game, and its play
		// must not be counted for that other day.
		if (day_ == save.daily_day) ++save.daily_plays;
		said.daily_best_new = table.score > daily_before;
		said.daily_best = save.daily_best_on(day_);
	}
	keep_records(table);
	said.streak = streak();
	said_ = said;
	return new_best;
}

void JarKeep::keep_records(const JarTable& table) {
	save.best = best_now(table.score);
	save.biggest = biggest_now(table.biggest);
	if (daily_) save.record_daily(day_, table.score);
}

// ---- The resume file

Map JarKeep::spot_state() const {
	return {{"daily", daily_}, {"day", day_}, {"chain", chain_}, {"releases", releases_}, {"firsts", List(firsts_.begin(), firsts_.end())}};
}

void JarKeep::restore_spot(JarTable& table, const Value& state) {
	// This comes first because it empties the counts that are filled in below.
	game_started(table);
	daily_ = state["daily"].flag();
	day_ = Days::valid(state["day"]);
	if (day_.empty()) day_ = today();
	chain_ = std::max<int64_t>(0, state["chain"].whole());
	releases_ = std::max<int64_t>(0, state["releases"].whole());
	for (const Value& tier : state["firsts"].list())
		if (tier.is_number() && tier.whole() >= 0 && tier.whole() <= JarLadder::TOP) firsts_.push_back(static_cast<int>(tier.whole()));
}
