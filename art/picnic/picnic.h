#pragma once

#include "art/paint/atlas.h"
#include "art/paint/diorama.h"

// The pictures of the picnic. Everything on the lawn stands in one afternoon sun and is seen from the same height, by
// parallel rays, so that it may stand anywhere.
namespace Lawn {
constexpr double CELL = 160;  // pixels of a cell on the sharpest phones
constexpr double HEIGHT = 40;  // degrees above the horizon, from which one looks down

// A square of so many cells, around a point of the scene; `tall` is how much of the scene it shows.
Picture shot(Diorama& scene, double cells, const Vec3& middle, double tall);

// A white disc that fades toward its rim, for shadows and smoke.
Picture haze();

// The ground is painted as it lies: so many cells across and down, at `sharp` pixels a cell.
Picture ground(Diorama& scene, const Vec2& cells, double sharp, int samples);
// Where a place on the lawn stands in that scene: what lies on the ground looks shorter from above.
Vec3 on_ground(const Vec2& at);

Painted bugs();
Painted towers();
Painted things();
Picture lawn();
Picture dirt();
Picture verge();
Picture turf();
Picture sign();
Picture crumb_jar();
}  // namespace Lawn
