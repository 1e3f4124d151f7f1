#pragma once

#include "relief.h"

#include "engine/base/random.h"

// What sticks in the ground, more than once.
namespace Bits {
// Rounded by water or by nothing: `wild` 0 to 1.
void stone(Relief& ground, const Vec2& at, double size, const Color& color, Random& random, double wild = 0.4, double gloss = 0.15);
// A thread of the ground that winds along; it grows thinner toward its end.
struct Thread {
	double length, radius;
	Color color;
	double wind = 1;    // how much it turns
	double gloss = 0.2;
	double rings = 0;   // to a tile, as worms have
	double level = 0.08;  // how high it lies
};
void thread(Relief& ground, Vec2 at, double angle, const Thread& thread, Random& random);
void bone(Relief& ground, const Vec2& at, double length, double angle, const Color& color);
void rib(Relief& ground, const Vec2& at, double radius, double angle, const Color& color);
// Six-sided, seen from the side, with a point.
void crystal(Relief& ground, const Vec2& at, double length, double angle, const Color& color, double glow);
Vec2 anywhere(Random& random, int tiles);
}  // namespace Bits
