#include "src/picnic/sound/picnic_sfx.h"

#include "src/common/sound/tones.h"

#include <gtest/gtest.h>

TEST(PicnicSfx, ClipsHaveTheirLengthsAndStayBelowTheCap) {
	EXPECT_EQ(PicnicSfx::names().size(), 15u);
	for (auto [clip, samples] : {std::pair("key", 1323), {"over", 22491}, {"pepper", 1102}, {"clear", 10804}})
		EXPECT_EQ(PicnicSfx::render_named(clip)->samples.size(), static_cast<size_t>(samples)) << clip;
	EXPECT_EQ(PicnicSfx::render_named("moo"), nullptr);
	// The quietest is as much below the loudest as its volume says: nothing was evened out.
	const auto peak = [](const char* clip) { return -std::ranges::min(PicnicSfx::render_named(clip)->samples); };
	EXPECT_NEAR(peak("key") / 32000.0, 0.235, 0.01);
	EXPECT_LT(peak("pepper"), peak("key"));
}

TEST(Blips, WavesHaveTheirShapeAndGlide) {
	const auto render = [](Blips::Blip blip) { return Blips::render(std::vector{blip})->samples; };
	const auto turns = [](const std::vector<int16_t>& samples, size_t from, size_t to) {
		int count = 0;
		for (size_t i = from + 1; i < to; ++i) count += (samples[i - 1] < 0) != (samples[i] < 0);
		return count;
	};
	for (auto wave : {Blips::TRIANGLE, Blips::SQUARE, Blips::SAW}) {
		const auto samples = render({441, 1, 0.1, 0, 0, wave});
		EXPECT_NEAR(turns(samples, 0, 2205), 88, 2) << wave;
	}
	const auto falling = render({441, 1, 0.1, -1000});
	EXPECT_NEAR(turns(falling, 17640, 22050), 16, 2) << "it ends at 30 Hz, not below";
}
