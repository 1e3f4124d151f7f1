/*
 * Checks how a game scene is tied to the public boards: when the player is asked to join, what a
 * tap or the back gesture answers, which scores are posted, and how a board opens over the scene.
 * The tests hand a node to BoardWiring's static functions, let frames pass with step() or
 * settle(), and read the outcome from boards and the tree. The group DuelGate::BOARD_PAGES tells
 * whether the question is up, and tree.back_quits whether the back gesture would end the app.
 */
#include "src/pages/boards/board_wiring.h"

#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/online/over_page.h"
#include "src/pages/boards/public_board_join.h"
#include "src/pages/boards/public_board_page.h"
#include "tests/src/online/boards/on_the_boards.h"

using BoardWiringTest = OnTheBoards;

TEST_F(BoardWiringTest, AsksOnce) {
	Node& scene = tree.root().make<Node>("Scene");
	boards->submit("pusher", RULES, 7);
	// Two ends come without a frame between them, and still a single card may result.
	for (int end = 0; end < 2; ++end) BoardWiring::ask_once(scene);
	settle();
	EXPECT_EQ(tree.group(DuelGate::BOARD_PAGES).size(), 1u);
	EXPECT_TRUE(DuelGate::takes_back(tree)) << "the game leaves the gesture to the card";
	// While the card is up back_quits is off, so the gesture reaches the card and does not end the
	// app. The answer has to switch it on again.
	EXPECT_FALSE(tree.back_quits);
	tap("YES, PUT ME ON");
	EXPECT_FALSE(DuelGate::takes_back(tree));
	EXPECT_TRUE(tree.back_quits);
	EXPECT_FALSE(scene.child("PublicBoardLayer"));
	EXPECT_TRUE(until([&] { return boards->queue.empty(); }));
	BoardWiring::ask_once(scene);
	EXPECT_FALSE(DuelGate::takes_back(tree));
}

// Whoever still taps on the game, or reads something else, says nothing.
TEST_F(BoardWiringTest, AsksWhenTheEndWasShown) {
	Panel& end = tree.root().make<Panel>();
	end.fill();
	const auto asks = [&] { return !tree.group(DuelGate::BOARD_PAGES).empty(); };
	const auto show_end = [&] {
		BoardWiring::end_shown(end);
		step();
	};
	show_end();
	EXPECT_FALSE(asks()) << "nothing was posted";
	EXPECT_TRUE(BoardWiring::post_best(end, "dig", 10));
	settle();
	EXPECT_FALSE(asks());
	Panel& book = tree.root().make<Panel>();
	book.fill();
	show_end();
	// The end is hidden for a step while the question waits for the book to go. That ends the
	// wait, and showing the same panel again does not revive it.
	end.set_visible(false);
	step();
	end.set_visible(true);
	book.free_now();
	settle();
	EXPECT_FALSE(asks()) << "another game went on from there";
	Panel& other = tree.root().make<Panel>();
	other.fill();
	// This time the end stays visible, so the question waits until nothing covers it and comes up
	// a step later.
	show_end();
	EXPECT_FALSE(asks());
	other.free_now();
	step();
	ASSERT_TRUE(asks());
	for (int taps = 0; taps < 12; ++taps) {
		for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) Touches::deliver(tree, {.phase = phase, .position = {540, 1450}});
		for (int frames = 0; frames < 30; ++frames) step();
	}
	// The taps came every 30 steps, half a second at 60 steps a second, and the card took none of
	// them as an answer. The gesture now removes the card but counts as no answer either, unlike
	// in GoingBackMeansNo, where the card was left in peace first.
	tree.notify(Notice::BACK);
	step();
	EXPECT_FALSE(asks());
	EXPECT_TRUE(boards->wants_asking()) << "the gesture was meant for the game, too";

	BoardWiring::ask_soon(end);
	show_end();
	int frames = 0;
	// tap() returns an empty text once the key took it, so the loop counts the steps until then.
	// About 42 are expected, 42 / 60 = 0.7 seconds, and the tolerance of 0.03 is a little under
	// two steps.
	for (; Touches::tap(tree, "NO THANKS") != ""; ++frames) step();
	EXPECT_NEAR(frames / 60.0, 0.7, 0.03);
	EXPECT_FALSE(boards->wants_asking());
}

// The way home leads from a game, where the gesture asks, to the floor, where it ends the app.
TEST_F(BoardWiringTest, ThePagesLeaveTheBackGestureToTheNextScene) {
	tree.change_scene("game", [] { return std::make_unique<Node>("Game"); });
	Scenes::add(Lobby::SCENE, [this] {
		tree.back_quits = true;
		return std::make_unique<Node>("Lobby");
	});
	settle();
	tree.back_quits = false;
	// The pages open while the gesture belongs to the game. The lobby switches back_quits on as it
	// is made, and pages that put back the value they had found would undo that.
	BoardWiring::open(*tree.scene(), "pusher");
	settle();
	tap("HOME");
	settle();
	EXPECT_TRUE(tree.back_quits);
}

TEST_F(BoardWiringTest, GoingBackMeansNo) {
	Node& scene = tree.root().make<Node>("Scene");
	BoardWiring::ask_once(scene);
	settle();
	tree.notify(Notice::BACK);
	settle();
	EXPECT_FALSE(boards->wants_asking());
	EXPECT_FALSE(boards->joined);
	// The no holds for posting as well. As long as the question is open, the same call returns
	// true.
	EXPECT_FALSE(BoardWiring::post_best(scene, "dig", 10));
}

TEST_F(BoardWiringTest, PostsABestOnce) {
	Node& scene = tree.root().make<Node>("Scene");
	ASSERT_TRUE(ask(boards->register_player()));
	boards->join();
	auto post = [&](int score, bool daily = false) { return BoardWiring::post_best(scene, "dig", score, daily, false); };
	EXPECT_FALSE(post(0));
	EXPECT_TRUE(post(10));
	EXPECT_FALSE(post(10));
	EXPECT_FALSE(post(12, true)) << "one a day";
	// 12 still beats the 10, so the daily post that was turned down has left no best behind.
	EXPECT_TRUE(post(12));
	Clock::advance(24 * 3600);
	EXPECT_TRUE(post(13, true));
	RulesPrint::set_for_test("dig", OLD_RULES);
	EXPECT_TRUE(post(1)) << "a new season";
	EXPECT_FALSE(post(1));
	RulesPrint::set_for_test("dig", "");
	EXPECT_FALSE(post(99)) << "the board is closed";

	RulesPrint::set_for_test("dig", RULES);
	// The queue is drained first, so no earlier post is left to go up after the deletion.
	// Registering again makes a new player, for whom 2 is a best although 13 went before.
	until([&] { return boards->queue.empty(); });
	ask(boards->delete_all());
	boards->join();
	ask(boards->register_player());
	EXPECT_TRUE(post(2)) << "another player's bests don't count";
}

TEST_F(BoardWiringTest, TheKeyOpensTheBoard) {
	Control& scene = tree.root().make<Control>("Scene");
	scene.add(BoardWiring::key(scene, "pusher"));
	settle();
	tap("BOARD");
	EXPECT_THAT(texts(), testing::Contains("RUVOD EVEZUR"));
	tree.notify(Notice::BACK);
	settle();
	EXPECT_THAT(texts(), testing::Not(testing::Contains("RUVOD EVEZUR")));
	// Without the store key() returns nothing, so callers can't count on getting a key.
	Store::set_for_test(false);
	EXPECT_FALSE(BoardWiring::key(scene, "pusher"));
}
