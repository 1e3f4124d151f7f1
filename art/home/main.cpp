/*
 * Builds the list of pictures, each a path with a function that returns the picture, and hands it
 * with the command line to Easel::paint, whose result becomes the exit code. The list holds
 * functions, not finished pictures.
 */
#include "home.h"

#include "art/paint/easel.h"

namespace {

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
		// The function outlives this turn of the loop, so it copies the pointer. The pointer stays
		// good because it points to a string literal.
		all.push_back({std::string("home/body_") + color + ".png", [=] { return Home::body(color); }});
		all.push_back({std::string("home/key_") + color + ".png", [=] { return Home::key(color); }});
	}
	for (const char* game : {"pusher", "jar", "tall_order", "vuzaredadarod", "dig"})
		all.push_back({std::string("home/marquee_") + game + ".webp", [=] { return Home::marquee(game); }});
	// Kept out of the loop above because its path begins with words/, as that of screen_words
	// does.
	all.push_back({"words/home/marquee_words.webp", [] { return Home::marquee("words"); }});
	return all;
}

}  // namespace

int main(int count, char** arguments) {
	return Easel::paint(count, arguments, paintings());
}
