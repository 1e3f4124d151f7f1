#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

ThingList arcade_floor_set() { return {}; }
