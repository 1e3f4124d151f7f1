/*
 * Plays the whole screen as a finger would: taps, waits, then reads what the coach, the pages and
 * the sounds tell. Pantry opens the scene and can set up a position with stand(), so that one tap
 * brings a tin to its end. Building a second Pantry after the first is gone stands for a restart,
 * and what comes back then was on disk. Between a tap and its sound or coins some time must run,
 * because the rules move at once and the show follows.
 */
#include "src/words/screen/words.h"

#include <filesystem>

#include "engine/base/json.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/ui/page.h"
#include "src/common/idle_sleep.h"
#include "src/common/safe_json.h"
#include "src/words/rules/words_bot.h"
#include "src/words/rules/words_dict.h"
#include "src/words/rules/words_spot.h"
#include "src/words/screen/coach.h"
#include "src/words/screen/on_the_floor.h"
#include "src/words/screen/tiers.h"
#include "tests/support/game_app.h"
#include "tests/support/on_a_phone.h"

namespace fs = std::filesystem;
using testing::ElementsAre;

namespace {

constexpr int64_t TODAY = 20260312;
const std::string DUD = "zzzzzzz";

struct Pantry : GameApp {
	Words& scene;
	// Refers to the scene's own game, so a write here changes the tin being played.
	WordsGame& game;
	std::vector<std::string> heard;

	// By default time runs until a tap may close the first visit's page; with 0 a test starts
	// while it may not.
	explicit Pantry(double seen = FirstVisit::UNREAD) : GameApp(words_on_the_floor().open), scene(GameApp::scene<Words>()), game(scene.game) {
		dynamic_cast<WordsSfx&>(*scene.find("Sfx")).played.connect([this](const std::string& clip) { heard.push_back(clip); });
		run(seen);
	}
	// A row takes two kinds of tap, told apart by x: 300 lies on the shelf, the row's own point on
	// the beast.
	void tap_shelf(int row) { tap_at({300, scene.stage->row_point(row).y}); }
	void tap_beast(int row) { tap_at(scene.stage->row_point(row)); }
	// As if it had been played to here.
	void stand(const std::array<std::string, 5>& rows, int out = 0, int scrapes = 2) {
		// The fields are written past the rules, so show_state() has to bring the stage into line
		// with them. The tin, the coins and the words eaten stay as they were.
		game.rows = rows;
		game.out = out;
		game.scrapes = scrapes;
		scene.stage->show_state(game);
	}
	std::string says() { return dynamic_cast<Control&>(*scene.find("Coach")).shown_text(); }
	const RollingNumber& coins() { return *scene.find("Strip")->child_of_kind<Row>()->child_of_kind<Column>()->child_of_kind<RollingNumber>(); }
	std::vector<std::string> hear() { return std::exchange(heard, {}); }
};

using WordsTest = GameTest;

}  // namespace

TEST_F(WordsTest, ALetterGoesToTheShelfThatIsTapped) {
	Pantry app;
	EXPECT_TRUE(app.reads("TODAY'S TIN"));
	EXPECT_EQ(app.game.tin_seed, TODAY);
	EXPECT_EQ(app.says(), Coach::START);
	EXPECT_TRUE(app.reads("Tap a shelf to drop the biscuit in your hand on it. Each shelf spells left to right.")) << "the first visit";
	// T makes CAT on shelf 2; Z and then S make a dud of shelf 0.
	app.game.tin = "tzs" + app.game.tin.substr(3);
	app.stand({"", "", "ca", "", ""});
	app.tap_shelf(2);
	EXPECT_EQ(app.game.rows[2], "cat");
	EXPECT_TRUE(app.says().ends_with(" Tap the beast to feed it, or keep building.")) << app.says();
	EXPECT_TRUE(app.hear().empty()) << "it is still flying";
	app.run(0.4);
	EXPECT_THAT(app.hear(), ElementsAre("drop3", "ready"));
	app.tap_shelf(0);
	// Shorter than the flight, so the second biscuit leaves before the first has landed, and no
	// drop1 is heard.
	app.run(0.2);
	app.tap_shelf(0);
	EXPECT_EQ(app.says(), "No word starts with ZS. That shelf is a dud. Dump on it, or scrape it clean.");
	app.run(0.4);
	EXPECT_THAT(app.hear(), ElementsAre("drop2", "dud")) << "the first was cut short";
}

