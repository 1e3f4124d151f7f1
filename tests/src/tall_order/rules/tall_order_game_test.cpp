/*
 * Plays whole games and checks where rows land, what they score, which signals go out in which
 * order, how the bot aims, how cut pieces fall and what a snapshot brings back. Most tests build a
 * Tower, which holds a tree with one game in it and writes the signals it listens to into told as
 * short strings. A test steps the tree until a row slides, places the row or lets it travel, drops
 * it, then reads told or the game's fields. At row 12 the game waits, and keep_going has to be
 * called before another row comes.
 */
#include "src/tall_order/rules/tall_order_bot.h"

#include "engine/base/constants.h"
#include "engine/base/text.h"
#include "engine/tree/tree.h"

#include <gmock/gmock.h>

using testing::DoubleNear;
using testing::ElementsAre;
using testing::Pointwise;
using Game = TallOrderGame;

namespace {

// A tower with everything it tells, one line each.
struct Tower {
	Tree tree;
	Game& game = tree.root().make<Game>();
	std::vector<std::string> told;

	Tower() {
		// Joins a name and its figures with spaces: "near" with 1 and 0.5 becomes "near 1 0.5".
		// The listeners hold this, so a Tower must stay at one address while its game can still
		// send signals.
		const auto tell = [this](const char* what) { return [this, what](auto... figures) { told.push_back(((what + std::string()) + ... + (" " + Text::of(figures)))); }; };
		// Copies tell, a local that is gone by the time a signal arrives; capturing it by
		// reference would leave it dangling.
		game.row_started.connect([=](int row) { tell("row")(row); });
		// Three decimals keep rounding noise out of the strings. An offset of 0.0601 also reads
		// "near 1 0.06", so exact figures have to be checked on the row itself.
		game.near.connect([=](int row, double offset) { tell("near")(row, std::round(offset * 1000) / 1000); });
		game.landed.connect([=](int row, double kept, double cut, bool perfect) {
			tell(perfect ? "perfect" : "landed")(row, std::round(kept * 1000) / 1000, std::round(cut * 1000) / 1000);
		});
		game.grew.connect([=](int row, double by) { tell("grew")(row, std::round(by * 1000) / 1000); });
		game.missed.connect(tell("missed"));
		game.minor_reached.connect(tell("minor"));
		game.cashed_out.connect(tell("cashed"));
		game.topped.connect(tell("topped"));
		game.ended.connect([=](Game::End how) { tell("ended")(int(how)); });
		game.changed.connect(tell("changed"));
	}
	void run(double seconds, int frames = 60) {
		// Rounds the number of steps, since a product just under a whole number would otherwise
		// lose a frame. A thirtieth of a second at 120 frames is 4 steps.
		for (int i = static_cast<int>(std::lround(seconds * frames)); i > 0; --i) tree.step(1.0 / frames);
	}
	// Has no limit of its own, so call it only when a row is bound to come. While the game waits
	// at row 12 for keep_going, this would go on looping.
	void await_row(int frames = 60) {
		while (!game.sliding()) tree.step(1.0 / frames);
	}
	// The next row comes down so far beside the tower.
	void land(double offset = 0) {
		await_row();
		// Counts from the row below, not from the middle of the well. Landing 0.07 to the same
		// side each time moves the centre by 0.035 and takes 0.07 off the width.
		game.x = game.below().x + offset;
		// A failed ASSERT leaves only this helper, and the calling test runs on.
		ASSERT_TRUE(game.drop());
	}
	// Stops as soon as the height is reached, without a last keep_going, so climb(12) leaves the
	// game waiting at the minor prize. The offset must be small enough for each row to land, as a
	// miss adds no height and the loop could not finish.
	void climb(int to, double offset = 0) {
		while (game.height < to) {
			land(offset);
			if (game.height < to) game.keep_going();
		}
	}
	// A tower of this width there.
	void stand(double x, double w) {
		// Block edges are measured from the row's own centre: one block 1.6 wide runs from -0.8 to
		// 0.8 wherever it stands. Width and segments change along with the top row, so that the
		// next row is as wide as the one it lands on.
		game.rows.back() = {x, w, {{-w / 2, w / 2}}};
		game.width = w;
		game.segments = game.rows.back().segments;
	}
};

std::vector<double> edges(const Game::Segments& segments) {
	std::vector<double> all;
	for (const Vec2& block : segments) all.insert(all.end(), {block.x, block.y});
	return all;
}

}  // namespace

