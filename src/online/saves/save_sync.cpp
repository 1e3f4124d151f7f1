#include "src/online/saves/save_sync.h"

#include "engine/base/clock.h"
#include "engine/base/fields.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/tree/tree.h"
#include "src/common/games.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/common/settings.h"
#include "src/online/arcade_client.h"
#include "src/online/saves/save_body.h"

#include <ctime>

static constexpr double AFTER_WRITE = 3, REGULARLY = 30;  // seconds

// What comes from another thread or after a frame finds out by itself whether this is still there.
static std::function<void()> while_alive(const Object& owner, std::function<void()> call) {
	return [life = owner.life(), call = std::move(call)] {
		if (life->alive) call();
	};
}

SaveSync::SaveSync(ArcadeClient& client)
	: Node("SaveSync"), client_(client), sender_([this] { on_main(while_alive(*this, [this] { sent(); })); }) {}

SaveSync::~SaveSync() { writing_cache_.wait(); }

void SaveSync::enter() {
	every(REGULARLY, [this] { push(); });
	SafeJson::wrote.connect(*this, [this](const std::string& path) {
		if (std::this_thread::get_id() == main_) heard(path);
		else on_main(while_alive(*this, [this, path] { heard(path); }));
	});
}

// ---- Whose saves these are

bool SaveSync::active() const { return client_.is_linked(); }
bool SaveSync::mine() const { return !copy_.owner.empty() && copy_.owner == client_.player_key(); }
bool SaveSync::holding() const {
	return copy_.restore_waiting || (!saves_of_.empty() && !copy_.owner.empty() && saves_of_ != copy_.owner);
}
bool SaveSync::game_open() const { return in_tree() && !tree()->scene_id().empty() && tree()->scene_id() != Lobby::SCENE; }
std::string SaveSync::today() const { return client_.state_fresh ? client_.state["daily"]["date"].text() : ""; }

std::string SaveSync::owner_path() const { return cache_path.substr(0, cache_path.rfind('.')) + "_owner.json"; }

void SaveSync::keep() {
	keep_owner();
	in_order([path = cache_path, record = Fields::save(copy_)] { SafeJson::write(path, record, false); });
}

// The cache may be large, and no frame waits for it.
void SaveSync::in_order(std::function<void()> work) {
	writing_cache_ = Workers::start("cloud copy", [before = writing_cache_, work = std::move(work)] {
		before.wait();
		work();
	});
}

void SaveSync::load() {
	copy_ = {};
	Fields::restore(copy_, SafeJson::read(cache_path).map());
	saves_of_ = SafeJson::read(owner_path())["owner"].text(copy_.owner);
	if (!active() || !mine() || holding() || copy_.remote.empty()) return;
	const Map here = SaveBody::collect(folder);
	const Map whole = SaveBody::merge(here, copy_.remote, today());
	healed = !SaveBody::changed(here, whole).empty();
	write(here, whole);
}

// Whose saves these are stays known, so that another player's link sets them aside.
void SaveSync::forget() {
	keep_owner();
	copy_ = {};
	untold.clear();
	in_order([path = cache_path] { Files::remove(path); });
}

void SaveSync::own_saves() {
	if (std::exchange(saves_of_, copy_.owner) == copy_.owner) return;
	owner_kept_ = false;
	keep_owner();
}

// While the disk is full there is no file, and they are the cloud copy's owner's: with the old one they would be set
// aside as somebody else's.
void SaveSync::keep_owner() {
	if (owner_kept_) return;
	owner_kept_ = SafeJson::write(owner_path(), Map{{"owner", saves_of_}}, false);
	if (!owner_kept_) Files::remove(owner_path());
}

