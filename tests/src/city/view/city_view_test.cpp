#include "src/city/view/city_view.h"

#include "engine/geometry/screen.h"
#include "engine/tree/tree.h"

#include <gmock/gmock.h>

using D = CityData;
using testing::StartsWith;

namespace {

// A meadow that is all ours, by day, with the map's corner on the screen's.
class OnTheMap : public testing::Test {
protected:
	CityWorld town{1};
	Tree tree;
	CityView& view = tree.root().make<CityView>();

	OnTheMap() {
		town.kind.fill(D::GRASS), town.level.fill(0), town.look.fill(0);
		town.own_all();
		town.money = 1'000'000;
		town.survey();
		view.centre = {0, 0};
		view.setup(town);
		view.look_at({0, 0}, 1);
		view.night_fixed = 0;
	}
	void put(int x, int y, int kind, int level, int look = 0) {
		const int i = CityTown::at(x, y);
		town.kind[i] = uint8_t(kind), town.level[i] = uint8_t(level), town.look[i] = uint8_t(look);
		view.refresh();
	}
	// How often each sheet has drawn once a frame is over.
	int drawings(const char* sheet) {
		tree.step(0.01);
		CanvasScene::collect(tree.root());
		return dynamic_cast<CanvasItem&>(*view.child(sheet)).drawings();
	}
};

// What it takes to draw one.
struct Drop : CanvasItem {
	void draw(Canvas& canvas) override { canvas.line({0, 0}, {11, -37}, WHITE, 2); }
	static size_t size() {
		Tree tree;
		Drop& drop = tree.root().make<Drop>();
		CanvasScene::collect(tree.root());
		return drop.drawing().indices.size();
	}
};

}  // namespace

// ---- Places

TEST_F(OnTheMap, EachPointLiesInOneDiamond) {
	for (auto [point, tile] : {std::pair(Vec2(0, 0), Vec2i(0, 0)), {{48, 24}, {1, 0}}, {{0, 48}, {1, 1}}, {{-48, 24}, {0, 1}}, {{0, 23}, {0, 0}}, {{0, 25}, {1, 1}},
	                           {{46, 0}, {0, 0}}, {{50, 0}, {1, -1}}, {{0, -48}, {-1, -1}}, {{1488, 744}, {31, 0}}, {{0, 1488}, {31, 31}}})
		EXPECT_EQ(view.tile_at(point), tile) << point.x << ", " << point.y;
	EXPECT_EQ(view.spot(31, 0), Vec2(1488, 744));
}

TEST_F(OnTheMap, AFingerMovesTheMapWithItAndNoFurtherThanItsEdges) {
	view.look_at({100, 700}, 2);
	const Vec2i held = view.tile_at({50, 50});
	view.drag({30, -80});
	EXPECT_EQ(view.tile_at({80, -30}), held);
	view.drag({1e6, 1e6});
	EXPECT_EQ(view.pan(), Vec2(-1536, 0));
	view.drag({-1e6, -1e6});
	EXPECT_EQ(view.pan(), Vec2(1536, 1536));
}

TEST_F(OnTheMap, ZoomingKeepsWhatLiesUnderTheFingers) {
	view.look_at({100, 700}, 1);
	const Vec2 fingers(200, -120), held = (fingers - view.position()) / view.zoom();
	view.zoom_about(fingers, 1.7);
	EXPECT_NEAR(glm::distance(view.on_screen(held), fingers), 0, 0.01);
	for (auto [factor, limit] : {std::pair(100.0, 2.2), {0.001, 0.3}}) {
		view.zoom_about(fingers, factor);
		EXPECT_DOUBLE_EQ(view.zoom(), limit);
		const Vec2 before = view.pan();
		view.zoom_about(fingers, factor);
		EXPECT_EQ(view.pan(), before);
	}
}

TEST_F(OnTheMap, ATapMeansTheBuildingThatIsSeenThere) {
	const Vec2 behind = view.on_screen(view.spot(10, 10)), roof = behind + Vec2(0, 8);
	EXPECT_EQ(view.pick(roof), Vec2i(10, 10));
	put(11, 11, D::RES, 3);
	EXPECT_EQ(view.tile_at(roof), Vec2i(10, 10));
	EXPECT_EQ(view.pick(roof), Vec2i(11, 11));
	// Its picture reaches as high here, but one sees past it.
	const Vec2 beside = view.on_screen(view.spot(11, 11)) + Vec2(45, -40);
	EXPECT_EQ(view.pick(beside), view.tile_at(beside));
	EXPECT_EQ(view.pick({-5000, 0}), view.tile_at({-5000, 0}));
}

