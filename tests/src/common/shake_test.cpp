/*
 * Feeds Shake made-up accelerometer readings with their times and checks when it feels a bump, a
 * tilt or nothing. Gravity is taken from the first reading and followed from there, so a knock is
 * what differs from it.
 */
#include "src/common/shake.h"

#include <gtest/gtest.h>

namespace {

// The phone lies still and is knocked now and then: how hard, and when.
struct Knock {
	double at, push;
	Shake::Felt felt;
};

}  // namespace

TEST(Shake, KnocksAreFeltOneByOneAndTooManyTilt) {
	constexpr auto NOTHING = Shake::NOTHING, BUMP = Shake::BUMP, TILT = Shake::TILT;
	// The limits lie between the numbers: a push of 9 is too soft and 15 counts; knocks at 1, 1.4
	// and 1.8 tilt, those at 1, 2 and 3.2 don't. After a tilt at 1, 5.9 is still quiet and 6.1 is
	// not.
	const struct {
		const char* rule;
		std::vector<Knock> knocks;
	} rows[] = {
		{"the first reading is gravity, whatever it is", {{0, 40, NOTHING}}},
		{"soft ones don't count", {{0, 0, NOTHING}, {1, 9, NOTHING}}},
		{"three in a second tilt", {{0, 0, NOTHING}, {1, 15, BUMP}, {1.4, 15, BUMP}, {1.8, 15, TILT}}},
		{"three with time between them don't", {{0, 0, NOTHING}, {1, 15, BUMP}, {2, 15, BUMP}, {3.2, 15, BUMP}}},
		{"what follows at once belongs to the same knock", {{0, 0, NOTHING}, {1, 15, BUMP}, {1.1, 15, NOTHING}, {1.2, 15, BUMP}}},
		{"a violent one tilts, even then", {{0, 0, NOTHING}, {1, 15, BUMP}, {1.05, 60, TILT}}},
		{"after a tilt nothing is felt for five seconds", {{0, 0, NOTHING}, {1, 60, TILT}, {5.9, 60, NOTHING}, {6.1, 15, BUMP}}},
	};
	for (const auto& row : rows) {
		Shake shake;
		shake.set_enabled(true);
		const Vec3 down(0, 9.8, 0);
		double now = 0;
		for (const Knock& knock : row.knocks) {
			// What lies between is still, so that gravity is known.
			while (now + 0.01 < knock.at) shake.judge(down, now += 0.01);
			// The estimate follows a little of the push itself.
			EXPECT_EQ(shake.judge(down + Vec3(knock.push, 0, 0), now = knock.at), knock.felt) << row.rule << ", at " << knock.at;
		}
	}
}

TEST(Shake, SwitchedOffItForgetsKnocksAndTilts) {
	Shake shake;
	double strength = 0;
	shake.bumped.connect([&](double felt) { strength = felt; });
	// Switching off and on makes the next reading the new gravity, so the 14 that follows counts
	// in full.
	auto knock_after_rest = [&](double at) {
		shake.set_enabled(false);
		shake.set_enabled(true);
		shake.judge({0, 0, 0}, at);
		return shake.judge({0, 0, 14}, at);
	};
	EXPECT_EQ(knock_after_rest(1), Shake::BUMP);
	EXPECT_DOUBLE_EQ(strength, 0.5);
	// With the one at 1 these are four knocks within 0.9 seconds, which would tilt if the earlier
	// ones were remembered.
	for (double at : {1.3, 1.6, 1.9}) EXPECT_EQ(knock_after_rest(at), Shake::BUMP) << at;
	EXPECT_EQ(shake.judge({0, 0, 90}, 2), Shake::TILT);
	EXPECT_EQ(knock_after_rest(2.5), Shake::BUMP);
}
