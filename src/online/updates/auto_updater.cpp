#include "src/online/updates/auto_updater.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "src/common/lobby.h"
#include "src/common/safe_json.h"
#include "src/common/store.h"

using Text::filled;

static const std::string PACKAGE = "quorvale-";
// Builds that the installer didn't take: the code, and what the player is told of it.
static const std::string REFUSED = std::string(AutoUpdater::DIR) + "/refused.json";
static constexpr const char* OLDER = "older";  // no newer than this one after all, so there is nothing to tell
static constexpr const char* MARKER = "update-test-marker.txt";

AutoUpdater::~AutoUpdater() = default;

void AutoUpdater::enter() {
	if (!installer) installer = AndroidInstaller::create();
	installer->event.connect(*this, &AutoUpdater::installer_told);
	checked.connect(*this, &AutoUpdater::answered);
	if (Store::on()) state = STORE;
	else if (own_code() <= 0 || !installer->available()) state = SOURCE;
	tidy();
	if (!stand_in_feed().empty()) {
		if (!Files::exists(MARKER)) Files::write_whole(MARKER, filled("first-launch-%d-%d", own_code(), Clock::unix_time()));
		Log::line(filled("UPDATE_TEST build=%d marker=%s", own_code(), Files::read(MARKER).value_or("")));
	}
	check();
}

std::string AutoUpdater::stand_in_feed() {
	const std::string feed = BuildSettings::get("app/update_feed").text();
	return Web::is_loopback(feed) && !Store::on() ? feed : "";
}

// ---- Asking

void AutoUpdater::check(std::string feed_url) {
	if (state == STORE) {
		Log::line("UPDATE shelf: none (store build, updates come from Google Play)");
		return finish({});
	}
	checked_at_ = Clock::msec();
	if (feed_url == default_feed()) {
		if (const std::string local = stand_in_feed(); !local.empty()) {
			feed_url = local;
			local_ok = true;
		} else if (state == SOURCE) {
			feed_url.clear();
		}
	}
	UpdateCheck::check(feed_url);
}

void AutoUpdater::recheck_if_due() {
	const bool busy = state == SOURCE || state == STORE || state == DOWNLOADING || state == INSTALLING || asking();
	if (!busy && (checked_at_ < 0 || Clock::msec() - checked_at_ >= wait_)) check();
}

void AutoUpdater::notice(Notice notice) {
	if (notice == Notice::RESUMED || notice == Notice::FOCUS_IN) recheck_if_due();
}

// Nothing is under way that an answer without news would disturb.
bool AutoUpdater::may_look_again() const {
	return state == CHECKING || state == UP_TO_DATE || (state == FAILED && target.code == 0);
}

void AutoUpdater::answered() {
	if (state == SOURCE || state == STORE) return;
	const std::string outcome = latest.available ? filled("build %d", latest.version_code)
	                            : reached        ? "nothing newer"
	                                             : filled("unreachable (%s)", answer);
	Log::line("UPDATE shelf: " + outcome);
	wait_ = reached ? CHECK_EVERY_MS : RETRY_MS;
	if (!latest.available) {
		if (!may_look_again()) return;
		target = {};
		return reached ? set_state(UP_TO_DATE) : fail("Couldn't reach the update shelf. It looks again later.", News::NO);
	}
	if (latest.sha256.empty() || latest.size == 0 || latest.size > MAX_APK_BYTES)
		return fail(filled("The shelf didn't say what update %d should be, so it isn't downloaded.", latest.version_code), News::NO);
	if (const Value why = refused_builds()[Text::of(latest.version_code)]; !why.is_nothing())
		return why.text() == OLDER ? set_state(UP_TO_DATE) : fail(why.text(), News::NO);
	const bool under_way = state == DOWNLOADING || state == READY || state == WAITING_TAP || state == INSTALLING;
	if (!under_way || target.sha256 != latest.sha256) set_target(latest);
}

void AutoUpdater::set_target(const Offer& offer) {
	download_ = nullptr;
	if (target.code > 0) installer->forget();
	target = {offer.version_code, offer.version_name, offer.sha256, offer.size, offer.url};
	staged = silent = false;
	tidy();
	begin_download();
}

// ---- The package

std::string AutoUpdater::apk_path() const { return filled("%s/%s%d-%s.apk", DIR, PACKAGE, target.code, target.sha256.substr(0, 12)); }

void AutoUpdater::begin_download() {
	Files::make_folder(DIR);
	download_ = std::make_unique<ApkDownload>(target.url, apk_path(), target.size, target.sha256);
	// One that lies there whole is checked again: a damaged one would be refused for good.
	if (Files::exists(apk_path())) Files::rename(apk_path(), download_->part_path());
	download_->local_ok = local_ok;
	download_->start();
	download_percent = -1;
	Log::line(filled("UPDATE downloading %d (%d bytes)", target.code, target.size));
	set_state(DOWNLOADING);
}

void AutoUpdater::frame(double) {
	if (state == INSTALLING && Clock::msec() - installing_since_ >= INSTALL_WAIT_MS) {
		installer->forget();
		staged = false;
		fail("The update didn't go in. It tries again later.", News::NO);
	}
	if (download_ && download_->done()) {
		const ApkDownload::Result result = download_->finish();
		download_ = nullptr;
		downloaded(result);
	} else if (download_) {
		const int percent = static_cast<int>(download_->progress() * 100);
		if (std::exchange(download_percent, percent) != percent) changed();
	}
	// Before a cold start went back into a game there is no updater yet: the home screen makes it.
	const bool at_home = tree()->scene_id() == Lobby::SCENE;
	const bool wanted = state == READY && staged && silent && at_home;
	if (std::exchange(auto_on_, wanted) != wanted) installer->set_auto(wanted);
}

