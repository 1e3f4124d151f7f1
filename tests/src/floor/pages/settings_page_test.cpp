#include "engine/web/web.h"
#include "src/floor/pages/settings_page.h"

#include "engine/base/text.h"
#include "engine/phone/scripted_phone.h"
#include "engine/ui/inspect.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/common/settings.h"
#include "src/common/store.h"
#include "src/common/store.h"
#include "src/online/over_page.h"
#include "src/online/updates/auto_updater.h"
#include "src/prizes/save_data.h"
#include "tests/src/floor/house.h"
#include "tests/support/user_folder.h"
#include "tools/services/service_stand_in.h"

#include <gmock/gmock.h>

#include <thread>

using testing::Contains, testing::IsEmpty, testing::Not, testing::StartsWith;

namespace {

class SettingsPageTest : public testing::Test {
protected:
	UserFolder folder;
	// Declared after the folder, so the tree and its pages are destroyed while the folder still
	// exists.
	Tree tree;

	SettingsPageTest() { Settings::forget(); }
	// Settings and Store are static and outlive a test. Undoing them here works even when a test
	// stops halfway.
	~SettingsPageTest() override {
		Settings::forget();
		Store::reset();
	}
	// The page gets plain pointers. A test that frees the client itself has to free the page
	// first.
	SettingsPage& open(ArcadeClient* net = nullptr, AutoUpdater* updates = nullptr) {
		SettingsPage& page = tree.root().make<SettingsPage>(net, updates);
		tree.step(1 / 60.0);
		return page;
	}
	// The extra frame lets the page take in the tap before a test reads its texts.
	void tap(std::string_view what) {
		EXPECT_EQ(Touches::tap(tree, what), "");
		tree.step(1 / 60.0);
	}
	// Counts frames and not real time: 0.3 seconds are 18 steps of a sixtieth, done at once.
	void wait(double seconds) {
		for (int frames = static_cast<int>(seconds * 60); frames > 0; --frames) tree.step(1 / 60.0);
	}
	std::vector<std::string> texts() { return Inspect::texts(tree.root()); }
};

}  // namespace

TEST_F(SettingsPageTest, EverySwitchTurnsAndTells) {
	open();
	struct Row {
		const char* name;
		std::function<bool()> state;
		const char *on, *off;
	};
	// The switches start out on, so each row goes from on to off and back. Music reads the same
	// both ways, which leaves its state as the only proof. The tips are loaded from the save file
	// anew each time, so the tap must have been written to disk.
	for (const Row& row : {Row{"Sound", Settings::sound, "The cabinets are as loud as they ever were.", "Silent. Every game. The coins fall in private."},
	                       {"Music", Settings::music, "Music only. Game sounds stay on.", "Music only. Game sounds stay on."},
	                       {"Vibration", Settings::vibration, "Every game buzzes where it should.", "No buzz anywhere. The phone stays out of it."},
	                       {"PusherTips", [] { SaveData save("quorvale_save.json"); save.load_file(); return save.coach_wanted(); },
	                        "Your next coin pusher run comes with tips. They switch themselves off when it ends.",
	                        "No tips. The coin pusher assumes you know what you are doing."}}) {
		EXPECT_THAT(texts(), Contains(row.on));
		tap(row.name);
		EXPECT_FALSE(row.state()) << row.name;
		EXPECT_THAT(texts(), Contains(row.off));
		tap(row.name);
		EXPECT_TRUE(row.state()) << row.name;
	}
}

// A download's progress builds the page anew every moment, and so does the other thumb.
TEST_F(SettingsPageTest, NoTapIsLostToAPageThatChangesUnderIt) {
	SettingsPage& page = open();
	const char* names[] = {"Sound", "Music"};
	Vec2 places[2];
	for (int finger : {0, 1}) {
		// The place is kept and not the control, since the rebuild below may replace it before the
		// finger lifts.
		places[finger] = dynamic_cast<Control*>(page.find(names[finger]))->page_rect().center();
		Touches::deliver(tree, {Touch::PRESS, finger, places[finger]});
	}
	// The rebuild falls between press and lift, where a tap tied to the old control would be lost.
	page.rebuild();
	tree.step(1 / 60.0);
	for (int finger : {0, 1}) Touches::deliver(tree, {Touch::LIFT, finger, places[finger]});
	tree.step(1 / 60.0);
	EXPECT_FALSE(Settings::sound());
	EXPECT_FALSE(Settings::music());
	EXPECT_THAT(texts(), Contains("Silent. Every game. The coins fall in private."));
	// Exactly two, so the switches that nobody touched are still on.
	EXPECT_EQ(std::ranges::count(texts(), "OFF"), 2);
}

