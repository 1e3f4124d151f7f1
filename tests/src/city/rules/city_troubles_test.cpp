/*
 * Plays out fires, floods, storms, riots, duck days and time away on small hand-laid towns,
 * without a screen. The tests lay tiles with put or fill, mostly call survey before anything that
 * depends on the town's figures, and then drive it with step, advance, strike or skip. Lambdas on
 * the town's signals note what was heard, so the order of events is checked as well as the end
 * state. Where chance plays a part, the tests ask for a range or repeat over many seeds instead of
 * expecting one exact course.
 */
#include "tests/src/city/rules/bare_town.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using D = CityData;

// ---- Fires

// 256 houses apart from each other, all alight at once.
static int64_t razed(bool guarded, bool water) {
	BareTown town;
	// On a map of 32 by 32 tiles, steps of two give 16 x 16 = 256 houses, and no two of them
	// touch, not even at a corner.
	for (int y = 0; y < D::H; y += 2)
		for (int x = 0; x < D::W; x += 2) town.put(D::RES, x, y, 1);
	// The odd coordinates keep the stations off the houses, which stand on even ones; the same
	// holds for the CIVIC tiles below.
	if (guarded)
		for (int y = 1; y < D::H; y += 4)
			for (int x = 1; x < D::W; x += 4) town.put(D::FIRE, x, y);
	if (water)
		for (int y = 3; y < D::H; y += 6)
			for (int x = 3; x < D::W; x += 6) town.put(D::CIVIC, x, y, 3);
	town.survey();
	// Walks a copy of zones, so that nothing light does to the town's own list can upset the loop.
	for (int i : std::vector<int>(town.zones)) EXPECT_TRUE(town.light(i));
	EXPECT_EQ(town.fires.size(), 256u);
	// FIRE_STEPS has to be enough for every fire to end one way or the other, or the count of
	// ruins would come too early.
	for (int n = 0; n < D::FIRE_STEPS; ++n) town.step();
	EXPECT_TRUE(town.fires.empty());
	return std::ranges::count(town.kind, D::RUBBLE);
}

TEST(CityFires, NearlyAThirdRazeTheirTileWhereNobodyComes) {
	// A third of 256 is about 85; the bounds leave room for chance on both sides. With help near
	// by, at most one house may be lost.
	EXPECT_THAT(razed(false, false), testing::AllOf(testing::Gt(50), testing::Lt(105)));
	EXPECT_LE(razed(true, false), 1);
	EXPECT_LE(razed(false, true), 1);
}

TEST(CityFires, WhatBurnsAndWhatIsLeft) {
	BareTown town;
	town.put(D::TREES, 1, 1);
	town.put(D::POWER, 3, 1);
	town.put(D::RES, 5, 1);
	town.put(D::ROAD, 7, 1);
	std::string heard;
	town.fire_started.connect([&](int x, int) { heard += "lit " + std::to_string(x) + " "; });
	town.fire_out.connect([&](int x, int) { heard += "out " + std::to_string(x) + " "; });
	town.burned.connect([&](int x, int) { heard += "gone " + std::to_string(x) + " "; });
	// Tile 1 comes twice because a tile that burns already can't be lit again. The empty lot, the
	// road and the bare grass refuse as well, and a refusal sends no signal, as the text checked
	// below shows.
	for (auto [x, burns] : {std::pair(1, true), {1, false}, {3, true}, {5, false}, {7, false}, {9, false}})
		EXPECT_EQ(town.light(CityWorld::at(x, 1)), burns) << x;

	EXPECT_TRUE(town.place(D::POWER, 3, 1));  // made big, and burning on
	EXPECT_EQ(town.fires.size(), 2u);
	// Cuts the counters down so that the fires end soon; the loop allows up to 100 steps for it.
	for (int i : town.fires) town.fire[i] = 1;
	for (int tries = 0; tries < 100 && !town.fires.empty(); ++tries) town.step();
	EXPECT_EQ(heard, "lit 1 lit 3 gone 1 gone 3 ");
	EXPECT_EQ(town.kind_at(1, 1), D::GRASS);
	EXPECT_EQ(town.kind_at(3, 1), D::RUBBLE);
	// The plant had grown to level 1 above, so a 0 here shows that burning down wipes the size
	// too.
	EXPECT_EQ(town.level_at(3, 1), 0);

	heard.clear();
	town.put(D::RES, 5, 1, 1);
	town.light(CityWorld::at(5, 1));
	// Clearing a burning tile ends its fire as "out", not as "gone": the second is kept for what
	// the flames destroyed.
	EXPECT_TRUE(town.place(D::GRASS, 5, 1));
	EXPECT_EQ(heard, "lit 5 out 5 ");
}

