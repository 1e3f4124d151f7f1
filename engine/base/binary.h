#pragma once

#include "engine/base/value.h"

#include <optional>

// The bytes of resume files: every kind of Value comes back exactly as it was, infinities and
// all 64 bits of a generator's state included. Frozen: files outlive builds.
namespace Binary {
std::string write(const Value& value);
// Nothing when the bytes are cut, nested deeper than 64 levels, of an unknown kind, or claim
// more than they hold. Bytes behind the value are left alone.
std::optional<Value> read(std::string_view bytes);
}  // namespace Binary
