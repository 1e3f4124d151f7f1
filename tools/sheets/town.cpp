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
	Table(Booth& booth, double days, int64_t seed = 5) : booth_(booth), town_(seed) {
		CityBot::play(town_, days * D::DAY);
		Page::set_height(SCREEN.y);
		show();
	}

	CityWorld& town() { return town_; }
	CityView& view() { return *view_; }
	void show() {
		booth_.fresh().make<Ground>();
		view_ = &booth_.tree().root().make<CityView>();
		view_->setup(town_);
	}
	void take(const std::string& name, double zoom, double night = 0, double seconds = 1) {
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

Sheet times("town_times", [](Booth& booth) {
	Table table(booth, 900);
	table.view().look_at({0, 700}, 0.8);
	for (auto [name, night] : {std::pair("noon", 0.0), {"dusk", 0.5}, {"night", 1.0}}) table.take(name, 0.8, night);
	table.take("near", 1.6);
	table.take("near_night", 1.6, 1);
	table.take("whole", 0.35);
});

Sheet troubles("town_troubles", [](Booth& booth) {
	Table table(booth, 900);
	for (const char* what : {"storm", "flood", "riot", "ducks"}) {
		CityWorld& town = table.town();
		town.warn(what);
		town.omen_in = 1;
		table.take(std::string(what) + "_omen", 0.8, 0, 3);
		town.omen = Id();
		town.strike(what);
		table.take(what, 1.1);
	}
});

}  // namespace
