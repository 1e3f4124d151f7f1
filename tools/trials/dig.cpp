// The dig's autopilot plays from the first trip on, trading its rig in at each plug: does the economy carry a player on,
// and what ends trips? Prints a line for each game and the sums. Arguments: games, minutes of play for each.

#include "src/dig/game/dig_bot.h"

#include <cstdio>
#include <cstdlib>

int main(int count, char** arguments) {
	const int games = count > 1 ? std::atoi(arguments[1]) : 20, minutes = count > 2 ? std::atoi(arguments[2]) : 120;
	std::map<DigTrip::Hurt, double> lost;
	std::printf("seed  claim  deepest m   trips  wrecks (fuel)  tows  earned        drill at 3, 6, 9 (minutes)\n");
	for (int seed = 1; seed <= games; ++seed) {
		DigGame game(seed);
		DigBot bot(seed);
		bot.trades = true;
		int dry = 0, over = 0;  // wrecks without fuel; when nothing was left to go on with
		game.hurt.connect([&](double amount, DigTrip::Hurt cause) { lost[cause] += amount; });
		game.wrecked.connect([&](DigTrip::Wreck cause) { dry += cause == DigTrip::Wreck::FUEL; });
		std::map<int, double> reached;
		for (int tick = 0; tick < minutes * 3600 && !over; ++tick) {
			if (game.state == DigGame::WRECK) game.tow_home();
			if (game.state == DigGame::TOPSIDE) {
				bot.shop(game);
				game.world->touched.clear();
				if (game.washed_up()) over = tick / 3600;
				if (game.claim == 1) reached.try_emplace(game.tiers[0], tick / 3600.0);
			}
			bot.step(game);
			game.advance(DigGame::DT);
		}
		auto when = [&](int tier) {
			const auto at = reached.lower_bound(tier);
			return at == reached.end() ? -1.0 : at->second;
		};
		std::printf("%4d  %5d  %9d  %6d  %6d (%4d)  %4d  %12lld  %5.0f %5.0f %5.0f%s\n", seed, game.claim, game.deepest * 2, game.trips, game.wrecks, dry,
		            bot.tows, static_cast<long long>(game.earned), when(3), when(6), when(9), over ? "  washed up" : "");
	}
	const char* names[] = {"", "falls", "rocks", "gas", "creatures", "lava", "heat", "pressure"};
	for (auto [cause, amount] : lost) std::printf("%s: %.0f hull points a game\n", names[int(cause)], amount / games);
}