// What public boards compare: exactly these, and no others.
TEST(TallOrderRules, ConstantsAreThoseThatScoresWereMadeUnder) {
	// The products stay products because the comparison is exact: in doubles 0.6 * 3 is a hair
	// below 1.8.
	const Map table = {
		{"BLOCK", 0.6}, {"COLUMNS", 7}, {"WELL", 0.6 * 7}, {"START_BLOCKS", 3}, {"START_W", 0.6 * 3}, {"ROW_H", 0.45}, {"DEPTH", 0.6}, {"TOP", 20},
		{"MINOR", 12}, {"PERFECT", 0.06}, {"MIN_KEEP", 0.03}, {"WARM_ROWS", 3}, {"WARM_SPEED", 1.8}, {"BUILD_LOW", 5.0}, {"BUILD_HIGH", 6.8},
		{"FINAL_LOW", 7.2}, {"FINAL_HIGH", 7.6}, {"GROW", 0.3}, {"READY_TIME", 0.8}, {"BEAT_TIME", 1.0}, {"ROW_POINTS", 10}, {"PERFECT_POINTS", 25},
		{"MINOR_BONUS", 1000}, {"TOP_BONUS", 3000}, {"MAX_PIECES", 10}, {"PIECE_LIFE", 3.2}, {"DRAIN_Y", -3.2}, {"SEAM", 0.035}, {"SLIVER", 0.16},
		{"INPUT_LAG", 0.033}, {"HISTORY", 0.25}, {"LAND_SPEED", 0.8}, {"LAND_GAP", 0.15}, {"LAND_ANY", 0.04}};
	EXPECT_EQ(Constants::of("tall_order/tall_order_game"), table);
}

TEST(TallOrderGame, RowsGetFasterInThreeBands) {
	std::vector<double> speeds;
	for (int row : {0, 1, 2, 3, 4, 5, 12, 13, 14, 20, 21}) speeds.push_back(Game::speed_for(row));
	// Rows 0 and 1 share 1.8, then three equal steps of 1.0667 lead to 5.0 at row 4. From there
	// 0.225 a row leads to 6.8 at row 12. Row 13 jumps to 7.2 and seven steps end at 7.6 on row
	// 20, where the speed stays.
	EXPECT_THAT(speeds, Pointwise(DoubleNear(0.0001), {1.8, 1.8, 2.8667, 3.9333, 5.0, 5.225, 6.8, 7.2, 7.2571, 7.6, 7.6}));
}

// ---- Taps

// Fair is what the player saw: the same moment lands the row at the same place, however many frames the phone draws.
TEST(TallOrderGame, ATapIsJudgedWhereTheRowWasSeen) {
	struct Case {
		int height;
		double tap, stood;  // seconds since the row began; way from the wall at which it began
	};
	const double end = 2.4;  // from wall to wall
	// The tap counts 0.033 s earlier than it comes. At height 3 the next row moves at 5.0: a tap
	// at 0.5 s finds it 5.0 * 0.467 = 2.335 from its wall, and one at 0.6 s finds it on the way
	// back, 4.8 - 2.835 = 1.965 away.
	for (const Case& one : {Case{0, 1 / 30.0, 1.8 * (1 / 30.0 - 0.033)}, {0, 0.5, 1.8 * 0.467}, {3, 0.5, 5.0 * 0.467}, {3, 0.6, 2 * end - 5.0 * 0.567},
	                        {11, 0.4, 2 * end - 6.8 * 0.367}, {19, 1.0, 4 * end - 7.6 * 0.967}}) {
		for (int frames : {30, 60, 120}) {
			Tower tower;
			tower.climb(one.height);
			tower.await_row(frames);
			const double wall = tower.game.x;
			tower.run(one.tap, frames);
			// Stays NAN if neither signal comes, and then the comparison below fails.
			double judged = NAN;
			// The offset from the row below equals x here, because a climb without offset keeps
			// the tower at 0.
			tower.game.near.connect([&](int, double offset) { judged = offset; });
			tower.game.missed.connect([&] { judged = tower.game.x; });
			ASSERT_TRUE(tower.game.drop(Game::INPUT_LAG));
			EXPECT_NEAR(std::abs(judged - wall), one.stood, 1e-9) << one.height << " at " << one.tap << ", " << frames << " frames";
		}
	}
}

