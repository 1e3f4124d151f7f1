#pragma once

#include "engine/base/value.h"

#include <optional>

// Pixels in memory, rows from the top, 8 bits a channel, not premultiplied.
struct Picture {
	int width = 0, height = 0;
	int channels = 4;  // 1, 2, 3 or 4
	Bytes pixels;

	Picture() = default;
	Picture(int width, int height, int channels = 4)
		: width(width), height(height), channels(channels), pixels(size_t(width) * height * channels) {}

	uint8_t* at(int x, int y) { return &pixels[(size_t(y) * width + x) * channels]; }
	const uint8_t* at(int x, int y) const { return &pixels[(size_t(y) * width + x) * channels]; }
	Color color(int x, int y) const;
	void set(int x, int y, const Color& color);
	Picture scaled(int width, int height) const;  // smooth, also for shrinking
	Picture part(int x, int y, int width, int height) const;
	void lay(const Picture& other, int x, int y);  // into this one, where it must have room
	Picture with_channels(int count) const;

	// PNG, JPEG or WebP, told by the bytes. Nothing when they are none of these, are broken or
	// claim more than 64 million pixels.
	static std::optional<Picture> decode(std::string_view bytes);
	std::string png() const;
	std::string jpeg(double quality) const;  // 0 to 1
	std::string webp(double quality) const;  // with alpha where there is any; 1: exact
};
