/*
 * Places spatial nodes in a tree and checks where they are, where they are shown and when a new
 * picture is asked for. `Mover` goes 1 along x in each tick while `going`, so its position counts
 * ticks. Steps of a fraction of `TICK` leave the tree between two ticks, which is where smoothing
 * shows.
 */
#include "engine/tree/redraw.h"
#include "engine/tree/spatial.h"
#include "engine/tree/tree.h"

#include <gtest/gtest.h>

namespace {

class SpatialTest : public testing::Test {
protected:
	Tree tree;
	Spatial& base = tree.root().make<Spatial>();
	static float shown_x(const Spatial& s) { return s.shown_transform().origin.x; }
};

constexpr double TICK = 1.0 / 60;

struct Mover : Spatial {
	void enter() override {}
	void tick(double) override {
		if (going) set_position(position() + Vec3(1, 0, 0));
	}
	bool going = true;
};

}  // namespace

TEST_F(SpatialTest, PlacesAddUpAndSurviveANewParent) {
	base.set_transform({turned(Vec3(0, PI / 2, 0)), {1, 0, 0}});
	// A plain node between them adds no place of its own. The quarter turn of `base` takes the
	// child's z to x: 1 + 2 = 3.
	Node& between = base.make<Node>();
	Spatial& child = between.make<Spatial>();
	child.set_position({0, 0, 2});
	EXPECT_NEAR(child.global_position().x, 3, 1e-5);
	// That is 4 from `base` along the global x, which is z in its turned space.
	child.set_global_transform(Transform::at({5, 0, 0}));
	EXPECT_NEAR(child.position().z, 4, 1e-5);
	child.move_to(tree.root());
	EXPECT_NEAR(child.position().x, 5, 1e-5);
	// `false` keeps the local place instead of the global one: x = 5 under the turn becomes z =
	// -5.
	child.move_to(base, false);
	EXPECT_NEAR(child.position().x, 5, 1e-5);
	EXPECT_NEAR(child.global_position().z, -5, 1e-5);
}

TEST_F(SpatialTest, IsSeenOnlyWithAllAboveIt) {
	Spatial& child = base.make<Node>().make<Spatial>();
	EXPECT_TRUE(child.visible_in_tree());
	uint64_t asked = Redraw::asked();
	base.set_visible(false);
	EXPECT_GT(Redraw::asked(), asked);
	EXPECT_FALSE(child.visible_in_tree());
	EXPECT_TRUE(child.visible());
	EXPECT_FALSE(Spatial().visible_in_tree());
}

TEST_F(SpatialTest, GlidesBetweenTicksWhereAskedTo) {
	auto made = std::make_unique<Mover>();
	made->set_position({10, 0, 0});
	Mover& mover = base.add(std::move(made));
	EXPECT_EQ(shown_x(mover), 10);
	tree.step(TICK);
	tree.step(TICK / 2);
	EXPECT_EQ(shown_x(mover), 11);
	// The mover takes this over from its parent. Half a tick after going from 10 to 11 it shows
	// 10.5; when the next tick brings it to 12, it shows 11, one tick behind.
	base.set_smooth(Spatial::Smooth::ON);
	EXPECT_NEAR(shown_x(mover), 10.5, 1e-4);
	tree.step(TICK / 4);
	EXPECT_NEAR(shown_x(mover), 10.75, 1e-4);
	tree.step(TICK / 4);
	EXPECT_NEAR(shown_x(mover), 11, 1e-4);
	// At rest it stays where it is.
	mover.going = false;
	tree.step(TICK * 1.5);
	EXPECT_EQ(shown_x(mover), 12);
	mover.set_smooth(Spatial::Smooth::OFF);
	EXPECT_FALSE(mover.smooth());
}

TEST_F(SpatialTest, AJumpIsShownAtOnce) {
	base.set_smooth(Spatial::Smooth::ON);
	Mover& mover = base.make<Mover>();
	tree.step(TICK * 1.5);
	mover.set_position({50, 0, 0});
	// Halfway through a tick the jump is shown as a glide from 0 to 50, at about 25, until
	// `reset_smooth` drops the old place.
	EXPECT_LT(shown_x(mover), 40);
	mover.reset_smooth();
	EXPECT_EQ(shown_x(mover), 50);
}

TEST_F(SpatialTest, ScreensAtRestAskForNoPicture) {
	Mover& mover = base.make<Mover>();
	tree.step(TICK);
	mover.going = false;
	tree.step(TICK);
	tree.step(TICK);
	uint64_t asked = Redraw::asked();
	mover.set_transform(mover.transform());
	for (int i = 0; i < 5; ++i) tree.step(TICK);
	EXPECT_EQ(Redraw::asked(), asked);
}
