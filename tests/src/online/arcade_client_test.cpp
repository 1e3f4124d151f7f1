#include "src/online/arcade_client.h"

#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/phone/phone.h"
#include "src/common/safe_json.h"
#include "src/common/store.h"
#include "src/online/arcade.h"
#include "tests/support/phone_of_house.h"
#include "tests/support/scripted_server.h"

#include <sys/stat.h>

#include <gmock/gmock.h>

using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

namespace {

class ArcadeClientTest : public testing::Test {
protected:
	UserFolder user;
	ServiceStandIn service;
	std::vector<std::string> told;

	ArcadeClientTest() {
		Clock::take("2026-03-12");
		service.start();
	}
	~ArcadeClientTest() override { Clock::release(); }

	std::string folder(const std::string& name) { return Files::user_path(name); }
	void hear(ArcadeClient& client) {
		client.linked.connect([&](const Map& player) { told.push_back("linked " + player["name"].text()); });
		client.unlinked.connect([&] { told.push_back("unlinked"); });
		client.queue_changed.connect([&] { told.push_back("queue"); });
		client.live_updated.connect([&] { told.push_back("live"); });
		client.pair_failed.connect([&](const std::string& why) { told.push_back(why); });
	}
	// Answers to one request, as the phone understands them.
	Fenk::Answer ask(PhoneOfHouse& phone, const std::string& path, bool authed = true) {
		std::optional<Fenk::Answer> got;
		phone.client.start([&]() -> Flow<> { got = co_await phone.client.request("GET", path, {}, authed); });
		EXPECT_TRUE(phone.until([&] { return got.has_value(); }));
		return got.value_or(Fenk::Answer());
	}
	// One call about duels, with its answer.
	template <class F>
	ArcadeClient::DuelAnswer call(PhoneOfHouse& phone, F make) {
		std::optional<ArcadeClient::DuelAnswer> got;
		phone.client.start([&]() -> Flow<> { got = co_await make(phone.client); });
		EXPECT_TRUE(phone.until([&] { return got.has_value(); }));
		return got.value_or(ArcadeClient::DuelAnswer());
	}
	static Flow<ArcadeClient::DuelAnswer> open(ArcadeClient& client) { return client.open_duel("municipal"); }
	static Flow<ArcadeClient::DuelAnswer> fetch(ArcadeClient& client) { return client.fetch_duel(); }
	int64_t runs_of(const std::string& name) { return service.look("sums " + name)["count"].whole(); }
};

Value file(const std::string& path) { return Json::parse(Files::read(path).value_or("")).value_or(Value()); }

}  // namespace

TEST(Arcade, HasOneClientWhereServicesAreOn) {
	UserFolder user;
	Tree tree;
	Arcade::enabled = false;
	EXPECT_FALSE(Arcade::client(tree));
	Arcade::enabled = true;
	Store::set_for_test(true);
	EXPECT_FALSE(Arcade::client(tree));
	Store::reset();
	EXPECT_TRUE(tree.root().children().empty());
	ArcadeClient* client = Arcade::client(tree);
	ASSERT_TRUE(client);
	EXPECT_EQ(Arcade::client(tree), client);
	EXPECT_EQ(tree.root().child("ArcadeClient"), client) << "others look it up by this name";
}

