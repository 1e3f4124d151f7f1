/*
 * Plays timed touches into the recognizer and checks which of them count as one tap of three
 * fingers. The rows sit right at the limits: a third finger at 250 ms still counts and at 251 no
 * longer, a move of 40 pixels is forgiven and one of 41 is a drag.
 */
#include "src/pages/report/three_finger.h"

#include <gtest/gtest.h>

#include <vector>

// What hands do, at which millisecond: D down, M moved by so many pixels, U up, X taken away.
struct Moment {
	int64_t at;
	char what;
	int finger;
	double moved = 0;
};

TEST(ThreeFinger, KnowsOneTapOfThreeFingersAndNothingElse) {
	struct Row {
		const char* what;
		std::vector<Moment> moments;
		bool tap;
	};
	for (const Row& row : {
			 Row{"a clean tap", {{0, 'D', 0}, {100, 'D', 1}, {250, 'D', 2}, {300, 'M', 1, 40}, {400, 'U', 0}, {410, 'U', 1}, {600, 'U', 2}}, true},
			 {"two fingers", {{0, 'D', 0}, {10, 'D', 1}, {100, 'U', 0}, {100, 'U', 1}}, false},
			 {"a fourth", {{0, 'D', 0}, {10, 'D', 1}, {20, 'D', 2}, {30, 'D', 3}, {90, 'U', 0}, {90, 'U', 1}, {90, 'U', 2}, {90, 'U', 3}}, false},
			 {"one late", {{0, 'D', 0}, {10, 'D', 1}, {251, 'D', 2}, {300, 'U', 0}, {300, 'U', 1}, {300, 'U', 2}}, false},
			 {"a long press", {{0, 'D', 0}, {10, 'D', 1}, {20, 'D', 2}, {451, 'U', 0}, {451, 'U', 1}, {451, 'U', 2}}, false},
			 {"a drag", {{0, 'D', 0}, {10, 'D', 1}, {20, 'D', 2}, {30, 'M', 2, 41}, {90, 'U', 0}, {90, 'U', 1}, {90, 'U', 2}}, false},
			 {"a third after two", {{0, 'D', 0}, {10, 'D', 1}, {90, 'U', 0}, {90, 'U', 1}, {100, 'D', 2}, {150, 'U', 2}}, false},
			 {"two thumbs that drum", {{0, 'D', 0}, {80, 'D', 1}, {120, 'U', 0}, {200, 'D', 2}, {220, 'U', 1}, {300, 'U', 2}}, false},
			 {"one finger thrice", {{0, 'D', 0}, {10, 'D', 1}, {50, 'U', 1}, {60, 'D', 1}, {90, 'U', 0}, {90, 'U', 1}}, false},
			 {"taken by the phone", {{0, 'D', 0}, {10, 'D', 1}, {20, 'D', 2}, {30, 'X', 0}, {90, 'U', 1}, {90, 'U', 2}}, false},
			 {"a stray lift", {{0, 'U', 5}}, false},
		 }) {
		ThreeFinger gesture;
		auto play = [&](const std::vector<Moment>& moments) {
			bool tap = false;
			for (const Moment& moment : moments) {
				const Touch::Phase phase = moment.what == 'D' ? Touch::PRESS : moment.what == 'M' ? Touch::MOVE : moment.what == 'U' ? Touch::LIFT : Touch::CANCEL;
				// Only the answer to the last touch is kept, so a tap told before the last finger
				// is up is overwritten and its row fails.
				tap = gesture.feed({phase, moment.finger, {100.0 + moment.moved, 100}}, moment.at);
			}
			return tap;
		};
		EXPECT_EQ(play(row.moments), row.tap) << row.what;
		// Goes into the same recognizer as the row, from 1000 ms on, after every row has ended.
		// Fingers or a refusal left over from the row would spoil this clean tap.
		EXPECT_TRUE(play({{1000, 'D', 0}, {1010, 'D', 1}, {1020, 'D', 2}, {1090, 'U', 0}, {1090, 'U', 1}, {1090, 'U', 2}})) << "after " << row.what;
	}
}
