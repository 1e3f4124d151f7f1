/*
 * Plays a run's rules without a table: coins are made by hand, fed in as won or lost, and time
 * passes only through tick(). The tests set up their cases by writing fields such as bank, levels
 * and offered directly, then read state, counters and signals. A round moves from PLAYING to
 * PICKING once enough is won, and taking a card starts the next. Determinism is checked by
 * comparing runs that should draw alike. The last tests cover the deck of house rules and the
 * levels at which cards run out.
 */
#include "src/pusher/rules/run.h"

#include "engine/base/binary.h"
#include "engine/base/fields.h"
#include "src/prizes/album_sets.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/upgrades.h"

#include <gtest/gtest.h>

#include <set>

namespace {

CoinFacts coin(CoinFacts::Kind kind, int value = 1, int group = 0) {
	CoinFacts facts;
	facts.kind = kind;
	facts.value = value;
	facts.split_group = group;
	return facts;
}

// Wins single coins of value 1, so a test can stop exactly one short of a quota. Zero or less wins
// nothing.
void win(Run& run, int64_t coins) {
	for (; coins > 0; --coins) run.coin_won(coin(CoinFacts::SHOCK));  // feeds no streak
}

// Clears the round and takes the first card that is no other than plain money or room.
void clear_and_take(Run& run, Id card = "") {
	// short_by() is read once, before the first win, so the loop count doesn't shrink as coins
	// come in. The ASSERTs below leave only this helper; the calling test goes on after a failure.
	win(run, run.short_by());
	ASSERT_EQ(run.state, Run::PICKING);
	if (card.empty()) card = run.offered.front();
	else run.offered.front() = card;
	ASSERT_TRUE(run.take_upgrade(card));
}

// Every signal of a run by name, as it comes.
struct Listener : Object {
	std::vector<std::string> heard;
	explicit Listener(Run& run) {
		// The handlers hold this and the bare pointer to the name, so the listener has to stay
		// where it was built and the names have to be literals.
		auto note = [this](const char* name) { return [this, name] { heard.emplace_back(name); }; };
		run.bank_changed.connect(*this, note("bank"));
		run.round_started.connect(*this, note("started"));
		run.round_progress.connect(*this, note("progress"));
		run.round_cleared.connect(*this, note("cleared"));
		run.round_paid.connect(*this, note("paid"));
		run.upgrade_taken.connect(*this, note("taken"));
		run.frenzy_changed.connect(*this, note("frenzy"));
		run.special_ready.connect(*this, note("special"));
		run.upgrades_offered.connect(*this, note("offered"));
		run.state_changed.connect(*this, note("state"));
		run.jolt_charges_changed.connect(*this, note("jolts"));
		run.rain_changed.connect(*this, note("rain"));
		run.run_over.connect(*this, note("over"));
		run.house_rule_changed.connect(*this, note("rule"));
	}
};

}  // namespace

TEST(Run, QuotasAndPayoutsGrowByRound) {
	const int64_t quotas[] = {14, 28, 50, 85, 134, 202, 290, 403, 542, 712, 914, 1153};
	for (int i = 0; i < 12; ++i) EXPECT_EQ(Run::quota_for(i + 1), quotas[i]);
	::Run run(1);
	EXPECT_EQ(run.bank, 40);
	EXPECT_EQ(run.quota(), 14);
	EXPECT_EQ(run.round_payout(), 63);
	// Level 3 of the deposit adds 12 to the 40 a run begins with, as soon as the perks are set.
	run.set_perks({"deposit"}, {{"deposit", 3}});
	EXPECT_EQ(run.bank, 52);
	// quota() reads the levels at each call, so the quota falls from 14 to 10 without a new round.
	run.levels["zoning"] = 40;
	EXPECT_EQ(run.quota(), 10);
}

TEST(Run, SignalsOfAClearedRoundComeInOrder) {
	::Run run(1);
	Listener listener(run);
	run.begin();
	EXPECT_EQ(listener.heard, (std::vector<std::string>{"started", "progress", "bank"}));
	// The quota is 14, so 13 wins leave the round one coin short, and the list below holds only
	// what the clearing win sends.
	win(run, 13);
	listener.heard.clear();
	win(run, 1);
	// The pay comes before the change of state, and the change of state before the offers.
	// Listeners that rely on this order break if an emit is moved.
	EXPECT_EQ(listener.heard, (std::vector<std::string>{"progress", "bank", "paid", "frenzy", "special", "state", "cleared", "offered"}));
	EXPECT_EQ(run.offered.size(), 3u);
	listener.heard.clear();
	// Writing the card into the first offer makes the test independent of the draw.
	run.take_upgrade(run.offered[0] = "glass");
	EXPECT_EQ(listener.heard, (std::vector<std::string>{"taken", "jolts", "rain", "state", "started", "progress"}));
	EXPECT_FALSE(run.take_upgrade("glass"));
}

