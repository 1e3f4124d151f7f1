#include "src/pusher/rules/coin.h"

#include "src/prizes/things/things.h"

namespace {

constexpr int REPORTED_CONTACTS = 2;

const ShapeRef& cylinder_of(CoinFacts::Kind kind) {
	static const ShapeRef coin = Shape::cylinder(Coin::RADIUS, Coin::THICKNESS);
	static const ShapeRef big = Shape::cylinder(Coin::BIG_RADIUS, Coin::BIG_THICKNESS);
	static const ShapeRef shard = Shape::cylinder(Coin::SHARD_RADIUS, Coin::SHARD_THICKNESS);
	return kind == CoinFacts::BIG ? big : kind == CoinFacts::SHARD ? shard : coin;
}

}  // namespace

const PhysicsMaterialRef& Coin::plain_physics() {
	static const PhysicsMaterialRef material = physics_material(0.24, 0.12);
	return material;
}

const PhysicsMaterialRef& Coin::magnet_physics() {
	static const PhysicsMaterialRef material = physics_material(1.0, 0.2, true, true);
	return material;
}

PhysicsMaterialRef Coin::own_physics() const { return thing == Things::NONE ? plain_physics() : Things::physics(thing); }

Vec3 Coin::scale_of(Kind kind) {
	if (kind == BIG) return Vec3(BIG_RADIUS / RADIUS, BIG_THICKNESS / THICKNESS, BIG_RADIUS / RADIUS);
	if (kind == SHARD) return Vec3(SHARD_RADIUS / RADIUS, SHARD_THICKNESS / THICKNESS, SHARD_RADIUS / RADIUS);
	return Vec3(1, 1, 1);
}

std::unique_ptr<Coin> Coin::create(Kind kind, int thing, double size) {
	std::unique_ptr<Coin> coin(new Coin);
	coin->kind = kind;
	coin->value = VALUES[kind];
	coin->report_contacts(REPORTED_CONTACTS);
	coin->set_damping(0, own_damping());
	if (kind == PRIZE && thing >= 0 && thing < Things::count()) {
		coin->thing = thing;
		coin->thing_size = size > 0 ? size : Things::size_of(thing);
		coin->set_mass(Things::mass_of(thing));
		coin->set_material(coin->own_physics());
		Things::add_colliders(*coin, thing, coin->thing_size);
		return coin;
	}
	coin->set_mass(kind == BIG ? BIG_MASS : kind == SHARD ? SHARD_MASS : 1.0);
	coin->set_material(coin->own_physics());
	coin->add_shape(cylinder_of(kind));
	return coin;
}
