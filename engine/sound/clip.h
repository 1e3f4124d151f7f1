#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// One sound in memory: 16-bit mono samples that never change, shared by every player that
// plays them. Make it on any thread.
class Clip {
public:
	// Forward, from the first sample named to just before the second. A player reaches the loop
	// from the clip's start; samples behind its end are kept but not heard.
	struct Loop {
		int from = 0, to = 0;
	};

	Clip(std::vector<int16_t> samples, int rate, std::optional<Loop> loop = {});

	const std::vector<int16_t> samples;
	const int rate;  // samples a second
	const std::optional<Loop> loop;

	double seconds() const { return static_cast<double>(samples.size()) / rate; }
};
using ClipRef = std::shared_ptr<const Clip>;

// The bytes of a WAV file; several channels take turns.
std::string wav(const std::vector<int16_t>& samples, int rate, int channels = 1);
