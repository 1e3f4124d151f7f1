#pragma once

#include "engine/geometry/drawn.h"
#include "src/tall_order/rules/tall_order_game.h"

// How rows of blocks look: each height of the tower has its colour, from cyan at the foot over violet and pink to
// gold. Lamps, signs and flashes of the cabinet take theirs from here.
class TallOrderBlocks {
public:
	static constexpr Color LOW{0.16, 0.86, 1.0};     // row 1
	static constexpr Color MID{0.62, 0.38, 1.0};     // about row 8
	static constexpr Color MINOR{1.0, 0.3, 0.68};    // the cash-out row
	static constexpr Color HIGH{1.0, 0.78, 0.28};    // the top row
	static constexpr Color PLINTH{0.95, 0.66, 0.3};  // row 0

	static Color color(int row);
	static MaterialRef material(int row);
	// One box for each block, with a seam between neighbours. Equal rows share their mesh.
	static MeshRef row_mesh(const TallOrderGame::Segments& blocks);
};
