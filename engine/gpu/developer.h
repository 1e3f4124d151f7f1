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

	struct Level {
		GlTexture texture;
		GlFrame frame;
		Vec2i size{0, 0};
	};
	// Smaller and smaller pictures for what glows.
	std::vector<Level>& levels() { return levels_; }

private:
	Vec2i size_{0, 0};
	int samples_ = -1;
	GlFrame drawn_, mixed_;
	GlRenderBuffer color_, depth_;
	GlTexture picture_;
	std::vector<Level> levels_;

	void make_levels();
};

// Turns gathered light into a picture as people see it: exposure, film, glow, colours.
class Developer {
public:
	Developer(Store& store, Programs& programs) : store_(store), programs_(programs) {}

	struct Onto {
		GLuint frame;
		Vec2i size;
		bool transparent = false;  // keeps what is see-through
		bool as_texture = false;   // upside down, as textures are read
	};
	void develop(LightTarget& light, const Air& air, const Onto& onto);

private:
	Store& store_;
	Programs& programs_;

	GLuint glow(GLuint light, std::vector<LightTarget::Level>& levels, const Air& air);
};
