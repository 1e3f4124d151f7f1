#include "src/jar/screen/jar.h"

#include "engine/base/files.h"
#include "engine/base/switches.h"
#include "engine/tree/redraw.h"
#include "engine/ui/page.h"
#include "src/common/idle_sleep.h"
#include "src/common/safe_json.h"
#include "src/jar/rules/jar_bot.h"
#include "src/jar/screen/on_the_floor.h"
#include "tests/support/game_app.h"

namespace {

constexpr double LEFT = (1080 - JarStage::WIDTH) / 2 + JarGlass::WALL;  // of the jar's inside, on the page

class JarScreenTest : public GameTest {
protected:
	struct Opened : GameApp {
		Opened() : GameApp([] { return std::make_unique<Jar>(); }) { run(FirstVisit::UNREAD + 0.1); }  // nobody aims before he has read
	};
	static void drop(GameApp& app, double x) {
		app.touch(Touch::PRESS, {LEFT + x, 2200});
		app.run(0.1);
		app.touch(Touch::LIFT, {LEFT + x, 2200});
		app.run(0.7);
	}
	static JarTable& table(GameApp& app) { return *app.scene<Jar>().table; }
	// One of each of the big ones is too much.
	static void fill_up(GameApp& app) {
		drop(app, 400);
		for (int tier = 10; tier >= 4; --tier) table(app).place(tier, {tier % 2 ? 640 : 300, 1500 - 350 * (10 - tier)});
		for (int i = 0; i < 600 && !table(app).over; ++i) app.run(1 / 60.0);
		ASSERT_TRUE(table(app).over);
		ASSERT_FALSE(table(app).is_finished());
	}
};

}  // namespace

TEST(JarOnTheFloor, TellsOfTodaysJar) {
	UserFolder folder;
	struct Row {
		Map save;
		const char *day, *line;
	};
	for (const Row& row : {Row{{}, "2026-01-01", "NOT PLAYED"},
	                       {{{"daily_day", "2025-12-31"}, {"daily_plays", 2}, {"daily_best", 900}}, "2026-01-01", "NOT PLAYED"},
	                       {{{"daily_day", "2026-01-01"}, {"daily_plays", 2}, {"daily_best", 1900}}, "2026-01-01", "1,900"},
	                       {{{"daily_day", "2026-01-01"}, {"daily_plays", 2}, {"daily_best", 1900}}, "2025-12-30", "1,900"}}) {  // after a journey
		Clock::take(row.day);
		SafeJson::write(JarSave::PATH, row.save);
		EXPECT_EQ(jar_on_the_floor().line(nullptr), "TODAY'S JAR: " + std::string(row.line));
	}
	Clock::release();
}

TEST_F(JarScreenTest, ABeastFallsWhereTheFingerWasBeforeItRolledAway) {
	Opened app;
	double fell = -1;
	table(app).dropped.connect(app.scene<Jar>(), [&](int, double x) { fell = x; });
	app.touch(Touch::PRESS, {LEFT + 300, 1200});
	app.run(0.2);
	app.touch(Touch::MOVE, {LEFT + 340, 1200});
	app.run(1 / 60.0);
	app.touch(Touch::LIFT, {LEFT + 340, 1200});
	EXPECT_NEAR(fell, 300, 1);
	app.run(0.6);
	app.touch(Touch::PRESS, {LEFT + 500, 1200});
	app.touch(Touch::LIFT, {LEFT + 500, 1200});
	EXPECT_NEAR(fell, 500, 1) << "a quick tap drops where it touched";
}

TEST_F(JarScreenTest, BackClosesTheHelpThatWasAskedFor) {
	Opened app;
	app.tap("?");
	app.run(0.3);
	app.back();
	EXPECT_FALSE(app.scene<Jar>().visit->asking());
	app.run(0.1);
	EXPECT_FALSE(app.at_home());
	EXPECT_FALSE(app.scene<Jar>().find("FirstVisit"));
	app.back();
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
}

