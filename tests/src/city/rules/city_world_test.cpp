/*
 * Checks the rules of the land itself: what a new town looks like, which plots can be bought, what
 * may stand on which tile, what it costs and what is spared when things are knocked down. Refusals
 * come as text and an empty text means yes, so the tests compare the very words and then make sure
 * that placing agrees with them. Most tests use a bare town with 1,000,000 in the till, which
 * makes each price readable as a difference. The last test covers the lines and boxes of tiles
 * that strokes are made of.
 */
#include "tests/src/city/rules/bare_town.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using D = CityData;

// ---- Land

TEST(CityWorld, ANewTownHasTheMiddleAndARiver) {
	// The land is drawn from the seed, so the promises are tested on thirty of them.
	for (int seed = 1; seed <= 30; ++seed) {
		CityWorld town(seed);
		EXPECT_EQ(town.money, 1500);
		EXPECT_EQ(town.plots_owned(), 4);
		// Plots are 8 by 8 tiles, and the four in the middle cover 8 to 23 both ways.
		EXPECT_TRUE(town.owns(8, 8) && town.owns(23, 23) && !town.owns(7, 8) && !town.owns(24, 23));
		for (int y = 0; y < D::H; ++y) {
			int wet = 0;
			for (int x = 0; x < D::W; ++x) wet += town.kind_at(x, y) == D::WATER;
			EXPECT_TRUE(wet >= 2 && wet <= 3) << seed << " row " << y;
		}
		EXPECT_EQ(town.kind_at(13, 16), D::GRASS);
		EXPECT_GT(std::ranges::count(town.kind, D::TREES), 20);
	}
}

TEST(CityWorld, LandIsBoughtPlotByPlot) {
	CityWorld town;
	std::vector<Vec2i> heard;
	town.bought.connect([&](int px, int py) { heard.push_back({px, py}); });
	EXPECT_EQ(town.land_refusal(0, 0), "not beside your land");
	EXPECT_EQ(town.land_refusal(1, 1), "yours already");
	EXPECT_EQ(town.land_refusal(1, -1), "off the map");
	EXPECT_EQ(town.land_refusal(1, 0), "");
	// The land itself is not refused here; money is a separate check, made when buying. The plot
	// costs 2000, as 4599 - 2599 shows below.
	EXPECT_FALSE(town.buy_land(1, 0));  // 1500 are too few
	town.money = 4599;
	EXPECT_TRUE(town.buy_land(1, 0));
	EXPECT_EQ(town.money, 2599);
	EXPECT_EQ(town.land_refusal(0, 0), "");
	// It now lies beside owned land, but the 2599 left are too few for it, so no second signal may
	// be heard.
	EXPECT_FALSE(town.buy_land(0, 0));
	EXPECT_THAT(heard, ElementsAre(Vec2i(1, 0)));
}

// ---- What may stand where

TEST(CityWorld, TheFirstReasonAgainstAToolIsTold) {
	BareTown town;
	// Takes away the plot with tiles 0 to 7 both ways. The water at (3, 3) lies in it, which shows
	// that ownership is judged before the ground.
	town.owned[0] = 0;
	town.put(D::WATER, 3, 3);
	town.put(D::WATER, 10, 10);
	town.put(D::TREES, 11, 10);
	town.put(D::RUBBLE, 12, 10);
	town.put(D::COM, 13, 10);
	town.put(D::COM, 14, 10, 1);
	town.put(D::POWER, 15, 10);
	town.put(D::POWER, 16, 10, 1);
	town.put(D::PARK, 17, 10);
	const struct {
		int what, x, y;
		std::string_view why;
	} rows[] = {
		{D::ROAD, -1, 0, "off the map"}, {D::GRASS, 3, 3, "not your land"}, {D::GRASS, 10, 10, "water"}, {D::ROAD, 10, 10, "water"},
		{D::GRASS, 9, 9, "nothing there"}, {D::GRASS, 11, 10, ""}, {D::RES, 11, 10, ""}, {D::RES, 12, 10, "rubble: doze it first"},
		{D::GRASS, 12, 10, ""}, {D::RES, 13, 10, ""}, {D::COM, 13, 10, "already there"}, {D::RES, 14, 10, "in the way"}, {D::GRASS, 14, 10, ""},
		{D::POWER, 15, 10, ""}, {D::POWER, 16, 10, "as big as it gets"}, {D::FIRE, 15, 10, "in the way"}, {D::PARK, 17, 10, "already there"},
	};
	// Each row is tried on a fresh copy, so that one placement can't change the answer for the
	// next. The copy has its full till, and less than 1,000,000 afterwards means that something
	// was paid.
	for (const auto& row : rows) {
		EXPECT_EQ(town.refusal(row.what, row.x, row.y), row.why) << row.what << " on " << row.x << ", " << row.y;
		BareTown copy;
		copy.kind = town.kind;
		copy.level = town.level;
		copy.owned = town.owned;
		EXPECT_EQ(copy.place(row.what, row.x, row.y), row.why.empty());
		EXPECT_EQ(copy.money < 1'000'000, row.why.empty());
	}
}