TEST(Run, DropsCostWhatTheHouseSays) {
	::Run run(1);
	EXPECT_EQ(run.spend_drop(), CoinFacts::GOLD);
	EXPECT_EQ(run.bank, 39);
	// Under this rule each drop is a big coin and costs 2, so 39 becomes 37.
	run.set_house_rule(HouseRules::BIG);
	EXPECT_EQ(run.spend_drop(), CoinFacts::BIG);
	EXPECT_EQ(run.bank, 37);
	// One coin still buys a big drop: the bank stops at 0 rather than going to -1. Only an empty
	// bank refuses.
	run.bank = 1;
	EXPECT_EQ(run.spend_drop(), CoinFacts::BIG);
	EXPECT_EQ(run.bank, 0);
	EXPECT_EQ(run.spend_drop(), Run::NO_DROP);
	run.set_house_rule(HouseRules::MAGNET);
	run.bank = 5;
	run.spend_drop();
	EXPECT_TRUE(run.drop_magnetised);
}

TEST(Run, OnlyTheFirstShardOfASplitterCounts) {
	::Run run(1);
	// Shards of one group count once, whatever becomes of them. Both of group 1 are won and add 1;
	// in group 2 the first is lost, so winning the next adds nothing.
	run.coin_won(coin(CoinFacts::SHARD, 1, 1));
	run.coin_won(coin(CoinFacts::SHARD, 1, 1));
	EXPECT_EQ(run.won, 1);
	CoinFacts shard = coin(CoinFacts::SHARD, 1, 2);
	run.coin_lost(&shard);
	run.coin_won(shard);
	EXPECT_EQ(run.won, 1);
	EXPECT_EQ(run.lost, 1);
}

TEST(Run, WinsCloseTogetherStack) {
	::Run run(1);
	run.levels["combo"] = 4;
	// Each pause is counted from the win before. A win after 0.2 seconds leaves the combo at 1,
	// those after 0.8 and 0.9 raise it to 2 and 3, and one after 1.1 starts again at 1.
	struct { double after; int combo; } rows[] = {{0, 1}, {0.2, 1}, {0.8, 2}, {0.9, 3}, {1.1, 1}};
	for (auto [after, combo] : rows) {
		run.tick(after, true);
		run.coin_won(coin(CoinFacts::SHOCK, 0));
		EXPECT_EQ(run.combo, combo) << after;
	}
}

TEST(Run, AFrenzyAndARushDoubleEach) {
	::Run run(1);
	int changes = 0;
	Object me;
	run.frenzy_changed.connect(me, [&] { ++changes; });
	run.coin_won(coin(CoinFacts::SPARK, 2));
	run.tick(4, true);
	run.coin_won(coin(CoinFacts::SPARK, 2));
	EXPECT_EQ(changes, 1);  // a second spark only makes it last
	EXPECT_EQ(run.frenzy_left, 10);
	// Both effects multiply, 2 times 2. Ten seconds then outlast the 5 of the rush and the 10 of
	// the frenzy, which brings the factor back to 1.
	run.rush_left = 5;
	EXPECT_EQ(run.win_multiplier(), 4);
	run.tick(10, true);
	EXPECT_EQ(run.win_multiplier(), 1);
}

TEST(Run, ACarryNeverClearsARoundByItself) {
	::Run run(1);
	run.begin();
	run.coin_won(coin(CoinFacts::SHOCK, 1000));
	// The win of 1000 pays the quota of 14 and leaves 986 for later rounds.
	EXPECT_EQ(Fields::get(run, "carry"), 986);
	run.take_upgrade(run.offered[0] = "glass");
	// The carry would cover the second quota of 28 many times over, but fills it only to 27, so at
	// least one coin has to be won in every round.
	EXPECT_EQ(run.round_collected, run.quota() - 1);
}

