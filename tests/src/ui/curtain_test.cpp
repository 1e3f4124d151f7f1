/*
 * Opens the lobby twice in a row and expects the control named Night to be visible and nearly
 * opaque both times, then hidden once the curtain has had time to lift.
 */
#include "src/ui/curtain.h"

#include "engine/ui/control.h"
#include "tests/support/game_app.h"

using CurtainTest = GameTest;

TEST_F(CurtainTest, LiesOverASceneThatOpensAndLifts) {
	GameApp app([] { return std::make_unique<Node>("Game"); });
	const auto* night = dynamic_cast<Control*>(app.tree.root().make<Curtain>().find("Night"));
	ASSERT_TRUE(night);
	EXPECT_FALSE(night->visible());
	for (int i = 0; i < 2; ++i) {
		Lobby::open_lobby(app.tree);
		app.run(2 / 60.0);
		EXPECT_TRUE(night->visible());
		EXPECT_GT(night->alpha(), 0.8);
		app.run(0.1);  // and once more before it is up
	}
	app.run(Curtain::LIFT);
	EXPECT_FALSE(night->visible());
}
