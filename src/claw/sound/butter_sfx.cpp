#include "src/claw/sound/butter_sfx.h"

#include "engine/base/random.h"
#include "src/common/sound/tones.h"

using Tone = ButterSfx::Tone;
using Notes = std::vector<double>;  // Hz

static constexpr uint64_t NOISE_SEED = 175;

// ---- What they are made of

// Clicks whose gaps grow or shrink, over the motor that makes them.
static std::vector<Tone> ratchet(int count, double first_gap, double last_gap, double hz, double volume) {
	std::vector<Tone> tones;
	double at = 0;
	for (int i = 0; i < count; ++i) {
		tones.push_back({.hz = hz * (0.9 + 0.2 * (i % 2)), .seconds = 0.014, .volume = volume, .start = at, .noise = 0.6, .bright = 0.7});
		at += lerp(first_gap, last_gap, i / (count - 1.0));
	}
	tones.push_back({.hz = 120, .seconds = at, .volume = 0.1, .buzz = 0.8, .hump = true});
	return tones;
}

static std::vector<Tone> fanfare(const Notes& run, const Notes& chord, double step, double hold) {
	std::vector<Tone> tones;
	double at = 0;
	for (double hz : run) {
		tones.push_back({.hz = hz, .seconds = 0.14, .volume = 0.4, .start = at, .buzz = 0.2});
		at += step;
	}
	for (double hz : chord) tones.push_back({.hz = hz, .seconds = hold, .volume = 0.34, .start = at, .buzz = 0.25});
	tones.push_back({.hz = 2 * chord.back(), .seconds = 0.8 * hold, .volume = 0.12, .start = at + 0.04});
	return tones;
}

// Hz, seconds, volume, start, glide, buzz, noise, bright, hump.
const SoundTable<Tone>& ButterSfx::table() {
	static const SoundTable<Tone> TABLE = {
		{"coin", {{3100, 0.04, 0.3, 0, 0, 0, 0.7, 0.9}, {1568, 0.14, 0.38, 0, 0, 0.15}, {2349, 0.18, 0.3, 0.07, 0, 0.1}, {2960, 0.2, 0.2, 0.14}}},
		{"credit", {{988, 0.12, 0.4, 0, 0, 0.1}, {1319, 0.12, 0.4, 0.09, 0, 0.1}, {1976, 0.34, 0.45, 0.18, 0, 0.1}}},
		{"whirr", {{96, 0.2, 0.32, 0, 6, 1, 0, 1, true}, {192, 0.2, 0.12, 0, 10, 0.6, 0, 1, true}, {70, 0.2, 0.08, 0, 0, 0, 0.8, 0.1, true}}},
		{"whine_up", {{150, 0.34, 0.3, 0, 430, 0.5, 0, 1, true}, {300, 0.34, 0.1, 0, 560, 0.2, 0, 1, true}}},
		{"whine_down", {{560, 0.4, 0.3, 0, -430, 0.5}, {1100, 0.3, 0.08, 0, -800}}},
		{"reel_down", ratchet(14, 0.07, 0.045, 1500, 0.28)},
		{"reel_up", ratchet(16, 0.035, 0.04, 2100, 0.25)},
		{"clunk", {{150, 0.12, 0.6, 0, -70, 0.8, 0.15}, {1900, 0.025, 0.35, 0, 0, 0, 1, 0.5}, {70, 0.16, 0.4, 0, -20}}},
		{"groan", {{330, 0.3, 0.42, 0, -30, 0.5, 0, 1, true}, {233, 0.55, 0.5, 0.28, -70, 0.5, 0, 1, true}}},
		{"slip", {{640, 0.4, 0.4, 0, -420, 0.2}, {90, 0.2, 0.25, 0.1, 0, 0, 0.6, 0.1}}},
		{"cloth", {{95, 0.13, 0.7, 0, -35}, {200, 0.1, 0.5, 0, 0, 0, 1, 0.07}}},
		{"creak", {{260, 0.4, 0.22, 0, 90, 0.9, 0, 1, true}, {340, 0.3, 0.15, 0.22, -60, 0.9, 0, 1, true}}},
		{"chute", {{80, 0.22, 0.8, 0, -28, 0.2}, {240, 0.08, 0.3, 0, 0, 0, 0.9, 0.25}, {1300, 0.03, 0.3, 0.13, 0, 0, 1, 0.6}, {110, 0.1, 0.35, 0.13, -30}}},
		{"win", {{523, 0.14, 0.45, 0, 0, 0.2}, {659, 0.14, 0.45, 0.09, 0, 0.2}, {784, 0.14, 0.45, 0.18, 0, 0.2}, {1047, 0.5, 0.5, 0.27, 0, 0.25},
		         {2093, 0.4, 0.18, 0.3}, {3136, 0.3, 0.1, 0.36}}},
		{"new", fanfare({523, 659, 784, 1047, 1319}, {1047, 1319, 1568}, 0.08, 0.55)},
		{"chase", fanfare({392, 523, 659, 784, 1047, 1319, 1568}, {1047, 1319, 1568, 2093}, 0.07, 0.8)},
		{"tick", {{1200, 0.03, 0.25}}},
		{"tap", {{700, 0.04, 0.3}}},
		{"best", fanfare({659, 880, 1319}, {880, 1319, 1760}, 0.11, 0.45)},
		{"over", {{392, 0.22, 0.45, 0, -30, 0.2}, {330, 0.22, 0.45, 0.2, -30, 0.2}, {262, 0.45, 0.5, 0.4, -40, 0.2}}},
	};
	return TABLE;
}

