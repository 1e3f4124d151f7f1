/*
 * Plays made-up tones through players and buses and checks what comes out, by listening to the mix
 * instead of a sound card. A test makes a Player in the tree, run steps the tree and then the
 * sound, and Heard, a capture of the mix, gives peaks, power and bends to compare. The clips are
 * at 32000 samples a second and the mix at 48000, so resampling is part of what is heard. One test
 * writes through the library's own output to a file, and the last checks the bytes of a wav.
 */
#include "engine/sound/player.h"
#include "engine/sound/sound.h"

#include "engine/tree/tree.h"

#include <filesystem>
#include <fstream>
#include <numeric>
#include <thread>

#include <gtest/gtest.h>

namespace {

constexpr int RATE = 32000;

ClipRef tone(double hz, double amplitude, double seconds, std::optional<Clip::Loop> loop = {}) {
	std::vector<int16_t> samples(static_cast<size_t>(seconds * RATE));
	for (size_t i = 0; i < samples.size(); ++i)
		samples[i] = static_cast<int16_t>(32767 * amplitude * std::sin(TAU * hz * static_cast<double>(i) / RATE));
	return std::make_shared<const Clip>(std::move(samples), RATE, loop);
}

struct SoundTest : testing::Test {
	Tree tree;

	SoundTest() {
		// Buses outlive a single test, so they are added just where an earlier one hasn't done so.
		for (const char* name : {"Sfx", "Music"})
			if (!Buses::find(name)) Buses::append(name);
	}
	void run(double seconds, int frames_per_second = 60) {
		for (int i = 0; i < std::lround(seconds * frames_per_second); ++i) {
			tree.step(1.0 / frames_per_second);
			Sound::step(1.0 / frames_per_second);
		}
	}
	Player& player(const char* bus = "Sfx") { return tree.root().make<Player>("", bus); }
};

// The mix of the next so many seconds, looked at through its left ear.
struct Heard : Sound::Capture {
	std::vector<double> ear(int from = 0) const {
		std::vector<double> left;
		// Left and right samples alternate, so from counts pairs and is doubled to find the left
		// one.
		for (size_t i = 2 * from; i < samples().size(); i += 2) left.push_back(samples()[i] / 32767.0);
		return left;
	}
	double peak() const {
		double peak = 0;
		for (double sample : ear()) peak = std::max(peak, std::abs(sample));
		return peak;
	}
	double power(double from, double to) const {
		std::vector<double> all = ear();
		auto at = [&](double seconds) { return all.begin() + std::lround(seconds * rate()); };
		return std::inner_product(at(from), at(to), at(from), 0.0);
	}
	// The sharpest bend from sample to sample; a click stands out of any low tone.
	double sharpest(int from = 0) const {
		std::vector<double> all = ear(from);
		double most = 0;
		for (size_t i = 2; i < all.size(); ++i) most = std::max(most, std::abs(all[i] - 2 * all[i - 1] + all[i - 2]));
		return most;
	}
};

// What sharpest finds in a clean sine: amplitude times the square of the angle between two
// samples. For 200 Hz at 0.5 that is 0.5 * 0.0262 squared, about 0.00034.
double bend_of(double hz, double amplitude) { return amplitude * std::pow(TAU * hz / 48000, 2); }

}  // namespace

// A call with loudness and pitch in the wrong order must not compile.
template <class... A>
concept Playable = requires(Player& player, ClipRef clip, A... how) { player.play(clip, how...); };
static_assert(Playable<Db, Pitch> && !Playable<Pitch, Db> && !Playable<double, double>);

TEST(Level, DecibelsAndFactorsGoBackAndForth) {
	for (auto [db, factor] : {std::pair{0.0, 1.0}, {-6.0206, 0.5}, {20.0, 10.0}, {-40.0, 0.01}}) {
		EXPECT_NEAR(from_db(Db(db)), factor, 1e-4);
		EXPECT_NEAR(to_db(factor).value, db, 1e-3);
	}
	EXPECT_EQ(from_db(SILENCE), 0);
	EXPECT_EQ(to_db(0), SILENCE);
	EXPECT_NEAR(Pitch::semitones(38).value, 8.98, 0.01);
}

