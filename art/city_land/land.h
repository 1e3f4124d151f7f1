#pragma once

#include "art/town/site.h"

// What the town stands on and among.
namespace Land {
// Repeats without a seam every two tiles.
std::vector<Painting> grounds();
std::vector<Site> woods();
std::vector<Site> shore();
std::vector<Site> ducks();
}  // namespace Land
