#include "src/common/display_rate.h"

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/workers.h"
#include "engine/geometry/screen.h"
#include "engine/geometry/world.h"
#include "engine/phone/scripted_phone.h"
#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"
#include "src/common/phone_bench.h"

#include <gmock/gmock.h>

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Its frames take as long to work out as the test says.
class SteadyRate : public DisplayRate {
public:
	double work_msec = 1;

protected:
	double work() const override { return work_msec; }
};

// A game scene named "jar" on an Android phone that offers 120, 90 and 60 Hz.
class Rated : public testing::Test {
protected:
	std::shared_ptr<ScriptedPhone> phone = std::make_shared<ScriptedPhone>(31);
	std::unique_ptr<Tree> tree = std::make_unique<Tree>();
	Ref<SteadyRate> rate;

	Rated() {
		Clock::take();
		Phone::set(phone);
		phone->find_class("android.os.Process").call("myTid");  // the main thread is number 1001
		Screen::pixels = {1080, 2400};
		DisplayRate::forget_scenes();
	}
	~Rated() override {
		tree.reset();
		Phone::set(nullptr);
		Clock::release();
		Screen::pixels = {0, 0};
		World::scale = 1;
		DisplayRate::bench_hz = 0;
		PhoneBench::active = PhoneBench::governed = false;
	}

	void open_scene(const char* name = "jar") {
		tree->change_scene(name, [this] {
			auto scene = std::make_unique<Node>("Scene");
			rate = scene->make<SteadyRate>();
			return scene;
		});
		tree->step(0.01);
		Workers::settle(5);
	}
	void play(double seconds, double fps = 60, bool moves = true) {
		for (int i = 0, frames = static_cast<int>(std::ceil(seconds * fps)); i < frames; ++i) {
			if (moves) Redraw::ask();
			Clock::advance(1 / fps);
			tree->step(1 / fps);
		}
	}
	double asked() const { return phone->screen.asked; }
};

}  // namespace

TEST(DisplayRate, DrawsAboutTwoMillionPixels) {
	for (auto [window, scale] : {std::pair(Vec2i(1080, 2400), 0.878), {Vec2i(1440, 3200), 0.659}, {Vec2i(720, 1600), 1.0}, {Vec2i(1080, 2340), 0.890}, {Vec2i(4000, 4000), 0.6}})
		EXPECT_NEAR(DisplayRate::scale_for(window), scale, 0.0005);
}

TEST_F(Rated, RestsOffAndroid) {
	Phone::set(nullptr);
	Log::Ear ear;
	open_scene();
	play(10);
	EXPECT_TRUE(rate->ask());
	EXPECT_EQ(World::scale, 1);
	EXPECT_EQ(DisplayRate::screen_hz(), 0);
	EXPECT_EQ(DisplayRate::thermal_status(), 0);
	EXPECT_EQ(DisplayRate::thermal_headroom(), -1);
	EXPECT_THAT(ear.lines(), IsEmpty());
}

TEST_F(Rated, Android10OnlyGetsItsScale) {
	phone->api_level = 29;
	open_scene();
	play(10);
	EXPECT_NEAR(World::scale, 0.878, 0.001);
	EXPECT_EQ(asked(), -1);
}

TEST_F(Rated, AsksForTheFastestRateOnceTheViewIsThere) {
	Log::Ear ear;
	phone->screen.has_surface = false;
	open_scene();
	play(2.5);
	EXPECT_EQ(asked(), -1);
	phone->screen.has_surface = true;
	play(1);
	EXPECT_EQ(asked(), 120);
	EXPECT_THAT(ear.lines(), ElementsAre("DisplayRate: 3D drawn at 0.88 of 1080x2400", "DisplayRate: performance hint on for threads [1001, 1002]",
	                                     "DisplayRate: asked for 120 Hz"));
	EXPECT_THAT(phone->calls("PerformanceHintManager"), ElementsAre("PerformanceHintManager.createHintSession([1001, 1002], 8333333)"));
}

TEST_F(Rated, OnlyModesOfThePresentResolutionCount) {
	phone->screen.modes = {{1080, 2400, 60}, {1440, 3200, 144}, {1080, 2400, 119.98}, {1080, 2400, 48}, {1080, 2400, 90}, {1080, 2400, 60.01}};
	PhoneObject display = phone->activity().call("getDisplay").object();
	EXPECT_THAT(DisplayRate::modes_of(display), ElementsAre(120, 90, 60));
	EXPECT_THAT(DisplayRate::modes_of({}), IsEmpty());
}

TEST_F(Rated, StepsDownOnlyWhereTheNextRateIsNearlyAsGood) {
	struct Row {
		double fps, asked;
	};
	for (const Row& row : {Row{100, 90}, {110, 120}, {118, 120}, {61, 60}, {45, 60}}) {
		DisplayRate::forget_scenes();
		open_scene();
		play(40, row.fps);
		EXPECT_EQ(asked(), row.asked) << row.fps;
	}
}

