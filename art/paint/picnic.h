#pragma once

#include "art/paint/felt.h"

// What a picnic is made of, for the pictures of its cabinet and of the game itself.
namespace Picnic {

// A checked cloth, for things that lie in the plane of x and z.
void gingham(Stuff& stuff, const Vec3& at);

// How much of the cake is still there, as an angle: TAU is all of it, the rest was eaten from the front.
void cake(Diorama& scene, const Vec3& at, double left = TAU);

// Both stand on their place. Stout ones are wider, no higher.
void mill(Diorama& scene, const Transform& at, double stout = 1);
void mustard(Diorama& scene, const Transform& at, double stout = 1);

// Where a foot is put besides its place at rest; the front pair is 0, the left side -1.
using Gait = std::function<Vec3(int pair, double side)>;
inline Vec3 stands(int, double) { return Vec3(0.0f); }
// Walks on, one round of steps from 0 to 1: three feet go while three stand.
Gait walks(double round, double reach = 0.22);

Felt ant(const Color& color, const Gait& gait = stands);

}  // namespace Picnic
