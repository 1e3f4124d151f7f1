#include "src/pusher/rules/run.h"
#include "src/pusher/rules/surprises/surprise_clock.h"
#include "src/pusher/rules/surprises/surprises.h"
#include "tests/support/played_table.h"

#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;

std::vector<std::string> told;  // what the kinds below were asked to do

// Lasts a second and draws once when it begins and once each tick.
template <int WEIGHT>
class Nod : public SurpriseOf<Nod<WEIGHT>> {
public:
	// The weight is set through this because the base class depends on the template parameter and
	// a bare name wouldn't be found.
	Nod() : SurpriseOf<Nod>(Id("nod_" + std::to_string(WEIGHT)), "NOD", "It agrees.", 1) { this->weight = WEIGHT; }
	double place = 0, last = 0;
	Ref<Coin> coin;

	template <class V>
	void fields(V& visit) {
		Surprise::fields(visit);
		visit("place", place);
		// The range counts when a record is read: a value of 2.0 makes the whole surprise
		// unreadable.
		visit("last", last, 0.0, 1.0);
		visit("coin", coin);
	}
	// The third kind fits no table, so the clock can draw it but never schedules it; force()
	// begins it all the same.
	bool fits(const Table&) const override { return WEIGHT != 3; }
	void start() override { told.push_back("start"), place = this->rng.real(); }
	// A draw in each tick makes the saved fields show whether a resumed generator goes on at the
	// right place.
	void tick(double delta) override { Surprise::tick(delta), last = this->rng.real(); }
	void end() override { told.push_back("end"); }
};

template <class Kind>
std::unique_ptr<Surprise> make() { return std::make_unique<Kind>(); }

struct SurpriseClockTest : testing::Test {
	SurpriseClockTest() {
		// The members are built before this body runs, so the table and its clock exist before the
		// kinds do. The clock has to look at the list when it draws.
		Surprises::ALL = {make<Nod<1>>, make<Nod<2>>, make<Nod<3>>};
		// The list outlives each test, so it would still hold the entries of the one before.
		told.clear();
	}
	~SurpriseClockTest() override { Surprises::ALL.clear(); }

	// Has to stay first: the clock refers into this table and the run takes its layout.
	PlayedTable played;
	SurpriseClock& clock = *played.table.surprises;
	::Run run{1, nullptr, played.table.layout};

	// The round in which the next one is scheduled.
	int wait_for_one(int round) {
		while (!clock.pending()) clock.round_started(++round);
		return round;
	}
};

// Equal seeds bring equal surprises, whether they are wanted or not.
TEST_F(SurpriseClockTest, EveryRoundTakesFourDraws) {
	clock.round_started(1);
	EXPECT_FALSE(clock.pending());
	// A copy of the generator, moved on by hand to tell where the clock's should stand.
	Random expected = clock.rng;
	// Switched off, the clock still takes its four draws a round but schedules nothing.
	clock.enabled = false;
	for (int round = 2; round < 30; ++round) {
		clock.round_started(round);
		for (int i = 0; i < 4; ++i) expected.bits();
		ASSERT_EQ(clock.rng.state(), expected.state()) << round;
		EXPECT_FALSE(clock.pending());
	}
	PlayedTable other(Machines::DEFAULT, 7), another(Machines::DEFAULT, 8);
	for (PlayedTable* table : {&other, &another}) table->table.surprises->round_started(1);
	// Rounds 2 to 29 are 28 rounds of four draws, so 112 draws bring a table that saw only round 1
	// to the same state.
	for (int i = 0; i < 28 * 4; ++i) other.table.surprises->rng.bits();
	EXPECT_EQ(other.table.surprises->rng.state(), clock.rng.state());
	EXPECT_NE(another.table.surprises->rng.seed(), clock.rng.seed());
}

TEST_F(SurpriseClockTest, TheyComeAsOftenAsTheirWeightsSay) {
	std::map<std::string, int> seen;
	constexpr int ROUNDS = 6000;
	for (int round = 2; round < ROUNDS; ++round) {
		clock.round_started(round);
		if (!clock.pending()) continue;
		EXPECT_GE(clock.wait(), SurpriseClock::DELAY_MIN);
		EXPECT_LT(clock.wait(), SurpriseClock::DELAY_MAX);
		++seen[clock.pending()->id.text()];
		// Drops the one that waits, so that the next round can schedule afresh.
		clock.run_over();
	}
	// The weights add up to 6, so the kinds get one, two and three sixths of the hits. The share
	// of the third stays empty instead of going to the others.
	EXPECT_NEAR(seen["nod_1"], ROUNDS * SurpriseClock::CHANCE / 6, 90);
	EXPECT_NEAR(seen["nod_2"], ROUNDS * SurpriseClock::CHANCE * 2 / 6, 120);
	EXPECT_EQ(seen.count("nod_3"), 0u) << "it doesn't fit, and nobody takes its place";
}

