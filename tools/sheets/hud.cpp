// The coin pusher's display: over the picture on four phones and in its states, its parts by themselves, the
// cards' medallions, and the pages of a run with their longest texts.
#include "engine/base/switches.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/hud.h"
#include "src/hud/nudge_button.h"
#include "src/hud/pick_gauges.h"
#include "src/hud/rain_button.h"
#include "src/look/dresser.h"
#include "src/machines/machines.h"
#include "src/run/upgrades.h"
#include "src/stage.h"
#include "src/ui/ui_kit.h"
#include "src/ui/upgrade_icon.h"
#include "tools/sheets/sheet.h"

namespace {

using namespace UiKit;

constexpr int PHONES[] = {1920, 2160, 2400, 2640};

// The pusher as such a phone shows it, as a picture; every state then stands on that.
TextureRef table_picture(Booth& booth, double height) {
	static std::map<double, TextureRef> taken;
	TextureRef& picture = taken[height];
	if (picture) return picture;
	set_has_display(true);
	Dresser::hang_in();
	World& world = booth.fresh().make<World>("Scene");
	World::set_page({1080, height});
	world.make<Stage>();
	auto made = std::make_unique<Table>();
	made->layout = Machines::make(Machines::DEFAULT);
	Table& table = world.add(std::move(made));
	table.start_fresh();
	for (int i = 0; i < 24; ++i) {
		booth.wait(0.3);
		table.drop_coin(i * 2.4 - i / 3 * 6.9, i % 5 == 4 ? Coin::Kind(1 + i / 5 % 8) : Coin::GOLD);
	}
	booth.wait(0.7);
	return picture = std::make_shared<Texture>(booth.gpu().picture(booth.tree(), {1080, height}, {1080, int(height)}));
}

Hud& hud_on(Booth& booth, double height) {
	TextureRef picture = table_picture(booth, height);
	Page::set_height(height);
	World::set_page({1080, height});
	World& world = booth.fresh().make<World>("Scene");
	world.make<Stage>();
	world.make<PictureBox>(picture, PictureBox::COVERS).fill();
	return world.make<Hud>();
}

void take(Booth& booth, const std::string& name, double wait = 0.8) {
	booth.wait(wait);
	booth.take(name + "_" + std::to_string(int(Page::size().y)), Vec2i(1080, Page::size().y));
}

void fresh_run(Hud& hud) {
	hud.set_bank(40, false);
	hud.set_round(1, 0, 18);
}

void full_hand(Hud& hud) {
	hud.set_bank(128, false);
	hud.set_round(14, 212, 340);
	hud.show_menu_button();
	hud.set_jolt(3);
	hud.set_rain(1, 16);
	hud.set_combo(4);
	hud.set_lucky(6, 7);
	hud.set_catcher(7, 10);
	hud.set_ticker("GRANDMA: ROUND 12, 96 COINS");
}

void phones(Booth& booth) {
	for (int height : PHONES) {
		fresh_run(hud_on(booth, height));
		take(booth, "start");
		full_hand(hud_on(booth, height));
		take(booth, "full");
	}
}

// Every card's medallion, as large as on an offered card and as small as in the row of picks.
void medallions(Booth& booth) {
	Page::set_height(1180);
	Node& root = booth.fresh();
	root.make<ColorBox>(Color(0.05, 0.045, 0.11)).fill();
	Column& column = root.make<Column>(30);
	column.fill(30);
	FlowRow& large = column.make<FlowRow>(Vec2(20, 20));
	for (Id card : Upgrades::ids()) large.make<UpgradeIcon>(card, 180);
	FlowRow& small = column.make<FlowRow>(Vec2(12, 12));
	for (Id card : Upgrades::ids()) small.make<UpgradeIcon>(card, 60);
	FlowRow& owned = column.make<FlowRow>(Vec2(12, 12));
	int level = 0;
	for (Id card : Upgrades::ids()) owned.add(UpgradeIcon::badge(card, ++level));
	booth.wait(0.1);
	booth.take("medallions", {1080, 1180});
}

Sheet sheet("hud", [](Booth& booth) {
	medallions(booth);
	phones(booth);
});

}  // namespace
