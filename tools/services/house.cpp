/*
 * Takes in finished runs and answers with everything that follows from them. serve ties the calls
 * to methods; a run goes through take_run, which checks it, stores it in runs_ and hands it to
 * count, which with tell_beaten fills the tables of boards, weeks, days, album and news. state_for
 * only reads these tables and builds the answer for one player. Runs and reports are saved but the
 * tables are not, so recount has to fill them after loading. What phones tell of a game in
 * progress stays in live_ and is not saved either.
 */
#include "tools/services/house.h"

#include "engine/base/clock.h"
#include "engine/base/hash.h"
#include "tools/services/calendar.h"

#include <algorithm>

namespace {

// "zindlecraft" is no longer played, but phones may still hold runs of it.
const std::set<std::string> MACHINES = {"municipal", "tower", "pegs", "merge_jar", "tall_order", "vuzaredadarod",
                                        "the_dig", "the_dig_survey", "eat_your_words", "zindlecraft"};
constexpr const char* SURVEY = "the_dig_survey";

constexpr int64_t LIVE_SECONDS = 25;  // phones tell every 10
constexpr size_t NEWS_KEPT = 20, REPORTS_KEPT = 20, WEEKS_SHOWN = 8;
constexpr int TINS_SHOWN = 3;

bool is_count(const Value& v) { return v.is_number() && v.real() >= 0; }
bool is_day(const std::string& text) { return text.empty() || Calendar::days_later(text, 0) == text; }

Map standing(int64_t player, int64_t points) { return {{"player_id", player}, {"points", points}}; }

// On each board of the week the best three get 3, 2 and 1 points; who is level gets the same.
template <class Board>
List standings_of(const Board& week) {
	std::map<int64_t, int64_t> points;
	for (const auto& [machine, row] : week)
		for (const auto& [player, best] : row) {
			// Only strictly better results count against a player, so level players get the same.
			// With bests A = B > C > D, nobody beats A and B (3 - 0 = 3 each), two beat C (3 - 2 =
			// 1) and three beat D, who gets 0 but still stands in the list.
			auto better = [&](const auto& other) { return other.second > best; };
			points[player] += std::max<int64_t>(0, 3 - std::count_if(row.begin(), row.end(), better));
		}
	std::vector<std::pair<int64_t, int64_t>> order(points.begin(), points.end());
	std::stable_sort(order.begin(), order.end(), [](const auto& a, const auto& b) { return a.second > b.second; });
	List standings;
	for (const auto& [player, sum] : order) standings.push_back(standing(player, sum));
	return standings;
}

}  // namespace

void House::serve(Desk& desk) {
	desk.on("GET", "/api/arcade/state", players_.known([this](HousePlayer& me, const Call&) { return Answer{state_for(me)}; }));
	desk.on("POST", "/api/arcade/runs", players_.known([this](HousePlayer& me, const Call& call) {
		return take_run(me, call.body) ? Answer{state_for(me)} : Answer::refused(422, "arcade.invalid");
	}));
	desk.on("POST", "/api/arcade/progress", players_.known([this](HousePlayer& me, const Call& call) {
		live_[me.id] = {call.body, Clock::unix_time()};
		return Answer{Map()};
	}));
	desk.on("GET", "/api/arcade/live", players_.known([this](HousePlayer&, const Call&) { return Answer{Map{{"players", live_players()}}}; }));
	desk.on("POST", "/api/arcade/report", players_.known([this](HousePlayer&, const Call& call) { return take_report(call.body); }));
}

bool House::take_run(const HousePlayer& player, const Value& told) {
	Run run{.id = told["client_run_id"].text(), .machine = told["machine"].text(), .player = player.id,
	        .rounds = told["rounds_cleared"].whole(), .coins = told["coins_won"].whole(),
	        .daily = told["daily_date"].text(), .tin = told["day"].text()};
	for (const Value& prize : told["prizes"].list()) run.prizes.insert(prize.text());
	if (run.id.empty() || told["game"].text() != "quorvale" || !MACHINES.contains(run.machine)) return false;
	if (!is_count(told["rounds_cleared"]) || !is_count(told["coins_won"]) || !is_day(run.daily) || !is_day(run.tin)) return false;
	int64_t now = Clock::unix_time(), finished = Calendar::time_of(told["finished_at"].text());
	// A time that is not positive or lies in the future is replaced by now, so that no run lands
	// in a week to come.
	run.finished = finished > 0 && finished < now ? finished : now;
	if (counted_.contains(run.id)) return true;  // its answer got lost the last time
	count(runs_.emplace_back(run));
	return true;
}

