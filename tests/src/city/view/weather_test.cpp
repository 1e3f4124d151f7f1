#include "src/city/view/weather.h"

#include <gtest/gtest.h>

using D = CityData;

TEST(Weather, WhoComesBackInAStormFindsItsClouds) {
	CityWorld town(1);
	const TownLooks looks(town);
	EXPECT_EQ(Weather(looks).gloom(), 0);
	town.omen = Id("storm"), town.omen_in = 1;
	EXPECT_EQ(Weather(looks).gloom(), 1);
}

// More than three flashes a second can bring on a fit in people who are sensitive to light. A bolt may strike in any frame
// after sheet lightning.
TEST(Weather, NoStormFlashesMoreThanThreeTimesASecond) {
	constexpr double SEEN = 0.1;  // less than this share of a flash isn't noticed
	constexpr int SECOND = 60, CALM = 6 * SECOND;  // frames; longer than between two lightnings
	CityWorld town(1);
	town.kind[0] = D::TREES;
	ASSERT_TRUE(town.light(0));
	const TownLooks looks(town);
	for (int later = 0; later < CALM; ++later) {
		Weather weather(looks);
		std::vector<int> flashes;  // in which frame each began
		int frame = 0;
		bool bright = false;
		double turned = 0;  // how bright it was at most, or at least, since it last changed
		const auto pass = [&] {
			weather.advance(1.0 / SECOND);
			++frame;
			const double now = weather.flash();
			turned = bright ? std::max(turned, now) : std::min(turned, now);
			if (std::abs(now - turned) <= SEEN) return;
			bright = !bright, turned = now;
			if (bright) flashes.push_back(frame);
		};
		town.omen = Id("storm"), town.omen_in = 1;
		while (flashes.empty()) pass();
		for (int i = 0; i < later; ++i) pass();
		town.omen = Id();
		weather.strike();
		for (int i = 0; i < SECOND; ++i) pass();
		for (size_t n = 3; n < flashes.size(); ++n) ASSERT_GT(flashes[n] - flashes[n - 3], SECOND) << later << " frames after sheet lightning";
		EXPECT_GE(flashes.size(), 2) << "the bolt is seen";
	}
}
