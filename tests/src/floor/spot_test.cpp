#include "src/floor/spot.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/switches.h"
#include "engine/ui/label.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/floor/home_screen.h"
#include "src/online/arcade.h"
#include "src/online/saves/game_record.h"
#include "src/pusher/rules/machines/machines.h"
#include "tests/src/floor/stand_in_game.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

namespace {

constexpr double FRAME = 1 / 60.0;

// One process of the app, from its start.
class ColdStart {
public:
	Tree tree;
	Spot& spot = tree.root().make<Spot>();

	ColdStart() {
		Machines::pending = {};
		Machines::playing = Machines::DEFAULT;
		Scenes::add(Lobby::SCENE, [] { return std::make_unique<HomeScreen>(); });
		StandInGame::all();
		Lobby::open_lobby(tree);
		frames(3);
	}
	void frames(int count) {
		for (int i = 0; i < count; ++i) tree.step(FRAME);
	}
	void open(std::string_view game) {
		Lobby::open_game(tree, game);
		frames(1);
	}
	// What waits for the player, in the words of the home screen.
	std::string told() {
		std::string said;
		tree.root().each_in_branch([&](Node& node) {
			if (auto* label = dynamic_cast<Label*>(&node); label && label->text().starts_with("Your ")) said = label->text();
		});
		return said;
	}
};

Value file() { return Json::parse(Files::read(Spot::PATH).value_or("null")).value(); }

class SpotTest : public testing::Test {
protected:
	UserFolder folder;
	SpotTest() { Clock::take("2026-03-12"); }
	~SpotTest() override { Clock::release(); }
};

}  // namespace

TEST_F(SpotTest, AGameLeftOpenComesBackForTwelveHours) {
	const int64_t now = Clock::unix_time();
	struct Row {
		Map left;
		std::string scene, told;
	};
	for (const Row& row : {
			 Row{{{"v", 1}, {"game", "jar"}, {"at", now - 43200}}, "jar", ""},
			 {{{"v", 1}, {"game", "jar"}, {"at", now - 43201}}, "lobby", "Your jar is waiting: tap its card to carry on."},
			 {{{"v", 1}, {"game", "dig"}}, "the_dig", ""},
			 {{{"v", 1}, {"game", "dig"}, {"at", now + 9999}}, "the_dig", ""},
			 {{{"v", 1}, {"game", "dig"}, {"at", -1e300}}, "lobby", "Your Dig trip is waiting: tap its card to carry on."},
			 {{{"v", 2}, {"game", "jar"}, {"at", now}}, "lobby", ""},
			 {{{"v", 1}, {"game", "chess"}, {"at", now}}, "lobby", ""},
			 {{{"v", 1}, {"game", "pusher"}, {"machine", "pegs"}, {"at", now}}, "main", ""},
			 {{{"v", 1}, {"game", "pusher"}, {"machine", "zeppelin"}, {"at", now}}, "lobby", ""},
		 }) {
		const std::string what = Json::print(row.left);
		Files::write_whole(Spot::PATH, what);
		ColdStart app;
		EXPECT_EQ(app.tree.scene_id(), Id(row.scene)) << what;
		EXPECT_EQ(Files::exists(Spot::PATH), row.scene != "lobby") << what;
		EXPECT_EQ(app.told(), row.told) << what;
	}
}

// The game may have been at fault: going back into it by itself could end the same way, time after time.
TEST_F(SpotTest, AfterASuddenEndTheHomeScreenTellsWhatWaits) {
	GameRecords::add({.id = "picnic", .save = "picnic_save.json", .resume = "picnic_spot.bin"});
	Files::write_whole("pusher_spot.bin.taken", "a run");
	struct Row {
		const char *game, *told, *claw_run;
	};
	for (const Row& row : {Row{"jar", "Your jar is waiting: tap its card to carry on.", ""},
	                       {"pusher", "Your coin pusher run is waiting: tap its card to carry on.", ""},
	                       {"picnic", "", ""},  // no wave was sent yet
	                       {"vuzaredadarod", "Your Vuzaredadarod run is waiting: tap its card to carry on.", R"({"run":{"day":"2026-03-12"}})"},
	                       {"vuzaredadarod", "", R"({"run":{"day":"2026-03-11"}})"}}) {  // it was over at midnight
		Files::write_whole("vuzaredadarod_spot.json", row.claw_run);
		ColdStart().open(row.game);
		ColdStart app;
		EXPECT_EQ(app.tree.scene_id(), "lobby");
		EXPECT_EQ(app.told(), row.told);
		EXPECT_EQ(ColdStart().told(), "") << "once";
	}
}

