#pragma once

#include "engine/physics/solver.h"

// Four contacts that are handled at once, one in each lane. No two of them push the same body, so
// each comes out as if it were alone.
struct Solver::Quad {
	struct Point {
		Four3 arm_a, arm_b;    // how far a push along the normal turns the bodies,
		Four3 turn_a, turn_b;  // and how fast
		Four mass;             // that it moves
		Four gap, gap_now;     // when the run began, and now
		Four apart;            // the speed at which the bodies shall part here
		Four pressed, most_pressed, approach;
	};
	int lanes = 0, count = 0;  // in use; points of the contact that has most
	int touches[4] = {0, 0, 0, 0}, a[4] = {0, 0, 0, 0}, b[4] = {0, 0, 0, 0};
	Four3 normal, inverse_mass_a, inverse_mass_b;
	Point points[4];

	// Friction acts in the middle of what presses: two ways to slide, turning on the spot, and rolling
	// about an axis.
	Four3 middle_a, middle_b, sides[2], axis;
	Four3 inverse_inertia_a[3], inverse_inertia_b[3];
	Four rubbed[4], rub_mass[4];
	Four friction, bounce, arm;  // how far out friction holds against turning

	// Contacts of one or two points stand together, and those of three or four.
	bool has_room(const Touch& touch) const { return lanes < 4 && (count + 1) / 2 == (touch.count + 1) / 2; }
	void add(const Touch& touch, int number);
	void prepare(std::vector<Mover>& movers, const std::vector<Touch>& all);
	// Once the bodies moved.
	void look(const std::vector<Mover>& movers, const Spring& spring, float h);
	void push(std::vector<Mover>& movers, const Spring& spring);
	void rub_and_push(std::vector<Mover>& movers, const Spring& spring);
	void bounce_off(std::vector<Mover>& movers);
	void finish(std::vector<Touch>& all) const;

private:
	// Of the first bodies and of the second ones.
	struct Motions {
		Four3 straight_a, turn_a, straight_b, turn_b;
	};
	Motions get(const std::vector<Mover>& movers, Motion Mover::* what) const;
	void put(std::vector<Mover>& movers, Motion Mover::* what, const Motions& motions) const;

	void fill(const std::vector<Mover>& movers, const std::vector<Touch>& all);
	void find_middle();
	void prepare_points(const Motions& speeds);
	void prepare_friction(const Motions& speeds);
	void lean(Motions& loose) const;
	Four parting(const Motions& motions, const Point& point) const;
	void shove(Motions& speeds, const Four3& push, const Four3& turn_a, const Four3& turn_b) const;
	bool press(Motions& speeds, const Spring& spring);
	bool rub(Motions& speeds);
};
