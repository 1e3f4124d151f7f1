/*
 * Pins down the rules of the picnic game without any screen: prices, the trail, time in ticks,
 * each tower's hits, the thumb and the end of a run. Tests let single bugs into a quiet wave, move
 * time with ticks() and compare health, crumbs and the names of events. Numbers are exact on
 * purpose, as scores can only be compared under equal rules. Chance comes from a seed set before
 * the run begins, so a run can be played again move for move.
 */
#include "src/picnic/rules/picnic_game.h"

#include "engine/base/constants.h"
#include "engine/base/json.h"
#include "src/picnic/rules/picnic_bot.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using State = PicnicGame::State;

namespace {

constexpr double TICK = PicnicGame::TICK;

struct Picnic : PicnicGame {
	explicit Picnic(uint64_t seed = 7) {
		// Set before start_run(), so that anything the run draws at its start already comes from
		// this seed.
		rng.set_seed(seed);
		start_run();
		crumbs = 100000;
		events.clear();
	}
	// A wave in which nobody comes but those let in by hand.
	void quiet_wave() {
		send_wave();
		// One ant due at a time that never comes keeps the queue from running empty, so the wave
		// neither sends anyone nor counts as cleared.
		queue = {{1e9, "ant"}};
		events.clear();
	}
	void ticks(int count) {
		// A hair more than a tick, so that rounding can't leave an update just short of one. The
		// surplus adds up to a whole extra tick only after 10000 updates.
		for (int i = 0; i < count; ++i) update(TICK * 1.0001);
	}
	// Builds and upgrades until the level is reached, then returns the tower's index. Level must
	// not be above the highest, 3, and the crumbs must suffice: a refused upgrade would repeat
	// forever. Events are cleared, so tests hear only what follows.
	int build_at(Id kind, Vec2i cell, int level = 1) {
		EXPECT_TRUE(build(kind, cell));
		while (towers.back().level < level) upgrade(static_cast<int>(towers.size()) - 1);
		events.clear();
		return static_cast<int>(towers.size()) - 1;
	}
	// Hands over the names of the events and empties the list, so each call tells only what is new
	// since the last.
	std::vector<std::string> told() {
		std::vector<std::string> names;
		for (const Event& event : std::exchange(events, {})) names.push_back(event.n.text());
		return names;
	}
	std::string written() const { return Json::print(snapshot()); }
};

// The reference points into the game's list, so take it anew after each tick instead of keeping
// it.
const PicnicGame::Bug& only(const PicnicGame& game) {
	EXPECT_EQ(game.bugs.size(), 1u);
	return game.bugs.front();
}

}  // namespace

// What public boards compare.
TEST(PicnicRules, ConstantsAreThoseThatScoresWereMadeUnder) {
	const Map all = Constants::of("picnic/picnic_game");
	std::string names;
	for (const auto& [name, value] : all) names += name.text() + " ";
	// The order of the names counts too, so a constant added, renamed or moved shows up here.
	EXPECT_EQ(names, "COLS ROWS TICK SLICES START_CRUMBS REFUND_TENTHS MAX_LEVEL TRAIL CAKE TOWERS TOWER_ORDER BUGS WAVE_BUGS STOMP_EVERY STOMP_REACH "
	                 "STOMP_HIT GIFT_EVERY GIFTS ");
	EXPECT_EQ(Json::print(all["TOWERS"][Id("mustard")]),
	          R"({"cost":[30,30,50],"every":[0.3,0.28,0.25],"hit":[1,2,3],"reach":[1.8,2,2.3],"slow":[0.6,0.5,0.4],"stick":1.6})");
	EXPECT_EQ(Json::print(all["BUGS"][Id("wasp")]),
	          R"({"bite":2,"crumbs":7,"flies":true,"from":12,"gap":1,"group":[1,3],"hp":40,"points":4,"speed":1.5})");
	EXPECT_EQ(all["BUGS"].map().size(), 7u);
	EXPECT_EQ(all["GIFTS"].map().size(), 10u);
}

TEST(PicnicLawn, TheTrailLeadsToTheCake) {
	EXPECT_EQ(PicnicGame::trail_length(), 34);
	EXPECT_EQ(PicnicGame::trail_cells().size(), 35u);
	// Distance runs along the trail from a start half a cell above the lawn: 3 leads straight down
	// to (1.5, 2.5), and 3.5 is half a cell round the corner. Below 0 and beyond the length of 34
	// the ends are held.
	for (auto [d, at, dir] : {std::tuple(0.0, Vec2(1.5, -0.5), Vec2(0, 1)), {3.0, Vec2(1.5, 2.5), Vec2(0, 1)}, {3.5, Vec2(2, 2.5), Vec2(1, 0)},
	                          {-5.0, Vec2(1.5, -0.5), Vec2(0, 1)}, {40.0, Vec2(4.5, 12.5), Vec2(0, 1)}}) {
		EXPECT_EQ(PicnicGame::trail_pos(d), at) << d;
		EXPECT_EQ(PicnicGame::trail_dir(d), dir) << d;
	}
}

