#include "src/floor/cabinets.h"

#include "engine/base/log.h"
#include "engine/tree/tree.h"
#include "src/city/screen/on_the_floor.h"
#include "src/claw/screen/on_the_floor.h"
#include "src/common/games.h"
#include "src/dig/screen/on_the_floor.h"
#include "src/jar/screen/on_the_floor.h"
#include "src/picnic/screen/on_the_floor.h"
#include "src/pusher/scene/on_the_floor.h"
#include "src/tall_order/screen/on_the_floor.h"
#include "src/words/screen/on_the_floor.h"

#include <algorithm>
#include <cstdlib>

const std::vector<OnTheFloor>& Cabinets::all() {
	static const std::vector<OnTheFloor> all = {
		pusher_on_the_floor(),
		jar_on_the_floor(),
		tall_order_on_the_floor(),
		claw_on_the_floor(),
		words_on_the_floor(),
		dig_on_the_floor(),
		city_on_the_floor(),
		picnic_on_the_floor(),
	};
	return all;
}

const OnTheFloor& Cabinets::of(std::string_view game) {
	const auto found = std::ranges::find(all(), game, &OnTheFloor::game);
	if (found != all().end()) return *found;
	Log::error("the game \"" + std::string(game) + "\" has no cabinet: its line is missing in src/floor/cabinets.cpp");
	std::abort();
}

void Cabinets::name_scenes() {
	for (const OnTheFloor& game : all()) Scenes::add(Games::get(game.game).scene, game.open);
}
