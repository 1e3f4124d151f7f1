/*
 * Checks the tone renderer on small mixes, by loudness, length and equal samples, and the lookup
 * from a clip's name and number to its sound.
 */
#include "src/tall_order/sound/tall_order_sfx.h"

#include <gtest/gtest.h>

using Tone = TallOrderSfx::Tone;

static int peak(const Clip& clip, size_t from = 0) {
	int most = 0;
	for (size_t i = from; i < clip.samples.size(); ++i) most = std::max(most, std::abs(clip.samples[i]));
	return most;
}

static ClipRef render(std::initializer_list<Tone> tones) { return Tones::render(std::vector<Tone>(tones)); }

TEST(ToneRenderer, QuietMixesAreRaisedALittleAndLoudOnesHeldBelowFullScale) {
	// A volume of 0.1 is raised to 0.16; 3, 2 and 1 together are held at 0.9, a peak of 28800.
	EXPECT_NEAR(peak(*render({{440, 0.5, 0.1}})), 0.16 * 32000, 200);
	EXPECT_NEAR(peak(*render({{440, 0.5, 3}, {660, 0.5, 2}, {90, 0.5, 1, 0, 0, Tones::NOISE}})), 0.9 * 32000, 2);
	EXPECT_EQ(render({})->samples.size(), 0u);
}

TEST(ToneRenderer, EveryClipEndsInAMomentOfSilence) {
	// The second tone starts at 0.3 and lasts 0.1, so sound ends at 0.4 and 0.03 s of silence
	// follow.
	const ClipRef clip = render({{440, 0.2, 0.5}, {880, 0.1, 0.5, 0, 0.3, Tones::SOFT}});
	EXPECT_EQ(clip->samples.size(), static_cast<size_t>(0.43 * Tones::RATE));
	EXPECT_EQ(peak(*clip, static_cast<size_t>(0.4 * Tones::RATE) + 1), 0);
	EXPECT_GT(peak(*clip, static_cast<size_t>(0.35 * Tones::RATE)), 1000);
}

TEST(ToneRenderer, AGlideStopsAtTheLowestTone) {
	// 300 - 260 ends at 40, while 300 - 1000 would fall below zero; equal samples show the end is
	// clamped.
	EXPECT_EQ(render({{300, 0.2, 0.5, -1000}})->samples, render({{300, 0.2, 0.5, -260}})->samples);
}

TEST(TallOrderSfx, KnowsEveryRowAndStreakByNumber) {
	struct Row {
		const char* clip;
		bool known;
		const char* same_as;
	};
	// Streaks past 5 reuse perfect5; a missing number or a trailing letter gives null.
	for (const Row& row : {Row{"tap", true, "tap"}, {"land21", true, "land21"}, {"perfect7", true, "perfect5"}, {"land", false, ""}, {"land3x", false, ""},
	                       {"moo", false, ""}}) {
		const ClipRef clip = TallOrderSfx::render_named(row.clip);
		ASSERT_EQ(clip != nullptr, row.known) << row.clip;
		if (!clip) continue;
		EXPECT_EQ(clip->samples, TallOrderSfx::render_named(row.same_as)->samples) << row.clip;
	}
	// Five rows make an octave: row 6 is 2 * 330, row 21 is 16 * 330.
	for (auto [row, hz] : {std::pair{1, 330.0}, {5, 554.99}, {6, 660.0}, {20, 4439.93}, {21, 5280.0}})
		EXPECT_NEAR(TallOrderSfx::note(row), hz, 0.01) << row;
}
