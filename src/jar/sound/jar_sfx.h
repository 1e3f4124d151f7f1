#pragma once

#include "src/common/sound/clip_player.h"
#include "src/common/sound/tones.h"

// The jar's sounds. Every beast has a voice ("voice0" to "voice10") and pops deeper the bigger it is ("pop1" to
// "pop10"); a chain climbs a scale ("chain2" to "chain8").
class JarSfx : public ClipPlayer {
public:
	using Tone = Tones::Tone;
	static constexpr int CHAIN_MAX = 8;

	JarSfx();

	// Numbers beyond a series' ends are held to them.
	static std::vector<Tone> pop_tones(int tier);
	static std::vector<Tone> voice_tones(int tier);
	static std::vector<Tone> chain_tones(int step);
	// Null for a name that it doesn't know.
	static ClipRef render_named(const std::string& clip);
	static std::vector<std::string> all_names();
};
