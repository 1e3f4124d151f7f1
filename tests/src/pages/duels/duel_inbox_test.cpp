#include "src/pages/duels/duel_inbox.h"

#include "engine/ui/touches.h"
#include "src/common/lobby.h"
#include "src/online/arcade.h"
#include "src/online/duel_count.h"
#include "src/pages/duels/duel_pages.h"
#include "src/pages/report/bug_report.h"
#include "tests/support/phone_of_house.h"

#include <gtest/gtest.h>

namespace {

// A game that a duel may end.
struct Game : Node, Leavable {
	// Static, so the count outlives the scene, which the change to the lobby replaces.
	inline static int walked_out = 0;
	void walk_out() override {
		++walked_out;
		Lobby::open_lobby(*tree());
	}
};

// The phone's folder bears the player's name. A second Phone of that name takes up what the first
// left there, its link included, so destroying one and making another stands for an app that was
// killed and started again. The inbox lives in the tree of PhoneOfHouse, which as the base is
// built first.
struct Phone : PhoneOfHouse {
	DuelInbox& inbox;
	Phone(ServiceStandIn& service, const std::string& name) : PhoneOfHouse(service, Files::user_path(name)), inbox(tree.root().make<DuelInbox>()) {
		tree.change_scene("jar", [] { return std::make_unique<Game>(); });
		EXPECT_TRUE(client.is_linked() || link(name));
	}
	bool comes(const std::string& text) { return until([&] { return reads(text); }, 5); }
};

class DuelInboxTest : public testing::Test {
protected:
	UserFolder user;
	ServiceStandIn service;

	// The clock is taken before the service starts, so that a test can move time with
	// Clock::advance(), and the destructor gives it back.
	DuelInboxTest() {
		Clock::take("2026-03-12");
		Scenes::add(Lobby::SCENE, [] { return std::make_unique<Node>("Lobby"); });
		// The machine is a plain Node here and no Leavable, so a phone that has arrived there
		// can't raise walked_out again.
		Scenes::add("main", [] { return std::make_unique<Node>("Pusher"); });
		Game::walked_out = 0;
		service.start();
	}
	~DuelInboxTest() override {
		Arcade::pending_duel_id.clear();
		Clock::release();
	}
};

}  // namespace

TEST_F(DuelInboxTest, AnInviteLiesOverTheGameAndLeadsBothToTheMachine) {
	Phone ada(service, "Ada"), bob(service, "Bob");
	ASSERT_TRUE(ada.inbox.open());
	EXPECT_FALSE(ada.inbox.open()) << "one page at a time";
	ada.tap("SEND THE INVITE");
	ASSERT_TRUE(ada.comes("INVITE SENT"));
	EXPECT_TRUE(ada.reads("BOB"));

	ASSERT_TRUE(bob.comes("ADA CHALLENGES YOU"));
	EXPECT_TRUE(bob.tree.paused());
	// A page takes no answer in its first moment, hence the second that passes before the tap here
	// and in the tests below.
	bob.run(1);
	bob.tap("ACCEPT");
	ASSERT_TRUE(bob.until([&] { return bob.tree.scene_id() == Id("main"); }));
	// Accepting makes the game walk out and leaves the duel's id in pending_duel_id for the
	// machine. walk_out() opens the lobby, yet the phone has to end up in "main". Ada's phone has
	// not left its game so far, so the 1 is Bob's.
	EXPECT_EQ(Game::walked_out, 1);
	EXPECT_EQ(Arcade::pending_duel_id, bob.client.duel["id"].text());
	EXPECT_FALSE(bob.tree.paused() || bob.inbox.is_open());
	ASSERT_TRUE(ada.until([&] { return ada.tree.scene_id() == Id("main"); }));
	EXPECT_EQ(ada.client.duel["seed"], bob.client.duel["seed"]);
}

