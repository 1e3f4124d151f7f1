#include "src/dig/screen/dig_hud.h"

#include "engine/base/text.h"
#include "engine/tree/tree.h"
#include "engine/ui/inspect.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/common/store.h"
#include "tests/src/dig/game/mine.h"

#include <gmock/gmock.h>

using Wreck = DigTrip::Wreck;
using testing::IsEmpty;
using testing::StartsWith;

TEST(WreckPanel, JudgesByWhatWasLost) {
	struct Row {
		Wreck cause;
		int64_t finds, worth;
		int pick;
		const char* begins;
	};
	for (const Row& row : {Row{Wreck::HULL, 3, 999, 0, "The hull gave up. What you dug"},
	                       {Wreck::HULL, 3, 999, 1, "The hull quit."},
	                       {Wreck::HULL, 3, 1000, 0, "The hull folded like a lawn chair."},
	                       {Wreck::HULL, 1, 0, 1, "The hull quit."},  // a geode is a load, whatever it is worth
	                       {Wreck::HULL, 0, 0, 3, "The hull gave up. On the bright side"},
	                       {Wreck::FUEL, 9, 5000, 4, "Out of fuel 84 metres down"},
	                       {Wreck::FUEL, 0, 0, 2, "Out of fuel. The tow driver"}})
		EXPECT_THAT(WreckPanel::verdict(row.cause, 84, row.finds, row.worth, row.pick), StartsWith(row.begins));
}

struct DigHudTest : testing::Test {
	Mine mine;
	Tree tree;
	DigHud& hud = tree.root().make<DigHud>(tree.root(), nullptr);

	void pass(double seconds) {
		for (; seconds > 0; seconds -= 1 / 60.0) {
			hud.follow(mine.game, 1 / 60.0);
			tree.step(1 / 60.0);
		}
	}
};

TEST_F(DigHudTest, TellsWhereTheRigIs) {
	mine.stand(10, 20);
	pass(0.1);
	EXPECT_EQ(hud.depth.text(), "40 M");
	EXPECT_EQ(hud.stratum.text(), Text::upper(DigData::STRATA[mine.game.layer_now].name));
	mine.game.claim = 2;
	mine.stand(10, -1);
	pass(0.1);
	EXPECT_EQ(hud.depth.text(), "0 M");
	EXPECT_EQ(hud.stratum.text(), "CLAIM 2\nTHE SURFACE");
	mine.game.money = 1'234'567;
	hud.refresh(mine.game);
	pass(1);
	EXPECT_EQ(hud.money.text(), "$1,234,567");
}

TEST_F(DigHudTest, NobodyIsWelcomedByTheQuestionWhetherToStartOver) {
	hud.start_over.set_visible(true);
	const std::vector<std::string> texts = Inspect::texts(hud.start_over);
	EXPECT_THAT(texts, testing::Contains("START OVER?"));
	EXPECT_THAT(texts, testing::Not(testing::Contains("WELCOME BACK")));
}

TEST_F(DigHudTest, TheWreckAnswersOnlyOnceItWasSeen) {
	mine.stand(10, 20);
	mine.game.lost_count = 1;
	mine.game.lost_value = 50;
	int tows = 0;
	hud.wreck.tow.connect([&] { ++tows; });
	hud.wreck.tell(mine.game, 0);
	EXPECT_TRUE(hud.blocked());
	EXPECT_FALSE(hud.wreck.answers());
	EXPECT_NE(Touches::tap(tree, "TOW HOME"), "");
	pass(2);
	EXPECT_EQ(Touches::tap(tree, "TOW HOME"), "");
	EXPECT_EQ(tows, 1);
	hud.wreck.close();
	EXPECT_FALSE(hud.blocked());
}

TEST(DigHud, EverythingHasRoomOnEveryScreen) {
	const auto height = Page::size().y;
	for (const int tall : {1798, 1920, 2400}) {
		Page::set_height(tall);
		Mine mine;
		mine.stand(10, 20);
		mine.game.money = 123'456'789;
		mine.game.lost_count = 19;
		mine.game.lost_value = 98'765'432;
		for (const char* panel : {"none", "Wreck", "WashedUp", "Question", "SurveyCard"}) {
			Tree tree;
			DigHud& hud = tree.root().make<DigHud>(tree.root(), nullptr);
			hud.shop.set_visible(false);
			hud.moments.card({.title = "THE GLASS EYE OF THE FOREMAN", .body = std::string(160, 'x')});
			hud.refresh(mine.game);
			hud.follow(mine.game, 0);
			hud.wreck.tell(mine.game, 0);
			hud.survey.tell({.day = "2026-01-01", .band = "SLATE INTO THE SUMP", .take = 98'765'432, .counted = true});
			const std::initializer_list<Control*> panels = {&hud.wreck, &hud.washed_up, &hud.start_over, &hud.survey};
			for (Control* one : panels) one->set_visible(one->name() == panel);
			tree.step(0.1);
			EXPECT_THAT(Inspect::problems(tree), IsEmpty()) << panel << " on " << tall;
		}
	}
	Page::set_height(height);
}

TEST_F(DigHudTest, AStoresSurveyAsksForNoLink) {
	for (const bool store : {false, true}) {
		Store::set_for_test(store);
		hud.survey.tell({.day = "2026-01-01", .take = 1880, .counted = true});
		const std::vector<std::string> texts = Inspect::texts(hud.survey);
		EXPECT_EQ(std::ranges::count(texts, "Link this phone to the house to see the other phone's take."), !store);
		EXPECT_EQ(std::ranges::count(texts, "YOU  $1,880"), 1);
	}
	Store::reset();
}

TEST(DigHud, SaysWhatLeavingCosts) {
	Mine mine;
	mine.stand(10, 100);
	mine.game.money = 5000;
	EXPECT_THAT(DigHud::leave_words(mine.game), testing::HasSubstr("The tow costs $" + Text::grouped(mine.game.tow_cost()) + "."));
	mine.game.leased = true;
	EXPECT_THAT(DigHud::leave_words(mine.game), StartsWith("The loaner goes back"));
}
