/*
 * Checks how many coins behave together over seconds of play: that stacks and piles come to rest,
 * that a rebuilt or moved table stays calm, that equal runs end equal to the last bit, and that
 * fast things don't go through walls or the bed. The tests build a CoinTable, let it tick and
 * compare places, speeds or sleep with bounds worked out from the coin's radius of 0.5 and
 * thickness of 0.14. Several compare two tables that differ in one respect instead of using fixed
 * numbers.
 */
#include "tests/engine/physics/table.h"

#include <gmock/gmock.h>

namespace {

// What a pile does over some time.
struct Unrest {
	double fastest = 0, farthest = 0;  // speed; way from where each coin began, level with the bed
};
Unrest watch(CoinTable& table, int ticks) {
	Unrest seen;
	std::vector<Vec3> from;
	for (RigidBody* coin : table.coins) from.push_back(coin->position());
	for (int i = 0; i < ticks; ++i) {
		table.ticks(1);
		// Goes by the coins that were there at the start, so none may be taken out of the list
		// while it is watched.
		for (size_t k = 0; k < from.size(); ++k) {
			Vec3 way = table.coins[k]->position() - from[k];
			seen.fastest = std::max(seen.fastest, double(glm::length(table.coins[k]->velocity())));
			seen.farthest = std::max(seen.farthest, std::hypot(double(way.x), double(way.z)));
		}
	}
	return seen;
}

}  // namespace

TEST(Table, AStackOfTwentyCoinsStands) {
	CoinTable table;
	// The coins start with gaps of 0.005 and close them as they settle. The top one begins at 2.83
	// and should end at 0.07 + 0.14 * 19 = 2.73, where 0.06 either way is allowed; the lowest is
	// allowed 0.003.
	for (int i = 0; i < 20; ++i)
		table.coin(Transform{turned(Vec3(0, i, 0)), {0.02 * (i % 3), 0.075 + 0.145 * i, 0.015 * (i % 2)}});
	table.seconds(30);
	for (int i = 0; i < 20; ++i) {
		EXPECT_NEAR(table.coins[i]->position().y, 0.07 + 0.14 * i, 0.003 * (i + 1));
		EXPECT_LT(std::hypot(table.coins[i]->position().x, table.coins[i]->position().z), 0.1);
	}
	EXPECT_EQ(table.world.awake_bodies(), 0);
}

TEST(Table, AFreshPileSettlesWithoutBurstingCreepingOrSinking) {
	CoinTable table;
	table.lay(150);
	Unrest settling = watch(table, 90);
	EXPECT_LT(settling.fastest, 3.0);  // the top layer falls 0.1
	EXPECT_LT(settling.farthest, 0.2);
	// A new watch measures from where the coins lie now, so what they moved while settling doesn't
	// count as creeping.
	Unrest resting = watch(table, 300);
	EXPECT_LT(resting.fastest, 0.2);
	EXPECT_LT(resting.farthest, 0.02);
	EXPECT_EQ(table.world.awake_bodies(), 0);
	for (RigidBody* coin : table.coins) EXPECT_GT(coin->position().y, 0.065);
}

// Leaning across two others it rolls on its rim, to and fro, and less each time.
TEST(Table, ACoinThatRocksOnTwoOthersComesToRest) {
	for (int i = 0; i < 40; ++i) {
		CoinTable table;
		// The two below are frozen with their tops at 0.28 and 0.42, so the third can't lie flat.
		// The remainders and the division by 5 vary its tilt, its place and one support from run
		// to run.
		table.coin({-0.14, 0.21, 0.45}).set_frozen(true);
		table.coin({0.91, 0.35, -0.21 + 0.01 * (i % 5)}).set_frozen(true);
		RigidBody& coin = table.coin(Transform{turned(Vec3(0.02 * (i % 7), i, 0.15)), {0.005 * (i / 5), 0.46, 0}});
		table.seconds(8);
		EXPECT_TRUE(coin.asleep()) << i;
	}
}

