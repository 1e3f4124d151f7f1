// The home screen and its pages as different phones see them, on the shortest and the longest page.
#include "engine/base/clock.h"
#include "engine/ui/page.h"
#include "src/common/settings.h"
#include "src/common/store.h"
#include "src/floor/home/home_figures.h"
#include "src/floor/home_screen.h"
#include "src/floor/pages/chooser.h"
#include "src/floor/pages/settings_page.h"
#include "src/pusher/looks/cards.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/ui/ui_kit.h"
#include "tests/src/floor/house.h"
#include "tests/support/user_folder.h"
#include "tools/sheets/sheet.h"

namespace {

// The height is set before the tree is renewed, so HomeScreen is built for that height. Whatever
// an earlier call returned dies here, since fresh() replaces the whole tree.
HomeScreen& home(Booth& booth, double height) {
	Page::set_height(height);
	return booth.fresh().make<HomeScreen>();
}

// The page height becomes part of the name, so the same scene on two phones gives home_1920 and
// home_2640 and neither overwrites the other.
void take(Booth& booth, const std::string& name) {
	booth.wait(0.8);
	booth.take(name + "_" + std::to_string(int(Page::size().y)), Vec2i(1080, Page::size().y));
}

// The cards side by side, and that of a machine which isn't ready.
class AllCards : public Control {
protected:
	void draw(Canvas& canvas) override {
		canvas.rect({0, 0, 1800, 840}, UiKit::GLASS);
		// Each card is 440 wide on a step of 450, which leaves gaps of 10. The fourth ends at 3 *
		// 450 + 440 = 1790, within the 1800 of the picture.
		auto place = [&](int i) { return Rect(i * 450, 20, 440, 800); };
		for (size_t i = 0; i < 3; ++i) Cards::draw(canvas, place(i), Machines::ids()[i], true);
		Cards::draw_plain(canvas, place(3), Cards::UNKNOWN, false);
	}
};

Sheet sheet("floor", [](Booth& booth) {
	UserFolder folder;
	Clock::take("2026-03-12");
	Settings::use_file("");
	for (double height : {1920, 2640}) {
		home(booth, height);
		take(booth, "home");

		House::Figures figures;
		Page::set_height(height);
		// The house goes into the tree first and the screen is then made beside it. home() would
		// not do here, because its own fresh() would throw the house away again.
		booth.fresh().add(House::linked());
		HomeScreen& linked = booth.tree().root().make<HomeScreen>();
		take(booth, "linked");
		// Problems are only printed; the sheet goes on and takes its remaining pictures.
		for (const std::string& problem : linked.layout_problems()) std::printf("%s\n", problem.c_str());
		linked.show_past_weeks();
		take(booth, "past_weeks");
	}
	for (double height : {1920, 2640}) {
		Page::set_height(height);
		booth.fresh().add(House::linked());
		booth.tree().root().make<HomeScreen>().show_settings();
		take(booth, "settings_linked");
		home(booth, height).show_chooser();
		take(booth, "chooser");
	}
	Store::set_for_test(true);
	Page::set_height(2160);
	booth.fresh();
	SettingsPage& store = booth.tree().root().make<HomeScreen>().show_settings();
	take(booth, "settings_store");
	store.open_join();
	take(booth, "join");
	store.go_back();
	House::join_boards(booth.tree());
	// The same page object is still open, built before the boards were joined, so it is rebuilt
	// ahead of the next picture.
	store.rebuild();
	take(booth, "settings_boards");
	Store::reset();

	booth.fresh().make<AllCards>().fill();
	booth.take("cards", {1800, 840}, 1800);
});

}  // namespace
