#include "art/paint/pile.h"

#include <gtest/gtest.h>

// Coins lie on the ground or on others: none sinks in, none of two that cover each other share a place.
TEST(Pile, CoinsLieOnTopOfWhatIsThere) {
	const double RADIUS = 0.5, THICK = 0.13;
	Pile pile({-3, -3}, {3, 3}, [](const Vec2&) { return 0.0; }, 5);
	std::vector<Transform> coins;
	for (int i = 0; i < 80; ++i) coins.push_back(pile.drop({0, 0}, RADIUS, THICK, 1.2));
	double highest = 0;
	for (size_t i = 0; i < coins.size(); ++i) {
		const Vec3& up = coins[i].basis[1];
		double lowest = coins[i].origin.y - THICK / 2 * up.y - RADIUS * std::sqrt(1 - std::min(1.0f, up.y * up.y));
		EXPECT_GT(lowest, -0.02);
		highest = std::max<double>(highest, coins[i].origin.y);
		for (size_t k = 0; k < i; ++k) {
			Vec3 apart = coins[i].origin - coins[k].origin;
			if (std::hypot(apart.x, apart.z) < 0.15) {
				EXPECT_GT(apart.y, THICK * 0.7);
			}
		}
	}
	EXPECT_GT(highest, 5 * THICK);
}
