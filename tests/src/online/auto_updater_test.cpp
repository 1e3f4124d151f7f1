#include "src/online/auto_updater.h"

#include <gtest/gtest.h>

TEST(AutoUpdater, SaysHowFarItIs) {
	AutoUpdater updater;
	EXPECT_EQ(updater.short_status(), "CHECKING");
	updater.state = AutoUpdater::FAILED;
	EXPECT_EQ(updater.short_status(), "NOT CHECKED");
	updater.target_code = 12;
	EXPECT_EQ(updater.target_label(), "12");
	EXPECT_EQ(updater.short_status(), "UPDATE WAITING");
	updater.target_name = "1.2";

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
		EXPECT_EQ(updater.offers_install(), std::string(row.brief) == "UPDATE READY");
	}
	updater.news = "The update did not fit.";
	EXPECT_EQ(updater.take_news(), "The update did not fit.");
	EXPECT_EQ(updater.take_news(), "");
}
