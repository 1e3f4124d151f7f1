#pragma once

#include "engine/sound/clip.h"

#include <span>

// The synthesizer that the games' sounds are made with: a sound is a short list of tones that may overlap.
class Tones {
public:
	static constexpr int RATE = 22050;       // samples a second
	static constexpr double GAIN_CAP = 1.6;  // quiet mixes are raised by this much and no more

	enum Kind {
		SINE,
		NOISE,  // `hz` is where it gets dull
		SOFT,   // a sine with a little more body
	};
	struct Tone {
		double hz, seconds, volume;
		double glide = 0;  // Hz, added by its end
		double start = 0;  // seconds into the clip
		Kind kind = SINE;
	};
	// The same tones always give the same samples. On any thread.
	static ClipRef render(std::span<const Tone> tones);
	// What any synthesizer mixed, as loud as that peak, unless it would have to be raised by more than the cap.
	static ClipRef clip_of(const std::vector<double>& samples, double peak = 0.9, double gain_cap = GAIN_CAP, int rate = RATE);
};

// The other one: plain waves that start at once and fade, as small old toys play them.
class Blips {
public:
	static constexpr double GAIN_CAP = 8.5;

	enum Wave {
		TRIANGLE, SQUARE, SAW, SINE,
		NOISE,  // a new value `hz` times a second
	};
	struct Blip {
		double hz, seconds, volume;
		double glide = 0;  // Hz, added by its end
		double start = 0;  // seconds into the clip
		Wave wave = TRIANGLE;
	};
	static ClipRef render(std::span<const Blip> blips);
};