TEST_F(JarScreenTest, NobodyStacksBeastsInAColumn) {
	for (const std::vector<double>& places : {std::vector<double>{460}, {320, 620}, {200, 460, 720}}) {
		Opened app;
		for (size_t i = 0; i < 12; ++i) drop(app, places[i % places.size()]);
		app.run(2);
		for (const auto& token : table(app).tokens()) EXPECT_GT(token->top(), 1200) << places.size() << " places in turn";
		app.scene<Jar>().visit->forget();
	}
}

TEST_F(JarScreenTest, ALaterFingerTakesOver) {
	Opened app;
	app.touch(Touch::PRESS, {LEFT + 300, 1200}, 0);
	app.touch(Touch::PRESS, {LEFT + 600, 1200}, 1);
	app.touch(Touch::LIFT, {LEFT + 300, 1200}, 0);
	EXPECT_EQ(table(app).drops, 0);
	app.touch(Touch::LIFT, {LEFT + 600, 1200}, 1);
	EXPECT_EQ(table(app).drops, 1);
}

TEST_F(JarScreenTest, WhoeverLeavesKeepsTheBestButNoGame) {
	Opened app;
	drop(app, 300);
	table(app).score = 777;
	app.back();
	EXPECT_TRUE(app.reads("TIP THE JAR OUT?"));
	EXPECT_FALSE(table(app).running());
	drop(app, 300);
	EXPECT_EQ(table(app).drops, 1);
	app.back();
	EXPECT_TRUE(table(app).running());
	app.back();
	app.tap("LEAVE");
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
	const OnTheFloor floor = jar_on_the_floor();
	EXPECT_EQ(floor.best(), 777);
	EXPECT_EQ(floor.line(nullptr), "TODAY'S JAR: NOT PLAYED") << "only a jar that ended counts as played";
	JarSave save;
	save.load_file();
	EXPECT_EQ(save.games, 0);
}

TEST_F(JarScreenTest, AJarThatWasLeftOpenComesBackToTheLastBeast) {
	Map left;
	{
		Opened app;
		for (double x : {100, 400, 700, 100}) drop(app, x);
		app.tree.notify(Notice::PAUSED);
		left = table(app).snapshot();
	}
	Opened app;
	EXPECT_EQ(Value(table(app).snapshot()), Value(left));
	app.run(1);
	EXPECT_EQ(Value(table(app).snapshot()), Value(left)) << "it waits for the player";
	app.tap("KEEP STACKING");
	app.run(1);
	EXPECT_GT(table(app).ticks, left["ticks"].whole());
}

TEST_F(JarScreenTest, TheFirstPictureIsTheOneThatWasLeft) {
	struct Seen {
		double aim;
		bool hangs, score;
	};
	const auto look = [](GameApp& app) {
		const auto* hand = dynamic_cast<JarHand*>(app.scene<Jar>().find("Hand"));
		return Seen{hand->aim(), hand->showing(), app.reads(std::to_string(table(app).score))};
	};
	for (const bool falls : {false, true}) {
		{
			Opened app;
			for (double x : {300, 300, 700, 120}) drop(app, x);
			table(app).score = 250;
			if (falls) app.tap_at({LEFT + 640, 1200});
			app.run(1 / 60.0);
			EXPECT_NE(look(app).hangs, falls);
			app.tree.notify(Notice::PAUSED);
		}
		GameApp app([] { return std::make_unique<Jar>(); });
		EXPECT_NEAR(look(app).aim, falls ? 640 : 120, 1);
		EXPECT_NE(look(app).hangs, falls);
		EXPECT_TRUE(look(app).score);
		app.scene<Jar>().visit->forget();
	}
}

