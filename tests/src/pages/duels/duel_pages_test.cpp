#include "src/pages/duels/duel_pages.h"

#include "src/pages/house_screens.h"
#include "tests/support/phone_of_house.h"

#include <gtest/gtest.h>

// Makes a record of a duel between players 1 and 2. counts[i] belongs to player i + 1, so {7, 4}
// gives 7 to player 1 and 4 to player 2. A shorter list leaves players without a row, and an empty
// winner names nobody.
static Map over(const Value& winner, const List& counts, const char* status = "finished") {
	List rows;
	for (size_t i = 0; i < counts.size(); ++i) rows.push_back(Map{{"player_id", i + 1}, {"count", counts[i]}});
	return {{"status", status}, {"challenger", 1}, {"opponent", 2}, {"winner", winner}, {"tie", false}, {"counts", rows}};
}

TEST(DuelPages, TheRecordDecidesWhatIsSaid) {
	UserFolder user;
	ServiceStandIn service;
	PhoneOfHouse phone(service, Files::user_path("a"));
	HouseScreens& host = phone.tree.root().make<HouseScreens>();
	host.set_net(&phone.client);
	// This phone belongs to player 1, so a win by 1 reads YOU WIN and one by 2 takes Bob's name
	// from the list of players. The 7 to 7 without a winner is a dead heat even though over()
	// leaves "tie" at false.
	phone.client.state = {{"me", Map{{"id", 1}}}, {"players", List{Map{{"id", 2}, {"name", "Bob"}}}}};
	const struct {
		Map record;
		const char* says;
	} rows[] = {
		{over(1, {7, 4}), "YOU WIN"},
		{over(2, {4, 7}), "BOB WINS"},
		{over({}, {7, 7}), "DEAD HEAT"},
		{over({}, {}, "declined"), "Bob turned the duel down. No hard feelings. Some."},
		{over({}, {}, "cancelled"), "The invite was called off."},
		{over({}, {}, "expired"), "Nobody picked it up"},
		{over({}, {7, 4}, "finishing"), "Fenk has not settled this one."},
		{{}, "Fenk has not settled this one."},
	};
	for (const auto& row : rows) {
		phone.client.duel = row.record;
		host.show_duel_result(row.record);
		EXPECT_TRUE(phone.reads(row.says)) << row.says;
	}
}

TEST(DuelPages, QuipsFollowFromTheCounts) {
	// These checks compare pointers, not letters, so two quips are equal when the same constant
	// was picked. The values fit a choice by the sum of the counts modulo 3: 7 + 4 = 11 leaves 2,
	// as do 2 and a wrapped -1, while no counts at all leave 0.
	const char *first = DuelPages::quip(over(1, {}), "1"), *third = DuelPages::quip(over(1, {7, 4}), "1");
	EXPECT_NE(first, third);
	EXPECT_EQ(DuelPages::quip(over(1, {2}), "1"), third);
	EXPECT_EQ(DuelPages::quip(over(1, {-1}), "1"), third) << "whatever the service sends";
	EXPECT_NE(DuelPages::quip(over(1, {}), "2"), first) << "who lost hears something else";
}

TEST(DuelPages, GuestsSendNoInvites) {
	UserFolder user;
	ServiceStandIn service;
	service.start();
	service.tell("fault lost");
	PhoneOfHouse phone(service, Files::user_path("a"));
	// The service is out of reach, so the page has to decide by the guest flag that adopt() put on
	// the phone.
	phone.client.adopt("key", {{"id", 9}, {"guest", true}});
	HouseScreens& host = phone.tree.root().make<HouseScreens>();
	host.set_net(&phone.client);
	host.duels()->confirm_send([] {});
	EXPECT_TRUE(phone.reads("A guest plays the boards") && !phone.reads("SEND THE INVITE"));
}

TEST(DuelPages, ARematchIsForTheSameRival) {
	UserFolder user;
	ServiceStandIn service;
	service.start();
	for (const char* name : {"Cat", "Bob"}) service.tell(std::string("run ") + name + " municipal 1 1");
	PhoneOfHouse phone(service, Files::user_path("a"));
	ASSERT_TRUE(phone.link("Ada"));
	HouseScreens& host = phone.tree.root().make<HouseScreens>();
	host.set_net(&phone.client);
	phone.client.duel = over(2, {4, 7});
	// The record has to name this player as the challenger, hence 3 in place of the 1 from over(),
	// which leaves 2 as the rival. Cat and Bob could both be invited, and the 2 at the end shows
	// that the rematch keeps to the record.
	phone.client.duel.set("challenger", 3);
	host.show_duel_result(phone.client.duel);
	phone.run(1);
	phone.tap("REMATCH");
	ASSERT_TRUE(phone.until([&] { return phone.client.duel_status() == "invited"; }));
	EXPECT_EQ(phone.client.duel["opponent"].whole(), 2);
}

// The end was reached without a signal, say.
TEST(DuelPages, AResultThatIsNotSettledYetComesByItself) {
	UserFolder user;
	ServiceStandIn service;
	service.start();
	Clock::take("2026-03-12");
	service.tell("pace 1 2");
	PhoneOfHouse phone(service, Files::user_path("a"));
	ASSERT_TRUE(phone.link("Ada"));
	HouseScreens& host = phone.tree.root().make<HouseScreens>();
	host.set_net(&phone.client);
	service.tell("duel Ada Bob");
	service.tell("accept Bob");
	phone.client.start([&]() -> Flow<> { co_await phone.client.fetch_duel(); });
	ASSERT_TRUE(phone.until([&] { return phone.client.duel_on(); }));
	// The result is asked for while the duel is still on, so the page first has to say that it is
	// not settled. Nothing but time passes after that, and the page must bring the outcome by
	// itself. No coins were counted for either side, which makes it a dead heat.
	host.show_duel_result(phone.client.duel);
	phone.run(1);
	EXPECT_TRUE(phone.reads("Fenk has not settled this one."));
	EXPECT_TRUE(phone.until([&] { return phone.reads("DEAD HEAT"); }));
	Clock::release();
}
