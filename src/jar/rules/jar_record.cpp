/*
 * Tells the save service where the jar's files are and how two saves of it become one. The general
 * merge handles the plain figures, the top list and the days; the biggest beast and the book get
 * rules of their own afterwards.
 */
#include "src/jar/rules/jar_record.h"

#include "src/jar/rules/jar_save.h"
#include "src/jar/rules/jar_spot.h"
#include "src/online/saves/save_merge.h"
#include "src/online/score_board.h"

// Each beast with the higher count and the earlier first day; an unknown day is none.
static Map merge_books(const Map& mine, const Map& theirs) {
	// Starting from this side keeps the beasts that the other book lacks.
	Map book = mine;
	for (const auto& [beast, there] : theirs) {
		if (!there.is(Value::MAP)) continue;
		const Value here = mine[beast];
		Map entry = here.is(Value::MAP) ? Map(SaveMerge(here.map(), there.map()).raise({"n"})) : there.map();
		const std::string day = here["first"].text(), other = there["first"].text();
		// Days are compared as texts, so an earlier day has to sort first.
		if (!other.empty() && (day.empty() || other < day)) entry.set("first", other);
		book.set(beast, entry);
	}
	return book;
}

static Map merge(const Map& mine, const Map& theirs, const std::string& today) {
	Map save = SaveMerge(mine, theirs, today)
	               .raise({"best", "games", "longest_chain", "releases", "best_day_streak"})
	               .top_list()
	               .streak("play_day", "day_streak")
	               .daily()
	               .rest();
	// Ids don't sort by size, so their tiers are compared; an unknown or empty id is -1 and never
	// replaces anything.
	if (JarLadder::tier_of(theirs["biggest"].text()) > JarLadder::tier_of(mine["biggest"].text())) save.set("biggest", theirs["biggest"]);
	if (theirs["book"].is(Value::MAP)) save.set("book", merge_books(mine["book"].map(), theirs["book"].map()));
	return save;
}

static Map from_house(const Map& house, const std::string& player) { return ScoreBoard::save_from_house(house, player, "merge_jar"); }

GameRecord jar_record() { return {.id = "jar", .save = JarSave::PATH, .resume = JarSpot::PATH, .merge = merge, .from_house = from_house}; }
