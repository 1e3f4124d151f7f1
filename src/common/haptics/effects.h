#pragma once

#include <string>
#include <string_view>
#include <vector>

// One vibration, told three ways for phones of three kinds: as steps of the platform's own primitives,
// for a few also as a curve, and as a plain buzz. A burst stands for others: of a crowd of requests
// only some play, stronger the more were held back.
struct HapticEffect {
	enum Primitive { CLICK = 1, THUD, SPIN, QUICK_RISE, SLOW_RISE, QUICK_FALL, TICK, LOW_TICK };  // the platform's numbers
	enum Tier { AMBIENT, LIGHT, MOMENT, EVENT };                                                   // weaker ones first
	struct Step {
		Primitive primitive;
		double scale;   // 0 to 1
		int delay = 0;  // ms after the step before it
	};
	struct Buzz {
		int msec = 0;
		double amplitude = 0;  // 0 to 1
	};
	struct Point {
		double intensity, sharpness;  // 0 to 1, reached after so many ms
		int msec;
	};
	struct Envelope {
		double sharpness = 0;  // to begin with
		std::vector<Point> points;
	};
	struct Burst {
		std::string group;        // whose pauses it shares
		int least = 0, most = 0;  // ms from one buzz to the next
		std::vector<std::vector<std::string>> levels;  // with none, one, or more held back
	};

	std::string name;
	Tier tier;
	int gap;  // ms until the same one may play again
	std::vector<Step> steps;
	Buzz buzz;
	Envelope envelope;  // without points: none
	Burst burst;
	bool is_burst() const { return !burst.levels.empty(); }

	static const std::vector<HapticEffect>& all();
	// Under its own name or another one that means the same; null when there is none.
	static const HapticEffect* find(std::string_view name);
	// The effect of a level of "merge", "combo" ..., held to the first and last; empty when there is no such row.
	static std::string of_level(std::string_view base, int level);
};
