// A jar that is always full: 60 beasts, and for every merge new ones fall in. A tick may take a quarter of the
// "table.tick_msec" of the coin table's bench.

#include "engine/base/clock.h"
#include "engine/tree/tree.h"
#include "src/jar/rules/jar_table.h"

#include <algorithm>
#include <cstdio>

int main() {
	constexpr int FILL = 10 * 60, MEASURED = 60 * 60, SMALL_TIERS = 3;
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	Random dice(7);
	std::vector<double> msec;
	int resets = 0;
	for (int i = 0; i < FILL + MEASURED; ++i) {
		if (table.over) {
			table.reset();
			++resets;
		}
		for (int more = JarTable::MAX_BODIES - static_cast<int>(table.tokens().size()); more > 0; --more)
			table.place(static_cast<int>(dice.whole(0, SMALL_TIERS - 1)), {dice.real(0, JarTable::W), -150.0 * more});
		const double start = Clock::real_seconds();
		tree.step(tree.tick_length());
		if (i >= FILL) msec.push_back((Clock::real_seconds() - start) * 1000);
	}
	std::ranges::sort(msec);
	std::printf("jar.tick_msec: %.4f\njar.tick_msec_p95: %.4f\njar.refilled: %d\n", msec[msec.size() / 2], msec[msec.size() * 95 / 100], resets);
}