TEST_F(WordsTest, ADoubleTapOnTheCabinetLeavesTheRulesToBeRead) {
	Pantry app(0);
	const auto told = [&] { return app.reads("Tap a shelf to drop the biscuit in your hand on it. Each shelf spells left to right."); };
	// These touches come with no time passed since the opening, so they neither close the page nor
	// play. Once the span is over, a single tap does both.
	for (const Touch::Phase phase : {Touch::PRESS, Touch::LIFT}) app.touch(phase, {300, app.scene.stage->row_point(2).y});
	EXPECT_TRUE(told());
	EXPECT_EQ(app.game.out, 0);
	app.run(FirstVisit::UNREAD);
	app.tap_shelf(2);
	app.run(0.1);
	EXPECT_FALSE(told());
	EXPECT_EQ(app.game.out, 1);
}

TEST_F(WordsTest, CoinsComeInBiteByBite) {
	Pantry app;
	app.scene.house.score = 49;
	app.stand({"beasts", "", "", "", ""});
	app.tap_beast(0);
	EXPECT_EQ(app.says(), "BEASTS eaten for 49. Six letters or more earns a scrape.");
	EXPECT_TRUE(app.reads("SCRAPE ×3"));
	app.run(0.32);
	EXPECT_EQ(app.game.coins, 49);
	app.run(0.4);
	// BEASTS pays 7 for each point of its letters. Two bites are through, B with 2 points and E
	// with 1, so 21 of the 49 show, while the rules have booked it all.
	EXPECT_EQ(app.coins().value(), (2 + 1) * 7) << "B and E";
	app.run(3);
	EXPECT_EQ(app.coins().value(), 49);
	EXPECT_THAT(app.hear(), ElementsAre("bite1", "bite2", "bite3", "bite4", "bite5", "bite6", "gulp6"));
	EXPECT_TRUE(app.reads("TO BEAT")) << "as much is not more";
	app.stand({"cat", "", "", "", ""});
	app.tap_beast(0);
	app.run(1.4);
	EXPECT_TRUE(app.reads("TO BEAT"));
	app.run(0.3);
	EXPECT_TRUE(app.reads("BEATEN")) << "once it is swallowed";
}

TEST_F(WordsTest, ABeastIsNotDisturbedWhileItEats) {
	Pantry app;
	app.stand({"beast", "", "", "", ""});
	for (int i = 0; i < 3; ++i) {
		// In the rules the shelf is empty after the first tap, so a second one taken as a new move
		// would say there is nothing to eat.
		app.tap_beast(0);
		app.run(0.2);
	}
	EXPECT_EQ(app.says(), "BEAST eaten for 24.");
	EXPECT_THAT(app.hear(), ElementsAre("bite1"));
}

