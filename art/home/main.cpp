#include "home.h"

#include "engine/base/files.h"

#include <cstdio>
#include <filesystem>
#include <functional>

namespace {

struct Painting {
	std::string file;
	std::function<Picture()> paint;
};

const std::vector<Painting> PAINTINGS = {
	{"home/backdrop.png", Home::backdrop},
	{"home/bezel.png", Home::bezel},
	{"home/plate.png", Home::plate},
	{"home/title_shade.png", Home::title_shade},
	{"home/marquee_sign.png", Home::marquee_sign},
	{"home/bulb_dim.png", [] { return Home::bulb(false); }},
	{"home/bulb_lit.png", [] { return Home::bulb(true); }},
	{"home/glint.png", Home::glint},
	{"home/cup.png", Home::cup},
	{"home/screen_pusher.png", Home::screen_pusher},
	{"home/screen_jar.png", Home::screen_jar},
	{"home/screen_tall_order.png", Home::screen_tall_order},
	{"home/screen_vuzaredadarod.png", Home::screen_vuzaredadarod},
	{"home/screen_words.png", Home::screen_words},
	{"home/screen_dig.png", Home::screen_dig},
	{"home/screen_city.png", Home::screen_city},
	{"home/screen_picnic.png", Home::screen_picnic},
};

}  // namespace

Picture Home::screen(const Diorama& scene, const Viewpoint& view, const Shot& shot) {
	int side = Quality::side(SCREEN);
	Film film = scene.shoot(view, side, side, shot.samples);
	film.bloom(shot.bloom, 0.12);
	film.vignette(shot.vignette);
	return film.developed({.exposure = shot.exposure, .saturation = shot.saturation}, SCREEN, SCREEN);
}

// With names behind the two folders it paints only these.
int main(int count, char** arguments) {
	if (count < 3) {
		std::fprintf(stderr, "usage: %s OUTPUT_FOLDER ART_FOLDER [NAME]...\n", arguments[0]);
		return 2;
	}
	std::string folder = arguments[1];
	Files::set_asset_folder(std::filesystem::path(folder).parent_path());  // names of assets begin with "assets/"
	std::vector<Painting> paintings = PAINTINGS;
	for (const char* color : {"red", "purple", "teal", "pink", "orange", "green", "blue", "gold", "steel"}) {
		paintings.push_back({std::string("home/body_") + color + ".png", [=] { return Home::body(color); }});
		paintings.push_back({std::string("home/key_") + color + ".png", [=] { return Home::key(color); }});
	}
	for (const auto& [file, paint] : paintings) {
		bool wanted = count == 3;
		for (int i = 3; i < count; ++i) wanted = wanted || file.find(arguments[i]) != std::string_view::npos;
		if (!wanted) continue;
		if (!Files::write_whole(folder + "/" + file, paint().png())) {
			std::fprintf(stderr, "%s: could not write\n", file.c_str());
			return 1;
		}
	}
}
