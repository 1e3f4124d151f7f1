/*
 * Runs Web and Download against scripted servers inside the test process and checks what is sent,
 * how failures are named, and how long things take. ask() starts a flow on the tree's root, and
 * run_until() steps the tree until the flow has stored its answer. Each step is timed into
 * longest_frame, so a request that blocks the main loop shows up there. ask_and_wait() and
 * Download are used without stepping the tree. Routes are set on a server before the requests that
 * rely on them.
 */
#include "engine/web/download.h"
#include "engine/web/web.h"

#include "engine/tree/tree.h"
#include "tests/support/scripted_server.h"

#include <chrono>
#include <cstring>
#include <thread>

#include <dlfcn.h>
#include <netdb.h>

#include <gtest/gtest.h>

// Names are looked up through here: "slow.invalid" takes its time, as in a lift.
extern "C" int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
	// The sleep blocks whichever thread does the lookup, so a lookup on the main loop's thread
	// would make a frame of 2 seconds. A null name is allowed by getaddrinfo and must not reach
	// strcmp.
	if (name && std::strcmp(name, "slow.invalid") == 0) std::this_thread::sleep_for(std::chrono::seconds(2));
	// RTLD_NEXT finds the definition that comes after this one in the search order; calling
	// getaddrinfo by its name here would recurse without end. The static is filled once, even if
	// several threads arrive together.
	static auto next = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
	return next(name, service, hints, found);
}

namespace {

using Reply = ScriptedServer::Reply;

// Members are destroyed in reverse order, so the tree goes before the server. GoogleTest builds a
// new fixture for each test, so longest_frame starts from 0 each time.
struct WebTest : testing::Test {
	ScriptedServer server;
	Tree tree;
	double longest_frame = 0;  // in seconds

	// Frames of the main loop until it comes true.
	template <class F>
	bool run_until(F done, double limit = 5) {
		// The condition is asked before the first step, so one that already holds costs no frame.
		// The limit counts real seconds, while the tree's own time moves on by 0.001 per step,
		// however long that step took.
		auto now = [] { return std::chrono::steady_clock::now(); };
		auto since = [&](auto start) { return std::chrono::duration<double>(now() - start).count(); };
		for (auto start = now(); !done(); std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
			if (since(start) > limit) return false;
			// Only the step is timed; the millisecond of sleep between frames lies outside.
			auto frame = now();
			tree.step(0.001);
			longest_frame = std::max(longest_frame, since(frame));
		}
		return true;
	}

	// Without an answer within 5 seconds the expectation fails and a default WebAnswer comes back,
	// so the caller's own checks still run.
	WebAnswer ask(WebRequest request) {
		std::optional<WebAnswer> got;
		// The request is taken by value because a coroutine keeps its parameters in its own frame,
		// while the caller's object may be gone after the first suspension. For the same reason
		// the lambda captures nothing: captures would live in the lambda, not in the frame.
		auto flow = [](WebRequest request, std::optional<WebAnswer>& got) -> Flow<> { got = co_await Web::ask(request); };
		tree.root().start(flow(std::move(request), got));
		EXPECT_TRUE(run_until([&] { return got.has_value(); }));
		return got.value_or(WebAnswer());
	}
};

}  // namespace

TEST_F(WebTest, SendsWhatItWasGivenAndNothingThatTheServiceMightMistake) {
	server.on("PUT /save", {.status = 201, .headers = {{"X-Revision", "7"}}, .body = "kept"});
	WebAnswer answer = ask({.method = "PUT", .url = server.url("/save?kind=jar"),
	                        .headers = {{"Content-Type", "application/json"}, {"Authorization", "Bearer abc"}},
	                        .body = std::string("{\"a\":0}\0x", 9)});
	EXPECT_EQ(answer.status, 201);
	EXPECT_EQ(answer.result, WebResult::OK);
	EXPECT_EQ(answer.body, "kept");
	EXPECT_EQ(answer.header("x-revision"), "7");

	ask({.method = "POST", .url = server.url("/empty")});
	ask({.method = "DELETE", .url = server.url("/me")});
	ask({.url = server.url("/state")});
	std::vector<ScriptedServer::Request> got = server.requests();
	ASSERT_EQ(got.size(), 4u);
	EXPECT_EQ(got[0].path, "/save?kind=jar");
	EXPECT_EQ(got[0].body, std::string("{\"a\":0}\0x", 9));
	EXPECT_EQ(got[0].header("content-type"), "application/json");
	EXPECT_EQ(got[0].header("authorization"), "Bearer abc");
	// An Expect header would ask the server for an interim reply before the body is sent.
	EXPECT_EQ(got[0].header("expect"), "");
	// A missing header reads as an empty string, so joining the parts checks them at once: "POST0"
	// means a content length of 0 and no content type, and "DELETE" or "GET" alone means no
	// content length.
	EXPECT_EQ(got[1].method + got[1].header("content-length") + got[1].header("content-type"), "POST0");
	EXPECT_EQ(got[2].method + got[2].header("content-length"), "DELETE");
	EXPECT_EQ(got[3].method + got[3].header("content-length"), "GET");
}

