#pragma once

#include "engine/sound/clip.h"
#include "engine/sound/level.h"

#include <array>
#include <string_view>

// What the dig's music is made of. Every mood has three short clips, and all its notes are these at other speeds.
class DigMoods {
public:
	enum Role { PAD, MELODY, PULSE, ROLES };

	// The strata's come first, in their order.
	static constexpr int SURFACE = 12, PLUG = 13, COUNT = 14;

	struct Partial {
		double ratio, volume;  // of the root
		double more = 0;       // pads: cents off; notes: seconds until it has faded to a third
	};
	struct Instrument {
		std::vector<Partial> partials;
		double seconds;
		double bend = 0;     // above 0: drops into its pitch from so far above it; below: rises out of it
		double strike = 0;   // noise at its beginning
		double echo_after = 0, echo = 0;
		double attack = 0.003;  // seconds
	};
	struct Mood {
		std::string_view name;
		double root;             // Hz
		std::vector<int> scale;  // semitones
		std::vector<Partial> pad;
		double shimmer;  // how far the pad's twin is off
		double breath;   // noise in the pad
		Instrument melody;
		int octave;                    // of the melody above the root
		std::array<double, 2> every;   // seconds from note to note, the least and the most
		double rest;                   // the chance that a note is left out
		double pulse;                  // Hz; 0: none
		Db pulse_volume;
		double fuzz;                   // noise in the pulse
		Db volume;
	};
	static const std::array<Mood, COUNT>& all();

	// How much faster than the clip a step of the scale plays; above its end it goes on an octave higher.
	static Pitch step(const std::vector<int>& scale, int i);

	using Clips = std::array<ClipRef, ROLES>;
	// On any thread. Pads go round; the surface has no pulse.
	static Clips render(int mood);
};
