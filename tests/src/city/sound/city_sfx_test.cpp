#include "src/city/sound/city_sfx.h"

#include "engine/base/clock.h"
#include "engine/tree/tree.h"

#include <gmock/gmock.h>

namespace {

class CitySfxTest : public testing::Test {
protected:
	struct Sound {
		double at;
		std::string clip;
		double volume;
	};
	Tree tree;
	CitySfx& sfx = tree.root().make<CitySfx>();
	std::vector<Sound> heard;
	double now = 0;

	CitySfxTest() {
		Clock::take();
		Workers::settle(10);
		sfx.played.connect(sfx, [this](const std::string& clip, Db volume) { heard.push_back({now, clip, volume.value}); });
	}
	~CitySfxTest() override { Clock::release(); }

	// What is heard in so many seconds.
	std::vector<Sound> listen(double seconds) {
		heard.clear();
		for (int i = 0; i < std::lround(seconds * 60); ++i) {
			now += 1.0 / 60;
			Clock::advance(1.0 / 60);
			tree.step(1.0 / 60);
		}
		return heard;
	}
	static int count(const std::vector<Sound>& sounds, std::string_view series) {
		return static_cast<int>(std::ranges::count_if(sounds, [&](const Sound& sound) { return sound.clip.starts_with(series); }));
	}
};

}  // namespace

TEST_F(CitySfxTest, BirdsSingInFairWeatherOnly) {
	std::vector<Sound> sounds = listen(120);
	EXPECT_GE(count(sounds, "bird"), 10);
	EXPECT_LE(count(sounds, "bird"), 24);
	EXPECT_EQ(count(sounds, "bird"), sounds.size());

	sfx.rain = 1;
	sounds = listen(11.9);
	EXPECT_EQ(count(sounds, "rain"), 10);
	EXPECT_EQ(sounds.size(), 10u);
	EXPECT_NEAR(sounds[1].at - sounds[0].at, 1.2, 0.02);
	EXPECT_EQ(sounds[0].volume, -5);
	sfx.rain = 1.0 / 3;
	EXPECT_NEAR(listen(2)[0].volume, -12.33, 0.01);

	sfx.ducks = true;
	sounds = listen(11.9);
	EXPECT_GE(count(sounds, "quack"), 11);
	EXPECT_EQ(count(sounds, "rain"), 10);
	EXPECT_EQ(count(sounds, "bird"), 0);
}

TEST_F(CitySfxTest, ABusyTownIsHeard) {
	sfx.bustle = 0.1;
	std::vector<Sound> sounds = listen(60);
	EXPECT_EQ(count(sounds, "murmur"), 25);
	EXPECT_EQ(count(sounds, "horn"), 0);
	const double hamlet = std::ranges::find(sounds, "murmur", &Sound::clip)->volume;
	sfx.bustle = 1;
	sounds = listen(60);
	EXPECT_GE(count(sounds, "horn"), 2);
	EXPECT_GT(std::ranges::find(sounds, "murmur", &Sound::clip)->volume, hamlet + 10);
	sfx.night = true;
	sounds = listen(60);
	EXPECT_EQ(count(sounds, "horn") + count(sounds, "bird"), 0);
	EXPECT_GE(count(sounds, "cricket"), 4);
}

TEST(CitySounds, AreAllThere) {
	EXPECT_EQ(CitySfx::names().size(), 40u);
	for (auto [clip, seconds] : {std::pair("tap", 0.07), {"landmark", 1.31}, {"siren", 1.21}, {"thunder", 1.69}, {"quack", 0.235}, {"rain", 1.8}})
		EXPECT_NEAR(CitySfx::render_named(clip)->seconds(), seconds, 0.001) << clip;
	EXPECT_EQ(CitySfx::render_named("moo"), nullptr);
}
