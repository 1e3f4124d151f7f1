/*
 * Reads an atlas picture and the text beside it into textures that are rectangles of the one
 * picture, and keeps them by name.
 */
#include "engine/geometry/sprites.h"

#include "engine/base/files.h"

#include <filesystem>
#include <sstream>

static Rect rect_of(std::istream& line) {
	Rect part;
	line >> part.position.x >> part.position.y >> part.size.x >> part.size.y;
	return part;
}

const Sprites& Sprites::load(const std::string& asset) {
	static std::map<std::string, Sprites> loaded;
	// The entry is made before loading, so a missing picture leaves an empty one behind and isn't
	// looked for again.
	auto [at, fresh] = loaded.try_emplace(asset);
	TextureRef whole = fresh ? Texture::load(asset) : nullptr;
	if (!whole) return at->second;
	std::istringstream list(Files::read_asset(std::filesystem::path(asset).replace_extension(".txt").string()).value_or(""));
	std::string name;
	// The name comes last in a line, so an incomplete last line adds nothing.
	for (Rect part = rect_of(list); list >> name; part = rect_of(list)) at->second.all_[name] = std::make_shared<Texture>(whole, part);
	return at->second;
}

TextureRef Sprites::find(std::string_view name) const {
	auto at = all_.find(name);
	return at == all_.end() ? nullptr : at->second;
}
