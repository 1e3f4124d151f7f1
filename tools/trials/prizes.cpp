// A table on which nothing but prize objects falls, with nobody attending: `prizes [minutes] [machine]`.
// Every thing of the catalogue takes its turns. Counted are those that reach into the bed or a wall by more
// than a hair, those that something threw, and those that don't come to rest once the pusher stands still.

#include "engine/tree/tree.h"
#include "src/prizes/things/things.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/table.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <array>
#include <cstdio>

namespace {

// SETTLING is in seconds and DEEP is a length, while THROWN is an upward speed.
constexpr double TICK = 1.0 / 60, DEEP = 0.12, THROWN = 14, SETTLING = 60;
constexpr int BETWEEN = 45;  // ticks from one to the next

using Ticks = std::array<int, 136>;  // for each thing
// The worker process writes this to a pipe as raw bytes, so it must hold plain values only: arrays
// of fixed size, no pointers or vectors. The three arrays count ticks by thing, so one thing stuck
// for a second adds 60.
struct Result {
	int dropped = 0, won = 0, most = 0, restless = 0, left = 0;
	Ticks sunk{}, walled{}, thrown{};
	double deepest = 0, fastest = 0;
};

// How far it reaches along an axis from its origin, by what collides.
double reach(const Coin& coin, const Basis& axis_down) { return -Things::bottom(coin.thing, axis_down * coin.transform().basis, coin.thing_size); }

// Measures one coin in one tick. Each static basis turns the named direction to point down, so
// that the one question of how low a shape reaches also answers how far it reaches sideways or
// forward.
void look_at(const Table& table, const Coin& coin, Result& result) {
	static const Basis DOWN(1), RIGHT = turned(Vec3(0, 0, -PI / 2)), LEFT = turned(Vec3(0, 0, PI / 2)), FRONT = turned(Vec3(PI / 2, 0, 0));
	const Vec3 at = coin.position();
	const double wall = table.layout->bed_half_width, right = at.x + reach(coin, RIGHT), left = -at.x + reach(coin, LEFT);
	// Negative while the thing is inside both walls. With a half width of 4, a thing at x 3.9 that
	// reaches 0.5 to the right gives 0.4, which is deeper than DEEP.
	const double front = at.z + reach(coin, FRONT), aside = std::max(right, left) - wall;
	if (aside > DEEP && at.y > 0 && front < table.wall_end_z) ++result.walled[coin.thing];
	const double below = reach(coin, DOWN) - at.y;
	// What hangs over the front edge or stands beyond a wall may well be lower than the bed, so
	// depth is only taken in here. At height 0.3 with a reach of 0.45 down, below is 0.15 and
	// counts as sunk.
	if (front < table.layout->front_z && aside < 0) {
		result.deepest = std::max(result.deepest, below);
		if (below > DEEP) ++result.sunk[coin.thing];
	}
	// Speeds count only after the first landing, and only upwards, so the fall from the drop is
	// never taken for a throw.
	if (coin.landed_tick < 0) return;
	result.fastest = std::max<double>(result.fastest, coin.velocity().y);
	if (coin.velocity().y > THROWN) ++result.thrown[coin.thing];
}

Result play(Id machine, int seed, double minutes) {
	Tree tree;
	auto made = std::make_unique<Table>();
	Table& table = *made;
	table.layout = Machines::make(machine);
	table.rng.set_seed(seed);
	tree.root().add(std::move(made));
	Result result;
	table.coin_collected.connect(table, [&](Coin&) { ++result.won; });
	Random rng(seed);
	// 3600 ticks make a minute: 7.5 minutes are 27000 ticks, with a drop tried at 600 of them.
	const int ticks = static_cast<int>(minutes * 3600);
	auto step = [&] {
		tree.step(TICK);
		for (const Ref<Coin>& coin : table.coins)
			if (coin->fate == Coin::ON_TABLE) look_at(table, *coin, result);
		result.most = std::max(result.most, table.coins_on_table());
	};
	for (int tick = 0; tick < ticks; ++tick) {
		// The seed shifts where the row of things begins, so the tables don't all start with the
		// same one. The count goes up only when something drops; a refused turn skips no thing but
		// waits another 45 ticks.
		if (tick % BETWEEN == 0 && table.can_drop()) table.drop_thing(rng.real(-3, 3), (seed * 17 + result.dropped++) % Things::count());
		step();
	}
	// The zero brings the pusher to a stand; the other values are handed back unchanged. A whole
	// period and SETTLING then pass, still measured by step, before anything awake is held against
	// the table.
	table.set_layout(table.wall_end_z, table.drop_half_width, 0, table.pusher_period);
	for (int tick = 0; tick < (table.pusher_period + SETTLING) * 60; ++tick) step();
	for (const Ref<Coin>& coin : table.coins) {
		if (coin->fate != Coin::ON_TABLE) continue;
		++result.left;
		if (coin->asleep()) continue;
		++result.restless;
		std::fprintf(stderr, "%s seed %d: %s is awake at %.2f %.2f %.2f at speed %.3f, spin %.3f\n", machine.text().c_str(), seed, Things::id_of(coin->thing).text().c_str(),
		             coin->position().x, coin->position().y, coin->position().z, glm::length(coin->velocity()), glm::length(coin->spin()));
	}
	return result;
}

// Gives the number of different things concerned, not their ticks, since main adds it to the
// faults. The details go to stderr and leave stdout to the figures.
int print(const char* machine, const char* what, const Ticks& ticks) {
	int things = 0;
	for (int thing = 0; thing < Things::count(); ++thing) {
		if (!ticks[thing]) continue;
		++things;
		std::fprintf(stderr, "%s: %s %s for %d ticks\n", machine, Things::id_of(thing).text().c_str(), what, ticks[thing]);
	}
	std::printf("%s.%s: %d\n", machine, what, things);
	return things;
}

}  // namespace

