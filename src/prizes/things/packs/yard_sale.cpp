#include "src/prizes/things/kit/kit.h"
#include "src/prizes/things/packs/packs.h"

ThingList yard_sale_set() { return {}; }
