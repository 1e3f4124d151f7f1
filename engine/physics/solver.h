#pragma once

#include "engine/physics/four.h"

#include <vector>

// Moves bodies through one step under the forces on them, their contacts and hinges. It knows
// nothing of the tree: whoever fills in the three lists reads the results from them.
//
// The step is cut into short ones. In each, contacts push like stiff springs, which also brings
// overlaps out again; the bodies move; and a second, hard push takes away the speed that only the
// springs had made. The two go over the contacts in opposite directions: a shove travels through a
// whole pile either way. What contacts pushed is the start for the next short step and tick.
class Solver {
public:
	static constexpr int SHORT_STEPS = 12;  // in a whole one

	struct Mover {
		Four velocity{}, spin{};
		Four moved{}, turned{};     // since the step began
		Four inverse_mass{};        // by axis: zero where movement is locked
		Four inverse_inertia[3]{};  // three columns
		Four pull{}, twist{};       // change of speed per second
		float linear_damping = 0, angular_damping = 0;
		bool fixed = true;  // nothing pushes it
	};

	// What one body does to another; the first gets the opposite.
	struct Push {
		Four straight{}, turn_a{}, turn_b{};
		void operator+=(const Push& more) {
			straight += more.straight;
			turn_a += more.turn_a;
			turn_b += more.turn_b;
		}
		void on(Mover& a, Mover& b) const;
	};

	// Up to four directions in which two bodies push each other, handled together.
	struct Rows {
		Four way[3]{}, arm_a[3]{}, arm_b[3]{};  // x, y and z of each
		Four mass{};                            // what a push moves; none in an idle row

		// At these places, seen from the centres of mass.
		void set_push(int row, const Vec3& direction, const Vec3& at_a, const Vec3& at_b);
		void set_turn(int row, const Vec3& axis);
		Four along(Four straight, Four turn_a, Four turn_b) const;
		Four speeds(const Mover& a, const Mover& b) const { return along(b.velocity - a.velocity, a.spin, b.spin); }
		Four ways(const Mover& a, const Mover& b) const { return along(b.moved - a.moved, a.turned, b.turned); }
		Push push(Four impulses) const;
	};

	struct Touch {
		int a, b;
		int count;
		float friction, bounce;
		float arm;             // how far out friction holds against turning on the spot
		bool pressed = false;  // at any time
		Rows points;
		Four answers[4];  // how a push at one point changes the speeds at all
		Four gaps, impulses, highest, approach;
		Rows surface;  // two ways to slide, turning on the spot, and rolling
		Four rubbed;
		Push all;  // that it gives in a short step now

		bool rubs() const { return rubbed[0] != 0 || rubbed[1] != 0 || rubbed[2] != 0 || rubbed[3] != 0; }
		void part() {
			count = 0;
			impulses = rubbed = Four{};
			all = {};
		}
	};

	struct Hinge {
		int a, b;
		Vec3 arm_a, arm_b, apart;  // from the centres of mass to the hinge; between the two ends
		Vec3 askew;                // how its axis in b leans against that in a
		Rows turns;                // the two that it doesn't allow
		Basis mass;
		Vec3 pushed;
		Four turned;

		Push push(const Vec3& impulse, Four turns) const;
	};

	std::vector<Mover> movers;  // the first one stands for all that never moves
	std::vector<Touch> touches;
	std::vector<Hinge> hinges;

	// Once the rows are set.
	void prepare(Touch& touch) const;
	void prepare(Hinge& hinge) const;
	// Half a step. After `rest`, all movement counts from there.
	void run(float delta);
	void rest();

private:
	// A damped spring in terms of a push: the speed that an overlap asks for, and how much of the
	// whole push towards it is made. Worked out for the end of the short step, it can't overshoot,
	// however stiff it is. Without a length of step it is hard and leaves overlaps alone.
	struct Spring {
		float speed = 0, firmness = 1;
		Spring() = default;
		explicit Spring(float h);
	};

	void meet();
	void pull(float h);
	void start_warm();
	void push(Touch& touch, const Spring& spring, float per_step);
	void rub(Touch& touch);
	void push(Hinge& hinge, float share);
	void move(float h);
	void bounce();
};
