#pragma once

#include "engine/sound/buses.h"
#include "engine/sound/clip.h"

#include <vector>

// One clip on its way to the ear, as its player wants it. The output, if there is one, makes it so
// at the next `Sound::step`; a player that lets go of it lets it run out.
struct Voice {
	ClipRef clip;
	const Bus* bus;
	Db volume;
	Pitch pitch;
	double at = 0;      // samples into the clip
	bool held = false;  // its time stands still
	bool cut = false;   // is to be silent now
	bool over = false;  // was heard to its end, which its player may not have counted to yet

	double factor() const { return from_db(volume) * bus->factor(); }
};

namespace Mix {
void add(const std::shared_ptr<Voice>& voice);
std::vector<std::shared_ptr<Voice>> voices();
// What is on of the master's effects.
std::optional<Reverb> reverb();
bool limited();
}  // namespace Mix
