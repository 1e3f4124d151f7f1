#pragma once

#include "engine/geometry/picture.h"

// The surveyor's board, and badges for the ways in which a claim can be twisted.
namespace Signs {
Picture survey();

Picture drowned();
Picture furnace();
Picture narrow();
Picture old_works();
Picture quiet();
}  // namespace Signs
