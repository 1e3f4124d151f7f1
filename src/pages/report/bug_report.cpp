#include "src/pages/report/bug_report.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "engine/base/json.h"
#include "engine/base/text.h"
#include "engine/geometry/screen.h"
#include "engine/phone/phone.h"
#include "engine/ui/touches.h"
#include "src/common/safe_json.h"
#include "src/common/store.h"
#include "src/online/arcade.h"
#include "src/online/arcade_client.h"
#include "src/online/saves/save_body.h"
#include "src/online/updates/update_check.h"
#include "src/pages/report/report_card.h"

#include <algorithm>

static constexpr int64_t MINUTE = 60000, REST = 400;  // msec
static constexpr double READ_TIME = 1.4;              // seconds for the last line on the card

BugReport::BugReport() : OverPage("BugReport") { set_in_pause(InPause::GOES_ON); }

void BugReport::enter() {
	if (Store::on()) return;
	const Value kept = Json::parse(Files::read(QUEUE_PATH).value_or("")).value_or(Value());
	for (const Value& entry : kept.list())
		if (entry.is(Value::MAP)) queue_.push_back(entry.map().has("report") ? entry : Map{{"report", entry}});
	if (queue_.size() > MAX_WAITING) queue_.erase(queue_.begin(), queue_.end() - MAX_WAITING);
	every(RETRY_SECONDS, [this] { flush(); });
	tree()->scene_changed.connect(*this, [this] { close(); });
}

ArcadeClient* BugReport::linked() const {
	ArcadeClient* client = Arcade::client(*tree());
	return client && client->is_linked() ? client : nullptr;
}

// ---- Opening and closing

bool BugReport::early_touch(const Touch& touch) {
	if (Store::on()) return false;
	if (is_open()) {
		gesture_.reset();
		return false;
	}
	if (gesture_.feed(touch, Clock::msec())) later([this] { open(); });
	// The third finger tells that the others weren't meant for what lies below them.
	if (touch.phase != Touch::PRESS || !gesture_.together()) return false;
	Touches::take_away(*tree());
	return true;
}

void BugReport::notice(Notice notice) {
	if (Store::on() || notice == Notice::KEY) return;
	if (notice == Notice::BACK) {
		if (!is_open()) return;
		take_back();
		return cancel();
	}
	gesture_.reset();
	if (notice == Notice::RESUMED || notice == Notice::FOCUS_IN) later([this] { flush(); });
}

bool BugReport::too_often() {
	const int64_t now = Clock::msec();
	while (!openings_.empty() && now - openings_.front() >= MINUTE) openings_.pop_front();
	if (openings_.size() >= MAX_PER_MINUTE) return true;
	openings_.push_back(now);
	return false;
}

bool BugReport::open() {
	if (Store::on() || is_open() || hidden(*tree()) || Clock::msec() - closed_at_ < REST) return false;
	const OverPage* inbox = named(*tree(), "DuelInbox");
	if ((inbox && inbox->is_open()) || too_often()) return false;

	const std::optional<Picture> screen = Screen::picture();
	picture_ = screen && screen->width > 0 ? std::optional(picture_of(*screen)) : std::nullopt;
	note_context();
	held_.take(*tree());
	if (scene_) Tree::notify(*scene_, Notice::PAUSED);

	card_ = make<ReportCard>(linked() != nullptr, picture_ ? std::make_shared<Texture>(*picture_) : nullptr);
	card_->cancelled.connect(*this, &BugReport::cancel);
	card_->submitted.connect(*this, &BugReport::submit);
	opened();
	return true;
}

void BugReport::note_context() {
	scene_ = tree()->scene();
	game_ = scene_ ? tree()->scene_id().text() : "unknown";
	const std::string machine = scene_ ? scene_->marks()["machine"].text() : "";
	screen_ = machine.empty() ? game_ : game_ + ":" + machine;
	const ArcadeClient* client = linked();
	player_ = client ? client->player_key() : "";
}

void BugReport::close() {
	if (!is_open()) return;
	card_->free();
	card_ = nullptr;
	gesture_.reset();
	closed_at_ = Clock::msec();
	held_.give_back();
	if (scene_ && scene_ == tree()->scene()) Tree::notify(*scene_, Notice::RESUMED);
	closed();
}

// ---- What is sent

Picture BugReport::picture_of(const Picture& screen) {
	const Picture plain = screen.with_channels(3);
	if (plain.width <= PICTURE_WIDTH) return plain;
	return plain.scaled(PICTURE_WIDTH, std::max<int>(1, rounded(double(plain.height) * PICTURE_WIDTH / plain.width)));
}

static std::string trimmed(const std::string& text, size_t most_letters) {
	const char* const BLANK = " \t\r\n";
	const size_t begin = text.find_first_not_of(BLANK);
	if (begin == text.npos) return "";
	const size_t end = text.find_last_not_of(BLANK) + 1;
	size_t at = begin;
	for (size_t letters = 0; letters < most_letters && at < end; ++letters) Text::next_character(text, at);
	return text.substr(begin, std::min(at, end) - begin);
}

static std::string name_in_report(const ArcadeClient* client) {
	return !client ? "unlinked" : client->is_guest() ? "guest" : client->player_name();
}

