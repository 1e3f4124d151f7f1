/*
 * Checks timers and tweens by stepping the tree, mostly a tenth of a second at a time, and
 * comparing two records: `did`, where the callbacks made by `note` write a name and the frame
 * number, and `Card::seen`, which collects the values given to `set_alpha`. Timers and tweens
 * belong to a node and pause, wait and end with it. Frame numbers run on within a test, so later
 * expectations build on the frames before them. The easing curves are checked at the end without a
 * tree.
 */
#include "engine/tree/tree.h"

#include <gmock/gmock.h>

using testing::DoubleNear;
using testing::ElementsAre;

namespace {

struct Card : Node {
	double alpha() const { return alpha_; }
	void set_alpha(double to) {
		alpha_ = to;
		seen.push_back(to);
	}
	std::vector<double> seen;

private:
	double alpha_ = 0;
};

// Tenths of a second, so that the figures stay readable.
class ProcessTest : public testing::Test {
protected:
	Tree tree;
	Card& card = tree.root().make<Card>();
	std::vector<std::string> did;

	void frames(int count, double delta = 0.1) {
		for (int i = 0; i < count; ++i) tree.step(delta);
	}
	std::function<void()> note(const char* what) {
		return [this, what] { did.push_back(what + std::to_string(tree.frame_number())); };
	}
};

}  // namespace

TEST_F(ProcessTest, TimersRingOnceOrAgainAndAgain) {
	card.after(0.3, note("once"));
	std::shared_ptr<Timer> again = card.every(0.2, note("again"));
	frames(5);
	EXPECT_THAT(did, ElementsAre("again2", "once3", "again4"));
	// A long frame owes it all its calls.
	did.clear();
	// Frame 5 left 0.1 seconds over. With 0.5 more that makes 0.6, or three calls of 0.2, all in
	// frame 6.
	tree.step(0.5);
	EXPECT_THAT(did, ElementsAre("again6", "again6", "again6"));
	again->stop();
	frames(5);
	EXPECT_EQ(did.size(), 3u);
}

TEST_F(ProcessTest, TimersBegunWithinAFrameCountFromTheNext) {
	// Both inner timers begin within frame 1, one in another timer's call and one in a call that
	// was put off. Neither is credited with any of that frame, so both ring in frame 2.
	tree.root().make<Node>().after(0.1, [this] { card.after(0.1, note("inner")); });
	tree.later([this] { card.after(0.1, note("late")); });
	frames(3);
	EXPECT_THAT(did, ElementsAre("inner2", "late2"));
}

TEST_F(ProcessTest, TimersCanStartOver) {
	std::shared_ptr<Timer> timer = card.after(0.3, note("x"));
	frames(2);
	// Back to the full 0.3, of which two frames leave 0.1. `restart(0.2)` then gives it a new
	// length, which ends in frame 6.
	timer->restart();
	frames(2);
	EXPECT_NEAR(timer->left(), 0.1, 1e-9);
	timer->restart(0.2);
	frames(3);
	EXPECT_THAT(did, ElementsAre("x6"));
	// From within its own call, too.
	did.clear();
	timer = card.after(0.1, [&] {
		// Written before the size is read, so the third call finds 3 and lets the timer end.
		note("y")();
		if (did.size() < 3) timer->restart();
	});
	frames(5);
	EXPECT_THAT(did, ElementsAre("y8", "y9", "y10"));
}

TEST_F(ProcessTest, TheyStandStillWithTheirNodeAndEndWithIt) {
	card.every(0.1, note("x"));
	card.tween()->to(card, &Card::alpha, &Card::set_alpha, 1, 1.0);
	frames(1);
	tree.set_paused(true);
	frames(1);
	tree.set_paused(false);
	card.set_held(true);
	frames(1);
	card.set_held(false);
	// Out of the tree, the card misses frame 4, as it missed 2 by the pause and 3 by the hold.
	// Frame 5 is thus its second tenth: "x5" and an alpha of 0.2.
	std::unique_ptr<Node> out = tree.root().take(card);
	frames(1);
	tree.root().add(std::move(out));
	// Moving about within a frame doesn't make time pass twice.
	card.move_to(tree.root().make<Node>());
	card.move_to(tree.root());
	frames(1);
	EXPECT_THAT(did, ElementsAre("x1", "x5"));
	EXPECT_NEAR(card.alpha(), 0.2, 1e-6);
	// Weak, or the test itself would keep the timer alive past its node.
	std::weak_ptr<Timer> timer = card.every(0.1, note("y"));
	card.free_now();
	frames(2);
	EXPECT_EQ(did.size(), 2u);
	EXPECT_TRUE(timer.expired());
}

