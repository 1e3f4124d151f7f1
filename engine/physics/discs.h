#pragma once

#include "engine/physics/collide.h"

// Coins lie on each other and side by side, nearly parallel, most of the time. For these pairs
// the contact follows at once from where they are.
enum class Lying { NO, APART, TOUCHING };  // NO: one leans too much for this
Lying lying_discs(const Placed& a, const Placed& b, const Approach& approach, Manifold& contact);

// A coin over a flat face, which it touches first at the given point; it may lie on a box, but leans on
// another coin. False when it sticks out beyond a box's edges.
bool disc_on_face(const Placed& disc, const Placed& below, const Nearest& line, float reach, Manifold& contact);
