#include "engine/tree/redraw.h"

namespace {
uint64_t count = 0;
}

void Redraw::ask() { ++count; }
uint64_t Redraw::asked() { return count; }