// Without a signal an invite is no longer believed in, but one that is being accepted is.
TEST_F(DuelInboxTest, AnAcceptOnItsWayKeepsTheCardUp) {
	Phone bob(service, "Bob");
	service.tell("pace 6000 180");
	service.tell("duel Ada Bob");
	ASSERT_TRUE(bob.comes("ADA CHALLENGES YOU"));
	bob.run(1);
	service.tell("fault late 0.3 on /accept");
	bob.patient = false;
	bob.tap("ACCEPT");
	// The other duel requests start to fail only after the accept has reached the service. The
	// inbox then loses sight of the invite while the answer to the accept is still on its way.
	// Without an accept that would close the card, as a later test shows; here the card has to
	// wait and lead to the machine.
	ASSERT_TRUE(bob.until([&] { return service.calls("POST /api/arcade/duel/" + bob.client.duel["id"].text() + "/accept") > 0; }));
	service.tell("fault refuse 500 on duel");
	EXPECT_TRUE(bob.until([&] { return bob.tree.scene_id() == Id("main"); }, 3));
}

// The gesture belongs to the page: neither the game below nor the app hears of it.
TEST_F(DuelInboxTest, BackDeclinesTheInviteAndNothingElse) {
	Phone bob(service, "Bob");
	bob.tree.back_quits = true;
	service.tell("duel Ada Bob");
	ASSERT_TRUE(bob.comes("ADA CHALLENGES YOU"));
	bob.run(1);
	EXPECT_FALSE(bob.tree.back_quits || DuelGate::takes_back(bob.tree));
	bob.tree.notify(Notice::BACK);
	// takes_back() turns true with the gesture and false with the next frame. Within this frame,
	// whoever else looks at the gesture can tell that it is used up. After the frame back_quits is
	// on again, as the test had set it.
	EXPECT_TRUE(DuelGate::takes_back(bob.tree));
	bob.frame();
	EXPECT_TRUE(bob.tree.back_quits && !bob.tree.paused() && !DuelGate::takes_back(bob.tree));
	EXPECT_TRUE(bob.until([&] { return bob.client.duel_status() == "declined"; }));
	bob.run(30);
	EXPECT_FALSE(bob.inbox.is_open()) << "it was declined";
}

// Whoever plays on as a page comes says nothing by that, neither with a thumb nor with the gesture, and sees it again.
TEST_F(DuelInboxTest, NobodyAnswersWhatCameThisMoment) {
	Phone bob(service, "Bob");
	service.tell("fault refuse 422 on runs");
	bob.client.submit_run(bob.client.make_run("merge_jar", 0, 3));
	for (const auto& [text, keys] : {std::pair("A RUN WAS NOT ACCEPTED", std::vector{"GOT IT"}), {"ADA CHALLENGES YOU", {"ACCEPT", "NOT NOW"}}}) {
		// In the first round the gesture follows half a second after the last tap, too soon for an
		// answer, so it puts the page away and the page returns. In the second round the page is
		// left alone for a further half second, and after that whole second it takes the tap.
		for (int times = 0; times < 2; ++times) {
			ASSERT_TRUE(bob.comes(text)) << times;
			for (int taps = 0; taps < 6; ++taps) {
				for (const char* key : keys) EXPECT_NE(Touches::tap(bob.tree, key), "") << key;
				for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) Touches::deliver(bob.tree, {phase, 0, {540, 1400}});
				bob.run(0.5);
			}
			if (times == 0) bob.tree.notify(Notice::BACK);
			EXPECT_EQ(bob.inbox.is_open(), times == 1);
			EXPECT_EQ(bob.tree.paused(), times == 1);
			bob.run(0.5);
		}
		// The last key of a row closes the page without accepting anything, so the phone stays in
		// its game.
		bob.tap(keys.back());
		EXPECT_FALSE(bob.inbox.is_open());
		service.tell("duel Ada Bob");
	}
}