TEST_F(JarScreenTest, AProcessThatEndsWithoutAWordLosesAFewDropsAtMost) {
	{
		Opened app;
		for (int i = 0; i < 14; ++i) drop(app, 100 + 200 * (i % 4));
	}
	int64_t drops = 0;
	{
		Opened app;
		EXPECT_TRUE(app.reads("TIP THE JAR OUT?"));
		drops = table(app).drops;
		EXPECT_GE(drops, 10);
		app.tap("KEEP STACKING");
		app.run(0.1);
	}
	Opened app;
	EXPECT_EQ(table(app).drops, drops) << "also right after it was taken up again";
	app.tap("LEAVE");
	app.run(0.1);
	EXPECT_FALSE(Files::exists(JarSpot::PATH));
}

TEST_F(JarScreenTest, TheJarStandsBehindTheLadderOnEveryPage) {
	for (double height : {1798, 1920, 2400, 2600}) {
		Page::set_height(height);
		Opened app;
		const auto* stage = dynamic_cast<Control*>(app.scene<Jar>().find("Stage"));
		const auto* ladder = dynamic_cast<Control*>(app.scene<Jar>().find("Ladder"));
		ASSERT_TRUE(stage && ladder);
		EXPECT_LT(stage->to_page(stage->size()).y, ladder->to_page({0, 0}).y + 45) << height;
		double fell = -1;
		table(app).dropped.connect(app.scene<Jar>(), [&](int, double x) { fell = x; });
		app.tap_at(stage->to_page({JarGlass::WALL + 200, 900}));
		EXPECT_NEAR(fell, 200, 1) << height;
		app.scene<Jar>().visit->forget();
	}
	Page::set_height(2400);
}

// A phone that was folded, an app that got half of the screen: back and forth, the heap stays below the line.
TEST_F(JarScreenTest, ANewPageShapeEndsNoGameThatWasLeftOpen) {
	Page::set_height(2400);
	{
		Opened app;
		JarBot careless(JarBot::CARELESS);
		for (; table(app).danger < 0.3; app.run(1 / 60.0)) careless.step(table(app), 1 / 60.0);
		app.run(3);
		ASSERT_FALSE(table(app).over);
		app.tree.notify(Notice::PAUSED);
	}
	double depth = 0;
	for (double height : {1800, 2400, 1800, 2600, 1920}) {
		Page::set_height(height);
		Opened app;
		EXPECT_GE(table(app).height, depth) << height;
		depth = table(app).height;
		app.tap("KEEP STACKING");
		app.run(4);
		EXPECT_FALSE(table(app).over) << height;
		const Rect jar = dynamic_cast<Control&>(*app.scene<Jar>().find("Stage")).page_rect();
		const Rect ladder = dynamic_cast<Control&>(*app.scene<Jar>().find("Ladder")).page_rect();
		EXPECT_LT(jar.end().y, ladder.position.y + 45) << height;
		EXPECT_LT(ladder.end().y, height);
		app.tree.notify(Notice::PAUSED);
	}
	Opened app;
	app.tap("KEEP STACKING");
	const int64_t drops = table(app).drops;
	app.tap_at({80, 1200});
	EXPECT_EQ(table(app).drops, drops + 1) << "thumbs aim where they always did";
	table(app).over = true;
	table(app).finish();
	app.run(1);
	app.tap("AGAIN");
	EXPECT_LT(table(app).height, depth) << "the next jar is this page's own";
	Page::set_height(2400);
}

TEST_F(JarScreenTest, AThumbOnTheJarsFootAimsThroughTheLadder) {
	Opened app;
	const auto* stage = dynamic_cast<Control*>(app.scene<Jar>().find("Stage"));
	const auto* ladder = dynamic_cast<Control*>(app.scene<Jar>().find("Ladder"));
	const Vec2 foot = stage->to_page({JarStage::WIDTH / 2, stage->size().y - 4});
	ASSERT_TRUE(ladder->page_rect().holds(foot));
	app.tap_at(foot);
	EXPECT_EQ(table(app).drops, 1);
}

