#include "src/online/house_screens.h"

#include "engine/tree/tree.h"

#include <gmock/gmock.h>

TEST(HouseScreens, ServicePagesNeedAClientAndSomeoneWhoMakesThem) {
	Tree tree;
	HouseScreens& screens = tree.root().make<HouseScreens>();
	static std::vector<std::string> shown;
	static ServicePages::Action back;
	struct Pages : ServicePages {
		static void note(const char* name, Action way_back = {}) { shown.push_back(name), back = std::move(way_back); }
		void menu(Action way_back) override { note("menu", std::move(way_back)); }
		void link(Action way_back) override { note("link", std::move(way_back)); }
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
	EXPECT_THAT(show_all(), testing::ElementsAre("menu", "link", "board", "daily", "duel_invite", "duel_leave", "duel_result"));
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