// Who picks a voice relies on this, with a sound card and without.
TEST_F(SoundTest, APlayerPlaysFromTheCallUntilItsClipHasRunOut) {
	for (bool captured : {false, true}) {
		std::optional<Sound::Capture> capture;
		if (captured) capture.emplace();
		for (double pitch : {1.0, 2.0, 0.6}) {
			SCOPED_TRACE(pitch);
			Player& voice = player();
			int finished = 0;
			voice.finished.connect([&] { ++finished; });
			voice.play(tone(440, 0.1, 0.5), Db(-3), Pitch(pitch));
			EXPECT_TRUE(voice.playing());
			// At pitch 2 the half second takes 0.25, so the voice must still play at 0.2 and be
			// done by 0.3; at 0.6 it takes 0.83.
			run(0.5 / pitch - 0.05);
			EXPECT_TRUE(voice.playing());
			run(0.1);
			EXPECT_FALSE(voice.playing());
			EXPECT_EQ(finished, 1);
			voice.play();
			voice.stop();
			EXPECT_FALSE(voice.playing());
			// Still one: being stopped doesn't count as finishing.
			EXPECT_EQ(finished, 1);
		}
	}
}

TEST_F(SoundTest, APlayerStandsStillWithItsNodeAndEndsOutsideTheTree) {
	Player& voice = player();
	voice.play(tone(440, 0.1, 0.2));
	run(0.1);
	double at = voice.seconds();
	tree.set_paused(true);
	run(1);
	EXPECT_TRUE(voice.playing());
	EXPECT_EQ(voice.seconds(), at);
	voice.set_in_pause(Node::InPause::GOES_ON);
	run(0.2);
	EXPECT_FALSE(voice.playing());

	voice.play();
	// Leaving the tree ends the sound, and play does nothing until the player is added again.
	std::unique_ptr<Node> out = tree.root().take(voice);
	EXPECT_FALSE(voice.playing());
	voice.play();
	EXPECT_FALSE(voice.playing());
	tree.root().add(std::move(out));
	voice.play();
	EXPECT_TRUE(voice.playing());
}

TEST_F(SoundTest, AClipIsHeardAsItWasMade) {
	Heard heard;
	// Shorter than a frame, and asked for between two.
	player().play(tone(1000, 0.5, 0.01));
	run(0.1);
	EXPECT_NEAR(heard.peak(), 0.5, 0.02);
	EXPECT_EQ(heard.samples().size(), 2 * 4800u);

	// And once only: after long frames its player counts behind the ear, which must not bring back
	// the rest.
	heard.forget();
	tree.later([&, &voice = player()] { voice.play(tone(1000, 0.5, 0.1)); });
	run(0.1, 20);
	run(0.2);
	EXPECT_NEAR(heard.peak(), 0.5, 0.02);
	EXPECT_LT(heard.power(0.105, 0.29), 1e-4);

	struct Row {
		double db, pitch, peak, hz;
	};
	// The peak is 0.4 times the factor of the decibels, so -12 gives 0.4 * 0.25 = 0.1, and the
	// tone is 500 times the pitch.
	for (Row row : {Row{0, 1, 0.4, 500}, {-12, 1, 0.1, 500}, {6, 1, 0.8, 500}, {0, 8.98, 0.34, 4490}, {0, 0.6, 0.4, 300}}) {
		SCOPED_TRACE(std::to_string(row.db) + " dB x " + std::to_string(row.pitch));
		Player& voice = player();
		voice.play(tone(500, 0.4, 2), Db(row.db), Pitch(row.pitch));
		run(0.05);
		heard.forget();
		run(0.1);
		EXPECT_NEAR(heard.peak(), row.peak, 0.03);
		std::vector<double> ear = heard.ear();
		int rises = 0;
		// Each wave rises through zero once, so 500 Hz gives 50 rises in the tenth of a second.
		for (size_t i = 1; i < ear.size(); ++i) rises += ear[i - 1] < 0 && ear[i] >= 0;
		EXPECT_NEAR(rises, row.hz * 0.1, 1);
		voice.stop();
		run(0.2);
	}
}

TEST_F(SoundTest, NothingClicksWhenLoudnessPitchOrClipChange) {
	Heard heard;
	Player& voice = player();
	// The loop leaves out the clip's silent end, and its seam falls on a whole wave.
	std::vector<int16_t> samples = tone(200, 0.5, 0.25)->samples;
	// A wave of 200 Hz is 160 samples long, so the loop from 1600 to 6400 holds 30 whole waves and
	// its seam is smooth. Reading on past 6400, or blending in what lies there, would bring in the
	// silence and show as a bend.
	std::fill(samples.begin() + 6400, samples.end(), 0);
	voice.play(std::make_shared<const Clip>(samples, RATE, Clip::Loop{1600, 6400}));
	run(1);
	EXPECT_TRUE(voice.playing());
	EXPECT_LT(heard.sharpest(4800), 2 * bend_of(200, 0.5));

	heard.forget();
	for (int i = 0; i < 60; ++i) {
		// A leap of 12 decibels within one sample could bend the wave by up to 0.5 - 0.125, about
		// 0.37; under 0.02 means that the change was spread out.
		voice.set_volume(Db(i % 2 ? 0 : -12));
		voice.set_pitch(Pitch(0.8 + 0.02 * (i % 10)));
		run(1 / 60.0);
	}
	EXPECT_LT(heard.sharpest(), 0.02);

	heard.forget();
	voice.set_volume(Db(0));
	run(1 / 60.0);
	voice.stop();
	run(0.3);
	EXPECT_LT(heard.sharpest(), 0.02);
	EXPECT_LT(heard.power(0.2, 0.3), 1e-5);
}

