/*
 * Keeps players, seasons and scores in lists and answers the calls about them. serve binds each
 * route to its handler; the methods that need a player find one by the call's key. A board has one
 * season for each rules print, and the first score under a new print ends the board's running one.
 * Scores within a season stay sorted from best to worst, which post keeps up and show and list
 * rely on.
 */
#include "tools/services/boards.h"

#include "engine/base/clock.h"
#include "tools/services/calendar.h"

#include <algorithm>

namespace {

const std::set<std::string> BOARDS = {"pusher", "tower", "pegs", "jar", "tall_order",
                                      "vuzaredadarod", "dig", "city", "picnic", "words"};
constexpr size_t TOP = 50;

const std::vector<std::string> FIRST = {"Brisk", "Calm", "Dapper", "Fuzzy", "Glad", "Humble",
                                        "Jolly", "Lucky", "Nimble", "Quiet", "Sunny", "Witty"};
const std::vector<std::string> SECOND = {"Badger", "Beetle", "Crane", "Ferret", "Gecko", "Heron",
                                         "Lynx", "Marmot", "Otter", "Puffin", "Toad", "Wren"};

// Twelve digits from 0 to 9 or a to f; capitals do not pass.
bool is_print(const std::string& rules) {
	return rules.size() == 12 && rules.find_first_not_of("0123456789abcdef") == std::string::npos;
}

const char* const PRIVACY = "<!doctype html><title>Privacy</title><h1>Privacy</h1><p>The boards keep a handed-out name and your scores. "
                            "<a href='/delete'>Delete them</a> any time.</p>";
const char* const DELETE = "<!doctype html><title>Delete my scores</title><h1>Delete my scores</h1>"
                           "<form method='post'>"
                           "<input name='name' placeholder='Name'> <input name='code' placeholder='Delete code'> <button>Delete</button></form>";

}  // namespace

// Equal scores share a rank: of 90, 80, 80 and 70 the ranks are 1, 2, 2 and 4.
int64_t Boards::Season::rank_of(const Score& score) const {
	return 1 + std::count_if(scores.begin(), scores.end(), [&](const Score& other) { return other.best > score.best; });
}

// Points into scores, so it is good until they next change.
const Boards::Score* Boards::Season::score_of(const std::string& player) const {
	auto score = std::find_if(scores.begin(), scores.end(), [&](const Score& s) { return s.player == player; });
	return score == scores.end() ? nullptr : &*score;
}

void Boards::serve(Desk& desk) {
	desk.on("POST", "/v1/players", [this](const Call&) { return join(); });
	desk.on("POST", "/v1/players/me/name", [this](const Call& call) { return rename(call); });
	desk.on("DELETE", "/v1/players/me", [this](const Call& call) { return leave(call); });
	desk.on("POST", "/v1/scores", [this](const Call& call) { return post(call); });
	desk.on("GET", "/v1/boards/([^/]+)", [this](const Call& call) { return show(call); });
	desk.on("GET", "/v1/seasons/([^/]+)", [this](const Call& call) { return list(call); });
	desk.on("GET", "/privacy", [](const Call&) { return Answer{.page = PRIVACY}; });
	desk.on("GET", "/delete", [](const Call&) { return Answer{.page = DELETE}; });
	desk.on("POST", "/delete", [this](const Call& call) {
		auto field = [&](const char* name) { return call.query.contains(name) ? call.query.at(name) : ""; };
		auto meant = [&](const Player& p) { return p.name == field("name") && p.delete_code == field("code"); };
		auto player = std::find_if(players_.begin(), players_.end(), meant);
		if (player == players_.end()) return Answer{.status = 404, .page = "No player has that name and code."};
		remove(player->id);
		return Answer{.page = "Your name and every score are gone."};
	});
}

Boards::Player* Boards::known(const Call& call) {
	auto player = std::find_if(players_.begin(), players_.end(), [&](const Player& p) { return p.key == call.key; });
	return player == players_.end() ? nullptr : &*player;
}

// Draws until a name is free, out of 12 * 12 * 999 = 143856, so one has to be left.
std::string Boards::free_name() const {
	Random dice = new_dice();
	for (;;) {
		std::string name = dice.pick(FIRST) + " " + dice.pick(SECOND) + " " + std::to_string(dice.whole(1, 999));
		if (std::none_of(players_.begin(), players_.end(), [&](const Player& p) { return p.name == name; })) return name;
	}
}

Answer Boards::join() {
	std::string token = new_token();
	// What key_of_token makes is kept, and known compares it with the key of later calls; the
	// token itself goes out in this answer alone.
	const Player& player = players_.emplace_back(Player{"p" + std::to_string(next_++), free_name(), new_code(8), key_of_token(token)});
	return {Map{{"player_id", player.id}, {"token", token}, {"name", player.name}, {"delete_code", player.delete_code}}};
}

Answer Boards::rename(const Call& call) {
	Player* me = known(call);
	if (!me) return Answer::refused(401, "token_invalid");
	// The old name still counts as taken, so the new one differs.
	me->name = free_name();
	return {Map{{"name", me->name}}};
}

