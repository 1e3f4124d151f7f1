// Plays seeded tins and prints what they come to for the bot and for the house: `words [tins]`. It fails when a tin doesn't
// end or could not have been taken back from its file.
// `words scores FROM TO` prints the house's score of each of these seeds, to hold beside another build's.

#include "engine/base/clock.h"
#include "src/words/rules/words_bot.h"
#include "src/words/rules/words_dict.h"
#include "src/words/rules/words_house.h"
#include "tools/given.h"
#include "tools/trials/side_by_side.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace {

struct Result {
	int64_t coins = 0, house = 0;
	int words = 0, longest = 0;
	bool choked = false, house_choked = false, sound = true;
	double seconds = 0;  // that the house took
};

Result play(int64_t seed) {
	WordsGame game(seed);
	Result result;
	while (!game.ended() && WordsBot::play(game, WordsBot::choose(game))) result.sound = result.sound && WordsGame::from_dict(game.to_dict()) == game;
	game.finish();
	const double before = Clock::real_seconds();
	const WordsHouse::Played house = WordsHouse::play(game.tin);
	result.seconds = Clock::real_seconds() - before;
	result.coins = game.coins;
	result.house = house.score;
	result.words = static_cast<int>(game.eaten.size());
	for (const WordsGame::Eaten& one : game.eaten) result.longest = std::max(result.longest, static_cast<int>(one.word.size()));
	result.choked = game.choked;
	result.house_choked = house.choked;
	result.sound = result.sound && game.over;
	return result;
}

void tell(const char* who, std::vector<int64_t> coins) {
	std::ranges::sort(coins);
	const auto at = [&](double share) { return (long long)coins[size_t(share * double(coins.size() - 1))]; };
	std::printf("%-6s %5lld %5lld %5lld %5lld %5lld\n", who, at(0), at(0.1), at(0.5), at(0.9), at(1));
}

}  // namespace

int main(int argc, char** argv) {
	WordsDict::warm();
	if (argc == 4 && std::strcmp(argv[1], "scores") == 0) {
		const auto from = given<int64_t>(argc, argv, 2, 1), to = given<int64_t>(argc, argv, 3, 1);
		for (int64_t seed = from; seed <= to; ++seed) std::printf("%lld ", (long long)WordsHouse::play(WordsGame(seed).tin).score);
		std::printf("\n");
		return 0;
	}
	const int tins = given(argc, argv, 1, 2000);
	const std::vector<Result> all = side_by_side<Result>(tins, [](int i) { return play(i + 1); });

	std::vector<int64_t> bot, house;
	double words = 0, seconds = 0;
	int long_words = 0, choked = 0, house_choked = 0, beaten = 0, unsound = 0;
	for (const Result& one : all) {
		bot.push_back(one.coins);
		house.push_back(one.house);
		words += one.words;
		seconds += one.seconds;
		long_words += one.longest >= WordsGame::SCRAPE_LEN;
		choked += one.choked;
		house_choked += one.house_choked;
		beaten += one.coins > one.house;
		unsound += !one.sound;
	}
	std::printf("coins  least   10%%  half   90%%  most\n");
	tell("bot", bot);
	tell("house", house);
	std::printf("words_mean: %.1f\nwith_a_long_word: %.2f\nchoked: %.3f\nhouse_choked: %.3f\nhouse_beaten: %.2f\nhouse_ms_mean: %.3f\nunsound: %d\n",
	            words / tins, double(long_words) / tins, double(choked) / tins, double(house_choked) / tins, double(beaten) / tins, seconds / tins * 1000, unsound);
	return unsound > 0;
}