TEST_F(WordsTest, SaysWhyNot) {
	Pantry app;
	struct Row {
		std::array<std::string, 5> rows;
		const char* tap;  // s a shelf, b a beast, x SCRAPE; on row 0
		int scrapes;
		const char* line;
	};
	// x turns scraping on, and a second x turns it off, which brings back the count of the tin.
	// With scraping on, a tap on the beast scrapes a dud just as a tap on the shelf does, but a
	// word is still eaten.
	for (const Row& row : {
			 Row{{DUD, "", "", "", ""}, "s", 2, "That shelf is full."},
			 {{DUD, DUD, DUD, DUD, DUD}, "s", 1, "Every shelf is full. Feed a beast or scrape a shelf."},
			 {{"", "", "", "", ""}, "b", 2, "Nothing on that shelf to eat."},
			 {{"ca", "", "", "", ""}, "b", 2, "CA isn't a word yet."},
			 {{"zq", "", "", "", ""}, "b", 2, "No word starts with ZQ. That shelf is a dud."},
			 {{"", "", "", "", ""}, "x", 0, "No scrapes left. A word of six letters or more earns one."},
			 {{"", "", "", "", ""}, "xs", 2, "Nothing on that shelf to scrape."},
			 {{"cat", "", "", "", ""}, "xs", 2, "CAT is a word. Feed it to the beast instead."},
			 {{"zq", "", "", "", ""}, "xs", 2, "Shelf scraped clean."},
			 {{"zq", "", "", "", ""}, "xb", 2, "Shelf scraped clean."},
			 {{"cat", "", "", "", ""}, "xb", 2, "CAT eaten for 4."},
			 {{"", "", "", "", ""}, "xx", 2, "50 biscuits left in the tin."},
		 }) {
		// A new tin for each row, so that neither a spent letter nor scraping left on carries
		// over.
		app.scene.start_tin(TODAY, true);
		app.stand(row.rows, 0, row.scrapes);
		for (const char* tap = row.tap; *tap; ++tap) {
			if (*tap == 's') app.tap_shelf(0);
			if (*tap == 'b') app.tap_beast(0);
			if (*tap == 'x') app.tap("Scrape");
		}
		EXPECT_EQ(app.says(), row.line) << row.tap;
	}
	app.tap_at({300, app.scene.stage->row_point(4).y + 330});
	EXPECT_EQ(app.says(), Coach::TAP_A_SHELF);
}

TEST_F(WordsTest, ATinLeftOpenComesBack) {
	{
		Pantry app;
		app.back();
		app.run(0.1);
		EXPECT_FALSE(app.at_home()) << "it only closed what a first visit is told";
		app.back();
		app.run(0.1);
		EXPECT_TRUE(app.at_home());
		EXPECT_FALSE(Files::exists(WordsSpot::PATH)) << "nothing was taken from today's tin";
	}
	WordsGame left;
	{
		Pantry app;
		for (int row : {0, 1, 2}) app.tap_shelf(row);
		// A copy, because the app and its game end with this block.
		left = app.game;
		app.tree.notify(Notice::PAUSED);
		EXPECT_TRUE(Files::exists(WordsSpot::PATH)) << "killed now, it would come back";
		app.tree.notify(Notice::RESUMED);
		app.tap("Home");
		app.run(0.1);
		EXPECT_TRUE(app.at_home());
	}
	EXPECT_EQ(words_on_the_floor().line(nullptr), "TODAY'S TIN: STILL OPEN");
	Pantry app;
	EXPECT_EQ(app.game, left);
	EXPECT_TRUE(app.reads("Today's tin, 47 biscuits left, 0 coins."));
	app.tap_shelf(0);
	EXPECT_EQ(app.game, left) << "it lies under the page";
	EXPECT_FALSE(app.reads("BACK TO YOUR TIN")) << "a touch beside the page closes it";
	app.tap_shelf(0);
	EXPECT_EQ(app.game.out, 4);
}

TEST_F(WordsTest, WhoComesBackFindsTheirCoinsThereAtOnce) {
	WordsGame left(TODAY, true);
	// Plays just far enough that there are coins to show. A refused place ends the test, as the
	// same move would be chosen again without end.
	while (left.coins < 10) {
		const WordsBot::Move move = WordsBot::choose(left);
		if (move.act == WordsBot::FEED) left.feed(move.row);
		else if (move.act == WordsBot::SCRAPE) left.scrape(move.row);
		else ASSERT_TRUE(left.place(move.row));
	}
	WordsSpot::file().write(WordsSpot::of(left));
	// No time passes, so a number that had to roll up from 0 would still be short.
	Pantry app(0);
	EXPECT_EQ(app.coins().text(), std::to_string(left.coins));
}

