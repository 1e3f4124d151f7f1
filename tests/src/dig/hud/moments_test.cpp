#include "engine/tree/tree.h"
#include "engine/ui/inspect.h"
#include "engine/ui/page.h"
#include "src/dig/hud/flying.h"
#include "src/dig/hud/moments.h"

#include <gmock/gmock.h>

using namespace DigWidgets;

struct MomentsTest : testing::Test {
	Tree tree;
	Moments& moments = tree.root().make<Moments>(400);

	// What can be read, in the order in which it is drawn.
	std::string reads(const char* part) {
		const std::vector<std::string> texts = Inspect::texts(*moments.find(part));
		return texts.empty() ? "" : texts.front();
	}
	// Seconds until something else stands there.
	double lasts(const char* part) {
		const std::string now = reads(part);
		double seconds = 0;
		while (reads(part) == now && seconds < 10) {
			moments.advance(0.01);
			seconds += 0.01;
		}
		return seconds;
	}
};

TEST_F(MomentsTest, ACardLeavesTheGroundBelowTheRigOpen) {
	moments.card({.title = "A find"});
	EXPECT_LT(moments.card_panel().rect().end().y, 0.36 * Page::size().y) << "where the rig is as it drills down";
}

// As it drills down, the rig is drawn higher.
TEST_F(MomentsTest, ACardNeverCrossesTheRig) {
	const double page = Page::size().y;
	moments.card({.title = "A find"});
	Control& card = moments.card_panel();
	std::set<int> seen;
	for (int frame = 0; frame < 120; ++frame) {
		moments.rig_at((frame < 60 ? 0.44 : 0.25) * page);
		moments.advance(1 / 60.0);
		if (card.alpha() > 0) seen.insert(int(card.position().y));
	}
	EXPECT_EQ(seen.size(), 2u) << "it was seen on its way";
}

// The job line has the place between two toasts otherwise, for a moment.
TEST_F(MomentsTest, ToastsGoOnUntilTheLastIsRead) {
	for (const char* text : {"1", "2"}) moments.say({text});
	lasts("Toast");
	EXPECT_FALSE(moments.toast_up());
	EXPECT_TRUE(moments.toasts_go_on());
	lasts("Toast");
	lasts("Toast");
	EXPECT_FALSE(moments.toasts_go_on());
}

TEST_F(MomentsTest, WhatIsNoLongerSoGoesOrNeverComes) {
	std::set<std::string> so = {"Low", "Deep"};
	for (const char* text : {"Low", "Level", "Deep"}) moments.say({.text = text, .so = [&, text] { return so.contains(text); }});
	EXPECT_EQ(reads("Toast"), "Low");
	so.erase("Low");
	moments.advance(0.01);
	EXPECT_EQ(reads("Toast"), "");
	moments.advance(0.12);
	EXPECT_EQ(reads("Toast"), "Deep");
}

// A page may come in any frame, and often enough in the very one in which something is told.
TEST_F(MomentsTest, ItsTimeRunsOnlyWhileItCanBeRead) {
	for (int frames = 0; frames < 150; frames += 10) {
		int read = 0, seen = 0;
		moments.say({.text = "Job done", .read = [&] { ++read; }});
		for (int frame = 0; frame < 600; ++frame) {
			moments.set_held(frame >= frames && frame < frames + 300);
			tree.step(1 / 60.0);
			seen += !moments.held() && moments.toast_up();
		}
		EXPECT_EQ(read, 1) << frames;
		EXPECT_NEAR(seen / 60.0, Moments::TOAST, 0.04) << frames;
	}
}

TEST_F(MomentsTest, BannersAndCardsWaitForTheMiddleOfThePage) {
	moments.card({.title = "A find"});
	moments.banner({1});
	moments.say({"A toast"});
	moments.advance(1);
	moments.cover_middle(true);
	moments.advance(1);
	EXPECT_EQ(reads("Card") + reads("Banner") + reads("Toast"), "A toast");
	moments.cover_middle(false);
	moments.advance(0);
	EXPECT_NEAR(lasts("Card"), Moments::CARD, 0.02);
	EXPECT_FALSE(moments.card_panel().visible());
}

TEST_F(MomentsTest, ToastsHurryWhileOthersWaitAndTheOldestOfTooManyIsDropped) {
	for (const char* text : {"1", "2", "3", "4", "5", "6", "7"}) moments.say({text});
	const double GAP = 0.12, SHORT = 0.65 * Moments::TOAST;
	EXPECT_EQ(reads("Toast"), "1");
	EXPECT_NEAR(lasts("Toast"), Moments::TOAST, 0.02) << "it was alone when it came";
	for (const char* text : {"3", "4", "5", "6"}) {
		EXPECT_NEAR(lasts("Toast"), GAP, 0.02);
		EXPECT_EQ(reads("Toast"), text);
		EXPECT_NEAR(lasts("Toast"), SHORT, 0.02) << text;
	}
	lasts("Toast");
	EXPECT_EQ(reads("Toast"), "7");
	EXPECT_NEAR(lasts("Toast"), Moments::TOAST, 0.02);
	EXPECT_FALSE(moments.toast_up());
}