TEST_F(ProcessTest, WhatTheyCallMayEndTheirNode) {
	card.every(0.1, [this] { card.free_now(); });
	// Due in the same frame as the timer above, which has freed their node by then.
	card.every(0.1, note("never"));
	frames(2);
	Card& other = tree.root().make<Card>();
	other.tween()->run(1, [&other](double) { other.free_now(); }).call(note("never"));
	frames(2);
	EXPECT_THAT(did, ElementsAre());
}

TEST_F(ProcessTest, TweenStepsFollowEachOtherOrRunTogether) {
	// The fade lasts from 0 to 0.2 seconds and the delayed `run` beside it from 0.1 to 0.3. Its
	// shares 0.5 and 1.0 therefore come in frames 2 and 3, and the wait, which follows the later
	// of the two, ends in frame 4.
	card.tween()
		->call(note("start"))
		.to(card, &Card::alpha, &Card::set_alpha, 1, 0.2)
		.together()
		.delayed(0.1)
		.run(0.2, [this](double share) { did.push_back(std::to_string(share).substr(0, 3)); })
		.wait(0.1)
		.call(note("end"));
	frames(10);
	EXPECT_THAT(did, ElementsAre("start1", "0.5", "1.0", "end4"));
	EXPECT_THAT(card.seen, ElementsAre(DoubleNear(0.5, 1e-6), 1));
}

// Wherever in a frame it begins, or a page that fades in would flash up whole.
TEST_F(ProcessTest, ATweensFirstPictureIsItsStart) {
	struct Begins : Node {
		std::function<void()> ticks_first, frames_first;
		// Taken out before the call, since one step of 0.1 holds several ticks and the fade is to
		// begin just once.
		void tick(double) override { if (auto what = std::exchange(ticks_first, nullptr)) what(); }
		void frame(double) override { if (auto what = std::exchange(frames_first, nullptr)) what(); }
	};
	Begins& begins = tree.root().make<Begins>();
	const auto fade = [this] {
		// This 1 is what would be seen if the share 0 came a frame late. Each start writes four
		// values in three frames: 1 and 0 in the frame it begins, then 0.5 and 1.
		card.set_alpha(1);
		card.tween()->run(0.2, [this](double share) { card.set_alpha(share); });
	};
	begins.ticks_first = fade;
	frames(3);
	begins.frames_first = fade;
	frames(3);
	card.after(0.1, fade);
	frames(3);
	tree.later(fade);
	frames(3);
	EXPECT_THAT(card.seen, ElementsAre(1, 0, 0.5, 1, 1, 0, 0.5, 1, 1, 0, 0.5, 1, 1, 0, 0.5, 1));
	// What waits first, or goes on from where it stands, changes nothing yet.
	card.seen.clear();
	tree.later([this] { card.tween()->wait(0.1).run(0.2, [this](double share) { card.set_alpha(share); }); });
	tree.later([this] { card.tween()->to(card, &Card::alpha, &Card::set_alpha, 0, 0.2); });
	frames(1);
	EXPECT_THAT(card.seen, ElementsAre());
}

// What does not fit in one frame goes on in the next step, so that long chains keep their length.
TEST_F(ProcessTest, TweenStepsPassOnTheTimeTheyLeave) {
	// The first wait ends halfway through frame 2 and the second at 0.3 seconds, in frame 3. If
	// each began with a fresh frame, they would take four. The fade is then halfway in frame 4.
	card.tween()->wait(0.15).call(note("a")).wait(0.15).call(note("b")).to(card, &Card::alpha, &Card::set_alpha, 1, 0.2);
	frames(4);
	EXPECT_THAT(did, ElementsAre("a2", "b3"));
	EXPECT_NEAR(card.alpha(), 0.5, 1e-6);
	did.clear();
	card.tween()->wait(0.15).call(note("c")).wait(0.15).call(note("d"));
	tree.step(1);
	EXPECT_THAT(did, ElementsAre("c5", "d5"));
}

