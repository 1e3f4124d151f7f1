#pragma once

#include "engine/physics/body.h"
#include "engine/tree/tree.h"

#include <optional>

// All bodies of a tree and their step. One thread, bodies in the order in which they entered:
// equal tables stay equal.
class PhysicsWorld : public Simulation {
public:
	PhysicsWorld();
	~PhysicsWorld() override;
	static PhysicsWorld& of(Tree& tree) { return tree.simulation<PhysicsWorld>(); }

	// Off: no body moves, everything else goes on. Questions are answered all the same.
	void set_running(bool running) { running_ = running; }
	bool running() const { return running_; }

	// No free body goes faster than this, whatever pushes it. Without one there is no limit.
	void set_top_speed(double speed);

	// Units per second squared, downwards; a setting of the build ("physics/gravity").
	static double gravity();
	// All that shapes how bodies move, by name, for records that compare two apps.
	static Map settings();

	struct Hit {
		Ref<Body> body;
		Vec3 point{0, 0, 0}, normal{0, 0, 0};
		double share = 1;  // of the way
	};
	static constexpr uint32_t ALL_LAYERS = 0xffffffff;
	// The first body on the way whose layer is among these.
	std::optional<Hit> cast_ray(const Vec3& from, const Vec3& to, uint32_t layers = ALL_LAYERS);
	// The largest share of the way that the shape can go without touching anything; 1 when free.
	double cast_shape(const Shape& shape, const Transform& from, const Vec3& way, uint32_t layers = ALL_LAYERS);
	// What the shape would touch there.
	std::vector<Ref<Body>> bodies_at(const Shape& shape, const Transform& at, uint32_t layers = ALL_LAYERS);

	int awake_bodies() const;

	void step(double delta) override;
	// Lets bodies push each other as they would in the coming step, but nothing moves. Bodies that were just put where they
	// lean on or hold each other do it from the first step on, if this is asked for a few times. Forces count for one call.
	void press(double delta);

	struct State;  // for the bodies
	State& state() { return *state_; }

private:
	std::unique_ptr<State> state_;
	bool running_ = true;
};
