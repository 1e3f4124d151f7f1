#include "src/jar/rules/jar_record.h"

#include "engine/base/json.h"

#include <gtest/gtest.h>

TEST(JarRecord, TwoPhonesLoseNothing) {
	const auto merged = [](const char* mine, const char* theirs, const char* today = "") {
		return Json::print(jar_record().merge(Json::parse(mine)->map(), Json::parse(theirs)->map(), today));
	};
	struct Row {
		const char *mine, *theirs, *both;
	};
	for (const Row& row : {
			 Row{R"({"best":40,"games":9})", R"({"best":70,"games":3,"hat":"red"})", R"({"best":70,"games":9,"hat":"red"})"},
			 {R"({"top":[30,30,12]})", R"({"top":[30,25]})", R"({"top":[30,30,25]})"},
			 {R"({"biggest":"corgi"})", R"({"biggest":"fox"})", R"({"biggest":"corgi"})"},
			 {R"({"biggest":"owl"})", R"({"biggest":"honeybee"})", R"({"biggest":"honeybee"})"},
			 {R"({"book":{"fox":{"n":2,"first":""},"owl":{"n":1}}})", R"({"book":{"fox":{"n":1,"first":"2026-01-02"},"corgi":{"n":4},"tabby":7}})",
	          R"({"book":{"corgi":{"n":4},"fox":{"first":"2026-01-02","n":2},"owl":{"n":1}}})"},
			 {R"({"book":{"fox":{"n":2,"first":"2026-01-01"}}})", R"({"book":{"fox":{"n":3,"first":"2026-01-02"}}})",
	          R"({"book":{"fox":{"first":"2026-01-01","n":3}}})"},
			 {R"({"play_day":"2026-03-09","day_streak":8})", R"({"play_day":"2026-03-10","day_streak":1})", R"({"day_streak":9,"play_day":"2026-03-10"})"},
			 // Tomorrow is today, where the longer streak stays.
			 {R"({"play_day":"2026-03-10","day_streak":8})", R"({"play_day":"2026-03-11","day_streak":2})", R"({"day_streak":8,"play_day":"2026-03-10"})"},
			 {R"({"daily_day":"2026-03-09","daily_best":900,"daily_plays":2})", R"({"daily_day":"2026-03-10","daily_best":300,"daily_plays":1})",
	          R"({"daily_best":300,"daily_day":"2026-03-10","daily_plays":1})"},
			 {R"({"daily_day":"2026-03-10","daily_best":900,"daily_plays":1})", R"({"daily_day":"2026-03-10","daily_best":300,"daily_plays":2})",
	          R"({"daily_best":900,"daily_day":"2026-03-10","daily_plays":2})"},
		 }) {
		EXPECT_EQ(merged(row.mine, row.theirs, "2026-03-10"), row.both);
		EXPECT_EQ(merged(row.both, row.both), row.both);
	}
}

TEST(JarRecord, TheHouseRemembersTheBest) {
	const auto row = [](const char* machine, int player, int best) { return Map{{"machine", machine}, {"player_id", player}, {"best_coins", best}}; };
	const Map house = {{"board", List{row("tall_order", 1, 50), row("merge_jar", 2, 900), row("merge_jar", 1, 400), row("merge_jar", 3, 0)}}};
	EXPECT_EQ(jar_record().from_house(house, "1"), (Map{{"best", 400}}));
	EXPECT_EQ(jar_record().from_house(house, "3"), Map());
	EXPECT_EQ(jar_record().from_house(house, "4"), Map());
}
