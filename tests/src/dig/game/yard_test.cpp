#include "tests/src/dig/game/mine.h"

#include "src/dig/world/dig_survey.h"

#include <gmock/gmock.h>

using Dig = DigData;
using Line = DigData::Line;

TEST(DigYard, TheStoreEndsATripAndSells) {
	Mine mine;
	mine.game.jobs.fill({});
	mine.game.leave_topside();
	EXPECT_EQ(mine.game.state, DigGame::DRIVE);
	mine.game.on_trip = true;
	mine.game.cargo[2] = mine.game.cargo_count = 3;
	mine.game.cargo_geodes = 1;
	mine.game.stick = Vec2(-1, 0);
	mine.run(120);
	EXPECT_EQ(mine.game.state, DigGame::TOPSIDE);
	EXPECT_EQ(mine.game.trips, 1);
	EXPECT_EQ(mine.game.post.sell(), 72);
	EXPECT_EQ(mine.game.money, 72);
	EXPECT_EQ(mine.game.geodes, 1);
	EXPECT_EQ(mine.game.post.sell(), 0);
	mine.game.leave_topside();
	mine.run(10);
	EXPECT_EQ(mine.game.state, DigGame::DRIVE) << "leaving from there ends nothing";
}

TEST(DigYard, WhatRidesFreeCountsAsAFindWhenSoldAndWhenLost) {
	Mine mine;
	const auto load = [&] {
		mine.game.cargo[1] = 4;
		mine.game.cargo_count = 0;
	};
	load();
	mine.game.post.sell();
	EXPECT_EQ(mine.game.last_sale_count, 4);
	load();
	mine.game.tow_home();
	EXPECT_EQ(mine.game.lost_count, 4);
}

TEST(DigYard, AWreckIsTowedForWhatThePlayerHas) {
	struct Row {
		int row;
		int64_t money;
		bool old_hand;
		int64_t fee;
		int handouts;
		double fuel;
	};
	for (const Row& row : {Row{50, 500, false, 170, 0, 7}, {50, 100, false, 100, 1, 7}, {150, 500, true, 0, 0, 7}, {151, 1000, true, 473, 0, 7}}) {
		Mine mine;
		mine.stand(10, row.row);
		mine.game.money = row.money;
		mine.game.marks[DigGame::OLD_HAND] = row.old_hand;
		mine.game.cargo[1] = mine.game.cargo_count = 4;
		mine.game.fuel = 0.001;
		mine.run(2);
		ASSERT_EQ(mine.game.state, DigGame::WRECK);
		EXPECT_EQ(mine.game.wreck_cause, DigGame::Wreck::FUEL);
		mine.game.tow_home();
		EXPECT_EQ(mine.game.tow_fee, row.fee);
		EXPECT_EQ(mine.game.money, row.money - row.fee);
		EXPECT_EQ(mine.game.handouts, row.handouts);
		EXPECT_NEAR(mine.game.fuel, row.fuel, 1e-6);
		EXPECT_EQ(mine.game.lost_value, 48);
		EXPECT_EQ(mine.game.cargo_count, 0);
		EXPECT_EQ(mine.game.trips, 0);
		EXPECT_EQ(mine.game.wrecks, 1);
	}
}

TEST(DigYard, ATowTellsOfTheHeatFirstAndComingUpOfTheWater) {
	for (bool tow : {true, false}) {
		Mine mine;
		mine.stand(10, 380);
		mine.kind(10, 380) = Dig::WATER;
		mine.run(1);
		std::string heard;
		mine.game.strain.connect([&] { heard += "strain "; });
		mine.game.submerged.connect([&] { heard += "submerged "; });
		mine.game.towed.connect([&] { heard += "towed"; });
		mine.game.topside.connect([&] { heard += "topside"; });
		mine.game.items[DigGame::BALLOON] = 1;
		if (tow) mine.game.tow_home();
		else mine.game.kit.use(DigGame::BALLOON);
		mine.run(100);
		EXPECT_EQ(heard, tow ? "strain submerged towed" : "submerged strain topside");
	}
}

