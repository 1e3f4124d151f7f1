/*
 * Puts together the texts for the end of a game from the table, the save and what the keeper noted
 * when the game was booked. The game has to be booked first: without that there are no comparison
 * lines, and the save's figures would still be the old ones. The verdict depends on the biggest
 * beast, or on the jar being full, and the number of games picks the sentence.
 */
#include "engine/base/text.h"
#include "src/jar/rules/jar_keep.h"

// What the jar has to say at the end of a game.

using Text::filled;

struct Verdicts {
	int up_to;  // the biggest tier that they speak of
	std::array<const char*, 3> lines;
};
// Sorted by `up_to`, as the first entry that reaches the beast is taken: tier 3 passes -1 and 2
// and stops at 4. The last entry has to reach the top tier, or the search would run off the end.
static constexpr Verdicts VERDICTS[] = {
	{-1, {"An empty jar. Technically a vase.", "Nothing in, nothing out. Accounting is thrilled.", "You kept the glass very clean."}},
	{2, {"Pocket-sized. So is the achievement.", "All of it would fit in a lunch box.", "A jar of snacks, if you are a cat."}},
	{4, {"Cat-sized. It was going to sit in there anyway.", "Big enough to knock the jar off the shelf.", "A respectable lapful."}},
	{6, {"Dog-sized. Good boy. Bad jar.", "It fetched. It did not fit.", "Too big for the sofa, never mind the jar."}},
	{8, {"Bath-sized. Nobody asked the bath.", "That one needs its own postcode.", "The shelf would like a word with you."}},
	{JarLadder::TOP, {"That is livestock. In a jar.", "The glass maker wants to know how.", "Somewhere a zoo is counting heads."}},
};
static constexpr std::array<const char*, 3> FULL = {
	"Sixty beasts. The jar is now legally a zoo.", "Sixty beasts and one exit. Bold.", "Sixty in there, and every one of them has elbows."};

std::string JarKeep::verdict(int biggest, int64_t pick) {
	const Verdicts* own = std::ranges::find_if(VERDICTS, [&](const Verdicts& some) { return biggest <= some.up_to; });
	// floor_mod stays within 0 to 2 for a negative pick, too. Game 4 gets the second sentence and
	// game 5 the third, so games in a row differ.
	return own->lines[floor_mod(pick, int64_t{3})];
}

std::string JarKeep::full_verdict(int64_t pick) { return FULL[floor_mod(pick, int64_t{3})]; }

std::vector<std::string> JarKeep::how_it_stacks_up(bool new_best) const {
	std::vector<std::string> lines;
	if (!said_) return lines;
	// The order of these checks is a ranking, as the short note takes only the front line. Of
	// several first beasts just the highest tier is named.
	if (!firsts_.empty()) lines.push_back(filled("Your first %s.", Text::lower(JarLadder::title(std::ranges::max(firsts_)))));
	if (!new_best && said_->rank == 2) lines.push_back("Your second-best game.");
	if (!new_best && said_->rank == 3) lines.push_back("Your third-best game.");
	// The booking has already raised `longest_chain`, so this is the new record and not the one it
	// beat.
	if (said_->chain_record) lines.push_back(filled("Longest chain yet: x%d.", save.longest_chain));
	if (releases_ == 1) lines.push_back("Two narwhals, sent home.");
	if (releases_ > 1) lines.push_back(filled("Narwhals sent home %d times.", releases_));
	if (is_todays()) lines.push_back(said_->daily_best_new ? "Best of today's jar." : "Today's jar: best so far " + Text::grouped(said_->daily_best) + ".");
	if (said_->streak >= 2) lines.push_back(filled("%d days in a row.", said_->streak));
	return lines;
}

JarKeep::EndLines JarKeep::end_lines(const JarTable& table, bool new_best) const {
	EndLines end;
	end.title = table.full ? "STANDING ROOM ONLY" : "THE LID WILL NOT CLOSE";
	end.best = new_best ? "NEW BEST" : "BEST  " + Text::grouped(save.best);
	end.new_best = new_best;
	end.biggest = table.biggest < 0 ? "NOTHING STORED" : "BIGGEST  " + Text::upper(JarLadder::title(table.biggest));
	end.lines = how_it_stacks_up(new_best);
	end.verdict = table.full ? full_verdict(save.games) : verdict(table.biggest, save.games);
	// Without any comparison the verdict stands alone, so the note is never empty.
	end.note = end.lines.empty() ? end.verdict : end.lines.front() + "\n" + end.verdict;
	return end;
}
