/*
 * Makes noise whose end flows into its beginning, and wraps samples in a clip that loops over its
 * whole length.
 */
#include "src/dig/sound/endless.h"

#include "engine/base/random.h"
#include "src/common/sound/tones.h"

// The run is made seam samples too long, and the surplus is faded into the start. Sample 0 becomes
// sample count, the natural successor of the last one kept. Sine and cosine hold the power steady:
// halfway both are 0.71.
std::vector<double> Endless::noise(uint64_t seed, int count, int seam, std::initializer_list<Layer> layers) {
	Random dice(seed);
	std::vector<double> samples(count + seam), low(layers.size());
	for (double& sample : samples) {
		const double value = dice.real(-1, 1);
		for (size_t i = 0; const Layer& layer : layers) {
			low[i] += layer.follow * (value - low[i]);
			sample += layer.volume * low[i++];
		}
	}
	for (int i = 0; i < seam; ++i) {
		const double turn = TAU / 4 * i / seam;
		samples[i] = samples[i] * std::sin(turn) + samples[count + i] * std::cos(turn);
	}
	samples.resize(count);
	return samples;
}

ClipRef Endless::clip_of(const std::vector<double>& samples, double peak, int rate) {
	const ClipRef once = Tones::clip_of(samples, peak, 1e4, rate);
	return std::make_shared<Clip>(once->samples, rate, Clip::Loop{0, static_cast<int>(once->samples.size())});
}
