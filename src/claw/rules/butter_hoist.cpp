/*
 * Moves the gantry and the cable tick by tick and lets the claw lag behind them like a weight on a
 * spring. A drive call changes the speeds and positions of the motors; sway() must follow it once
 * a tick, as it reads the motors' acceleration from the change since its last call. hub() then
 * adds swing and bob to where the motors stand. The claw's swing never acts back on the motors.
 */
#include "src/claw/rules/butter_hoist.h"

#include "src/claw/rules/butter_machine.h"

using Machine = ButterMachine;

static constexpr double HAIR = 1e-5;            // shorter ways are none
static constexpr double TROLLEY_BELOW = 0.42;   // the ceiling
static constexpr double LEAST_LIFT = 0.06;      // speed, or the top would never be reached
static constexpr double THERE = 0.002;

static Vec2 over(const Vec3& at) { return {at.x, at.z}; }

static Vec2 toward(const Vec2& from, const Vec2& to, double most) {
	const Vec2 way = to - from;
	const double length = glm::length(way);
	// The first case also spares a division by zero. From (0, 0) toward (3, 4) with at most 1 the
	// result is (0.6, 0.8).
	return length <= most ? to : from + way * (most / length);
}

ButterHoist::ButterHoist() : gantry(over(Machine::HOME)), cable_y(Machine::HUB_TOP) {}

Vec3 ButterHoist::hub() const { return {gantry.x + swing.x, cable_y + bob, gantry.y + swing.y}; }
Vec3 ButterHoist::trolley() const { return {gantry.x, Machine::CEILING - TROLLEY_BELOW, gantry.y}; }

bool ButterHoist::hangs_still() const {
	// A swing as wide as SETTLED passes the middle at SETTLED * SWING_W, so both limits describe
	// the same swing.
	return glm::length(swing) < Machine::SETTLED && glm::length(swing_v) < Machine::SETTLED * Machine::SWING_W;
}

Vec2 ButterHoist::clamp_aim(const Vec2& at) { return glm::clamp(at, -Machine::REACH, Machine::REACH); }

// ---- The motors

bool ButterHoist::steer(const Vec2& stick, double delta) {
	const Vec2 push(stick.x, -stick.y);
	// A stick at (1, 1) gives 1.34 along each axis, so a diagonal is no faster than STEER; a stick
	// pushed less than fully drives slower.
	gantry_v = toward(gantry_v, push * (Machine::STEER / std::max(1.0f, glm::length(push))), Machine::STEER_ACCEL * delta);
	const Vec2 free = gantry + gantry_v * delta, at = clamp_aim(free);
	for (int axis : {0, 1})
		if (at[axis] != free[axis]) gantry_v[axis] = 0;  // a limit holds nobody who turns back
	const bool moves = glm::length(at - gantry) > HAIR;
	gantry = at;
	return moves;
}

// Changes the speeds but not `cable_y`, so that the caller can look for an obstacle before it
// passes the step to drop().
double ButterHoist::next_drop(double delta) {
	gantry_v = Vec2(0);
	cable_v = move_toward(cable_v, -Machine::DROP_SPEED, Machine::DROP_ACCEL * delta);
	return -cable_v * delta;
}

bool ButterHoist::drop(double by) {
	cable_y = std::max(Machine::HUB_LOW, cable_y - by);
	return cable_y == Machine::HUB_LOW;
}

bool ButterHoist::lift(double delta) {
	// The speed from which LIFT_BRAKE stops exactly at the top: 0.1 below it that is sqrt(0.8),
	// about 0.89.
	const double brakes = std::sqrt(2 * Machine::LIFT_BRAKE * (Machine::HUB_TOP - cable_y));
	cable_v = std::min(move_toward(cable_v, Machine::LIFT_SPEED, Machine::LIFT_ACCEL * delta), std::max(LEAST_LIFT, std::min(Machine::LIFT_SPEED, brakes)));
	cable_y = std::min(Machine::HUB_TOP, cable_y + cable_v * delta);
	return cable_y == Machine::HUB_TOP;
}

bool ButterHoist::carry_home(double delta) {
	const Vec2 way = over(Machine::HOME) - gantry;
	const double distance = glm::length(way);
	const double speed = std::min(Machine::CARRY_SPEED, std::sqrt(2 * Machine::CARRY_ACCEL * distance));
	gantry_v = toward(gantry_v, normalized(way) * speed, Machine::CARRY_ACCEL * delta);
	const Vec2 step = gantry_v * delta;
	// A step that would reach or pass HOME ends there instead, so the gantry can't circle around
	// it.
	if (distance >= THERE && glm::length(step) < distance) {
		gantry += step;
		return false;
	}
	gantry = over(Machine::HOME);
	gantry_v = Vec2(0);
	return true;
}

// ---- What hangs on a cable

void ButterHoist::sway(double delta, double weight) {
	const Vec2 pull = (gantry_v - last_gantry_v) / delta;
	const double tug = (cable_v - last_cable_v) / delta;
	last_gantry_v = gantry_v;
	last_cable_v = cable_v;

	const double out = clamped((Machine::HUB_TOP - cable_y) / (Machine::HUB_TOP - Machine::HUB_LOW), 0, 1);
	// Fully paid out, the cable halves the square of the frequency, so the claw swings slower, and
	// for longer as the damping falls too.
	const double w2 = Machine::SWING_W * Machine::SWING_W / (1 + out), damp = lerp(Machine::SWING_DAMP, Machine::SWING_DAMP_LONG, out);
	swing_v += (swing * -w2 - swing_v * damp - pull * Machine::SWING_PULL) * delta;
	swing += swing_v * delta;
	// Without this the swing would fade without end. A pull must be absent, or the first small
	// move of a new swing would be wiped out.
	if (glm::length(swing) < 0.002 && glm::length(swing_v) < 0.01 && pull == Vec2(0)) swing = swing_v = Vec2(0);

	// It comes to rest at -STRETCH * weight: a mass of 2 hangs 0.06 lower.
	bob_v += (-Machine::BOB_W * Machine::BOB_W * (bob + Machine::STRETCH * weight) - Machine::BOB_DAMP * bob_v - Machine::BOB_PULL * tug) * delta;
	bob += bob_v * delta;
	if (std::abs(bob) < 0.0005 && std::abs(bob_v) < 0.004 && tug == 0 && weight == 0) bob = bob_v = 0;
}