TEST_F(DuelInboxTest, AnInviteGoesWithItsSenderAndComesBackAfterASceneChange) {
	Phone bob(service, "Bob");
	service.tell("duel Ada Bob");
	ASSERT_TRUE(bob.comes("ADA CHALLENGES YOU"));
	// The invite still stands, but its page goes with the old scene and must not leave the new one
	// paused. The inbox shows it again there.
	Lobby::open_lobby(bob.tree);
	bob.run(0.2);
	EXPECT_FALSE(bob.inbox.is_open() || bob.tree.paused());
	ASSERT_TRUE(bob.comes("ADA CHALLENGES YOU")) << "in the new scene";
	service.tell("decline Ada");
	EXPECT_TRUE(bob.until([&] { return !bob.inbox.is_open(); }));

	service.tell("duel Ada Bob");
	ASSERT_TRUE(bob.comes("ADA CHALLENGES YOU"));
	// The invite stands at the service all along, but the phone can no longer ask about it and
	// takes the card away. After "mend" it hears of the same invite and shows it again, with no
	// new one sent.
	service.tell("fault refuse 500 on duel");
	EXPECT_TRUE(bob.until([&] { return !bob.inbox.is_open(); })) << "nobody knows whether it still stands";
	service.tell("mend");
	EXPECT_TRUE(bob.comes("ADA CHALLENGES YOU"));
}

TEST_F(DuelInboxTest, AnInviteThatIsLeftIsTakenBack) {
	Phone ada(service, "Ada");
	service.tell("run Bob municipal 1 1");
	// With at_once the gesture comes before the page has said that the invite is out. The page
	// closes all the same, and the invite has to be taken back even so.
	for (bool at_once : {false, true}) {
		ASSERT_TRUE(ada.inbox.open());
		ada.tap("SEND THE INVITE");
		if (!at_once) {
			ASSERT_TRUE(ada.comes("INVITE SENT"));
		}
		ada.tree.notify(Notice::BACK);
		EXPECT_FALSE(ada.inbox.is_open());
		EXPECT_TRUE(ada.until([&] { return ada.client.duel_status() == "cancelled"; })) << at_once;
	}
}

// Whoever accepts it meanwhile is told, and plays against nobody.
TEST_F(DuelInboxTest, WhoCalledAnInviteOffIsLedNowhere) {
	Phone ada(service, "Ada");
	service.tell("run Bob municipal 1 1");
	// Bob accepts while Ada has no signal, just after it is back, or right before she calls the
	// invite off. In the first two cases her cancelling can't get through at once, in the third it
	// comes too late. Each time her phone has to stay with "cancelled" and keep her in her game.
	for (const char* accepted : {"without a signal", "as it is back", "in the same moment"}) {
		SCOPED_TRACE(accepted);
		const bool same_moment = accepted == std::string("in the same moment");
		ASSERT_TRUE(ada.inbox.open());
		ada.tap("SEND THE INVITE");
		ASSERT_TRUE(ada.comes("INVITE SENT"));
		if (same_moment) {  // the page is about to hear of it
			service.tell("accept Bob");
			service.tell("fault late 0.3 on /duel");
			ada.patient = false;
			// The loop ends when one more request has gone out. Its delayed answer, which can
			// already tell of the accept, is then still on its way as she taps.
			const int asked = service.calls("GET /api/arcade/duel");
			ASSERT_TRUE(ada.until([&] { return service.calls("GET /api/arcade/duel") > asked; }));
		} else {
			service.tell("fault lost on /duel");
		}
		ada.tap("CALL IT OFF");
		ASSERT_TRUE(ada.until([&] { return !ada.inbox.is_open(); }));
		if (accepted == std::string("without a signal")) service.tell("accept Bob");
		service.tell("mend");
		if (accepted == std::string("as it is back")) service.tell("accept Bob");
		ada.patient = true;
		ada.run(5);
		EXPECT_EQ(ada.client.duel_status(), "cancelled");
		// The longer run gives a later answer from the service time to arrive, which still must
		// not lead her away.
		ada.run(20);
		EXPECT_EQ(Game::walked_out, 0);
	}
}

// From the machine's menu an invite goes out, and the player goes on playing.
TEST_F(DuelInboxTest, AnInviteThatStandsLeadsItsSenderToTheMachineToo) {
	Phone ada(service, "Ada");
	service.tell("run Bob municipal 1 1");
	HouseScreens& menu = ada.tree.scene()->make<HouseScreens>();
	menu.set_net(&ada.client);
	menu.duels()->open([&] { menu.close(); });
	ASSERT_TRUE(ada.comes("INVITE SENT"));
	ada.run(0.5);
	// This key closes the menu but leaves the invite standing, unlike the gesture on the inbox's
	// own page. From then on it is the inbox that notices Bob's accept.
	ada.tap("WaitingBack");
	EXPECT_FALSE(menu.is_open());
	service.tell("accept Bob");
	EXPECT_TRUE(ada.until([&] { return ada.tree.scene_id() == Id("main"); }));
	EXPECT_EQ(Game::walked_out, 1);
}

