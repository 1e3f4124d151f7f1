#include "tests/src/dig/game/mine.h"

#include <gmock/gmock.h>

using Dig = DigData;
using Line = DigData::Line;

// ---- Rocks

TEST(DigRocks, LooseTilesWaitAndComeDownOneAfterTheOther) {
	Mine mine;
	mine.stand(20, 30);
	mine.open(10, 30, 1, 6);
	mine.kind(10, 28) = mine.kind(10, 29) = Dig::GRAVEL;
	mine.game.loosen(10, 28);
	EXPECT_EQ(mine.game.rocks_live, 0) << "it has a footing";
	mine.game.loosen(10, 29);
	mine.game.loosen(10, 29);
	EXPECT_EQ(mine.game.rocks_live, 1);
	EXPECT_EQ(mine.until([&] { return mine.kind(10, 29) == Dig::EMPTY; }), 33);
	EXPECT_EQ(mine.game.rocks_live, 2);
	mine.run(200);
	EXPECT_EQ(mine.game.rocks_live, 0);
	EXPECT_EQ(mine.kind(10, 35), Dig::GRAVEL);
	EXPECT_EQ(mine.kind(10, 34), Dig::GRAVEL);
}

TEST(DigRocks, ARockHitsTheRigAndLeavesNothing) {
	for (int from : {DigGame::ROCK_RIG, DigGame::ROCK_ROOF}) {
		Mine mine;
		mine.open(10, 56, 1, 5);
		mine.stand(10, 60);
		mine.kind(10, 55) = Dig::GRAVEL;
		mine.game.hull = 16;
		mine.game.loosen(10, 55, from);
		mine.run(120);
		EXPECT_NEAR(mine.game.hull, from == DigGame::ROCK_RIG ? 8 : 14, 1e-4) << "a hollow's roof leaves a third of the hull";
		EXPECT_EQ(mine.kind(10, 60), Dig::EMPTY);
	}
}

TEST(DigRocks, ANarrowMissPays) {
	for (auto [column, pays] : {std::pair{11, true}, {12, false}}) {  // beside the rig, and a tile farther
		Mine mine;
		mine.open(9, 30, 5, 1);
		mine.stand(10, 30);
		mine.open(column, 26, 1, 4);
		mine.kind(column, 25) = Dig::GRAVEL;
		mine.game.loosen(column, 25, DigGame::ROCK_QUAKE);
		mine.run(120);
		EXPECT_EQ(mine.game.trip_shaves, pays);
		EXPECT_EQ(mine.game.money > 0, pays);
	}
}

TEST(DigRocks, FallIntoAPoolAndStayOnTop) {
	Mine mine;
	mine.stand(20, 30);
	mine.open(10, 30, 1, 3);
	mine.kind(10, 33) = mine.kind(10, 34) = Dig::WATER;
	mine.kind(10, 29) = Dig::BONE;
	mine.game.loosen(10, 29);
	mine.run(200);
	EXPECT_EQ(mine.kind(10, 33), Dig::GRAVEL);
	EXPECT_EQ(mine.kind(10, 34), Dig::WATER);
}

// ---- Quakes

TEST(DigQuakes, AreToldInTimeAndBringTheRoofDown) {
	for (bool sleeper : {false, true}) {
		Mine mine;
		mine.open(2, 380, 26, 2);
		mine.stand(15, 381);
		mine.tier(Line::COOLER, 1);
		mine.game.marks[DigGame::LIGHT_SLEEPER] = sleeper;
		mine.game.fuel = 1e9;
		int told_at = -1, struck_at = -1;
		double share = 0;
		mine.game.quake_warned.connect([&] { told_at = int(mine.game.ticks); });
		mine.game.quake_struck.connect([&](double strength) {
			struck_at = int(mine.game.ticks);
			share = strength;
		});
		ASSERT_GT(mine.until([&] { return struck_at > 0; }, 60 * 3000), 0);
		EXPECT_EQ(struck_at - told_at, sleeper ? 301 : 151);
		EXPECT_GT(share, 0.2);
		EXPECT_GT(mine.game.rocks_live, 0);
	}
}

