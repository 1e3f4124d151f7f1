#include "src/pusher/scene/opening.h"

#include "src/common/safe_json.h"
#include "src/game/visit.h"
#include "src/online/arcade.h"
#include "src/online/arcade_client.h"
#include "src/prizes/save_data.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/pusher_spot.h"

static bool duel_ready(const ArcadeClient* client, const std::string& id) {
	return client && !id.empty() && ArcadeClient::key_of(client->duel["id"]) == id &&
	       !client->duel["seed"].is_nothing();
}

static Opening decide(const ArcadeClient* client, const Map& held) {
	Opening opening;
	if (duel_ready(client, Arcade::pending_duel_id)) opening.duel = client->duel;
	else opening.daily = Arcade::pending_daily;

	const Id asked = Machines::pending, held_machine = held["machine"].text();
	const Map& held_daily = held["main"]["daily"].map();
	const bool another = !opening.duel.empty() || !opening.daily.empty() ||
	                     (!asked.empty() && (!held_daily.empty() || asked != held_machine));
	if (!another) {
		opening.spot = held;
		opening.daily = held_daily;
	}

	if (opening.classic()) {
		opening.machine = Machines::DEFAULT;
	} else if (!opening.spot.empty()) {
		opening.machine = held_machine;
	} else {
		SaveData save(Opening::SAVE_PATH);
		save.load_file();
		opening.machine = Machines::resolve(save.last_machine());
	}
	return opening;
}

// A run that was left and doesn't go on.
static void settle(const Map& spot) {
	const Value& run = spot["run"];
	if (run["_ended"].flag() || run["dropped"].whole() <= 0) return PusherSpot::clear();
	SaveData save(Opening::SAVE_PATH, spot["machine"].text());
	save.load_file();
	save.record_run(run["rounds_cleared"].whole(), run["won"].whole(), run["lost"].whole(), run["dropped"].whole(), spot[Visit::RUN].text());
	PusherSpot::clear();
	SafeJson::write_owed();  // there is room now
}

// The process may have died between the booking of a run and the end of its file.
static bool is_booked(const Map& spot) {
	SaveData save(Opening::SAVE_PATH);
	return !spot.empty() && save.load_file() && save.is_over(spot[Visit::RUN].text());
}

Opening Opening::next(const ArcadeClient* client) {
	const Map held = PusherSpot::read();
	return decide(client, is_booked(held) ? Map() : held);
}

Opening Opening::take(const ArcadeClient* client) {
	Map held;
	if (!Opening{.daily = Arcade::pending_daily}.is_bench()) {
		if (const Map lost = PusherSpot::lost(); !lost.empty()) settle(lost);
		held = PusherSpot::take();
		if (is_booked(held)) {
			PusherSpot::clear();
			held.clear();
		}
	}
	Opening opening = decide(client, held);
	if (!held.empty() && opening.spot.empty()) settle(held);
	Arcade::pending_daily.clear();
	Arcade::pending_duel_id.clear();
	Machines::pending = {};
	return opening;
}
