#include "src/online/updates/auto_updater.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/phone/scripted_phone.h"
#include "engine/tree/tree.h"
#include "src/common/lobby.h"
#include "src/common/store.h"
#include "tests/support/small_disk.h"
#include "tests/support/user_folder.h"
#include "tools/services/service_stand_in.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <thread>

using testing::Contains, testing::ElementsAre, testing::IsEmpty;

TEST(AutoUpdater, SaysHowFarItIs) {
	AutoUpdater updater;
	EXPECT_EQ(updater.short_status(), "CHECKING");
	// With no target known, a failure means that nothing was checked; once the target has a code,
	// the same state reads as an update that waits.
	updater.state = AutoUpdater::FAILED;
	EXPECT_EQ(updater.short_status(), "NOT CHECKED");
	updater.target.code = 12;
	EXPECT_EQ(updater.target_label(), "12");
	EXPECT_EQ(updater.short_status(), "UPDATE WAITING");
	updater.target.name = "1.2";

	struct Row {
		AutoUpdater::State state;
		bool staged, silent;
		const char *brief, *text;
	};
	for (const Row& row : {
			 Row{AutoUpdater::DOWNLOADING, false, false, "UPDATING", "Downloading 1.2 (12) in the background: 0%."},
			 {AutoUpdater::READY, false, false, "UPDATING", "1.2 (12) is downloaded. Getting it ready to install."},
			 {AutoUpdater::READY, true, false, "UPDATE READY", "1.2 (12) is ready. Tap to install."},
			 {AutoUpdater::READY, true, true, "UPDATE READY", "1.2 (12) is ready. It installs when you leave the game from the home page, or tap to install now."},
			 {AutoUpdater::WAITING_TAP, false, false, "UPDATE READY", "1.2 (12) is ready. Android wants one tap to install it."},
			 {AutoUpdater::STORE, false, false, "", "Updates come from Google Play."},
		 }) {
		updater.state = row.state;
		updater.staged = row.staged;
		updater.silent = row.silent;
		EXPECT_EQ(updater.short_status(), row.brief);
		EXPECT_EQ(updater.status_text(), row.text);
		// The install offer must go along with the short status: a downloaded package that isn't
		// staged yet still reads UPDATING and offers nothing.
		EXPECT_EQ(updater.offers_install(), std::string(row.brief) == "UPDATE READY");
	}
}

namespace {

constexpr const char* SOON = " It tries again later.";

// Build 100 on an Android phone, with build 101 on the feed.
class AutoUpdaterTest : public testing::Test {
protected:
	UserFolder folder;
	ServiceStandIn service;
	std::shared_ptr<ScriptedPhone> phone = std::make_shared<ScriptedPhone>();
	std::shared_ptr<PhonePlugin> plugin;
	Tree tree;
	AutoUpdater* updater = nullptr;

	AutoUpdaterTest() {
		Clock::take("2026-03-12");
		service.start();
		Phone::set(phone);
		plugin = phone->add_plugin("QuorvaleUpdater");
		for (const char* call : {"stage", "installNow", "confirm"}) phone->answer(std::string("QuorvaleUpdater.") + call, true);
		BuildSettings::set("app/version_code", 100);
		BuildSettings::set("app/update_feed", service.url() + "/app/release/latest?channel=quorvale");
		Files::write_whole("package", std::string(300000, 'p'));
		publish();
	}
	~AutoUpdaterTest() override {
		BuildSettings::clear();
		Phone::set(nullptr);
		Clock::release();
		Store::reset();
	}
	// and_more overrides what the feed promises about the package, such as its size or hash,
	// without changing the file itself.
	void publish(const std::string& and_more = "") { EXPECT_EQ(service.tell("publish " + Files::user_path("package") + " 101 1.1 " + and_more), "ok"); }
	// Kept out of the constructor so that a test can change the feed, the disk or the phone first.
	// The tree owns the updater.
	void start() { updater = &tree.root().make<AutoUpdater>(); }
	void step() {
		tree.step(1 / 60.0);
		std::this_thread::sleep_for(std::chrono::milliseconds(1));
	}
	bool reaches(AutoUpdater::State state) {
		// The state is looked at between steps, so one that comes and goes within a step is
		// missed; a state already there returns at once.
		for (int i = 0; i < 5000 && updater->state != state; ++i) step();
		return updater->state == state;
	}
	void come_back_after(double minutes) {
		Clock::advance(minutes * 60);
		tree.notify(Notice::RESUMED);
		// Fifty steps give an unwanted request real time to arrive, so that a count that hasn't
		// moved means something.
		for (int i = 0; i < 50; ++i) step();
	}
	void installer_says(const Map& event) {
		plugin->tell("update_event", {Json::print(event)});
		step();
		step();
	}
	int fetched() { return service.calls("GET /app/release/package.apk"); }
	std::vector<std::string> kept() {
		std::vector<std::string> names = Files::list(AutoUpdater::DIR);
		// Left out so that an empty list means that no package and no part is left.
		std::erase(names, "refused.json");
		return names;
	}
};

}  // namespace

