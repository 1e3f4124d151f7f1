/*
 * Sends the player's best scores to the public boards and keeps what was last heard from them.
 * submit() queues a score in the file, flush() starts send_all(), which gets a player through
 * register_player() first and then sends one entry after another, and sent() takes each settled
 * one out. A deletion that is owed goes before scores. Declining, deleting and a vanished player
 * raise generation_, by which flows that wait for an answer notice that it belongs to an earlier
 * state.
 */
#include "src/online/boards/public_board.h"

#include "engine/base/fields.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/phone/phone.h"
#include "engine/web/web.h"
#include "src/common/days.h"
#include "src/common/safe_json.h"
#include "src/common/store.h"
#include "src/online/arcade.h"
#include "src/online/figures.h"
#include "src/online/rules/rules_print.h"
#include "src/online/run_result.h"
#include "src/online/updates/update_check.h"

#include <algorithm>

#include <sys/stat.h>

static constexpr int64_t MOST_BYTES = 524288;

// ---- The boards

const std::vector<PublicBoard::Info>& PublicBoard::boards() {
	static const std::vector<Info> ALL = {
		{"pusher", "Ruvod Evezur", "pusher", "rounds", "best run"},
		{"tower", "Vuvo Zeziz Uvove", "pusher", "rounds", "best run"},
		{"pegs", "Rav Iruzu", "pusher", "rounds", "best run"},
		{"jar", "Jar of Beasts", "jar", "points", "best score"},
		{"tall_order", "Tall Order", "tall_order", "points", "best score"},
		{"vuzaredadarod", "Razadi", "vuzaredadarod", "plush", "most plush"},
		{"dig", "The Dig", "dig", "metres", "deepest"},
		{"city", "Zodaroze", "city", "people", "most people"},
		{"picnic", "Picnic Panic", "picnic", "wave", "best wave"},
		{"words", "Eat Your Words", "words", "coins", "best tin"},
	};
	return ALL;
}

const PublicBoard::Info* PublicBoard::board_info(std::string_view id) {
	const auto at = std::ranges::find(boards(), id, &Info::id);
	return at == boards().end() ? nullptr : &*at;
}

bool PublicBoard::valid_rules(std::string_view text) {
	// Only small letters pass: "0a1b2c3d4e5f" does, the same with a capital A does not.
	return text.size() == 12 && text.find_first_not_of("0123456789abcdef") == text.npos;
}

std::string PublicBoard::day_label(const std::string& moment) {
	// "2026-03-12T18:05:00Z" is cut to "2026-03-12" and its label ends in ", 2026"; a day that
	// Days::label gives back unchanged has no label.
	const std::string day = moment.substr(0, 10), label = Days::label(day);
	return label == day ? "" : label + ", " + day.substr(0, 4);
}

// ---- The client

// "--boards=http://127.0.0.1:PORT" plays against boards on this computer.
static std::string address() {
	const std::string here = StartArguments::value("--boards").value_or("");
	return Web::is_loopback(here) ? here : BuildSettings::get("app/boards").text();
}

PublicBoard::PublicBoard() : Node("PublicBoard"), base_url(address()) {
	set_in_pause(InPause::GOES_ON);
	load_file();
}

bool PublicBoard::active() { return Store::on() && Arcade::enabled; }

PublicBoard* PublicBoard::for_tree(Tree& tree) {
	if (!active()) return nullptr;
	if (PublicBoard* there = tree.root().child_of_kind<PublicBoard>()) return there;
	PublicBoard& made = tree.root().make<PublicBoard>();
	RunResult::post_left(tree);
	return &made;
}

void PublicBoard::enter() { later([this] { flush(); }); }

void PublicBoard::notice(Notice notice) {
	if (notice == Notice::FOCUS_IN) flush();
}

void PublicBoard::open_privacy() const { Phone::here().open_address(base_url + "/privacy"); }

// Whatever has another kind than it should stays as it is in a fresh one.
void PublicBoard::load_file() {
	// Files that the process makes from now on are closed to group and others: 0666 becomes 0600.
	umask(S_IRWXG | S_IRWXO);  // the file holds the player's token
	Value file = SafeJson::read(PATH);
	Figures::believe(file);
	Fields::restore(*this, file.map());
	// Each entry is rebuilt from four fields, in the form that submit() writes; an unknown board
	// or malformed rules drop it.
	List good;
	for (const Value& entry : queue) {
		const std::string board = entry["board"].text(), rules = entry["rules"].text();
		if (board_info(board) && valid_rules(rules))
			good.push_back(Map{{"board", board}, {"rules", rules}, {"score", entry["score"].whole()}, {"build", entry["build"].whole()}});
	}
	queue = std::move(good);
}

