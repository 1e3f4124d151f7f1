#include "tests/tools/services/caller.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace {

class House : public testing::Test {
protected:
	House() { service.start(); }
	~House() override { Clock::release(); }
	ServiceStandIn service;
	Caller ada{service}, bob{service};
};

// Handed out as a map so that a test can add fields such as the day or the prizes. The id decides
// whether the service takes a run for a new one or a repeat.
Map run_of(const std::string& id, const std::string& machine, int rounds, int coins) {
	return {{"client_run_id", id}, {"game", "quorvale"}, {"machine", machine}, {"rounds_cleared", rounds}, {"coins_won", coins}};
}

// Gives nothing when the player has no row on the board.
Value row_of(const Value& house, int64_t player) {
	for (const Value& row : house["board"].list())
		if (row["player_id"].whole() == player) return row;
	return {};
}

}  // namespace

TEST_F(House, AnotherPhoneIsLinkedOnceTheCompanionAppConfirmsItsCode) {
	Value code = ada.post("/api/arcade/pair/start");
	Map poll = {{"poll_token", code["poll_token"]}};
	EXPECT_EQ(ada.post("/api/arcade/pair/poll", poll)["status"], Value("pending"));
	// A wrong code is turned down without harm to the pending one, which is confirmed next.
	EXPECT_THAT(service.tell("confirm Ada WRONG2"), HasSubstr("error"));
	EXPECT_EQ(service.tell("confirm Ada fenk://arcade/link?code=" + code["code"].text()), "ok");

	// The first answer got lost; the token of the second is the one that counts.
	std::string lost = ada.post("/api/arcade/pair/poll", poll)["token"].text();
	// Each poll after the confirmation hands out a new token and ends the one before, so a phone
	// that missed its answer can simply ask again.
	ada.token = ada.post("/api/arcade/pair/poll", poll)["token"].text();
	EXPECT_EQ(ada.get("/api/arcade/state?game=quorvale")["me"]["name"], Value("Ada"));
	bob.token = lost;
	EXPECT_EQ(bob.get("/api/arcade/state?game=quorvale"), Value("arcade.token_invalid"));
	EXPECT_EQ(bob.status, 401);

	service.tell("revoke Ada");
	EXPECT_EQ(ada.get("/api/arcade/live?game=quorvale"), Value("arcade.token_invalid"));
}

TEST_F(House, CodesForPhonesLastTenMinutes) {
	Clock::take();
	Map poll = {{"poll_token", ada.post("/api/arcade/pair/start")["poll_token"]}};
	// One second more than the 600 s a code lasts.
	Clock::advance(601);
	EXPECT_EQ(ada.post("/api/arcade/pair/poll", poll)["status"], Value("expired"));
	// An expired poll token still gets a status, while an unknown one is an error.
	EXPECT_EQ(ada.post("/api/arcade/pair/poll", Map{{"poll_token", "other"}}), Value("arcade.code_invalid"));
}

TEST_F(House, AGuestsCodeWorksOnceAndOnlyForAFreeName) {
	ada.as("Ada");
	std::string code = service.look("guest").text(), second = service.look("guest").text();
	// Gives the token or the error code, both as text, so that one comparison fits either outcome.
	auto join = [&](const std::string& code, const std::string& name) {
		Value joined = bob.post("/api/arcade/guest/join", Map{{"game", "quorvale"}, {"code", code}, {"name", name}});
		return joined.is_text() ? joined.text() : joined["token"].text();
	};
	// The name holds a letter beyond ASCII. Neither this refusal nor the next uses up the code, or
	// Cleo couldn't join with it below.
	EXPECT_EQ(join(code, "Zo\xC3\xAB"), "arcade.invalid");
	// Names are compared without regard to case.
	EXPECT_EQ(join(code, "ada"), "arcade.name_taken");
	join(code, "Cleo");
	EXPECT_EQ(join(code, "Dora"), "arcade.code_invalid");

	// Cleo never heard of her welcome, and comes again with a new code.
	std::string token = join(second, "Cleo");
	bob.token = token;
	EXPECT_TRUE(bob.get("/api/arcade/state?game=quorvale")["me"]["guest"].flag());
	// Ada and one Cleo: coming back under her name made no second player, and Dora never got in.
	EXPECT_EQ(service.look("players").list().size(), 2u);
}

