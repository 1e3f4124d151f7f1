#pragma once

#include "engine/geometry/picture.h"

// What the dig's supply yard is painted with: its board, its museum, and the samples that hang in the garage.
namespace Yard {
Picture jar();  // a bell jar on its foot; what is shown stands in the glass
Picture shelf();
Picture wall();
Picture sign();
Picture garage();

// By their rows in DigData's tables.
Picture paint(int which);  // on a small rig
Picture horn(int which);
Picture mark(int which);
}  // namespace Yard
