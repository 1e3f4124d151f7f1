/*
 * Checks the colours, shared materials and meshes of the tower's rows, at and beyond both ends of
 * their range.
 */
#include "src/tall_order/stage/tall_order_blocks.h"

#include <gtest/gtest.h>

using Blocks = TallOrderBlocks;

TEST(TallOrderBlocks, ColoursClimbWithTheRows) {
	struct Row {
		int row;
		Color color;
	};
	// Rows at or below 0 take the plinth's colour; rows 1, 12 and 20 have named colours, the
	// others lie between.
	for (const Row& r : {Row{-3, Blocks::PLINTH}, Row{0, Blocks::PLINTH}, Row{1, Blocks::LOW}, Row{8, {0.599, 0.402, 1.0}},
	                     Row{9, {0.695, 0.364, 0.937}}, Row{12, Blocks::MINOR}, Row{16, {1.0, 0.54, 0.48}}, Row{20, Blocks::HIGH}}) {
		const Color color = Blocks::color(r.row);
		EXPECT_NEAR(color.r, r.color.r, 1e-3) << "row " << r.row;
		EXPECT_NEAR(color.g, r.color.g, 1e-3) << "row " << r.row;
		EXPECT_NEAR(color.b, r.color.b, 1e-3) << "row " << r.row;
	}
	EXPECT_EQ(Blocks::material(25), Blocks::material(20));
	EXPECT_EQ(Blocks::material(-1), Blocks::material(0));
	EXPECT_NE(Blocks::material(1), Blocks::material(2));
}

TEST(TallOrderBlocks, EachBlockKeepsASeamAndSomethingToSee) {
	Vec3 low, high;
	Blocks::row_mesh({{-0.3, 0.3}})->bounds(low, high);
	EXPECT_NEAR(high.x, 0.3 - TallOrderGame::SEAM / 2, 1e-5);
	EXPECT_NEAR(high.y, (TallOrderGame::ROW_H - TallOrderGame::SEAM) / 2, 1e-5);
	// 0.02 less a seam would leave nothing to see, so a width of 0.01 is kept.
	Blocks::row_mesh({{0.1, 0.12}})->bounds(low, high);
	EXPECT_NEAR(high.x - low.x, 0.01, 1e-5) << "narrower than a seam";
	EXPECT_TRUE(Blocks::row_mesh({})->positions.empty());
	// Equal spans give the same mesh back rather than a new one.
	EXPECT_EQ(Blocks::row_mesh({{-0.6, 0}, {0, 0.6}}), Blocks::row_mesh({{-0.6, 0}, {0, 0.6}}));
}