// Once, and not when it is over by then.
TEST_F(DuelInboxTest, AnInviteOutlivesTheAppThatSentIt) {
	service.tell("run Bob municipal 1 1");
	service.tell("pace 6000 20");
	for (const bool in_time : {true, false}) {
		Game::walked_out = 0;
		std::string id;
		{
			// This phone lives in the inner block alone and is gone as soon as the invite has its
			// id. The second Phone below starts from the same folder and has to know from there
			// that the invite was its own.
			Phone ada(service, "Ada");
			ada.client.start([&]() -> Flow<> { id = ArcadeClient::key_of((co_await ada.client.open_duel("municipal")).duel["id"]); });
			ASSERT_TRUE(ada.until([&] { return !id.empty(); }));
		}
		service.tell("accept Bob");
		// 6021 is a second more than the 6000 and 20 of the pace set above, so the duel is over
		// when the app comes back. Nobody is led to the machine then, and pending_duel_id stays
		// empty.
		if (!in_time) Clock::advance(6021);
		Phone ada(service, "Ada");
		ada.run(30);
		EXPECT_EQ(Game::walked_out, in_time);
		EXPECT_EQ(Arcade::pending_duel_id, in_time ? id : "");
		Arcade::pending_duel_id.clear();  // the machine takes it up, and the player leaves it
		// With the id cleared, nothing but the inbox's own memory keeps it from leading her there
		// a second time.
		ada.run(30);
		EXPECT_EQ(Game::walked_out, in_time);
		service.tell("decline Ada");
	}
}

// The service hears of coins every two seconds at best, and waits for 15 after the end.
class KilledInADuel : public DuelInboxTest {
protected:
	// Optional, so that be_killed() can end one app and start the next on the same folder.
	std::optional<Phone> ada;

	// Bob wins a coin a second, for 20 seconds. Ada won 5 coins, of which the service knows 3. She is back so many seconds
	// after the end.
	void be_killed(double back_after) {
		service.tell("pace 0 20");
		service.tell("rival Bob 60");
		ada.emplace(service, "Ada");
		ada->client.start([&]() -> Flow<> {
			co_await ada->client.open_duel("municipal");
			// Opening a duel puts its id into duel_here, as ADuelIsEnteredOnce waits for. The
			// empty text takes it out again before the duel is fetched.
			ada->client.set_duel_here("");
			co_await ada->client.fetch_duel();
		});
		ASSERT_TRUE(ada->until([&] { return ada->client.duel_on(); }));
		tell(3);
		// The service knows of 3 coins and DuelCount keeps 5, so the last 2 exist on the phone
		// alone when the app ends. The clock then moves to the end of the duel plus back_after. A
		// negative value brings her back before the end: with 20 seconds left, -15 moves the clock
		// by 5.
		DuelCount(ada->client).keep(5);
		Clock::advance(ada->client.duel_ends_in() + back_after);
		ada.reset();
		ada.emplace(service, "Ada");
	}
	// Returns once the service has confirmed the count. A failed ASSERT_TRUE leaves this helper
	// alone, and the calling test goes on with the failure noted.
	void tell(int64_t count) {
		bool told = false;
		ada->client.start([&]() -> Flow<> { told = (co_await ada->client.send_duel_count(ada->client.duel["id"], count)).ok; });
		ASSERT_TRUE(ada->until([&] { return told; }));
	}
	int64_t count() const { return ada->client.duel_count_of(ada->client.my_id()); }
};

