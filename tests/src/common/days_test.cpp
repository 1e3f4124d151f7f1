#include "src/common/days.h"

#include <gtest/gtest.h>

TEST(Days, CountFromTheFirstOf1970) {
	struct { const char* day; int64_t number; } rows[] = {{"1970-01-01", 0}, {"1969-12-31", -1}, {"2024-01-01", 19723}, {"2025-01-01", 20089}};
	for (auto [day, number] : rows) EXPECT_EQ(Days::number(day), number) << day;
}

TEST(Days, TheDayBeforeCrossesMonthsYearsAndLeapDays) {
	struct { const char *day, *before; } rows[] = {
		{"2024-03-01", "2024-02-29"}, {"2023-03-01", "2023-02-28"}, {"1970-01-01", "1969-12-31"}, {"2025-01-01", "2024-12-31"}};
	for (auto [day, before] : rows) EXPECT_EQ(Days::before(day), before);
}

TEST(Days, OnlyTheShapeMakesADay) {
	for (const char* good : {"2024-13-45", "2024-01-05"}) EXPECT_TRUE(Days::is_day(good)) << good;
	for (const char* bad : {"2024-1-05", "2024/01/05", "+024-01-05", "", "2024-01-055"}) EXPECT_FALSE(Days::is_day(bad)) << bad;
	EXPECT_EQ(Days::valid(20240105), "");
}

TEST(Days, AreToldAsPeopleWriteThem) {
	struct { const char *day, *label; } rows[] = {
		{"2025-02-03", "Mon Feb 3"}, {"2024-02-29", "Thu Feb 29"}, {"2025-02-29", "2025-02-29"}, {"2024-13-01", "2024-13-01"}, {"soon", "soon"}};
	for (auto [day, label] : rows) EXPECT_EQ(Days::label(day), label);
}

TEST(Days, StreaksGrowByPlayingOnTheNextDay) {
	struct { const char* last; int streak; const char* day; int after, alive; } rows[] = {
		{"", 5, "2024-02-29", 1, 0},
		{"2024-02-28", 3, "2024-02-29", 4, 3},
		{"2024-02-28", 3, "2024-03-01", 1, 0},
		{"2024-02-29", 3, "2024-02-29", 1, 3},
		{"2024-02-28", 0, "2024-02-29", 1, 0},
	};
	for (auto [last, streak, day, after, alive] : rows) {
		EXPECT_EQ(Days::streak_after(last, streak, day), after) << last << " " << day;
		EXPECT_EQ(Days::streak_on(last, streak, day), alive) << last << " " << day;
	}
}
