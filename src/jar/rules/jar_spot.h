#pragma once

#include "src/jar/rules/jar_keep.h"

// A game that is left open, as its resume file holds it.
namespace JarSpot {
inline constexpr const char* PATH = "jar_spot.json";
inline constexpr int VERSION = 1;

// Nothing when no game is in play.
Value of(const JarTable& table, const JarKeep& keep);
// False when it is no such game; then nothing has changed.
bool restore(const Value& spot, JarTable& table, JarKeep& keep);
}  // namespace JarSpot
