/*
 * Picks and builds the lines shown around a tower: the day's order, the headline and verdict of a
 * finished game, the ledger of what it brought, and the words for a prize. The caller hands in the
 * game, the facts or the counts, and nothing is kept here. Where several sentences would fit, the
 * caller's `pick` chooses, so the same pick gives the same words.
 */
#include "src/tall_order/rules/tall_order_words.h"

#include "engine/base/text.h"
#include "src/prizes/album_sets.h"
#include "src/tall_order/rules/tall_order_daily.h"

using Text::filled, Text::lower, Text::upper;

using Three = std::array<const char*, 3>;
// These sentences spell out TOP and MINOR_BONUS, as twenty rows and a thousand, and don't follow
// when those change.
static constexpr Three TOPPED = {
	"All the way up. The plush is yours. The ceiling would like some space.",
	"Twenty rows and a plush. The building inspector has stopped returning calls.",
	"Order up. The plush came down so you wouldn't have to."};
static constexpr Three CASHED = {
	"Took the thousand and walked. Somewhere, an accountant is moved to tears.",
	"A thousand points and a steady pulse. Terribly sensible.",
	"You left with the money. The plush waved."};
static constexpr Three GREEDY = {
	"Had a thousand. Wanted a plush. Now has a lesson.",
	"The thousand fell too. It screamed less than you did.",
	"You could have walked. You could have bought lunch."};
static constexpr Three PILE = {
	"A short stack. Pancakes have done better.",
	"That isn't a tower. That is a step.",
	"Barely a pile. Ants would call it a hill, to be kind."};
static constexpr Three STUMP = {
	"A decent stump. Someone could put a plant on it.",
	"Not short, not tall. The tower equivalent of beige.",
	"Halfway to the thousand. The other half is the hard one."};
static constexpr Three NEAR = {
	"So close to the line that it left a dent.",
	"The thousand could hear you coming. Then it heard you going.",
	"Tall enough for a view of what you missed."};
static constexpr std::array MISS_CALLS = {"TIMBER!", "WHOOPS", "OH NO", "MIND THE GAP", "LOOK OUT!"};

std::string TallOrderWords::todays_order(const TallOrderSave& save, std::string_view day) {
	return "TODAY'S ORDER: " + (save.order_done_on(day) ? "DONE" : upper(TallOrderDaily::order_text(TallOrderDaily::order_for(day))));
}

// The order of the tests matters: a topped tower has past_minor set too and would be called
// greedy. Of the rest, up to 3 rows is a pile, up to 7 a stump, and 8 or more was near.
static const Three& verdicts(const TallOrderState& game) {
	if (game.reason == game.TOPPED) return TOPPED;
	if (game.reason == game.CASHED) return CASHED;
	if (game.past_minor) return GREEDY;
	return game.height <= 3 ? PILE : game.height <= 7 ? STUMP : NEAR;
}

// Any pick will do, a negative one too: 4 gives the second sentence, -1 the third. The 3 goes with
// the size of Three.
std::string TallOrderWords::verdict(const TallOrderState& game, int64_t pick) { return verdicts(game)[floor_mod(pick, int64_t{3})]; }

std::string TallOrderWords::miss_call(int64_t pick) { return MISS_CALLS[floor_mod(pick, int64_t(MISS_CALLS.size()))]; }

std::string TallOrderWords::headline(const TallOrderState& game) {
	if (game.reason == game.TOPPED) return "ORDER UP!";
	if (game.reason == game.CASHED) return "CASHED OUT";
	return game.past_minor ? "ORDER CANCELLED" : "SHORT ORDER";
}

std::vector<TallOrderWords::Line> TallOrderWords::ledger(const TallOrderSave::Facts& facts) {
	std::vector<Line> lines;
	// One line at most for the score; a rank of 1 without a new best gets none.
	if (facts.new_best) lines.push_back({"New best score", true});
	else if (facts.rank == 2) lines.push_back({"Your second-best score", false});
	else if (facts.rank == 3) lines.push_back({"Your third-best score", false});
	if (facts.new_best_streak) lines.push_back({filled("New best streak: %d perfects", facts.best_streak), true});
	const std::string order = facts.past_day.empty() ? "Today's order: " : "Order of " + Days::label(facts.past_day) + ": ";
	if (facts.order_met) lines.push_back({order + "done", true});
	else if (!facts.order_text.empty()) lines.push_back({order + lower(facts.order_text), false});
	// A streak of one day is told just when this game met today's own order; after an older day's
	// order, the call to come back tomorrow wouldn't fit.
	if (facts.day_streak >= 2) lines.push_back({filled("%d days running", facts.day_streak), true});
	else if (facts.day_streak == 1 && facts.fresh_order && facts.past_day.empty()) lines.push_back({"Streak started: come back tomorrow", false});
	return lines;
}

// Relies on the finishes being in rising order: the title names one just when count reaches a
// higher finish than before did. A first copy is NEW, whatever its finish.
std::string TallOrderWords::prize_title(const std::string& name, int64_t count, int64_t before) {
	if (count > 0 && before == 0) return "NEW: " + upper(name);
	const AlbumSets::Finish finish = AlbumSets::finish_for(count);
	return finish > AlbumSets::finish_for(before) ? filled("%s %s!", AlbumSets::finish_name(finish), upper(name)) : upper(name);
}

std::string TallOrderWords::prize_line(int64_t count, const std::string& blurb) {
	// Without a copy there is no finish to name and nothing to count.
	if (count <= 0) return blurb;
	const std::string finish = Text::capitalized(lower(AlbumSets::finish_name(AlbumSets::finish_for(count))));
	const std::string album = filled("%s, %d in the album", finish, count);
	// From GOLD on the progress part is left out.
	return count >= AlbumSets::GOLD ? filled("%s. %s", album, blurb) : filled("%s, %s. %s", album, lower(AlbumSets::progress_line(count)), blurb);
}
