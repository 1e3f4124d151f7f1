/*
 * Puts the updater's state into words: one or two in capitals from short_status(), a sentence from
 * status_text(). Both only read the fields and change nothing.
 */
#include "src/online/auto_updater.h"

#include "engine/base/switches.h"
#include "engine/base/text.h"
#include "src/common/store.h"

std::string AutoUpdater::target_label() const {
	if (target_code == 0) return "";
	// Code 57 with the name 1.4 gives "1.4 (57)", without a name "57".
	return target_name.empty() ? Text::of(target_code) : Text::filled("%s (%d)", target_name, target_code);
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
	// READY without `staged` still reads as updating, because offers_install() is false until the
	// installer has the package.
	case WAITING_TAP: return offers_install() ? "UPDATE READY" : "UPDATING";
	// A target code means that a build was already found when it failed.
	case FAILED: return target_code > 0 ? "UPDATE WAITING" : "NOT CHECKED";
	}
	return "";
}

std::string AutoUpdater::status_text() const {
	const std::string target = target_label();
	switch (state) {
	case SOURCE: return "A build run from source doesn't update itself.";
	case STORE: return "Updates come from Google Play.";
	case CHECKING: return "Looking for a newer build.";
	case UP_TO_DATE: return "This is the newest build.";
	// The -1 of an unknown figure is shown as 0%.
	case DOWNLOADING: return Text::filled("Downloading %s in the background: %d%%.", target, std::max(0, download_percent));
	case READY:
		if (!staged) return Text::filled("%s is downloaded. Getting it ready to install.", target);
		return Text::filled(silent ? "%s is ready. It installs when you leave the game from the home page, or tap to install now."
		                           : "%s is ready. Tap to install.", target);
	case WAITING_TAP: return Text::filled("%s is ready. Android wants one tap to install it.", target);
	case INSTALLING: return Text::filled("Installing %s. The game closes; open it again.", target);
	case FAILED: return failure;
	}
	return "";
}

std::string AutoUpdater::stand_in_feed() {
	std::string feed = BuildSettings::get("app/update_feed").text();
	// Only a feed on this device's loopback address gets through, and none in a store build.
	return feed.starts_with("http://127.0.0.1:") && !Store::on() ? feed : "";
}