TEST_F(SettingsPageTest, UnlinkingTakesTwoTaps) {
	struct Row {
		bool guest;
		int unsent;
		const char *first, *second;
	};
	// Unsent scores are counted on the second key only for a named player: with 3 waiting, the
	// guest still reads the plain wording.
	for (const Row& row : {Row{false, 0, "UNLINK THIS PHONE", "TAP AGAIN TO UNLINK"},
	                       {false, 3, "UNLINK THIS PHONE", "UNLINK, DROP 3 UNSENT"},
	                       {true, 3, "STOP PLAYING AS A GUEST", "TAP AGAIN TO LEAVE"}}) {
		ArcadeClient& client = tree.root().add(House::linked());
		client.player.set("guest", row.guest);
		client.queue.resize(row.unsent, Map());
		SettingsPage& page = open(&client);
		int changes = 0;
		page.link_changed.connect([&] { ++changes; });
		tap(row.first);
		EXPECT_TRUE(client.is_linked());
		// These 18 frames are too few for the armed key to take a tap. With the 9 further down and
		// the frame after each tap it is awake, so the tap on Sound must not start the delay over
		// either.
		wait(0.3);
		EXPECT_NE(Touches::tap(tree, row.second), "") << "nobody can have read it";
		tap("Sound");  // another change of the page doesn't disarm it
		wait(0.15);
		tap(row.second);
		EXPECT_FALSE(client.is_linked());
		// The signal comes once for the whole unlinking, and not for the first tap.
		EXPECT_EQ(changes, 1);
		EXPECT_THAT(texts(), Contains("NOT LINKED TO FENK"));
		page.free_now();
		client.free_now();
	}
}

TEST_F(SettingsPageTest, DeletingTheScoresTakesTwoTapsAndOneAnswer) {
	Store::set_for_test(true);
	ServiceStandIn service;
	service.start();
	PublicBoard& boards = *PublicBoard::for_tree(tree);
	boards.base_url = service.url();
	SettingsPage& page = open();
	// Answers arrive in real time, so each turn sleeps a millisecond besides stepping the tree. It
	// gives up after 6000 turns and returns what the condition says then, so a missing answer
	// fails the test and doesn't hang it.
	const auto until = [&](const auto& comes_true) {
		for (int i = 0; i < 6000 && !comes_true(); ++i) {
			Web::keep_pace(1 / 60.0);
			tree.step(1 / 60.0);
			std::this_thread::sleep_for(std::chrono::milliseconds(1));
		}
		return comes_true();
	};
	const auto reads = [&](const std::string& text) { return until([&] { return std::ranges::count(texts(), text) > 0; }); };
	EXPECT_THAT(texts(), Contains(StartsWith("Your scores stay on this phone.")));
	tap("JOIN THE BOARDS");
	// Going back is no consent. The question had already fetched a name to show, and that player
	// has to be deleted from the service again.
	page.go_back();
	EXPECT_FALSE(boards.joined);
	EXPECT_TRUE(until([&] { return service.calls("DELETE /v1/players/me") == 1 && !boards.has_player(); })) << "the name it had shown";
	tap("JOIN THE BOARDS");
	tap("YES, PUT ME ON");
	EXPECT_TRUE(reads("Your best in every game goes on its public board under this name."));
	EXPECT_THAT(texts(), Contains(Text::upper(boards.player_name)));

	tap("DELETE MY SCORES");
	EXPECT_THAT(texts(), Contains("This deletes your name and every score from the public boards, at once and for good."));
	// Using another key of the boards takes the deletion back to its first tap.
	tap("NEW NAME");
	EXPECT_THAT(texts(), Contains("DELETE MY SCORES")) << "disarmed";
	EXPECT_TRUE(reads("New name. Your scores came with you."));
	tap("DELETE MY SCORES");
	EXPECT_NE(Touches::tap(tree, "TAP AGAIN: DELETE EVERYTHING"), "") << "nobody can have read it";
	wait(0.45);
	// The first of these sends the deletion. The other two come while it is under way and must
	// send nothing, neither a second deletion nor a new name.
	for (const char* key : {"TAP AGAIN: DELETE EVERYTHING", "DeleteScores", "NEW NAME"}) EXPECT_EQ(Touches::tap(tree, key), "");  // before any answer
	EXPECT_TRUE(reads("Done. Your name and every score are gone from the public boards, and this phone has forgotten them."));
	// One of the two is from backing out of the question at the start, so the three taps above
	// made just one.
	EXPECT_EQ(service.calls("DELETE /v1/players/me"), 2) << "one question at a time";
	EXPECT_EQ(service.calls("POST /v1/players/me/name"), 1);
	EXPECT_THAT(texts(), Contains("JOIN THE BOARDS"));
}

