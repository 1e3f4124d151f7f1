#pragma once

#include "src/common/sound/clip_player.h"

// The pantry's sounds.
class WordsSfx : public ClipPlayer {
public:
	WordsSfx();

	static std::vector<std::string> names();
	// Null for a name that it doesn't know.
	static ClipRef render_named(const std::string& clip);
};
