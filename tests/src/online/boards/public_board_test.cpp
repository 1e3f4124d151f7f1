#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "src/common/safe_json.h"
#include "src/online/arcade.h"
#include "tests/src/online/boards/on_the_boards.h"

using testing::Contains, testing::StartsWith;

using PublicBoardTest = OnTheBoards;

TEST_F(PublicBoardTest, AreThereInAStoreBuildOnly) {
	EXPECT_EQ(PublicBoard::for_tree(tree), boards);
	Arcade::enabled = false;
	EXPECT_FALSE(PublicBoard::for_tree(tree));
	Arcade::enabled = true;
	Store::set_for_test(false);
	EXPECT_FALSE(PublicBoard::for_tree(tree));
}

TEST_F(PublicBoardTest, ScoresWaitForTheAnswerOfThePlayer) {
	boards->submit("pusher", RULES, 7);
	boards->submit("pusher", RULES, 5);
	boards->submit("pusher", "no rules", 5);
	boards->submit("laundry", RULES, 5);
	settle();
	EXPECT_EQ(boards->queue.size(), 1u);
	EXPECT_EQ(boards->waiting_score("pusher", RULES), 7);
	EXPECT_EQ(service.calls("POST /v1/players"), 0) << "nothing leaves the phone before a yes";

	start_app();  // the process died
	ASSERT_TRUE(join());
	EXPECT_EQ(std::filesystem::status(Files::user_path(PublicBoard::PATH)).permissions() & std::filesystem::perms(077), std::filesystem::perms::none);
	EXPECT_FALSE(boards->player_name.empty());
	const Map place = boards->place("pusher", RULES);
	EXPECT_EQ(place["rank"].whole(), 1);
	EXPECT_EQ(place["score"].whole(), 7);
	EXPECT_TRUE(boards->place("pusher", OLD_RULES).empty());

	boards->decline();
	ASSERT_TRUE(until([&] { return !boards->has_player(); }));
	EXPECT_EQ(service.calls("DELETE /v1/players/me"), 1);
	boards->submit("pusher", RULES, 9);
	EXPECT_TRUE(boards->queue.empty());
}

TEST_F(PublicBoardTest, TheQueueForgetsTheOldest) {
	for (int i = 0; i <= 40; ++i) {
		char rules[16];
		std::snprintf(rules, sizeof rules, "%012x", i);
		boards->submit("pusher", rules, i);
	}
	EXPECT_EQ(boards->queue.size(), 40u);
	EXPECT_EQ(boards->waiting_score("pusher", "000000000000"), -1);
	EXPECT_EQ(boards->waiting_score("pusher", "000000000028"), 40);
}

TEST_F(PublicBoardTest, TriesAgainMoreAndMoreRarely) {
	std::vector<int64_t> tries;
	service.watch([&](const std::string& call, int) {
		if (call.starts_with("POST /v1/scores")) tries.push_back(Clock::msec());
	});
	service.tell("fault refuse 500 on scores");
	boards->submit("pusher", RULES, 7);
	boards->join();
	for (int i = 0; i < 20000 && tries.size() < 8; ++i) step(0.5);
	ASSERT_GE(tries.size(), 8u);
	const int waits[] = {15, 30, 60, 120, 240, 300, 300};
	for (int i = 0; i < 7; ++i) EXPECT_NEAR(double(tries[i + 1] - tries[i]) / 1000, waits[i], 10) << i;
	service.tell("mend");
	for (int i = 0; i < 2000 && !boards->queue.empty(); ++i) step(0.5);
	EXPECT_TRUE(boards->queue.empty());
}

TEST_F(PublicBoardTest, ARefusedScoreIsDroppedAndTheRestGoesOn) {
	Log::Ear ear;
	boards->submit("pusher", RULES, 7);
	boards->submit("dig", RULES, 8);
	service.tell("fault refuse 422 invalid on scores times 1");
	ASSERT_TRUE(join());
	EXPECT_TRUE(ear.heard("public board: pusher refused " + RULES + " with 422"));
	EXPECT_TRUE(boards->place("pusher", RULES).empty());
	EXPECT_EQ(boards->place("dig", RULES)["rank"].whole(), 1);
}

TEST_F(PublicBoardTest, AScoreThatRoseOnItsWayIsSentAgain) {
	service.tell("fault late 0.1 on scores times 1");
	boards->submit("pusher", RULES, 7);
	boards->join();
	until([&] { return service.calls("POST /v1/scores") == 1; });
	boards->submit("pusher", RULES, 9);
	until([&] { return boards->queue.empty(); });
	EXPECT_EQ(boards->place("pusher", RULES)["score"].whole(), 9);
}

