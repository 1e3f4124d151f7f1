/*
 * Checks rigid bodies, materials, masks, sleep and hinges by running small scenes and reading
 * where things end up. A scene is usually a CoinTable: a bed with its top at height 0 and coins of
 * radius 0.5 and thickness 0.14, so that a coin at rest has its origin at 0.07 and the next one on
 * it at 0.21. Tests change bodies between steps and move time on with ticks() or seconds(), sixty
 * ticks to the second. Many first wait until everything sleeps, because a change must then also
 * wake whom it concerns.
 */
#include "engine/physics/hinge.h"
#include "tests/engine/physics/table.h"

#include <gmock/gmock.h>

namespace {

// Returns double so that it can go into std::max beside a double.
double length(const Vec3& v) { return glm::length(v); }

}  // namespace

TEST(Body, SurfacesOfAPairCombineByTheHouseRule) {
	struct Row {
		PhysicsMaterial a, b;
		double friction, bounce;
	};
	// Friction is the smaller of the two, unless the third value is set: then that side's counts
	// (row 2: 1.0 against 0.3), and of two such sides the larger. Bounces add up and are held
	// within 0 and 1 (row 3: 0.1 + 0.95 gives 1.0); a side with the fourth value set subtracts its
	// own instead (row 2: 0.35 - 0.2 = 0.15).
	const Row ROWS[] = {
		{{0.24, 0.12}, {0.3, 0.05}, 0.24, 0.17},
		{{1.0, 0.2, true, true}, {0.3, 0.35}, 1.0, 0.15},
		{{0.06, 0.1, true}, {0.6, 0.95}, 0.06, 1.0},
		{{1.0, 0.2, true, true}, {0.32, 0.0, true}, 1.0, 0.0},
	};
	// Asked in both orders, since the result must not depend on which body comes first.
	for (const Row& row : ROWS) {
		EXPECT_DOUBLE_EQ(PhysicsMaterial::friction_of(row.a, row.b), row.friction);
		EXPECT_DOUBLE_EQ(PhysicsMaterial::friction_of(row.b, row.a), row.friction);
		EXPECT_DOUBLE_EQ(PhysicsMaterial::bounce_of(row.a, row.b), row.bounce);
		EXPECT_DOUBLE_EQ(PhysicsMaterial::bounce_of(row.b, row.a), row.bounce);
	}
}

TEST(Body, AChangedSurfaceActsOnBodiesThatTouch) {
	// Two ways to the same end: giving the body another material, or changing a number in the one
	// the bed already shares.
	for (bool swap : {true, false}) {
		CoinTable table;
		auto surface = physics_material(0.3);
		table.bed->set_material(surface);
		RigidBody& coin = table.coin(Vec3(0, 0.07, 0));
		// A steady push that the surface holds at 0.3 and no longer at 0.06. The coin is asleep by
		// the time of the change, so the change has to wake it as well.
		coin.set_constant_force({0.15 * PhysicsWorld::gravity(), 0, 0});
		table.seconds(2);
		EXPECT_LT(coin.position().x, 0.01);
		EXPECT_TRUE(coin.asleep());
		if (swap) coin.set_material(physics_material(0.06));
		else surface->friction = 0.06;
		table.seconds(0.5);
		EXPECT_GT(coin.position().x, 0.2);
	}
}

TEST(Body, TwoMeetWhenEitherMaskHoldsTheOthersLayer) {
	struct Row {
		uint32_t bed_layer, bed_mask, coin_layer, coin_mask;
		bool meet;
	};
	// One match is enough. In row 2 the coin's mask is empty, but the bed's mask 1 holds the
	// coin's layer 1. In row 5 neither fits: mask 3 lacks layer 4, and mask 2 lacks layer 1.
	const Row ROWS[] = {{1, 0, 1, 1, true}, {2, 1, 1, 0, true}, {2, 0, 1, 1, false}, {2, 0, 1, 3, true}, {4, 2, 1, 3, false}};
	for (const Row& row : ROWS) {
		CoinTable table;
		table.bed->set_layer(row.bed_layer);
		table.bed->set_mask(row.bed_mask);
		RigidBody& coin = table.coin(Vec3(0, 0.1, 0));
		coin.set_layer(row.coin_layer);
		coin.set_mask(row.coin_mask);
		table.seconds(0.5);
		// Where the two don't meet, the coin has dropped through the bed and is below 0.
		EXPECT_EQ(coin.position().y > 0, row.meet);
	}
}

