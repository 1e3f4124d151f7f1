#include "src/common/sound/tones.h"

#include "engine/base/random.h"

namespace {

constexpr int RATE = Tones::RATE;
constexpr double TAIL = 0.03, ATTACK = 0.003;  // seconds
constexpr double LEAST_HZ = 40;
constexpr double PEAK = 0.9, FULL = 32000;
constexpr double BLIP_LEAST_HZ = 30, BLIP_TAIL = 0.02, BLIP_ATTACK = 0.002, BLIP_PEAK = 0.95, SILENT = 0.0001;
constexpr uint64_t NOISE_SEED = 77;

using Tone = Tones::Tone;

void mix(const Tone& tone, std::vector<double>& samples, Random& dice) {
	const double end_hz = std::max(LEAST_HZ, tone.hz + tone.glide), follow = 1 - std::exp(-TAU * tone.hz / RATE);
	const size_t first = static_cast<size_t>(tone.start * RATE), count = static_cast<size_t>(tone.seconds * RATE);
	double phase = 0, low = 0;
	for (size_t i = 0; i < count; ++i) {
		const double u = static_cast<double>(i) / static_cast<double>(count);
		phase += TAU * lerp(tone.hz, end_hz, u) / RATE;
		double value = std::sin(phase);
		if (tone.kind == Tones::SOFT) value += 0.25 * std::sin(3 * phase) + 0.08 * std::sin(5 * phase);
		if (tone.kind == Tones::NOISE) value = 2 * (low += follow * (dice.real(-1, 1) - low));
		const double envelope = std::min(1.0, static_cast<double>(i) / (ATTACK * RATE)) * (1 - u) * (1 - u);
		if (first + i < samples.size()) samples[first + i] += value * envelope * tone.volume;
	}
}

void mix(const Blips::Blip& blip, std::vector<double>& samples) {
	const double rise = std::max(BLIP_LEAST_HZ, blip.hz + blip.glide) / blip.hz, fall = SILENT / blip.volume;
	const size_t first = static_cast<size_t>(blip.start * RATE), count = static_cast<size_t>(blip.seconds * RATE);
	double phase = 0;
	for (size_t i = 0; i < count && first + i < samples.size(); ++i) {
		const double u = static_cast<double>(i) / static_cast<double>(count);
		phase += blip.hz * std::pow(rise, u) / RATE;
		const double at = phase - std::floor(phase);
		const double value = blip.wave == Blips::SQUARE ? (at < 0.5 ? 1 : -1) : blip.wave == Blips::SAW ? 2 * at - 1 : 4 * std::abs(at - 0.5) - 1;
		samples[first + i] += value * blip.volume * std::pow(fall, u) * std::min(1.0, static_cast<double>(i) / (BLIP_ATTACK * RATE));
	}
}

// As loud as that peak, unless it would have to be raised by more than the cap.
ClipRef clip_of(const std::vector<double>& samples, double wanted_peak, double gain_cap) {
	double peak = SILENT;
	for (double sample : samples) peak = std::max(peak, std::abs(sample));
	const double gain = std::min(gain_cap, wanted_peak / peak);
	std::vector<int16_t> made(samples.size());
	std::ranges::transform(samples, made.begin(), [&](double sample) { return static_cast<int16_t>(clamped(sample * gain, -1, 1) * FULL); });
	return std::make_shared<Clip>(std::move(made), RATE);
}

}  // namespace

ClipRef Tones::render(std::span<const Tone> tones) {
	double seconds = 0;
	for (const Tone& tone : tones) seconds = std::max(seconds, tone.start + tone.seconds + TAIL);
	std::vector<double> samples(static_cast<size_t>(seconds * RATE));
	Random dice(NOISE_SEED);
	for (const Tone& tone : tones) mix(tone, samples, dice);

	return clip_of(samples, PEAK, GAIN_CAP);
}

ClipRef Blips::render(std::span<const Blip> blips) {
	double seconds = 0;
	for (const Blip& blip : blips) seconds = std::max(seconds, blip.start + blip.seconds + BLIP_TAIL);
	std::vector<double> samples(static_cast<size_t>(seconds * RATE));
	for (const Blip& blip : blips) mix(blip, samples);
	return clip_of(samples, BLIP_PEAK, GAIN_CAP);
}
