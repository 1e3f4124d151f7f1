#pragma once

#include "engine/base/maths.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

// Tells what of a page stands still beneath all that moves. That much is drawn once and kept as a picture; when something
// in it changes now and then, only this place is drawn anew. What changes again and again is left out of it, with all that
// lies over it, until it has rested for a while.
class StillPage {
public:
	struct Item {
		uint64_t id;
		uint64_t look;  // another number whenever it looks different
		Rect box;       // around it, on the page
		bool still = false;  // the answer of `judge`
	};
	// Answers for each of a picture's items, from the back to the front, whether it stands still.
	void judge(std::vector<Item>& items);
	// Where the kept picture doesn't show yet what stands still; empty when it does everywhere.
	const Rect& stale() const { return stale_; }

private:
	struct Known {
		uint64_t look = 0, changed = 0, rests_from = 0, seen = 0;  // the last three are numbers of pictures
		// As the kept picture shows it, the back first.
		size_t place = 0;  // 0: not at all
		uint64_t shown_look = 0;
		Rect shown_box;
	};
	std::unordered_map<uint64_t, Known> known_;
	std::vector<uint64_t> kept_;  // the ids of items in the kept picture, the back first
	std::vector<Rect> moving_;
	Rect stale_;
	uint64_t pictures_ = 0;  // judged so far

	// Notes how an item looks now. True while it changes again and again, or lies over what does.
	bool update_motion(Known& known, const Item& item);
	void keep(Known& known, const Item& item, size_t place, size_t& last);
	void grow_stale(const Rect& by);
};
