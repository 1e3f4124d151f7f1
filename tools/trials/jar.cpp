// Plays many seeded games of the jar without a display and prints their scores: `jar [games]
// [careful|careless]`. It fails when a game doesn't end, when beasts got lost or came from nowhere, or when a game
// could not have been taken back from its file.

#include "engine/base/json.h"
#include "src/jar/rules/jar_bot.h"
#include "src/jar/rules/jar_ladder.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <cstdio>

namespace {

constexpr double TICK = 1.0 / 60, MOST_SECONDS = 6 * 3600;

struct Result {
	int64_t score = 0, drops = 0, best_chain = 0, releases = 0;
	int biggest = 0;
	bool full = false, ended = false, sound = true;
	double seconds = 0;
};

// Beasts neither vanish nor leave the glass, and the file that a phone would write now is a good one.
bool sound(const JarTable& table, JarTable& spare) {
	for (const auto& token : table.tokens()) {
		const Vec2 at = token->position();
		if (at.x <= 0 || at.x >= JarTable::W || at.y >= table.height) return false;
	}
	if (table.units_inside() != table.units_in - table.units_out) return false;
	return table.over || table.ticks % 300 != 0 || spare.restore(*Json::parse(Json::print(table.snapshot())));
}

Result play(uint64_t seed, JarBot::Kind kind) {
	Tree tree;
	JarTable& table = tree.root().make<JarTable>();
	table.rng.set_seed(seed);
	table.reset();
	JarTable spare;
	JarBot bot(kind, seed);
	Result result;
	table.released.connect([&] { ++result.releases; });
	for (; !table.is_finished() && result.seconds < MOST_SECONDS; result.seconds += TICK) {
		bot.step(table, TICK);
		tree.step(TICK);
		result.sound = result.sound && sound(table, spare);
	}
	result.score = table.score;
	result.drops = table.drops;
	result.best_chain = table.best_chain;
	result.biggest = table.biggest;
	result.full = table.full;
	result.ended = table.is_finished();
	return result;
}

}  // namespace

int main(int argc, char** argv) {
	const int games = given(argc, argv, 1, 1000);
	const JarBot::Kind kind = given(argc, argv, 2, {"careful", "careless"}) == Id("careless") ? JarBot::CARELESS : JarBot::CAREFUL;
	std::vector<Result> results = side_by_side<Result>(games, [&](int i) { return play(i + 1, kind); });

	std::ranges::sort(results, {}, &Result::score);
	const auto at = [&](double share) { return (long long)results[size_t(share * (games - 1))].score; };
	const auto mean = [&](auto figure) {
		double sum = 0;
		for (const Result& result : results) sum += double(result.*figure);
		return sum / games;
	};
	std::printf("games: %d\nscore_mean: %.0f\nscore_least: %lld\nscore_p10: %lld\nscore_p50: %lld\nscore_p90: %lld\nscore_most: %lld\n", games,
	            mean(&Result::score), at(0), at(0.1), at(0.5), at(0.9), at(1));
	std::printf("drops_mean: %.0f\nminutes_mean: %.1f\nlongest_chain_mean: %.1f\nfull_jars: %.3f\nnarwhals_home: %.0f\n", mean(&Result::drops),
	            mean(&Result::seconds) / 60, mean(&Result::best_chain), mean(&Result::full), mean(&Result::releases) * games);
	for (int tier = 0; tier < JarLadder::COUNT; ++tier)
		if (const auto count = std::ranges::count(results, tier, &Result::biggest))
			std::printf("biggest_%s: %.3f\n", JarLadder::STEPS[tier].id, double(count) / games);
	const double unended = games - mean(&Result::ended) * games, unsound = games - mean(&Result::sound) * games;
	std::printf("not_ended: %.0f\nunsound: %.0f\n", unended, unsound);
	return unended + unsound > 0;
}
