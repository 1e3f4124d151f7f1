#include "engine/base/clock.h"

#include "engine/base/maths.h"

#include <chrono>
#include <cstdio>
#include <ctime>
#include <mutex>

namespace {

using std::chrono::steady_clock;

constexpr int64_t SECOND = 1'000'000, HOUR = 3600 * SECOND;

std::mutex lock;
bool in_hand = false;
int64_t in_hand_usec = 0, in_hand_unix_usec = 0;
int64_t ahead = 0;  // what taken clocks ran on beyond the real one
int64_t standing = -1;  // where the real one stands for the app; -1: it runs
const steady_clock::time_point start = steady_clock::now();

// Since the machine was switched on. A phone's steady clock stands still while it sleeps; this one goes on.
int64_t uptime_usec() {
	std::timespec now{};
	clock_gettime(CLOCK_BOOTTIME, &now);
	return now.tv_sec * SECOND + now.tv_nsec / 1000;
}
const int64_t start_usec = uptime_usec();

int64_t real_usec() { return uptime_usec() - start_usec + ahead; }

std::string written(const std::tm& t, const char* form) {
	char text[40];
	return {text, std::strftime(text, sizeof text, form, &t)};
}

std::tm local() {
	std::time_t now = Clock::unix_time();
	std::tm t{};
	tzset();  // the phone may have travelled
	localtime_r(&now, &t);
	return t;
}

}  // namespace

int64_t Clock::usec() {
	std::lock_guard hold(lock);
	return in_hand ? in_hand_usec : standing >= 0 ? standing : real_usec();
}

void Clock::stand(double ago) {
	std::lock_guard hold(lock);
	standing = std::max(standing, real_usec() - rounded(ago * SECOND));
}

int64_t Clock::msec() { return usec() / 1000; }

int64_t Clock::unix_time() {
	std::lock_guard hold(lock);
	return in_hand ? in_hand_unix_usec / SECOND : std::time(nullptr);
}

std::string Clock::local_date() { return written(local(), "%Y-%m-%d"); }
std::string Clock::local_time() { return written(local(), "%Y-%m-%dT%H:%M:%S"); }

std::string Clock::utc_time() {
	std::time_t now = unix_time();
	std::tm t{};
	gmtime_r(&now, &t);
	return written(t, "%Y-%m-%dT%H:%M:%S");
}

double Clock::real_seconds() { return std::chrono::duration<double>(steady_clock::now() - start).count(); }

double Clock::busy_seconds() {
	std::timespec used{};
	clock_gettime(CLOCK_THREAD_CPUTIME_ID, &used);
	return static_cast<double>(used.tv_sec) + static_cast<double>(used.tv_nsec) * 1e-9;
}

int Clock::zone_minutes() { return static_cast<int>(local().tm_gmtoff / 60); }

bool Clock::take(const std::string& date) {
	std::tm t{};
	if (std::sscanf(date.c_str(), "%d-%d-%d", &t.tm_year, &t.tm_mon, &t.tm_mday) != 3) return false;
	t.tm_year -= 1900;
	t.tm_mon -= 1;
	t.tm_hour = 12;
	t.tm_isdst = -1;
	const std::time_t noon = std::mktime(&t);
	if (written(t, "%Y-%m-%d") != date) return false;  // the 31st of February came out as another day
	std::lock_guard hold(lock);
	// A full hour, so that whatever beats with this clock does so alike in every run.
	in_hand_usec = ((in_hand ? in_hand_usec : real_usec()) / HOUR + 1) * HOUR;
	in_hand_unix_usec = static_cast<int64_t>(noon) * SECOND;
	in_hand = true;
	return true;
}

void Clock::advance(double seconds) {
	std::lock_guard hold(lock);
	int64_t passed = rounded(std::max(seconds, 0.0) * SECOND);
	in_hand_usec += passed;
	in_hand_unix_usec += passed;
}

bool Clock::taken() {
	std::lock_guard hold(lock);
	return in_hand;
}

void Clock::release() {
	std::lock_guard hold(lock);
	standing = -1;
	if (!in_hand) return;
	in_hand = false;
	ahead += std::max<int64_t>(0, in_hand_usec - real_usec());
}