TEST_F(MomentsTest, AnAlarmComesAtOnceAndDropsNothingThatWasNotRead) {
	for (const double age : {0.3, 2.0}) {
		for (const char* text : {"Tired", "Job done", "Quake"}) moments.say({text});
		moments.advance(age);
		moments.alarm({"Quake"});
		EXPECT_EQ(reads("Toast"), "Quake");
		EXPECT_NEAR(lasts("Toast"), Moments::TOAST, 0.02);
		if (age < 1) {
			lasts("Toast");
			EXPECT_EQ(reads("Toast"), "Tired");
			lasts("Toast");
		}
		lasts("Toast");
		EXPECT_EQ(reads("Toast"), "Job done");
		lasts("Toast");
		EXPECT_FALSE(moments.toast_up());
	}
}

TEST_F(MomentsTest, WhatPassesMakesRoomForNews) {
	moments.say({"Now"});
	moments.say({"Job done"});
	for (const char* text : {"1", "2", "3", "4", "5", "6"}) moments.say({.text = text, .so = [] { return true; }});
	EXPECT_TRUE(moments.tells("Job done"));
	EXPECT_FALSE(moments.tells("1") || moments.tells("2"));
}

TEST_F(MomentsTest, SayingItAgainKeepsItUpAndQueuesNothing) {
	moments.say({"Full"});
	moments.advance(2);
	moments.say({"Full", 0, 1});
	moments.say({"Dry"});
	moments.say({"Dry", 3, 9});
	EXPECT_NEAR(lasts("Toast"), 1, 0.02);
	lasts("Toast");
	EXPECT_EQ(reads("Toast"), "Dry");
	EXPECT_NEAR(lasts("Toast"), Moments::TOAST, 0.02);
	EXPECT_FALSE(moments.toast_up());
}

TEST_F(MomentsTest, BannersInARowAreShortButTheFirstAndTheLast) {
	for (int stratum : {1, 2, 3}) moments.banner({stratum});
	EXPECT_EQ(reads("Banner"), "RED CLAY");
	EXPECT_NEAR(lasts("Banner"), 3, 0.02);
	auto& banner = dynamic_cast<Control&>(*moments.find("Banner"));
	EXPECT_EQ(banner.alpha(), 1) << "others wait: it is there at once";
	EXPECT_NEAR(lasts("Banner"), 1.8, 0.02);
	EXPECT_EQ(banner.alpha(), 0);
	EXPECT_NEAR(lasts("Banner"), 3, 0.02);
	EXPECT_FALSE(banner.visible());
}

TEST_F(MomentsTest, ACardLeavesSoonerForTheNext) {
	for (auto [age, left] : {std::pair(1.2, 2.4), {2.2, 2.0}}) {
		moments.card({.title = "First"});
		moments.say({"A toast"});
		moments.advance(age);
		moments.card({.title = "Second"});
		moments.clear_queue();
		EXPECT_NEAR(lasts("Card"), left, 0.02) << age;
		EXPECT_NEAR(lasts("Card"), Moments::CARD, 0.02);
	}
}

// ---- Figures

TEST(DigPops, StandClearOfEachOtherAndOnTheScreen) {
	Tree tree;
	Pops& pops = tree.root().make<Pops>();
	pops.add({10, 900}, "+$100", 48, WHITE);
	const Pops::Figure& first = pops.figures()[0];
	EXPECT_FLOAT_EQ(first.at.x, first.width / 2 + 24);
	for (int i = 0; i < 2; ++i) {
		pops.add({600, 900}, "+$100", 48, WHITE);
		tree.step(0.2);
	}
	EXPECT_FLOAT_EQ(pops.figures()[1].at.y, 900);
	EXPECT_FLOAT_EQ(pops.figures()[2].at.y, 900 - 2 * 48) << "the first has risen into the place above";
	for (int i = 0; i < 9; ++i) pops.add({600, 100}, "x", 10, WHITE);
	pops.add({600, 2000}, "13", 48, WHITE);
	EXPECT_EQ(first.text, "13") << "the oldest makes room";
	tree.step(1);
	EXPECT_FALSE(pops.has_frames());
}

TEST(DigPops, HideBehindTheirCover) {
	Tree tree;
	Control& card = tree.root().make<Control>();
	card.place({0, 500, 1080, 300});
	Pops& pops = tree.root().make<Pops>();
	pops.cover = card;
	pops.add({540, 700}, "+1", 48, WHITE);
	EXPECT_TRUE(pops.drawing().empty());
	card.set_visible(false);
	pops.redraw();
	EXPECT_FALSE(pops.drawing().empty());
}
