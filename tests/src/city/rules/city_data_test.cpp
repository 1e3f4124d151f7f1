#include "src/city/rules/city_data.h"

#include "engine/base/json.h"
#include "src/online/rules/rules_print.h"

#include <gmock/gmock.h>

using D = CityData;

TEST(CityData, EqualNumbersGiveEqualNames) {
	for (auto [n, name] : {std::pair(0, "Larkspur"), {1, "Hazelford"}, {-1, "Hazelford"}, {2, "Biscuitford"}, {3, "Dappleton"}, {42, "Amberwick"},
	                       {1000000, "Thistleby"}})
		EXPECT_EQ(D::town_name(n), name) << n;
}

TEST(CityData, TypedNamesAreMadeSafeToShow) {
	const std::pair<const char*, const char*> rows[] = {
		{"  Old   Town ", "Old Town"}, {"Old\tTown", "Old Town"}, {"Abcdefghijklm nop", "Abcdefghijklm"}, {"Abcdefghijklmnop", "Abcdefghijklmn"},
		{"Cafe\u0301", "Cafe"}, {"Mud\u200Bport", "Mudport"}, {"\u202EMud", "Mud"}, {"Größe", "Größe"}, {" \n\u2028 ", ""}, {"", ""},
	};
	for (auto [typed, tidy] : rows) EXPECT_EQ(D::tidy_name(typed), tidy) << typed;
}

TEST(CityData, TablesAnswer) {
	std::vector<int64_t> prices;
	for (int bought = 0; bought < 12; ++bought) prices.push_back(D::land_price(bought));
	EXPECT_THAT(prices, testing::ElementsAre(2000, 2600, 3400, 4400, 5700, 7400, 9700, 12500, 16300, 21200, 27600, 35800));

	EXPECT_EQ(D::holds(D::RES, 1, false), 6);
	EXPECT_EQ(D::holds(D::RES, 1, true), 8);
	EXPECT_EQ(D::holds(D::COM, 3, true), 30);
	EXPECT_EQ(D::holds(D::IND, 3, true), 38);
	for (auto [pop, rank] : {std::pair(0, 0), {79, 0}, {80, 1}, {400, 2}, {4999, 3}, {5000, 4}, {90000, 4}}) EXPECT_EQ(D::rank_for(pop), rank) << pop;
	EXPECT_EQ(D::TOOLS[D::tool_index("mark")].kind, D::LANDMARK);
	EXPECT_EQ(D::tool_index("teleport"), 0);
	EXPECT_EQ(D::CIVICS[D::civic_index("douse")].name, "WATER TOWER");
	EXPECT_EQ(D::civic_index("rain"), -1);
	EXPECT_EQ(D::oddity("egg_08")->name, "THE TEAPOT");
	EXPECT_EQ(D::oddity("egg_11"), nullptr);
}

// The town's board knows its figures, and neither its names nor its texts.
TEST(CityData, IsTheRulesOfItsBoard) {
	const Map rules = RulesPrint::script_rules("city/city_data");
	EXPECT_EQ(rules["START_MONEY"].text(), "1500");
	EXPECT_EQ(rules["TRIES"].text(), "12");
	for (const char* name : {"Kind", "NAME_LENGTH", "NAME_HEADS"}) EXPECT_FALSE(rules.has(name)) << name;
	const std::pair<Value, const char*> written[] = {
		{rules["COST"], R"({"10":"400","3":"15","4":"20","5":"20","6":"20","7":"500","8":"60","9":"400"})"},
		{rules["BIG_COST"], R"({"10":"1200","7":"1500","9":"1200"})"},
		{rules["TOOLS"].list()[10], R"({"s:id":"s:land","s:kind":"-2"})"},
		{rules["LANDMARKS"].list()[0], R"({"s:cost":"4000","s:id":"s:clock_tower","s:keep":"6","s:rank":"1","s:reach":"5","s:value":"30"})"},
		{rules["LANDMARKS"].list()[2],
	     R"({"s:cost":"9000","s:id":"s:lighthouse","s:keep":"8","s:rank":"2","s:tax":["1","1","1.25"],"s:water":"true"})"},
		{rules["LANDMARKS"].list()[5], R"({"s:bank":"true","s:cost":"28000","s:id":"s:great_hall","s:keep":"16","s:rank":"3"})"},
		{rules["CIVICS"].list()[0], R"({"s:cost":"900","s:does":"s:value","s:id":"s:school","s:keep":"8","s:rank":"1","s:reach":"4"})"},
		{rules["RANKS"].list()[1], R"({"s:pop":"80","s:top":"2"})"},
		{rules["ODDITIES"]["s:egg_10"], "{}"},
	};
	for (const auto& [value, json] : written) EXPECT_EQ(Json::print(value), json);
	EXPECT_EQ(rules["ODDITIES"].map().size(), 10u);
	EXPECT_FALSE(RulesPrint::of("city").empty());
}
