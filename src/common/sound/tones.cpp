/*
 * Two synthesizers that add up tones in a buffer of doubles and turn it into 16-bit samples. Each
 * `render` sizes the buffer by the tone that ends last plus a short tail, mixes the tones in one
 * by one, and leaves loudness to `clip_of`. Overlapping tones may pass 1 in the buffer, since the
 * gain is only chosen once the peak is known.
 */
#include "src/common/sound/tones.h"

#include "engine/base/random.h"

namespace {

constexpr int RATE = Tones::RATE;
constexpr double TAIL = 0.03, ATTACK = 0.003;  // seconds
constexpr double LEAST_HZ = 40;
constexpr double FULL = 32000;
constexpr double BLIP_LEAST_HZ = 30, BLIP_TAIL = 0.02, BLIP_ATTACK = 0.002, BLIP_PEAK = 0.95, SILENT = 0.0001;
constexpr uint64_t NOISE_SEED = 77;
constexpr uint32_t BLIP_NOISE_SEED = 7919;

using Tone = Tones::Tone;

void mix(const Tone& tone, std::vector<double>& samples, Random& dice) {
	// The end pitch has a floor: 100 Hz with a glide of -80 ends at 40, not 20. `follow` is the
	// share by which the noise filter nears each new random value; a lower `hz` makes it slower
	// and duller.
	const double end_hz = std::max(LEAST_HZ, tone.hz + tone.glide), follow = 1 - std::exp(-TAU * tone.hz / RATE);
	const size_t first = static_cast<size_t>(tone.start * RATE), count = static_cast<size_t>(tone.seconds * RATE);
	double phase = 0, low = 0;
	for (size_t i = 0; i < count; ++i) {
		const double u = static_cast<double>(i) / static_cast<double>(count);
		phase += TAU * lerp(tone.hz, end_hz, u) / RATE;
		double value = std::sin(phase);
		if (tone.kind == Tones::SOFT) value += 0.25 * std::sin(3 * phase) + 0.08 * std::sin(5 * phase);
		if (tone.kind == Tones::NOISE) value = 2 * (low += follow * (dice.real(-1, 1) - low));
		// Rises over 3 ms, about 66 samples, to avoid a click, and falls as a square: a quarter is
		// left halfway through.
		const double envelope = std::min(1.0, static_cast<double>(i) / (ATTACK * RATE)) * (1 - u) * (1 - u);
		if (first + i < samples.size()) samples[first + i] += value * envelope * tone.volume;
	}
}

// Where a wave stands after a share of its period.
double wave_at(Blips::Wave wave, double at) {
	switch (wave) {
	case Blips::SQUARE: return at < 0.5 ? 1 : -1;
	case Blips::SAW: return 2 * at - 1;
	case Blips::SINE: return std::sin(TAU * at);
	default: return 4 * std::abs(at - 0.5) - 1;
	}
}

void mix(const Blips::Blip& blip, size_t place, std::vector<double>& samples) {
	// Pitch and loudness change by factors, not by steps: 440 Hz with a glide of 440 has a `rise`
	// of 2 and passes 622 Hz halfway. `fall` brings any volume down to SILENT at the end.
	const double rise = std::max(BLIP_LEAST_HZ, blip.hz + blip.glide) / blip.hz, fall = SILENT / blip.volume;
	const size_t first = static_cast<size_t>(blip.start * RATE), count = static_cast<size_t>(blip.seconds * RATE);
	const bool noise = blip.wave == Blips::NOISE;
	// The place in the list seeds the noise, so two noise blips in one clip differ, and moving one
	// changes its sound.
	uint32_t seed = BLIP_NOISE_SEED * static_cast<uint32_t>(place + 1);
	// Noise starts with a full period so that its first sample already draws a value.
	double phase = noise ? 1 : 0, value = 0;
	for (size_t i = 0; i < count && first + i < samples.size(); ++i) {
		const double u = static_cast<double>(i) / static_cast<double>(count);
		phase += blip.hz * std::pow(rise, u) / RATE;
		if (noise && phase >= 1) {
			seed = (seed * 1103515245u + 12345u) & 0x7FFFFFFF;
			value = seed / 1073741823.5 - 1;
		}
		phase -= std::floor(phase);
		if (!noise) value = wave_at(blip.wave, phase);
		samples[first + i] += value * blip.volume * std::pow(fall, u) * std::min(1.0, static_cast<double>(i) / (BLIP_ATTACK * RATE));
	}
}

}  // namespace

ClipRef Tones::clip_of(const std::vector<double>& samples, double wanted_peak, double gain_cap, int rate) {
	// Starting above zero keeps the division below defined for an empty or silent mix.
	double peak = SILENT;
	for (double sample : samples) peak = std::max(peak, std::abs(sample));
	// A peak of 0.3 would need a gain of 3 to reach 0.9; the cap of 1.6 leaves it at 0.48.
	const double gain = std::min(gain_cap, wanted_peak / peak);
	std::vector<int16_t> made(samples.size());
	std::ranges::transform(samples, made.begin(), [&](double sample) { return static_cast<int16_t>(clamped(sample * gain, -1, 1) * FULL); });
	return std::make_shared<Clip>(std::move(made), rate);
}

ClipRef Tones::render(std::span<const Tone> tones) {
	double seconds = 0;
	for (const Tone& tone : tones) seconds = std::max(seconds, tone.start + tone.seconds + TAIL);
	std::vector<double> samples(static_cast<size_t>(seconds * RATE));
	// One generator runs through all the tones, so an added noise tone changes the noise after it.
	Random dice(NOISE_SEED);
	for (const Tone& tone : tones) mix(tone, samples, dice);

	return clip_of(samples);
}

ClipRef Blips::render(std::span<const Blip> blips) {
	double seconds = 0;
	for (const Blip& blip : blips) seconds = std::max(seconds, blip.start + blip.seconds + BLIP_TAIL);
	std::vector<double> samples(static_cast<size_t>(seconds * RATE));
	for (size_t place = 0; place < blips.size(); ++place) mix(blips[place], place, samples);
	return Tones::clip_of(samples, BLIP_PEAK, GAIN_CAP);
}
