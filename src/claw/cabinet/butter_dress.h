#pragma once

#include "src/claw/rules/butter_claw.h"

// Gives the bare bodies of the claw their chrome.
namespace ButterDress {
inline constexpr double EYE = 0.36;  // the cable's eye, above the top of the head
void dress(ButterClaw& claw);
}  // namespace ButterDress
