/*
 * Plays whole games of the stacking screen in a simulated app and checks what the player sees,
 * hears and finds saved. Tower opens the screen as the floor does, and its helpers place the
 * sliding row and drop it, so a test reaches a given height without timing. Building a second
 * Tower stands for a new process: what it knows comes from the files the first one left. Page
 * height, store setting and autoplay flag outlive a Tower, so tests that change them put them
 * back.
 */
#include "src/tall_order/screen/tall_order.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/switches.h"
#include "engine/ui/page.h"
#include "src/common/games.h"
#include "src/common/idle_sleep.h"
#include "src/common/safe_json.h"
#include "src/common/store.h"
#include "src/prizes/save_data.h"
#include "src/tall_order/rules/tall_order_daily.h"
#include "src/tall_order/screen/on_the_floor.h"
#include "src/tall_order/stage/cabinet.h"
#include "src/tall_order/stage/cabinet_plan.h"
#include "tests/support/game_app.h"

using Game = TallOrderGame;

namespace {

// The order of the fields matters: the base opens the screen, then scene is found, then game is
// taken out of scene.
struct Tower : GameApp {
	TallOrder& scene;
	Game& game;

	Tower() : GameApp(tall_order_on_the_floor().open), scene(GameApp::scene<TallOrder>()), game(*scene.game) {}
	void await_row() {
		while (!game.sliding()) run(1 / 60.0);
	}
	// Puts the sliding row offset away from the row beneath and drops it at once, with no frame
	// between in which it could slide on. The offset counts from below(), not from the middle of
	// the cabinet. An offset of 3 misses the tower and ends the game.
	void land(double offset = 0) {
		await_row();
		game.x = game.below().x + offset;
		game.drop();
	}
	// Lands rows to one side and the other in turn, so the tower doesn't wander. The usual 0.07 is
	// just past the 0.06 that still sounds perfect in EveryLandingIsHeard. keep_going() answers
	// the minor prize on the way past row 12 but isn't called at the target, so climb(12) stops
	// with the question open.
	void climb(int to, double off = 0.07) {
		while (game.height < to) land(off * (game.height % 2 ? -1 : 1)), game.height < to && game.keep_going();
	}
	// Touches::tap gives back something empty when the key took the tap, so this can also check
	// that a key refuses one.
	bool answers(const char* key) { return Touches::tap(tree, key).empty(); }
};

using TallOrderTest = GameTest;

}  // namespace

TEST_F(TallOrderTest, ATapAnywhereStopsTheRow) {
	Tower app;
	EXPECT_TRUE(app.reads("TAP ANYWHERE TO STACK"));
	EXPECT_TRUE(app.reads("TODAY'S ORDER: REACH ROW 11"));
	const auto* button = dynamic_cast<Spatial*>(app.scene.find("Cap"));
	ASSERT_TRUE(button);
	// This tap comes before any row slides, so it must neither change the state nor press the
	// button.
	app.tap_at({540, 1500});
	EXPECT_EQ(app.game.state, Game::READY);
	app.run(1 / 60.0);
	EXPECT_EQ(button->position().y, 0) << "there was nothing to stop";
	app.await_row();
	while (std::abs(app.game.x) > 0.4) app.run(1 / 60.0);
	app.tap_at({540, 1500});
	EXPECT_EQ(app.game.height, 1);
	app.run(1 / 60.0);
	EXPECT_LT(button->position().y, 0);
	EXPECT_TRUE(app.reads("ROW 1 / 20"));
	app.run(0.1);
	EXPECT_FALSE(app.reads("TAP ANYWHERE TO STACK"));
}

