/*
 * Drives the pantry's stage by calls and touches and checks what it tells its owner, and when.
 * Stage writes the signals into told as words with a time measured from began; a test that wants
 * fresh times resets both. Moves such as feed, drop and scrape tell their moments later, as
 * app.run lets time pass, while on_page turns points of the scene into places to tap.
 */
#include "engine/base/text.h"
#include "src/words/pantry/pantry_plan.h"
#include "tests/src/words/pantry/pantry_app.h"

using testing::ElementsAre;
using testing::Pair;

namespace {

struct Stage : PantryApp {
	std::vector<std::pair<std::string, int>> told;  // and after how many hundredths of a second
	int64_t began = 0;

	explicit Stage(const std::array<std::string, 5>& rows = {}) : PantryApp(rows) {
		// The handlers copy tell, which holds this, so a Stage has to stay where it was built.
		const auto tell = [this](const std::string& what) { told.emplace_back(what, rounded(double(Clock::msec() - began) / 10)); };
		stage.landed.connect([=](int row, int slot, int value) { tell(Text::filled("landed %d %d %d", row, slot, value)); });
		stage.bitten.connect([=](int row, int index, int of, int value) { tell(Text::filled("bitten %d %d/%d %d", row, index, of, value)); });
		stage.swallowed.connect([=](int row, int letters) { tell(Text::filled("swallowed %d %d", row, letters)); });
		stage.scraped.connect([=](int row, int letters) { tell(Text::filled("scraped %d %d", row, letters)); });
		stage.shelf_tapped.connect([=](int row) { tell(Text::filled("shelf %d", row)); });
		stage.beast_tapped.connect([=](int row) { tell(Text::filled("beast %d", row)); });
		stage.put_back.connect([this] { told.emplace_back("put back", 0); });
		began = Clock::msec();
	}
	Vec2 on_page(const Vec3& point) const { return stage.child_of_kind<FittedCamera>()->to_page(point); }
	std::vector<std::string> words() const {
		std::vector<std::string> words;
		for (const auto& [what, when] : told) words.push_back(what);
		return words;
	}
};

using PantryStage = GameTest;

}  // namespace

TEST_F(PantryStage, TellsEachMomentWhenItIsSeen) {
	Stage app({"cat", "jinxes", "zz", "", ""});
	app.stage.feed(0, 4);
	app.stage.scrape(2);
	app.stage.drop(3);
	app.run(2);
	// Moments are told on frames, about 1.7 hundredths apart at 60 a second, so one may come late
	// by that much, plus rounding.
	const auto near = [](int when) { return testing::AllOf(testing::Ge(when - 1), testing::Le(when + 2)); };
	EXPECT_THAT(app.told, ElementsAre(Pair("bitten 0 0/3 2", near(30)), Pair("landed 3 0 1", near(34)), Pair("scraped 2 2", near(50)),
	                                  Pair("bitten 0 1/3 1", near(66)), Pair("bitten 0 2/3 1", near(102)), Pair("swallowed 0 3", near(152))));
	EXPECT_FALSE(app.stage.busy());
	app.told.clear();
	app.began = Clock::msec();
	// At the pace of cat, with the first bite at 30, 36 between bites and 50 more to swallow, six
	// letters would end at 30 + 5 x 36 + 50 = 260; 246 shows the shorter steps.
	app.stage.feed(1, 98);
	app.run(4);
	ASSERT_EQ(app.told.size(), 7u);
	EXPECT_THAT(app.told.back(), Pair("swallowed 1 6", near(246))) << "a long word is eaten faster";
}

