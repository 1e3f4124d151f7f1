#include "engine/base/binary.h"
#include "fuzz/require.h"
#include "src/picnic/rules/picnic_game.h"

// Whatever the picnic's resume file says: a run that is taken back can be played on, and left again at any time.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	const std::optional<Value> held = Binary::read({data, size});
	PicnicGame game, again;
	if (!held || !game.restore(*held)) return 0;
	for (int i = 0; i < 60 && game.playing(); ++i) {
		require(again.restore(game.snapshot()));
		game.take_gift(0);
		game.build(PicnicGame::TOWER_ORDER[i % 5], {i % PicnicGame::COLS, i % PicnicGame::ROWS});
		game.upgrade(i);
		game.send_wave();
		game.stomp(PicnicGame::trail_pos(i));
		game.update(0.25);
		require(game.slices >= 0 && game.slices <= PicnicGame::SLICES && game.crumbs >= 0);
	}
	return 0;
}
