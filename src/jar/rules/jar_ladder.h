#pragma once

#include "engine/base/id.h"

#include <cstdint>
#include <string>

// The eleven beasts, the smallest first: two of a tier become one of the next, and two narwhals go home.
class JarLadder {
public:
	struct Step {
		const char* id;  // its plush has the same
		double r;        // pixels

		template <class V>
		void fields(V& visit) {
			visit("id", id);
			visit("r", r);
		}
	};
	static constexpr Step STEPS[] = {
		{"honeybee", 46}, {"hummingbird", 60}, {"cardinal", 77}, {"hedgehog", 96}, {"tabby", 118}, {"fox", 142},
		{"corgi", 168}, {"capybara", 197}, {"sea_turtle", 228}, {"bison", 262}, {"narwhal", 298},
	};
	static constexpr int COUNT = 11;
	static constexpr int TOP = COUNT - 1;
	static constexpr int RELEASE_POINTS = 300;

	// A tier off the ladder is held to its ends.
	static Id id(int tier);
	static double radius(int tier);
	static std::string title(int tier);  // "Red Fox"
	static int tier_of(std::string_view id);  // -1 for what is no beast of the jar

	static constexpr int points(int tier) { return tier * (tier + 1); }  // for making it
	// What it is worth in honeybees: a merge keeps the sum.
	static constexpr int64_t units(int tier) { return int64_t{1} << tier; }
};
