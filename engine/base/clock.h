#pragma once

#include <cstdint>
#include <string>

// Time as the app sees it. A test or a replay takes the clock in hand; from then on it only
// moves when told, and waits cost nothing.
namespace Clock {
// Since the start of the process; never goes back.
int64_t msec();
int64_t usec();
// Seconds since 1970.
int64_t unix_time();
// "YYYY-MM-DD" in the phone's own time zone.
std::string local_date();
// "YYYY-MM-DDTHH:MM:SS", local or UTC (without a zone mark).
std::string local_time();
std::string utc_time();
int zone_minutes();  // ahead of UTC
// The machine's own, for measuring work and waiting for others; nobody takes it in hand.
double real_seconds();
// That a processor worked for this thread; waiting doesn't count.
double busy_seconds();
// The running app works out in steps what a slow picture took; in each of them the clock stands at that step's time, so
// many seconds ago. A taken clock goes its own way.
void stand(double ago);

// From here on the clock stands at noon of the given local day. False, and nothing happens, where
// that is no day.
bool take(const std::string& date = "2026-01-01");
void advance(double seconds);  // of a taken clock
bool taken();
void release();
}  // namespace Clock
