#pragma once

#include "engine/tree/node.h"

// Hears a mouse's wheel for the control that it stands in. Whoever lies in front is asked first, then what that stands in.
class Wheel : public Node {
public:
	// `notches`: to the right and away from the hand are above 0. False passes them on.
	using Turn = std::function<bool(const Vec2& on_page, const Vec2& notches)>;
	explicit Wheel(Turn turn) : Node("Wheel"), turn(std::move(turn)) {}

	const Turn turn;
};
