#pragma once

#include "engine/geometry/picture.h"

// What the pantry is painted with.
namespace PantryArt {
Picture pantry();
}
