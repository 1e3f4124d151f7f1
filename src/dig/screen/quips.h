#pragma once

#include <string_view>

// What the dig has to say about what happens all the time: a few lines for each occasion. One count goes through all of
// them, whatever the occasion.
class Quips {
public:
	// "full" takes a find's name, "cache" the money in it.
	std::string_view next(std::string_view occasion);
	int next_turn() { return ++turn_; }  // for who picks from lines of his own

private:
	int turn_ = 0;
};
