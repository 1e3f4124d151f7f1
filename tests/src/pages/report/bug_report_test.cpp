/*
 * Follows a bug report from the gesture to its arrival. Three fingers or open() bring up the page,
 * SEND builds a body from the screen, the held files, the log and a picture, and the test service
 * either takes it or leaves it in a queue on disk. The fixture puts the reporter beside the scene,
 * under the root, so it outlives scene changes. Tests that send must link the client first, and
 * faults set with service.tell() last until "mend".
 */
#include "src/pages/report/bug_report.h"

#include "engine/base/files.h"
#include "engine/base/hash.h"
#include "engine/base/json.h"
#include "engine/geometry/screen.h"
#include "engine/ui/button.h"
#include "src/common/safe_json.h"
#include "src/online/arcade.h"
#include "src/online/arcade_client.h"
#include "tests/src/online/served.h"

using testing::Contains, testing::HasSubstr, testing::IsEmpty, testing::Not, testing::StartsWith;

namespace {

// Hears what the app is told.
class Game : public Node {
public:
	std::vector<Notice> told;

protected:
	void notice(Notice notice) override { told.push_back(notice); }
};

class BugReportTest : public Served {
protected:
	BugReport* reporter = nullptr;
	Game* game = nullptr;

	BugReportTest() {
		reporter = &tree.root().make<BugReport>();
		tree.change_scene("main", [this] {
			// The tree takes the node over; `game` only looks at it and is good for as long as
			// this scene stands.
			auto made = std::make_unique<Game>();
			game = made.get();
			game->marks().set("machine", "tower");
			return made;
		});
		step();
		// The odd height shows how halving rounds: 1080 x 2401 must arrive as 540 x 1201.
		Screen::take_picture = [] { return Picture(1080, 2401, 4); };
	}
	// The hook is static, so it would otherwise reach into the tests that follow.
	~BugReportTest() override { Screen::take_picture = nullptr; }
	ArcadeClient& client() { return *Arcade::client(tree); }
	void link() {
		client().base_url = service.url();
		// Connected before begin_pairing(), or the code could come with nobody listening to
		// confirm it.
		client().pairing_code.connect_once(client(), [this](const std::string& code) { service.tell("confirm Ada " + code); });
		client().begin_pairing();
		ASSERT_TRUE(until([this] { return client().is_linked(); }));
	}
	void three_fingers() {
		// The fingers go down at x 200, 300 and 400, and the first lifts only after the last is
		// down; lifted one by one they would make three single taps.
		for (auto phase : {Touch::PRESS, Touch::LIFT})
			for (int finger : {0, 1, 2}) Touches::deliver(tree, {phase, finger, {200.0 + 100 * finger, 900}});
		step();
	}
	void tap(std::string_view what) {
		for (int i = 0; i < 60; ++i) step();  // whoever drums with three fingers sends nothing
		EXPECT_EQ(Touches::tap(tree, what), "");
		step();
	}
	List received() { return service.look("reports").list(); }
};

}  // namespace

TEST_F(BugReportTest, ThreeFingersSendWhatTheScreenShowed) {
	link();
	const std::string key = client().token;
	Files::write_whole("pusher_spot.json", R"({"coins": 3})");
	// The key stands in the log twice and is followed by a byte that is no UTF-8. The report must
	// carry "[key]" both times, not just once, and "?" for the byte, or it could not be written as
	// JSON text.
	Files::write_whole("logs/log.txt", "first " + key + "\nthen " + key + " \xff\n");
	reporter->log_path = "logs/log.txt";
	three_fingers();
	ASSERT_TRUE(reporter->is_open());
	EXPECT_TRUE(tree.paused());
	EXPECT_THAT(game->told, Contains(Notice::PAUSED));
	EXPECT_THAT(Inspect::problems(tree), IsEmpty());
	tap("SEND");
	ASSERT_TRUE(until([&] { return !received().empty(); }));
	ASSERT_TRUE(until([&] { return !reporter->is_open(); }));
	EXPECT_FALSE(tree.paused());
	EXPECT_EQ(game->told.back(), Notice::RESUMED);
	EXPECT_TRUE(reporter->waiting().empty());

	const Value report = received()[0];
	EXPECT_EQ(report["screen"].text(), "main:tower");
	EXPECT_EQ(report["details"]["player"].text(), "Ada");
	EXPECT_EQ(report["details"]["held"]["pusher_spot.json"]["coins"].whole(), 3);
	EXPECT_EQ(report["log_tail"].text(), "first [key]\nthen [key] ?\n");
	EXPECT_THAT(Json::print(report), Not(HasSubstr(key)));
	Bytes jpeg;
	ASSERT_TRUE(from_base64(report["picture_base64"].text(), jpeg));
	const std::optional<Picture> picture = Picture::decode({reinterpret_cast<const char*>(jpeg.data()), jpeg.size()});
	ASSERT_TRUE(picture);
	EXPECT_EQ(picture->width, 540);
	EXPECT_EQ(picture->height, 1201);
}

