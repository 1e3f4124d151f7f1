#pragma once

#include "engine/base/maths.h"

// Carries the claw: a gantry that drives over the case, and a cable on which the claw swings against every start and
// stop, and sinks a little under what it holds. It only works out where the claw hangs. A pair stands for x and z.
struct ButterHoist {
	ButterHoist();

	Vec2 gantry, gantry_v{0, 0};
	double cable_y, cable_v = 0;         // where the cable holds the claw, were it not for the rest; upwards
	Vec2 swing{0, 0}, swing_v{0, 0};     // how far the claw hangs beside the gantry
	double bob = 0, bob_v = 0;           // and above the cable's end
	Vec2 last_gantry_v{0, 0};            // a tick ago
	double last_cable_v = 0;

	Vec3 hub() const;      // the middle of the claw's underside
	Vec3 trolley() const;  // from where the cable hangs
	bool hangs_still() const;
	static Vec2 clamp_aim(const Vec2& at);  // within the gantry's reach

	// A tick's drive each. `steer` tells whether the gantry moved, the others whether it came to its end.
	bool steer(const Vec2& stick, double delta);
	double next_drop(double delta);  // how far the cable will run out
	bool drop(double by);
	bool lift(double delta);
	bool carry_home(double delta);
	void stop_cable() { cable_v = 0; }
	// After the drive. `weight` is the mass that the claw carries.
	void sway(double delta, double weight);

	template <class V>
	void fields(V& visit) {
		const auto within = [](float most) {
			return [most](const Vec2& pair) { return std::abs(pair.x) <= most && std::abs(pair.y) <= most; };
		};
		visit("gantry", gantry, within(10));
		visit("cable_y", cable_y, 0, 5.4);
		visit("gv", gantry_v, within(50));
		visit("cv", cable_v, -50, 50);
		visit("last_gv", last_gantry_v, within(50));
		visit("last_cv", last_cable_v, -50, 50);
		visit("swing", swing, within(5));
		visit("swing_v", swing_v, within(500));
		visit("bob", bob, -5, 5);
		visit("bob_v", bob_v, -500, 500);
	}
};
