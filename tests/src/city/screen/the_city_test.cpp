/*
 * Plays the city screen as a player would, with taps, strokes and frames, and checks what can be
 * read there along with the town behind it and its save. A test shapes the town `left`, opened()
 * writes it as the save and starts the scene, and from then on the running town is what counts.
 * Frames pass through app.run, and hours away through the clock. Letting a GameApp go out of scope
 * stands for the app being killed, and a second opened() then shows what was kept. Flags, page
 * heights and the store setting are shared by the whole test program, so tests that change them
 * put them back.
 */
#include "src/city/screen/the_city.h"

#include "engine/base/switches.h"
#include "engine/ui/inspect.h"
#include "engine/ui/page.h"
#include "src/city/screen/on_the_floor.h"
#include "src/common/games.h"
#include "src/common/idle_sleep.h"
#include "src/common/safe_json.h"
#include "src/common/store.h"
#include "src/online/arcade.h"
#include "tests/src/city/rules/bare_town.h"
#include "tests/support/game_app.h"
#include "tests/support/on_a_phone.h"

using D = CityData;
using testing::IsEmpty, testing::StartsWith;

namespace {

// A rich town of open land, as the player left it just now.
class CityScreen : public GameTest {
protected:
	BareTown left;

	// Writes `left` only where no save exists, so a second call within a test finds what the first
	// run kept. The clock moves on after the writing, which puts `away` seconds between the save
	// and the opening.
	GameApp opened(double away = 0) {
		if (!Files::exists(CitySave::PATH)) CitySave().keep(left, Clock::unix_time());
		Clock::advance(away);
		Scenes::add(Games::find("city")->scene, city_on_the_floor().open);
		return GameApp(city_on_the_floor().open);
	}
	// Runs frames until the page no longer counts as new; raw touches are sent after that.
	static void seen(GameApp& app) {
		while (app.tree.page_is_new()) app.run(1 / 60.0);
	}
	// Reaches through the scene at each call. A reference that a test holds on to is good only as
	// long as the scene keeps that same town.
	static CityWorld& town(GameApp& app) { return *app.scene<TheCity>().town; }
	static Value kept() { return SafeJson::read(CitySave::PATH); }

	// Depends on how the map is panned and zoomed at this moment, so work it out again after the
	// view has moved.
	static Vec2 on_screen(GameApp& app, const Vec2i& tile) { return app.scene<TheCity>().view->on_screen(CityMap::spot(tile.x, tile.y)); }
	// Sends a single move straight to the end, so the tiles in between must be filled in by the
	// screen itself.
	static void drag(GameApp& app, const Vec2i& from, const Vec2i& to) {
		seen(app);
		app.touch(Touch::PRESS, on_screen(app, from));
		app.touch(Touch::MOVE, on_screen(app, to));
		app.touch(Touch::LIFT, on_screen(app, to));
	}
	static void tap(GameApp& app, const Vec2i& tile) { app.tap_at(on_screen(app, tile)); }
	// The town says something that begins like that, and it can be read.
	static bool calls(GameApp& app, std::string_view start) {
		const CityHud& hud = *app.scene<TheCity>().hud;
		// The pad must be within reach of a finger: with a page lying over it the answer is no,
		// even if the label is still there.
		return Touches::reach(hud.pad) && std::ranges::any_of(hud.calls.children(), [&](const auto& child) {
			const auto* label = dynamic_cast<const Label*>(child.get());
			return label && label->text().starts_with(start) && label->alpha() > 0;
		});
	}
	static int count(const CityTown& town, int kind) { return static_cast<int>(std::ranges::count(town.kind, kind)); }
};

}  // namespace

// ---- Building

TEST_F(CityScreen, ToolsAreDraggedOverTheMap) {
	GameApp app = opened();
	CityWorld& town = this->town(app);
	app.tap("ROAD");
	drag(app, {10, 10}, {17, 12});
	for (const Vec2i& bend : {Vec2i(10, 10), Vec2i(17, 10), Vec2i(17, 12)}) EXPECT_EQ(town.kind_at(bend.x, bend.y), D::ROAD) << "the longer way first";
	// Eight tiles across and two down: the bend at (17, 10) counts once.
	EXPECT_EQ(count(town, D::ROAD), 10);
	app.tap("HOMES");
	drag(app, {10, 11}, {12, 12});
	// Homes fill the whole box between the corners, 3 x 2 tiles, where a road follows a line.
	EXPECT_EQ(count(town, D::RES), 6);
	app.tap("POWER");
	tap(app, {9, 10});
	EXPECT_EQ(town.kind_at(9, 10), D::POWER);
	tap(app, {9, 10});
	EXPECT_EQ(town.level_at(9, 10), 1) << "made bigger";
	tap(app, {9, 10});
	EXPECT_TRUE(app.reads("That's as big as it gets."));
}

TEST_F(CityScreen, WhatItCostsIsShownAndTheMoneyMayRunOut) {
	// Enough for six homes at 20 each, while the stroke below marks ten and so shows $200.
	left.money = 6 * 20;
	GameApp app = opened();
	app.tap("HOMES");
	seen(app);
	app.touch(Touch::PRESS, on_screen(app, {10, 10}));
	app.touch(Touch::MOVE, on_screen(app, {19, 10}));
	EXPECT_TRUE(app.reads("HOMES   $200"));
	EXPECT_EQ(app.scene<TheCity>().view->preview.tiles.size(), 10);
	app.touch(Touch::LIFT, on_screen(app, {19, 10}));
	EXPECT_TRUE(app.reads("The money ran out part way."));
	EXPECT_EQ(count(town(app), D::RES), 6);
	EXPECT_TRUE(app.scene<TheCity>().view->preview.tiles.empty());
	// Now nothing at all can be built, which is told in other words than a stroke that got part of
	// the way.
	tap(app, {10, 14});
	EXPECT_TRUE(app.reads("Not enough money."));
}

// Another phone's town may take its place at any moment, unless something was ordered here.
TEST_F(CityScreen, TheLastOrderStandsInTheSaveBeforeTheTownMakesWay) {
	GameApp app = opened();
	app.tap("ROAD");
	tap(app, {10, 10});
	EXPECT_TRUE(app.scene<TheCity>().put_down());
	// Orders are counted in steps of ORDER, so the division leaves the number of orders given: the
	// one road tile.
	EXPECT_EQ(kept()["city"]["orders"].whole() / CityTown::ORDER, 1);
}

TEST_F(CityScreen, ARoadThatMissesThePlantIsToldOfAtOnce) {
	GameApp app = opened();
	app.tap("POWER");
	tap(app, {10, 10});
	app.tap("ROAD");
	// The road starts at (11, 11), which meets the plant at (10, 10) at a corner.
	drag(app, {11, 11}, {14, 11});
	EXPECT_TRUE(app.reads("The ROAD has to touch the plant, side by side.")) << "corners don't join";
	// This tile touches the plant on its left and the road below it, and so carries the power on
	// to the far end at (14, 11), with no day having to pass.
	tap(app, {11, 10});
	EXPECT_TRUE(town(app).powered[CityTown::at(14, 11)]);
}