// Wherever they are put down: nothing below them opens or goes on.
TEST_F(BugReportTest, ThreeFingersPressNothingElse) {
	int opened = 0;
	// The buttons cover x 150 to 250, 250 to 350 and 350 to 450, so the fingers at 200, 300 and
	// 400 each hit the middle of one.
	for (int i = 0; i < 3; ++i) {
		Button& cabinet = game->make<Button>("GAME");
		cabinet.place({150.0 + 100 * i, 850, 100, 100});
		cabinet.pressed.connect([&] { ++opened; });
	}
	ASSERT_TRUE(until([this] { return !tree.page_is_new(); }));
	for (int fingers : {2, 3}) {
		for (auto phase : {Touch::PRESS, Touch::LIFT})
			for (int finger = 0; finger < fingers; ++finger) Touches::deliver(tree, {phase, finger, {200.0 + 100 * finger, 900}});
		step();
		// Two fingers open two cabinets. Three add none, so the count is still 2 after the second
		// pass.
		EXPECT_EQ(opened, 2) << fingers;
		EXPECT_EQ(reporter->is_open(), fingers == 3);
	}
}

TEST_F(BugReportTest, APhoneThatIsNotLinkedIsToldHow) {
	three_fingers();
	EXPECT_THAT(texts(), Contains(StartsWith("Link this phone to Fenk first")));
	EXPECT_THAT(texts(), Not(Contains("SEND")));
	EXPECT_THAT(Inspect::problems(tree), IsEmpty());
	tree.notify(Notice::BACK);
	EXPECT_TRUE(DuelGate::takes_back(tree)) << "the scene leaves this gesture alone";
	step();
	EXPECT_FALSE(reporter->is_open() || DuelGate::takes_back(tree));
	EXPECT_TRUE(tree.back_quits);
}

TEST_F(BugReportTest, OpensFourTimesAMinute) {
	for (int i = 0; i < 4; ++i) {
		EXPECT_TRUE(reporter->open());
		EXPECT_FALSE(reporter->open());
		reporter->cancel();
		EXPECT_FALSE(reporter->open()) << "it only just closed";
		step(1);
	}
	EXPECT_FALSE(reporter->open());
	// The four passes step 1 each, so 57 more make 61 since the first opening, which then no
	// longer counts against the minute.
	step(57);
	EXPECT_TRUE(reporter->open());
	tree.change_scene("jar", [] { return std::make_unique<Node>(); });
	step();
	step();
	EXPECT_FALSE(reporter->is_open() || tree.paused());
	Store::set_for_test(true);
	// Waits long enough that the limit on openings can't be what keeps the page shut.
	step(100);
	three_fingers();
	EXPECT_FALSE(reporter->is_open());
}

