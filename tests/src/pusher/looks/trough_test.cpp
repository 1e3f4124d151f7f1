#include "src/pusher/looks/trough.h"

#include "src/prizes/things/things.h"

#include <gtest/gtest.h>

namespace {

Vec3 seen(Coin::Fate fate, const Vec3& at) {
	auto coin = Coin::create();
	coin->fate = fate;
	coin->set_position(at);
	return Trough::seen(*coin).origin;
}

}  // namespace

TEST(Trough, CoinsAreSeenWhereTheyAreUntilTheyMeetAWall) {
	for (const Vec3& at : {Vec3(3.4, 0.1, 5.4), Vec3(0, 5, 20), Vec3(3.9, 0, 4), Vec3(-2, -0.3, 6.4)}) EXPECT_EQ(seen(Coin::ON_TABLE, at), at);
	EXPECT_EQ(seen(Coin::WON, {1, -1.5, 6.5}), Vec3(1, -1.5, 6.5));
	EXPECT_EQ(seen(Coin::LOST, {-4.05, -1.5, 4.4}).z, 4.4f);
}

TEST(Trough, WhatFliesFartherComesBackWithoutALeap) {
	constexpr double STEP = 0.01, WALL = 7.7 - Coin::RADIUS, TURNS = 7.255;
	double before = 6;
	for (double z = 6 + STEP; z < 10; z += STEP) {
		const double now = seen(Coin::WON, {0, -1.5, z}).z;
		EXPECT_LT(now, WALL + 1e-5);
		EXPECT_EQ(now > before, z < TURNS) << z;
		EXPECT_NEAR(now, before, 1.01 * STEP) << z;
		before = now;
	}
}

TEST(Trough, LostCoinsStayInTheirGutter) {
	for (int side : {-1, 1})
		for (double x = 3; x < 7; x += 0.1)
			for (double z = 3.2; z < 7; z += 0.1) {
				const Vec3 at = seen(Coin::LOST, {side * x, -2, z});
				EXPECT_GE(at.x * side, 4 - 1e-5) << x;
				EXPECT_LE(at.x * side, 4.1 + 1e-5) << x;
				EXPECT_LE(at.z, 4.94 + 1e-5) << z;
			}
}

TEST(Trough, EveryPrizeFindsAPlaceInTheTray) {
	for (int thing = 0; thing < Things::count(); ++thing) {
		const Outline outline(Coin::PRIZE, thing, Things::size_of(thing));
		for (double turn = 0; turn < TAU; turn += 0.7)
			EXPECT_TRUE(Trough::fits_tray(outline, Trough::along_tray(outline, turned(Vec3(0, turn, 0)), Basis(1)))) << Things::id_of(thing).text();
	}
}
