/*
 * Checks which clips are played, how loud and how high, and which are held back. The fixture waits
 * until the sounds are made, then writes down each clip that the played signal reports; a test
 * asks for a sound, lets simulated time pass and compares the text that has gathered. The choice
 * of a voice is tested apart from this, as a plain function over rows of voices.
 */
#include "src/pusher/sound/sfx.h"

#include "engine/tree/tree.h"

#include <gmock/gmock.h>

using testing::StartsWith;

TEST(Voices, AnIdleOnePlaysElseTheLeastImportantGivesWayAndOfThoseTheOldest) {
	using enum Voices::Prio;
	using Taken = Voices::Taken;
	// The answer is an index into the voices, or -1 if none may be taken. In the first row the
	// ambient voice at 3 gives way though its number 4 is not the lowest; in the second, of two
	// normal ones, the one numbered 2 goes before the one numbered 3.
	struct Row {
		std::vector<Taken> voices;
		Voices::Prio want;
		int answer;
	};
	for (const Row& row : std::initializer_list<Row>{
			 {{{true, MOMENT, 5}, {true, NORMAL, 2}, {true, NORMAL, 3}, {true, AMBIENT, 4}}, NORMAL, 3},
			 {{{true, MOMENT, 5}, {true, NORMAL, 3}, {true, NORMAL, 2}, {true, MOMENT, 4}}, NORMAL, 2},
			 {{{true, NORMAL, 1}, {true, MOMENT, 2}}, AMBIENT, -1},
			 {{{true, MOMENT, 2}, {true, MOMENT, 1}}, MOMENT, 1},
			 {{{true, AMBIENT, 1}, {true, AMBIENT, 2}, {false, MOMENT, 3}}, AMBIENT, 2},
			 {{}, MOMENT, -1},
		 })
		EXPECT_EQ(Voices::pick_voice(row.voices, row.want), row.answer);
}

namespace {

class SfxTest : public testing::Test {
protected:
	Tree tree;
	Sfx& sfx = tree.root().make<Sfx>();

	SfxTest() {
		// Workers and main calls take turns, so that work which one side hands to the other can go
		// on; after 100 rounds it gives up.
		for (int i = 0; i < 100 && !sfx.ready(); ++i) {
			Workers::settle(1);
			run_main_calls();
		}
		// The pitch is a factor and is written in semitones: 1 gives 0, 2 gives 12.
		sfx.played.connect(sfx, [this](const std::string& clip, Db volume, Pitch pitch) {
			heard_ += (heard_.empty() ? "" : ", ") + clip + " " + std::to_string(std::lround(volume.value)) + " " +
			          std::to_string(std::lround(12 * std::log2(pitch.value)));
		});
		wait(1);
	}
	void wait(double seconds) {
		// The steps are rounded to a whole number first, so that 0.21 seconds are 21 steps even if
		// the product falls just short of it.
		for (long i = std::lround(seconds * 100); i > 0; --i) tree.step(0.01);
	}
	// Since the last time: clips with their dB and semitones.
	std::string heard() { return std::exchange(heard_, {}); }
	std::string heard_within(double seconds) {
		wait(seconds);
		return heard();
	}

private:
	std::string heard_;
};

}  // namespace

TEST_F(SfxTest, AWinChimesHigherWithTheStreakAndSpecialsRingTwiceMore) {
	struct Row {
		int streak;
		CoinFacts::Kind kind;
		const char* chimes;
	};
	// Streaks of 10 and 50 sound the same: the chime stops rising at 24 semitones.
	for (const Row& row : std::initializer_list<Row>{
			 {0, CoinFacts::GOLD, "chime -8 0"},
			 {2, CoinFacts::SHARD, "chime -9 4"},
			 {10, CoinFacts::GOLD, "chime -13 24"},
			 {50, CoinFacts::GOLD, "chime -13 24"},
			 {0, CoinFacts::BIG, "chime -8 0, chime -11 7, chime -12 12"},
		 }) {
		sfx.collect(row.streak, row.kind);
		EXPECT_EQ(heard_within(0.2), row.chimes);
	}
	sfx.combo(2);
	EXPECT_EQ(heard_within(0.1), "chime -12 19, chime -15 26");
	sfx.combo(9);
	EXPECT_EQ(heard_within(0.1), "chime -12 31, chime -15 38");
}

TEST_F(SfxTest, ClinksFollowTheSpeedAndAreHeldDownAfterAWin) {
	struct Row {
		double speed;
		const char* tier;
		int db;
	};
	for (const Row& row : {Row{0.5, "soft", -36}, {3.9, "soft", -24}, {4.0, "ring", -24}, {10.0, "hard", -16}, {20.0, "hard", -14}}) {
		sfx.clink(row.speed);
		const std::string clink = heard_within(0.03);
		EXPECT_THAT(clink, StartsWith(row.tier));
		// Each tier has four letters, so the first number after five characters is the loudness.
		EXPECT_EQ(std::stoi(clink.substr(5)), row.db) << clink;
	}
	sfx.collect(0, CoinFacts::GOLD);
	sfx.clink(13);
	EXPECT_THAT(heard_within(0.21), testing::HasSubstr(" -21 "));
	// The same speed as before, 0.21 seconds later, is 7 dB louder.
	sfx.clink(13);
	EXPECT_THAT(heard(), testing::HasSubstr(" -14 "));
}

TEST_F(SfxTest, WhatComesInSwarmsIsThinnedOut) {
	int clinks = 0, losses = 0, boings = 0;
	for (int i = 0; i < 50; ++i) {
		sfx.clink(5);
		// Reading empties the record, so each count belongs to the call just before it.
		clinks += !heard().empty();
		sfx.lose();
		losses += !heard().empty();
		sfx.boing(0.5);
		boings += !heard().empty();
		tree.step(0.016);
	}
	EXPECT_EQ(clinks, 25);
	EXPECT_EQ(losses, 4);
	EXPECT_EQ(boings, 7);
}

TEST_F(SfxTest, SilenceForgetsWhatWasStillToCome) {
	sfx.rain();
	wait(0.1);
	EXPECT_NE(heard(), "");
	sfx.set_silent(true);
	// Asked for during the silence, this must not come out later either.
	sfx.cleared();
	wait(1);
	sfx.set_silent(false);
	EXPECT_EQ(heard_within(1), "");
	const auto& children = sfx.children();
	EXPECT_EQ(std::ranges::count_if(children, [](const auto& child) { return static_cast<Player&>(*child).playing(); }), 1);  // the room
}

TEST(Sfx, LeavingWhileTheSoundsAreMadeWaitsForNobody) {
	Tree tree;
	Sfx& sfx = tree.root().make<Sfx>();
	sfx.drop();
	sfx.free_now();
	EXPECT_TRUE(Workers::settle(10));
	// Runs what the workers left for the main thread now that the node is gone.
	run_main_calls();
}

// The fixture's own Sfx has the sounds made already, so a second one is ready without any waiting.
TEST_F(SfxTest, AnotherPusherHasItsSoundsAtOnce) { EXPECT_TRUE(tree.root().make<Sfx>().ready()); }