TEST_F(KilledInADuel, WhoeverComesBackInTimeLosesNoCoinAndAllHearTheEnd) {
	// Up to 10 seconds after the end the 5 coins kept on the phone still reach the service. After
	// 60 its wait of 15 seconds is over, and the result stands with the 3 it knew. In the last two
	// rows the first attempts fail, and a further one has to bring the 5 in time.
	const struct {
		int back_after;  // the end, in seconds
		const char* service_does;
		int64_t count;
	} rows[] = {{-15, "mend", 5}, {-1, "mend", 5}, {1, "mend", 5}, {10, "mend", 5}, {60, "mend", 3},
	            {-4, "fault refuse 500 on /count times 2", 5}, {1, "fault lost on /count times 1", 5}};
	for (const auto& row : rows) {
		SCOPED_TRACE(std::to_string(row.back_after) + " " + row.service_does);
		be_killed(row.back_after);
		service.tell(row.service_does);
		ASSERT_TRUE(ada->comes("BOB WINS"));
		EXPECT_EQ(count(), row.count);
		ada->tree.notify(Notice::BACK);
		EXPECT_FALSE(ada->inbox.is_open()) << "a thumb that still played";
		ASSERT_TRUE(ada->until([&] { return ada->inbox.is_open(); }));
		ada->run(1);
		ada->tap("BACK TO THE MACHINE");
		// The result was answered, so neither its page nor the kept count may turn up again during
		// this long run.
		ada->run(30);
		EXPECT_FALSE(ada->inbox.is_open() || ada->tree.paused() || DuelCount::any());
	}
}

TEST_F(KilledInADuel, ARematchIsOfferedInPlaceOfTheResult) {
	be_killed(1);
	ASSERT_TRUE(ada->comes("BOB WINS"));
	ada->run(20);
	service.tell("rival Bob 0");
	service.tell("duel Bob Ada");
	// The result is still up and unanswered when the invite arrives. The page has to change to the
	// invite by itself, and the kept count must be gone along with the result it belonged to.
	ASSERT_TRUE(ada->until([&] { return !ada->client.incoming_invite().empty() && ada->reads("ACCEPT"); }));
	ada->run(1);
	EXPECT_FALSE(ada->reads("BOB WINS"));
	EXPECT_FALSE(DuelCount::any());
}

// Her count is the table's own business there, and the service takes nothing after a final one.
TEST_F(KilledInADuel, WhoeverSitsAtTheTableAgainPlaysOn) {
	be_killed(-15);
	// The scene bears no mark yet, so the inbox sends the kept 5 by itself.
	ASSERT_TRUE(ada->until([&] { return count() == 5; }));
	// The mark says that this scene plays the duel, and from here on the inbox leaves the kept
	// count alone. The phone keeps 7 and the service knows 6. Through the end of the duel and 20
	// seconds more, no further request goes to /count, and the count stays 6.
	ada->tree.scene()->marks().set("duel", ada->client.duel["id"]);
	tell(6);
	DuelCount(ada->client).keep(7);
	const auto tolds = [&] { return service.calls("POST /api/arcade/duel/" + ada->client.duel["id"].text() + "/count"); };
	const int told = tolds();
	ASSERT_TRUE(ada->until([&] { return ada->client.duel_status() == "finishing"; }));
	ada->run(20);
	EXPECT_EQ(tolds(), told);
	EXPECT_EQ(count(), 6);
	EXPECT_FALSE(ada->inbox.is_open());
}

TEST_F(KilledInADuel, AnotherPlayerOnThatPhoneHearsNothingOfIt) {
	be_killed(1);
	ada->client.unlink();
	// The folder is still the one in which Ada's count was kept. It may be neither told nor sent
	// once Cyd is linked; the single call to /count is the 3 from be_killed().
	ASSERT_TRUE(ada->link("Cyd"));
	ada->run(20);
	EXPECT_FALSE(ada->inbox.is_open() || DuelCount::any());
	EXPECT_EQ(service.calls("POST /api/arcade/duel/duel-1/count"), 1) << "before she was killed";
}