// Whatever goes round may begin in the middle of a wave.
TEST_F(SoundTest, OnlyWhatHasABeginningOfItsOwnIsThereAtOnce) {
	Heard heard;
	std::vector<int16_t> samples = tone(200, 0.5, 0.5)->samples;
	// The clip now begins at the top of its wave. Started at once it leaps from 0 to 0.5, far over
	// the 0.1 asked for below; a loop from sample 0 has no beginning of its own and must come in
	// gently.
	std::ranges::rotate(samples, samples.begin() + 40);  // a quarter of a wave
	for (const auto& [loop, at_once] : {std::pair<std::optional<Clip::Loop>, bool>({}, true), {Clip::Loop{1600, 16000}, true}, {Clip::Loop{0, 16000}, false}}) {
		run(0.3);
		heard.forget();
		Player& voice = player();
		voice.play(std::make_shared<const Clip>(samples, RATE, loop));
		run(0.2);
		EXPECT_EQ(heard.sharpest() > 0.1, at_once) << (loop ? loop->from : -1);
		EXPECT_NEAR(heard.peak(), 0.5, 0.1);
		voice.stop();
	}
}

TEST_F(SoundTest, MutesActOnWhatPlaysAlready) {
	Heard heard;
	struct Row {
		const char *bus, *muted;
		bool silent;
	};
	// A bus that doesn't exist is heard while Sfx is muted and silent while Master is, so its
	// players must end up on the master.
	for (Row row : {Row{"Sfx", "Master", true}, {"Sfx", "Sfx", true}, {"Sfx", "Music", false}, {"Music", "Music", true},
	                {"Nowhere", "Sfx", false}, {"Nowhere", "Master", true}}) {
		SCOPED_TRACE(std::string(row.bus) + " with " + row.muted + " muted");
		Player& voice = player(row.bus);
		voice.play(tone(500, 0.5, 1));
		run(0.1);
		Buses::find(row.muted)->set_muted(true);
		run(1 / 60.0);
		heard.forget();
		run(0.1);
		EXPECT_EQ(heard.peak() < 1e-3, row.silent);
		// Undone in each round, since the bus would otherwise stay muted for the rows and tests
		// that follow.
		Buses::find(row.muted)->set_muted(false);
		voice.stop();
		run(0.2);
	}
}

TEST_F(SoundTest, BusesPassOnTheirLoudnessAndNeverGoInCircles) {
	Bus& quiet = Buses::append("Quiet");
	Bus& inner = Buses::append("Inner");
	EXPECT_EQ(inner.sends_to(), "Master");
	EXPECT_TRUE(inner.send_to("Quiet"));
	EXPECT_FALSE(quiet.send_to("Inner"));
	EXPECT_FALSE(Buses::master().send_to("Master"));
	quiet.set_volume(Db(-20));
	inner.set_volume(Db(-20));
	// The levels add up along the way: -20 and -20 make -40, a factor of 0.01.
	EXPECT_NEAR(inner.factor(), 0.01, 1e-9);
}

TEST_F(SoundTest, FiftyVoicesSoundAtOnceAndBeginTogether) {
	Heard heard;
	ClipRef clip = tone(1000, 0.015, 0.5);
	for (int i = 0; i < 50; ++i) player().play(clip);
	run(0.2);
	// 50 * 0.015 = 0.75 is reached just if the waves lie on top of each other; voices that began
	// at different moments would partly cancel out.
	EXPECT_NEAR(heard.peak(), 0.75, 0.02);
}

TEST_F(SoundTest, ACaptureTakesOverWhereASoundStands) {
	Player& voice = player();
	// A low tone first, then a high one.
	std::vector<int16_t> samples = tone(100, 0.5, 1)->samples;
	std::vector<int16_t> high = tone(4000, 0.5, 1)->samples;
	samples.insert(samples.end(), high.begin(), high.end());
	voice.play(std::make_shared<const Clip>(samples, RATE));
	// With no capture yet the voice gets 0.2 into the high tone. A capture that started the clip
	// over would hear the low one, whose bend is 1600 times smaller.
	run(1.2);
	Heard heard;
	run(0.2);
	EXPECT_GT(heard.sharpest(), 0.5 * bend_of(4000, 0.5));
}

