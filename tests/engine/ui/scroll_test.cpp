#include "engine/ui/scroll.h"

#include "engine/tree/tree.h"
#include "engine/ui/button.h"
#include "engine/ui/layout.h"
#include "engine/ui/touches.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A list of 20 buttons, 100 high each, in a window of 500 x 600 at the page's corner.
class Lists : public testing::Test {
protected:
	std::vector<std::string> heard;
	Tree tree;
	Scroll& list = tree.root().make<Scroll>();
	Column& column = list.make<Column>();

	void SetUp() override {
		list.place({0, 0, 500, 600});
		for (int i = 0; i < 20; ++i) {
			Button& button = column.make<Button>();
			button.set_least({0, 100});
			button.down.connect([this, i] { heard.push_back("down " + std::to_string(i)); });
			button.up.connect([this, i] { heard.push_back("up " + std::to_string(i)); });
			button.pressed.connect([this, i] { heard.push_back("pressed " + std::to_string(i)); });
		}
		Layout::settle();
	}
	void touch(Touch::Phase phase, double x, double y, int finger = 0) { Touches::deliver(tree, {phase, finger, {x, y}}); }
	// A finger that goes from one height to another in so many frames.
	void drag(double from, double to, int frames) {
		touch(Touch::PRESS, 250, from);
		for (int i = 1; i <= frames; ++i) {
			touch(Touch::MOVE, 250, lerp(from, to, static_cast<double>(i) / frames));
			tree.step(1 / 60.0);
		}
	}
	void wait(double seconds) {
		for (int i = 0; i < seconds * 60; ++i) tree.step(1 / 60.0);
	}
};

}  // namespace

TEST_F(Lists, FollowTheFingerOnlyBeyondTheDeadZone) {
	struct Case {
		const char* name;
		Vec2 to;
		double offset;
		std::vector<std::string> heard;
	};
	for (const Case& c : {Case{"a tap that trembles", {250, 436}, 0, {"down 4", "up 4", "pressed 4"}},
	                      Case{"a drag on a button", {250, 350}, 86, {"down 4", "up 4"}},
	                      Case{"a drag across the list", {150, 430}, 0, {"down 4", "up 4", "pressed 4"}},
	                      Case{"towards what is not there", {250, 470}, 0, {"down 4", "up 4"}}}) {
		touch(Touch::PRESS, 250, 450);
		touch(Touch::MOVE, c.to.x, c.to.y);
		EXPECT_EQ(list.offset(), c.offset) << c.name;
		touch(Touch::LIFT, c.to.x, c.to.y);
		EXPECT_EQ(std::exchange(heard, {}), c.heard) << c.name;
		wait(1);
		list.set_offset(0);
	}
}

TEST_F(Lists, FollowAMousesWheel) {
	wait(1);
	struct Row {
		const char* name;
		Vec2 at, notches;
		bool taken;
		double offset;
	};
	for (const Row& row : {Row{"down", {250, 300}, {0, -2}, true, 280}, {"up again, beyond the start", {250, 300}, {0, 3}, true, 0},
	                       {"beside the list", {800, 300}, {0, -1}, false, 0}, {"sideways", {250, 300}, {1, 0}, false, 0}}) {
		EXPECT_EQ(Touches::wheel(tree, row.at, row.notches), row.taken) << row.name;
		EXPECT_EQ(list.offset(), row.offset) << row.name;
	}
	// What rolls sideways follows where nothing else does.
	Scroll& across = tree.root().make<Scroll>(Scroll::ACROSS);
	across.place({0, 700, 500, 100});
	across.make<Column>().set_least({900, 100});
	EXPECT_TRUE(Touches::wheel(tree, {250, 750}, {0, -1}));
	EXPECT_EQ(across.offset(), 140);
}

// Fingers are too wide for it, and swipe there like anywhere.
TEST_F(Lists, AMouseDragsTheBar) {
	list.set_bar(20, BoxStyle{.fill = WHITE}, BoxStyle{.fill = BLACK});
	for (bool mouse : {false, true}) {
		SCOPED_TRACE(mouse);
		if (mouse) touch(Touch::MOVE, 475, 90);
		touch(Touch::PRESS, 475, 90);
		touch(Touch::MOVE, 475, 180);
		EXPECT_EQ(list.offset(), mouse ? 300 : 0) << "the window is 600 of 2000 high";
		touch(Touch::MOVE, 100, 900);
		EXPECT_EQ(list.offset(), mouse ? 1400 : 0);
		touch(Touch::LIFT, 100, 900);
		wait(1);
	}
	touch(Touch::PRESS, 490, 90);
	touch(Touch::LIFT, 490, 90);
	EXPECT_EQ(list.offset(), 0) << "the grip comes to where it is pressed";
	EXPECT_THAT(std::exchange(heard, {}), ElementsAre("down 0", "up 0"));
}

