#pragma once

#include "engine/geometry/texture.h"

#include <map>

// An atlas: many small pictures that lie in one, by name. `atlas_of` (art/paint/atlas.h) paints them; what
// lies where stands beside the picture, in a text with a line each: x, y, width, height, name.
class Sprites {
public:
	// "assets/picnic/pieces.webp": loaded once and kept for the life of the process. Without such an asset
	// it holds nothing.
	static const Sprites& load(const std::string& asset);

	TextureRef find(std::string_view name) const;  // null when there is none
	const std::map<std::string, TextureRef, std::less<>>& all() const { return all_; }

private:
	std::map<std::string, TextureRef, std::less<>> all_;
};