// ---- Building

TEST(PicnicBuilding, TowersStandBesideTheTrailAndOneToACell) {
	Picnic game;
	int free = 0;
	// Goes one cell past the lawn on all sides, so cells outside it must be refused as well.
	for (int x = -1; x <= PicnicGame::COLS; ++x)
		for (int y = -1; y <= PicnicGame::ROWS; ++y) free += game.can_build({x, y});
	EXPECT_EQ(free, 83);
	game.build_at("pepper", {0, 0});
	EXPECT_FALSE(game.build("pepper", {0, 0}));
	EXPECT_FALSE(game.build("pepper", PicnicGame::CAKE));
	EXPECT_FALSE(game.build("teapot", {0, 1}));
	game.to_menu();
	EXPECT_FALSE(game.build("pepper", {0, 1}));
	EXPECT_THAT(game.told(), IsEmpty()) << "what is refused isn't told";
}

TEST(PicnicBuilding, EverythingHasItsPrice) {
	Picnic game;
	game.crumbs = 19;
	EXPECT_FALSE(game.build("pepper", {0, 0}));
	game.crumbs = 20;
	EXPECT_TRUE(game.build("pepper", {0, 0}));
	EXPECT_EQ(game.crumbs, 0);
	EXPECT_FALSE(game.upgrade(0));
	for (int i : {-1, 1}) {
		EXPECT_FALSE(game.upgrade(i));
		EXPECT_FALSE(game.sell(i));
	}
	EXPECT_THAT(game.told(), ElementsAre("build"));

	// A sale gives back seven tenths of all that was paid, upgrades included: mustard at level 2
	// cost 30 + 30 = 60 and brings 42. Only the highest level has an upgrade cost of 0.
	for (auto [kind, level, price] : {std::tuple("pepper", 1, 14), {"pepper", 2, 31}, {"pepper", 3, 63}, {"mustard", 2, 42}, {"soda", 3, 119},
	                                  {"swatter", 2, 84}, {"swatter", 3, 147}}) {
		Picnic rich;
		const int tower = rich.build_at(kind, {0, 0}, level);
		EXPECT_EQ(rich.upgrade_cost(tower) == 0, level == 3);
		const int64_t before = rich.crumbs;
		EXPECT_TRUE(rich.sell(tower));
		EXPECT_EQ(rich.crumbs - before, price) << kind << level;
	}
	Picnic rich;
	EXPECT_FALSE(rich.upgrade(rich.build_at("candle", {0, 0}, 3)));
}

// ---- Time

TEST(PicnicTime, GoesInTicksAndOnlyInWaves) {
	Picnic game;
	game.update(0.2);
	game.quiet_wave();
	game.update(TICK * 0.9);
	EXPECT_EQ(game.wave_t, 0) << "time before the wave isn't stored";
	// 0.9 and 0.2 of a tick make 1.1: one tick is played and the rest kept. Had the 0.2 s from
	// before the wave been stored, the first update would have moved the clock already.
	game.update(TICK * 0.2);
	EXPECT_NEAR(game.wave_t, TICK, 1e-9);
	Picnic stalled;
	stalled.quiet_wave();
	stalled.update(30);
	EXPECT_NEAR(stalled.wave_t, 7 * TICK, 1e-9) << "a stall is no fast forward";
}

TEST(PicnicTime, EqualSeedsAndMovesGiveEqualRunsAtAnyFrameRate) {
	const auto play = [](uint64_t seed, double frame) {
		Picnic game(seed);
		game.crumbs = PicnicGame::START_CRUMBS;
		PicnicBot bot(PicnicBot::WAYS.front());
		// The bot acts while building, and in a wave only when the clock has moved. Otherwise a
		// high frame rate would give it more turns per tick and the two runs would differ for that
		// reason alone.
		for (double moved = -1; game.cleared < 7; game.update(frame))
			if (std::exchange(moved, game.wave_t) != game.wave_t || game.state == PicnicGame::BUILD) bot.step(game);
		return game.written();
	};
	EXPECT_EQ(play(5, 1 / 31.0), play(5, 1 / 144.0));
	EXPECT_NE(play(5, 1 / 60.0), play(6, 1 / 60.0));
}