// However a player stands with the boards, the page has the keys for it.
TEST_F(SettingsPageTest, WhoeverHasNotJoinedTheBoardsFindsTheWayThere) {
	Store::set_for_test(true);
	PublicBoard& boards = House::join_boards(tree);
	// Names of buttons in the order in which the page holds them; the comparison below minds the
	// order too.
	const std::vector<std::string> OUTSIDE = {"JoinBoards", "Privacy"}, NAMED = {"JoinBoards", "Privacy", "DeleteScores"},
	                               INSIDE = {"NewName", "Privacy", "DeleteScores"};
	struct Row {
		const char* player;
		bool has_name, asked, joined;
		const std::vector<std::string>& keys;
	};
	const auto shown = [&](Node& page) {
		std::vector<std::string> names;
		page.find("PublicBoards")->each_in_branch([&](Node& node) {
			if (dynamic_cast<Button*>(&node)) names.push_back(node.name());
		});
		return names;
	};
	// Only the name and the joining decide. Rows that differ just in having been asked get the
	// same keys, and someone who joined but has no name yet is still offered the way in.
	for (const Row& row : {Row{"never asked", false, false, false, OUTSIDE},
	                       {"left the question unanswered", true, false, false, NAMED},
	                       {"said no, or deleted all", false, true, false, OUTSIDE},
	                       {"said so without a signal", true, true, false, NAMED},
	                       {"joined without a signal", false, true, true, OUTSIDE},
	                       {"joined", true, true, true, INSIDE}}) {
		boards.token = row.has_name ? "key" : "";
		boards.asked = row.asked;
		boards.joined = row.joined;
		SettingsPage& page = open();
		EXPECT_EQ(shown(page), row.keys) << row.player;
		page.free_now();
	}
}

TEST_F(SettingsPageTest, JoiningTheBoardsCallsTheDeletionOff) {
	Store::set_for_test(true);
	PublicBoard& boards = House::join_boards(tree);
	// The name stays, so the key to delete the scores is there beside the one to join.
	boards.joined = boards.asked = false;
	open();
	tap("DELETE MY SCORES");
	tap("JOIN THE BOARDS");
	wait(0.5);  // the armed key would wake
	tap("YES, PUT ME ON");
	EXPECT_TRUE(boards.joined);
	// The key is back to its first wording, so a single tap can't delete what was just joined.
	EXPECT_THAT(texts(), Contains("DELETE MY SCORES"));
	EXPECT_THAT(texts(), Contains("NEW NAME"));
}

TEST_F(SettingsPageTest, TheBackGestureClosesWhatIsOpenOnItFirst) {
	SettingsPage& page = open();
	int closed = 0;
	page.closed.connect([&] { ++closed; });
	tap("CREDITS");
	EXPECT_THAT(texts(), Contains("TYPEFACES"));
	// The credits take the place of the settings and don't lie over them, so the texts below are
	// gone.
	EXPECT_THAT(texts(), Not(Contains("SOUND")));
	page.go_back();
	tree.step(1 / 60.0);
	EXPECT_THAT(texts(), Contains("SOUND"));
	tap("CREDITS");
	tap("BACK");
	EXPECT_EQ(closed, 0);
	tap("CREDITS");
	// Home leaves the credits and the settings in one go, while Back only returns to the settings.
	tap("HOME");
	EXPECT_EQ(closed, 1);
	// Nobody frees the page when it closes here, so it can be asked again. That this closes it at
	// once shows that Home had put the credits away too.
	page.go_back();
	EXPECT_EQ(closed, 2);
}