// Each way to fail has its number, no status, and holds up no frame.
TEST_F(WebTest, FailsWithAReasonAndWithoutHoldingUpAFrame) {
	server.on("GET /slow", {.body = "late", .wait = 3});
	// Sends 4 of the 10 bytes and then stays silent for 3 seconds, where /cut sends the same 4 and
	// ends.
	server.on("GET /stuck", {.body = "half of it", .send = 4, .then_hang = 3});
	server.on("GET /cut", {.body = "half of it", .send = 4});
	server.on("GET /mute", {.status = 0});
	// One byte more than the 1000 that the requests below allow.
	server.on("GET /long", {.body = std::string(1001, 'x')});
	// Three headers of 90000 bytes with no body: the size of the headers alone must lead to
	// TOO_LARGE.
	std::string prattle(90000, 'x');
	server.on("GET /prattle", {.headers = {{"X", prattle}, {"Y", prattle}, {"Z", prattle}}});
	server.on("GET /noise", {.raw = "what is this\r\n\r\n"});
	server.on("GET /unpackable", {.headers = {{"Content-Encoding", "gzip"}}, .body = "no gzip"});
	// The temporary server is gone at the end of this statement, so its address is left with
	// nobody to answer.
	std::string nobody = ScriptedServer().url();
	ScriptedServer stranger(true);

	struct Row {
		std::string url;
		WebResult result;
		double seconds = 5;
	};
	// The first two rows allow 0.2 seconds against a server that takes 3; the others keep the
	// default of 5, so that they fail for their own reason and not for lack of time.
	for (const Row& row : {Row{server.url("/slow"), WebResult::TIMED_OUT, 0.2},
	                       {server.url("/stuck"), WebResult::TIMED_OUT, 0.2},
	                       {server.url("/cut"), WebResult::CUT_OFF},
	                       {server.url("/mute"), WebResult::CUT_OFF},
	                       {server.url("/long"), WebResult::TOO_LARGE},
	                       {server.url("/prattle"), WebResult::TOO_LARGE},
	                       {server.url("/noise"), WebResult::MALFORMED},
	                       {server.url("/unpackable"), WebResult::MALFORMED},
	                       {nobody, WebResult::NO_CONNECTION},
	                       {"http://nobody.invalid/", WebResult::UNKNOWN_HOST},
	                       {stranger.url(), WebResult::NOT_TRUSTED},
	                       {"file:///etc/passwd", WebResult::BAD_REQUEST},
	                       {"", WebResult::BAD_REQUEST}}) {
		SCOPED_TRACE(row.url);
		WebAnswer answer = ask({.url = row.url, .seconds = row.seconds, .most_bytes = 1000});
		EXPECT_EQ(answer.result, row.result) << text_of(answer.result);
		EXPECT_EQ(answer.status, 0);
		// Holds for /stuck and /cut too, although part of their body had arrived.
		EXPECT_EQ(answer.body, "");
	}
	// The refusal must come before the request is sent, not after.
	EXPECT_TRUE(stranger.requests().empty());
	EXPECT_LT(longest_frame, 0.1);

	// A name from the network must not smuggle in a header of its own.
	WebHeaders smuggled = {{"X-Name", "Bo\r\nAuthorization: Bearer stolen"}};
	EXPECT_EQ(ask({.url = server.url("/"), .headers = smuggled}).result, WebResult::BAD_REQUEST);
}

TEST_F(WebTest, ANameThatIsLookedUpForLongHoldsUpNobody) {
	server.on("GET /", {.body = "hello"});
	// The lookup sleeps for 2 seconds, yet the whole test must end within 1. So the time limit of
	// 0.3 has to take effect while the lookup is still asleep, and the two other requests must get
	// through meanwhile.
	auto start = std::chrono::steady_clock::now();
	std::optional<WebAnswer> slow;
	Web::ask(tree.root(), {.url = "http://slow.invalid/", .seconds = 0.3}, [&](const WebAnswer& answer) { slow = answer; });
	EXPECT_EQ(ask({.url = server.url("/")}).body, "hello");
	EXPECT_FALSE(slow);
	EXPECT_TRUE(run_until([&] { return slow.has_value(); }));
	EXPECT_EQ(slow->result, WebResult::TIMED_OUT);
	EXPECT_EQ(ask({.url = server.url("/")}).body, "hello");
	EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(1));
	EXPECT_LT(longest_frame, 0.1);
}

