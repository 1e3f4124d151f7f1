#pragma once

#include "src/common/sound/clip_player.h"

// The town's sounds. The screen plays what happens; the weather is heard by itself.
class CitySfx : public ClipPlayer {
public:
	CitySfx();

	double rain = 0;     // 0 to 1: how near a storm or a flood is
	bool ducks = false;  // on the roads. In fair weather without them birds sing.

	static std::vector<std::string> names();
	// Null for a name that it doesn't know.
	static ClipRef render_named(const std::string& clip);

private:
	class Weather;
};
