/*
 * Hands the command line and a table of pictures to Easel::paint and returns its result as the
 * exit code. Each entry ties an output path to the function that paints it.
 */
#include "surprises.h"

#include "art/paint/easel.h"

int main(int count, char** arguments) {
	// The entries name the functions without calling them, so building the table paints nothing
	// yet. Several pieces may share a folder, but each has its own path.
	return Easel::paint(count, arguments, {
		{"surprises/spilled_drink/cup.webp", Pieces::cup},
		{"surprises/leaf_blower/blower.webp", Pieces::blower},
		{"surprises/leaf_blower/leaf.webp", Pieces::leaf},
		{"surprises/cabinet_bump/bag.webp", Pieces::bag},
		{"surprises/ceiling_tile/tile.webp", Pieces::tile},
		{"surprises/piggy_bank/pig.webp", Pieces::pig},
		{"surprises/piggy_bank/shards.webp", Pieces::shards},
		{"surprises/long_push/espresso.webp", Pieces::espresso},
		{"surprises/bowling_ball/ball.webp", Pieces::ball},
		{"surprises/chute_jam/puff.webp", Pieces::puff},
		{"surprises/ice_cube/cube.webp", Pieces::cube},
		{"surprises/table_lean/level.webp", Pieces::level},
		{"surprises/giant_finger/finger.webp", Pieces::finger},
		{"surprises/popcorn_overflow/bucket.webp", Pieces::bucket},
		{"surprises/popcorn_overflow/kernel.webp", Pieces::kernel},
		{"surprises/golden_hour/sparkle.webp", Pieces::sparkle},
		{"surprises/tiny_ufo/ufo.webp", Pieces::ufo},
	});
}