// ---- The fight

TEST(PicnicFight, ShellsTakeTheirShareOfEveryHitButSmoke) {
	// The shell is taken off each hit: the swatter's 40 does 37 to a beetle and 38 to a queen, the
	// pepper's 4 does 1 and 2. Mustard's hit of 1 still costs the beetle 1. The candle does the
	// same 1.25 to beetle and wasp, and soda doesn't reach what flies.
	for (auto [tower, bug, loss] : {std::tuple("mustard", "ant", 1.0), {"mustard", "beetle", 1.0}, {"candle", "beetle", 1.25}, {"candle", "wasp", 1.25},
	                                {"swatter", "beetle", 37.0}, {"swatter", "queen", 38.0}, {"pepper", "beetle", 1.0}, {"pepper", "queen", 2.0},
	                                {"pepper", "fly", 4.0}, {"soda", "beetle", 7.0}, {"soda", "fly", 0.0}, {"soda", "wasp", 0.0}}) {
		Picnic game;
		game.quiet_wave();
		game.build_at(tower, {2, 1});
		game.let_in(bug, 1.8).hp = 1000;
		// Stops at the first loss, so exactly one hit is measured; 25 ticks are the limit for
		// those that are never hit.
		for (int i = 0; i < 25 && only(game).hp == 1000; ++i) game.ticks(1);
		EXPECT_NEAR(1000 - only(game).hp, loss, 1e-6) << tower << " " << bug;
	}
}

TEST(PicnicFight, TheLeaderIsShotAndTheFirstOfEquals) {
	Picnic game;
	game.quiet_wave();
	game.build_at("swatter", {2, 1});
	for (double d : {1.0, 2.0, 2.0, 9.0}) game.let_in("ant", d).hp = 100;
	game.ticks(1);
	std::vector<double> hp;
	for (const auto& bug : game.bugs) hp.push_back(bug.hp);
	// The ant at 9 is ahead but out of reach. Of the two at 2 the one let in first takes the
	// swatter's 40 and keeps 60.
	EXPECT_THAT(hp, ElementsAre(100, 60, 100, 100));
	// The tower's middle is (2.5, 1.5) and the ant walks at x 1.5, hence the -1.
	EXPECT_NEAR(game.towers[0].aim, std::atan2(game.bugs[1].at.y - 1.5, -1.0), 1e-6);
}

TEST(PicnicFight, MustardSlowsAllButSnails) {
	for (auto [bug, way] : {std::pair("ant", 1.1 * 0.6), {"snail", 0.55}}) {
		Picnic game;
		game.quiet_wave();
		game.build_at("mustard", {0, 1});
		game.let_in(bug, 1.0).hp = 1000;
		// The first tick brings the mustard onto the bug; only the second is measured, as it is
		// slowed from start to end. The ant then does 1.1 * 0.6 = 0.66 a second.
		game.ticks(1);
		const double from = only(game).d;
		game.ticks(1);
		EXPECT_NEAR((only(game).d - from) / TICK, way, 1e-6) << bug;
		EXPECT_EQ(only(game).slow, bug == std::string("snail") ? 1.0 : 0.6);
		// Without the tower nothing renews the mustard, and 49 ticks outlast the 1.6 s that it
		// sticks.
		game.sell(0);
		game.ticks(49);
		EXPECT_LE(only(game).stuck, 0) << "it wears off";
	}
}

TEST(PicnicFight, AHurtRolyPolyRolls) {
	Picnic game;
	game.quiet_wave();
	auto& bug = game.let_in("pillbug", 1);
	// Just hurt enough to roll, which makes it cover 2.3 cells in these 30 ticks.
	bug.hp = 0.59 * bug.hp_max;
	game.ticks(30);
	EXPECT_NEAR(only(game).d, 1 + 2.3, 1e-6);
}

TEST(PicnicFight, SodaLandsWhereTheBugWillBe) {
	Picnic game;
	game.quiet_wave();
	game.build_at("soda", {4, 1});
	game.let_in("ant", 4.0).hp = 1000;
	game.ticks(1);
	// No second shot can follow, so the one in the air is all that is seen.
	game.towers.clear();
	// The ant starts at x 2.5 and runs at 1.1. The aim leads it by the tick it moved before the
	// shot and the 0.55 s the soda is in the air.
	EXPECT_NEAR(game.shots.at(0).land.x, 2.5 + 1.1 * (TICK + 0.55), 1e-5);
	game.ticks(15);
	EXPECT_THAT(game.told(), ElementsAre("soda"));
	game.ticks(1);
	EXPECT_THAT(game.told(), ElementsAre("fizz"));
	EXPECT_EQ(only(game).hp, 990);
}

