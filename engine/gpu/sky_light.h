#pragma once

#include "engine/gpu/programs.h"
#include "engine/gpu/store.h"

// Skies that are never seen: each shader is drawn once into a cube and blurred level by level, for
// surfaces to be lit by and to mirror. Drawn anew when the material changes.
class SkyLight {
public:
	SkyLight(Store& store, Programs& programs) : store_(store), programs_(programs) {}

	// Levels 0 to MIRRORS are mirrors, from the sharpest to the roughest; the next is even light.
	static constexpr int MIRRORS = 4, LEVELS = MIRRORS + 2;
	// The sky's cube map. Null: white from everywhere.
	GLuint cube(const Material* sky);
	void forget(const std::vector<uint64_t>& materials);

private:
	struct Sky {
		GlTexture cube;
		uint32_t version = 0;
	};
	Store& store_;
	Programs& programs_;
	std::unordered_map<uint64_t, Sky> skies_;

	void draw(Sky& into, const Material& sky);
};
