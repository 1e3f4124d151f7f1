#include "engine/tree/tree.h"
#include "engine/ui/touches.h"
#include "src/dig/hud/arrow_pad.h"
#include "src/dig/hud/item_wheel.h"
#include "tests/src/dig/game/mine.h"

#include <gmock/gmock.h>

using namespace DigWidgets;
using testing::ElementsAre;
using testing::IsEmpty;
using Item = DigRecord::Item;

static constexpr Vec2i NONE(0, 0), UP(0, -1), RIGHT(1, 0), DOWN(0, 1), LEFT(-1, 0);

// So far from the middle, by degrees from the right, counted upward.
static Vec2 from(const ArrowPad& pad, double away, double degrees) {
	return pad.middle() + Vec2(std::cos(radians(degrees)), -std::sin(radians(degrees))) * away;
}

TEST(ArrowPad, AFingerKeepsItsArrowUntilItIsClearlyNearerToAnother) {
	ArrowPad pad;
	pad.place({72, 1700}, 148);
	struct Row {
		double away, degrees;
		Vec2i was, arrow;
	};
	for (const Row& row : {Row{44, 90, NONE, NONE}, {44, 0, UP, UP}, {45, 0, NONE, RIGHT}, {45, 0, UP, RIGHT},
	                       {150, 50, RIGHT, RIGHT}, {150, 55, RIGHT, UP}, {150, 44, NONE, RIGHT}, {150, 135, RIGHT, UP},
	                       {900, 180, NONE, LEFT}, {150, 181, RIGHT, LEFT}})
		EXPECT_EQ(pad.arrow_at(from(pad, row.away, row.degrees), row.was), row.arrow) << row.away << " at " << row.degrees;
	EXPECT_EQ(pad.arrow_at(pad.middle() + Vec2(100, 100)), DOWN);
	EXPECT_TRUE(pad.has({72 - 19, 1800}));
	EXPECT_FALSE(pad.has({72 - 21, 1800}));
}

TEST(ArrowPad, SteersFromAQuarterOfItsRadiusToABitBeyondHalf) {
	ArrowPad pad;
	pad.place({0, 0}, 100);
	for (auto [aside, steer] : {std::pair(0.2, 0.0), {0.4, 0.5}, {0.55, 1.0}, {3.0, 1.0}, {-0.4, -0.5}})
		EXPECT_NEAR(pad.steer_at(pad.middle() + Vec2(aside * 150, 90)), steer, 1e-6) << aside;
}

TEST(ArrowPad, DrawsOnlyWhatChanged) {
	Tree tree;
	ArrowPad& pad = tree.root().make<ArrowPad>();
	pad.place({0, 0}, 148);
	const auto draws = [&](auto change) {
		pad.drawing();
		const int before = pad.drawings();
		change();
		pad.drawing();
		return pad.drawings() > before;
	};
	EXPECT_TRUE(draws([&] { pad.show_thumb(pad.middle() + Vec2(1000, 0)); }));
	EXPECT_FALSE(draws([&] { pad.show_thumb(pad.middle() + Vec2(2000, 0)); })) << "it stopped at its reach";
	EXPECT_TRUE(draws([&] { pad.show_held(UP); }));
	EXPECT_FALSE(draws([&] { pad.show_held(UP); }));
	EXPECT_TRUE(draws([&] { pad.show_hints({LEFT}); }));
	EXPECT_FALSE(draws([&] { pad.show_hints({LEFT}); }));
	EXPECT_TRUE(draws([&] { pad.show_thumb({}); }));
}

// ---- Items

struct ItemWheelTest : testing::Test {
	Mine mine;
	Tree tree;
	ItemWheel& wheel = tree.root().make<ItemWheel>();
	std::vector<Item> chosen;

	ItemWheelTest() {
		mine.stand(10, 20);
		wheel.setup(2000, 536, false);
		wheel.chosen.connect([this](Item item) { chosen.push_back(item); });
	}
	void carry(std::array<int, 6> items) {
		mine.game.items = items;
		wheel.track(mine.game);
	}
};