TEST_F(JarScreenTest, ADoubleTapOnAKeyDropsNoBeast) {
	const auto tap_twice = [](GameApp& app, const char* key) {
		app.tap_twice(app.place_of(key));
		app.run(0.5);
	};
	Opened app;
	drop(app, 300);
	app.back();
	app.run(0.5);
	tap_twice(app, "KEEP STACKING");
	EXPECT_TRUE(table(app).running());
	EXPECT_EQ(table(app).drops, 1);
	tap_twice(app, "BOOK");
	EXPECT_FALSE(table(app).running()) << "the book stays open";
	app.back();
	app.run(0.5);

	fill_up(app);
	app.back();
	app.run(1);
	tap_twice(app, "AGAIN");
	EXPECT_TRUE(table(app).running());
	EXPECT_EQ(table(app).drops, 0);
}

TEST_F(JarScreenTest, TheSlumpCanBeCutShort) {
	for (bool leaves_app : {false, true}) {
		Opened app;
		fill_up(app);
		table(app).score = 1234;
		if (leaves_app) {
			app.tap("BOOK");
			app.tree.notify(Notice::PAUSED);
		} else {
			app.back();
		}
		EXPECT_TRUE(table(app).is_finished());
		EXPECT_FALSE(Files::exists(JarSpot::PATH));
		app.run(1.5);
		EXPECT_TRUE(app.reads("THE LID WILL NOT CLOSE"));
		EXPECT_TRUE(std::ranges::count(Inspect::texts(*app.scene<Jar>().find("EndCard")), "1,234")) << "it has been counted up";
		app.tap("AGAIN");
		app.run(0.5);
		EXPECT_EQ(table(app).drops, 0);
		drop(app, 400);
		EXPECT_EQ(table(app).drops, 1);
		app.scene<Jar>().visit->forget();
	}
}

TEST_F(JarScreenTest, TheEndCardStandsBelowTheBestScore) {
	for (double height : {1728, 2400}) {
		Page::set_height(height);
		Opened app;
		fill_up(app);
		app.back();
		app.run(1.5);
		const auto* card = dynamic_cast<Control*>(app.scene<Jar>().find("EndCard"));
		const auto* status = dynamic_cast<Control*>(app.scene<Jar>().find("Status"));
		EXPECT_GT(card->to_page({0, 0}).y, status->to_page(status->size()).y) << height;
		EXPECT_LT(card->to_page(card->size()).y, height) << height;
	}
	Page::set_height(2400);
}

TEST_F(JarScreenTest, ADuelInTheSlumpCostsNoBest) {
	Opened app;
	fill_up(app);
	table(app).score = 1234;
	Leavable::here(app.tree)->walk_out();
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
	EXPECT_EQ(jar_on_the_floor().best(), 1234);
}

TEST_F(JarScreenTest, RattlesAreSpentByTheKeyAndNeverUnderAQuestion) {
	Opened app;
	app.tap("RATTLE 3");
	app.run(1.2);
	EXPECT_TRUE(app.reads("RATTLE 2"));
	drop(app, 300);
	app.back();
	app.touch(Touch::PRESS, {700, 90});
	app.run(1.2);
	EXPECT_EQ(table(app).rattles, 2);
}

TEST_F(JarScreenTest, NewcomersAreToldOfTheRattleWhenThePileNearsTheLine) {
	for (int games : {0, 5}) {
		JarSave save;
		save.games = games;
		save.save_file();
		Opened app;
		EXPECT_FALSE(app.reads("RATTLE SHAKES THE PILE"));
		table(app).set_ticks(false);  // the danger stays as it is set
		table(app).danger = 0.3;
		app.run(0.5);
		EXPECT_EQ(app.reads("RATTLE SHAKES THE PILE"), games == 0);
		app.run(6);
		EXPECT_FALSE(app.reads("RATTLE SHAKES THE PILE"));
	}
}

