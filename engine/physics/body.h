#pragma once

#include "engine/physics/material.h"
#include "engine/physics/shape.h"
#include "engine/tree/spatial.h"

class PhysicsWorld;

// A solid thing in the tree's physics world: it takes part while its node is running and keeps
// pose, speed and sleep while it isn't. Its place is the node's; a scale above it is ignored.
// Use one of the three kinds below.
class Body : public Spatial {
public:
	~Body() override;

	struct Part {
		ShapeRef shape;
		Transform at;
		std::string name;
	};
	void add_shape(ShapeRef shape, const Transform& at = {}, std::string name = "");
	void remove_shapes();
	const std::vector<Part>& shapes() const;

	// None: friction 1, no bounce.
	void set_material(PhysicsMaterialRef material);
	const PhysicsMaterialRef& material() const;

	// Two bodies meet when either one's mask holds a layer of the other. Both may change at any
	// time; contacts end and begin with the next step.
	void set_layer(uint32_t bits);
	void set_mask(uint32_t bits);
	uint32_t layer() const;
	uint32_t mask() const;

	// Asks for reports, of at most so many touching bodies at a time (0: none). `touched` tells
	// of each body that touches now and didn't before; it comes after the step, and bodies may
	// be added and freed in it.
	void report_contacts(int most);
	int reported_contacts() const;
	Signal<Body&> touched;
	std::vector<Ref<Body>> touching() const;

	// Puts it there at once, without sweeping what lies between.
	void set_transform(const Transform& to) override;

	struct Core;  // its part of the solver
	Core& core() { return *core_; }
	const Core& core() const { return *core_; }

protected:
	enum class Motion { STILL, MOVED, FREE };
	Body(Motion motion, std::string name);
	void enter() override;
	void leave() override;
	void running_changed() override;

	std::unique_ptr<Core> core_;

private:
	void follow(const Transform& global);
};

// Stands where it is put.
class StaticBody : public Body {
public:
	explicit StaticBody(std::string name = "") : Body(Motion::STILL, std::move(name)) {}
};

// Goes where its owner says and pushes free bodies on the way; nothing pushes it.
class MovedBody : public Body {
public:
	explicit MovedBody(std::string name = "") : Body(Motion::MOVED, std::move(name)) {}

	// Where (in the world) the coming step takes it. What it touches feels the speed that this
	// implies. The node's own place follows when the step is done.
	void move_to_next(const Transform& global);
	using Node::move_to;
};

// Falls, slides, rolls and comes to rest. Speeds are those of its centre of mass, in the world.
// However fast it goes, it doesn't pass through thin things: there is no switch for that.
class RigidBody : public Body {
public:
	explicit RigidBody(std::string name = "") : Body(Motion::FREE, std::move(name)) {}

	void set_mass(double mass);
	double mass() const;
	// In the body's own frame. Without one it is the middle of the shapes' volume. The body's
	// origin stays where it is.
	void set_center_of_mass(const Vec3& at);
	void reset_center_of_mass();
	Vec3 center_of_mass() const;

	void set_velocity(const Vec3& velocity);
	void set_spin(const Vec3& radians_per_second);
	Vec3 velocity() const;
	Vec3 spin() const;

	// Share of the speed lost per second, for small values; any value from 0 up works.
	void set_damping(double linear, double angular);
	double linear_damping() const;
	double angular_damping() const;
	void set_gravity_scale(double scale);
	double gravity_scale() const;

	// Stays until it is changed. Doesn't wake the body.
	void set_constant_force(const Vec3& force);
	const Vec3& constant_force() const;
	// For the coming step only.
	void apply_force(const Vec3& force);
	void apply_torque(const Vec3& torque);
	// At once: mass times change of speed.
	void apply_impulse(const Vec3& impulse);
	void apply_impulse(const Vec3& impulse, const Vec3& global_point);

	enum Lock { TURN = 1, X = 2, Y = 4, Z = 8 };
	void lock(int which, bool on = true);
	bool locked(Lock which) const;

	// A body at rest for a while falls asleep together with what it touches. Impulses, new
	// speeds, moving neighbours and the end of what held it (a lock, no gravity) wake it.
	void set_asleep(bool asleep);
	bool asleep() const;
	void wake() { set_asleep(false); }
	void set_can_sleep(bool can);
	bool can_sleep() const;

	// Held in place like a static body; its speeds are gone when it thaws.
	void set_frozen(bool frozen);
	bool frozen() const;
};
