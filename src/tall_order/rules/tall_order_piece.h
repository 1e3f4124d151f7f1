#pragma once

#include "engine/physics/body.h"

// A loose part of a row on its way down the well. The game makes and ages it; whoever draws it hangs the look below it.
class TallOrderPiece : public RigidBody {
public:
	static constexpr double FADE = 0.4;  // seconds in which it shrinks away

	TallOrderPiece(int row, double w, std::vector<Vec2> segments);

	const int row;  // from which it fell: its colour
	const double w;
	const std::vector<Vec2> segments;  // its blocks as in TallOrderGame::Row
	double age = 0;                    // seconds
	// How much of its size is still seen; its solid keeps all of it.
	double shown() const;

private:
	friend class TallOrderGame;
	Vec3 was_{0, 0, 0};  // its velocity a tick ago
	double bang_ = -1;   // when it was last heard to land
};
