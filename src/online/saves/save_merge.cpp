/*
 * Merges two saves of one game by a chain of steps that each change `merged_`, which begins as
 * this phone's save, and read `theirs_`. The other save is held by reference and must outlive the
 * chain; the conversion to Map at its end moves the result out, so it works once.
 */
#include "src/online/saves/save_merge.h"

#include "src/common/days.h"
#include "src/online/figures.h"

#include <algorithm>
#include <map>

static constexpr size_t TOP_KEPT = 3;

SaveMerge& SaveMerge::raise(const std::vector<std::string>& keys) {
	// A key that neither save has is not created.
	for (const std::string& key : keys)
		if (merged_.has(key) || theirs_.has(key)) merged_.set(key, std::max(Figures::of(merged_[key]), Figures::of(theirs_[key])));
	return *this;
}

SaveMerge& SaveMerge::raise_all(const std::string& key) {
	if (!theirs_[key].is(Value::MAP)) return *this;
	std::vector<std::string> keys;
	// Their names are enough: counters that only this phone has are in `merged_` already.
	for (const auto& [name, count] : theirs_[key].map()) keys.push_back(name.text());
	const Map raised = SaveMerge(merged_[key].map(), theirs_[key].map()).raise(keys);
	merged_.set(key, raised);
	return *this;
}

// A score that stands there twice was reached twice, unless it stands there once on each phone.
SaveMerge& SaveMerge::top_list() {
	std::map<int64_t, int64_t, std::greater<>> times;
	for (const Map* save : {&std::as_const(merged_), &theirs_}) {
		std::map<int64_t, int64_t> here;
		// Each save is counted by itself and the larger count is kept. With 50, 50, 30 here and
		// 50, 40 there, 50 counts twice and the list becomes 50, 50, 40.
		for (const Value& told : save->get("top").list())
			if (const int64_t score = Figures::of(told); told.is_number()) times[score] = std::max(times[score], ++here[score]);
	}
	if (times.empty()) return *this;
	List top;
	for (const auto& [score, count] : times)
		for (int64_t i = 0; i < count && score > 0 && top.size() < TOP_KEPT; ++i) top.push_back(score);
	merged_.set("top", top);
	return *this;
}

std::string SaveMerge::day(const Map& save, const std::string& key) const {
	const std::string day = save[key].text();
	// Days are compared as texts; an empty one sorts first and stays empty.
	return today_.empty() ? day : std::min(day, today_);
}

SaveMerge& SaveMerge::streak(const std::string& day_key, const std::string& count) {
	const std::string mine = day(merged_, day_key), theirs = day(theirs_, day_key);
	if (theirs.empty()) return *this;
	int64_t later = Figures::of(merged_[count]), earlier = Figures::of(theirs_[count]);
	// After this `later` belongs to the row with the later last day, or to the longer one if both
	// end on the same day.
	if (theirs > mine || (theirs == mine && earlier > later)) {
		std::swap(later, earlier);
		merged_.set(day_key, theirs_[day_key].text());
	}
	const int64_t between = std::abs(Days::number(theirs) - Days::number(mine));
	// A row of 4 ending on the 10th began on the 7th. One of 5 ending on the 7th is 3 days back,
	// and 3 <= 4, so they join to 3 + 5 = 8, the 3rd to the 10th. With 5 days between there is a
	// gap, and 4 stays.
	merged_.set(count, between <= later ? std::max(later, between + earlier) : later);
	return *this;
}

SaveMerge& SaveMerge::best_of_day(const std::string& day_key, const std::string& best) {
	const std::string mine = day(merged_, day_key), theirs = day(theirs_, day_key);
	if (theirs < mine || theirs.empty()) return *this;
	// Equal days from different texts mean that at least one was past today, so `mine` is today
	// here.
	if (theirs == mine && merged_[day_key] != theirs_[day_key]) merged_.set(day_key, mine);
	if (theirs == mine) return raise({best});
	merged_.set(day_key, theirs_[day_key].text());
	merged_.set(best, Figures::of(theirs_[best]));
	return *this;
}

SaveMerge& SaveMerge::daily() {
	const std::string mine = day(merged_, "daily_day"), theirs = day(theirs_, "daily_day");
	if (theirs < mine || theirs.empty()) return *this;
	// The larger number of plays, not the sum: 2 and 3 give 3.
	if (theirs == mine) return raise({"daily_best", "daily_plays"});
	merged_.set("daily_day", theirs_["daily_day"].text());
	for (const char* key : {"daily_best", "daily_plays"}) merged_.set(key, Figures::of(theirs_[key]));
	return *this;
}

SaveMerge& SaveMerge::rest() {
	for (const auto& [key, value] : theirs_)
		if (!merged_.has(key)) merged_.set(key, value);
	return *this;
}
