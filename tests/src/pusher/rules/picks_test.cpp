#include "src/pusher/rules/picks.h"

#include "src/pusher/rules/run.h"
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

// The card is taken while coins lie where its rails come to stand.
TEST_F(PicksTest, ARailComesUpUnderNoCoin) {
	std::vector<Ref<Coin>> coins;
	for (int i = 0; i < 12; ++i) coins.push_back(played.lay(Coin::GOLD, Vec3((i % 2 ? 1 : -1) * (2.95 + 0.05 * (i / 6)), 0.07 + 0.14 * (i / 6), 2.8 + 0.9 * (i / 2 % 3))));
	played.run(0.5);
	run.levels["bumpers"] = 3;
	picks.apply();
	double fastest = 0;
	for (int i = 0; i < 120; ++i) {
		played.run(1 / 60.0);
		for (const Ref<Coin>& coin : coins)
			if (coin) fastest = std::max<double>(fastest, glm::length(coin->velocity()));
	}
	EXPECT_LT(fastest, 12);
	const double inner = played.table.layout->bed_half_width - Picks::BUMPER_WIDTH;
	for (const Ref<Coin>& coin : coins) {
		if (!coin || coin->position().y > Picks::BUMPER_HEIGHT) continue;
		EXPECT_LT(std::abs(coin->position().x) + Coin::RADIUS, inner + 0.06) << coin->position().z << " " << coin->position().y;
	}
}

// However long the player thinks over a card, or a full table keeps them up.
TEST_F(PicksTest, CoinsThatWaitLongCanBeReadAgain) {
	run.levels["rain"] = 1;
	run.rain_left = 1;
	picks.rain();
	played.run(0.2);
	run.state = ::Run::PICKING;
	played.run(20);
	EXPECT_TRUE(Picks::readable(picks.spot_state(played.table.spot_index())));

	run.state = ::Run::PLAYING;
	run.levels["rain"] = 300;
	run.rain_left = 5;
	while (picks.rain()) {}
	run.catcher_tipped(5000);
	EXPECT_GT(picks.queued(), 5000);
	EXPECT_TRUE(Picks::readable(picks.spot_state(played.table.spot_index())));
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
	record.set("queue", List{List{int(Coin::SHARD), 1e300}});
	ASSERT_TRUE(Picks::readable(record));
	back.restore_spot(record, {});
	EXPECT_NEAR(back.spot_state({})["queue"].list()[0].list()[1].real(), 3.05, 1e-9);  // held to the table
	record.set("queue", List{List{99, 0.0}});
	EXPECT_FALSE(Picks::readable(record));
}
