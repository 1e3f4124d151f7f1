#include "src/picnic/rules/picnic_game.h"

// Who stands on the lawn, who walks over it, and what the hamper gives.

const std::vector<PicnicGame::TowerKind> PicnicGame::TOWERS = {
	{.id = "pepper", .name = "PEPPER MILL", .blurb = "Quick shots at the leader.", .cost = {20, 25, 45},
	 .reach = {2.2, 2.4, 2.7}, .hit = {4, 7, 12}, .every = {0.55, 0.5, 0.42}},
	{.id = "mustard", .name = "MUSTARD", .blurb = "Sticky. Bugs crawl.", .cost = {30, 30, 50},
	 .reach = {1.8, 2.0, 2.3}, .hit = {1, 2, 3}, .every = {0.3, 0.28, 0.25}, .slow = {0.6, 0.5, 0.4}, .stick = 1.6},
	{.id = "soda", .name = "SODA POP", .blurb = "Splash. Misses fliers.", .cost = {45, 50, 75},
	 .reach = {2.6, 2.9, 3.2}, .hit = {10, 18, 30}, .every = {1.8, 1.7, 1.5}, .splash = {1.0, 1.15, 1.3}, .flight = 0.55},
	{.id = "candle", .name = "CANDLE", .blurb = "Smoke burns through shells.", .cost = {40, 45, 65},
	 .reach = {1.5, 1.7, 1.9}, .hit = {5, 9, 15}, .every = {0.25, 0.25, 0.25}},
	{.id = "swatter", .name = "SWATTER", .blurb = "One huge slap. Slow.", .cost = {60, 60, 90},
	 .reach = {1.6, 1.7, 1.9}, .hit = {40, 75, 130}, .every = {2.2, 2.0, 1.8}},
};
const std::vector<Id> PicnicGame::TOWER_ORDER = {"pepper", "mustard", "soda", "candle", "swatter"};

const std::vector<PicnicGame::BugKind> PicnicGame::BUGS = {
	{.id = "ant", .name = "ant", .hp = 14, .speed = 1.1, .crumbs = 2, .bite = 1, .points = 1, .from = 1, .gap = 0.55, .group = {4, 8}},
	{.id = "fly", .name = "fly", .hp = 9, .speed = 2.1, .crumbs = 2, .bite = 1, .points = 1, .from = 3, .gap = 0.4, .group = {3, 6},
	 .flies = true},
	{.id = "beetle", .name = "beetle", .hp = 60, .speed = 0.8, .crumbs = 6, .bite = 1, .points = 4, .from = 5, .gap = 1.3, .group = {1, 3},
	 .shell = 3},
	{.id = "snail", .name = "snail", .hp = 170, .speed = 0.55, .crumbs = 10, .bite = 2, .points = 8, .from = 8, .gap = 1.8, .group = {1, 2},
	 .slimy = true},
	{.id = "pillbug", .name = "roly-poly", .hp = 34, .speed = 0.9, .crumbs = 5, .bite = 1, .points = 3, .from = 6, .gap = 0.9, .group = {2, 4},
	 .shell = 1, .rolls = 2.3},
	{.id = "wasp", .name = "wasp", .hp = 40, .speed = 1.5, .crumbs = 7, .bite = 2, .points = 4, .from = 12, .gap = 1.0, .group = {1, 3},
	 .flies = true},
	{.id = "queen", .name = "queen", .hp = 520, .speed = 0.5, .crumbs = 40, .bite = 3, .points = 0, .from = 10, .gap = 3.0, .group = {1, 1},
	 .shell = 2},
};
const std::vector<Id> PicnicGame::WAVE_BUGS = {"ant", "fly", "beetle", "pillbug", "snail", "wasp"};

const std::vector<PicnicGame::Gift> PicnicGame::GIFTS = {
	{"pepper", "FRESH PEPPERCORNS", "Pepper mills hit a third harder."},
	{"mustard", "EXTRA HOT", "Mustard hits a third harder."},
	{"soda", "SHAKEN TWICE", "Soda hits a third harder."},
	{"candle", "LONG WICK", "Candles burn a third hotter."},
	{"swatter", "BIG SWING", "Swatters hit a third harder."},
	{"reach", "LONG ARMS", "Everything reaches a little further."},
	{"thumb", "IRON THUMB", "Your stomp hits harder and rests less."},
	{"bounty", "MESSY EATERS", "Every squashed bug drops one more crumb."},
	{"plaster", "SPARE SLICES", "Three slices back on the plate."},
	{"windfall", "CRUMB JAR", "A jar of crumbs, right now."},
};

// Null when there is none.
template <class Kind>
static const Kind* find_in(const std::vector<Kind>& table, Id id) {
	const auto at = std::ranges::find(table, id, &Kind::id);
	return at == table.end() ? nullptr : &*at;
}

const PicnicGame::TowerKind* PicnicGame::tower_kind(Id id) { return find_in(TOWERS, id); }
const PicnicGame::BugKind* PicnicGame::bug_kind(Id id) { return find_in(BUGS, id); }
const PicnicGame::Gift* PicnicGame::gift_of(Id id) { return find_in(GIFTS, id); }
