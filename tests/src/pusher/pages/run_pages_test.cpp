#include "src/pusher/pages/run_pages.h"

#include "engine/base/clock.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/geometry/screen.h"
#include "engine/phone/scripted_phone.h"
#include "engine/tree/tree.h"
#include "engine/ui/inspect.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/prizes/prizes.h"
#include "src/pusher/rules/upgrades.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

class RunPagesTest : public testing::Test {
protected:
	Tree tree;
	SaveData save;
	std::vector<Id> won;
	RunPages& pages = tree.root().make<RunPages>();

	RunPagesTest() {
		Clock::take();
		pages.home = [] {};
	}
	~RunPagesTest() override {
		Clock::release();
		Page::set_height(2400);
	}
	void wait(double seconds) {
		Clock::advance(seconds);
		for (; seconds > 1e-6; seconds -= 1 / 60.0) tree.step(1 / 60.0);
	}
	// The album's first sets, complete, and nothing else.
	void win_sets(size_t count) {
		save = SaveData();
		won.clear();
		for (size_t i = 0; i < count; ++i)
			for (Id prize : AlbumSets::families()[i]->members) {
				save.record_prize(prize);
				won.push_back(prize);
			}
	}
	bool tap(const std::string& what) { return Touches::tap(tree, what).empty(); }
	bool says(const std::string& text) {
		return std::ranges::any_of(Inspect::texts(pages), [&](const std::string& shown) { return shown.find(text) != text.npos; });
	}
};

std::vector<std::string> texts(const std::vector<RunPages::News>& news) {
	std::vector<std::string> all;
	for (const auto& [headline, line] : news) all.push_back(headline + " | " + line);
	return all;
}

}  // namespace

// ---- Between rounds

TEST_F(RunPagesTest, AnUpgradeIsChosenThenConfirmedAndNeverByAccident) {
	std::vector<std::string> taken;
	pages.upgrade_chosen.connect([&](Id card) {
		EXPECT_FALSE(pages.is_open());
		taken.push_back(card.text());
	});
	pages.show_upgrades(1, {"jolt", "rain", "loan"}, {{"rain", 2}}, 63, 90);
	wait(0.6);
	const Control& jolt = *dynamic_cast<Control*>(pages.find("jolt"));
	for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) Touches::deliver(tree, {phase, 0, jolt.page_rect().center()});
	EXPECT_FALSE(says("TAKE")) << "the finger was still dropping coins";
	wait(0.05);
	EXPECT_NE(jolt.angle(), 0) << "it shakes its head";
	wait(0.4);
	tap("jolt");
	EXPECT_TRUE(says("TAKE EMERGENCY NUDGE"));
	tap("rain");
	wait(0.2);
	EXPECT_TRUE(tap("TAKE CLOUD SEEDING PROGRAM"));
	tap("jolt");
	wait(0.25);
	EXPECT_THAT(taken, ElementsAre());
	wait(0.1);
	EXPECT_THAT(taken, ElementsAre("rain"));
}

TEST_F(RunPagesTest, WhoComesBackToTheQuestionLeavesNothingWithTheFirstTap) {
	int left = 0, stayed = 0;
	pages.show_walk_away([&] { ++stayed; }, [&] { ++left; });
	wait(0.5);
	tree.notify(Notice::FOCUS_OUT);
	tree.notify(Notice::FOCUS_IN);
	EXPECT_FALSE(tap("LEAVE"));
	EXPECT_TRUE(tap("KEEP PLAYING"));
	wait(0.8);
	EXPECT_TRUE(tap("LEAVE"));
	EXPECT_EQ(left + stayed, 2);
}

// ---- The end of a run

TEST_F(RunPagesTest, HowTheCoinsRanOutIsToldByHowCloseItWas) {
	struct Row {
		RunPages::Cause cause;
		const char* line;
	};
	for (const Row& row : {Row{{3, 2, 40}, "Out of coins in round 3, 2 short of 40. A coin or three. Somewhere a pusher is laughing."},
	                       {{4, 6, 40}, "Out of coins in round 4, 6 short of 40. So near. So broke."},
	                       {{2, 15, 40}, "Out of coins in round 2, 15 short of 40. A decent effort. The obituary will be kind."},
	                       {{1, 30, 40}, "Out of coins in round 1, 30 short of 40. The machine ate you alive and did not tip."},
	                       {{5, 0, 40}, "Out of coins in round 5 with the quota met. A technicality killed you."}})
		EXPECT_EQ(RunPages::cause_line(row.cause), row.line);
}

TEST_F(RunPagesTest, TheAlbumsGainsAreTold) {
	const AlbumSets::Set& set = AlbumSets::FAMILIES[0];
	auto with = [&](int64_t count) {
		AlbumSets::Counts counts;
		for (Id prize : set.members) counts[prize] = count;
		return counts;
	};
	const std::string name = Text::upper(set.name);
	EXPECT_THAT(texts(RunPages::finish_lines(with(1), with(2))), ElementsAre());
	EXPECT_THAT(texts(RunPages::finish_lines({}, with(1))),
	            ElementsAre("SET COMPLETE: " + name + " | " + set.perk_name + " is on from the next run. See the album."));
	const std::vector<std::string> risen = texts(RunPages::finish_lines(with(2), with(3)));
	ASSERT_EQ(risen.size(), 2u);
	EXPECT_THAT(risen[0], testing::MatchesRegex(name + " WENT SILVER \\| " + set.perk_name + " grows from the next run: [^.]+\\."));
	EXPECT_THAT(risen[1], testing::EndsWith(" SILVER +" + std::to_string(set.members.size() - 3) + " | "));
}

