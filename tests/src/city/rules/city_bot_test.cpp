#include "src/city/rules/city_bot.h"

#include <gmock/gmock.h>

using D = CityData;

TEST(CityBot, BeginsWithAPlantAStreetAndHomes) {
	CityWorld town(1);
	EXPECT_TRUE(CityBot::turn(town));
	EXPECT_EQ(town.kind_at(8, 16), D::POWER);
	EXPECT_EQ(town.money, 1000);
	EXPECT_TRUE(CityBot::turn(town));
	EXPECT_EQ(town.kind_at(9, 16), D::ROAD);
	EXPECT_EQ(town.kind_at(15, 16), D::ROAD);
	EXPECT_TRUE(CityBot::turn(town));
	EXPECT_EQ(std::ranges::count(town.kind, D::RES), 1);
	town.money = 110;
	EXPECT_FALSE(CityBot::turn(town));
}

// What it lays out must live on by itself: the app shows such a town when nobody plays.
TEST(CityBot, FoundsTownsThatLive) {
	for (int seed = 1; seed <= 20; ++seed) {
		CityWorld town(seed);
		CityBot::found(town);
		while (town.day < 300 && !town.bust) town.advance(0.5);
		EXPECT_FALSE(town.bust) << seed;
		EXPECT_GT(town.pop, 50) << seed;
	}
}

TEST(CityBot, EqualSeedsAndPlacingsGiveEqualTowns) {
	std::vector<std::string> towns;
	for (int seed : {8, 8, 9}) {
		CityWorld town(seed);
		CityBot::play(town, 300 * D::DAY);
		EXPECT_GE(town.rank, 2);
		towns.push_back(Json::print(town.to_dict()));
	}
	EXPECT_EQ(towns[0], towns[1]);
	EXPECT_NE(towns[0], towns[2]);
}