TEST_F(DuelInboxTest, ADuelOnThePlayersOtherPhoneEndsNoGameHere) {
	for (const bool invited : {false, true}) {
		// Each round has its own service, declared before the phones so that it outlives them. The
		// folders are removed at the end of the round, since a phone would otherwise start the
		// next one with a link to the service of the last.
		ServiceStandIn house;
		house.start();
		Phone tablet(house, "Ada");
		PhoneOfHouse phone(house, Files::user_path("phone"));
		ASSERT_TRUE(phone.link("Ada"));
		house.tell("run Bob municipal 1 1");
		house.tell("pace 6000 180");
		if (invited) house.tell("duel Bob Ada");
		else phone.client.start([&]() -> Flow<> { co_await phone.client.open_duel("municipal"); });
		// An invite from Bob opens on the tablet too, while one that Ada sent from her phone does
		// not. Either way the duel then begins without the tablet's doing, so its page has to be
		// closed and its game must go on.
		ASSERT_TRUE(tablet.until([&] { return tablet.client.duel_status() == "invited" && tablet.inbox.is_open() == invited; }));
		if (invited) phone.client.start([&]() -> Flow<> { co_await phone.client.accept_duel(tablet.client.duel["id"]); });
		else house.tell("accept Bob");
		ASSERT_TRUE(tablet.until([&] { return tablet.client.duel_on(); }));
		tablet.run(1);
		EXPECT_FALSE(tablet.inbox.is_open());
		EXPECT_EQ(Game::walked_out, 0) << invited;
		std::filesystem::remove_all(Files::user_path("Ada"));
		std::filesystem::remove_all(Files::user_path("phone"));
	}
}

// The machine's own page led there while the inbox still asked.
TEST_F(DuelInboxTest, ADuelIsEnteredOnce) {
	// Here the machine's scene is a Game as well, so being led there a second time would show in
	// walked_out.
	Scenes::add("main", [] { return std::make_unique<Game>(); });
	service.tell("pace 6000 180");
	for (const bool at_the_machine : {false, true}) {
		Phone ada(service, "Ada");
		ada.patient = false;
		service.tell("run Bob municipal 1 1");
		ada.client.start([&]() -> Flow<> { co_await ada.client.open_duel("municipal"); });
		ASSERT_TRUE(ada.until([&] { return ada.client.duel_status() == "invited" && ada.client.duel["id"].text() == ada.client.duel_here; }));
		service.tell("accept Bob");
		service.tell("fault late 0.3 on /duel");
		const int asked = service.calls("GET /api/arcade/duel");
		ASSERT_TRUE(ada.until([&] { return service.calls("GET /api/arcade/duel") > asked; }));
		const std::string id = ada.client.duel["id"].text();
		Lobby::open_game(ada.tree, "pusher");
		ada.frame();
		// She can be there in two ways: the scene already bears the duel as its mark, or the id
		// still waits in pending_duel_id to be taken up. The inbox has to recognise both when the
		// delayed answer tells it of the accept.
		if (at_the_machine) ada.tree.scene()->marks().set("duel", id);
		else Arcade::pending_duel_id = id;
		ASSERT_TRUE(ada.until([&] { return ada.client.duel_on(); }));
		ada.run(0.5);
		EXPECT_EQ(Game::walked_out, 0) << at_the_machine;
		Arcade::pending_duel_id.clear();
		service.tell("mend");
		service.tell("decline Ada");
	}
}

TEST_F(DuelInboxTest, NobodyIsAskedAwayFromADuel) {
	Phone ada(service, "Ada");
	// The mark names a duel that this test does not set up at the service, so it is not the
	// invite's own id that holds the inbox back. Once the mark is emptied, the same invite comes
	// up without being sent again.
	ada.tree.scene()->marks().set("duel", "duel-9");
	service.tell("duel Bob Ada");
	ada.run(25);
	EXPECT_FALSE(ada.inbox.is_open() || ada.tree.paused());
	ada.tree.scene()->marks().set("duel", "");
	EXPECT_TRUE(ada.comes("BOB CHALLENGES YOU"));
}

TEST_F(DuelInboxTest, AFingerThatRestsOnTheGlassLeavesNothingDeaf) {
	Phone ada(service, "Ada");
	service.tell("fault refuse 422 on runs");
	ada.client.submit_run(ada.client.make_run("merge_jar", 0, 3));
	// The touch with number 3 goes down in each round and is not lifted, and the keys have to work
	// in spite of it. The first key answers the refused run, the other two an invite each. ACCEPT
	// alone leads away from the game, hence the 1 at the end.
	for (const char* key : {"GOT IT", "NOT NOW", "ACCEPT"}) {
		ASSERT_TRUE(ada.comes(key));
		Touches::deliver(ada.tree, {Touch::PRESS, 3, {200, 1700}});
		ada.run(1);
		ada.tap(key);
		EXPECT_TRUE(ada.until([&] { return !ada.inbox.is_open(); }, 2)) << key;
		ada.run(1);
		service.tell("duel Bob Ada");
	}
	EXPECT_EQ(Game::walked_out, 1);
}

