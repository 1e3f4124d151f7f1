// Whose phone this is, and how it asks.

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "engine/phone/phone.h"
#include "src/common/safe_json.h"
#include "src/online/arcade_client.h"
#include "src/online/figures.h"
#include "src/online/saves/game_record.h"
#include "src/online/saves/save_sync.h"
#include "src/online/saves/set_aside.h"

#include <sys/stat.h>

static constexpr double ANSWER_WITHIN = 8, POLL_EVERY = 3;  // seconds
static constexpr int64_t CODE_LASTS = 11 * 60 * 1000;       // msec; a little longer than the service says
static constexpr int64_t LONG_AGO = -1'000'000'000;

ArcadeClient::ArcadeClient() : Node("ArcadeClient"), sync(make<SaveSync>(*this)), progress_at_(LONG_AGO), back_at_(LONG_AGO) {
	set_in_pause(InPause::GOES_ON);
	sync.restored.connect(*this, [this](const std::string& line) { restored(line); });
	sync.replaced.connect(*this, [this](const std::vector<std::string>& kinds) { replaced(kinds); });
}

std::string ArcadeClient::key_of(const Value& id) {
	if (id.is(Value::INT)) return Text::of(id.whole());
	return id.is_number() ? Text::of(id.real()) : id.text();
}

std::string ArcadeClient::device_name() {
	const std::string model = Phone::here().model();
	return model.empty() || model == "Unknown device" ? "Quorvale phone" : "Quorvale on " + model;
}

// ---- Files

static List maps_of(const Value& list) {
	List maps;
	for (const Value& item : list.list())
		if (item.is(Value::MAP)) maps.push_back(item);
	return maps;
}

static List runs_in(const std::string& path) {
	List runs = maps_of(SafeJson::read(path));
	for (Value& run : runs)
		for (const char* figure : {"rounds_cleared", "coins_won"}) run.as<Map>()->set(figure, Figures::of(run[figure]));
	return runs;
}

static std::vector<std::string> texts_of(const Value& list) {
	std::vector<std::string> texts;
	for (const Value& item : list.list())
		if (item.is_text()) texts.push_back(item.text());
	return texts;
}

void ArcadeClient::load_files() {
	// One of the files holds the token: from here on, what this process writes is for its own user's eyes.
	umask(S_IRWXG | S_IRWXO);
	const Value link = SafeJson::read(link_path);
	token = link["token"].text();
	player = link["player"].map();
	days_of_ = link["days_of"].text(player_key());
	seen_news_ = texts_of(link["seen_news"]);
	for (std::string& seen : seen_news_)
		if (seen.find(READS) == seen.npos) seen = days_of_ + READS + seen;  // earlier versions didn't note who
	players_ = maps_of(link["players"]);
	take_news(link["news_inbox"].list());
	played_dates = texts_of(link["played_dates"]);
	daily_started = link["daily_started"].text();
	duel_here = link["duel_here"].text();
	called_off_ = link["called_off"].map();
	queue_owner = link["queue_owner"].text();
	refused = maps_of(link["refused"]);

	queue = runs_in(queue_path);
	if (queue_owner.empty()) queue_owner = player_key();
	if (queue_owner.empty() && !is_linked()) set_queue_aside(aside());  // nobody's: the next player would send them
	sync.load();
}

void ArcadeClient::save_link() {
	SafeJson::keep(link_path, Map{{"token", token},
	                              {"player", player},
	                              {"seen_news", List(seen_news_.begin(), seen_news_.end())},
	                              {"news_inbox", news},
	                              {"players", players_},
	                              {"played_dates", List(played_dates.begin(), played_dates.end())},
	                              {"daily_started", daily_started},
	                              {"days_of", days_of_},
	                              {"duel_here", duel_here},
	                              {"called_off", called_off_},
	                              {"queue_owner", queue_owner},
	                              {"refused", refused}});
}

void ArcadeClient::save_queue() { SafeJson::keep(queue_path, queue); }

// ---- Asking

Flow<Fenk::Answer> ArcadeClient::request(std::string method, std::string path, Value body, bool authed) {
	Fenk::Answer told{.error = "unlinked", .unlinked = true};
	if (authed && !is_linked()) co_return told;
	// A process that nobody sees, like a test, never asks strangers.
	told = {.error = "no_request"};
	if (!has_display() && !Web::is_loopback(base_url)) co_return told;

	const std::string sent_with = authed ? token : "";
	const WebRequest request = Fenk::request({base_url, sent_with}, method, path, body, ANSWER_WITHIN);
	const WebAnswer answer = co_await Web::ask(request);
	told = Fenk::read(answer);
	if (!authed) co_return told;
	if (told.token_invalid()) revoke(sent_with);
	if (token != sent_with) {
		const int status = told.status;
		told = {.status = status == 401 ? status : 0, .error = "unlinked", .unlinked = true};
	}
	co_return told;
}

// ---- Linking

void ArcadeClient::begin_pairing() {
	code_ran_out = false;
	start(pair(++pairing_));
}

