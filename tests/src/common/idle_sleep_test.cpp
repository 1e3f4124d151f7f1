/*
 * Follows one IdleSleep node through idle time, a touch, autoplay and notices, and checks when it
 * keeps the screen on. The tree is paused and slowed to a tenth, so idle time must come from the
 * clock, which wait() moves along with the tree second by second.
 */
#include "src/common/idle_sleep.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/phone/scripted_phone.h"
#include "engine/tree/tree.h"
#include "engine/ui/touches.h"

#include <gmock/gmock.h>

TEST(IdleSleep, LetsTheScreenGoAfterTwoIdleMinutesAndTakesItBackAtATouch) {
	auto phone = std::make_shared<ScriptedPhone>();
	Phone::set(phone);
	Clock::take();
	Log::Ear ear;
	Tree tree;
	IdleSleep& sleep = tree.root().make<IdleSleep>();
	tree.set_paused(true);
	tree.time_scale = 0.1;
	auto wait = [&](int seconds) {
		for (int i = 0; i < seconds; ++i) {
			Clock::advance(1);
			tree.step(1);
		}
	};
	wait(119);
	EXPECT_TRUE(sleep.holding());
	wait(6);
	EXPECT_FALSE(sleep.holding());
	Touches::deliver(tree, {Touch::PRESS, 0, {10, 10}});
	EXPECT_TRUE(sleep.holding());
	EXPECT_THAT(phone->calls("keep_screen_on"), testing::ElementsAre("keep_screen_on(true)", "keep_screen_on(false)", "keep_screen_on(true)"));
	EXPECT_THAT(ear.lines(), testing::ElementsAre("IDLE_SLEEP hold=false", "IDLE_SLEEP hold=true"));

	Flags::set(IdleSleep::AUTOPLAY);
	wait(1000);
	EXPECT_TRUE(sleep.holding()) << "it plays by itself";
	Flags::remove(IdleSleep::AUTOPLAY);
	// Five seconds are enough because the idle time went on counting while autoplay held the
	// screen; the flag only keeps it from taking effect.
	wait(5);
	EXPECT_FALSE(sleep.holding());
	for (Notice sign : {Notice::RESUMED, Notice::KEY}) {
		tree.notify(sign);
		EXPECT_TRUE(sleep.holding());
		wait(126);
		EXPECT_FALSE(sleep.holding());
	}
	Clock::release();
	Phone::set(nullptr);
}
