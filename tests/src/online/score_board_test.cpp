/*
 * Checks the sentence that tells a linked player how their best compares with the house, and the
 * lookup of score boards by game. The sentence cases share one client, so their order matters: the
 * token and the queued run, once set, stay for later checks.
 */
#include "src/online/score_board.h"

#include "src/common/games.h"
#include "src/online/arcade_client.h"

#include <gtest/gtest.h>

TEST(ScoreBoard, TellsHowThePlayerStands) {
	ArcadeClient client;
	auto row = [](int id, int score) { return Value(Map{{"player_id", id}, {"machine", "the_dig"}, {"best_coins", score}}); };
	// Replaces the whole state but leaves token and queue alone. Player 1 is "me" and has no entry
	// among the players.
	auto line = [&](const List& board) {
		client.state = {{"me", Map{{"id", 1}}}, {"players", List{Map{{"id", 2}, {"name", "Bob"}}, Map{{"id", 3}, {"name", "you"}}}}, {"board", board}};
		return ScoreBoard::house_line(&client, "the_dig", "Alone.");
	};
	EXPECT_EQ(ScoreBoard::house_line(nullptr, "the_dig", "Alone."), "");
	EXPECT_EQ(line({row(1, 5)}), "") << "not linked";
	client.token = "key";
	EXPECT_EQ(line({row(2, 5)}), "");
	EXPECT_EQ(line({row(1, 5)}), "Alone.");
	// Rows come unsorted: the rival named is Bob with 7, not the first row's 4.
	EXPECT_EQ(line({row(3, 4), row(1, 9), row(2, 7)}), "House best: your 9 beats Bob's 7.");
	EXPECT_EQ(line({row(1, 7), row(2, 7)}), "House: tied with Bob at 7.");
	EXPECT_EQ(line({row(1, 7), row(2, 8)}), "Bob leads the house with 8. Your best is 7.");
	EXPECT_EQ(line({row(1, 7), row(3, 8)}), "you leads the house with 8. Your best is 7.") << "a name that somebody chose";
	client.queue = {ScoreBoard::make_run(client, "the_dig", 99)};
	// A waiting run takes precedence over the standing, which would otherwise be "Alone." here.
	EXPECT_EQ(line({row(1, 9)}), "Score saved. It goes on the house board when there is signal.");
}

TEST(ScoreBoard, KnowsEveryScoreGameOfTheHouse) {
	EXPECT_EQ(Games::house_board("zindlecraft")->unit, "points") << "given up, but still on boards";
	EXPECT_EQ(Games::house_board("the_dig")->caption, "deepest");
	EXPECT_FALSE(Games::house_board("municipal"));
}