int main(int argc, char** argv) {
	constexpr int TABLES = 8;
	const double minutes = given(argc, argv, 1, 60.0);
	const Id named = given(argc, argv, 2, Machines::ids()), machine = named.empty() ? Machines::DEFAULT : named;
	// Called before the workers are forked, so they inherit whatever it sets up.
	Things::all();
	Result all;
	// The minutes are shared out: 60 on 8 tables are 7.5 each. Counts are added up, while peaks
	// keep the highest of any table.
	for (const Result& one : side_by_side<Result>(TABLES, [&](int i) { return play(machine, i + 1, minutes / TABLES); })) {
		all.dropped += one.dropped;
		all.won += one.won;
		all.most = std::max(all.most, one.most);
		all.left += one.left;
		all.restless += one.restless;
		all.deepest = std::max(all.deepest, one.deepest);
		all.fastest = std::max(all.fastest, one.fastest);
		for (auto [from, to] : {std::pair(&one.sunk, &all.sunk), {&one.walled, &all.walled}, {&one.thrown, &all.thrown}})
			for (size_t thing = 0; thing < to->size(); ++thing) (*to)[thing] += (*from)[thing];
	}
	const char* name = machine.text().c_str();
	std::printf("%s.minutes: %g\n%s.dropped: %d\n%s.won: %d\n%s.most_at_once: %d\n%s.deepest: %.3f\n%s.fastest_up: %.1f\n%s.left_at_the_end: %d\n%s.restless: %d\n", name,
	            minutes, name, all.dropped, name, all.won, name, all.most, name, all.deepest, name, all.fastest, name, all.left, name, all.restless);
	// The sum is taken before the comparison, so a single sunk, walled, thrown or restless thing
	// makes the exit code 1.
	return print(name, "sunk", all.sunk) + print(name, "in_a_wall", all.walled) + print(name, "thrown", all.thrown) + all.restless > 0;
}
