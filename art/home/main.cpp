#include "home.h"

#include "engine/base/files.h"

#include <cstdio>
#include <filesystem>
#include <functional>

namespace {

// How finely pictures without see-through parts are written, 0 to 1.
constexpr double PHOTOGRAPH = 0.92;

struct Painting {
	std::string file;
	std::function<Picture()> paint;
};

std::vector<Painting> paintings() {
	std::vector<Painting> all = {
		{"home/backdrop.webp", Home::backdrop},
		{"home/bezel.png", Home::bezel},
		{"home/plate.png", Home::plate},
		{"home/title_shade.png", Home::title_shade},
		{"home/marquee_sign.webp", Home::marquee_sign},
		{"home/bulb_dim.png", [] { return Home::bulb(false); }},
		{"home/bulb_lit.png", [] { return Home::bulb(true); }},
		{"home/glint.png", Home::glint},
		{"home/cup.png", Home::cup},
		{"home/screen_pusher.webp", Home::screen_pusher},
		{"home/screen_jar.webp", Home::screen_jar},
		{"home/screen_tall_order.webp", Home::screen_tall_order},
		{"home/screen_vuzaredadarod.webp", Home::screen_vuzaredadarod},
		{"words/home/screen_words.webp", Home::screen_words},
		{"home/screen_dig.webp", Home::screen_dig},
		{"home/screen_city.webp", Home::screen_city},
		{"home/screen_picnic.webp", Home::screen_picnic},
	};
	for (const char* color : {"red", "purple", "teal", "pink", "orange", "green", "blue", "gold", "steel"}) {
		all.push_back({std::string("home/body_") + color + ".png", [=] { return Home::body(color); }});
		all.push_back({std::string("home/key_") + color + ".png", [=] { return Home::key(color); }});
	}
	for (const char* game : {"pusher", "jar", "tall_order", "vuzaredadarod", "dig"})
		all.push_back({std::string("home/marquee_") + game + ".webp", [=] { return Home::marquee(game); }});
	all.push_back({"words/home/marquee_words.webp", [] { return Home::marquee("words"); }});
	return all;
}

}  // namespace

Picture Home::screen(Diorama& scene, const Viewpoint& view, const Shot& shot) {
	int side = Quality::side(SCREEN);
	Film film = scene.shoot(view, side, side, shot.samples);
	film.brushed(3, 0.75);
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
	for (const auto& [file, paint] : paintings()) {
		bool wanted = count == 3;
		for (int i = 3; i < count; ++i) wanted = wanted || file.find(arguments[i]) != std::string::npos;
		if (!wanted) continue;
		Picture picture = paint();
		bool photograph = file.ends_with(".webp");
		if (!Files::write_whole(folder + "/" + file, photograph ? picture.with_channels(3).webp(PHOTOGRAPH) : picture.png())) {
			std::fprintf(stderr, "%s: could not write\n", file.c_str());
			return 1;
		}
	}
}
