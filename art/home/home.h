#pragma once

#include "art/paint/diorama.h"

// The pictures of the arcade floor, see the kit that shows them. One function paints one picture; the
// nine colours share theirs.
namespace Home {
// Painted larger than it is shown.
constexpr double SCALE = 1.25;

Picture backdrop();

// What glows in the cabinets' windows. Their sides are cropped to fit, and words lie over the lower
// half: what tells the game wants to be bright, large and a little above the middle.
Picture screen_pusher();
Picture screen_jar();
Picture screen_tall_order();
Picture screen_vuzaredadarod();
Picture screen_words();
Picture screen_dig();
Picture screen_city();
Picture screen_picnic();

// Frames to be stretched; the colours are those of the kit's ids.
Picture body(const char* color);
Picture key(const char* color);
Picture bezel();
Picture plate();
Picture title_shade();

Picture marquee_sign();
Picture marquee(std::string_view game);
Picture bulb(bool lit);
Picture glint();
Picture cup();

constexpr int SCREEN = 640;
struct Shot {
	double exposure = 1, bloom = 0.14, vignette = 0.35, saturation = 1.12;
	int samples = 32;
};
Picture screen(Diorama& scene, const Viewpoint& view, const Shot& shot = {});
}  // namespace Home
