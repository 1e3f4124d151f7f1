#pragma once

#include "engine/physics/hinge.h"
#include "src/claw/rules/butter_pose.h"

#include <array>
#include <numbers>

// A head that goes where the cable takes it, and three prongs on hinges. Nothing but a limited torque opens and closes
// them: a plush is carried while what touches it holds it, and is lost when that gives way.
//
// It stands at the world's origin, and the head moves. A prong is bent. In its own frame x points outwards, y up and the hinge's axis along z; its origin is the hinge.
class ButterClaw : public Spatial {
public:
	static constexpr int LAYER = 4;
	static constexpr double HINGE_R = 0.2;  // from the middle
	static constexpr double ARM = 0.62;     // above the bend
	static constexpr double TIP = 0.36;     // below it
	static constexpr double BEND = 64 * std::numbers::pi / 180;
	static constexpr double THICK = 0.055;  // radius
	static constexpr double OPEN = 54 * std::numbers::pi / 180;         // between the open arm and straight down
	static constexpr double CLOSE_RANGE = 42 * std::numbers::pi / 180;  // inwards from there
	static constexpr double SPLAY = 30 * std::numbers::pi / 180;        // outwards at most
	static constexpr double HEAD_R = 0.27;
	static constexpr double HEAD_H = 0.44;
	static constexpr double PRONG_MASS = 0.35;
	static constexpr double STIFF = 26.0;  // torque for each radian that a prong is off
	static constexpr double DAMP = 2.2;    // and against each radian per second
	static constexpr double HANG_TORQUE = 6.0;  // at most, while open
	static constexpr double GRIP_TORQUE = 8.0;  // and while closed

	explicit ButterClaw(const Vec3& hub);

	MovedBody& head;  // its origin is the hub, the middle of its underside
	std::array<RigidBody*, 3> prongs;  // the first one points to the player

	Vec3 hub() const { return head.position(); }
	static Vec2 elbow();  // of a prong, in its frame
	static Vec2 tip();
	Vec3 tip_of(int prong) const;
	// How far it turned from its open pose; inwards is below zero.
	double angle(int prong) const;
	double closure() const;  // 0 open to 1 closed, of all three
	// Whether something lies in the way of the head when it goes so far down.
	bool blocked(double down) const;
	// Whether prongs touch it from two sides or more.
	bool holds(const Body& body) const;

	void open();
	void close();
	// Parked prongs stand still like the head and cost nothing, until the claw moves, opens or closes.
	void park(bool on);
	bool parked() const { return parked_; }
	// Carried there in the coming step, or put there at once with its prongs open.
	void move_to(const Vec3& hub);
	void place(const Vec3& hub);

	// How it hangs, as a resume file holds it.
	struct Pose {
		Vec3 hub{0, 0, 0};
		double target = 0, torque = HANG_TORQUE;
		bool parked = false;
		std::array<ButterPose, 3> prongs;

		template <class V>
		void fields(V& visit) {
			visit("hub", hub, [](const Vec3& at) { return glm::all(glm::lessThanEqual(glm::abs(at), Vec3(12))); });
			visit("claw_target", target, -3, 3);
			visit("claw_torque", torque, 0, 100);
			visit("claw_rest", parked);
			visit("prongs", prongs, [](const ButterPose& prong) { return prong.sound(); });
		}
	};
	Pose pose() const;
	void set_pose(const Pose& pose);
	void squeeze();  // what it does in every tick

protected:
	void tick(double delta) override;

private:
	double target_ = 0, torque_ = HANG_TORQUE;
	bool parked_ = false;

	RigidBody& make_prong(int prong);
	void drive(int prong);
};
