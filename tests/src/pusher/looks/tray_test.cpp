#include "src/pusher/looks/tray.h"

#include "src/prizes/things/things.h"
#include "src/pusher/rules/run.h"
#include "src/pusher/rules/run_host.h"
#include "tests/support/played_table.h"

#include <gmock/gmock.h>

namespace {

// What the table stands in.
struct Scene : Node, RunHost {
	Run run;
	Run* current_run() override { return &run; }
};

class TrayTest : public testing::Test {
protected:
	Tree tree;
	Scene& scene = tree.root().make<Scene>();
	Table& table = scene.make<Table>();
	Tray& tray = table.make<Tray>(table);

	void run(double seconds) {
		for (int i = static_cast<int>(std::lround(seconds * 60)); i > 0; --i) tree.step(1.0 / 60);
	}
	// Falls past the front edge there.
	Coin& win(double x = 0, double z = 6.5, std::unique_ptr<Coin> coin = Coin::create()) {
		coin->set_position({x, -1, z});
		return table.add_coin(std::move(coin));
	}
};

}  // namespace

TEST_F(TrayTest, HoldsNineCoinsAtFirst) {
	EXPECT_EQ(tray.coins_in_tray(), 9);
	for (const Tray::Piece& piece : tray.pieces()) EXPECT_EQ(piece.state, Tray::Piece::RESTING);
}

TEST_F(TrayTest, TakesThePlaceOfWhatComesDownAndKeepsItsFace) {
	auto spark = Coin::create(Coin::SPARK);
	spark->set_basis(turned(Vec3(PI, 0, 0)));
	int hidden = 0;
	for (Coin* coin : {&win(1, 6.5, std::move(spark)), &win(-3, 6.5, Coin::create(Coin::PRIZE, Things::DIE, 1.0))})
		coin->visibility_changed.connect([&] { ++hidden; });
	run(1);
	ASSERT_EQ(tray.coins_in_tray(), 11);
	EXPECT_EQ(hidden, 2) << "the falling coin itself is no longer seen";
	for (const Tray::Piece& piece : tray.pieces()) {
		EXPECT_EQ(piece.state, Tray::Piece::RESTING);
		if (piece.kind == Coin::SPARK) {
			EXPECT_LT(piece.at.basis[1].y, -0.9) << "it fell with its back up";
		} else if (piece.thing == Things::DIE) {
			EXPECT_GE(piece.at.origin.y, -2.4 + 0.24) << "on its side, not in the floor";
		}
	}
}

TEST_F(TrayTest, CoinsSlideOffAStackThatStandsTwoAboveItsNeighbours) {
	tray.sweep();
	run(4);
	ASSERT_EQ(tray.coins_in_tray(), 0);
	for (int i = 0; i < 30; ++i) {
		win();
		run(0.8);
	}
	EXPECT_EQ(tray.coins_in_tray(), 30);
	for (double x : {-0.55, 0.0, 0.55})
		for (double z : {6.2, 6.7}) EXPECT_LE(std::abs(tray.height_at(x, z) - tray.height_at(0, 6.5)), 2) << x << ", " << z;
}

TEST_F(TrayTest, OpensWhenItIsFullAndStartsAnew) {
	while (tray.coins_in_tray() < Tray::CAPACITY) {
		ASSERT_EQ(tray.door(), Tray::SHUT);
		for (int i = 0; i < 5; ++i) win(-3 + 1.5 * i);
		run(0.6);
	}
	EXPECT_NE(tray.door(), Tray::SHUT);
	run(3.5);
	EXPECT_EQ(tray.door(), Tray::SHUT);
	EXPECT_EQ(tray.coins_in_tray(), 0);
	EXPECT_EQ(tray.height_at(0, 6.5), 0);
}

TEST_F(TrayTest, OpensOnceAfterAClearedRoundAndCatchesNothingMeanwhile) {
	run(0.1);
	scene.run.round_cleared(1);
	run(0.4);
	EXPECT_EQ(tray.door(), Tray::SHUT);
	auto& light = static_cast<Drawn&>(*tray.child("PitLight"));
	EXPECT_FALSE(light.visible()) << "it would shine through the slit between the doors";
	run(0.2);
	EXPECT_EQ(tray.door(), Tray::OPENING);
	EXPECT_TRUE(light.visible());
	scene.run.round_cleared(2);
	win();
	run(3);
	EXPECT_EQ(tray.door(), Tray::SHUT);
	EXPECT_FALSE(light.visible());
	EXPECT_EQ(tray.coins_in_tray(), 0);
}

TEST_F(TrayTest, CatchesOnlyInFrontOfTheBed) {
	win(0, 5.45);
	run(1.5);
	EXPECT_EQ(tray.coins_in_tray(), 9);
}