// Adds to the tables without clearing them, so it belongs once after loading, into a fresh House.
// The order of runs_ matters: it decides which attempt at a daily machine was the first and who
// was told of being beaten.
void House::recount() {
	for (const Run& run : runs_) count(run);
}

void House::count(const Run& run) {
	// Noted here and not in take_run, so that loaded runs are known too and a phone that repeats
	// one after a restart adds nothing.
	counted_.insert(run.id);
	Best& best = board_[run.machine][run.player];
	Best before = best, now{run.rounds, run.coins};
	// Rounds and coins rise separately: 5 rounds with 10 coins, then 3 rounds with 40 coins, give
	// 5 and 40.
	auto raise = [&](Best& of) { of = {std::max(of.rounds, now.rounds), std::max(of.coins, now.coins)}; };
	raise(best);
	tell_beaten(run, before, best);

	if (now > Best()) {  // a run that won nothing earns no points
		// The week keeps one whole run instead, compared by rounds first and coins second: of 5/10
		// and 3/40 it keeps 5/10. It is the week in which the run was finished, not the one in
		// which it arrived.
		Best& week = weeks_[Calendar::monday_of(Calendar::day_of(run.finished))][run.machine][run.player];
		week = std::max(week, now);
	}
	if (!run.tin.empty()) raise(tins_[run.tin][run.player]);
	// The survey may be improved through the day. For the other machines emplace leaves an
	// existing entry alone, so a second run for that day changes nothing.
	if (!run.daily.empty() && run.machine == SURVEY) raise(surveys_[run.daily][run.player]);
	else if (!run.daily.empty()) dailies_[run.daily].emplace(run.player, now);  // one attempt counts

	for (const std::string& prize : run.prizes) {
		auto find = std::find_if(album_.begin(), album_.end(), [&](const Find& f) { return f.prize == prize; });
		// insert may move the vector's storage, so find takes the iterator it returns. The player
		// is added right after, so by is never empty and state_for can read by[0] as the first
		// finder.
		if (find == album_.end()) find = album_.insert(find, {prize, {}, run.finished});
		if (std::find(find->by.begin(), find->by.end(), run.player) == find->by.end()) find->by.push_back(run.player);
	}
}

// Those who were level or ahead hear of it once they are behind.
void House::tell_beaten(const Run& run, const Best& before, const Best& after) {
	// board_ holds the raised result by now. With 4 rounds before and 6 after, somebody at 5 is
	// told; somebody at 3 was behind already, and an equal result is still level. When the run
	// improved nothing, before equals after and nobody matches.
	for (const auto& [other, best] : board_[run.machine]) {
		if (other == run.player || best < before || best >= after) continue;
		List& news = news_[other];
		news.push_back(Map{{"kind", "beaten"}, {"by", run.player}, {"machine", run.machine}, {"rounds", after.rounds}, {"coins", after.coins}});
		if (news.size() > NEWS_KEPT) news.erase(news.begin());
	}
}

Map House::state_for(const HousePlayer& me) const {
	std::string today = Clock::local_date();
	List others, board, album;
	for (const HousePlayer& player : players_.all())
		if (player.id != me.id) others.push_back(player.card());
	for (const auto& [machine, row] : board_)
		for (const auto& [player, best] : row)
			board.push_back(Map{{"player_id", player}, {"machine", machine}, {"best_rounds", best.rounds}, {"best_coins", best.coins}});
	for (const Find& find : album_)
		album.push_back(Map{{"prize_id", find.prize}, {"found_by", find.by}, {"first_found_by", find.by[0]},
		                    {"first_found_at", Calendar::stamp_of(find.first)}});
	auto news = news_.find(me.id);
	Map daily = shared_day(dailies_, today, me.id);
	daily.set("seed", fnv1a("daily machine of " + today));
	return {{"me", me.card()}, {"players", others}, {"board", board}, {"news", news == news_.end() ? List() : news->second},
	        {"daily", daily}, {"dailies", Map{{SURVEY, shared_day(surveys_, today, me.id)}}}, {"days", tins(me.id)},
	        {"album", album}, {"cup", cup()}};
}