// Whatever changes while the way to link the phone fades in, or out under a resting thumb.
TEST_F(SettingsPageTest, WhoComesToLinkSeesTheSettingsAfterThat) {
	SettingsPage& page = open(&tree.root().make<ArcadeClient>());
	page.open_link();
	for (int frame = 0; frame < 30; ++frame) {
		// A rebuild in every frame of the fade must not bring the settings back beneath the link
		// page.
		page.rebuild();
		tree.step(1 / 60.0);
		EXPECT_THAT(texts(), Not(Contains("SOUND"))) << frame;
	}
	// The finger rests at the top edge and lifts only after the check, so the settings must return
	// without waiting for it.
	Touches::deliver(tree, {Touch::PRESS, 0, {540, 1}});
	page.go_back();
	tree.step(1 / 60.0);
	EXPECT_THAT(texts(), Contains("SOUND"));
	Touches::deliver(tree, {Touch::LIFT, 0, {540, 1}});
}

TEST_F(SettingsPageTest, TheCreditsCloseOnceHoweverManyAskInOneFrame) {
	SettingsPage& page = open();
	// The second round adds the back gesture to the two keys, which makes three requests in one
	// frame. It also needs the first round to have left the credits fit to open again.
	for (bool gesture : {false, true}) {
		tap("CREDITS");
		for (int frame = 0; frame < 25; ++frame) tree.step(1 / 60.0);  // it takes taps
		std::vector<Vec2> places;
		for (const char* name : {"Back", "Home"}) {
			// Looked up below the credits, so a key of the same name on the settings page can't be
			// taken instead.
			places.push_back(dynamic_cast<Control*>(page.find("CreditsPage")->find(name))->page_rect().center());
			Touches::deliver(tree, {Touch::PRESS, static_cast<int>(places.size()) - 1, places.back()});
		}
		if (gesture) page.go_back();
		for (int finger : {0, 1}) Touches::deliver(tree, {Touch::LIFT, finger, places[finger]});
		tree.step(1 / 60.0);
		EXPECT_THAT(texts(), Contains("SOUND"));
		EXPECT_THAT(texts(), Not(Contains("TYPEFACES")));
	}
}

TEST_F(SettingsPageTest, TheBuildLineTellsHowFarAnUpdateIs) {
	AutoUpdater& updater = tree.root().make<AutoUpdater>();
	// The state is set by hand, and the page has to be rebuilt after each change to show it.
	updater.state = AutoUpdater::SOURCE;
	SettingsPage& page = open(nullptr, &updater);
	EXPECT_FALSE(page.find("UpdateStatus"));
	updater.state = AutoUpdater::WAITING_TAP;
	updater.target.code = 214;
	page.rebuild();
	EXPECT_THAT(texts(), Contains("INSTALL UPDATE 214"));
	// Only the ending is compared, as what comes before it tells the build.
	EXPECT_THAT(texts(), Contains(testing::EndsWith(": UPDATE READY")));
	updater.state = AutoUpdater::STORE;
	page.rebuild();
	EXPECT_THAT(texts(), Contains("Updates come from Google Play."));
}

// Whatever a phone has to show at once.
TEST_F(SettingsPageTest, FitsOnTheShortestPage) {
	Page::set_height(1920);
	AutoUpdater& updater = tree.root().make<AutoUpdater>();
	updater.state = AutoUpdater::WAITING_TAP;
	updater.target.name = "1.12.0";
	updater.target.code = 214;
	for (bool guest : {false, true}) {
		ArcadeClient& client = tree.root().add(House::linked());
		client.player.set("guest", guest);
		// One unsent entry, so the page has that to show as well.
		client.queue = {Map()};
		SettingsPage& page = open(&client, &updater);
		EXPECT_THAT(Inspect::problems(tree), IsEmpty()) << (guest ? "guest" : "player");
		client.unlink();
		EXPECT_THAT(Inspect::problems(tree), IsEmpty()) << "not linked";
		page.free_now();
		client.free_now();
	}
	// Turned on only now, so the pages above are measured without a store build and this last one
	// with the boards joined.
	Store::set_for_test(true);
	House::join_boards(tree);
	open(nullptr, &updater);
	EXPECT_THAT(Inspect::problems(tree), IsEmpty()) << "boards";
	// Put back for the tests that follow, since the height belongs to no single page.
	Page::set_height(2400);
}