TEST(Arcade, MakesIdsAndSeeds) {
	EXPECT_THAT(Arcade::new_uuid(), testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
	EXPECT_NE(Arcade::new_uuid(), Arcade::new_uuid());
	EXPECT_EQ(Arcade::seed_int(7.9), 7);
	EXPECT_EQ(Arcade::seed_int("a"), 0xE40C292C);
}

TEST(Fenk, NoOtherPageIsTakenForAnAnswer) {
	const struct {
		int status;
		const char* body;
		bool ok;
		int read;
		const char* error;
	} rows[] = {
		{200, R"({"ok":true,"data":{"x":1}})", true, 200, ""},
		{200, "<html>Welcome to Hotel Wi-Fi</html>", false, 0, ""},
		{200, "{}", false, 0, ""},
		{200, "", false, 0, ""},
		{200, R"({"ok":false,"error":{"code":"arcade.invalid"}})", false, 200, "arcade.invalid"},
		{404, "", false, 404, ""},
		{422, R"({"ok":false,"error":{}})", false, 422, "error"},
	};
	for (const auto& row : rows) {
		const Fenk::Answer answer = Fenk::read({.status = row.status, .body = row.body});
		EXPECT_TRUE(answer.ok == row.ok && answer.status == row.read && answer.error == row.error) << row.status << " " << row.body;
	}
}

TEST(Fenk, NobodyIsLinkedOverAnOpenLine) {
	const WebRequest hello = Fenk::request({"http://fenk.invalid", ""}, "POST", "/api/arcade/pair/start", Map(), 1);
	EXPECT_EQ(Web::ask_and_wait(hello).result, WebResult::BAD_REQUEST);
}

// ---- The link

TEST_F(ArcadeClientTest, ACodeConfirmedInTheCompanionAppLinksThePhone) {
	PhoneOfHouse phone(service, folder("a"));
	hear(phone.client);
	ASSERT_TRUE(phone.link("Ada"));
	EXPECT_EQ(phone.client.player_name(), "Ada");
	EXPECT_FALSE(phone.client.is_guest());
	EXPECT_THAT(told, ElementsAre("linked Ada"));
	EXPECT_TRUE(phone.until([&] { return phone.client.state_fresh; })) << "the house is asked at once";

	struct stat about;
	ASSERT_EQ(stat((folder("a") + "/quorvale_link.json").c_str(), &about), 0);
	EXPECT_EQ(about.st_mode & 0777, 0600u) << "the token is for its owner alone";
	PhoneOfHouse again(service, folder("a"));
	EXPECT_EQ(again.client.token, phone.client.token);
}

TEST_F(ArcadeClientTest, APairingEndsWithASentence) {
	const struct {
		const char* fault;
		double passes;
		const char* says;
		bool ran_out;
	} rows[] = {
		{"fault lost on /start", 0, "Fenk did not answer. Check your signal and try again.", false},
		{"fault refuse 404 on /poll", 0, "Fenk turned the code down. Try again.", false},
		{"", 601, "That code ran out. Ask for a new one.", true},
		{"fault refuse 503 on /poll", 661, "That code ran out. Ask for a new one.", true},
		{"fault refuse 429 on /poll", 661, "That code ran out. Ask for a new one.", true},
	};
	for (const auto& row : rows) {
		service.tell("mend");
		if (*row.fault) service.tell(row.fault);
		PhoneOfHouse phone(service, folder("a"));
		hear(phone.client);
		phone.client.pairing_code.connect([&] { Clock::advance(row.passes); });
		phone.client.begin_pairing();
		ASSERT_TRUE(phone.until([&] { return !told.empty(); })) << row.fault;
		EXPECT_THAT(std::exchange(told, {}), ElementsAre(row.says)) << row.fault;
		EXPECT_EQ(phone.client.code_ran_out, row.ran_out);
	}
}

TEST_F(ArcadeClientTest, OnlyTheNewestPairingSpeaks) {
	PhoneOfHouse phone(service, folder("a"));
	hear(phone.client);
	std::vector<std::string> codes;
	phone.client.pairing_code.connect([&](const std::string& code) { codes.push_back(code); });
	phone.client.begin_pairing();
	phone.until([&] { return codes.size() == 1; });
	phone.client.begin_pairing();
	phone.until([&] { return codes.size() == 2; });
	service.tell("confirm Old " + codes[0]);
	for (int i = 0; i < 300; ++i) phone.frame();
	EXPECT_FALSE(phone.client.is_linked());
	service.tell("confirm New " + codes[1]);
	EXPECT_TRUE(phone.until([&] { return phone.client.is_linked(); }));
	EXPECT_THAT(told, ElementsAre("linked New"));
}

TEST_F(ArcadeClientTest, ARevokedLinkKeepsTheRunsForTheSamePlayer) {
	PhoneOfHouse phone(service, folder("a"));
	ASSERT_TRUE(phone.link("Ada"));
	service.tell("fault lost on /runs");
	phone.client.submit_run(phone.client.make_run("municipal", 3, 40));
	phone.until([&] { return service.calls("POST /api/arcade/runs") > 0; });
	hear(phone.client);
	service.tell("revoke Ada");
	EXPECT_EQ(ask(phone, "/api/arcade/live?game=quorvale").status, 401);
	EXPECT_THAT(told, ElementsAre("live", "unlinked", "queue"));
	EXPECT_THAT(file(folder("a/quorvale_queue.json")).list(), SizeIs(1));
	EXPECT_EQ(ask(phone, "/api/arcade/live?game=quorvale").error, "unlinked");

	service.tell("mend");
	ASSERT_TRUE(phone.link("Ada"));
	EXPECT_EQ(runs_of("Ada"), 1);
}

// The phone was linked anew while an old request was still on its way.
TEST_F(ArcadeClientTest, AnAnswerToAnOldTokenSaysNothingAboutTheNewOne) {
	PhoneOfHouse phone(service, folder("a"));
	ASSERT_TRUE(phone.link("Ada"));
	const std::string good = phone.client.token;
	service.tell("fault late 0.2 on /live");
	phone.client.token = "stale";
	std::optional<Fenk::Answer> got;
	phone.client.start([&]() -> Flow<> { got = co_await phone.client.request("GET", "/api/arcade/live?game=quorvale", {}, true); });
	phone.frame();
	phone.client.token = good;
	ASSERT_TRUE(phone.until([&] { return got.has_value(); }));
	EXPECT_EQ(got->error, "unlinked");
	EXPECT_EQ(phone.client.token, good);
}

// A house of 20,000 players would freeze its pages for a minute.
TEST_F(ArcadeClientTest, OnlySavesAndTownsMayBeLarge) {
	ScriptedServer server;
	PhoneOfHouse phone(service, folder("a"));
	phone.client.base_url = server.url();
	phone.client.token = "key";
	for (const auto& [call, heard] : {std::pair("state", false), {"live", false}, {"save", true}, {"towns", true}}) {
		const std::string path = std::string("/api/arcade/") + call;
		server.on("GET " + path, {.body = R"({"ok":true,"data":{"names":")" + std::string(520 << 10, 'a') + R"("}})"});
		EXPECT_EQ(ask(phone, path + "?game=quorvale").ok, heard) << call;
	}
}

TEST_F(ArcadeClientTest, GamesHearWhenThePlayerLeavesTheHouse) {
	static int heard = 0;
	GameRecords::add({.id = "jar", .save = "jar_save.json", .merge = [](const Map& mine, const Map&, const std::string&) { return mine; },
	                  .unlinked = [] { ++heard; }});
	PhoneOfHouse phone(service, folder("a"));
	ASSERT_TRUE(phone.link("Ada"));
	phone.client.revoke(phone.client.token);
	EXPECT_EQ(heard, 0) << "the player did nothing";
	ASSERT_TRUE(phone.link("Ada"));
	phone.client.unlink();
	phone.client.unlink();
	EXPECT_EQ(heard, 1);
}

TEST_F(ArcadeClientTest, AnotherPlayersRunsAreSetAside) {
	PhoneOfHouse phone(service, folder("a"));
	const std::string aside = folder("a/set_aside/1/");
	for (const char* name : {"quorvale_queue.json", "quorvale_queue-2.json"}) {
		ASSERT_TRUE(phone.link("Ada"));
		service.tell("fault lost on /runs");
		const int heard = service.calls("POST /api/arcade/runs");
		phone.client.submit_run(phone.client.make_run("municipal", 3, 40));
		ASSERT_TRUE(phone.until([&] { return service.calls("POST /api/arcade/runs") > heard; }));
		phone.client.unlink();
		service.tell("mend");
		EXPECT_THAT(file(aside + name).list(), SizeIs(1)) << name;
		EXPECT_THAT(phone.client.queue, IsEmpty());
	}
	ASSERT_TRUE(phone.link("Bob"));
	EXPECT_EQ(runs_of("Ada") + runs_of("Bob"), 0);

	// A revoked link's runs wait, but not for somebody else.
	phone.client.queue = {phone.client.make_run("municipal", 1, 1)};
	service.tell("revoke Bob");
	ask(phone, "/api/arcade/live?game=quorvale");
	ASSERT_TRUE(phone.link("Ada"));
	EXPECT_EQ(runs_of("Ada"), 0);
	phone.client.unlink();
	ASSERT_TRUE(phone.link("Bob"));
	EXPECT_EQ(runs_of("Bob"), 1);
}

TEST_F(ArcadeClientTest, OnAFullDiskRunsStayWithTheirPlayerToo) {
	for (const std::string phone_name : {"full", "in the way"}) {
		const bool full = phone_name == "full";
		{
			PhoneOfHouse phone(service, folder(phone_name));
			ASSERT_TRUE(phone.link("Ada"));
			service.tell("fault refuse 500 on /runs");
			phone.client.submit_run(phone.client.make_run("municipal", 3, 40));
			if (full) SafeJson::fault_write_share = 0;
			else Files::write_whole(folder(phone_name) + "/set_aside", "no folder");
			phone.client.unlink();
			SafeJson::fault_write_share = -1;
			service.tell("mend");
			ASSERT_TRUE(phone.link("Bob"));
		}
		PhoneOfHouse phone(service, folder(phone_name));
		EXPECT_THAT(phone.client.queue, IsEmpty());
		EXPECT_EQ(runs_of("Bob"), 0);
		EXPECT_THAT(file(folder(phone_name) + (full ? "/set_aside/1/quorvale_queue.json" : "/quorvale_queue-2.json")).list(), SizeIs(1));
	}
}

// The file that told whose runs these are was damaged.
TEST_F(ArcadeClientTest, NobodysRunsAreNotTheNextPlayers) {
	Files::make_folder("a");
	SafeJson::write(folder("a/quorvale_queue.json"), List{Map{{"client_run_id", "x"}, {"machine", "municipal"}}});
	ASSERT_TRUE(PhoneOfHouse(service, folder("a")).link("Bob"));
	PhoneOfHouse again(service, folder("a"));
	again.client.start();
	ASSERT_TRUE(again.rest());
	EXPECT_EQ(runs_of("Bob"), 0);
	EXPECT_THAT(file(folder("a/set_aside/nobody/quorvale_queue.json")).list(), SizeIs(1));
}

TEST_F(ArcadeClientTest, ARunIsKeptAsSoonAsTheDiskHasRoom) {
	PhoneOfHouse phone(service, folder("a"));
	ASSERT_TRUE(phone.link("Ada"));
	service.tell("fault refuse 500 on /runs");
	SafeJson::fault_write_share = 0;
	phone.client.submit_run(phone.client.make_run("municipal", 3, 40));
	SafeJson::fault_write_share = -1;
	EXPECT_TRUE(phone.until([&] { return file(folder("a/quorvale_queue.json")).list().size() == 1; }));

	SafeJson::fault_write_share = 0;
	phone.client.mark_daily_started("2026-03-12");
	SafeJson::fault_write_share = -1;
	phone.tree.notify(Notice::PAUSED);
	EXPECT_EQ(PhoneOfHouse(service, folder("a")).client.daily_started, "2026-03-12");
}

TEST_F(ArcadeClientTest, TokensNeverReachTheLog) {
	Log::Ear ear;
	PhoneOfHouse phone(service, folder("a"));
	ASSERT_TRUE(phone.link("Ada"));
	const std::string token = phone.client.token;
	service.tell("fault refuse 422 on /runs");
	phone.client.submit_run(phone.client.make_run("municipal", 1, 1));
	phone.rest();
	service.tell("revoke Ada");
	ask(phone, "/api/arcade/live?game=quorvale");
	EXPECT_TRUE(ear.heard("refused with 422"));
	EXPECT_FALSE(ear.heard(token));
}

// ---- Runs

TEST_F(ArcadeClientTest, RunsGoOutInOrderAndARefusedOneHoldsNobodyUp) {
	PhoneOfHouse phone(service, folder("a"));
	ArcadeClient& client = phone.client;
	client.submit_run(client.make_run("municipal", 9, 9));
	EXPECT_THAT(client.queue, IsEmpty()) << "nobody's";
	ASSERT_TRUE(phone.link("Ada"));
	service.tell("fault lost on /runs");
	for (int coins : {10, 20, 30}) client.submit_run(client.make_run(coins == 20 ? "no such machine" : "municipal", 1, coins));
	phone.until([&] { return service.calls("POST /api/arcade/runs") > 0; });
	EXPECT_THAT(client.queue, SizeIs(3));
	service.tell("mend");

	PhoneOfHouse again(service, folder("a"));
	again.client.start();
	ASSERT_TRUE(again.rest());
	EXPECT_EQ(service.look("sums Ada"), (Value(Map{{"coins", 40}, {"count", 2}, {"rounds", 2}})));
	const List untold = again.client.untold_refusals();
	ASSERT_THAT(untold, SizeIs(1));
	EXPECT_TRUE(untold[0]["machine"].text() == "no such machine" && untold[0]["coins"].whole() == 20 && untold[0]["status"].whole() == 422);
	again.client.mark_refusals_told(untold);
	EXPECT_THAT(PhoneOfHouse(service, folder("a")).client.untold_refusals(), IsEmpty());
}

TEST_F(ArcadeClientTest, TriesLessAndLessOftenWhileTheServiceIsAway) {
	PhoneOfHouse phone(service, folder("a"));
	ASSERT_TRUE(phone.link("Ada"));
	service.tell("fault refuse 503 on /runs");
	const int before = service.calls("POST /api/arcade/runs");
	auto tries = [&] { return service.calls("POST /api/arcade/runs") - before; };
	auto hear_answers = [&] {
		for (const double end = Clock::real_seconds() + 0.1; Clock::real_seconds() < end;) phone.frame(0);
	};
	phone.client.submit_run(phone.client.make_run("municipal", 1, 1));
	int tried = 1;
	for (int wait : {15, 30, 60, 120, 240, 300, 300}) {
		ASSERT_TRUE(phone.until([&] { return tries() == tried; })) << wait;
		hear_answers();
		for (int i = 0; i < wait - 2; ++i) phone.frame(1);
		hear_answers();
		EXPECT_EQ(tries(), tried++) << wait;
		phone.frame(2.5);
	}
}

TEST_F(ArcadeClientTest, TheDailyMachineIsPlayedOnce) {
	PhoneOfHouse phone(service, folder("a"));
	ArcadeClient& client = phone.client;
	EXPECT_EQ(client.daily_status(), "unknown");
	ASSERT_TRUE(phone.link("Ada"));
	phone.until([&] { return client.state_fresh; });
	const std::string day = client.state["daily"]["date"].text();
	EXPECT_EQ(client.daily_status(), "open");
	client.mark_daily_started(day);
	EXPECT_EQ(client.daily_status(), "started");
	client.submit_run(client.make_survey_run(day, 50));
	EXPECT_TRUE(client.survey_queued(day));
	EXPECT_EQ(client.daily_status(), "started") << "the survey is another board";
	client.submit_run(client.make_run("municipal", 2, 9, {}, day));
	EXPECT_EQ(client.daily_status(), "waiting");
	ASSERT_TRUE(phone.rest());
	EXPECT_EQ(client.daily_status(), "played");
	EXPECT_THAT(client.played_dates, ElementsAre(day));
	client.state.erase("daily");
	EXPECT_EQ(client.daily_status(), "unknown");

	for (const auto& [name, status] : {std::pair("Ada", "played"), std::pair("Bob", "open")}) {
		client.unlink();
		ASSERT_TRUE(phone.link(name));
		EXPECT_EQ(client.daily_status(), status) << name;
		EXPECT_EQ(client.played_dates.empty(), name == std::string("Bob"));
	}
}

// ---- The house

TEST_F(ArcadeClientTest, KnowsPlayersByNameHoweverTheirIdIsWritten) {
	PhoneOfHouse phone(service, folder("a"));
	ArcadeClient& client = phone.client;
	EXPECT_EQ(client.name_of(7), "7");
	client.player = {{"id", 7}};
	EXPECT_EQ(client.name_of(7), "you") << "before the house was heard, too";
	EXPECT_EQ(ArcadeClient::key_of(42.5), "42.5");
	EXPECT_EQ(ArcadeClient::key_of(Json::parse("9007199254740993").value()), "9007199254740993") << "more digits than a real number holds";
	client.state = Map{{"me", Map{{"id", 42.0}}}, {"players", List{Map{{"id", 7}, {"name", "Granny"}}, Map{{"id", "8"}}, "broken"}}};
	for (const Value& id : {Value(42), Value(42.0), Value("42")}) EXPECT_EQ(client.name_of(id), "you");
	for (const Value& id : {Value(7), Value(7.0), Value("7")}) EXPECT_EQ(client.name_of(id), "Granny");
	EXPECT_EQ(client.name_of(8), "8");
}

TEST_F(ArcadeClientTest, EachBeatenBestIsNewsOnceAndWhileItIsTrue) {
	PhoneOfHouse phone(service, folder("a"));
	ArcadeClient& client = phone.client;
	ASSERT_TRUE(phone.link("Ada"));
	auto ask = [&] {
		client.state_fresh = false;
		client.refresh();
		phone.until([&] { return client.state_fresh; });
	};
	struct Row {
		std::string run;
		int64_t news;  // the coins that it names; none: 0
		std::string why;
	};
	for (const Row& row : {Row{"Ada merge_jar 0 100", 0}, {"Bob merge_jar 0 200", 200}, {"Bob merge_jar 0 300", 0, "she was behind already"},
	                       {"Ada merge_jar 0 400", 0}, {"Bob merge_jar 0 500", 500, "beaten again"},
	                       {"Ada tower 7 100", 0}, {"Bob tower 7 200", 200}, {"Ada tower 7 300", 0}, {"Bob tower 7 400", 400, "in as many rounds"}}) {
		service.tell("run " + row.run);
		ask();
		ASSERT_EQ(client.news.size(), row.news > 0) << row.run << " " << row.why;
		if (client.news.empty()) continue;
		EXPECT_EQ(client.news[0]["coins"].whole(), row.news);
		PhoneOfHouse again(service, folder("a"));
		EXPECT_EQ(again.client.news.size(), 1u) << "until it has been read";
		EXPECT_EQ(again.client.name_of(client.news[0]["by"]), "Bob") << "without a signal, too";
		client.mark_news_seen(client.news[0]["key"].text());
	}

	for (const int64_t lead : {600, 700}) {
		service.tell(Text::filled("run Ada merge_jar 0 %d", lead));
		service.tell(Text::filled("run Bob merge_jar 0 %d", lead + 10));
		ask();
		EXPECT_EQ(client.news.size(), 1u);
		if (lead == 700) service.tell("fault refuse 503 on /runs");
		client.submit_run(client.make_run("merge_jar", 0, lead + 20));
		EXPECT_TRUE(client.news.empty()) << "she has passed him again, also without a signal";
	}
}

TEST_F(ArcadeClientTest, NewsByTheThousandHoldNothingUp) {
	ScriptedServer server;
	List news;
	for (int coins = 1; coins <= 5000; ++coins) news.push_back(Map{{"kind", "beaten"}, {"by", 2}, {"machine", "tower"}, {"rounds", coins}, {"coins", coins}});
	server.on("GET /api/arcade/state", {.body = Json::print(Map{{"ok", true}, {"data", Map{{"news", news}}}})});
	PhoneOfHouse phone(service, folder("a"));
	phone.client.base_url = server.url();
	phone.client.token = "key";
	phone.client.refresh();
	const double before = Clock::busy_seconds();
	ASSERT_TRUE(phone.until([&] { return phone.client.state_fresh; }));
	EXPECT_LT(Clock::busy_seconds() - before, 0.35);
	ASSERT_THAT(phone.client.news, SizeIs(20));
	EXPECT_EQ(phone.client.news.back()["coins"].whole(), 5000) << "the newest";
}

TEST_F(ArcadeClientTest, EachPlayerOfAPhoneIsToldTheNews) {
	PhoneOfHouse phone(service, folder("a"));
	for (const char* name : {"Ada", "Cy"}) {
		ASSERT_TRUE(phone.link(name));
		phone.client.unlink();
		service.tell(std::string("run ") + name + " merge_jar 0 100");
	}
	service.tell("run Bob merge_jar 0 200");
	const std::pair<const char*, int> readers[] = {{"Cy", 1}, {"Ada", 1}, {"Cy", 0}};
	for (const auto& [name, news] : readers) {
		ASSERT_TRUE(phone.link(name));
		EXPECT_EQ(phone.client.news.size(), news) << name;
		if (!phone.client.news.empty()) phone.client.mark_news_seen(phone.client.news[0]["key"].text());
		phone.client.unlink();
	}
}

// They knew news of rounds without the coins, and all other by what the rival had come to by then.
TEST_F(ArcadeClientTest, NewsThatAnEarlierVersionToldStaysTold) {
	std::string by;
	{
		PhoneOfHouse phone(service, folder("a"));
		ASSERT_TRUE(phone.link("Ada"));
		for (const char* run : {"Ada tower 7 100", "Ada merge_jar 0 100", "Ada tall_order 0 100", "Bob tower 7 200", "Bob merge_jar 0 200", "Bob merge_jar 0 250",
		                        "Bob tall_order 0 200", "Bob tall_order 0 250"})
			service.tell(std::string("run ") + run);
		phone.client.refresh();
		phone.until([&] { return phone.client.news.size() == 3; });
		by = "beaten|" + ArcadeClient::key_of(phone.client.news[0]["by"]) + "|";
	}
	Map link = SafeJson::read(folder("a") + "/quorvale_link.json").map();
	link.set("seen_news", List{by + "tower|7", by + "merge_jar|0|250"});
	List inbox = link["news_inbox"].list();
	std::erase_if(inbox, [](const Value& item) { return item["machine"].text() != "tall_order"; });
	inbox.push_back(inbox[0]);
	inbox[0].as<Map>()->set("key", by + "tall_order|0|200");
	inbox[1].as<Map>()->set("key", by + "tall_order|0|250");
	link.set("news_inbox", inbox);
	SafeJson::write(folder("a") + "/quorvale_link.json", link);

	PhoneOfHouse phone(service, folder("a"));
	EXPECT_EQ(phone.client.news.size(), 1u);
	phone.client.refresh();
	phone.until([&] { return phone.client.state_fresh; });
	ASSERT_EQ(phone.client.news.size(), 1u);
	EXPECT_EQ(phone.client.news[0]["machine"].text(), "tall_order");
	for (const char* run : {"Ada tower 7 300", "Bob tower 7 400"}) service.tell(std::string("run ") + run);
	phone.client.refresh();
	EXPECT_TRUE(phone.until([&] { return phone.client.news.size() == 2; })) << "it is new, in as many rounds as the one before";
}

TEST_F(ArcadeClientTest, SeesWhoPlaysAndTellsNowAndThen) {
	PhoneOfHouse ada(service, folder("a")), bob(service, folder("b"));
	ASSERT_TRUE(ada.link("Ada") && bob.link("Bob"));
	const Map progress = {{"machine", "tower"}, {"round", 3}, {"coins", 40}, {"round_collected", 5}, {"quota", 20}, {"daily", false}, {"playing", true}};
	for (bool force : {false, false, true}) bob.client.send_progress(progress, force);
	bob.until([&] { return service.calls("POST /api/arcade/progress") == 2; });
	ada.until([&] {
		ada.client.fetch_live();
		return !ada.client.others_live().empty();
	});
	EXPECT_EQ(ada.client.others_live()[0]["coins"].whole(), 40);
	bob.client.fetch_live();
	bob.until([&] { return !bob.client.live.empty(); });
	EXPECT_THAT(bob.client.others_live(), IsEmpty());
	service.tell("fault lost on /live");
	ada.client.fetch_live();
	EXPECT_TRUE(ada.until([&] { return ada.client.live.empty(); }));
}

TEST_F(ArcadeClientTest, ComesBackOnceHoweverOftenThePhoneSaysSo) {
	PhoneOfHouse phone(service, folder("a"));
	ASSERT_TRUE(phone.link("Ada"));
	int back = 0;
	phone.client.came_back.connect([&] { ++back; });
	service.tell("fault refuse 503 on /state times 2");
	const int before = service.calls("GET /api/arcade/state");
	phone.tree.notify(Notice::RESUMED);
	phone.tree.notify(Notice::FOCUS_IN);
	phone.until([&] { return back > 0; });
	for (int i = 0; i < 50; ++i) phone.frame();
	EXPECT_EQ(back, 1);
	EXPECT_EQ(service.calls("GET /api/arcade/state"), before + 3) << "a phone that wakes has no signal at first";
}

// ---- Duels

TEST_F(ArcadeClientTest, ADuelRunsFromInviteToItsEnd) {
	PhoneOfHouse ada(service, folder("a")), bob(service, folder("b"));
	ASSERT_TRUE(ada.link("Ada") && bob.link("Bob"));
	EXPECT_TRUE(call(ada, open).ok);
	EXPECT_THAT(ada.client.incoming_invite(), IsEmpty()) << "its own";
	const ArcadeClient::DuelAnswer busy = call(bob, open);
	EXPECT_TRUE(busy.busy && busy.ok);
	EXPECT_EQ(bob.client.incoming_invite()["challenger"].whole(), 1);
	const Value id = bob.client.duel["id"];
	EXPECT_TRUE(call(bob, [&](ArcadeClient& client) { return client.accept_duel(id); }).ok);
	call(ada, fetch);
	EXPECT_EQ(ada.client.duel["seed"], bob.client.duel["seed"]);
	const double starts_in = bob.client.duel_starts_in();
	EXPECT_TRUE(starts_in > 0 && starts_in <= 8) << starts_in;
	Clock::advance(8);
	EXPECT_NEAR(bob.client.duel_starts_in(), starts_in - 8, 1e-6);
	call(ada, [&](ArcadeClient& client) { return client.send_duel_count(id, 12); });
	call(bob, fetch);
	EXPECT_EQ(bob.client.duel_count_of(bob.client.duel_other()), 12);
	EXPECT_TRUE(call(bob, [&](ArcadeClient& client) { return client.cancel_duel(id); }).gone) << "it runs";
	EXPECT_TRUE(bob.client.duel_active());
}

// Until then the other could accept, and would play alone.
TEST_F(ArcadeClientTest, AnInviteIsCalledOffUntilTheServiceHasHeardIt) {
	PhoneOfHouse bob(service, folder("b"));
	std::optional<PhoneOfHouse> ada(std::in_place, service, folder("a"));
	ASSERT_TRUE(bob.link("Bob") && ada->link("Ada"));
	auto cancels = [&](const std::string& duel) { return service.calls("POST /api/arcade/duel/" + duel + "/cancel"); };
	for (const char* meanwhile : {"nothing", "the app dies", "Cyd is linked"}) {
		SCOPED_TRACE(meanwhile);
		const std::string duel = call(*ada, open).duel["id"].text();
		service.tell("fault lost on /cancel");
		EXPECT_FALSE(call(*ada, [&](ArcadeClient& client) { return client.cancel_duel(duel); }).ok);
		EXPECT_FALSE(call(*ada, fetch).ok);
		service.tell("mend");
		if (meanwhile == std::string("the app dies")) ada.emplace(service, folder("a"));
		if (meanwhile == std::string("Cyd is linked")) {
			ada->client.unlink();
			ASSERT_TRUE(ada->link("Cyd"));
			const int before = cancels(duel);
			EXPECT_TRUE(call(*ada, fetch).ok);
			EXPECT_EQ(cancels(duel), before) << "in another's name";
			ada->client.unlink();
			ASSERT_TRUE(ada->link("Ada"));
		}
		call(*ada, fetch);
		EXPECT_EQ(call(bob, fetch).duel["status"].text(), "cancelled");
		EXPECT_FALSE(ada->client.calls_off());
	}
}

TEST_F(ArcadeClientTest, ACallOffThatNobodyWaitsForKeepsNoDuelBack) {
	PhoneOfHouse ada(service, folder("a")), bob(service, folder("b"));
	ASSERT_TRUE(ada.link("Ada") && bob.link("Bob"));
	const struct {
		const char *fault, *today;
		bool keeps_back;
	} rows[] = {
		{"fault refuse 503 on /cancel", "2026-03-12", true},
		{"fault refuse 429 on /cancel", "2026-03-12", true},
		{"fault refuse 403 on /cancel", "2026-03-12", false},
		{"fault lost on /cancel", "2026-03-11", false},  // the phone's clock was a day ahead
	};
	for (const auto& row : rows) {
		service.tell("mend");
		Clock::take("2026-03-12");
		const Value duel = call(ada, open).duel["id"];
		service.tell(row.fault);
		call(ada, [&](ArcadeClient& client) { return client.cancel_duel(duel); });
		Clock::take(row.today);
		EXPECT_EQ(call(ada, fetch).ok, !row.keeps_back) << row.fault;
	}
}

TEST_F(ArcadeClientTest, AnInviteWhoseAnswerGotLostHasGoneOut) {
	PhoneOfHouse ada(service, folder("a")), bob(service, folder("b"));
	ASSERT_TRUE(ada.link("Ada") && bob.link("Bob"));
	service.tell("fault cut on /open times 1");
	EXPECT_TRUE(call(ada, open).ok);
	EXPECT_EQ(ada.client.duel_here, call(bob, fetch).duel["id"].text());
}
