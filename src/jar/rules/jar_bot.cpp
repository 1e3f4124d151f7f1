/*
 * Decides when and where a beast falls on the table it is handed. A step runs down the pause and,
 * once that is over and the table allows a drop, picks a place, blurs it for the careful kind and
 * drops. The careful choice goes over the width from left to right and keeps the place with the
 * highest worth, which is made up of depth, neighbours and a home column for each tier.
 */
#include "src/jar/rules/jar_bot.h"

#include "src/jar/rules/jar_ladder.h"

static constexpr double RATTLE_AT = 0.6;                       // of danger
static constexpr double THINK[] = {1.6, 0}, THINK_SPREAD = 0.8;  // seconds between drops, by kind
static_assert(std::size(THINK) == JarBot::KINDS);
static constexpr double AIM_ERROR = 8;
static constexpr double STEP = 12;  // between the places it weighs
static constexpr double SORT = 0.04;

JarBot::JarBot(Kind kind, uint64_t seed) : kind_(kind), rng_(seed), wait_(think()) {}

double JarBot::think() { return THINK[kind_] + rng_.real() * THINK_SPREAD; }

// Normally distributed.
double JarBot::aim_error() {
	// The Box-Muller method: two even random numbers give one normal one. Taking the first from 1
	// keeps a 0 out of the logarithm.
	const double far = std::sqrt(-2 * std::log(1 - rng_.real()));
	return AIM_ERROR * far * std::cos(TAU * rng_.real());
}

bool JarBot::step(JarTable& table, double delta) {
	wait_ -= delta;
	if (kind_ == CAREFUL && table.danger >= RATTLE_AT) table.rattle();
	if (wait_ > 0 || !table.can_drop()) return false;
	const double x = choose(table) + (kind_ == CAREFUL ? aim_error() : 0);
	wait_ = think();
	return table.drop(x);
}

double JarBot::choose(const JarTable& table) {
	if (kind_ == CARELESS) return rng_.real(0, JarTable::W);
	const double r = JarLadder::radius(table.held);
	double best_x = JarTable::W / 2, best = -INFINITY;
	for (double x = r + 1; x <= JarTable::W - r - 1; x += STEP) {
		const double worth = value(table, table.held, x);
		// Only a higher worth replaces the best, so of equal places the leftmost wins.
		if (worth > best) {
			best = worth;
			best_x = x;
		}
	}
	return best_x;
}

double JarBot::value(const JarTable& table, int tier, double x) {
	const Vec2 rest = table.rest_point(tier, x);
	const auto near = [](const JarToken& beast, const Vec2& at, double r) { return glm::distance(beast.position(), at) <= r + beast.radius; };
	const JarToken* partner = nullptr;
	double worth = rest.y * 0.05;  // low is good
	for (const auto& beast : table.tokens()) {
		// Bigger beasts count for nothing; the 6 lets a beast that almost touches count as a
		// neighbour.
		if (beast->tier > tier || !near(*beast, rest, JarLadder::radius(tier) + 6)) continue;
		if (beast->tier == tier) {
			worth += 100 + 10 * tier;
			partner = beast.get();
		} else {
			worth -= 10 + 4 * (tier - beast->tier);  // it would be buried
		}
	}
	if (partner && tier < JarLadder::TOP) {
		// The merged beast is assumed halfway between the two. For tier 3, a partner gives 130,
		// and a tier 4 within reach of that middle adds 80.
		const Vec2 middle = (rest + partner->position()) * 0.5;
		const bool goes_on = std::ranges::any_of(table.tokens(), [&](const auto& beast) {
			return beast->tier == tier + 1 && near(*beast, middle, JarLadder::radius(tier + 1) + 30);
		});
		if (goes_on) worth += 50 + 10 * tier;
	}
	// Tier 0 belongs at 0.85 of the width, tier 10 at 0.1. Being 100 off costs just 4, so this
	// mostly settles near ties.
	const double column = JarTable::W * (0.85 - 0.075 * tier);
	return worth - std::abs(x - column) * SORT;
}
