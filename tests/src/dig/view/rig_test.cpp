#include "src/dig/view/dig_view.h"
#include "src/dig/view/rig/rig_frame.h"
#include "src/dig/view/rig/rig_look.h"

#include <gmock/gmock.h>

namespace {

using Line = DigData::Line;

struct Rig {
	DigGame game;
	RigMotion motion;

	Rig() { game.state = DigGame::DRIVE, game.facing = 1, game.grounded = true; }
	void pass(double seconds) {
		for (; seconds > 1e-6; seconds -= 1 / 60.0) motion.step(game, 1 / 60.0);
	}
};

TEST(Rig, ArmDropsAsSoonAsThePlayerPushesDownOnTheGround) {
	const struct {
		const char* when;
		DigGame::State state;
		Vec2 stick;
		bool grounded;
		Vec2i dig;
		bool down;
	} ROWS[] = {
		{"standing", DigGame::DRIVE, {0, 0}, true, {0, 0}, false},
		{"pushed down", DigGame::DRIVE, {0, 0.4}, true, {0, 0}, true},
		{"barely pushed", DigGame::DRIVE, {0, 0.3}, true, {0, 0}, false},
		{"pushed down in the air", DigGame::DRIVE, {0, 1}, false, {0, 0}, false},
		{"digs down", DigGame::DIG, {0, 0}, true, {0, 1}, true},
		{"digs aside", DigGame::DIG, {0, 1}, true, {1, 0}, false},
	};
	for (const auto& row : ROWS) {
		Rig rig;
		rig.game.state = row.state, rig.game.stick = row.stick, rig.game.grounded = row.grounded, rig.game.dig_dir = row.dig;
		rig.pass(1);
		EXPECT_EQ(RigFrame(rig.game, rig.motion).arm_behind, row.down) << row.when;
		EXPECT_EQ(rig.motion.aim.y > 0.95f, row.down) << row.when;
	}
}

TEST(Rig, LandingSquashesItByTheSpeedUpToAQuarter) {
	double last = 0;
	for (double speed : {5.0, 15.0, 24.0}) {
		Rig rig;
		rig.motion.landed(speed);
		double lowest = 1;
		for (int i = 0; i < 30; ++i) rig.pass(1 / 60.0), lowest = std::min(lowest, double(rig.motion.scale(1).y) / RigFrame::DRAW_SCALE);
		EXPECT_LT(lowest, 1 - last) << speed;
		EXPECT_GE(lowest, 0.75 - 1e-6) << speed;
		last = 1 - lowest;
		rig.pass(2);
		EXPECT_NEAR(rig.motion.scale(1).y, RigFrame::DRAW_SCALE, 1e-3) << "it comes to rest";
	}
	Rig hard, harder;
	hard.motion.landed(24), harder.motion.landed(90);
	EXPECT_EQ(hard.motion.squash_speed, harder.motion.squash_speed);
}

TEST(Rig, DrillHeatsWhileItDigsAndTreadRunsWithTheGround) {
	Rig rig;
	rig.game.state = DigGame::DIG;
	rig.pass(1);
	EXPECT_NEAR(rig.motion.heat, 0.55, 0.02);
	rig.game.state = DigGame::DRIVE, rig.game.vel = {2.2, 0};
	rig.pass(1);
	EXPECT_NEAR(rig.motion.heat, 0.25, 0.02);
	EXPECT_NEAR(rig.motion.travel, 2.0, 0.02);  // 1.1 tiles to a tread
}

// Sparks fly where the drill's tip is seen.
TEST(Rig, DrillsTipTurnsWithTheRig) {
	Tree tree;
	DigGame& game = tree.root().make<DigGame>();
	game.set_ticks(false);
	game.state = DigGame::DRIVE, game.pos = game.prev_pos = {15, 20};
	DigView& view = tree.root().make<DigView>(game);
	const auto tip = [&](int facing, double push) {
		game.facing = facing, game.stick = {0, push};
		for (int i = 0; i < 60; ++i) tree.step(1 / 60.0);
		return (view.rig.bit_px() - view.rig_px()) / DigView::T;
	};
	const Vec2 right = tip(1, 0), left = tip(-1, 0), down = tip(1, 1);
	EXPECT_GT(right.x, 1);
	EXPECT_NEAR(left.x, -right.x, 0.02);
	EXPECT_GT(down.y, 1);
	EXPECT_NEAR(down.x, 0, 0.1);
}

}  // namespace
