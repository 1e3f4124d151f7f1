/*
 * Checks surprises by what they show and tell: when the lucky cat leaves a prize, how the flicker
 * treats the lights, which fortunes come up and where moving things are at given times. The
 * fixture joins a played table, its clock and a run over an empty save. begin() forces a kind on
 * the clock and returns it in its own type; a test then runs the table or asks the surprise
 * directly about a moment.
 */
#include "src/pusher/rules/surprises/surprise_clock.h"
#include "src/pusher/surprises/all_surprises.h"
#include "src/pusher/surprises/confetti_misfire.h"
#include "src/pusher/surprises/fly_on_glass.h"
#include "src/pusher/surprises/fortune_ticket.h"
#include "src/pusher/surprises/lucky_cat.h"
#include "src/pusher/surprises/pigeon.h"
#include "src/pusher/surprises/power_flicker.h"
#include "src/pusher/surprises/windup_mouse.h"
#include "tests/support/played_table.h"

#include <gmock/gmock.h>

namespace {

// Surprises that only show: what they tell the player, and the two that reach further than their own pictures.
struct Shows : testing::Test {
	// Members are built before this body runs, so the clock is there before the kinds are handed
	// in.
	Shows() { AllSurprises::hand_in(); }

	PlayedTable played;
	SaveData save;
	::Run run{1, &save, played.table.layout};
	SurpriseClock& clock = *played.table.surprises;

	// A throwaway Kind supplies the id. The cast to a reference throws if the clock returns
	// another type.
	template <class Kind>
	Kind& begin() { return dynamic_cast<Kind&>(*clock.force(Kind().id)); }
	// Leaves the first prizes lacking: with 5 the player lacks the ids 0 to 4, with 0 none.
	void hold_all_but(size_t missing) {
		for (size_t i = missing; i < Prizes::ids().size(); ++i) save.record_prize(Prizes::ids()[i]);
	}
};

TEST_F(Shows, TheLuckyCatGivesAPlushThatThePlayerLacks) {
	clock.run = run;
	hold_all_but(5);
	std::set<Id> given;
	for (int i = 0; i < 60; ++i) {
		begin<LuckyCat>();
		// The gift must come between 1.1 and 1.3 seconds. Taking it out at once lets a second one
		// show up afterwards.
		played.run(1.1);
		EXPECT_TRUE(run.next_prize.empty());
		played.run(0.2);
		given.insert(std::exchange(run.next_prize, Id()));
		played.run(0.2);
		EXPECT_TRUE(run.next_prize.empty()) << "given twice";
	}
	EXPECT_EQ(given, std::set<Id>(Prizes::ids().begin(), Prizes::ids().begin() + 5));
}

TEST_F(Shows, TheLuckyCatGivesNothingWhen) {
	auto after_the_wave = [this] {
		played.run(1.5);
		return run.next_prize;
	};
	begin<LuckyCat>();
	EXPECT_EQ(after_the_wave(), Id()) << "nobody plays";
	clock.run = run;
	begin<LuckyCat>();
	played.run(1);
	// At one second the gift is still to come, so the stop must prevent it.
	clock.stop();
	EXPECT_EQ(after_the_wave(), Id()) << "it was stopped before it waved";
	run.next_prize = Prizes::ids()[3];
	EXPECT_EQ(begin<LuckyCat>().gift, Id());
	EXPECT_EQ(after_the_wave(), Prizes::ids()[3]) << "there is a gift already";
	run.next_prize = Id();
	hold_all_but(0);
	begin<LuckyCat>();
	EXPECT_EQ(after_the_wave(), Id()) << "the player has them all";
}

// Whoever writes a light's energy meanwhile has the last word; however the show ends, the room is as bright as before.
TEST_F(Shows, ThePowerFlickerLeavesTheLightsAsTheyWere) {
	Light& light = played.tree.root().make<Light>();
	light.set_energy(2);
	// Two shows are cut short; the last has 5 seconds, time enough to end by itself, which is why
	// the view may be gone already.
	for (double seconds : {0.7, 3.0, 5.0}) {
		auto& flicker = begin<PowerFlicker>();
		Ref<SurpriseView> view = SurpriseKit::mount(flicker.build_view(), played.table);
		// Three tenths of the light stay at the darkest: of an energy of 2, a pattern of 0 leaves
		// 0.6 and a pattern of 1 leaves all.
		EXPECT_NEAR(light.shown_energy(), 2 * (0.3 + 0.7 * flicker.pattern[0]), 1e-6);
		played.run(0.5);
		EXPECT_LT(light.shown_energy(), 1);
		// The new energy is written in the middle of the show. Putting back the 2 from its start
		// would lose it.
		light.set_energy(4);
		played.run(seconds - 0.5);
		if (view) view->free_now();
		EXPECT_EQ(light.shown_energy(), 4);
		light.set_energy(2);
	}
}

TEST_F(Shows, TheTicketsFortuneIsInItsToast) {
	std::set<std::string> fortunes;
	for (int i = 0; i < 80; ++i) {
		const auto& ticket = begin<FortuneTicket>();
		EXPECT_THAT(ticket.toast, testing::EndsWith("\"" + ticket.fortune + "\""));
		fortunes.insert(ticket.fortune);
	}
	EXPECT_EQ(fortunes.size(), 8u);
}

// Where things are at the moments that make the joke.
TEST_F(Shows, TheyKeepTheirTime) {
	const double half = played.table.layout->bed_half_width;
	const auto& flicker = begin<PowerFlicker>();
	for (auto [time, level] : {std::pair(1.4, 0.35), {3.9, 0.35}, {4.5, 1.0}}) EXPECT_NEAR(flicker.level(time), level, 1e-9) << time;

	const auto& mouse = begin<WindupMouse>();
	// The mouse crosses from 0.7 inside one wall to 0.7 inside the other in four seconds, in the
	// direction of its sign, and then stays.
	EXPECT_NEAR(mouse.run_x(0), -mouse.dir * (half - 0.7), 1e-6);
	EXPECT_NEAR(mouse.run_x(4), mouse.dir * (half - 0.7), 1e-6);
	EXPECT_EQ(mouse.run_x(5), mouse.run_x(4));

	const auto& pigeon = begin<Pigeon>();
	for (auto [time, deep] : {std::pair(1.8, 0.0), {2.0, 1.0}, {2.25, 0.0}, {3.8, 1.0}}) EXPECT_NEAR(pigeon.pecking(time), deep, 1e-9) << time;

	const auto& fly = begin<FlyOnGlass>();
	ASSERT_EQ(fly.stops.size(), 5u);
	EXPECT_NEAR(fly.at_time(0.2).x, fly.stops[0].x - 3, 1e-5);
	// The stops are 1.45 seconds apart; the last is looked at after 6.7 seconds.
	for (int i = 0; i < 5; ++i) EXPECT_NEAR(fly.at_time(0.5 + i * 1.45 + 0.4).x, fly.stops[i].x, 1e-5) << i;
	EXPECT_NEAR(fly.at_time(8.35).y, fly.base_y + fly.stops[4].y + 3, 1e-5);

	const auto& confetti = begin<ConfettiMisfire>();
	EXPECT_EQ(confetti.bits.size(), 10u);
	// The product is positive only if both have the same sign.
	for (const Vec3& bit : confetti.bits) EXPECT_GT(bit.x * confetti.side, 0) << "on the popper's own side";
}

}  // namespace
