#pragma once

#include "src/dig/game/state/dig_mine.h"

// The shortest way up through air and water, and what it costs.
class DigWayHome {
public:
	explicit DigWayHome(const DigMine& mine) : mine_(mine) {}

	const std::vector<Vec2>& find();  // to the store, or as far up as it goes
	bool blocked() const { return blocked_; }
	double fuel() const;                             // litres to the store, walled off or not
	std::vector<std::string_view> ways_out() const;  // of a blocked one: ids of items, then "tow"

private:
	const DigMine& mine_;
	std::vector<Vec2> way_;
	bool blocked_ = false;
	std::vector<int> mark_, from_, queue_;  // by tile, kept from search to search
	int search_ = 0;

	void climb();
};