// Going back 0.033 s from a tap at 0.017 s would lead to before the row began, so the place is
// held at the wall, exactly.
TEST(TallOrderGame, ATapRightAfterTheStartMeansTheStart) {
	Tower tower;
	tower.await_row();
	const double wall = tower.game.x;
	tower.run(1 / 60.0);
	double judged = NAN;
	tower.game.near.connect([&](int, double offset) { judged = offset; });
	tower.game.drop(Game::INPUT_LAG);
	EXPECT_EQ(judged, wall);
}

// At offset 0.5 the blocks span -0.4 to 1.4 and the tower ends at 0.9, which leaves 1.3 centred on
// 0.25. The last block would be only 0.1 wide, less than SLIVER, so it joins its neighbour and two
// blocks remain. At 1.769 the 0.031 left is just above MIN_KEEP and lands; at 1.771 the 0.029 left
// is a miss.
TEST(TallOrderGame, OnlyWhatLiesOnTheTowerStays) {
	struct Case {
		double tower_x, tower_w, offset;
		std::vector<std::string> told;
		double x, w;
		std::vector<double> edges;
	};
	// A perfect row takes the place of the one below and grows by up to GROW, but not past 1.8:
	// from 1.6 it gains only 0.2. It also stays within the walls at 2.1 either side, so a row at
	// -1.6 that grows to 1.3 moves to -1.45.
	for (const Case& one : {
			 Case{0, 1.8, 0.5, {"near 1 0.5", "landed 1 1.3 0.5", "changed"}, 0.25, 1.3, {-0.65, -0.05, -0.05, 0.65}},
			 {0, 1.8, -0.5, {"near 1 -0.5", "landed 1 1.3 0.5", "changed"}, -0.25, 1.3, {-0.65, 0.05, 0.05, 0.65}},
			 {0, 1.8, 0.06, {"near 1 0.06", "perfect 1 1.8 0", "changed"}, 0, 1.8, {-0.9, -0.3, -0.3, 0.3, 0.3, 0.9}},
			 {0, 1.8, 0.0601, {"near 1 0.06", "landed 1 1.74 0.06", "changed"}, 0.03005, 1.7399, {-0.86995, -0.26995, -0.26995, 0.33005, 0.33005, 0.86995}},
			 {0, 1.8, 1.769, {"near 1 1.769", "landed 1 0.031 1.769", "changed"}, 0.8845, 0.031, {-0.0155, 0.0155}},
			 {0, 1.8, 1.771, {"missed 1", "changed", "ended 1"}, 0, 1.8, {-0.9, -0.3, -0.3, 0.3, 0.3, 0.9}},
			 {-1.2, 1.8, 2.4, {"missed 1", "changed", "ended 1"}, -1.2, 1.8, {-0.9, 0.9}},
			 {0, 1.6, 0.02, {"near 1 0.02", "perfect 1 1.8 0", "grew 1 0.2", "changed"}, 0, 1.8, {-0.9, -0.3, -0.3, 0.3, 0.3, 0.9}},
			 {0, 1.0, 0, {"near 1 0", "perfect 1 1.3 0", "grew 1 0.3", "changed"}, 0, 1.3, {-0.65, 0, 0, 0.65}},
			 {-1.6, 1.0, 0, {"near 1 0", "perfect 1 1.3 0", "grew 1 0.3", "changed"}, -1.45, 1.3, {-0.65, 0, 0, 0.65}},
			 {1.55, 1.0, 0, {"near 1 0", "perfect 1 1.3 0", "grew 1 0.3", "changed"}, 1.45, 1.3, {-0.65, 0, 0, 0.65}},
		 }) {
		Tower tower;
		// The usual tower is left alone, since stand would turn its three blocks into one and the
		// expected edges count on the seams.
		if (one.tower_x != 0 || one.tower_w != 1.8) tower.stand(one.tower_x, one.tower_w);
		tower.await_row();
		tower.told.clear();
		tower.land(one.offset);
		EXPECT_EQ(tower.told, one.told) << one.offset;
		EXPECT_NEAR(tower.game.below().x, one.x, 1e-6) << one.offset;
		EXPECT_NEAR(tower.game.below().w, one.w, 1e-6) << one.offset;
		EXPECT_THAT(edges(tower.game.below().segments), Pointwise(DoubleNear(1e-5), one.edges)) << one.offset;
	}
}