TEST(Run, ABrokeRunEndsWhenNothingComesAnyMore) {
	// A broke run waits about 14 seconds while coins still move and about 4 once they lie still.
	// Each pair of rows stands a tenth of a second to either side of the limit.
	struct { bool moving; double last; bool over; } rows[] = {{true, 13.9, false}, {true, 14.1, true}, {false, 3.9, false}, {false, 4.1, true}};
	for (auto [moving, last, over] : rows) {
		::Run run(1);
		run.bank = 0;
		for (double t = 0; t < last; t += 0.1) run.tick(0.1, moving);
		EXPECT_EQ(run.state == Run::OVER, over) << moving << last;
	}
	::Run fiver(1);
	fiver.set_perks({"fiver"}, {{"fiver", 1}});
	fiver.bank = 0;
	// Broke and 3 short, the run would end here; with the perk the round is cleared instead.
	fiver.round_collected = fiver.quota() - 3;
	fiver.tick(14, true);
	EXPECT_EQ(fiver.state, Run::PICKING);
}

TEST(Run, ADailyRunIsTheSameForEverybodyWhateverTheyLose) {
	auto play = [](int losses) {
		::Run run;
		run.set_daily_seed(99);
		run.begin();
		// At level 8 about 38 drops in 100 are big, so the list of drops depends on the draws.
		run.levels["big"] = 8;
		std::vector<int> drops;
		for (int i = 0; i < 20; ++i) drops.push_back(run.spend_drop());
		CoinFacts lost = coin(CoinFacts::GOLD);
		// The drops are already noted, so what losses could still disturb is the offers and the
		// later house rules.
		for (int i = 0; i < losses; ++i) run.coin_lost(&lost);
		win(run, run.short_by());
		return std::tuple(drops, run.offered, run.house_rule_for(3).id, run.house_rule_for(6).id);
	};
	EXPECT_EQ(play(0), play(7));
	// Were all twenty drops gold, equal lists would say nothing about the draws.
	EXPECT_EQ(std::ranges::count(std::get<0>(play(0)), int(CoinFacts::BIG)) > 0, true);
}

TEST(Run, ARestoredRunGoesOnWithTheSameDraws) {
	for (bool daily : {false, true}) {
		::Run run(5);
		if (daily) run.set_daily_seed(12);
		run.begin();
		// Nine drops and two cards move the run well away from its start before it is saved.
		for (int i = 0; i < 9; ++i) run.spend_drop();
		clear_and_take(run, "lucky");
		clear_and_take(run, "big");

		::Run back(77);
		// The other run has seed 77, so whatever agrees afterwards came out of the record. Passing
		// through bytes shows that the written form is enough.
		back.restore_spot(Binary::read(Binary::write(run.spot_state()))->map());
		EXPECT_EQ(back.spot_state(), run.spot_state());
		for (int i = 0; i < 30; ++i) EXPECT_EQ(back.spend_drop(), run.spend_drop());
		for (::Run* one : {&run, &back}) win(*one, one->short_by());
		EXPECT_EQ(back.offered, run.offered);
		EXPECT_EQ(back.pending, run.pending);
		EXPECT_EQ(back.house_rule_for(9).id, run.house_rule_for(9).id);
	}
}

TEST(Run, ADuelIsFreeAndCountsOnlyWhileItIsOn) {
	::Run run;
	run.set_duel(3);
	// An empty bank doesn't stop a duel's drops, and the win before duel_counting is set leaves
	// the count at 0.
	run.bank = 0;
	EXPECT_EQ(run.spend_drop(), CoinFacts::GOLD);
	run.coin_won(coin(CoinFacts::GOLD));
	EXPECT_EQ(run.duel_count(), 0);
	run.duel_counting = true;
	for (int i = 0; i < 8; ++i) run.coin_won(coin(CoinFacts::GOLD));
	EXPECT_EQ(run.duel_count(), 8);
	EXPECT_GE(run.pending.size(), 1u);
	// The fine comes out of the duel's count, 8 less 3.
	EXPECT_EQ(run.fine(3), 3);
	EXPECT_EQ(run.duel_count(), 5);
	// A hundred still seconds with an empty bank would end a plain run after about 4.
	run.tick(100, false);
	EXPECT_EQ(run.state, Run::PLAYING);
}