TEST(Body, ContactsEndAndBeginWithTheMask) {
	CoinTable table;
	StaticBody& peg = table.block<StaticBody>({1, 0.2f, 1}, {0, 1, 0});
	peg.set_layer(2);
	// With an empty mask on the peg, the coin's mask alone decides: 3 holds layer 2, 1 does not.
	peg.set_mask(0);
	RigidBody& coin = table.coin(Vec3(0, 1.18, 0));
	coin.set_mask(3);
	table.seconds(1);
	// The peg's top is at 1 + 0.1, and half a coin comes on top: 1.17.
	EXPECT_NEAR(coin.position().y, 1.17, 0.005);
	EXPECT_TRUE(coin.asleep());
	// The coin sleeps on the peg. Taking the layer out of its mask must end that contact and wake
	// it, while the bed below still stops it.
	coin.set_mask(1);
	table.seconds(1);
	EXPECT_NEAR(coin.position().y, 0.07, 0.005);
}

// Origin and centre of mass are two points: the origin is what everybody reads, speeds are the
// centre's.
TEST(Body, TurnsAboutItsCentreOfMass) {
	CoinTable table;
	auto body = std::make_unique<RigidBody>();
	body->add_shape(Shape::box({1, 2, 1}));
	body->set_center_of_mass({0, -0.8f, 0});
	body->set_gravity_scale(0);
	body->set_damping(0, 0);
	body->set_position({0, 5, 0});
	RigidBody& thing = table.tree.root().add(std::move(body));
	// The centre of mass is at 5 - 0.8 = 4.2. Half a turn in one second carries the origin from
	// 0.8 above it to 0.8 below, to 3.4, while the centre stays and the velocity is zero.
	thing.set_spin({0, 0, PI});
	table.seconds(1);
	EXPECT_LT(length(thing.position() - Vec3(0, 3.4, 0)), 0.02);
	EXPECT_LT(length(thing.velocity()), 1e-4);
	// The point is given in world space. A push through the centre leaves the spin as it was.
	thing.apply_impulse({1, 0, 0}, {0, 4.2f, 0});  // right at the centre
	EXPECT_LT(length(thing.spin() - Vec3(0, 0, PI)), 1e-3);
	EXPECT_NEAR(thing.velocity().x, 1, 1e-4);
}

TEST(Body, MassLiesWhereTheShapesAre) {
	RigidBody body;
	body.add_shape(Shape::box({1, 1, 1}), Transform::at({-1, 0, 0}));
	// Eight corners of a cube of side 2 and a ninth point inside, which must not shift anything.
	// Moved by 1 its centre is at x = 2 with volume 8; the box has volume 1 at x = -1. That gives
	// (16 - 1) / 9.
	std::vector<Vec3> cube = {{0, 0, 0}, {2, 0, 0}, {0, 0, 2}, {2, 0, 2}, {0, 2, 0}, {2, 2, 0}, {0, 2, 2}, {2, 2, 2}, {1, 1, 1}};
	body.add_shape(Shape::hull(cube), Transform::at({1, -1, -1}));
	EXPECT_LT(length(body.center_of_mass() - Vec3((8 * 2 - 1) / 9.0, 0, 0)), 1e-5);
	body.set_center_of_mass({0, 0.5f, 0});
	EXPECT_EQ(body.center_of_mass(), Vec3(0, 0.5f, 0));
	// Goes back to the centre worked out from the shapes, not to the origin.
	body.reset_center_of_mass();
	EXPECT_NEAR(body.center_of_mass().x, 15 / 9.0, 1e-5);
}

