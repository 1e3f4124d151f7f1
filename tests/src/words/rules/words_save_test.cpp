/*
 * Follows a player's results from the phone's save to the house board. record() books tins and
 * writes the file, load_file() puts bad values right, WordsSpot keeps the tin that is still open,
 * and merge() joins the saves of two phones. WordsBoard then turns the arcade client's state into
 * a list of players and one line of text.
 */
#include "src/words/rules/words_save.h"

#include "engine/base/clock.h"
#include "engine/base/json.h"
#include "src/common/safe_json.h"
#include "src/online/arcade_client.h"
#include "src/words/rules/words_board.h"
#include "src/words/rules/words_spot.h"
#include "tests/support/game_app.h"

using testing::ElementsAre;

namespace {

using WordsSaveTest = GameTest;

// Goes by way of the file, so the values pass through the same repairs as a save found on a phone.
WordsSave loaded(const char* json) {
	SafeJson::write(WordsSave::PATH, *Json::parse(json));
	WordsSave save;
	save.load_file();
	return save;
}

}  // namespace

TEST_F(WordsSaveTest, BooksEachTinOnItsOwnDay) {
	WordsSave save;
	EXPECT_FALSE(save.record(20260312, true, 40).new_best) << "the first is no new best";
	EXPECT_TRUE(save.record(20260312, true, 41).new_best);
	EXPECT_EQ(save.record(20260312, true, 30).before, 41);
	EXPECT_EQ(save.best_of_day("2026-03-12"), 41);
	EXPECT_EQ(save.best_of_day("2026-03-13"), -1);
	EXPECT_EQ(save.daily_plays, 3);
	save.record(20260301, true, 99);
	EXPECT_EQ(save.daily_day, "2026-03-12") << "an older day's tin leaves the later one alone";
	EXPECT_EQ(save.best, 99);
	save.record(7, false, 50);
	save.record(7, false, 20);
	EXPECT_EQ(save.best_on(7, false), 50);
	// The save remembers one fresh tin: once seed 8 is booked, seed 7's 50 is gone and reads as 0.
	EXPECT_EQ(save.record(8, false, 10).before, 0);
	EXPECT_EQ(save.fresh_best, 10);
	EXPECT_EQ(save.best_on(7, false), 0);
	WordsSave again;
	again.load_file();
	EXPECT_EQ(again.tins, 7);
}

TEST_F(WordsSaveTest, ADayThatIsStillToComeGivesWay) {
	// By the rule that a later day stays, this one would keep out each tin played until 2031.
	WordsSave save = loaded(R"({"daily_day":"2031-01-01","daily_best":900,"daily_plays":2})");
	save.record(20260312, true, 40);
	EXPECT_EQ(save.best_of_day("2026-03-12"), 40);
}

TEST_F(WordsSaveTest, ReadsWhatIsOfUseAndKeepsTheRest) {
	// A fraction is cut and a negative count becomes 0. Month 13 makes the day worthless, and its
	// best and plays go with it; fresh_best goes too, as there is no fresh_seed it could belong
	// to.
	WordsSave save = loaded(R"({"best":3.9,"tins":-5,"daily_day":"2026-13-01","daily_best":7,"daily_plays":1,"fresh_best":9,
		"tips":["feed",4,"feed"],"from_later":{"a":1}})");
	EXPECT_EQ(save.best, 3);
	EXPECT_EQ(save.tins, 0);
	EXPECT_EQ(save.daily_day, "");
	EXPECT_EQ(save.daily_best + save.daily_plays + save.fresh_best, 0);
	EXPECT_FALSE(save.tip("feed"));
	// tip() answers true once and marks the tip as told, so asking also uses it up.
	EXPECT_TRUE(save.tip("dud"));
	EXPECT_FALSE(save.tip("dud"));
	EXPECT_EQ(SafeJson::read(WordsSave::PATH)["from_later"]["a"].whole(), 1);
}

TEST_F(WordsSaveTest, TheTinLeftOpenComesBackOrNothingDoes) {
	WordsGame game(5);
	game.place(2);
	WordsSpot::file().write(WordsSpot::of(game));
	EXPECT_EQ(WordsSpot::game_of(WordsSpot::file().read()), game);
	EXPECT_FALSE(WordsSpot::game_of({}));
	// The game inside is good, but with this v the record is refused as a whole.
	EXPECT_FALSE(WordsSpot::game_of(Map{{"v", 2}, {"game", game.to_dict()}}));
}

