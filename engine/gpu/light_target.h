#pragma once

#include "engine/base/maths.h"
#include "engine/gpu/gl.h"

#include <vector>

// What light is gathered in before it is a picture: half floats, edges softened by several samples. GPUs that work tile by
// tile keep the samples and the depth to themselves, and only the mixed picture goes out to memory.
class LightTarget {
public:
	std::vector<Rect> hidden;  // parts of the picture (its size is 1) that nobody will see: nothing is drawn there
	std::vector<Rect> hidden_pixels(const Vec2i& size) const;
	// Binds and clears it.
	void begin(const Vec2i& size, int samples, const Vec4& clear_to);
	// Mixes each pixel's samples into one colour; answers the picture.
	GLuint finish();
	const Vec2i& size() const { return size_; }
	int samples() const { return samples_; }

	struct Level {
		GlTexture texture;
		GlFrame frame;
		Vec2i size{0, 0};

		void make(const Vec2i& size);
		void begin();  // binds it, to be covered as a whole
	};
	// Smaller and smaller pictures of what glows. Where a processor draws, which waits for each to be done, there is only
	// every second one.
	std::vector<Level>& levels() { return levels_; }
	static int halvings();  // from one level to the next
	Level& around() { return around_; }  // how much of the picture's dark the glow leaves

private:
	Vec2i size_{0, 0};
	int samples_ = -1;
	bool in_tile_ = false;  // see InTile
	GlFrame drawn_, mixed_;
	GlRenderBuffer color_, depth_;
	GlTexture picture_;
	std::vector<Level> levels_;
	Level around_;

	void make(const Vec2i& size, int samples);
	bool make_in_tile();
	void make_levels();
};
