#pragma once

#include "engine/tree/tree.h"

class Body2D;

// Round and square bodies on a page: canvas pixels, y down. It is a child of the table whose
// coordinates the bodies use, so moving the table moves pictures, never bodies. It steps after
// the ticks, while its node is running.
class World2D : public Node, public Simulation {
public:
	explicit World2D(std::string name = "Bodies");
	~World2D() override;

	// Pixels per second squared, downwards; a setting of the build ("physics2d/gravity").
	static double gravity();
	// All that shapes how bodies move, by name, for records that compare two apps.
	static Map settings();

	void step(double delta) override;

protected:
	void enter() override;
	void leave() override;

private:
	friend class Body2D;
	struct Solver;
	std::unique_ptr<Solver> solver_;
	uint64_t stepped_ = 0;  // in this tick
};

// One body, in its world from the first moment until it dies. Both may happen at any time
// outside the world's step, also in a report of a touch.
class Body2D : public Object {
public:
	enum Kind { STILL, FREE };
	Body2D(World2D& world, Kind kind, const Vec2& position = {0, 0}, double angle = 0);
	~Body2D() override;

	void add_circle(double radius, const Vec2& at = {0, 0});
	void add_box(const Vec2& size, const Vec2& at = {0, 0});
	// The friction of a pair is the lower of the two, bounces add up to at most 1.
	void set_surface(double friction, double bounce);

	void set_place(const Vec2& position, double angle);
	Vec2 position() const;
	// On its way from where it was a tick ago: between two ticks it is seen there.
	Vec2 shown_position() const;
	double angle() const;  // as often round as it has turned
	void set_velocity(const Vec2& pixels_per_second);
	void set_spin(double radians_per_second);
	Vec2 velocity() const;
	double spin() const;

	void set_mass(double mass);
	double mass() const;
	void set_damping(double linear, double angular);
	void set_gravity_scale(double scale);
	void set_asleep(bool asleep);
	bool asleep() const;
	// Held in place; its speeds are gone when it thaws.
	void set_frozen(bool frozen);
	bool frozen() const;

	// What it touches since the last step, in no particular order; and who is new among them,
	// told after the step.
	std::vector<Ref<Body2D>> touching() const;
	Signal<Body2D&> touched;

private:
	friend class World2D;
	struct Core;
	std::unique_ptr<Core> core_;
};
