#pragma once

#include "art/paint/easel.h"

// The ground of the dig: its twelve strata, and what else fills a tile. src/dig/art/dig_art.h tells what lies where.
namespace Ground {
Picture stratum(int layer, int variant);
Picture fills();
}  // namespace Ground