TEST_F(CityScreen, ARefusalGoesWithTheNextOrder) {
	GameApp app = opened();
	const auto& line = *app.scene<TheCity>().hud->calls.child("LineGround");
	const auto told = [&] { return static_cast<const Control&>(line).alpha() > 0; };
	app.tap("ROAD");
	tap(app, {10, 10});
	// The same tile again, to earn a refusal.
	tap(app, {10, 10});
	EXPECT_TRUE(app.reads("That's already there."));
	EXPECT_TRUE(told());
	tap(app, {11, 10});
	EXPECT_FALSE(told()) << "it was done";
	// Text given through say is news and not a refusal, so the next order that succeeds must leave
	// it standing.
	app.scene<TheCity>().hud->calls.say("Hear ye.");
	tap(app, {12, 10});
	EXPECT_TRUE(told()) << "news stay";
}

// Money and people stand on a dark ground, and what lies under it can't be seen.
TEST_F(CityScreen, NothingIsBuiltBehindTheReadouts) {
	GameApp app = opened();
	TheCity& scene = app.scene<TheCity>();
	scene.view->look_at(CityMap::spot(12, 12), 1.4);
	app.tap("ROAD");
	for (const Control* readout : std::initializer_list<const Control*>{&scene.hud->money, &scene.hud->people, &scene.hud->rank}) {
		// The middle of the readout in page coordinates; half its size is put through its
		// placement on the page.
		const Vec2 at = readout->page_placement() * (readout->size() / 2.0f);
		seen(app);
		// Slides the map until tile (12, 12) lies exactly under the readout. A tap there would
		// build if the readout let it through.
		scene.view->drag(at - on_screen(app, {12, 12}));
		app.tap_at(at);
		EXPECT_EQ(count(town(app), D::ROAD), 0);
	}
	// The same tile is brought to just below the edge of the map area, to show that the strip
	// above it is no wider than it needs to be.
	const Vec2 below(540, CityHud::map_top() + 5);
	scene.view->drag(below - on_screen(app, {12, 12}));
	app.tap_at(below);
	EXPECT_EQ(town(app).kind_at(12, 12), D::ROAD) << "the map begins here";
}

TEST_F(CityScreen, FiguresInOnePlaceStandApart) {
	GameApp app = opened();
	Pops& pops = app.scene<TheCity>().hud->pops;
	// Takes away whatever the opening has shown, so that the four below are the only ones.
	pops.clear();
	for (const char* text : {"-$100", "+4 JOBS", "-$160", "+6 PEOPLE"}) {
		pops.say({500, 900}, text, 48, WHITE);
		app.run(0.05);
	}
	const std::vector<Rect> places = pops.places();
	ASSERT_EQ(places.size(), 4u);
	for (size_t i = 0; i < places.size(); ++i) {
		// They may move apart to stay readable, but not so far that they seem to belong to another
		// place.
		EXPECT_NEAR(places[i].center().y, 900, 130);
		for (size_t k = 0; k < i; ++k) EXPECT_FALSE(places[i].meets(places[k])) << i << " and " << k;
	}
}

TEST_F(CityScreen, ASecondFingerCallsTheFirstOneOff) {
	GameApp app = opened();
	CityView& view = *app.scene<TheCity>().view;
	app.tap("WORKS");
	seen(app);
	const Vec2 a = on_screen(app, {10, 10}), b = on_screen(app, {15, 15});
	const double zoom = view.zoom();
	// The tile halfway between the fingers, which has to stay put however far they spread.
	const Vec2i held = view.tile_at((a + b) / 2.0f);
	app.touch(Touch::PRESS, a, 0);
	app.touch(Touch::PRESS, b, 1);
	EXPECT_TRUE(view.preview.tiles.empty());
	// Each finger moves out by a quarter of the distance between them, so that distance grows to 1
	// + 1/4 + 1/4 = 1.5 times, and the zoom with it.
	app.touch(Touch::MOVE, a + (a - b) / 4.0f, 0);
	app.touch(Touch::MOVE, b + (b - a) / 4.0f, 1);
	EXPECT_NEAR(view.zoom(), 1.5 * zoom, 0.01);
	EXPECT_EQ(view.tile_at((a + b) / 2.0f), held) << "what lies between the fingers stays there";
	app.touch(Touch::LIFT, a, 0);
	app.touch(Touch::LIFT, b, 1);
	EXPECT_EQ(count(town(app), D::IND), 0);
	const double near = view.zoom();
	Touches::wheel(app.tree, (a + b) / 2.0f, {0, -1});
	EXPECT_NEAR(view.zoom(), near / 1.15, 0.01) << "a mouse's wheel zooms as well";
	EXPECT_EQ(view.tile_at((a + b) / 2.0f), held);
	// A touch that the system cancels must not count as a lift, which would build.
	app.touch(Touch::PRESS, a, 0);
	app.touch(Touch::CANCEL, a, 0);
	EXPECT_EQ(count(town(app), D::IND), 0);
	// The tool goes away while the finger is still down. The rest of that touch must not turn into
	// an order.
	app.touch(Touch::PRESS, a, 0);
	app.back();
	app.touch(Touch::MOVE, b, 0);
	app.touch(Touch::LIFT, b, 0);
	EXPECT_FALSE(app.reads("Not enough money.")) << "the tool was put away meanwhile";
	// One tap gives one building, so none of the broken-off touches above has left anything
	// behind.
	app.tap("WORKS");
	tap(app, {10, 10});
	EXPECT_EQ(count(town(app), D::IND), 1);
}

TEST_F(CityScreen, LookingDragsTheMapAndTappingAsks) {
	GameApp app = opened();
	const Vec2 pan = app.scene<TheCity>().view->pan();
	// With no tool in hand a stroke moves the map, and it must not be taken for a question about
	// the tile.
	drag(app, {10, 10}, {12, 10});
	EXPECT_NE(app.scene<TheCity>().view->pan(), pan);
	EXPECT_FALSE(app.reads("Open land."));
	tap(app, {10, 10});
	EXPECT_TRUE(app.reads("Open land."));
}

TEST_F(CityScreen, AToolTakesTheMapAlongAtItsSide) {
	GameApp app = opened();
	CityView& view = *app.scene<TheCity>().view;
	view.look_at(CityMap::spot(16, 16), 1);
	app.tap("ROAD");
	seen(app);
	// Five short of the right edge, inside the margin where a stroke pushes the map along.
	const Vec2 pan = view.pan(), side(Page::WIDTH - 5, on_screen(app, {16, 16}).y);
	app.touch(Touch::PRESS, side);
	app.run(0.5);
	EXPECT_EQ(view.pan(), pan) << "a finger that rests means its tile";
	app.touch(Touch::LIFT, side);
	// This time the finger arrives from the middle of the map, so it is a stroke and the margin
	// takes effect.
	app.touch(Touch::PRESS, on_screen(app, {16, 16}));
	app.touch(Touch::MOVE, side);
	const size_t marked = view.preview.tiles.size();
	app.run(0.5);
	// The finger rests, yet the map goes on moving under it and the stroke grows. Its first tile
	// stays the one that was pressed.
	EXPECT_GT(view.pan().x, pan.x + 100);
	EXPECT_GT(view.preview.tiles.size(), marked);
	EXPECT_EQ(view.preview.tiles.front(), Vec2i(16, 16));
	app.touch(Touch::LIFT, side);
}

