#include "src/common/days.h"

#include "engine/base/clock.h"
#include "engine/base/text.h"

#include <chrono>

namespace {

int digits(std::string_view text) {
	int v = 0;
	for (char c : text) v = v * 10 + (c - '0');
	return v;
}

}  // namespace

std::string Days::today() { return Clock::local_date(); }

std::string Days::valid(const Value& v) {
	if (!v.is_text()) return "";
	std::string text = v.text();
	if (text.size() != 10) return "";
	for (size_t i = 0; i < text.size(); ++i) {
		bool dash = i == 4 || i == 7;
		if (dash ? text[i] != '-' : text[i] < '0' || text[i] > '9') return "";
	}
	return text;
}

// A month or day that doesn't exist runs over into the next one.
int64_t Days::number(std::string_view day) {
	using namespace std::chrono;
	if (!is_day(day)) return 0;
	int year = digits(day.substr(0, 4)), month = digits(day.substr(5, 2)), of_month = digits(day.substr(8, 2));
	auto first = std::chrono::year(year) / std::chrono::January / 1;
	return sys_days(first + months(month - 1)).time_since_epoch().count() + of_month - 1;
}

static std::string text_of(int64_t number) {
	const std::chrono::year_month_day date{std::chrono::sys_days(std::chrono::days(number))};
	char text[32];
	std::snprintf(text, sizeof text, "%04d-%02u-%02u", int(date.year()), unsigned(date.month()), unsigned(date.day()));
	return text;
}

std::string Days::before(std::string_view day) { return text_of(number(day) - 1); }

std::string Days::after(std::string_view day) { return text_of(number(day) + 1); }

std::string Days::label(std::string_view day) {
	static constexpr const char* WEEKDAYS[] = {"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
	static constexpr const char* MONTHS[] = {"Jan", "Feb", "Mar", "Apr", "May", "Jun", "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
	if (!is_day(day) || text_of(number(day)) != day) return std::string(day);
	const std::chrono::weekday weekday{std::chrono::sys_days(std::chrono::days(number(day)))};
	return Text::filled("%s %s %d", WEEKDAYS[weekday.c_encoding()], MONTHS[digits(day.substr(5, 2)) - 1], digits(day.substr(8, 2)));
}

int64_t Days::streak_after(std::string_view last, int64_t streak, std::string_view day) {
	return !last.empty() && number(day) - number(last) == 1 ? streak + 1 : 1;
}

int64_t Days::streak_on(std::string_view last, int64_t streak, std::string_view day) {
	if (last.empty() || streak <= 0) return 0;
	return number(day) - number(last) <= 1 ? streak : 0;
}