TEST_F(TallOrderTest, EveryLandingIsHeard) {
	Tower app;
	std::vector<std::string> heard;
	dynamic_cast<TallOrderSfx&>(*app.scene.find("Sfx")).played.connect([&](const std::string& clip) {
		if (clip != "slide" && clip != "thud") heard.push_back(clip);
	});
	struct Case {
		double offset;
		std::vector<std::string> heard;
	};
	// The cases land on one tower, so each depends on those before. Six perfects climb from
	// perfect1 to perfect5 and stay there; the cuts at 0.1 and 0.2 break the run, and row 9 starts
	// at perfect1 again.
	for (const Case& one : {Case{0, {"land1", "perfect1"}}, {-0.06, {"land2", "perfect2"}}, {0.06, {"land3", "perfect3"}}, {0, {"land4", "perfect4"}},
	                        {0, {"land5", "perfect5"}}, {0, {"land6", "perfect5"}}, {0.1, {"near", "land7", "cut"}}, {0.2, {"land8", "cut"}},
	                        {0, {"land9", "perfect1", "grow"}}, {3, {"miss", "best"}}}) {
		app.await_row();
		// Cleared after the row has come in, so that just the sounds of the landing are compared.
		heard.clear();
		app.land(one.offset);
		EXPECT_EQ(heard, one.heard) << one.offset;
	}
}

TEST_F(TallOrderTest, TheMinorPrizeIsOfferedOnceAndNotByAccident) {
	Tower app;
	app.climb(12);
	EXPECT_TRUE(app.reads("MINOR PRIZE"));
	// At 0.6 s the key is still deaf, and 0.2 s later the choice can be made, so a tap meant for
	// the row doesn't answer the question.
	app.run(0.6);
	EXPECT_FALSE(app.answers("CASH OUT"));
	app.run(0.2);
	app.tap("KEEP GOING");
	EXPECT_FALSE(app.reads("MINOR PRIZE"));
	EXPECT_TRUE(app.game.minor_at_risk());
	app.land(3);
	app.run(2);
	EXPECT_TRUE(app.reads("ORDER CANCELLED"));
	EXPECT_TRUE(app.reads("12 ROWS"));
	app.tap("AGAIN");
	app.climb(12);
	app.run(0.8);
	app.tap("CASH OUT");
	app.run(2);
	EXPECT_TRUE(app.reads("CASHED OUT"));
	EXPECT_TRUE(app.reads("NEW BEST"));
	EXPECT_EQ(app.scene.save.games, 2);
	app.tap("EndHome");
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
}

TEST_F(TallOrderTest, HelpIsSeenOverTheCardOfAnEnd) {
	Tower app;
	app.land(3);
	app.run(2);
	ASSERT_TRUE(app.reads("SHORT ORDER"));
	app.tap("?");
	// Help must be the last child of Display, or the card could cover it.
	EXPECT_EQ(app.scene.find("Display")->children().back()->name(), "FirstVisit");
}

TEST_F(TallOrderTest, TheChoiceLeavesTheTowerInView) {
	Tower app;
	app.climb(12);
	app.run(1);
	const auto* card = dynamic_cast<Control*>(app.scene.find("Choice"));
	ASSERT_TRUE(card && card->visible_in_tree());
	const Rect seen = card->page_rect();
	// Screen y grows downwards: the card's lower edge has to stay above the point twelve rows up,
	// and its upper edge below the HUD.
	EXPECT_LT(seen.position.y + seen.size.y, app.scene.stage->on_screen({0, 12 * Game::ROW_H, 0}).y);
	EXPECT_GT(seen.position.y, TallOrderHud::bottom());
}

TEST_F(TallOrderTest, TheTopWinsThePlushOfTheDay) {
	const std::string file = Games::find("pusher")->save;
	const Id plush = TallOrderStage::default_prize();
	for (int won : {1, 2, 3}) {
		// Each round opens a new screen on the same album file, so the count goes 1, 2, 3.
		Tower app;
		app.climb(20);
		SaveData album(file);
		album.load_file();
		EXPECT_EQ(album.prize_count(plush), won) << "at once, whatever becomes of the show";
		// Counted from the landing, the plush has dropped by 1.7 s, the card still waits at 3.5 s
		// and is up at 4 s.
		app.run(1.7);
		EXPECT_TRUE(app.scene.stage->prize_dropped());
		EXPECT_FALSE(app.reads("ORDER UP!"));
		app.run(1.8);
		EXPECT_FALSE(app.reads("ORDER UP!")) << "while the plush lies there to be seen";
		app.run(0.5);
		EXPECT_TRUE(app.reads("ORDER UP!"));
		EXPECT_TRUE(app.answers("AGAIN"));
		app.run(1);
		EXPECT_FALSE(app.scene.stage->prize_dropped());
	}
}

