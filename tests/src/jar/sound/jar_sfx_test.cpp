/*
 * Checks the clips that JarSfx renders by name: their lengths, which names exist, and that each
 * chain step sounds the next note of a scale.
 */
#include "src/jar/sound/jar_sfx.h"

#include <gtest/gtest.h>

// How much of a tone there is in its first 0.05 seconds.
static double strength(const Clip& clip, double hz) {
	// Sums the samples against a cosine and a sine of the asked frequency. The length of the two
	// sums does not depend on the phase in which the tone starts.
	double x = 0, y = 0;
	for (double at = 0; at < 0.05; at += 1.0 / clip.rate) {
		const double sample = clip.samples.at(static_cast<size_t>(at * clip.rate));
		x += sample * std::cos(TAU * hz * at);
		y += sample * std::sin(TAU * hz * at);
	}
	return std::hypot(x, y);
}

TEST(JarSfx, ClipsHaveTheirLengths) {
	for (auto [clip, seconds] : {std::pair("drop", 0.12), {"tap", 0.07}, {"clink", 0.162}, {"thud", 0.17}, {"rattle", 0.53}, {"earn", 0.42},
	                             {"heartbeat", 0.36}, {"release", 1.15}, {"slump", 0.71}, {"lid", 0.85}, {"over", 1.18}, {"best", 0.91}, {"first", 0.79},
	                             {"pop1", 0.2}, {"pop10", 0.27}, {"voice0", 0.29}, {"voice10", 0.78}, {"chain2", 0.37}})
		EXPECT_NEAR(JarSfx::render_named(clip)->seconds(), seconds, 0.0001) << clip;
}

TEST(JarSfx, KnowsItsSeriesByNumberAndNothingElse) {
	// 13 single clips, pop1 to pop10, voice0 to voice10 and chain2 to chain8 make 13 + 10 + 11 + 7
	// = 41.
	EXPECT_EQ(JarSfx::all_names().size(), 41u);
	// A number outside its series gets the nearest end of it.
	for (auto [clip, same] : {std::pair("pop0", "pop1"), {"pop11", "pop10"}, {"voice42", "voice10"}, {"chain12", "chain8"}, {"chain1", "chain2"}})
		EXPECT_EQ(JarSfx::render_named(clip)->samples, JarSfx::render_named(same)->samples) << clip;
	for (const char* clip : {"moo", "pop", "voice3x"}) EXPECT_EQ(JarSfx::render_named(clip), nullptr) << clip;
}

TEST(JarSfx, AChainClimbsItsScale) {
	const std::vector<double> SCALE = {660, 740.82, 831.55, 988.88, 1109.98, 1320, 1481.65};
	for (int step = 2; step <= 8; ++step) {
		const ClipRef clip = JarSfx::render_named("chain" + std::to_string(step));
		// The projection picks the note with the greatest strength, so step 2 must give 660, the
		// first entry.
		EXPECT_EQ(std::ranges::max(SCALE, {}, [&](double hz) { return strength(*clip, hz); }), SCALE[step - 2]);
	}
}
