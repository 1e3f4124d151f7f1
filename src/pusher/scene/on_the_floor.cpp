#include "src/pusher/scene/on_the_floor.h"

#include "engine/base/text.h"
#include "src/common/games.h"
#include "src/prizes/save_data.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/pusher_spot.h"
#include "src/pusher/scene/pusher_loader.h"

static std::unique_ptr<Node> open() { return std::make_unique<PusherLoader>(); }

// The most rounds on any machine.
static int64_t best() {
	SaveData save(Games::find("pusher")->save);
	save.load_file();
	int64_t best = 0;
	for (Id machine : Machines::ids()) best = std::max(best, save.best_rounds_of(machine));
	return best;
}

static std::string line(const ArcadeClient*) {
	const auto ready = std::ranges::count_if(Machines::ids(), Machines::is_ready);
	return ready == 1 ? "Feed it coins. Hope." : Text::filled("%d machines. Feed one. Hope.", ready);
}

static bool waits() { return PusherSpot::waits(); }

OnTheFloor pusher_on_the_floor() { return {.game = "pusher", .open = open, .best = best, .line = line, .waits = waits}; }
