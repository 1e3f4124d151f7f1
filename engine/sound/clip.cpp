#include "engine/sound/clip.h"

#include <algorithm>

static std::optional<Clip::Loop> fitting(std::optional<Clip::Loop> loop, size_t samples) {
	if (!loop) return {};
	int to = std::min(loop->to, static_cast<int>(samples)), from = std::max(loop->from, 0);
	return from < to ? std::optional(Clip::Loop{from, to}) : std::nullopt;
}

Clip::Clip(std::vector<int16_t> samples, int rate, std::optional<Loop> loop)
	: samples(std::move(samples)), rate(std::max(rate, 1)), loop(fitting(loop, this->samples.size())) {}

std::string wav(const std::vector<int16_t>& samples, int rate, int channels) {
	std::string bytes;
	auto number = [&](uint32_t value, int size) {
		for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> (8 * i));
	};
	uint32_t size = static_cast<uint32_t>(samples.size() * 2);
	bytes.reserve(44 + size);
	bytes += "RIFF";
	number(36 + size, 4);
	bytes += "WAVEfmt ";
	number(16, 4);
	number(1, 2);  // plain samples
	number(channels, 2);
	number(rate, 4);
	number(rate * channels * 2, 4);
	number(channels * 2, 2);
	number(16, 2);
	bytes += "data";
	number(size, 4);
	for (int16_t sample : samples) number(static_cast<uint16_t>(sample), 2);
	return bytes;
}