// Amounts like "0.5" hold a full stop too.
TEST_F(RunPagesTest, APerkIsToldInAWholeSentence) {
	for (const AlbumSets::Set* set : AlbumSets::families()) {
		AlbumSets::Counts before, after;
		for (Id prize : set->members) before[prize] = 2, after[prize] = 3;
		const std::string line = RunPages::finish_lines(before, after)[0].line;
		EXPECT_FALSE(std::isdigit(line[line.size() - 2])) << line;
	}
}

TEST_F(RunPagesTest, NewPrizesComeBeforeRepeatsAndTheAlbumLeadsBack) {
	const std::vector<Id> all = Prizes::collection();
	pages.set_save(&save, won);
	save.record_prize(all[0]);
	for (int i : {3, 0, 1, 2, 5, 4, 7, 3, 6}) {
		save.record_prize(all[i]);
		won.push_back(all[i]);
	}
	save.record_prize(all[9]);  // in another game, while the run was left
	EXPECT_THAT(pages.prizes_this_run(), ElementsAre(all[1], all[2], all[3], all[4], all[5], all[6], all[7], all[0]));

	pages.show_over({.rounds_cleared = 4, .won = 300, .best = 9, .found = 1});
	wait(1);
	EXPECT_TRUE(says("Best run so far: 9. Still on the plaque."));
	pages.show_over({.rounds_cleared = 9, .won = 300, .best = 9, .found = 1});
	wait(1);
	EXPECT_TRUE(says("Best run so far: 9."));
	EXPECT_FALSE(says("Best run so far: 9. "));
	EXPECT_TRUE(says("+2"));
	EXPECT_TRUE(tap("PRIZE ALBUM   1 / " + std::to_string(all.size())));
	wait(1);
	EXPECT_TRUE(tap("BACK"));
	EXPECT_TRUE(says("PRIZE ALBUM   9 / "));
	int runs = 0;
	pages.new_run.connect([&] { ++runs; });
	wait(0.5);
	tap("NEW RUN");  // still meant for the game
	EXPECT_EQ(runs, 0);
	wait(1);
	tap("NEW RUN");
	tap("NEW RUN");
	EXPECT_EQ(runs, 1);
}

TEST_F(RunPagesTest, NewsOfTheAlbumWithoutRoomIsCounted) {
	pages.set_save(&save, won);
	for (auto [sets, all_told] : {std::pair(5, true), {19, false}}) {
		win_sets(sets);
		pages.show_over({});
		EXPECT_TRUE(says("SET COMPLETE: THE NIGHT SHIFT"));
		EXPECT_EQ(says("SET COMPLETE: " + Text::upper(AlbumSets::families()[sets - 1]->name)), all_told);
		EXPECT_EQ(says("MORE IN THE ALBUM"), !all_told);
	}
}

TEST_F(RunPagesTest, TheBackGestureKeepsPlaying) {
	std::string did;
	pages.show_walk_away([&] { did = "kept"; }, [&] { did = "left"; });
	EXPECT_TRUE(pages.asking_leave());
	EXPECT_TRUE(pages.go_back());
	EXPECT_EQ(did, "kept");
	wait(1);
	tap("Leave");
	EXPECT_EQ(did, "left");
}

// ---- On every phone

TEST_F(RunPagesTest, TheLongestTextsFitOnEveryPhone) {
	RunPages::Levels levels;
	for (Id card : Upgrades::ids()) levels[card] = 12;
	ArcadeClient client;  // its MENU stands last, right above HOME
	pages.set_net(&client);
	pages.set_save(&save, won);
	auto phone = std::make_shared<ScriptedPhone>();
	Phone::set(phone);
	BuildFeatures::set("mobile", true);
	for (int height : {1728, 1800, 1920, 2160, 2400, 2640}) {
		Screen::pixels = {1080, height};
		phone->safe = {0, 300, 1080, height - 600.0};  // more than is ever kept free
		Page::set_height(height);
		auto check = [&](const char* page) {
			wait(1.5);
			EXPECT_THAT(Inspect::problems(tree), ElementsAre()) << page << " on " << height;
		};
		for (size_t i = 0; i < Upgrades::ids().size(); i += 3) {
			pages.show_upgrades(1, {Upgrades::ids().begin() + i, Upgrades::ids().begin() + i + 3}, levels, 1000, 1000);
			check("upgrades");
		}
		const RunPages::Cause cause{24, 2, 1040};
		for (size_t sets : {0, 1, 3, 5, 19}) {
			win_sets(sets);
			pages.show_over({.rounds_cleared = 24, .won = 12345, .best = 24, .record = true, .found = 158, .cause = cause, .levels = levels});
			check("over");
		}
		pages.show_walk_away({}, {});
		check("walk away");
	}
	BuildFeatures::set("mobile", false);
	Screen::pixels = {0, 0};
	Phone::set(nullptr);
}