// The library's loudspeaker writes to a file here, and one that can't be written is lost to it like pulled headphones.
// It reads where to once, when the first test asks for any output.
struct Loudspeaker {
	const std::string folder = std::filesystem::temp_directory_path() / ("quorvale-sound-" + std::to_string(getpid()));
	const std::string file = folder + "/heard.wav", place = folder + "/place";

	Loudspeaker() {
		std::filesystem::create_directories(folder);
		std::ofstream(folder + "/sound.conf") << "[general]\ndrivers = wave\nperiod_size = 512\n[wave]\nfile = " << place << "\n";
		setenv("ALSOFT_CONF", (folder + "/sound.conf").c_str(), 1);
	}
	~Loudspeaker() { std::filesystem::remove_all(folder); }
	void lead_to(const std::string& to) const {
		// The old link has to go first, because creating one where a file exists fails.
		std::filesystem::remove(place);
		std::filesystem::create_symlink(to, place);
	}
} const loudspeaker;

// Pulled out, or not there yet when the app started.
TEST_F(SoundTest, WhatPlaysGoesOnThroughTheNextLoudspeaker) {
	// The first place can be opened but refuses what is written to it; the second is a folder,
	// which can't be opened as a file, so open says false and the sound has to find its way later.
	for (const auto& [first, opens] : {std::pair<std::string, bool>("/dev/full", true), {loudspeaker.folder, false}}) {
		SCOPED_TRACE(first);
		loudspeaker.lead_to(first);
		EXPECT_EQ(Sound::open(), opens);
		player().play(tone(1000, 0.5, 1, Clip::Loop{0, RATE}));
		const auto listen = [&](double seconds) {
			for (double passed = 0; passed < seconds; passed += 0.02) {
				run(0.02);
				// The library writes in real time on its own, so here the steps must keep pace
				// with the clock; the run(2) below takes no such time.
				std::this_thread::sleep_for(std::chrono::milliseconds(20));
			}
		};
		listen(0.3);
		loudspeaker.lead_to(loudspeaker.file);
		run(2);
		listen(0.3);
		Sound::close();
		std::ifstream file(loudspeaker.file);
		const std::string heard(std::istreambuf_iterator<char>(file), {});
		EXPECT_GT(std::ranges::count_if(heard, [](char byte) { return byte != 0; }), 10000);
	}
}

TEST_F(SoundTest, TheMasterHasARoomAroundItAndHoldsPeaks) {
	MasterEffects::add(Reverb{.room = 0.3, .damping = 0.6, .spread = 0.8, .dry = 1.0, .wet = 0.09});
	MasterEffects::add(HardLimiter{});
	ASSERT_EQ(MasterEffects::count(), 2);
	for (bool on : {true, false}) {
		SCOPED_TRACE(on);
		MasterEffects::set_on(0, on);
		MasterEffects::set_on(1, on);
		Heard heard;
		run(0.1);
		heard.forget();
		player().play(tone(900, 0.5, 0.05));
		run(1.5);
		// The energy after the tone against that of the tone itself, in decibels. The small number
		// keeps the logarithm finite when nothing at all follows.
		double echo = 10 * std::log10((heard.power(0.055, 1.4) + 1e-9) / heard.power(0, 0.05));
		if (on) {
			EXPECT_NEAR(echo, -16, 4);
			EXPECT_LT(heard.power(1.0, 1.4), heard.power(0.055, 0.4) / 1000);
		} else {
			EXPECT_LT(echo, -60);
		}

		heard.forget();
		// Four times 0.8 makes 3.2, far over full scale. Merely cut off, such a wave is flat for
		// about 80 percent of the time, some 7700 of the 9600 samples looked at, while a round top
		// seldom repeats a sample.
		for (int i = 0; i < 4; ++i) player().play(tone(100, 0.8, 0.5));
		run(0.4);
		// Held back, the wave keeps its round top; cut off, it has a flat one.
		std::vector<double> ear = heard.ear(9600);
		int flat = 0;
		for (size_t i = 1; i < ear.size(); ++i) flat += std::abs(ear[i]) > 0.9 && ear[i] == ear[i - 1];
		EXPECT_EQ(flat < 1000, on) << flat;
		run(0.5);
	}
}

TEST(Wav, HoldsTheSamplesBehindAHeaderOf44Bytes) {
	std::string bytes = wav({1, -2, 256, 0}, 48000, 2);
	// Four samples of two bytes behind the header make 44 + 8 = 52. The length is given because
	// the text holds zero bytes, at the first of which the string would otherwise end.
	EXPECT_EQ(bytes, std::string("RIFF\x2c\0\0\0WAVEfmt \x10\0\0\0\1\0\2\0\x80\xbb\0\0\0\xee\2\0\4\0\x10\0"
	                             "data\x08\0\0\0\1\0\xfe\xff\0\1\0\0", 52));
}
