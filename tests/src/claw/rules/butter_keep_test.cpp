#include "src/claw/rules/butter_keep.h"

#include "engine/base/clock.h"
#include "engine/base/json.h"
#include "engine/tree/tree.h"
#include "src/claw/rules/butter_chase.h"
#include "src/claw/rules/butter_record.h"
#include "src/claw/rules/butter_words.h"
#include "src/common/safe_json.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

class ButterKeepTest : public testing::Test {
protected:
	UserFolder folder;
	Tree tree;
	ButterMachine& machine = tree.root().make<ButterMachine>();
	RunId run{"vuzaredadarod", "one"};
	ButterKeep keep{machine, run};
};

// ---- The save

TEST_F(ButterKeepTest, ASaveIsReadWhateverBefellIt) {
	struct Row {
		const char *file, *read;
	};
	for (const Row& row : {Row{R"({"best":7,"top":[5,3]})", "[7,5,3]"}, {R"({"best":2,"top":[4,0,-2,4.9,"x",9]})", "[9,4,4]"}, {R"({"top":7,"best":"x"})", "[]"}}) {
		SafeJson::write(ButterSave::PATH, *Json::parse(row.file));
		ButterSave save;
		save.load_file();
		EXPECT_EQ(Json::print(List(save.top.begin(), save.top.end())), row.read);
	}
	SafeJson::write(ButterSave::PATH, Map{{"hat", "red"}, {"streak", 4}, {"best_streak", 2}, {"chase_day", "soon"}, {"swapped", 1}});
	ButterSave save;
	save.load_file();
	EXPECT_TRUE(save.best_streak == 4 && save.chase_day.empty() && !save.swapped);
	EXPECT_EQ(save.streak_on("soon"), 0);
	save.save_file();
	EXPECT_EQ(SafeJson::read(ButterSave::PATH)["hat"], Value("red"));
}

TEST_F(ButterKeepTest, RunsTakeTheirPlaceAmongTheBest) {
	struct Row {
		int prizes, rank;
		std::vector<int64_t> top;
	};
	for (const Row& row : {Row{3, 2, {5, 3, 3}}, {1, 0, {5, 3, 2}}, {6, 1, {6, 5, 3}}, {0, 0, {5, 3, 2}}}) {
		ButterSave save("");
		save.top = {5, 3, 2};
		save.best = 5;
		const ButterSave::Facts facts = save.record_run(row.prizes, true, false, "2026-03-01");
		EXPECT_EQ(facts.rank, row.rank);
		EXPECT_EQ(facts.new_best, row.prizes == 6);
		EXPECT_EQ(facts.first_try, row.prizes > 0);
		EXPECT_EQ(save.top, row.top);
	}
}

TEST_F(ButterKeepTest, AStreakLivesFromDayToDay) {
	ButterSave save("");
	const auto said = [&](const char* day) { return ButterWords::ledger(save.record_run(0, false, true, day), "Fox"); };
	EXPECT_THAT(said("2026-03-01"), ElementsAre("Chase plush caught: Fox", "Streak started: come back tomorrow"));
	EXPECT_THAT(said("2026-03-02"), ElementsAre("Chase plush caught: Fox", "2 days running"));
	EXPECT_THAT(said("2026-03-02"), ElementsAre("Chase plush caught: Fox", "2 days running"));
	EXPECT_THAT(said("2026-02-11"), ElementsAre("Chase plush caught: Fox")) << "the clock was set back";
	EXPECT_EQ(save.streak_on("2026-03-03"), 2);
	EXPECT_EQ(save.streak_on("2026-03-04"), 0);
	EXPECT_THAT(said("2026-03-04"), ElementsAre("Chase plush caught: Fox", "Streak started: come back tomorrow"));
	EXPECT_TRUE(save.chase_wins == 3 && save.best_streak == 2);
}

TEST(ButterChase, StepsThroughAllKinds) {
	for (auto [day, id] : {std::pair("1970-01-01", "cardinal"), {"2026-12-25", "cardinal"}, {"2026-12-26", "tabby"}, {"2027-01-01", "capybara"}})
		EXPECT_EQ(ButterChase::id_for(day), Id(id)) << day;
}

TEST(ButterRecord, TwoPhonesLoseNothing) {
	const GameRecord record = butter_record();
	const Map mine = {{"best", 3}, {"top", List{3, 1}}, {"chase_day", "2026-03-01"}, {"streak", 5}}, theirs = {{"best", 4}, {"top", List{4, 1}}, {"chase_day", "2026-03-02"}, {"streak", 1}, {"hat", 1}};
	const Map both = record.merge(mine, theirs, "2026-03-02");
	EXPECT_EQ(both["best"].whole(), 4);
	EXPECT_EQ(Json::print(both["top"]), "[4,3,1]");
	EXPECT_TRUE(both["streak"].whole() == 6 && both.has("hat"));
}

// ---- A run

TEST_F(ButterKeepTest, WhatIsWonGoesIntoTheAlbumAtOnce) {
	std::vector<ButterKeep::Win> wins;
	keep.won.connect([&](const ButterKeep::Win& win) { wins.push_back(win); });
	keep.start_run();
	const Id chase = machine.chase, other = chase == Id("fox") ? "owl" : "fox";
	int piece = 0;
	for (Id id : {other, other, other, chase}) machine.won(id, ++piece);
	machine.try_over(4);
	ASSERT_EQ(wins.size(), 4u);
	EXPECT_TRUE(wins[0].fresh && wins[2].promoted && wins[3].chase);
	EXPECT_EQ(wins[3].count, 2);
	EXPECT_THAT(std::vector({ButterWords::tag(wins[0]), ButterWords::tag(wins[1]), ButterWords::tag(wins[2])}),
	            ElementsAre("NEW IN THE ALBUM. BRONZE", "YOU HAVE 2. 1 MORE TO SILVER", "SILVER NOW. YOU HAVE 3"));
	keep.end_run();
	const ButterSave& save = keep.save;
	EXPECT_TRUE(save.best == 4 && save.first_tries == 1 && save.chase_wins == 1);
}

TEST_F(ButterKeepTest, ALeftRunComesBackOnItsDayAndCountsOnAnother) {
	keep.start_run();
	machine.won("fox", 1);
	const Value spot = *Json::parse(Json::print(keep.spot()));
	ButterMachine& same = tree.root().make<ButterMachine>();
	ButterKeep today(same, run);
	EXPECT_TRUE(today.restore(spot));
	EXPECT_THAT(today.prizes(), ElementsAre(Id("fox")));

	Map old = spot.map(), run = old["run"].map();
	run.set("day", "2026-01-05");
	old.set("run", run);
	std::vector<int64_t> kept;
	today.run_kept.connect([&](const ButterSave::Facts& facts) { kept.push_back(facts.prizes); });
	EXPECT_FALSE(today.restore(old));
	EXPECT_THAT(kept, ElementsAre(1));
	for (const char* key : {"version", "run", "machine"}) {
		Map bad = spot.map();
		bad.set(key, 7);
		EXPECT_FALSE(today.restore(bad)) << key;
	}
	EXPECT_EQ(kept.size(), 1u) << "a broken file is no finished run";
	machine.in_run = false;
	EXPECT_TRUE(keep.spot().is_nothing());
}
