#include "tests/src/dig/game/mine.h"

#include <gtest/gtest.h>

namespace {

using Dig = DigData;

// A shaft from the ground down to a pool of lava, in rock where a good rig gets through; the rig is well on its way down.
struct Shaft : Mine {
	static constexpr int C = 10, TOP = 300, POOL = 340;
	DigBot bot;

	Shaft() {
		open(C, 0, 1, POOL);
		for (int r = POOL; r < POOL + 4; ++r) kind(C, r) = Dig::LAVA;
		game.tiers.fill(7);
		game.hull = game.max_hull();
		game.fuel = game.tank();
		stand(C, TOP);
	}
	void play(int ticks) {
		while (ticks-- > 0) {
			bot.step(game);
			run(1);
		}
	}
};

}  // namespace

TEST(DigBot, PlaysAnHourAndGetsOn) {
	DigGame game(2);
	play(game, 3600 * 60);
	EXPECT_GT(game.trips, 10);
	EXPECT_GT(game.deepest, 150);
	EXPECT_GT(game.tiers[0], 2);
	EXPECT_LT(game.wrecks, game.trips);
}

TEST(DigBot, DoesNotTakeLavaForAFloor) {
	Shaft shaft;
	shaft.find(Shaft::C + 1, Shaft::POOL - 1) = 12;  // right above the pool: nobody can dig there from the shaft,
	shaft.open(Shaft::C + 1, Shaft::POOL - 15);      // but from a ledge
	shaft.play(1200);
	EXPECT_EQ(shaft.game.hull, shaft.game.max_hull());
}

// Bedrock on both sides, and lava below: a gap far up leads out, and without one only the lava does.
TEST(DigBot, LooksForAnotherWayBeforeItGoesHomeWithNothing) {
	for (const bool gap : {true, false}) {
		Shaft shaft;
		for (int r = 0; r < Shaft::POOL + 4; ++r) shaft.kind(Shaft::C - 1, r) = shaft.kind(Shaft::C + 1, r) = Dig::FLOOR;
		if (gap) shaft.kind(Shaft::C + 1, Shaft::TOP) = Dig::EMPTY;
		shaft.stand(Shaft::C, Shaft::POOL - 5);
		double least = shaft.game.max_hull();
		for (int tick = 0; tick < 1200; ++tick) {
			shaft.play(1);
			least = std::min(least, shaft.game.hull);
		}
		EXPECT_FALSE(shaft.bot.going_home);
		EXPECT_EQ(least == shaft.game.max_hull(), gap);
		EXPECT_GT(gap ? std::abs(shaft.at().x - Shaft::C) : shaft.at().y - Shaft::POOL, 0);
	}
}

// What it fears may already be all around it.
TEST(DigBot, LeavesADangerInsteadOfCallingTheTow) {
	Mine mine;
	mine.open(5, 700, 12, 2);
	mine.open(16, 0, 1, 702);
	for (int c = 9; c < 12; ++c) mine.kind(c, 699) = Dig::RIGGED;
	mine.stand(10, 701);
	mine.game.tiers.fill(9);
	mine.game.fuel = mine.game.tank();
	mine.game.hull = mine.game.max_hull();
	DigBot bot;
	for (int tick = 0; tick < 100; ++tick) {
		bot.step(mine.game);
		mine.game.advance(DigGame::DT);
	}
	EXPECT_EQ(bot.tows, 0);
	EXPECT_EQ(mine.game.hull, mine.game.max_hull());
	EXPECT_GT(mine.game.ticks, 85);
}

// A shaft that ends in bedrock, with a ledge above, in a claim that holds nothing.
TEST(DigBot, GoesAroundADeadEndAndNeverBackToNothing) {
	for (const bool ledge : {true, false}) {
		Mine mine;
		DigGame& game = mine.game;
		mine.open(16, 0, 1, 701);
		if (ledge) mine.open(17, 695);
		for (int r = 0; r < 716; ++r) mine.kind(12, r) = mine.kind(21, r) = Dig::FLOOR;
		for (int c = 12; c < 22; ++c) mine.kind(c, 715) = Dig::FLOOR;
		mine.kind(15, 700) = mine.kind(17, 700) = mine.kind(16, 701) = Dig::FLOOR;
		mine.stand(16, 700);
		game.tiers.fill(9);
		game.fuel = game.tank();
		game.hull = game.max_hull();
		game.gadgets[DigRecord::DOCK] = true;
		game.items[DigRecord::BEACON] = 1;
		DigBot bot;
		int deepest = 0;
		for (int tick = 0; tick < 60 * 60 && !bot.going_home; ++tick) {
			bot.step(game);
			game.advance(DigGame::DT);
			deepest = std::max(deepest, game.row());
		}
		EXPECT_TRUE(bot.going_home);
		EXPECT_EQ(deepest, ledge ? 714 : 700);
		EXPECT_EQ(game.beacon.x, -1) << "there is nothing to come back for";
	}
}
