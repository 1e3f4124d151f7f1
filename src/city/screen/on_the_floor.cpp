#include "src/city/screen/on_the_floor.h"

#include "src/city/screen/the_city.h"
#include "src/city/view/city_sprites.h"

static std::unique_ptr<Node> open() { return std::make_unique<TheCity>(); }

static int64_t most_people() {
	CitySave save;
	save.load_file();
	CityTown town;
	Fields::read(town, save.city);
	return std::max(save.best_ever, town.best_pop);
}

static std::string line(const ArcadeClient*) { return "Zone it. Tax it. Try not to go bust."; }

static std::vector<std::string> pictures() { return CitySprites::load()->by_day(); }

OnTheFloor city_on_the_floor() { return {"city", open, most_people, line, false, pictures}; }