void PublicBoard::save() { SafeJson::keep(PATH, Fields::save(*this)); }

void PublicBoard::tell() {
	save();
	changed();
}

// ---- Scores

static bool is_for(const Value& entry, const std::string& board, const std::string& rules) {
	return entry["board"].text() == board && entry["rules"].text() == rules;
}

void PublicBoard::submit(const std::string& board, const std::string& rules, int64_t score) {
	if (!board_info(board) || !valid_rules(rules) || score < 0)
		return Log::warning(Text::filled("public board: not a score: %s %s %d", board, rules, score));
	// After a no, nothing is queued. Before the player was asked, scores are queued and wait for
	// join().
	if (asked && !joined) return;
	const auto waiting = std::ranges::find_if(queue, [&](const Value& entry) { return is_for(entry, board, rules); });
	if (waiting != queue.end()) {
		// The waiting entry takes the higher score: 40 waiting and 55 new give 55, while 30 new
		// leaves 40.
		Map& entry = *waiting->as<Map>();
		entry.set("score", std::max(score, entry["score"].whole()));
	} else {
		queue.push_back(Map{{"board", board}, {"rules", rules}, {"score", score}, {"build", UpdateCheck::current_version_code()}});
		if (queue.size() > QUEUE_MAX) queue.erase(queue.begin());
	}
	tell();
	flush();
}

int64_t PublicBoard::waiting_score(const std::string& board, const std::string& rules) const {
	for (const Value& entry : queue)
		if (is_for(entry, board, rules)) return entry["score"].whole();
	return -1;
}

void PublicBoard::flush() {
	if (!in_tree() || settling_) return;
	if (owed_delete) start(settle_owed());
	else if (!flushing_ && joined && !queue.empty()) start(send_all());
}

Flow<> PublicBoard::send_all() {
	// Set before the first wait, so a flush() in between starts no second sender.
	flushing_ = true;
	const int generation = generation_;
	auto goes_on = [&] { return generation == generation_ && joined && !queue.empty(); };
	const bool ready = co_await register_player();
	if (!ready) retry_later();
	while (ready && goes_on()) {
		const Map entry = queue.front().map();
		const Value body = Map{{"game", entry["board"]}, {"rules", entry["rules"]}, {"score", entry["score"]}, {"build", entry["build"]}};
		const Reply reply = co_await request("POST", "/v1/scores", body, true);
		// Comes before any use of the answer, which belongs to a player or a consent that is gone.
		if (generation != generation_) break;
		if (reply.unknown_player) {
			player_vanished();
			break;
		}
		// These refuse the entry itself, and sending it again would change nothing, so it leaves
		// the queue. Others, such as 503, keep it for a retry.
		const bool refused = reply.status == 400 || reply.status == 404 || reply.status == 413 || reply.status == 422;
		if (!reply.ok && !refused) {
			retry_later();
			break;
		}
		if (refused)
			Log::warning(Text::filled("public board: %s refused %s with %d %s", entry["board"].text(), entry["rules"].text(), reply.status, reply.error));
		sent(entry, reply);
	}
	flushing_ = false;
	// The player may have said yes again while an older answer was still awaited.
	if (generation != generation_) flush();
}

// A score that rose meanwhile stays, to be sent again.
void PublicBoard::sent(const Map& entry, const Reply& reply) {
	// A full queue may have dropped this entry in submit() meanwhile; then another stands in front
	// and has to stay.
	if (!queue.empty() && queue.front() == Value(entry)) queue.erase(queue.begin());
	if (reply.ok) {
		retry_ = RETRY_MIN;
		const Value& best = reply.data["best"];
		// The place belongs to the player's best, which can be above what was just sent: with 55
		// on the board and 40 sent, 55 is kept.
		if (reply.data.is(Value::MAP))
			remember_place(entry["board"].text(), entry["rules"].text(), reply.data, best.is_number() ? best : entry["score"], reply.data["players"]);
	}
	tell();
}

void PublicBoard::retry_later() {
	if (retry_timer_) retry_timer_->stop();
	// The waits double up to RETRY_MAX, and a score that is accepted sets them back to RETRY_MIN.
	retry_timer_ = after(retry_, [this] { flush(); });
	retry_ = std::min(retry_ * 2, RETRY_MAX);
}

