// The supply yard of the dig: its tabs, what lies over them, and how it takes what a trip brought, for a rig that is new,
// one on its way, and one that has it all.
#include "engine/base/clock.h"
#include "engine/ui/inspect.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/yard/dig_shop.h"
#include "tests/support/user_folder.h"
#include "tools/sheets/sheet.h"

namespace {

constexpr double TOP = 114;  // the scene's bar

// Stands in for the scene around the shop: it has one line for every quip and ignores all other
// calls, so that tapping keys in the shop leads nowhere else.
struct Nobody : YardKeeper {
	std::string_view quip(std::string_view) override { return "THE SURFACE. It has weather and a shop, in that order of importance."; }
	void keep() override {}
	void washed_up() override {}
	void ask_start_over() override {}
	void dig_again() override {}
	void ride_down() override {}
	void start_lease() override {}
	void new_claim(int) override {}
	void trade_in(int) override {}
};

// A page over a game that stands as it is told.
class Visit {
public:
	// The height is set before the shop is built. Game, sounds and shop belong to the booth's
	// page, but the save and the keeper belong to this Visit, so the shop is to be used only while
	// the Visit lives. The fixed day keeps what depends on the date the same from run to run.
	Visit(Booth& booth, int height) : booth_(booth), page_(1080, height) {
		Page::set_height(height);
		Node& root = booth.fresh();
		game = &root.make<DigGame>(7);
		game->set_ticks(false);
		game->set_day("2026-03-12");
		DigSfx& sfx = root.make<DigSfx>();
		sfx.enabled = false;
		shop = &root.make<DigShop>(Yard{*game, game->counter, game->post, save, sfx, nobody_}, TOP, 0);
	}

	DigGame* game;
	DigSave save{""};
	DigShop* shop;

