#include "tests/tools/services/caller.h"

#include "engine/base/clock.h"
#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

class Wire : public testing::Test {
protected:
	Wire() { service.start(); }
	ServiceStandIn service;
	Caller phone{service};
};

// Two sets of rules for the same game, told apart by this text alone.
constexpr const char *OLD = "0123456789ab", *NEW = "ba9876543210";

}  // namespace

// Which faults let a call through, and what the phone sees of it.
TEST_F(Wire, FaultsStrikeAsTheySay) {
	phone.as("Ada");
	struct row {
		const char* fault;
		int status;
		WebResult result;
		bool carried_out;
	};
	int runs = 0;
	// To the phone "cut" and "lost" look the same, status 0 and cut off, but only "cut" has
	// counted the run. "wrong" counts it as well and answers 200 with a body that isn't JSON. With
	// "away" the phone reports the 307 itself and nothing is counted.
	for (const row& r : {row{"late 0.2", 200, WebResult::OK, true}, row{"cut", 0, WebResult::CUT_OFF, true}, row{"lost", 0, WebResult::CUT_OFF, false},
	                     row{"wrong", 200, WebResult::OK, true}, row{"refuse 503", 503, WebResult::OK, false},
	                     row{"away http://127.0.0.1:9/", 307, WebResult::OK, false}}) {
		SCOPED_TRACE(r.fault);
		ASSERT_EQ(service.tell(std::string("fault ") + r.fault + " on /runs times 1"), "ok");
		// The fault's text serves as the id, so that no run is taken for a repeat of the row
		// before.
		Map run = {{"client_run_id", r.fault}, {"game", "quorvale"}, {"machine", "pegs"}, {"rounds_cleared", 1}, {"coins_won", 1}};
		// This call must not use up the fault's one strike either, or the run after it would go
		// through unharmed.
		EXPECT_EQ(phone.get("/api/arcade/live?game=quorvale").map().size(), 1u) << "elsewhere nothing happens";
		double start = Clock::real_seconds();
		WebAnswer answer = phone.ask("POST", "/api/arcade/runs", run);
		EXPECT_EQ(answer.status, r.status);
		EXPECT_EQ(answer.result, r.result);
		EXPECT_EQ(Json::parse(answer.body).has_value(), r.status == 503 || std::string(r.fault) == "late 0.2");
		EXPECT_GE(Clock::real_seconds() - start, std::string(r.fault) == "late 0.2" ? 0.2 : 0);
		// After the six rows in turn: 1, 2, 2, 3, 3, 3.
		runs += r.carried_out;
		EXPECT_EQ(service.look("sums")["count"], Value(runs));
	}
	EXPECT_THAT(service.tell("fault upside down"), HasSubstr("error: "));
}

TEST_F(Wire, AShareOfCallsFailsAlikeForEqualSeeds) {
	auto pattern = [&](const std::string& seed) {
		// Clears the fault of the previous pattern, so that each pattern starts from its own seed.
		service.tell("mend");
		service.tell("fault refuse 500 share 0.3 seed " + seed);
		std::string seen;
		for (int i = 0; i < 40; ++i) seen += phone.ask("GET", "/privacy").status == 500 ? 'x' : '.';
		return seen;
	};
	std::string first = pattern("7");
	// A share of 0.3 of 40 calls is 12 on average; 5 to 21 are accepted. With a fixed seed the
	// number is the same on each run.
	EXPECT_THAT(std::count(first.begin(), first.end(), 'x'), testing::AllOf(testing::Gt(4), testing::Lt(22)));
	EXPECT_EQ(pattern("7"), first);
	EXPECT_NE(pattern("8"), first);
}

TEST_F(Wire, PagesInABrowserCantGiveOrders) {
	// Browsers add Origin to a POST from a page, so its presence is enough to refuse the order.
	EXPECT_EQ(phone.ask("POST", "/control", {}, {{"Origin", "http://somewhere"}}).status, 400);
	EXPECT_EQ(Web::ask_and_wait({.method = "POST", .url = service.url() + "/control", .body = "run Ada pegs 1 1"}).body, "ok\n");
}

TEST_F(Wire, TwoServicesNeverShareAPort) {
	ServiceStandIn second;
	EXPECT_FALSE(second.start(service.port()));
}

