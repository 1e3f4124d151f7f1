#pragma once

#include "src/sfx/clip_player.h"

#include <span>

// The stacking game's sounds, and the synthesizer that other games use as well: a sound is a short list of
// tones that may overlap.
class TallOrderSfx : public ClipPlayer {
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

	TallOrderSfx();

	static double note(int row);  // Hz; climbs with the rows of the well
	static std::vector<Tone> land_tones(int row);
	static std::vector<Tone> perfect_tones(int streak);
	// Null for a name that it doesn't know.
	static ClipRef render_named(const std::string& clip);
};
