#pragma once

#include "src/prizes/things/kit/skin_kit.h"

// Two gums with nine teeth each, which chatter in one set and were left behind in another. The arches are
// twice `w` wide and stand `open` apart; the upper one may lack the tooth `gap`.
SkinKit::Pieces teeth(double w, double open, int gap = -1);
