// The dig's autopilot plays from the first trip until it pulls the plug and trades its rig in: does the economy carry a
// player so far, what ends trips, and does it ever go down again and again for nothing? Prints a line for each game, then
// the sums. Arguments: games, hours at most for each, claims until it trades in.

#include "src/dig/game/dig_bot.h"
#include "tools/given.h"

#include <cstdio>

int main(int count, char** arguments) {
	const int games = given(count, arguments, 1, 100), hours = given(count, arguments, 2, 10), claims = given(count, arguments, 3, 1);
	const char* causes[] = {"", "falls", "rocks", "gas", "creatures", "lava", "heat", "pressure"};
	std::map<std::string, int> wrecks;
	std::vector<int> trips, minutes;
	int broke = 0;
	std::printf("seed  deepest m  trips  wrecks  tows   minutes to drill 3, 6, 9 and the end   earned  deeds  trips in a row for nothing\n");
	for (int seed = 1; seed <= games; ++seed) {
		DigGame game(seed);
		DigBot bot(seed);
		game.wrecked.connect([&](DigTrip::Wreck cause) { ++wrecks[cause == DigTrip::Wreck::FUEL ? "fuel" : causes[int(game.last_hurt)]]; });
		int deeds = 0;
		game.traded.connect([&](int64_t paid) { deeds = static_cast<int>(paid); });
		std::array<int, DigData::TOP_TIER + 1> reached{};  // minutes, by the drill's tier
		int tick = 0, deepest = 0, trips_made = 0, empty = 0, most_empty = 0;
		for (; tick < hours * 60 * 3600 && bot.trade_ins == 0 && !game.washed_up(); ++tick) {
			if (game.state == DigGame::WRECK) game.tow_home();
			if (game.state == DigGame::TOPSIDE) {
				deepest = game.claim_deepest * DigData::METRES;
				empty = game.trips > std::exchange(trips_made, game.trips) && game.cargo_count == 0 ? empty + 1 : 0;
				most_empty = std::max(most_empty, empty);
				bot.trades = game.claim >= claims;
				bot.shop(game);
				game.world->touched.clear();
				if (bot.trade_ins == 0) reached[game.tiers[0]] = reached[game.tiers[0]] ? reached[game.tiers[0]] : tick / 3600;
			}
			bot.step(game);
			game.advance(DigGame::DT);
		}
		const bool traded = bot.trade_ins > 0;
		broke += game.washed_up();
		if (traded) {
			trips.push_back(trips_made);
			minutes.push_back(tick / 3600);
		}
		std::printf("%4d  %9d  %5d  %6d  %4d  %9d %5d %5d %5d %19lld %6d %6d%s\n", seed, deepest, trips_made, game.wrecks, bot.tows, reached[3], reached[6], reached[9],
		            tick / 3600, static_cast<long long>(game.earned), deeds, most_empty, traded ? "" : game.washed_up() ? "  broke" : "  not done");
	}
	std::ranges::sort(trips);
	std::ranges::sort(minutes);
	std::printf("\n%zu of %d traded their rig in, %d went broke\n", trips.size(), games, broke);
	if (!trips.empty())
		std::printf("a claim: %d to %d trips, mostly %d; %d to %d minutes, mostly %d\n", trips.front(), trips.back(), trips[trips.size() / 2],
		            minutes.front(), minutes.back(), minutes[minutes.size() / 2]);
	for (const auto& [cause, times] : wrecks) std::printf("wrecked by %s: %d\n", cause.c_str(), times);
}
