#include "engine/tree/redraw.h"

#include <atomic>

namespace {
std::atomic<uint64_t> count = 0;  // workers finish pictures and meshes, too
}

void Redraw::ask() { ++count; }
uint64_t Redraw::asked() { return count; }