// A stack that is put where it stood before sinks a little until everything in it pushes back.
TEST(Table, WhatWasMadeToPressHoldsFromTheFirstStep) {
	CoinTable before;
	for (int i = 0; i < 10; ++i) before.coin(Transform::at({0, 0.07 + 0.14 * i, 0}));
	before.seconds(5);
	const auto speed_after = [&](int presses) {
		CoinTable table;
		for (const RigidBody* coin : before.coins) table.coin(coin->transform());
		const Vec3 top = table.coins.back()->position();
		for (int i = 0; i < presses; ++i) table.world.press(1 / 60.0);
		// Pressing may prepare the contacts but not move anything; otherwise the speed after the
		// one tick below would be that of a different stack.
		EXPECT_EQ(table.coins.back()->position(), top);
		table.ticks(1);
		return glm::length(table.coins.back()->velocity());
	};
	EXPECT_LT(speed_after(8), speed_after(0) / 2);
}

// What was known of their contacts was known for the old place.
TEST(Table, AStackThatIsPutElsewhereAsAWholeStaysCalm) {
	CoinTable table;
	table.block<StaticBody>({2, 1, 2}, {0, 0.5, 0});
	for (int i = 0; i < 2; ++i) table.coin(Vec3(0.1 * i, 1.07 + 0.14 * i, 0));
	table.seconds(0.3);
	// Bed, block and coins go 3 along z together, so they touch just as before and there is no new
	// reason to turn. The cast passes over children that aren't bodies.
	for (const auto& node : table.tree.root().children())
		if (auto* body = dynamic_cast<Body*>(node.get())) body->set_position(body->position() + Vec3(0, 0, 3));
	for (int i = 0; i < 30; ++i) {
		table.ticks(1);
		for (const RigidBody* coin : table.coins) EXPECT_LT(glm::length(coin->spin()), 0.05);
	}
}

// A saved table is built anew from transforms, speeds and sleep, and goes on as it was.
TEST(Table, ARestoredPileDoesNotPop) {
	CoinTable before;
	before.lay(120);
	MovedBody& pusher = before.block<MovedBody>({6, 0.5f, 2}, {0, 0.25f, -4.2f});
	auto push = [](MovedBody& body, int tick) {
		body.move_to_next(Transform::at({0, 0.25, -4.2 + 0.6 * (1 - std::cos(tick / 25.0))}));
	};
	for (int i = 0; i < 200; ++i) {
		push(pusher, i);
		before.ticks(1);
	}
	CoinTable after;
	for (RigidBody* was : before.coins) {
		RigidBody& coin = after.coin(was->transform());
		coin.set_velocity(was->velocity());
		coin.set_spin(was->spin());
		coin.set_asleep(was->asleep());
	}
	// The second pusher starts where the first one is after 200 ticks, in the middle of its
	// stroke, and both then follow the same path by the same tick number. What differs is just
	// what the new table wasn't given.
	MovedBody& same = after.block<MovedBody>({6, 0.5f, 2}, pusher.position());
	for (int i = 200; i < 215; ++i) {
		push(pusher, i);
		push(same, i);
		before.ticks(1);
		after.ticks(1);
		for (size_t k = 0; k < before.coins.size(); ++k)
			ASSERT_LT(glm::length(before.coins[k]->velocity() - after.coins[k]->velocity()), 0.5) << "coin " << k << ", tick " << i;
	}
}

TEST(Table, EqualRunsGiveEqualBytes) {
	auto run = [] {
		CoinTable table;
		table.lay(60);
		MovedBody& pusher = table.block<MovedBody>({6, 0.5f, 2}, {0, 0.25f, -4.2f});
		std::string bytes;
		for (int i = 0; i < 240; ++i) {
			pusher.move_to_next(Transform::at({0, 0.25, -4.2 + 0.8 * (1 - std::cos(i / 20.0))}));
			if (i % 10 == 0) table.coin(Transform{turned(Vec3(0.1 * i, i, 0.2)), {(i % 7 - 3) * 0.7, 3, -1}});
			if (i % 50 == 49) {
				// Freed while the list still has its pointer, then struck from the list, because
				// the loop at the end reads each coin that is left in it.
				table.coins[5]->free_now();
				table.coins.erase(table.coins.begin() + 5);
			}
			table.ticks(1);
		}
		for (RigidBody* coin : table.coins) {
			// Bytes are stricter than comparing numbers: they tell 0 from -0 and show a difference
			// in the last bit.
			bytes.append(reinterpret_cast<const char*>(&coin->transform()), sizeof(Transform));
			Vec3 speed = coin->velocity();
			bytes.append(reinterpret_cast<const char*>(&speed), sizeof speed);
		}
		return bytes;
	};
	EXPECT_EQ(run(), run());
}

