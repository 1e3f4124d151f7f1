// How long it takes to make a claim that nobody has seen yet, and to lay a save over one that is kept.

#include "engine/base/clock.h"
#include "src/dig/world/dig_world.h"

#include <cstdio>

int main() {
	constexpr int CLAIMS = 60;
	std::vector<double> made, loaded;
	const std::string text = DigWorld(1).to_blob();
	for (int i = 0; i < CLAIMS; ++i) {
		double start = Clock::real_seconds();
		const DigWorld claim(1000 + i, i % 8 + 1, i % 6 - 1);
		made.push_back((Clock::real_seconds() - start) * 1000);
		start = Clock::real_seconds();
		DigWorld back(1000 + i, i % 8 + 1, i % 6 - 1);
		if (!back.from_blob(text)) return 1;
		loaded.push_back((Clock::real_seconds() - start) * 1000);
	}
	std::ranges::sort(made);
	std::ranges::sort(loaded);
	std::printf("dig.claim_msec: %.2f\ndig.claim_msec_most: %.2f\ndig.load_msec: %.2f\n", made[CLAIMS / 2], made.back(), loaded[CLAIMS / 2]);
}