TEST_F(WordsTest, ANewDayBringsItsTinUnlessTheOldOneWasBegun) {
	Pantry app;
	const auto next_day = [&] {
		// Moving the clock is not enough: the scene has to run a moment to see the new date.
		Clock::advance(24 * 3600);
		app.run(0.1);
	};
	next_day();
	EXPECT_EQ(app.game.tin_seed, TODAY + 1);
	EXPECT_TRUE(app.reads("TODAY'S TIN"));
	app.tap_shelf(0);
	next_day();
	EXPECT_EQ(app.game.out, 1);
	EXPECT_TRUE(app.reads("TIN OF 13 MAR"));
}

TEST_F(WordsTest, ADoubleTapOnAPagesKeyPlaysNoBiscuit) {
	for (const char* key : {"CARRY ON", "TODAY'S TIN", "FRESH TIN", "BACK"}) {
		{
			// From the second key on, the tin of the round before may still be stored, and its
			// page has to be closed before a biscuit can be dropped.
			Pantry before;
			if (before.reads("CARRY ON")) before.tap("CARRY ON");
			before.tap_shelf(0);
			before.tree.notify(Notice::PAUSED);
		}
		Pantry app;
		const bool held = std::string_view(key) == "CARRY ON";
		if (!held) {
			app.tap("CARRY ON");
			app.run(0.5);
			app.tap_twice(app.scene.hud->tin->page_rect().center());
			EXPECT_TRUE(app.reads("NEW TIN")) << "nor does one that opens it close it";
			app.run(0.5);
		}
		// What should be out afterwards: CARRY ON and BACK keep the tin and its letters, the other
		// two keys start one with none.
		const int out = held || std::string_view(key) == "BACK" ? app.game.out : 0;
		// The key is looked for within its own page, as the same words can stand elsewhere on the
		// screen. The cast gives both arms of the choice one type.
		app.tap_twice(Pantry::place_of(key, held ? *app.scene.hud->held : static_cast<Node&>(*app.scene.hud->new_tin)));
		app.run(0.5);
		EXPECT_FALSE(app.scene.hud->any_open()) << key;
		EXPECT_EQ(app.game.out, out) << key;
		app.tap_shelf(1);
		EXPECT_EQ(app.game.out, out + 1) << key;
	}
}

TEST_F(WordsTest, HomeStopsAtNoPage) {
	Pantry app;
	app.tap("Tin");
	EXPECT_TRUE(app.reads("NEW TIN"));
	app.tap("Home");
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
}

TEST_F(WordsTest, ASuddenEndCostsSecondsAtMost) {
	{
		Pantry app;
		for (int i = 0; i < 2; ++i) app.tap_shelf(i);
		// No PAUSED comes before the app ends, so what returns was stored during these seconds of
		// play.
		app.run(4);
	}
	EXPECT_EQ(Pantry().game.out, 2);
}

TEST_F(WordsTest, ATinThatAFullDiskCouldNotBookComesBack) {
	{
		Pantry app;
		app.tap_shelf(0);
		app.run(4);
		// The first biscuit's record is on disk by now. From here on writes fail, so the end is
		// booked in memory alone, and the old record has to outlive it: removing it before the
		// booking is stored would lose the tin altogether.
		SafeJson::fault_write_share = 0.5;
		app.stand({"cat", "", "", "", ""}, 49);
		app.tap_shelf(1);
		app.run(4);
		EXPECT_EQ(app.scene.save.tins, 1);
	}
	// The setting is shared, so it is put back before the next app opens.
	SafeJson::fault_write_share = -1;
	Pantry app;
	EXPECT_EQ(app.scene.save.tins, 0);
	EXPECT_EQ(app.game.out, 1);
}