// Killed before the album has it, or before the tower is forgotten.
TEST_F(TallOrderTest, ATowerWinsItsPlushOnceWheneverItIsKilled) {
	const std::string file = Games::find("pusher")->save;
	std::string before;
	{
		Tower app;
		app.climb(19);
		app.await_row();
		// Writes the tower at 19 rows to SPOT. The text is put back later, as if the process had
		// died before the finished tower was forgotten.
		app.scene.visit->keep_now();
		before = *Files::read(Game::SPOT);
		app.climb(20);
	}
	for (const bool album_written : {false, true}) {
		// In the first round the album is gone, so opening the screen must add the plush. In the
		// second the album already has it, and the count must stay at 1.
		if (!album_written) Files::remove(file);
		Files::write_whole(Game::SPOT, before);
		Tower app;
		// The spot says 19 rows, but the win is already booked in the save, so the tower isn't
		// taken up again or counted twice.
		EXPECT_EQ(app.game.height, 0);
		SaveData album(file);
		album.load_file();
		EXPECT_EQ(album.prize_count(TallOrderStage::default_prize()), 1);
		EXPECT_EQ(app.scene.save.games, 1);
		EXPECT_EQ(app.scene.save.tops, 1);
	}
}

// However much there is to tell.
TEST_F(TallOrderTest, TheWinningTowerStandsAboveItsCardOnAnyPage) {
	const Vec2 page = Page::size();
	for (const auto& [height, store] : {std::pair(1800.0, false), {1800, true}, {1920, false}, {1920, true}, {2400, true}}) {  // a store's has one key more
		// Without the old save each round sets new bests again, which gives the card its record
		// lines.
		Files::remove(TallOrderSave::PATH);
		Page::set_height(height);
		World::set_page(Page::size());
		Store::set_for_test(store);
		Tower app;
		// Where the lower edge of the prize door is on the page. It is worked out anew at each
		// call, because the view moves while the card is up.
		const auto door = [&] { return app.scene.stage->on_screen({CabinetPlan::CHUTE_X, CabinetPlan::DOOR_LOW, CabinetPlan::FRONT}).y; };
		const double before = door();
		app.climb(20, 0);
		app.run(7);
		EXPECT_TRUE(app.reads("New best score") && app.reads("New best streak: 20 perfects"));
		const auto* card = dynamic_cast<Control*>(app.scene.find("EndCard"));
		ASSERT_TRUE(card && card->visible_in_tree());
		EXPECT_LT(door(), card->page_rect().position.y) << height;
		if (store && app.reads("NO THANKS")) {  // to the public boards
			app.tap("NO THANKS");
			app.run(0.5);
		}
		app.tap("AGAIN");
		app.run(2);
		EXPECT_NEAR(door(), before, 0.5) << height;
	}
	// These settings belong to the whole process; left changed, they would shift the layout in
	// later tests.
	Store::reset();
	Page::set_height(page.y);
	World::set_page(page);
}

TEST_F(TallOrderTest, AnEndCardsEdgesCutNoPrint) {
	const Vec2 page = Page::size();
	for (const auto& [height, store] : {std::pair(1920.0, false), {1920, true}, {2160, false}, {2400, false}, {2400, true}}) {
		Page::set_height(height);
		World::set_page(Page::size());
		Store::set_for_test(store);
		Tower app;
		app.climb(12);
		app.game.cash_out();
		app.run(3);
		const Rect card = dynamic_cast<Control&>(*app.scene.find("EndCard")).page_rect();
		EXPECT_NEAR(card.position.y + card.size.y / 2, height / 2, 72) << height;
		// Each entry of print() is a span down the page, x its upper and y its lower end. A card's
		// edge may touch a span but not run through it.
		for (const Vec2& line : app.scene.stage->print())
			for (double edge : {card.position.y, card.position.y + card.size.y}) EXPECT_FALSE(edge > line.x && edge < line.y) << height << store;
	}
	Store::reset();
	Page::set_height(page.y);
	World::set_page(page);
}

