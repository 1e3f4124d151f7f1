#pragma once

#include "engine/tree/node.h"

// Feels how the phone is handled: a knock against its case, and a tilt when it is knocked too hard or too often.
// A meter fills with each knock and drains with time.
class Shake : public Node {
public:
	static constexpr double GRAVITY_TAU = 0.15;     // seconds in which it follows gravity
	static constexpr double BUMP_THRESHOLD = 9.0;   // m/s2 apart from gravity
	static constexpr double VIOLENT = 28.0;         // tilts at once
	static constexpr double BUMP_GAP = 0.18;        // seconds between two knocks
	static constexpr double BUMP_FILL = 0.42;
	static constexpr double TILT_AT = 1.0;
	static constexpr double DRAIN_PER_SECOND = 0.25;
	static constexpr double TILT_LOCKOUT = 5.0;     // seconds after a tilt in which it feels nothing

	Shake() : Node("Shake") {}

	// Off at first. Each time it is switched on it learns anew which way is down.
	void set_enabled(bool on);
	bool enabled() const { return enabled_; }

	Signal<double> bumped;  // how hard, up to 1
	Signal<> tilted;

	enum Felt { NOTHING, BUMP, TILT };
	// What the sensor reads (m/s2, gravity included) at a time in seconds.
	Felt judge(const Vec3& reading, double now);

protected:
	void frame(double delta) override;

private:
	bool enabled_ = false, sampled_ = false;
	double meter_ = 0, last_time_ = 0, last_bump_ = -100, locked_until_ = -100;
	Vec3 gravity_{0, 0, 0};

	Felt tilt(double now);
};
