/*
 * Checks how ClipPlayer spaces, queues and drops sounds, and how WaitQueue keeps asks until the
 * clips are made. Workers render the clips, and the player takes them over in a step of the tree,
 * so open_ready() settles the workers first and then steps. Gaps are measured by the clock, while
 * voices run on tree time; the tests move the two separately.
 */
#include "src/common/sound/clip_player.h"

#include "engine/base/clock.h"
#include "engine/tree/tree.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

// At 1000 samples a second, one second is 1000 zeros.
ClipRef silence(double seconds) { return std::make_shared<Clip>(std::vector<int16_t>(static_cast<size_t>(1000 * seconds)), 1000); }

class ClipPlayerTest : public testing::Test {
protected:
	// A gap is looked up by the start of the name, and the closer match wins: pop1 gets the 0.2 of
	// "pop", pop2 its own 0.5. Finished clips are handed back into this set, where the next player
	// finds them.
	ClipPlayer::Set set{
		.label = "test sounds",
		.voices = 2,
		.names = {"pop1", "pop2", "win"},
		.render = [](const std::string& clip) { return clip == "what" ? nullptr : silence(1); },
		.gap = 0.05,
		.gaps = {{"pop", 0.2}, {"pop2", 0.5}},
		.moments = {"win"},
	};
	Tree tree;
	ClipPlayer* sounds = nullptr;
	std::vector<std::string> played;

	ClipPlayerTest() { Clock::take(); }
	~ClipPlayerTest() override { Clock::release(); }

	void open() {
		sounds = &tree.root().make<ClipPlayer>(set);
		sounds->played.connect(*sounds, [this](const std::string& clip) { played.push_back(clip); });
	}
	void open_ready() {
		open();
		Workers::settle(10);
		tree.step(0);
	}
	// The cast holds only as long as all children of the node are Players.
	int playing() const {
		return static_cast<int>(std::ranges::count_if(sounds->children(), [](const auto& one) { return static_cast<Player&>(*one).playing(); }));
	}
};

}  // namespace

TEST(WaitQueue, KeepsTheLatestFewOneOfEachWhileTheyAreFresh) {
	auto names = [](const std::vector<WaitQueue::Ask>& asks) {
		std::vector<std::string> all;
		for (const WaitQueue::Ask& ask : asks) all.push_back(ask.clip + std::to_string(ask.at));
		return all;
	};
	WaitQueue queue;
	for (int64_t at = 1; const char* clip : {"a", "b", "a"}) queue.add({clip, Db(0), Pitch(1), at++});
	// The second "a" replaces the first and takes its later place. An ask is still fresh 2000
	// after it was made, as b is here, but not at 2001.
	EXPECT_THAT(names(queue.take_fresh(2002)), ElementsAre("b2", "a3"));
	EXPECT_THAT(names(queue.take_fresh(2002)), ElementsAre());
	for (int64_t at = 1; const char* clip : {"a", "b", "c", "d", "e", "f", "g"}) queue.add({clip, Db(0), Pitch(1), at++});
	EXPECT_THAT(names(queue.take_fresh(2003)), ElementsAre("c3", "d4", "e5", "f6", "g7"));  // a had to go, b is stale
}

TEST_F(ClipPlayerTest, OneClipKeepsItsDistanceToItselfAlone) {
	open_ready();
	struct Row {
		double at;
		const char* clip;
		bool plays;
	};
	double now = 0;
	for (const Row& row : std::initializer_list<Row>{
			 {0, "pop1", true}, {0, "pop2", true}, {0.19, "pop1", false}, {0.2, "pop1", true}, {0.49, "pop2", false}, {0.5, "pop2", true}}) {
		Clock::advance(row.at - now);
		now = row.at;
		played.clear();
		sounds->play(row.clip);
		EXPECT_EQ(!played.empty(), row.plays) << row.clip << " at " << row.at;
		// The clips last a second, so these steps end them without moving the clock that the gaps
		// go by.
		tree.step(1.1);  // voices are free again
		tree.step(1.1);
	}
}

TEST_F(ClipPlayerTest, WhatIsAskedWhileTheClipsAreMadeComesAfterwards) {
	Workers::set_threads(1);
	std::atomic<bool> go = false;
	// Holds the only worker until "go" is set, so that both asks surely come before any clip is
	// ready. The flag is a local, so the workers must settle before the test ends.
	set.render = [&go](const std::string&) {
		go.wait(false);
		return silence(1);
	};
	open();
	sounds->play("pop1");
	sounds->play("win");
	tree.step(0);
	EXPECT_EQ(playing(), 0);
	go = true;
	go.notify_all();
	Workers::settle(10);
	tree.step(0);
	EXPECT_EQ(playing(), 2);
	EXPECT_FALSE(sounds->has_frames());  // costs nothing from now on
	Workers::set_threads(0);
}

TEST_F(ClipPlayerTest, ADroppedSoundMayBeAskedForAgainAtOnce) {
	open_ready();
	// Without a gap "win" can take both voices, and pop1 then finds none free.
	set.gaps["win"] = 0;
	sounds->play("win");
	sounds->play("win");
	played.clear();
	sounds->play("pop1");
	EXPECT_THAT(played, ElementsAre());
	tree.step(0);
	tree.step(1.1);
	// The clock hasn't moved since pop1 was dropped, so this plays only because a dropped ask
	// doesn't start the gap.
	sounds->play("pop1");
	sounds->play("what");  // nobody knows it, and nothing happens
	EXPECT_EQ(playing(), 1);
}

TEST_F(ClipPlayerTest, ANodeThatLeavesEarlyStillHandsOnWhatWasMade) {
	open();
	// The node goes before any step could collect the clips, yet all three must be in the set for
	// the next player.
	sounds->free_now();
	EXPECT_EQ(set.made.size(), 3u);
	open();
	EXPECT_FALSE(sounds->has_frames());
}
