#include "src/dig/game/rig/dig_way_home.h"
#include "tests/src/dig/game/mine.h"

#include <gmock/gmock.h>

namespace {
using Dig = DigData;
constexpr Vec2i LEFT(-1, 0), RIGHT(1, 0), UP(0, -1), DOWN(0, 1);
}  // namespace

TEST(DigDriving, ANewGameStandsInTheYard) {
	const DigGame game;
	EXPECT_EQ(game.state, DigGame::TOPSIDE);
	EXPECT_EQ(game.pos, Vec2(16.5, -0.3705));
	EXPECT_EQ(game.fuel, 20);
	EXPECT_EQ(game.hull, 40);
	EXPECT_EQ(game.money, 0);
	EXPECT_EQ(game.depth_m(), 0);
	for (const DigRecord::Job& job : game.jobs) EXPECT_NE(job.text, "");
}

TEST(DigDriving, EqualSeedsAndInputsGiveEqualGames) {
	auto play = [] {
		DigGame game(77);
		game.leave_topside();
		Random thumb(5);
		for (int i = 0; i < 6000; ++i) {
			if (i % 40 == 0) game.stick = Vec2(thumb.real(-1, 1), thumb.real(-0.4, 1));
			game.advance(DigGame::DT);
			if (game.state == DigGame::WRECK) game.tow_home();
			if (game.state == DigGame::TOPSIDE) game.leave_topside();
		}
		return std::tuple(game.pos.x, game.pos.y, game.fuel, game.hull, game.earned, game.deepest, game.rng.state(), game.world->to_blob());
	};
	EXPECT_EQ(play(), play());
}

TEST(DigDriving, AStickPushedIntoRockDigsAndGoesOn) {
	Mine mine;
	mine.stand(16, 10);
	mine.game.stick = Vec2(0, 1);
	EXPECT_EQ(mine.until([&] { return mine.kind(16, 12) == Dig::EMPTY; }), 37) << "18 ticks for each tile of topsoil";
	mine.game.stick = Vec2(-1, 0);
	EXPECT_GT(mine.until([&] { return mine.at() == Vec2i(13, 13); }), 0);
	EXPECT_EQ(mine.kind(14, 13), Dig::EMPTY);
	EXPECT_LT(mine.game.fuel, 20);
}

TEST(DigDriving, TheDrillAsksForItsTier) {
	Mine mine;
	mine.stand(16, 10);
	mine.kind(16, 11) = Dig::GRANITE;
	std::vector<int> refused;
	mine.game.too_hard.connect([&](int, int, int need) { refused.push_back(need); });
	mine.game.stick = Vec2(0, 1);
	mine.run(5);
	EXPECT_EQ(refused, std::vector<int>(5, 1));
	EXPECT_EQ(mine.at(), Vec2i(16, 10));
}

TEST(DigDriving, AHardLandingCostsTheHullButNotOnTheGroundLine) {
	Mine mine;
	mine.open(10, 10, 1, 40);
	mine.stand(10, 10);
	mine.run(300);
	EXPECT_EQ(mine.at(), Vec2i(10, 49));
	EXPECT_NEAR(mine.game.hull, 30, 1e-4);
	mine.stand(20, -9);
	mine.run(300);
	EXPECT_NEAR(mine.game.pos.y, DigGame::SURFACE, 1e-6);
	EXPECT_NEAR(mine.game.hull, 30, 1e-4);
}

TEST(DigDriving, ThrustLiftsRoundACorner) {
	Mine mine;
	mine.open(10, 14, 5, 1);
	mine.open(12, 5, 1, 10);
	mine.stand(11, 14);
	mine.game.stick = Vec2(0, -1);
	EXPECT_GT(mine.until([&] { return mine.at() == Vec2i(12, 6); }, 300), 0) << "the opening is a column aside";
	EXPECT_GT(mine.game.thrusting, 0.99);
}

