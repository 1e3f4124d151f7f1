#include "src/pusher/scene/pusher_loader.h"

#include "src/pusher/rules/run.h"
#include "src/pusher/scene/loading_screen.h"
#include "src/pusher/scene/opening.h"
#include "src/ui/home_button.h"
#include "tests/support/pusher_app.h"

#include <gmock/gmock.h>

namespace {

using PusherLoaderTest = PusherTest;

}  // namespace

TEST_F(PusherLoaderTest, TheBarNeverGoesBackAndWhatWasWarmedStaysSo) {
	PusherLoader::warmed.clear();
	const std::vector<std::string> FIRST = {"parts", "paint", "room", "cabinet", "coins", "marquee"};
	const std::vector<std::string> AGAIN = {"parts", "paint", "coins", "marquee"};
	for (const auto& expected : {FIRST, AGAIN}) {
		PusherApp app("tower");
		std::vector<std::string> steps;
		double shown = 0, at_marquee = 0;
		int loaded = 0;
		app.scene().loaded.connect([&] { ++loaded; });
		while (!app.scene().handed_over()) {
			const double progress = app.scene().child_of_kind<LoadingScreen>()->progress();
			EXPECT_GE(progress, shown);
			shown = progress;
			if (steps.empty() || steps.back() != app.scene().step()) steps.push_back(app.scene().step());
			if (steps.back() == "marquee") at_marquee = progress;
			app.run(1 / 60.0);
		}
		EXPECT_EQ(steps, expected);
		EXPECT_NEAR(at_marquee, 0.9, 1e-9);
		EXPECT_EQ(loaded, 1);
		app.run(1);
		EXPECT_FALSE(app.scene().child_of_kind<LoadingScreen>());
	}
}

// Neither HOME nor the back gesture ends a run that lies there, whatever was to be opened.
TEST_F(PusherLoaderTest, WhoTurnsBackOnTheWayFindsTheLeftRunAgain) {
	{
		PusherApp app("pusher");
		app.play();
		app.touch(Touch::PRESS);
		app.run(1);
		app.tree.notify(Notice::PAUSED);
	}
	for (bool by_key : {true, false}) {
		PusherApp app("tower");
		Arcade::pending_daily = {{"date", "2026-03-12"}, {"seed", 1}};
		if (by_key) EXPECT_EQ(Touches::tap(app.tree, "HOME"), "");
		else app.back();
		app.run(0.5);
		EXPECT_TRUE(app.at_home());
		EXPECT_TRUE(Arcade::pending_daily.empty() && Machines::pending.empty());
	}
	PusherApp app;
	while (!app.scene().handed_over()) app.run(1 / 60.0);
	app.run(0.25);
	const Vec2 home = HomeButton::bottom_left() + HomeButton::SIZE / 2.0f;
	app.touch(Touch::PRESS, home);  // a moment too late for the loading card
	app.touch(Touch::LIFT, home);
	app.run(0.5);
	ASSERT_FALSE(app.at_home());
	EXPECT_GT(app.scene().run->dropped, 0);
	SaveData save(Opening::SAVE_PATH);
	save.load_file();
	EXPECT_EQ(save.lifetime("runs"), 0);
}

// While it opens, the resume keeper already knows which machine to come back to; a day is never come back to.
TEST_F(PusherLoaderTest, TheMachineIsKnownBeforeItStands) {
	EXPECT_EQ(PusherApp("pegs").scene().machine_to_keep(), Id("pegs"));
	Arcade::pending_daily = {{"date", "2026-03-12"}, {"seed", 1}};
	EXPECT_TRUE(PusherApp().scene().machine_to_keep().empty());
}

TEST_F(PusherLoaderTest, ABenchPlaysAtOnce) {
	Tree tree;
	PusherLoader& scene = tree.root().make<PusherLoader>();
	EXPECT_TRUE(scene.handed_over());
	EXPECT_TRUE(scene.run && scene.table && scene.stage);
	EXPECT_FALSE(scene.child_of_kind<LoadingScreen>());
}
