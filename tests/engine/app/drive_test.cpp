/*
 * Runs whole apps and checks them from outside: by text commands through a Drive, by SDL events
 * handed to the app, and by the signals and exit codes of forked copies. Commands act on a Booth
 * scene, which counts rings, touches, notices and time and publishes the counters under one name,
 * so that a later command can read them back. Tests of starting and ending build an App of their
 * own in a block, a lambda or a child process, because what its constructor or destructor does is
 * the thing checked. Marker files in a shared user folder tell one process how far another has
 * come.
 */
#include "engine/app/app.h"
#include "engine/app/drive.h"
#include "engine/base/files.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/tree/inspect.h"
#include "engine/ui/button.h"
#include "engine/ui/page.h"
#include "engine/web/web.h"
#include "tests/support/scripted_server.h"
#include "tests/support/user_folder.h"

#include <SDL2/SDL.h>
#include <gmock/gmock.h>

#include <atomic>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <sstream>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using testing::HasSubstr;
using testing::StartsWith;

namespace {

// Counts its own time and what is done to it.
class Booth : public Node {
public:
	Booth() : Node("Booth") {
		back_quits_ = false;
		// Touches that land on the bell ring it and don't reach the booth's own touch().
		Button& bell = make<Button>("RING", TextStyle{}, "Bell");
		bell.place({100, 100, 300, 200});
		bell.pressed.connect(*this, [this] { ++rung_; });
	}

	template <class V>
	void fields(V& visit) {
		visit("rung", rung_);
		visit("seconds", seconds_);
		visit("fingers", fingers_);
		visit("heard", heard_);
	}

protected:
	void enter() override {
		Inspect::name(*this, "booth", *this);
		// The constructor's false replaces the field's default and gets to the tree only here.
		// With true, a back command would end the app before its notice could be read.
		tree()->back_quits = back_quits_;
	}
	void frame(double delta) override { seconds_ += delta; }
	void notice(Notice notice) override { heard_.push_back(int(notice)); }
	bool touch(const Touch& touch) override {
		// Finger and phase in one number: press, move and lift of finger 1 become 10, 11 and 12.
		fingers_.push_back(touch.finger * 10 + touch.phase);
		return true;
	}

private:
	bool back_quits_ = true;
	int rung_ = 0;
	double seconds_ = 0;
	std::vector<int64_t> fingers_, heard_;
};

// Members are built in this order: the app reads the arguments, and the drive works on the app.
// The scene is registered last, which is early enough because the drive looks for it only when a
// test says open.
struct Driven : testing::Test {
	std::vector<const char*> arguments{"quorvale", "--drive", "--size", "540x1000"};
	App app{int(arguments.size()), const_cast<char**>(arguments.data())};
	Drive drive{app, "booth"};
	Driven() {
		Scenes::add("booth", [] { return std::make_unique<Booth>(); });
	}
};

}  // namespace

TEST(App, ThePageIsNeverTooLowForWhatStandsOnIt) {
	// The page is 1080 wide and at least 1800 high. A window of 1280x800 would leave it only 675,
	// so it keeps 1800 and gets a strip 800 * 1080 / 1800 = 480 pixels wide.
	for (auto [window, pixels, height] : {std::tuple("1080x2400", Vec2i(1080, 2400), 2400),
	                                      {"1080x1800", {1080, 1800}, 1800},
	                                      {"1280x800", {480, 800}, 1800}}) {
		const char* arguments[] = {"quorvale", "--drive", "--size", window};
		App app(std::size(arguments), const_cast<char**>(arguments));
		EXPECT_EQ(Screen::pixels, pixels) << window;
		EXPECT_FLOAT_EQ(Page::size().y, height) << window;
	}
}

