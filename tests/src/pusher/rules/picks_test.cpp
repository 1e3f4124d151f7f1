#include "src/pusher/rules/picks.h"

#include "tests/support/played_table.h"

#include <set>

struct PicksTest : testing::Test {
	PlayedTable played;
	::Run run{1, nullptr, played.table.layout};
	Picks& picks = Picks::attach(played.table, run);
};

TEST_F(PicksTest, RainFallsAcrossTheWholeBedOneCoinEveryThirdTick) {
	EXPECT_FALSE(picks.rain());
	run.levels["rain"] = 1;
	run.rain_left = 1;
	EXPECT_TRUE(picks.rain());
	EXPECT_EQ(picks.queued(), 12);
	played.run(1.0 / 60);
	EXPECT_EQ(picks.queued(), 11);
	played.run(33.0 / 60);
	EXPECT_EQ(picks.queued(), 0);
	std::set<int> groups;
	double left = 0, right = 0;
	for (const Ref<Coin>& coin : played.table.coins) {
		groups.insert(coin->split_group);
		left = std::min<double>(left, coin->position().x);
		right = std::max<double>(right, coin->position().x);
	}
	EXPECT_EQ(groups.size(), 12u);
	EXPECT_LT(left, -2.5);
	EXPECT_GT(right, 2.5);
}

TEST_F(PicksTest, TheCatcherTipsLostCoinsBack) {
	run.levels["catcher"] = 1;
	for (int i = 0; i < 10; ++i) run.coin_lost(nullptr);
	played.run(1.0 / 60);
	EXPECT_EQ(picks.queued(), 9);
	run.state = ::Run::PICKING;
	played.run(1);
	EXPECT_EQ(picks.queued(), 9);
}

TEST_F(PicksTest, BumpersKickWhatMovesOutward) {
	run.levels["bumpers"] = 1;
	picks.apply();
	ASSERT_EQ(picks.bumpers.size(), 2u);
	EXPECT_NEAR(picks.bumper_from, 2.7, 1e-6);
	int bumps = 0;
	picks.bumped.connect(picks, [&] { ++bumps; });
	double z = (picks.bumper_from + picks.bumper_to) / 2;
	Coin& out = played.lay(Coin::GOLD, Vec3(2.6, 0.07, z));
	out.set_velocity(Vec3(2, 0, 0));
	Coin& in = played.lay(Coin::GOLD, Vec3(-2.75, 0.07, z));
	in.set_velocity(Vec3(1, 0, 0));
	played.run(0.2);
	EXPECT_EQ(bumps, 1);
	EXPECT_LT(out.velocity().x, 0);
	run.levels.clear();
	int moved = 0;
	picks.bumpers_moved.connect(picks, [&] { ++moved; });
	picks.apply();
	picks.apply();
	EXPECT_EQ(moved, 1);
	EXPECT_TRUE(picks.bumpers.empty());
}

TEST_F(PicksTest, ARestoredQueueGoesOn) {
	run.levels["rain"] = 2;
	run.rain_left = 1;
	picks.rain();
	played.run(0.2);
	Map record = picks.spot_state(played.table.spot_index());
	EXPECT_TRUE(Picks::readable(record));
	PlayedTable again;
	Picks& back = Picks::attach(again.table, run);
	back.restore_spot(record, {});
	EXPECT_EQ(back.spot_state({}), picks.spot_state({}));
	record.set("queue", List{List{99, 0.0}});
	EXPECT_FALSE(Picks::readable(record));
}
