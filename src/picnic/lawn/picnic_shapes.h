#pragma once

#include "src/picnic/lawn/picnic_art.h"

// What stands in for a missing picture: things seen from above, drawn with a few discs and lines. The canvas counts
// cells around the thing's middle.
namespace PicnicShapes {

// Its head is toward +x.
void bug(Canvas& canvas, Id kind, double t, bool stuck);
void tower(Canvas& canvas, Id kind, double aim, double kick, double t);
void cake(Canvas& canvas, int slices, int of);

}  // namespace PicnicShapes
