/*
 * Answers for a tier from the table of steps, and takes the display name from the prize of the
 * same id.
 */
#include "src/jar/rules/jar_ladder.h"

#include "src/prizes/prizes.h"

#include <algorithm>

// Clamping makes -1 read as 0 and 11 as 10.
static const JarLadder::Step& step(int tier) { return JarLadder::STEPS[std::clamp(tier, 0, JarLadder::TOP)]; }

Id JarLadder::id(int tier) { return step(tier).id; }
double JarLadder::radius(int tier) { return step(tier).r; }

std::string JarLadder::title(int tier) {
	const std::string name = Prizes::info(id(tier)).name;
	return name.empty() ? "Beast" : name;
}

int JarLadder::tier_of(std::string_view id) {
	for (int tier = 0; tier < COUNT; ++tier)
		if (id == STEPS[tier].id) return tier;
	return -1;
}