TEST_F(WebTest, FollowsAsManyRedirectsAsAllowedAndOnlyToSafety) {
	ScriptedServer other;
	// The chain is /1, /2, then /end on the other server. With 0 redirects allowed the 302 itself
	// is the answer and counts as OK; with 1 the second hop is one too many and gives
	// REDIRECTED_AWAY with status 0; with 2 it arrives and gives 200.
	server.on("GET /1", {.status = 302, .headers = {{"Location", "/2"}}});
	server.on("GET /2", {.status = 307, .headers = {{"Location", other.url("/end")}}});
	server.on("GET /away", {.status = 302, .headers = {{"Location", "http://example.org/"}}});
	// After a 303 the next request is a GET, which is why /thanks is set up for GET while /form
	// takes a POST.
	server.on("POST /form", {.status = 303, .headers = {{"Location", "/thanks"}}});
	server.on("GET /thanks", {.body = "thanks"});
	other.on("GET /end", {.body = "there"});
	struct Row {
		const char* path;
		int redirects, status;
		WebResult result;
	};
	for (Row row : {Row{"/1", 0, 302, WebResult::OK}, {"/1", 1, 0, WebResult::REDIRECTED_AWAY}, {"/1", 2, 200, WebResult::OK},
	                {"/away", 2, 0, WebResult::REDIRECTED_AWAY}}) {
		SCOPED_TRACE(std::string(row.path) + " " + std::to_string(row.redirects));
		WebHeaders headers = {{"Authorization", "Bearer abc"}};
		WebAnswer answer = ask({.url = server.url(row.path), .headers = headers, .redirects = row.redirects});
		EXPECT_EQ(answer.status, row.status);
		EXPECT_EQ(answer.result, row.result);
	}
	// One row of the four gets as far as the other server: /1 with 2 redirects.
	ASSERT_EQ(other.requests().size(), 1u);
	EXPECT_EQ(other.requests()[0].header("authorization"), "") << "the token is for its own service";
	EXPECT_EQ(ask({.method = "POST", .url = server.url("/form"), .body = "x", .redirects = 1}).body, "thanks");
}

// What goes to a stranger: neither the token nor the body, which may hold one.
TEST_F(WebTest, NoBodyIsSentOnToAnotherHost) {
	ScriptedServer other;
	other.on("PUT /end", {.body = "mine now"});
	// A 307 keeps the method and the body, so following it would hand the body to the other
	// server. The same status within one server, as in /here, is followed, and the body must
	// arrive there again.
	server.on("PUT /away", {.status = 307, .headers = {{"Location", other.url("/end")}}});
	server.on("PUT /here", {.status = 307, .headers = {{"Location", "/end"}}});
	server.on("PUT /end", {.body = "kept"});
	EXPECT_EQ(ask({.method = "PUT", .url = server.url("/away"), .body = "{}", .redirects = 1}).result, WebResult::REDIRECTED_AWAY);
	EXPECT_TRUE(other.requests().empty());
	EXPECT_EQ(ask({.method = "PUT", .url = server.url("/here"), .body = "{}", .redirects = 1}).body, "kept");
	EXPECT_EQ(server.requests().back().body, "{}");
}

TEST_F(WebTest, TokensNeverTravelInTheOpen) {
	// Written in lower case, unlike in the other tests, so the check must find the header whatever
	// its case.
	const WebHeaders token = {{"authorization", "Bearer abc"}};
	// BAD_REQUEST rather than UNKNOWN_HOST shows that the request is refused before the name is
	// looked up. The same name over https gets as far as the lookup.
	EXPECT_EQ(ask({.url = "http://nobody.invalid/", .headers = token}).result, WebResult::BAD_REQUEST);
	EXPECT_EQ(ask({.url = "http://nobody.invalid/", .fetches_token = true}).result, WebResult::BAD_REQUEST);
	// The state is read right after construction: the refusal needs no poll().
	EXPECT_EQ(Download({.url = "http://nobody.invalid/", .headers = token}).state(), Download::FAILED);
	EXPECT_EQ(ask({.url = "https://nobody.invalid/", .headers = token}).result, WebResult::UNKNOWN_HOST);
	server.on("GET /", {.body = "hello"});
	EXPECT_EQ(ask({.url = server.url("/"), .headers = token, .fetches_token = true}).body, "hello");
}