TEST_F(Wire, NewRulesEndTheSeason) {
	auto post = [&](Caller& who, const char* rules, int score) {
		return who.post("/v1/scores", Map{{"game", "jar"}, {"rules", rules}, {"score", score}, {"build", 1}});
	};
	Caller other(service);
	EXPECT_EQ(post(phone, OLD, 5), Value("token_invalid"));
	Value me = phone.post("/v1/players"), them = other.post("/v1/players");
	phone.token = me["token"].text(), other.token = them["token"].text();
	EXPECT_NE(me["name"], them["name"]);

	post(phone, OLD, 50), post(other, OLD, 80);
	// The 20 doesn't lower the best of 50, which is second to the other player's 80.
	EXPECT_EQ(post(phone, OLD, 20), Value(Map{{"rank", 2}, {"best", 50}, {"players", 2}}));
	Value board = phone.get(std::string("/v1/boards/jar?rules=") + OLD);
	EXPECT_EQ(board["top"].list()[0]["name"], them["name"]);
	EXPECT_EQ(board["you"], Value(Map{{"rank", 2}, {"score", 50}}));

	EXPECT_EQ(phone.get(std::string("/v1/boards/jar?rules=") + NEW)["players"], Value(0));
	post(phone, NEW, 1);
	// Once a score under the new rules is in, the old board takes no more.
	EXPECT_EQ(post(other, OLD, 90), Value("season_over"));
	const Value seasons = phone.get(std::string("/v1/seasons/jar?rules=") + NEW);
	ASSERT_EQ(seasons.list().size(), 2u);
	EXPECT_TRUE(seasons.list()[0]["ended_at"].is_nothing());
	// Seasons come newest first. The ended one keeps 80 as its top, since the 90 was refused.
	EXPECT_EQ(seasons.list()[1]["top_score"], Value(80));
	EXPECT_TRUE(seasons.list()[1]["ended_at"].is_text());
}

TEST_F(Wire, DeletedPlayersLeaveNothing) {
	auto join = [&] {
		// The next player is asked for without the token of the one before.
		phone.token.clear();
		Value me = phone.post("/v1/players");
		phone.token = me["token"].text();
		phone.post("/v1/scores", Map{{"game", "city"}, {"rules", OLD}, {"score", 9}, {"build", 1}});
		return me;
	};
	// Counts through a caller without a token, so it still works when the phone's own player is
	// gone.
	auto players = [&] { return Caller(service).get(std::string("/v1/boards/city?rules=") + OLD)["players"].whole(); };
	join();
	EXPECT_EQ(players(), 1);
	phone.call("DELETE", "/v1/players/me");
	EXPECT_EQ(players(), 0);
	EXPECT_EQ(phone.call("DELETE", "/v1/players/me"), Value("token_invalid"));

	Value me = join();
	// Deletes the way a web form does, by name and delete code instead of a token.
	auto by_page = [&](const std::string& code) {
		std::string name = me["name"].text();
		// In this form encoding a space is written as a plus sign.
		std::replace(name.begin(), name.end(), ' ', '+');
		WebHeaders form = {{"Content-Type", "application/x-www-form-urlencoded"}};
		return Web::ask_and_wait({.method = "POST", .url = service.url() + "/delete", .headers = form, .body = "name=" + name + "&code=" + code}).status;
	};
	EXPECT_EQ(by_page("GUESSED2"), 404);
	EXPECT_EQ(players(), 1);
	EXPECT_EQ(by_page(me["delete_code"].text()), 200);
	EXPECT_EQ(players(), 0);
}

TEST_F(Wire, PackagesResumeWhereTheyBrokeOff) {
	UserFolder folder;
	std::string package(300'000, 0), file = Files::user_path("new build.apk");
	// Bytes change with their position, so a part sent from the wrong place shows: byte 0 is 0 and
	// byte 100000 is 200.
	for (size_t i = 0; i < package.size(); ++i) package[i] = static_cast<char>(i * i >> 7);
	Files::write_whole(file, package);
	EXPECT_EQ(phone.get("/app/release/latest?channel=quorvale"), Value("app.no_build"));
	EXPECT_EQ(phone.status, 404);
	// The quotes keep the file name, which has a space in it, together as one word of the order.
	ASSERT_EQ(service.tell("publish \"" + file + "\" 12 1.2"), "ok");
	Value release = phone.get("/app/release/latest?channel=quorvale");
	EXPECT_EQ(release["version_code"], Value(12));
	EXPECT_EQ(release["size_bytes"], Value(300'000));
	EXPECT_EQ(release["sha256"], Value(sha256_hex(package)));

	std::string address = release["apk_url"].text();
	EXPECT_EQ(phone.ask("GET", address).body, package);
	WebAnswer rest = phone.ask("GET", address, {}, {{"Range", "bytes=100000-"}});
	EXPECT_EQ(rest.status, 206);
	// Positions count from 0, so the last byte of 300000 is 299999.
	EXPECT_EQ(rest.header("Content-Range"), "bytes 100000-299999/300000");
	EXPECT_EQ(rest.body, package.substr(100'000));
	service.tell("fault cut on package times 1");
	WebAnswer cut = phone.ask("GET", address, {}, {{"Range", "bytes=100000-"}});
	EXPECT_EQ(cut.result, WebResult::CUT_OFF);
	// 300000 is the first position past the end, so there is nothing left to send.
	EXPECT_EQ(phone.ask("GET", address, {}, {{"Range", "bytes=300000-"}}).status, 416);

	// The given size goes out in place of the file's real one.
	service.tell("publish \"" + file + "\" 13 1.3 size 5 sha256 0000");
	EXPECT_EQ(phone.get("/app/release/latest?channel=quorvale")["size_bytes"], Value(5));
}
