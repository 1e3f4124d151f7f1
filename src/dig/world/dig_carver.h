#pragma once

#include "src/dig/world/dig_ground.h"

namespace DigCarver {
// The ground of a claim before anybody digs there. The last few are kept, so that coming back to one costs a copy.
// Main loop only; good until the next call.
const DigGround& ground(int64_t seed, int claim, int twist);
}  // namespace DigCarver