// Beds are made of several boxes.
TEST(Table, CoinsSlideOverSeamsAsOverOnePiece) {
	auto slide = [](bool seams, double turn) {
		CoinTable table;
		if (seams) {
			table.bed->free_now();
			// Eleven boxes from -5.5 to 5.5 cover just what the one bed did, so the seams are the
			// whole difference between the two runs.
			for (int i = 0; i < 11; ++i) table.block<StaticBody>({7, 1, 1}, {0, -0.5f, i - 5});
		}
		for (int i = 0; i < 5; ++i) {
			RigidBody& coin = table.coin(Transform{turned(Vec3(0, turn + i, 0)), {-2.6 + 1.2 * i, 0.07, -4}});
			table.coin(Vec3(-2.6 + 1.2 * i, 0.21, -4)).set_velocity({0, 0, 8});  // a second one weighs on it
			coin.set_velocity({0, 0, 8});
		}
		table.seconds(2);
		double sum = 0;
		for (RigidBody* coin : table.coins) sum += coin->position().z;
		return sum / static_cast<double>(table.coins.size());
	};
	for (double turn : {0.0, 0.3}) EXPECT_NEAR(slide(true, turn), slide(false, turn), 0.25);
}

// However it is turned, a coin at the peg field's top speed stays on its side of the front pane,
// and so it does before a pusher in a gold rush.
TEST(Table, NothingPassesThinWalls) {
	for (int i = 0; i < 60; ++i) {
		CoinTable table;
		table.block<StaticBody>({7, 6, 0.08f}, {0, 3, 2});
		RigidBody& coin = table.coin(Transform{turned(Vec3(0.37 * i, 0.61 * i, 0.83 * i)), {0, 2, 0.1 + 0.013 * i}});
		// At 9 a second the coin goes 0.15 in a tick, nearly twice the pane's thickness of 0.08,
		// so a look at the end of each tick alone could miss the pane.
		coin.set_velocity({0, 0, 9});
		coin.set_spin({i % 9 - 4, 0, i % 7 - 3});
		for (int k = 0; k < 60; ++k) {
			table.ticks(1);
			ASSERT_LT(coin.position().z, 2.0) << i;
		}
	}
	for (int i = 0; i < 20; ++i) {
		CoinTable table;
		MovedBody& pusher = table.block<MovedBody>({6, 0.8f, 2}, {0, 0.4f, -3});
		for (int k = 0; k < 8; ++k)
			table.coin(Transform{turned(Vec3(0.4 * i * k, k, 0.3 * i)), {-2.8 + 0.8 * k, 0.6, -1.3 + 0.02 * i}});
		table.seconds(0.3);
		double z = -3;
		for (int k = 0; k < 15; ++k) {
			// About 0.21 a tick. The pusher is 2 deep, so its front face is at z + 1 and goes from
			// -2 to 1.2. Coins above its top at 0.8 or beyond its sides at 3 may rightly be behind
			// that face and aren't asked about.
			z += 12.8 / 60;
			pusher.move_to_next(Transform::at({0, 0.4f, z}));
			table.ticks(1);
			for (RigidBody* coin : table.coins)
				if (coin->position().y < 0.8 && std::abs(coin->position().x) < 3) {
					ASSERT_GT(coin->position().z, z + 1) << i;
				}
		}
	}
}

TEST(Table, TheEndsOfWhatSpinsFastDoNotSinkIn) {
	for (double spin : {5, 15, 30}) {
		CoinTable table;
		auto baton = std::make_unique<RigidBody>();
		for (double end : {-1, 1}) baton->add_shape(Shape::ball(0.1), Transform::at({end, 0, 0}));
		baton->set_position({0, 0.7, 0});
		baton->set_spin(Vec3(0, 0, spin));
		RigidBody& thrown = table.tree.root().add(std::move(baton));
		double lowest = 1;
		for (int i = 0; i < 120; ++i) {
			table.ticks(1);
			// Follows each ball's underside, 0.1 below its centre. At a spin of 30 the ends move
			// 0.5 in a tick, five times their radius, while the middle of the baton hardly moves.
			for (double end : {-1, 1}) lowest = std::min(lowest, (thrown.transform() * Vec3(end, 0, 0)).y - 0.1);
		}
		EXPECT_GT(lowest, -0.02) << spin;
	}
}