// The app's saves need file handles too.
TEST_F(WebTest, RequestsBeyondTheLimitWaitInLine) {
	std::atomic<int> now = 0, most = 0;
	server.on_call("GET /", [&](const ScriptedServer::Request&) {
		int mine = ++now;
		// Raises most to mine unless another thread has stored at least as much. A failed exchange
		// reloads seen: with mine at 5 and seen at 3, finding 6 ends the loop, while finding 4
		// tries again.
		for (int seen = most; mine > seen && !most.compare_exchange_weak(seen, mine);) {}
		// Keeps the requests overlapping. 200 requests at 32 a time take 7 rounds, or 0.35 seconds
		// at best, so the last would miss their 0.3 seconds if time in line counted.
		std::this_thread::sleep_for(std::chrono::milliseconds(50));
		--now;
		return Reply{.body = "hello"};
	});
	int heard = 0;
	// Their time counts from when they are sent, not from when they stood in line.
	for (int i = 0; i < 200; ++i)
		Web::ask(tree.root(), {.url = server.url("/"), .seconds = 0.3 + 5 * (i < 32)}, [&](const WebAnswer& answer) { heard += answer.body == "hello"; });
	EXPECT_TRUE(run_until([&] { return heard == 200; }));
	EXPECT_LE(most, 32);
	// Guards against a line that moves almost one by one and would still pass the upper limit.
	EXPECT_GT(most, 16);
}

TEST_F(WebTest, SimulatedTimeDoesNotRunAheadOfAnswers) {
	server.on("GET /", {.body = "hello", .wait = 0.3});
	server.on("GET /late", {.body = "hello", .wait = 1.5});
	auto frames_until_answered = [&](const char* path) {
		bool heard = false;
		Web::ask(tree.root(), {.url = server.url(path)}, [&](const WebAnswer&) { heard = true; });
		int frames = 0;
		for (; !heard && frames < 600; ++frames) {
			// The pace is kept before the step. The answer takes 0.3 seconds, about 18 frames of
			// 1/60, yet must be heard in the first, so the wait has to happen in here.
			Web::keep_pace(1 / 60.0);
			tree.step(1 / 60.0);
		}
		return frames;
	};
	EXPECT_EQ(frames_until_answered("/"), 1);
	// A late one is seen to be late: a second stands still, the rest passes as it is.
	int frames = frames_until_answered("/late");
	// Of the 1.5 seconds one stands still, and the remaining half is about 30 frames.
	EXPECT_GT(frames, 10);
	EXPECT_LT(frames, 40);
	// Nothing is under way: no time is lost.
	auto start = std::chrono::steady_clock::now();
	// These calls stand for 10 seconds of simulated time and must return in under a tenth of a
	// second.
	for (int i = 0; i < 600; ++i) Web::keep_pace(1 / 60.0);
	EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::milliseconds(100));
}

TEST_F(WebTest, ManyRequestsRunAtOnceAndAnswersForThoseWhoAreGoneAreDropped) {
	server.on("GET /", {.body = "hello", .wait = 0.2});
	Node& stays = tree.root().make<Node>();
	Node& goes = tree.root().make<Node>();
	int heard = 0, dropped = 0;
	for (int i = 0; i < 20; ++i)
		Web::ask(stays, {.url = server.url("/")}, [&](const WebAnswer& answer) { heard += answer.body == "hello"; });
	Web::ask(goes, {.url = server.url("/")}, [&](const WebAnswer&) { ++dropped; });
	auto flow = [](WebRequest request, int& dropped) -> Flow<> {
		co_await Web::ask(request);
		++dropped;
	};
	goes.start(flow({.url = server.url("/")}, dropped));
	// 20 requests from the node that stays and 2 from the one that goes. All must have reached the
	// server before the node is freed, or the test would not cover requests under way.
	EXPECT_TRUE(run_until([&] { return server.requests().size() == 22; }));
	goes.free_now();
	auto start = std::chrono::steady_clock::now();
	EXPECT_TRUE(run_until([&] { return heard == 20; }));
	// One after another, 20 waits of 0.2 seconds would take 4 seconds.
	EXPECT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(2));
	// The condition never holds, so this just runs frames for 0.1 seconds, in which a late answer
	// could still reach the freed node's callback or flow.
	run_until([] { return false; }, 0.1);
	EXPECT_EQ(dropped, 0);
}

