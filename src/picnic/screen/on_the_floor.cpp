#include "src/picnic/screen/on_the_floor.h"

#include "engine/geometry/texture.h"
#include "src/picnic/screen/picnic.h"

static std::unique_ptr<Node> open() { return std::make_unique<Picnic>(); }

static int64_t best() {
	PicnicSave save;
	save.load_file();
	return save.best;
}

static std::string line(const ArcadeClient*) { return "The bugs want cake. You have a thumb."; }

static std::vector<std::string> pictures() { return Texture::in_folder("assets/picnic"); }

OnTheFloor picnic_on_the_floor() { return {"picnic", open, best, line, false, pictures}; }
