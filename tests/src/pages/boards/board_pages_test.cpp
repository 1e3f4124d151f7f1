/*
 * Checks the pages of the public boards by the texts that stand in the tree: a board with the
 * player's own row, its past seasons, the notices that explain an empty, closed or unreachable
 * board, and the index of boards. The page tests share the OnTheBoards fixture with its tree,
 * boards and service. Scores are submitted first, then a page is made, and settle() lets it load
 * before texts() is read. The first test does without the fixture, since it calls static functions
 * with plain values.
 */
#include "src/pages/boards/public_boards_page.h"
#include "tests/src/online/boards/on_the_boards.h"

using testing::Contains, testing::IsEmpty, testing::Not, testing::StartsWith;

using BoardPagesTest = OnTheBoards;

TEST(PublicBoardPage, WritesScoresAndSeasons) {
	struct Row {
		const char* board;
		int score;
		const char* text;
	};
	// The count picks the word, 1 ROUND but 7 ROUNDS, and from a thousand on a comma groups the
	// digits, with a unit behind them or none.
	for (const Row& row : {Row{"pusher", 1, "1 ROUND"}, {"tower", 7, "7 ROUNDS"}, {"dig", 1200, "1,200 M"}, {"picnic", 9, "WAVE 9"},
	                       {"vuzaredadarod", 3, "3 PLUSH"}, {"city", 12345, "12,345"}})
		EXPECT_EQ(PublicBoardPage::score_text(row.board, row.score), row.text);
	EXPECT_EQ(PublicBoardPage::season_span(Map{{"started_at", "2025-02-03T10:00:00Z"}, {"ended_at", "2025-03-04T10:00:00Z"}}), "MON FEB 3 TO TUE MAR 4, 2025");
	// Without an end the season is still running, so the text opens with FROM. A later test relies
	// on that word to tell the running season from past ones.
	EXPECT_EQ(PublicBoardPage::season_span(Map{{"started_at", "2025-02-03T10:00:00Z"}}), "FROM MON FEB 3, 2025");
}

TEST_F(BoardPagesTest, ThePlayerFindsTheirRow) {
	// 52 others and the player make the 53 players of the text below. A score of 5 leaves a gap
	// between the top rows and the own row, which the page marks with "..."; the 1000 further down
	// closes it.
	others(RULES, 52);
	boards->submit("pusher", RULES, 5);
	ASSERT_TRUE(join());
	PublicBoardPage* page = &tree.root().make<PublicBoardPage>("pusher", boards);
	settle();
	EXPECT_THAT(texts(), Contains("This season started Thu Mar 12, 2026. 53 players."));
	Control* own = dynamic_cast<Control*>(page->find("OwnRow"));
	ASSERT_TRUE(own);
	EXPECT_THAT(texts(), Contains("..."));
	EXPECT_THAT(texts(), Contains("53"));
	EXPECT_THAT(texts(), Contains(Text::upper(boards->player_name)));
	EXPECT_THAT(Inspect::problems(tree), IsEmpty());
	page->free_now();

	boards->submit("pusher", RULES, 1000);
	until([&] { return boards->queue.empty(); });
	page = &tree.root().make<PublicBoardPage>("pusher", boards);
	settle();
	EXPECT_TRUE(page->find("OwnRow"));
	EXPECT_THAT(texts(), Not(Contains("...")));
}

