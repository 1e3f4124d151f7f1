#pragma once

#include "engine/base/value.h"

// Calendar days as texts like "2026-12-31": what dailies and streaks are counted in.
namespace Days {
std::string today();  // where the phone is
// Days since 1970-01-01; negative before. 0 for what is no day.
int64_t number(std::string_view day);
std::string before(std::string_view day);
std::string after(std::string_view day);
// The text when it has the shape of a day (whether or not there is such a month), else empty.
std::string valid(const Value& v);
inline bool is_day(std::string_view s) { return !valid(Value(s)).empty(); }
// "Mon Feb 3"; the text itself when there is no such day.
std::string label(std::string_view day);
// The streak after playing on `day`, and the one still alive on `day`.
int64_t streak_after(std::string_view last, int64_t streak, std::string_view day);
int64_t streak_on(std::string_view last, int64_t streak, std::string_view day);
}  // namespace Days
