/*
 * Drives the menu, link, board and daily pages as a player would, against a test service that is
 * told in plain commands who played what and when to fail. HouseScreens opens a page, the page
 * reads the client's state or asks the service, and the tests look for words on the screen. The
 * clock is held at one date, so codes run out and days change only when a test says so. Taps often
 * come after a short run(), because a fresh button doesn't take one at once.
 */
#include "src/pages/service/share_pages.h"

#include "engine/phone/scripted_phone.h"
#include "src/pages/house_screens.h"
#include "tests/support/phone_of_house.h"

#include <gtest/gtest.h>

namespace {

// A phone with its house's pages; Bob lives there too.
class SharePagesTest : public testing::Test {
protected:
	UserFolder user;
	ServiceStandIn service;
	// Optional because it can only be made once the service has started. Declared after the
	// service, it is also destroyed before it.
	std::optional<PhoneOfHouse> phone;
	HouseScreens* host = nullptr;

	SharePagesTest() {
		Clock::take("2026-03-12");
		service.start();
		phone.emplace(service, Files::user_path("a"));
		host = &phone->tree.root().make<HouseScreens>();
		host->set_net(&phone->client);
	}
	// The held clock is shared by the whole program, so the next test would inherit the date.
	~SharePagesTest() override { Clock::release(); }

	// For words that depend on an answer from the service; reads() alone looks only at what is
	// shown now.
	bool comes(const std::string& text) { return phone->until([&] { return phone->reads(text); }, 5); }
};

}  // namespace

TEST_F(SharePagesTest, TheMenuTellsWhosePhoneItIsAndUnlinksAtTheSecondTap) {
	host->show_menu();
	EXPECT_TRUE(phone->reads("NOT LINKED") && phone->reads("LINK TO FENK") && phone->reads("JOIN WITH A CODE"));
	ASSERT_TRUE(phone->link("Ada"));
	service.tell("run Bob municipal 2 30");
	host->show_menu();
	phone->run(0.3);
	EXPECT_TRUE(phone->reads("ADA") && phone->reads("DUEL") && phone->reads("the good ones and the shameful ones"));

	// Refused runs stay with the phone, so each pass adds one to those waiting, and the first
	// needs the singular.
	service.tell("fault refuse 500");
	for (int runs = 1; runs <= 3; ++runs) {
		phone->client.submit_run(phone->client.make_run("municipal", runs, 10));
		host->show_menu();
		phone->run(0.3);
		EXPECT_TRUE(phone->reads(runs == 1 ? "1 run waiting for a signal." : std::to_string(runs) + " runs waiting for a signal."));
	}
	phone->tap("UNLINK THIS PHONE");
	EXPECT_TRUE(phone->client.is_linked());
	// The first tap only changes the button's words, which now tell what would be lost. A second
	// tap right away is turned down, so a double tap can't unlink; half a second later it counts.
	EXPECT_NE(Touches::tap(phone->tree, "UNLINK, DROP 3 UNSENT"), "") << "nobody can have read it";
	phone->run(0.5);
	phone->tap("UNLINK, DROP 3 UNSENT");
	EXPECT_FALSE(phone->client.is_linked());
	EXPECT_TRUE(phone->reads("NOT LINKED"));
}

TEST_F(SharePagesTest, GuestsHaveNoDuelsAndLeaveForGood) {
	service.tell("fault lost");
	phone->client.adopt("key", {{"id", 9}, {"name", "Cleo"}, {"guest", true}});
	host->show_menu();
	phone->run(0.3);
	EXPECT_TRUE(phone->reads("PLAYING AS A GUEST") && !phone->reads("DUEL"));
	phone->tap("STOP PLAYING AS A GUEST");
	EXPECT_TRUE(phone->reads("TAP AGAIN TO LEAVE"));
}

TEST_F(SharePagesTest, ThePhoneIsLinkedByACodeOrALink) {
	auto scripted = std::make_shared<ScriptedPhone>();
	Phone::set(scripted);
	host->show_link();
	EXPECT_TRUE(phone->reads("Asking Fenk for a code..."));
	ASSERT_TRUE(comes("OPEN FENK"));
	phone->run(0.5);
	phone->tap("OPEN FENK");
	EXPECT_TRUE(phone->reads("The Fenk app did not open."));
	// Until this address is allowed the phone fails to open it, and the page has to say so and
	// keep its button.
	scripted->opens.insert("fenk://");
	phone->tap("OPEN FENK");
	const std::string call = scripted->calls("open_address").back();
	ASSERT_EQ(call.find("fenk://arcade/link?code="), std::string("open_address(").size()) << call;
	service.tell("confirm Ada " + call.substr(call.find("fenk://"), 30));
	ASSERT_TRUE(comes("WELCOME"));
	EXPECT_TRUE(phone->reads("ADA") && phone->reads("CONTINUE") && !phone->reads("OPEN FENK"));
	// The phone is set for the whole program and has to be put back for later tests.
	Phone::set(nullptr);
}

// While nobody is there it says so; to whoever comes back from the other app it has a new one ready.
TEST_F(SharePagesTest, ACodeThatRanOutIsRenewedForWhoIsThere) {
	host->show_link();
	ASSERT_TRUE(comes("Waiting for Fenk..."));
	// Twelve minutes on, the code is past its time; nothing is tapped, so the page has to notice
	// by itself.
	Clock::advance(12 * 60);
	ASSERT_TRUE(comes("That code ran out."));
	EXPECT_TRUE(phone->reads("NEW CODE") && phone->reads("------"));
	// Coming back to the app is enough to get a new code, without a tap on NEW CODE.
	phone->tree.notify(Notice::RESUMED);
	ASSERT_TRUE(comes("Waiting for Fenk..."));
	phone->run(0.5);
	EXPECT_FALSE(phone->reads("NEW CODE"));
}

