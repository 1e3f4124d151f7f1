/*
 * Answers questions about the house from what the service last told: names, how the daily machine
 * stands, the others' survey takes. Ids are compared as text through key_of(), and unlink()
 * forgets token, player, state and runs together.
 */
#include "src/online/arcade_client.h"

#include "engine/base/text.h"

#include <algorithm>

static constexpr const char* SURVEY = "the_dig_survey";

std::string ArcadeClient::key_of(const Value& id) {
	if (id.is_number()) return Text::of(id.real());
	return id.text();
}

std::string ArcadeClient::name_of(const Value& player_id) const {
	const std::string key = key_of(player_id);
	if (state["me"].map().has("id") && key == key_of(state["me"]["id"])) return "you";
	for (const Value& other : state["players"].list())
		if (key_of(other["id"]) == key) return other["name"].text(key);
	return key;
}

std::string ArcadeClient::daily_status() const {
	const Map& daily = state["daily"].map();
	if (!state_fresh || daily.empty()) return "unknown";
	const std::string date = daily["date"].text();
	// The list of played days counts too, for a state that was told before the run arrived.
	if (!daily["mine"].map().empty() || std::ranges::count(played_dates, date)) return "played";
	// Runs of the survey are passed over, as they are no daily machine.
	for (const Value& run : queue)
		if (run["daily_date"].text() == date && run["machine"].text() != SURVEY) return "waiting";
	return daily_started == date ? "started" : "open";
}

std::vector<ArcadeClient::Take> ArcadeClient::survey_others(const std::string& day) const {
	const Value& survey = state["dailies"][SURVEY];
	std::vector<Take> others;
	if (survey["date"].text() != day || survey["mine"].map().empty()) return others;
	for (const Value& other : survey["others"].list())
		if (other.is(Value::MAP)) others.push_back({name_of(other["player_id"]), other["coins"].whole()});
	// Equal takes keep the order in which the service listed them.
	std::ranges::stable_sort(others, std::greater(), &Take::take);
	return others;
}

void ArcadeClient::mark_news_seen(const std::string& key) {
	std::erase_if(news, [&](const Value& item) { return item["key"].text() == key; });
}

void ArcadeClient::unlink() {
	if (!is_linked()) return;
	token.clear();
	player.clear();
	state.clear();
	state_fresh = false;
	queue.clear();
	news.clear();
	// Everything is cleared before the signals go out, so listeners that ask is_linked() get
	// false.
	unlinked();
	queue_changed();
}

Flow<> ArcadeClient::settle_before_game(double) { co_return; }