TEST_F(OnTheMap, ItOpensOnWhatWasBuilt) {
	view.centre = {540, 1200};
	view.look_at_town();
	EXPECT_EQ(view.pan(), view.spot(13, 16)) << "open land";
	EXPECT_EQ(view.zoom(), 0.8);
	put(20, 4, D::RES, 1), put(20, 6, D::ROAD, 0);
	view.look_at_town();
	EXPECT_EQ(view.pan(), view.spot(20, 5));
	const double near = view.zoom();
	for (int x = 0; x < D::W; ++x) put(x, 5, D::ROAD, 0);
	view.look_at_town();
	EXPECT_LT(view.zoom(), near);
}

TEST_F(OnTheMap, ItFliesUntilAFingerMovesIt) {
	view.fly_to(view.spot(20, 5));
	tree.step(0.1);
	EXPECT_NE(view.pan(), Vec2(0));
	view.drag({1, 1});
	const Vec2 held = view.pan();
	tree.step(0.1);
	EXPECT_EQ(view.pan(), held);
	view.fly_to(view.spot(20, 5));
	for (int i = 0; i < 20; ++i) tree.step(0.1);
	EXPECT_LT(glm::distance(view.pan(), view.spot(20, 5)), 1);
	EXPECT_GT(view.zoom(), 1.3);
}

// ---- What stands where

TEST_F(OnTheMap, ThingsLookLikeTheirKindLevelAndPlace) {
	const std::tuple<int, int, int, const char*> ROWS[] = {
		{D::RES, 1, 0, "res_plain_1_a"}, {D::RES, 3, 1, "res_plain_3_b"}, {D::COM, 2, 4, "com_plain_2_a"}, {D::IND, 1, 5, "ind_1_b"}, {D::RES, 0, 0, ""},
		{D::PARK, 0, 2, "park_c"}, {D::POWER, 0, 1, "power_b"}, {D::POWER, 1, 1, "power_big"}, {D::FIRE, 0, 0, "fire"}, {D::POLICE, 1, 0, "police_big"},
		{D::RUBBLE, 0, 3, "rubble_b"}, {D::LANDMARK, 1, 0, "landmark_"}, {D::LANDMARK, 9, 0, ""}, {D::CIVIC, 7, 0, "civic_"}, {D::CIVIC, 0, 0, ""}, {D::TREES, 0, 0, ""}, {D::ROAD, 0, 0, ""}};
	for (const auto& [kind, level, look, name] : ROWS) {
		put(5, 5, kind, level, look);
		if (std::string(name).ends_with("_")) EXPECT_THAT(view.painting(5, 5), StartsWith(name));
		else EXPECT_EQ(view.painting(5, 5), name);
	}
	put(5, 5, D::TREES, 0, 8);
	EXPECT_EQ(view.drawn_as(5, 5), "tree_c");
	EXPECT_EQ(view.painting(-1, 5), "");
}

TEST_F(OnTheMap, EveryThingOfTheTownIsPainted) {
	auto painted = [&](int kind, int level, int look) {
		put(5, 5, kind, level, look);
		EXPECT_NE(view.drawn_as(5, 5), "") << kind << " at level " << level;
		EXPECT_TRUE(view.picture(view.drawn_as(5, 5))) << view.drawn_as(5, 5);
	};
	for (int look : {0, 1, 2, 3}) {
		for (int around : {D::GRASS, D::TREES, D::WATER, D::PARK, D::IND}) {
			put(6, 5, around, 0);
			for (int level : {1, 2, 3}) painted(D::RES, level, look), painted(D::COM, level, look), painted(D::IND, level, look);
		}
		for (int kind : {D::TREES, D::PARK, D::RUBBLE, D::POWER, D::FIRE, D::POLICE}) painted(kind, 0, look);
		for (int kind : {D::POWER, D::FIRE, D::POLICE}) painted(kind, 1, look);
	}
	for (size_t n = 1; n <= D::LANDMARKS.size(); ++n) painted(D::LANDMARK, int(n), 0);
	for (size_t n = 1; n <= D::CIVICS.size(); ++n) painted(D::CIVIC, int(n), 0);
	for (const D::Oddity& oddity : D::ODDITIES) EXPECT_TRUE(view.picture(oddity.id)) << oddity.id;
}

// Works over parks over the river over woods, as far as two tiles away.
TEST_F(OnTheMap, HomesLookLikeWhatLiesAround) {
	EXPECT_EQ(view.hood(10, 10), "plain");
	for (auto [x, kind, hood] : {std::tuple(8, D::TREES, "woods"), {9, D::WATER, "river"}, {12, D::PARK, "park"}, {11, D::IND, "works"}}) {
		put(x, 12, kind, 0);
		EXPECT_EQ(view.hood(10, 10), hood);
	}
	EXPECT_EQ(view.hood(10, 9), "plain");
	put(10, 10, D::RES, 2);
	EXPECT_THAT(view.painting(10, 10), StartsWith("res_works_2_"));
}