// It may reach into the rig's side, or be all around it where lava met water.
TEST(DigDriving, NewRockNeverThrowsTheRigAbout) {
	for (double x : {10.35, 10.5, 10.65})
		for (Vec2i way : {Vec2i(0, 0), LEFT, RIGHT}) {
			Mine mine;
			mine.open(5, 20, 11);
			mine.stand(10, 20);
			mine.game.pos.x = static_cast<float>(x);
			mine.kind(x < 10.5 ? 9 : x > 10.5 ? 11 : 10, 20) = Dig::GRAVEL;
			mine.game.stick = Vec2(way) * 0.5;  // not so hard that it digs
			Vec2 before = mine.game.pos;
			for (int tick = 0; tick < 60; ++tick) {
				mine.run(1);
				EXPECT_LT(glm::distance(std::exchange(before, mine.game.pos), mine.game.pos), 0.1) << x << " " << way.x;
			}
			EXPECT_EQ(mine.game.row(), 20);
			mine.game.stick = Vec2(0, 1);
			EXPECT_GT(mine.until([&] { return mine.game.row() > 20; }, 60), 0) << "and it can dig on";
		}
}

TEST(DigDriving, DrillingBurnsFromWhereTheTickBegan) {
	Mine mine;
	mine.stand(10, -1);
	mine.game.stick = Vec2(0, 1);
	ASSERT_GT(mine.until([&] { return mine.game.underground(); }), 0);
	EXPECT_EQ(mine.game.fuel, 20) << "nothing burns above ground";
	mine.run(1);
	EXPECT_NEAR(mine.game.fuel, 20 - DigGame::BURN_DIG / 60, 1e-9);
}

// ---- The pad

TEST(DigPad, ATapIsOneStepAndAlwaysDone) {
	Mine mine;
	mine.open(5, 10, 10, 1);
	mine.stand(10, 10);
	mine.game.pad.press(LEFT);
	mine.run(1);
	mine.game.pad.release();
	mine.run(120);
	EXPECT_EQ(mine.game.pos.x, 9.5f);
	mine.game.pad.press(DOWN);
	mine.game.pad.release();
	mine.run(60);
	EXPECT_EQ(mine.at(), Vec2i(9, 11));
	mine.run(60);
	EXPECT_EQ(mine.at(), Vec2i(9, 11)) << "one step only";
}

TEST(DigPad, AHeldArrowRunsOnAndStopsAtTheNextTile) {
	Mine mine;
	mine.open(3, 10, 20, 1);
	mine.stand(4, 10);
	mine.game.pad.press(RIGHT);
	EXPECT_GT(mine.until([&] { return mine.game.pos.x > 9.6; }, 400), 0);
	mine.game.pad.release();
	mine.run(60);
	EXPECT_EQ(mine.game.pos.x, 10.5f);
	mine.game.pad.press(RIGHT);
	EXPECT_GT(mine.until([&] { return mine.at().x == 24; }, 1200), 0) << "and digs on where the rock begins";
}

// Into a tile after the first, which is well under way.
static bool digs_on_down(Mine& mine) {
	mine.game.pad.press(DOWN);
	return mine.until([&] { return mine.game.state == DigGame::DIG && mine.game.stood == mine.game.dig_from && mine.game.dig_t > 0.7; }) > 0;
}

TEST(DigPad, LettingGoRunsALaterDigBack) {
	Mine mine;
	mine.stand(10, 12);
	ASSERT_TRUE(digs_on_down(mine));
	const int row = mine.game.dig_tile.y;
	const double cut = mine.game.dig_t;
	mine.game.pad.release();
	mine.run(2);
	EXPECT_EQ(mine.game.state, DigGame::DIG);
	EXPECT_LT(mine.game.dig_t, cut);
	mine.run(10);
	EXPECT_EQ(mine.game.state, DigGame::DRIVE);
	EXPECT_EQ(mine.at(), Vec2i(10, row - 1));
	EXPECT_EQ(mine.kind(10, row), Dig::ROCK);

	ASSERT_TRUE(digs_on_down(mine));
	const int next = mine.game.dig_tile.y;
	mine.game.pad.release();
	mine.run(1);
	mine.game.pad.press(DOWN);
	mine.game.pad.release();
	mine.run(40);
	EXPECT_EQ(mine.at(), Vec2i(10, next)) << "pressed again in time, it is finished";
}

