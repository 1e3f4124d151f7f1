/*
 * Sets up the small world that the coin tests share and moves it on in ticks of a sixtieth of a
 * second. The tree owns the bodies; bed and coins are plain pointers into it, so a test that frees
 * a body must no longer use its pointer.
 */
#pragma once

#include "engine/physics/world.h"

// A flat bed whose top is at height 0, and coins.
struct CoinTable {
	static constexpr double TICK = 1.0 / 60;

	Tree tree;
	PhysicsWorld& world = PhysicsWorld::of(tree);
	ShapeRef shape = Shape::cylinder(0.5, 0.14);
	PhysicsMaterialRef metal = physics_material(0.24, 0.12);
	StaticBody* bed = nullptr;
	std::vector<RigidBody*> coins;

	explicit CoinTable(const Vec3& bed_size = {7, 1, 11}) { bed = &block<StaticBody>(bed_size, {0, -bed_size.y / 2, 0}, 0.3); }

	template <class B>
	B& block(const Vec3& size, const Vec3& at, double friction = 0.3) {
		auto body = std::make_unique<B>();
		body->add_shape(Shape::box(size));
		body->set_material(physics_material(friction, 0.05));
		body->set_position(at);
		return tree.root().add(std::move(body));
	}
	RigidBody& coin(const Transform& at) {
		auto coin = std::make_unique<RigidBody>();
		coin->add_shape(shape);
		coin->set_material(metal);
		coin->set_damping(0.1, 0.4);
		coin->set_transform(at);
		coins.push_back(&tree.root().add(std::move(coin)));
		return *coins.back();
	}
	RigidBody& coin(const Vec3& at) { return coin(Transform::at(at)); }

	void ticks(int count) {
		for (int i = 0; i < count; ++i) tree.step(TICK);
	}
	void seconds(double time) { ticks(static_cast<int>(std::lround(time / TICK))); }
	// Layers of coins a little apart, as a new game lays them.
	void lay(int count) {
		for (int i = 0; i < count; ++i) {
			// Thirty to a layer, five across and six deep. Coin 37 is in layer 1 at place 7, so
			// column 2 and row 1: x = -2.6 + 2.12 + 0.2 = -0.28, y = 0.24, z = -1.24.
			int layer = i / 30, place = i % 30;
			double shift = layer % 2 * 0.2;
			coin(Vec3(-2.6 + place % 5 * 1.06 + shift, 0.08 + layer * 0.16, -2.5 + place / 5 * 1.06 + shift));
		}
	}
};
