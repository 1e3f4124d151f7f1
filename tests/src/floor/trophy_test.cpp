#include "src/floor/trophy.h"

#include "engine/ui/label.h"
#include "src/common/store.h"
#include "src/online/arcade_client.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::StartsWith;

namespace {

const ArcadeClient* house() {
	static ArcadeClient client;
	client.state = {{"me", Map{{"id", 1}}}, {"players", List{Map{{"id", 2}, {"name", "Granny"}}, Map{{"id", 3}, {"name", "Bob"}}}}};
	return &client;
}

Map standing(Value id, Value points) { return {{"player_id", id}, {"points", points}}; }
Map week(const char* start, const char* end, Value winner, List standings = {}) {
	return {{"start", start}, {"end", end}, {"winner", winner}, {"standings", standings}};
}

}  // namespace

TEST(Trophy, SaysWhichDaysAWeekHad) {
	struct Row {
		const char *start, *end, *span;
	};
	for (const Row& row : {Row{"2024-03-04", "2024-03-10", "Mar 4–10"}, {"2024-03-25", "2024-04-01", "Mar 25 – Apr 1"}, {"2023-12-30", "2024-01-05", "Dec 30 – Jan 5"},
	                       {"2024-13-04", "2024-03-10", ""}, {"2024-03-04", "2024-03", ""}, {"", "", ""}})
		EXPECT_EQ(Trophy::span(row.start, row.end), row.span);
}

TEST(Trophy, TellsOfLastWeekHoweverItEnded) {
	const List STANDINGS{standing(2.0, 1), standing("1", 7)};
	struct Row {
		const char* now;
		Value past;
		const char* line;
	};
	for (const Row& row : {
			 Row{"2024-03-11", Value(), "No winner yet. This is the first week."},
			 {"2024-03-11", List{}, "No winner yet. This is the first week."},
			 {"2024-03-11", List{"broken"}, "No winner yet. This is the first week."},
			 {"2024-03-11", List{week("2024-03-04", "2024-03-10", 1, STANDINGS)}, "Last week: You won (7 pts)"},
			 {"2024-03-11", List{week("2024-03-04", "2024-03-10", 2, STANDINGS)}, "Last week: Granny won (1 pt)"},
			 {"2024-03-11", List{week("2024-03-04", "2024-03-10", 3)}, "Last week: Bob won (0 pts)"},
			 {"2024-03-11", List{week("2024-03-04", "2024-03-10", {})}, "Last week ended level. No winner."},
			 {"2024-03-18", List{week("2024-03-04", "2024-03-10", 2)}, "Nobody played last week. Mar 4–10, Granny won."},
			 {"2024-03-18", List{week("2024-03-04", "2024-03-10", {})}, "Nobody played last week. Mar 4–10, level. No winner."},
			 {"2024-03-18", List{week("2024-13-04", "2024-03-10", 2)}, "Nobody played last week. Before that, Granny won."},
			 {"soon", List{week("2024-03-04", "2024-03-10", 2)}, "Last week: Granny won (0 pts)"},
		 })
		EXPECT_EQ(Trophy::last_week_line({{"start", row.now}, {"past", row.past}}, house()), row.line);
}

TEST(Trophy, ListsWhoScoredThisWeekBestFirst) {
	auto line = [](List standings) { return Trophy::this_week_line({{"standings", standings}}, house()); };
	EXPECT_EQ(line({standing(1, 3), "broken", standing(2, 7), standing(3, 0)}), "This week: Granny 7 pts, You 3 pts");
	EXPECT_EQ(line({standing(1, 0), standing(2, Value())}), "This week: nobody has scored yet.");
	EXPECT_EQ(Trophy::this_week_line({{"standings", List{standing(42.0, 1)}}}, nullptr), "This week: 42 1 pt") << "without names, ids";
}

TEST(Trophy, KeepsTheListOfPastWeeks) {
	const Map cup{{"past", List{week("2024-03-11", "2024-03-17", {}), 5, week("2024-03-04", "2024-03-10", 2, {standing(2, 4)})}}};
	std::vector<Trophy::PastWeek> rows = Trophy::past_rows(cup, house());
	ASSERT_EQ(rows.size(), 2u);
	EXPECT_EQ(rows[0].when + ": " + rows[0].result, "Mar 11–17: Level. No winner.");
	EXPECT_EQ(rows[1].when + ": " + rows[1].result, "Mar 4–10: Granny  (4 pts)");
	EXPECT_EQ(Trophy::past_weeks(cup, house())->children().size(), 2u);
	EXPECT_EQ(Trophy::past_weeks({}, house())->child_of_kind<Label>()->text(), "No finished weeks yet.");
}

TEST(Trophy, ShowsTheNumbersOfAPhoneThatIsNotLinked) {
	const Map PLAYED{{"runs", 12}, {"coins_won", 1234567}, {"coins_dropped", 900}};
	Trophy trophy({}, {}, "", PLAYED);
	EXPECT_EQ(trophy.head_text, "YOUR NUMBERS");
	EXPECT_THAT(trophy.lines, ElementsAre("RUNS 12", "COINS WON 1,234,567", "COINS DROPPED 900", Trophy::SOLO_NOTE));
	EXPECT_THAT(Trophy({}, {}, "", {{"coins_won", 50}}).lines, ElementsAre(StartsWith("Nothing on the books yet."), Trophy::SOLO_NOTE));
	Store::set_for_test(true);
	EXPECT_EQ(Trophy({}, {}, "", PLAYED).lines.size(), 3u) << "a store has nothing to link to";
	Store::reset();
}

TEST(Trophy, ACupCanBeTappedAndNoCupCannot) {
	Trophy cup({{"start", "2024-03-11"}}, house());
	EXPECT_TRUE(cup.enabled());
	EXPECT_EQ(cup.head_text, "WEEKLY CUP");
	EXPECT_EQ(cup.lines.size(), 2u);
	Trophy quiet({}, house(), "The weekly cup will show up when Fenk answers.");
	EXPECT_FALSE(quiet.enabled());
	EXPECT_THAT(quiet.lines, ElementsAre("The weekly cup will show up when Fenk answers."));
	EXPECT_THAT(Trophy().lines, ElementsAre("No cup to show yet."));
}
