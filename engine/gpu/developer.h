#pragma once

#include "engine/geometry/world.h"
#include "engine/gpu/programs.h"
#include "engine/gpu/store.h"

// What light is gathered in before it is a picture: half floats, edges softened by several samples.
class LightTarget {
public:
	// Bound and cleared.
	void begin(const Vec2i& size, int samples, const Vec4& clear_to);
	// Mixes the samples; answers the picture.
	GLuint finish();
	const Vec2i& size() const { return size_; }

private:
	Vec2i size_{0, 0};
	int samples_ = -1;
	GlFrame drawn_, mixed_;
	GlRenderBuffer color_, depth_;
	GlTexture picture_;
};

// Turns gathered light into a picture as people see it: exposure, film, glow, colours.
class Developer {
public:
	Developer(Store& store, Programs& programs) : store_(store), programs_(programs) {}

	// Into the bound place of a frame. A transparent one keeps its see-through parts; a picture to be
	// used as a texture stands upside down.
	void develop(GLuint light, const Vec2i& size, const Air& air, GLuint frame, const Vec2i& out_size, bool transparent, bool as_texture);

private:
	struct Level {
		GlTexture texture;
		GlFrame frame;
		Vec2i size{0, 0};
	};
	Store& store_;
	Programs& programs_;
	std::vector<Level> levels_;

	GLuint glow(GLuint light, const Vec2i& size, const Air& air);
	void make_levels(const Vec2i& size);
};