TEST_F(SurpriseClockTest, ItWaitsForPlayAndThenRunsWhateverTheRunDoes) {
	clock.run = run;
	int begun = 0, ended = 0;
	clock.started.connect(clock, [&](Surprise&) { ++begun; });
	clock.ended.connect(clock, [&](Surprise& surprise) { ended += surprise.done; });
	wait_for_one(1);
	const double wait = clock.wait();
	// While a card is being picked the wait stands still.
	run.state = ::Run::PICKING;
	played.run(1);
	EXPECT_EQ(clock.wait(), wait);
	run.state = ::Run::PLAYING;
	played.run(wait + 0.1);
	EXPECT_EQ(begun, 1);
	// Once begun it no longer depends on the run's state: its one second passes during the picking
	// as well.
	run.state = ::Run::PICKING;
	played.run(1.1);
	EXPECT_EQ(ended, 1);
	EXPECT_FALSE(clock.active);
	EXPECT_THAT(told, ElementsAre("start", "end"));

	wait_for_one(50);
	// Forgets the waiting one, so even more than the longest delay brings no second start.
	clock.run_over();
	run.state = ::Run::PLAYING;
	played.run(SurpriseClock::DELAY_MAX + 1);
	EXPECT_EQ(begun, 1);
}

TEST_F(SurpriseClockTest, AForcedOneEndsTheOneBefore) {
	clock.ended.connect(clock, [&](Surprise&) { told.push_back("ended"); });
	clock.started.connect(clock, [&](Surprise&) { told.push_back("started"); });
	EXPECT_TRUE(clock.force("nod_1"));
	EXPECT_TRUE(clock.force("nod_3"));
	const uint64_t state = clock.rng.state();
	// An unknown name draws nothing, but it still ends the surprise that was running, which is why
	// the list below closes with a second "end" and "ended".
	EXPECT_FALSE(clock.force("somebody"));
	EXPECT_EQ(clock.rng.state(), state);
	EXPECT_THAT(told, ElementsAre("start", "started", "end", "ended", "start", "started", "end", "ended"));
	clock.force("nod_2");
	// Freeing the table ends the running surprise and still sends the signal.
	played.table.free_now();
	EXPECT_EQ(told.back(), "ended") << "the table left the tree";
}

TEST_F(SurpriseClockTest, AResumedRunGoesOnWithIt) {
	played.lay(Coin::GOLD, {0, 0.07, 2});
	clock.force("nod_1");
	played.run(0.5);
	const Table::SpotIndex numbers = played.table.spot_index();
	const Map saved = clock.spot_state(numbers);

	PlayedTable again;
	Coin& coin = again.lay(Coin::GOLD, {0, 0.07, 2});
	SurpriseClock& resumed = *again.table.surprises;
	resumed.restore_spot(saved, {coin});
	// The first table's numbers serve for both clocks, as no surprise here holds a coin.
	EXPECT_EQ(resumed.spot_state(numbers), saved);
	// After 0.5 and 0.3 seconds it is still within its one second, so both sides have a running
	// surprise to compare.
	for (PlayedTable* table : {&played, &again}) table->run(0.3);
	EXPECT_EQ(resumed.spot_state(numbers), clock.spot_state(numbers));

	clock.run_over();
	wait_for_one(1);
	played.run(1);
	// Now the record holds one that still waits. Its own seed must come back too, or it would play
	// out differently once begun.
	resumed.restore_spot(clock.spot_state(numbers), {coin});
	EXPECT_EQ(resumed.pending()->id, clock.pending()->id);
	EXPECT_EQ(resumed.pending()->rng.seed(), clock.pending()->rng.seed());
	EXPECT_EQ(resumed.wait(), clock.wait());
}

// The run goes on without it, and nobody hears of it.
TEST_F(SurpriseClockTest, OneThatCantBeReadEndsQuietly) {
	clock.started.connect(clock, [](Surprise&) { FAIL() << "it was seen"; });
	const Map good = {{"k", "v"}, {"v", 0.5}};
	// Each row spoils one field: text or a coin for a number, a number out of range, a coin that
	// isn't in the empty list, a plain value for a coin, or an entry without its map.
	for (const auto& [field, entry] : std::vector<std::pair<std::string, Value>>{
			 {"place", Map{{"k", "v"}, {"v", "here"}}}, {"place", Map{{"k", "coin"}, {"v", 0}}}, {"last", Map{{"k", "v"}, {"v", 2.0}}},
			 {"coin", Map{{"k", "coin"}, {"v", 0}}}, {"coin", Map{{"k", "coin"}, {"v", -2}}}, {"coin", good}, {"age", Map{{"k", "v"}, {"v", 1e9}}}, {"age", 3}}) {
		told.clear();
		clock.restore_spot({{"active", Map{{"id", "nod_1"}, {"fields", Map{{"age", good}, {field, entry}}}}}}, {});
		EXPECT_FALSE(clock.active) << field;
		// The kind is started before its fields are read, so a failed reading has to call end() to
		// undo that.
		EXPECT_THAT(told, ElementsAre("start", "end"));
	}
	// The waiting one is known, but a wait that is no number loses it as well.
	clock.restore_spot({{"active", Map{{"id", "somebody"}}}, {"next", "nod_1"}, {"wait", "long"}}, {});
	EXPECT_FALSE(clock.active || clock.pending());
}

}  // namespace