TEST_F(BugReportTest, WhatDoesNotGetThroughWaits) {
	link();
	struct Row {
		const char *fault, *line;
		size_t waiting;
	};
	// A lost report stays in the queue, while a refused one is dropped, as sending it again would
	// get the same answer. The second row therefore still counts 1, the report left by the first
	// row; were the refused one kept it would be 2.
	for (const Row& row : {Row{"fault lost on report", "Not sent yet. It's saved and goes the next time Fenk answers.", 1},
	                       {"fault refuse 422 arcade.invalid on report", "Fenk would not take it. Sorry.", 1}}) {
		service.tell(row.fault);
		std::optional<bool> accepted;
		reporter->sent.connect_once(*reporter, [&](bool yes) { accepted = yes; });
		reporter->open();
		tap("SEND");
		ASSERT_TRUE(until([&] { return accepted.has_value(); }));
		EXPECT_FALSE(*accepted);
		EXPECT_THAT(texts(), Contains(row.line));
		EXPECT_EQ(reporter->waiting().size(), row.waiting);
		service.tell("mend");
		EXPECT_TRUE(until([&] { return !reporter->is_open(); }));
		step(1);
	}
	// The new reporter shares nothing with the old one in memory, so what it has waiting must come
	// from disk.
	reporter->free_now();
	reporter = &tree.root().make<BugReport>();
	EXPECT_EQ(reporter->waiting().size(), 1u) << "over a restart too";
	step(46);
	EXPECT_TRUE(until([&] { return reporter->waiting().empty() && received().size() == 1; }));
}

TEST_F(BugReportTest, GoesOutUnderItsOwnPlayersLinkOnly) {
	auto link_as = [&](const std::string& name) {
		// Unlinks first, so that until() can't be satisfied by the link of the player before.
		client().unlink();
		client().pairing_code.connect_once(client(), [this, name](const std::string& code) { service.tell("confirm " + name + " " + code); });
		client().begin_pairing();
		return until([&] { return client().is_linked(); });
	};
	auto report = [&] {
		reporter->open();
		tap("SEND");
		EXPECT_TRUE(until([&] { return !reporter->is_open(); }));
		step(1);
	};
	link();
	service.tell("fault lost on report");
	report();
	service.tell("mend");
	// Read while the first player is still linked; after link_as() it would be another player's
	// key.
	const std::string ada = client().player_key();
	EXPECT_EQ(SafeJson::read(BugReport::QUEUE_PATH).list()[0]["player"].text(), ada);
	// The owner is noted beside the report in the queue, not inside it, so the key isn't sent
	// along.
	EXPECT_FALSE(reporter->waiting()[0]["report"].map().has("player"));
	const size_t before = received().size();
	ASSERT_TRUE(link_as("Bob"));
	report();
	EXPECT_EQ(received().size(), before + 1) << "Ada's doesn't block it";
	step(46);
	step(46);
	// Two rounds of waiting under the other player's link must leave the report alone. It goes
	// only when its own player is linked again.
	EXPECT_EQ(reporter->waiting().size(), 1u);
	ASSERT_TRUE(link_as("Ada"));
	step(46);
	EXPECT_TRUE(until([&] { return reporter->waiting().empty(); }));
}

TEST_F(BugReportTest, CutsWhatIsTooLong) {
	std::string text = "  ";
	for (int i = 0; i < 400; ++i) text += "é";
	// The limit counts bytes, not letters: 400 times a two-byte letter makes 800 bytes, of which
	// 600 stay.
	EXPECT_EQ(reporter->build_body(text)["text"].text().size(), 600u);
	std::string log;
	for (int i = 0; log.size() < 10000; ++i) log += "line " + std::to_string(i) + "\n";
	Files::write_whole("log.txt", log);
	reporter->log_path = "log.txt";
	const std::string tail = reporter->log_tail();
	EXPECT_THAT(tail, StartsWith("line "));
	EXPECT_LE(tail.size(), 6000u);
	// The tail starts at a whole line, so it may fall short of 6000 by part of a line. The lines
	// here have at most 10 bytes, which keeps it well above 5900.
	EXPECT_GT(tail.size(), 5900u);
	EXPECT_TRUE(log.ends_with(tail));
	Files::write_whole("log.txt", std::string(7000, 'x'));
	// One line of 7000 has no line start within the last 6000 bytes, so nothing whole is left to
	// send.
	EXPECT_EQ(reporter->log_tail(), "");
	reporter->log_path = "none.txt";
	EXPECT_EQ(reporter->log_tail(), "");
	// A picture that is already 540 wide keeps its width.
	EXPECT_EQ(BugReport::picture_of(Picture(540, 100)).width, 540);
}