TEST(CityWorld, BuildingCostsAndKnockingDownGivesNothingBack) {
	BareTown town;
	town.put(D::TREES, 5, 5);
	// The rows build on one another tile by tile: the second POWER at 6 makes the first one
	// bigger, for three times its price, and the GRASS after it costs 5 more and refunds nothing.
	const struct {
		int what, x, price, kind, level;
	} rows[] = {{D::RES, 5, 20, D::RES, 0}, {D::ROAD, 5, 15, D::ROAD, 0}, {D::GRASS, 5, 5, D::GRASS, 0}, {D::POWER, 6, 500, D::POWER, 0},
	            {D::POWER, 6, 1500, D::POWER, 1}, {D::GRASS, 6, 5, D::GRASS, 0}, {D::FIRE, 7, 400, D::FIRE, 0}, {D::FIRE, 7, 1200, D::FIRE, 1}};
	for (const auto& row : rows) {
		const int64_t before = town.money;
		ASSERT_TRUE(town.place(row.what, row.x, 5));
		EXPECT_EQ(before - town.money, row.price);
		EXPECT_EQ(town.kind_at(row.x, 5), row.kind);
		EXPECT_EQ(town.level_at(row.x, 5), row.level);
	}
	// These aren't tools of the plain kind: landmarks and civics have calls of their own, and the
	// others can't be built at all.
	for (int what : {int(D::LANDMARK), int(D::CIVIC), int(D::WATER), int(D::RUBBLE), D::LOOK, D::LAND, 99}) EXPECT_FALSE(town.place(what, 20, 20)) << what;

	town.owned[3] = 0;
	const CityWorld::TileList row = CityWorld::line({5, 5}, {31, 5});
	// The line from 5 to 31 has 27 tiles. Eight lie in the plot given up above and one holds the
	// fire station, which leaves 18.
	EXPECT_EQ(town.cost_of(D::ROAD, row), 18 * 15);  // not the station, nor the plot that isn't ours
	town.money = 40;
	// At 15 a tile, 40 pay for two roads and leave 10; the stroke builds as far as the money goes.
	EXPECT_EQ(town.place_many(D::ROAD, row), 2);
	EXPECT_EQ(town.money, 10);
}

TEST(CityWorld, DearThingsDontFallByAccident) {
	BareTown town;
	town.put(D::LANDMARK, 1, 1, 1);
	town.put(D::CIVIC, 2, 1, 4);
	town.put(D::POWER, 3, 1, 1);
	town.put(D::FIRE, 4, 1, 1);
	town.put(D::ROAD, 5, 1);
	// In a stroke, the landmark and the civic are spared and so need no question. Of the rest, the
	// big plant (500 + 1500) is dear enough to ask about, while the big station (400 + 1200) is
	// not.
	EXPECT_THAT(town.doze_asks(CityWorld::line({1, 1}, {6, 1})), ElementsAre(Vec2i(3, 1)));
	EXPECT_THAT(town.doze_asks({{1, 1}}), ElementsAre(Vec2i(1, 1)));
	EXPECT_THAT(town.doze_asks({{2, 1}}), IsEmpty());
	EXPECT_EQ(town.worth_at(1, 1), 4000);
	EXPECT_EQ(town.worth_at(2, 1), 1400);
	EXPECT_EQ(town.worth_at(4, 1), 1600);
	// The plant, the station and the road fall. Bare ground at the end isn't counted, and the
	// landmark goes only when it is the sole tile given.
	EXPECT_EQ(town.place_many(D::GRASS, CityWorld::line({1, 1}, {6, 1})), 3);
	EXPECT_EQ(town.kind_at(1, 1), D::LANDMARK);
	EXPECT_EQ(town.kind_at(2, 1), D::CIVIC);
	EXPECT_EQ(town.place_many(D::GRASS, {{1, 1}}), 1);
}