TEST(Body, LocksHoldMovementAndTurns) {
	CoinTable table;
	RigidBody& coin = table.coin(Transform{turned(Vec3(0.4, 0, 0.3)), {0, 2, 0}});
	coin.lock(RigidBody::TURN | RigidBody::X | RigidBody::Z);
	// Speeds given along locked axes must come to nothing. The position is compared exactly, as
	// even a small drift would add up.
	coin.set_velocity({3, 0, 3});
	coin.set_spin({4, 0, 4});
	Basis before = coin.transform().basis;
	table.seconds(0.25);
	EXPECT_EQ(coin.position().x, 0);
	EXPECT_EQ(coin.position().z, 0);
	EXPECT_LT(coin.position().y, 1.5);
	EXPECT_LT(length(coin.transform().basis[1] - before[1]), 1e-5);
	EXPECT_TRUE(coin.locked(RigidBody::X));
	// Lifts just the locks it names: Z stays, so the same velocity now moves the coin along x
	// alone.
	coin.lock(RigidBody::X | RigidBody::TURN, false);
	coin.set_velocity({3, 0, 3});
	table.ticks(10);
	EXPECT_GT(coin.position().x, 0.4);
	EXPECT_EQ(coin.position().z, 0);
}

// A magnet coin falls straight down, whatever stands or flies in its way.
TEST(Body, WhatIsLockedCannotBePushedAside) {
	CoinTable table;
	// The wall's face is at 0.98 - 0.5 = 0.48 and so reaches 0.02 into the falling coin, which
	// cannot give way.
	table.block<StaticBody>({1, 3, 1}, {0.98f, 1.5f, 0});
	RigidBody& coin = table.coin(Vec3(0, 2.5, 0));
	coin.lock(RigidBody::TURN | RigidBody::X | RigidBody::Z);
	table.coin(Vec3(-1.5, 2.4, 0)).set_velocity({6, 0, 0});
	table.seconds(1);
	EXPECT_EQ(coin.position().x, 0);
	EXPECT_NEAR(coin.position().y, 0.07, 0.005);
	// The flying coin has to stop about two radii short of the locked one.
	EXPECT_LT(table.coins[1]->position().x, -0.9);
}

// What only rounding lets move, or a spin that died down to the smallest of numbers, gives no endless push.
TEST(Body, NothingIsPushedOutOfTheWorldByRounding) {
	for (double askew : {0.0, 1e-21, 1.5e-13, 1e-8}) {
		CoinTable table;
		// The wall reaches 0.1 into the locked coin, and its tiny tilt gives the contact a trace
		// of y, the one direction left free. Solving the whole overlap along that trace would
		// throw the coin far away.
		table.block<StaticBody>({1, 6, 1}, {0.9f, 3, 0}).set_transform({turned(Vec3(0, 2e-8, askew)), {0.9f, 3, 0}});
		RigidBody& locked = table.coin(Vec3(0, 2.5, 0));
		locked.lock(RigidBody::TURN | RigidBody::X | RigidBody::Z);
		RigidBody &low = table.coin(Vec3(-2, 0.07, 0)), &high = table.coin(Vec3(-2, 0.21, 0));
		for (int tick = 0; tick < 40; ++tick) {
			// Set again before each tick, as a step may change it. So small a number squares to
			// zero in a float, which makes dividing by its length dangerous.
			for (RigidBody* coin : {&low, &high}) coin->set_spin({1e-40, 0, 0});
			table.ticks(1);
		}
		EXPECT_NEAR(locked.position().y, 0.07, 0.01) << askew;
		EXPECT_NEAR(high.position().y, 0.21, 0.01) << askew;
	}
}

