/*
 * Runs the cabinet's stage on a bare tree, without the screen around it, and checks what it draws
 * from the game and how its effects end. The stage follows a real game; wait() steps the tree,
 * which moves both, and the tests then read node positions and the values handed to lamps and
 * board. Calls such as celebrate() and drop_prize() are made straight on the stage, so their
 * timing is tested apart from the rules of play.
 */
#include "src/tall_order/stage/tall_order_stage.h"

#include "engine/tree/tree.h"
#include "src/prizes/plush/butter_art.h"
#include "src/prizes/prizes.h"
#include "src/tall_order/stage/cabinet.h"
#include "src/tall_order/stage/tall_order_blocks.h"

#include <gtest/gtest.h>

namespace {

using Game = TallOrderGame;
namespace Plan = CabinetPlan;

class TallOrderStageTest : public testing::Test {
protected:
	Tree tree;
	World& world = tree.root().make<World>();
	TallOrderStage& stage = world.make<TallOrderStage>();
	Game& game = world.make<Game>();
	// Must come after stage in the field order, because the cabinet is looked up among the stage's
	// children.
	TallOrderCabinet& cabinet = *stage.child_of_kind<TallOrderCabinet>();

	TallOrderStageTest() { stage.follow(game); }

	void wait(double seconds) {
		// The small margin guards against rounding: without it a leftover near zero could cost one
		// extra frame.
		for (double left = seconds; left > 1e-6; left -= 1 / 60.0) tree.step(1 / 60.0);
	}
	// What the bulbs and strips were told.
	double told(const char* input) const { return std::get<double>(*cabinet.lamps.back()->get(input)); }
	double board(const char* input) const { return std::get<double>(*cabinet.board->get(input)); }
	MeshNode& plush() const { return *dynamic_cast<MeshNode*>(stage.find("Plush")); }
	std::vector<MeshNode*> blocks() const {
		std::vector<MeshNode*> all;
		for (const auto& child : stage.find("Tower")->children())
			if (auto* node = dynamic_cast<MeshNode*>(child.get()); node && node->visible()) all.push_back(node);
		return all;
	}
	// Waits for the sliding row to pass within 0.07 of the one below instead of moving it, so
	// stage and game run as in play. It doesn't answer the minor prize, so it isn't fit for
	// climbing past row 12. The last frame lets the stage show the landing.
	void stack(int height) {
		while (game.height < height) {
			wait(1 / 60.0);
			if (game.sliding() && std::abs(game.x - game.below().x) < 0.07) game.drop();
		}
		wait(1 / 60.0);
	}
};

}  // namespace

TEST_F(TallOrderStageTest, TheWholeCabinetStaysBetweenTheFreeBandsOfAnyPage) {
	for (const Vec2& page : {Vec2(1080, 2400), Vec2(1080, 1920), Vec2(1080, 1440)}) {
		World::set_page(page);
		stage.frame(0.15, 0.05);
		for (const Vec3& point : TallOrderStage::frame_points()) {
			const Vec2 at = stage.on_screen(point) / page;
			EXPECT_GT(at.y, 0.15 - 1e-3);
			EXPECT_LT(at.y, 0.95 + 1e-3);
			EXPECT_GT(std::min(at.x, 1 - at.x), TallOrderStage::SAFE_SIDE - 1e-3);
		}
	}
	// Bands of 0.6 and 0.5 would leave no room for the cabinet, so they are held to 0.45 and 0.3.
	stage.frame(0.6, 0.5);
	EXPECT_NEAR(stage.camera->view().top, 0.45, 1e-9);
	EXPECT_NEAR(stage.camera->view().bottom, 0.3, 1e-9);
}