// ---- Troubles

TEST(CityTroubles, AreAnnouncedThreeDaysAheadAndLeaveThirtyInPeace) {
	BareTown town;
	std::vector<int64_t> omens, strikes;
	town.omen_came.connect([&] { omens.push_back(town.day); });
	town.struck.connect([&] { strikes.push_back(town.day); });
	// A hamlet that is whole again every morning.
	auto live_until = [&](int day) {
		// The hamlet is laid anew before each day, so losses from one trouble can't change the
		// odds of the next.
		while (town.day < day) {
			town.put(D::POWER, 0, 1);
			town.fill(D::ROAD, 0, 0, 9, 0);
			town.fill(D::RES, 1, 1, 5, 1, 1);
			town.put(D::COM, 6, 1, 1);
			town.put(D::IND, 7, 1, 1);
			town.survey();
			town.advance(D::DAY);
		}
	};
	live_until(500);
	EXPECT_TRUE(omens.empty());  // nobody troubles a camp
	// Starts the calendar again, so the 40 quiet days checked below count from the moment the town
	// has a rank.
	town.day = 0;
	town.rank = 1;
	live_until(3000);
	ASSERT_GT(omens.size(), 40u);
	EXPECT_GE(omens[0], 40);
	// Stops one short of the end, since the last omen may not have struck by day 3000. The earlier
	// ones have, as a new omen follows the strike before it.
	for (size_t n = 0; n + 1 < omens.size(); ++n) {
		EXPECT_EQ(strikes[n], omens[n] + 3);
		EXPECT_GE(omens[n + 1], strikes[n] + 30);
	}
}

TEST(CityTroubles, ADuckDayCostsTheShopsTaxes) {
	BareTown town;
	town.fill(D::COM, 0, 0, 9, 0, 3);
	town.survey();
	std::vector<int64_t> taxes;
	town.day_closed.connect([&](int64_t income, int64_t) { taxes.push_back(income); });
	int hit = 0;
	town.struck.connect([&](Id, int buildings) { hit = buildings; });
	town.warn("ducks");
	for (int day = 0; day < 5; ++day) {
		town.fill(D::COM, 0, 0, 9, 0, 3);  // whatever left meanwhile
		town.survey();
		town.advance(D::DAY);
	}
	EXPECT_GT(hit, 0);
	ASSERT_EQ(taxes.size(), 5u);
	// The warning came before the first day, so the ducks arrive three days on: entries 0 to 2 are
	// normal, entry 3 is the lost day and entry 4 earns again.
	EXPECT_EQ(taxes[3], 0);
	for (int day : {0, 1, 2, 4}) EXPECT_GT(taxes[day], 0) << day;
}

