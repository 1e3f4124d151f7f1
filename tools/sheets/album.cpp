// The prize album on four phones: as a new player finds it, on its way, with finished sets, all in gold, in a
// house, and after a run that made sets better. Then each set, its prizes at all finishes.
#include "engine/base/clock.h"
#include "engine/base/switches.h"
#include "engine/base/workers.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/pages/album/album_book.h"
#include "src/prizes/prizes.h"
#include "src/prizes/save_data.h"
#include "tests/src/floor/house.h"
#include "tools/sheets/sheet.h"

namespace {

// So many of each member of these sets.
SaveData with(const std::vector<std::pair<Id, int>>& sets) {
	SaveData save;
	for (const auto& [set, count] : sets)
		for (Id prize : AlbumSets::info(set)->members)
			for (int i = 0; i < count; ++i) save.record_prize(prize);
	return save;
}

// Some of everything that this build has.
SaveData halfway() {
	SaveData save = with({{"ocean", 8}});
	for (const char* set : {"night_shift", "wings", "riverbank", "originals"})
		for (int i = 0; Id prize : AlbumSets::info(set)->members)
			for (int count = 5 * ++i % 12 - 1; count > 0; --count) save.record_prize(prize);
	return save;
}

// Of each set a prize that is missing, one in bronze, one in silver, one in gold, and so on.
SaveData mixed() {
	SaveData save;
	for (Id set : AlbumSets::ids())
		for (int place = 0; Id prize : AlbumSets::info(set)->members)
			for (int count = std::array{1, 3, 8, 0}[place++ % 4]; count > 0; --count) save.record_prize(prize);
	return save;
}

SaveData all(int count) {
	std::vector<std::pair<Id, int>> sets;
	for (Id set : AlbumSets::ids()) sets.emplace_back(set, count);
	return with(sets);
}

Screens& host(Booth& booth) {
	auto host = std::make_unique<Screens>();
	host->opaque = true;
	host->home = [] {};
	return booth.fresh().add(std::move(host));
}

void take(Booth& booth, const std::string& name, const char* tap = nullptr) {
	booth.wait(1);
	if (tap) Touches::tap(booth.tree(), tap);
	booth.wait(0.1);
	Workers::settle(10);  // the coins' pictures
	booth.wait(1);
	booth.take(name + "_" + std::to_string(int(Page::size().y)), Vec2i(1080, Page::size().y));
}

Sheet sheet("album", [](Booth& booth) {
	Clock::take("2026-03-12");
	set_has_display(true);
	const SaveData none, some = halfway(), gold = all(8);
	const SaveData sets = with({{"night_shift", 3}, {"wings", 1}, {"ocean", 8}, {"originals", 3}});
	auto house = House::linked();
	auto found = [](const char* prize, int by) {
		return Map{{"prize_id", prize}, {"first_found_by", by}, {"first_found_at", "2026-03-04T12:00:00Z"}, {"found_by", List{by, 2, 1}}};
	};
	house->state.set("album", List{found("fox", 1), found("owl", 3), found("red_panda", 2), found("opossum", 2)});

	for (double height : {1920, 2160, 2400, 2640}) {
		Page::set_height(height);
		for (const auto& [name, save] : {std::pair{"new", &none}, {"some", &some}, {"sets", &sets}, {"gold", &gold}}) {
			AlbumBook::show_on(host(booth), save, nullptr);
			take(booth, name);
		}
		AlbumBook::show_on(host(booth), &some, nullptr);
		take(booth, "originals", "Chip_originals");
		AlbumBook::show_on(host(booth), &some, house.get());
		take(booth, "house", "Prize_owl");
		AlbumBook::show_on(host(booth), &sets, nullptr, [] {}, with({{"night_shift", 2}, {"ocean", 7}}).prize_counts());
		take(booth, "after_run");
	}

	const SaveData finishes = mixed();
	for (Id set : AlbumSets::ids()) {
		AlbumBook::show_on(host(booth), &finishes, nullptr);
		take(booth, set.text(), ("Chip_" + set.text()).c_str());
	}
});

}  // namespace
