#pragma once

#include "engine/physics/collide.h"

// Coins lie on each other and side by side, nearly parallel, most of the time. For these pairs
// the contact follows at once from where they are.
enum class Lying { NO, APART, TOUCHING };  // NO: one leans too much for this
Lying lying_discs(const Placed& a, const Placed& b, const Approach& approach, Manifold& contact);
