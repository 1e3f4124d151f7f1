#pragma once

#include "engine/base/value.h"

#include <optional>

namespace Json {
// Whole numbers written without a point or exponent come back as INT, all others as REAL.
// Nothing at all (not a NOTHING value) when the text is no JSON, is nested deeper than 200
// levels or is not UTF-8.
std::optional<Value> parse(std::string_view text);
// Compact, keys sorted by code point, UTF-8 as it is. Reals in their shortest exact form,
// whole reals below 9e15 as whole numbers; numbers that aren't finite become null. Ids and
// text-like kinds become texts, vectors and typed arrays lists.
std::string print(const Value& value);
}  // namespace Json
