/*
 * Checks what remains once a game is over: the day's order and plush, the saved record with its
 * streaks, the merging of two phones' records, and the words shown to the player. The tests make
 * finished states by hand instead of playing. A state goes into record_run with the day it belongs
 * to and the day it is now; that updates the save and returns facts, which the ledger turns into
 * lines. Since the save carries over from one run to the next, the order of the calls within a
 * test matters.
 */
#include "src/tall_order/rules/tall_order_save.h"

#include "engine/base/fields.h"
#include "src/common/safe_json.h"
#include "src/tall_order/rules/tall_order_daily.h"
#include "src/tall_order/rules/tall_order_record.h"
#include "src/tall_order/rules/tall_order_words.h"
#include "tests/support/user_folder.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using State = TallOrderState;
namespace Words = TallOrderWords;

namespace {

State ended(State::End reason, int height, int64_t score, int perfects = 0, int best_streak = 0) {
	State game;
	game.reason = reason;
	game.height = height;
	game.score = score;
	game.perfects = perfects;
	game.best_streak = best_streak;
	// Reaching row 12 without cashing out means the player went on, so a miss at 12 or higher
	// counts as one that lost the minor prize.
	game.past_minor = reason != State::CASHED && height >= 12;
	return game;
}

std::vector<std::string> texts(const TallOrderSave::Facts& facts) {
	std::vector<std::string> all;
	// A star marks the lines the ledger is proud of, so one string checks both the wording and the
	// flag.
	for (const Words::Line& line : Words::ledger(facts)) all.push_back((line.proud ? "*" : "") + line.text);
	return all;
}

}  // namespace

// ---- Days

TEST(TallOrderDaily, EveryDayHasItsOrderAndItsPlush) {
	struct Case {
		const char *day, *order, *plush;
	};
	// A text that is no date gets the same as 1970-01-01, and the day before that must work too,
	// though it counts below zero. January 1 and 11 share an order but not a plush, so the two
	// don't repeat in step.
	for (const Case& one : {Case{"1970-01-01", "3 perfects in a row", "corgi"}, {"2026-01-01", "Reach row 11", "octopus"}, {"2026-01-02", "Top out", "red_panda"},
	                        {"2026-01-11", "Reach row 11", "axolotl"}, {"1969-12-31", "Land 4 perfects", "raccoon"}, {"no day", "3 perfects in a row", "corgi"}}) {
		EXPECT_EQ(TallOrderDaily::order_text(TallOrderDaily::order_for(one.day)), one.order) << one.day;
		EXPECT_EQ(TallOrderDaily::plush_for(one.day), Id(one.plush)) << one.day;
	}
}

TEST(TallOrderDaily, OrdersAreMetByWhatTheyAsk) {
	using Order = TallOrderDaily::Order;
	struct Case {
		Order order;
		State game;
		bool met;
	};
	// PERFECTS looks at the total and STREAK at the longest run: nine perfects with a best run of
	// 2 don't meet a streak of 3. Topping out also meets CASH, but a miss at row 15 doesn't,
	// however far past the minor it got.
	for (const Case& one : {Case{{Order::ROW, 8}, ended(State::MISS, 8, 0), true}, {{Order::ROW, 8}, ended(State::MISS, 7, 0), false},
	                        {{Order::PERFECTS, 4}, ended(State::MISS, 8, 0, 4, 1), true}, {{Order::PERFECTS, 4}, ended(State::MISS, 8, 0, 3, 3), false},
	                        {{Order::STREAK, 3}, ended(State::MISS, 8, 0, 3, 3), true}, {{Order::STREAK, 3}, ended(State::MISS, 8, 0, 9, 2), false},
	                        {{Order::CASH, 0}, ended(State::CASHED, 12, 0), true}, {{Order::CASH, 0}, ended(State::TOPPED, 20, 0), true},
	                        {{Order::CASH, 0}, ended(State::MISS, 15, 0), false}, {{Order::TOP, 0}, ended(State::TOPPED, 20, 0), true},
	                        {{Order::TOP, 0}, ended(State::CASHED, 12, 0), false}})
		EXPECT_EQ(TallOrderDaily::met(one.order, one.game), one.met) << TallOrderDaily::order_text(one.order);
}

// ---- Records