TEST(Run, LevelsAreWorthWhatTheCardsSay) {
	::Run run(1);
	// Gains shrink from level to level: the second level of "big" adds 0.06336, which is 0.88 of
	// the first level's 0.072. Values are rounded to six places, hence the tolerance below.
	struct { const char* card; double (*value)(::Run&); double at[5]; } rows[] = {  // levels 1, 2, 3, 5, 8
		{"big", [](::Run& r) { return r.big_chance(); }, {0.072, 0.13536, 0.191117, 0.283361, 0.384219}},
		{"rebate", [](::Run& r) { return r.rebate_chance(); }, {0.315, 0.51975, 0.652837, 0.795574, 0.871322}},
		{"specials", [](::Run& r) { return double(r.streak_needed()); }, {7, 7, 6, 5, 5}},
		{"specials", [](::Run& r) { return double(r.specials_per_round()); }, {1, 2, 3, 3, 4}},
		{"jolt", [](::Run& r) { return double(r.jolt_per_round()); }, {1, 2, 3, 4, 5}},
		{"rain", [](::Run& r) { return double(r.rain_coins()); }, {12, 16, 20, 28, 40}},
		{"bumpers", [](::Run& r) { return r.bumper_cover(); }, {0.45, 0.59, 0.6908, 0.815631, 0.899847}},
		{"bumpers", [](::Run& r) { return r.bumper_kick(); }, {2.8, 3.248, 3.57056, 3.970018, 4.23951}},
		{"lucky", [](::Run& r) { return double(r.lucky_every()); }, {7, 6, 5, 3, 3}},
		{"rush", [](::Run& r) { return r.rush_seconds(); }, {10, 13, 15.4, 18.856, 21.854272}},
		{"zoning", [](::Run& r) { return r.quota_scale(); }, {0.965, 0.93245, 0.902178, 0.847844, 0.779791}},
		{"speed", [](::Run& r) { return r.pusher_period() / 2.6; }, {0.88, 0.7888, 0.719488, 0.626776, 0.555652}},
	};
	for (const auto& row : rows) {
		const int levels[] = {1, 2, 3, 5, 8};
		for (int i = 0; i < 5; ++i) {
			// Replaces the whole map, so no card of an earlier row still counts.
			run.levels = {{row.card, levels[i]}};
			EXPECT_NEAR(row.value(run), row.at[i], 1e-6) << row.card << levels[i];
		}
	}
	run.levels = {{"glass", 1}};
	EXPECT_NEAR(run.wall_end_z(), 3.2 + 0.5826, 1e-4);
}

TEST(HouseRules, EachComesOnceAHandAndNeverTwiceInARow) {
	HouseRules::Deck deck(4, HouseRules::ALL), again(4, HouseRules::ALL);
	Id last;
	for (int hand = 0; hand < 20; ++hand) {
		std::set<Id> dealt;
		for (int i = 0; i < 6; ++i) {
			HouseRules::Card card = deck.at(hand * 6 + i);
			EXPECT_NE(card.id, last);
			// Kept from one hand to the next, so the seam is checked too: card 6 must differ from
			// card 5.
			last = card.id;
			dealt.insert(card.id);
		}
		EXPECT_EQ(dealt.size(), 6u);
	}
	// One deck was walked through from the start, the other is asked for card 100 at once. A card
	// depends on seed and position, not on what was asked before.
	EXPECT_EQ(again.at(100).id, deck.at(100).id);
	EXPECT_EQ(HouseRules::Deck(1, {}).at(0).id, Id());
	// With a single rule to deal, it has to repeat.
	EXPECT_EQ(HouseRules::Deck(1, {"slow"}).at(9).id, Id("slow"));
	EXPECT_EQ(HouseRules::title("listing", -1), "LISTING LEFT");
	EXPECT_EQ(HouseRules::line("listing", -1), "A leg is short. Everything drifts left. Aim right.");
	EXPECT_EQ(HouseRules::title("nobody"), "");
}

TEST(Upgrades, CardsThatBendTheMachineHaveAnEnd) {
	// The level is the one already reached: glass can still be offered at 7 and is finished at 8.
	// Lucky ends at 5, where lucky_every() has come down to 3 and stays there at level 8.
	struct { const char* card; int level; bool live; } rows[] = {{"glass", 7, true}, {"glass", 8, false}, {"combo", 3, true}, {"combo", 4, false},
	                                                              {"lucky", 5, false}, {"big", 99, true}};
	for (auto [card, level, live] : rows) EXPECT_EQ(Upgrades::live(card, level), live) << card << level;
}
