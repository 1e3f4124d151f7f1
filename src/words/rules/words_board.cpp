/*
 * Works out how today's score stands against those of the other players, from the state and the
 * queue that the client holds. `at_home` gathers this into a `Home`, and `card_line` makes a
 * sentence of it, looking only at the first of the others, so their order decides whom it names.
 * Runs from `make_run` carry the day by which `at_home` picks them out of the queue.
 */
#include "src/words/rules/words_board.h"

#include "engine/base/text.h"
#include "src/online/arcade_client.h"
#include "src/online/score_board.h"

#include <algorithm>
#include <set>

// Those who have a score, best first, then those who haven't played; guests only count once they have.
WordsBoard::Home WordsBoard::at_home(const ArcadeClient* client, const std::string& day, int64_t mine) {
	Home home{.mine = mine};
	if (!client || !client->is_linked()) return home;
	home.linked = true;
	home.heard = client->state_fresh && client->state["me"].is(Value::MAP);
	// Looked up before the next return, because `card_line` tells of a waiting score even when the
	// board hasn't been heard.
	home.sending = std::ranges::any_of(client->queue, [&](const Value& run) {
		return run["machine"].text() == MACHINE && run["day"].text() == day;
	});
	if (!home.heard) return home;

	const std::string me = ArcadeClient::key_of(client->state["me"]["id"]);
	std::set<std::string> seen = {me};
	for (const Value& tin : client->state["days"].list()) {
		if (tin["machine"].text() != MACHINE || tin["date"].text() != day) continue;
		for (const Value& row : tin["scores"].list()) {
			if (!row.is(Value::MAP)) continue;
			const int64_t score = row["score"].is_number() ? row["score"].whole() : HIDDEN;
			const std::string id = ArcadeClient::key_of(row["player_id"]);
			// The higher one counts: with 120 here and 90 on the board it stays 120, and HIDDEN,
			// being negative, replaces no score.
			if (id == me) home.mine = std::max(home.mine, score);
			else if (seen.insert(id).second) home.others.push_back({client->name_of(row["player_id"]), score});
		}
	}
	// Sorted before the rest are added: HIDDEN is -2 and NOT_YET -1, so sorting all together would
	// put those who haven't played ahead of those whose score is hidden.
	std::ranges::stable_sort(home.others, std::greater(), &Other::score);
	for (const Value& player : client->state["players"].list()) {
		const std::string id = ArcadeClient::key_of(player["id"]);
		if (player.is(Value::MAP) && !player["guest"].flag() && !seen.contains(id))
			home.others.push_back({player["name"].text(id), NOT_YET});
	}
	if (home.others.size() > OTHERS_SHOWN) home.others.resize(OTHERS_SHOWN);
	return home;
}

std::string WordsBoard::card_line(const Home& home) {
	using Text::filled;
	if (!home.linked)
		return "This phone isn't linked. Tap LINK TO FENK in SETTINGS on the home page, and today's tin shows up here beside the other phone's.";
	const std::string tail = home.sending ? " Yours goes up when there's signal." : "";
	if (!home.heard) return "No word from the house board yet." + tail;
	if (home.others.empty()) return "Nobody else on the house board yet." + tail;
	const auto& [name, score] = home.others.front();
	// Both marks are ruled out before any subtraction; 50 against NOT_YET would otherwise read as
	// 51 ahead.
	if (score == NOT_YET) return filled("%s hasn't had today's tin yet.%s", name, tail);
	if (score == HIDDEN) return filled("%s has had it. %s's score shows once yours reaches the house board.%s", name, name, tail);
	if (home.mine > score) return filled("You're %d ahead of %s.%s", home.mine - score, name, tail);
	if (home.mine == score) return filled("Dead level with %s.%s", name, tail);
	return filled("%s is %d ahead.%s", name, score - home.mine, tail);
}

Map WordsBoard::make_run(const ArcadeClient& client, int64_t score, const std::string& day) {
	Map run = ScoreBoard::make_run(client, MACHINE, score);
	run.set("day", day);
	return run;
}