TEST_F(PantryStage, ANewMoveEndsTheOneThatRunsThere) {
	Stage app({"beast", "", "", "", ""});
	app.stage.drop(1);
	app.run(0.1);
	EXPECT_TRUE(app.told.empty());
	app.stage.show_hand("abc", 9);
	// The first biscuit is still on its way; this drop ends its move, so its landing is told
	// within the call.
	app.stage.drop(1);
	EXPECT_THAT(app.words(), ElementsAre("landed 1 0 1"));
	app.stage.finish_now();
	app.told.clear();
	app.stage.feed(0, 28);
	app.run(1);
	// The rest of the meal is told now, in order and with no bite twice. The values do not follow
	// the 28 that was fed: they add up to 6.
	app.stage.finish_now();
	EXPECT_THAT(app.words(), ElementsAre("bitten 0 0/5 2", "bitten 0 1/5 1", "bitten 0 2/5 1", "bitten 0 3/5 1", "bitten 0 4/5 1", "swallowed 0 5"));
	app.told.clear();
	app.stage.feed(0, 0);
	app.stage.nope(0);
	app.run(1);
	EXPECT_TRUE(app.told.empty()) << "a refusal tells nothing";
}

TEST_F(PantryStage, KnowsWhoWasTapped) {
	Stage app;
	for (int row = 0; row < 5; ++row) {
		const Vec2 beast = app.stage.row_point(row);
		app.tap_at(beast);
		app.tap_at({300, beast.y});
		EXPECT_THAT(app.words(), ElementsAre(Text::filled("beast %d", row), Text::filled("shelf %d", row)));
		app.told.clear();
	}
	EXPECT_FALSE(app.stage.tap_at({540, 2390}));
}

TEST_F(PantryStage, ATagIsItsBeastsAndNotTheNextOnes) {
	Stage app({"cat", "ca", "zz", "cat", "c"});
	for (int row = 0; row < 5; ++row) {
		// Even 0.2 under the top of the shelf, the tap must go to the beast of that row.
		app.tap_at(app.on_page(PantryPlan::TAG + Vec3(0, PantryPlan::shelf_top(row) - 0.2, 0)));
		EXPECT_EQ(app.words().back(), Text::filled("beast %d", row));
	}
}

TEST_F(PantryStage, ABiscuitCanBeCarriedToItsShelf) {
	Stage app;
	const Vec2 hand = app.on_page(PantryPlan::HAND + Vec3(0, 0.8, 0));
	const Vec2 shelf{300, app.stage.row_point(2).y};
	const auto carry_to = [&](const Vec2& to, const std::function<void()>& meanwhile = [] {}) {
		// Gives earlier moves time to end before told is cleared, so what it holds later comes
		// from this carry.
		app.run(0.5);
		app.told.clear();
		app.touch(Touch::PRESS, hand, 0);
		app.touch(Touch::MOVE, to, 0);
		app.run(0.2);
		EXPECT_TRUE(app.told.empty());
		meanwhile();
		app.touch(Touch::LIFT, to, 0);
		return app.words();
	};
	EXPECT_THAT(carry_to(shelf), ElementsAre("shelf 2"));
	EXPECT_THAT(carry_to(hand), ElementsAre("put back"));
	const auto placed = [&] {
		app.stage.drop(0);
		// By now the hand holds another biscuit than the one picked up, so the lift must not place
		// it.
		app.stage.show_hand("abc", 9);
	};
	EXPECT_THAT(carry_to(shelf, placed), ElementsAre()) << "the other thumb was faster";
	EXPECT_THAT(carry_to(shelf, [&] { app.stage.arm_scrape(true); }), ElementsAre()) << "it would scrape that shelf";
}

TEST_F(PantryStage, AHandLaidOnTheGlassIsOneTap) {
	Stage app;
	const auto press = [&](int finger, int row) { app.touch(Touch::PRESS, {300, app.stage.row_point(row).y}, finger); };
	app.run(1);
	// Three fingers in one moment give one tap, by the first; 0.15 s later another press counts,
	// though none of them was lifted.
	for (int finger : {0, 1, 2}) press(finger, finger);
	EXPECT_THAT(app.words(), ElementsAre("shelf 0"));
	app.run(0.15);
	press(1, 3);
	EXPECT_EQ(app.words().back(), "shelf 3") << "two thumbs take turns";
}