TEST(DigYard, TheCounterSellsAsFarAsTheMoneyGoes) {
	DigGame game;
	game.fuel = 0;
	game.money = 12;
	EXPECT_EQ(game.refuel_cost(), 24);
	EXPECT_EQ(game.counter.refuel(), 12);
	EXPECT_NEAR(game.fuel, 10, 1e-9);
	game.fuel = 0;
	EXPECT_TRUE(game.counter.take_handout());
	EXPECT_FALSE(game.counter.take_handout());
	EXPECT_NEAR(game.fuel, 7, 1e-9);
	game.fuel = 1;
	game.handouts = 3;
	EXPECT_TRUE(game.washed_up());
	game.geodes = 1;
	EXPECT_FALSE(game.washed_up());
	game.geodes = 0;
	game.plug_out = true;
	EXPECT_FALSE(game.washed_up()) << "the next claim begins with new favours";
	game.plug_out = false;

	game.money = 1000;
	EXPECT_FALSE(game.counter.buy(Line::TANK)) << "the drill leads";
	EXPECT_TRUE(game.counter.buy(Line::DRILL));
	EXPECT_TRUE(game.counter.buy(Line::TANK));
	EXPECT_EQ(game.money, 860);
	EXPECT_NEAR(game.fuel, 11, 1e-9) << "the bigger tank brings its gain";
	EXPECT_TRUE(game.counter.buy_item(DigGame::DYNAMITE));
	EXPECT_FALSE(game.counter.buy_gadget(DigGame::DOCK));
}

TEST(DigItems, AreUsedBelowAndOnlyWhereTheyHelp) {
	Mine mine;
	mine.game.items.fill(2);
	EXPECT_FALSE(mine.game.can_use(DigGame::DYNAMITE)) << "not in the yard";
	mine.stand(10, 30);
	EXPECT_FALSE(mine.game.kit.use(DigGame::PATCH));
	mine.game.hull = 10;
	mine.game.fuel = 1;
	EXPECT_TRUE(mine.game.kit.use(DigGame::PATCH));
	EXPECT_TRUE(mine.game.kit.use(DigGame::FUEL_CAN));
	EXPECT_NEAR(mine.game.hull, 23.6, 1e-6);
	EXPECT_NEAR(mine.game.fuel, 7.8, 1e-6);
	mine.kind(9, 30) = Dig::GRANITE;
	mine.kind(11, 30) = Dig::PLUG;
	EXPECT_TRUE(mine.game.kit.use(DigGame::DYNAMITE));
	EXPECT_EQ(mine.kind(9, 30), Dig::EMPTY);
	EXPECT_EQ(mine.kind(11, 30), Dig::PLUG);
	EXPECT_TRUE(mine.game.kit.use(DigGame::BEACON));
	mine.stand(10, 30);
	EXPECT_TRUE(mine.game.kit.use(DigGame::BALLOON));
	EXPECT_EQ(mine.until([&] { return mine.game.state == DigGame::TOPSIDE; }), 97);
	EXPECT_FALSE(mine.game.ride_to_beacon()) << "there is no dock";
	mine.game.gadgets[DigGame::DOCK] = true;
	mine.kind(10, 30) = Dig::GRAVEL;
	EXPECT_TRUE(mine.game.ride_to_beacon());
	EXPECT_EQ(mine.at(), Vec2i(10, 30));
	EXPECT_TRUE(mine.game.on_trip);
	mine.game.tow_home();
	EXPECT_FALSE(mine.game.ride_to_beacon()) << "once";
}

