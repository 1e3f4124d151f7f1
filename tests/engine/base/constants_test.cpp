#include "engine/base/constants.h"
#include "tests/engine/base/spilled_drink.h"

#include <gmock/gmock.h>

const std::vector<DrinkKind> SpilledDrink::ALL = {{"cola", "COLA", 0.1}, {"tea", "TEA", 0}};

TEST(Constants, AreListedByTheirNamesInTheCode) {
	EXPECT_THAT(Constants::modules(), testing::ElementsAre("surprises/drink"));
	std::vector<Map::Entry> expected{
		{"ROOM", 3.5},
		{"DrinkView.CUP_WIDTH", 0.25},
		{"State", Map{{"FULL", 0}, {"SPILT", 4}, {"DRY", 5}}},
		{"FIRST", 0},
		{"LAST", 2},
		{"Straw.Bend.ANGLE", 30.0},
		{"Straw.Colour", Map{{"RED", 0}, {"BLUE", 1}}},
		{"MASS", 2},
		{"DROPS", List{1, 2, 3}},
		{"MOST", 6},
		{"FRICTION", 14.0},
		{"LABEL", "a \"drink\"; {"},
		{"CHANCES", List{List{1, 0.5}, List{2, 0.25}}},
		{"BEGINS", 0},
		{"TINT", Color(1, 0, 0)},
		{"NONE", Value()},
		{"PLACE", Vec3(1, 2, 3)},
		{"ALL", List{Map{{"id", "cola"}, {"sugar", 0.1}}, Map{{"id", "tea"}, {"sugar", 0.0}}}},
		{"PRICES", Map{{Id("cola"), 3}}},
		{"STRAWS", Map{{"short", Map{{"count", 2}}}, {"bent", Map{{"count", 1}}}}},
		{"_SPOT", true},
	};
	EXPECT_THAT(Constants::of("surprises/drink"), testing::ElementsAreArray(expected));
	EXPECT_TRUE(Constants::of("nowhere").empty());
}
