#include "src/floor/cabinets.h"

#include "src/claw/screen/on_the_floor.h"
#include "src/common/games.h"
#include "src/common/safe_json.h"
#include "src/dig/screen/on_the_floor.h"
#include "src/floor/pages/coming_game.h"
#include "src/jar/screen/on_the_floor.h"
#include "src/picnic/screen/on_the_floor.h"
#include "src/pusher/scene/on_the_floor.h"
#include "src/tall_order/screen/on_the_floor.h"
#include "src/words/screen/on_the_floor.h"

#include <algorithm>

static Map save_of(const char* game) { return SafeJson::read(Games::find(game)->save).map(); }

// ---- Games that are still being built: a card stands in for them, and their figures are read as they lie there

static std::unique_ptr<Node> coming(const char* game) { return std::make_unique<ComingGame>(game); }

static int64_t most_people() {
	const Map save = save_of("city");
	return std::max(save["best_ever"].whole(), save["city"]["best_pop"].whole());
}

const std::vector<OnTheFloor>& Cabinets::all() {
	static const std::vector<OnTheFloor> all = {
		pusher_on_the_floor(),
		jar_on_the_floor(),
		tall_order_on_the_floor(),
		claw_on_the_floor(),
		words_on_the_floor(),
		dig_on_the_floor(),
		{"city", [] { return coming("city"); }, most_people,
	     [](const ArcadeClient*) { return std::string("Zone it. Tax it. Try not to go bust."); }},
		picnic_on_the_floor(),
	};
	return all;
}

const OnTheFloor& Cabinets::of(std::string_view game) { return *std::ranges::find(all(), game, &OnTheFloor::game); }

void Cabinets::name_scenes() {
	for (const OnTheFloor& game : all()) Scenes::add(Games::find(game.game)->scene, game.open);
}