// The rows share one app and build on each other, so their order matters. Three taps, by text, by
// name and by place, make three rings, and finger 0's press and lift make the fourth while finger
// 1 is down elsewhere. An answer only has to begin as the row says.
TEST_F(Driven, CommandsAnswerInALineWhatBecameOfThem) {
	struct {
		const char* command;
		const char* answer;
	} rows[] = {
		{"open", "ok"},
		{"wait 2", "ok"},
		{"get booth.rung", "0"},
		{"tap \"RING\"", "ok"},
		{"tap Bell", "ok"},
		{"tap 150 150", "ok"},
		{"get booth.rung", "3"},
		{"press 0 150 150", "ok"},
		{"press 1 500 1500", "ok"},
		{"move 1 500 1600", "ok"},
		{"lift 0 150 150", "ok"},
		{"lift 1 500 1600", "ok"},
		{"get booth.rung", "4"},
		{"get booth.fingers", "[10,11,12]"},
		{"focus_out", "ok"},
		{"back", "ok"},
		{"get booth.heard", "[2,5]"},
		{"tap \"WRONG\"", "error: "},
		{"open nowhere", "error: no scene nowhere"},
		{"get booth.rang", "error: no booth.rang; there are: memory booth"},
		{"press here", "error: "},
		{"shot nothing.png", "error: nothing is drawn without --draw"},
		{"dance", "error: no command dance"},
		{"close", "ok"},
		{"wait 1", "error: the app was left"},
	};
	for (const auto& row : rows) EXPECT_THAT(drive.obey(row.command), StartsWith(row.answer)) << row.command;
}

TEST_F(Driven, SimulatedTimePassesInFramesAndStandsStillInTheBackground) {
	// Ten seconds pass in the foreground and five while paused; only the ten may reach the booth.
	// The empty line and the remark must not upset the run.
	std::istringstream commands("open\nwait 10\npause\nwait 5\nresume\n\n# a remark\nget booth.seconds\nquit\nget booth.seconds\n");
	std::ostringstream answers;
	EXPECT_EQ(drive.run(commands, answers), 0);
	double seconds = 0;
	// The number wanted follows the last "ok", the one that resume gave. This works only as long
	// as nothing after it answers with a k, neither quit nor the command behind quit.
	std::istringstream(answers.str().substr(answers.str().find_last_of("k") + 1)) >> seconds;
	EXPECT_NEAR(seconds, 10, 0.05);
}

TEST_F(Driven, TheTreeIsListedANodeALine) {
	drive.obey("open");
	EXPECT_THAT(drive.obey("tree Booth"), HasSubstr(R"("enabled":true,"path":"Booth/Bell","rect":[100,100,300,200],"text":"RING","visible":true)"));
	EXPECT_THAT(drive.obey("tree Nobody"), StartsWith("error: "));
}

// At four pictures a second three taps within one of them are three, a key still knocks as long as it should, and no
// frame is longer than play is made for. Only what a picture follows is seen.
TEST_F(Driven, SlowPicturesCostNoPlay) {
	// Keeps its own time by adding up the steps it is given, so a press is dated by the step that
	// delivered it and not by the picture it came in.
	struct Witness : Node {
		double seconds = 0, longest = 0;
		int seen = 0, pushed = 0;
		std::vector<double> presses;
		void frame(double delta) override {
			seconds += delta;
			longest = std::max(longest, delta);
			// Adds one for each step in which the screen counts as seen, which is how steps and
			// pictures are told apart.
			seen += Screen::seen;
			pushed += glm::length(Phone::here().acceleration()) > 0;
		}
		bool touch(const Touch& touch) override {
			if (touch.phase == Touch::PRESS) presses.push_back(seconds);
			return true;
		}
	};
	Witness& witness = app.tree().root().make<Witness>();
	std::vector<SDL_Event> taps(6), knock(1);
	// Even entries press and odd ones lift, which makes three full taps at one spot, all handed
	// over with the first picture.
	for (size_t i = 0; i < taps.size(); ++i) {
		taps[i].type = i % 2 ? SDL_MOUSEBUTTONUP : SDL_MOUSEBUTTONDOWN;
		taps[i].button.button = SDL_BUTTON_LEFT;
		taps[i].button.x = taps[i].button.y = 400;
	}
	knock[0].type = SDL_KEYDOWN;
	knock[0].key.keysym.sym = SDLK_LEFT;
	// Three pictures of a quarter second: one with the taps, one with the key, one with no events.
	for (const auto& events : {taps, knock, {}}) app.catch_up(0.25, events);
	EXPECT_NEAR(witness.seconds, 0.75, 1e-9);
	// A picture of 0.25 seconds therefore has to be cut into at least 13 steps.
	EXPECT_LT(witness.longest, 1 / 50.0);
	EXPECT_EQ(witness.seen, 3);
	EXPECT_EQ(witness.pushed, 2) << "for a twentieth of a second";
	ASSERT_EQ(witness.presses.size(), 3u);
	// The taps arrive together but are spread over the picture's steps, so that play can tell them
	// apart.
	EXPECT_GT(witness.presses[1] - witness.presses[0], 0.06);
	EXPECT_GT(witness.presses[2] - witness.presses[1], 0.06);
}

