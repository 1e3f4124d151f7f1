/*
 * Pins rendered clips down by their sample counts and the number of names, then checks that noise
 * repeats between renders, jumps at the expected rate and differs from row to row.
 */
#include "src/words/sound/words_sfx.h"

#include "src/common/sound/tones.h"

#include <gmock/gmock.h>

TEST(WordsSfx, KnowsAllThatThePantryAsksFor) {
	struct Row {
		const char* clip;
		size_t samples;
	};
	for (const Row& row : {Row{"key", 1323}, {"drop1", 3307}, {"bite7", 2425}, {"gulp7", 16317}, {"cheer4", 17199}}) {
		const ClipRef clip = WordsSfx::render_named(row.clip);
		ASSERT_TRUE(clip) << row.clip;
		EXPECT_EQ(clip->samples.size(), row.samples) << row.clip;
	}
	EXPECT_EQ(WordsSfx::names().size(), 31u);
	EXPECT_FALSE(WordsSfx::render_named("moo"));
}

TEST(Blips, NoiseIsTheSameEachTimeAndChangesAsOftenAsItSays) {
	const auto render = [](Blips::Blip blip) { return Blips::render(std::vector{blip})->samples; };
	const Blips::Blip noise = {.hz = 100, .seconds = 0.5, .volume = 0.05, .wave = Blips::NOISE};
	const auto samples = render(noise);
	EXPECT_EQ(samples, render(noise));
	// Between two new values it only fades.
	int jumps = 0;
	// Samples 100 to 9999 make 9900 neighbouring pairs, so 45 jumps mean a new value about every
	// 220 samples.
	for (size_t i = 100; i < 10000; ++i) jumps += std::abs(samples[i] - samples[i - 1]) > 50;
	EXPECT_NEAR(jumps, 45, 5);
	const std::vector<Blips::Blip> two = {noise, noise};
	// The same noise in both rows would add up to exactly double.
	EXPECT_NE(Blips::render(two)->samples[50], 2 * samples[50]) << "each row of a clip has its own";
}