// The scene would stand still under a card that hides why.
TEST_F(DuelInboxTest, NothingOpensUnderALoadingCard) {
	Phone ada(service, "Ada");
	BugReport& report = ada.tree.root().make<BugReport>();
	Node& loading = ada.tree.scene()->make<Node>("Loading");
	loading.join(OverPage::LIES_OVER);
	service.tell("duel Bob Ada");
	ada.run(25);
	// report.open() is an attempt to open the report, and it has to fail like the inbox as long as
	// a node of the group LIES_OVER is there.
	EXPECT_FALSE(ada.inbox.is_open() || report.open() || ada.tree.paused());
	loading.free_now();
	EXPECT_TRUE(ada.comes("BOB CHALLENGES YOU"));
}

// The game would go on under the notice, and stand still for good after it.
TEST_F(DuelInboxTest, NothingIsToldOverABugReport) {
	Phone ada(service, "Ada");
	BugReport& report = ada.tree.root().make<BugReport>();
	ASSERT_TRUE(report.open());
	service.tell("fault refuse 422 on runs");
	ada.client.submit_run(ada.client.make_run("merge_jar", 0, 3));
	ada.run(5);
	EXPECT_FALSE(ada.inbox.is_open());
	// The notice was held back, not dropped, so it follows once the report is gone.
	report.cancel();
	ASSERT_TRUE(ada.comes("A RUN WAS NOT ACCEPTED"));
	ada.run(1);
	ada.tap("GOT IT");
	EXPECT_FALSE(ada.tree.paused());
}

TEST_F(DuelInboxTest, RunsThatWereRefusedAreToldOnce) {
	Phone ada(service, "Ada");
	service.tell("fault refuse 422 on runs");
	ada.client.submit_run(ada.client.make_run("merge_jar", 0, 3));
	ASSERT_TRUE(ada.comes("A RUN WAS NOT ACCEPTED"));
	ada.run(1);
	ada.tap("GOT IT");
	// GOT IT takes the refusal off the client's list of untold ones. A notice that an early
	// gesture put away comes again, as NobodyAnswersWhatCameThisMoment shows.
	EXPECT_TRUE(ada.client.untold_refusals().empty());
	ada.run(15);
	EXPECT_FALSE(ada.inbox.is_open());
}

TEST(DuelInbox, NamesTheLatestRunThatWasRefused) {
	add_machine("municipal", "Virazarev Ruvod Evezur");
	// The brackets hold the machine's own measure. "municipal" goes by rounds, so its 60 coins
	// stay out of them, while the other known machines here go by coins. A 1 takes the singular,
	// and a machine that is not known gets neither name nor number.
	const struct {
		const char* machine;
		int64_t rounds, coins;
		const char* named;
	} rows[] = {
		{"municipal", 1, 60, "your Virazarev Ruvod Evezur run (1 round)"}, {"municipal", 7, 60, "run (7 rounds)"},
		{"the_dig", 0, 1, "your Dig run (1 metre)"},                       {"vuzaredadarod", 0, 1, "run (1 plush)"},
		{"zindlecraft", 0, 5, "Zindlecraft run (5 points)"},               {"nobody_knows", 0, 5, "your run,"},
	};
	for (const auto& row : rows) {
		const Map run = {{"machine", row.machine}, {"rounds", row.rounds}, {"coins", row.coins}};
		EXPECT_NE(DuelInbox::refusal_text({run}).find(row.named), std::string::npos) << DuelInbox::refusal_text({run});
	}
	// Runs without any fields count towards the 3 as well. The last in the list is the one
	// described, here with its 2 rounds.
	const std::string many = DuelInbox::refusal_text({Map(), Map(), Map{{"machine", "municipal"}, {"rounds", 2}}});
	EXPECT_TRUE(many.starts_with("Fenk could not accept 3 of your runs") && many.find("(2 rounds)") != many.npos) << many;
}