TEST_F(AutoUpdaterTest, FetchesANewerBuildAndInstallsItFromHome) {
	Files::make_folder(AutoUpdater::DIR);
	// A package of the running build, a part of an older one and a package of a newer one that the
	// feed doesn't offer: all three have to go.
	for (const char* old : {"quorvale-100-aaa.apk", "quorvale-99-bbb.apk.part", "quorvale-102-ccc.apk"}) Files::write_whole(std::string("updates/") + old, "old");
	start();
	ASSERT_TRUE(reaches(AutoUpdater::READY)) << updater->status_text();
	EXPECT_THAT(kept(), ElementsAre(std::filesystem::path(updater->apk_path()).filename().string()));
	EXPECT_THAT(phone->calls("QuorvaleUpdater.stage"), ElementsAre("QuorvaleUpdater.stage(" + Files::user_path(updater->apk_path()) + ")"));
	EXPECT_FALSE(updater->offers_install());
	EXPECT_FALSE(updater->install_now());

	installer_says({{"event", "staged"}, {"silent", true}});
	EXPECT_TRUE(updater->offers_install());
	EXPECT_THAT(phone->calls("QuorvaleUpdater.setAuto"), IsEmpty()) << "not while a game is open";
	// The silent install is armed on entering the lobby and disarmed on leaving it, so the phone
	// sees true and then false.
	tree.change_scene(Lobby::SCENE, [] { return std::make_unique<Node>(); });
	step();
	step();
	tree.change_scene("jar", [] { return std::make_unique<Node>(); });
	step();
	step();
	EXPECT_THAT(phone->calls("QuorvaleUpdater.setAuto"), ElementsAre("QuorvaleUpdater.setAutoInstall(true)", "QuorvaleUpdater.setAutoInstall(false)"));

	EXPECT_TRUE(updater->install_now());
	installer_says({{"event", "pending_user_action"}});
	EXPECT_EQ(updater->state, AutoUpdater::WAITING_TAP);
	EXPECT_TRUE(updater->install_now());
	EXPECT_EQ(phone->calls("QuorvaleUpdater.confirm").size(), 1u);
	installer_says({{"event", "installing"}});
	EXPECT_EQ(updater->status_text(), "Installing 1.1 (101). The game closes; open it again.");
	// Still running 181 seconds after the installing event, the updater takes the install as
	// failed.
	Clock::advance(181);
	step();
	EXPECT_EQ(updater->line, std::string("The update didn't go in.") + SOON);
}

TEST_F(AutoUpdaterTest, EveryFailureEndsInASentenceAndInAnotherTry) {
	struct Row {
		const char *promise, *fault, *line;
		double minutes;  // until it tries again
	};
	const char* damaged = "The update came down damaged and was thrown away. It tries again later.";
	const char* unfinished = "The update didn't finish downloading. It picks up where it left off later.";
	// Has the 64 characters of a real hash, so the package is fetched and fails at the comparison;
	// the hash none is turned down before the download.
	const std::string wrong_hash = "sha256 " + std::string(64, 'b');
	// The package has 300000 bytes. A promise of 200000 is overrun and counts as damage, one of
	// 400000 leaves the download short, and 600000000 is turned down before it starts.
	for (const Row& row : {
			 Row{"", "fault cut on package", unfinished, 10},
			 {"", "fault refuse 503 on package", unfinished, 10},
			 {wrong_hash.c_str(), "mend", damaged, 180},
			 {"size 200000", "mend", damaged, 180},
			 {"size 400000", "mend", unfinished, 10},
			 {"size 600000000", "mend", "The shelf didn't say what update 101 should be, so it isn't downloaded.", 10},
			 {"sha256 none", "mend", "The shelf didn't say what update 101 should be, so it isn't downloaded.", 10},
			 {"", "fault refuse 404 on latest", "Couldn't reach the update shelf. It looks again later.", 10},
			 {"", "fault lost on latest", "Couldn't reach the update shelf. It looks again later.", 10},
		 }) {
		publish(row.promise);
		EXPECT_EQ(service.tell(row.fault), "ok");
		start();
		ASSERT_TRUE(reaches(AutoUpdater::FAILED)) << row.promise << row.fault;
		EXPECT_EQ(updater->line, row.line) << row.promise << row.fault;
		const int asked = service.calls("GET /app/release/latest");
		service.tell("mend");
		publish();
		// Looks on both sides of the wait: with 10 minutes, nothing is asked at 9.5 and the retry
		// comes by 10.5.
		come_back_after(row.minutes - 0.5);
		EXPECT_EQ(service.calls("GET /app/release/latest"), asked) << row.promise << row.fault;
		come_back_after(1);
		EXPECT_TRUE(reaches(AutoUpdater::READY)) << row.promise << row.fault << updater->line;
		updater->free_now();
		std::filesystem::remove_all(Files::user_path(AutoUpdater::DIR));
	}
}