// Another player's saves are never deleted. The settings stay with the phone as well. False while a save is still here.
bool SaveSync::set_aside() {
	const std::string aside = SaveBody::file_in(folder, "set_aside/" + Files::safe_name(saves_of_));
	Files::make_folder(aside);
	auto move = [&](const std::string& name, bool (*how)(std::string_view, std::string_view)) {
		const std::string file = SaveBody::file_in(folder, name);
		if (!name.empty() && Files::exists(file)) how(file, Files::free_name(aside + "/" + name));
	};
	for (const GameRecord& game : GameRecords::all()) {
		move(game.save, game.id == GameRecords::SETTINGS ? Files::copy : Files::rename);
		move(game.resume, Files::rename);
	}
	move(Games::OPEN_GAME_FILE, Files::rename);
	auto is_here = [this](const GameRecord& game) { return game.id != GameRecords::SETTINGS && Files::exists(SaveBody::file_in(folder, game.save)); };
	if (std::ranges::any_of(GameRecords::all(), is_here)) return false;
	Log::line("SAVE_SET_ASIDE " + aside);
	return true;
}

// False when a save couldn't be written: the disk is full, say.
bool SaveSync::write(const Map& before, const Map& after) {
	bool written = true;
	writing_ = true;
	for (const GameRecord& game : GameRecords::all()) {
		if (!after.has(game.id) || SaveBody::same(before[game.id], after[game.id])) continue;
		written = SafeJson::write(SaveBody::file_in(folder, game.save), after[game.id]) && written;
		if (game.id != GameRecords::SETTINGS) continue;
		Settings::forget();
		Settings::apply();
	}
	writing_ = false;
	return written;
}

// ---- Sending

void SaveSync::heard(const std::string& path) {
	auto is_save = [&](const GameRecord& game) { return Files::user_path(SaveBody::file_in(folder, game.save)) == Files::user_path(path); };
	if (writing_ || !active() || std::ranges::none_of(GameRecords::all(), is_save)) return;
	if (away_) return send(true);
	if (soon_) soon_->restart();
	else soon_ = after(AFTER_WRITE, [this] {
		soon_ = nullptr;
		push();
	});
}

void SaveSync::notice(Notice notice) {
	if (notice == Notice::PAUSED) away_ = true;
	if (notice == Notice::RESUMED || notice == Notice::FOCUS_IN) away_ = false;
	if (notice == Notice::PAUSED || notice == Notice::FOCUS_OUT) send(true);
}

void SaveSync::push() {
	if (!active()) return;
	if (pulling_) push_after_ = true;
	else if (mine()) send(false);
	else pull();
}

void SaveSync::send(bool leaving) {
	sent();
	if (!active() || !mine() || holding()) return;
	++sends_;
	sender_.send({client_.link(), folder, today(), copy_, leaving});
}

// Takes what the last send came to. Nobody may have had the time for it while the app was away.
void SaveSync::sent() {
	const std::optional<SaveSender::Outcome> outcome = sender_.take();
	if (!outcome || outcome->link != client_.link()) return;
	if (outcome->answer.token_invalid()) return client_.revoke(outcome->link.token);
	conflict_ = outcome->conflict && !conflict_;  // a second one in a row waits for the next send
	if (!outcome->asked) return;
	copy_ = outcome->copy;
	keep();
	if (conflict_) pull();
}

// ---- Bringing back

// An answer that was under way while something was sent may be older than that; then it is asked for once more.
Flow<> SaveSync::bring() {
	if (!active() || std::exchange(pulling_, true)) co_return;
	const std::string path = std::string("/api/arcade/save?game=") + Fenk::GAME;
	Fenk::Answer answer{.error = "unlinked"};
	for (int sends = -1; active() && (sends != sends_ || answer.error == "unlinked");) {
		co_await until([this] {
			sent();
			return !sender_.busy();
		});
		sends = sends_;
		answer = co_await client_.request("GET", path, {}, true);
	}
	pulling_ = false;
	if (!active()) co_return;
	if (answer.ok && answer.data.is(Value::MAP)) {
		take(answer.data.map());
	} else {
		copy_.failed(Clock::unix_time(), answer.status);
		keep();
	}
	if (std::exchange(push_after_, false)) push();
}

