// The town's pictures, each by day and by night with its name, and a town that is built up to its last tile.
#include "engine/base/files.h"
#include "engine/base/json.h"
#include "engine/ui/page.h"
#include "src/city/view/city_view.h"
#include "tools/sheets/sheet.h"

#include <numeric>

namespace {

using D = CityData;

// Makes two kinds of sheet. A Shelf picks sprites by the start of their names, loads them and
// measures its rows as it goes, so its height is known before anything is drawn and sets the size
// of the sheet. The full town is filled tile by tile from a seeded Random, surveyed, and then
// shown by one CityView at several zooms, by day and by night.
constexpr int ACROSS = 10;
// CELL is 108, so a picture 196 pixels wide is drawn at 108 / 196 = 0.55 and fills its cell
// exactly. NAME is the strip kept free below each picture.
constexpr double CELL = 1080.0 / ACROSS, NAME = 22, SIZE = CELL / 196;  // of a pixel, so that tiles fill their cells
const Color GRASS(0.47, 0.66, 0.28), NIGHT_GRASS(0.17, 0.28, 0.19);

// Pictures in rows, each as high as its tallest; by night beside them, where there are lights.
class Shelf : public CanvasItem {
public:
	explicit Shelf(std::initializer_list<std::string_view> kinds) : CanvasItem("Shelf") {
		const Value anchors = Json::parse(Files::read_asset("assets/city/sprites/anchors.json").value_or("")).value_or(Value());
		// Going by kind first keeps the pictures in the order the caller gave. A name that starts
		// with two of the kinds would be added twice.
		for (std::string_view kind : kinds)
			for (const auto& [name, record] : anchors.map())
				if (name.text().starts_with(kind)) add(name.text());
	}
	// The sum starts from 0.0 to stay a double; with a plain 0 each row would lose its fraction.
	int height() const { return int(std::accumulate(rows_.begin(), rows_.end(), 0.0)); }

protected:
	void draw(Canvas& canvas) override {
		double bottom = 0;
		for (size_t i = 0; i < all_.size(); ++i) {
			// Each picture takes two cells, day and night, so five make a row. Picture 7 is in row
			// 1, column 2: its day starts at x = 432, its night at 540. The corner is the lower
			// left one, as bottom has already grown by the row's height.
			const size_t row = i / (ACROSS / 2), column = i % (ACROSS / 2);
			if (column == 0) bottom += rows_[row];
			const Vec2 corner(double(column) * CELL * 2, bottom);
			stand(canvas, all_[i].day, corner, rows_[row], GRASS);
			stand(canvas, all_[i].night, corner + Vec2(CELL, 0), rows_[row], NIGHT_GRASS);
			canvas.text(all_[i].name, corner + Vec2(6, -7), {.size = 13, .color = WHITE});
		}
	}

private:
	struct One {
		std::string name;
		TextureRef day, night;
	};
	std::vector<One> all_;
	std::vector<double> rows_;

	void add(const std::string& name) {
		const std::string file = "assets/city/sprites/" + name;
		// Must come before the push: the size is still the new picture's index here, and the
		// division has to agree with the one in draw().
		if (all_.size() % (ACROSS / 2) == 0) rows_.push_back(0);
		all_.push_back({name, Texture::load(file + ".webp"), Files::has_asset(file + "_night.webp") ? Texture::load(file + "_night.webp") : nullptr});
		// The row grows to its tallest day picture plus the name; night pictures don't count
		// towards it.
		rows_.back() = std::max(rows_.back(), all_.back().day->height() * SIZE + NAME);
	}
	static void stand(Canvas& canvas, const TextureRef& picture, const Vec2& corner, double high, const Color& ground) {
		canvas.rect({corner.x, corner.y - high, CELL, high}, ground);
		// Without a night picture the ground is still painted, so the row has no hole.
		if (!picture) return;
		const Vec2 size = picture->size() * SIZE;
		canvas.picture(picture, Rect(corner + Vec2((CELL - size.x) / 2, -NAME - size.y), size));
	}
};

Sheet pictures("city_pictures", [](Booth& booth) {
	auto take = [&](const std::string& name, std::initializer_list<std::string_view> kinds) {
		const Shelf& shelf = booth.fresh().make<Shelf>(kinds);
		booth.take("city_" + name, {2160, shelf.height() * 2});
	};
	take("homes", {"res_"});
	take("trade", {"com_", "ind_"});
	take("places", {"park", "power", "fire", "police", "civic", "landmark"});
	take("odd", {"egg", "rubble", "site", "tree", "reeds", "rocks", "duck", "car", "boat", "puff"});
});

// Streets every few tiles, works in one corner, shops in the middle, and one of everything.
void build_up(CityWorld& town) {
	// A fixed seed gives the same dice on every run, so sheets can be compared.
	Random random(3);
	int mark = 0, civic = 0;
	for (int i = 0; i < CityTown::TILES; ++i) {
		if (town.kind[i] == D::WATER) continue;
		const Vec2i at = CityTown::tile(i);
		const double middle = glm::length(Vec2(at) - Vec2(14, 14)) / 14, dice = random.real();
		// High in the middle, low outside: at the centre 3.5 to 4.9 is cut to 3, while 14 tiles
		// away 1.1 to 2.5 becomes 1 or 2.
		town.level[i] = uint8_t(clamped(4.2 - middle * 2.4 + random.real(-0.7, 0.7), 1, 3));
		town.look[i] = uint8_t(random.whole(0, 255));
		// The first match wins: works in their corner, then shops near the middle or below 0.12,
		// parks below 0.24, trees below 0.3, homes for the rest.
		town.kind[i] = at.x < 10 && at.y > 20 ? D::IND : middle < 0.4 || dice < 0.12 ? D::COM : dice < 0.24 ? D::PARK : dice < 0.3 ? D::TREES : D::RES;
		// Streets come first in this chain, so no special building can break one. Once eight
		// landmarks stand, a dice above 0.985 falls through to the civic buildings, whose levels
		// go round from 1 to 7.
		if (at.x % 6 == 2 || at.y % 3 == 1) town.kind[i] = D::ROAD;
		else if (dice > 0.985 && mark < 8) town.kind[i] = D::LANDMARK, town.level[i] = uint8_t(++mark);
		else if (dice > 0.965) town.kind[i] = D::CIVIC, town.level[i] = uint8_t(civic++ % 7 + 1);
		else if (dice > 0.95) town.kind[i] = std::array{D::FIRE, D::POLICE, D::POWER}[i % 3], town.level[i] = uint8_t(i % 2);
		// Every tile got a level before its kind was settled, so those without one are set back
		// here.
		if (town.kind[i] == D::ROAD || town.kind[i] == D::PARK || town.kind[i] == D::TREES) town.level[i] = 0;
	}
	// After the loop, since it changes the tiles directly. Power is filled in last, so it holds
	// whatever the survey leaves there.
	town.own_all();
	town.survey();
	town.powered.fill(1);
}

Sheet full("city_full", [](Booth& booth) {
	CityWorld town(12);
	build_up(town);
	Page::set_height(2400);
	CityView& view = booth.fresh().make<CityView>();
	view.setup(town);
	for (const auto& [name, zoom, night] : {std::tuple("whole", 0.35, 0.0), {"day", 0.8, 0.0}, {"night", 0.8, 1.0}, {"near", 1.8, 0.0}}) {
		view.look_at({0, 744}, zoom);
		view.night_fixed = night;
		booth.wait(1);
		booth.take(std::string("city_full_") + name, {1080, 2400});
	}
});

}  // namespace