TEST_F(WordsTest, AnotherTinEndsThisOne) {
	Pantry app;
	app.tap("Tin");
	EXPECT_FALSE(app.reads("This tin ends here and isn't counted."));
	app.tap_shelf(0);
	EXPECT_EQ(app.game.out, 0);
	EXPECT_FALSE(app.reads("NEW TIN"));
	app.tap_shelf(0);
	app.tap("Tin");
	EXPECT_TRUE(app.reads("This tin ends here and isn't counted."));
	app.back();
	EXPECT_FALSE(app.reads("NEW TIN"));
	app.tap("Tin");
	// Long enough for the begun tin to be stored, so FRESH TIN has a record to remove.
	app.run(4);
	app.tap("FRESH TIN");
	EXPECT_FALSE(Files::exists(WordsSpot::PATH)) << "the tin that ended here";
	EXPECT_FALSE(app.game.daily);
	EXPECT_EQ(app.game.out, 0);
	EXPECT_EQ(app.scene.save.tins, 0);
	app.tree.notify(Notice::PAUSED);
	EXPECT_TRUE(Files::exists(WordsSpot::PATH)) << "nobody finds a fresh tin again";
}

// ---- The end

TEST_F(WordsTest, TheBeastsEatWhatIsLeftAndCheer) {
	Pantry app;
	app.game.tin.back() = 't';
	app.stand({"", "ca", "", "dog", ""}, 49);
	app.tap_shelf(1);
	EXPECT_EQ(app.says(), Coach::LEFTOVERS);
	EXPECT_EQ(app.scene.save.best_of_day("2026-03-12"), 8) << "booked at once";
	app.run(5);
	// The two meals overlap: DOG's first bite comes before CAT's third. The cheer waits for the
	// last gulp, and the card opens after it.
	EXPECT_THAT(app.hear(), ElementsAre("drop3", "ready", "bite1", "bite2", "bite1", "bite3", "bite2", "gulp", "bite3", "gulp", "cheer0", "open"));
	EXPECT_TRUE(app.reads("TIN'S EMPTY"));
	EXPECT_TRUE(app.reads("Snack starts at 60."));
	EXPECT_TRUE(app.reads("TODAY'S TIN AT HOME"));
	EXPECT_FALSE(app.reads("NEW BEST"));
	app.tap_twice(app.place_of("SAME TIN AGAIN"));
	app.run(1);
	EXPECT_EQ(app.game, WordsGame(TODAY, true)) << "a second tap there";
	EXPECT_FALSE(app.reads("TIN'S EMPTY"));
}

TEST_F(WordsTest, TapsHurryTheEndAlong) {
	Pantry app;
	app.scene.start_tin(7, false);
	// The last letter makes BEASTS, whose 49 and BISCUIT's 108 are the 157 on the card, short of
	// FEAST at 170.
	app.game.tin.back() = 's';
	app.stand({"biscuit", "beast", "", "", ""}, 49);
	app.tap_shelf(1);
	app.run(0.7);
	app.hear();
	// The first tap skips to the cheer, the second brings the card without waiting the cheer out.
	app.tap_shelf(3);
	EXPECT_THAT(app.hear(), ElementsAre("cheer2")) << "whatever is being eaten is eaten unheard";
	app.tap_shelf(3);
	app.run(0.6);
	EXPECT_TRUE(app.reads("MEAL"));
	EXPECT_TRUE(app.reads("157"));
	EXPECT_FALSE(app.reads("TODAY'S TIN AT HOME"));
}

TEST_F(WordsTest, JammedShelvesEndATin) {
	Pantry app;
	// With no scrape left the seventh Z jams the last shelf, though nine letters are still in the
	// tin.
	app.stand({DUD, DUD, DUD, DUD, "zzzzzz"}, 40, 0);
	app.tap_shelf(4);
	EXPECT_EQ(app.says(), Coach::JAMMED);
	app.run(4);
	EXPECT_TRUE(app.reads("NO ROOM LEFT"));
	EXPECT_TRUE(app.reads("Nothing. The beasts are furious."));
}

