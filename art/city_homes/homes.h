#pragma once

#include "art/town/site.h"

// Homes of a neighbourhood.
namespace Homes {
Levels plain();
Levels river();
Levels woods();
Levels works();
Levels park();
}  // namespace Homes
