// How long it takes to make a claim that nobody has seen yet, and to lay a save over one that is kept.

#include "src/dig/world/dig_world.h"
#include "tools/benches/msec.h"

int main() {
	constexpr int CLAIMS = 60;
	Msec made, loaded;
	const std::string text = DigWorld(1).to_blob();
	for (int i = 0; i < CLAIMS; ++i) {
		made.time([i] { DigWorld(1000 + i, i % 8 + 1, i % 6 - 1); });
		bool whole = false;
		loaded.time([&] { whole = DigWorld(1000 + i, i % 8 + 1, i % 6 - 1).from_blob(text); });
		if (!whole) return 1;
	}
	made.tell("dig.claim_msec");
	loaded.tell("dig.load_msec");
}
