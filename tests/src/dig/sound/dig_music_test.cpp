/*
 * Tests the music by placing the rig by hand, moving a manual clock, and reading either the
 * music's mood and stress or the sound that came out. The fixture puts game and music in one tree
 * and attaches one to the other, with the game's own ticks off. Then go() sets the rig's place and
 * run() lets time pass, while a Capture made beforehand gathers samples for levels(). The spacing
 * of notes is tested apart, on bare decks.
 */
#include "src/dig/sound/dig_music.h"

#include "engine/base/clock.h"
#include "engine/sound/sound.h"
#include "engine/tree/tree.h"
#include "src/dig/game/dig_game.h"

#include <gtest/gtest.h>

using Dig = DigData;
using Deck = DigMusic::Deck;

namespace {

class DigMusicTest : public testing::Test {
protected:
	static constexpr int RATE = 48000;
	Tree tree;
	DigGame& game = tree.root().make<DigGame>();
	DigMusic& music = tree.root().make<DigMusic>();

	DigMusicTest() {
		Clock::take();
		game.set_ticks(false);
		music.attach(game);
	}
	~DigMusicTest() override { Clock::release(); }

	void go(int layer) {
		game.state = DigGame::DRIVE;
		game.pos = Vec2(15.5, Dig::STRATA[layer].top + 20.5);
	}
	void run(double seconds) {
		for (int i = 0; i < std::lround(seconds * 60); ++i) {
			Workers::settle(10);
			Clock::advance(1.0 / 60);
			tree.step(1.0 / 60);
			Sound::step(1.0 / 60);
		}
	}
};

// Levels of the heard quarters of a second, from the first full one on.
std::vector<double> levels(const Sound::Capture& ear, double from) {
	std::vector<double> all;
	// Samples come in interleaved pairs, so a quarter of a second at 48000 is 12000 pairs or 24000
	// values. Only the first of each pair is measured, and an incomplete last quarter is left out.
	const size_t part = ear.rate() / 4 * 2;
	for (size_t at = static_cast<size_t>(from * ear.rate()) * 2; at + part <= ear.samples().size(); at += part) {
		double power = 0;
		for (size_t i = at; i < at + part; i += 2) power += std::pow(ear.samples()[i] / 32767.0, 2);
		all.push_back(to_db(std::sqrt(power / (part / 2.0))).value);
	}
	return all;
}

}  // namespace

TEST_F(DigMusicTest, FollowsTheRigAndItsNeeds) {
	EXPECT_EQ(music.mood_now(), DigMoods::SURFACE);
	for (int layer = 0; layer < Dig::LAYERS; ++layer) {
		go(layer);
		EXPECT_EQ(DigMoods::all()[music.mood_now()].name, Dig::STRATA[layer].name);
	}
	// The expected stress fits 1 - share / 0.25 for the scarcer need, and 0 from a quarter up:
	// fuel at 0.1 gives 0.6, and an empty hull gives 1 although the tank is half full.
	for (auto [fuel, hull, stress] : {std::array{1.0, 1.0, 0.0}, {0.25, 0.25, 0.0}, {0.1, 1.0, 0.6}, {0.5, 0.0, 1.0}}) {
		game.fuel = fuel * game.tank();
		game.hull = hull * game.max_hull();
		EXPECT_DOUBLE_EQ(music.stress_now(), stress);
	}
	game.state = DigGame::WRECK;
	EXPECT_EQ(music.stress_now(), 0);

	game.plug_pulled();
	run(59);
	EXPECT_EQ(music.mood_now(), DigMoods::PLUG);
	EXPECT_EQ(music.stress_now(), 0.7);
	run(2);
	EXPECT_EQ(music.mood_now(), DigMoods::SURFACE);
	game.plug_pulled();
	game.claim_changed(2);
	EXPECT_EQ(music.mood_now(), DigMoods::SURFACE);
}