TEST_F(SharePagesTest, TheBoardHasEveryGamesBestsInTheirOwnUnits) {
	add_machine("municipal", "Ruvod Evezur");
	// The two numbers are rounds and score: "municipal 1 1200" shows as 1 ROUND and 1,200 coins
	// won. Games without rounds get 0, and their score has its own unit, as in 1,300 M for
	// the_dig.
	for (const char* run : {"Bob municipal 1 1200", "Cleo municipal 4 90", "Bob the_dig 0 1300", "Bob merge_jar 0 700"}) service.tell(std::string("run ") + run);
	ASSERT_TRUE(phone->link("Ada"));
	host->show_board();
	phone->run(0.3);
	for (const char* text : {"RUVOD EVEZUR", "1 ROUND", "1,200 coins won", "4 ROUNDS", "1,300 M", "deepest", "best score", "NO RUNS YET"})
		EXPECT_TRUE(phone->reads(text)) << text;
	EXPECT_FALSE(phone->reads("ZINDLECRAFT")) << "given up, and nobody played it";

	service.tell("run Ada zindlecraft 0 5");
	host->show_board();
	EXPECT_TRUE(comes("ZINDLECRAFT")) << "news changes the board that is open";
	service.tell("fault refuse 500");
	// Makes the page ask again rather than trust what it has. The refusal then leaves the older
	// state in the client, and the board is drawn from that.
	phone->client.state_fresh = false;
	host->show_board();
	EXPECT_TRUE(comes("No signal. This is the last board this phone saw")) << "and it is still there";
	EXPECT_TRUE(phone->reads("4 ROUNDS"));
}

TEST_F(SharePagesTest, TheDailyMachineLeadsToWhereThePlayerStandsWithIt) {
	ASSERT_TRUE(phone->link("Ada"));
	std::string chosen;
	host->daily_chosen.connect([&](const std::string& date, const Value&) { chosen = date; });
	host->show_daily();
	EXPECT_TRUE(phone->reads("Asking Fenk for today's machine"));
	ASSERT_TRUE(comes("START THE DAY"));
	EXPECT_TRUE(phone->reads("Thu Mar 12"));
	phone->run(0.5);
	phone->tap("START THE DAY");
	EXPECT_EQ(chosen, "2026-03-12");

	host->close();
	// START THE DAY has already used up the day, so the page opened anew offers no second start.
	host->show_daily();
	EXPECT_TRUE(comes("You started today's machine and never finished it."));

	// The same started day counts as unfinished only if it isn't being played. With its date in
	// day_in_play the page closes itself once the answer has come.
	host->day_in_play = chosen;
	host->show_menu();
	host->show_daily();
	EXPECT_TRUE(phone->until([&] { return !host->is_open(); }, 5)) << "it is played behind this page";

	service.tell("fault refuse 500");
	host->close();
	host->show_daily();
	EXPECT_TRUE(comes("Needs a signal. The day's table comes from Fenk"));

	host->close();
	host->show_daily();
	// Closed before the answer is there; when it arrives it must not bring the page back.
	host->close();
	phone->run(2);
	EXPECT_FALSE(host->is_open()) << "nobody waits for the answer any more";
}

TEST_F(SharePagesTest, TheDaysResultComparesWithTheBestOfTheOthers) {
	// Rounds count before coins: 5 rounds with 10 coins beat 4 with 90. At 4 rounds each, 90 coins
	// tie and 89 lose. Two others share the best result, and the first of them is named.
	const struct {
		int64_t rounds, coins;
		const char* verdict;
	} rows[] = {{5, 10, "YOU TAKE THE DAY"}, {4, 90, "DEAD HEAT. SHARE IT, AWKWARDLY"}, {4, 89, "BOB TAKES THE DAY. DAMN"}};
	const List others = {Map{{"name", "Bob"}, {"rounds", 4}, {"coins", 90}}, Map{{"name", "Cleo"}, {"rounds", 4}, {"coins", 90}}};
	for (const auto& row : rows) {
		phone->client.state = {{"daily", Map{{"date", "2026-03-12"}, {"mine", Map{{"rounds", row.rounds}, {"coins", row.coins}}}, {"others", others}}}};
		host->show_daily_result({});
		EXPECT_TRUE(phone->reads(row.verdict)) << row.verdict;
	}
}

TEST_F(SharePagesTest, ARunThatEndsAfterMidnightIsOfTheDayItBegan) {
	// The service is already at the next day, with a result of 7 coins. The page must show the run
	// it was handed, with 480 coins and the date it was made with.
	phone->client.state = {{"daily", Map{{"date", "2026-03-13"}, {"mine", Map{{"rounds", 1}, {"coins", 7}}}}}};
	host->show_daily_result(phone->client.make_run("municipal", 6, 480, {}, "2026-03-12"));
	EXPECT_TRUE(phone->reads("480 coins won on Thu Mar 12"));
}

// The others show by themselves once the run has arrived.
TEST_F(SharePagesTest, ARunThatWaitsForASignalHidesTheOthersDay) {
	ASSERT_TRUE(phone->link("Ada"));
	service.tell("fault refuse 500");
	const Map run = phone->client.make_run("municipal", 6, 480, {}, "2026-03-12");
	phone->client.submit_run(run);
	host->show_daily_result(run);
	phone->run(1);
	EXPECT_TRUE(phone->reads("480 coins won on Thu Mar 12") && phone->reads("Saved. It goes to Fenk the moment there is a signal"));
	// Has to come before flush(), or the run would be refused once more and go on waiting.
	service.tell("mend");
	phone->client.flush();
	EXPECT_TRUE(comes("Nobody else has played today."));
	EXPECT_TRUE(phone->reads("NEW RUN"));
}
