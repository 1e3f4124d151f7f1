// The town's autopilot lays out towns: do they grow, live and pay, and what of all that can be built earns its place?
// Prints how many towns fared for a while and a few for long. Then each long-lived town grows again from its empty lots,
// once as it is and once without each thing: the difference is the thing's worth. Arguments: towns, days; long-lived towns, days.

#include "src/city/rules/city_bot.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <chrono>
#include <cstdio>

using D = CityData;

// Things are numbered in one row: 0 to 3 are parks, fire stations, police and big plants, 4 to 11
// landmarks, 12 to 18 civic buildings, 19 in all.
static constexpr int MARK = 4, CIVIC = MARK + 8, THINGS = CIVIC + 7;  // parks, stations and big plants before them
static constexpr int REGROWN = 200, WATCHED = 200;                    // days

// play() fills this by position, so the order of the fields matters. The losses stay zero for a
// town that went bust or was not looked at closely.
struct Fate {
	int64_t people, best, money, net, day;
	int rank, plots, built;
	bool bust;
	double seconds;
	struct Loss {
		int standing;
		double people, net;
	} without[THINGS];
};

// Landmarks and civic buildings keep which one they are in their level, from 1: thing 4 is the
// landmark of level 1, thing 18 the civic building of level 7. A power tile counts only above
// level 0.
static bool is(const CityTown& town, int i, int thing) {
	if (thing >= CIVIC) return town.kind[i] == D::CIVIC && town.level[i] == thing - CIVIC + 1;
	if (thing >= MARK) return town.kind[i] == D::LANDMARK && town.level[i] == thing - MARK + 1;
	return town.kind[i] == std::array{D::PARK, D::FIRE, D::POLICE, D::POWER}[thing] && (thing < 3 || town.level[i] > 0);
}

static const char* name(int thing) {
	return thing >= CIVIC ? D::CIVICS[thing - CIVIC].name.data() : thing >= MARK ? D::LANDMARKS[thing - MARK].name.data()
	                                                                              : std::array{"PARKS", "FIRE STATIONS", "POLICE", "BIG PLANTS"}[thing];
}

// What becomes of the town's lots on average, while nobody builds.
static Fate::Loss regrow(CityWorld& town) {
	// Zones keep their kind and lose only what grew on them, so the same plan fills up again.
	for (int i = 0; i < CityTown::TILES; ++i)
		if (D::is_zone(town.kind[i])) town.level[i] = 0;
	// The same purse for each copy, whatever the town had saved. The survey then comes after all
	// edits to the tiles, also those that play() made.
	town.money = 1'000'000;
	town.survey();
	// These days are left out of the means, which would otherwise take in the growing.
	for (int day = 0; day < REGROWN; ++day) town.advance(D::DAY);
	Fate::Loss mean = {};
	for (int day = 0; day < WATCHED; ++day) {
		town.advance(D::DAY);
		mean.people += static_cast<double>(town.pop) / WATCHED;
		mean.net += static_cast<double>(town.income() - town.upkeep()) / WATCHED;
	}
	return mean;
}

static Fate play(int seed, int days, bool look_closer) {
	const auto began = std::chrono::steady_clock::now();
	CityWorld town(seed);
	while (town.day < days && !town.bust) CityBot::play(town, D::DAY);
	town.settle();
	Fate fate = {town.pop, town.best_pop, town.money, town.income() - town.upkeep(), town.day, town.rank, town.plots_owned(), town.built, town.bust, 0, {}};
	// Taken before the regrowing, so it times the autopilot's play alone.
	fate.seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
	if (!look_closer || town.bust) return fate;

	// regrow() changes the town it is given, so the record has to be taken first; each copy then
	// starts from the same day.
	const Map record = town.to_dict();
	const Fate::Loss whole = regrow(town);
	for (int thing = 0; thing < THINGS; ++thing) {
		const auto without = CityWorld::from_dict(record);
		Fate::Loss& loss = fate.without[thing];
		for (int i = 0; i < CityTown::TILES; ++i) {
			if (!is(*without, i, thing)) continue;
			++loss.standing;
			// A big plant drops to level 0 but remains a power tile; anything else turns to grass.
			if (thing == MARK - 1) without->level[i] = 0;
			else without->kind[i] = D::GRASS, without->level[i] = 0;
		}
		if (loss.standing == 0) continue;
		const Fate::Loss left = regrow(*without);
		// Above zero, the town does better with the thing: 900 people with it and 850 without give
		// 50.
		loss.people = whole.people - left.people;
		loss.net = whole.net - left.net;
	}
	return fate;
}

// Sorts its own copy, which must not be empty. The middle one of 100 is the 51st from below.
template <class Field>
static void spread(const char* what, std::vector<Fate> fates, Field field) {
	std::ranges::sort(fates, {}, field);
	std::printf("  %-8s %8lld to %8lld, half of them above %lld\n", what, static_cast<long long>(fates.front().*field),
	            static_cast<long long>(fates.back().*field), static_cast<long long>(fates[fates.size() / 2].*field));
}

int main(int count, char** arguments) {
	const int towns = given(count, arguments, 1, 100), days = given(count, arguments, 2, 200);
	const int old_towns = given(count, arguments, 3, 16), old_days = given(count, arguments, 4, 3000);

	const std::vector<Fate> young = side_by_side<Fate>(towns, [&](int n) { return play(n + 1, days, false); });
	std::printf("%d towns after %d days: %d bust\n", towns, days, static_cast<int>(std::ranges::count(young, true, &Fate::bust)));
	spread("people", young, &Fate::people);
	spread("money", young, &Fate::money);
	spread("a day", young, &Fate::net);

	const std::vector<Fate> old = side_by_side<Fate>(old_towns, [&](int n) { return play(n + 1, old_days, true); });
	std::printf("\n seed    day  people    best       money  a day  rank        plots  built  seconds\n");
	for (size_t n = 0; n < old.size(); ++n)
		std::printf("%5zu  %5lld  %6lld  %6lld  %10lld  %5lld  %-10s  %5d  %5d  %7.1f%s\n", n + 1, static_cast<long long>(old[n].day),
		            static_cast<long long>(old[n].people), static_cast<long long>(old[n].best), static_cast<long long>(old[n].money),
		            static_cast<long long>(old[n].net), D::RANKS[old[n].rank].name.data(), old[n].plots, old[n].built, old[n].seconds,
		            old[n].bust ? "  bust" : "");

	std::printf("\nwhat goes with it         towns  pieces  people  money a day\n");
	for (int thing = 0; thing < THINGS; ++thing) {
		Fate::Loss sum = {};
		int having = 0;
		for (const Fate& fate : old) {
			// The averages are over the towns that have the thing: 6 pieces in 3 of 16 towns print
			// as 2.0. Bust towns count as having none.
			const Fate::Loss& loss = fate.without[thing];
			having += loss.standing > 0;
			sum.standing += loss.standing;
			sum.people += loss.people;
			sum.net += loss.net;
		}
		if (having == 0) std::printf("%-24s  never built\n", name(thing));
		else std::printf("%-24s  %5d  %6.1f  %6.0f  %11.1f\n", name(thing), having, double(sum.standing) / having, sum.people / having, sum.net / having);
	}
}