// What befalls a process that went back into a game decides about the next one.
TEST_F(SpotTest, AGameThatEndsBeforeItPlaysAgainIsNotGoneBackIntoOnceMore) {
	const struct {
		const char* what;
		bool held;    // behind a question or a pause card
		int frames;   // until the process ends
		bool left;    // first the player puts the phone away
		const char* next;
	} rows[] = {
		{"it breaks as it is built", false, 0, false, "lobby"},
		{"it breaks in its first moments", false, 20, false, "lobby"},
		{"it plays", false, 120, false, "jar"},
		{"it breaks as soon as it is let go on", true, 900, false, "lobby"},
		{"the player left it held", true, 60, true, "jar"},
		{"the player left while it was built", true, 0, true, "lobby"},
	};
	for (const auto& row : rows)
		for (const bool full_disk : {false, true}) {
			SCOPED_TRACE(std::string(row.what) + (full_disk ? ", on a full disk" : ""));
			Files::write_whole(Spot::PATH, R"({"game":"jar","v":1})");
			if (full_disk) SafeJson::fault_write_share = 0;
			StandInGame::held = row.held;
			{
				ColdStart app;
				EXPECT_EQ(app.tree.scene_id(), "jar");
				app.frames(row.frames);
				if (row.left) app.tree.notify(Notice::PAUSED);
			}
			{
				ColdStart app;
				EXPECT_EQ(app.tree.scene_id(), row.next);
				EXPECT_EQ(app.told(), row.next == std::string("jar") ? "" : "Your jar is waiting: tap its card to carry on.");
				app.open("jar");
				app.frames(120);
				Lobby::open_lobby(app.tree);
				app.frames(3);
			}
			SafeJson::fault_write_share = -1;
			EXPECT_EQ(ColdStart().told(), "") << "nobody is in a game any more";
			EXPECT_THAT(Files::list(""), testing::Not(testing::Contains(testing::StartsWith("spot.json"))));
		}
	StandInGame::held = false;
}

TEST_F(SpotTest, TheMachineComesBackWithTheCoinPusher) {
	{
		ColdStart app;
		Machines::pending = "tower";
		app.open("pusher");
		app.tree.notify(Notice::PAUSED);
	}
	ColdStart app;
	EXPECT_EQ(app.tree.scene_id(), "main");
	EXPECT_EQ(Machines::playing, "tower");
}

TEST_F(SpotTest, OnlyTheFirstHomeScreenOfAColdStartGoesBackIntoAGame) {
	ColdStart app;
	app.open("jar");
	app.tree.notify(Notice::FOCUS_OUT);
	ASSERT_EQ(file()["game"].text(), "jar");
	Lobby::open_lobby(app.tree);
	app.frames(3);
	EXPECT_EQ(app.tree.scene_id(), "lobby");
	EXPECT_FALSE(Files::exists(Spot::PATH)) << "nobody is in a game any more";
	Files::write_whole(Spot::PATH, R"({"game":"jar","v":1})");
	Lobby::open_lobby(app.tree);
	app.frames(3);
	EXPECT_EQ(app.tree.scene_id(), "lobby");
}

TEST_F(SpotTest, RemembersGamesButNeitherTheHomeScreenNorADuelOrDailyRun) {
	ColdStart app;
	auto left = [&] {
		app.tree.notify(Notice::CLOSE);
		return file()["game"].text("nothing");
	};
	EXPECT_EQ(left(), "nothing");
	app.open("picnic");
	EXPECT_EQ(left(), "picnic");
	EXPECT_FALSE(file().map().has("machine"));
	EXPECT_EQ(file()["at"].whole(), Clock::unix_time());
	app.open("pusher");
	EXPECT_EQ(left(), "pusher");
	Arcade::pending_duel_id = "7";
	EXPECT_EQ(left(), "nothing");
	Arcade::pending_duel_id = "";
	Arcade::pending_daily = {{"date", "2026-03-12"}};
	EXPECT_EQ(left(), "nothing");
	Arcade::pending_daily = {};
	Lobby::open_lobby(app.tree);
	EXPECT_EQ(left(), "nothing") << "on the way home";
}

TEST_F(SpotTest, ABenchNeitherComesBackNorLeavesATrace) {
	const std::string left = R"({"game":"jar","v":1})";
	Files::write_whole(Spot::PATH, left);
	StartArguments::set({"--quorvale-bench=all"});
	ColdStart app;
	EXPECT_EQ(app.tree.scene_id(), "lobby");
	app.open("city");
	app.tree.notify(Notice::PAUSED);
	EXPECT_EQ(Files::read(Spot::PATH), left);
	StartArguments::set({});
}
