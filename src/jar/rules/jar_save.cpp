/*
 * Turns the save into a record and back, and keeps its rules while games change it. Loading starts
 * from blank figures, takes what is usable, brings the biggest beast and the book into agreement
 * and sets aside the keys it doesn't know; writing puts those back under its own. The day
 * functions rely on days as texts that sort by date, and let the streak and the daily figures move
 * only forward, except where a day too far ahead is put right.
 */
#include "src/jar/rules/jar_save.h"

#include "src/common/days.h"
#include "src/common/safe_json.h"
#include "src/common/top_scores.h"
#include "src/online/figures.h"

static constexpr int AHEAD_DAYS = 2;

// The plain figures with their keys.
template <class Save, class F>
static void each_count(Save& save, F&& visit) {
	// Loading and writing both go through this list, so a figure added here is read and written
	// under the same key.
	visit("best", save.best);
	visit("games", save.games);
	visit("longest_chain", save.longest_chain);
	visit("releases", save.releases);
	visit("day_streak", save.day_streak);
	visit("best_day_streak", save.best_day_streak);
	visit("daily_best", save.daily_best);
	visit("daily_plays", save.daily_plays);
}

// ---- The file

void JarSave::load_file() { load(path.empty() ? Map() : SafeJson::read_save(path).map()); }

// Having no path counts as success, as there is nothing that could fail.
bool JarSave::save_file() const { return path.empty() || SafeJson::keep(path, record()); }

void JarSave::load(const Map& record) {
	*this = JarSave(path);
	// The reset above leaves only the path, so a key that is absent can't keep a figure from an
	// earlier load.
	each_count(*this, [&](const char* key, int64_t& count) { count = Figures::of(record[key]); });
	best_day_streak = std::max(best_day_streak, day_streak);
	play_day = Days::valid(record["play_day"]);
	daily_day = Days::valid(record["daily_day"]);
	over = record["over"].text();

	for (const Value& score : record["top"].list())
		if (score.is_number()) top.push_back(Figures::of(score));
	top = TopScores::tidy(top, best);

	for (int tier = 0; tier < JarLadder::COUNT; ++tier) {
		const Value& entry = record["book"][JarLadder::STEPS[tier].id];
		if (const int64_t n = Figures::of(entry["n"]); n > 0) book[tier] = {n, entry["first"].text()};
	}
	// A book that doesn't know the biggest beast was begun after it; the smaller ones were made then, too.
	biggest = JarLadder::tier_of(record["biggest"].text());
	// With the fox (tier 5) as biggest and no fox in the book, tiers 0 to 5 get a count of at
	// least 1; higher counts stay.
	if (biggest >= 0 && made(biggest) == 0)
		for (int tier = 0; tier <= biggest; ++tier) book[tier].n = std::max<int64_t>(1, made(tier));
	// The other way round, a book with a bigger beast than the record names raises the biggest.
	for (int tier = 0; tier < JarLadder::COUNT; ++tier)
		if (made(tier) > 0) biggest = std::max(biggest, tier);

	Map others = record;
	// The reset emptied `others_`, so record() yields only the keys this class writes, and what is
	// left over is foreign.
	for (const auto& [key, value] : this->record()) others.erase(key);
	others_ = std::move(others);
}

Map JarSave::record() const {
	// The foreign keys go in first, so that the save's own win.
	Map record = others_;
	each_count(*this, [&](const char* key, int64_t count) { record.set(key, count); });
	record.set("version", VERSION);
	record.set("biggest", biggest < 0 ? "" : JarLadder::STEPS[biggest].id);
	record.set("top", List(top.begin(), top.end()));
	Map beasts;
	for (int tier = 0; tier < JarLadder::COUNT; ++tier)
		if (made(tier) > 0) beasts.set(JarLadder::STEPS[tier].id, Map{{"n", made(tier)}, {"first", first_day(tier)}});
	record.set("book", beasts);
	record.set("play_day", play_day);
	record.set("daily_day", daily_day);
	record.set("over", over);
	return record;
}

// ---- Bests and beasts

bool JarSave::record_made(int tier, const std::string& day) {
	Made& entry = book.at(tier);
	// A beast that was counted without a known day gets this one, but only a count that goes from
	// 0 to 1 returns true.
	if (entry.first.empty()) entry.first = day;
	biggest = std::max(biggest, tier);
	return ++entry.n == 1;
}

// ---- Days

std::string JarSave::today(const std::string& date) {
	// With a date of the 10th, a saved 12th is kept and a 13th is too far. An empty day sorts
	// before any date, so its number is never asked for.
	const auto far_ahead = [&](const std::string& day) { return day > date && Days::number(day) - Days::number(date) > AHEAD_DAYS; };
	if (far_ahead(play_day)) play_day = date;
	if (far_ahead(daily_day)) {
		// The daily figures belong to the day that is dropped and go with it.
		daily_day.clear();
		daily_best = daily_plays = 0;
	}
	// The later of the two, so the jar's day doesn't step back when the phone's does.
	return std::max(date, last_seen());
}

bool JarSave::mark_played(const std::string& day) {
	if (day.empty() || (!play_day.empty() && Days::number(day) <= Days::number(play_day))) return false;
	// This needs the old `play_day`, so it comes before the new one is set.
	day_streak = Days::streak_after(play_day, day_streak, day);
	play_day = day;
	best_day_streak = std::max(best_day_streak, day_streak);
	return true;
}

int64_t JarSave::streak_on(const std::string& day) const { return Days::streak_on(play_day, day_streak, day); }

void JarSave::record_daily(const std::string& day, int64_t score) {
	// An earlier day, such as that of a game left open, must not wipe the figures of a later one.
	if (day.empty() || (!daily_day.empty() && Days::number(day) < Days::number(daily_day))) return;
	if (day != daily_day) {
		daily_day = day;
		daily_best = daily_plays = 0;
	}
	daily_best = std::max(daily_best, score);
}
