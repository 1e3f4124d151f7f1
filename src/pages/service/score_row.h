#pragma once

#include "engine/ui/boxes.h"

// How players stand, a row each: the place on a disc, the name, and what they reached.
namespace ScoreRow {
std::unique_ptr<Panel> disc(int64_t place);  // gold for the first
struct Entry {
	int64_t place = 0;  // 0: none is shown
	std::string name;
	std::string score, caption;
	bool own = false;   // this phone's player
};
void add(Node& list, const Entry& entry);
}  // namespace ScoreRow