TEST(CityWorld, LandmarksWantRankRiverAndToBeAlone) {
	BareTown town;
	town.put(D::WATER, 10, 10);
	EXPECT_EQ(town.mark_refusal(0, 5, 5), "town too small");
	town.rank = 2;
	EXPECT_EQ(town.mark_refusal(6, 5, 5), "town too small");
	// The two tiles meet at a corner, and the rule wants a shared side.
	EXPECT_EQ(town.mark_refusal(2, 11, 11), "not by the water");  // only a corner touches it
	EXPECT_EQ(town.mark_refusal(2, 10, 10), "water");
	EXPECT_TRUE(town.place_mark(2, 11, 10));
	EXPECT_TRUE(town.has_mark(2));
	EXPECT_EQ(town.mark_refusal(2, 9, 10), "one already");
	EXPECT_EQ(town.mark_refusal(0, 11, 10), "already there");
	EXPECT_EQ(town.civic_refusal(6, 5, 5), "not by the water");
	EXPECT_TRUE(town.place_civic(0, 5, 5) && town.place_civic(0, 6, 5));
	EXPECT_EQ(town.civic_count(0), 2);
	EXPECT_EQ(town.money, 1'000'000 - 9000 - 2 * 900);

	// Asks whether there is ground for it, whether or not one stands already. Without the only
	// water tile there is none for this landmark, while number 0 can do without a river.
	EXPECT_TRUE(town.has_site(2));
	town.put(D::GRASS, 10, 10);
	EXPECT_FALSE(town.has_site(2));
	EXPECT_TRUE(town.has_site(0));
}

TEST(CityWorld, NothingIsDoneInABustTown) {
	BareTown town;
	// Rank and an unowned plot remove the other grounds for refusal, so that the bust alone makes
	// the orders below fail.
	town.rank = 4;
	town.owned[0] = 0;
	town.bust = true;
	EXPECT_FALSE(town.place(D::ROAD, 9, 9) || town.place_many(D::ROAD, {{9, 9}}) || town.place_mark(0, 9, 9) || town.place_civic(0, 9, 9) ||
	             town.buy_land(0, 0) || town.borrow());
	EXPECT_EQ(town.money, 1'000'000);
	// The bust is checked when an order is given; refusal still judges just the tile.
	EXPECT_EQ(town.refusal(D::ROAD, 9, 9), "");
}

TEST(CityWorld, LinesWalkTheLongerWayFirst) {
	EXPECT_THAT(CityWorld::line({0, 0}, {3, 1}), ElementsAre(Vec2i(0, 0), Vec2i(1, 0), Vec2i(2, 0), Vec2i(3, 0), Vec2i(3, 1)));
	// Where both ways are equally long, the line goes sideways first.
	EXPECT_THAT(CityWorld::line({2, 2}, {0, 0}), ElementsAre(Vec2i(2, 2), Vec2i(1, 2), Vec2i(0, 2), Vec2i(0, 1), Vec2i(0, 0)));
	EXPECT_THAT(CityWorld::line({1, 0}, {0, 2}), ElementsAre(Vec2i(1, 0), Vec2i(1, 1), Vec2i(1, 2), Vec2i(0, 2)));
	EXPECT_THAT(CityWorld::line({4, 4}, {4, 4}), ElementsAre(Vec2i(4, 4)));
	// The corners may come in any order; the tiles are listed row by row from the top left.
	EXPECT_THAT(CityWorld::box({1, 1}, {0, 2}), ElementsAre(Vec2i(0, 1), Vec2i(1, 1), Vec2i(0, 2), Vec2i(1, 2)));
}