TEST(DigQuakes, NoneComeWhereTheGroundIsQuiet) {
	for (auto [row, twist] : {std::pair{100, -1}, {380, 4}}) {
		Mine mine(1, twist);
		mine.stand(15, row);
		const uint64_t before = mine.game.rng.state();
		mine.run(100);
		EXPECT_EQ(mine.game.rng.state(), before) << "nothing is drawn";
	}
}

// ---- Gas

TEST(DigGas, RisesDriftsAndFades) {
	Mine mine;
	mine.stand(20, 30);
	mine.open(10, 30);
	int faded = 0;
	mine.game.gas_faded.connect([&] { ++faded; });
	mine.game.release_gas(10, 30);
	mine.run(120);
	EXPECT_NEAR(mine.game.clouds[0].at.y, 30.3, 0.01) << "under a roof it rests";
	EXPECT_EQ(mine.until([&] { return faded > 0; }), 2401 - 120);
	EXPECT_EQ(mine.game.clouds_live, 0);
	for (int i = 0; i < 9; ++i) mine.game.release_gas(10, 30);
	EXPECT_EQ(mine.game.clouds_live, 8);
	EXPECT_EQ(faded, 1);
}

TEST(DigGas, BurnsAtTheThrustersAndAtLava) {
	Mine mine;
	mine.open(8, 100, 5, 3);
	mine.stand(10, 102);
	mine.game.release_gas(10, 101);
	mine.run(10);
	EXPECT_EQ(mine.game.clouds_live, 1);
	mine.game.stick = Vec2(0, -1);
	mine.run(2);
	EXPECT_EQ(mine.game.clouds_live, 0);
	EXPECT_LT(mine.game.hull, 30);
	EXPECT_EQ(mine.game.last_hurt, DigGame::Hurt::GAS);

	mine.stand(10, 102);
	mine.open(20, 100);
	mine.kind(20, 101) = Dig::LAVA;
	mine.game.release_gas(20, 100);
	mine.run(1);
	EXPECT_EQ(mine.game.clouds_live, 0);
}

// ---- Creatures

TEST(DigCreatures, DriftersBiteAStillRigAndFleeItsBurners) {
	Mine mine;
	mine.open(5, 260, 15, 3);
	mine.stand(10, 262);
	const int i = mine.game.spawn_creature(Dig::DRIFTER, Vec2(13.5, 262.5));
	std::vector<int> bites;
	mine.game.creature_hit.connect([&] { bites.push_back(int(mine.game.ticks)); });
	ASSERT_GT(mine.until([&] { return bites.size() == 2; }, 1000), 0);
	EXPECT_EQ(bites[1] - bites[0], 73);
	EXPECT_NEAR(mine.game.hull, 32, 1e-6);
	mine.game.stick = Vec2(0, -1);
	mine.run(2);
	EXPECT_EQ(mine.game.beasts[i].mood, Dig::FLEEING);
	mine.game.tow_home();
	EXPECT_EQ(mine.game.beasts_live, 0);
}

TEST(DigCreatures, BurrowersEatTheirWayAndBiteOnce) {
	Mine mine;
	mine.stand(10, 480);
	mine.tier(Line::COOLER, 1);
	mine.game.fuel = 1e9;
	mine.game.spawn_creature(Dig::BURROWER, Vec2(15.5, 480.5));
	int eaten = 0, bites = 0;
	mine.game.burrow_dug.connect([&] { ++eaten; });
	mine.game.creature_hit.connect([&] { ++bites; });
	ASSERT_GT(mine.until([&] { return bites > 0; }, 2000), 0);
	EXPECT_GE(eaten, 4);
	EXPECT_EQ(mine.game.beasts[0].mood, Dig::FLEEING);
}

TEST(DigCreatures, DimmersDrinkTheLampAndShyFromIt) {
	Mine mine;
	mine.tier(Line::HULL, 7);
	mine.game.hull = mine.game.max_hull();
	mine.stand(10, 1000);
	mine.game.facing = -1;
	const double lit = mine.game.lamp();
	mine.game.spawn_creature(Dig::DIMMER, Vec2(13, 1000.5));
	mine.run(120);
	EXPECT_LT(mine.game.lamp(), lit * 0.7);
	mine.game.facing = 1;
	mine.run(1);
	EXPECT_EQ(mine.game.beasts[0].mood, Dig::FLEEING);
	EXPECT_EQ(mine.until([&] { return mine.game.beasts[0].mood != Dig::FLEEING; }), 49);
}

