#pragma once

#include "surprises.h"

namespace Pieces {
// The face that the pusher makes: two eyes, so far open (0 to 1), with pupils so wide.
void stare(Diorama& scene, double open, double pupil);
}  // namespace Pieces