TEST(TallOrderSave, OneGameAfterAnother) {
	TallOrderSave save("");
	const auto record = [&](const State& game, const char* day) { return save.record_run(game, day, day); };
	// The orders of these days: row 11, top out, 4 perfects, 8 rows.
	EXPECT_THAT(texts(record(ended(State::MISS, 4, 130, 1, 1), "2026-01-01")), ElementsAre("*New best score", "Today's order: reach row 11"));
	// A score of 0 earns no line about scores, though fewer than three are on the list.
	EXPECT_THAT(texts(record(ended(State::MISS, 0, 0), "2026-01-01")), ElementsAre("Today's order: reach row 11"));
	EXPECT_THAT(texts(record(ended(State::CASHED, 12, 1780), "2026-01-01")),
	            ElementsAre("*New best score", "*Today's order: done", "Streak started: come back tomorrow"));
	// Meeting the same day's order again still reads as done, but it adds no streak line and isn't
	// counted twice.
	EXPECT_THAT(texts(record(ended(State::MISS, 11, 660), "2026-01-01")), ElementsAre("Your second-best score", "*Today's order: done"));
	EXPECT_THAT(texts(record(ended(State::TOPPED, 20, 6200, 4, 3), "2026-01-02")),
	            ElementsAre("*New best score", "*New best streak: 3 perfects", "*Today's order: done", "*2 days running"));
	// The streak of 2 still shows, because yesterday's order was met and today isn't over.
	EXPECT_THAT(texts(record(ended(State::MISS, 3, 60), "2026-01-03")), ElementsAre("Today's order: take the minor prize", "*2 days running"));
	// January 3 went by without its order, so nothing is left to continue on the 4th. The stored
	// number stays at 2 until the next met order starts again from 1.
	EXPECT_EQ(save.day_streak_on("2026-01-04"), 0);
	EXPECT_EQ(save.day_streak, 2) << "until the next order is met";
	EXPECT_THAT(texts(record(ended(State::TOPPED, 20, 6200, 6, 3), "2026-01-04")),
	            ElementsAre("*Today's order: done", "Streak started: come back tomorrow")) << "as good as the best is no news";
	// Seven runs, of which January 1, 2 and 4 count as met orders. Perfects add up as 1 + 4 + 6 =
	// 11, and top keeps the three best scores, equal ones included.
	EXPECT_EQ(Json::print(Fields::save(save)),
	          R"({"best":6200,"best_day_streak":2,"best_perfect_streak":3,"day_streak":1,"games":7,"height":20,"order_day":"2026-01-04",)"
	          R"("orders_met":3,"over":"","perfects":11,"plush":"","top":[6200,6200,1780],"tops":2,"version":1})");
}

// One that was left open over midnight. Its order counts for its own day, unless another phone has met a later one.
TEST(TallOrderSave, AGameStaysOfItsOwnDay) {
	TallOrderSave save("");
	const State eleven_rows = ended(State::MISS, 11, 660);  // what the first asks for, and no other day here
	EXPECT_THAT(texts(save.record_run(eleven_rows, "2026-01-01", "2026-01-02")), ElementsAre("*New best score", "*Order of Thu Jan 1: done"));
	EXPECT_EQ(save.order_day, "2026-01-01");
	EXPECT_EQ(save.day_streak_on("2026-01-02"), 1) << "it can go on today";
	save.record_run(ended(State::TOPPED, 20, 6200), "2026-01-02", "2026-01-02");
	// The older day's order is met again, but a later one is already on record, so neither the
	// order day nor the count of met orders changes.
	EXPECT_THAT(texts(save.record_run(eleven_rows, "2026-01-01", "2026-01-02")), ElementsAre("Your second-best score", "*Order of Thu Jan 1: done", "*2 days running"));
	EXPECT_EQ(save.order_day, "2026-01-02");
	EXPECT_EQ(save.orders_met, 2);
	EXPECT_THAT(texts(save.record_run(ended(State::MISS, 0, 0), "2026-01-01", "2026-01-30")), ElementsAre("Order of Thu Jan 1: reach row 11"));
}

TEST(TallOrderSave, OpensWhateverBefellTheFile) {
	UserFolder folder;
	struct Case {
		const char *file, *taken;
	};
	const std::string rest = R"("best_perfect_streak":0,"day_streak":0,)";
	// Values are brought into range rather than the file thrown away. A height of 35 becomes 20,
	// and a key the save doesn't know is written back. In the second file top loses the text and
	// the 0, 70.5 becomes 70, and the best three remain in falling order. A best day streak of 2
	// rises to the current 4.
	for (const Case& one : {
			 Case{R"({"height":35,"best":900,"hat":"red"})",
	              R"({"best":900,"best_day_streak":0,"best_perfect_streak":0,"day_streak":0,"games":0,"hat":"red","height":20,"order_day":"","orders_met":0,"over":"","perfects":0,"plush":"","top":[900],"tops":0,"version":1})"},
			 {R"({"best":-4,"games":2.9,"top":[50,"x",0,70.5,60,10],"day_streak":4,"best_day_streak":2,"order_day":"soon","version":7})",
	          R"({"best":0,"best_day_streak":4,"best_perfect_streak":0,"day_streak":4,"games":2,"height":0,"order_day":"","orders_met":0,"over":"","perfects":0,"plush":"","top":[70,60,50],"tops":0,"version":1})"},
		 }) {
		SafeJson::write(TallOrderSave::PATH, *Json::parse(one.file));
		TallOrderSave save;
		save.load_file();
		save.save_file();
		EXPECT_EQ(Json::print(SafeJson::read(TallOrderSave::PATH)), one.taken);
	}
	TallOrderSave nowhere("");
	nowhere.load_file();
	nowhere.save_file();
	EXPECT_EQ(nowhere.games, 0);
}

