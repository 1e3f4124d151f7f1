#pragma once

#include "engine/base/maths.h"

#include <array>
#include <functional>
#include <vector>

// One side of a coin before it is pictures: at every pixel how high the metal stands, and what it is
// there. Places count from the middle, x to the right and y up; the coin's edge is 1 away.
class Face {
public:
	static constexpr int SIDE = 256;
	static constexpr double DISC = 0.96;   // the coin's share of the tile's width
	static constexpr double PIXEL = 2 / (SIDE * DISC);
	static constexpr int FINE = 3;         // samples along each side of a pixel
	static constexpr double FIELD = 0.3;   // height of the plain ground

	struct Spot {
		float height = FIELD;
		Vec3 color{1.0f, 0.73f, 0.27f};
		float metal = 1, rough = 0.3f, emit = 0;

		Spot& operator+=(const Spot& o);
		Spot operator*(float by) const;
	};

	double relief = 3.6;  // how steep a step of height is
	Spot& at(int x, int y) { return spots_[y * SIDE + x]; }
	const Spot& at(int x, int y) const { return spots_[y * SIDE + x]; }

	// Where a sample lies; those of a pixel are FINE times finer.
	static Vec2 place(double x, double y);
	// Each pixel is the mean of its samples.
	static Face painted(const std::function<Spot(const Vec2&)>& spot);

private:
	std::vector<Spot> spots_ = std::vector<Spot>(SIDE * SIDE);
};

// The faces of the game's coins, by their tiles in the atlas.
namespace Faces {
constexpr int FIRST_PRIZE = 6, LAST_PRIZE = 27, COUNT = 36;
Face coin(int tile);     // all but the prizes
Face prize(int animal);  // by its place in the list of prizes
}  // namespace Faces
