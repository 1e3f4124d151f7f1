// The town's map: whole towns as the bot lays them out, at all times of the day and in all troubles.
#include "engine/ui/page.h"
#include "src/city/rules/city_bot.h"
#include "src/city/view/city_view.h"
#include "tools/sheets/sheet.h"

namespace {

using D = CityData;
const Vec2i SCREEN(1080, 2400);

class Table {
public:
	// The bot plays the days before there is a view, so no picture shows a town half played. The
	// seed is the same unless told, so the sheets start from the same land.
	Table(Booth& booth, double days, int64_t seed = 5) : booth_(booth), town_(seed) {
		CityBot::play(town_, days * D::DAY);
		Page::set_height(SCREEN.y);
		show();
	}

	CityWorld& town() { return town_; }
	CityView& view() { return *view_; }
	// Empties the tree and builds ground and view anew over the same town. A view fetched earlier
	// is gone after this, so view() must be asked again.
	void show() {
		booth_.fresh().make<Ground>();
		view_ = &booth_.tree().root().make<CityView>();
		view_->setup(town_);
	}
	// SHEET_ONLY=near takes only pictures with that in their names.
	void take(const std::string& name, double zoom, double night = 0, double seconds = 1) {
		const char* only = std::getenv("SHEET_ONLY");
		// The name is compared without "town_". A picture that's left out doesn't let its seconds
		// pass either.
		if (only && name.find(only) == std::string::npos) return;
		// Keeps the place and changes the zoom, so a sheet moves the view once and takes several
		// pictures there.
		view_->look_at(view_->pan(), zoom);
		view_->night_fixed = night;
		booth_.wait(seconds);
		booth_.take("town_" + name, SCREEN);
	}

private:
	struct Ground : CanvasItem {
		void draw(Canvas& canvas) override { canvas.rect({{0, 0}, Page::size()}, {0.08, 0.12, 0.2}); }
	};
	Booth& booth_;
	CityWorld town_;
	CityView* view_ = nullptr;
};

Sheet ages("town_ages", [](Booth& booth) {
	for (int days : {0, 60, 300}) Table(booth, days).take("day_" + std::to_string(days), 0.8);
});

// What the player has just drawn, and what is still missing there.
Sheet plans("town_plans", [](Booth& booth) {
	Table table(booth, 0);
	CityWorld& town = table.town();
	town.money = 100'000;
	for (const Vec2i& tile : CityWorld::line({10, 14}, {16, 18})) town.place(D::ROAD, tile.x, tile.y);
	for (auto [kind, x, y] : {std::tuple(D::RES, 11, 13), {D::RES, 12, 13}, {D::COM, 13, 13}, {D::COM, 14, 13}, {D::IND, 17, 16}, {D::IND, 17, 17}, {D::RES, 11, 20},
	                          {D::IND, 12, 20}, {D::PARK, 15, 16}, {D::PARK, 14, 16}, {D::FIRE, 13, 16}, {D::POWER, 18, 19}, {D::RES, 10, 16}})
		town.place(kind, x, y);
	// Settled once, after all roads and buildings are placed, so that they're judged together.
	town.settle();
	CityView& view = table.view();
	view.look_at(view.spot(14, 16), 1.4);
	// The preview is given to the view and not placed in the town. The reach is that of the fire
	// station placed at 13, 16 above.
	view.preview = {CityWorld::line({12, 22}, {17, 22}), D::POLICE, -1, {3}};
	view.show_reach(13, 16, {4});
	view.for_sale = true;
	table.take("plans", 1.4, 0, 0.3);
	table.take("plans_by_night", 1.4, 1, 1.2);
});

Sheet times("town_times", [](Booth& booth) {
	Table table(booth, 900);
	table.view().look_at({0, 700}, 0.8);
	for (auto [name, night] : {std::pair("noon", 0.0), {"dusk", 0.5}, {"night", 1.0}}) table.take(name, 0.8, night);
	table.take("near", 1.6);
	table.take("near_night", 1.6, 1);
	table.take("whole", 0.35);
});

Sheet troubles("town_troubles", [](Booth& booth) {
	for (const char* what : {"storm", "flood", "riot", "ducks"}) {
		// A new town for each trouble, so the damage of one doesn't show in the next.
		Table table(booth, 900);
		CityWorld& town = table.town();
		town.warn(what);
		// Set after the warning, which could otherwise put its own time in place of it.
		town.omen_in = 1;
		table.take(std::string(what) + "_omen", 0.8, 0, 3);
		// The omen is cleared before the strike, so the second picture shows the trouble without
		// its warning.
		town.omen = Id();
		town.strike(what);
		table.take(what, 1.1, 0, 0.15);
	}
});

// The river over open banks and between houses, from the first rain until it has gone.
Sheet flood("town_flood", [](Booth& booth) {
	Table table(booth, 0);
	CityWorld& town = table.town();
	town.own_all();
	for (int i = 0; i < CityTown::TILES; ++i) {
		const Vec2i at = CityTown::tile(i);
		if (town.kind[i] == D::WATER) continue;
		const bool street = at.y > 13 && at.y < 19;
		// Rows 14 to 18 are the street, with the road along 16 and homes and shops alternating by
		// column beside it. All other land becomes grass; water was skipped and keeps its course.
		town.kind[i] = !street ? D::GRASS : at.y == 16 ? D::ROAD : std::array{D::RES, D::COM}[at.x % 2];
		town.level[i] = street && at.y != 16 ? uint8_t(1 + i % 3) : 0;
	}
	// Writes straight into the town's tiles, past place(), so nothing is paid or refused. That's
	// why the view is built again and the town surveyed before the first picture.
	const auto put = [&](int kind, int x, int y, int level) { town.kind[CityTown::at(x, y)] = uint8_t(kind), town.level[CityTown::at(x, y)] = uint8_t(level); };
	// For a civic tile the level tells which building it is, as its index plus one.
	put(D::CIVIC, 25, 27, D::civic_index("dry") + 1);  // keeps some of the banks dry
	for (int x = 1; x < D::W; x += 5) put(D::POWER, x, 15, 1);
	table.show();
	town.survey();
	CityView& view = table.view();
	view.look_at(view.spot(25, 17), 1);
	// Sets the omen by hand, so the river can be shown at a chosen number of days before the flood
	// without playing up to it.
	const auto days = [&](int left) { town.omen = Id("flood"), town.omen_in = left; };
	days(3), table.take("flood_rises", 1.2);
	days(1), table.take("flood_near", 1.2);
	for (auto [name, zoom] : {std::pair("far", 0.35), {"bank", 0.8}, {"houses", 2.2}}) table.take(std::string("flood_") + name, zoom);
	town.omen = Id();
	town.strike("flood");
	table.take("flood_full", 1.2, 0, 0.5);
	// The seconds add up from the strike: full at 0.5, falling at 4 and gone at 6.5. The night
	// picture needs a strike of its own.
	table.take("flood_falls", 1.2, 0, 3.5);
	table.take("flood_gone", 1.2, 0, 2.5);
	town.strike("flood");
	table.take("flood_night", 1.2, 1, 0.5);
});

}  // namespace
