#pragma once

#include "engine/physics/collide.h"

// Moves bodies through one step under the forces on them, their contacts and hinges. It knows
// nothing of the tree: whoever fills in the three lists reads the results from them.
//
// The step is cut into short ones. In each, contacts push like stiff springs, which also brings
// overlaps out again; the bodies move; and a second, hard push takes away the speed that only the
// springs had made. What contacts pushed is the start for the next short step and the next tick.
class Solver {
public:
	static constexpr int SUB_STEPS = 8;

	struct Mover {
		Vec3 velocity{0, 0, 0}, spin{0, 0, 0};
		Vec3 moved{0, 0, 0}, turned{0, 0, 0};  // since the step began
		Vec3 inverse_mass{0, 0, 0};            // by axis: zero where movement is locked
		Basis inverse_inertia{0.0f};
		Vec3 pull{0, 0, 0}, twist{0, 0, 0};  // change of speed per second
		float linear_damping = 0, angular_damping = 0;
	};
	// One direction in which two bodies push each other: how it turns them, and what that takes.
	struct Row {
		Vec3 arm_a, arm_b, turn_a, turn_b;
		float mass = 0;
	};
	struct Touch {
		int a, b;
		int count;
		Vec3 normal, sides[2];
		struct Point {
			Row row;
			float gap, impulse, most, approach;
		} points[4];
		Row slides[2], roll;
		float slid[2], rolled;
		float friction, arm;  // arm: how far out friction holds against turning on the spot
		float bounce;
	};
	struct Hinge {
		int a, b;
		Vec3 arm_a, arm_b, apart;  // from the centres of mass to the hinge; between the two ends
		Vec3 axis, askew;
		Basis mass;
		Vec3 sides[2];
		Row turns[2];
		Vec3 pushed;
		float turned[2];
	};

	std::vector<Mover> movers;  // the first one stands for all that never moves
	std::vector<Touch> touches;
	std::vector<Hinge> hinges;

	Row row(int a, int b, const Vec3& arm_a, const Vec3& arm_b, const Vec3& direction) const;
	Row turn_row(int a, int b, const Vec3& axis) const;
	void prepare(Hinge& hinge) const;
	void run(float delta);

private:
	void pull(float h);
	void start_warm();
	void push(float h, bool spring);
	void push(Touch& touch, float h, bool spring);
	void rub(Touch& touch);
	void push(Hinge& hinge, float h, bool spring);
	void move(float h);
	void bounce();
};