TEST_F(JarScreenTest, TheJarWaitsWhileOneReadsTheBeastBook) {
	Opened app;
	drop(app, 300);
	app.tap("BOOK");
	EXPECT_FALSE(table(app).running());
	app.back();
	EXPECT_TRUE(table(app).running());
	app.run(0.1);
	app.tap("BOOK");
	EXPECT_FALSE(table(app).running());
	app.run(0.5);
	for (Touch::Phase phase : {Touch::PRESS, Touch::LIFT})
		for (int finger : {0, 1}) app.touch(phase, {500, 1000}, finger);
	EXPECT_TRUE(table(app).running());
	EXPECT_EQ(table(app).drops, 1);
}

// Midnight finds the page open, put away, with a finger on it, or with a beast in the jar.
TEST_F(JarScreenTest, AJarIsTodaysUntilSomebodyPlaysIt) {
	constexpr const char* TODAYS = "BEST  0  \u00b7  TODAY'S JAR";
	const auto seed = [](const char* day) { return JarKeep::daily_seed(day); };
	for (bool away : {false, true}) {
		Opened app;
		EXPECT_EQ(table(app).rng.seed(), seed("2026-03-12"));
		app.touch(Touch::PRESS, {LEFT + 300, 1200});
		if (away) app.tree.notify(Notice::PAUSED);
		Clock::advance(86400);
		if (away) app.tree.notify(Notice::RESUMED);
		app.run(0.1);
		EXPECT_EQ(table(app).rng.seed(), seed(away ? "2026-03-13" : "2026-03-12")) << "not out of his hand";
		app.touch(Touch::CANCEL, {LEFT + 300, 1200});
		app.run(0.1);
		EXPECT_EQ(table(app).rng.seed(), seed("2026-03-13"));
		EXPECT_TRUE(app.reads(TODAYS));

		drop(app, 300);
		if (away) app.tree.notify(Notice::PAUSED);
		Clock::advance(86400);
		if (away) app.tree.notify(Notice::RESUMED);
		app.run(0.1);
		EXPECT_EQ(table(app).drops, 1);
		EXPECT_EQ(table(app).rng.seed(), seed("2026-03-13"));
		EXPECT_FALSE(app.reads(TODAYS));
		if (away) app.tap("KEEP STACKING");
		fill_up(app);
		app.back();
		app.run(1);
		Clock::advance(86400);
		app.tap("AGAIN");
		app.run(0.1);
		EXPECT_EQ(table(app).rng.seed(), seed("2026-03-15"));

		const auto card_says = [&](std::string_view words) {
			const std::vector<std::string> texts = Inspect::texts(*app.scene<Jar>().find("EndCard"));
			return std::ranges::any_of(texts, [&](const std::string& text) { return text.find(words) != text.npos; });
		};
		fill_up(app);
		app.back();
		app.run(1);
		EXPECT_TRUE(card_says("oday's jar"));
		Clock::advance(86400);
		app.run(0.1);
		EXPECT_FALSE(card_says("oday's jar"));
		Files::remove(JarSave::PATH);
		Clock::take("2026-03-12");
	}
}

TEST_F(JarScreenTest, AJarLeftAloneDrawsNothing) {
	Opened app;
	drop(app, 300);
	app.run(15);
	const uint64_t asked = Redraw::asked();
	app.run(3);
	EXPECT_EQ(Redraw::asked(), asked);
}

// Unlike other games it has no bot of its own, so a bench measures it as it opens.
TEST_F(JarScreenTest, NobodyPlaysUnderABench) {
	Flags::set(IdleSleep::AUTOPLAY);
	{
		Opened app;
		app.run(60);
		EXPECT_EQ(table(app).drops, 0);
	}
	EXPECT_FALSE(Files::exists(JarSave::PATH));
	Flags::remove(IdleSleep::AUTOPLAY);
}
