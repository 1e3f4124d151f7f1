// Plays seeded towers without a display and prints how high they come and what they score: `tall_order [games] [frames
// a second]`. It fails when a game doesn't end, when pieces stay in the well or fly off, or when a game could not have
// been taken back from its file.

#include "engine/tree/tree.h"
#include "src/tall_order/rules/tall_order_bot.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <array>
#include <cstdio>
#include <cstdlib>

namespace {

using Game = TallOrderGame;
// Seconds of the game, not of the clock on the wall. A game that reaches them without being over
// is unsound.
constexpr double MOST_SECONDS = 3600;

struct Result {
	int64_t score = 0;
	int height = 0, perfects = 0, pieces = 0, drained = 0, heard = 0;
	Game::End reason = Game::NONE;
	double seconds = 0;
	bool sound = true;
};

// The walls and the top only bind a piece down to y -2; below that it may be anywhere. Above, it
// may stand up to two rows over TOP.
bool in_the_well(const TallOrderPiece& piece) {
	const Vec3& at = piece.position();
	const bool below_the_glass = at.y < -2;
	return below_the_glass || (std::abs(at.x) < Game::WELL / 2 && std::abs(at.z) < Game::DEPTH && at.y < Game::row_y(Game::TOP + 2));
}

Result play(uint64_t seed, int frames) {
	const double delta = 1.0 / frames;
	Tree tree;
	Game& game = tree.root().make<Game>();
	Game& spare = tree.root().make<Game>();
	// The spare hangs in the same tree and is stepped along with the game, so it is held and only
	// serves to try snapshots on.
	spare.set_held(true);
	TallOrderBot bot(seed);
	Result result;
	game.rng.set_seed(seed);
	game.broke_off.connect([&] { ++result.pieces; });
	game.piece_drained.connect([&] { ++result.drained; });
	game.piece_landed.connect([&] { ++result.heard; });
	// Goes on past the end for the life of a piece and a little more, so that the last ones can
	// vanish before the well is checked for being empty. These seconds count in the result too.
	for (double after = 0; after <= Game::PIECE_LIFE + 0.1 && result.seconds < MOST_SECONDS; result.seconds += delta) {
		if (game.state == Game::OVER) after += delta;
		tree.step(delta);
		if (bot.step(game, delta)) game.drop();
		// Once false, sound stays false, and the later checks are skipped.
		result.sound = result.sound && std::ranges::all_of(game.pieces(), [](const auto* piece) { return in_the_well(*piece); });
		// Tried only at the very start of a slide, before its clock has moved, and not for the
		// first piece, when the height is still 0.
		if (game.state == Game::SLIDING && game.clock == 0 && game.height > 0) result.sound = result.sound && spare.restore(game.snapshot());
	}
	result.score = game.score;
	result.height = game.height;
	result.perfects = game.perfects;
	result.reason = game.reason;
	result.sound = result.sound && game.state == Game::OVER && game.pieces().empty();
	return result;
}

}  // namespace

int main(int argc, char** argv) {
	const int games = given(argc, argv, 1, 1000), frames = given(argc, argv, 2, 60);
	std::vector<Result> results = side_by_side<Result>(games, [&](int i) { return play(i + 1, frames); });

	std::ranges::sort(results, {}, &Result::score);
	// Needs the results sorted by score. Of 1000 games, a share of 0.1 gives 99.9 and so index 99,
	// and a share of 1 gives the last, 999.
	const auto at = [&](double share) { return (long long)results[size_t(share * (games - 1))].score; };
	const auto mean = [&](auto figure) {
		double sum = 0;
		for (const Result& result : results) sum += double(result.*figure);
		return sum / games;
	};
	std::printf("games: %d\nscore_mean: %.0f\nscore_p10: %lld\nscore_p50: %lld\nscore_p90: %lld\nscore_most: %lld\n", games, mean(&Result::score),
	            at(0.1), at(0.5), at(0.9), at(1));
	std::printf("height_mean: %.2f\nperfects_mean: %.2f\nseconds_mean: %.0f\npieces_mean: %.1f\ndrained_mean: %.1f\nlandings_heard_mean: %.1f\n",
	            mean(&Result::height), mean(&Result::perfects), mean(&Result::seconds), mean(&Result::pieces), mean(&Result::drained), mean(&Result::heard));
	// Each share includes the games that came higher, so the figures start at 1.000 for height 0
	// and never rise from there.
	for (int height = 0; height <= Game::TOP; ++height)
		std::printf("came_to_%d: %.3f\n", height, double(std::ranges::count_if(results, [&](const Result& r) { return r.height >= height; })) / games);
	const auto unsound = games - std::ranges::count(results, true, &Result::sound);
	std::printf("unsound: %d\n", int(unsound));
	return unsound > 0;
}
