#pragma once

#include "engine/tree/tree.h"

// How long pictures take, by the real time: games slow theirs down at will. Only those that follow each other count. Where
// nothing moves, a page lies over the game or the app is away, frames say nothing about it.
class PictureTimer {
public:
	// In each frame of a node: the seconds that the last picture took; 0 where this one doesn't follow it.
	double frame(const Tree& tree);
	void forget() { last_ = -1; }  // the app was away: no frame tells of that

private:
	int64_t last_ = -1;  // when the last picture's frame began
	uint64_t frame_ = 0, asked_ = 0;
};
