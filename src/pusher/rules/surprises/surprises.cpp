#include "src/pusher/rules/surprises/surprises.h"

std::vector<std::unique_ptr<Surprise>> Surprises::make_all() {
	std::vector<std::unique_ptr<Surprise>> all;
	for (Maker make : ALL) all.push_back(make());
	return all;
}

std::unique_ptr<Surprise> Surprises::make(Id id) {
	for (Maker make : ALL)
		if (std::unique_ptr<Surprise> made = make(); made->id == id) return made;
	return nullptr;
}

static std::string path_of(Id kind, const std::string& piece) { return "assets/surprises/" + kind.text() + "/" + piece + ".webp"; }

TextureRef Surprise::piece(const std::string& name) const { return Texture::load(path_of(id, name)); }
void Surprise::load_ahead() const {
	for (const auto& [name, brief] : art()) Texture::load_ahead(path_of(id, name));
}