TEST_F(BoardPagesTest, ANewSeasonIsToldOnceAndTheOldOneStays) {
	// The tree owns the page. It is freed before the next one is opened, so that texts() reads one
	// page at a time.
	auto open = [&]() -> PublicBoardPage& {
		PublicBoardPage& page = tree.root().make<PublicBoardPage>("pusher", boards);
		settle();
		return page;
	};
	boards->submit("pusher", OLD_RULES, 4);
	ASSERT_TRUE(join());
	RulesPrint::set_for_test("pusher", OLD_RULES);
	// The board is seen once under the old rules, so the later visit finds a season other than the
	// one seen before.
	open().free_now();
	RulesPrint::set_for_test("pusher", RULES);
	Clock::advance(3 * 24 * 3600);
	boards->submit("pusher", RULES, 2);
	until([&] { return boards->queue.empty(); });
	PublicBoardPage& page = open();
	EXPECT_THAT(texts(), Contains("NEW SEASON"));
	tap("PAST SEASONS");
	EXPECT_THAT(texts(), Contains("THU MAR 12 TO SUN MAR 15, 2026"));
	EXPECT_THAT(texts(), Not(Contains(StartsWith("FROM")))) << "the running one is no past season";
	tap("Season");
	EXPECT_THAT(texts(), Contains("SEASON OVER"));
	EXPECT_THAT(texts(), Contains("4 ROUNDS"));
	EXPECT_THAT(Inspect::problems(tree), IsEmpty());
	tap("BACK");
	EXPECT_THAT(texts(), Contains("PAST SEASONS"));
	// Back to the board, into the list of seasons again and out at once, with no settle() between.
	// What the list asked for can then arrive only when the board is showing again, and must not
	// replace it.
	page.go_back();
	page.show_seasons();
	page.go_back();
	settle();
	EXPECT_THAT(texts(), Contains("2 ROUNDS")) << "a late answer changes nothing";
	page.free_now();
	open();
	EXPECT_THAT(texts(), Not(Contains("NEW SEASON")));
}

TEST_F(BoardPagesTest, SayWhyThereIsNothingToSee) {
	const char* no_signal = "Can't reach the public boards right now.";
	auto shows = [&](const char* board, const char* text) {
		PublicBoardPage& page = tree.root().make<PublicBoardPage>(board, boards);
		settle();
		EXPECT_THAT(texts(), Contains(text));
		EXPECT_THAT(Inspect::problems(tree), IsEmpty());
		page.free_now();
	};
	// The order of these calls matters. "pusher" is shown while the service still answers, so
	// after the fault the phone has a last board to fall back on, whereas "dig" was not shown
	// before and gets the bare notice.
	shows("tower", "This board isn't open yet.");
	shows("pusher", "Nobody is on this board yet. The first score takes the top spot.");
	shows("pusher", "Your scores stay on this phone. SETTINGS can put them on the public boards.");
	boards->submit("pusher", RULES, 7);
	shows("pusher", "Your 7 ROUNDS waits here until you say whether to put your scores on the public boards.");
	service.tell("fault lost");
	shows("dig", no_signal);
	shows("pusher", "Can't reach the public boards right now. This is the last board this phone saw.");
	// The fault still stands, so joining changes the reason for waiting: the same 7 rounds now
	// lack a signal and no longer the player's consent.
	boards->join();
	shows("pusher", "Your 7 ROUNDS is waiting for a signal. It goes up as soon as there is one.");
}

TEST_F(BoardPagesTest, TheIndexTellsThePlaceOnEveryBoard) {
	PublicBoardsPage& index = tree.root().make<PublicBoardsPage>(boards);
	int closed = 0;
	index.closed.connect([&] { ++closed; });
	settle();
	EXPECT_THAT(Inspect::problems(tree), IsEmpty());
	// The index is open already and has to take up the score and the place without being made
	// again.
	boards->submit("pusher", RULES, 7);
	ASSERT_TRUE(join());
	settle();
	EXPECT_THAT(texts(), Contains("#1 of 1. Your best run: 7 rounds"));
	EXPECT_THAT(texts(), Contains("You play as " + Text::upper(boards->player_name) + "."));
	tap("Board_pusher");
	tap("PAST SEASONS");
	EXPECT_THAT(texts(), Not(Contains("PUBLIC BOARDS")));
	// Each go_back() leaves one level, from the past seasons to the board and from there to the
	// index. The next one finds nothing left to leave and emits closed, so the count stays 0 until
	// then.
	for (const char* title : {"RUVOD EVEZUR", "PUBLIC BOARDS"}) {
		index.go_back();
		settle();
		EXPECT_THAT(texts(), Contains(title));
	}
	EXPECT_EQ(closed, 0);
	index.go_back();
	EXPECT_EQ(closed, 1);
}