void SaveSync::take(const Map& answer) {
	const bool whole = mine() && (copy_.restore_waiting || answer["restored_revision"].whole() > copy_.revision);
	copy_.owner = client_.player_key();
	copy_.revision = std::max<int64_t>(0, answer["revision"].whole());
	copy_.remote = answer["save"].map();
	copy_.sent = SaveBody::print_of(copy_.remote);
	copy_.restore_waiting = whole;
	if (game_open()) {
		if (saves_of_.empty()) own_saves();
		keep();
		return send(false);
	}

	if (!saves_of_.empty() && saves_of_ != copy_.owner && !set_aside()) return keep();
	own_saves();
	const Map before = SaveBody::collect(folder);
	Map after = whole ? SaveBody::brought_back(before, copy_.remote) : SaveBody::merge(before, copy_.remote, today());
	if (!whole && client_.state_fresh && !answer.has("restored_revision"))
		after = SaveBody::merge(after, SaveBody::from_house(client_.state, copy_.owner), today());
	bring_in(before, after, whole);
	send(false);
}

// Games that were left open are removed before an older copy takes their saves' place: a sudden end leaves none that
// is ahead of its save.
void SaveSync::bring_in(const Map& before, const Map& after, bool whole) {
	const std::vector<std::string> kinds = whole ? SaveBody::changed(before, after) : std::vector<std::string>();
	for (const GameRecord& game : GameRecords::all())
		if (!game.resume.empty() && std::ranges::count(kinds, game.id)) Files::remove(SaveBody::file_in(folder, game.resume));
	if (!write(before, after)) return keep();
	copy_.restore_waiting = false;
	const int64_t now = Clock::unix_time();
	if (SaveBody::same(after, copy_.remote)) copy_.saved(now);
	if (whole) copy_.restored_at = now;
	keep();

	std::string line = SaveBody::line_for(SaveBody::gains(before, after));
	if (whole) {
		replaced(kinds);
		line = Text::filled("Back from Fenk: your save from %s.", when_text(now, now, Clock::zone_minutes()));
	}
	if (!line.empty()) {
		untold = line;
		restored(line);
	}
}

// ---- Telling

std::string SaveSync::saved_line() const {
	if (!active()) return "";
	const bool failed = copy_.failed_at > 0;
	if (copy_.saved_at == 0) return failed ? Text::filled("Not saved to Fenk yet: %s.", copy_.failed_why) : "Not saved to Fenk yet.";
	const std::string line = Text::filled("Saved to Fenk %s.", ago_text(copy_.saved_at, Clock::unix_time(), Clock::zone_minutes()));
	return failed ? line + Text::filled(" The last try failed: %s.", copy_.failed_why) : line;
}

std::string SaveSync::ago_text(int64_t moment, int64_t now, int zone_minutes) {
	const int64_t passed = now - moment;
	if (passed < 60) return "just now";
	if (passed >= 3600) return when_text(moment, now, zone_minutes);
	return Text::filled(passed < 120 ? "%d minute ago" : "%d minutes ago", passed / 60);
}

std::string SaveSync::when_text(int64_t moment, int64_t now, int zone_minutes) {
	auto calendar = [&](int64_t at) {
		const std::time_t shifted = at + zone_minutes * 60;
		std::tm parts{};
		gmtime_r(&shifted, &parts);
		return parts;
	};
	const std::tm then = calendar(moment), here = calendar(now);
	std::string minutes = std::to_string(then.tm_min);
	if (minutes.size() < 2) minutes = "0" + minutes;
	const std::string clock = Text::filled("%d:%s %s", then.tm_hour % 12 == 0 ? 12 : then.tm_hour % 12, minutes, then.tm_hour < 12 ? "am" : "pm");
	if (then.tm_year == here.tm_year && then.tm_yday == here.tm_yday) return "today at " + clock;
	static constexpr const char* MONTHS[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
	return Text::filled("%s %d, %s", MONTHS[then.tm_mon], then.tm_mday, clock);
}
