#pragma once

#include "engine/geometry/world.h"
#include "engine/gpu/color_table.h"
#include "engine/gpu/light_target.h"
#include "engine/gpu/programs.h"
#include "engine/gpu/store.h"

// Turns gathered light into a picture as people see it: exposure, film, glow, colours. One that is much smaller than what it
// is for, or has no soft edges yet, is developed as small as it is and then enlarged.
class Developer {
public:
	Developer(Store& store, Programs& programs) : store_(store), programs_(programs) {}

	// Where the picture goes, and what becomes of it there.
	struct Onto {
		GLuint frame;
		Vec2i size;
		bool transparent = false;  // keeps what is see-through
		bool as_texture = false;   // upside down, as textures are read
		bool with_grey = false;    // its brightness goes into alpha, where enlarge.glsl looks for edges
		std::vector<Rect> hidden;  // pixels that nobody will see
	};
	void develop(LightTarget& light, const Air& air, const Onto& onto);
	void rest() { small_ = {}; }  // gives memory back: nothing is to be developed for a while

private:
	Store& store_;
	Programs& programs_;
	ColorTable colors_;
	struct {
		GlTexture texture;
		GlFrame frame;
		Vec2i size{0, 0};
	} small_;

	GLuint glow(GLuint light, LightTarget& target, const Air& air);
	void film(GLuint light, GLuint around, const Air& air, const Onto& onto);
	Onto small(const Vec2i& size);
	void enlarge(const Onto& onto, bool soft_edges);
};
