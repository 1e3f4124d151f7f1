// Plays a table at its wildest for a long while and counts the coins that went through something:
// `escapes [minutes] [machine]`. The pusher runs as fast and far as every upgrade and a gold rush
// make it, and coins rain without end.

#include "engine/tree/tree.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/machines/pegs.h"
#include "src/pusher/rules/machines/tower.h"
#include "src/pusher/rules/picks.h"
#include "src/pusher/rules/run.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <cstdio>
#include <cstdlib>

namespace {

constexpr double TICK = 1.0 / 60;
struct Result {
	int escapes = 0, played = 0;
	double fastest = 0;
};

// Whether the way from one tick to the next led through a side wall, the scraper, the bed or a pane.
// Over a wall's top is no escape: a heap can grow that high.
bool went_through(const Table& table, const Vec3& from, const Vec3& to) {
	const MachineLayout& layout = *table.layout;
	auto crossed = [](double a, double b, double wall) { return a < wall && b >= wall; };
	double wall_top = layout.id == Id("tower") ? TwinShelfTower::GLASS_HIGH : Table::WALL_HEIGHT;
	double aside = layout.bed_half_width + Table::WALL_THICKNESS / 2;
	bool wall = crossed(std::abs(from.x), std::abs(to.x), aside) && to.z < table.wall_end_z && to.y > -0.5 && to.y < wall_top;
	bool scraper = crossed(-from.z, -to.z, -layout.play_from_z + 0.5) && to.y < wall_top;
	bool bed = crossed(-from.y, -to.y, 0.1) && to.z < layout.front_z && std::abs(to.x) < layout.bed_half_width;
	bool pane = layout.id == Id("pegs") && crossed(from.z, to.z, PegWorks::FIELD_FRONT + 0.04) && to.y > PegWorks::GLASS_BOTTOM;
	return wall || scraper || bed || pane;
}

Result play(Id machine, int seed, double minutes) {
	Tree tree;
	auto made = std::make_unique<Table>();
	Table& table = *made;
	table.layout = Machines::make(machine);
	table.rng.set_seed(seed);
	tree.root().add(std::move(made));
	Run run(seed, nullptr, table.layout);
	Picks& picks = Picks::attach(table, run);
	table.start_fresh();
	for (const char* card : {"stroke", "speed", "glass", "widen", "bumpers", "rush"}) run.levels[card] = 8;
	run.rush_left = 1e9;
	picks.apply();

	Result result;
	std::unordered_map<uint64_t, Vec3> before;  // where each coin was on the last tick
	Random rng(seed);
	for (int tick = 0; tick < minutes * 3600; ++tick) {
		if (tick % 9 == 0 && table.can_player_drop()) {
			auto kind = static_cast<Coin::Kind>(rng.whole(Coin::GOLD, Coin::SPLITTER));
			table.drop_coin(rng.real(-3, 3), kind);
			++result.played;
		}
		if (tick % 600 == 0) table.jolt(1.5);
		tree.step(TICK);
		for (const Ref<Coin>& coin : table.coins) {
			Vec3 at = coin->position(), from = std::exchange(before[coin->object_id()], at);
			if (coin->fate != Coin::ON_TABLE || from == Vec3(0, 0, 0)) continue;
			result.fastest = std::max<double>(result.fastest, glm::length(coin->velocity()));
			if (!went_through(table, from, at)) continue;
			++result.escapes;
			std::fprintf(stderr, "%s seed %d: a coin of kind %d went from %.2f %.2f %.2f to %.2f %.2f %.2f after %.1f s\n", machine.text().c_str(),
			             seed, coin->kind, from.x, from.y, from.z, at.x, at.y, at.z, tick * TICK);
		}
	}
	return result;
}

}  // namespace

int main(int argc, char** argv) {
	constexpr int TABLES = 8;
	const double minutes = given(argc, argv, 1, 60.0);
	const Id only = given(argc, argv, 2, Machines::ids());
	int escapes = 0;
	for (Id machine : Machines::ids()) {
		if (!only.empty() && machine != only) continue;
		Result all;
		for (const Result& one : side_by_side<Result>(TABLES, [&](int i) { return play(machine, i + 1, minutes / TABLES); })) {
			all.escapes += one.escapes;
			all.played += one.played;
			all.fastest = std::max(all.fastest, one.fastest);
		}
		std::printf("%s.minutes: %g\n%s.coins: %d\n%s.fastest: %.1f\n%s.escapes: %d\n", machine.text().c_str(), minutes, machine.text().c_str(),
		            all.played, machine.text().c_str(), all.fastest, machine.text().c_str(), all.escapes);
		escapes += all.escapes;
	}
	return escapes > 0;
}
