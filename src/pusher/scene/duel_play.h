#pragma once

#include "engine/tree/node.h"

#include <functional>

class ArcadeClient;
class Hud;
class Run;

// The referee of a duel on this phone: counts down, lets coins count while it runs, tells the other phone, and
// shows both counts. Whoever offers duels says how it is made; where nobody does, there are none.
class DuelPlay : public Node {
public:
	inline static std::function<std::unique_ptr<DuelPlay>(ArcadeClient& client, Run& run, Hud& hud)> make_for;

	enum Phase { COUNTDOWN, RUNNING, ENDING, DONE };
	Phase phase = COUNTDOWN;
	Signal<const Map&> finished;  // the service's record of the duel

	DuelPlay() : Node("DuelPlay") {}
	virtual bool can_play() const = 0;
	virtual void leave() = 0;  // gives the final count
};
