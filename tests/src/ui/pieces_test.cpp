/*
 * Tests small pieces of the page one by one: the insets of a phone's screen, the home button,
 * batched circles, numbers that roll to a new value and the card for a first visit. Time is passed
 * by hand with tree.step, so a test can stop in the middle of a movement, and touches are
 * delivered straight to the tree.
 */
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/phone/scripted_phone.h"
#include "engine/tree/tree.h"
#include "engine/ui/layout.h"
#include "engine/ui/touches.h"
#include "src/ui/dots.h"
#include "src/ui/first_visit.h"
#include "src/ui/home_button.h"
#include "src/ui/rolling_number.h"
#include "src/ui/safe_area.h"
#include "src/ui/ui_kit.h"
#include "tests/support/on_a_phone.h"

#include <gmock/gmock.h>

TEST(SafeArea, KeepsClearOfNotchAndGestureStripWithinReason) {
	EXPECT_EQ(SafeArea::insets(), SafeArea::Insets()) << "off a phone";
	OnAPhone on;
	struct Row {
		Vec2i window;
		Rect safe;
		SafeArea::Insets insets;
	};
	// Insets are in units of a page 2400 high. With no safe area the bottom still gets 64. In the
	// second row the bottom is 2400 - 90 - 2200 = 110; in the third, 400 and 500 are cut to 216
	// and 144; in the last, the window is half the page's size, so 50 becomes 100.
	for (const Row& row : {Row{{1080, 2400}, {}, {0, 64}},
	                       {{1080, 2400}, {0, 90, 1080, 2200}, {90, 110}},
	                       {{1080, 2400}, {0, 400, 1080, 1500}, {216, 144}},
	                       {{540, 1200}, {0, 50, 540, 1100}, {100, 100}}}) {
		Screen::pixels = row.window;
		on.phone->safe = row.safe;
		EXPECT_EQ(SafeArea::insets(), row.insets) << row.insets.top << ", " << row.insets.bottom;
		EXPECT_EQ(SafeArea::rect(), Rect(0, row.insets.top, 1080, 2400 - row.insets.top - row.insets.bottom));
	}
}

TEST(HomeButton, StandsAtTheBottomLeftAboveTheGestureStrip) {
	OnAPhone on;
	Tree tree;
	Button& home = tree.root().add(HomeButton::create());
	Layout::settle(home);
	EXPECT_EQ(home.rect(), Rect(36, 2224, 230, 96));
	EXPECT_EQ(home.position(), HomeButton::bottom_left());
	EXPECT_EQ(HomeButton::reserve(), 192);
	EXPECT_EQ(tree.group(HomeButton::WAY_HOME).size(), 1u);
}

TEST(Dots, GetRounderWithTheirSizeAndAreOneDrawing) {
	for (auto [radius, sides] : {std::pair(0.2, 12), {5.0, 12}, {30.0, 32}, {100.0, 64}}) {
		Dots dots;
		dots.circle({50, 50}, radius, WHITE);
		// A centre and two rings of points, with three triangles to a side: 12 sides make 25
		// points and 108 indices.
		EXPECT_EQ(dots.points().size(), 1u + sides * 2) << radius;
		EXPECT_EQ(dots.indices().size(), sides * 9u) << radius;
	}
	DrawList list;
	Canvas canvas(list);
	Dots dots;
	dots.draw(canvas);
	EXPECT_TRUE(list.empty());
	for (int i = 0; i < 5; ++i) dots.circle({i * 10, 0}, 4, UiKit::GOLD);
	dots.draw(canvas);
	EXPECT_EQ(list.batches.size(), 1u);
	// Drawing empties the batch, so circles have to be added anew for the next one.
	EXPECT_TRUE(dots.points().empty());
}

TEST(RollingNumber, RollsLongerTheFurtherItGoes) {
	struct Row {
		int to;
		double seconds;
	};
	for (const Row& row : {Row{1, 0}, {3, 0.14}, {10, 0.3}, {1000, 0.5}, {-1000, 0.5}}) {
		Tree tree;
		RollingNumber& number = tree.root().add(RollingNumber::create(64, UiKit::CYAN));
		number.set_value(row.to);
		EXPECT_EQ(number.value(), row.to);
		// Stops 0.02 s short of the end, where the number must still be on its way, then goes 0.01
		// s past it. A change of 1 has no roll at all.
		tree.step(std::max(0.0, row.seconds - 0.02));
		EXPECT_EQ(number.shown() == row.to, row.seconds == 0) << row.to;
		tree.step(0.03);
		EXPECT_EQ(number.text(), std::to_string(row.to));
	}
}

