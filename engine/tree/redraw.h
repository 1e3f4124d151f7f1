#pragma once

#include <cstdint>

// Whoever changes something that is seen says so here; a frame in which nobody did is not
// drawn at all.
namespace Redraw {
void ask();
uint64_t asked();  // how often so far
}  // namespace Redraw
