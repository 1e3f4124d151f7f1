#pragma once

#include "src/common/sound/clip_player.h"
#include "src/common/sound/tones.h"

// The stacking game's sounds.
class TallOrderSfx : public ClipPlayer {
public:
	using Tone = Tones::Tone;

	TallOrderSfx();

	static double note(int row);  // Hz; climbs with the rows of the well
	static std::vector<Tone> land_tones(int row);
	static std::vector<Tone> perfect_tones(int streak);
	// Null for a name that it doesn't know.
	static ClipRef render_named(const std::string& clip);
};