TEST(PicnicFight, APeppercornDiesWithItsBug) {
	Picnic game;
	game.quiet_wave();
	game.build_at("pepper", {2, 1});
	game.let_in("ant", 3.0);
	game.ticks(1);
	game.towers.clear();
	// The bug dies by other means while the peppercorn flies. The corn must vanish with it and not
	// look for another target.
	game.bugs[0].hp = 0;
	game.ticks(1);
	EXPECT_THAT(game.shots, IsEmpty());
	EXPECT_THAT(game.told(), ElementsAre("pepper", "squash"));
}

TEST(PicnicFight, TheThumbReachesTwoLegsAndThenRests) {
	Picnic game;
	EXPECT_FALSE(game.stomp({1.5, 0.5}));
	game.quiet_wave();
	game.let_in("ant", 5.5);    // above and below the corner of the trail at (4.0, 2.5)
	game.let_in("fly", 5.2);
	game.let_in("queen", 6.5);
	EXPECT_TRUE(game.stomp(PicnicGame::trail_pos(5.5)));
	EXPECT_FALSE(game.stomp(PicnicGame::trail_pos(5.5)));
	const double toughness = PicnicGame::toughness(1);
	EXPECT_NEAR(game.bugs[0].hp, 4 * toughness, 1e-9);
	EXPECT_LE(game.bugs[1].hp, 0);
	EXPECT_EQ(game.bugs[2].hp, game.bugs[2].hp_max) << "out of reach";
	// stomp() only takes health; the next tick clears away the dead and pays for them. Emptied
	// here, the purse shows the fly's 2 crumbs alone.
	game.crumbs = 0;
	game.ticks(1);
	EXPECT_EQ(game.crumbs, 2) << "the fly lies where it was hit";
	EXPECT_EQ(game.squashed, 1);
	// With the tick before, 119 have passed and the thumb still rests; at 121 it is ready.
	game.ticks(118);
	EXPECT_FALSE(game.stomp({0, 0}));
	game.ticks(2);
	EXPECT_TRUE(game.stomp({0, 0}));
}

// ---- The cake

TEST(PicnicCake, BugsTakeTheirBitesAndEarnNothing) {
	// Of 8 slices an ant takes 1, a snail or a wasp 2 and a queen 3. A bug that has bitten is gone
	// without counting as squashed.
	for (auto [bug, slices] : {std::pair("ant", 7), {"snail", 6}, {"wasp", 6}, {"queen", 5}}) {
		Picnic game;
		game.quiet_wave();
		game.crumbs = 0;
		game.let_in(bug, PicnicGame::trail_length());
		game.ticks(1);
		EXPECT_EQ(game.slices, slices) << bug;
		EXPECT_EQ(game.crumbs + game.squashed, 0);
		EXPECT_THAT(game.told(), ElementsAre("bite"));
	}
}

TEST(PicnicCake, TheLastSliceEndsTheRunEvenWithTheLastBug) {
	Picnic game;
	int ends = 0;
	game.finished.connect([&] { ++ends; });
	game.best = 3;
	game.cleared = 4;
	game.quiet_wave();
	// The queen is now the last bug of the wave. Losing the cake has to win over clearing the
	// wave, so `cleared` stays 4.
	game.queue.clear();
	game.slices = 1;
	game.let_in("queen", PicnicGame::trail_length());
	// More ticks than needed: the end must be told once, and the queen's bite of 3 must leave 0
	// slices, not fewer.
	game.ticks(3);
	EXPECT_EQ(game.state, State::OVER);
	EXPECT_EQ(game.slices, 0);
	EXPECT_EQ(game.cleared, 4);
	EXPECT_TRUE(game.new_best);
	EXPECT_EQ(game.best, 4);
	EXPECT_EQ(ends, 1);
	EXPECT_THAT(game.told(), ElementsAre("bite", "over"));
	EXPECT_FALSE(game.build("pepper", {0, 0}));
	// Each title but the first is tried at the first wave that earns it; 5 and 6 show both sides
	// of one step.
	for (auto [cleared, rating] : {std::pair(5, "Bug buffet"), {6, "Crumb guard"}, {12, "Picnic marshal"}, {20, "Head of the hamper"}, {30, "Legend of the lawn"}}) {
		game.cleared = cleared;
		EXPECT_STREQ(game.rating(), rating);
	}
}
