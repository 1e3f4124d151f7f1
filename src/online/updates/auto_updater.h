#pragma once

#include "src/online/updates/apk_download.h"
#include "src/online/updates/update_check.h"
#include "src/online/updates/update_installer.h"

// Keeps the app up to date by itself: asks the feed, fetches a newer package in the background, hands it to the
// phone's installer, and has the words for all of that. A child of the tree's root, found by Arcade::updater.
// It asks when it starts and when the player comes back to the app, never in between.
class AutoUpdater : public UpdateCheck {
public:
	AutoUpdater() : UpdateCheck("AutoUpdater") { set_in_pause(InPause::GOES_ON); }
	~AutoUpdater() override;

	static constexpr const char* DIR = "updates";
	static constexpr int64_t CHECK_EVERY_MS = 3 * 3600 * 1000, RETRY_MS = 10 * 60 * 1000, INSTALL_WAIT_MS = 3 * 60 * 1000;
	static constexpr int64_t MAX_APK_BYTES = 512 << 20;

	// Set before it enters the tree; the phone's own otherwise.
	std::unique_ptr<UpdateInstaller> installer;

	// SOURCE (no release, or no installer on this phone) and STORE never update by themselves.
	enum State { SOURCE, STORE, CHECKING, UP_TO_DATE, DOWNLOADING, READY, WAITING_TAP, INSTALLING, FAILED };
	State state = CHECKING;
	std::string line;  // why it failed
	// The build that it fetches; without a code there is none.
	struct Target {
		int64_t code = 0;
		std::string name, sha256;
		int64_t size = 0;
		std::string url;
	} target;
	bool staged = false;        // the package is with the installer,
	bool silent = false;        // which needs no tap for it
	int download_percent = -1;  // -1: no figure yet
	Signal<> changed;

	void check(std::string feed_url = default_feed()) override;
	void recheck_if_due();

	bool offers_install() const { return (state == READY && staged) || state == WAITING_TAP; }
	bool install_now();  // false when there is nothing to install
	std::string target_label() const;
	std::string short_status() const;
	std::string status_text() const;
	// A line for the player, until it has been read.
	const std::string& news() const { return news_; }
	void news_read() { news_.clear(); }
	std::string apk_path() const;

	// The feed of a test on this computer; mostly empty.
	static std::string stand_in_feed();

protected:
	void enter() override;
	void leave() override { download_ = nullptr; }
	void frame(double delta) override;
	void notice(Notice notice) override;

private:
	std::unique_ptr<ApkDownload> download_;
	std::string news_;
	bool auto_on_ = false;  // the installer may go ahead as the app is left
	int64_t checked_at_ = -1, wait_ = CHECK_EVERY_MS, installing_since_ = 0;  // msec

	void answered();
	void set_target(const Offer& offer);
	void begin_download();
	void downloaded(const ApkDownload::Result& result);
	void stage();
	void installer_told(const Map& event);
	void refused(const Map& event);

	void set_state(State to);
	enum class News { YES, NO };
	void fail(const std::string& why, News news = News::YES, int64_t wait = RETRY_MS);
	bool may_look_again() const;
	void tidy() const;
	Map refused_builds() const;
	void refuse_build(const std::string& why) const;
};
