#include "src/online/rules/rules_print.h"

#include "engine/base/json.h"
#include "engine/base/log.h"

#include <gtest/gtest.h>

TEST(RulesPrint, WritesEveryNumberInOneWay) {
	struct Row {
		double value;
		int digits;
		const char* text;
	};
	for (const Row& row : {Row{14.0, 6, "14"}, {0.5, 6, "0.5"}, {-0.25, 6, "-0.25"}, {1234.5678901, 6, "1234.56789"}, {1.0 / 3, 6, "0.333333"},
	                       {0.0000005, 6, "0.000001"}, {0.00000045, 6, "0"}, {-0.0000005, 6, "0"}, {-0.0000006, 6, "-0.000001"}, {0.1f, 6, "0.1"},
	                       {0.0125, 3, "0.013"}, {-0.0125, 3, "-0.012"}, {0.0455, 3, "0.046"}, {1e300, 6, "9223372036854.775807"}, {HUGE_VAL, 6, "inf"}})
		EXPECT_EQ(RulesPrint::num(row.value, row.digits), row.text) << row.value;
}

TEST(RulesPrint, LeavesNamesAndColoursOut) {
	struct Row {
		Value value;
		const char* json;
	};
	for (const Row& row : {
			 Row{Value(), R"("nil")"}, {true, R"("true")"}, {-3, R"("-3")"}, {Id("fox"), R"("s:fox")"}, {"14", R"("s:14")"},
			 {List{Color(1, 0, 0), Color(0, 1, 0)}, R"(["colour","colour"])"},
			 {Map{{"name", "Fox"}, {"tint", Color(1, 0, 0)}, {"pay", 2.5}, {3, "x"}}, R"({"3":"s:x","s:pay":"2.5"})"},
			 {Map{{"name", 7}}, R"({"s:name":"7"})"},
			 {Map{{Vec2i(1, 2), 1}}, R"({"[\"1\",\"2\"]":"1"})"},
			 {Rect(1, 2, 3, 4), R"([["1","2"],["3","4"]])"},
			 {Transform::at({1, 2, 3}), R"([[["1","0","0"],["0","1","0"],["0","0","1"]],["1","2","3"]])"},
			 {std::vector<float>{0.1f, 2}, R"(["0.1","2"])"},
		 })
		EXPECT_EQ(Json::print(RulesPrint::canon(row.value)), row.json);
}

TEST(RulesPrint, DoesNotCareForTheOrder) {
	EXPECT_EQ(RulesPrint::hash_of({{"a", "1"}, {"b", "2"}}), RulesPrint::hash_of({{"b", "2"}, {"a", "1"}}));
	EXPECT_NE(RulesPrint::hash_of({{"a", "1"}}), RulesPrint::hash_of({{"a", "2"}}));
	EXPECT_EQ(RulesPrint::hash_of({}), "44136fa355b3");  // of "{}"
}

TEST(RulesPrint, ABoardWithoutItsGameIsClosed) {
	Log::Ear ear;
	EXPECT_EQ(RulesPrint::of("jar"), "");
	EXPECT_TRUE(ear.lines().empty());
	EXPECT_EQ(RulesPrint::of("laundry"), "");
	EXPECT_TRUE(RulesPrint::rules("").empty());
	EXPECT_TRUE(ear.heard("RulesPrint: no board laundry"));
}
