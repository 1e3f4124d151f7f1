#include "site.h"

#include <map>

namespace {

constexpr int WIDE = 264, TALL = 640, SAMPLES = 32;
constexpr double EXPOSURE = 1.0;
const Vec3 NIGHT_TINT(0.36, 0.42, 0.68);  // how the game darkens what has no lights of its own

// Takes clear rows off the top, and as many columns off both sides.
Picture trimmed(const Picture& whole) {
	int top = whole.height - Frame::FOOT - 1, side = whole.width / 2 - 2;
	for (int y = 0; y < whole.height; ++y)
		for (int x = 0; x < whole.width; ++x)
			if (whole.at(x, y)[3] > 2) top = std::min(top, y), side = std::min({side, x, whole.width - 1 - x});
	return whole.part(side, top, whole.width - side * 2, whole.height - top);
}

Picture by_day(const Site& site) {
	// Whoever paints the night wants the day as well.
	static std::map<std::string, Picture> painted;
	if (auto known = painted.find(site.name); known != painted.end()) return known->second;
	Plot plot(site.name, Plot::DAY, site.twin);
	site.build(plot);
	return painted[site.name] = plot.photo(WIDE, TALL, zoom_of(site.name), SAMPLES).developed({.exposure = EXPOSURE}, WIDE, TALL);
}

// The day as the game darkens it, so that it stands among its dark neighbours, and its lights on top.
Picture by_night(const Site& site) {
	Picture picture = by_day(site);
	Plot plot(site.name, Plot::NIGHT, site.twin);
	site.build(plot);
	Film film = plot.photo(WIDE, TALL, zoom_of(site.name), SAMPLES / 2);
	film.bloom(0.12, 0.02);
	const Picture lights = film.developed({.exposure = EXPOSURE, .saturation = 1.35, .contrast = 1}, WIDE, TALL);
	for (int y = 0; y < TALL; ++y)
		for (int x = 0; x < WIDE; ++x)
			for (int c = 0; c < 3; ++c) {
				const double day = picture.at(x, y)[c] / 255.0, light = lights.at(x, y)[c] / 255.0;
				const double dark = day * (1 - 0.3 * day * day) * NIGHT_TINT[c];  // pale walls would outshine the windows
				picture.at(x, y)[c] = uint8_t(std::lround(255 * (1 - (1 - dark) * (1 - light))));
			}
	return picture;
}

}  // namespace

void add_levels(std::vector<Site>& sites, const std::string& name, const Levels& levels) {
	for (size_t level = 0; level < levels.size(); ++level)
		for (size_t i = 0; i < 4; ++i) {
			const bool twin = i >= levels[level].size();
			sites.push_back({name + "_" + std::to_string(level + 1) + "_" + "abcd"[i], levels[level][twin ? i % 2 : i], true, twin});
		}
}

double zoom_of(std::string_view name) {
	if (name.starts_with("duck")) return 5;
	return name.starts_with("reeds") || name.starts_with("rocks") || name.starts_with("car") ? 2 : 1;
}

std::vector<Painting> paintings_of(const std::vector<Site>& sites) {
	std::vector<Painting> all;
	for (const Site& site : sites) {
		const std::string file = "city/sprites/" + site.name;
		all.push_back({file + ".webp", [site] { return trimmed(by_day(site)); }});
		if (site.lights) all.push_back({file + "_night.webp", [site] { return trimmed(by_night(site)); }});
	}
	return all;
}
