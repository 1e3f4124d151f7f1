#pragma once

#include "art/town/site.h"

// What stands once in a while: parks, services, civic houses, landmarks, and what a fire leaves.
namespace Places {
std::vector<Site> parks();
std::vector<Site> services();
std::vector<Site> civics();
std::vector<Site> landmarks();
}  // namespace Places
