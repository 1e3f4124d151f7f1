#pragma once

#include "engine/sound/player.h"

#include <span>

// Players that take turns: an idle one plays, else the least important sound gives way, the oldest first. All games
// share this rule of who gives way where voices run short.
class Voices {
public:
	// How much a sound matters. Jingles are only cut by jingles.
	enum Prio { AMBIENT, NORMAL, MOMENT };

	void make(Node& owner, int count);
	int count() const { return static_cast<int>(players_.size()); }
	// False when everything that plays matters more.
	bool play(const ClipRef& clip, Db volume, Pitch pitch, Prio prio);
	void stop();

	struct Taken {
		bool busy = false;
		Prio prio = AMBIENT;
		int serial = 0;  // higher ones began later
	};
	// The place of the voice that a new sound takes; -1: none.
	static int pick_voice(std::span<const Taken> voices, Prio want);

private:
	std::vector<Ref<Player>> players_;
	std::vector<Taken> taken_;
	int serial_ = 0;
};
