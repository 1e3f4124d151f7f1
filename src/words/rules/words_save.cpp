#include "src/words/rules/words_save.h"

#include "src/common/save_file.h"
#include "src/online/saves/save_merge.h"
#include "src/words/rules/words_spot.h"

void WordsSave::load_file() {
	others_ = SaveFile::read(*this);
	if (daily_day.empty()) daily_best = daily_plays = 0;
	if (fresh_seed == 0) fresh_best = 0;
}

bool WordsSave::save_file() const { return SaveFile::write(*this, others_); }

// ---- Days and seeds

static int number(std::string_view digits) { return std::atoi(std::string(digits).c_str()); }

bool WordsSave::is_day(const std::string& text) {
	if (!Days::is_day(text)) return false;
	const int month = number(text.substr(5, 2)), day = number(text.substr(8, 2));
	return month >= 1 && month <= 12 && day >= 1 && day <= 31;
}

int64_t WordsSave::seed_of(std::string_view day) { return number(day.substr(0, 4)) * 10000 + number(day.substr(5, 2)) * 100 + number(day.substr(8, 2)); }

std::string WordsSave::day_of(int64_t seed) {
	char text[32];
	std::snprintf(text, sizeof text, "%04d-%02d-%02d", static_cast<int>(seed / 10000), static_cast<int>(seed / 100 % 100), static_cast<int>(seed % 100));
	return text;
}

// ---- Books

int64_t WordsSave::best_on(int64_t seed, bool daily) const {
	if (daily) return day_of(seed) == daily_day ? daily_best : 0;
	return seed == fresh_seed ? fresh_best : 0;
}

// A day later than today was booked under a wrong clock, and gives way.
WordsSave::Facts WordsSave::record(int64_t seed, bool daily, int64_t score) {
	Facts facts = {best_on(seed, daily), best > 0 && score > best};
	best = std::max(best, score);
	++tins;
	const std::string day = day_of(seed);
	if (!daily) {
		fresh_best = std::max(facts.before, score);
		fresh_seed = seed;
	} else if (day == daily_day) {
		daily_best = std::max(daily_best, score);
		++daily_plays;
	} else if (day > daily_day || daily_day > Days::today()) {
		daily_day = day;
		daily_best = score;
		daily_plays = 1;
	}
	save_file();
	return facts;
}

bool WordsSave::tip(const std::string& name) {
	if (!tips.insert(name).second) return false;
	save_file();
	return true;
}

// ---- Beside another phone's

static Map merge(const Map& mine, const Map& theirs, const std::string& today) {
	return SaveMerge(mine, theirs, today).raise({"best", "tins"}).daily().rest();
}

GameRecord words_record() {
	return {.id = "words", .save = WordsSave::PATH, .resume = WordsSpot::PATH, .merge = merge, .phone_keys = {"fresh_seed", "fresh_best", "tips"}};
}