TEST_F(CityScreen, AStrokeThatLeavesTheMapIsCalledOff) {
	GameApp app = opened();
	// One point over the tools at the bottom, one over the readouts at the top.
	const Vec2 tools(300, Page::size().y - 100), readouts(300, 100);
	app.tap("ROAD");
	for (const Vec2& off : {tools, readouts}) {
		seen(app);
		app.touch(Touch::PRESS, on_screen(app, {12, 12}));
		app.touch(Touch::MOVE, off);
		// Gives the margin time to act: out here it must neither move the stroke along nor bring
		// the preview back.
		app.run(0.2);
		EXPECT_TRUE(app.scene<TheCity>().view->preview.tiles.empty());
		app.touch(Touch::LIFT, off);
		EXPECT_EQ(count(town(app), D::ROAD), 0);
	}
	seen(app);
	app.touch(Touch::PRESS, on_screen(app, {12, 12}));
	// Leaving only suspends the stroke. Back on the map it runs from its first tile again, 12 to
	// 14, which makes three.
	for (const Vec2& to : {tools, on_screen(app, {14, 12})}) app.touch(Touch::MOVE, to);
	app.touch(Touch::LIFT, on_screen(app, {14, 12}));
	EXPECT_EQ(count(town(app), D::ROAD), 3) << "it came back";
}

TEST_F(CityScreen, AFlungMapGlidesUntilItIsTouched) {
	GameApp app = opened();
	const CityView& view = *app.scene<TheCity>().view;
	seen(app);
	app.touch(Touch::PRESS, {300, 1000});
	// Ten moves of 30, one per frame, give the finger a speed for the map to carry on with.
	for (int x = 330; x <= 600; x += 30) {
		app.touch(Touch::MOVE, {x, 1000});
		app.run(1 / 60.0);
	}
	app.touch(Touch::LIFT, {600, 1000});
	const float lifted = view.pan().x;
	app.run(0.1);
	// The finger went right, so the map follows it and the pan gets smaller.
	EXPECT_LT(view.pan().x, lifted - 50);
	app.touch(Touch::PRESS, {600, 1000});
	// Read after the press, since it is the touch that has to stop the glide; from here on not
	// even a fraction may change.
	const float held = view.pan().x;
	app.run(0.1);
	EXPECT_EQ(view.pan().x, held);
}

TEST_F(CityScreen, ACampIsShownTheNextTool) {
	GameApp app = opened();
	const auto rect = [&](const char* name) { return dynamic_cast<Control&>(*app.scene<TheCity>().find(name)).page_rect(); };
	for (const char* tool : {"POWER", "HOMES", "WORKS"}) {
		// The beacon has to sit on the key that is wanted next, so their centres are compared and
		// not merely their presence.
		EXPECT_NEAR(glm::length(rect("Beacon").center() - rect(tool).center()), 0, 1) << tool;
		app.tap(tool);
		drag(app, {8, 8}, {12, 8});
		app.run(0.3);
		// After the first plant the road is already in hand, so this stroke lays tiles 12 to 4,
		// the nine counted below. The name is compared as a std::string because two char pointers
		// would be compared by address.
		if (tool == std::string("POWER")) drag(app, {12, 9}, {4, 9});
		app.run(0.3);
	}
	EXPECT_EQ(count(town(app), D::ROAD), 9) << "the first plant hands over the road: nobody drags out a second plant";
	EXPECT_EQ(count(town(app), D::POWER), 1);
}

TEST_F(CityScreen, TheWayToTheNextRankIsSeen) {
	GameApp app = opened();
	TheCity& city = app.scene<TheCity>();
	// A camp becomes a village at 80 people, so 20 are a quarter of the way. At rank 4 the bar is
	// simply full.
	for (const auto& [rank, people, share] : {std::tuple(0, 20, 0.25), {1, 240, 0.5}, {4, 9000, 1.0}}) {
		city.town->rank = rank;
		city.town->pop = people;
		city.hud->refresh();
		EXPECT_NEAR(city.hud->rank_bar.share(), share, 1e-6) << people;
	}
}

TEST_F(CityScreen, TheGoalLeadsToItsPlace) {
	// Something that can burn, to give the goal a place later on.
	left.put(D::TREES, 5, 20);
	GameApp app = opened();
	const CityView& view = *app.scene<TheCity>().view;
	const Vec2 pan = view.pan();
	app.tap("Strip");
	app.run(0.5);
	EXPECT_EQ(view.pan(), pan) << "it is nowhere in particular";
	town(app).light(CityTown::at(5, 20));
	app.run(0.3);
	app.tap("Strip");
	app.run(1.5);
	// The strip now leads to the fire, and after 1.5 seconds the flight there has to be over.
	EXPECT_LT(glm::distance(view.pan(), CityMap::spot(5, 20)), 1);
}

TEST_F(CityScreen, WhoIsCutOffFindsTheMapAsItWas) {
	const Vec2 spot = CityMap::spot(20, 8);
	{
		GameApp app = opened();
		app.scene<TheCity>().view->look_at(spot, 2);
		// The pause is what keeps the view. The app then ends with its scope, without the player
		// having left the town.
		app.tree.notify(Notice::PAUSED);
	}
	{
		GameApp app = opened();
		EXPECT_EQ(app.scene<TheCity>().view->pan(), spot);
		EXPECT_EQ(app.scene<TheCity>().view->zoom(), 2);
		// Leaving by the Home key is a choice, and the kept view is dropped with it.
		app.tap("Home");
	}
	GameApp app = opened();
	EXPECT_NE(app.scene<TheCity>().view->pan(), spot) << "who left it opens it anew";
}

// Both are shown at once, and the map flies on under them.
TEST_F(CityScreen, ALandmarksPriceStandsClearOfItsName) {
	left.rank = 1;
	GameApp app = opened();
	const TheCity& city = app.scene<TheCity>();
	const auto& name = dynamic_cast<const Control&>(*city.hud->calls.children().front());
	app.tap("LANDMARK");
	app.tap("CLOCK TOWER   $4,000");
	// Puts the tile at x = 540, 60 below the name: the offset from the view's centre to that point
	// is taken off the tile's own spot, at zoom 1, where map and screen distances are equal. That
	// is the closest case for the two texts.
	city.view->look_at(CityMap::spot(10, 10) + city.view->centre - Vec2(540, name.rect().end().y + 60), 1);
	tap(app, {10, 10});
	EXPECT_TRUE(calls(app, "CLOCK TOWER"));
	int seen = 0;
	// Checks each frame until the price has faded, as both the map and the figure move meanwhile.
	for (; !city.hud->pops.places().empty(); ++seen) {
		EXPECT_FALSE(city.hud->pops.places().front().meets(name.rect())) << seen;
		app.run(1 / 60.0);
	}
	// Without this the test would also pass if no price had ever been shown.
	EXPECT_GT(seen, 30);
}

