#include "src/pusher/scene/opening.h"

#include "engine/base/files.h"
#include "src/online/arcade_client.h"
#include "src/prizes/save_data.h"
#include "src/pusher/rules/run.h"
#include "tests/support/pusher_app.h"

namespace {

// A run that was left: on which machine, of which day, and how far.
struct Left {
	std::string machine;
	std::string day;
	int64_t dropped = 9;
	bool ended = false;
};

using OpeningTest = PusherTest;

// What a scene of that machine keeps when the app is left.
void leave(const Left& left) {
	PusherApp app(left.machine);
	app.play();
	app.tree.notify(Notice::PAUSED);
	Map record = PusherSpot::read();
	Map& run = *record.at("run").as<Map>();
	run.set("dropped", left.dropped);
	run.set("rounds_cleared", 4);
	run.set("_ended", left.ended);
	if (!left.day.empty()) record.at("main").as<Map>()->set("daily", Map{{"date", left.day}, {"seed", 5}});
	PusherSpot::write(record);
}

}  // namespace

TEST_F(OpeningTest, WhatWasAskedForComesBeforeWhatWasLeft) {
	const Map day{{"date", "2026-03-12"}, {"seed", 77}}, bench{{"date", "bench"}, {"seed", 1}};
	const struct {
		const char* rule;
		std::optional<Left> left;
		std::string machine;  // asked for
		Map daily;
		std::string duel;
		std::string plays, day;
		bool goes_on = false;
		int64_t booked = 0;  // runs of the machine that was left
	} rows[] = {
		{"nothing at all: the last machine", {}, "", {}, "", "pegs", ""},
		{"a machine", {}, "tower", {}, "", "tower", ""},
		{"the same machine goes on", Left{"tower"}, "tower", {}, "", "tower", "", true},
		{"nothing asked for goes on", Left{"tower"}, "", {}, "", "tower", "", true},
		{"another machine: the run counts as finished", Left{"tower"}, "pegs", {}, "", "pegs", "", false, 1},
		{"nothing to count", Left{"tower", "", 0}, "pegs", {}, "", "pegs", ""},
		{"counted already", Left{"tower", "", 9, true}, "pegs", {}, "", "pegs", ""},
		{"a daily is on the first machine", Left{"tower"}, "", day, "", "pusher", "2026-03-12", false, 1},
		{"a left daily goes on when nothing is asked for", Left{"pusher", "2026-03-11"}, "", {}, "", "pusher", "2026-03-11", true},
		{"but not for who asks for a machine", Left{"pusher", "2026-03-11"}, "pusher", {}, "", "pusher", "", false, 1},
		{"a bench is on any machine", {}, "tower", bench, "", "tower", "bench"},
		{"a duel comes before a daily", {}, "", day, "31", "pusher", ""},
		{"one that isn't ready is passed over", {}, "", day, "32", "pusher", "2026-03-12"},
	};
	ArcadeClient client;
	client.duel = {{"id", 31}, {"seed", "abc"}};
	for (const auto& row : rows) {
		PusherSpot::clear();
		Files::remove(Opening::SAVE_PATH);
		if (row.left) leave(*row.left);
		SaveData(Opening::SAVE_PATH, "pegs").set_last_machine("pegs");
		Machines::pending = row.machine;
		Arcade::pending_daily = row.daily;
		Arcade::pending_duel_id = row.duel;

		const Opening next = Opening::next(&client), taken = Opening::take(&client);
		EXPECT_EQ(next.machine, taken.machine) << row.rule;
		EXPECT_EQ(taken.machine, Id(row.plays)) << row.rule;
		EXPECT_EQ(taken.daily["date"].text(), row.day) << row.rule;
		EXPECT_EQ(!taken.spot.empty(), row.goes_on) << row.rule;
		EXPECT_EQ(!taken.duel.empty(), row.duel == "31") << row.rule;
		EXPECT_TRUE(Machines::pending.empty() && Arcade::pending_daily.empty() && Arcade::pending_duel_id.empty()) << row.rule;
		if (!row.left) continue;
		SaveData save(Opening::SAVE_PATH, row.left->machine);
		save.load_file();
		EXPECT_EQ(save.lifetime("runs"), row.booked) << row.rule;
		EXPECT_EQ(save.best_rounds(), 4 * row.booked) << row.rule;
	}
}

// Coming back failed each time, so the run isn't tried again, but it was played.
TEST_F(OpeningTest, ARunWhoseLoadingWasCutShortTooOftenIsBooked) {
	leave({"tower"});
	for (int start = 0; start <= PusherSpot::TRIES; ++start) {
		SaveData save(Opening::SAVE_PATH, "tower");
		save.load_file();
		EXPECT_EQ(save.lifetime("runs"), 0) << start;
		EXPECT_EQ(Opening::take(nullptr).spot.empty(), start == PusherSpot::TRIES) << start;
	}
	SaveData save(Opening::SAVE_PATH, "tower");
	save.load_file();
	EXPECT_EQ(save.lifetime("runs"), 1);
	EXPECT_EQ(save.best_rounds(), 4);
}

// Everybody who plays the day has the same table and the same run.
TEST_F(OpeningTest, ADayIsTheSameForEverybody) {
	std::vector<Map> days;
	for (uint64_t phone : {1, 2}) {
		Seeds::fix(phone);
		Arcade::pending_daily = {{"date", "2026-03-12"}, {"seed", "soup"}};
		PusherApp app;
		PusherScene& scene = app.play();
		EXPECT_FALSE(scene.table->surprises->enabled);
		days.push_back({{"table", scene.table->spot_state(scene.table->spot_index())}, {"house", scene.run->spot_state()["round_dice"]}});
	}
	EXPECT_TRUE(days[0] == days[1]);
}