TEST_F(ItemWheelTest, DiscsStandInRowsBetweenThePadAndTheEdge) {
	carry({1, 0, 2, 1, 0, 3});
	EXPECT_THAT(wheel.discs(), ElementsAre(Vec2(621, 2000), Vec2(793, 2000), Vec2(965, 2000), Vec2(965, 1828)));
	wheel.setup(2000, 544, true);
	EXPECT_THAT(wheel.discs(), ElementsAre(Vec2(115, 2000), Vec2(287, 2000), Vec2(459, 2000), Vec2(115, 1828)));
	mine.stand(10, -1);
	wheel.track(mine.game);
	EXPECT_TRUE(wheel.discs().empty()) << "above ground";
	EXPECT_FALSE(wheel.radial_begin({500, 500}));
}

TEST_F(ItemWheelTest, ADiscIsChosenAsTheFingerGoesDownAndAllElseLetsItThrough) {
	carry({1, 0, 0, 1, 0, 0});
	EXPECT_TRUE(Touches::deliver(tree, {.phase = Touch::PRESS, .position = {965 + 78, 2000}}));
	EXPECT_TRUE(Touches::deliver(tree, {.phase = Touch::LIFT, .position = {965 + 78, 2000}}));
	EXPECT_FALSE(Touches::deliver(tree, {.phase = Touch::PRESS, .finger = 1, .position = {965, 1915}}));
	EXPECT_THAT(chosen, ElementsAre(Item::PATCH));
}

TEST_F(ItemWheelTest, WhoHammersOnTheLastOfAnItemDoesntUseTheNextAndAllOthersAnswer) {
	Clock::take();
	int refused = 0;
	wheel.refused.connect([&] { ++refused; });
	const auto tap = [&](const Vec2& at) {
		for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) Touches::deliver(tree, {.phase = phase, .position = at});
		return std::exchange(chosen, {});
	};
	const Vec2 left(621, 2000), middle(793, 2000), right(965, 2000);
	carry({1, 1, 1, 0, 0, 0});
	EXPECT_THAT(tap(middle), ElementsAre(Item::BALLOON));
	carry({1, 0, 1, 0, 0, 0});
	EXPECT_THAT(tap(middle), IsEmpty()) << "the dynamite has just moved there";
	EXPECT_EQ(refused, 1);
	EXPECT_THAT(tap(right), ElementsAre(Item::CHARGE)) << "it stands where it stood";
	Clock::advance(0.41);
	carry({1, 0, 1, 0, 0, 0});
	EXPECT_THAT(tap(middle), ElementsAre(Item::DYNAMITE));
	EXPECT_THAT(tap(left), IsEmpty());
	EXPECT_EQ(refused, 1);
	Clock::release();
}

TEST_F(ItemWheelTest, AWheelOpensAroundTheFingerAndGivesWhatIsNearest) {
	carry({1, 1, 1, 1, 0, 0});
	ASSERT_TRUE(wheel.radial_begin({540, 1000}));
	EXPECT_EQ(wheel.radial_discs()[0], Vec2(540, 790)) << "the first is straight above";
	EXPECT_NEAR(wheel.radial_discs()[1].x, 750, 1e-3) << "and the others follow clockwise";
	wheel.radial_move({540, 790 - 120});
	EXPECT_EQ(wheel.radial_end(), std::nullopt) << "too far";

	wheel.radial_begin({0, 0});
	EXPECT_NEAR(wheel.radial_discs()[0].x, 314.8, 0.01) << "it stays on the screen";
	wheel.radial_move(wheel.radial_discs()[3] + Vec2(0, 100));
	EXPECT_EQ(wheel.radial_end(), Item::PATCH);

	wheel.radial_begin({540, 1000});
	wheel.radial_move(wheel.radial_discs()[3]);
	carry({1, 0, 0, 0, 0, 0});
	EXPECT_EQ(wheel.radial_end(), std::nullopt) << "used up by another finger meanwhile";
	EXPECT_FALSE(wheel.radial_on());
}
