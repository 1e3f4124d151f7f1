#pragma once

#include "engine/base/value.h"

// What of the prize objects shapes play, for the fingerprint of a board's rules: not their names or looks.
namespace ThingRules {
Value record();
}
