/*
 * Tests how a feed's answer is turned into an offer to the running build: one with an address when
 * there is a newer package of this channel in an accepted place, otherwise an empty one. The label
 * of the running build is checked as well.
 */
#include "src/online/updates/update_check.h"

#include "engine/base/json.h"
#include "engine/base/switches.h"

#include <gtest/gtest.h>

static const std::string SHA(64, 'a');

TEST(UpdateCheck, NamesTheBuild) {
	BuildSettings::set("app/version", "1.4");
	EXPECT_EQ(UpdateCheck::version_label(), "1.4 (dev)");
	BuildSettings::set("app/version_code", 214);
	EXPECT_EQ(UpdateCheck::version_label(), "1.4 (214)");
	// Build settings outlast a test, so they are cleared for the next one.
	BuildSettings::clear();
}

// What a feed offers to build 100.
TEST(UpdateCheck, TakesOnlyWhatIsOursAndLiesInASafePlace) {
	const std::string feed = "https://shelf.example.org/app/release/latest";
	struct Row {
		const char *text, *url;  // an empty one: nothing to fetch
		bool local_ok = false;
	};
	// One point is enough for no offer: a version code given as text doesn't count, and 100 isn't
	// newer than 100. In an address, what stands before an @ is user information, so the row with
	// a local address before it points to another host and is turned down even with local_ok.
	for (const Row& row : {
			 Row{R"({"channel":"quorvale","version_code":101,"apk_url":"/p.apk"})", "https://shelf.example.org/p.apk"},
			 {R"({"ok":true,"data":{"channel":"quorvale","version_code":101,"apk_url":"https://cdn.example.org/p.apk"}})", "https://cdn.example.org/p.apk"},
			 {R"({"ok":false,"data":{"channel":"quorvale","version_code":101,"apk_url":"/p.apk"}})", ""},
			 {R"({"channel":"other","version_code":101,"apk_url":"/p.apk"})", ""},
			 {R"({"channel":"quorvale","version_code":"101","apk_url":"/p.apk"})", ""},
			 {R"({"channel":"quorvale","version_code":100,"apk_url":"/p.apk"})", ""},
			 {R"({"channel":"quorvale","version_code":101,"apk_url":"//evil.example.org/p.apk"})", ""},
			 {R"({"channel":"quorvale","version_code":101,"apk_url":"http://cdn.example.org/p.apk"})", ""},
			 {R"({"channel":"quorvale","version_code":101,"apk_url":"https://us@evil.example.org/p.apk"})", ""},
			 {R"({"channel":"quorvale","version_code":101,"apk_url":"http://127.0.0.1:80/p.apk"})", ""},
			 {R"({"channel":"quorvale","version_code":101,"apk_url":"http://127.0.0.1:80/p.apk"})", "http://127.0.0.1:80/p.apk", true},
			 {R"({"channel":"quorvale","version_code":101,"apk_url":"http://127.0.0.1:80@evil.example.org/p.apk"})", "", true},
			 {"[1]", ""},
		 }) {
		const UpdateCheck::Offer offer = UpdateCheck::evaluate(*Json::parse(row.text), 100, feed, row.local_ok);
		EXPECT_EQ(offer.url, row.url) << row.text;
		EXPECT_EQ(offer.available, !offer.url.empty()) << row.text;
	}
	const Map whole = {{"channel", "quorvale"}, {"version_code", 101}, {"apk_url", "/p"}, {"sha256", std::string(64, 'A')}, {"size_bytes", 5}};
	// The feed's 64 capitals come out in lower case, equal to SHA.
	EXPECT_EQ(UpdateCheck::evaluate(whole, 100, feed, false).sha256, SHA);
	EXPECT_FALSE(UpdateCheck::evaluate(whole, 0, feed, false).available) << "a build from source never updates";
}
