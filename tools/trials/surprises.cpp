// Plays each machine with nothing but surprises, one right after the other in a random order, while coins come down:
// `surprises [minutes] [machine]`. Afterwards each coin must be accounted for, the table set as it was, and no coin lie
// for minutes where the pushers don't get it.

#include "src/pusher/rules/machines/pegs.h"
#include "src/pusher/rules/surprises/surprise_clock.h"
#include "src/pusher/rules/surprises/surprises.h"
#include "src/pusher/surprises/all_surprises.h"
#include "src/pusher/surprises/kit/surprise_kit.h"
#include "tests/support/played_table.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <cstdio>

namespace {

constexpr double TICK = 1.0 / 60;
struct Result {
	int surprises = 0, given = 0, won = 0, lost = 0;
	int missing = 0;     // coins that nobody won or lost, less those that nobody gave
	int changed = 0;     // surprises that left something as it wasn't before
	int nodes_left = 0;
	int stuck = 0;       // coins that have not moved for STILL
};
constexpr double STILL = 180;  // seconds

Result play(Id machine, int seed, double minutes) {
	PlayedTable played(machine, seed);
	Table& table = played.table;
	SurpriseClock& clock = *table.surprises;
	Result result;
	table.coin_collected.connect(table, [&](Coin&) { ++result.won; });
	table.coin_lost.connect(table, [&](Coin&) { ++result.lost; });
	table.start_fresh();
	played.run(0.5);

	const auto on_table = [&] { return int(std::ranges::count_if(table.coins, [](const Ref<Coin>& coin) { return coin->fate == Coin::ON_TABLE; })); };
	int came = on_table() + result.won + result.lost;
	const std::vector<std::string> settings = played.settings();
	const size_t nodes = table.children().size();
	const auto kinds = Surprises::make_all();
	std::map<uint64_t, std::pair<Vec3, double>> rest;  // of each coin: where, and since when
	Random rng(seed);
	Ref<SurpriseView> view;
	for (int tick = 0; tick < minutes * 3600; ++tick) {
		if (!clock.active) {
			if (view) view->free_now();
			if (result.surprises > 0 && played.settings() != settings) ++result.changed;
			Surprise* next = nullptr;
			while (!next) {
				const Surprise& kind = *kinds[rng.whole(0, int64_t(kinds.size()) - 1)];
				if (kind.fits(table)) next = clock.force(kind.id);
			}
			view = SurpriseKit::mount(next->build_view(), table);
			++result.surprises;
		}
		if (tick % 60 == 0 && table.can_drop()) table.drop_coin(rng.real(-2.8, 2.8)), ++came;
		played.run(TICK);
		if (tick % 60 != 0) continue;
		for (const Ref<Coin>& coin : table.coins) {
			auto& [at, since] = rest[coin->object_id()];
			if (glm::distance(at, coin->position()) > 0.05f) at = coin->position(), since = tick * TICK;
		}
	}
	clock.stop();
	if (view) view->free_now();
	if (played.settings() != settings) ++result.changed;
	result.given = clock.coins_added;
	if (const auto* pegs = dynamic_cast<const PegWorks*>(table.layout.get())) came += pegs->bonuses;
	result.missing = came + result.given - on_table() - result.won - result.lost;
	result.nodes_left = int(table.children().size()) - int(nodes);
	for (const Ref<Coin>& coin : table.coins)
		if (coin->fate == Coin::ON_TABLE && minutes * 60 - rest[coin->object_id()].second > STILL) ++result.stuck;
	return result;
}

}  // namespace

int main(int count, char** arguments) {
	constexpr int TABLES = 8;
	AllSurprises::hand_in();
	const double minutes = given(count, arguments, 1, 60.0);
	const Id only = given(count, arguments, 2, Machines::ids());
	bool good = true;
	for (Id machine : Machines::ids()) {
		if (!only.empty() && machine != only) continue;
		Result all;
		for (const Result& one : side_by_side<Result>(TABLES, [&](int i) { return play(machine, i + 1, minutes / TABLES); })) {
			all.surprises += one.surprises, all.given += one.given, all.won += one.won, all.lost += one.lost;
			all.missing += std::abs(one.missing), all.changed += one.changed, all.nodes_left += one.nodes_left, all.stuck += one.stuck;
		}
		std::printf("%s: %g minutes, %d surprises gave %d coins; %d won, %d lost beside the edge\n  missing or too many: %d, settings changed: %d, "
		            "nodes left: %d, stuck: %d\n",
		            machine.text().c_str(), minutes, all.surprises, all.given, all.won, all.lost, all.missing, all.changed, all.nodes_left, all.stuck);
		good = good && all.missing == 0 && all.changed == 0 && all.nodes_left == 0 && all.stuck == 0;
	}
	return good ? 0 : 1;
}
