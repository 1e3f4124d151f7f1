/*
 * Keeps one shared picture of heights, made at its first use, and tells where it lies.
 */
#include "src/looks/pile_picture.h"

const TextureRef& PilePicture::texture() {
	static const TextureRef texture = [] {
		auto made = std::make_shared<Texture>(Picture(ACROSS, ALONG, 1));
		made->mipmaps = false;
		return made;
	}();
	return texture;
}

Vec4 PilePicture::area() { return {CORNER, 1 / (ACROSS * CELL), 1 / (ALONG * CELL)}; }
