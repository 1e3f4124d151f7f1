#pragma once

#include "src/prizes/things/thing_def.h"

using ThingList = std::vector<std::unique_ptr<ThingDef>>;

// Each pack makes its prize objects anew, in the order of the album's sets.
ThingList originals_pack();

// All packs in the order of the catalogue.
inline std::vector<ThingList (*)()> thing_packs() { return {originals_pack}; }
