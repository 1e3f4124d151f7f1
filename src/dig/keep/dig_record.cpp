/*
 * Tells the online side how to compare, merge and describe two saves of the dig. `rank` turns a
 * save into a list of numbers, and both `merge` and `gains` go by it to see which save is ahead.
 * `dig_record` hands these functions over together with the keys that need special care.
 */
#include "src/dig/keep/dig_record.h"

#include "src/dig/keep/dig_save.h"
#include "src/online/figures.h"
#include "src/online/saves/save_merge.h"
#include "src/online/score_board.h"

namespace {

const std::vector<std::string> WORLD = {"version", "era", "game"};

// How far a player has got: the first difference tells who is ahead.
std::vector<int64_t> rank(const Map& save) {
	const Map& game = save["game"].map();
	const int64_t era = Figures::of(save["era"]);
	// The -1 is below every claim, so within an era a game beats none. A later era still wins
	// without a game: {2, -1, ...} is ahead of {1, 5, ...}.
	if (game.empty()) return {era, -1, 0, 0, 0, 0, 0};
	int64_t bought = 0, tiers = 0;
	for (const char* key : {"marks", "horns", "gadgets"})
		for (const Value& flag : game[key].list()) bought += flag.whole() != 0;
	if (!game["horns"].list().empty()) bought -= game["horns"].list()[0].whole() != 0;  // everybody has that one
	for (const Value& tier : game["tiers"].list()) tiers += tier.whole();
	return {era, std::max<int64_t>(1, Figures::of(game["claim"])), Figures::of(game["earned"]), Figures::of(game["deepest"]), bought, tiers,
	        Figures::of(game["money"])};
}

// One game can't be made of two: the one that is ahead goes on.
Map merge(const Map& mine, const Map& theirs, const std::string& today) {
	Map merged = SaveMerge(mine, theirs, today).raise({"posted", "survey_best"}).best_of_day("survey_day", "survey_take").rest();
	// On a tie mine stays. Version, era and game are then taken from the same side, since a game
	// beside another save's version or era would be read or ranked wrongly.
	const Map& ahead = rank(theirs) > rank(mine) ? theirs : mine;
	for (const std::string& key : WORLD)
		if (ahead.has(key)) merged.set(key, ahead[key]);
	for (const char* key : {"sound", "pad_right"})
		if (mine.has(key)) merged.set(key, mine[key]);
	// The side of the arrows belongs to this phone: without a choice of its own it must not
	// inherit theirs.
	if (!mine.has("pad_right")) merged.erase("pad_right");
	if (!mine.has("survey_best") && !theirs.has("survey_best")) merged.erase("survey_best");
	return merged;
}

void gains(const Map& before, const Map& after, Gains& gains) {
	gains.bests += after["survey_best"].whole() > before["survey_best"].whole();
	if (rank(after) > rank(before)) gains.things.push_back("your Dig rig");
}

void unlinked() {
	DigSave save;
	save.load_file();
	// The file is written only if a depth had been posted.
	if (std::exchange(save.posted, 0) != 0) save.save_file();
}

}  // namespace

GameRecord dig_record() {
	return {.id = "dig", .save = DigSave::PATH, .resume = DigSave::SPOT, .merge = merge, .gains = gains,
	        .world = WORLD, .rank = rank, .phone_keys = {"sound", "pad_right"}, .phone_only_keys = {"pad_right"}, .retired_keys = {"stick"}, .unlinked = unlinked};
}

Map DigBoard::make_run(const ArcadeClient& net, int64_t metres) { return ScoreBoard::make_run(net, MACHINE, metres); }

std::string DigBoard::house_line(const ArcadeClient* net) {
	return ScoreBoard::house_line(net, MACHINE, "Deepest in the house, for now. Nobody else has dug.");
}
