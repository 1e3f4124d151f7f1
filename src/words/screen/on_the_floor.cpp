#include "src/words/screen/on_the_floor.h"

#include "engine/base/text.h"
#include "src/words/screen/words.h"

using Text::filled;
using Text::grouped;

static std::unique_ptr<Node> open() { return std::make_unique<Words>(); }

static WordsSave save() {
	WordsSave save;
	save.load_file();
	return save;
}

static int64_t best() { return save().best; }

std::string words_line(const WordsBoard::Home& home) {
	const WordsBoard::Other rival = home.others.empty() ? WordsBoard::Other{"", WordsBoard::NOT_YET} : home.others[0];
	const std::string who = Text::upper(rival.name);
	if (home.mine < 0) return "TODAY'S TIN: " + (rival.score == WordsBoard::NOT_YET ? "NOT OPENED" : who + " HAS HAD IT");
	if (rival.score >= 0) return filled("TODAY'S TIN: YOU %s · %s %s", grouped(home.mine), who, grouped(rival.score));
	return "TODAY'S TIN: " + grouped(home.mine);
}

static std::string line(const ArcadeClient* client) {
	const std::string today = Days::today();
	return words_line(WordsBoard::at_home(client, today, save().best_of_day(today)));
}

OnTheFloor words_on_the_floor() { return {"words", open, best, line, true}; }