TEST_F(OnTheMap, OdditiesStandInForSmallHomesAndParksOnly) {
	for (int look : {7, 104, 201}) {
		for (auto [kind, level, odd] : {std::tuple(D::RES, 1, true), {D::RES, 2, true}, {D::PARK, 0, true}, {D::RES, 3, false}, {D::RES, 0, false}, {D::COM, 1, false}}) {
			put(5, 5, kind, level, look);
			EXPECT_EQ(D::oddity(view.painting(5, 5)) != nullptr, odd) << kind << " " << level << " " << look;
		}
		put(5, 5, D::RES, 1, look + 1);
		EXPECT_FALSE(D::oddity(view.painting(5, 5)));
	}
}

// ---- What is drawn when

TEST_F(OnTheMap, OnlyWhatChangedIsDrawnAnew) {
	const int land = drawings("Land"), tops = drawings("Tops"), effects = drawings("Effects");
	EXPECT_EQ(drawings("Land"), land);
	EXPECT_EQ(drawings("Tops"), tops);
	EXPECT_GT(drawings("Effects"), effects + 2);
	ASSERT_TRUE(town.place(D::PARK, 4, 4));
	EXPECT_EQ(drawings("Land"), land + 1);
	EXPECT_EQ(drawings("Tops"), tops + 2) << "it springs up";
	tree.step(1);
	const int risen = drawings("Tops");
	EXPECT_EQ(drawings("Tops"), risen);
	EXPECT_EQ(drawings("Lamps"), 0) << "by day";

	// Neither dusk nor a survey that changes nothing draws the buildings anew; what puts lights on or out does.
	view.night_fixed = 0.5;
	EXPECT_EQ(drawings("Lamps"), 1);
	const int dusk = drawings("Tops");
	view.night_fixed = 0.9;
	town.survey();
	EXPECT_EQ(drawings("Tops"), dusk);
	town.fire_started.emit(4, 4);
	EXPECT_EQ(drawings("Tops"), dusk + 1);
	EXPECT_EQ(drawings("Land"), land + 1);
}

TEST_F(OnTheMap, LightsNeedPowerAndGoOutInAFire) {
	put(3, 3, D::RES, 1), put(4, 3, D::RES, 2), put(5, 3, D::COM, 1), put(6, 3, D::TREES, 0);
	town.powered[CityTown::at(3, 3)] = town.powered[CityTown::at(5, 3)] = 1;
	town.fire[CityTown::at(5, 3)] = 10;
	view.night_fixed = 1;
	drawings("Tops");
	EXPECT_EQ(view.lights(), 1);
}

TEST_F(OnTheMap, ADayHasADuskANightAndADawn) {
	for (auto [seconds, night] : {std::pair(0.0, 0.0), {180, 0}, {190, 0.376}, {204, 1}, {276, 1}, {288, 0.5}, {300, 0}, {490, 0.376}, {-12, 0.5}})
		EXPECT_NEAR(CityView::night_of(seconds), night, 0.001) << seconds;
}

// All its pictures at once would hold a frame up, and the first light is seen at 180 s.
TEST_F(OnTheMap, TheNightIsFetchedABitInEachFrameBeforeItFalls) {
	int bits = 0;
	Screen::send_up = [&bits](const Texture&, double) { return ++bits == 3; };
	for (auto [seconds, sent] : {std::pair(164.0, 0), {1.1, 1}, {0.1, 2}, {0.1, 3}, {0.1, 3}, {300, 3}}) {
		tree.step(seconds);
		EXPECT_EQ(bits, sent);
	}
	Screen::send_up = nullptr;
}

TEST_F(OnTheMap, TroublesAreSeen) {
	put(4, 3, D::RES, 1), put(9, 9, D::ROAD, 0), put(12, 9, D::IND, 2);
	town.survey();
	const auto shapes = [&](double seconds = 0.1) {
		tree.step(seconds);
		return dynamic_cast<CanvasItem&>(*view.child("Effects")).drawing().indices.size();
	};
	shapes();  // the first drawing brings shaders along
	const size_t calm = shapes();
	town.warn("storm");
	const size_t drizzle = shapes();
	EXPECT_GT(drizzle, calm + 206 * 6);
	for (auto [days, drops] : {std::pair(2, 293), {1, 380}}) {
		town.omen_in = days;
		EXPECT_EQ(shapes(), drizzle + (drops - 206) * Drop::size()) << days;
	}
	town.omen = Id();
	for (int i = 0; i < 40; ++i) shapes(0.1);
	EXPECT_EQ(shapes(), calm);
	ASSERT_TRUE(town.light(CityTown::at(4, 3)));
	EXPECT_GT(shapes(), calm);
}
