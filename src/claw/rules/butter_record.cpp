#include "src/claw/rules/butter_record.h"

#include "src/claw/rules/butter_keep.h"
#include "src/online/rules/rules_print.h"
#include "src/online/saves/save_merge.h"
#include "src/online/score_board.h"
#include "src/prizes/plush/butter_art.h"
#include "src/prizes/prizes.h"

static Map merge(const Map& mine, const Map& theirs, const std::string& today) {
	return SaveMerge(mine, theirs, today)
		.raise({"best", "runs", "won", "first_tries", "chase_wins", "best_streak"})
		.top_list()
		.streak("chase_day", "streak")
		.rest();
}

static Map from_house(const Map& house, const std::string& player) { return ScoreBoard::save_from_house(house, player, ButterKeep::BOARD); }

GameRecord butter_record() {
	return {.id = ButterKeep::BOARD, .save = ButterSave::PATH, .resume = ButterKeep::SPOT, .merge = merge, .from_house = from_house,
	        .phone_keys = {"swapped"}};
}

Value plush_radii() {
	Map radii;
	for (Id id : Prizes::ids()) radii.set(id.text(), RulesPrint::canon(ButterArt::radii(id)));
	return radii;
}