TEST_F(TallOrderTest, AStoresBoardKeyStandsAmongTheOthers) {
	Store::set_for_test(true);
	Tower app;
	// The store is switched off as soon as the screen is built, and BOARD is still expected, so
	// that choice has to be made by then.
	Store::reset();
	app.climb(12);
	app.game.cash_out();
	app.run(3);
	Node& card = *app.scene.find("EndCard");
	std::vector<std::string> keys;
	double below = 0;
	card.each_in_branch([&](Node& node) {
		const auto* key = dynamic_cast<Button*>(&node);
		if (!key) return;
		// Keys are met in tree order. Each must start at or below the lower edge of the one
		// before, which rules out overlaps and keys side by side.
		const Rect seen = key->page_rect();
		EXPECT_GE(seen.position.y, below) << "one under the other";
		below = seen.position.y + seen.size.y;
		keys.push_back(key->shown_text());
	});
	EXPECT_THAT(keys, testing::ElementsAre("AGAIN", "BOARD", "HOME"));
	EXPECT_EQ(dynamic_cast<Control&>(card).size().x, Page::WIDTH - 2 * EndCard::SIDE);
}

TEST_F(TallOrderTest, AnAlbumThatCannotBeReadIsNotWrittenOver) {
	const std::string file = Games::find("pusher")->save;
	// The first text is valid JSON but a list, so parsing alone doesn't tell that it is no album.
	for (const char* album : {"[\"no progress file\"]", ""}) {
		Files::write_whole(file, album);
		Tower app;
		app.climb(20);
		app.run(5);
		EXPECT_TRUE(app.reads("ORDER UP!"));
		EXPECT_EQ(Files::read(file + ".broken").value_or(""), album);
		// Removed so that the next round can't find the copy of this one.
		Files::remove(file + ".broken");
	}
}

TEST_F(TallOrderTest, ATowerLeftOpenComesBackUnderTheQuestion) {
	{
		Tower app;
		app.climb(12);
		app.run(1);
		app.tree.notify(Notice::PAUSED);
	}
	Tower app;
	EXPECT_EQ(app.game.height, 12);
	EXPECT_TRUE(app.reads("WALK AWAY?"));
	EXPECT_TRUE(app.reads("MINOR PRIZE"));
	EXPECT_FALSE(app.reads("TAP ANYWHERE TO STACK"));
	app.run(2);
	// Two questions are open: the one about leaving has to be answered before the minor prize can
	// be.
	app.tap("KEEP STACKING");
	app.run(1);
	app.tap("KEEP GOING");
	app.climb(14);
	app.back();
	const double x = app.game.x;
	app.run(1);
	EXPECT_EQ(app.game.x, x);
	app.tap("LEAVE");
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
	EXPECT_FALSE(Files::exists(Game::SPOT));
	const Value save = SafeJson::read(TallOrderSave::PATH);
	// Leaving gives up the tower and doesn't count as a game, but the height it reached is kept.
	EXPECT_EQ(save["height"].whole(), 14);
	EXPECT_EQ(save["games"].whole(), 0);
}

TEST_F(TallOrderTest, TheFirstPictureShowsTheRowThatSlid) {
	{
		Tower app;
		app.climb(3);
		app.await_row();
		app.tree.notify(Notice::PAUSED);
	}
	Tower app;
	const auto blocks = [&] {
		return std::ranges::count_if(app.scene.stage->find("Tower")->children(), [](const auto& row) { return dynamic_cast<Spatial&>(*row).visible(); });
	};
	// One frame and no more: the saved row must be in the first picture, not come in later.
	app.run(1 / 60.0);
	EXPECT_EQ(blocks(), 5) << "the plinth, three rows and one that slides";
}

TEST_F(TallOrderTest, TheLightsCallForAPlayerOnlyWhereNobodyPlays) {
	const auto calling = [](Tower& app) { return std::get<double>(*app.scene.stage->child_of_kind<TallOrderCabinet>()->lamps.back()->get("attract")); };
	{
		Tower app;
		app.run(0.6);
		EXPECT_EQ(calling(app), 1);
		app.climb(3);
		app.run(0.6);
		EXPECT_EQ(calling(app), 0);
		app.tree.notify(Notice::PAUSED);
	}
	Tower app;
	app.tap("KEEP STACKING");
	// Checked frame by frame, because a short flash of the calling lights after reopening would be
	// missed by one look at the end.
	for (int frames = 0; frames < 60; ++frames) {
		app.run(1 / 60.0);
		ASSERT_EQ(calling(app), 0) << frames;
	}
}