void PublicBoard::remember_place(const std::string& board, const std::string& rules, const Value& of, const Value& score, const Value& players) {
	// There is one place for each board: new rules overwrite the old one, and place() gives
	// nothing when the rules differ.
	mine_.set(board, Map{{"rules", rules}, {"rank", of["rank"].whole()}, {"score", score.whole()}, {"players", players.whole()}});
}

Map PublicBoard::place(const std::string& board, const std::string& rules) const {
	const Map& known = mine_[board].map();
	return known["rules"].text() == rules && known["rank"].whole() > 0 ? known : Map();
}

// ---- The player

void PublicBoard::join() {
	joined = asked = true;
	owed_delete = false;
	tell();
	flush();
}

void PublicBoard::decline() {
	asked = true;
	joined = false;
	// An answer that send_all() still waits for is dropped because of this.
	++generation_;
	queue.clear();
	// The token stays until the service has deleted the player, since that request needs it.
	owed_delete = has_player();
	tell();
	flush();
}

Flow<bool> PublicBoard::register_player() {
	// Callers share one request. The wait below relies on make_player() setting registering_
	// before its own first wait.
	if (!has_player() && !registering_) start(make_player());
	co_await until([this] { return !registering_; });
	co_return has_player();
}

Flow<> PublicBoard::make_player() {
	registering_ = true;
	const int generation = generation_;
	const Reply reply = co_await request("POST", "/v1/players", Map());
	// Stands before every way out, or register_player() would wait for ever.
	registering_ = false;
	if (!reply.ok || reply.data["token"].text().empty()) co_return;
	player_id = reply.data["player_id"].text();
	token = reply.data["token"].text();
	player_name = reply.data["name"].text();
	delete_code = reply.data["delete_code"].text();
	// If the player said no while the request ran, generation 3 is now 4 and the new player is to
	// be deleted again; a yes since then keeps it.
	owed_delete = generation != generation_ && !joined;
	tell();
	if (owed_delete) flush();
}

Flow<> PublicBoard::settle_owed() {
	settling_ = true;
	const std::string owed = token;
	Reply reply;
	if (!owed.empty()) reply = co_await request("DELETE", "/v1/players/me", {}, true);
	settling_ = false;
	// 401 means that the service doesn't know the token, so nothing is left to delete.
	const bool settled = owed.empty() || reply.ok || reply.status == 401;
	if (settled) {
		owed_delete = false;
		if (token == owed) forget_player();
		tell();
		// They said yes again in the meantime.
		if (joined && !has_player() && !registering_) start(make_player());
	}
	// join() can clear the debt while the request fails; then scores are due at once, not a retry.
	if (settled || !owed_delete) flush();
	else retry_later();
}

void PublicBoard::forget_player() {
	player_id.clear();
	token.clear();
	player_name.clear();
	delete_code.clear();
	mine_.clear();
}

void PublicBoard::player_vanished() {
	++generation_;
	forget_player();
	queue.clear();
	// The player counts as not asked yet, so submit() goes on queueing until there is an answer.
	joined = asked = false;
	tell();
}

// The question runs in a flow of this node, so it can finish and store its result even if the page
// that asked stops waiting. The shared pointer keeps the answer's place alive for whichever flow
// ends last.
Flow<PublicBoard::Answer> PublicBoard::see_through(Flow<Answer> question) {
	auto answer = std::make_shared<std::optional<Answer>>();
	auto asking = std::make_shared<Flow<Answer>>(std::move(question));
	start([answer, asking]() -> Flow<> { *answer = co_await std::move(*asking); });
	co_await until([there = answer.get()] { return there->has_value(); });
	co_return **answer;
}

Flow<PublicBoard::Answer> PublicBoard::new_name() { return see_through(ask_for_name()); }
Flow<PublicBoard::Answer> PublicBoard::delete_all() { return see_through(ask_for_deletion()); }

Flow<PublicBoard::Answer> PublicBoard::ask_for_name() {
	if (!has_player()) co_return Answer{false, "There's no name to change yet."};
	const Reply reply = co_await request("POST", "/v1/players/me/name", Map(), true);
	if (reply.unknown_player) {
		player_vanished();
		co_return Answer{false, "The boards don't know this phone any more, so there's nothing to rename."};
	}
	const std::string name = reply.data["name"].text();
	if (!reply.ok || name.empty()) co_return Answer{false, "Couldn't reach the boards. Your name is unchanged; try again with signal."};
	player_name = name;
	tell();
	co_return Answer{true, "New name. Your scores came with you."};
}