TEST(Body, DampingAboveOneASecondSlowsWithoutTurningBack) {
	// At 1000 a plain factor of 1 - 1000 / 60 per tick would turn the speed round and make it
	// grow. The fall must follow exp(-damping), which stays above zero.
	for (double damping : {0.4, 8.0, 1000.0}) {
		CoinTable table;
		RigidBody& coin = table.coin(Vec3(0, 5, 0));
		coin.set_gravity_scale(0);
		coin.set_damping(damping, damping);
		coin.set_velocity({1, 0, 0});
		coin.set_spin({0, 1, 0});
		table.seconds(1);
		EXPECT_NEAR(coin.velocity().x, std::exp(-damping), 0.01);
		EXPECT_NEAR(coin.spin().y, std::exp(-damping), 0.01);
		EXPECT_GE(coin.velocity().x, 0);
	}
}

TEST(Body, NothingGoesFasterThanTheWorldAllows) {
	CoinTable table;
	table.world.set_top_speed(20);
	RigidBody& coin = table.coin(Vec3(0, 5, 0));
	// The speed is 500. It has to be cut before the coin is moved, so the first tick covers 20
	// ticks' worth of nothing more than 20 * TICK.
	coin.set_velocity({300, 0, 400});
	table.ticks(1);
	EXPECT_NEAR(length(coin.velocity()), 20, 0.1);
	EXPECT_NEAR(length(coin.position() - Vec3(0, 5, 0)), 20 * CoinTable::TICK, 0.01);
}

TEST(Body, WhatLiesOnABoxFollowsItsSize) {
	CoinTable table;
	ShapeRef shape = Shape::box({2, 1, 2});
	auto box = std::make_unique<StaticBody>();
	box->add_shape(shape);
	table.tree.root().add(std::move(box));
	RigidBody& coin = table.coin(Vec3(0, 0.57, 0));
	// The shape is resized without telling the body, and the coin on it must follow. From 1.0 to
	// 1.004 the top rises by 0.002, more than the tolerance of 0.0015, so a coin left where it was
	// would fail.
	for (double height : {1.0, 1.004, 0.98}) {
		shape->set_size({2, height, 2});
		table.seconds(2);
		EXPECT_NEAR(coin.position().y, height / 2 + 0.07, 0.0015) << height;
	}
}

TEST(Body, ForcesLastAStepOrUntilTheyAreChanged) {
	CoinTable table;
	RigidBody& coin = table.coin(Vec3(0, 5, 0));
	coin.set_gravity_scale(0);
	coin.set_damping(0, 0);
	coin.set_mass(2);
	// 60 on a mass of 2 adds 0.5 in a tick. The second tick must add nothing, while the constant
	// force below gives 3 * 0.5 = 1.5.
	coin.apply_force({60, 0, 0});
	table.ticks(2);
	EXPECT_NEAR(coin.velocity().x, 0.5, 1e-4);
	coin.set_constant_force({0, 0, 60});
	table.ticks(3);
	EXPECT_NEAR(coin.velocity().z, 1.5, 1e-4);
	// An impulse acts at once, with no tick between: 1 / 2 = 0.5.
	coin.apply_impulse({0, 1, 0});
	EXPECT_NEAR(coin.velocity().y, 0.5, 1e-5);
}

// A held branch takes its bodies along; everything about them can still be read, and they go on
// as if nothing had happened.
TEST(Body, HeldBodiesLeaveTheWorldAndComeBack) {
	CoinTable table;
	Node& branch = table.tree.root().make<Node>("Branch");
	RigidBody& coin = table.coin(Vec3(0, 3, 0));
	coin.move_to(branch);
	coin.set_velocity({0, 0, 1});
	table.ticks(10);
	Vec3 place = coin.position(), speed = coin.velocity();
	branch.set_held(true);
	// Starts just above the held coin, which would catch it if it were still in the world.
	RigidBody& passing = table.coin(place + Vec3(0, 0.3, 0));
	table.seconds(1);
	EXPECT_EQ(coin.position(), place);
	EXPECT_EQ(coin.velocity(), speed);
	EXPECT_LT(passing.position().y, 0.1);  // right through
	branch.set_held(false);
	table.ticks(1);
	// One tick of gravity on top of the speed it was held with: the second spent outside counts
	// for nothing.
	EXPECT_NEAR(coin.velocity().y, speed.y - PhysicsWorld::gravity() / 60, 0.02);
}

