#pragma once

#include <cstdint>
#include <string>

// Days as the house counts them, in this computer's own time zone: "2026-12-31".
namespace Calendar {
std::string day_of(int64_t unix_time);
std::string monday_of(const std::string& day);
std::string days_later(const std::string& day, int days);
// "2026-12-31T17:05:00Z" and back; 0 for anything else.
std::string stamp_of(int64_t unix_time);
int64_t time_of(const std::string& stamp);
}  // namespace Calendar
