// Plays a table at its wildest for a long while and counts the coins that went through something:
// `escapes [minutes] [machine]`. The pusher runs as fast and far as every upgrade and a gold rush
// make it, and coins rain without end.

#include "engine/tree/tree.h"
#include "src/machines/machines.h"
#include "src/machines/pegs.h"
#include "src/picks.h"
#include "tools/trials/side_by_side.h"

#include <cstdio>
#include <cstdlib>

namespace {

constexpr double TICK = 1.0 / 60;
constexpr double SLACK = 0.2;  // nothing may be this deep in a wall

struct Result {
	int escapes = 0, played = 0;
	double fastest = 0;
};

// Where no coin on the table can be but by going through a wall, the scraper or a pane.
bool escaped(const Table& table, const Coin& coin) {
	Vec3 at = coin.position();
	const MachineLayout& layout = *table.layout;
	bool in_wall = std::abs(at.x) > layout.bed_half_width + SLACK && at.z < table.wall_end_z - 1 && at.y < 1.5;
	bool behind = at.z < layout.play_from_z - SLACK && at.y > 0;
	bool below = at.y < -SLACK && at.z < layout.front_z - SLACK && std::abs(at.x) < layout.bed_half_width - SLACK;
	bool in_field = layout.id == Id("pegs") && at.y > PegWorks::GLASS_BOTTOM + 0.5;
	bool through_pane = in_field && (at.z > PegWorks::FIELD_FRONT + SLACK || std::abs(at.x) > PegWorks::FIELD_HALF + SLACK);
	return in_wall || behind || below || through_pane;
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
			if (coin->fate != Coin::ON_TABLE || coin->marks().has("escaped")) continue;
			result.fastest = std::max<double>(result.fastest, glm::length(coin->velocity()));
			if (!escaped(table, *coin)) continue;
			coin->marks().set("escaped", true);
			++result.escapes;
			Vec3 at = coin->position();
			std::fprintf(stderr, "%s seed %d: a coin of kind %d at %.2f %.2f %.2f after %.1f s\n", machine.text().c_str(), seed, coin->kind, at.x,
			             at.y, at.z, tick * TICK);
		}
	}
	return result;
}

}  // namespace

int main(int argc, char** argv) {
	constexpr int TABLES = 8;
	double minutes = argc > 1 ? std::atof(argv[1]) : 60;
	int escapes = 0;
	for (Id machine : Machines::ids()) {
		if (argc > 2 && machine != Id(argv[2])) continue;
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
