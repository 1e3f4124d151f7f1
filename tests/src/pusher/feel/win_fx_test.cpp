/*
 * Tests the flights, sums and washes that WinFx shows for won coins, in a tree stepped by
 * hundredths of a second. Launches and payouts are answered through the `landed` signal and the
 * chip's text, and the waits lie just before and just after the moments when something has to
 * change.
 */
#include "src/pusher/feel/win_fx.h"

#include "engine/tree/tree.h"
#include "engine/ui/label.h"

#include <gtest/gtest.h>

namespace {

class WinFxTest : public testing::Test {
protected:
	Tree tree;
	WinFx& fx = tree.root().make<Node>().make<WinFx>();

	void wait(double seconds) {
		for (long i = std::lround(seconds * 100); i > 0; --i) tree.step(0.01);
	}
	std::string chip() const {
		// The text stays in the label after the chip is hidden, so visibility decides.
		std::string text;
		fx.each_in_branch([&](Node& node) {
			if (auto* label = dynamic_cast<Label*>(&node)) text = label->text();
		});
		return fx.chip_visible() ? text : "";
	}
};

}  // namespace

TEST_F(WinFxTest, EachFlightArrivesOnceAndTooManyAreRefused) {
	int gold = 0, special = 0;
	Vec2 at;
	fx.landed.connect([&](const WinFx::Flight& flight, const Vec2& where) {
		++(flight.kind == Coin::GOLD ? gold : special);
		at = where;
	});
	for (int i = 0; i < WinFx::FLIGHTS; ++i) EXPECT_TRUE(fx.launch({{100, 2000}, WHITE, i % 2 ? Coin::SPARK : Coin::GOLD}));
	EXPECT_FALSE(fx.launch({{100, 2000}, WHITE}));
	// Nothing has landed after 0.37 seconds and all have by 0.51, which makes room for another
	// launch.
	wait(0.37);
	EXPECT_EQ(gold + special, 0);
	wait(0.14);
	EXPECT_EQ(gold, WinFx::FLIGHTS / 2);
	EXPECT_TRUE(fx.launch({{100, 2000}, WHITE}));
	wait(0.6);
	EXPECT_EQ(gold + special, WinFx::FLIGHTS + 1);
	EXPECT_EQ(at, fx.bank_position());
}

TEST_F(WinFxTest, QuickPayoutsBecomeOneSum) {
	// 1 + 5 + 2 = 8, as the payouts are 0.2 seconds apart. The next comes 0.5 seconds after the
	// last and starts a new sum.
	for (int coins : {1, 5, 2}) {
		fx.payout({500, 1500}, coins, WHITE);
		wait(0.2);
	}
	wait(0.3);
	EXPECT_EQ(chip(), "8");
	fx.payout({200, 1500}, 3, WHITE);  // 0.5 s later
	EXPECT_EQ(chip(), "3");
	// The chip stays for 1.2 seconds after its last payout.
	wait(1.19);
	EXPECT_EQ(chip(), "3");
	wait(0.02);
	EXPECT_EQ(chip(), "");
}

TEST_F(WinFxTest, AWashIsOverWhenItsTimeIs) {
	EXPECT_FALSE(fx.is_busy());
	// The times add up to 0.5 seconds, and the wash still counts as busy at that very moment.
	fx.wash({{1, 1, 1, 0.3}, 0, 0.2, 0.3});
	wait(0.5);
	EXPECT_TRUE(fx.is_busy());
	wait(0.02);
	EXPECT_FALSE(fx.is_busy());
}
