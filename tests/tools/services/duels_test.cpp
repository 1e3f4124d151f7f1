#include "tests/tools/services/caller.h"

#include "engine/base/clock.h"

#include <gmock/gmock.h>

namespace {

class DuelService : public testing::Test {
protected:
	DuelService() {
		Clock::take();
		service.start();
		// Linked in this order: the tests expect Ada to be player 1 and Bob player 2.
		ada.as("Ada"), bob.as("Bob");
	}
	~DuelService() override { Clock::release(); }

	Value invite(Caller& from) { return from.post("/api/arcade/duel/open", Map{{"game", "quorvale"}, {"machine", "municipal"}}); }
	Value look(Caller& who) { return who.get("/api/arcade/duel?game=quorvale")["duel"]; }
	// The id comes from the duel the caller sees at that moment, even one that is over; that is
	// how a late answer gets its error.
	Value act(Caller& who, const std::string& what, const Value& body = {}) {
		return who.post("/api/arcade/duel/" + look(who)["id"].text() + "/" + what, body);
	}
	void count(Caller& who, int coins, bool final) { act(who, "count", Map{{"count", coins}, {"final", final}}); }

	ServiceStandIn service;
	Caller ada{service}, bob{service};
};

}  // namespace

TEST_F(DuelService, RunsFromInviteToResultOnOneSeed) {
	EXPECT_TRUE(look(ada).is_nothing());
	EXPECT_EQ(invite(ada)["duel"]["status"], Value("invited"));
	EXPECT_EQ(look(bob)["challenger"], Value(1));
	EXPECT_EQ(invite(bob), Value("arcade.duel_busy"));

	EXPECT_EQ(act(bob, "accept")["duel"]["status"], Value("countdown"));
	EXPECT_EQ(act(bob, "accept")["duel"]["status"], Value("countdown")) << "its answer got lost";
	EXPECT_GT(look(ada)["seed"].whole(), 0);
	EXPECT_EQ(look(ada)["seed"], look(bob)["seed"]);
	EXPECT_EQ(look(ada)["starts_in_ms"], Value(8000));

	// Of these 10 s the countdown takes 8, so 2 s of the 180 s run are gone and 178000 ms remain.
	Clock::advance(10);
	EXPECT_EQ(look(ada)["status"], Value("running"));
	EXPECT_EQ(look(ada)["ends_in_ms"], Value(178000));
	count(ada, 12, false);
	count(bob, 7, false);
	EXPECT_EQ(look(bob)["counts"].list()[0]["count"], Value(12));
	// 189 s after the accept, 1 s past the end at 8 + 180, with both final counts still to come.
	Clock::advance(179);
	EXPECT_EQ(look(ada)["status"], Value("finishing"));
	count(ada, 14, true);
	count(ada, 99, true);
	EXPECT_EQ(look(ada)["status"], Value("finishing"));
	count(bob, 9, true);
	EXPECT_EQ(look(bob)["status"], Value("finished"));
	EXPECT_EQ(look(bob)["winner"], Value(1));
	EXPECT_EQ(look(ada)["counts"].list()[0]["count"], Value(14)) << "final is final";
}

TEST_F(DuelService, EndsInManyOtherWays) {
	struct row {
		const char* what;
		std::function<void()> then;
		const char* status;
	};
	// The rows share one service, so each has to end its duel, or the next row's invite would be
	// refused.
	for (const row& r : {row{"nobody picks it up", [&] { Clock::advance(121); }, "expired"},
	                     row{"the other declines", [&] { act(bob, "cancel"); }, "declined"},
	                     row{"the sender calls it off", [&] { act(ada, "cancel"); }, "cancelled"},
	                     row{"one leaves before the start", [&] { act(bob, "accept"), act(ada, "cancel"); }, "cancelled"},
	                     row{"both phones die", [&] { act(bob, "accept"), Clock::advance(8 + 180 + 16); }, "finished"}}) {
		SCOPED_TRACE(r.what);
		EXPECT_EQ(invite(ada)["duel"]["status"], Value("invited"));
		r.then();
		EXPECT_EQ(look(ada)["status"], Value(r.status));
		EXPECT_EQ(act(bob, "accept"), Value("arcade.duel_gone"));
	}
	// Left over from the last row, where neither phone ever sent a count.
	EXPECT_TRUE(look(ada)["tie"].flag());
}

// Whoever is in a duel would be led away from it, and never see its end.
TEST_F(DuelService, AThirdPlayersInviteWaitsUntilTheEndWasSeen) {
	Caller cyd(service);
	cyd.as("Cyd");
	service.tell("duel Ada Bob");
	EXPECT_EQ(invite(cyd)["duel"]["opponent"], Value()) << "open to all";
	// Seconds are added up from row to row: after the accept come 9, 189 and 204.
	const std::pair<double, const char*> moments[] = {{0, "invited"}, {0, "countdown"}, {9, "running"}, {180, "finishing"}, {15, "finished"}};
	for (const auto& [later, status] : moments) {
		Clock::advance(later);
		if (status == std::string("countdown")) act(bob, "accept");
		// Cyd's first invite has expired by now, so a new one must wait behind the duel.
		if (status == std::string("finishing")) invite(cyd);
		for (Caller* player : {&ada, &bob}) EXPECT_EQ(look(*player)["status"], Value(status));
	}
	Clock::advance(30);
	EXPECT_EQ(look(ada)["challenger"], Value(3));
}

TEST_F(DuelService, InvitesToWhoeverTakesThemDontCross) {
	Caller cyd(service);
	cyd.as("Cyd");
	invite(ada);
	EXPECT_EQ(invite(bob), Value("arcade.duel_busy"));
	EXPECT_EQ(look(bob)["challenger"], Value(1)) << "whom Bob can answer now";
	act(bob, "accept");
	EXPECT_EQ(invite(cyd)["duel"]["status"], Value("invited"));
}

TEST_F(DuelService, ScriptedPlayersInviteAnswerAndPlay) {
	EXPECT_EQ(service.tell("duel Bob Ada"), "ok");
	EXPECT_EQ(look(ada)["opponent"], Value(1));
	EXPECT_EQ(service.tell("decline Bob"), "ok");
	EXPECT_EQ(service.tell("accept Bob"), "error: there is no duel to answer");

	service.tell("rival Bob 60");
	service.tell("pace 2 30");
	invite(ada);
	// Nobody called accept: the scripted Bob did it himself.
	EXPECT_EQ(look(ada)["status"], Value("countdown"));
	Clock::advance(12);
	EXPECT_EQ(look(ada)["counts"].list()[1]["count"], Value(10));
	Clock::advance(20);
	count(ada, 31, true);
	EXPECT_EQ(look(ada)["counts"].list()[1]["count"], Value(30));
	EXPECT_EQ(look(ada)["winner"], Value(1));
}