// Somebody's saves are never touched by a drive that names no folder.
TEST(App, ADrivenAppWithoutAFolderLeavesNothingBehind) {
	std::string folder;
	{
		const char* arguments[] = {"quorvale", "--drive"};
		App app(2, const_cast<char**>(arguments));
		// Asked for while the app lives, since the folder should be gone once the block has ended.
		folder = Files::user_folder();
		EXPECT_TRUE(Files::write_whole("save.json", "{}"));
	}
	EXPECT_FALSE(std::filesystem::exists(folder));
}

// What it reads may go with the process.
TEST(App, NoWorkerOutlivesIt) {
	// Declared outside the block, so that they outlive the app and its worker, which writes to
	// them by reference.
	std::atomic<bool> begun = false, over = false;
	{
		const char* arguments[] = {"quorvale", "--drive"};
		App app(std::size(arguments), const_cast<char**>(arguments));
		// The app may only be left once the job has begun. Its destructor then has to wait out the
		// 50 milliseconds, or over would still be false.
		Workers::start("slow", [&] {
			begun = true;
			std::this_thread::sleep_for(std::chrono::milliseconds(50));
			over = true;
		});
		while (!begun) std::this_thread::yield();
	}
	EXPECT_TRUE(over);
}

// The forked half of a death test has none of the workers that other tests began: as it exits, nobody may wait for them.
static void exit_at_once() {
	// Exit handlers run in reverse order, so this one comes before all that were registered
	// earlier, and _exit skips those while keeping the status.
	on_exit([](int status, void*) { _exit(status); }, nullptr);
}