// What the others did shows once one has played oneself.
Map House::shared_day(const std::map<std::string, Row>& days, const std::string& day, int64_t me) const {
	Map shared = {{"date", day}, {"mine", Map()}, {"others", List()}};
	auto row = days.find(day);
	if (row == days.end() || !row->second.contains(me)) return shared;
	List others;
	for (const auto& [id, best] : row->second) {
		Map figures = {{"rounds", best.rounds}, {"coins", best.coins}};
		if (id == me) {
			shared.set("mine", figures);
			continue;
		}
		const HousePlayer* player = players_.find(id);
		figures.set("player_id", id);
		figures.set("name", player ? player->name : "");
		others.push_back(figures);
	}
	shared.set("others", others);
	return shared;
}

List House::tins(int64_t me) const {
	List days;
	int left = TINS_SHOWN;
	// Walks back from the last key, which relies on days whose text sorts by date; cup does the
	// same with its weeks.
	for (auto day = tins_.rbegin(); day != tins_.rend() && left-- > 0; ++day) {
		List scores;
		for (const auto& [player, best] : day->second) {
			Map score = {{"player_id", player}};
			// Everybody who played that day is listed, but scores are added only for a reader who
			// played it too.
			if (day->second.contains(me)) score.set("score", best.coins);
			scores.push_back(score);
		}
		days.push_back(Map{{"machine", "eat_your_words"}, {"date", day->first}, {"scores", scores}});
	}
	return days;
}

Map House::cup() const {
	std::string start = Calendar::monday_of(Clock::local_date());
	List past;
	for (auto week = weeks_.rbegin(); week != weeks_.rend() && past.size() < WEEKS_SHOWN; ++week) {
		if (week->first >= start) continue;
		List standings = standings_of(week->second);
		// Equal points at the top leave the week without a winner. There is at least one entry
		// here, since count makes a week only together with a player's result.
		bool level = standings.size() > 1 && standings[0]["points"] == standings[1]["points"];
		past.push_back(Map{{"start", week->first}, {"end", Calendar::days_later(week->first, 6)},
		                   {"winner", level ? Value() : standings[0]["player_id"]}, {"standings", standings}});
	}
	auto now = weeks_.find(start);
	return {{"start", start}, {"standings", now == weeks_.end() ? List() : standings_of(now->second)}, {"past", past}};
}

List House::live_players() const {
	List players;
	for (const auto& [id, live] : live_) {
		const HousePlayer* player = players_.find(id);
		if (!player) continue;
		// Players stay in the list after their last word, only no longer live: told at 100, they
		// are live up to 124 and not from 125 on.
		bool fresh = live.at + LIVE_SECONDS > Clock::unix_time();
		players.push_back(Map{{"player_id", id}, {"name", player->name}, {"live", fresh}, {"state", live.told["state"].text("playing")},
		                      {"machine", live.told["machine"]}, {"daily", live.told["daily"].flag()},
		                      {"round", live.told["round"].whole()}, {"coins", live.told["coins"].whole()}});
	}
	return players;
}

Answer House::take_report(const Value& report) {
	std::string id = report["client_report_id"].text();
	if (id.empty()) return Answer::refused(422, "arcade.invalid");
	auto same = [&](const Value& other) { return other["client_report_id"].text() == id; };
	if (std::none_of(reports_.begin(), reports_.end(), same)) reports_.push_back(report);
	if (reports_.size() > REPORTS_KEPT) reports_.erase(reports_.begin());
	return {Map()};
}

Map House::sums(int64_t player) const {
	int64_t count = 0, rounds = 0, coins = 0;
	for (const Run& run : runs_) {
		// 0 can stand for everybody because Players gives ids from 1 up.
		if (player && run.player != player) continue;
		++count, rounds += run.rounds, coins += run.coins;
	}
	return {{"count", count}, {"rounds", rounds}, {"coins", coins}};
}
