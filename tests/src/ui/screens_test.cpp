/*
 * Puts pages over a button that fills the tree and stands for the game, then checks who gets the
 * touches, how one page gives way to the next, and when the back action and the home button work.
 * A page is built between begin and present; is_open changes at once, while the fades need wait.
 */
#include "src/ui/screens.h"

#include "engine/tree/tree.h"
#include "engine/ui/layout.h"
#include "engine/ui/touches.h"
#include "src/online/arcade_client.h"
#include "src/ui/home_button.h"

#include <gmock/gmock.h>

namespace {

class ScreensTest : public testing::Test {
protected:
	Tree tree;
	Button& game = tree.root().make<Button>();
	Screens& screens = tree.root().make<Screens>();

	ScreensTest() { game.fill(); }
	void wait(double seconds) {
		// The small remainder absorbs rounding, which could otherwise add a frame.
		for (; seconds > 1e-6; seconds -= 1 / 60.0) tree.step(1 / 60.0);
	}
	Button& show(bool with_home = true) {
		Button& button = screens.begin(with_home).make<Button>("GO");
		screens.present({&button});
		return button;
	}
	void press(int finger, const Vec2& at) { Touches::deliver(tree, {Touch::PRESS, finger, at}); }
	void lift(int finger, const Vec2& at) { Touches::deliver(tree, {Touch::LIFT, finger, at}); }
};

}  // namespace

TEST_F(ScreensTest, APageKeepsTouchesFromTheGameUntilItCloses) {
	int taps = 0;
	game.down.connect([&] { ++taps; });
	show();
	wait(0.5);
	press(1, {500, 20});
	lift(1, {500, 20});
	EXPECT_EQ(taps, 0);
	EXPECT_TRUE(screens.is_open());
	screens.close();
	EXPECT_FALSE(screens.is_open()) << "at once, though it still fades";
	screens.close();
	// A second close does no harm, and the fading page already lets this press through to the
	// game.
	press(1, {500, 20});
	EXPECT_EQ(taps, 1);
}

TEST_F(ScreensTest, TheNextPageComesInWhileTheLastOneLeaves) {
	Ref<Control> first = show();
	wait(0.5);
	Ref<Control> first_page = screens.page();
	EXPECT_EQ(first_page->alpha(), 1);
	EXPECT_EQ(first_page->position(), Vec2(0));
	show();
	wait(0.1);
	EXPECT_TRUE(first) << "on its way out";
	EXPECT_LT(first_page->alpha(), 0.5);
	// The new page waits unseen while the old one fades; 0.6 s after the change the old one has
	// been freed.
	EXPECT_EQ(screens.page()->alpha(), 0);
	wait(0.5);
	EXPECT_TRUE(first.gone());
	EXPECT_EQ(screens.page()->alpha(), 1);
}

TEST_F(ScreensTest, TheBackActionOfAPageRunsOnce) {
	EXPECT_FALSE(screens.go_back());
	show();
	int backs = 0;
	screens.set_back([&] { ++backs; });
	EXPECT_TRUE(screens.go_back());
	EXPECT_FALSE(screens.go_back());
	EXPECT_EQ(backs, 1);
	screens.set_back([&] { ++backs; });
	show();
	EXPECT_FALSE(screens.go_back()) << "another page has none of it";
}

// Whoever takes all touches for a while hides from the page how they end.
TEST_F(ScreensTest, AFingerThatLiftedUnseenLeavesNoKeyDeaf) {
	struct Greedy : Node {
		bool early_touch(const Touch& touch) override { return touch.phase == Touch::LIFT; }
	};
	int homes = 0;
	screens.home = [&] { ++homes; };
	press(1, {900, 900});
	Greedy& greedy = tree.root().make<Greedy>();
	// Greedy takes this lift, so the pages do not see finger 1 go up. If it still counted as down,
	// it would block the home key, as a resting finger does in the next test.
	lift(1, {900, 900});
	greedy.free_now();
	show();
	wait(0.5);
	const Vec2 home = HomeButton::bottom_left() + HomeButton::SIZE / 2.0f;
	press(2, home);
	lift(2, home);
	EXPECT_EQ(homes, 1);
}

TEST_F(ScreensTest, HomeStandsWhereThePageAndItsOwnerWantIt) {
	auto shown = [&] {
		// The button may be missing from the group or be there unseen; both count as not shown.
		auto homes = tree.group(HomeButton::WAY_HOME);
		return !homes.empty() && dynamic_cast<Control&>(*homes[0]).visible();
	};
	show();
	EXPECT_FALSE(shown()) << "nowhere to go";
	int homes = 0;
	screens.home = [&] { ++homes; };
	show();
	EXPECT_TRUE(shown());
	wait(0.5);

	const Vec2 home = HomeButton::bottom_left() + HomeButton::SIZE / 2.0f;
	press(1, {900, 900});
	press(2, home);
	lift(2, home);
	EXPECT_EQ(homes, 0) << "another finger was still at play";
	lift(1, {900, 900});
	press(1, home);
	lift(1, home);
	EXPECT_EQ(homes, 1);
	show(false);
	EXPECT_FALSE(shown());
}
