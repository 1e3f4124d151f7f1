#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

ThingList top_shelf_set() { return {}; }