	void take(const std::string& name, double wait = 0.5) {
		booth_.wait(wait);
		// The page's height goes into the name, such as half_rig_2400, so the two heights don't
		// overwrite each other.
		booth_.take(name + "_" + std::to_string(page_.y), page_);
	}
	void tap(const char* what) {
		booth_.wait(0.4);
		// A tap that fails is printed and the sheet goes on, so a picture may then show the state
		// before it.
		if (const std::string wrong = Touches::tap(booth_.tree(), what); !wrong.empty()) std::printf("%s: %s\n", what, wrong.c_str());
	}
	bool reads(std::string_view part) {
		// Compares only the start of each text, so a label may go on after the part asked for.
		return std::ranges::any_of(Inspect::texts(*shop), [&](const std::string& text) { return text.starts_with(part); });
	}
	void take_tabs(const std::string& name) {
		// In the order of the shop's tab numbers, as the index picks both the tab and the name. A
		// new tab needs its name here and a higher count in the loop.
		static constexpr const char* TABS[] = {"rig", "gadgets", "supplies", "jobs", "museum", "marks", "garage"};
		for (int i = 0; i < 7; ++i) {
			shop->select_tab(i);
			take(name + "_" + TABS[i]);
		}
	}

private:
	Booth& booth_;
	const Vec2i page_;
	Nobody nobody_;
};

void half_way(DigGame& game) {
	game.money = 12'345;
	game.earned = 86'400;
	game.tiers = {4, 3, 4, 2, 3, 2, 4, 1};
	game.fuel = 31;
	game.hull = 70;
	game.items = {3, 1, 0, 5, 2, 1};
	game.gadgets = {1, 0, 0};
	game.trips = 37;
	game.deepest = game.claim_deepest = 420;
	game.geodes = 2;
	// Has the first five, then 7, 10, 13 and so on up to 37. The sheet below relies on 0 being
	// found and 5 not.
	for (int i = 0; i < 40; ++i) game.relics[i] = i < 5 || i % 3 == 1;
	game.sets_paid[0] = 1;
	// Fewer of each later kind: 370 of the first, 10 of the thirteenth, and none from the
	// fourteenth on.
	for (int i = 1; i < 19; ++i) game.found[i] = std::max(0, 400 - 30 * i);
}

void all_of_it(DigGame& game) {
	// Starts from the rig on its way and overwrites; what isn't named here, such as items and
	// trips, stays as it was there.
	half_way(game);
	game.money = 1'234'567;
	game.claim = 3;
	game.twist = 4;
	game.tiers.fill(9);
	game.fuel = game.tank();
	game.hull = game.max_hull();
	game.gadgets.fill(1);
	game.beacon = {12, 480};
	game.deepest = 1199;
	game.deeds = 9;
	game.marks = {1, 1, 0, 1, 0, 0, 0, 0};
	game.relics.fill(1);
	game.sets_paid.fill(1);
	game.horns = {1, 1, 0, 1};
	game.look = {.paint = 3, .ornament = 2, .horn = 3};
	game.plug_out = true;
	game.plug_summary.claim = 3;
	game.plug_summary.time = 3725;
	game.plug_summary.deepest = 2398;
	game.plug_summary.earned = 1'100'000;
	game.plug_summary.relics = 12;
	game.plug_summary.trips = 61;
}

void load(DigGame& game, int kinds) {
	// Amounts go round 2, 3, 1, so five kinds make 11 pieces and seventeen make 35.
	for (int i = 1; i <= kinds; ++i) game.cargo[i] = 1 + i % 3;
	// Puts the flawless one in a kind that is loaded, even if fewer than five are.
	game.cargo_flawless[std::min(kinds, 5)] = 1;
	game.cargo_geodes = 1;
	game.cargo_streak = 420;
	game.trip_shaves = 2;
	game.trip_shave_pay = 64;
}

Sheet sheet("dig_yard", [](Booth& booth) {
	const UserFolder folder;
	Clock::take("2026-03-12");
	const char* only = std::getenv("SHEET_ONLY");
	// With SHEET_ONLY unset everything is taken. Otherwise a part runs if its name occurs anywhere
	// in the value, so "new,sale" takes two.
	const auto wanted = [only](const char* name) { return !only || std::string(only).find(name) != std::string::npos; };
	for (int height : {2400, 1920}) {
		if (wanted("new")) {
			Visit visit(booth, height);
			visit.game->money = 0;
			visit.game->fuel = 3;
			visit.shop->open();
			visit.take("new");
		}
		if (wanted("half")) {
			Visit visit(booth, height);
			half_way(*visit.game);
			visit.shop->open();
			visit.take_tabs("half");
			visit.shop->select_tab(DigShop::FINDS);
			// Opens the shelf further until no such key is left, with a wait before each look so
			// that the shop can catch up.
			for (booth.wait(0.5); visit.reads("MORE  ▼"); booth.wait(0.5)) visit.tap("MORE  ▼");
			visit.take("shelf");
			visit.shop->select_tab(DigShop::FINDS);
			visit.tap("Relic0");
			visit.take("relic");
			visit.shop->back();
			visit.tap("Relic5");
			visit.take("relic_unknown");
			visit.shop->back();
			// More than the first crack and the fifty further taps of the loop can ask for.
			visit.game->geodes = 60;
			visit.tap("CRACK");
			for (int i = 0; i < 50 && visit.shop->find("SheetKey"); ++i) {  // until a gem was in one
				booth.wait(0.6);
				// Leaves before the next tap, so that the gem is still on show. The short wait at
				// the picture is for the same reason.
				if (visit.reads("FLAWLESS")) break;
				visit.tap("SheetKey");
			}
			visit.take("geode", 0.05);
			visit.shop->back();
			visit.tap("SurveySign");
			visit.take("survey");
		}
		if (wanted("sale")) {
			for (int kinds : {5, 17}) {
				Visit visit(booth, height);
				half_way(*visit.game);
				load(*visit.game, kinds);
				// The sale is drawn up before sell() is called, while the load is still as load()
				// made it.
				YardSale sale = YardSale::of(*visit.game);
				sale.jobs = "JOB DONE  +$75  ·  Bring up 3 coal in one trip";
				if (kinds > 5) sale.jobs += "\nJOB DONE  +$12,075  ·  Bring up 18 flawless rose quartz in one trip\nJOB DONE  +$320  ·  Bring up a geode";
				visit.game->post.sell();
				visit.shop->open(sale);
				// Two moments of one opening: 0.6 seconds in, while it counts, and 2 seconds after
				// that.
				visit.take("sale" + std::to_string(kinds) + "_counting", 0.6);
				visit.take("sale" + std::to_string(kinds), 2);
			}
		}
		if (wanted("all")) {
			Visit visit(booth, height);
			all_of_it(*visit.game);
			visit.shop->open();
			visit.take("ending");
			// What lies over the shop has to be closed before the tabs can be shown.
			visit.shop->back();
			visit.take_tabs("all");
			visit.shop->select_tab(DigShop::RIG);
			visit.tap("TRADE IT IN\n25 DEEDS");
			visit.take("trade");
			visit.tap("TradeIn");
			visit.take("claims");
		}
	}
});

}  // namespace
