#include "src/claw/screen/on_the_floor.h"

#include "engine/base/text.h"
#include "src/claw/rules/butter_chase.h"
#include "src/claw/screen/vuzaredadarod.h"
#include "src/looks/coin_look.h"
#include "src/looks/room.h"
#include "src/prizes/prizes.h"

static std::unique_ptr<Node> open() { return std::make_unique<Vuzaredadarod>(); }

static ButterSave save() {
	ButterSave save;
	save.load_file();
	return save;
}

static int64_t best() { return save().best; }

static std::string line(const ArcadeClient*) {
	const std::string today = Days::today();
	const ButterSave now = save();
	if (now.chase_day != today) return "TODAY'S CHASE: " + Text::upper(Prizes::info(ButterChase::id_for(today)).name);
	const int64_t streak = now.streak_on(today);
	return streak >= 2 ? Text::filled("CHASE CAUGHT, %d DAYS RUNNING", streak) : "TODAY'S CHASE: CAUGHT";
}

static std::vector<std::string> pictures() {
	return {Room::CARPET, Room::HALL, Surface::GRIME, Surface::FELT_ART, Surface::WOOD_ART, CoinLook::ALBEDO};
}

OnTheFloor claw_on_the_floor() {
	return {.game = ButterKeep::BOARD, .open = open, .best = best, .line = line, .daily = true, .pictures = pictures, .waits = ButterKeep::waits};
}