TEST_F(CityScreen, DearBuildingsFallOnlyAfterAQuestion) {
	left.put(D::LANDMARK, 10, 10, 1);
	left.put(D::CIVIC, 11, 10, 1);
	left.fill(D::RES, 12, 10, 14, 10, 1);
	left.put(D::POWER, 10, 14, 1);
	left.put(D::POWER, 11, 14, 1);
	GameApp app = opened();
	CityWorld& town = this->town(app);
	app.tap("DOZE");
	drag(app, {10, 10}, {14, 10});
	EXPECT_EQ(count(town, D::RES), 0);
	EXPECT_EQ(count(town, D::LANDMARK) + count(town, D::CIVIC), 2) << "spared among many";
	// What was spared on purpose must not be reported as a lack of money.
	EXPECT_FALSE(app.reads("The money ran out part way."));

	tap(app, {10, 10});
	EXPECT_TRUE(app.reads("KNOCK DOWN THE CLOCK TOWER?"));
	EXPECT_TRUE(app.reads("-$4,000"));
	// Going back counts as a no, just like the KEEP IT key.
	app.back();
	EXPECT_FALSE(app.reads("KNOCK DOWN THE CLOCK TOWER?"));
	tap(app, {10, 10});
	app.tap("KEEP IT");
	EXPECT_EQ(count(town, D::LANDMARK), 1);
	tap(app, {10, 10});
	app.tap("KNOCK IT DOWN");
	EXPECT_EQ(count(town, D::LANDMARK), 0);

	// Dear buildings that aren't landmarks or civics are not spared in a stroke, so one question
	// covers both. Two big plants at 500 + 1500 each make the $4,000.
	drag(app, {10, 14}, {11, 14});
	EXPECT_TRUE(app.reads("KNOCK DOWN 2 BIG BUILDINGS?"));
	EXPECT_TRUE(app.reads("-$4,000"));
	app.tap("KNOCK THEM DOWN");
	EXPECT_EQ(count(town, D::POWER), 0);
}

TEST_F(CityScreen, AStrokeOverWholeStreetsIsAskedAbout) {
	// Ten small homes with 6 people each. None is dear alone; it is their number that calls for a
	// question.
	left.fill(D::RES, 10, 10, 14, 11, 1);
	GameApp app = opened();
	app.tap("DOZE");
	drag(app, {10, 10}, {14, 11});
	EXPECT_TRUE(app.reads("KNOCK DOWN 10 BUILDINGS?"));
	EXPECT_TRUE(app.reads("60 PEOPLE"));
	app.tap("KEEP THEM");
	EXPECT_EQ(count(town(app), D::RES), 10);
	// Eight homes go without a question, which leaves the last column of two.
	drag(app, {10, 10}, {13, 11});
	EXPECT_EQ(count(town(app), D::RES), 2);

	// Written straight into the running town, since `left` was read at the opening and no longer
	// counts.
	for (int x = 10; x < 20; ++x) town(app).kind[CityTown::at(x, 14)] = D::IND, town(app).level[CityTown::at(x, 14)] = 1;
	drag(app, {10, 14}, {19, 14});
	EXPECT_TRUE(app.reads("60 JOBS"));
}

TEST_F(CityScreen, ATapOnATowerMeansTheTower) {
	left.put(D::LANDMARK, 12, 12, 1);
	GameApp app = opened();
	const Vec2 up(0, 50);  // what stands there hides the lots behind
	app.tap("DOZE");
	seen(app);
	app.touch(Touch::PRESS, on_screen(app, {12, 12}) - up);
	// A wobble this small still has to pass for a tap. A stroke would mean the ground beneath,
	// which is not the tower's tile.
	app.touch(Touch::MOVE, on_screen(app, {12, 12}) - up + Vec2(9, 9));
	app.touch(Touch::LIFT, on_screen(app, {12, 12}) - up + Vec2(9, 9));
	EXPECT_TRUE(app.reads("KNOCK DOWN THE CLOCK TOWER?"));
}

// Its top hides most of the lot behind.
TEST_F(CityScreen, AStationGrowsUnderTheFingerWhereNoOtherCouldStandBehindIt) {
	// One step up and one to the left, which on this slanted map lies straight behind.
	constexpr Vec2i STATION(16, 16), BEHIND(15, 15);
	left.put(D::ROAD, 5, 5);
	GameApp app = opened();
	CityWorld& town = this->town(app);
	CityView& view = *app.scene<TheCity>().view;
	view.look_at(CityMap::spot(STATION), 1);
	// A point that belongs to both: it lies on the ground of BEHIND and also on the picture of the
	// station before it.
	const Vec2 top = view.on_screen(CityMap::spot(BEHIND) + Vec2(0, 12));
	// Sets a tile without cost or rules and redraws, so that pick finds the new building at once.
	const auto put = [&](const Vec2i& at, int kind, int level) {
		town.kind[CityTown::at(at.x, at.y)] = uint8_t(kind), town.level[CityTown::at(at.x, at.y)] = uint8_t(level);
		view.refresh();
	};
	const struct {
		const char* behind;
		int kind, level;
		// Tells whether a station could be built on the tile behind. If so, a tap there builds; if
		// not, it falls to the station in front.
		bool open, ours = true;
	} ROWS[] = {
		{"open land", D::GRASS, 0, true},   {"woods", D::TREES, 0, true},          {"an empty lot", D::RES, 0, true},
		{"a home", D::RES, 1, false},       {"a road", D::ROAD, 0, false},         {"a park", D::PARK, 0, false},
		{"the river", D::WATER, 0, false},  {"rubble", D::RUBBLE, 0, false},       {"others' land", D::GRASS, 0, false, false},
		{"a plant", D::POWER, 0, false},    {"a big plant", D::POWER, 1, false},   {"a fire station", D::FIRE, 0, false},
		{"a big fire station", D::FIRE, 1, false}, {"a police station", D::POLICE, 0, false}, {"a big police station", D::POLICE, 1, false},
		{"a landmark", D::LANDMARK, 1, false}, {"a school", D::CIVIC, 1, false},
	};
	for (auto [tool, kind] : {std::pair("POWER", D::POWER), {"FIRE", D::FIRE}, {"POLICE", D::POLICE}}) {
		app.tap(tool);
		for (const auto& row : ROWS)
			for (const bool slides : {false, true}) {
				SCOPED_TRACE(testing::Message() << tool << (slides ? " slides" : "") << " before " << row.behind);
				put(STATION, kind, 0), put(BEHIND, row.kind, row.level);
				// Plot 5 holds BEHIND but not STATION, so the station stays ours even in the row
				// with others' land.
				town.owned[5] = row.ours;
				// The two must differ here, or the rows below would prove nothing: pick goes by
				// what is drawn, tile_at by the ground.
				ASSERT_EQ(view.pick(top), STATION);
				ASSERT_EQ(view.tile_at(top), BEHIND);
				seen(app);
				// A slide starts three tiles to the left and ends at the same point, so the two
				// cases differ in nothing but how the finger got there.
				app.touch(Touch::PRESS, slides ? on_screen(app, {12, 15}) : top);
				app.touch(Touch::MOVE, top);
				app.touch(Touch::LIFT, top);
				EXPECT_EQ(town.kind_at(BEHIND.x, BEHIND.y), row.open ? kind : row.kind);
				// The station grows only if it was a tap and the tile behind can't take a new one.
				EXPECT_EQ(town.level_at(STATION.x, STATION.y), !row.open && !slides) << "a stroke means the ground";
				// A stroke may rightly enlarge a station of the same kind behind, so that level is
				// compared for taps alone.
				if (slides) continue;
				EXPECT_EQ(town.level_at(BEHIND.x, BEHIND.y), row.level);
			}
	}
}