TEST(DigCreatures, AppearWhereTheyLive) {
	Mine mine;
	mine.open(1, 255, 28, 20);
	mine.stand(15, 274);
	mine.game.fuel = 1e9;
	std::vector<int> kinds;
	mine.game.creature_spawned.connect([&](int, int kind) { kinds.push_back(kind); });
	mine.run(180);
	EXPECT_TRUE(kinds.empty());
	mine.run(181 * 6);
	EXPECT_THAT(kinds, testing::Each(int(Dig::DRIFTER)));
	EXPECT_GT(kinds.size(), 1u);
}

// ---- Traps

TEST(DigTraps, AWholeStretchComesDownBehindAPassingRig) {
	Mine mine;
	mine.open(5, 700, 12, 2);
	for (int c = 5; c < 17; ++c) mine.kind(c, 699) = Dig::TIMBER;
	for (int c = 9; c < 12; ++c) mine.kind(c, 699) = Dig::RIGGED;
	mine.stand(10, 701);
	mine.tier(Line::COOLER, 3);
	int sprung = 0;
	mine.game.trap_sprung.connect([&] { ++sprung; });
	mine.run(1);
	EXPECT_EQ(mine.game.traps_live, 3);
	EXPECT_EQ(mine.until([&] { return sprung == 3; }), 85);
	mine.run(200);
	EXPECT_LT(mine.game.hull, 20);
	EXPECT_EQ(mine.kind(9, 701), Dig::GRAVEL);
}

// ---- Hollows

namespace {

// The rig stands below a hollow whose shell is as it was carved.
int below_hollow(Mine& mine, int i) {
	mine.game.world->stamp_hollow(i);
	mine.game.roofs[i].state = DigGame::HOLLOW_SEALED;
	const DigGround::Hollow& hollow = mine.game.world->hollows[i];
	mine.stand(hollow.x, hollow.y + hollow.h + 1);
	return i;
}

}  // namespace

TEST(DigHollows, HumOpenCreakAndFall) {
	Mine mine;
	const int i = below_hollow(mine, 0);
	const DigGround::Hollow hollow = mine.game.world->hollows[i];
	EXPECT_GT(mine.game.hollow_hum(), 0.8);
	EXPECT_TRUE(mine.game.hollow_hidden(hollow.x - 1, hollow.y));
	int creaks = 0, fell = -1;
	mine.game.hollow_creaked.connect([&] { ++creaks; });
	mine.game.hollow_fell.connect([&](int, bool hit) { fell = hit; });
	mine.game.items[DigGame::DYNAMITE] = 1;
	ASSERT_TRUE(mine.game.kit.use(DigGame::DYNAMITE));
	EXPECT_EQ(mine.game.hollow_hum(), 0);
	EXPECT_NEAR(mine.game.hollow_clock(i), 4.5, 1e-6);
	mine.kind(hollow.x, hollow.y + hollow.h) = Dig::ROCK;
	mine.stand(hollow.x, hollow.y + hollow.h - 1);
	mine.run(269);
	EXPECT_EQ(creaks, 5);
	EXPECT_EQ(fell, -1);
	mine.run(2);
	EXPECT_EQ(fell, 1);
	EXPECT_EQ(mine.game.hollow_clock(i), 0);
	mine.run(120);
	EXPECT_NEAR(mine.game.hull, 40 - 6, 1e-4);
}

TEST(DigHollows, SettleHarmlesslyOnceTheRigIsGone) {
	Mine mine;
	const int i = below_hollow(mine, 0);
	const DigGround::Hollow hollow = mine.game.world->hollows[i];
	mine.game.items[DigGame::DYNAMITE] = 1;
	mine.game.kit.use(DigGame::DYNAMITE);
	mine.game.tow_home();
	EXPECT_EQ(mine.game.hollow_clock(i), 0);
	EXPECT_EQ(mine.game.rocks_live, 0);
	EXPECT_EQ(mine.game.world->kind_at(hollow.x, hollow.y - 1), Dig::EMPTY);
	for (const auto& tile : mine.game.world->ring_tiles(i)) EXPECT_NE(mine.game.world->kind_at(tile.at.x, tile.at.y), Dig::HOLLOW);
}
