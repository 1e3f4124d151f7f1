/*
 * Gives each object a fresh life record and marks it dead on destruction.
 */
#include "engine/tree/object.h"

#include <atomic>

namespace {
std::atomic<uint64_t> last_id{0};
}

Object::Object() : life_(std::make_shared<Life>(Life{++last_id, true})) {}

Object::~Object() { expire(); }
