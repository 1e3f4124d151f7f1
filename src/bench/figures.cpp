/*
 * Works out the figures that a bench tells: lengths of frames, processor time, and means over many
 * frames. CpuTime::now() is read at both ends of a stretch, and CpuUse::add() turns the two
 * readings into time used. CpuUse and FrameSums can each be added to another of their kind, so
 * that short stretches make up a longer one. Shares and means are only formed in their text(),
 * from the sums. Times that cannot be read travel as -1 and end as "?".
 */
#include "src/bench/figures.h"

#include "engine/base/text.h"
#include "engine/geometry/screen.h"
#include "engine/phone/phone.h"
#include "src/common/display_rate.h"

#include <unistd.h>

#include <fstream>

double target_ms() {
	if (Screen::most_frames > 0) return 1000.0 / Screen::most_frames;
	const double shown = DisplayRate::screen_hz();
	return 1000 / (shown > 0 ? shown : 60);
}

FrameStats frame_stats(const std::vector<double>& frames, double target) {
	FrameStats stats;
	for (double frame : frames) {
		stats.worst_ms = std::max(stats.worst_ms, frame);
		// Adds 1 or 0. With a target of 16.67 ms a frame of 34 counts and one of 33 does not.
		stats.over2x += frame > 2 * target;
	}
	return stats;
}

OpenStats open_stats(const std::vector<double>& frames, double target) {
	constexpr double OPENING = 5000, STEADY = 1000, LONG = 1.5;
	OpenStats stats;
	double start = 0, calm_since = 0;  // no long frame has begun since then
	for (double frame : frames) {
		if (start < OPENING) stats.open_worst_ms = std::max(stats.open_worst_ms, frame);
		// Checked before the frame is added, so a long frame right after a calm second no longer
		// spoils it. With a target of 10, one frame of 400 ms and then 100 of 10 ms give 0.4: calm
		// since 400, reached at 1400.
		if (stats.open_steady_s < 0 && start >= calm_since + STEADY) stats.open_steady_s = calm_since / 1000;
		start += frame;
		if (frame > LONG * target) calm_since = start;
	}
	// Once more for a calm second that ends with the last frame.
	if (stats.open_steady_s < 0 && start >= calm_since + STEADY) stats.open_steady_s = calm_since / 1000;
	return stats;
}

std::string fixed(double value, int decimals) {
	char text[400];
	std::snprintf(text, sizeof text, "%.*f", decimals, value);
	return text;
}

std::string joined(const std::vector<std::string>& all, const char* between) {
	std::string text;
	for (const std::string& one : all) text += (text.empty() ? "" : between) + one;
	return text;
}

std::string joined(const std::vector<Id>& all) {
	std::vector<std::string> names;
	for (Id id : all) names.push_back(id.text());
	return joined(names);
}

// ---- The processor

double CpuTime::of_stat(const std::string& line) {
	constexpr size_t USER = 11, SYSTEM = 12;  // counted after the name, in hundredths of a second
	// The last bracket, since the process name may itself contain brackets and spaces. Fields of
	// 250 and 50 make 3 seconds.
	const size_t name_end = line.rfind(')');
	if (name_end == line.npos || name_end + 2 > line.size()) return -1;
	const std::vector<std::string> fields = Text::split(std::string_view(line).substr(name_end + 2), ' ');
	return fields.size() <= SYSTEM ? -1 : (std::atof(fields[USER].c_str()) + std::atof(fields[SYSTEM].c_str())) / 100;
}

static double stat_seconds(const std::string& path) {
	std::string line;
	std::ifstream file(path);
	return std::getline(file, line) ? CpuTime::of_stat(line) : -1;
}

CpuTime CpuTime::now() {
	if (Phone::here().is_android()) {
		const PhoneObject process = Phone::here().find_class("android.os.Process"), debug = Phone::here().find_class("android.os.Debug");
		if (!process || !debug) return {};
		// threadCpuTimeNanos counts the thread that calls it, so now() has to be called on the
		// main thread for main to be right.
		const int64_t msec = process.call("getElapsedCpuTime").whole(-1), nanos = debug.call("threadCpuTimeNanos").whole(-1);
		return {msec < 0 ? -1 : msec / 1e3, nanos < 0 ? -1 : nanos / 1e9};
	}
	const std::string id = std::to_string(getpid());
	// On Linux the main thread has the number of its process.
	return {stat_seconds("/proc/" + id + "/stat"), stat_seconds("/proc/" + id + "/task/" + id + "/stat")};
}

void CpuUse::add(const CpuTime& before, const CpuTime& now, double seconds) {
	// Without the process time the stretch is left out whole, its seconds too, so that the shares
	// keep to what was measured.
	if (before.process < 0 || now.process < 0) return;
	add({now.process - before.process, now.main - before.main, seconds, true, before.main >= 0 && now.main >= 0});
}

void CpuUse::add(const CpuUse& other) {
	if (!other.known) return;
	process += other.process;
	main += other.main;
	wall += other.wall;
	known = true;
	// One stretch without the main thread's time makes the main share unknown for the whole sum.
	main_known = main_known && other.main_known;
}

std::string CpuUse::text() const {
	// 1.74 seconds used in 2 are 87%. Several busy threads can bring it above 100%, and the 0.001
	// keeps an empty stretch from dividing by zero.
	const auto share = [&](double used, bool usable) { return known && usable ? fixed(100 * used / std::max(wall, 0.001), 0) + "%" : "?"; };
	return " proc_cpu=" + share(process, true) + " main_cpu=" + share(main, main_known) + " rest_cpu=" + share(std::max(0.0, process - main), main_known);
}

// ---- Sums

void FrameSums::add(const Frame& frame) {
	for (int key = 0; key < KEYS; ++key) sums_[key] += frame[key];
	++frames_;
}

void FrameSums::add(const FrameSums& other) {
	for (int key = 0; key < KEYS; ++key) sums_[key] += other.sums_[key];
	frames_ += other.frames_;
}

std::string FrameSums::text(Key left_out) const {
	// In the order of Key; the assertion below checks only how many there are.
	static constexpr const char* NAMES[] = {"frame_ms", "process_peak_ms", "physics_peak_ms", "render_cpu_ms", "gpu_ms",  "calls_3d",
	                                            "calls_shadow", "calls_2d",    "primitives",      "objects",       "awake", "coins"};
	static_assert(std::size(NAMES) == KEYS);
	std::string text;
	for (int key = 0; key < KEYS; ++key) {
		if (key == left_out) continue;
		// Without frames the divisor is 1.
		const double mean = sums_[key] / std::max(1, frames_);
		text += std::string(" ") + NAMES[key] + "=" + fixed(mean, std::abs(mean) >= 100 ? 0 : 2);
	}
	return text;
}
