#pragma once

#include <string>

// Which run of which game it is, also after the process was killed in the middle of it. What a run wins and what it
// comes to are booked under this, and so only once: see Visit and SaveData.
struct RunId {
	std::string game;  // see Games
	std::string id;    // there is none like it
};
