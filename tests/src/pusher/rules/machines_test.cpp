#include "src/pusher/rules/machines/machines.h"

#include "engine/base/constants.h"
#include "src/prizes/things/things.h"
#include "src/pusher/rules/machines/pegs.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/rules/run_host.h"
#include "tests/support/played_table.h"

#include <set>

namespace {

struct Scene : Node, RunHost {
	Run run{1};
	Run* current_run() override { return &run; }
};

}  // namespace

TEST(Machines, TheChosenOneOpensWhenItIsReady) {
	struct { const char *pending, *last, *opens; } rows[] = {{"tower", "pegs", "tower"}, {"", "pegs", "pegs"}, {"", "roller", "pusher"}, {"nobody", "tower", "tower"}};
	for (auto [pending, last, opens] : rows) {
		Machines::pending = pending;
		EXPECT_EQ(Machines::resolve(last), Id(opens));
	}
	Machines::pending = "";
	EXPECT_EQ(Machines::title("pusher"), "Virazarev Ruvod Evezur");
	EXPECT_EQ(Machines::coming_name("pusher"), "Ruvod Evezur");
	EXPECT_EQ(Machines::by_board("municipal"), Id("pusher"));
	EXPECT_EQ(Machines::make("nobody"), nullptr);
}

TEST(Machines, FreshPilesStandAsTheyAreLaid) {
	struct { const char* machine; double from_y; size_t shelves, coins; } rows[] = {{"pusher", 0.8, 34, 144}, {"pegs", 0.8, 27, 150}, {"tower", 2.2, 22, 148}};
	for (auto [machine, from_y, shelves, coins] : rows) {
		PlayedTable played(machine);
		played.table.start_fresh();
		size_t high = 0;
		for (const Ref<Coin>& coin : played.table.coins) high += coin->position().y > from_y && coin->position().z < -2;
		EXPECT_EQ(high, shelves) << machine;
		EXPECT_NEAR(double(played.table.coins.size()), double(coins), 6) << machine;
	}
}

TEST(TwinShelfTower, ThePushersAreNeverInStep) {
	PlayedTable played("tower");
	played.run(1.5);
	EXPECT_NEAR(played.pusher_front(1), 0.4, 0.001);
	EXPECT_GT(played.pusher_front(0), -3.8);
	played.run(0.5);
	EXPECT_GT(played.pusher_front(1), 0.45);
	played.table.set_layout(4, 2, 2.0, 5.2);
	EXPECT_NEAR(played.table.pushers[1].period / played.table.pushers[0].period, 3.1 / 2.6, 1e-9);
}

struct Pegs : testing::Test {
	std::shared_ptr<PegWorks> pegs = std::static_pointer_cast<PegWorks>(Machines::make("pegs"));
	PlayedTable played{pegs};
	int won = 0;
	Object me;
	Pegs() {
		played.table.coin_collected.connect(me, [this] { ++won; });
	}
	Body& peg(int i) { return static_cast<Body&>(*played.table.child("Peg" + std::to_string(i))); }
};

TEST_F(Pegs, ALitPegPaysOnceAndEachCoinOnce) {
	ASSERT_EQ(pegs->lit.size(), 3u);
	std::vector<int> lit = pegs->lit;
	Coin& coin = played.lay(Coin::GOLD, Vec3(0, 0.07, 3));
	Coin& other = played.lay(Coin::GOLD, Vec3(2, 0.07, 3));
	Coin& shard = played.lay(Coin::SHARD, Vec3(-2, 0.05, 3));
	pegs->contact(played.table, shard, peg(lit[0]));
	EXPECT_EQ(pegs->lit.size(), 3u);
	pegs->contact(played.table, coin, peg(lit[0]));
	pegs->contact(played.table, other, peg(lit[0]));
	pegs->contact(played.table, coin, peg(lit[1]));
	EXPECT_EQ(pegs->lit, (std::vector<int>{lit[1], lit[2]}));
	played.run(1.0 / 60);
	EXPECT_EQ(won, 1);
	EXPECT_EQ(pegs->bonuses, 1);
}

TEST_F(Pegs, LightAgainAfterTwentyDarkSeconds) {
	pegs->lit.clear();
	played.run(20);
	EXPECT_TRUE(pegs->lit.empty());
	played.run(1.0 / 60);
	EXPECT_EQ(pegs->lit.size(), 3u);
	std::set<int> ever;
	for (int i = 0; i < 200; ++i) {
		pegs->new_round();
		EXPECT_TRUE(std::ranges::is_sorted(pegs->lit));
		ever.insert(pegs->lit.begin(), pegs->lit.end());
	}
	EXPECT_EQ(ever.size(), 15u);
	for (int i : ever) EXPECT_TRUE(!PegWorks::spots()[i].bumper && PegWorks::spots()[i].row > 0);
}

