/*
 * Checks how a score enters the list of the best three and how a list from a file is put in order.
 */
#include "src/common/top_scores.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

TEST(TopScores, KeepsAndRanksTheBestThree) {
	struct Row {
		int64_t score;
		int rank;
		std::vector<int64_t> top;
	};
	// An equal score takes the better place, so even a 20 ranks third though the list looks
	// unchanged. Rank 0 means it didn't get in.
	for (const Row& row : {Row{10, 0, {50, 30, 20}}, {60, 1, {60, 50, 30}}, {50, 1, {50, 50, 30}}, {30, 2, {50, 30, 30}}, {20, 3, {50, 30, 20}},
	                       {0, 0, {50, 30, 20}}, {-5, 0, {50, 30, 20}}}) {
		std::vector<int64_t> top = {50, 30, 20};
		EXPECT_EQ(TopScores::add(top, row.score), row.rank) << row.score;
		EXPECT_EQ(top, row.top) << row.score;
	}
}

TEST(TopScores, OfAFileAreTidiedAndHoldTheBest) {
	EXPECT_THAT(TopScores::tidy({-5, 20, 0, 50, 30, 10}), ElementsAre(50, 30, 20));
	// The separate best score is added only if the list lacks it; otherwise 50 would stand twice.
	EXPECT_THAT(TopScores::tidy({20, 50}, 50), ElementsAre(50, 20));
	EXPECT_THAT(TopScores::tidy({30, 20, 10}, 50), ElementsAre(50, 30, 20));
	EXPECT_THAT(TopScores::tidy({}, 50), ElementsAre(50));
	EXPECT_THAT(TopScores::tidy({}), ElementsAre());
}
