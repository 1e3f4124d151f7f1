#include "tests/src/city/rules/bare_town.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::FloatNear;
using D = CityData;

static auto wants(double homes, double shops, double works) {
	return ElementsAre(FloatNear(homes, 0.001), FloatNear(shops, 0.001), FloatNear(works, 0.001));
}

// 100 people, 20 jobs in shops and 30 in works, on the land's east.
static void settle_hundred(BareTown& town) {
	town.put(D::RES, 20, 20, 3);
	town.fill(D::RES, 21, 20, 23, 20, 2);
	town.fill(D::RES, 24, 20, 25, 20, 1);
	town.fill(D::COM, 20, 22, 21, 22, 2);
	town.put(D::IND, 30, 30, 3);
}

// ---- What people want

TEST(CitySurvey, WhoIsThereDecidesWhoWantsToCome) {
	BareTown town;
	town.survey();
	EXPECT_THAT(town.demand, wants(0.6, 0.15, 0.25));
	for (const char* tax : {"res", "com", "ind"}) town.set_budget(tax, 99);
	town.survey();
	EXPECT_EQ(town.budget("com"), 20);
	EXPECT_THAT(town.demand, wants(0.05, -0.4, -0.3));
	town.put(D::LANDMARK, 1, 1, 4);
	town.survey();
	EXPECT_THAT(town.demand, wants(0.25, -0.2, -0.1));

	BareTown settled;
	settle_hundred(settled);
	settled.survey();
	EXPECT_EQ(settled.pop, 100);
	EXPECT_THAT(settled.demand, wants(0.118, 0.332, 0.432));
	EXPECT_EQ(settled.crime[CityWorld::at(24, 20)], 38);
	settled.put(D::POLICE, 24, 21);
	settled.survey();
	EXPECT_EQ(settled.crime[CityWorld::at(24, 20)], 0);
}

// ---- What reaches a tile

TEST(CitySurvey, StationsReachAsFarAsTheirPay) {
	BareTown town;
	town.put(D::FIRE, 10, 10);
	auto cover = [&](int x, int y) { return int(town.fire_cover[CityWorld::at(x, y)]); };
	town.survey();
	EXPECT_THAT((std::array{cover(10, 10), cover(13, 10), cover(19, 10), cover(16, 17)}), ElementsAre(100, 96, 30, 0));
	town.set_budget("fire", 20);
	town.survey();
	EXPECT_GT(cover(11, 10), 0);
	EXPECT_EQ(cover(12, 10), 0);
	town.set_budget("fire", 10);
	town.survey();
	EXPECT_EQ(cover(10, 10), 0);
	town.set_budget("fire", 100);
	town.put(D::FIRE, 10, 10, 1);
	town.survey();
	EXPECT_GT(cover(24, 10), 0);
	EXPECT_EQ(cover(25, 10), 0);
}

TEST(CitySurvey, LandIsWorthWhatStandsNearIt) {
	BareTown town;
	auto value = [&](int x, int y) {
		town.survey();
		return int(town.value[CityWorld::at(x, y)]);
	};
	town.put(D::PARK, 10, 10);
	town.put(D::WATER, 12, 10);
	EXPECT_EQ(value(11, 10), 128);
	EXPECT_EQ(value(10, 10), 106);  // not by itself
	EXPECT_EQ(value(14, 10), 106);
	town.put(D::RES, 11, 10, 2);
	EXPECT_EQ(value(11, 10), 128 - (20 + 30 + 40) / 3);  // nobody has work, and crime makes land cheap
	town.put(D::POWER, 21, 20);
	town.put(D::IND, 20, 21, 1);
	town.put(D::IND, 20, 22);
	EXPECT_EQ(value(20, 20), 68);
	town.put(D::CIVIC, 22, 22, 1);
	EXPECT_EQ(value(20, 20), 88);
	town.put(D::LANDMARK, 23, 20, 1);
	town.put(D::LANDMARK, 23, 21, 1);  // a second one is only a picture
	EXPECT_EQ(value(20, 20), 118);
	EXPECT_EQ(town.mark_keep, 6);
}