Flow<PublicBoard::Answer> PublicBoard::ask_for_deletion() {
	++generation_;
	if (has_player()) {
		const Reply reply = co_await request("DELETE", "/v1/players/me", {}, true);
		if (!reply.ok && reply.status != 401) {
			queue.clear();
			joined = false;
			tell();
			co_return Answer{false, "Couldn't reach the boards, so nothing was deleted yet. Nothing more will be sent from this phone; tap "
			                        "DELETE MY SCORES again when you have signal."};
		}
	}
	forget_player();
	queue.clear();
	seen_.clear();
	cache_.clear();
	joined = owed_delete = false;
	// Counts as a no, so submit() takes nothing more until join().
	asked = true;
	tell();
	co_return Answer{true, "Done. Your name and every score are gone from the public boards, and this phone has forgotten them."};
}

// ---- What the boards show

bool PublicBoard::look(const std::string& board, const std::string& rules) {
	// Gives true only when the rules changed since the last look; the first look at a board stores
	// them and gives false.
	const std::string before = seen_[board].text();
	if (before == rules) return false;
	seen_.set(board, rules);
	save();
	return !before.empty();
}

Flow<PublicBoard::Seen> PublicBoard::fetch_board(std::string board, std::string rules) {
	const std::string key = board + "|" + rules, endpoint = Text::filled("/v1/boards/%s?rules=%s", board, rules);
	Reply reply = co_await request("GET", endpoint, {}, has_player());
	// The board can be read without a player, so it is asked for once more without the token.
	if (reply.unknown_player) {
		player_vanished();
		reply = co_await request("GET", endpoint, {});
	}
	// Without a usable answer, the last copy for the same board and rules is given, with false in
	// front.
	if (!reply.ok || !reply.data.is(Value::MAP)) co_return Seen{false, cache_[key]};
	cache_.set(key, reply.data);
	const Value& you = reply.data["you"];
	// mine_ has one place for each board, so a look at other rules than the current ones must not
	// overwrite it.
	if (you.is(Value::MAP) && has_player() && rules == RulesPrint::of(board)) remember_place(board, rules, you, you["score"], reply.data["players"]);
	save();
	co_return Seen{true, reply.data};
}

Flow<PublicBoard::Seen> PublicBoard::fetch_seasons(std::string board, std::string rules) {
	const std::string key = "seasons|" + board;
	const Reply reply = co_await request("GET", Text::filled("/v1/seasons/%s?rules=%s", board, rules), {});
	if (!reply.ok || !reply.data.is(Value::LIST)) co_return Seen{false, cache_[key]};
	cache_.set(key, reply.data);
	save();
	co_return Seen{true, reply.data};
}

// ---- The service

Flow<PublicBoard::Reply> PublicBoard::request(std::string method, std::string endpoint, Value body, bool authenticated) {
	if (UpdateCheck::blocked(base_url + endpoint)) co_return Reply{.error = "blocked"};
	if (authenticated && !has_player()) co_return Reply{.error = "no_player"};
	// The token can change during the wait, so the one that was sent is remembered for the
	// comparison at the end.
	const std::string used = authenticated ? token : "";
	WebRequest asked{.method = method, .url = base_url + endpoint, .headers = {{"Content-Type", "application/json"}, {"Accept", "application/json"}},
	                 .body = body.is_nothing() ? "" : Json::print(body), .most_bytes = MOST_BYTES, .fetches_token = method == "POST"};
	if (authenticated) asked.headers.emplace_back("Authorization", "Bearer " + used);
	const WebAnswer came = co_await Web::ask(asked);

	Value envelope = came.result == WebResult::OK ? Json::parse(came.body).value_or(Value()) : Value();
	Figures::believe(envelope);
	// A page from something in between, such as a Wi-Fi login, has no "ok" and counts as no
	// answer, whatever its status.
	if (!envelope.map().has("ok")) co_return Reply{.error = "no_answer"};
	// Status and envelope must agree: 200 with "ok" false is a failure.
	Reply reply{.ok = came.status >= 200 && came.status < 300 && envelope["ok"].flag(), .status = came.status, .data = envelope["data"],
	            .error = envelope["error"].text(), .message = envelope["message"].text()};
	// A late 401 for a token that was replaced or forgotten mustn't wipe the current player.
	reply.unknown_player = reply.status == 401 && !used.empty() && used == token;
	co_return reply;
}
