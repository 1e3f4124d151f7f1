#include "src/claw/rules/butter_words.h"

#include "engine/base/text.h"
#include "src/common/games.h"

using Text::filled;

static constexpr std::array<const char*, 5> EMPTY_CALLS = {"CLOSED ON AIR", "GRABBED A DRAFT", "NOTHING. FIRMLY.", "HELD THIN AIR", "CAUGHT A BREEZE"};
static constexpr std::array<const char*, 4> SLIP_CALLS = {"%s!", "IT WANTED OUT", "SO LONG, PLUSH", "SLIPPED. RUDE."};

// By the number of plush won.
static const std::vector<std::vector<const char*>> VERDICTS = {
	{"Five tries, no plush. The claw did exactly what you told it.", "Nothing. The claw gripped like a handshake from a man who owes you money.",
	 "Zero plush. The heap did not even notice you were there.", "Five swings, five misses. The plush are planning a party about it."},
	{"One plush. Frame it. Tell people it was the first try.", "One. Not a haul, but it is a whole animal.", "A single plush. The claw let it go out of pity."},
	{"Two. The machine is starting to look at you differently.", "Two plush. Enough for a very small, very soft argument.",
	 "Two. The heap has started counting its friends."},
	{"The arcade has noticed. Somebody is checking the claw.", "Three. The heap is filing a missing persons report.",
	 "Three plush. The machine has asked for a manager."},
	{"The arcade has noticed. Somebody is checking the claw.", "Four. Management is reading the claw its rights.",
	 "Four plush. The heap is down to its emergency friends."},
	{"Five for five. The claw would like a word with its lawyer.", "Five for five. They are putting your photo behind the counter, and not in a good way.",
	 "Perfect run. The claw is quietly updating its CV."},
};

static const char* turn_of(const auto& lines, int64_t pick) { return lines[floor_mod(pick, static_cast<int64_t>(lines.size()))]; }

static std::string rank_line(const ButterSave::Facts& facts) {
	if (facts.new_best) return "Your best run yet";
	switch (facts.rank) {
	case 1: return "As good as your best run";
	case 2: return "Your second best run";
	case 3: return "Your third best run";
	default: return facts.prizes > 0 ? "Not one of your best" : "";
	}
}

std::vector<std::string> ButterWords::ledger(const ButterSave::Facts& facts, const std::string& chase_name) {
	std::vector<std::string> lines;
	if (const std::string rank = rank_line(facts); !rank.empty()) lines.push_back(rank);
	if (facts.chase) lines.push_back(chase_name.empty() ? "Chase plush caught" : "Chase plush caught: " + chase_name);
	if (facts.streak >= 2) lines.push_back(filled("%d days running", facts.streak));
	else if (facts.fresh_chase) lines.push_back("Streak started: come back tomorrow");
	if (facts.first_try) lines.push_back("First try, too");
	return lines;
}

std::string ButterWords::verdict(int64_t prizes, int64_t pick) { return turn_of(VERDICTS[std::clamp<int64_t>(prizes, 0, 5)], pick); }

std::string ButterWords::grip_call(int count, int64_t pick) {
	return count == 0 ? turn_of(EMPTY_CALLS, pick) : count == 1 ? "GOT HOLD OF ONE" : filled("GOT HOLD OF %d", count);
}

std::string ButterWords::slip_call(int64_t pick) {
	return filled(turn_of(SLIP_CALLS, pick), Text::upper(Games::name_of(*Games::find(ButterKeep::BOARD))));
}

std::string ButterWords::tag(const ButterKeep::Win& win) {
	if (win.fresh) return "NEW IN THE ALBUM. BRONZE";
	if (win.promoted) return filled("%s NOW. YOU HAVE %d", AlbumSets::finish_name(AlbumSets::finish_for(win.count)), win.count);
	return filled("YOU HAVE %d. %s", win.count, AlbumSets::progress_line(win.count));
}