TEST_F(WebTest, AThreadOfItsOwnMayWaitForAnAnswer) {
	server.on("PUT /save", {.status = 204});
	server.on("GET /old", {.status = 301, .headers = {{"Location", "/new"}}});
	server.on("GET /new", {.body = "new"});
	EXPECT_EQ(Web::ask_and_wait({.method = "PUT", .url = server.url("/save"), .body = "{}"}).status, 204);
	EXPECT_EQ(Web::ask_and_wait({.url = server.url("/old"), .redirects = 1}).body, "new");
	EXPECT_EQ(Web::ask_and_wait({.url = "nowhere"}).result, WebResult::BAD_REQUEST);
}

TEST(Web, OnlyAPortOfTheLoopbackAddressCountsAsLoopback) {
	for (const char* url : {"http://127.0.0.1:80", "http://127.0.0.1:8080/app/release?x=1"})
		EXPECT_TRUE(Web::is_loopback(url)) << url;
	// These fail for a missing or empty port, a port of 0 or above 65535, text after the port that
	// is no path, another scheme, or a host given by name. With an @ the part before it is user
	// information, and the real host follows.
	for (const char* url : {"http://127.0.0.1", "http://127.0.0.1:", "http://127.0.0.1:/", "http://127.0.0.1:80@evil.org/",
	                        "http://127.0.0.1:80.evil.org", "http://127.0.0.1:0", "http://127.0.0.1:65536/", "https://127.0.0.1:80/",
	                        "http://localhost:80/", ""})
		EXPECT_FALSE(Web::is_loopback(url)) << url;
}

namespace {
struct DownloadTest : WebTest {
	std::string package;
	DownloadTest() {
		// With i * 7 alone the bytes would repeat every 256; adding i / 251 shifts the pattern, so
		// a piece of 65536 bytes that is lost or doubled spoils the comparison.
		for (int i = 0; i < 300000; ++i) package += static_cast<char>(i * 7 + i / 251);
	}

	// All that comes, piece by piece.
	static std::string fetch(Download& download) {
		std::string all;
		while (true) {
			// The state is read before the piece is taken, so what arrived along with the last
			// state is still collected. In the other order, bytes coming between the two calls
			// would be lost.
			Download::State state = download.poll();
			std::string piece = download.take();
			EXPECT_LE(piece.size(), 65536u);
			all += piece;
			if (state == Download::DONE || state == Download::FAILED) return all;
		}
	}
};
}  // namespace

TEST_F(DownloadTest, ComesInPiecesAndGoesOnWhereItBroke) {
	server.on_call("GET /package", [this](const ScriptedServer::Request& request) {
		std::string range = request.header("range");
		if (range.empty()) return Reply{.body = package, .send = 100000};
		// From a range such as "bytes=100000-" this takes what follows the equals sign, and stoul
		// stops at the dash.
		size_t from = std::stoul(range.substr(range.find('=') + 1));
		std::string part = "bytes " + std::to_string(from) + "-299999/300000";
		return Reply{.status = 206, .headers = {{"Content-Range", part}}, .body = package.substr(from)};
	});
	Download first({.url = server.url("/package")});
	std::string got = fetch(first);
	EXPECT_EQ(first.result(), WebResult::CUT_OFF);
	EXPECT_EQ(got.size(), 100000u);

	// The second argument is the offset to go on from, here the 100000 bytes already held.
	Download rest({.url = server.url("/package")}, got.size());
	got += fetch(rest);
	EXPECT_EQ(rest.state(), Download::DONE);
	EXPECT_EQ(rest.status(), 206);
	EXPECT_EQ(rest.header("content-range"), "bytes 100000-299999/300000");
	EXPECT_TRUE(got == package);
}

TEST_F(DownloadTest, GivesUpOnAServerThatFallsSilent) {
	server.on("GET /mute", {.wait = 3});
	// 70000 bytes are more than one piece of 65536, so fetch() must get several pieces, and what
	// came before the silence is still handed over although the download fails.
	server.on("GET /stall", {.body = package, .send = 70000, .then_hang = 3});
	for (auto [path, size] : {std::pair{"/mute", 0u}, {"/stall", 70000u}}) {
		SCOPED_TRACE(path);
		Download download({.url = server.url(path)}, 0, {.connect = 1, .answer = 0.2, .silence = 0.2});
		EXPECT_EQ(fetch(download).size(), size);
		EXPECT_EQ(download.state(), Download::FAILED);
		EXPECT_EQ(download.result(), WebResult::TIMED_OUT);
	}
}