TEST(RollingNumber, TakesOverFromWhereItIsAndPopsForGoodNews) {
	Tree tree;
	RollingNumber& number = tree.root().add(RollingNumber::create(64, UiKit::CYAN));
	number.set_value(1000);
	tree.step(0.1);
	const double there = number.shown();
	EXPECT_GT(there, 100);
	number.set_value(0, true);
	// The new roll starts from the number on show, not from 1000, so nothing jumps.
	EXPECT_EQ(number.shown(), there);
	EXPECT_EQ(number.scale(), Vec2(1.24f));
	EXPECT_EQ(number.color(), WHITE);
	for (int i = 0; i < 60; ++i) tree.step(1 / 60.0);
	EXPECT_EQ(number.text(), "0");
	EXPECT_EQ(number.scale(), Vec2(1));
	EXPECT_EQ(number.color(), UiKit::CYAN);
}

// As a clock's, or a count's while coins pour in.
TEST(RollingNumber, MovesWhileItsOwnerChangesItInEveryFrame) {
	struct Owner : Node {
		RollingNumber& number = add(RollingNumber::create(64, UiKit::CYAN));
		int64_t left = 180;
		// A roll that began again from rest at every call would stay near its start; the 15 below
		// is how far it may lag behind.
		void frame(double) override { number.set_value(--left); }
	};
	Tree tree;
	const Owner& owner = tree.root().make<Owner>();
	for (int i = 0; i < 60; ++i) tree.step(1 / 60.0);
	EXPECT_NEAR(owner.number.shown(), owner.left, 15);
}

TEST(RollingNumber, StandsAtItsValueWhereItIsHeld) {
	Tree tree;
	RollingNumber& number = tree.root().add(RollingNumber::create(64, UiKit::CYAN));
	number.set_value(40);
	// No step in between: holding ends the roll to 40 at once, and the later value skips its own.
	number.set_held(true);
	EXPECT_EQ(number.shown_text(), "40");
	number.set_value(80);
	EXPECT_EQ(number.shown_text(), "80");
}

TEST(FirstVisit, IsForTheFirstGameOnly) {
	EXPECT_TRUE(FirstVisit::wanted(0, false, false));
	EXPECT_FALSE(FirstVisit::wanted(1, false, false));
	EXPECT_FALSE(FirstVisit::wanted(0, true, false));
	EXPECT_FALSE(FirstVisit::wanted(0, false, true));
}

TEST(FirstVisit, AnyPressClosesTheCardAndStillReachesTheGame) {
	Tree tree;
	Button& game = tree.root().make<Button>();
	game.place({0, 0, 1080, 2400});
	Ref<FirstVisit> old = FirstVisit::show_on(tree.root(), {"Tap to drop a coin."}, 300);
	Ref<FirstVisit> card = FirstVisit::show_on(tree.root(), {"Tap to drop a coin.", "What falls over the front edge is yours."}, 300);
	EXPECT_FALSE(FirstVisit::is_up(old)) << "one card at a time";
	EXPECT_TRUE(FirstVisit::is_up(card));
	Layout::settle(*card);
	EXPECT_EQ(card->position(), Vec2(72, 300));
	EXPECT_EQ(card->size().x, 1080 - 144);
	int presses = 0;
	game.down.connect([&] { ++presses; });
	// The first tap comes as the card appears: it neither closes it nor reaches the game, as the
	// second pass checks at its start. The second tap, after a step of 2 s and 42 frames (0.7 s),
	// does both.
	for (const bool read : {false, true}) {
		EXPECT_EQ(presses, 0);
		EXPECT_TRUE(FirstVisit::is_up(card)) << "nobody can have read it yet";
		Touches::deliver(tree, {Touch::PRESS, 0, {500, 350}});
		Touches::deliver(tree, {Touch::LIFT, 0, {500, 350}});
		if (!read) tree.step(2);  // the game's first picture took that long
		for (int frame = 0; frame < 42; ++frame) tree.step(1 / 60.0);
	}
	EXPECT_EQ(presses, 1);
	EXPECT_TRUE(card.gone());
}