TEST(DigItems, GeodesAndCachesPay) {
	Mine mine;
	mine.game.marks[DigGame::GEOLOGIST] = true;
	mine.game.geodes = 300;
	std::map<int64_t, int> paid;
	for (int i = 0; i < 300; ++i) ++paid[mine.game.post.open_geode()->paid];
	EXPECT_FALSE(mine.game.post.open_geode());
	EXPECT_THAT(paid, testing::ElementsAre(testing::Pair(400, testing::Gt(100)), testing::Pair(600, testing::Gt(15)),
	                                       testing::Pair(1500, testing::Gt(50)),
	                                       testing::Pair(12000, testing::Gt(2))));
	mine.stand(10, 12);
	const int64_t before = mine.game.money;
	std::set<std::string_view> given;
	mine.game.cache_gave.connect([&](std::string_view id) { given.insert(id); });
	for (int i = 0; i < 60; ++i) {
		mine.game.items.fill(0);
		mine.game.cargo_count = 0;
		mine.kind(10, 13) = Dig::CACHE;
		mine.game.items[DigGame::DYNAMITE] = 1;
		mine.game.kit.use(DigGame::DYNAMITE);
	}
	EXPECT_GE(mine.game.money - before, 60 * 36);
	EXPECT_GT(given.size(), 4u);
}

// ---- Claims

TEST(DigClaims, ThePlugOpensTheNextOne) {
	Mine mine;
	mine.stand(15, 1198);
	mine.kind(15, 1199) = Dig::PLUG;
	mine.game.tiers.fill(9);
	mine.game.hull = mine.game.max_hull();
	mine.game.fuel = mine.game.tank();
	EXPECT_FALSE(mine.game.new_claim());
	mine.game.stick = Vec2(0, 1);
	ASSERT_GT(mine.until([&] { return mine.game.plug_out; }), 0);
	EXPECT_EQ(mine.game.money, 25000);
	mine.game.tow_home();
	EXPECT_EQ(mine.game.plug_summary.deepest, 2398);
	const std::vector<int> offers = mine.game.claim_offers();
	EXPECT_EQ(offers, mine.game.claim_offers());
	EXPECT_EQ(std::set(offers.begin(), offers.end()).size(), 3u);
	mine.game.marks[DigGame::HEAD_START] = mine.game.marks[DigGame::WINCHMAN] = true;
	const int64_t worth = mine.game.trade_value();
	EXPECT_GT(worth, 5);
	EXPECT_TRUE(mine.game.trade_in(offers[0]));
	EXPECT_EQ(mine.game.claim, 2);
	EXPECT_EQ(mine.game.twist, offers[0]);
	EXPECT_EQ(mine.game.deeds, worth);
	EXPECT_EQ(mine.game.tiers[0], 2);
	EXPECT_EQ(mine.game.items[DigGame::BEACON], 1);
	EXPECT_EQ(mine.game.money, 0);
	EXPECT_EQ(mine.game.plug_summary.deepest, 0);
	EXPECT_TRUE(mine.game.counter.buy_mark(DigGame::PACKER));
	EXPECT_EQ(mine.game.capacity(), 9);
	EXPECT_FALSE(mine.game.counter.set_look({.paint = 5, .ornament = 0}));
	EXPECT_TRUE(mine.game.counter.set_look({.paint = 5}));
}

TEST(DigClaims, AHonkScaresDrifters) {
	Mine mine;
	mine.open(5, 260, 15, 3);
	mine.stand(10, 262);
	mine.game.spawn_creature(Dig::DRIFTER, Vec2(13.5, 262.5));
	mine.game.spawn_creature(Dig::DRIFTER, Vec2(18.5, 262.5));
	EXPECT_TRUE(mine.game.kit.honk());
	EXPECT_FALSE(mine.game.kit.honk());
	EXPECT_EQ(mine.game.beasts[0].mood, Dig::FLEEING);
	EXPECT_EQ(mine.game.beasts[1].mood, Dig::DRIFTING);
}

// ---- Days

