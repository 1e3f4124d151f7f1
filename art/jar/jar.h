#pragma once

#include "art/paint/easel.h"

// The pictures of the jar of beasts.
namespace Jar {
// An atlas: each beast by its name, as it looks when nothing happens; a bead, which is any beast's eye; and for each
// eye the fur that is under it ("fox_0"), so that it can look elsewhere or close.
Painted beasts();
Picture room();
Picture lid();
}  // namespace Jar