TEST_F(House, ARunSentAgainCountsOnce) {
	ada.as("Ada");
	// A cut call is carried out and only its answer is lost, so the first two posts reach the
	// service and look like failures to the phone.
	service.tell("fault cut on /runs times 2");
	int sent = 0;
	// The limit of 9 keeps the test from running on for ever should no post succeed.
	do ada.post("/api/arcade/runs", run_of("run-1", "municipal", 4, 120));
	while (++sent < 9 && ada.status != 200);
	EXPECT_EQ(sent, 3);
	Value house = ada.post("/api/arcade/runs", run_of("run-2", "municipal", 3, 300));
	// Sent three times, run-1 counts once: 4 + 3 rounds and 120 + 300 coins.
	EXPECT_EQ(service.look("sums Ada"), (Value(Map{{"count", 2}, {"rounds", 7}, {"coins", 420}})));
	// The bests are kept apart: the rounds come from run-1, the coins from run-2.
	EXPECT_EQ(row_of(house, 1)["best_rounds"], Value(4));
	EXPECT_EQ(row_of(house, 1)["best_coins"], Value(300));
	EXPECT_EQ(ada.post("/api/arcade/runs", run_of("run-3", "no_such_machine", 1, 1)), Value("arcade.invalid"));
	EXPECT_EQ(ada.post("/api/arcade/runs", run_of("run-3", "jar", -1, 1)), Value("arcade.invalid"));
}

TEST_F(House, WhoIsBeatenHearsOfItOnce) {
	ada.as("Ada");
	service.tell("run Bob merge_jar 0 500");
	ada.post("/api/arcade/runs", run_of("1", "merge_jar", 0, 400));
	EXPECT_TRUE(service.look("house Bob")["news"].list().empty());
	ada.post("/api/arcade/runs", run_of("2", "merge_jar", 0, 600));
	// By now Ada beats her own 600 and not Bob's 500, so he gets no second piece of news.
	ada.post("/api/arcade/runs", run_of("3", "merge_jar", 0, 700));
	ASSERT_EQ(service.look("house Bob")["news"].list().size(), 1u);
	EXPECT_EQ(service.look("house Bob")["news"].list()[0]["coins"], Value(600));
}

TEST_F(House, WhatOthersDidTodayShowsOnceOneHasPlayed) {
	Clock::take("2026-03-04");
	ada.as("Ada"), bob.as("Bob");
	// The last parameter is the name of the field that carries the day, since the daily run and
	// the game of the day use different ones.
	auto daily = [&](Caller& who, const char* id, const char* machine, int rounds, int coins, const char* day) {
		Map run = run_of(id, machine, rounds, coins);
		run.set(day, "2026-03-04");
		return who.post("/api/arcade/runs", run);
	};
	daily(bob, "b1", "municipal", 5, 50, "daily_date");
	// Better than Bob's first attempt, but it must not replace the 5 rounds expected below.
	daily(bob, "b2", "municipal", 9, 90, "daily_date");
	daily(bob, "b3", "eat_your_words", 0, 70, "day");
	Value house = ada.get("/api/arcade/state?game=quorvale");
	EXPECT_TRUE(house["daily"]["others"].list().empty());
	// Before Ada has played, Bob's entry is listed but its score is held back.
	EXPECT_FALSE(house["days"].list()[0]["scores"].list()[0].map().has("score"));

	daily(ada, "a1", "municipal", 4, 40, "daily_date");
	house = daily(ada, "a2", "eat_your_words", 0, 60, "day");
	EXPECT_EQ(house["daily"]["mine"]["rounds"], Value(4));
	ASSERT_EQ(house["daily"]["others"].list().size(), 1u);
	EXPECT_EQ(house["daily"]["others"].list()[0]["rounds"], Value(5)) << "one attempt counts";
	EXPECT_EQ(house["days"].list()[0]["scores"].list()[1]["score"], Value(70));
	EXPECT_EQ(house["daily"]["seed"], service.look("house Bob")["daily"]["seed"]);
}

TEST_F(House, TheCupStartsOverOnMondays) {
	Clock::take("2026-03-04");  // a Wednesday
	// The numbers are rounds, coins and how many days ago the run was. Ada wins last week by 100
	// to 90, the week before is level at 10 each, and this week has Bob's tower and a run of Ada's
	// that brought nothing.
	for (const char* run : {"run Ada merge_jar 0 100 7", "run Bob merge_jar 0 90 7", "run Ada pegs 1 10 14", "run Bob pegs 1 10 14", "run Bob tower 2 0", "run Ada eat_your_words 0 0"})
		EXPECT_EQ(service.tell(run), "ok");
	Value cup = service.look("house Ada")["cup"];
	EXPECT_EQ(cup["start"], Value("2026-03-02"));
	// Ada is missing, not listed with 0 points.
	EXPECT_EQ(Json::print(cup["standings"]), R"([{"player_id":2,"points":3}])");
	ASSERT_EQ(cup["past"].list().size(), 2u);
	const Value &last = cup["past"].list()[0], &before = cup["past"].list()[1];
	EXPECT_EQ(last["start"], Value("2026-02-23"));
	EXPECT_EQ(last["end"], Value("2026-03-01"));
	EXPECT_EQ(last["winner"], Value(1));
	EXPECT_TRUE(before["winner"].is_nothing()) << "both are level";
}

