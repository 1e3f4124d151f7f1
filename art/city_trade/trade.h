#pragma once

#include "art/town/site.h"

// Shops by neighbourhood, and works; by level 1 to 3, two of each.
namespace Trade {
void plain_shop(Plot& plot, int level, bool second);
void river_shop(Plot& plot, int level, bool second);
void works_shop(Plot& plot, int level, bool second);
void works(Plot& plot, int level, bool second);
}  // namespace Trade
