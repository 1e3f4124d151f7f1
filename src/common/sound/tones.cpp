#include "src/common/sound/tones.h"

#include "engine/base/random.h"

namespace {

constexpr int RATE = Tones::RATE;
constexpr double TAIL = 0.03, ATTACK = 0.003;  // seconds
constexpr double LEAST_HZ = 40;
constexpr double PEAK = 0.9, FULL = 32000;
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

}  // namespace

ClipRef Tones::render(std::span<const Tone> tones) {
	double seconds = 0;
	for (const Tone& tone : tones) seconds = std::max(seconds, tone.start + tone.seconds + TAIL);
	std::vector<double> samples(static_cast<size_t>(seconds * RATE));
	Random dice(NOISE_SEED);
	for (const Tone& tone : tones) mix(tone, samples, dice);

	double peak = 0.0001;
	for (double sample : samples) peak = std::max(peak, std::abs(sample));
	const double gain = std::min(GAIN_CAP, PEAK / peak);
	std::vector<int16_t> made(samples.size());
	std::ranges::transform(samples, made.begin(), [&](double sample) { return static_cast<int16_t>(clamped(sample * gain, -1, 1) * FULL); });
	return std::make_shared<Clip>(std::move(made), RATE);
}
