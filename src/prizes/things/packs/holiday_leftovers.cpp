#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

ThingList holiday_leftovers_set() { return {}; }
