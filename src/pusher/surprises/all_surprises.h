#pragma once

#include "engine/base/value.h"

class Spatial;

// The kinds of this room, as the clock and the boards' rules know them.
namespace AllSurprises {
// Called when the app starts, before any table stands.
void hand_in();
// For the loading screen: what only surprises are drawn with, so that nothing is built when one begins.
void warm(Spatial& under);
// What the fingerprint of the rules takes of each.
Value record();
}  // namespace AllSurprises