TEST_F(CityScreen, LandIsBoughtAPlotAtATime) {
	left.owned.fill(0);
	// One plot, tiles 8 to 15 both ways, so that there is land beside it to buy and land further
	// off to be refused.
	left.owned[5] = 1;
	GameApp app = opened();
	// Far enough out that both the corner at (30, 30) and the tiles on the left can be touched.
	app.scene<TheCity>().view->look_at({0, 800}, 0.5);
	app.tap("LAND");
	tap(app, {30, 30});
	EXPECT_TRUE(app.reads("Buy the land beside yours first."));
	const int plots = town(app).plots_owned();
	app.touch(Touch::PRESS, on_screen(app, {3, 10}));
	// While the finger is down the whole plot is marked, 8 x 8 tiles, and not just the tile under
	// it.
	EXPECT_EQ(app.scene<TheCity>().view->preview.tiles.size(), 64);
	app.touch(Touch::LIFT, on_screen(app, {3, 10}));
	EXPECT_EQ(town(app).plots_owned(), plots + 1);
	EXPECT_TRUE(app.reads("The land is yours."));
}

TEST_F(CityScreen, LandmarksAndCivicsAreChosenFromAList) {
	left.rank = 1;
	GameApp app = opened();
	CityWorld& town = this->town(app);
	app.tap("LANDMARK");
	EXPECT_TRUE(app.reads("LANDMARKS"));
	app.tap("MARKET HALL   NEEDS A TOWN");
	EXPECT_TRUE(app.reads("LANDMARKS")) << "it can't be had";
	app.tap("CLOCK TOWER   $4,000");
	EXPECT_FALSE(app.reads("LANDMARKS"));
	tap(app, {10, 10});
	EXPECT_TRUE(town.has_mark(0));
	// A landmark is put out of the hand once it stands. A civic stays, which is why two taps below
	// build two schools without opening the list again.
	EXPECT_TRUE(app.reads("Drag to look around. Tap a tile to ask about it.")) << "there is one of each";

	app.tap("CIVIC");
	app.tap("SCHOOL   $900");
	tap(app, {12, 10});
	tap(app, {14, 10});
	EXPECT_EQ(town.civic_count(0), 2);
	app.tap("CIVIC");
	EXPECT_TRUE(app.reads("SCHOOL   $900   (HAVE 2)"));
	EXPECT_TRUE(app.reads("PUMP HOUSE   NEEDS A TOWN"));
}

// ---- Time

TEST_F(CityScreen, TheTownRunsOnBehindItsPages) {
	GameApp app = opened();
	EXPECT_EQ(Touches::tap(app.tree, "HALL"), "");
	app.run(D::DAY + 0.1);
	EXPECT_EQ(town(app).day, 1);
	// One frame of two seconds. With the 0.1 left over and half a second for this frame, the next
	// run just reaches the edge of day 2, and 0.2 more crosses it. Had all two seconds counted,
	// day 2 would have come early.
	app.tree.step(2.0);
	app.run(D::DAY - 0.6);
	EXPECT_EQ(town(app).day, 1) << "a long frame counts half a second";
	app.run(0.2);
	EXPECT_EQ(town(app).day, 2);
}

TEST_F(CityScreen, AKilledTownIsFoundAsItWas) {
	constexpr double SUDDEN = 0.3;  // seconds after an order
	const struct {
		const char* order;
		std::function<void(GameApp&)> give;
		// No seconds for the last row: the pause itself must write the save, without waiting for a
		// later frame.
		double then;
	} ROWS[] = {
		{"a road", [](GameApp& app) { app.tap("ROAD"), drag(app, {10, 10}, {14, 10}); }, SUDDEN},
		{"a day", [](GameApp&) {}, D::DAY + 0.1},
		{"land", [](GameApp& app) { app.tap("LAND"), tap(app, {3, 10}); }, SUDDEN},
		{"a loan", [](GameApp& app) { app.tap("HALL"), app.tap("BORROW $1,000"); }, SUDDEN},
		{"a road, and away", [](GameApp& app) { app.tap("ROAD"), drag(app, {10, 12}, {14, 12}), app.tree.notify(Notice::PAUSED); }, 0},
	};
	left.owned.fill(0);
	left.owned[5] = 1;
	// The rows share one save, so each begins where the one before it ended; that is why the two
	// roads lie in different rows of the map.
	for (const auto& row : ROWS) {
		Map was;
		{
			GameApp app = opened();
			app.scene<TheCity>().view->look_at({0, 800}, 0.5);
			row.give(app);
			app.run(row.then);
			// Taken just before the app ends, and kept outside the block so that it outlives it.
			was = town(app).to_dict();
		}
		GameApp app = opened();
		for (const char* what : {"kind", "owned", "money", "debt", "day"}) EXPECT_EQ(town(app).to_dict()[what], was[what]) << what << " after " << row.order;
	}
}

TEST_F(CityScreen, QuickOrdersAreOneWrite) {
	GameApp app = opened();
	int writes = 0;
	SafeJson::wrote.connect(app.scene<TheCity>(), [&] { ++writes; });
	app.tap("ROAD");
	// Each order asks for a save, but orders this close together should be gathered into one.
	for (int x = 10; x < 15; ++x) tap(app, {x, 10});
	app.run(1);
	// The writing may be done by a worker, so wait for that, then run a few frames so that its
	// signal has come through before counting.
	Workers::settle(10);
	app.run(0.1);
	EXPECT_EQ(writes, 1);
}

