#pragma once

#include "engine/base/value.h"

// The news of a rival, in one line.
namespace HomeToday {
// `who`: the rival, in capitals.
std::string news_line(const Value& item, const std::string& who);
}  // namespace HomeToday