// What the player taps at is what the game judges: a picture late would be unfair.
TEST_F(TallOrderStageTest, TheTowerIsSeenAsTheGameHasIt) {
	wait(Game::READY_TIME + 0.3);
	ASSERT_TRUE(game.sliding());
	ASSERT_EQ(blocks().size(), 2u) << "the plinth and the sliding row";
	EXPECT_FLOAT_EQ(blocks().front()->position().x, game.x);
	EXPECT_FLOAT_EQ(std::get<Vec4>(*cabinet.board->get("slider")).x, game.x);
	stack(3);
	EXPECT_EQ(blocks().size(), 4u);
	EXPECT_EQ(std::get<std::vector<Vec4>>(*cabinet.board->get("tower"))[3].z, 1);
	stage.flash_row(3, 1.4);
	// Row 7 doesn't stand yet; flashing it has to do no harm.
	stage.flash_row(7, 1.4);
	wait(0.1);
	EXPECT_GT(blocks().back()->value("flash"), 0.5);
	wait(0.6);
	EXPECT_EQ(blocks().back()->value("flash"), 0);

	game.reset();
	wait(0.05);
	EXPECT_EQ(blocks().size(), 1u);
	EXPECT_EQ(std::get<std::vector<Vec4>>(*cabinet.board->get("tower"))[1].z, 0);
}

TEST_F(TallOrderStageTest, WhatFallsOffIsSeenUntilItIsGone) {
	wait(Game::READY_TIME + 0.02);
	while (std::abs(game.x) > 0.8) wait(1 / 60.0);
	game.drop();
	ASSERT_EQ(game.pieces().size(), 1u);
	// A Ref goes empty once its node is gone, so it can still be asked after the piece has been
	// freed.
	Ref<Node> look = game.pieces()[0]->child("Look");
	ASSERT_TRUE(look);
	wait(Game::PIECE_LIFE + 0.1);
	EXPECT_FALSE(look);
}

TEST_F(TallOrderStageTest, ALandingWeighsOnTheTowerForAMoment) {
	stack(2);
	// The sliding row comes first among the children, so an index equals its row just while that
	// one is hidden, as it is right after a landing.
	const auto sunk = [this](int row) { return Game::row_y(row) - blocks()[row]->position().y; };
	EXPECT_GT(sunk(2), 0.03);
	EXPECT_GT(sunk(1), 0);
	EXPECT_LT(sunk(1), sunk(2));
	EXPECT_NEAR(sunk(0), 0, 1e-6) << "the plinth stands firm";
	wait(0.4);
	EXPECT_NEAR(sunk(2), 0, 1e-6);
	EXPECT_NEAR(sunk(1), 0, 1e-6);
}

TEST_F(TallOrderStageTest, PartiesEndByThemselvesUnlessTheyWereSwitchedOn) {
	stage.set_party(true);
	wait(8);
	EXPECT_EQ(told("party"), 1);
	struct Row {
		int level;
		double seconds, rainbow;
	};
	// The first round also shows that celebrate() puts an end to the party switched on above.
	// Level 7 is played like level 2.
	for (const Row& row : {Row{-1, 1.6, 0}, Row{1, 3.2, 0}, Row{2, 5.0, 1}, Row{7, 5.0, 1}}) {
		stage.celebrate(row.level);
		EXPECT_EQ(told("rainbow"), row.rainbow);
		wait(row.seconds - 0.1);
		EXPECT_EQ(told("party"), 1) << row.level;
		wait(0.2);
		EXPECT_EQ(told("party"), 0) << row.level;
		EXPECT_EQ(told("rainbow"), 0);
	}
}

TEST_F(TallOrderStageTest, LinesAndChaseComeToRest) {
	stage.set_minor_pulse(true);
	stage.flare_top();
	stage.chase_up();
	stage.attract(true);
	wait(0.6);
	EXPECT_GT(board("minor_pulse"), 0);
	EXPECT_GT(board("top_pulse"), 0);
	// The chase climbs about WIN_Y1 + 1 in a second; once its run is over it rests below the
	// floor.
	EXPECT_NEAR(told("chase_y"), 0.6 * (Plan::WIN_Y1 + 1), 0.3);
	EXPECT_EQ(told("attract"), 1);
	stage.chase_up();
	wait(0.1);
	EXPECT_LT(told("chase_y"), 2) << "from the foot again";
	stage.set_minor_pulse(false);
	wait(2);
	EXPECT_EQ(board("minor_pulse"), 0);
	EXPECT_EQ(board("top_pulse"), 0);
	EXPECT_LT(told("chase_y"), Plan::FLOOR_Y);
}

