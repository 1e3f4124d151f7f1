#include "src/dig/view/dig_view.h"

#include "engine/base/switches.h"
#include "engine/base/workers.h"
#include "engine/geometry/screen.h"
#include "engine/tree/tree.h"
#include "engine/ui/page.h"
#include "src/dig/view/dig_camera.h"
#include "src/dig/view/earth.h"
#include "src/dig/view/gas_look.h"
#include "src/dig/view/guide.h"
#include "src/dig/view/life/creature_look.h"
#include "src/dig/view/radar_look.h"

#include <gmock/gmock.h>

namespace {

constexpr double T = DigView::T;

struct DigSeen : testing::Test {
	Tree tree;
	DigGame& game = tree.root().make<DigGame>(7);
	DigView* view = nullptr;

	void SetUp() override {
		Page::set_height(2400);
		game.set_ticks(false);
		view = &tree.root().make<DigView>(game);
	}
	void pass(double seconds) {
		for (double t = 0; t < seconds - 1e-9; t += 1 / 60.0) tree.step(1 / 60.0);
	}
	void stand(double x, double y) {
		game.state = DigGame::DRIVE;
		game.pos = game.prev_pos = {x, y};
	}
};

TEST_F(DigSeen, TheCameraStopsAtTheClaimsEnds) {
	struct Row {
		Vec2 rig, corner;
	} rows[] = {
		{{15, 500}, {15 * T - 540, 500 * T - 0.44 * 2400}},
		{{0.5, 500}, {-T, 500 * T - 0.44 * 2400}},
		{{29.5, 500}, {31 * T - 1080, 500 * T - 0.44 * 2400}},
		{{15, -8}, {15 * T - 540, -14 * T}},
		{{15, 1201}, {15 * T - 540, (1202 + DigCamera::FOOT_ROWS) * T - 2400}},
	};
	for (const Row& row : rows) {
		stand(row.rig.x, row.rig.y);
		view->snap();
		EXPECT_LT(glm::distance(view->corner(), row.corner), 1) << row.rig.x << ", " << row.rig.y;
	}
}

TEST_F(DigSeen, TheCameraFollowsSoftlyButJumpsAfterTheRig) {
	stand(15, 500);
	view->snap();
	const Vec2 before = view->corner();
	stand(15, 504);
	pass(1 / 60.0);
	EXPECT_GT(view->corner().y, before.y + 10);
	EXPECT_LT(view->corner().y, before.y + 2 * T);
	stand(15, 900);
	pass(1 / 60.0);
	EXPECT_NEAR(view->corner().y, 900 * T - 0.44 * 2400, 1);
}

TEST_F(DigSeen, ATripIsShownAgainOnAnyScreen) {
	stand(15, 500);
	view->snap();
	const Vec2 snapped = view->corner();
	view->show_again({});
	EXPECT_EQ(view->corner(), snapped) << "kept by an older version";
	game.vel = {3, 10};
	pass(0.5);
	const Map sight = view->sight();
	const auto middle = [&] { return view->corner() + view->screen() / 2.0f; };
	const Vec2 seen = middle();
	for (const double height : {2400, 1500}) {
		Page::set_height(height);
		view->show_again(sight);
		EXPECT_EQ(middle(), seen) << height;
	}
}

TEST_F(DigSeen, AShakeIsOverSoon) {
	stand(15, 500);
	view->snap();
	const Vec2 still = view->corner();
	view->kick(1);
	view->kick(0.1);
	double far = 0;
	for (int i = 0; i < 30; ++i) {
		pass(1 / 60.0);
		far = std::max(far, double(glm::distance(view->corner(), still)));
	}
	EXPECT_GT(far, 30);
	pass(0.1);
	EXPECT_EQ(view->corner(), still);
}

TEST_F(DigSeen, ItTakesTheTilesThatChanged) {
	game.world->clear(15, 0);
	pass(1 / 60.0);
	EXPECT_TRUE(game.world->touched.empty());
	EXPECT_EQ(view->earth.maps.tiles->picture().at(15, 0)[0], DigMaps::OPEN);
}

// Until the next step of its kind, what went to the side is seen on its way.
TEST_F(DigSeen, WaterMovesToTheSideSoftly) {
	DigWorld& world = *game.world;
	const auto put = [&](int c, int r, int kind) { world.kind[DigWorld::index(c, r)] = static_cast<uint8_t>(kind); };
	for (int r = 98; r <= 102; ++r)
		for (int c = 10; c <= 20; ++c) put(c, r, DigData::ROCK);
	put(15, 100, DigData::WATER);
	put(16, 100, DigData::EMPTY);
	put(16, 101, DigData::EMPTY);
	const auto side = [&](int c, int r) { return int(view->earth.maps.tiles->picture().at(c, r)[3]); };
	const auto flow = [&](double seconds) {
		for (double t = 0; t < seconds - 1e-9; t += DigGame::DT) world.flow(DigGame::DT), pass(DigGame::DT);
	};
	world.wake(15, 100);
	flow(DigData::WATER_FLOW + 0.1);
	ASSERT_EQ(world.kind_at(16, 100), DigData::WATER);
	EXPECT_EQ(side(16, 100), DigMaps::LEFT);
	flow(DigData::WATER_FLOW);
	ASSERT_EQ(world.kind_at(16, 101), DigData::WATER);
	EXPECT_EQ(side(16, 100), DigMaps::NOWHERE);
	EXPECT_EQ(side(16, 101), DigMaps::NOWHERE);
	flow(1);
	EXPECT_EQ(world.fluid_pending(), 0);
}

TEST_F(DigSeen, AtMostTwoNeighbouringStrataAreShown) {
	for (int r = 0; r < 1190; r += 7) {
		stand(15, r);
		view->snap();
		pass(1 / 60.0);
		const Vec2i seen = view->earth.strata();
		ASSERT_LE(seen.x, game.world->layer_at(15, std::max(0, int(view->corner().y / T))));
		ASSERT_TRUE(seen.y == seen.x || seen.y == seen.x + 1) << "row " << r;
	}
}

// One of its two pictures a frame goes to the GPU, long before the camera is there.
TEST_F(DigSeen, NoFrameWaitsForTheNextStratum) {
	const bool display = has_display();
	set_has_display(true);
	int built = 0;
	Screen::warm_up = [&built](Node& branch, double) { return built += int(CanvasScene::collect(branch).size()), true; };
	stand(15, DigData::STRATA[3].top - 45);
	view->snap();
	pass(1 / 60.0);
	EXPECT_EQ(built, 0);
	Workers::settle(10);
	for (int frame = 1; frame <= 4; ++frame) {
		pass(1 / 60.0);
		EXPECT_EQ(built, std::min(frame, 2));
	}
	EXPECT_LT(view->earth.strata().y, 3);
	Screen::warm_up = nullptr;
	set_has_display(display);
}

TEST_F(DigSeen, HashesStayTheSameForEver) {
	EXPECT_EQ(DigView::tile_hash(0, 0), 0);
	EXPECT_EQ(DigView::tile_hash(1, 0), 855874);
	EXPECT_EQ(DigView::tile_hash(0, 1), 349606);
	EXPECT_EQ(DigView::tile_hash(5, 700), 610917);
}

// Rails lie on a floor under timber, lamps hang from it; some still burn.
TEST_F(DigSeen, OldWorksStandWhereTimberHoldsTheRoof) {
	DigWorld& world = *game.world;
	int r = DigData::STRATA[8].top + 40, lamps = 0, lit = 0;
	for (int c = 0; c < DigData::COLS; ++c) {
		for (int up = -1; up <= 3; ++up) world.set_kind(c, r - up, up == 0 ? DigData::EMPTY : DigData::TIMBER);
		const int found = DigView::old_works_at(world, c, r);
		EXPECT_TRUE(found & DigView::OW_RAIL);
		EXPECT_EQ(bool(found & DigView::OW_LAMP), DigView::tile_hash(c, r) % 4 == 1);
		EXPECT_TRUE(!(found & DigView::OW_LIT) || (found & DigView::OW_LAMP));
		lamps += bool(found & DigView::OW_LAMP);
		lit += bool(found & DigView::OW_LIT);
		world.set_kind(c, r - 1, DigData::ROCK);
		world.set_kind(c, r - 2, DigData::ROCK);
		EXPECT_EQ(DigView::old_works_at(world, c, r), 0);
	}
	EXPECT_GT(lamps, lit);
}

TEST_F(DigSeen, CloudsOfGasComeAndGoWithTheGamesNumbers) {
	GasLook& gases = view->gases;
	gases.moved(3, {15, 500}, 2);
	pass(1);
	EXPECT_EQ(gases.alpha(3), 1);
	gases.faded(3);
	pass(0.5);
	EXPECT_NEAR(gases.alpha(3), 0.7, 0.02);
	gases.lit(3);
	EXPECT_EQ(gases.alpha(3), 0);
	for (int i : {-1, 16, 99}) gases.released(i, {0, 0});
	gases.released(2, {15, 500});
	game.claim_changed(2);
	EXPECT_LE(gases.alpha(2), 0);
}

// What the view hears for itself: particles in the world, particles over the darkness, how hard it shakes.
TEST_F(DigSeen, EachEventThrowsItsOwnDust) {
	stand(15, 500);
	game.on_trip = true;
	const DigGround::Hollow& hollow = game.world->hollows[0];
	const int fallen = 7 * (hollow.w + 2) + 10;
	struct Row {
		const char* event;
		std::function<void()> happen;
		int fx, air;
		double shake;
	} rows[] = {
		{"a flawless gem", [&] { game.flawless_picked(142, 15, 500); }, 0, 54, 0.25},
		{"a geode", [&] { game.geode_picked(15, 500); }, 0, 18, 0},
		{"gas that burns", [&] { game.gas_lit(0, {15, 500}, 1); }, 30, 70, 0.7},
		{"water", [&] { game.water_reached(15, 500); }, 0, 5, 0},
		{"lava", [&] { game.lava_reached(15, 500); }, 6, 0, 0},
		{"water far away", [&] { game.water_reached(15, 700); }, 0, 0, 0},
		{"heat", [&] { game.strain(DigGame::Hurt::HEAT, 1); }, 0, 1, 0},
		{"a cache", [&] { game.cache_opened(15, 500, 3, 40); }, 18, 16, 0},
		{"the beacon", [&] { game.beacon_set(15, 500); }, 0, 16, 0},
		{"a quake to come", [&] { game.quake_warned(2); }, 0, 27, 0.18},
		{"a quake", [&] { game.quake_struck(1); }, 0, 71, 0.9},
		{"a hollow", [&] { game.hollow_breached(0, 15, 500, 4); }, 23, 42, 0.4},
		{"its roof, on the rig", [&] { game.hollow_fell(0, true); }, fallen, 0, 1},
		{"its roof, beside it", [&] { game.hollow_fell(0, false); }, fallen, 0, 0.6},
		{"a roof that nobody sees", [&] { game.on_trip = false, game.hollow_fell(0, false); }, 0, 0, 0},
	};
	for (const Row& row : rows) {
		pass(3);
		row.happen();
		EXPECT_EQ(view->fx.live(), row.fx) << row.event;
		EXPECT_EQ(view->air.live(), row.air) << row.event;
		EXPECT_NEAR(view->camera.shake(), row.shake, 1e-9) << row.event;
	}
}

TEST_F(DigSeen, WhoLivesThereIsSeenInATripThatGoesOn) {
	stand(15, 500);
	const int beast = game.spawn_creature(DigData::DRIFTER, {15, 498});
	game.release_gas(15, 502);
	DigView& later = tree.root().make<DigView>(game);
	game.show_held();
	later.snap();
	EXPECT_EQ(later.creatures.beast(beast).presence, 1);
	EXPECT_EQ(later.gases.alpha(0), 1);
}

TEST_F(DigSeen, AWayNeedsTwoPoints) {
	view->guide.show_way({{15, 500}, {15, 0}}, false);
	EXPECT_TRUE(view->guide.visible());
	view->guide.show_way({{15, 500}}, false);
	EXPECT_FALSE(view->guide.visible());
}

TEST_F(DigSeen, TheRadarIsSeenBelowOnly) {
	game.tiers[int(DigData::Line::RADAR)] = 3;
	stand(15, 500);
	pass(1 / 60.0);
	EXPECT_TRUE(view->radar.visible());
	stand(15, -0.37);
	pass(1 / 60.0);
	EXPECT_FALSE(view->radar.visible());
}

// The pool never refuses: the oldest particle makes room. Once all are gone it draws once more, empty, and rests.
TEST(DigParticles, ItHoldsTheLatestFourHundred) {
	Tree tree;
	Fx& fx = tree.root().make<Fx>("Fx");
	fx.embers({0, 0}, WHITE, 401);
	EXPECT_EQ(fx.live(), 400);
	fx.burst({0, 0}, WHITE, 30, 400);
	EXPECT_EQ(fx.live(), 400);
	for (int i = 0; i < 70; ++i) tree.step(1 / 60.0);
	EXPECT_EQ(fx.live(), 0);
	EXPECT_FALSE(fx.has_frames());
	EXPECT_TRUE(fx.drawing().empty());
}

}  // namespace