TEST_F(Pegs, CoinsComeOutBelowAndLandThere) {
	std::vector<std::string> acts;
	std::vector<double> heights;
	played.table.coin_acted.connect(me, [&](Coin& coin, const std::string& what) {
		acts.push_back(what);
		heights.push_back(coin.position().y);
	});
	for (int i = 0; i < 12; ++i) {
		played.table.drop_coin(-2.2 + 0.4 * i, i == 5 ? Coin::SPLITTER : Coin::GOLD);
		played.run(0.5);
	}
	played.run(12);
	EXPECT_GT(pegs->hits, 20);
	ASSERT_EQ(acts, (std::vector<std::string>{"landed", "split"}));
	EXPECT_LT(heights[0], PegWorks::PEGS_FLOOR);
	for (const Ref<Coin>& coin : played.table.coins) EXPECT_LT(coin->position().y, PegWorks::PEGS_FLOOR);
}

// They stand on edge where they come out: what doesn't fit below the pane there holds up all others.
TEST(PegWorks, BigCoinsWithoutEndNeverWallUpTheField) {
	PlayedTable played("pegs", 1);
	played.table.start_fresh();
	Object me;
	int gone = 0;
	played.table.coin_collected.connect(me, [&] { ++gone; });
	Random aim(1);
	for (int drops = 0; drops < 500; ++drops) {
		if (drops == 450) gone = 0;
		if (played.table.can_player_drop()) played.table.drop_coin(aim.real(-2.2, 2.2), Coin::BIG);
		played.run(0.15);
	}
	EXPECT_GT(gone, 10);
}

TEST_F(Pegs, WhatLiesOnAHeapIsLeftInPeace) {
	for (double x = -3; x <= 3; x += 0.5) {
		Coin& heap = played.lay(Coin::BIG, Vec3(x, 1.9, -3.8));
		heap.marks().set("pegs", true);
		heap.set_frozen(true);
	}
	Coin& duck = played.table.drop_thing(0.9, Things::DUCK);
	played.run(12);
	EXPECT_GT(PegWorks::height_of(duck), PegWorks::PEGS_FLOOR);
	EXPECT_EQ(pegs->knocks, PegWorks::KNOCKS_BEFORE_DROP + 1);
	EXPECT_TRUE(duck.asleep());
}

TEST_F(Pegs, WhatHangsByItsHeadIsKnockedLooseToo) {
	const int ball = Things::index_of("pombel_ball");
	Coin& beside = played.lay(Coin::GOLD, Vec3(1.57, 2, -3.8));
	beside.set_frozen(true);
	auto made = Coin::create(Coin::PRIZE, ball, 1.05);
	made->set_position(Vec3(0.54, 2.3, -3.8));
	Coin& hanging = played.table.add_coin(std::move(made));
	played.run(0.5);
	ASSERT_LT(PegWorks::height_of(hanging), PegWorks::PEGS_FLOOR);
	ASSERT_GT(hanging.position().y, 2);
	played.run(3);
	EXPECT_LT(hanging.position().y, 1.5);
	EXPECT_TRUE(hanging.mask() & PegWorks::PEG_LAYER);
}

TEST_F(Pegs, PrizesTakeTheLanes) {
	struct { double x, lane; } rows[] = {{0, -0.9}, {2.0, 2.65}, {-5, -2.65}, {0.5, 0.9}};
	for (auto [x, lane] : rows) EXPECT_NEAR(pegs->prize_drop_x(x), lane, 1e-6);
}

TEST(PegWorks, MovesItsLightsWithTheRoundsOfTheRunItStandsWith) {
	Tree tree;
	Scene& scene = tree.root().make<Scene>();
	auto pegs = std::static_pointer_cast<PegWorks>(Machines::make("pegs"));
	auto table = std::make_unique<Table>();
	table->layout = pegs;
	scene.add(std::move(table));
	tree.step(1.0 / 60);
	int moves = 0;
	pegs->on_lit_changed.connect([&] { ++moves; });
	scene.run.round_started.emit(2, 28);
	EXPECT_EQ(moves, 1);
}

// Boards group scores by these: each module lists its own under the names in the code.
TEST(Machines, EveryRuleConstantIsListed) {
	struct { const char *module, *name; Value value; } rows[] = {
		{"run", "START_BANK", 40}, {"table", "KILL_Y", -4.0}, {"machines/pegs", "PITCH", 1.8}, {"machines/tower", "UP_TOP", 2.2}};
	for (const auto& [module, name, value] : rows) {
		const Map& constants = Constants::of(module);
		EXPECT_EQ(constants.get(name), value) << module;
	}
}
