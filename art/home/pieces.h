#pragma once

#include "art/paint/diorama.h"

// What the machines are full of; several pictures show them.
namespace Pieces {
const Color GOLD(1.0, 0.78, 0.34), COPPER(0.98, 0.56, 0.36), SILVER(0.85, 0.88, 0.95);
// 1 wide, lying flat, with a star struck on both faces.
constexpr double COIN_THICK = 0.13;
void coin(Diorama& scene, const Color& metal, const Transform& place);

// A butter biscuit about 1 high that faces +z, with its letter iced on. A bitten one lacks a corner.
struct Bake {
	Color dough, baked, icing;
};
const Bake PALE{{0.98, 0.82, 0.55}, {0.74, 0.42, 0.16}, {0.36, 0.13, 0.06}};
const Bake DARK{{0.8, 0.5, 0.22}, {0.42, 0.2, 0.07}, {1, 0.96, 0.9}};
const Bake GOLDEN{{1, 0.72, 0.2}, {0.8, 0.38, 0.05}, {0.62, 0.05, 0.08}};
void biscuit(Diorama& scene, const char* letter, const Bake& bake, const Transform& place, bool bitten = false);

// A cluster of six-sided crystals that grows out of a rock, with the light they give.
void crystals(Diorama& scene, const Vec3& at, const Vec3& out, double size, const Color& color, uint64_t seed);

// Glowing blocks of the tower.
constexpr double BLOCK = 0.62, ROW = 0.56;
void block(Diorama& scene, const Color& color, double glow, const Transform& place);

// Grain that runs along x.
void wood(Stuff& stuff, const Vec3& at);
}  // namespace Pieces
