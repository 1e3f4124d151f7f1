#pragma once

#include "engine/physics/body.h"
#include "src/looks/coin_facts.h"

// One coin on the pusher table, or a prize object riding as a prize coin. It has no picture of
// its own: the coin field draws all coins of a kind at once.
class Coin : public RigidBody, public CoinFacts {
public:
	static constexpr double RADIUS = CoinFacts::RADIUS;
	static constexpr double THICKNESS = CoinFacts::THICKNESS;
	static constexpr double BIG_RADIUS = 0.68;
	static constexpr double BIG_THICKNESS = 0.2;
	static constexpr double BIG_MASS = 3.0;
	static constexpr double SHARD_RADIUS = 0.3;
	static constexpr double SHARD_THICKNESS = 0.1;
	static constexpr double SHARD_MASS = 0.35;
	static constexpr int VALUES[] = {1, 5, 2, 2, 3, 2, 2, 1, 1};
	static_assert(std::size(VALUES) == KINDS);

	// Won: over an edge where it counts. Split: became shards.
	enum Fate { ON_TABLE, WON, LOST, SPLIT };

	// A prize coin with a thing of the catalogue is that object, at its own size unless given.
	static std::unique_ptr<Coin> create(Kind kind = GOLD, int thing = -1, double size = 0.0);
	// From the standard coin's mesh to this kind's shape.
	static Vec3 scale_of(Kind kind);
	static const PhysicsMaterialRef& plain_physics();
	static const PhysicsMaterialRef& magnet_physics();
	// As it was made: the thing's, or the plain one.
	PhysicsMaterialRef own_physics() const;
	static double own_damping() { return 0.4; }  // of its spin

	double radius() const { return kind == BIG ? BIG_RADIUS : kind == SHARD ? SHARD_RADIUS : RADIUS; }

	Fate fate = ON_TABLE;
	double prev_speed = 0;   // on the tick before
	int draw_slot = -1;      // the coin field's
	double thing_size = 0;
	bool magnet = false;     // falls straight and holds on where it lands
	int64_t landed_tick = -1;

private:
	Coin() : RigidBody("Coin") {}
};
