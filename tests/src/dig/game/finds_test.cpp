#include "tests/src/dig/game/mine.h"

#include <gmock/gmock.h>

using Dig = DigData;
using Line = DigData::Line;

namespace {

// Drills the tile below, whatever there is.
void dig_down(Mine& mine) {
	const int r = mine.at().y;
	mine.game.stick = Vec2(0, 1);
	ASSERT_GT(mine.until([&] { return mine.kind(mine.at().x, r + 1) == Dig::EMPTY; }), 0);
	mine.game.stick = Vec2(0);
}

}  // namespace

TEST(DigFinds, ABrokenTileGivesItsFindToTheBay) {
	Mine mine;
	mine.stand(10, 12);
	mine.find(10, 13) = 2;
	mine.find(10, 14) = 128 + 5;
	mine.find(10, 15) = Dig::GEODE;
	mine.find(10, 16) = 32;
	std::string heard;
	mine.game.dug.connect([&] { heard += "dug "; });
	mine.game.picked.connect([&](int find) { heard += "picked" + std::to_string(find) + " "; });
	mine.game.flawless_picked.connect([&] { heard += "flawless "; });
	mine.game.geode_picked.connect([&] { heard += "geode "; });
	mine.game.relic_found.connect([&] { heard += "relic "; });
	mine.game.jobs.fill({});
	for (int i = 0; i < 4; ++i) dig_down(mine);
	EXPECT_EQ(heard, "dug picked2 dug flawless picked133 dug geode picked19 dug relic ");
	EXPECT_EQ(mine.game.cargo_count, 3);
	EXPECT_EQ(mine.game.cargo[5], 1);
	EXPECT_EQ(mine.game.cargo_flawless[5], 1);
	EXPECT_EQ(mine.game.money, 20) << "the museum pays at once";
	EXPECT_EQ(mine.game.cargo_value(), 24 + 600 + 60) << "the second find in a row pays a tenth more";
	EXPECT_EQ(mine.game.streak, 4);
	mine.run(60);
	EXPECT_EQ(mine.game.streak, 0);
}

TEST(DigFinds, AFullBayLosesWhatIsDug) {
	for (bool refiner : {false, true}) {
		Mine mine;
		mine.stand(10, 12);
		mine.game.cargo_count = 6;
		mine.game.gadgets[DigGame::REFINER] = refiner;
		mine.find(10, 13) = 3;
		int lost = 0;
		mine.game.cargo_full.connect([&] { ++lost; });
		dig_down(mine);
		EXPECT_EQ(lost, !refiner);
		EXPECT_EQ(mine.game.cargo[3], refiner) << "iron rides free in the refiner";
		EXPECT_EQ(mine.game.cargo_count, 6);
	}
}

TEST(DigFinds, TheMagnetEmptiesTheTilesBesideTheDig) {
	Mine mine;
	mine.stand(10, 12);
	mine.game.gadgets[DigGame::MAGNET] = true;
	mine.find(9, 13) = mine.find(10, 14) = 1;
	mine.find(11, 13) = 40;
	dig_down(mine);
	EXPECT_EQ(mine.game.cargo[1], 1);
	EXPECT_EQ(mine.kind(9, 13), Dig::ROCK);
	EXPECT_EQ(mine.find(9, 13), 0);
	EXPECT_EQ(mine.find(11, 13), 40) << "it leaves relics";
	EXPECT_EQ(mine.find(10, 14), 1);
}

TEST(DigFinds, ASetPaysOnceWhenItIsWhole) {
	Mine mine;
	mine.stand(10, 12);
	mine.game.jobs.fill({});
	for (int i = 0; i < 4; ++i) mine.game.relics[i] = true;
	mine.find(10, 13) = mine.find(10, 14) = 36;
	dig_down(mine);
	dig_down(mine);
	EXPECT_EQ(mine.game.money, 90 + 400);
	EXPECT_TRUE(mine.game.ornament_open(0));
}

TEST(DigWear, HeatPressureAndLavaWearAndAreToldEachHalfSecond) {
	struct Row {
		int row;
		int cooler, hull;
		bool lava;
		double a_second;
	};
	for (const Row& row : {Row{380, 0, 0, false, 0.9}, {380, 1, 0, false, 0}, {1000, 9, 5, false, 2.2}, {380, 1, 0, true, 40}}) {
		Mine mine;
		mine.stand(10, row.row);
		mine.tier(Line::COOLER, row.cooler);
		mine.tier(Line::HULL, row.hull);
		mine.game.hull = mine.game.max_hull();
		mine.game.rng.set_seed(1);
		if (row.lava) mine.kind(10, row.row) = Dig::LAVA;
		double told = 0;
		mine.game.hurt.connect([&](double amount) { told += amount; });
		mine.run(30);
		EXPECT_EQ(told, 0);
		mine.run(1);
		EXPECT_NEAR(told, row.a_second * 31 / 60, 1e-6) << row.row;
	}
}

TEST(DigWear, WaterIsHeardOnTheWayInAndOut) {
	Mine mine;
	mine.stand(10, 20);
	mine.kind(10, 20) = Dig::WATER;
	std::vector<bool> heard;
	mine.game.submerged.connect([&](bool under) { heard.push_back(under); });
	mine.run(10);
	mine.game.tow_home();
	EXPECT_EQ(heard, (std::vector<bool>{true, false}));
}
