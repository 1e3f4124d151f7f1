#pragma once

#include "surprises.h"

namespace Pieces {
// The face that the pusher makes: two eyes with pupils so wide, wide open or hardly.
void stare(Diorama& scene, bool open, double pupil);
}  // namespace Pieces