TEST(Body, TheWorldCanStandStillWhileTheRestGoesOn) {
	CoinTable table;
	RigidBody& coin = table.coin(Vec3(0, 3, 0));
	table.ticks(5);
	Vec3 place = coin.position();
	table.world.set_running(false);
	table.ticks(30);
	EXPECT_EQ(coin.position(), place);
	// Rays still find the bed while the world stands still.
	EXPECT_TRUE(table.world.cast_ray({0, 5, 0}, {0, 0, 0}));
	for (int i = 0; i < 30; ++i) {  // nor does what pulls meanwhile add up
		coin.apply_force({60, 0, 0});
		table.ticks(1);
	}
	table.world.set_running(true);
	table.ticks(1);
	EXPECT_LT(coin.position().y, place.y);
	EXPECT_EQ(coin.velocity().x, 0);
}

// A division by nothing in a game costs one body its speed, not all others their floor.
TEST(Body, WhatIsNoNumberStaysWithItsBody) {
	const float NONE = std::numeric_limits<float>::quiet_NaN();
	// Each of these spoils the middle coin of five.
	const std::function<void(RigidBody&)> FAULTS[] = {
		[&](RigidBody& coin) { coin.set_velocity({NONE, 0, 0}); },
		[&](RigidBody& coin) { coin.apply_force({0, INFINITY, 0}); },
		[&](RigidBody& coin) { coin.set_mass(0); },
	};
	for (const auto& fault : FAULTS) {
		CoinTable table;
		// At 1.1 apart the coins don't touch, so a neighbour could be harmed through the world
		// alone. The spoiled coin is checked too, and NaN would fail the comparison.
		for (int i = 0; i < 5; ++i) table.coin(Vec3(1.1 * (i - 2), 0.08, 0));
		fault(*table.coins[2]);
		table.seconds(0.5);
		for (const RigidBody* coin : table.coins) EXPECT_NEAR(coin->position().y, 0.07, 0.01);
	}
}

TEST(Body, AMovedBodyArrivesAndPushesWithItsSpeed) {
	CoinTable table;
	MovedBody& pusher = table.block<MovedBody>({3, 0.8f, 2}, {0, 0.4f, -2});
	RigidBody& coin = table.coin(Vec3(0, 0.07, -0.4));
	double z = -2;
	for (int i = 0; i < 30; ++i) {
		z += 2.4 / 60;
		// Gives the place for the coming tick, 0.04 further on, so the body has a speed of 2.4 to
		// pass on.
		pusher.move_to_next(Transform::at({0, 0.4f, z}));
		table.ticks(1);
		ASSERT_FLOAT_EQ(pusher.position().z, z);
	}
	EXPECT_NEAR(coin.velocity().z, 2.4, 0.05);
	// Half the pusher's depth and the coin's radius: 1 + 0.5.
	EXPECT_NEAR(coin.position().z, z + 1.5, 0.02);
	// Put elsewhere, it doesn't sweep what lies between.
	Vec3 before = coin.position();
	pusher.set_position({0, 0.4f, 4.4f});
	table.ticks(1);
	// The coin has gone no further than its own speed takes it in a tick.
	EXPECT_LT(length(coin.position() - before), 2.5 / 60);
	EXPECT_LT(coin.velocity().z, 2.4);
}

