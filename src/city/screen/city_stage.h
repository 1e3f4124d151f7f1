#pragma once

#include "src/city/rules/city_world.h"
#include "src/city/screen/town_keeper.h"
#include "src/city/sound/city_sfx.h"
#include "src/city/view/city_view.h"
#include "src/common/haptics.h"
#include "src/online/arcade_client.h"

// What the parts of the town's screen act on.
struct CityStage {
	CityWorld& town;
	TownKeeper& keeper;
	CityView& view;
	CitySfx& sfx;
	ArcadeClient* const client;  // null where there is none
	const bool autoplay;
	const std::string host;  // whose town is visited; empty at home

	bool visiting() const { return !host.empty(); }
	bool may_visit() const { return keeper.owns && client && client->is_linked(); }

	// In the hand and in the ear at once. Without a clip it is the one that goes with the buzz.
	void feel(std::string_view effect, std::string_view clip = "") const {
		if (autoplay) return;
		Haptics::play(effect);
		if (clip.empty()) clip = effect == "special" ? "rank" : effect == "warn" ? "omen_sky" : effect == "shock" ? "thunder" : effect;
		sfx.play(std::string(clip));
	}
};
