// A jar that is always full: 60 beasts, and for every merge new ones fall in. A tick may take a quarter of the
// "table.tick_msec" of the coin table's bench.

#include "engine/tree/tree.h"
#include "src/jar/rules/jar_table.h"
#include "tools/benches/msec.h"

int main() {
	constexpr int FILL = 10 * 60, MEASURED = 60 * 60, SMALL_TIERS = 3;
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	Random dice(7);
	Msec msec;
	int resets = 0;
	for (int i = 0; i < FILL + MEASURED; ++i) {
		if (table.over) {
			table.reset();
			++resets;
		}
		for (int more = JarTable::MAX_BODIES - static_cast<int>(table.tokens().size()); more > 0; --more)
			table.place(static_cast<int>(dice.whole(0, SMALL_TIERS - 1)), {dice.real(0, JarTable::W), -150.0 * more});
		if (i < FILL) tree.step(tree.tick_length());
		else msec.time([&] { tree.step(tree.tick_length()); });
	}
	msec.tell("jar.tick_msec");
	std::printf("jar.refilled: %d\n", resets);
}
