#include "src/claw/sound/butter_feel.h"

#include "engine/base/clock.h"
#include "engine/tree/tree.h"
#include "src/common/haptics.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class ButterFeelTest : public testing::Test {
protected:
	Tree tree;
	ButterMachine& machine = tree.root().make<ButterMachine>();
	ButterFeel& feel = tree.root().make<ButterFeel>(machine);
	std::vector<std::string> heard;

	ButterFeelTest() {
		Clock::take();
		Haptics::reset();
		Haptics::recording = true;
		feel.sfx.played.connect([this](const std::string& clip, Db volume, Pitch pitch) {
			char text[64];
			std::snprintf(text, sizeof text, "%s %.1f %.2f", clip.c_str(), volume.value, pitch.value);
			heard.push_back(text);
		});
	}
	~ButterFeelTest() override {
		Haptics::recording = false;
		Haptics::reset();
		Clock::release();
	}
	std::vector<std::string> take_heard() { return std::exchange(heard, {}); }
	void seconds(double time) {
		for (int i = 0; i < time * 60; ++i) {
			Clock::advance(1 / 60.0);
			tree.step(1 / 60.0);
		}
	}
};

}  // namespace

TEST(ButterSfx, ClipsHaveTheirLengths) {
	for (auto [clip, seconds] : {std::pair("coin", 0.37), {"reel_down", 0.835}, {"reel_up", 0.63}, {"groan", 0.86}, {"cloth", 0.16}, {"new", 0.98}, {"chase", 1.32}, {"over", 0.88}})
		EXPECT_NEAR(ButterSfx::render_named(clip)->seconds(), seconds, 0.001) << clip;
	EXPECT_EQ(ButterSfx::table().size(), 20u);
	EXPECT_EQ(ButterSfx::render_named("moo"), nullptr);
}

TEST_F(ButterFeelTest, TheMotorHumsWhileItRuns) {
	machine.motor(true);
	machine.motor(true);
	seconds(1);
	std::vector<std::string> all = take_heard();
	EXPECT_EQ(all[0], "whine_up -6.0 1.00");
	EXPECT_EQ(all[1], "whirr -11.0 0.80");
	EXPECT_NEAR(double(all.size()), 1 + 1 / 0.14, 1);
	machine.motor(false);
	seconds(1);
	EXPECT_THAT(take_heard(), ElementsAre("whine_down -6.0 1.00"));
}

// It would fall silent among many sounds, or silence them.
TEST_F(ButterFeelTest, TheMotorHasVoicesOfItsOwn) {
	feel.free();  // by then all clips are made
	tree.step(1 / 60.0);
	ButterFeel& loud = tree.root().make<ButterFeel>(machine);
	const auto playing = [&] {
		return std::ranges::count_if(loud.sfx.children(), [](const auto& child) { return dynamic_cast<Player&>(*child).playing(); });
	};
	for (const char* clip : {"reel_down", "reel_up", "groan", "win", "new", "chase", "best", "over", "credit"}) loud.sfx.play(clip);
	EXPECT_EQ(playing(), 8);
	for (int i = 0; i < 3; ++i) loud.sfx.play("whirr");
	EXPECT_EQ(playing(), 10);
}

TEST_F(ButterFeelTest, HardLandingsAreFeltTwiceASecondAtMost) {
	auto made = machine.make_plush("fox", 1);
	machine.landed(*made, 0.79);
	EXPECT_THAT(take_heard(), IsEmpty());
	for (int i = 0; i < 20; ++i) {
		Clock::advance(0.1);
		machine.landed(*made, 3);
	}
	EXPECT_EQ(take_heard()[0].substr(0, 9), "cloth 0.0");
	EXPECT_EQ(Haptics::played.size(), 4u);
}

TEST_F(ButterFeelTest, LandingsAreHeardOnlyWhileItPlaysItself) {
	feel.free();
	tree.step(1 / 60.0);
	ButterFeel& alone = tree.root().make<ButterFeel>(machine, false);
	int sounds = 0;
	alone.sfx.played.connect([&] { ++sounds; });
	machine.landed(*machine.make_plush("fox", 1), 3);
	EXPECT_EQ(sounds, 1);
	EXPECT_THAT(Haptics::played, IsEmpty());
}

TEST_F(ButterFeelTest, TheLastSecondsTick) {
	machine.state = ButterMachine::AIM;
	machine.aim_left = 6.5;
	seconds(6.4);
	EXPECT_EQ(std::ranges::count(take_heard(), "tick 0.0 1.00"), 5);
}