TEST(TallOrderRecord, TwoPhonesLoseNothing) {
	const auto merged = [](const char* mine, const char* theirs) {
		return Json::print(tall_order_record().merge(Json::parse(mine)->map(), Json::parse(theirs)->map(), "2026-03-10"));
	};
	// Games take the larger count, 9, not the sum, as both phones may have counted the same ones.
	// The score of 50 is on both lists and stays once. One streak ends at 6 on March 9 and the
	// other begins on the 10th, so together they make 7.
	EXPECT_EQ(merged(R"({"best":900,"games":4,"top":[900,50],"order_day":"2026-03-09","day_streak":6})",
	                 R"({"best":700,"games":9,"top":[700,50],"order_day":"2026-03-10","day_streak":1,"hat":"red"})"),
	          R"({"best":900,"day_streak":7,"games":9,"hat":"red","order_day":"2026-03-10","top":[900,700,50]})");
	// The board has the player's number as an integer while the caller passes text, and the two
	// must still match.
	const Map house = {{"board", List{Map{{"machine", "tall_order"}, {"player_id", 1}, {"best_coins", 50}}}}};
	EXPECT_EQ(tall_order_record().from_house(house, "1"), (Map{{"best", 50}}));
}

// ---- Words

TEST(TallOrderWords, SpeakOfHowItEnded) {
	struct Case {
		State game;
		const char *headline, *first;
	};
	for (const Case& one : {Case{ended(State::MISS, 0, 0), "SHORT ORDER", "A short stack. Pancakes have done better."},
	                        {ended(State::MISS, 13, 0), "ORDER CANCELLED", "Had a thousand. Wanted a plush. Now has a lesson."},
	                        {ended(State::TOPPED, 20, 0), "ORDER UP!", "All the way up. The plush is yours. The ceiling would like some space."}}) {
		EXPECT_EQ(Words::headline(one.game), one.headline);
		EXPECT_EQ(Words::verdict(one.game, 0), one.first);
		// There are three lines to pick from, so pick 3 comes round to the first again.
		EXPECT_EQ(Words::verdict(one.game, 3), one.first);
	}
	// Each kind of end has lines of its own.
	std::set<std::string> all;
	// Six kinds of end with three lines each make 18, and the set would come out smaller if any
	// two shared one. Misses at 3, 4, 8 and 12 rows each count as a kind.
	for (const State& game : {ended(State::MISS, 3, 0), ended(State::MISS, 4, 0), ended(State::MISS, 8, 0), ended(State::MISS, 12, 0), ended(State::CASHED, 12, 0),
	                          ended(State::TOPPED, 20, 0)})
		for (int pick = 0; pick < 3; ++pick) all.insert(Words::verdict(game, pick));
	EXPECT_EQ(all.size(), 18u);
	EXPECT_EQ(Words::headline(ended(State::CASHED, 12, 0)), "CASHED OUT");
	EXPECT_EQ(Words::miss_call(5), Words::miss_call(0));
}

TEST(TallOrderWords, TellWhatThePlushIsWorthToTheAlbum) {
	struct Case {
		int64_t count;
		const char *title, *line;
	};
	// Silver starts at 3 and gold at 8, so one plush needs 2 more and three need 5 more. The title
	// takes the count before as well, because a medal is named only when this plush earns it: the
	// ninth is plain again.
	for (const Case& one : {Case{1, "NEW: RED FOX", "Bronze, 1 in the album, 2 more to silver. Sly."}, {2, "RED FOX", "Bronze, 2 in the album, 1 more to silver. Sly."},
	                        {3, "SILVER RED FOX!", "Silver, 3 in the album, 5 more to gold. Sly."}, {8, "GOLD RED FOX!", "Gold, 8 in the album. Sly."},
	                        {9, "RED FOX", "Gold, 9 in the album. Sly."}}) {
		EXPECT_EQ(Words::prize_title("Red Fox", one.count, one.count - 1), one.title);
		EXPECT_EQ(Words::prize_line(one.count, "Sly."), one.line);
	}
	// With none in the album there is no medal to tell of, so only the name and the plush's own
	// line are left.
	EXPECT_EQ(Words::prize_title("Red Fox", 0, 0), "RED FOX");
	EXPECT_EQ(Words::prize_line(0, "Sly."), "Sly.");
}
