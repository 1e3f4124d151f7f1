#include "src/common/games.h"

#include "engine/base/log.h"
#include "src/common/store.h"

#include <algorithm>
#include <cstdlib>

const std::vector<Games::Game> Games::ALL = {
	{"pusher", "main", "quorvale_save.json", "Coin Pusher", "coin pusher run", "red", "BEST RUN"},
	{"jar", "jar", "jar_save.json", "Jar of Beasts", "jar", "teal", "BEST"},
	{"tall_order", "tall_order", "tall_order_save.json", "Tall Order", "Tall Order tower", "pink", "BEST"},
	{"vuzaredadarod", "vuzaredadarod", "vuzaredadarod_save.json", "Vuzaredadarod", "%s run", "orange", "MOST PLUSH"},
	{"words", "words", "words_save.json", "Eat Your Words", "tin of Eat Your Words", "purple", "BEST"},
	{"dig", "the_dig", "the_dig_save.json", "The Dig", "Dig trip", "green", "DEEPEST"},
	{"city", "the_city", "zodaroze_save.json", "Zodaroze", "town", "blue", "MOST PEOPLE"},
	{"picnic", "picnic", "picnic_save.json", "Picnic Panic", "picnic", "gold", "BEST WAVE"},
};

const std::vector<Games::HouseBoard> Games::HOUSE_BOARDS = {
	{"merge_jar", "Jar of Beasts", "points", "best score", "marquee_jar"},
	{"tall_order", "Tall Order", "points", "best score", "marquee_tall_order"},
	{"vuzaredadarod", "Vuzaredadarod", "plush", "most plush", "marquee_vuzaredadarod"},
	{"the_dig", "The Dig", "metres", "deepest", "marquee_dig"},
	{"the_dig_survey", "Survey", "dollars", "best take", "marquee_dig"},
	{"eat_your_words", "Eat Your Words", "coins", "best tin", "marquee_words"},
	{"zindlecraft", "Zindlecraft", "points", "best score", "", true},
};

template <class Rows, class Key, class Row>
static auto* found(const Rows& rows, const Key& key, Key Row::*field) {
	auto at = std::find_if(std::begin(rows), std::end(rows), [&](const Row& row) { return row.*field == key; });
	return at == std::end(rows) ? nullptr : &*at;
}

const Games::Game* Games::find(std::string_view id) { return found(ALL, std::string(id), &Game::id); }

const Games::Game& Games::get(std::string_view id) {
	if (const Game* game = find(id)) return *game;
	Log::error("there is no game \"" + std::string(id) + "\": its row is missing in src/common/games.cpp");
	std::abort();
}

const Games::Game* Games::of_scene(Id scene) { return found(ALL, scene, &Game::scene); }
const Games::HouseBoard* Games::house_board(std::string_view id) { return found(HOUSE_BOARDS, std::string(id), &HouseBoard::id); }

std::string Games::name_of(const Game& game) { return Store::game_name(game.id, game.name); }
