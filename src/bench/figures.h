#pragma once

#include "engine/base/id.h"

#include <array>
#include <string>
#include <vector>

// What a frame may take: by the frame cap, else by the display, else a sixtieth of a second. All in ms.
double target_ms();

struct FrameStats {
	double worst_ms = 0;
	int over2x = 0;  // frames longer than twice the target
};
FrameStats frame_stats(const std::vector<double>& frames, double target);

// How a scene opened, from the frames since it began to load.
struct OpenStats {
	double open_worst_ms = 0;    // of the first five seconds
	double open_steady_s = -1;   // when a whole second without a long frame began; -1: never
};
OpenStats open_stats(const std::vector<double>& frames, double target);

std::string fixed(double value, int decimals);
std::string joined(const std::vector<std::string>& all, const char* between = ", ");
std::string joined(const std::vector<Id>& all);

// Seconds of processor time since the start, of the whole process and of the main thread; -1 where nobody can tell.
struct CpuTime {
	double process = -1, main = -1;
	static CpuTime now();
	// Out of a line as Linux has it in /proc/PID/stat.
	static double of_stat(const std::string& line);
};

// Used over a stretch of time.
struct CpuUse {
	double process = 0, main = 0, wall = 0;
	bool known = false, main_known = true;

	void add(const CpuTime& before, const CpuTime& now, double seconds);
	void add(const CpuUse& other);
	std::string text() const;  // " proc_cpu=87% main_cpu=60% rest_cpu=27%"
};

// Figures of many frames, added up by name.
class FrameSums {
public:
	enum Key { FRAME, PROCESS_PEAK, PHYSICS_PEAK, RENDER_CPU, GPU, CALLS_3D, CALLS_SHADOW, CALLS_2D, PRIMITIVES, OBJECTS, AWAKE, COINS, KEYS };
	using Frame = std::array<double, KEYS>;

	void add(const Frame& frame);
	void add(const FrameSums& other);
	void set_mean(Key key, double mean) { sums_[key] = mean * frames_; }
	int frames() const { return frames_; }
	std::string text(Key left_out) const;  // the means: " frame_ms=16.67 process_peak_ms=..."

private:
	Frame sums_{};
	int frames_ = 0;
};