TEST(DigRush, PaysThreeLoadsADay) {
	struct Row {
		const char* day;
		int mineral, pieces, flawless;
		int64_t paid;
	};
	for (const Row& row : {Row{"1970-01-03", 1, 2, 0, 48}, {"1970-01-03", 2, 2, 0, 48}, {"1970-01-05", 5, 2, 1, 720 + 360},
	                       {"1970-01-01", 5, 2, 1, 720 + 960}, {"1970-01-04", 1, 6, 0, 72 + 36}}) {
		DigGame game;
		game.set_day(row.day);
		for (int i = 0; i < 4; ++i) {
			game.jobs.fill({});
			game.cargo[row.mineral] = game.cargo_count = row.pieces;
			game.cargo_flawless[row.mineral] = row.flawless;
			const int64_t plain = game.cargo_value();
			EXPECT_EQ(game.post.sell(), i < 3 ? row.paid : plain) << row.day << " " << i;
			if (row.mineral == 2) break;  // not the rush's ore: no load is used
		}
		EXPECT_EQ(game.rush_left(), row.mineral == 2 ? 3 : 0);
		game.set_day("2026-12-25");
		EXPECT_EQ(game.rush_left(), 3);
	}
}

TEST(DigLease, IsOneTripOnARigOnLoan) {
	for (const char* day : {"2026-12-20", "2026-12-21", "2026-12-22", "2026-12-23", "2026-12-24", "2026-12-25", "2026-12-26"}) {
		const std::unique_ptr<DigGame> game = DigGame::lease(day);
		const DigSurvey::Lease terms = DigSurvey::lease_for(day);
		EXPECT_EQ(game->state, DigGame::DRIVE);
		EXPECT_EQ(game->row(), terms.top_row);
		EXPECT_TRUE(game->grounded);
		EXPECT_TRUE(game->on_trip);
		EXPECT_FALSE(game->counter.buy_item(DigGame::DYNAMITE));
		EXPECT_EQ(game->items, (std::array<int, 6>{2, 1, 0, 0, 0, 0}));
		for (int r = 0; r <= terms.top_row; ++r) ASSERT_EQ(game->world->kind_at(game->col(), r), Dig::EMPTY);
		game->cargo_geodes = game->cargo_count = 2;
		if (terms.top_row < 100) game->tow_home();
		else game->post.sell();
		EXPECT_EQ(game->lease_take(), terms.top_row < 100 ? 0 : 1000);
		game->state = DigGame::TOPSIDE;
		game->leave_topside();
		EXPECT_EQ(game->state, DigGame::TOPSIDE);
	}
	DigGame own;
	own.money = 60;
	EXPECT_EQ(own.counter.pay_survey_fee(), 60);
	EXPECT_EQ(own.counter.pay_survey_fee(), 0);
}

TEST(DigJobs, ThreeDifferentOnesAreAlwaysPosted) {
	std::set<DigRecord::JobKind> kinds;
	for (int seed = 1; seed < 60; ++seed) {
		DigGame game(seed, 1 + seed % 4);
		game.claim_deepest = game.deepest = seed * 20;
		game.tiers.fill(seed % 10);
		for (int round = 0; round < 20; ++round) {  // each sale does some, and new ones come
			game.cargo_geodes = game.cargo_flawless[5] = 1;
			game.cargo.fill(20);
			game.post.sell();
			std::set<std::pair<DigRecord::JobKind, int>> posted;
			for (const DigRecord::Job& job : game.jobs) {
				kinds.insert(job.kind);
				posted.insert({job.kind, job.target});
				EXPECT_GE(job.bonus, 20);
				EXPECT_THAT(job.text, testing::Not(testing::AnyOf(testing::IsEmpty(), testing::HasSubstr("%"))));
			}
			EXPECT_EQ(posted.size(), 3u);
		}
	}
	EXPECT_EQ(kinds.size(), 6u);
}

