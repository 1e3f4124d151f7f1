#include "src/online/saves/save_merge.h"

#include "engine/base/json.h"
#include "src/online/saves/save_body.h"

#include <gtest/gtest.h>

namespace {

Map record(const char* json) { return Json::parse(json)->map(); }

Map merged(const Map& mine, const Map& theirs) {
	return SaveMerge(mine, theirs, "2026-03-12").raise({"best", "games"}).top_list().streak("play_day", "day_streak").daily().rest();
}

}  // namespace

TEST(SaveMerge, NothingThatEitherPhoneWonIsLost) {
	const struct {
		const char *rule, *mine, *theirs, *both;
	} rows[] = {
		{"the larger of each best", R"({"best":7,"games":40})", R"({"best":9,"games":25})", R"({"best":9,"games":40})"},
		{"what is no number is 0", R"({"best":"x"})", R"({"best":-3})", R"({"best":0})"},
		{"so is what nobody can reach", R"({"best":5,"games":1e308})", R"({"best":1e308,"games":2})", R"({"best":5,"games":2})"},
		{"a score reached twice stays twice", R"({"top":[30,30,12]})", R"({"top":[30,25]})", R"({"top":[30,30,25]})"},
		{"no list, no change", R"({"top":[]})", R"({"top":"x"})", R"({"top":[]})"},
		{"the later day's row", R"({"play_day":"2026-03-08","day_streak":9})", R"({"play_day":"2026-03-11","day_streak":2})",
		 R"({"play_day":"2026-03-11","day_streak":2})"},
		{"with the row that it goes on from", R"({"play_day":"2026-03-09","day_streak":9})", R"({"play_day":"2026-03-11","day_streak":2})",
		 R"({"play_day":"2026-03-11","day_streak":11})"},
		{"or that lies within it", R"({"play_day":"2026-03-11","day_streak":9})", R"({"play_day":"2026-03-07","day_streak":2})",
		 R"({"play_day":"2026-03-11","day_streak":9})"},
		{"the same day's longer row", R"({"play_day":"2026-03-11","day_streak":9})", R"({"play_day":"2026-03-11","day_streak":2})",
		 R"({"play_day":"2026-03-11","day_streak":9})"},
		{"a day to come is today", R"({"play_day":"2026-03-12","day_streak":9})", R"({"play_day":"2026-03-13","day_streak":2})",
		 R"({"play_day":"2026-03-12","day_streak":9})"},
		{"today's best, however low", R"({"daily_day":"2026-03-11","daily_best":900,"daily_plays":4})",
		 R"({"daily_day":"2026-03-12","daily_best":300,"daily_plays":1})", R"({"daily_day":"2026-03-12","daily_best":300,"daily_plays":1})"},
		{"the same day's better best", R"({"daily_day":"2026-03-12","daily_best":900,"daily_plays":1})",
		 R"({"daily_day":"2026-03-12","daily_best":300,"daily_plays":4})", R"({"daily_day":"2026-03-12","daily_best":900,"daily_plays":4})"},
		{"what only one has", R"({"a":[1]})", R"({"a":[2],"b":{"c":1}})", R"({"a":[1],"b":{"c":1}})"},
	};
	for (const auto& row : rows) {
		const Map mine = record(row.mine), theirs = record(row.theirs), both = record(row.both);
		EXPECT_EQ(Json::print(merged(mine, theirs)), Json::print(both)) << row.rule;
		EXPECT_EQ(Json::print(merged(both, both)), Json::print(both)) << row.rule;
	}
}

TEST(SaveMerge, TellsWhatCameBackInOneLine) {
	EXPECT_EQ(SaveBody::line_for({}), "");
	EXPECT_EQ(SaveBody::line_for({.bests = 1}), "Back from Fenk: 1 best.");
	EXPECT_EQ(SaveBody::line_for({.bests = 2, .prizes = 1, .things = {"your town"}}), "Back from Fenk: 2 bests, 1 prize and your town.");
}