TEST_F(WordsSaveTest, TwoPhonesSavesKeepTheBetterOfBoth) {
	const Map mine = {{"best", 50}, {"tins", 3}, {"daily_day", "2026-03-11"}, {"daily_best", 50}, {"daily_plays", 2}, {"fresh_seed", 4}};
	const Map theirs = {{"best", 40}, {"tins", 9}, {"daily_day", "2026-03-12"}, {"daily_best", 10}, {"daily_plays", 1}, {"fresh_seed", 8}, {"new", 1}};
	// The day's fields go together: the later day brings its 10, although 50 is more. best and
	// tins each take the higher figure, and the fresh seed stays that of the first save.
	EXPECT_EQ(words_record().merge(mine, theirs, "2026-03-12"),
	          (Map{{"best", 50}, {"tins", 9}, {"daily_day", "2026-03-12"}, {"daily_best", 10}, {"daily_plays", 1}, {"fresh_seed", 4}, {"new", 1}}));
}

// ---- At home

TEST_F(WordsSaveTest, TheTinsOfTheHouseBestFirstThenThoseWhoHaveNotPlayed) {
	ArcadeClient client;
	client.token = "key";
	client.state_fresh = true;
	const auto player = [](int id, const char* name, bool guest = false) { return Map{{"id", id}, {"name", name}, {"guest", guest}}; };
	const auto score = [](Value id, Value coins) { return Map{{"player_id", id}, {"score", coins}}; };
	// Di is a guest and is left out. Cy has an entry with no figure, which reads as HIDDEN; Bo has
	// no entry, which is NOT_YET. The id 1.0 must match 1, since a number read from JSON may be a
	// double.
	client.state = {{"me", player(1, "Ada")},
	                {"players", List{player(2, "Bo"), player(3, "Cy"), player(4, "Di", true)}},
	                {"days", List{Map{{"machine", "eat_your_words"}, {"date", "2026-03-12"}, {"scores", List{score(3, {}), score(1.0, 50)}}}}}};
	WordsBoard::Home home = WordsBoard::at_home(&client, "2026-03-12", 20);
	// The board's 50 goes before the 20 passed in; for the next day, which has no entry, the 20
	// counts.
	EXPECT_EQ(home.mine, 50);
	ASSERT_EQ(home.others.size(), 2u);
	EXPECT_EQ(home.others[0].name, "Cy");
	EXPECT_EQ(home.others[0].score, WordsBoard::HIDDEN);
	EXPECT_EQ(home.others[1].score, WordsBoard::NOT_YET);
	home = WordsBoard::at_home(&client, "2026-03-13", 20);
	EXPECT_EQ(home.mine, 20);
	EXPECT_EQ(home.others[0].score, WordsBoard::NOT_YET);
	EXPECT_FALSE(WordsBoard::at_home(nullptr, "2026-03-12", 20).linked);

	const Map run = WordsBoard::make_run(client, 73, "2026-03-12");
	EXPECT_EQ(run["machine"].text(), "eat_your_words");
	EXPECT_EQ(run["coins_won"].whole(), 73);
	EXPECT_EQ(run["day"].text(), "2026-03-12");
	EXPECT_FALSE(run.has("daily_date"));
	client.queue = {run};
	EXPECT_TRUE(WordsBoard::at_home(&client, "2026-03-12", 20).sending);
}

TEST_F(WordsSaveTest, TheCardComparesWithTheFirstOfTheOthers) {
	constexpr int64_t NOT_YET = WordsBoard::NOT_YET, HIDDEN = WordsBoard::HIDDEN;
	struct Row {
		WordsBoard::Home home;
		const char* line;
	};
	// A lead in coins is told once both figures are known; with a hidden or missing score the line
	// speaks of who has played.
	for (const Row& row : {
			 Row{{.linked = true}, "No word from the house board yet."},
			 {{.linked = true, .heard = true, .sending = true}, "Nobody else on the house board yet. Yours goes up when there's signal."},
			 {{.linked = true, .heard = true, .sending = true, .others = {{"Bo", NOT_YET}}}, "Bo hasn't had today's tin yet. Yours goes up when there's signal."},
			 {{.linked = true, .heard = true, .others = {{"Bo", HIDDEN}}}, "Bo has had it. Bo's score shows once yours reaches the house board."},
			 {{.linked = true, .heard = true, .mine = 50, .others = {{"Bo", 40}}}, "You're 10 ahead of Bo."},
			 {{.linked = true, .heard = true, .mine = 40, .others = {{"Bo", 40}}}, "Dead level with Bo."},
			 {{.linked = true, .heard = true, .mine = 30, .others = {{"Bo", 40}}}, "Bo is 10 ahead."},
		 })
		EXPECT_EQ(WordsBoard::card_line(row.home), row.line);
	EXPECT_TRUE(WordsBoard::card_line({}).starts_with("This phone isn't linked."));
}
