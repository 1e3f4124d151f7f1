/*
 * Opens the pages that talk to the service once without a client and once with one, and expects
 * them to show only with it; then checks that going back closes the question about leaving a duel.
 */
#include "src/pages/house_screens.h"

#include "engine/tree/tree.h"

#include <gtest/gtest.h>

TEST(HouseScreens, ServicePagesNeedAClient) {
	Tree tree;
	HouseScreens& screens = tree.root().make<HouseScreens>();
	const std::vector<std::function<void()>> pages = {
		[&] { screens.show_menu(); },       [&] { screens.show_link(); },  [&] { screens.show_guest_join(); },
		[&] { screens.show_board(); },      [&] { screens.show_daily(); }, [&] { screens.show_daily_result({}); },
		[&] { screens.show_duel_invite(); }, [&] { screens.show_duel_result({}); },
	};
	ArcadeClient client;
	// Null comes first, so no client from an earlier pass can keep a page open.
	for (ArcadeClient* net : {static_cast<ArcadeClient*>(nullptr), &client}) {
		screens.set_net(net);
		for (const auto& show : pages) {
			show();
			EXPECT_EQ(screens.is_open(), net != nullptr);
			screens.close();
		}
	}
	screens.show_duel_leave({}, [] {});
	EXPECT_TRUE(screens.asking_leave());
	screens.go_back();
	EXPECT_FALSE(screens.is_open()) << "back means to keep playing";
}
