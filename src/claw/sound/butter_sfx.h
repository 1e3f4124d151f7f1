#pragma once

#include "src/common/sound/clip_player.h"
#include "src/common/sound/sound_table.h"

// The claw machine's sounds: motors, ratchets and fanfares from a synthesizer that buzzes.
class ButterSfx : public ClipPlayer {
public:
	struct Tone {
		double hz, seconds, volume;
		double start = 0;         // seconds into the clip
		double glide = 0;         // Hz, added by its end
		double buzz = 0;          // of its odd overtones
		double noise = 0;         // share of hiss
		double bright = 1;        // of that hiss, 0 to 1
		bool hump = false;        // swells and fades instead of being struck
	};

	ButterSfx();

	static const SoundTable<Tone>& table();
	static ClipRef render(std::span<const Tone> tones);
	// Null for a name that it doesn't know.
	static ClipRef render_named(const std::string& clip);
};