TEST(CitySurvey, PowerGoesToTheNearestWhileItLasts) {
	BareTown town;
	town.put(D::POWER, 0, 0);
	town.fill(D::RES, 1, 0, 31, 0, 3);  // four each
	town.put(D::ROAD, 31, 1);
	town.survey();
	EXPECT_EQ(town.power_made, 120);
	EXPECT_EQ(town.power_used, 120);
	EXPECT_TRUE(town.powered[CityWorld::at(30, 0)]);
	EXPECT_FALSE(town.powered[CityWorld::at(31, 0)] || town.powered[CityWorld::at(31, 1)]);
	town.put(D::LANDMARK, 5, 5, 5);
	town.survey();
	EXPECT_EQ(town.power_made, 180);
	EXPECT_TRUE(town.powered[CityWorld::at(31, 1)]);
	town.put(D::RUBBLE, 10, 0);  // lets nothing through
	town.survey();
	EXPECT_FALSE(town.powered[CityWorld::at(11, 0)]);
}

// ---- Growth

TEST(CityWorld, ZonesGrowWithRoadAndPowerOnly) {
	BareTown town;
	town.fill(D::ROAD, 0, 10, 31, 10);
	town.put(D::POWER, 0, 11);
	town.fill(D::RES, 5, 11, 9, 12);  // served
	town.fill(D::RES, 5, 13, 9, 13);  // three steps from the road
	town.fill(D::ROAD, 5, 20, 9, 20);
	town.fill(D::RES, 5, 21, 9, 21);  // dark
	for (int n = 0; n < 2000; ++n) town.step();
	int served = 0, others = 0;
	for (int i : town.zones) (CityWorld::tile(i).y <= 12 ? served : others) += town.level[i];
	EXPECT_GT(served, 0);
	EXPECT_EQ(others, 0);
	EXPECT_LE(*std::ranges::max_element(town.level), 1);  // no more in a camp

	const int people = town.pop;
	town.put(D::GRASS, 0, 11);  // the plant
	town.survey();
	for (int n = 0; n < 500; ++n) town.step();
	EXPECT_GT(people, 0);
	EXPECT_EQ(town.pop, 0);
}

TEST(CityWorld, RankAndLandHoldHomesDown) {
	BareTown town;
	town.put(D::RES, 10, 10);
	town.put(D::IND, 20, 20);
	const int home = CityWorld::at(10, 10), works = CityWorld::at(20, 20);
	town.survey();
	for (auto [rank, value, homes, all] : {std::array{0, 200, 1, 1}, {1, 125, 2, 2}, {2, 94, 1, 3}, {2, 95, 2, 3}, {2, 124, 2, 3}, {3, 125, 3, 3}}) {
		town.rank = rank;
		town.value[home] = town.value[works] = static_cast<uint8_t>(value);
		EXPECT_EQ(town.ceiling(home), homes) << rank << " " << value;
		EXPECT_EQ(town.ceiling(works), all);
	}
}

TEST(CityWorld, ARankIsReachedForGood) {
	BareTown town;
	std::vector<int> heard;
	town.ranked.connect([&](int rank) { heard.push_back(rank); });
	town.fill(D::RES, 0, 0, 12, 0, 3);
	town.survey();
	town.fill(D::GRASS, 0, 0, 12, 0);
	town.survey();
	EXPECT_THAT(heard, ElementsAre(2));
	EXPECT_EQ(town.rank, 2);
	EXPECT_EQ(town.best_pop, 520);
}

// ---- The books

