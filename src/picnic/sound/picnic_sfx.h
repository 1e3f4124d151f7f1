#pragma once

#include "src/common/sound/clip_player.h"

// The picnic's sounds. What happens on the lawn is held back there where it would be heard too often.
class PicnicSfx : public ClipPlayer {
public:
	PicnicSfx();

	static std::vector<std::string> names();
	// Null for a name that it doesn't know.
	static ClipRef render_named(const std::string& clip);
};
