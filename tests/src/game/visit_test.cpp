#include "src/game/visit.h"

#include "engine/base/files.h"
#include "engine/base/switches.h"
#include "src/common/games.h"
#include "src/common/idle_sleep.h"
#include "src/common/safe_json.h"
#include "tests/src/game/tally.h"
#include "tests/support/game_app.h"

namespace {

constexpr const char* FILE_NAME = "jar_spot.bin";

using VisitTest = GameTest;

GameApp opened() {
	return GameApp([] { return std::make_unique<Tally>("jar"); });
}

}  // namespace

TEST_F(VisitTest, BackAsksOnlyWhereSomethingWouldBeLost) {
	GameApp fresh = opened();
	fresh.back();
	fresh.run(0.1);
	EXPECT_TRUE(fresh.at_home());

	GameApp app = opened();
	Tally& game = app.scene<Tally>();
	app.tap_at({500, 1000});
	app.back();
	EXPECT_TRUE(game.held);
	EXPECT_TRUE(app.reads("STOP COUNTING?"));
	app.tap_at({500, 2200});
	EXPECT_EQ(game.count, 1) << "the question takes every touch";
	app.back();
	EXPECT_FALSE(game.held);
	app.tap("Home");
	app.tap("LEAVE");
	EXPECT_EQ(game.best, 1);
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
}

TEST_F(VisitTest, AGameLeftOpenComesBackHeldAndOnlyOnce) {
	{
		GameApp app = opened();
		for (int i = 0; i < 3; ++i) app.tap_at({500, 1000});
		app.tree.notify(Notice::PAUSED);
		EXPECT_TRUE(Files::exists(FILE_NAME));
		app.tree.notify(Notice::RESUMED);
		EXPECT_TRUE(app.scene<Tally>().held) << "whoever comes back is asked";
	}
	GameApp app = opened();
	Tally& game = app.scene<Tally>();
	EXPECT_EQ(game.count, 3);
	EXPECT_TRUE(game.held);
	EXPECT_TRUE(Files::exists(FILE_NAME)) << "a second kill loses nothing";
	app.tap("KEEP COUNTING");
	EXPECT_FALSE(game.held);
}

TEST_F(VisitTest, AGameThatStaysOpenIsLeftWithoutAQuestion) {
	const auto opened = [] { return GameApp([] { return std::make_unique<Tally>("jar", true); }); };
	{
		GameApp app = opened();
		app.tap_at({500, 1000});
		app.back();
		app.run(0.1);
		EXPECT_TRUE(app.at_home());
	}
	GameApp app = opened();
	EXPECT_EQ(app.scene<Tally>().count, 1);
	EXPECT_TRUE(app.scene<Tally>().held) << "until the game itself lets it go on";
	app.scene<Tally>().visit->pause(false);
	EXPECT_FALSE(app.scene<Tally>().held);
}

TEST_F(VisitTest, ASuddenEndCostsAFewSecondsOfPlay) {
	for (const bool asked : {false, true}) {
		{
			GameApp app = opened();
			app.scene<Tally>().visit->play_on();
			app.scene<Tally>().count = 3;
			app.run(4);
			app.tap_at({500, 1000});
			if (asked) app.back();
		}
		EXPECT_EQ(opened().scene<Tally>().count, asked ? 4 : 3) << "the question is a good moment to keep the game";
	}
}

TEST_F(VisitTest, ARunIsBookedOnceWheneverTheProcessDies) {
	const std::string save = Games::find("jar")->save;
	std::string left;
	{
		GameApp app = opened();
		app.tap_at({500, 1000});
		app.tree.notify(Notice::PAUSED);
		left = *Files::read(FILE_NAME);
		Visit& visit = *app.scene<Tally>().visit;
		const std::string run = visit.run().id;
		std::vector<bool> was_there;  // a full disk has no room until the game is gone
		visit.finish([&](const RunId& over) {
			EXPECT_EQ(over.id, run);
			was_there.push_back(Files::exists(FILE_NAME));
			return was_there.size() > 1 && SafeJson::write(save, Map{{"over", over.id}});
		});
		EXPECT_EQ(was_there, (std::vector{true, false}));
		EXPECT_NE(visit.run().id, run);
	}
	Files::write_whole(FILE_NAME, left);  // as if it had died before that
	EXPECT_EQ(opened().scene<Tally>().count, 0);
	Files::remove(save);
	Files::write_whole(FILE_NAME, left);
	EXPECT_EQ(opened().scene<Tally>().count, 1) << "what isn't booked goes on";
}

TEST_F(VisitTest, WhatTheGameRefusesIsForgotten) {
	const ResumeFile file(FILE_NAME, "TALY");
	file.write(Map{{"count", 99}});
	file.write(Map());
	EXPECT_EQ(file.read()["count"], Value(99)) << "nothing takes no game's place";
	const std::string whole = *Files::read(FILE_NAME);
	std::string damaged = whole;
	damaged.back() ^= 1;
	for (const std::string& bytes : {whole, damaged, whole.substr(0, 15), std::string()}) {
		Files::write_whole(FILE_NAME, bytes);
		GameApp app = opened();
		EXPECT_EQ(app.scene<Tally>().count, 0);
		EXPECT_FALSE(app.scene<Tally>().held);
	}
}

TEST_F(VisitTest, TheEndsKeysWaitForTheCard) {
	GameApp app = opened();
	for (int i = 0; i < 10; ++i) app.tap_at({500, 1000});
	app.run(0.5 + EndCard::FADE);
	EXPECT_TRUE(app.reads("AGAIN"));
	EXPECT_NE(Touches::tap(app.tree, "AGAIN"), "") << "whoever still hammers on the game hasn't seen it";
	app.run(EndCard::LULL + 0.1);
	app.tap("AGAIN");
	EXPECT_EQ(app.scene<Tally>().count, 0);
}

TEST_F(VisitTest, AGameThatPlaysItselfKeepsNothing) {
	Flags::set(IdleSleep::AUTOPLAY);
	GameApp app = opened();
	app.tap_at({500, 1000});
	app.tree.notify(Notice::PAUSED);
	EXPECT_FALSE(Files::exists(FILE_NAME));
	Files::write_whole(FILE_NAME, "the player's own");
	app.back();
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
	EXPECT_TRUE(Files::exists(FILE_NAME));
	Flags::remove(IdleSleep::AUTOPLAY);
}