// Under a pause nothing is drawn, and nothing waits for the display.
TEST_F(Rated, FramesWithoutAPictureSayNothing) {
	open_scene();
	play(20, 120);
	play(60, 60, false);
	EXPECT_EQ(asked(), 120);
	play(20, 100);
	ASSERT_EQ(asked(), 90);
	play(120, 90, false);
	EXPECT_EQ(asked(), 90);
}

TEST_F(Rated, ASceneOpensAtTheRateItSettledOn) {
	Log::Ear ear;
	open_scene();
	play(20, 100);
	EXPECT_TRUE(ear.heard("RATE_STEP 120 90 jar"));
	open_scene("main");
	play(2, 100);
	EXPECT_EQ(asked(), 120);
	open_scene("jar");
	play(2, 90);
	EXPECT_EQ(asked(), 90);
}

// After a step down it tries the faster rate again a minute later; a climb that doesn't last makes
// it wait twice as long, and after the second one it gives up.
TEST_F(Rated, ClimbsAgainUntilThatFailedTwice) {
	open_scene();
	play(17, 100);
	ASSERT_EQ(asked(), 90);
	std::vector<double> climbs;
	double last = 90;
	for (int second = 0; second < 600; ++second) {
		play(1, asked() == 120 ? 100 : 90);
		if (asked() > last) climbs.push_back(second);
		last = asked();
	}
	ASSERT_EQ(climbs.size(), 2u);
	EXPECT_NEAR(climbs[1] - climbs[0], 10 + 120, 2);
	open_scene();
	play(300, 90);
	EXPECT_EQ(asked(), 90);
}

TEST_F(Rated, ClimbsOnlyWhereEachFrameLeavesRoomForIt) {
	for (auto [msec, hz] : {std::pair(8.4, 90), {8.2, 120}}) {
		DisplayRate::forget_scenes();
		open_scene();
		rate->work_msec = msec;
		play(17, 100);
		ASSERT_EQ(asked(), 90);
		play(64, 90);
		EXPECT_EQ(asked(), hz) << msec;
	}
}

TEST_F(Rated, EasesOffWhileThePhoneIsWarm) {
	open_scene();
	play(5);
	phone->power.thermal_status = 1;
	play(6);
	EXPECT_TRUE(rate->is_warm());
	EXPECT_EQ(asked(), 60);
	EXPECT_EQ(Screen::most_frames, 60);
	EXPECT_NEAR(World::scale, 0.878 * 0.85, 0.001);
	EXPECT_EQ(phone->calls("Session.updateTargetWorkDuration").back(), "Session.updateTargetWorkDuration(16666666)");
	phone->power.thermal_status = 0;
	play(54);
	EXPECT_TRUE(rate->is_warm()) << "a minute without a warm reading";
	play(6);
	EXPECT_FALSE(rate->is_warm());
	EXPECT_EQ(asked(), 120);
	EXPECT_EQ(Screen::most_frames, 0);
	EXPECT_NEAR(World::scale, 0.878, 0.001);
}

TEST_F(Rated, HandsEverythingBackWithTheScene) {
	open_scene();
	phone->power.thermal_status = 2;
	play(10);
	Log::Ear ear;
	tree->change_scene("lobby", [] { return std::make_unique<Node>(); });
	tree->step(0.01);
	EXPECT_EQ(asked(), 0);
	EXPECT_EQ(Screen::most_frames, 0);
	EXPECT_EQ(phone->calls("Session.close").size(), 1u);
	EXPECT_THAT(ear.lines(), Contains("DisplayRate: frame cap and screen rate handed back"));
}

TEST_F(Rated, ABenchSetsItsOwnRate) {
	open_scene();
	play(2);
	DisplayRate::bench_hz = 90;
	rate->ask();
	play(60, 60);
	EXPECT_EQ(asked(), 90);
	DisplayRate::bench_hz = 0;
	PhoneBench::active = true;
	phone->power.thermal_status = 3;
	play(10);
	EXPECT_FALSE(rate->is_warm());
	PhoneBench::governed = true;
	play(10);
	EXPECT_TRUE(rate->is_warm());
	rate->reset_warm();
	EXPECT_FALSE(rate->is_warm());
}

TEST_F(Rated, TellsThePhoneHowLongTheGameWorked) {
	open_scene();
	play(0.1);
	for (int64_t nanos : {4000, 9000, 9000, 12000}) {
		phone->cpu_nanos = nanos;
		play(1 / 60.0);
	}
	EXPECT_THAT(phone->calls("Session.report"), ElementsAre("Session.reportActualWorkDuration(4000)", "Session.reportActualWorkDuration(5000)", "Session.reportActualWorkDuration(3000)"));
}
