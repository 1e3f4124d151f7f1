#include "src/words/screen/on_the_floor.h"

#include "engine/base/text.h"
#include "src/looks/surface.h"
#include "src/words/pantry/pantry_set.h"
#include "src/words/rules/words_spot.h"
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

std::string words_line(const WordsBoard::Home& home, bool begun) {
	const WordsBoard::Other rival = home.others.empty() ? WordsBoard::Other{"", WordsBoard::NOT_YET} : home.others[0];
	const std::string who = Text::upper(rival.name);
	const std::string none = rival.score != WordsBoard::NOT_YET ? who + " HAS HAD IT" : begun ? "STILL OPEN" : "NOT OPENED";
	if (home.mine < 0) return "TODAY'S TIN: " + none;
	if (rival.score >= 0) return filled("TODAY'S TIN: YOU %s · %s %s", grouped(home.mine), who, grouped(rival.score));
	return "TODAY'S TIN: " + grouped(home.mine);
}

static bool is_begun(const std::string& day) {
	const Value left = WordsSpot::file().read()["game"];
	return left["daily"].flag() && left["seed"].whole() == WordsSave::seed_of(day);
}

static std::string line(const ArcadeClient* client) {
	const std::string today = Days::today();
	return words_line(WordsBoard::at_home(client, today, save().best_of_day(today)), is_begun(today));
}

static std::vector<std::string> pictures() { return {PantrySet::WALL_ART, Surface::WOOD_ART, Surface::GRIME}; }

OnTheFloor words_on_the_floor() { return {"words", open, best, line, true, pictures}; }