TEST(DigJobs, AreDoneByWhatTheyAskFor) {
	using Kind = DigRecord::JobKind;
	for (Kind kind : {Kind::HAUL, Kind::REACH, Kind::GEODE, Kind::RELIC, Kind::TAKE, Kind::FLAWLESS}) {
		Mine mine;
		std::vector<int64_t> paid;
		mine.game.job_done.connect([&](int, int64_t bonus) { paid.push_back(bonus); });
		mine.game.jobs.fill({.kind = Kind::TAKE, .count = 1'000'000'000});
		mine.game.jobs[1] = {.kind = kind, .count = kind == Kind::TAKE ? 600 : 2, .target = kind == Kind::HAUL ? 5 : 0, .bonus = 77};
		mine.stand(10, 12);
		mine.game.layer_now = -1;
		if (kind == Kind::RELIC) mine.find(10, 13) = 32;
		mine.game.stick = Vec2(0, 1);
		mine.run(30);
		EXPECT_EQ(paid.size(), kind == Kind::REACH || kind == Kind::RELIC);
		mine.game.tow_home();
		mine.game.cargo[5] = mine.game.cargo_count = 2;
		mine.game.cargo_flawless[5] = mine.game.cargo_geodes = 1;
		if (paid.empty()) mine.game.post.sell();
		EXPECT_EQ(paid, std::vector<int64_t>{77}) << int(kind);
	}
}

TEST(DigJobs, GettingDownIntoAStratumPaysOnce) {
	Mine mine;
	const int border = Dig::STRATA[1].top, c = 10;
	mine.tier(Dig::Line::DRILL, 3);
	mine.open(c, border - 6, 1, 12);
	std::set<int> asked;
	for (int seed = 0; seed < 40; ++seed) {
		mine.game.rng = Random(seed);
		mine.game.claim_deepest = border - 6;
		mine.stand(c, border - 6);
		mine.game.jobs = {};
		mine.game.jobs[0] = {.kind = DigRecord::JobKind::REACH, .target = 1, .bonus = 77};
		mine.game.stick = Vec2(0, 1);
		ASSERT_GT(mine.until([&] { return mine.game.layer_now == 1; }), 0);
		for (const DigRecord::Job& job : mine.game.jobs)
			if (job.kind == DigRecord::JobKind::REACH) asked.insert(job.target);
	}
	EXPECT_THAT(asked, testing::ElementsAre(2));
}

// The rules name these rows; the tables may not be sorted anew.
TEST(DigRecord, NamesTheRowsOfTheTables) {
	using Game = DigGame;
	for (auto [item, id] : {std::pair{Game::DYNAMITE, "dynamite"}, {Game::BALLOON, "balloon"}, {Game::CHARGE, "charge"}, {Game::PATCH, "patch"},
	                        {Game::FUEL_CAN, "fuel"}, {Game::BEACON, "beacon"}})
		EXPECT_EQ(Dig::item_index(id), item);
	for (auto [gadget, id] : {std::pair{Game::DOCK, "dock"}, {Game::MAGNET, "magnet"}, {Game::REFINER, "refiner"}})
		EXPECT_EQ(Dig::gadget_index(id), gadget);
	for (auto [mark, id] : {std::pair{Game::PACKER, "packer"}, {Game::OLD_HAND, "old_hand"}, {Game::LIGHT_SLEEPER, "light_sleeper"},
	                        {Game::PROSPECTOR, "prospector"}, {Game::GEOLOGIST, "geologist"}, {Game::COLD_BLOOD, "cold_blood"},
	                        {Game::WINCHMAN, "winchman"}, {Game::HEAD_START, "head_start"}})
		EXPECT_EQ(Dig::mark_index(id), mark);
	EXPECT_EQ(Dig::JOBS[int(Game::JobKind::FLAWLESS)].kind, "flawless");
	EXPECT_EQ(Dig::JOBS[int(Game::JobKind::HAUL)].kind, "haul");
}
