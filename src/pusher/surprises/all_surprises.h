#pragma once

#include "engine/base/value.h"

// The kinds of this room, as the clock and the boards' rules know them.
namespace AllSurprises {
// Called when the app starts, before any table stands.
void hand_in();
// What the fingerprint of the rules takes of each.
Value record();
}  // namespace AllSurprises
