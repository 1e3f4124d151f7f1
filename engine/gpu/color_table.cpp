/*
 * Works out brightness, saturation, contrast and the sRGB curve for a grid of colours and stores
 * them as a 3D texture. `texture` first looks for a table with the same three values; otherwise it
 * drops the one unused for longest when the list is full, and fills a new one through `shown`.
 */
#include "engine/gpu/color_table.h"

#include <algorithm>

namespace {
constexpr int SIZE = 32;  // as in develop.glsl
constexpr size_t MOST = 6;  // tables that are kept: for a page's world and its views
}  // namespace

Color ColorTable::shown(const Color& light, const Air& air) {
	Color c = light * static_cast<float>(air.brightness);
	const float grey = 0.2126f * c.r + 0.7152f * c.g + 0.0722f * c.b, colorful = static_cast<float>(air.saturation);
	for (float* part : {&c.r, &c.g, &c.b}) *part = std::clamp(grey + (*part - grey) * colorful, 0.0f, 1.0f);
	c = c.to_srgb();
	// Contrast is an S-curve: steeper in the middle, while black and white stay what they are.
	const float steeper = static_cast<float>(air.contrast - 1) * 2;
	// With a contrast of 1.5, 0.75 becomes 0.84375 and 0.25 becomes 0.15625, while 0.5 stays.
	for (float* part : {&c.r, &c.g, &c.b}) *part += steeper * *part * (1 - *part) * (2 * *part - 1);
	return c;
}

GLuint ColorTable::texture(const Air& air) {
	const Values wanted = {air.brightness, air.saturation, air.contrast};
	const auto there = std::ranges::find(made_, wanted, &Made::of);
	if (there != made_.end()) {
		made_.splice(made_.begin(), made_, there);
		return made_.front().texture.name();
	}
	if (made_.size() == MOST) made_.pop_back();
	Made& made = made_.emplace_front(Made{wanted, {}});
	std::vector<uint32_t> texels;
	texels.reserve(SIZE * SIZE * SIZE);
	// Squared, because the table is looked up by square roots: entry i stands for a light of (i /
	// 31)², which puts more entries into the dark.
	const auto light = [](int i) { return static_cast<float>(i * i) / ((SIZE - 1) * (SIZE - 1)); };
	const auto part = [](float value) { return static_cast<uint32_t>(std::clamp(value, 0.0f, 1.0f) * 1023 + 0.5f); };
	// Red runs fastest, as the texture's x, then green and blue.
	for (int b = 0; b < SIZE; ++b)
		for (int g = 0; g < SIZE; ++g)
			for (int r = 0; r < SIZE; ++r) {
				const Color c = shown({light(r), light(g), light(b)}, air);
				// Ten bits for each colour with red lowest, and the two highest bits full for an
				// opaque alpha.
				texels.push_back(part(c.r) | part(c.g) << 10 | part(c.b) << 20 | 3u << 30);
			}
	Gl::edit(made.texture.name(), GL_TEXTURE_3D);
	glTexStorage3D(GL_TEXTURE_3D, 1, GL_RGB10_A2, SIZE, SIZE, SIZE);
	glTexSubImage3D(GL_TEXTURE_3D, 0, 0, 0, 0, SIZE, SIZE, SIZE, GL_RGBA, GL_UNSIGNED_INT_2_10_10_10_REV, texels.data());
	Gl::smooth(GL_LINEAR, GL_TEXTURE_3D);
	glTexParameteri(GL_TEXTURE_3D, GL_TEXTURE_WRAP_R, GL_CLAMP_TO_EDGE);
	made.texture.weighs(texels.size() * 4);
	return made.texture.name();
}
