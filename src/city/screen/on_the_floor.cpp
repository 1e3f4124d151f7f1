#include "src/city/screen/on_the_floor.h"

#include "engine/base/switches.h"
#include "engine/canvas/sketch.h"
#include "engine/geometry/screen.h"
#include "src/city/screen/the_city.h"
#include "src/city/view/city_sprites.h"

// Its pictures, until the town holds them as well. Never destroyed: workers may still be busy with them.
static std::shared_ptr<const CitySprites>& fetched = *new std::shared_ptr<const CitySprites>;

static std::unique_ptr<Node> open() {
	const auto held = std::move(fetched);
	return std::make_unique<TheCity>();
}

static int64_t most_people() {
	CitySave save;
	save.load_file();
	CityTown town;
	Fields::read(town, save.city);
	return std::max(save.best_ever, town.best_pop);
}

static std::string line(const ArcadeClient*) { return "Zone it. Tax it. Try not to go bust."; }

static std::vector<std::string> grounds() {
	fetched = CitySprites::load();
	return fetched->grounds();
}

// All others are put together beside the main loop. Then the GPU gets them, in a frame of their own.
static Flow<> fetch(Node& floor) {
	if (!has_display()) co_return;
	while (!fetched->ready()) co_await next_frame();
	Sketch& unseen = floor.make<Sketch>([](Canvas& canvas) { canvas.picture(fetched->days(), {0, 0, 1, 1}); });
	unseen.set_visible(false);
	Screen::warm(unseen);  // what every picture takes
	co_await next_frame();
	unseen.set_visible(true);
	Screen::warm(unseen);
	unseen.free_now();
	co_await next_frame();  // the town's first one has enough to do
}

OnTheFloor city_on_the_floor() { return {"city", open, most_people, line, false, grounds, fetch}; }
