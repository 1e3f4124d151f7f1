#include "src/common/days.h"
#include "src/dig/world/dig_daily.h"
#include "src/dig/world/dig_survey.h"

#include <gmock/gmock.h>

TEST(DigDays, EveryPhoneHasTheSameRushAndLease) {
	struct Row {
		const char* day;
		const char* rush;
		const char* lease;
		int seed;
		double fuel;
	};
	for (const Row& row : {Row{"1969-12-31", "job", "THE GLIMMER", 993097, 205}, {"1970-01-01", "flawless", "SANDSTONE TO SLATE", 1013, 62},
	                       {"1970-01-02", "geodes", "BONE BEDS", 8932, 156}, {"1970-01-03", "ore", "RED CLAY STRIP", 16851, 44},
	                       {"2026-12-25", "gems", "BONE BEDS", 810749, 156}, {"2026-12-26", "job", "RED CLAY STRIP", 818668, 44}}) {
		EXPECT_EQ(DigDaily::rush_for(row.day).id, row.rush) << row.day;
		const DigSurvey::Lease lease = DigSurvey::lease_for(row.day);
		EXPECT_EQ(lease.name, row.lease) << row.day;
		EXPECT_EQ(lease.seed, row.seed) << row.day;
		EXPECT_EQ(lease.fuel, row.fuel) << row.day;
		EXPECT_THAT(lease.tiers, testing::Each(lease.tiers[0])) << row.day;
	}
}

TEST(DigDays, TheRushIsWordedForWhoReadsIt) {
	const std::string ore_day = "1970-01-03", geode_day = "1970-01-02";
	EXPECT_EQ(DigDaily::line_for(ore_day, "Rose Quartz"), "ROSE QUARTZ PAYS DOUBLE");
	EXPECT_EQ(DigDaily::tomorrow_line(geode_day), "YOUR ORE PAYS DOUBLE");
	EXPECT_EQ(DigDaily::tag_for(ore_day, "Rose Quartz"), "ROSE QUARTZ ×2");
	EXPECT_EQ(DigDaily::tag_for(geode_day, "Coal"), "GEODES ×2");
}

TEST(DigDays, TheRushsOreIsThatOfTheDeepestStratum) {
	for (auto [row, ore] : {std::pair{-50, "Coal"}, {0, "Coal"}, {29, "Coal"}, {30, "Copper"}, {80, "Iron"}, {150, "Silver"}, {235, "Rose Quartz"},
	                        {330, "Gold"}, {430, "Amber"}, {600, "Amethyst"}, {660, "Sapphire"}, {790, "Fire Opal"},
	                        {930, "Diamond"}, {1300, "Diamond"}})
		EXPECT_EQ(DigDaily::ore_name(row), ore) << row;
}