// ---- A game

TEST(TallOrderGame, EndsAndScoresInFourWays) {
	struct Case {
		const char* name;
		int height;
		double offset;  // of each row: 0.07 is the least that isn't perfect
		bool cash, miss;
		int64_t score;
		Game::End reason;
	};
	// Row n gives 10 * n, so 12 rows make 780 and 20 make 2100. Reaching row 12 adds 1000 and the
	// top 3000, hence 6100. Twenty perfects in a row add 25 * (1 + ... + 20) = 5250, hence 11350.
	// A miss after going on from row 12 takes the 1000 back.
	for (const Case& one : {Case{"cashed", 12, 0.07, true, false, 1780, Game::CASHED}, {"topped", 20, 0.07, false, false, 6100, Game::TOPPED},
	                        {"all perfect", 20, 0, false, false, 11350, Game::TOPPED}, {"greedy", 12, 0.07, false, true, 780, Game::MISS},
	                        {"missed", 8, 0.07, false, true, 360, Game::MISS}}) {
		Tower tower;
		Game& game = tower.game;
		// To and fro, or the tower would leave the well.
		while (game.height < one.height) tower.land(game.height % 2 ? -one.offset : one.offset), game.height < one.height && game.keep_going();
		if (one.cash) { EXPECT_TRUE(game.cash_out()); }
		if (one.miss) {
			// Only the game at row 12 has something to go on from; at row 8 keep_going returns
			// false and the check is passed over.
			if (game.keep_going()) { EXPECT_TRUE(game.minor_at_risk() && game.score == 1780); }
			tower.land(3);
		}
		EXPECT_EQ(game.score, one.score) << one.name;
		EXPECT_EQ(game.reason, one.reason) << one.name;
		EXPECT_EQ(game.state, Game::OVER) << one.name;
		EXPECT_EQ(game.height, one.height) << one.name;
		EXPECT_EQ(game.rows.size(), size_t(one.height) + 1) << one.name;
		EXPECT_FALSE(game.minor_at_risk() || game.drop() || game.cash_out() || game.keep_going()) << one.name;
	}
}

TEST(TallOrderGame, TellsInOrder) {
	Tower tower;
	tower.climb(11);
	tower.await_row();
	tower.told.clear();
	tower.land();
	EXPECT_THAT(tower.told, ElementsAre("near 12 0", "perfect 12 1.8 0", "changed", "minor"));
	tower.told.clear();
	tower.run(3);
	EXPECT_FALSE(tower.game.drop());
	EXPECT_TRUE(tower.told.empty()) << "it waits for the player";
	tower.game.keep_going();
	// Row 13 has to start between 0.9 and 1.1 s after keep_going, so these two runs close in on
	// the pause from both sides.
	tower.run(0.9);
	EXPECT_THAT(tower.told, ElementsAre("changed"));
	tower.run(0.2);
	EXPECT_THAT(tower.told, ElementsAre("changed", "row 13", "changed"));
	tower.climb(19);
	tower.await_row();
	tower.told.clear();
	tower.land();
	EXPECT_THAT(tower.told, ElementsAre("near 20 0", "perfect 20 1.8 0", "changed", "topped", "ended 3"));

	tower.told.clear();
	tower.game.reset();
	EXPECT_THAT(tower.told, ElementsAre("changed"));
	tower.climb(12);
	tower.told.clear();
	tower.game.cash_out();
	EXPECT_THAT(tower.told, ElementsAre("changed", "cashed", "ended 2"));
}

