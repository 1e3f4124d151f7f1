#pragma once

#include "engine/geometry/material.h"

// What an item recorded: triangles with soft edges already in them, in the order drawn, grouped
// by what they are drawn with. Moving, tinting or fading the item leaves it as it is.
struct DrawList {
	struct Vertex {
		Vec2 position;
		Vec2 uv;
		Vec4 color;
	};
	struct Batch {
		enum Kind {
			FLAT,     // colour only
			PICTURE,  // texture times colour
			GLYPHS,   // distance field in the texture's red, see below
		} kind = FLAT;
		TextureRef texture;  // always a whole one; uv runs from 0 to 1 over it, top left first
		Material::Blend blend = Material::MIX;
		MaterialRef material;  // a 2D shader of shaders/canvas/, or null
		// GLYPHS, all in texels of the field. A texel lies (red - 0.5) * 2 * reach inside the letter's
		// edge; the edge to draw is `spread` further out (outlines). Without `soft` it is one screen
		// pixel wide at every size; with it the colour fades from there to nothing over `soft` texels
		// outward, quickly first and slowly last: alpha (1 - out / soft)^2 (glows, shadows).
		float reach = 0, spread = 0, soft = 0;
		uint32_t first = 0, count = 0;  // indices
	};
	std::vector<Vertex> vertices;
	std::vector<uint32_t> indices;
	std::vector<Batch> batches;

	void clear();
	bool empty() const { return indices.empty(); }
};
