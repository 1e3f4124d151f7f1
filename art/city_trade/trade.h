#pragma once

#include "art/town/site.h"

// Shops by neighbourhood, and works.
namespace Trade {
Levels plain_shop();
Levels river_shop();
Levels works_shop();
Levels works();
}  // namespace Trade