TEST(DigPad, RockBehindTheRigLeavesNoWayBack) {
	Mine mine;
	mine.stand(10, 12);
	ASSERT_TRUE(digs_on_down(mine));
	const int row = mine.game.dig_tile.y;
	mine.kind(10, row - 1) = Dig::GRAVEL;
	EXPECT_EQ(mine.game.trip_snapshot()["trip"]["state"].whole(), DigGame::DIG);
	mine.game.pad.release();
	mine.run(60);
	EXPECT_EQ(mine.at(), Vec2i(10, row)) << "so the dig is finished";
}

TEST(DigPad, TheGroundLineHoldsTheRigUntilDownIsPressed) {
	for (bool open : {false, true}) {
		Mine mine;
		if (open) mine.open(18, 0, 1, 3);
		mine.stand(19, -1);
		mine.game.pad.press(LEFT);
		mine.game.pad.release();
		mine.run(90);
		EXPECT_EQ(mine.game.pos, Vec2(18.5, DigGame::SURFACE));
		mine.game.pad.press(DOWN);
		mine.game.pad.release();
		mine.run(90);
		EXPECT_EQ(mine.at(), Vec2i(18, open ? 2 : 0));
	}
}

TEST(DigPad, AStepOwedDuringAnotherIsTakenAfterIt) {
	Mine mine;
	mine.stand(10, 12);
	mine.game.pad.press(DOWN);
	mine.run(5);
	mine.game.pad.press(RIGHT);
	mine.game.pad.release();
	mine.run(60);
	EXPECT_EQ(mine.at(), Vec2i(11, 13));
}

TEST(DigPad, TheRigPausesBesideWhatIsWorthIt) {
	for (auto [find, ticks] : {std::pair{0, 18}, {1, 49}}) {  // from one broken tile to the next
		Mine mine;
		mine.stand(10, 12);
		mine.find(11, 15) = static_cast<uint8_t>(find);
		std::vector<Vec2i> seen;
		mine.game.lingered.connect([&](int c, int r) { seen.emplace_back(c, r); });
		mine.game.pad.press(DOWN);
		ASSERT_GT(mine.until([&] { return mine.kind(10, 15) == Dig::EMPTY; }), 0);
		EXPECT_EQ(mine.until([&] { return mine.kind(10, 16) == Dig::EMPTY; }), ticks);
		EXPECT_EQ(seen, find ? std::vector{Vec2i(11, 15)} : std::vector<Vec2i>());
	}
}

TEST(DigPad, UpFliesAndTheRigHoversAMomentAfter) {
	Mine mine;
	mine.open(8, 5, 6, 20);
	mine.stand(10, 24);
	mine.game.pad.press(UP);
	mine.run(60);
	mine.game.pad.release();
	mine.run(36);
	EXPECT_LT(std::abs(mine.game.vel.y), 0.2);
	mine.run(120);
	EXPECT_EQ(mine.at().y, 24);
}

// ---- The way home

TEST(DigWayHome, LeadsThroughAirAndWaterToTheStore) {
	Mine mine;
	mine.open(10, 0, 1, 6);
	mine.open(10, 5, 3, 1);
	mine.kind(10, 3) = Dig::WATER;
	mine.stand(12, 5);
	DigWayHome home(mine.game);
	const std::vector<Vec2> way = home.find();
	EXPECT_FALSE(home.blocked());
	EXPECT_EQ(way.size(), 1u + 7 + 2);
	EXPECT_EQ(way.back(), Vec2(13.6, -0.3705));
	EXPECT_EQ(way[way.size() - 2], Vec2(10.5, -0.3705));
	EXPECT_NEAR(home.fuel(), 1.3 * (6.0 / 4.6 * 0.8 + (2 + 3.1) / 3.2 * 0.32), 1e-4);
	mine.kind(10, 3) = Dig::LAVA;
	mine.game.items[DigGame::DYNAMITE] = 1;
	EXPECT_EQ(home.find().back(), Vec2(10.5, 4.5));
	EXPECT_EQ(home.ways_out(), (std::vector<std::string_view>{"dynamite", "tow"}));
	mine.stand(12, -1);
	EXPECT_EQ(home.find().size(), 2u);
	EXPECT_TRUE(home.ways_out().empty());
}
