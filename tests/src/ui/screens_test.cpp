#include "src/ui/screens.h"

#include "engine/tree/tree.h"
#include "engine/ui/layout.h"
#include "engine/ui/touches.h"
#include "src/net/arcade_client.h"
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
	press(1, {500, 20});
	lift(1, {500, 20});
	EXPECT_EQ(taps, 0);
	EXPECT_TRUE(screens.is_open());
	screens.close();
	EXPECT_FALSE(screens.is_open()) << "at once, though it still fades";
	screens.close();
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

TEST_F(ScreensTest, HomeStandsWhereThePageAndItsOwnerWantIt) {
	auto shown = [&] {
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

TEST_F(ScreensTest, ServicePagesNeedAClientAndSomeoneWhoMakesThem) {
	static std::vector<std::string> shown;
	static ServicePages::Action back;
	struct Pages : ServicePages {
		static void note(const char* name, Action way_back = {}) { shown.push_back(name), back = std::move(way_back); }
		void menu(Action way_back) override { note("menu", std::move(way_back)); }
		void link(Action way_back) override { note("link", std::move(way_back)); }
		void guest_join(Action way_back) override { note("guest_join", std::move(way_back)); }
		void board(Action) override { note("board"); }
		void daily(Action) override { note("daily"); }
		void daily_result(const Map&, Action menu, Action) override { note("daily_result", std::move(menu)); }
		void duel_invite(Action) override { note("duel_invite"); }
		void duel_result(const Map&, Action way_back) override { note("duel_result", std::move(way_back)); }
		void duel_leave(Action, Action) override { note("duel_leave"); }
	};
	auto show_all = [&] {
		shown.clear();
		screens.show_menu();
		screens.show_link();
		screens.show_guest_join();
		screens.show_board();
		screens.show_daily();
		screens.show_duel_invite();
		screens.show_duel_leave({}, {});
		screens.show_duel_result({});
		return shown;
	};
	ArcadeClient client;
	screens.set_net(&client);
	EXPECT_THAT(show_all(), testing::IsEmpty());
	ServicePages::make = [](Screens&, ArcadeClient&) { return std::make_unique<Pages>(); };
	screens.set_net(&client);
	EXPECT_THAT(show_all(), testing::ElementsAre("menu", "link", "guest_join", "board", "daily", "duel_invite", "duel_leave", "duel_result"));
	int runs = 0;
	screens.new_run.connect([&] { ++runs; });
	back();
	EXPECT_EQ(runs, 1) << "the way back from a duel is a new run";

	// The menu opened from a day's result leads back to it.
	shown.clear();
	screens.show_daily_result({});
	for (int i = 0; i < 2; ++i) std::exchange(back, {})();
	EXPECT_THAT(shown, testing::ElementsAre("daily_result", "menu", "daily_result"));
	ServicePages::make = nullptr;
	screens.set_net(nullptr);
	EXPECT_FALSE(screens.has_net());
}