TEST(TallOrderGame, PerfectsInARowAreWorthMoreAndMore) {
	Tower tower;
	tower.climb(3, 0.07);
	tower.land();
	int64_t before = tower.game.score;
	tower.land();
	// Row 5 gives 50, and the second perfect in a row gives 2 * 25. The next row, 0.1 off, gives
	// its plain 60 and ends the streak.
	EXPECT_EQ(tower.game.score - before, 50 + 50);
	before = tower.game.score;
	tower.land(0.1);
	EXPECT_EQ(tower.game.score - before, 60);
	EXPECT_EQ(tower.game.streak, 0);
	EXPECT_EQ(tower.game.best_streak, 2);
}

// ---- The bot

TEST(TallOrderBot, AimsAndWaitsAsItSays) {
	constexpr int ROWS = 2000;
	Tower tower;
	Game& game = tower.game;
	game.spawn_pieces = false;
	TallOrderBot bot(5);
	std::vector<double> passes(4);
	double squares = 0;
	for (int i = 0; i < ROWS; ++i) {
		game.reset();
		do tower.run(1 / 60.0);
		while (!bot.step(game, 1 / 60.0));
		// The tower stands at 0, so x over speed is how many seconds the bot was early or late.
		// The root of the mean square is then its jitter.
		squares += std::pow(game.x / game.speed, 2) / ROWS;
		// The row is over the tower after 1, 3, 5 and 7 times reach, which this turns into passes
		// 0 to 3. A later pass would make at() throw.
		passes.at(std::lround((game.clock * game.speed / game.reach() - 1) / 2)) += 1.0 / ROWS;
	}
	EXPECT_NEAR(std::sqrt(squares), TallOrderBot::JITTER, 0.003);
	EXPECT_THAT(passes, Pointwise(DoubleNear(0.03), {0.35, 0.4, 0.2, 0.05}));
}

// ---- What falls

TEST(TallOrderPieces, FallBesideTheTowerAndDrain) {
	Tower tower;
	std::vector<int> drained;
	int heard = 0;
	tower.game.piece_drained.connect([&](int row) { drained.push_back(row); });
	tower.game.piece_landed.connect([&] { ++heard; });
	tower.climb(4);
	tower.land(0.8);
	ASSERT_EQ(tower.game.pieces().size(), 1u);
	const TallOrderPiece& piece = *tower.game.pieces()[0];
	EXPECT_NEAR(piece.w, 0.8, 1e-6);
	// The tower's right edge is at 0.9, and half of the 0.8 cut off lies beyond it.
	EXPECT_NEAR(piece.position().x, 0.9 + 0.4, 1e-6);
	EXPECT_GT(piece.mass(), 0.79);
	tower.run(1.5);
	EXPECT_GT(heard, 0);
	tower.run(2);
	EXPECT_TRUE(tower.game.pieces().empty());
	EXPECT_THAT(drained, ElementsAre(5));
}

TEST(TallOrderPieces, TenAtMostAndNoneForLong) {
	Tower tower;
	// Holding the game stops the pieces from ageing, so all twelve drops happen at the same age.
	// Dropping still works meanwhile.
	tower.game.set_held(true);
	for (int i = 0; i < 12; ++i) {
		tower.game.state = Game::SLIDING;
		tower.game.height = 0;
		// Each drop leaves a narrower, shifted top row; putting the full one back makes x = 0.2
		// cut the same piece again.
		tower.stand(0, 1.8);
		tower.game.x = 0.2;
		tower.game.drop();
	}
	EXPECT_EQ(tower.game.pieces().size(), 10u);
	tower.run(5);
	EXPECT_EQ(tower.game.pieces().size(), 10u) << "held with the game";
	tower.game.set_held(false);
	// Pieces last 3.2 s: at 3.1 they are still there but mostly faded, at 3.3 they are gone.
	tower.run(3.1);
	for (const TallOrderPiece* piece : tower.game.pieces()) EXPECT_LT(piece->shown(), 0.5);
	tower.run(0.2);
	EXPECT_TRUE(tower.game.pieces().empty());
}

// ---- Resume