Flow<> ArcadeClient::pair(int round) {
	const Value hello = Map{{"game", Fenk::GAME}, {"device_name", device_name()}};
	const Fenk::Answer begun = co_await request("POST", "/api/arcade/pair/start", hello);
	if (round != pairing_) co_return;
	if (!begun.ok || !begun.data.map().has("code")) co_return pair_failed("Fenk did not answer. Check your signal and try again.");
	const int64_t until = Clock::msec() + CODE_LASTS;
	const Value ours = Map{{"poll_token", begun.data["poll_token"].text()}};
	pairing_code(begun.data["code"].text(), begun.data["expires_at"].text());

	std::string failure;
	while (failure.empty()) {
		co_await seconds(POLL_EVERY);
		if (round != pairing_) co_return;
		const Fenk::Answer answer = co_await request("POST", "/api/arcade/pair/poll", ours);
		if (round != pairing_) co_return;
		failure = pair_answered(answer);
		if (round != pairing_) co_return;  // it is linked
		code_ran_out = failure.empty() && (answer.data["status"].text() == "expired" || Clock::msec() > until);
		if (code_ran_out) failure = "That code ran out. Ask for a new one.";
	}
	pair_failed(failure);
}

// Why it can't go on; nothing while the code may still be confirmed, and once the phone is linked.
std::string ArcadeClient::pair_answered(const Fenk::Answer& answer) {
	if (!answer.ok) return Fenk::is_final(answer.status) ? "Fenk turned the code down. Try again." : "";
	if (answer.data["status"].text() != "paired") return "";
	const std::string key = answer.data["token"].text();
	if (key.empty()) return "Fenk linked the phone but sent no key. Try again.";
	adopt(key, answer.data["player"].map());
	return "";
}

void ArcadeClient::adopt(const std::string& new_token, const Map& new_player) {
	const std::string before = player_key();
	token = new_token;
	player = new_player;
	if (player_key() != before) news.clear();
	if (!days_of_.empty() && days_of_ != player_key()) {
		played_dates.clear();
		daily_started.clear();
	}
	days_of_ = player_key();
	if (queue_owner != player_key()) set_queue_aside(aside().until_back());
	queue_owner = player_key();
	cancel_pairing();
	save_link();
	linked(player);
	start([this]() -> Flow<> {
		co_await sync.change_hands();
		co_await catch_up();
	});
}

static constexpr const char* QUEUE = "quorvale_queue.json";

SetAside ArcadeClient::aside() const { return SetAside(sync.folder, queue_owner.empty() ? "nobody" : queue_owner); }

// The queue's file is moved as a whole, and until then the link's file names the player whose runs it holds: no sudden end
// leaves them to the next one.
void ArcadeClient::set_queue_aside(const SetAside& place) {
	if (!queue.empty() && !place.move(QUEUE)) Files::rename(queue_path, Files::free_name(queue_path));
	queue.clear();
}

// What another player's link kept from being sent.
void ArcadeClient::take_queue_back() {
	if (!is_linked()) return;
	for (const SetAside& waiting : aside().waiting()) {
		const std::string file = waiting.path() + "/" + QUEUE;
		for (const Value& run : runs_in(file))
			if (!is_queued(run.map())) queue.push_back(run);
		if (SafeJson::keep(queue_path, queue)) Files::remove(file);
	}
}

void ArcadeClient::unlink() {
	if (!is_linked()) return;
	GameRecords::tell_unlinked();
	forget_link(true);
}

void ArcadeClient::revoke(const std::string& refused_token) {
	if (is_linked() && token == refused_token) forget_link(false);
}

void ArcadeClient::forget_link(bool with_queue) {
	cancel_pairing();
	if (is_guest()) sync.guest_leaves();
	token.clear();
	player.clear();
	news.clear();
	players_.clear();
	state.clear();
	state_fresh = false;
	duel.clear();
	duel_here.clear();
	sync.forget();
	live.clear();
	live_updated();
	save_link();
	save_queue();
	if (with_queue) set_queue_aside(aside());
	unlinked();
	queue_changed();
	start(sync.change_hands());
}

// ---- Bringing things up to date

static constexpr int64_t BACK_GAP = 2000;  // msec
static constexpr double BACK_TRIES[] = {0.5, 1, 2, 4, 8};  // seconds; a phone that wakes has no signal at first

void ArcadeClient::start() { start(catch_up()); }

Flow<> ArcadeClient::catch_up() {
	take_queue_back();
	sync.settle_owner();
	co_await send_runs();
	co_await fetch_state();
	co_await sync.bring();
}

Flow<> ArcadeClient::settle_before_game(double most_seconds) {
	if (!is_linked()) co_return;
	const std::shared_ptr<FlowRun> run = start(catch_up());
	// g++ 12 destroys what a lambda owns twice when it is made inside a co_await: it borrows.
	co_await until([this, run = run.get()] { return run->finished() && !sync.busy(); }, most_seconds);
}

void ArcadeClient::notice(Notice notice) {
	if (notice == Notice::PAUSED) SafeJson::write_owed();
	if ((notice != Notice::RESUMED && notice != Notice::FOCUS_IN) || std::exchange(coming_back_, true)) return;
	start(come_back());
}

Flow<> ArcadeClient::come_back() {
	co_await next_frame();
	if (is_linked() && Clock::msec() - back_at_ >= BACK_GAP) {
		back_at_ = Clock::msec();
		bool heard = co_await fetch_state();
		for (double wait : BACK_TRIES) {
			if (heard || !is_linked()) break;
			co_await seconds(wait);
			heard = co_await fetch_state();
		}
		flush();
		sync.pull();
	}
	coming_back_ = false;
	came_back();
}
