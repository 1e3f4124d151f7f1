#include "engine/base/random.h"
#include "src/common/sound/tones.h"
#include "src/dig/sound/dig_moods.h"
#include "src/dig/sound/endless.h"

// The three clips of a mood.

using Mood = DigMoods::Mood;
using Instrument = DigMoods::Instrument;

static constexpr double PEAK = 0.7;
static constexpr int PAD_RATE = 4000, RATE = 11025;  // samples a second; pads are dull

// How closely a filter follows its input that lets pass what is below `hz`.
static double follow(double hz, int rate) { return 1 - std::exp(-TAU * hz / rate); }
static double fading(double seconds, double t) { return std::exp(-t / seconds); }
static ClipRef packed(const std::vector<double>& samples) { return Tones::clip_of(samples, PEAK, 1e4, RATE); }

// Whole waves only, so that it goes round.
static ClipRef render_pad(const Mood& mood) {
	constexpr int SECONDS = 10, COUNT = PAD_RATE * SECONDS;
	std::vector<double> samples = Endless::noise(static_cast<uint64_t>(11 + mood.root), COUNT, PAD_RATE, {{follow(400, PAD_RATE), 6 * mood.breath}});
	const auto add = [&](double hz, double volume) {
		const double turn = TAU * std::round(hz * SECONDS) / COUNT;
		for (int i = 0; i < COUNT; ++i) samples[i] += volume * std::sin(turn * i);
	};
	for (const DigMoods::Partial& partial : mood.pad) add(mood.root * partial.ratio * std::exp2(partial.more / 1200), partial.volume);
	const DigMoods::Partial& first = mood.pad.front();
	if (mood.shimmer > 0) add(mood.root * first.ratio * (1 + mood.shimmer), 0.6 * first.volume);
	for (int i = 0; i < COUNT; ++i) samples[i] *= 1 + 0.12 * std::sin(TAU * 2 * i / COUNT);
	return Endless::clip_of(samples, PEAK, PAD_RATE);
}

static double bend(const Instrument& how, double t) { return how.bend > 0 ? 1 + how.bend * fading(0.05, t) : 1 - how.bend * std::min(1.0, t / 0.5); }

static ClipRef render_melody(const Mood& mood) {
	const Instrument& how = mood.melody;
	const double hz = mood.root * std::exp2(mood.octave);
	const int count = static_cast<int>(how.seconds * RATE), echo_after = static_cast<int>(how.echo_after * RATE);
	std::vector<double> samples(count);
	Random dice(static_cast<uint64_t>(29 + hz));
	double turn = 0, low = 0;
	for (int i = 0; i < count; ++i) {
		const double t = static_cast<double>(i) / RATE;
		turn += TAU * hz * bend(how, t) / RATE;
		for (const DigMoods::Partial& partial : how.partials) samples[i] += partial.volume * fading(partial.more, t) * std::sin(partial.ratio * turn);
		low += follow(1500, RATE) * (dice.real(-1, 1) - low);
		samples[i] += 3 * how.strike * fading(0.05, t) * low;
		samples[i] *= std::min(1.0, t / how.attack);
	}
	for (int i = count - 1; echo_after > 0 && i >= echo_after; --i) samples[i] += how.echo * samples[i - echo_after];
	constexpr int FADE = RATE / 20;
	for (int i = 0; i < FADE; ++i) samples[count - 1 - i] *= static_cast<double>(i) / FADE;
	return packed(samples);
}

// A thump that drops to its pitch.
static ClipRef render_pulse(const Mood& mood) {
	constexpr int COUNT = RATE / 2, FADE = 400;
	std::vector<double> samples(COUNT);
	Random dice(static_cast<uint64_t>(41 + mood.pulse));
	double turn = 0, low = 0;
	for (int i = 0; i < COUNT; ++i) {
		const double t = static_cast<double>(i) / RATE;
		turn += TAU * mood.pulse * (1 + 1.6 * fading(0.04, t)) / RATE;
		low += follow(600, RATE) * (dice.real(-1, 1) - low);
		samples[i] = std::sin(turn) * fading(0.13, t) + 3 * mood.fuzz * fading(0.06, t) * low;
		samples[i] *= std::min(1.0, t / 0.004) * std::min(1.0, static_cast<double>(COUNT - i) / FADE);
	}
	return packed(samples);
}

DigMoods::Clips DigMoods::render(int mood) {
	const Mood& how = all()[mood];
	return {render_pad(how), render_melody(how), how.pulse > 0 ? render_pulse(how) : nullptr};
}

Pitch DigMoods::step(const std::vector<int>& scale, int i) {
	const int count = static_cast<int>(scale.size());
	return Pitch::semitones(scale[i % count] + 12 * (i / count));
}