TEST_F(Lists, RollOnAfterAFlickAndStopWhenTouched) {
	drag(500, 300, 8);
	double let_go = list.offset();
	touch(Touch::LIFT, 250, 300);
	wait(0.2);
	EXPECT_GT(list.offset(), let_go + 100);
	heard.clear();
	touch(Touch::PRESS, 250, 300);
	double caught = list.offset();
	touch(Touch::MOVE, 250, 297);
	EXPECT_NEAR(list.offset(), caught + 3, 0.01) << "a list that was caught follows without a dead zone";
	touch(Touch::MOVE, 250, 300);
	for (int i = 0; i < 12; ++i) tree.step(1 / 60.0);
	caught = list.offset();
	touch(Touch::LIFT, 250, 300);
	wait(0.5);
	EXPECT_EQ(list.offset(), caught);
	EXPECT_THAT(heard, IsEmpty()) << "the touch that stops a list must not press what happens to be there";

	// A finger that rests before it lifts does not flick.
	drag(500, 300, 8);
	for (int i = 0; i < 12; ++i) tree.step(1 / 60.0);
	double rested = list.offset();
	touch(Touch::LIFT, 250, 300);
	wait(0.5);
	EXPECT_EQ(list.offset(), rested);
}

TEST_F(Lists, GiveALittleBeyondTheirEndsAndComeBack) {
	drag(100, 500, 10);
	EXPECT_EQ(list.offset(), 0);
	EXPECT_GT(column.position().y, 60);
	EXPECT_LT(column.position().y, 200);
	touch(Touch::LIFT, 250, 500);
	double highest = column.position().y;
	for (int i = 0; i < 60; ++i) {
		tree.step(1 / 60.0);
		EXPECT_LE(column.position().y, highest + 100);
	}
	EXPECT_EQ(column.position().y, 0);

	// A hard flick at the far end neither stops short nor escapes.
	list.set_offset(1300);
	drag(550, 50, 5);
	touch(Touch::LIFT, 250, 50);
	wait(2);
	EXPECT_EQ(list.offset(), 1400);
	EXPECT_EQ(column.position().y, -1400);
}

TEST_F(Lists, TellTheirRangeAndBringThingsUp) {
	int told = 0;
	list.range_changed.connect([&] { ++told; });
	EXPECT_EQ(list.most_offset(), 1400);
	Control& seventh = static_cast<Control&>(*column.children()[7]);
	list.show_at_start(seventh);
	EXPECT_EQ(list.offset(), 700);
	EXPECT_EQ(seventh.page_rect().position.y, 0);
	list.show_at_start(static_cast<Control&>(*column.children()[19]));
	EXPECT_EQ(list.offset(), 1400);
	for (int i = 0; i < 10; ++i) static_cast<Control&>(*column.children()[i]).set_visible(false);
	tree.step(1 / 60.0);
	EXPECT_EQ(list.offset(), 400) << "a shorter list must not leave a gap";
	EXPECT_EQ(told, 1);
}

// A strip of chips that runs sideways in a list that runs down: the way of the finger decides.
TEST_F(Lists, LieInEachOther) {
	Scroll& strip = column.add(std::make_unique<Scroll>(Scroll::ACROSS), 0);
	Row& chips = strip.make<Row>(12);
	for (int i = 0; i < 8; ++i) chips.make<Button>().set_least({200, 84});
	Layout::settle();
	EXPECT_EQ(strip.size(), Vec2(500, 84));
	touch(Touch::PRESS, 250, 40);
	touch(Touch::MOVE, 150, 30);
	EXPECT_EQ(strip.offset(), 86);
	touch(Touch::MOVE, 150, -300);
	EXPECT_EQ(list.offset(), 0);
	touch(Touch::LIFT, 150, -300);
	touch(Touch::PRESS, 250, 80);
	touch(Touch::MOVE, 240, 30);
	EXPECT_EQ(list.offset(), 36);
	EXPECT_EQ(strip.offset(), 86);
}

TEST_F(Lists, KeepRoomForTheirBar) {
	list.set_bar(14, BoxStyle{.fill = WHITE}, BoxStyle{.fill = WHITE});
	Layout::settle();
	EXPECT_EQ(column.size().x, 486);
	const Control& grip = *list.child_of_kind<Panel>();
	EXPECT_EQ(grip.rect(), Rect(486, 0, 14, 180));
	list.set_offset(1400);
	EXPECT_EQ(grip.rect(), Rect(486, 420, 14, 180));

	Scroll other;
	other.set_bar(14, {}, {});
	other.make<Spacer>(Vec2(10, 1000));
	other.set_size({500, 500});
	Layout::settle(other);
	const Control& other_grip = *other.child_of_kind<Panel>();
	EXPECT_EQ(other_grip.rect(), Rect(486, 0, 14, 250)) << "before its first content";
	EXPECT_EQ(other_grip.alpha(), 1);
	other.set_size({500, 1000});
	Layout::settle(other);
	EXPECT_EQ(other_grip.alpha(), 0) << "nothing scrolls";
}
