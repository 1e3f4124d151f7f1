#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

ThingList haunted_attic_set() { return {}; }