TEST_F(WordsTest, ALinkedPhoneTellsTheHouseOfDailyTinsOnly) {
	Pantry app;
	ArcadeClient& client = *app.scene.visit->client();
	client.token = "key";
	// One letter is left, so a single tap ends whichever tin is open, and CAT is worth 4 coins.
	const auto end = [&] {
		app.stand({"cat", "", "", "", ""}, 49);
		app.tap_shelf(1);
	};
	app.scene.start_tin(7, false);
	end();
	EXPECT_TRUE(client.queue.empty());
	// A daily tin finished late still counts for its own day, not for the day it was ended on.
	app.scene.start_tin(20260311, true);
	EXPECT_TRUE(app.reads("TIN OF 11 MAR"));
	end();
	ASSERT_EQ(client.queue.size(), 1u);
	EXPECT_EQ(client.queue[0]["day"].text(), "2026-03-11");
	app.scene.start_tin(TODAY, true);
	end();
	app.run(5);
	EXPECT_TRUE(app.reads("SENDING"));
	EXPECT_TRUE(app.reads("No word from the house board yet. Yours goes up when there's signal."));
	// Plays the part of the server's answer: the run has left the queue, a state is there, and the
	// signal makes the open card write its lines anew.
	client.queue.clear();
	client.state = {{"me", Map{{"id", 1}}}, {"players", List{Map{{"id", 2}, {"name", "Bo"}}}}};
	client.state_fresh = true;
	client.state_updated();
	EXPECT_TRUE(app.reads("Bo hasn't had today's tin yet."));
	EXPECT_TRUE(app.reads("NOT YET"));
}

TEST_F(WordsTest, TheCardCutsThroughNoFigures) {
	// The page's height is shared by all screens, so it is put back once the app is gone.
	const Vec2 page = Page::size();
	Page::set_height(1920);
	{
		Pantry app;
		app.stand({"cat", "", "", "", ""}, 49);
		app.tap_shelf(1);
		app.run(5);
		EXPECT_TRUE(app.reads("TIN'S EMPTY"));
		for (const char* name : {"Strip", "Coach", "Ladder", "Scrape"}) {
			const Control& figures = dynamic_cast<Control&>(*app.scene.find(name));
			// A figure that is hidden may lie where the card does; one in sight may not.
			EXPECT_FALSE(figures.visible_in_tree() && figures.page_rect().meets(app.scene.hud->card->page_rect())) << name;
		}
	}
	Page::set_height(page.y);
}

TEST_F(WordsTest, TiersBeginWhereTheySay) {
	struct Row {
		int64_t coins;
		const char* tier;
	};
	// These sit on the edges: a tier takes in its first figure, so 59 is still Crumbs and 60 is
	// Snack, and below 0 and far above 250 the outer tiers go on.
	for (const Row& row : {Row{-1, "Crumbs"}, {59, "Crumbs"}, {60, "Snack"}, {169, "Meal"}, {170, "Feast"}, {250, "Banquet"}, {999, "Banquet"}})
		EXPECT_STREQ(WORDS_TIERS[tier_of(row.coins)].name, row.tier);
}

// ---- Without a player, without a dictionary

TEST_F(WordsTest, PlaysByItselfAndKeepsNothing) {
	Flags::set(IdleSleep::AUTOPLAY);
	Pantry app;
	// The open page may not hold up the play: more than one tin has to be through after two
	// minutes.
	app.tap("Tin");
	app.run(120);
	EXPECT_GT(app.scene.save.tins, 1);
	EXPECT_FALSE(Files::exists(WordsSave::PATH));
	EXPECT_FALSE(Files::exists(WordsSpot::PATH));
	Flags::remove(IdleSleep::AUTOPLAY);
}