TEST(CityTroubles, FloodsStopAtTreesParksAndPumps) {
	BareTown town;
	town.fill(D::WATER, 0, 10, 31, 10);
	// Row 12 is two tiles from the river in row 10 and within its reach; row 13 is not. The houses
	// at 6, 10 and 26 are spared by the trees at (7, 13), the park at (10, 11) and the CIVIC tile
	// at (28, 11).
	for (int x : {2, 6, 10, 14, 18, 26}) town.put(D::RES, x, 12, 2);
	town.put(D::RES, 22, 13, 1);  // too far
	town.put(D::RES, 4, 12);      // empty
	town.put(D::TREES, 7, 13);
	town.put(D::PARK, 10, 11);
	town.put(D::CIVIC, 28, 11, 7);
	town.survey();
	EXPECT_THAT(town.flood_plain(), ElementsAre(CityWorld::at(2, 12), CityWorld::at(14, 12), CityWorld::at(18, 12)));
	town.light(CityWorld::at(18, 12));
	// Three houses lie in the plain, but the burning one is passed over: it isn't counted and
	// keeps its level.
	EXPECT_EQ(town.strike("flood"), 2);
	EXPECT_THAT((std::array{town.level_at(2, 12), town.level_at(14, 12), town.level_at(18, 12), town.level_at(6, 12)}), ElementsAre(1, 1, 2, 2));
	// A level 1 house holds 6 people and a level 2 house 16. Two were flooded down to level 1,
	// four still stand at level 2, and the one at (22, 13) adds its 6: 82 in all.
	EXPECT_EQ(town.pop, 2 * 6 + 4 * 16 + 6);
}

TEST(CityTroubles, StormsAndRiotsBurnWhatTheyFind) {
	for (int seed = 1; seed <= 20; ++seed) {
		BareTown town;
		town.rng.set_seed(seed);
		town.fill(D::RES, 0, 0, 9, 0, 3);  // nobody has work: not safe
		town.fill(D::RES, 0, 5, 9, 5, 1);
		for (int x : {2, 7}) town.put(D::CIVIC, x, 6, 2);  // and quiet here
		const int lit = town.strike("storm");
		EXPECT_TRUE(lit >= 3 && lit <= 6) << lit;
		EXPECT_EQ(town.fires.size(), size_t(lit));
		EXPECT_EQ(town.unsafe(), 10);
		const size_t before = town.fires.size();
		const int rioted = town.strike("riot");
		EXPECT_EQ(rioted, 5);
		// New fires are added at the end of the list, so those from `before` on are the riot's.
		// They must lie in row 0, because row 5 is kept quiet.
		for (size_t n = before; n < town.fires.size(); ++n) EXPECT_EQ(CityWorld::tile(town.fires[n]).y, 0);
	}
	BareTown two;
	two.fill(D::RES, 0, 0, 1, 0, 1);
	// With fewer buildings than a storm would hit, it takes what there is. An unknown trouble such
	// as "fog" does nothing.
	EXPECT_EQ(two.strike("storm"), 2);
	EXPECT_EQ(two.strike("riot"), 0);
	EXPECT_EQ(two.strike("fog"), 0);
}

// ---- Time away

TEST(CityAway, DaysPassAndMoneyComesInButNeverMoreGoesThanThereIs) {
	// A day takes 8 seconds, so 600 s make 75 days, and a week stops at the 10800 days of one full
	// day away. The idle plants cost 3 a day: 10 days take 30, but 450 days take just the 100 in
	// the till, and a till already below zero loses nothing.
	const struct {
		double seconds;
		int64_t money;
		bool earns;
		int64_t days, change;
	} rows[] = {
		{7, 100, true, 0, 0},        {600, 100, true, 75, 153}, {7 * 86400.0, 100, true, 10800, 22032}, {-5, 100, true, 0, 0},
		{3600, 100, false, 450, -100}, {3600, -20, false, 450, 0}, {80, 1000, false, 10, -30},
	};
	for (const auto& row : rows) {
		BareTown town;
		if (row.earns) town.fill(D::RES, 0, 0, 2, 1, 2), town.fill(D::COM, 5, 0, 9, 0, 3), town.put(D::IND, 12, 0, 3);
		else town.fill(D::POWER, 0, 0, 9, 0);
		town.money = row.money;
		town.ducks = 1;
		town.survey();
		EXPECT_EQ(town.skip(row.seconds), (CityWorld::Away{row.days, row.change})) << row.seconds << " s with " << row.money;
		EXPECT_EQ(town.money, row.money + row.change);
		EXPECT_EQ(town.day, row.days);
		// Ducks that are about stay if no whole day passed, and are gone after one or more.
		EXPECT_EQ(town.ducks, row.days == 0);
	}
	BareTown over;
	over.bust = true;
	EXPECT_EQ(over.skip(3600), CityWorld::Away());
}