void AutoUpdater::downloaded(const ApkDownload::Result& result) {
	const std::string& reason = result.reason;
	if (result.ok) {
		Log::line(filled("UPDATE downloaded %d, size and sha256 match", target.code));
		stage();
	} else if (reason == "bad_hash" || reason == "bad_size" || reason == "too_big") {
		Log::line(filled("UPDATE refused the download of %d: %s", target.code, reason));
		fail("The update came down damaged and was thrown away. It tries again later.", News::YES, CHECK_EVERY_MS);
	} else {
		Log::line(filled("UPDATE download of %d stopped: %s", target.code, reason));
		fail("The update didn't finish downloading. It picks up where it left off later.");
	}
}

// ---- The installer

void AutoUpdater::stage() {
	staged = false;
	set_state(READY);
	if (!installer->stage(Files::user_path(apk_path()))) fail("Android wouldn't take the update. It tries again later.");
}

void AutoUpdater::installer_told(const Map& event) {
	if (target.code == 0 || state == DOWNLOADING) return;  // of a package that was given up
	const std::string what = event["event"].text();
	if (what == "staged") {
		staged = true;
		silent = event["silent"].flag();
		Log::line(filled("UPDATE staged %d (%s)", target.code, silent ? "installs as the app leaves the home page" : "needs a tap"));
		set_state(READY);
	} else if (what == "refused") {
		refused(event);
	} else if (what == "installing" || what == "success") {
		installing_since_ = Clock::msec();
		set_state(INSTALLING);
	} else if (what == "pending_user_action") {
		set_state(WAITING_TAP);
	} else if (what == "failure") {
		staged = false;
		const std::string message = event["message"].text();
		if (event["reason"].text() == "aborted") fail("Update skipped. It asks again later.");
		else fail(filled("The update didn't install%s. The game is as it was; it tries again later.", message.empty() ? "" : " (" + message + ")"));
	}
}

void AutoUpdater::refused(const Map& event) {
	const std::string reason = event["reason"].text();
	Files::remove(apk_path());
	staged = false;
	if (reason == "older") {
		refuse_build(OLDER);
		target = {};
		wait_ = CHECK_EVERY_MS;
		set_state(UP_TO_DATE);
	} else if (reason == "missing") {
		fail("The downloaded update went missing. It downloads again later.");
	} else {
		const std::string why = event["message"].text("The update isn't this game's.") + " Not installing it.";
		refuse_build(why);
		fail(why);
	}
}

bool AutoUpdater::install_now() {
	if (state == WAITING_TAP) return installer->confirm() || installer->install_now();
	return state == READY && staged && installer->install_now();
}

// ---- What is kept

// Only the target's package and its beginning stay, and nothing that this build has outgrown.
void AutoUpdater::tidy() const {
	const std::string wanted = target.code > 0 ? apk_path() : "";
	for (const std::string& name : Files::list(DIR)) {
		if (!name.starts_with(PACKAGE)) continue;
		const std::string path = std::string(DIR) + "/" + name;
		const bool outgrown = own_code() > 0 && std::atoll(name.c_str() + PACKAGE.size()) <= own_code();
		const bool other = !wanted.empty() && path != wanted && path != wanted + ".part";
		if (outgrown || other) Files::remove(path);
	}
}

Map AutoUpdater::refused_builds() const { return SafeJson::read(REFUSED).map(); }

void AutoUpdater::refuse_build(const std::string& why) const {
	Map all = refused_builds();
	all.set(Text::of(target.code), why);
	Files::make_folder(DIR);
	SafeJson::write(REFUSED, all, false);
}

void AutoUpdater::set_state(State to) {
	state = to;
	line.clear();
	news_.clear();
	changed();
}

void AutoUpdater::fail(const std::string& why, News news, int64_t wait) {
	wait_ = wait;
	line = why;
	state = FAILED;
	if (news == News::YES) news_ = why;
	Log::line("UPDATE failed: " + why);
	changed();
}

// ---- Words

std::string AutoUpdater::target_label() const {
	if (target.code == 0) return "";
	return target.name.empty() ? Text::of(target.code) : filled("%s (%d)", target.name, target.code);
}

std::string AutoUpdater::short_status() const {
	switch (state) {
	case SOURCE:
	case STORE: return "";
	case CHECKING: return "CHECKING";
	case UP_TO_DATE: return "UP TO DATE";
	case DOWNLOADING:
	case INSTALLING: return "UPDATING";
	case READY:
	case WAITING_TAP: return offers_install() ? "UPDATE READY" : "UPDATING";
	case FAILED: return target.code > 0 ? "UPDATE WAITING" : "NOT CHECKED";
	}
	return "";
}

std::string AutoUpdater::status_text() const {
	const std::string label = target_label();
	switch (state) {
	case SOURCE: return "A build run from source doesn't update itself.";
	case STORE: return "Updates come from Google Play.";
	case CHECKING: return "Looking for a newer build.";
	case UP_TO_DATE: return "This is the newest build.";
	case DOWNLOADING: return filled("Downloading %s in the background: %d%%.", label, std::max(0, download_percent));
	case READY:
		if (!staged) return filled("%s is downloaded. Getting it ready to install.", label);
		return filled(silent ? "%s is ready. It installs when you leave the game from the home page, or tap to install now."
		                     : "%s is ready. Tap to install.", label);
	case WAITING_TAP: return filled("%s is ready. Android wants one tap to install it.", label);
	case INSTALLING: return filled("Installing %s. The game closes; open it again.", label);
	case FAILED: return line;
	}
	return "";
}