TEST_F(WordsTest, WithoutADictionaryNothingIsKeptOrBooked) {
	WordsGame left(5);
	left.place(0);
	WordsSpot::file().write(WordsSpot::of(left));
	const std::string before = *Files::read(WordsSpot::PATH);
	const std::string assets = Files::asset_path("");
	// Takes away the dictionary already in memory; the folder built below takes away the file it
	// could be loaded from.
	const WordsTrie dictionary = WordsDict::exchange({});
	// Absolute, because a relative target of a link would be looked up from the link's own folder.
	const fs::path whole = fs::absolute(Files::asset_path("")), bare = Files::user_path("bare");
	for (const fs::directory_entry& file : fs::recursive_directory_iterator(whole / "assets")) {
		const fs::path name = file.path().lexically_relative(whole);
		// All files but the dictionary are linked, so that one is what the app lacks. Folders are
		// made as their files need them.
		if (file.is_directory() || name == WordsDict::PATH) continue;
		fs::create_directories((bare / name).parent_path());
		fs::create_symlink(file, bare / name);
	}
	Files::set_asset_folder(bare.string());
	{
		Log::Ear ear;
		Pantry app;
		EXPECT_TRUE(ear.heard("WordsDict: assets/words/dict/words did not load"));
		app.tap_shelf(0);
		EXPECT_EQ(app.says().substr(0, 20), "No word starts with ");
		app.tree.notify(Notice::PAUSED);
		app.tree.notify(Notice::RESUMED);
		app.stand({DUD, DUD, DUD, DUD, "zzzzzz"}, 40, 0);
		app.tap_shelf(4);
		app.run(4);
		EXPECT_TRUE(app.reads("NO ROOM LEFT"));
		app.tap("FRESH TIN");
		app.back();
		app.run(0.1);
		EXPECT_TRUE(app.at_home());
	}
	EXPECT_EQ(Files::read(WordsSpot::PATH), before);
	EXPECT_EQ(SafeJson::read(WordsSave::PATH)["tins"].whole(), 0);
	// Folder and dictionary are shared with the tests that follow, so both are put back.
	Files::set_asset_folder(assets);
	WordsDict::exchange(dictionary);
}

TEST_F(WordsTest, AWarmPhoneDrawsFewerPixels) {
	OnAPhone on_a;
	// Neither 1 nor what the pantry sets, so the last check can show that the old value came back.
	World::scale = 0.95;
	{
		Pantry app;
		EXPECT_NEAR(World::scale, 0.878, 0.001);
		on_a.phone->power.thermal_status = 1;
		// Eleven seconds let the scene notice the phone's state. Warm, it draws at 0.85 of its own
		// scale, about 0.746.
		app.run(11);
		EXPECT_NEAR(World::scale, 0.878 * 0.85, 0.001);
		on_a.phone->power.thermal_status = 0;
		app.run(11);
		EXPECT_NEAR(World::scale, 0.878, 0.001);
		app.scene.visit->walk_out();
		app.run(0.1);
		EXPECT_EQ(World::scale, 0.95);
	}
	World::scale = 1;
}

// ---- On the home screen

TEST_F(WordsTest, TheHomeScreenTellsOfTodaysTin) {
	constexpr int64_t NOT_YET = WordsBoard::NOT_YET, HIDDEN = WordsBoard::HIDDEN;
	struct Row {
		int64_t mine;
		std::vector<WordsBoard::Other> others;
		std::string text;
		bool begun = false;
	};
	// Bo's 40 is kept back while your own score is missing, and a score of yours goes before a tin
	// still open. With both known, the first of the others is named and the rest are left out.
	for (const Row& row : {Row{NOT_YET, {}, "NOT OPENED"},
	                       {NOT_YET, {}, "STILL OPEN", true},
	                       {300, {}, "300", true},
	                       {NOT_YET, {{"Bo", NOT_YET}}, "NOT OPENED"},
	                       {NOT_YET, {{"Bo", HIDDEN}}, "BO HAS HAD IT"},
	                       {NOT_YET, {{"Bo", 40}}, "BO HAS HAD IT"},
	                       {300, {{"Bo", HIDDEN}}, "300"},
	                       {1300, {{"Bo", 40}, {"Al", 30}}, "YOU 1,300 · BO 40"}})
		EXPECT_EQ(words_line({.mine = row.mine, .others = row.others}, row.begun), "TODAY'S TIN: " + row.text);
	// Without a client the line comes from the save, and it takes the day's 40, not the best of
	// 90.
	SafeJson::write(WordsSave::PATH, *Json::parse(R"({"best":90,"daily_day":"2026-03-12","daily_best":40,"daily_plays":1})"));
	EXPECT_EQ(words_on_the_floor().line(nullptr), "TODAY'S TIN: 40");
	EXPECT_EQ(words_on_the_floor().best(), 90);
}