Answer Boards::leave(const Call& call) {
	Player* me = known(call);
	if (!me) return Answer::refused(401, "token_invalid");
	remove(std::string(me->id));
	return {Map()};
}

bool Boards::forget(const std::string& name) {
	auto player = std::find_if(players_.begin(), players_.end(), [&](const Player& p) { return p.name == name; });
	if (player == players_.end()) return false;
	remove(std::string(player->id));
	return true;
}

void Boards::remove(const std::string& player) {
	// Scores go along with their player: show looks up the player of each score and counts on
	// finding one.
	for (Season& season : seasons_) std::erase_if(season.scores, [&](const Score& s) { return s.player == player; });
	std::erase_if(players_, [&](const Player& p) { return p.id == player; });
}

Boards::Season* Boards::season(const std::string& board, const std::string& rules) {
	auto season = std::find_if(seasons_.begin(), seasons_.end(), [&](const Season& s) { return s.board == board && s.rules == rules; });
	return season == seasons_.end() ? nullptr : &*season;
}

// Gives the open season for these rules, or none if it has ended; an ended one is not opened
// again. Unknown rules start a season and end the board's open one at the same moment. After
// scores under A and then B, another under A finds A ended and is refused.
Boards::Season* Boards::season_to_score(const std::string& board, const std::string& rules) {
	if (Season* known = season(board, rules)) return known->ended ? nullptr : known;
	int64_t now = Clock::unix_time();
	for (Season& before : seasons_)
		if (before.board == board && !before.ended) before.ended = now;
	return &seasons_.emplace_back(Season{.board = board, .rules = rules, .started = now});
}

Answer Boards::post(const Call& call) {
	Player* me = known(call);
	if (!me) return Answer::refused(401, "token_invalid");
	std::string board = call.body["game"].text(), rules = call.body["rules"].text();
	const Value& score = call.body["score"];
	if (!BOARDS.contains(board)) return Answer::refused(404, "no_board");
	// Checked before season_to_score, which for new rules would already end the running season.
	if (!is_print(rules) || !score.is_number() || score.real() < 0) return Answer::refused(422, "invalid");
	Season* season = season_to_score(board, rules);
	if (!season) return Answer::refused(422, "season_over");

	const Score* before = season->score_of(me->id);
	// Copied, for the erase below makes the pointer stale. -1 lets a first score of 0 count as
	// better.
	Score mine = before ? *before : Score{me->id, -1};
	if (score.whole() > mine.best) {
		std::erase_if(season->scores, [&](const Score& s) { return s.player == me->id; });
		mine.best = score.whole();
		// Goes before the first score that is strictly worse, so an equal one that came earlier
		// stays ahead: 80 joins 90, 80, 70 in third place.
		auto worse = std::find_if(season->scores.begin(), season->scores.end(), [&](const Score& s) { return s.best < mine.best; });
		season->scores.insert(worse, mine);
	}
	return {Map{{"rank", season->rank_of(mine)}, {"best", mine.best}, {"players", season->scores.size()}}};
}

Answer Boards::show(const Call& call) {
	Player* me = known(call);
	// A call without a key may look too and gets no "you" in its answer; a key that fits no player
	// is refused.
	if (!call.key.empty() && !me) return Answer::refused(401, "token_invalid");
	std::string rules = call.query.contains("rules") ? call.query.at("rules") : "";
	if (!BOARDS.contains(call.parts[0])) return Answer::refused(404, "no_board");
	if (!is_print(rules)) return Answer::refused(422, "invalid");
	const Season* season = this->season(call.parts[0], rules);
	// No score has come under these rules yet, which is an empty board and no error.
	if (!season) return {Map{{"players", 0}, {"started_at", ""}, {"top", List()}}};

	List top;
	for (const Score& score : season->scores) {
		if (top.size() == TOP) break;
		auto player = std::find_if(players_.begin(), players_.end(), [&](const Player& p) { return p.id == score.player; });
		// Ranks come from rank_of and not from the place in the list, so equal scores show the
		// same rank.
		top.push_back(Map{{"rank", season->rank_of(score)}, {"name", player->name}, {"score", score.best}});
	}
	Map answer = {{"players", season->scores.size()}, {"started_at", Calendar::stamp_of(season->started)}, {"top", top}};
	const Score* mine = me ? season->score_of(me->id) : nullptr;
	if (mine) answer.set("you", Map{{"rank", season->rank_of(*mine)}, {"score", mine->best}});
	return {answer};
}

Answer Boards::list(const Call& call) const {
	if (!BOARDS.contains(call.parts[0])) return Answer::refused(404, "no_board");
	List list;
	// Newest first, since seasons_ grows at its end. scores[0] is the best because of the order
	// post keeps; an open season, whose ended is 0, gets an empty ended_at.
	for (auto season = seasons_.rbegin(); season != seasons_.rend(); ++season) {
		if (season->board != call.parts[0]) continue;
		list.push_back(Map{{"rules", season->rules}, {"started_at", Calendar::stamp_of(season->started)},
		                   {"ended_at", season->ended ? Value(Calendar::stamp_of(season->ended)) : Value()},
		                   {"players", season->scores.size()}, {"top_score", season->scores.empty() ? 0 : season->scores[0].best}});
	}
	return {list};
}
