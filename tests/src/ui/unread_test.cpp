/*
 * Taps a key at set intervals and checks that it answers those who pause and refuses those who tap
 * on without reading. Unread is given the keys and a time, starts with begin and keeps the keys
 * disabled until that time is over; tapping on in between prolongs the wait. The fixture runs time
 * in frames of 1/60 s.
 */
#include "src/ui/unread.h"

#include "engine/ui/boxes.h"
#include "engine/ui/touches.h"

#include <gmock/gmock.h>

namespace {

class UnreadTest : public testing::Test {
protected:
	Tree tree;
	Panel& card = tree.root().make<Panel>();
	Button& key = card.make<Button>("TAKE IT");
	int pressed = 0;

	UnreadTest() {
		card.fill();
		key.place({0, 0, 400, 400});
		key.pressed.connect([this] { ++pressed; });
		wait(0.5);
	}
	void wait(double seconds) {
		for (int frames = 0; frames < std::lround(seconds * 60); ++frames) tree.step(1 / 60.0);
	}
	void tap() {
		for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) Touches::deliver(tree, {phase, 0, {200, 200}});
	}
	double wakes_after() {
		int frames = 0;
		// Gives up after 10 s, so a key that stays off fails the test instead of hanging it.
		for (; !key.enabled() && frames < 600; ++frames) tree.step(1 / 60.0);
		return frames / 60.0;
	}
};

}  // namespace

TEST_F(UnreadTest, WhoTapsOnAnswersNothingAndWhoStopsIsHeard) {
	struct Row {
		UnreadTime time;
		double apart;
		int answers_in_ten;
	};
	for (const Row& row : {Row{{}, 0.2, 0}, {{}, 0.35, 0}, {{}, 0.5, 8}, {{}, 0.8, 9},
	                       {Unread::BEYOND, 0.5, 0}, {Unread::BEYOND, 0.65, 0}, {Unread::BEYOND, 0.8, 9},
	                       {Unread::CALLED_FOR, 0.25, 8}, {Unread::run_over(0.3), 0.2, 2}, {Unread::run_over(0.3), 0.45, 9}}) {
		SCOPED_TRACE(testing::Message() << row.time.least << " " << row.time.after_taps << " " << row.apart);
		Unread& unread = card.make<Unread>(std::vector{&key}, row.time);
		int refused = 0;
		unread.refused.connect([&](Button& by) { refused += &by == &key; });
		unread.begin();
		pressed = 0;
		for (int taps = 0; taps < 10; ++taps) tap(), wait(row.apart);
		EXPECT_EQ(pressed, row.answers_in_ten);
		// A tap is either answered or refused, never lost.
		EXPECT_EQ(refused, 10 - pressed);
		// The wait after the last tap already counts towards after_taps, so the rest of it is what
		// remains; where a tap was answered, the key is awake.
		EXPECT_NEAR(wakes_after(), std::max(0.0, row.time.after_taps - row.apart) * (pressed == 0), 0.04);
		unread.free_now();
	}
}

TEST_F(UnreadTest, ATapJustBeforeTheCardCountsAsWell) {
	Unread& unread = card.make<Unread>(std::vector{&key}, Unread::run_over(0.1));
	tap();
	wait(0.2);
	unread.begin();
	// Of the dull time that the tap set off, 0.2 s have passed. After a quiet second the 0.1 given
	// to this card is all that is left.
	EXPECT_NEAR(wakes_after(), NewKeys::DULL - 0.2, 0.04);
	wait(1);
	unread.begin();
	EXPECT_NEAR(wakes_after(), 0.1, 0.04);
}

// The time runs while the card can be seen, and begins anew for who was away.
TEST_F(UnreadTest, NobodyReadsWhatHeDoesNotSee) {
	Unread& unread = card.make<Unread>(std::vector{&key});
	unread.begin();
	wait(0.5);
	Panel& other = tree.root().make<Panel>();
	other.fill();
	wait(2);
	EXPECT_FALSE(key.enabled());
	other.free_now();
	EXPECT_NEAR(wakes_after(), UnreadTime().least, 0.04);
	for (const Notice back : {Notice::RESUMED, Notice::FOCUS_IN}) {
		tree.notify(back);
		EXPECT_NEAR(wakes_after(), UnreadTime().least, 0.04);
	}
	// A key turned off by its owner must not be woken when the time begins anew.
	key.set_enabled(false);  // it was answered
	tree.notify(Notice::RESUMED);
	wait(1);
	EXPECT_FALSE(key.enabled());
}