TEST_F(CityScreen, TimeAwayIsMadeGood) {
	left.fill(D::RES, 4, 4, 9, 9, 2);
	left.survey();
	{
		// At 8 seconds a day, 30 seconds would make three days, but the screen passes over so
		// short an absence and shows no card.
		GameApp app = opened(30);
		EXPECT_FALSE(app.reads("WHILE YOU WERE OUT"));
		EXPECT_EQ(town(app).day, 0);
		app.tree.notify(Notice::PAUSED);
		Clock::advance(3600);
		app.tree.notify(Notice::RESUMED);
		EXPECT_TRUE(app.reads("WHILE YOU WERE OUT"));
		EXPECT_TRUE(app.reads("450 days went by. Taxes trickle in with nobody in charge."));
		// 3600 seconds at 8 a day. The town was never closed here; it caught up when the app came
		// back.
		EXPECT_EQ(town(app).day, 450);
		app.back();
		EXPECT_FALSE(app.reads("WHILE YOU WERE OUT"));
	}
	EXPECT_EQ(kept()["city"]["day"].whole(), 450);
	// 90 hours are cut to a single day away, 10,800 days, and the card then says so in an extra
	// sentence.
	GameApp app = opened(90 * 3600);
	EXPECT_EQ(town(app).day, 450 + 10'800);
	EXPECT_TRUE(app.reads("10,800 days went by. Taxes trickle in with nobody in charge. After a day away, it waits."));
}

TEST_F(CityScreen, TroublesAreHeardAndTold) {
	left.put(D::TREES, 3, 3);
	GameApp app = opened();
	CityWorld& town = this->town(app);
	std::vector<std::string> heard;
	app.scene<TheCity>().child_of_kind<CitySfx>()->played.connect([&](const std::string& clip) { heard.push_back(clip); });
	// Built late and by hand, so that the riot and the flood above find nothing to reach, while
	// the storm finds exactly the three it reports.
	const auto build_three = [&] {
		for (int x : {20, 21, 22}) town.kind[town.at(x, 20)] = D::RES, town.level[town.at(x, 20)] = 1;
		town.survey();
	};
	const struct {
		std::function<void()> happens;
		const char *clip, *words;
	} ROWS[] = {
		{[&] { town.warn("ducks"); }, "quack", "A great many ducks are heading this way. They'll be here in 3 days. Nothing can be done about ducks."},
		{[&] { town.warn("storm"); }, "omen_sky", "Black clouds: a STORM in 3 days. Lightning starts fires, so pay the FIRE stations in full."},
		{[&] { town.strike("riot"); }, "calm", "The crowd went home. The streets were safe enough after all."},
		{[&] { town.strike("flood"); }, "calm", "The river rose, and found nothing it could reach."},
		{[&] { town.light(town.at(3, 3)); }, "siren", "FIRE!"},
		{[&] { app.scene<TheCity>().hud->pages.tell({.head = "HEAR YE"}); }, "card", "HEAR YE"},
		{[&] { build_three(), town.strike("storm"); }, "thunder", "STORM! Lightning has set 3 buildings alight."},
	};
	for (const auto& row : ROWS) {
		// Lets a moment pass, so that the words of one row don't run into the next.
		app.run(0.2);
		row.happens();
		// Other sounds may play as well, so the clip has to be among those heard but need not be
		// alone.
		EXPECT_THAT(heard, testing::Contains(row.clip)) << row.words;
		EXPECT_TRUE(app.reads(row.words)) << row.words;
		heard.clear();
	}
}

TEST_F(CityScreen, TroublesAreReadAlsoInTheRedAndAfterAPage) {
	// Deep in debt, so that the warning about money wants the same line as the news.
	left.money = -1'000'000;
	left.rank = 1;
	left.fill(D::ROAD, 8, 9, 20, 9);
	left.fill(D::RES, 8, 8, 20, 8, 3);  // no jobs: nobody is safe
	left.fill(D::WATER, 8, 7, 20, 7);
	for (const auto& [trouble, words] : {std::pair("flood", "FLOOD! The river took"), {"storm", "STORM! Lightning"}, {"riot", "RIOT! 5 buildings"}})
		for (const std::string covered : {"", "HALL", "an answer"}) {
			SCOPED_TRACE(testing::Message() << trouble << " under " << covered);
			// opened() leaves an existing save alone, so the last round's town has to go for this
			// one to start from `left`.
			Files::remove(CitySave::PATH);
			GameApp app = opened();
			CityWorld& town = this->town(app);
			town.settle();
			town.warn(trouble);
			// Brings the trouble to the next change of day. The run below stops a tenth of a
			// second before it, in time to open the hall.
			town.omen_in = 1;
			app.run(D::DAY - 0.1);
			if (covered == "HALL") app.tap("HALL");
			while (!town.omen.empty()) app.run(1 / 60.0);
			// Asking about a tile puts an answer where the news stands, so this case covers the
			// news with a line and not with a page.
			if (covered == "an answer") tap(app, {16, 16});
			// Longer than a line stays up. News that ran out while it was covered would now be
			// lost.
			if (!covered.empty()) app.run(TownCalls::LINE + 0.1);
			if (covered == "HALL") app.tap("DONE");
			app.run(1 / 60.0);
			// From the moment it is uncovered, the news has to stand for 2.2 seconds on end.
			for (int tenths = 0; tenths < 22; ++tenths) {
				EXPECT_TRUE(calls(app, words)) << tenths;
				app.run(0.1);
			}
		}
}

// Whoever keeps asking about tiles sees them for a moment at a time.
TEST_F(CityScreen, NewsAreReadBitByBit) {
	GameApp app = opened();
	app.run(5);
	town(app).strike("flood");
	int seen = 0;  // frames
	for (int frame = 0; frame < 60 * 60; ++frame) {
		// Counts the frames in which the news can be read, and covers it with an answer after each
		// twentieth of them, a third of a second. The time it has been seen must add up over the
		// gaps.
		if (calls(app, "The river rose") && ++seen % 20 == 0) tap(app, {16, 16});
		app.run(1 / 60.0);
	}
	EXPECT_NEAR(seen / 60.0, TownCalls::READ, 0.35) << "neither lost nor told for ever";
}

TEST_F(CityScreen, WhatIsOverIsNoNews) {
	left.put(D::TREES, 3, 3);
	left.put(D::RES, 4, 3);
	GameApp app = opened();
	CityWorld& town = this->town(app);
	app.run(5);
	// The hall covers the line, so all that happens next has to wait in turn.
	app.tap("HALL");
	town.warn("storm");
	town.light(town.at(3, 3));
	// Takes the place of the storm as the coming trouble, which makes the earlier warning out of
	// date.
	town.warn("ducks");
	town.omen_in = 1;
	town.level[town.at(4, 3)] = 1;
	// The lot was raised by hand just above, so there is one building to hit; without it the storm
	// would have no news to lose.
	ASSERT_EQ(town.strike("storm"), 1);
	// Both fires end with their tiles, so neither the fire nor the lightning is worth telling any
	// more.
	for (int x : {3, 4}) town.place(D::GRASS, x, 3);
	app.run(0.5);
	app.tap("DONE");
	app.run(0.1);
	// The warning is worded for the time that is left when it is read, not for the three days it
	// had when it was given.
	EXPECT_TRUE(calls(app, "A great many ducks are heading this way. They'll be here tomorrow."));
	// Without a coming trouble the line is free, and for ten seconds none of the old news may turn
	// up in it.
	town.omen = {};
	for (int tenths = 0; tenths < 100; ++tenths) {
		app.run(0.1);
		EXPECT_FALSE(calls(app, "FIRE!") || calls(app, "STORM!") || calls(app, "Black clouds"));
	}
}

TEST_F(CityScreen, ANewRankIsCelebrated) {
	GameApp app = opened();
	std::vector<std::string> heard;
	app.scene<TheCity>().child_of_kind<CitySfx>()->played.connect([&](const std::string& clip) { heard.push_back(clip); });
	const auto reach = [&](int64_t people) {
		app.run(5);  // nothing is left of what was said before
		heard.clear();
		town(app).best_pop = people;
		// The rank follows from the best number of people, and survey is where the town takes
		// notice of it.
		town(app).survey();
		EXPECT_THAT(heard, testing::Contains("rank")) << people;
	};
	constexpr const char* TALLER = "Buildings can grow taller now.";
	reach(80);
	EXPECT_TRUE(calls(app, "VILLAGE!"));
	EXPECT_TRUE(calls(app, TALLER));
	reach(1500);
	EXPECT_TRUE(calls(app, "CITY!"));
	app.tap("HALL");
	reach(5000);
	// Long enough for the news to be over, if time under the hall counted as time seen.
	app.run(5);
	app.tap("DONE");
	EXPECT_TRUE(calls(app, "METROPOLIS!")) << "the hall lay over it";
	app.run(0.1);
	EXPECT_FALSE(calls(app, TALLER)) << "they are as tall as they get";
	app.run(5);
	EXPECT_FALSE(calls(app, "METROPOLIS!"));
}

TEST_F(CityScreen, ASpreadingFireCoversNoNews) {
	left.fill(D::RES, 20, 20, 21, 20, 1);
	GameApp app = opened();
	town(app).light(CityTown::at(20, 20));
	EXPECT_TRUE(app.reads("FIRE!"));
	app.scene<TheCity>().hud->calls.say("Hear ye.");
	// The second fire starts while the first still burns, so it is the same piece of news and must
	// not push the other text away.
	town(app).light(CityTown::at(21, 20));
	EXPECT_TRUE(app.reads("Hear ye."));
}

// ---- The hall

TEST_F(CityScreen, TheHallSetsTaxesAndLendsMoney) {
	left.money = 0;
	GameApp app = opened();
	CityWorld& town = this->town(app);
	app.tap("HALL");
	// A key that can do nothing at the moment is drawn faint.
	const auto dull = [](const Node& key) { return dynamic_cast<const Control&>(key).alpha() < 1; };
	app.tap("REPAY $1,000");
	EXPECT_TRUE(app.reads("Nothing owed.\n"));
	app.tap("BORROW $1,000");
	app.tap("BORROW $1,000");
	EXPECT_EQ(town.money, 2000);
	// This town may owe two loans at most, so the third brings no money and a line in the hall
	// instead.
	app.tap("BORROW $1,000");
	EXPECT_TRUE(app.reads("The bank won't lend any more.\n"));
	town.money = 10;
	app.tap("REPAY $1,000");
	EXPECT_TRUE(app.reads("Not enough in the till.\n"));

	const Node& dial = *app.scene<TheCity>().find("ind");
	// Of the dial's children, 1 is the key for less and 3 the one for more. They are pressed
	// directly, without a touch.
	const auto turn = [&](int way) { dynamic_cast<Button&>(*dial.children()[way > 0 ? 3 : 1]).pressed(); };
	turn(1);
	EXPECT_EQ(town.tax[2], 10);
	EXPECT_TRUE(app.reads("10%"));
	EXPECT_FALSE(dull(*dial.children()[1]));
	// From 10, thirty steps down are far more than needed, so the tax has to stop at 0 and not go
	// below it.
	for (int i = 0; i < 30; ++i) turn(-1);
	EXPECT_EQ(town.tax[2], 0);
	EXPECT_TRUE(dull(*dial.children()[1])) << "less is nothing";
	EXPECT_FALSE(dull(*dial.children()[3]));
	app.back();
	EXPECT_FALSE(app.reads("CITY HALL"));
	EXPECT_FALSE(app.at_home());
}

TEST_F(CityScreen, TheTownHasTheNameThatItWasGiven) {
	left.called = "Larkford";
	GameApp app = opened();
	CityWorld& town = this->town(app);
	EXPECT_TRUE(app.reads("LARKFORD"));
	// Looks the field up each time and focuses it first, so that the typing goes there.
	const auto type = [&](const char* name) {
		TextField& field = dynamic_cast<TextField&>(*app.scene<TheCity>().find("TownName"));
		field.focus();
		Typing::text(name);
	};
	app.tap("HALL");
	type("  Ducks   End ");
	app.tap("DONE");
	// Blanks at both ends are cut off and those between words become one.
	EXPECT_EQ(town.called, "Ducks End");
	app.tap("HALL");
	type("   ");
	app.tap("ROLL");
	EXPECT_NE(town.called, "Ducks End");
	type("Half Typ");
	// Nobody pressed DONE. The pause alone has to take over what stands in the field.
	app.tree.notify(Notice::PAUSED);
	EXPECT_EQ(kept()["city"]["name"].text(), "Half Typ");
	// The test ends with the field still in use, so the screen has to come down cleanly around it.
	type("Half an");  // and the app ends in mid-word
}

// ---- Going bust, and other ways out

TEST_F(CityScreen, AStoreAsksAboutTheBoardsWhenTheBustCanBeRead) {
	Store::set_for_test(true);
	left.best_pop = 300;
	GameApp app = opened();
	const auto asks = [&] { return !app.tree.group(DuelGate::BOARD_PAGES).empty(); };
	// Goes bust at once: the flag and the signal are set off by hand, without waiting for the red
	// days to pass.
	town(app).bust = true;
	town(app).went_bust();
	EXPECT_TRUE(app.reads("FRESH LAND"));
	app.run(0.1);
	// The question is held back for a moment, so that the card about the bust is there first.
	EXPECT_FALSE(asks());
	app.run(0.2);
	EXPECT_TRUE(asks());
	Store::reset();
}

TEST_F(CityScreen, ABustTownLeavesSomethingToTheNext) {
	left.money = -500;
	// One day later a single day is left, and the day after that the town is bust.
	left.red_days = D::BUST_DAYS - 2;
	left.rank = 2;
	left.put(D::LANDMARK, 4, 4, 1);
	left.put(D::LANDMARK, 6, 4, 2);
	left.called = "Larkford";
	{
		GameApp app = opened();
		app.tap("HALL");
		app.run(D::DAY + 0.1);
		EXPECT_TRUE(app.reads("In the red. 1 day left."));
		app.run(D::DAY);
		EXPECT_TRUE(app.reads("LARKFORD WENT BUST"));
		EXPECT_FALSE(app.reads("CITY HALL"));
		app.tree.notify(Notice::PAUSED);
		EXPECT_TRUE(kept()["city"].map().empty()) << "nothing brings it back";
		// 600 + 2 x 300 = 1200, which the next town gets on top of its starting money.
		EXPECT_EQ(kept()["bonus"].whole(), 600 + 2 * 300);
		app.back();
		app.run(0.1);
		EXPECT_TRUE(app.at_home());
	}
	GameApp app = opened();
	EXPECT_EQ(town(app).money, D::START_MONEY + 1200);
	town(app).money = -5000;
	town(app).red_days = D::BUST_DAYS - 1;
	// The bust comes at the end of the day, and its card is left alone for a while before FRESH
	// LAND is tapped.
	app.run(D::DAY + 0.8);  // nobody called for the card
	app.tap("FRESH LAND");
	app.run(0.1);
	// Asks for the town anew, as this is the one that took the bust town's place.
	EXPECT_EQ(town(app).day, 0);
	EXPECT_EQ(kept()["towns"].whole(), 2);
}

// Peels the layers off in order: the oddities, the hall below them, the tool in hand, and last the
// town itself.
TEST_F(CityScreen, BackClosesOneThingAtATime) {
	GameApp app = opened();
	app.tap("HALL");
	app.tap("ODDITIES   0 OF 10");
	EXPECT_TRUE(app.reads("? ? ?"));
	app.back();
	EXPECT_FALSE(app.reads("? ? ?"));
	EXPECT_TRUE(app.reads("CITY HALL"));
	app.back();
	EXPECT_FALSE(app.reads("CITY HALL"));
	app.tap("ROAD");
	app.back();
	EXPECT_TRUE(app.reads("Drag to look around. Tap a tile to ask about it."));
	EXPECT_FALSE(app.at_home());
	app.back();
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
}

TEST_F(CityScreen, ATownFromTheCloudIsNotWrittenOver) {
	GameApp app = opened();
	app.tap("ROAD");
	drag(app, {10, 10}, {14, 10});
	// Stands for a save that came from elsewhere; 7 towns make it easy to tell from the one on the
	// screen.
	CitySave older;
	older.towns = 7;
	older.save_file();
	// Another game's save was replaced, so the city must stay open.
	Arcade::client(app.tree)->replaced({"jar"});
	app.run(0.1);
	EXPECT_FALSE(app.at_home());
	Arcade::client(app.tree)->replaced({"city"});
	// A pause normally writes the save. Here it comes between the news and the way home, with an
	// order given before, and still must not touch the file.
	app.tree.notify(Notice::PAUSED);
	app.run(0.1);
	EXPECT_TRUE(app.at_home());
	EXPECT_EQ(kept()["towns"].whole(), 7);
}

TEST_F(CityScreen, ATownThatPlaysItselfIsNeverKept) {
	Flags::set(IdleSleep::AUTOPLAY);
	{
		// Opens the scene directly, because opened() would write a save first and spoil the last
		// check.
		GameApp app{city_on_the_floor().open};
		EXPECT_GT(count(town(app), D::ROAD), 0);
		tap(app, {13, 13});
		// A tap, a change of day and a pause are each a moment when an ordinary town would be
		// written.
		app.run(D::DAY + 0.1);
		app.tree.notify(Notice::PAUSED);
	}
	Flags::remove(IdleSleep::AUTOPLAY);
	EXPECT_FALSE(Files::exists(CitySave::PATH));
}

// ---- The page

TEST_F(CityScreen, EverythingHasRoomOnEveryScreen) {
	// The widest figures and a name of wide letters, so that whatever fits here leaves room for
	// ordinary ones.
	left.money = 123'456'789;
	left.called = "Wwwwwwwwwwwwww";
	const auto height = Page::size().y;
	for (const int tall : {1798, 1920, 2400}) {
		Page::set_height(tall);
		Store::set_for_test(tall == 1798);  // then the hall has one key more
		GameApp app = opened();
		TheCity& city = app.scene<TheCity>();
		CityPages& pages = city.hud->pages;
		for (int frame = 0; frame < 30; ++frame) {  // its name comes in with a bounce
			// Checked frame by frame, since something that overlaps for just a moment would be
			// missed by a look at the end.
			app.run(1 / 60.0);
			ASSERT_THAT(Inspect::problems(app.tree), IsEmpty()) << "frame " << frame << " on " << tall;
		}
		// The null entry stands for the map with no page open.
		for (CityPage* page : std::initializer_list<CityPage*>{nullptr, &pages.hall, &pages.landmarks, &pages.civics, &pages.oddities}) {
			if (page) pages.open(*page);
			app.run(0.5);
			EXPECT_THAT(Inspect::problems(app.tree), IsEmpty()) << (page ? page->name() : "the map") << " on " << tall;
			pages.close();
		}
		// The longest card there could be: a line of 200 letters without one blank to break it at.
		pages.tell({.head = "KNOCK DOWN THE BIG POLICE STATION?", .figure = "-$123,456,789", .line = std::string(200, 'x'), .yes = "KNOCK IT DOWN", .no = "KEEP IT"});
		app.run(0.5);
		EXPECT_THAT(Inspect::problems(app.tree), IsEmpty()) << "a card on " << tall;
	}
	// The height and the store setting outlast this test, so both are put back.
	Page::set_height(height);
	Store::set_for_test(false);
}

TEST_F(CityScreen, NoPageReachesIntoTheGestureStrip) {
	OnAPhone held;
	for (const auto& [tall, top] : {std::pair(1800, 32), {1800, 100}, {1920, 80}, {2400, 100}}) {
		// The page, the screen and the phone's safe area are set to match, before the app is
		// opened and lays itself out.
		Page::set_height(tall);
		Screen::pixels = {1080, tall};
		held.phone->safe = Rect(0, top, 1080, tall - top);
		GameApp app = opened();
		CityPages& pages = app.scene<TheCity>().hud->pages;
		for (CityPage* page : {static_cast<CityPage*>(&pages.hall), static_cast<CityPage*>(&pages.landmarks), static_cast<CityPage*>(&pages.civics),
		                       static_cast<CityPage*>(&pages.oddities)}) {
			SCOPED_TRACE(testing::Message() << page->name() << " on " << tall << " below " << top);
			pages.open(*page);
			app.run(0.5);
			// The lowest 64 of the page stay free for the system's gestures, and at the top a page
			// must not cover the Home key, however far the safe area pushes that down.
			EXPECT_LE(page->page_rect().end().y, tall - 64);
			EXPECT_GE(page->page_rect().position.y, pages.home.page_rect().end().y);
			EXPECT_THAT(Inspect::problems(app.tree), IsEmpty());
			pages.close();
		}
	}
	Page::set_height(2400);
}
