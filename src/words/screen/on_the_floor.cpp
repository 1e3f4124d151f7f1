#include "src/words/screen/on_the_floor.h"

#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/base/workers.h"
#include "engine/geometry/screen.h"
#include "engine/geometry/world.h"
#include "src/looks/surface.h"
#include "src/words/pantry/beast_kinds.h"
#include "src/words/pantry/counter.h"
#include "src/words/pantry/pantry_plan.h"
#include "src/words/pantry/pantry_set.h"
#include "src/words/pantry/shelf.h"
#include "src/words/rules/words_dict.h"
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

// The dictionary is read and the beasts are sewn beside the main loop. Then the GPU gets the pantry, a piece in a frame.
static Flow<> furnish(Node& floor) {
	if (!has_display()) co_return;
	const Workers::Task read = Workers::start("dictionary", WordsDict::warm), sewn = Workers::start("beasts", [] { BeastKind::of(0); });
	while (!read.done() || !sewn.done()) co_await next_frame();
	World& unseen = floor.make<World>("Pantry");
	Screen::warm(unseen);  // what every picture takes
	co_await next_frame();
	Screen::warm(unseen.make<PantrySet>());
	co_await next_frame();
	Screen::warm(unseen.make<PantryCounter>());
	for (int row = 0; row < PantryPlan::ROWS; ++row) {
		co_await next_frame();
		Screen::warm(unseen.make<PantryShelf>(row));
	}
	unseen.free_now();
}

OnTheFloor words_on_the_floor() { return {"words", open, best, line, true, pictures, furnish}; }
