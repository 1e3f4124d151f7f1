#pragma once

#include "surprises.h"

namespace Pieces {
// The face that is printed on a balloon of about 1.
void smile(Stuff& stuff, const Vec3& at);
}  // namespace Pieces