TEST_F(House, TwoPhonesSaveInTurnOrMergeFirst) {
	ada.as("Ada");
	Caller tablet(service);
	tablet.as("Ada");
	// The revision names the state of the service that the save was built on.
	auto save = [](int best, int revision) {
		return Map{{"game", "quorvale"}, {"save", Map{{"v", 1}, {"jar", Map{{"best", best}}}}}, {"revision", revision}};
	};
	EXPECT_EQ(ada.get("/api/arcade/save?game=quorvale")["revision"], Value(0));
	EXPECT_EQ(ada.call("PUT", "/api/arcade/save", save(10, 0))["revision"], Value(1));
	// Built on revision 0 while the service is at 1, so taking it would wipe out the other phone's
	// save.
	EXPECT_EQ(tablet.call("PUT", "/api/arcade/save", save(20, 0)), Value("arcade.save_conflict"));
	EXPECT_EQ(tablet.status, 409);
	EXPECT_EQ(tablet.call("PUT", "/api/arcade/save", save(20, 1))["revision"], Value(2));
	// Revision 1 is out of date by now, but the save equals the one held, so the phone gets the
	// same answer again and no conflict.
	EXPECT_EQ(tablet.call("PUT", "/api/arcade/save", save(20, 1))["revision"], Value(2)) << "its answer got lost";
	EXPECT_FALSE(ada.get("/api/arcade/save?game=quorvale").map().has("restored_revision"));

	EXPECT_EQ(service.tell("restore Ada"), "ok");
	Value back = ada.get("/api/arcade/save?game=quorvale");
	EXPECT_EQ(back["save"]["jar"]["best"], Value(10));
	EXPECT_EQ(back["restored_revision"], Value(3));
	// The older save returns under a new number, 2 + 1, instead of its old one.
	EXPECT_EQ(back["revision"], Value(3));
}

TEST_F(House, NeighboursTownsCanBeSeen) {
	ada.as("Ada"), bob.as("Bob");
	Map city = {{"city", Map{{"name", "Mudport"}}}, {"towns", 2}};
	bob.call("PUT", "/api/arcade/save", Map{{"save", Map{{"v", 1}, {"city", city}}}, {"revision", 0}});
	EXPECT_TRUE(bob.get("/api/arcade/towns?game=quorvale")["towns"].list().empty());
	EXPECT_EQ(ada.get("/api/arcade/towns?game=quorvale")["towns"], Value(List{Map{{"name", "Bob"}, {"town", city}}}));
}

TEST_F(House, WhoPlaysRightNowIsLive) {
	Clock::take();
	ada.as("Ada"), bob.as("Bob");
	bob.post("/api/arcade/progress", Map{{"game", "quorvale"}, {"machine", "pegs"}, {"round", 3}, {"coins", 8}, {"daily", false}, {"state", "playing"}});
	Value live = ada.get("/api/arcade/live?game=quorvale")["players"].list().at(0);
	EXPECT_TRUE(live["live"].flag());
	EXPECT_EQ(live["round"], Value(3));
	Clock::advance(60);
	// After 60 s without a report Bob is no longer live but stays in the list.
	EXPECT_FALSE(ada.get("/api/arcade/live?game=quorvale")["players"].list().at(0)["live"].flag());
}

// What the service answered for is still there when it is started again, and no token lies in its file.
TEST(ServiceFile, KeepsEverythingButTokens) {
	UserFolder folder;
	std::string file = Files::user_path("service.json"), token;
	Value house;
	{
		// Lives in a block of its own, so that it is gone before the file is read and a second
		// service starts on it.
		ServiceStandIn service(file);
		ASSERT_TRUE(service.start());
		Caller ada(service);
		token = ada.as("Ada").token;
		Map run = run_of("1", "pegs", 2, 30);
		run.set("prizes", List{"duck"});
		house = ada.post("/api/arcade/runs", run);
		ada.call("PUT", "/api/arcade/save", Map{{"save", Map{{"v", 1}}}, {"revision", 0}});
		Caller anybody(service);
		anybody.post("/v1/players");
	}
	EXPECT_THAT(Files::read(file).value(), Not(HasSubstr(token)));
	ServiceStandIn service(file);
	ASSERT_TRUE(service.start());
	Caller ada(service);
	// The token from before the restart is still accepted, although the file doesn't contain it.
	ada.token = token;
	EXPECT_EQ(Json::print(ada.get("/api/arcade/state?game=quorvale")), Json::print(house));
	EXPECT_EQ(ada.get("/api/arcade/save?game=quorvale")["revision"], Value(1));
	// The run's id outlived the restart too, so this one is a repeat and the count stays at 1.
	ada.post("/api/arcade/runs", run_of("1", "pegs", 2, 30));
	EXPECT_EQ(service.look("sums")["count"], Value(1));

	Files::write_whole(file, "broken");
	EXPECT_FALSE(ServiceStandIn(file).start()) << "and it isn't overwritten";
}