TEST(Body, WhatOnlyTremblesFallsAsleepAndWhatCreepsDoesNot) {
	CoinTable table;
	RigidBody &trembling = table.coin({0, 1, 0}), &creeping = table.coin({2, 1, 0});
	for (RigidBody* coin : table.coins) coin->set_gravity_scale(0);
	creeping.set_velocity({0.2, 0, 0});
	double fastest = 0;
	for (int i = 0; i < 240; ++i) {
		// The signs run + - - +, so the speed swings about zero and the coin gets nowhere. Giving
		// it a new force must not by itself keep it awake.
		trembling.set_constant_force({i % 4 == 0 || i % 4 == 3 ? 8 : -8, 0, 0});
		table.ticks(1);
		fastest = std::max<double>(fastest, trembling.velocity().x);
		// It may not fall asleep within the first 61 ticks.
		EXPECT_TRUE(i > 60 || !trembling.asleep());
	}
	EXPECT_GT(fastest, 0.1);
	EXPECT_TRUE(trembling.asleep());
	EXPECT_FALSE(creeping.asleep());
}

TEST(Body, SleepEndsWhenTheSupportGoesOrMoves) {
	enum { REMOVED, HELD, SHRUNK, MOVED, LOWERED, FROZEN_THAWED, LAST };
	for (int what = 0; what < LAST; ++what) {
		CoinTable table;
		MovedBody& support = table.block<MovedBody>({1, 1, 1}, {0, 0.5f, 0});
		RigidBody& below = table.coin(Vec3(0, 1.07, 0));
		// The upper coin is the one checked, so the waking has to pass from the support through
		// the lower coin. Lowering by 0.03 brings it from 1.21 to 1.18, just under the limit of
		// 1.185.
		RigidBody& above = table.coin(Vec3(0.1, 1.21, 0));
		if (what == FROZEN_THAWED) below.set_frozen(true);
		table.seconds(2);
		ASSERT_EQ(table.world.awake_bodies(), 0);
		if (what == REMOVED) support.free_now();
		if (what == HELD) support.set_held(true);
		if (what == SHRUNK) support.shapes()[0].shape->set_size({1, 0.5f, 1});
		if (what == MOVED) support.set_position({2, 0.5f, 0});
		if (what == LOWERED) support.set_position({0, 0.47f, 0});
		if (what == FROZEN_THAWED) {
			// The frozen coin goes on carrying the upper one, so losing the support wakes nobody.
			// The thaw must do it.
			support.free_now();
			table.ticks(3);
			ASSERT_EQ(table.world.awake_bodies(), 0);
			below.set_frozen(false);
		}
		table.ticks(20);
		EXPECT_LT(above.position().y, 1.185) << what;
	}
}

TEST(Body, WhatHungAsleepFallsWhenItIsLetGo) {
	CoinTable table;
	RigidBody &locked = table.coin(Vec3(0, 2, 0)), &weightless = table.coin(Vec3(2, 2, 0));
	// Both hang in the air asleep, one by a lock and one for want of weight. Nothing touches them,
	// so the setters themselves must wake them.
	locked.lock(RigidBody::Y);
	weightless.set_gravity_scale(0);
	table.seconds(1);
	ASSERT_EQ(table.world.awake_bodies(), 0);
	locked.lock(RigidBody::Y, false);
	weightless.set_gravity_scale(1);
	table.seconds(1);
	for (RigidBody* coin : table.coins) EXPECT_NEAR(coin->position().y, 0.07, 0.01);
}

TEST(Body, PutInAsleepItStaysAsleepAndWakesNobody) {
	CoinTable table;
	for (int i = 0; i < 5; ++i) {
		// Put exactly onto the coin below, so a contact arises at once, and that contact must wake
		// neither.
		table.coin(Vec3(0, 0.07 + 0.14 * i, 0)).set_asleep(true);
		table.ticks(1);
		EXPECT_EQ(table.world.awake_bodies(), 0);
	}
	// Lifted off, it wakes those on which it lay, but not itself.
	auto lifted = table.tree.root().take(*table.coins[4]);
	EXPECT_TRUE(table.coins[4]->asleep());
	table.ticks(1);
	// The lifted coin is out of the world and not counted.
	EXPECT_EQ(table.world.awake_bodies(), 4);
	table.tree.root().add(std::move(lifted));
	table.seconds(1);
	EXPECT_EQ(table.world.awake_bodies(), 0);
	// Waking the lowest wakes the whole stack, as each coin touches the next.
	table.coins[0]->wake();
	table.ticks(1);
	EXPECT_EQ(table.world.awake_bodies(), 5);
}

