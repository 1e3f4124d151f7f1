#pragma once

#include "src/common/sound/clip_player.h"

// The town's sounds. The screen plays what happens; weather, streets and animals are heard by themselves.
class CitySfx : public ClipPlayer {
public:
	CitySfx();

	double rain = 0;     // 0 to 1: how near a storm or a flood is
	double bustle = 0;   // 0 to 1: how much goes on in the streets
	bool ducks = false;  // on the roads. In fair weather without them birds sing,
	bool night = false;  // or crickets

	static std::vector<std::string> names();
	// Null for a name that it doesn't know.
	static ClipRef render_named(const std::string& clip);

private:
	class Weather;
};