TEST_F(TallOrderStageTest, APressLightsTheButtonAndLetsItUpAgain) {
	stage.press();
	wait(0.02);
	EXPECT_LT(cabinet.button->position().y, -0.03);
	wait(0.3);
	EXPECT_EQ(cabinet.button->position().y, 0);
}

TEST_F(TallOrderStageTest, ThePrizeFallsDownTheChuteAndLiesBehindTheFlap) {
	EXPECT_EQ(stage.prize(), TallOrderStage::default_prize());
	stage.show_prize("fox");
	stage.drop_prize();
	// One single step of half a second: the fall mustn't jump ahead by the whole of it.
	tree.step(0.5);
	EXPECT_GT(plush().global_position().y, Plan::WIN_Y0) << "a slow picture doesn't swallow the hop";
	wait(0.5);
	EXPECT_NEAR(plush().global_position().x, Plan::CHUTE_X, 1e-4);
	EXPECT_LT(plush().global_position().y, Plan::WIN_Y0);
	const auto* lamp = dynamic_cast<Light*>(stage.find("Window"));
	ASSERT_TRUE(lamp);
	EXPECT_LT(glm::distance(lamp->global_position(), plush().global_position()), 1) << "or it would be a dark speck";
	wait(3);
	const Vec3 rest = plush().global_position();
	EXPECT_GT(rest.y, Plan::DOOR_LOW);
	EXPECT_LT(rest.y, Plan::DOOR_HIGH);
	stage.drop_prize();
	wait(0.2);
	EXPECT_EQ(plush().global_position(), rest) << "only once";
	EXPECT_TRUE(stage.prize_dropped());

	stage.show_prize("owl");
	EXPECT_FALSE(stage.prize_dropped());
	EXPECT_GT(plush().global_position().y, Plan::WIN_Y0);
	EXPECT_EQ(plush().mesh(), ButterArt::plush_mesh("owl"));
	EXPECT_GT(lamp->global_position().y, Plan::WIN_Y0);
}

TEST_F(TallOrderStageTest, ThePrizeStandsThereFromTheFirstPictureAndTheNextDropsInFromOutOfSight) {
	const auto place = [&] { return plush().global_position(); };
	stage.show_prize("fox");  // of a tower that was left open
	const Vec3 seat = place();
	EXPECT_LT(seat.y, Plan::WIN_Y1);
	wait(1);
	stage.show_prize("fox");
	EXPECT_EQ(place(), seat) << "the same one again";

	stage.drop_prize();
	wait(3);
	stage.show_prize("fox");
	// A plush that was dropped comes back from above the window even if it is the same animal,
	// while one still standing there isn't moved.
	EXPECT_GT(place().y, Plan::WIN_Y1);
	for (double last = place().y; place().y > seat.y + 0.2; last = place().y) {
		wait(1 / 60.0);
		EXPECT_LT(place().y, last);
		EXPECT_GT(place().y, last - 0.2) << "a jump";
	}
	wait(0.1);
	stage.set_held(true);
	const Vec3 held = place();
	wait(1);
	EXPECT_EQ(place(), held);
	stage.set_held(false);
	wait(2);
	EXPECT_LT(glm::distance(place(), seat), 1e-3);
}

TEST_F(TallOrderStageTest, OnlyAnimalsStandInTheWindow) {
	// An id that is no animal for the window hides the plush, and drop_prize() then has nothing to
	// drop.
	for (Id none : {Id(""), Id("duck")}) {
		stage.show_prize(none);
		stage.drop_prize();
		EXPECT_FALSE(plush().visible());
		EXPECT_FALSE(stage.prize_dropped());
	}
}