TEST(CityWorld, TheHallsBooksAddUp) {
	BareTown town;
	settle_hundred(town);
	town.survey();
	EXPECT_EQ(town.income(), 17);
	town.ducks = 1;
	EXPECT_EQ(town.income(), 13);
	EXPECT_EQ(town.upkeep(), 0);

	town.fill(D::ROAD, 0, 0, 9, 0);
	town.put(D::POWER, 0, 1);
	town.survey();
	EXPECT_EQ(town.upkeep(), 6);
	town.put(D::FIRE, 1, 1);
	town.survey();
	EXPECT_EQ(town.upkeep(), 18);
	town.set_budget("fire", 50);
	EXPECT_EQ(town.services(), 6);
	town.set_budget("fire", 100);
	town.put(D::FIRE, 1, 1, 1);
	town.survey();
	EXPECT_EQ(town.services(), 24);
}

TEST(CityWorld, TheBankLendsByRank) {
	BareTown town;
	town.survey();
	EXPECT_TRUE(town.borrow());
	EXPECT_EQ(town.interest(), 3);
	EXPECT_TRUE(town.borrow());
	EXPECT_FALSE(town.borrow());
	EXPECT_EQ(town.money, 1'002'000);
	EXPECT_TRUE(town.repay());
	town.put(D::LANDMARK, 1, 1, 6);
	town.survey();
	EXPECT_EQ(town.interest(), 2);
	EXPECT_EQ(town.credit(), 3000);
	town.money = 999;
	EXPECT_FALSE(town.repay());
	town.money = 1000;
	town.bust = true;
	EXPECT_TRUE(town.repay());
	EXPECT_FALSE(town.repay());
	EXPECT_EQ(town.money + town.debt, 0);
}

TEST(CityWorld, FortyDaysInTheRedEndIt) {
	BareTown town;
	std::string heard;
	town.day_closed.connect([&] { heard += '.'; });
	town.went_bust.connect([&] { heard += '!'; });
	town.money = -1;
	for (int day = 0; day < 39; ++day) town.advance(D::DAY);
	EXPECT_EQ(town.days_left(), 1);
	town.money = 0;
	town.advance(D::DAY);
	EXPECT_EQ(town.days_left(), 40);
	town.money = -1;
	heard.clear();
	for (int day = 0; day < 50; ++day) town.advance(D::DAY);
	EXPECT_EQ(heard, std::string(40, '.') + "!");
	EXPECT_EQ(town.day, 80);
}

// ---- All of it together

// Figures, draws and their order belong to saved towns and to the board: whoever changes one makes another game of it.
TEST(CityWorld, ATownFaresAsItEverDid) {
	BareTown town;
	town.fill(D::WATER, 28, 0, 30, 31);
	for (int y : {4, 10, 16}) {
		town.fill(D::ROAD, 2, y, 27, y);
		town.fill(D::IND, 3, y + 1, 7, y + 2);
		town.fill(D::COM, 8, y + 1, 13, y + 2);
		town.fill(D::RES, 15, y + 1, 27, y + 2);
		town.fill(D::PARK, 18, y + 2, 19, y + 2);
		town.put(D::POWER, 2, y + 1, y == 10);
	}
	town.fill(D::ROAD, 14, 4, 14, 18);
	town.put(D::POLICE, 17, 11);
	town.put(D::FIRE, 16, 11, 1);
	town.put(D::CIVIC, 20, 5, 1);
	town.put(D::LANDMARK, 21, 17, 4);
	town.fill(D::TREES, 20, 20, 27, 22);
	town.money = 2000;
	town.survey();
	int troubles = 0, burned = 0;
	town.struck.connect([&] { ++troubles; });
	town.burned.connect([&] { ++burned; });
	while (town.day < 400) town.advance(D::STEP);
	EXPECT_THAT((std::array<int64_t, 8>{town.money, town.pop, town.best_pop, town.jobs_com, town.jobs_ind, town.power_used, troubles, burned}),
	            ElementsAre(102265, 2072, 2120, 528, 534, 388, 9, 1));
	EXPECT_EQ(town.rng.state(), 16702695416049015398u);
}