TEST_F(ProcessTest, ATweenTakesOverFromTheValueReached) {
	std::shared_ptr<Tween> up = card.tween();
	up->to(card, &Card::alpha, &Card::set_alpha, 1, 1.0);
	frames(6);
	// Stopped at 0.6, so the next tween passes 0.3 on its way to 0 instead of starting from 1.
	up->stop();
	card.tween()->to(card, &Card::alpha, &Card::set_alpha, 0, 0.2);
	card.seen.clear();
	frames(3);
	EXPECT_THAT(card.seen, ElementsAre(DoubleNear(0.3, 1e-6), 0));
}

TEST_F(ProcessTest, TweensRepeatAsOftenAsAsked) {
	// The 3 counts all passes, the first included. Each takes 0.2 seconds, so they fill six of the
	// eight frames.
	card.tween()->to(card, &Card::alpha, &Card::set_alpha, 1, 0.1).to(card, &Card::alpha, &Card::set_alpha, 0, 0.1).call(note("x")).repeat(3);
	std::shared_ptr<Tween> ever = card.tween();
	ever->wait(0.1).call(note("y")).repeat();
	frames(8);
	EXPECT_THAT(card.seen, ElementsAre(1, 0, 1, 0, 1, 0));
	EXPECT_EQ(std::count_if(did.begin(), did.end(), [](const std::string& what) { return what[0] == 'x'; }), 3);
	EXPECT_EQ(std::count_if(did.begin(), did.end(), [](const std::string& what) { return what[0] == 'y'; }), 8);
	ever->stop();
	did.clear();
	// One that takes no time comes once a frame.
	card.tween()->call(note("z")).repeat();
	frames(3);
	EXPECT_EQ(did.size(), 3u);
}

TEST_F(ProcessTest, TweensMayOvershootAndBeStoppedFromWithin) {
	card.tween()->to(card, &Card::alpha, &Card::set_alpha, 1, 1.0, Ease::BACK_OUT);
	// Ten times 0.1 adds up to slightly less than 1 in doubles, so an eleventh frame makes sure of
	// the end, where alpha has to be exactly 1.
	frames(11);
	EXPECT_GT(*std::max_element(card.seen.begin(), card.seen.end()), 1.05);
	EXPECT_EQ(card.alpha(), 1);
	std::shared_ptr<Tween> tween = card.tween();
	tween->run(1, [&](double) {
		did.push_back("shown");
		// Stops the whole chain and not just this step, so the `call` behind it isn't reached.
		tween->stop();
	}).call(note("never"));
	frames(3);
	EXPECT_THAT(did, ElementsAre("shown"));
}

TEST(Easing, RunsFromZeroToOne) {
	// The inner loop allows 0.03 for a thousandth of the way, a slope of 30: steep curves pass, a
	// jump doesn't.
	for (Ease ease : {Ease::LINEAR, Ease::QUAD_IN, Ease::QUAD_OUT, Ease::QUAD_IN_OUT, Ease::CUBIC_IN, Ease::CUBIC_OUT, Ease::CUBIC_IN_OUT,
	                  Ease::SINE_IN, Ease::SINE_OUT, Ease::SINE_IN_OUT, Ease::BACK_IN, Ease::BACK_OUT, Ease::ELASTIC_OUT, Ease::BOUNCE_OUT}) {
		EXPECT_NEAR(eased(ease, 0), 0, 1e-9) << int(ease);
		EXPECT_NEAR(eased(ease, 1), 1, 1e-9) << int(ease);
		// No jumps on the way.
		for (double t = 0; t < 1; t += 0.001) EXPECT_NEAR(eased(ease, t), eased(ease, t + 0.001), 0.03) << int(ease) << " " << t;
	}
}