TEST(Hinge, WhatHangsAsleepNoticesWhenTheOtherEndGoes) {
	enum { NOTHING, MOVED, HEAD_FREED, HINGE_FREED, LAST };
	for (int what = 0; what < LAST; ++what) {
		CoinTable table;
		MovedBody& head = table.block<MovedBody>({0.5f, 0.4f, 0.5f}, {0, 4, 0});
		RigidBody& lamp = table.block<RigidBody>({0.1f, 1, 0.1f}, {0, 3.2f, 0});
		Hinge& hinge = table.tree.root().make<Hinge>(head, lamp);
		hinge.set_position({0, 3.75f, 0});
		table.seconds(2);
		ASSERT_EQ(table.world.awake_bodies(), 0);
		if (what == MOVED) head.move_to_next(Transform::at({0, 3.9f, 0}));
		if (what == HEAD_FREED) head.free_now();
		if (what == HINGE_FREED) hinge.free_now();
		table.seconds(2);
		// Undisturbed, the lamp stays at 3.2; it follows the head down by 0.1; set free, it ends
		// lying on its side, half its width of 0.1 above the bed.
		const double height = what == NOTHING ? 3.2 : what == MOVED ? 3.1 : 0.05;
		EXPECT_NEAR(lamp.position().y, height, 0.01) << what;
	}
}

// The claw's prongs: light, on a moved head, driven by a torque anew each tick.
TEST(Hinge, LightBodiesOnADrivenHingeStayCalmAndTogether) {
	CoinTable table;
	MovedBody& head = table.block<MovedBody>({0.5f, 0.4f, 0.5f}, {0, 4, 0});
	auto made = std::make_unique<RigidBody>();
	made->add_shape(Shape::capsule(0.055, 0.73), {turned(Vec3(0, 0, 0.94)), {0.25, -0.18, 0}});
	made->add_shape(Shape::capsule(0.055, 0.47), {turned(Vec3(0, 0, -0.17)), {0.47, -0.54, 0}});
	made->set_mass(0.35);
	made->set_damping(0.1, 0.5);
	// Its torque is worked out anew each tick, so it must not doze off between.
	made->set_can_sleep(false);
	made->set_position({0.2f, 3.8f, 0});
	RigidBody& prong = table.tree.root().add(std::move(made));
	Hinge& hinge = table.tree.root().make<Hinge>(head, prong);
	// The hinge sits at the prong's origin. That origin must therefore keep its offset of (0.2,
	// -0.2, 0) from the head at any angle, and worst measures how far the joint is pulled apart.
	hinge.set_position({0.2f, 3.8f, 0});
	auto angle = [&] { return std::atan2(prong.transform().basis[0].y, prong.transform().basis[0].x); };
	double target = -0.733, worst = 0;
	for (int i = 0; i < 180; ++i) {
		// A spring towards the target with a brake on the spin. At the start it asks for 26 *
		// -0.733, about -19, and is held to -8.
		double want = clamped(26 * (target - angle()) - 2.2 * prong.spin().z, -8, 8);
		prong.apply_torque({0, 0, want});
		head.move_to_next(Transform::at({0.5 * std::sin(i / 30.0), 4, 0}));
		table.ticks(1);
		worst = std::max(worst, length(prong.position() - head.position() - Vec3(0.2, -0.2, 0)));
	}
	EXPECT_NEAR(angle(), target, 0.08);
	EXPECT_LT(std::abs(prong.spin().z), 0.3);
	EXPECT_LT(worst, 0.01);
	// The prong may turn about z alone; a z part in its x axis would mean that it tilts out of the
	// hinge's plane.
	EXPECT_LT(std::abs(prong.transform().basis[0].z), 0.01);
}
