// Plays seeded picnics without a display, as many with each way of spending the crumbs, and prints how many waves
// they cleared: `picnic [runs]`. Who clears a hundred is stopped: that one would go on for ever. It fails when a run
// could not have been taken back from its file.

#include "src/picnic/rules/picnic_bot.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <cstdio>

namespace {

constexpr int MOST_WAVES = 100;

struct Result {
	int cleared = 0, towers = 0;
	bool sound = true;
	double seconds = 0;
};

Result play(uint64_t seed, const PicnicBot::Way& way) {
	PicnicGame game;
	PicnicGame spare;
	PicnicBot bot(way);
	Result result;
	game.rng.set_seed(seed);
	game.start_run();
	int last_wave = 0;
	for (; game.playing() && game.cleared < MOST_WAVES; result.seconds += 2 * PicnicGame::TICK) {
		bot.step(game);
		game.update(2 * PicnicGame::TICK);
		game.events.clear();
		if (game.playing() && std::exchange(last_wave, game.wave) != game.wave) result.sound = result.sound && spare.restore(game.snapshot());
	}
	result.cleared = game.cleared;
	result.towers = static_cast<int>(game.towers.size());
	return result;
}

}  // namespace

int main(int argc, char** argv) {
	const std::vector<PicnicBot::Way>& ways = PicnicBot::WAYS;
	const int each = std::max(1, given(argc, argv, 1, 1000) / static_cast<int>(ways.size()));
	const std::vector<Result> all =
		side_by_side<Result>(each * static_cast<int>(ways.size()), [&](int i) { return play(i / ways.size() + 1, ways[i % ways.size()]); });

	int faults = 0;
	std::printf("%-14s %6s %6s %6s %6s %8s %7s %8s\n", "waves cleared", "least", "middle", "mean", "most", "endless", "towers", "minutes");
	for (size_t way = 0; way < ways.size(); ++way) {
		std::vector<Result> runs;
		for (size_t i = way; i < all.size(); i += ways.size()) runs.push_back(all[i]);
		std::ranges::sort(runs, {}, &Result::cleared);
		double cleared = 0, towers = 0, seconds = 0;
		for (const Result& run : runs) {
			cleared += run.cleared;
			towers += run.towers;
			seconds += run.seconds;
			faults += !run.sound;
		}
		const double endless = double(std::ranges::count(runs, MOST_WAVES, &Result::cleared)) / each;
		std::printf("%-14s %6d %6d %6.1f %6d %7.0f%% %7.0f %8.1f\n", ways[way].name, runs.front().cleared, runs[runs.size() / 2].cleared,
		            cleared / each, runs.back().cleared, 100 * endless, towers / each, seconds / 60 / each);
	}
	std::printf("runs: %zu\nfaults: %d\n", all.size(), faults);
	return faults > 0;
}