// Seconds between two notes of a sort, the least and the most, over some minutes.
static std::array<double, 2> gaps(Deck deck, DigMoods::Role role, double stress) {
	// These start values mean that no gap was found, which the row without a pulse expects. Notes
	// within one step have a gap of 0 and count as one.
	std::array<double, 2> found = {1000, 0};
	double last = -1;
	for (int i = 0; i < 30000; ++i)
		for (const Deck::Note& note : deck.step(0.01, stress)) {
			if (note.role != role) continue;
			const double gap = 0.01 * i - last;
			if (last >= 0 && gap > 0) found = {std::min(found[0], gap), std::max(found[1], gap)};
			last = 0.01 * i;
		}
	return found;
}

TEST(DigDeck, KeepsTimeByMoodStressAndClaim) {
	struct Row {
		int mood, meaner;
		DigMoods::Role role;
		double stress, least, most;
	};
	for (const Row& row : std::initializer_list<Row>{
			 {0, 0, DigMoods::PAD, 0, 3.2, 3.2},
			 {0, 0, DigMoods::PULSE, 0, 3.4, 3.4},
			 {0, 0, DigMoods::PULSE, 0.6, 1.87, 1.87},
			 {0, 3, DigMoods::PULSE, 1, 0.67, 0.67},
			 {DigMoods::PLUG, 0, DigMoods::MELODY, 0.7, 1, 2.2},  // never rests
			 {DigMoods::SURFACE, 0, DigMoods::PULSE, 1, 1000, 0}}) {  // has none
		const auto [least, most] = gaps(Deck(row.mood, 1, row.meaner), row.role, row.stress);
		EXPECT_NEAR(least, row.least, 0.05);
		EXPECT_NEAR(most, row.most, 0.05);
	}
	// Twelve times the base-2 logarithm of a ratio gives semitones, so a third argument of 3
	// lowers the first note by one and a half.
	const double low = Deck(4, 1, 3).step(0, 0)[0].pitch.value, high = Deck(4, 1).step(0, 0)[0].pitch.value;
	EXPECT_NEAR(12 * std::log2(high / low), 1.5, 1e-9);
}

// Down through all strata, then to and fro over a border and up at once.
TEST_F(DigMusicTest, HasNoGapNoClickAndNoCutPeak) {
	Sound::Capture ear(RATE);
	for (int layer = 0; layer < Dig::LAYERS; ++layer) {
		go(layer);
		run(6);
	}
	for (int i = 0; i < 30; ++i) {
		go(3 + i % 2);
		run(0.3);
	}
	game.state = DigGame::TOPSIDE;
	run(5);

	const std::vector<double> heard = levels(ear, 2);
	EXPECT_GT(std::ranges::min(heard), -45);
	EXPECT_LT(std::ranges::max(heard), -20);
	double peak = 0, bend = 0;
	for (size_t i = 4; i < ear.samples().size(); i += 2) {
		const auto at = [&](size_t place) { return ear.samples()[place] / 32767.0; };
		peak = std::max(peak, std::abs(at(i)));
		// This second difference stays small on a smooth wave but not at a click: a leap of 0.02
		// out of silence gives 0.02, well over the limit.
		bend = std::max(bend, std::abs(at(i) - 2 * at(i - 2) + at(i - 4)));
	}
	EXPECT_LT(peak, 0.3);
	EXPECT_LT(bend, 0.008);  // the brightest strike has 0.004
}

TEST_F(DigMusicTest, IsSilentWhenItIsOff) {
	Sound::Capture ear(RATE);
	music.enabled = false;
	go(2);
	run(4);
	EXPECT_EQ(std::ranges::max(levels(ear, 0)), SILENCE.value);
	music.enabled = true;
	run(3);
	// Seven seconds have been captured, so this quarter begins 2.5 seconds after the music was
	// switched on.
	EXPECT_GT(levels(ear, 6.5).front(), -40);
}
