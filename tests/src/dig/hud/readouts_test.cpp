#include "engine/base/text.h"
#include "engine/tree/tree.h"
#include "src/dig/hud/alarms.h"
#include "src/dig/hud/gauges.h"
#include "src/dig/hud/tracker.h"
#include "src/ui/ui_kit.h"
#include "tests/src/dig/game/mine.h"

#include <gmock/gmock.h>

using namespace DigWidgets;
using Kind = DigRecord::JobKind;

TEST(Gauges, WarnBelowGroundOnly) {
	struct Row {
		const char* what;
		double fuel, hull;  // shares
		int cargo;
		double need;  // litres
		bool fuel_low, hull_low, full;
	};
	for (const Row& row : {Row{"plenty", 1, 1, 5, 0, false, false, false},
	                       {"a quarter is enough", 0.25, 0.25, 5, 0, false, false, false},
	                       {"less isn't", 0.24, 0.249, 5, 0, true, true, false},
	                       {"far from the pump", 0.3, 1, 5, 7, true, false, false},
	                       {"no room", 1, 1, 6, 0, false, false, true}})
		for (const bool below : {true, false}) {
			Mine mine;
			mine.stand(10, below ? 20 : -1);
			mine.game.fuel = row.fuel * mine.game.tank();
			mine.game.hull = row.hull * mine.game.max_hull();
			mine.game.cargo_count = row.cargo;
			Gauges gauges;
			gauges.fuel_need = row.need;
			gauges.track(mine.game);
			EXPECT_EQ(gauges.fuel_low(), row.fuel_low && below) << row.what;
			EXPECT_EQ(gauges.hull_low(), row.hull_low && below) << row.what;
			EXPECT_EQ(gauges.full(), row.full && below) << row.what;
		}
}

TEST(Gauges, SmallStepsAreEasedAndLargeOnesShowAtOnce) {
	Mine mine;
	Gauges gauges;
	const auto shown = [&](double fuel, double delta) {
		mine.game.fuel = fuel * mine.game.tank();
		gauges.track(mine.game, delta);
		return gauges.shown_fuel();
	};
	EXPECT_DOUBLE_EQ(shown(0.8, 0), 0.8) << "the first";
	EXPECT_DOUBLE_EQ(shown(0.7, 0.05), 0.755);
	EXPECT_DOUBLE_EQ(shown(0.7, 0.5), 0.7);
	EXPECT_DOUBLE_EQ(shown(0.1, 0), 0.1);
}

// ---- Jobs

static DigRecord::Job job(Kind kind, int64_t count, int target, std::string text) { return {kind, count, target, 0, std::move(text)}; }

TEST(Tracker, FollowsTheJobThatIsNearestToDone) {
	Mine mine;
	DigGame& game = mine.game;
	mine.stand(10, 20);
	game.layer_now = 2;
	game.cargo[3] = 3;  // worth something
	game.cargo[5] = 7;
	const auto haul = job(Kind::HAUL, 5, 3, "Five of those"), done = job(Kind::HAUL, 5, 5, "Five of these"), reach = job(Kind::REACH, 1, 4, "Go down"),
	           take = job(Kind::TAKE, 100'000, 0, "Sell a $100,000 load"), relic = job(Kind::RELIC, 1, 0, "Find one");
	const std::string worth = "$" + Text::grouped(game.cargo_value()) + "/$100,000";
	struct Row {
		std::array<DigRecord::Job, 3> jobs;
		std::string text;
	};
	for (const Row& row : {Row{{take, haul, reach}, "Five of those   3/5"},
	                       {{done, reach, DigRecord::Job()}, "Go down"},
	                       {{DigRecord::Job(), relic, job(Kind::GEODE, 1, 0, "Bring one")}, "Find one"},
	                       {{done, take, relic}, "Sell a $100,000 load   " + worth},
	                       {{done, done, done}, ""}}) {
		Tracker tracker;
		game.jobs = row.jobs;
		tracker.track(game);
		EXPECT_EQ(tracker.shown_text(), row.text);
		EXPECT_EQ(tracker.visible(), !row.text.empty());
		tracker.track(game, true);
		EXPECT_EQ(tracker.shown_text(), "") << "folded";
	}
	EXPECT_EQ(job_progress(game, done).have, 7) << "more than asked for";
	mine.stand(10, -1);
	game.layer_now = -1;
	EXPECT_EQ(job_progress(game, reach).have, 0);
	EXPECT_EQ(job_progress(game, reach).need, 4);
}

TEST(Tracker, AWarningIsSetAnewNotAddedUp) {
	Mine mine;
	Tree tree;
	Tracker& tracker = tree.root().make<Tracker>();
	tracker.warn(DigTrip::Hurt::HEAT);
	tree.step(0.5);
	tracker.warn(DigTrip::Hurt::HEAT);
	tree.step(0.65);
	EXPECT_TRUE(tracker.visible());
	EXPECT_EQ(tracker.pressure(), 0);
	tree.step(0.1);
	EXPECT_FALSE(tracker.visible());
	EXPECT_FALSE(tracker.has_frames());
}

TEST(RoofRing, CountsTenthsAtTheEndAndTurnsRed) {
	for (auto [seconds, words] : {std::pair(2.96, "3.0"), {3.0, "3"}, {3.01, "4"}, {0.04, "0.0"}}) EXPECT_EQ(RoofRing::words(seconds), words);
	EXPECT_EQ(RoofRing::colour_for(0.51), UiKit::GOLD);
	EXPECT_EQ(RoofRing::colour_for(0.5), RoofRing::colour_for(0.26));
	EXPECT_NE(RoofRing::colour_for(0.26), RoofRing::colour_for(0.25));
	RoofRing ring;
	ring.show_clock(2, 0);
	EXPECT_TRUE(ring.visible());
	EXPECT_EQ(ring.fraction(), 1);
	ring.show_clock(0, 4);
	EXPECT_FALSE(ring.visible());
}
