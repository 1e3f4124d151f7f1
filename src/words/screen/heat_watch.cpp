#include "src/words/screen/heat_watch.h"

#include "engine/base/log.h"
#include "engine/geometry/screen.h"
#include "engine/geometry/world.h"
#include "src/common/display_rate.h"

#include <cstdio>

void HeatWatch::enter() {
	set_frames(Phone::here().is_android());
	before_ = World::scale;
	if (has_frames()) World::scale = cool_ = DisplayRate::scale_for(Screen::pixels);
}

void HeatWatch::leave() { World::scale = before_; }

void HeatWatch::frame(double delta) {
	if ((wait_ -= delta) > 0) return;
	wait_ = EVERY;
	const bool warm = DisplayRate::thermal_status() >= DisplayRate::WARM;
	if (std::exchange(warm_, warm) == warm) return;
	// From where it is: a phone that can't keep up is drawn coarser already.
	World::scale = std::min(cool_, warm ? World::scale * DisplayRate::WARM_SCALE : World::scale / DisplayRate::WARM_SCALE);
	char line[64];
	std::snprintf(line, sizeof line, "WORDS: phone is %s, 3D at %.2f", warm ? "warm" : "cool", World::scale);
	Log::line(line);
}