// ---- The synthesizer

static void mix(const Tone& tone, std::vector<double>& samples, Random& dice) {
	constexpr double LEAST_HZ = 40, ATTACK = 0.003;
	const double end_hz = std::max(LEAST_HZ, tone.hz + tone.glide);
	const size_t first = static_cast<size_t>(tone.start * Tones::RATE), count = static_cast<size_t>(tone.seconds * Tones::RATE);
	double phase = 0, hiss = 0;
	for (size_t i = 0; i < count; ++i) {
		const double u = static_cast<double>(i) / static_cast<double>(count), struck = std::min(1.0, static_cast<double>(i) / (ATTACK * Tones::RATE));
		phase += TAU * lerp(tone.hz, end_hz, u) / Tones::RATE;
		double wave = std::sin(phase) + tone.buzz * (std::sin(3 * phase) / 3 + std::sin(5 * phase) / 5 + std::sin(7 * phase) / 7);
		if (tone.noise > 0) {
			hiss += tone.bright * (dice.real(-1, 1) - hiss);
			wave = lerp(wave, hiss * (1 + 2 * (1 - tone.bright)), tone.noise);  // what is dull is raised
		}
		const double envelope = tone.hump ? std::sin(PI * u) : struck * (1 - u) * (1 - u);
		if (first + i < samples.size()) samples[first + i] += wave * envelope * tone.volume;
	}
}

ClipRef ButterSfx::render(std::span<const Tone> tones) {
	constexpr double TAIL = 0.03;
	double seconds = 0;
	for (const Tone& tone : tones) seconds = std::max(seconds, tone.start + tone.seconds + TAIL);
	std::vector<double> samples(static_cast<size_t>(seconds * Tones::RATE));
	Random dice(NOISE_SEED);
	for (const Tone& tone : tones) mix(tone, samples, dice);
	return Tones::clip_of(samples);
}

ClipRef ButterSfx::render_named(const std::string& clip) { return ::render_named(table(), clip, render); }

// ---- How they are played

static ClipPlayer::Set& sounds() {
	static ClipPlayer::Set set = [] {
		ClipPlayer::Set made{
			.label = "vuzaredadarod sounds",
			.voices = 8,
			.level = Db(-13),
			.names = names_of(ButterSfx::table()),
			.render = ButterSfx::render_named,
			.gaps = {{"cloth", 0.25}, {"tick", 0.2}, {"tap", 0.06}, {"creak", 0.3}, {"chute", 0.2}, {"clunk", 0.12}, {"whirr", 0}},
			.moments = {"win", "new", "chase", "best"},
			.ambient = {"tick", "tap", "cloth", "creak"},
			.hum = "whirr",
		};
		// A coin falls and the motor starts before the others can be ready.
		for (const char* name : {"coin", "tick", "tap", "whine_up", "whirr", "whine_down"}) made.made[name] = ButterSfx::render_named(name);
		return made;
	}();
	return set;
}

ButterSfx::ButterSfx() : ClipPlayer(sounds()) {}