TEST_F(TallOrderTest, ALandingStandsWheneverItIsKilled) {
	// At 0.0 no time passes between the landing and the kill, so the landing itself has to be
	// enough to save the tower.
	for (const double later : {0.0, 0.5, 1.5, 2.9}) {
		Files::remove(Game::SPOT);
		std::optional<Tower> app(std::in_place);
		const auto kill = [&] {
			const auto state = [&] { return std::tuple(app->game.height, app->game.score, app->game.past_minor, app->game.below().x, app->game.below().w); };
			const auto before = state();
			app->run(later);
			// emplace() destroys the old Tower before it builds the new one, so the two don't
			// overlap. The lambdas go through app each time, since references into the old one
			// would dangle.
			app.emplace();
			EXPECT_EQ(state(), before) << later;
			app->tap("KEEP STACKING");
		};
		while (app->game.height < 14) {
			app->land(app->game.height % 2 ? 0.08 : -0.08);
			kill();
			// keep_going() is true when the minor prize was waiting, so the tower is killed once
			// with the question open and once more after the answer.
			if (app->game.keep_going()) kill();
		}
		// Row n pays 10 * n: 10 + 20 + ... + 140 = 1050, plus the bonus once, however often the
		// tower was reopened.
		EXPECT_EQ(app->game.score, 10 * 14 * 15 / 2 + Game::MINOR_BONUS);
	}
}

// Whoever had time to look would stop it exactly over the tower.
TEST_F(TallOrderTest, AfterAPauseTheRowStartsAgainAtTheWall) {
	const std::pair<const char*, std::function<void(Tower&)>> PAUSES[] = {
		{"a question", [](Tower& app) { app.back(), app.run(1), app.tap("KEEP STACKING"); }},
		{"put away", [](Tower& app) { app.tree.notify(Notice::PAUSED), app.run(1), app.tree.notify(Notice::RESUMED), app.tap("KEEP STACKING"); }},
		{"an invite", [](Tower& app) { app.tree.set_paused(true), app.run(1), app.tree.set_paused(false); }},
	};
	for (const auto& [name, pause] : PAUSES) {
		Files::remove(Game::SPOT);
		Tower app;
		app.climb(3);
		// The row is then let in to within 0.05 of the middle, where a pause would help the player
		// most.
		app.await_row();
		while (std::abs(app.game.x) > 0.05) app.run(1 / 60.0);
		pause(app);
		// After the pause the row stands exactly at its furthest point, and the frames that follow
		// bring it inwards.
		EXPECT_EQ(std::abs(app.game.x), app.game.reach()) << name;
		const double before = std::abs(app.game.x);
		app.run(0.1);
		EXPECT_LT(std::abs(app.game.x), before) << name;
	}
}

// Midnight finds the page open or put away, a tower begun, or its card up.
TEST_F(TallOrderTest, ATowerIsOfTheDayOnWhichItBegan) {
	const auto plush = [](const char* day) { return TallOrderDaily::plush_for(day); };
	for (bool away : {false, true}) {
		Tower app;
		// Each call moves the clock on by one day, so a round runs from March 12 to March 16. The
		// 0.8 s give the screen time to notice.
		const auto pass_midnight = [&] {
			if (away) app.tree.notify(Notice::PAUSED);
			Clock::advance(86400);
			if (away) app.tree.notify(Notice::RESUMED);
			app.run(0.8);
		};
		EXPECT_TRUE(app.reads("TODAY'S ORDER: REACH ROW 11"));
		// A row slides but none has landed, so the tower hasn't begun and takes the order and
		// plush of the new day.
		app.await_row();
		pass_midnight();
		EXPECT_TRUE(app.reads("TODAY'S ORDER: TOP OUT"));
		EXPECT_EQ(app.scene.stage->prize(), plush("2026-03-13"));

		// Five rows stand when the 14th comes, so plush and order stay those of the 13th.
		app.climb(5);
		pass_midnight();
		EXPECT_EQ(app.scene.stage->prize(), plush("2026-03-13"));
		if (away) app.tap("KEEP STACKING");
		app.land(3);
		app.run(2);
		EXPECT_TRUE(app.reads("Order of Fri Mar 13: top out"));

		// The card is up when the 15th comes, and the tower begun after it belongs to that day.
		pass_midnight();
		app.tap("AGAIN");
		app.climb(6, 0);
		EXPECT_EQ(app.scene.stage->prize(), plush("2026-03-15"));
		app.land(3);
		app.run(2);
		EXPECT_TRUE(app.reads("Today's order: done"));  // six perfects
		pass_midnight();
		EXPECT_TRUE(app.reads("Order of Sun Mar 15: done"));
		// The second round needs the same first day and no order already done.
		Files::remove(TallOrderSave::PATH);
		Clock::take("2026-03-12");
	}
}

