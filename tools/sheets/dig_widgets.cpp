// The widgets of the dig in their states, over ground as dark and as bright as they meet.
#include "engine/base/clock.h"
#include "engine/base/text.h"
#include "engine/ui/page.h"
#include "src/dig/game/dig_game.h"
#include "src/dig/hud/alarms.h"
#include "src/dig/hud/arrow_pad.h"
#include "src/dig/hud/flying.h"
#include "src/dig/hud/gauges.h"
#include "src/dig/hud/item_wheel.h"
#include "src/dig/hud/moments.h"
#include "src/dig/hud/signs.h"
#include "src/dig/hud/tracker.h"
#include "src/dig/art/dig_art.h"
#include "tools/sheets/sheet.h"

namespace {

using namespace DigWidgets;

// Rock in the lamp's light, with the dark around it.
class Ground : public Control {
public:
	// Fills the page, so the page's height should be set before this is made, as page() does.
	explicit Ground(int stratum) : Control("Ground"), stratum_(stratum) { fill(); }

protected:
	void draw(Canvas& canvas) override {
		const Color tint = DigData::stratum_tint(stratum_);
		// Lightest about a third of the way along and almost black at both ends, so one page shows
		// a widget over bright and dark ground alike.
		const Canvas::Stop light[] = {{0, tint.darkened(0.85)}, {0.35, tint.darkened(0.1)}, {0.6, tint.darkened(0.4)}, {1, tint.darkened(0.9)}};
		canvas.gradient(own_rect(), light, {0, 0}, {1, 0.3});
		// Without a texture the plain gradient stays. The tiles are 810 wide, so the second in
		// each row runs over the right edge of a page 1080 wide.
		if (const TextureRef rock = DigArt::layer_textures(stratum_).first)
			for (double y = 0; y < size().y; y += 810)
				for (double x = 0; x < size().x; x += 810) canvas.picture(rock, {x, y, 810, 810}, WHITE.with_alpha(0.6));
	}

private:
	int stratum_;
};

// The page's height is shared by all parts of this sheet. Each part sets it here before it builds
// anything, and take() reads it back as the size of the picture.
Node& page(Booth& booth, double height, int stratum = 1) {
	Page::set_height(height);
	booth.fresh().make<Ground>(stratum);
	return booth.tree().root();
}
void take(Booth& booth, const std::string& name) {
	// One frame passes first, so that what was just made or changed has had a step before it is
	// pictured.
	booth.wait(1 / 60.0);
	booth.take(name, Vec2i(Page::size()));
}

// A rig below ground.
std::unique_ptr<DigGame> rig(double fuel = 1, double hull = 1, int cargo = 0) {
	auto game = std::make_unique<DigGame>(7);
	game->state = DigGame::DRIVE;
	game->pos = {14.5, 60.5};
	game->layer_now = 2;
	game->tiers = {3, 3, 3, 3, 3, 3, 3, 3};
	// Fuel and hull come in as shares from 0 to 1 and are scaled by limits read after the tiers
	// are set.
	game->fuel = fuel * game->tank();
	game->hull = hull * game->max_hull();
	// All cargo is of kind 2, so that the total and the count by kind agree.
	game->cargo_count = game->cargo[2] = cargo;
	return game;
}

void pads(Booth& booth) {
	Node& root = page(booth, 1480);
	// The root owns the pad; the reference lets the caller change its state before the picture is
	// taken.
	const auto pad = [&](double x, double y) -> ArrowPad& {
		ArrowPad& made = root.make<ArrowPad>();
		made.place({x, y}, 148);
		return made;
	};
	pad(40, 30);
	ArrowPad& held = pad(560, 30);
	held.show_held({1, 0});
	// Thumb points are given from the pad's own middle, so they move along when a pad is placed
	// elsewhere.
	held.show_thumb(held.middle() + Vec2(130, 20));
	ArrowPad& resting = pad(40, 500);
	resting.show_thumb(resting.middle() + Vec2(10, -8));
	ArrowPad& hinted = pad(560, 500);
	hinted.show_hints({{-1, 0}, {1, 0}});
	hinted.show_held({0, 1});
	hinted.show_thumb(hinted.middle() + Vec2(4, 170));
	for (int i = 0; i < 3; ++i) {
		RoofRing& ring = root.make<RoofRing>();
		ring.set_position({60 + 180.0 * i, 1000});
		// Rings with 84, 48 and 16 percent of their five seconds left.
		ring.show_clock(std::array{4.2, 2.4, 0.8}[i], 5);
	}
	Control& key = root.make<Control>();
	key.place({640, 1010, 124, 124});
	key.make<SwapGlyph>();
	Edge& edge = root.make<Edge>();
	edge.flash({1.0, 0.15, 0.1}, 1);
	take(booth, "pads");
}

void items(Booth& booth) {
	Node& root = page(booth, 1500);
	auto game = rig(0.5, 0.5);
	game->items = {9, 3, 2, 5, 1, 2};
	ItemWheel& rows = root.make<ItemWheel>();
	rows.setup(300, 536, false);
	rows.track(*game);
	ItemWheel& radial = root.make<ItemWheel>();
	// Both wheels track the same game. The first has already done so with half a tank, and filling
	// it here shows the second one another state.
	game->fuel = game->tank();
	radial.setup(-1000, 0, false);
	radial.track(*game);
	radial.radial_begin({400, 900});
	// The finger goes down at 400, 900 and has moved 210 straight up, so the wheel is caught with
	// a choice under way.
	radial.radial_move({400, 690});
	take(booth, "items");
}

void readouts(Booth& booth) {
	Node& root = page(booth, 1420, 3);
	// Both helpers below place their widget at this height and then move it on, so the order of
	// the calls is the order on the page.
	double y = 20;
	const auto gauges = [&](const DigGame& game, double need = 0) {
		Gauges& made = root.make<Gauges>();
		made.place({36, y, 1008, 112});
		made.fuel_need = need;
		made.track(game);
		y += 130;
	};
	const auto tracker = [&](const DigGame& game, bool heat, bool crush, bool folded = false) {
		Tracker& made = root.make<Tracker>();
		made.place({36, y, 1008, 56});
		// Warnings are given before track(), so that they are in place when it takes in the game.
		if (heat) made.warn(DigTrip::Hurt::HEAT, 5);
		if (crush) made.warn(DigTrip::Hurt::PRESSURE, 5);
		made.track(game, folded);
		y += 74;
	};
	// The game made in each of these calls is gone at the end of its line, while drawing waits for
	// take(). So track() has to read all it needs at once.
	gauges(*rig(1, 1, 0));
	gauges(*rig(0.63, 0.4, 7));
	gauges(*rig(0.4, 0.12, 13), 40);
	Clock::advance(0.32);
	gauges(*rig(0.04, 0.02, 13));
	using Kind = DigRecord::JobKind;
	const DigRecord::Job JOBS[] = {{Kind::HAUL, 5, 2, 0, "Bring up 5 Copper in one trip"}, {Kind::TAKE, 1200, 0, 0, "Sell a $1,200 load"},
	                               {Kind::REACH, 1, 4, 0, "Get down into The Sump"}, {Kind::RELIC, 1, 0, 0, "Find a relic you haven't got"}};
	for (int i = 0; i < 4; ++i) {
		auto game = rig(1, 1, 3);
		game->jobs = {JOBS[i]};
		// The four jobs go through all pairings of the warnings: none, heat, pressure, both.
		tracker(*game, i % 2, i > 1);
	}
	tracker(*rig(), true, true);
	tracker(*rig(), false, true);
	take(booth, "readouts");
}

void moments(Booth& booth) {
	for (double height : {1798.0, 2400.0}) {
		Node& root = page(booth, height, 4);
		Moments& made = root.make<Moments>(400);
		// A saying, a banner and a card are asked for at once, to show how they share the page at
		// both heights.
		made.say({"FIRST EMERALD. Green, smug and worth more than the truck.", 12});
		made.banner({4});
		const DigData::Relic& relic = DigData::RELICS[3];
		made.card({.picture = DigArt::relic_texture(DigData::RELIC_BASE + 3),
		           .title = Text::upper(relic.name),
		           .body = std::string(relic.blurb),
		           .tag = "NEW RELIC",
		           .burst = true});
		Pops& pops = root.make<Pops>();
		for (int i = 0; i < 3; ++i) pops.add({540, height - 200}, "+$" + std::to_string(120 + i), 48, UiKit::GOLD);
		pops.add({10, height - 300}, "-14", 60, UiKit::PINK);
		for (int i = 0; i < 5; ++i) {
			pops.fly({200, 1350}, {742, 250}, DigArt::find_texture(1 + 3 * i));
			// The waits set the five flights a tenth of a second apart, so the picture finds them
			// strung out along their way.
			booth.wait(0.1);
		}
		take(booth, "moments_" + std::to_string(int(height)));
	}
	Node& root = page(booth, 3 * 1000);
	for (int i = 0; i < DigData::LAYERS; ++i) {
		Control& part = root.make<Control>();
		// A Moments for every layer, 250 apart, so that all banners stand on one page. The first
		// part begins at -810, the fourth at -60.
		part.place({0, 250.0 * i - 810, 1080, 250});
		part.make<Moments>(0).banner({i});
	}
	booth.wait(0.5);
	take(booth, "banners");
}

void signs(Booth& booth) {
	Node& root = page(booth, 900, 0);
	LeaseSign& sign = root.make<LeaseSign>(1000);
	sign.set_position({40, 30});
	sign.set_words("RED CLAY STRIP", "60 M TO 120 M");
	LeaseSign& bare = root.make<LeaseSign>(880);
	bare.set_position({100, 330});
	bare.set_words("THE BASEMENT OF EVERYTHING", "");
	double x = 30;
	for (const char* kind : {"drowned", "furnace", "narrow", "old_works", "quiet", "other"}) {
		root.make<TwistEmblem>(kind).set_position({x, 690});
		x += 172;
	}
	take(booth, "signs");
}

Sheet sheet("dig_widgets", [](Booth& booth) {
	// The clock is taken before the parts run, because readouts() moves it on by hand.
	Clock::take();
	pads(booth);
	items(booth);
	readouts(booth);
	moments(booth);
	signs(booth);
});

}  // namespace