// Whoever says no is forgotten by the service, whatever happens on the way.
TEST_F(PublicBoardTest, ANoIsKeptToTheEnd) {
	service.tell("fault late 0.1 on players times 1");
	tree.root().start([this]() -> Flow<> { co_await boards->register_player(); });
	step();
	boards->decline();
	ASSERT_TRUE(until([&] { return service.calls("DELETE /v1/players/me") == 1 && !boards->has_player(); })) << "made while they said no";

	ASSERT_TRUE(ask(boards->register_player()));
	service.tell("fault lost on players/me");
	boards->decline();
	settle();
	EXPECT_TRUE(boards->owed_delete);
	service.tell("mend");
	start_app();
	EXPECT_TRUE(until([&] { return !boards->owed_delete && !boards->has_player(); })) << "still owed after a start without a network";
}

TEST_F(PublicBoardTest, AYesAfterANoKeepsTheScores) {
	boards->submit("pusher", RULES, 7);
	ASSERT_TRUE(join());
	const std::string before = boards->player_id;
	service.tell("fault late 0.1 on players/me times 1");
	boards->decline();
	step();
	boards->join();
	boards->submit("pusher", RULES, 8);
	ASSERT_TRUE(until([&] { return boards->queue.empty(); }));
	EXPECT_NE(boards->player_id, before);
	EXPECT_TRUE(boards->joined);
	EXPECT_EQ(boards->place("pusher", RULES)["score"].whole(), 8);
}

TEST_F(PublicBoardTest, DeletesEverythingOrSaysThatItCouldNot) {
	boards->submit("pusher", RULES, 7);
	ASSERT_TRUE(join());
	service.tell("fault lost on players/me");
	PublicBoard::Answer answer = ask(boards->delete_all());
	EXPECT_FALSE(answer.ok);
	EXPECT_THAT(answer.message, StartsWith("Couldn't reach the boards, so nothing was deleted yet."));
	EXPECT_TRUE(boards->has_player());
	EXPECT_FALSE(boards->joined);
	service.tell("mend");
	answer = ask(boards->delete_all());
	EXPECT_TRUE(answer.ok);
	EXPECT_FALSE(boards->has_player() || boards->wants_asking());
	EXPECT_EQ(ask(boards->fetch_board("pusher", RULES)).data["players"].whole(), 0);
}

// The page that asked may be gone before the answer is there.
TEST_F(PublicBoardTest, ADeletionIsSeenThroughWithoutItsPage) {
	boards->submit("pusher", RULES, 7);
	ASSERT_TRUE(join());
	service.tell("fault late 0.1 on players/me");
	Node& page = tree.root().make<Node>();
	page.start([this]() -> Flow<> { co_await boards->delete_all(); });
	step();
	page.free_now();
	EXPECT_TRUE(until([&] { return !boards->has_player(); }));
}

TEST_F(PublicBoardTest, APlayerWhomTheBoardsForgotIsAskedAgain) {
	boards->submit("pusher", RULES, 7);
	ASSERT_TRUE(join());
	const std::string name = boards->player_name;
	EXPECT_EQ(ask(boards->new_name()).message, "New name. Your scores came with you.");
	EXPECT_NE(boards->player_name, name);
	service.tell("forget \"" + boards->player_name + "\"");
	EXPECT_TRUE(ask(boards->fetch_board("pusher", RULES)).ok) << "without the player";
	EXPECT_TRUE(boards->wants_asking());
	EXPECT_FALSE(boards->has_player());
	EXPECT_EQ(ask(boards->new_name()).message, "There's no name to change yet.");
}

TEST_F(PublicBoardTest, ShowsTheLastBoardWithoutASignal) {
	boards->submit("pusher", RULES, 7);
	ASSERT_TRUE(join());
	ASSERT_TRUE(ask(boards->fetch_board("pusher", RULES)).ok);
	service.tell("fault wrong");
	const PublicBoard::Seen seen = ask(boards->fetch_board("pusher", RULES));
	EXPECT_TRUE(seen.stale());
	EXPECT_EQ(seen.data["players"].whole(), 1);
	EXPECT_TRUE(ask(boards->fetch_board("pusher", OLD_RULES)).data.is_nothing());
}

TEST_F(PublicBoardTest, NothingLeavesAProcessWithoutADisplay) {
	boards->base_url = "https://boards.example.org";
	Log::Ear ear;
	EXPECT_FALSE(ask(boards->register_player()));
	EXPECT_TRUE(ear.heard("https://boards.example.org/v1/players. Nothing was sent."));
}

TEST_F(PublicBoardTest, ASpoiltFileCostsOnlyWhatIsSpoilt) {
	Files::write_whole(PublicBoard::PATH, R"({"token":"t","name":5,"joined":true,"seen":[],"queue":[{"board":"pusher","rules":"0123456789ab"},
		{"board":"x","rules":"0123456789ab","score":1},{"board":"dig","rules":"0","score":1},7]})");
	boards->free_now();
	boards = PublicBoard::for_tree(tree);
	EXPECT_TRUE(boards->has_player() && boards->joined);
	EXPECT_EQ(boards->queue.size(), 1u);
	EXPECT_EQ(boards->waiting_score("pusher", RULES), 0);
}
