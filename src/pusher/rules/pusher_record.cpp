/*
 * Joins two saves of the coin pusher, counts what a merge gained, and rebuilds a save from the
 * service's lists of one player. The functions here keep one layout: the default machine's bests
 * lie at the top of the save, the other machines' under "machines" by id, and prize counts under
 * "prizes". pusher_record passes them on as callbacks together with the save's keys and boards,
 * and they share no state.
 */
#include "src/pusher/rules/pusher_record.h"

#include "src/common/games.h"
#include "src/online/arcade_client.h"
#include "src/online/figures.h"
#include "src/online/saves/save_merge.h"
#include "src/prizes/prizes.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/pusher_spot.h"

#include <algorithm>

// A machine's bests and totals. Two phones' totals aren't added up: each was sent the other's already.
static Map merge_slot(const Map& mine, const Map& theirs) {
	return SaveMerge(mine, theirs).raise({"best_rounds", "best_won"}).raise_all("lifetime").rest();
}

static Map merge(const Map& mine, const Map& theirs, const std::string&) {
	const Map both = merge_slot(mine, theirs);
	Map save = SaveMerge(both, theirs).raise_all("prizes");
	// Starts from this side, so a machine that only this side has stays; one known only to the
	// other side is taken over whole.
	Map machines = mine["machines"].map();
	for (const auto& [id, slot] : theirs["machines"].map())
		if (slot.is(Value::MAP)) machines.set(id, machines[id].is(Value::MAP) ? Value(merge_slot(machines[id].map(), slot.map())) : slot);
	if (!machines.empty()) save.set("machines", machines);
	return save;
}

static void count_gains(const Map& before, const Map& after, Gains& gains) {
	// A machine adds at most one gain, however far its best rose: from 4 to 9 rounds counts once.
	auto rose = [](const Value& old, const Value& now) { return now["best_rounds"].whole() > old["best_rounds"].whole(); };
	gains.bests += rose(before, after);
	for (const auto& [id, slot] : after["machines"].map()) gains.bests += rose(before["machines"][id], slot);
	// A prize counts when it goes from none to some: 0 to 3 adds one gain, 2 to 3 adds nothing.
	for (const auto& [id, count] : after["prizes"].map()) gains.prizes += Figures::of(count) > 0 && Figures::of(before["prizes"][id]) == 0;
}

static Map from_house(const Map& house, const std::string& player) {
	Map save, machines, prizes;
	for (const Value& row : house["board"].list()) {
		const Id machine = Machines::by_board(row["machine"].text());
		// Rows of other players, and of boards that belong to no machine here, are passed over.
		if (machine.empty() || ArcadeClient::key_of(row["player_id"]) != player) continue;
		const Map slot = {{"best_rounds", row["best_rounds"].whole()}, {"best_won", row["best_coins"].whole()}};
		if (machine != Machines::DEFAULT) machines.set(machine.text(), slot);
		else for (const auto& [key, best] : slot) save.set(key, best);
	}
	for (const Value& entry : house["album"].list()) {
		const bool found = std::ranges::any_of(entry["found_by"].list(), [&](const Value& id) { return ArcadeClient::key_of(id) == player; });
		// The album tells who found a prize but not how often, so the count becomes 1.
		if (found && Prizes::known(entry["prize_id"].text())) prizes.set(entry["prize_id"].text(), 1);
	}
	if (!machines.empty()) save.set("machines", machines);
	if (!prizes.empty()) save.set("prizes", prizes);
	return save;
}

GameRecord pusher_record() {
	std::vector<Games::HouseBoard> boards;
	for (const Machines::Board& board : Machines::boards()) boards.push_back({.id = board.id, .name = board.name, .unit = "rounds", .art = "marquee_pusher"});
	return {.id = "pusher", .save = Games::find("pusher")->save, .resume = PusherSpot::PATH, .merge = merge, .gains = count_gains,
	        .from_house = from_house, .phone_keys = {"last_machine", "coach_done"}, .here_only = {"over", "won"}, .boards = boards};
}
