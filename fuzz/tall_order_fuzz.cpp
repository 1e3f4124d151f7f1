#include "engine/base/binary.h"
#include "engine/tree/tree.h"
#include "fuzz/require.h"
#include "src/tall_order/rules/tall_order_game.h"

// Whatever the tower's resume file says: a game that is taken back can be left again at once, and played on.
extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
	const std::optional<Value> held = Binary::read({data, size});
	if (!held) return 0;
	Tree tree;
	TallOrderGame& game = tree.root().make<TallOrderGame>();
	if (!game.restore(*held)) return 0;
	require(!game.snapshot().is_nothing());
	game.keep_going();
	for (int i = 0; i < 90; ++i) {
		game.drop(game.INPUT_LAG);
		tree.step(tree.tick_length());
	}
	require(std::isfinite(game.x) && std::abs(game.below().x) < game.WELL);
	for (const TallOrderPiece* piece : game.pieces()) require(std::isfinite(glm::length(piece->position())));
	return 0;
}
