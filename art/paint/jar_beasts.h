#pragma once

#include "art/paint/beasts.h"

// Those whom the jar knows in colours of its own, which keep them apart where they lie in a heap.
namespace JarBeasts {
inline Felt tabby() { return Beasts::tabby({0.6, 0.51, 0.4}, {0.24, 0.17, 0.12}); }
inline Felt corgi() { return Beasts::corgi({0.82, 0.48, 0.24}); }
inline Felt capybara() { return Beasts::capybara({0.81, 0.64, 0.49}); }
inline Felt sea_turtle() { return Beasts::sea_turtle({0.61, 0.6, 0.37}, {0.36, 0.3, 0.16}); }
inline Felt narwhal() { return Beasts::narwhal({0.63, 0.68, 0.77}); }
}  // namespace JarBeasts
