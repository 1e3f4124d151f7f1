/*
 * Takes the app's clock in hand, moves it and checks dates, zones and order of time. Clock and TZ
 * belong to the whole process, so the fixture starts each test in UTC and its destructor gives
 * both back, even after a failure. Most tests set a day and step from there; the last two work
 * with real time and short sleeps.
 */
#include "engine/base/clock.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <ctime>
#include <thread>

namespace {

class ClockInHand : public testing::Test {
protected:
	ClockInHand() { zone("UTC"); }
	~ClockInHand() override {
		Clock::release();
		unsetenv("TZ");
		tzset();
	}
	static void zone(const char* name) {
		setenv("TZ", name, 1);
		tzset();
	}
};

}  // namespace

TEST_F(ClockInHand, StandsAtNoonAndMovesOnlyWhenTold) {
	Clock::take("2026-02-28");
	EXPECT_TRUE(Clock::taken());
	EXPECT_EQ(Clock::local_time(), "2026-02-28T12:00:00");
	int64_t before = Clock::msec();
	EXPECT_EQ(before % 3600000, 0);
	// From noon this leads 1.5 seconds into the next day, which is March 1 as 2026 has no leap
	// day. Milliseconds keep the half second, while whole seconds drop it.
	Clock::advance(12 * 3600 + 1.5);
	EXPECT_EQ(Clock::msec() - before, 43201500);
	EXPECT_EQ(Clock::local_date(), "2026-03-01");
	EXPECT_EQ(Clock::utc_time(), "2026-03-01T00:00:01");
	EXPECT_EQ(Clock::unix_time(), 1772323201);
}

TEST_F(ClockInHand, OnlyTakesDaysThatThereAre) {
	for (const char* no_day : {"", "today", "2026-02-31", "2026-13-01", "2026-1-1", "2026-01-01 ", "12.03.2026", "99999999999-01-01"}) {
		EXPECT_FALSE(Clock::take(no_day)) << no_day;
		// A refused day must not leave the clock half taken.
		EXPECT_FALSE(Clock::taken()) << no_day;
	}
	EXPECT_TRUE(Clock::take("2028-02-29"));
}

TEST_F(ClockInHand, KnowsThePhonesOwnZone) {
	// POSIX zones count westwards, so the minus means east: noon there is 06:30 in UTC.
	zone("XST-05:30");
	Clock::take("2026-01-01");
	EXPECT_EQ(Clock::zone_minutes(), 330);
	EXPECT_EQ(Clock::local_time(), "2026-01-01T12:00:00");
	EXPECT_EQ(Clock::utc_time(), "2026-01-01T06:30:00");
	// Set without tzset, so the clock has to notice the change itself. 06:30 in UTC plus 18 hours
	// is half past midnight on the next day.
	setenv("TZ", "XST-18", 1);  // it travels while the app runs
	EXPECT_EQ(Clock::local_date(), "2026-01-02");
}

TEST_F(ClockInHand, NeverGoesBack) {
	int64_t last = Clock::usec();
	// Each call compares with the reading before it, across jumps to 2030, back to 2020 and to
	// real time.
	auto goes_on = [&last] {
		EXPECT_GE(Clock::usec(), last);
		last = Clock::usec();
	};
	Clock::take("2030-01-01");
	goes_on();
	Clock::advance(5);
	goes_on();
	Clock::take("2020-01-01");
	goes_on();
	Clock::release();
	goes_on();
	EXPECT_NEAR(static_cast<double>(Clock::unix_time()), static_cast<double>(std::time(nullptr)), 1);
}

// A slow picture's time is worked out step by step; the app sees each step's own.
TEST_F(ClockInHand, StandsWhereTheStepIs) {
	Clock::release();
	std::this_thread::sleep_for(std::chrono::milliseconds(30));  // it began with this process
	// The argument says how far behind the present the clock stands, so going from 0.02 to 0.01
	// moves it on by at least 10 milliseconds, and asking for 5 would move it back.
	Clock::stand(0.02);
	const int64_t first = Clock::usec();
	EXPECT_EQ(Clock::usec(), first);
	Clock::stand(0.01);
	EXPECT_GE(Clock::usec() - first, 10'000);
	const int64_t second = Clock::usec();
	Clock::stand(5);
	EXPECT_EQ(Clock::usec(), second) << "never back";
}

TEST_F(ClockInHand, TellsWorkFromWaiting) {
	const double began = Clock::busy_seconds();
	std::this_thread::sleep_for(std::chrono::milliseconds(50));
	// Sleeping 50 milliseconds must not count as work, so the sum stays below the time slept.
	EXPECT_LT(Clock::busy_seconds() - began, 0.04);
}