TEST_F(AutoUpdaterTest, AFullDiskIsAnUnfinishedDownload) {
	{
		// A third of the package fits. The space is back when the block ends, before the retry.
		SmallDisk full(100000);
		start();
		ASSERT_TRUE(reaches(AutoUpdater::FAILED));
	}
	EXPECT_EQ(updater->news(), "The update didn't finish downloading. It picks up where it left off later.");
	come_back_after(11);
	EXPECT_TRUE(reaches(AutoUpdater::READY));
}

TEST_F(AutoUpdaterTest, WhatTheInstallerRefusesIsNotFetchedAgain) {
	struct Row {
		Map event;
		AutoUpdater::State state;
		const char* text;
		bool again;
	};
	for (const Row& row : {
			 Row{{{"event", "refused"}, {"reason", "older"}}, AutoUpdater::UP_TO_DATE, "This is the newest build.", false},
			 {{{"event", "refused"}, {"reason", "signature"}, {"message", "Signed by somebody else."}}, AutoUpdater::FAILED,
	          "Signed by somebody else. Not installing it.", false},
			 {{{"event", "refused"}, {"reason", "missing"}}, AutoUpdater::FAILED, "The downloaded update went missing. It downloads again later.", true},
		 }) {
		start();
		ASSERT_TRUE(reaches(AutoUpdater::READY));
		installer_says(row.event);
		EXPECT_EQ(updater->state, row.state) << row.text;
		EXPECT_EQ(updater->status_text(), row.text);
		EXPECT_THAT(kept(), IsEmpty()) << row.text;
		const int before = fetched();
		// 181 minutes is past both waits seen in the failures above, 10 and 180, so a missing
		// retry isn't just a late one.
		come_back_after(181);
		if (row.again) reaches(AutoUpdater::READY);
		EXPECT_EQ(updater->status_text() == row.text, !row.again) << updater->status_text();
		// again counts as 0 or 1: one more download for the package that went missing, none for
		// the older or wrongly signed one.
		EXPECT_EQ(fetched(), before + row.again) << row.text;
		updater->free_now();
		std::filesystem::remove_all(Files::user_path(AutoUpdater::DIR));
	}
}

// The installer may still be at the one before.
TEST_F(AutoUpdaterTest, WhatIsSaidOfAnOlderPackageDoesNotHitTheNewOne) {
	start();
	ASSERT_TRUE(reaches(AutoUpdater::READY));
	EXPECT_EQ(service.tell("publish " + Files::user_path("package") + " 102 1.2 sha256 " + std::string(64, 'b')), "ok");
	// Holds the package back so that DOWNLOADING lasts long enough to be seen and to receive the
	// event.
	service.tell("fault late 0.3 on package");
	Clock::advance(181 * 60);
	tree.notify(Notice::RESUMED);
	ASSERT_TRUE(reaches(AutoUpdater::DOWNLOADING));
	// The event names no package; while 102 is still downloading it can only be meant for 101, and
	// it must not stop the download.
	installer_says({{"event", "refused"}, {"reason", "signature"}});
	EXPECT_EQ(updater->state, AutoUpdater::DOWNLOADING) << updater->status_text();
}

// A skipped or failed install isn't downloaded once more.
TEST_F(AutoUpdaterTest, AnInstallThatFailsIsTriedAgainFromThePhone) {
	start();
	ASSERT_TRUE(reaches(AutoUpdater::READY));
	installer_says({{"event", "failure"}, {"reason", "aborted"}});
	EXPECT_EQ(updater->news(), "Update skipped. It asks again later.");
	come_back_after(11);
	ASSERT_TRUE(reaches(AutoUpdater::READY));
	EXPECT_EQ(updater->news(), "") << "it did";
	installer_says({{"event", "failure"}, {"reason", "storage"}, {"message", "No room"}});
	EXPECT_EQ(updater->line, "The update didn't install (No room). The game is as it was; it tries again later.");
	// One download serves both tries: after 11 minutes the kept package is staged again, which
	// makes the second stage call.
	EXPECT_EQ(fetched(), 1);
	EXPECT_EQ(phone->calls("QuorvaleUpdater.stage").size(), 2u);
}

TEST_F(AutoUpdaterTest, NothingPublishedIsUpToDate) {
	service.tell("withdraw");
	start();
	EXPECT_TRUE(reaches(AutoUpdater::UP_TO_DATE));
}

TEST_F(AutoUpdaterTest, RestsOffAPhoneAndInAStore) {
	// Must exist before start(), since the line is expected with no step in between.
	Log::Ear ear;
	Store::set_for_test(true);
	start();
	EXPECT_EQ(updater->status_text(), "Updates come from Google Play.");
	EXPECT_THAT(ear.lines(), Contains("UPDATE shelf: none (store build, updates come from Google Play)"));
	updater->free_now();
	Store::reset();
	Phone::set(nullptr);
	start();
	come_back_after(500);
	EXPECT_EQ(updater->status_text(), "A build run from source doesn't update itself.");
	EXPECT_EQ(fetched(), 0);
}
