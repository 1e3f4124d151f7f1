#pragma once

#include "engine/physics/four.h"

#include <vector>

// Moves bodies through half a step under the forces on them, their contacts and hinges. It knows
// nothing of the tree: whoever fills in the three lists reads the results from them.
//
// The step is cut into short ones. In each, contacts push like stiff springs, which also brings
// overlaps out again; the bodies move; and a second, hard push takes away the speed that only the
// springs had made. The two go over the contacts in opposite directions: a shove travels through a
// whole pile either way. What contacts pushed is the start for the next short step and tick.
class Solver {
public:
	static constexpr int SHORT_STEPS = 12;  // in a whole one

	// Of the centre of mass, and about it.
	struct Motion {
		Four straight{}, turn{};
	};

	struct Mover {
		Motion speed;
		Motion way;                 // since the run began
		Motion loose;               // the speed that it had without contacts and hinges
		Motion pull;                // change of speed per second
		Four inverse_mass{};        // by axis: zero where movement is locked
		Four inverse_inertia[3]{};  // three columns
		float linear_damping = 0, angular_damping = 0;
		bool fixed = true;  // nothing pushes it
	};

	// Two bodies that touch, or soon may, at up to four points.
	struct Touch {
		struct Point {
			Vec3 from_a, from_b;  // the centres of mass
			float gap, pressed;
		};
		int a, b, count;
		Vec3 normal;  // from a to b
		Point points[4];
		float friction, bounce;
		Vec3 slid;             // what friction pushed,
		float turned;          // and held against turning on the spot
		bool touched = false;  // at any time

		void part() {
			count = 0;
			slid = Vec3(0);
			turned = 0;
		}
	};

	struct Hinge {
		int a, b;
		Vec3 arm_a, arm_b, apart;  // from the centres of mass to the hinge; between the two ends
		Vec3 askew;                // how its axis in b leans against that in a
		Vec3 across[2];            // the axes about which it doesn't turn
		Vec3 pushed, turned;
		Basis mass;  // that a push at the ends moves
		float turn_mass[2];
	};

	std::vector<Mover> movers;  // the first one stands for all that never moves
	std::vector<Touch> touches;
	std::vector<Hinge> hinges;
	float top_speed = 1e9f;  // of what is pushed

	Solver();
	~Solver();
	void run(float delta);

private:
	// A damped spring in terms of a push: the speed that an overlap asks for, and how much of the
	// whole push towards it is made. Worked out for the end of the short step, it can't overshoot,
	// however stiff it is. Without a length of step it is hard and leaves overlaps alone.
	struct Spring {
		float speed = 0, firmness = 1;
		Spring() = default;
		explicit Spring(float h);
	};
	struct Quad;

	std::vector<Quad> quads_;     // all touches, four by four
	std::vector<int> next_quad_;  // by mover: the first one behind all that push it

	void line_up();
	void prepare(Hinge& hinge);
	void pull(float h);
	void push(Hinge& hinge, float share);
	void move(float h);
	void hold_speed(Mover& mover) const;
	void finish(Hinge& hinge) const;
};
