#pragma once

#include "engine/base/maths.h"
#include "engine/gpu/gl.h"

#include <vector>

// What light is gathered in before it is a picture: half floats, edges softened by several samples. GPUs that work tile by
// tile keep the samples and the depth to themselves, and only the mixed picture goes out to memory.
class LightTarget {
public:
	std::vector<Rect> hidden;  // shares of the picture that nobody will see: nothing is drawn there
	std::vector<Rect> hidden_pixels(const Vec2i& size) const;
	// Bound and cleared.
	void begin(const Vec2i& size, int samples, const Vec4& clear_to);
	// Mixes the samples; answers the picture.
	GLuint finish();
	const Vec2i& size() const { return size_; }
	int samples() const { return samples_; }

	struct Level {
		GlTexture texture;
		GlFrame frame;
		Vec2i size{0, 0};

		void make(const Vec2i& size);
		void begin();  // all of it will be covered
	};
	// Smaller and smaller pictures for what glows, and what it leaves of the dark in the end. A processor, which waits for
	// each, has only every second one.
	std::vector<Level>& levels() { return levels_; }
	static int halvings();  // from one to the next
	Level& around() { return around_; }

private:
	Vec2i size_{0, 0};
	int samples_ = -1;
	bool in_tile_ = false;
	GlFrame drawn_, mixed_;
	GlRenderBuffer color_, depth_;
	GlTexture picture_;
	std::vector<Level> levels_;
	Level around_;

	void make(const Vec2i& size, int samples);
	bool make_in_tile();
	void make_levels();
};
