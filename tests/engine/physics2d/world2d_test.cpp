/*
 * Drops round bodies into a jar and checks how they fall, pile up, report contacts, are shown
 * between ticks and stand still when held or frozen. Jar builds the tree, the world and the walls,
 * and owns the beasts; the tests step its tree and read the bodies. Lengths are in pixels and y
 * grows downwards, so falling gives positive speeds.
 */
#include "engine/physics2d/world2d.h"

#include <gmock/gmock.h>

using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// A jar 920 wide with its floor at 1800.
struct Jar {
	Tree tree;
	Node& table = tree.root().make<Node>("Table");
	World2D& world = table.make<World2D>();
	Body2D walls{world, Body2D::STILL};
	// Declared after the tree and the world so that the bodies are destroyed before the world they
	// were made with.
	std::vector<std::unique_ptr<Body2D>> beasts;

	Jar() {
		// The boxes are placed by their middles: this one reaches from -240 to 0, the next begins
		// at 1040 - 120 = 920, and the floor's top is at 1920 - 120 = 1800.
		walls.add_box({240, 6000}, {-120, 0});
		walls.add_box({240, 6000}, {1040, 0});
		walls.add_box({1400, 240}, {460, 1920});
		walls.set_surface(0.3, 0.05);
	}

	Body2D& beast(double radius, const Vec2& at) {
		beasts.push_back(std::make_unique<Body2D>(world, Body2D::FREE, at));
		Body2D& body = *beasts.back();
		body.add_circle(radius);
		body.set_surface(0.35, 0.12);
		body.set_mass(radius / 40 * (radius / 40));
		body.set_damping(0.15, 1.2);
		body.set_gravity_scale(2.2);
		return body;
	}
	void seconds(double time) {
		for (int i = 0; i < time * 60; ++i) tree.step(1.0 / 60);
	}
};

}  // namespace

TEST(World2D, FallsInPixelsAndRestsOnTheFloor) {
	Jar jar;
	Body2D& beast = jar.beast(46, {300, 150});
	jar.seconds(0.5);
	EXPECT_NEAR(beast.velocity().y, 980 * 2.2 * 0.5, 50);
	jar.seconds(4);
	EXPECT_NEAR(beast.position().y, 1800 - 46, 3);
	EXPECT_TRUE(beast.asleep());
	EXPECT_THAT(beast.touching(), UnorderedElementsAre(Ref<Body2D>(&jar.walls)));
}

// Small ones under large ones neither sink in nor tremble for ever.
TEST(World2D, APileOfAllSizesLiesStill) {
	Jar jar;
	const double RADII[] = {46, 60, 77, 96, 118, 142, 168};
	for (int i = 0; i < 28; ++i) {
		jar.beast(RADII[i * 5 % 7], {150 + i * 211 % 620, 200});
		jar.seconds(0.5);
	}
	jar.seconds(8);
	for (size_t i = 0; i < jar.beasts.size(); ++i) {
		Body2D& a = *jar.beasts[i];
		EXPECT_LT(glm::length(a.velocity()), 5);
		for (size_t k = i + 1; k < jar.beasts.size(); ++k) {
			// The same i * 5 % 7 that chose the radius when the beast was made finds it again
			// here.
			double apart = glm::length(a.position() - jar.beasts[k]->position()) - RADII[i * 5 % 7] - RADII[k * 5 % 7];
			EXPECT_GT(apart, -3);
		}
	}
}

TEST(World2D, BodiesComeAndGoInAReport) {
	Jar jar;
	Body2D& low = jar.beast(100, {460, 1700});
	jar.seconds(1);
	Body2D& high = jar.beast(100, {460, 1300});
	int touched = 0;
	high.touched.connect([&](Body2D& other) {
		++touched;
		EXPECT_EQ(&other, &low);
		// Worked out before the beasts are cleared, since that destroys low and high, and high is
		// the very body whose report is running. The new one has no listener, so touched stays at
		// 1.
		Vec2 between = (low.position() + high.position()) * 0.5;
		jar.beasts.clear();
		jar.beast(140, between);
	});
	jar.seconds(2);
	EXPECT_EQ(touched, 1);
	ASSERT_EQ(jar.beasts.size(), 1u);
	EXPECT_NEAR(jar.beasts[0]->position().y, 1800 - 140, 3);
}

// Displays and ticks never keep quite the same time: what falls is seen on its way, not in jumps.
TEST(World2D, IsSeenBetweenTwoTicks) {
	Jar jar;
	Body2D& beast = jar.beast(46, {300, 150});
	EXPECT_EQ(beast.shown_position(), Vec2(300, 150));
	jar.seconds(0.2);
	double last = beast.shown_position().y;
	for (int frame = 0; frame < 40; ++frame) {
		// Less than half a tick per frame, so some frames run no tick at all; the shown place must
		// still move by speed times frame time in each.
		jar.tree.step(0.4 / 60);
		const double now = beast.shown_position().y;
		EXPECT_NEAR(now - last, beast.velocity().y * 0.4 / 60, 0.5);
		last = now;
	}
	beast.set_place({500, 500}, 0);
	EXPECT_EQ(beast.shown_position(), Vec2(500, 500));
	jar.tree.step(0.4 / 60);
	jar.tree.set_paused(true);
	jar.tree.step(1.0 / 60);
	EXPECT_EQ(beast.shown_position(), beast.position());
}

TEST(World2D, StandsStillWithItsBranchAndBodiesWhenFrozen) {
	Jar jar;
	Body2D& beast = jar.beast(46, {300, 150});
	jar.seconds(0.2);
	Vec2 place = beast.position(), speed = beast.velocity();
	jar.table.set_held(true);
	jar.seconds(1);
	EXPECT_EQ(beast.position(), place);
	EXPECT_EQ(beast.velocity(), speed);
	jar.table.set_held(false);
	beast.set_frozen(true);
	jar.seconds(1);
	EXPECT_EQ(beast.position(), place);
	EXPECT_TRUE(beast.frozen());
	beast.set_frozen(false);
	// A held branch gave the beast its speed back unchanged, whereas freezing drops it. The mass
	// outlasts both: (46 / 40) squared is 1.3225.
	EXPECT_EQ(beast.velocity(), Vec2(0, 0));
	EXPECT_NEAR(beast.mass(), 1.3225, 1e-6);
	jar.seconds(0.5);
	EXPECT_GT(beast.position().y, place.y + 100);
	beast.set_place({500, 500}, 7);
	EXPECT_NEAR(beast.angle(), 7, 1e-6);  // not wrapped
}
