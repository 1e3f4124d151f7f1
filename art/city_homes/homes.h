#pragma once

#include "art/town/site.h"

// Homes of a neighbourhood, by level 1 to 3; there are two of each.
namespace Homes {
void plain(Plot& plot, int level, bool second);
void river(Plot& plot, int level, bool second);
void woods(Plot& plot, int level, bool second);
void works(Plot& plot, int level, bool second);
void park(Plot& plot, int level, bool second);
}  // namespace Homes
