#include "tools/services/calendar.h"

#include <chrono>
#include <cstdio>
#include <ctime>

using std::chrono::sys_days;
using std::chrono::year_month_day;

static std::string written(const std::tm& t, const char* form) {
	char text[32];
	return {text, std::strftime(text, sizeof text, form, &t)};
}

static std::string written(sys_days day) {
	std::time_t time = std::chrono::system_clock::to_time_t(day);
	std::tm t{};
	gmtime_r(&time, &t);
	return written(t, "%Y-%m-%d");
}

static sys_days read(const std::string& day) {
	int y = 1970;
	unsigned m = 1, d = 1;
	std::sscanf(day.c_str(), "%d-%u-%u", &y, &m, &d);
	return year_month_day{std::chrono::year(y), std::chrono::month(m), std::chrono::day(d)};
}

std::string Calendar::day_of(int64_t unix_time) {
	std::time_t time = unix_time;
	std::tm t{};
	localtime_r(&time, &t);
	return written(t, "%Y-%m-%d");
}

std::string Calendar::monday_of(const std::string& day) {
	sys_days at = read(day);
	return written(at - (std::chrono::weekday(at) - std::chrono::Monday));
}

std::string Calendar::days_later(const std::string& day, int days) { return written(read(day) + std::chrono::days(days)); }

std::string Calendar::stamp_of(int64_t unix_time) {
	std::time_t time = unix_time;
	std::tm t{};
	gmtime_r(&time, &t);
	return written(t, "%Y-%m-%dT%H:%M:%SZ");
}

int64_t Calendar::time_of(const std::string& stamp) {
	std::tm t{};
	const char* end = strptime(stamp.c_str(), "%Y-%m-%dT%H:%M:%SZ", &t);
	return end && !*end ? timegm(&t) : 0;
}
