// The coin pusher's display: over the picture on four phones and in its states, its parts by themselves, the
// cards' medallions, and the pages of a run with their longest texts.
#include "engine/base/clock.h"
#include "engine/base/switches.h"
#include "engine/geometry/screen.h"
#include "engine/phone/scripted_phone.h"
#include "engine/ui/layout.h"
#include "engine/ui/page.h"
#include "engine/ui/touches.h"
#include "src/pusher/hud/hud.h"
#include "src/pusher/hud/nudge_button.h"
#include "src/pusher/hud/pick_gauges.h"
#include "src/pusher/hud/rain_button.h"
#include "src/pusher/looks/dresser.h"
#include "src/pusher/looks/stage.h"
#include "src/pusher/pages/run_pages.h"
#include "src/pusher/pages/upgrade_icon.h"
#include "src/pusher/rules/machines/machines.h"
#include "src/pusher/rules/upgrades.h"
#include "src/ui/ui_kit.h"
#include "tools/sheets/sheet.h"

namespace {

using namespace UiKit;

constexpr int PHONES[] = {1920, 2160, 2400, 2640};

// The pusher as such a phone shows it, as a picture; every state then stands on that.
TextureRef table_picture(Booth& booth, double height) {
	// Kept by height, since each picture takes 24 * 0.3 + 0.7 = 7.9 seconds of simulated play, and
	// phones(), boards() and pages() ask for the same heights again.
	static std::map<double, TextureRef> taken;
	// A reference into the map, so the assignment in the return statement fills the entry that
	// later calls find. References into a std::map survive the adding of other heights.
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
	table.set_house_rule("magnet", 1);
	for (int i = 0; i < 24; ++i) {
		booth.wait(0.3);
		// Drops go in threes, 2.4 apart, and each three starts 0.3 further on: 0, 2.4, 4.8, then
		// 0.3, 2.7, 5.1. Every fifth coin is a special one: i = 4, 9, 14 and 19 give the kinds 1,
		// 2, 3 and 4.
		table.drop_coin(i * 2.4 - i / 3 * 6.9, i % 5 == 4 ? Coin::Kind(1 + i / 5 % 8) : Coin::GOLD);
	}
	booth.wait(0.7);
	return picture = std::make_shared<Texture>(booth.gpu().picture(booth.tree(), {1080, height}, {1080, int(height)}));
}

// Puts a new Hud over the still picture of the table. The picture is fetched first, because making
// it for a new height replaces the tree and sets the page itself. A Hud from an earlier call is
// gone once this returns.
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

// A run's start, and all there is on a phone with a notch and a gesture strip.
void phones(Booth& booth) {
	auto phone = std::make_shared<ScriptedPhone>();
	Phone::set(phone);
	for (int height : PHONES) {
		fresh_run(hud_on(booth, height));
		take(booth, "start");
		// The feature, the pixels and the safe area are set before hud_on(), so that the Hud is
		// built with them in place.
		BuildFeatures::set("mobile", true);
		Screen::pixels = {1080, height};
		// Leaves 84 free at the top and 148 - 84 = 64 at the bottom. On the phone of 1920 the safe
		// part runs from 84 to 1856.
		phone->safe = {0, 84, 1080, height - 148.0};
		full_hand(hud_on(booth, height));
		take(booth, "full");
		// Off again, or the next phone's "start" would be taken as a mobile one too.
		BuildFeatures::set("mobile", false);
	}
	// The sheets that follow share this process, so the scripted phone is taken out again.
	Phone::set(nullptr);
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
	// The level goes up with each card, so every badge shows a different number, from 1 on.
	for (Id card : Upgrades::ids()) owned.add(UpgradeIcon::badge(card, ++level));
	booth.wait(0.1);
	booth.take("medallions", {1080, 1180});
}

// The widgets in every state they can be in.
void parts(Booth& booth) {
	Page::set_height(670);
	Node& root = booth.fresh();
	root.make<ColorBox>(Color(0.05, 0.045, 0.11)).fill();
	Column& column = root.make<Column>(24);
	column.fill(30);
	Row& nudges = column.make<Row>(20);
	Row& rains = column.make<Row>(20);
	std::vector<Control*> held;
	for (int charges : {3, 3, 1, 0}) {
		NudgeButton& nudge = nudges.make<NudgeButton>();
		// Filled first and then set to the count to be shown, so that 1 and 0 are reached from
		// three charges, as charges that were spent.
		nudge.set_charges(3);
		nudge.set_charges(charges);
		RainButton& rain = rains.make<RainButton>();
		rain.set_charges(charges, 12 + charges);
		// The second of the two pairs with 3 charges is the one to be held, so it stands right
		// beside an equal pair at rest.
		if (nudges.children().size() == 2) held = {&nudge, &rain};
	}
	Row& gauges = column.make<Row>(20);
	struct State {
		int combo, lucky, every, caught;
	};
	// The rows go up to the edges of the gauges: lucky at 6 with 7, and caught at 9 and then at
	// the full 10.
	for (const State& s : {State{1, 0, 7, 0}, {2, 1, 7, 1}, {3, 3, 5, 5}, {4, 6, 7, 9}, {5, 2, 3, 10}}) {
		PickGauges& made = gauges.make<PickGauges>();
		made.set_combo(s.combo, true);
		made.set_lucky(s.lucky, s.every);
		made.set_catcher(s.caught, 10);
	}
	// These two have only one value set, unlike the five before, so one sees a gauge row that is
	// partly in use.
	gauges.make<PickGauges>().set_lucky(4, 6);
	gauges.make<PickGauges>().set_combo(3, true);
	// Runs after the last gauge was added, so it reaches all of them. The cast is to a reference
	// and throws if a child is no Control.
	for (const auto& child : gauges.children()) dynamic_cast<Control&>(*child).set_fit(Fit::FILL, Fit::START);
	booth.wait(0.6);
	// The presses come after the wait, when the buttons have their places, and each has a finger
	// of its own so that both are down at once. No release follows, so the picture shows them
	// held.
	for (int finger : {0, 1}) Touches::deliver(booth.tree(), {Touch::PRESS, finger, held[finger]->page_rect().center()});
	booth.wait(0.1);
	booth.take("parts", {1080, 670});
}

// The scoreboard through a run and with messages of all kinds, over the picture's upper part.
void boards(Booth& booth) {
	struct State {
		const char* name;
		std::function<void(Hud&)> say;
		// Seconds between the state and its picture. The alarm (0.2) and the landing (0.12) are
		// taken early, to catch them while they still move.
		double wait = 0.8;
	};
	// Static, so that the lambda below can use it without a capture.
	static const std::string MAGNET_RULE = "HOUSE RULE: " + HouseRules::title(HouseRules::MAGNET) + "\n" + HouseRules::line(HouseRules::MAGNET);
	const State STATES[] = {
		{"squeeze", [](Hud& hud) { hud.set_bank(6, false), hud.set_round(4, 51, 62), hud.set_squeeze(true); }},
		{"frenzy", [](Hud& hud) { hud.set_round(5, 30, 77), hud.set_frenzy(7.2); }},
		{"rush", [](Hud& hud) { hud.set_round(7, 3, 96), hud.set_rush(9); }},
		{"house_rule", [](Hud& hud) { hud.set_round(6, 44, 84), hud.set_house_rule("MAGNET ROUND"); }},
		{"flavour", [](Hud& hud) { hud.toast("SHOCK! Every coin on the bed just had a very bad second."); }},
		{"announce", [](Hud& hud) { hud.toast(MAGNET_RULE, 4, Scoreboard::ANNOUNCE); }},
		{"prize", [](Hud& hud) { hud.toast("NEW PRIZE: Gold Star\nFor effort. There was no effort. Keep it anyway.", 4); }},
		{"alarm", [](Hud& hud) { hud.toast("TILT!\n-3 coins. A coin pusher is no cocktail shaker.", 4, Scoreboard::ALARM); }, 0.2},
		{"landing", [](Hud& hud) { hud.set_round(2, 10, 26), hud.pulse_quota(GOLD, 1), hud.pulse_quota(PINK, 0.5); }, 0.12},
		{"duel", [](Hud& hud) { hud.set_duel("Grandmother Wilhelmina"), hud.set_duel_numbers(117, 98, 74, 0.59); }},
	};
	for (const State& state : STATES) {
		Hud& hud = hud_on(booth, 2400);
		fresh_run(hud);
		// The run's start stands for half a second before the state is applied, so a state changes
		// a board that is already in use. What a state doesn't set keeps the values of
		// fresh_run().
		booth.wait(0.5);
		state.say(hud);
		take(booth, state.name, state.wait);
	}
	Hud& hud = hud_on(booth, 2400);
	fresh_run(hud);
	hud.set_banner("OUT OF COINS. PRAY.");
	take(booth, "banner");
}

// With everything that can stand on them at once.
void pages(Booth& booth) {
	Clock::take();
	// The page gets this by address, so it is declared out here to outlive the page it is shown
	// on. Each phone starts it anew below.
	SaveData save;
	auto host = [&](int height) -> RunPages& {
		TextureRef picture = table_picture(booth, height);
		Page::set_height(height);
		booth.fresh().make<PictureBox>(picture, PictureBox::COVERS).fill();
		RunPages& made = booth.tree().root().make<RunPages>();
		made.home = [] {};
		return made;
	};
	RunPages::Levels all;
	// The size is read before the card is added, so the first card gets 1 and the ninth 9; the
	// tenth begins at 1 again, as 9 % 9 is 0.
	for (Id card : Upgrades::ids()) all[card] = 1 + int(all.size()) % 9;
	for (int height : PHONES) {
		host(height).show_upgrades(1, {"combo", "magnet", "rain"}, {}, 63, 71);
		take(booth, "upgrades");
		RunPages& picking = host(height);
		// A second page in a fresh tree: now with all cards owned and a late round, where the
		// first had none.
		picking.show_upgrades(14, {"combo", "magnet", "glass"}, all, 167, 212);
		Clock::advance(1);  // taps count from then on
		Touches::tap(booth.tree(), "magnet");
		take(booth, "upgrades_full");

		const std::vector<Id>& animals = AlbumSets::FAMILIES[0].members;
		save = SaveData();
		// Goes through the family twice, so each animal is already in the save two times before
		// this run's prizes are recorded on top.
		for (size_t i = 0; i < 2 * animals.size(); ++i) save.record_prize(animals[i % animals.size()]);
		RunPages& over = host(height);
		std::vector<Id> won = animals;
		won.insert(won.end(), {"duck", "die", "star", "gem"});
		for (Id prize : won) save.record_prize(prize);
		over.set_save(&save, won);
		const RunPages::Cause cause{14, 2, 340};
		// Here the run's 13 rounds equal the best and count as a record; the plainer page below
		// has 2 rounds against a best of 9 and leaves out the record, the finds and the levels.
		over.show_over({.rounds_cleared = 13, .won = 1204, .best = 13, .record = true, .found = 31, .cause = cause, .levels = all});
		take(booth, "over_full", 1.5);
		host(height).show_over({.rounds_cleared = 2, .won = 44, .best = 9, .cause = RunPages::Cause{3, 25, 40}});
		take(booth, "over", 1.5);
		host(height).show_walk_away({}, {});
		take(booth, "walk_away");
	}
}

Sheet sheet("hud", [](Booth& booth) {
	medallions(booth);
	parts(booth);
	phones(booth);
	boards(booth);
	pages(booth);
});

}  // namespace