Map BugReport::build_body(const std::string& text) const {
	const Phone& phone = Phone::here();
	const std::string system = phone.os_name() + " " + phone.os_version(), build = UpdateCheck::version_label();
	const ArcadeClient* client = linked();
	Map body = {
		{"game", Fenk::GAME},
		{"client_report_id", Arcade::new_uuid()},
		{"text", trimmed(text, TEXT_MAX)},
		{"screen", screen_},
		{"build", build},
		{"phone", phone.model() + ", " + system},
		{"details", Map{{"player", name_in_report(client)}, {"game", game_}, {"android", system}, {"build", build},
		                {"save", client ? SaveBody::collect("") : Map()}, {"held", held_games()}}},
		{"log_tail", log_tail()},
		{"taken_at", Arcade::now_iso()},
	};
	if (picture_) {
		body.set("picture_base64", base64(picture_->jpeg(JPEG_QUALITY)));
		body.set("picture_mime", "image/jpeg");
	}
	return body;
}

// Games that were left open: their resume files.
Map BugReport::held_games() const {
	Map held;
	for (const std::string& name : Files::list("")) {
		const bool resumes = name.find("spot") != name.npos || name.find("held") != name.npos;
		if (!resumes || !name.ends_with(".json")) continue;
		if (std::optional<Value> game = Json::parse(Files::read(name).value_or(""))) held.set(name, *game);
	}
	return held;
}

static void mask(std::string& text, const std::string& secret) {
	for (size_t at = 0; !secret.empty() && (at = text.find(secret, at)) != text.npos;) text.replace(at, secret.size(), "[key]");
}

// Platforms log what they like, but the report must be UTF-8.
static std::string readable(const std::string& text) {
	std::string clean;
	for (size_t at = 0; at < text.size();) {
		const size_t from = at;
		const bool good = Text::next_character(text, at) != U'\uFFFD';
		clean += good ? text.substr(from, at - from) : "?";
	}
	return clean;
}

std::string BugReport::log_tail() const {
	const std::string log = Files::read(log_path).value_or("");
	std::string tail = log.substr(log.size() - std::min(log.size(), LOG_TAIL_BYTES));
	if (log.size() > LOG_TAIL_BYTES) {
		const size_t line = tail.find('\n');
		tail = line == tail.npos ? "" : tail.substr(line + 1);
	}
	if (const ArcadeClient* client = Arcade::client(*tree())) mask(tail, client->token);
	return readable(tail);
}

// ---- On its way

static std::string id_of(const Value& entry) { return entry["report"]["client_report_id"].text(); }

// Earlier versions of the app noted no more than the name in the report.
static bool is_of(const ArcadeClient& client, const Value& entry) {
	if (entry.map().has("player")) return entry["player"].text() == client.player_key();
	return entry["report"]["details"]["player"].text() == name_in_report(&client);
}

void BugReport::keep(const Map& entry) {
	queue_.push_back(entry);
	if (queue_.size() > MAX_WAITING) queue_.erase(queue_.begin());
	SafeJson::write(QUEUE_PATH, queue_, false);
}

void BugReport::drop(const std::string& id) {
	std::erase_if(queue_, [&](const Value& entry) { return id_of(entry) == id; });
	SafeJson::write(QUEUE_PATH, queue_, false);
}

void BugReport::submit() {
	if (!is_open() || !card_->may_send()) return;
	const Map entry = {{"player", player_}, {"report", build_body(card_->text())}};
	card_->stop_sending();
	card_->say("Sending...");
	keep(entry);
	start(send_and_tell(entry, card_));
}

Flow<> BugReport::send_and_tell(Map entry, Ref<ReportCard> card) {
	const Outcome outcome = co_await send(entry);
	if (card && card == card_) {
		card->say(outcome == ACCEPTED ? "Sent. Thanks."
		          : outcome == WAITS  ? "Not sent yet. It's saved and goes the next time Fenk answers."
		                              : "Fenk would not take it. Sorry.");
		after(READ_TIME, [this, card] {
			if (card && card == card_) close();
		});
	}
	sent(outcome == ACCEPTED);
}

Flow<BugReport::Outcome> BugReport::send(Map entry) {
	const std::string id = id_of(entry);
	ArcadeClient* client = linked();
	if (!client || !is_of(*client, entry) || std::ranges::count(sending_, id) > 0) co_return WAITS;
	sending_.push_back(id);
	const Fenk::Answer answer = co_await client->request("POST", "/api/arcade/report", entry["report"], true);
	std::erase(sending_, id);
	if (!answer.ok && !answer.refused()) co_return WAITS;
	drop(id);
	co_return answer.ok ? ACCEPTED : REFUSED;
}

void BugReport::flush() {
	if (!flushing_ && !queue_.empty()) start(send_all());
}

// Another player's wait for them.
Flow<> BugReport::send_all() {
	flushing_ = true;
	while (const ArcadeClient* client = linked()) {
		const auto oldest = std::ranges::find_if(queue_, [&](const Value& entry) { return is_of(*client, entry); });
		if (oldest == queue_.end()) break;
		const Map entry = oldest->map();
		const Outcome outcome = co_await send(entry);
		if (outcome != ACCEPTED) break;
	}
	flushing_ = false;
}
