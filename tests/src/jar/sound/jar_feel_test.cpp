/*
 * Feeds table events to a JarFeel in one tree and checks which clips and buzzes come out. Each
 * clip reported by sfx.played is written to heard as name, volume and pitch, while Haptics records
 * what it was asked for. Tests call table events directly or place tokens and step the tree, then
 * take the collected strings, which empties the list so that the next check starts afresh.
 */
#include "src/jar/sound/jar_feel.h"

#include "engine/base/clock.h"
#include "engine/tree/tree.h"
#include "src/common/haptics.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class JarFeelTest : public testing::Test {
protected:
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	JarFeel& feel = tree.root().make<JarFeel>();
	std::vector<std::string> heard;

	JarFeelTest() {
		Clock::take();
		Haptics::reset();
		Haptics::recording = true;
		feel.bind(table);
		feel.sfx.played.connect([this](const std::string& clip, Db volume, Pitch pitch) {
			char text[64];
			std::snprintf(text, sizeof text, "%s %.1f %.2f", clip.c_str(), volume.value, pitch.value);
			heard.push_back(text);
		});
	}
	// The clock and the haptics record are shared by the whole program, so they are given back
	// here for the tests that follow.
	~JarFeelTest() override {
		Haptics::recording = false;
		Haptics::reset();
		Clock::release();
	}
	std::vector<std::string> take_heard() { return std::exchange(heard, {}); }
	std::vector<std::string> take_felt() {
		std::vector<std::string> felt;
		for (const Haptics::Played& one : std::exchange(Haptics::played, {})) felt.push_back(one.asked);
		return felt;
	}
	// The clock moves before the step, so nodes see the new time. 0.02 seconds are 1.2 frames,
	// which the loop rounds up to two.
	void seconds(double time) {
		for (int i = 0; i < time * 60; ++i) {
			Clock::advance(1 / 60.0);
			tree.step(1 / 60.0);
		}
	}
};

}  // namespace

TEST_F(JarFeelTest, HardLandingsOfBigBeastsAreLoudAndDeep) {
	JarToken& tabby = table.place(4, {300, 900});
	table.landed(tabby, 89, true);
	EXPECT_THAT(take_heard(), IsEmpty());
	table.landed(tabby, 1200, true);
	table.landed(tabby, 450, false);
	EXPECT_THAT(take_heard(), ElementsAre("clink 0.0 1.07", "thud -5.0 1.07"));
}

TEST_F(JarFeelTest, ChainStepsComeApart) {
	table.chain_step(2, 2, {0, 0});
	Clock::advance(0.1);
	table.chain_step(3, 3, {0, 0});
	// The step at 0.1 seconds is not heard but the one at 0.11 is. Step 12 lies beyond the series
	// and plays its last clip, chain8.
	Clock::advance(0.01);
	table.chain_step(12, 5, {0, 0});
	EXPECT_THAT(take_heard(), ElementsAre("chain2 0.0 1.00", "chain8 0.0 1.00"));
}

// The chain's own buzz takes the place of the merge's.
TEST_F(JarFeelTest, AMergeIsFeltOnceInAChainToo) {
	for (double x : {100.0, 190.0}) {
		table.place(0, {x, 1000});
		table.place(1, {x + 400, 1000});
	}
	// Like tokens stand 90 apart, at 100 and 190 and at 500 and 590, so both pairs merge within
	// these frames and the second merge counts as chain step 2.
	seconds(0.02);
	EXPECT_THAT(take_heard(), ElementsAre("pop1 0.0 1.00", "voice1 -7.5 1.00", "pop2 0.0 1.00", "voice2 -7.0 1.00", "chain2 0.0 1.00"));
	EXPECT_THAT(take_felt(), ElementsAre("merge_1", "jar_chain_2"));
}

TEST_F(JarFeelTest, OnlyAnEarnedRattleIsHeard) {
	table.reset();
	EXPECT_THAT(take_heard(), IsEmpty()) << "a new game just has some";
	for (int i = 0; i < 2; ++i) table.place(5, {300 + i * 280.0, 1600});
	seconds(0.02);
	EXPECT_THAT(take_heard(), ElementsAre("pop6 0.0 1.00", "voice6 -5.0 1.00", "earn 0.0 1.00"));
	const Map game = table.snapshot();
	// Going back to a new game and then to the snapshot must not play "earn" a second time.
	table.reset();
	ASSERT_TRUE(table.restore(game));
	EXPECT_THAT(take_heard(), IsEmpty());
}

TEST_F(JarFeelTest, TheHeartQuickensAndStopsWithTheGame) {
	// Taking the clips empties the list, so each call counts only its own ten seconds.
	const auto beats = [&](double danger) {
		table.danger = danger;
		seconds(10);
		return take_heard().size();
	};
	table.set_ticks(false);  // the level stays as it is set
	EXPECT_EQ(beats(0.03), 0u);
	// That is 9.7 beats at danger 0.1 and 22.2 at danger 1; the tolerance allows for where the
	// first beat falls.
	EXPECT_NEAR(beats(0.1), 10 / 1.035, 1);
	EXPECT_NEAR(beats(1), 10 / 0.45, 2);
	table.set_held(true);
	EXPECT_EQ(beats(1), 0u);
	table.set_held(false);
	table.over = true;
	EXPECT_EQ(beats(1), 0u);
}

TEST_F(JarFeelTest, TheLidIsTriedAfterTheSlump) {
	table.slumping();
	feel.game_over(true);
	seconds(0.9);
	EXPECT_THAT(take_heard(), ElementsAre("slump 0.0 1.00", "lid 0.0 1.00"));
	seconds(0.2);
	EXPECT_THAT(take_heard(), ElementsAre("best 0.0 1.00"));
}
