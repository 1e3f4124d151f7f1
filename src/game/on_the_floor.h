#pragma once

#include "engine/tree/node.h"

#include <string>
#include <vector>

class ArcadeClient;

// What the arcade floor asks of a game, and nothing more: its cabinet's figure and line, and how it opens. Each game's
// folder offers one (src/pusher/scene/on_the_floor.h), and src/floor/cabinets.cpp lists them.
struct OnTheFloor {
	const char* game;                         // by the name that all know it by: see Games
	std::unique_ptr<Node> (*open)();          // its scene
	int64_t (*best)();                        // the figure in the corner, from its save; 0: none yet
	std::string (*line)(const ArcadeClient*);  // at the foot; read anew whenever the floor wakes
	bool daily = false;                       // the line is what today holds, and stands in stronger letters
	// What the scene's first frame would have to wait for; the floor moves meanwhile.
	std::vector<std::string> (*pictures)() = nullptr;  // assets
	Flow<> (*fetch)(Node& floor) = nullptr;            // and more
	// Whether one that was left open can still be carried on. Without this, its resume file tells by being there.
	bool (*waits)() = nullptr;
};