// They would take each other's prizes and runs.
TEST(App, ASecondCopyOnOneUserFolderEnds) {
	UserFolder folder;
	const std::string path = Files::user_folder();
	const char* arguments[] = {"quorvale", "--drive", "--user", path.c_str()};
	auto open = [&] { App app(std::size(arguments), const_cast<char**>(arguments)); };
	// The child holds the folder and says so with a file; until that exists the parent can't know
	// that the folder is taken.
	pid_t other = fork();
	if (other == 0) {
		App app(std::size(arguments), const_cast<char**>(arguments));
		Files::write_whole("open", "");
		pause();
	}
	while (!Files::exists("open")) usleep(1000);
	// The child stays alive throughout, so this copy has to give up by itself.
	EXPECT_EXIT((exit_at_once(), open()), testing::ExitedWithCode(App::ALREADY_OPEN), "Quorvale is open already");
	// One that is about to end is waited for. Killed, it leaves nothing that would keep the next one out.
	std::thread end([&] { usleep(300'000), kill(other, SIGKILL); });
	// Begins while the other copy still lives and has to last until the kill about 0.3 seconds
	// later. If it gave up, it would end the test program itself.
	open();
	end.join();
	waitpid(other, nullptr, 0);
}

// A mistyped --user would open the player's own saves.
TEST(App, TakesBothFormsOfAWordAndRefusesWhatItDoesntKnow) {
	auto start = [](std::vector<const char*> arguments) {
		arguments.insert(arguments.begin(), "quorvale");
		// The extra row makes --toy a known word for this app; without it the word would be
		// refused like --usr.
		App app(static_cast<int>(arguments.size()), const_cast<char**>(arguments.data()), {{"--toy", "URL", "a game's own"}});
		return std::pair(Files::user_folder(), StartArguments::value("--toy").value_or(""));
	};
	UserFolder folder;
	const std::string path = Files::user_path("player"), joined = "--user=" + path;
	// Only the first equals sign parts word and value, so "--toy=a=b" gives "a=b".
	EXPECT_EQ(start({"--drive", "--user", path.c_str(), "--toy=a=b"}), std::pair(path, std::string("a=b")));
	EXPECT_EQ(start({"--drive", joined.c_str(), "--toy", "http://x"}), std::pair(path, std::string("http://x")));
	// A word that takes a value accepts neither nothing nor another word that begins with dashes;
	// --draw takes none at all.
	const struct {
		std::vector<const char*> arguments;
		const char* says;
	} rows[] = {
		{{"--date", "tomorrow"}, "--date is like"},
		{{"--size=big"}, "--size is like"},
		{{"--usr", "/tmp"}, "there is no --usr"},
		{{"--draw=yes"}, "there is no --draw=yes"},
		{{"--user="}, "--user needs a value"},
		{{"--user", "--drive"}, "--user needs a value"},
		{{"--toy"}, "--toy needs a value"},
	};
	for (const auto& row : rows) EXPECT_EXIT((exit_at_once(), start(row.arguments)), testing::ExitedWithCode(2), row.says);
	// The arguments belong to the process, so the last ones are cleared for the tests that follow.
	StartArguments::set({});
}

// Whoever closes the terminal, or ends the app otherwise, keeps the run.
TEST(App, IsClosedInGoodOrderByEverySignal) {
	struct Keeper : Node {
		void enter() override { Files::write_whole("playing", ""); }
		void notice(Notice notice) override {
			if (notice == Notice::CLOSE) Files::write_whole("kept", "");
		}
	};
	for (int signal : {SIGTERM, SIGINT, SIGHUP}) {
		SCOPED_TRACE(strsignal(signal));
		// A new folder for each signal, or the marker files of the one before would answer for it.
		UserFolder folder;
		pid_t app = fork();
		if (app == 0) {
			const std::string path = Files::user_folder();
			const char* arguments[] = {"quorvale", "--user", path.c_str(), "--size", "54x120"};
			setenv("SDL_VIDEODRIVER", "dummy", 1);
			App app(std::size(arguments), const_cast<char**>(arguments));
			Scenes::add("keeper", [] { return std::make_unique<Keeper>(); });
			// Leaves with the run's result and without going on into the parent's tests.
			_exit(app.run("keeper"));
		}
		// The signal must find the scene entered. After some 20 seconds the wait ends anyway, so a
		// child that never starts fails the test and doesn't hang it.
		for (int i = 0; i < 20000 && !Files::exists("playing"); ++i) usleep(1000);
		kill(app, signal);
		int status = -1;
		waitpid(app, &status, 0);
		// Zero means that the child returned from run by itself with 0; death by the signal would
		// give another status.
		EXPECT_EQ(status, 0);
		EXPECT_TRUE(Files::exists("kept"));
	}
}

TEST_F(Driven, WaitingWaitsForAnswersFromTheNetwork) {
	ScriptedServer server;
	// The answer takes twice as long as the wait below asks for, so the wait passes only if it
	// holds on for open requests.
	server.on("GET /", {.body = "hello", .wait = 0.1});
	drive.obey("open");
	bool heard = false;
	Web::ask(app.tree().root(), {.url = server.url("/")}, [&](const WebAnswer&) { heard = true; });
	drive.obey("wait 0.05");
	EXPECT_TRUE(heard);
}

TEST_F(Driven, ATapWaitsUntilANewPageCanBeSeen) {
	for (const char* tap : {"tap 150 150", "tap RING"}) {
		// Opening again makes a new booth with its count at 0, so each kind of tap has to bring
		// exactly 1.
		drive.obey("open");
		EXPECT_EQ(drive.obey(tap), "ok");
		EXPECT_EQ(drive.obey("get booth.rung"), "1") << tap;
	}
	drive.obey("open");
	// Bare presses and lifts don't wait as taps do: straight after opening they come too early for
	// the bell.
	for (const char* command : {"press 0 150 150", "lift 0 150 150"}) drive.obey(command);
	EXPECT_EQ(drive.obey("get booth.rung"), "0");
}
