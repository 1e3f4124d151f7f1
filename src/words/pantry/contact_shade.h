#pragma once

#include "engine/geometry/drawn.h"

// The soft dark that gathers where something stands on a board.
namespace ContactShade {
// 1 wide and deep, for its owner to scale.
MeshNode& under(Node& thing);
}