TEST_F(TallOrderTest, ATowerLeftOpenStaysOfItsDayInANewProcess) {
	{
		Tower app;
		// Row 11 meets the order of March 12. The next process opens on the 13th but must credit
		// the day the tower began.
		app.climb(11);
		app.tree.notify(Notice::PAUSED);
	}
	Clock::advance(86400);
	Tower app;
	EXPECT_EQ(app.scene.stage->prize(), TallOrderDaily::plush_for("2026-03-12"));
	app.tap("KEEP STACKING");
	app.land(3);
	EXPECT_EQ(app.scene.save.order_day, "2026-03-12");
	app.run(2);
	EXPECT_TRUE(app.reads("Order of Thu Mar 12: done"));
}

TEST_F(TallOrderTest, ALinkedPhoneTellsTheHouse) {
	Tower app;
	ArcadeClient& client = *app.scene.visit->client();
	const auto end_at = [&](int height) {
		app.climb(height);
		app.land(3);
		app.run(2);
	};
	end_at(1);
	EXPECT_TRUE(client.queue.empty()) << "not linked";
	client.token = "key";
	app.tap("AGAIN");
	end_at(2);
	// An assert, because the next lines index into the queue.
	ASSERT_EQ(client.queue.size(), 1u);
	EXPECT_EQ(client.queue[0]["machine"].text(), "tall_order");
	// Row 1 pays 10 and row 2 pays 20.
	EXPECT_EQ(client.queue[0]["coins_won"].whole(), 30);
	EXPECT_TRUE(app.reads("Score saved. It goes on the house board when there is signal."));
}

TEST_F(TallOrderTest, PlaysByItselfAndKeepsNothing) {
	Flags::set(IdleSleep::AUTOPLAY);
	Tower app;
	app.run(300);
	// Games are counted in memory while save, spot and album stay off the disk.
	EXPECT_GT(app.scene.save.games, 4);
	EXPECT_FALSE(app.at_home());
	for (const char* file : {TallOrderSave::PATH, Game::SPOT, Games::find("pusher")->save.c_str()}) EXPECT_FALSE(Files::exists(file)) << file;
	Flags::remove(IdleSleep::AUTOPLAY);
}

TEST_F(TallOrderTest, TheHomeScreenTellsOfTheOrder) {
	struct Case {
		const char* save;
		const char* line;
	};
	// The day is 2026-03-12: a streak last fed the day before leaves today's order open, a streak
	// of 1 reads just as done, and one of 5 tells its days.
	for (const Case& one : {Case{"{}", "TODAY'S ORDER: REACH ROW 11"}, {R"({"order_day":"2026-03-11","day_streak":5})", "TODAY'S ORDER: REACH ROW 11"},
	                        {R"({"order_day":"2026-03-12","day_streak":1})", "TODAY'S ORDER: DONE"},
	                        {R"({"order_day":"2026-03-12","day_streak":5})", "ORDER DONE, 5 DAYS RUNNING"}}) {
		SafeJson::write(TallOrderSave::PATH, *Json::parse(one.save));
		EXPECT_EQ(tall_order_on_the_floor().line(nullptr), one.line);
	}
}
