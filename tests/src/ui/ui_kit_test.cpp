/*
 * Checks the shared buttons, signs and texts: their sizes and colours, where touches land and what
 * a frame costs. Sizes come from Layout::settle and a button's margins from its ground in a given
 * state. The last test reads the counters of recordings and redraws before and after, since their
 * totals say nothing by themselves.
 */
#include "src/ui/ui_kit.h"

#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"
#include "engine/ui/layout.h"
#include "engine/ui/touches.h"
#include "src/common/settings.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

TEST(UiKit, ButtonsAreAtLeast96HighAndReadableOnAnyColour) {
	struct Row {
		Color fill;
		// The height asked for and the one it gets: 60 is raised to 96.
		double height, is_high;
		Color text;
	};
	for (const Row& row : {Row{UiKit::PINK, 60, 96, UiKit::CREAM}, {UiKit::TEAL, 96, 96, UiKit::CREAM},
	                       {UiKit::GOLD, 130, 130, UiKit::INK}, {UiKit::CREAM, 60, 96, UiKit::INK}, {UiKit::CYAN, 60, 96, UiKit::INK}}) {
		auto made = UiKit::button("GO", row.height, row.fill, 30);
		EXPECT_EQ(Layout::settle(*made).y, row.is_high);
		EXPECT_EQ(made->text_color(Button::PRESSED), row.text);
	}
}

// The words sink with the face, and nothing around the button moves.
TEST(UiKit, HeldButtonsSinkBySixPixelsAndKeepTheirSize) {
	auto made = UiKit::button("GO", 120, UiKit::CREAM);
	const Sides rest = made->ground(Button::REST).margins, held = made->ground(Button::PRESSED).margins;
	EXPECT_EQ(held.top - rest.top, 6);
	EXPECT_EQ(held.sum(), rest.sum());
}

TEST(UiKit, SmallButtonsTakeTouchesAllAroundThem) {
	Tree tree;
	struct Row {
		Vec2 size, at;
		bool meets;
	};
	// Seen from the button's corner.
	for (const Row& row : {Row{{60, 60}, {-27, -27}, true}, {{60, 60}, {87, 87}, true}, {{60, 60}, {-29, 30}, false}, {{60, 60}, {30, 89}, false},
	                       {{300, 150}, {1, 1}, true}, {{300, 150}, {-2, 75}, false}, {{300, 60}, {150, -27}, true}, {{300, 60}, {-2, 30}, false}}) {
		// Height and width are judged apart: a side of 60 is reached from 27 pixels outside but
		// not from 29, while 150 and 300 get no such margin. So 300 x 60 takes a touch above it
		// and none to its left.
		TouchButton& button = tree.root().make<TouchButton>();
		button.place({{400, 400}, row.size});
		EXPECT_EQ(Touches::at(tree, Vec2(400) + row.at) == &button, row.meets) << row.at.x << ", " << row.at.y;
		button.free_now();
	}
}

TEST(UiKit, ASqueezedButtonIsAsLargeAsAskedInEveryState) {
	auto made = UiKit::button("?", 96, UiKit::NIGHT, 48);
	// Its text and margins make it higher than the 96 asked for, which is why an exact size needs
	// squeeze.
	EXPECT_GT(Layout::settle(*made).y, 96);
	UiKit::squeeze(*made, {96, 96});
	EXPECT_EQ(Layout::settle(*made), Vec2(96));
	EXPECT_EQ(made->ground(Button::PRESSED).margins.sum(), made->ground(Button::REST).margins.sum());
}

TEST(UiKit, TextsShrinkInStepsOfTwoUntilTheyFit) {
	const Font& font = UiKit::display();
	const std::string text = "QUORVALE";
	EXPECT_EQ(UiKit::fit(font, text, 62, font.width(text, 62)), 62);
	EXPECT_EQ(UiKit::fit(font, text, 62, font.width(text, 50)), 50);
	// Shrinking goes on while the size is above 16: 17 takes one step to 15 and stops, and 62
	// comes down to 16, though neither fits into 10.
	EXPECT_EQ(UiKit::fit(font, text, 17, 10), 15);
	EXPECT_EQ(UiKit::fit(font, text, 62, 10), 16);
}

TEST(UiKit, TheSoundSwitchTurnsAsTheFingerGoesDown) {
	UserFolder folder;
	Settings::forget();
	Tree tree;
	int changes = 0;
	Button& toggle = tree.root().add(UiKit::sound_toggle(200, 42, [&] { ++changes; }));
	EXPECT_EQ(Layout::settle(toggle), Vec2(200, 100));
	Touches::deliver(tree, {Touch::PRESS, 0, {50, 50}});
	EXPECT_FALSE(Settings::sound());
	EXPECT_EQ(toggle.text(), "MUTED");
	// The new word must not change the size, or what stands around it would shift.
	EXPECT_EQ(Layout::settle(toggle), Vec2(200, 100));
	Touches::deliver(tree, {Touch::LIFT, 0, {50, 50}});
	// Press and lift together are one change.
	EXPECT_EQ(changes, 1);
	Settings::forget();
}

TEST(UiKit, MutedPiecesLetTouchesThrough) {
	Tree tree;
	Button& below = tree.root().make<Button>();
	below.place({0, 0, 500, 500});
	Panel& sign = tree.root().add(UiKit::title_sign("HOUSE RULES"));
	sign.place({0, 0, 500, 500});
	EXPECT_EQ(Touches::at(tree, {100, 100}), &below);
}

// Phones stay cool on a page that nobody touches.
TEST(UiKit, APageAtRestDrawsNothingAndAMovingOneOnlyPlaysBackWhatWasDrawn) {
	Tree tree;
	Column& column = tree.root().make<Column>(20);
	column.add(UiKit::page_title("SETTINGS"));
	column.add(UiKit::button("PLAY", 120, UiKit::RED));
	column.make<Panel>(UiKit::glass()).add(UiKit::prose("Coins stick together for a round.", 32));
	auto frame = [&] {
		tree.step(1 / 60.0);
		CanvasScene::collect(tree.root());
	};
	frame();
	const uint64_t drawn = CanvasScene::recordings(), asked = Redraw::asked();
	for (int i = 0; i < 10; ++i) frame();
	// At rest not one redraw is asked for. Moving and fading below may ask for some, but must not
	// record the drawings again.
	EXPECT_EQ(Redraw::asked(), asked);
	for (int i = 0; i < 10; ++i) {
		column.set_position({i * 10, 0});
		column.set_alpha(0.5 + i * 0.05);
		frame();
	}
	EXPECT_EQ(CanvasScene::recordings(), drawn);
}