TEST(TallOrderSnapshot, BringsBackAGameToTheLastDraw) {
	for (int height : {1, 5, 12}) {
		Tower left;
		// Only the first game gets this seed; the second has to take its random state from the
		// snapshot, or the two would drift apart.
		left.game.rng.set_seed(99);
		left.climb(height, 0.07);
		// At row 12 no row comes before keep_going, so waiting for one would hang.
		if (height != 12) left.await_row();
		left.run(0.2);
		const Value snapshot = left.game.snapshot();
		ASSERT_FALSE(snapshot.is_nothing());

		Tower back;
		ASSERT_TRUE(back.game.restore(snapshot)) << height;
		EXPECT_EQ(back.game.snapshot(), snapshot) << height;
		// Both games get the same action and the same time. The lagged drop needs the row's recent
		// places too, so those must be in the snapshot.
		for (Tower* tower : {&left, &back}) {
			if (height == 12) EXPECT_TRUE(tower->game.keep_going());
			else EXPECT_TRUE(tower->game.drop(Game::INPUT_LAG));
			tower->run(2.5);
		}
		EXPECT_EQ(back.game.snapshot(), left.game.snapshot()) << height << ": pieces too";
	}
}

TEST(TallOrderSnapshot, IsOnlyTakenOfAGameInPlay) {
	Tower tower;
	EXPECT_TRUE(tower.game.snapshot().is_nothing());
	tower.await_row();
	EXPECT_TRUE(tower.game.snapshot().is_nothing()) << "nothing stands yet";
	tower.land();
	EXPECT_FALSE(tower.game.snapshot().is_nothing());
	tower.land(3);
	EXPECT_TRUE(tower.game.snapshot().is_nothing());
	EXPECT_TRUE(Game().snapshot().is_nothing());
}

TEST(TallOrderSnapshot, WhatIsNoGameIsRefusedWhole) {
	Tower left;
	left.climb(3);
	left.land(0.3);
	const Map good = left.game.snapshot().map();
	ASSERT_TRUE(Tower().game.restore(good));
	const List& rows = good["rows"].list();
	Map wide = rows[1].map(), piece = good["pieces"].list()[0].map();
	wide.set("w", 4.3);
	// The right number of the wrong kind: the piece came from row 4, but a row must be a whole
	// number.
	piece.set("row", 4.0);
	struct Case {
		const char* key;
		Value value;
	};
	// The good game has height 4 and five rows, counting the one it starts on, so a height of 3 or
	// a list one row short contradicts the rest. A width of 4.3 is more than the well's 4.2.
	for (const Case& one : {Case{"version", 2}, {"state", 0}, {"state", 4}, {"reason", 1}, {"height", 0}, {"height", 20}, {"height", 3}, {"dir", 0.5}, {"x", 1},
	                        {"score", 10.0}, {"row_points", -10}, {"streak", 2000000000}, {"past_minor", 0}, {"width", 0.0}, {"width", 4.3}, {"width", NAN}, {"speed", 0.0}, {"speed", -1.0}, {"speed", 1e9}, {"wait", 1e9}, {"x", 1e300},
	                        {"segments", std::vector<Vec2>()}, {"hist_x", std::vector<double>()}, {"hist_t", List()}, {"rows", List(rows.begin(), rows.end() - 1)},
	                        {"rows", List{rows[0], wide, rows[2], rows[3], rows[4]}}, {"pieces", Value()}, {"pieces", List{piece}}, {"rng_state", Value()}}) {
		Map bad = good;
		bad.set(one.key, one.value);
		Tower tower;
		tower.told.clear();
		EXPECT_FALSE(tower.game.restore(bad)) << one.key;
		// A refused snapshot must leave the new game as it was, with its one starting row and no
		// signal sent.
		EXPECT_EQ(tower.game.rows.size(), 1u);
		EXPECT_TRUE(tower.told.empty());
		bad.erase(one.key);
		EXPECT_FALSE(tower.game.restore(bad)) << "without " << one.key;
	}
	EXPECT_FALSE(Tower().game.restore(Value()));

	Map many = good;
	// Too many pieces are no reason to refuse: the list is cut to MAX_PIECES.
	many.set("pieces", List(15, good["pieces"].list()[0]));
	Tower tower;
	EXPECT_TRUE(tower.game.restore(many));
	EXPECT_EQ(tower.game.pieces().size(), 10u);
}
