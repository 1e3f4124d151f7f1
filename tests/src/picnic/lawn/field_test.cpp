/*
 * Tests the layer between the rules and the screen: advance() passes time to the game, turns its
 * events into sounds, shakes and effects, and asks for new drawings. Touches go the other way and
 * become taps on cells or pokes at the trail. The fixture owns the game and the field works on
 * that same object, so tests change the game directly and then call advance() to see what the
 * field makes of it. Sounds gather in `heard` until take() empties it.
 */
#include "src/picnic/lawn/picnic_field.h"

#include "engine/tree/redraw.h"
#include "engine/tree/tree.h"
#include "engine/ui/touches.h"

#include <gmock/gmock.h>

using testing::Each;
using testing::ElementsAre;
using testing::Ge;
using testing::IsEmpty;
using testing::Lt;

namespace {

// A 64th is exact in binary, so the countdown in pass() doesn't drift: pass(1) is exactly 64
// frames, while pass(0.1) rounds 6.4 up to 7.
constexpr double CELL = 100, FRAME = 1 / 64.0;

class Field : public testing::Test {
protected:
	PicnicGame game;
	Tree tree;
	PicnicField& field = tree.root().make<PicnicField>();
	std::vector<std::string> heard;

	Field() {
		field.setup(game, CELL);
		field.set_position({40, 60});
		field.sfx.connect([this](const std::string& sound) { heard.push_back(sound); });
		game.start_run();
		game.crumbs = 10000;
	}
	void pass(double seconds) {
		for (; seconds > 0; seconds -= FRAME) field.advance(FRAME);
	}
	// With a bug that survives all of it.
	void send_wave() {
		game.send_wave();
		// With so much health the queen keeps the wave from being cleared while a test runs.
		game.let_in("queen", 1).hp = 1e9;
	}
	void happen(const char* what, const Vec2& at = {4.5, 6.5}) { game.events.push_back({.n = what, .at = at}); }
	std::vector<std::string> take() { return std::exchange(heard, {}); }
};

TEST_F(Field, AFramePassesAtMostATwentiethOfASecondTimesTheSpeed) {
	struct Case {
		double frame, speed;
		bool paused;
		double passed;
	};
	send_wave();
	// A frame of 0.3 s is cut to 0.05 before the speed counts, giving 0.1 at double speed; 0.02 is
	// under the limit and simply doubles to 0.04. Over 60 frames that is 3, 6 and 2.4 s, and none
	// in a pause.
	for (const Case& c : {Case{0.3, 1, false, 0.05}, {0.3, 2, false, 0.1}, {0.02, 2, false, 0.04}, {0.3, 1, true, 0}}) {
		field.speed = c.speed, field.paused = c.paused;
		double before = game.wave_t;
		for (int i = 0; i < 60; ++i) field.advance(c.frame);
		// Up to a tick may be off, as the game moves in whole ticks and keeps the rest for later.
		EXPECT_NEAR(game.wave_t - before, 60 * c.passed, PicnicGame::TICK) << c.frame << " s at x" << c.speed;
	}
}

TEST_F(Field, TheThumbLandsWhenItsSwingIsOver) {
	EXPECT_FALSE(field.swat({1.5, 1.5})) << "no wave";
	send_wave();
	EXPECT_TRUE(field.swat({1.5, 1.5}));
	EXPECT_FALSE(field.swat({1.5, 1.5})) << "it is on its way";
	// The swing takes between 0.2 and 0.3 s of played time: after 0.2 it hasn't landed, the second
	// spent in the pause doesn't count, and 0.1 more brings it down.
	pass(0.2);
	field.paused = true;
	pass(1);
	EXPECT_EQ(game.stomp_wait, 0) << "it waits as long as the game does";
	field.paused = false;
	pass(0.1);
	EXPECT_GT(game.stomp_wait, 3);
	EXPECT_THAT(take(), testing::Contains("swat"));
	EXPECT_FALSE(field.swat({1.5, 1.5})) << "it rests";
}

TEST_F(Field, AThumbThatComesTooLateLandsNowhere) {
	send_wave();
	field.swat({1.5, 1.5});
	// Leaves the wave while the thumb is in the air; the blow must then have no sound and no mark
	// on the lawn.
	game.to_menu();
	take();
	pass(1);
	EXPECT_THAT(take(), IsEmpty());
	EXPECT_THAT(field.effects().stamps, IsEmpty());
}

TEST_F(Field, ManyThingsAtOnceAreHeardOnce) {
	struct Case {
		std::vector<const char*> events;
		std::vector<std::string> sounds;
	};
	// Equal shots in one frame make one sound, but every sale is heard. A stomp and a swat share
	// one sound, a gift borrows that of an upgrade, and the last three events are silent.
	for (const Case& c : {
		Case{{"pepper", "pepper", "pepper"}, {"pepper"}},
		{{"sell", "sell"}, {"sell", "sell"}},
		{{"stomp", "swat"}, {"swat"}},
		{{"gift"}, {"upgrade"}},
		{{"smoke", "tick", "perfect"}, {}},
	}) {
		for (const char* event : c.events) happen(event);
		field.advance(FRAME);
		EXPECT_EQ(take(), c.sounds);
		// Lets the sounds of this case pass, so they can't silence those of the next.
		pass(0.2);
	}
	field.paused = true;
	happen("clear");
	pass(0.1);
	EXPECT_THAT(take(), IsEmpty());
	field.paused = false;
	pass(0.1);
	EXPECT_THAT(take(), ElementsAre("clear")) << "what happened in a pause is told after it";
}

TEST_F(Field, ATouchOnTheTrailIsASwatOnlyDuringAWave) {
	std::vector<Vec2i> taps;
	std::vector<Vec2> pokes;
	field.tapped.connect([&](const Vec2i& cell) { taps.push_back(cell); });
	field.poked.connect([&](const Vec2& at) { pokes.push_back(at); });
	auto touch = [&](const Vec2& cells) {
		taps.clear(), pokes.clear();
		// Cells become screen points through the field's place and cell size: (1.25, 1.5) lands at
		// (165, 210).
		Vec2 at = Vec2(40, 60) + cells * CELL;
		for (Touch::Phase phase : {Touch::PRESS, Touch::MOVE, Touch::LIFT}) Touches::deliver(tree, {phase, 0, at});
	};
	touch({1.25, 1.5});
	EXPECT_THAT(taps, ElementsAre(Vec2i(1, 1)));
	send_wave();
	touch({1.25, 1.5});
	EXPECT_THAT(taps, IsEmpty());
	EXPECT_THAT(pokes, ElementsAre(Vec2(1.25, 1.5)));
	// Beside the trail a touch stays a tap on its cell even in a wave, so building goes on.
	touch({0.5, 1.5});
	EXPECT_THAT(taps, ElementsAre(Vec2i(0, 1)));
	game.to_menu();
	touch({0.5, 1.5});
	EXPECT_THAT(taps, IsEmpty());
}

TEST_F(Field, ItShakesUnderABlowAndComesBackToItsPlace) {
	auto farthest = [this](double seconds) {
		float far = 0;
		for (; seconds > 0; seconds -= FRAME) {
			field.advance(FRAME);
			far = std::max(far, glm::distance(field.position(), Vec2(40, 60)));
		}
		return far;
	};
	EXPECT_EQ(farthest(0.2), 0);
	happen("swat");
	float slap = farthest(0.1);
	pass(1);
	happen("stomp");
	// The weaker blow must not replace the stronger shake that is under way.
	happen("swat");  // lost in the stomp
	float stomp = farthest(0.1);
	EXPECT_GT(slap, 1);
	EXPECT_GT(stomp, 1.5 * slap);
	field.paused = true;
	EXPECT_EQ(farthest(0.1), 0);
	EXPECT_EQ(dynamic_cast<CanvasItem*>(field.child("Cake"))->position(), Vec2(0));
	field.paused = false;
	pass(1);
	EXPECT_EQ(field.position(), Vec2(40, 60));
}

TEST_F(Field, APauseIsDrawnOnceAndAgainForEveryChoice) {
	send_wave();
	field.paused = true;
	pass(0.1);
	const auto asked = [this] {
		const uint64_t before = Redraw::asked();
		pass(1);
		return Redraw::asked() - before;
	};
	EXPECT_EQ(asked(), 0u);
	// A new choice is the one thing that changes the paused picture here: it asks for a drawing,
	// then the field is quiet again.
	field.selected = {4, 4};
	EXPECT_GT(asked(), 0u);
	EXPECT_EQ(asked(), 0u);
	field.paused = false;
	EXPECT_GT(asked(), 30u);
}

TEST_F(Field, OnlyWhatIsBuiltLooksSolid) {
	const auto solid = [this](const char* layer) { return dynamic_cast<CanvasItem*>(field.child(layer))->own_tint().a; };
	EXPECT_LT(solid("Ghost"), 0.6);
	EXPECT_EQ(solid("Life"), 1);
}

TEST_F(Field, ABugFlashesWhenItIsHurt) {
	send_wave();
	pass(0.1);
	const int64_t queen = game.bugs[0].id;
	auto hurt = [&](double by) {
		game.bugs[0].hp -= by;
		field.advance(FRAME);
		return field.effects().flash(queen);
	};
	// So small a loss is ignored. The loss of 5 flashes in full, and the next frame without harm
	// already fades it.
	EXPECT_EQ(hurt(0.005), 0);
	EXPECT_EQ(hurt(5), 1);
	EXPECT_LT(hurt(0), 1);
	pass(0.3);
	EXPECT_EQ(field.effects().flash(queen), 0);
}

TEST_F(Field, WhoComesTooLateForTheCakeRunsForItsCrumbs) {
	send_wave();
	game.let_in("ant", 4);
	pass(0.1);
	game.slices = 1;
	// The fly stands 0.01 before the cake and takes the last slice, which ends the run while the
	// queen and the ant are still on the trail. Those two go on as effects, since the rules stand
	// still by then.
	game.let_in("fly", PicnicGame::trail_length() - 0.01);
	pass(0.3);
	ASSERT_EQ(game.state, PicnicGame::OVER);
	const std::vector<PicnicGame::Bug> late = field.effects().late;
	ASSERT_GE(late.size(), 2u);
	pass(0.5);
	EXPECT_GT(field.effects().late[0].d, late[0].d + 2);
	pass(10);
	EXPECT_THAT(field.effects().late, IsEmpty());
}

TEST_F(Field, WhatStandsStillIsDrawnOnce) {
	// Tries every cell; those of the trail refuse, which leaves as many towers as will fit.
	for (int y = 0; y < PicnicGame::ROWS; ++y)
		for (int x = 0; x < PicnicGame::COLS; ++x) game.build("pepper", {x, y});
	send_wave();
	auto drawings = [this](const char* layer) { return dynamic_cast<CanvasItem*>(field.child(layer))->drawings(); };
	for (int i = 0; i < 20; ++i) {
		field.advance(FRAME);
		// Drawings are made only when the scene is collected, so each pass stands for one frame on
		// the screen. Ground, cloth and cake are drawn once each, 3 in all, against 20 for the
		// moving layer.
		CanvasScene::collect(tree.root());
	}
	EXPECT_EQ(drawings("Ground") + drawings("Cloth") + drawings("Cake"), 3);
	EXPECT_EQ(drawings("Life"), 20);
	game.slices = 3;
	field.advance(FRAME);
	CanvasScene::collect(tree.root());
	EXPECT_EQ(drawings("Cake"), 2);
}

}  // namespace
