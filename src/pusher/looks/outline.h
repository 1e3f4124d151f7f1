#pragma once

#include "src/pusher/rules/coin.h"

#include <vector>

// How far a coin or a prize reaches as it is drawn. What collides of a prize is not all that one sees of it.
class Outline {
public:
	Outline(Coin::Kind kind, int thing, double size);
	explicit Outline(const Coin& coin) : Outline(coin.kind, coin.thing, coin.thing_size) {}

	// From its origin, turned so.
	double reach(const Basis& turn, const Vec3& way) const;

private:
	Vec3 half_;  // a coin's
	const std::vector<Vec3>* corners_ = nullptr;  // a prize's
	double scale_ = 1;
};
