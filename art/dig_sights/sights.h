#pragma once

#include "art/paint/diorama.h"

// What stands above the ground of the dig, and what its effects are made of.
namespace Sights {
Picture effects();    // the atlas; src/dig/art/dig_art.h names its cells
Picture sky(int claim_look);
Picture hills();
Picture clouds();     // four side by side
Picture beacon();
Picture yard(int stage);
}  // namespace Sights
